using Vortan.Game.Accounts;
using Vortan.Game.Friends;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Menus;
using Vortan.Game.Stories;

namespace Vortan.Game.Missions;

public static class MissionJumps
{
    /// <summary>Leads to the very place where the mission is done, where the tables name one.</summary>
    public static IEnumerator MissionJump(this SceneRoot root, mission_master.Data mission) =>
        root.MissionJump(
            (MissionJumpScene)mission.jump_type,
            mission.jump_param,
            [
                ((MissionParamType)mission.param2_type, mission.param2_value),
                ((MissionParamType)mission.param3_type, mission.param3_value),
                ((MissionParamType)mission.param4_type, mission.param4_value),
            ]
        );

    /// <param name="wanted">What the mission asks for. An item leads to the place that has it.</param>
    public static IEnumerator MissionJump(
        this SceneRoot root,
        MissionJumpScene target,
        int param,
        (MissionParamType Type, int Value)[] wanted
    ) => target == MissionJumpScene.ItemDropMode ? OpenItem(root, wanted) : root.MissionJump(target, param);

    /// <param name="param">A stage or a kind of stories, as the target has it.</param>
    public static IEnumerator MissionJump(this SceneRoot root, MissionJumpScene target, int param = -1) =>
        target switch
        {
            MissionJumpScene.InfomationList => root.OpenInfomationList(),
            MissionJumpScene.InviteTop when InviteFunction.GetActiveInviteEventData() == null => root.Notice(Texts.Hom.IsOver),
            MissionJumpScene.SNS => AccountCooperationDialog.RegistryOpen(),
            MissionJumpScene.StoryDetail
            or MissionJumpScene.BossBattleDetail
            or MissionJumpScene.StoryEpisodeList when Master.story_master.GetData(param) is { } stage => OpenStage(
                root,
                stage,
                target != MissionJumpScene.StoryEpisodeList
            ),
            MissionJumpScene.SoulBoostBoardScene when param > 0 && !root.IsShut<SoulBoostCharacterSelect>() => OpenBoard(root, param),
            // A locked place tells what opens it.
            _ => root.EventActionProc(SceneRoot.ActionType.ChangeScene, PlaceOf(target, param)),
        };

    private static IEnumerator OpenBoard(SceneRoot root, int fighter)
    {
        root.Open<SoulBoostBoardScene>(board => board.Setting(fighter));
        yield break;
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
            // A landing needs a stair, which the player chooses first.
            MissionJumpScene.TotalBattleTop => "TotalBattleListDetail",
            MissionJumpScene.RankerBattleTop or MissionJumpScene.RankerBattleSeason => "OnlineBattleTop",
            _ => $"{target}",
        };

    /// <summary>Lists of events have a word of their own behind the screen.</summary>
    private static string PlaceOf(MissionJumpScene target, int param) =>
        target switch
        {
            MissionJumpScene.StoryList when param == (int)StoryType.Main => "StoryList",
            MissionJumpScene.StoryList => "StoryList_2",
            MissionJumpScene.BossBattleTop when (StoryType)param == StoryType.Event => "StoryList_2",
            MissionJumpScene.StoryDetail when StoryFunction.Mine.GetNumber(param)?.storyType == StoryType.Event => $"StoryList_20_{param}",
            MissionJumpScene.CargoTop => "Guild",
            _ => TagOf(target),
        };

    /// <summary>The stage itself when it can be played, else its place among the others, where the next one is marked.</summary>
    private static IEnumerator OpenStage(SceneRoot root, story_master.Data stage, bool isDetail)
    {
        var id = stage.story_master_id;
        var isMain = StoryFunction.Mine.GetNumber(id)?.storyType == StoryType.Main;
        var list = $"StoryList_{(isMain ? 10 : 20)}_{id}";
        yield return root.DownloadStoryInfoList(isMain ? StoryType.Main : StoryType.Event, isMaintenanceSkip: true);
        if (isDetail && !root.IsShut(list) && StoryFunction.Mine.GetStartType(id) == StoryFunction.StartType.Open)
            root.OpenStage(stage, page => page.backSceneInfo = root.Opener ?? BackSceneInfo.Home);
        else
            yield return root.EventActionProc(SceneRoot.ActionType.ChangeScene, list);
    }

    /// <summary>To the best place that has the item. Without one, the item's page names all sources.</summary>
    private static IEnumerator OpenItem(SceneRoot root, (MissionParamType Type, int Value)[] wanted)
    {
        int Value(MissionParamType type) => wanted.FirstOrDefault(one => one.Type == type).Value;
        var (category, id) = ((ItemCategory.Type)Value(MissionParamType.ITEM_CATEGORY_ID), Value(MissionParamType.ITEM_ID));
        yield return ItemPlace.Load(root);
        if (ItemPlace.Of(root.World, category, id) is [var best, ..])
            best.Go(root);
        else
            yield return root.OpenItem(category, id, hasPlaces: true);
    }
}
