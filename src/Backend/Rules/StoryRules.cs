/*
 * Answers a player's requests about stories, from lists of progress to the start and result of a
 * battle. A battle takes two requests: the start checks the stage, takes tickets and stamina and
 * keeps an OpenBattle with a random key in the player's stories; the result has to bring that key,
 * closes the battle, updates the StageRecord and pays the rewards. What was paid and who fights is
 * read from the OpenBattle, not from the second request. Each result raises the version of the
 * stories. The conversion of challenges, their payment and the description of a stage can also be
 * called from other rules.
 */
using System.Security.Cryptography;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;

namespace Vortan.Backend.Rules;

internal static class StoryRules
{
    /// <summary>
    /// Challenges has to equal the constant of the same name in StoryPlaces, to which Signs pads
    /// its text.
    /// </summary>
    private const int Cleared = 2,
        Touched = 1,
        Challenges = 7,
        None = -1;

    private static void Answer(GetStoryModeStatusVersionRequest request, GetStoryModeStatusVersionResponse answer, Turn turn) =>
        (answer.Version, answer.CacheEnableFlg) = (turn.Player.Stories.Version, 1);

    /// <summary>
    /// The current challenges are passed as the earlier ones too, so both texts are equal and no
    /// challenge looks newly met.
    /// </summary>
    private static void Answer(GetStoryModeStatusRequest request, GetStoryModeStatusResponse answer, Turn turn) =>
        answer.StoryModeStatusList = [
            .. turn.Player.Stories.Records.Select(record => turn.StatusOf(record.Key, record.Value, record.Value.Challenges)),
        ];

    private static void Answer(GetStoryClearCountDayRequest request, GetStoryClearCountDayResponse answer, Turn turn)
    {
        foreach (var (stage, record) in turn.Player.Stories.Records)
        {
            // ClearsToday is 0 for a record last won on another day, so old records drop out here
            // without being reset.
            if (turn.ClearsToday(record) is not (> 0 and var clears))
                continue;
            // The 0 for earlier challenges has no effect, since only the place of the stage is
            // read from this status.
            var status = turn.StatusOf(stage, record, 0);
            answer.StoryClearCountDayList.Add(
                new StoryClearCountDay(
                    status.StoryType,
                    status.PartId,
                    status.ChapterId,
                    status.GroupId,
                    status.EpisodeId,
                    status.DifficultyType,
                    stage,
                    clears
                )
            );
        }
    }

    /// <summary>
    /// A part of -1 tells the client that there is no latest main story.
    /// </summary>
    private static void Answer(GetStoryTopInfoRequest request, GetStoryTopInfoResponse answer, Turn turn) =>
        answer.LatestMainStoryInfo = turn.Stories().LatestMainStory ?? new StoryInfo { StoryPartId = None };

    private static void Answer(GetStoryInfoRequest request, GetStoryInfoResponse answer, Turn turn) =>
        answer.StoryInfoList = [.. turn.Stories().Facts.StoryInfosOf((StoryType)request.StoryType)];

    private static void Answer(CheckBattleSessionRequest request, CheckBattleSessionResponse answer, Turn turn)
    {
        const int tower = 13;
        // Tower battles keep their key apart from story battles. Without an open battle the key is
        // null or empty, and the length test below makes that answer 0 whatever the client sent.
        var key = request.BattleType == tower ? turn.Player.Tower.BattleKey : turn.Player.Stories.Battle?.Key;
        answer.CheckResult = (byte)(key is { Length: > 0 } && key == request.SessionInfo.SessionKey.ToString() ? 1 : 0);
    }

    /// <summary>A shortcut whose rewards the player has given up costs nothing.</summary>
    private static void TakeBackShortcut(this Turn turn)
    {
        // Only a battle started with tickets is undone. One that was to be fought stays as it is,
        // and its stamina is not returned.
        if (turn.Player.Stories.Battle is not { Tickets: > 0 } open)
            return;
        turn.Player.Stories.Battle = null;
        turn.Give(Category.SKIP_TICKET, 0, open.Tickets);
        // The full price goes back, also the part that came from the tank: the gauge is filled
        // first and the rest goes to the tank.
        turn.GiveStamina(open.Stamina);
    }

    private static void Answer(PlayStoryBattleRequest request, PlayStoryBattleResponse answer, Turn turn)
    {
        // Comes before the checks and payments, so that returned tickets and stamina can pay for
        // the new battle, and before Stories(), whose answers hold only for the moment.
        turn.TakeBackShortcut();
        var stage = turn.Master.story_master.GetData(request.StoryId) ?? throw new Refusal(Status.NotFound);
        var stories = turn.Stories();
        var number = stories.GetNumber(request.StoryId) ?? throw new Refusal(Status.NotFound);
        Refusal.Unless(!new DopFunction(stories).IsForTwo(request.StoryId));
        // The list asks the same question before it offers a stage.
        var start = stories.GetStartType(request.StoryId);
        // The key to an event may run out while the player chooses fighters.
        var isShut =
            number.storyType == StoryType.Event
            && stories.GetPlayableType(number.partId) == StoryFunction.PlayableType.NotArchivedSpecialCondition;
        // Has to precede the next check: a stage that is unlisted or shut is told apart as
        // StoryClosed, while other reasons for not being open end as InvalidRequest.
        Refusal.Unless(start != StoryFunction.StartType.NotListed && !isShut, Status.StoryClosed);
        Refusal.Unless(start == StoryFunction.StartType.Open);

        // One ticket stands for one run: 3 tickets make 3 runs, and 0 tickets make the single run
        // that is fought.
        var (tickets, runs) = (request.UseSkipTicket, Math.Max(1, request.UseSkipTicket));
        if (tickets > 0)
        {
            Refusal.Unless(stories.GetSkipType(number, tickets) == StoryFunction.SkipType.Possible);
            turn.Pay(Category.SKIP_TICKET, 0, tickets);
        }
        // The price covers all runs at once: a stage that costs 5 takes 15 for 3 tickets. The
        // OpenBattle keeps this total, so it must not be multiplied by the runs again.
        var stamina = stories.GetCostStamina(number, stage) * runs;
        turn.SpendStamina(stamina);
        // Shortcuts may be taken back: missions count them with their result.
        if (tickets == 0)
            turn.Count(MissionCondition.StaminaSpent, stamina);

        // Stages that only tell a scene need no fighters. Fighters in training or on a delivery come back for a fight.
        var isTold = stage.battle_type == StoryListEpisodeDataHelper.SceneOnly;
        // Where only guests fight, the player's own fighters learn nothing.
        var isAway = isTold || stage.battle_entry_person_limit == 0;
        // Negative ids are dropped. If none are left, the first PartyDraft.InRing members of the
        // stored party fight instead.
        var chosen = isAway ? [] : request.SallyCharactersId.Where(id => id >= 0).Select(id => (short)id).ToList();
        if (chosen.Count == 0 && !isAway)
            chosen = [.. turn.PartyOf(request.PartyId).Take(PartyDraft.InRing)];
        // A fighter listed twice would gain experience twice.
        Refusal.Unless(chosen.Distinct().Count() == chosen.Count, Status.InvalidParameter);
        // ConvertAll runs at once, so an id the player does not own refuses the command here,
        // before the battle is stored.
        var own = chosen.ConvertAll(id => turn.Player.Fighters.Find(id) ?? throw new Refusal(Status.InvalidParameter));
        var party = own.Select(turn.Describe).ToList();
        // Scenes and shortcuts skip the conditions on the party. Elsewhere a stage without such
        // data passes, as only IsClear false refuses.
        Refusal.Unless(isTold || tickets > 0 || stories.GetSortieData(request.StoryId, party) is not { IsClear: false });
        // Replaces any battle still open, so only the newest key is accepted. Helpers are the
        // members of the stored party who were not chosen; they gain half the experience later.
        turn.Player.Stories.Battle = new OpenBattle
        {
            Key = RandomNumberGenerator.GetHexString(30, true),
            Stage = request.StoryId,
            Runs = runs,
            Tickets = tickets,
            Stamina = stamina,
            Fighters = chosen,
            Helpers = isAway ? [] : [.. turn.PartyOf(request.PartyId).Except(chosen)],
        };

        answer.SessionInfo = new SessionInfo(turn.Player.Stories.Battle.Key);
        answer.SallyEnableCharacterIdList = [.. own.Select(fighter => fighter.CharacterId)];
        (answer.AfterSkipTicketCount, answer.AfterStaminaCount, answer.StaminaFullDatetime) = turn.LeftAfterBattle();
    }

    private static void Answer(GetResultStoryBattleRequest request, GetResultStoryBattleResponse answer, Turn turn)
    {
        var stories = turn.Player.Stories;
        // A result without an open battle, or with the key of another one, is refused as NotFound.
        Refusal.Unless(stories.Battle is { } open && open.Key == request.SessionInfo.SessionKey.ToString(), Status.NotFound);
        var (battle, isWin) = (stories.Battle!, request.BattleResultKbn == 1);
        // Closed before anything is paid, so the same result sent again finds no battle and cannot
        // pay twice.
        stories.Battle = null;
        var stage = turn.Master.story_master.GetData(battle.Stage) ?? throw new Refusal(Status.NotFound);
        // A record is made for a defeat too; with no clears it is then shown as Touched.
        if (!stories.Records.TryGetValue(battle.Stage, out var record))
            stories.Records[battle.Stage] = record = new StageRecord();
        // Both isFirst and before have to be read now, since the clears and challenges of the
        // record change further down. The variable coins is the running sum to which WithoutCoins
        // adds.
        var (isFirst, before, coins, firstCoins) = (isWin && record.Clears == 0, record.Challenges, 0, 0);
        // A stage without a number is treated as a main story when event rates are looked up.
        var kind = turn.Stories().GetNumber(battle.Stage)?.storyType ?? StoryType.Main;
        int RateOf(EventBuffs.EffectType effect) => EventBuffs.RateOf(turn.Master, (int)kind, effect, turn.IsNow);

        if (battle.Tickets > 0)
        {
            turn.Count(MissionCondition.ShortcutTaken, battle.Tickets);
            turn.Count(MissionCondition.StaminaSpent, battle.Stamina);
        }
        // In the assignment below the right side is worked out in full before Day is set. With 4
        // clears yesterday and 2 runs now, ClearsToday gives 0 and the result is 2; setting Day
        // first would make it 6.
        if (isWin)
        {
            (record.ClearsToday, record.Day) = (turn.ClearsToday(record) + battle.Runs, turn.Day);
            record.Clears += battle.Runs;
            if (isFirst && turn.Master.story_first_drop.GetData(stage.story_first_drop_table_id) is { } first)
                answer.StoryBattleFirstReward.Rewards = turn.Give(WithoutCoins(FirstRewards(first)));
            // So far the sum holds only coins of the first victory. They are remembered here,
            // before other coins join them, because event rates must not touch them.
            firstCoins = coins;
            coins += turn.PayForEnemies(answer, stage, battle, RateOf(EventBuffs.EffectType.EXP));
            turn.PayForChallenges(answer, stage, record, request.ChallengeDetailIdField);
            if (isFirst)
                answer.ConditionStoryShopItemEndTime = turn.OffersOpenedBy(battle.Stage);
            turn.Count(MissionCondition.StageCleared, battle.Runs, battle.Stage);
        }
        else if (request.BattleResultKbn == 0)
            turn.Count(MissionCondition.BattleLost);
        // Defeats and draws have drop tables of their own. A result other than 1 or 0 counts as a
        // draw.
        var table = request.BattleResultKbn switch
        {
            1 => stage.story_item_drop_table_win_id,
            0 => stage.story_item_drop_table_lose_id,
            _ => stage.story_item_drop_table_draw_id,
        };
        var rate = RateOf(EventBuffs.EffectType.ITEM);
        // Items are compared by category and id only, so the amount drawn does not matter when
        // extras are sorted out.
        var extras = Drops.ExtrasOf(turn, table).ConvertAll(static item => (item.CategoryId, item.ItemId));
        for (var run = 0; run < battle.Runs; run++)
        {
            // ToLookup runs through the draw at once, so its coins join the sum exactly once per
            // run. A side without items yields an empty sequence.
            var found = WithoutCoins(Drops.Draw(turn, table)).ToLookup(item => extras.Contains((item.CategoryId, item.ItemId)));
            answer.StoryBattleBasicReward.Rewards.AddRange(
                turn.Give(found[false].Select(item => Drops.AddBonus(item, rate, answer.RewardItemBonusInfo)))
            );
            // What comes for a while only is told apart.
            answer.StoryBattleBasicExReward.Rewards.AddRange(
                turn.Give(found[true].Select(item => Drops.AddBonus(item, rate, answer.ExRewardItemBonusInfo)))
            );
        }

        // Coins are missing from these lists, as WithoutCoins took them out, and rewards for
        // challenges are not passed on.
        turn.GatherForCrew([
            .. answer.StoryBattleFirstReward.Rewards,
            .. answer.StoryBattleBasicReward.Rewards,
            .. answer.StoryBattleBasicExReward.Rewards,
        ]);
        // Raised after defeats too, as the record may be new, and before the answer is filled, so
        // the client receives the new number.
        stories.Version++;
        answer.CompletedMissionIdList = turn.CountUploaded(request.MissionUploadPageCnt);
        (answer.StoryModeStatus, answer.Version) = (turn.StatusOf(battle.Stage, record, before), stories.Version);
        (answer.AfterSkipTicketCount, answer.AfterStaminaCount, answer.StaminaFullDatetime) = turn.LeftAfterBattle();
        // The first victory always pays the same.
        var all = firstCoins + EventBuffs.Apply(RateOf(EventBuffs.EffectType.QUIB), coins - firstCoins);
        // Arguments are evaluated from left to right, so the purse is read after the coins went
        // in. With 100 first coins and 300 others, of which an event makes 450, coins is 400 and
        // all is 550.
        answer.QuibGainInfo = new QuibGainInfo(turn.GiveCoins(all), turn.Player.Holdings.Coins, coins, all, 0);

        // All coins of a battle are one sum, and fit into the purse together or not at all.
        List<Item> WithoutCoins(IEnumerable<Item> items)
        {
            var parts = items.ToLookup(static item => item.CategoryId == (short)Category.QUIB);
            coins += parts[true].Sum(static item => item.ItemCount);
            return [.. parts[false]];
        }
    }

    /// <summary>
    /// Coins are still among these items; the battle result takes them out itself.
    /// </summary>
    public static List<Item> FirstRewards(story_first_drop.Data table) =>
        ItemSlots.Of(table.story_first_drop_items_item_category, table.story_first_drop_items_id, table.story_first_drop_items_item_num);

    /// <param name="rate">What an event makes of experience and friendship.</param>
    /// <returns>The coins, which are still to be given.</returns>
    private static int PayForEnemies(
        this Turn turn,
        GetResultStoryBattleResponse answer,
        story_master.Data stage,
        OpenBattle battle,
        int rate
    )
    {
        // A stage without a party of enemies pays nothing. Ids of 0 and ids without a row are left
        // out.
        var party = turn.Master.story_party.GetData(stage.enemy_story_party_id);
        var enemies =
            party == null
                ? []
                : party
                    .story_party_story_characters_id.Where(id => id > 0)
                    .Select(id => turn.Master.story_character_master.GetData(id))
                    .OfType<story_character_master.Data>()
                    .ToList();
        // Sums are for all runs: three enemies of 20 experience each give 120 over 2 runs. Coins
        // leave without a rate, because the caller applies a different one.
        var (experience, coins, friendship) = (
            enemies.Sum(enemy => enemy.exp) * battle.Runs,
            enemies.Sum(enemy => enemy.quib) * battle.Runs,
            enemies.Sum(enemy => enemy.friendship_point) * battle.Runs
        );
        var (more, closer) = (EventBuffs.Apply(rate, experience), EventBuffs.Apply(rate, friendship));
        answer.FriendshipPointGainInfo = new FriendshipPointGainInfo(friendship, closer);
        // Each fighter gets the whole sum, it is not shared out. One that is no longer found is
        // passed over.
        foreach (var fighter in battle.Fighters.Select(id => turn.Player.Fighters.Find(id)).OfType<CharacterInfo>())
        {
            answer.StoryBattleBasicReward.ExperienceInfoList.Add(turn.Train(fighter, more, experience));
            // The hero has no friendship.
            if (friendship > 0 && fighter.CharacterId != FirstDay.Wren)
                answer.FriendshipPoint.Add(turn.Befriend(fighter, Friendship.GainOf(turn.Master, fighter.CharacterId, closer, turn.Now)));
        }
        // Halves are rounded down, so 75 becomes 37, and helpers gain no friendship.
        foreach (var helper in battle.Helpers.Select(id => turn.Player.Fighters.Find(id)).OfType<CharacterInfo>())
            answer.StoryBattleBasicReward.ExperienceInfoList.Add(turn.Train(helper, more / 2, experience / 2));
        return coins;
    }

    /// <summary>
    /// Turns the client's decimal digits into bits and leaves the payment to the overload below.
    /// For example 1000011 sets bits 0, 1 and 6, which is 67. Digits beyond the seventh are
    /// ignored.
    /// </summary>
    private static void PayForChallenges(
        this Turn turn,
        GetResultStoryBattleResponse answer,
        story_master.Data stage,
        StageRecord record,
        int digits
    )
    {
        var met = 0;
        // One decimal digit for each challenge, the first one last.
        for (var i = 0; i < Challenges; i++, digits /= 10)
            if (digits % 10 != 0)
                met |= 1 << i;
        (answer.ChallengeClearReward.Rewards, answer.ChallengeCompleteReward.Rewards) = turn.PayForChallenges(
            stage.story_challenge_master_id,
            record,
            met
        );
    }

    /// <summary>Challenges as messages tell them, a number for each. Records keep one bit each, bit 0 for the first.</summary>
    public static int[] FlagsOf(int met) => [.. Enumerable.Range(0, Challenges).Select(i => met >> i & 1)];

    /// <summary>
    /// Reverses FlagsOf: 1, 0, 1 becomes 1 + 4 = 5. Only a flag of exactly 1 counts.
    /// </summary>
    public static int BitsOf(int[] flags) => flags.Index().Where(static flag => flag.Item == 1).Sum(static flag => 1 << flag.Index);

    /// <summary>Each challenge pays once, and all of them together once more.</summary>
    /// <param name="met">Bit 0 is the first challenge.</param>
    public static (List<RewardResult> Each, List<RewardResult> All) PayForChallenges(
        this Turn turn,
        int challengeMasterId,
        StageRecord record,
        int met
    )
    {
        // Without a row nothing is paid and the record keeps its bits.
        if (turn.Master.story_challenge_master.GetData(challengeMasterId) is not { } challenges)
            return ([], []);
        var (kinds, rewards, complete) = (challenges.challenges_id, new List<Item>(), new List<RewardResult>());
        var (categories, ids, counts) = (
            challenges.challenges_item_category_id,
            challenges.challenges_item_id,
            challenges.challenges_item_num
        );
        // A mask of the challenges this stage really has, as a negative kind marks an empty place.
        // Kinds 4, 7 and then only -1 give 3.
        var all = kinds.Index().Where(kind => kind.Item >= 0).Sum(kind => 1 << kind.Index);
        for (var i = 0; i < Challenges; i++)
        {
            // The shift binds tighter than the ands, so this tests bit i of what is met, exists
            // and is not yet recorded. With met 7, all 3 and a record of 1, only bit 1 passes.
            if ((met & all & ~record.Challenges & 1 << i) == 0)
                continue;
            // The bit is recorded even if the challenge has no reward of its own, since it still
            // counts towards the complete set.
            record.Challenges |= 1 << i;
            if (categories[i] > 0)
                rewards.Add(new Item((short)categories[i], ids[i], counts[i]));
            // Reached only after a new bit was set, so the extra reward comes with the bit that
            // completes the set, as when a record goes from 3 to 7 of 7. Later battles add no bit
            // and do not get here.
            if (record.Challenges == all && challenges.challenge_complete_item_category_id > 0)
                complete.Add(
                    turn.Give(
                        (Category)challenges.challenge_complete_item_category_id,
                        challenges.challenge_complete_item_id,
                        challenges.challenge_complete_item_num
                    )
                );
        }
        return (turn.Give(rewards), complete);
    }

    public static StoryModeStatus StatusOf(this Turn turn, int stage, StageRecord record, int challengesBefore)
    {
        // A stage that has no number is still described, with zeros for its place, so its record
        // does not make the whole answer fail.
        var number = turn.Stories().GetNumber(stage) ?? StoryFunction.Number.CreateMain(0, 0, 0, DifficultyType.NORMAL);
        return new StoryModeStatus
        {
            StoryType = (int)number.storyType,
            PartId = number.partId,
            ChapterId = number.chapterId,
            GroupId = number.storyType == StoryType.Main ? 0 : number.partId,
            EpisodeId = number.episodeId,
            DifficultyType = (int)number.difficulty,
            StoryMasterId = stage,
            CurrentStoryProgressStatus = record.Clears > 0 ? Cleared : Touched,
            CurrentChallengeId = turn.Master.story_master.GetData(stage)?.story_challenge_master_id ?? 0,
            CurrentChallengeDetailIdList = StoryPlaces.Signs(record.Challenges),
            BeforeChallengeDetailIdList = StoryPlaces.Signs(challengesBefore),
            ClearCountDay = turn.ClearsToday(record),
            ClearCountTotal = record.Clears,
        };
    }

    /// <summary>
    /// The order matters: StaminaWithTank may pull StaminaFullAt nearer while it reads the gauge,
    /// so that moment is read last.
    /// </summary>
    private static (int, short, long) LeftAfterBattle(this Turn turn) =>
        ((int)turn.Held(Category.SKIP_TICKET, 0), (short)turn.StaminaWithTank(), turn.Player.Profile.StaminaFullAt);

    /// <summary>
    /// An unknown party gives an empty list instead of a refusal, and places without a fighter are
    /// left out.
    /// </summary>
    private static List<short> PartyOf(this Turn turn, byte party) =>
        [
            .. turn.Player.Parties.All.Find(known => known.PartyId == party)
                ?.PartyCharacters.Select(member => member.CharacterId)
                .Where(id => id > 0)
                ?? [],
        ];
}
