/*
 * Turns game events into queued advice. ListenForOccasions subscribes the handlers, which
 * translate an event into a ConditionId and a list of facts, and Recommend holds these against the
 * rows of recommend_notification and adds the fitting ones to viewParams, from which OnUpdate
 * later shows one at a time. Facts are matched to a row's condition_params by position, so their
 * order in a call is part of the table format. A row already queued, or kept in
 * fulfilledShownNotificationIds, is passed over.
 */
namespace Vortan.Game.Home;

// What may call for advice. Each occasion has facts, one for each parameter of the tables, and each fact says which values fit it.
public sealed partial class RecommendPopRoot
{
    /// <summary>What has to happen, as the tables number it.</summary>
    private enum ConditionId
    {
        /// <summary>
        /// The numbers run on from 1 to 25 and are compared with condition_id in contents_unlock,
        /// so a member put in between would shift those after it and match the wrong rows.
        /// </summary>
        ItemUsed = 1,
        ItemGot,
        EquipGot,
        GachaPlayed,
        EventStoryCleared,
        MainStoryCleared,
        TotalBattleCleared,
        DopBattleCleared,
        EventStoryFailed,
        MainStoryFailed,
        TotalBattleFailed,
        DopBattleFailed,
        RatingBattleLosed,
        EventStoryCharacterNotPossessed,
        MissionCompleted,
        CharacterGot,
        CharacterRankUpped,
        CharacterBoostAndLevelMax,
        FirstLoggedIn,
        TutorialFinished,
        ComebackLoggedIn,
        BattleWithoutCrew,
        DispatchLimit,
        EventStoryLimit,
        StaminaZero,
    }

    /// <summary>The battles after which a crew is recommended.</summary>
    private enum PlayMode
    {
        /// <summary>
        /// Goes to the tables as the first parameter of BattleWithoutCrew, so these numbers must
        /// keep their values too.
        /// </summary>
        Rating = 1,
        Dop,
        MainStory,
        EventStory,
    }

    /// <summary>
    /// In a row's parameters it means that the fact isn't asked. As a fallback for a missing table
    /// row it makes a fact that fits no definite id, so only rows that leave this parameter open
    /// still match.
    /// </summary>
    private const int Any = -1;

    /// <summary>The post came, and the player has not been home since.</summary>
    private bool isPostNew;

    private void ListenForOccasions()
    {
        var events = PlayerEvents.Current;
        // Victories come in here and StoryFought adds only defeats, so a won battle isn't reported
        // as cleared twice.
        events.On(this, (StoryCleared story) => OnTriggerRecommend(story.StoryId, isWon: true));
        events.On(this, (StoryFought battle) => OnStoryBattle(battle));
        events.On(this, (OnlineBattleEnded battle) => OnOnlineBattle(battle));
        events.On(this, (TowerBattleEnded battle) => OnTowerBattle(battle));
        events.On(this, (StageSeen stage) => OnStageSeen(stage.StoryId));
        events.On(this, (DrawMade draw) => OnDraw(draw.PackId));
        // Here the count is what was just received, while OnItemCountUpdated uses the total held.
        // If both fit the same row, IsQueued keeps it from waiting twice.
        events.On(this, (ItemGot item) => Recommend(ConditionId.ItemGot, Is((int)item.Type), Is(item.Id), AtLeast(item.Count)));
        events.On(this, (ItemCountUpdated item) => OnItemCountUpdated(item));
        events.On(this, (EquipItemsGot got) => OnEquipItemGot(got.Items));
        events.On(this, (CharacterGot fighter) => Recommend(ConditionId.CharacterGot, [Is(fighter.CharacterId), .. Playable]));
        events.On(
            this,
            (CharacterRankUpped fighter) =>
                Recommend(ConditionId.CharacterRankUpped, [Is(fighter.CharacterId), AtLeast(fighter.Rank), .. Playable])
        );
        events.On(this, (CharacterGrown fighter) => Recommend(ConditionId.CharacterBoostAndLevelMax, Is(fighter.CharacterId)));
        events.On(
            this,
            (MissionCompleted mission) =>
                Recommend(
                    ConditionId.MissionCompleted,
                    Is(Master.mission_master.GetData(mission.MissionId)?.banner_id ?? Any),
                    Is(mission.MissionId)
                )
        );
        // Only noted here, because the bonus is spoken of when home is reached.
        events.On(this, (NewDayBegan _) => isPostNew = true);
        events.On(this, (HomeReached _) => OnHomeSceneLoaded());
        events.On(
            this,
            (StaminaChanged _) =>
            {
                // No facts are given, so the row's parameters aren't tested. IsStillTrue asks
                // IsOutOfBreath again before the panel is shown, as stamina may have come back by
                // then.
                if (IsOutOfBreath)
                    Recommend(ConditionId.StaminaZero);
            }
        );
    }

    /// <summary>What the post has brought is spoken of at home.</summary>
    private void OnHomeSceneLoaded()
    {
        const short GivenNow = 1;
        // Stands before the check of the post, so it is tried at every arrival once the tutorial
        // is over; the list of shown ids keeps advice of type Once from repeating.
        if (Player.Tutorial.isEndFirstTutorial)
            Recommend(ConditionId.TutorialFinished, StartOfPlay);
        if (!isPostNew)
            return;
        // Cleared before the bonuses are read, so a second arrival home without a new day doesn't
        // speak of them again.
        isPostNew = false;
        if (Player.Login.FirstLoginBonusItem is { LoginBonusItemList.Count: > 0 } first)
            Recommend(ConditionId.FirstLoggedIn, [Is(first.LoginBonusFirstId), .. StartOfPlay]);
        if (Player.Login.ComebackLoginBonusItem.LastOrDefault(static day => day.LoginBonusAcquiredKbn == GivenNow) is { } back)
            Recommend(ConditionId.ComebackLoggedIn, [Is(back.LoginBonusComebackId), .. StartOfPlay]);
    }

    private void OnItemCountUpdated(ItemCountUpdated item)
    {
        // From 3 to 5 items, a row asking for 5 fits as ItemGot. From 5 to 2, rows asking for 2 or
        // more fit as ItemUsed, and one asking for 1 doesn't. An unchanged count calls for
        // nothing.
        if (item.After > item.Before)
            Recommend(ConditionId.ItemGot, Is((int)item.Type), Is(item.Id), AtLeast(item.After));
        else if (item.After < item.Before)
            Recommend(ConditionId.ItemUsed, Is((int)item.Type), Is(item.Id), AtMost(item.After));
    }

    private void OnEquipItemGot(IReadOnlyList<UserData.OwnItemInfo.EquipItem> pieces)
    {
        foreach (var piece in pieces)
            Recommend(ConditionId.EquipGot, Is(piece.equipId), quality => IsGood(piece, quality));
        // Equipment also counts as items, by number of equal pieces: three pieces of which two
        // share an equipId give counts of 2 and 1.
        foreach (var same in pieces.GroupBy(static piece => piece.equipId))
            Recommend(ConditionId.ItemGot, Is((int)ItemCategory.Type.EQUIPMENT), Is(same.Key), AtLeast(same.Count()));
    }

    private void OnTriggerRecommend(int storyId, bool isWon)
    {
        if (StoryFunction.Mine.GetNumber(storyId) is not { storyType: StoryType.Main or StoryType.Event } number)
            return;
        var isMain = number.storyType == StoryType.Main;
        var condition = (isMain, isWon) switch
        {
            (true, true) => ConditionId.MainStoryCleared,
            (true, _) => ConditionId.MainStoryFailed,
            (_, true) => ConditionId.EventStoryCleared,
            _ => ConditionId.EventStoryFailed,
        };
        // A main stage fills three parameters and an event stage two, so after a defeat the four
        // values of Weakness begin at the fourth parameter or at the third.
        Func<int, bool>[] stage = isMain ? [Is(number.partId), Is(number.chapterId), Is(storyId)] : [IsEvent(number.partId), Is(storyId)];
        Recommend(condition, isWon ? stage : [.. stage, .. Weakness()]);
    }

    private void OnStoryBattle(StoryFought battle)
    {
        if (battle.IsLost)
            OnTriggerRecommend(battle.StoryId, isWon: false);
        // Crew advice follows a victory as well as a defeat.
        if (StoryFunction.Mine.GetNumber(battle.StoryId)?.storyType is StoryType.Main)
            RecommendCrew(PlayMode.MainStory);
        else if (StoryFunction.Mine.GetNumber(battle.StoryId)?.storyType is StoryType.Event)
            RecommendCrew(PlayMode.EventStory);
    }

    private void OnOnlineBattle(OnlineBattleEnded battle)
    {
        // In tandem whatever isn't won counts as failed, while in the other mode a draw gives no
        // advice on the defeat, though RecommendCrew below still runs.
        if (battle.IsTandem)
            Recommend(
                battle.IsWon ? ConditionId.DopBattleCleared : ConditionId.DopBattleFailed,
                [
                    IsEvent(Master.coop_level.GetData(battle.LevelId)?.coop_level_id ?? Any),
                    Is(battle.LevelId),
                    .. battle.IsWon ? [] : Weakness(),
                ]
            );
        else if (battle is { IsWon: false, IsDraw: false })
            Recommend(ConditionId.RatingBattleLosed, [.. Weakness()]);
        RecommendCrew(battle.IsTandem ? PlayMode.Dop : PlayMode.Rating);
    }

    private void OnTowerBattle(TowerBattleEnded battle)
    {
        // Weakness is added only after a defeat, so rows for a victory have three facts and rows
        // for a defeat seven.
        Recommend(
            battle.IsWon ? ConditionId.TotalBattleCleared : ConditionId.TotalBattleFailed,
            [
                IsEvent(Master.total_battle_level.GetData(battle.LevelId)?.total_battle_id ?? Any),
                Is(battle.LevelId),
                Is(battle.LayerId),
                .. battle.IsWon ? [] : Weakness(),
            ]
        );
    }

    /// <summary>Recommends fighters for the stage that the player does not have.</summary>
    private void OnStageSeen(int storyId)
    {
        // The third parameter names a fighter, and the row fits when the player has no unit of
        // that id. Stages outside events are passed over.
        if (StoryFunction.Mine.GetNumber(storyId) is { storyType: StoryType.Event } number)
            Recommend(
                ConditionId.EventStoryCharacterNotPossessed,
                IsEvent(number.partId),
                Is(storyId),
                static fighter => Player.unit.GetUnit(fighter) == null
            );
    }

    /// <summary>Crews are open, and the player has none.</summary>
    private void RecommendCrew(PlayMode mode)
    {
        // A cargoId of -1 stands for no crew chosen; while crews are locked the advice would lead
        // nowhere.
        if (Player.common.cargoId == Any && Player.Cargo.Home.isCargoUnlocked)
            Recommend(ConditionId.BattleWithoutCrew, Is((int)mode));
    }

    /// <summary>What helps depends on whether the player could pay for another one.</summary>
    private void OnDraw(int packId)
    {
        const int TooLittle = 1,
            Enough = 2,
            SomeButTooLittle = 3;
        if (Master.gasha_pack.GetData(packId) is not { } pack)
            return;
        // With a price of 10, holding 12 fits only 2, holding 4 fits 1 and 3, and holding none
        // fits only 1.
        var held = Things.GetItemNum((ItemCategory.Type)pack.consume_item_type, pack.consume_item_id);
        Recommend(
            ConditionId.GachaPlayed,
            Is(pack.gasha_series_id),
            Is(packId),
            wanted => held >= pack.consume_item_num ? wanted == Enough : wanted == TooLittle || wanted == SomeButTooLittle && held > 0
        );
    }

    /// <summary>Facts that the tables leave open fit always. Advice waits until the place that it is about is open.</summary>
    private void Recommend(ConditionId condition, params Func<int, bool>[] facts)
    {
        // A new count alone is no news.
        if (!DataBaseRoot.IsExist || !UserDataRoot.IsExist || PlayerEvents.Current.IsReload)
            return;
        // One occasion may queue several rows; OnUpdate picks the one with the highest
        // display_order, and the others go on waiting.
        foreach (var row in Master.recommend_notification.data)
        {
            // The row's condition_param leads to its contents_unlock entry, and a row without one
            // can't be called for here. A row turned away isn't kept for later: it needs the same
            // occasion again, after its dates begin, its screen opens or its id is renewed.
            if (
                Master.contents_unlock.GetData(row.condition_param) is not { } unlock
                || unlock.condition_id != (short)condition
                || IsQueued(row)
                || !TimeFunction.IsNow(row.begin_date, row.end_date)
                || Saved.recommendPopCache.fulfilledShownNotificationIds.Contains(row.recommend_notification_id)
                || SceneRoot.Instance.IsShut(row.action_info)
            )
                continue;
            // Zip stops at the shorter list, so parameters without a fact, and facts without a
            // parameter, are not tested. For ItemGot, parameters 2, -1, 10 fit type 2 with any id
            // from a count of 10. The check for -1 comes first, so a fact is never called with it.
            if (unlock.condition_params.Zip(facts).All(static pair => pair.First == Any || pair.Second(pair.First)))
                viewParams.Add(new(row, IsByDate: false));
        }
    }
}
