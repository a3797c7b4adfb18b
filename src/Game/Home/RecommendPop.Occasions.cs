using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Missions;

namespace Vortan.Game.Home;

// What may call for advice. Each occasion has facts, one for each parameter of the tables, and each fact says which values fit it.
public sealed partial class RecommendPopRoot
{
    /// <summary>What has to happen, as the tables number it.</summary>
    private enum ConditionId
    {
        ItemGot = 2,
        EquipGot,
        GachaPlayed,
        EventStoryCleared,
        MainStoryCleared,
        DopBattleCleared = 8,
        EventStoryFailed,
        MainStoryFailed,
        DopBattleFailed = 12,
        RatingBattleLosed,
        MissionCompleted = 15,
        CharacterGot,
        CharacterRankUpped,
        TutorialFinished = 20,
        BattleWithoutCrew = 22,
        DispatchLimit,
        StaminaZero = 25,
    }

    /// <summary>After what somebody without a crew may like to have one.</summary>
    private enum PlayMode
    {
        Rating = 1,
        Dop,
        MainStory,
        EventStory,
    }

    private const int Any = -1;
    private const float LookEvery = 60;

    private float untilLook = LookEvery;

    private static UserData Player => UserDataRoot.Instance.UserData;

    private void ListenForOccasions()
    {
        var events = PlayerEvents.Current;
        events.On((StoryCleared story) => OnTriggerRecommend(story.StoryId, isWon: true));
        events.On((StoryFailed story) => OnTriggerRecommend(story.StoryId, isWon: false));
        events.On((OnlineBattleEnded battle) => OnOnlineBattle(battle));
        events.On((DrawMade draw) => OnDraw(draw.PackId));
        events.On((ItemGot item) => Recommend(ConditionId.ItemGot, Is((int)item.Type), Is(item.Id), AtLeast(item.Count)));
        events.On(
            (EquipItemsGot got) =>
            {
                foreach (var piece in got.Items)
                    Recommend(ConditionId.EquipGot, Is(piece.equipId), quality => IsGood(piece, quality));
            }
        );
        events.On((CharacterGot fighter) => Recommend(ConditionId.CharacterGot, Is(fighter.CharacterId)));
        events.On(
            (CharacterRankUpped fighter) => Recommend(ConditionId.CharacterRankUpped, Is(fighter.CharacterId), AtLeast(fighter.Rank))
        );
        events.On((MissionCompleted mission) => Recommend(ConditionId.MissionCompleted, static _ => false, Is(mission.MissionId)));
        events.On(
            (HomeReached _) =>
            {
                if (Player.Tutorial.isEndFirstTutorial)
                    Recommend(ConditionId.TutorialFinished);
            }
        );
        events.On(
            (StaminaChanged _) =>
            {
                if (IsOutOfBreath)
                    Recommend(ConditionId.StaminaZero);
            }
        );
    }

    private static Func<int, bool> Is(int value) => wanted => wanted == value;

    private static Func<int, bool> AtLeast(int value) => wanted => value >= wanted;

    /// <summary>The player's own fighters are so weak on average: their level, panels, equipment and rank.</summary>
    private static IEnumerable<Func<int, bool>> Weakness()
    {
        var party =
            Player
                .party.partyInfo.ElementAtOrDefault(Player.party.activePartyIndex)
                ?.characters.Where(static member => Player.unit.GetUnit(member.characterId) != null)
                .ToList()
            ?? [];
        Func<int, bool> AtMost(Func<UserData.Party.PartyCharacter, int> valueOf) =>
            wanted => party.Count > 0 && party.Average(valueOf) <= wanted;
        static UserData.UserUnit.UnitInfo Unit(UserData.Party.PartyCharacter member) => Player.unit.GetUnit(member.characterId)!;
        return
        [
            AtMost(static member => Unit(member).level),
            AtMost(static member => Unit(member).boost.Sum(static board => board.GetReleaseFlagCount())),
            AtMost(static member => member.equips.Count(static piece => piece > 0)),
            AtMost(static member => CharacterParameterGenerator.GetRank(Unit(member))),
        ];
    }

    /// <summary>1 asks for a first ability above the ordinary, 2 for the best.</summary>
    private static bool IsGood(UserData.OwnItemInfo.EquipItem piece, int wanted) =>
        piece.ability is [var first, ..]
        && wanted switch
        {
            1 => first.ability_high_quality >= EquipmentScore.FineLamp,
            2 => first.ability_high_quality == EquipmentScore.BestLamp,
            _ => false,
        };

    /// <summary>Neither stamina nor anything that would bring it back.</summary>
    private static bool IsOutOfBreath =>
        Player.common.stamina is { tankValue: < 1 } stamina
        && stamina.GetCurrentStaminaValue() < 1
        && Player.Item.Stones < (DataBaseRoot.Original.stamina_recover.GetData(0)?.healing_cost ?? 0)
        && !UserDataRoot.Instance.ItemParameter.ItemsOf(ItemCategory.Type.ENERGY_TICKET).Any(static item => item.Count > 0);

    /// <summary>A job runs out while somebody could take it.</summary>
    private void LookAtClock()
    {
        const byte Idle = 1;
        untilLook = LookEvery;
        if (
            !UserDataRoot.IsExist
            || Player.Dispatch.DispatchInfo is not { } routes
            || !routes.DlList.Exists(static line => line.DlStatus == Idle)
        )
            return;
        foreach (var job in routes.DiList.Where(static job => job.IsUsing == 0))
        {
            var minutes = (job.ExpirationTime - TimeFunction.NowUnixTime) / TimeSpan.FromMinutes(1).TotalMilliseconds;
            Recommend(ConditionId.DispatchLimit, Is(job.DiId), wanted => minutes > 1 && minutes < wanted);
        }
    }

    private void OnTriggerRecommend(int storyId, bool isWon)
    {
        if (StoryFunction.Mine.GetNumber(storyId) is not { } number)
            return;
        var isMain = number.storyType == StoryType.Main;
        var condition = (isMain, isWon) switch
        {
            (true, true) => ConditionId.MainStoryCleared,
            (true, _) => ConditionId.MainStoryFailed,
            (_, true) => ConditionId.EventStoryCleared,
            _ => ConditionId.EventStoryFailed,
        };
        Func<int, bool>[] stage = isMain ? [Is(number.partId), Is(number.chapterId), Is(storyId)] : [Is(number.partId), Is(storyId)];
        Recommend(condition, isWon ? stage : [.. stage, .. Weakness()]);
        RecommendCrew(isMain ? PlayMode.MainStory : PlayMode.EventStory);
    }

    private void OnOnlineBattle(OnlineBattleEnded battle)
    {
        if (battle.IsTandem)
            Recommend(
                battle.IsWon ? ConditionId.DopBattleCleared : ConditionId.DopBattleFailed,
                [static _ => false, Is(battle.LevelId), .. battle.IsWon ? [] : Weakness()]
            );
        else if (!battle.IsWon)
            Recommend(ConditionId.RatingBattleLosed, [.. Weakness()]);
        RecommendCrew(battle.IsTandem ? PlayMode.Dop : PlayMode.Rating);
    }

    /// <summary>Who could have a crew and has none may like one.</summary>
    private void RecommendCrew(PlayMode mode)
    {
        if (Player.common.cargoId == Any && Player.Cargo.Home.isCargoUnlocked)
            Recommend(ConditionId.BattleWithoutCrew, Is((int)mode));
    }

    /// <summary>What helps depends on whether the player could pay for another one.</summary>
    private void OnDraw(int packId)
    {
        const int TooLittle = 1,
            Enough = 2,
            SomeButTooLittle = 3;
        if (DataBaseRoot.Original.gasha_pack.GetData(packId) is not { } pack)
            return;
        openScene = SceneRoot.Instance.activeScene;
        var held = UserDataRoot.Instance.ItemParameter.GetItemNum((ItemCategory.Type)pack.consume_item_type, pack.consume_item_id);
        Recommend(
            ConditionId.GachaPlayed,
            Is(pack.gasha_series_id),
            Is(packId),
            wanted => held >= pack.consume_item_num ? wanted == Enough : wanted == TooLittle || wanted == SomeButTooLittle && held > 0
        );
    }

    /// <summary>Facts that the tables leave open fit always.</summary>
    private void Recommend(ConditionId condition, params Func<int, bool>[] facts)
    {
        if (!DataBaseRoot.IsExist || !UserDataRoot.IsExist)
            return;
        foreach (var row in DataBaseRoot.Original.recommend_notification.data)
        {
            if (
                viewParams.Contains(row)
                || Cache.fulfilledShownNotificationIds.Contains(row.recommend_notification_id)
                || DataBaseRoot.Original.contents_unlock.GetData(row.condition_param) is not { } unlock
            )
                continue;
            int[] wanted =
            [
                unlock.condition_param1,
                unlock.condition_param2,
                unlock.condition_param3,
                unlock.condition_param4,
                unlock.condition_param5,
                unlock.condition_param6,
                unlock.condition_param7,
                unlock.condition_param8,
            ];
            if (
                unlock.condition_id == (short)condition
                && wanted.Zip(facts).All(static pair => pair.First == Any || pair.Second(pair.First))
            )
                viewParams.Add(row);
        }
    }
}
