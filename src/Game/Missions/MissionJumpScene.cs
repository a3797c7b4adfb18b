namespace Vortan.Game.Missions;

/// <summary>Where the button of a mission leads, as the tables number it.</summary>
public enum MissionJumpScene
{
    Home,
    StoryTop,
    OnlineBattleTop,
    FriendBattleTop,
    DispatchTop,
    TrainingFieldSelect,
    CharacterTop,
    CharacterSelect,
    EquipChange,
    EquipPowerup,
    SoulBoostBoardScene,
    SoulBoostCharacterSelect,
    GachaTop,
    Shop,
    PlayerInfo,
    FriendListScene,
    InfomationList,
    AvatorCustomize,
    ExchangeShop,
    MissionList,
    StoryList,
    StoryDetail,
    ItemDropMode,
    SNS,
    RankerBattleTop,
    RankerBattleSeason,
    BossBattleTop,
    BossBattleDetail,
    StoryEpisodeList,
    EquipListAndSale,
    SyntheticEquipmentSelect,
    TotalBattleTop,
    InviteTop,
}

public static class MissionJumps
{
    public static IEnumerator MissionJump(this SceneRoot root, MissionJumpScene target)
    {
        if (target == MissionJumpScene.InfomationList)
            return root.OpenInfomationList();
        // A mission may ask for something that is still locked: the player hears what opens it.
        return root.EventActionProc(SceneRoot.ActionType.ChangeScene, TagOf(target));
    }

    /// <summary>Several numbers stand for one screen.</summary>
    public static string TagOf(MissionJumpScene target) =>
        target switch
        {
            MissionJumpScene.StoryTop
            or MissionJumpScene.StoryDetail
            or MissionJumpScene.BossBattleTop
            or MissionJumpScene.BossBattleDetail
            or MissionJumpScene.StoryEpisodeList => "StoryList",
            MissionJumpScene.RankerBattleTop or MissionJumpScene.RankerBattleSeason => "OnlineBattleTop",
            _ => $"{target}",
        };
}
