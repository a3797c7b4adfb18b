/*
 * Drives the whole backend through its public requests, as a game client would, and checks that
 * each rule pays, limits or refuses as it must. A test opens its own Harbour, creates one or more
 * clients, sends requests with Ask and compares the answers with exact numbers. Where the standard
 * small world lacks something, the extend callback adds master data while the harbour is being
 * opened. Time passes only as far as a test needs it to, by moving harbour.Clock.Now, so the order
 * of requests and clock changes is part of each test. Nonce() gives each new order its own number,
 * and it is the state that the tests of this class share.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Rules.Master;
using static Vortan.Tests.SmallWorld;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>Costs are paid, limits hold, and things of other players are out of reach.</summary>
public sealed class RuleTests
{
    /// <summary>
    /// The number is raised before it is handed out, so the first caller gets 2. The literal 1 that
    /// requests in Impossible carry does not come from here.
    /// </summary>
    private static long s_nonce = 1;

    /// <summary>
    /// Raised atomically, because the counter is static and callers on two threads must not get the
    /// same number. A fresh number makes a request a new order. A request sent again with its old
    /// number is a repeat, as the first draw test shows.
    /// </summary>
    private static long Nonce() => Interlocked.Increment(ref s_nonce);

    // Otherwise only a player would notice that a page's command is refused.
    [Fact]
    public void EveryCommandHasARule()
    {
        // A type listed here escapes the check below, so add one only if it truly needs no rule.
        // An entry that gets a rule later does no harm, since Except ignores what is not in the
        // sequence.
        Type[] known =
        [
            // The connection answers these itself.
            typeof(CheckAliveRequest),
            typeof(HelloRequest),
            // No page asks these.
            typeof(GetCurrentFriendMatchTokenRequest),
            typeof(GetOptionsRequest),
            typeof(GetResultFreeBattleRequest),
            typeof(GetWishRewardInfoListRequest),
            typeof(GiveTournamentRewardRequest),
            typeof(PlayFreeBattleRequest),
            typeof(RegisterGameCenterIdRequest),
            typeof(RegisterSiwaIdRequest),
            typeof(RequestDirectFriendMatchRequest),
            typeof(RequestRankMatchExRequest),
            typeof(SendMessageRequest),
            typeof(SendPeerInfoExRequest),
            typeof(SetCharacterFightPowerRequest),
            typeof(UpdateMissionProgressBulkRequest),
            typeof(VerifyStoryBattleRequest),
        ];
        // Reflection finds the commands, so a new request class fails this test until it has a
        // rule or stands in the list. Answers are left out by the second half of the filter, and
        // IsSubclassOf is false for Request itself. On failure the assertion names the types that
        // were left over.
        Assert.Empty(
            typeof(HelloRequest)
                .Assembly.GetTypes()
                .Where(static type => type.Namespace == typeof(HelloRequest).Namespace)
                .Where(static type => type.IsSubclassOf(typeof(Request)) && !type.IsSubclassOf(typeof(Response)))
                .Where(static type => !RuleBook.Knows(type))
                .Except(known)
        );
    }

    /// <summary>
    /// The same order is sent twice, as after a lost connection. The second answer must repeat the
    /// first, and price, history and draw count must show one draw.
    /// </summary>
    [Fact]
    public async Task ADrawIsPaidAndGivenOnce()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var before = client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone;
        // Kept in a variable because both requests must carry the same number. Two calls of
        // Nonce() would make two draws.
        var again = Nonce();
        var first = client.Ask(new ExecuteGashaRequest(0, Pack, 0, again));
        var repeated = client.Ask(new ExecuteGashaRequest(0, Pack, 0, again));
        Assert.Equal(2, first.GashaRewardList.Count);
        // The rewards are compared by their serialized bytes, so content and order must match.
        // Being lucky twice with similar items would not be enough.
        Assert.Equal(
            first.GashaRewardList.Select(reward => reward.ToByteString()),
            repeated.GashaRewardList.Select(reward => reward.ToByteString())
        );
        // One draw costs 20. If the repeat had been paid as well, the balance would be 40 lower.
        Assert.Equal(before - 20, client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone);
        Assert.Single(client.Ask(new GetGashaItemHistoryRequest(0, 1)).GashaItemHistoryList);
        // This reads the first offer of the list, so the test depends on the drawn pack standing
        // there.
        Assert.Equal(1, client.Ask(new GetGashaInfoRequest(0, 1)).GashaInfoList[0].CurrentDrawCount);

        // Its limit is one.
        bool IsOffered() => client.Ask(new GetGashaInfoRequest(0, 1)).GashaInfoList.Exists(static info => info.GashaPackId == FirstPack);
        Assert.True(IsOffered());
        client.Ask(new ExecuteGashaRequest(0, FirstPack, 0, Nonce()));
        // A pack whose limit is used up disappears from the list; it is not merely marked as sold
        // out.
        Assert.False(IsOffered());
    }

    /// <summary>It begins after the draw that raises it, and ends with its day.</summary>
    [Fact]
    public async Task ALuckyGustBringsMoreRibbonsForADay()
    {
        // Rates count in parts of 10,000, so Always is a certain chance and also a factor of one.
        // Day is in minutes, both for the gust and for the clock. Windy serves as the id of the
        // series, the pack and the table. They are constants because the static lambda below can't
        // capture locals.
        const int Always = 10_000,
            Day = 24 * 60,
            Windy = 90;
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            // Three times Always triples the ribbons: 100 * 30,000 / 10,000 = 300.
            master.gasha_series.data.Add(new(Windy) { fever_shard_rate = 3 * Always, fever_duration = Day });
            // The start rate is certain, so the first draw raises the gust in every run and
            // nothing here depends on chance.
            master.gasha_pack.data.Add(
                new(Windy)
                {
                    gasha_series_id = Windy,
                    step_number = -1,
                    fever_start_rate = Always,
                    reward_pack_id = -1,
                }
            );
            master.gasha_table.data.Add(new(Windy) { gasha_pack_id = Windy, lottery_num = 1 });
            // The table has a single item, so each draw without a gust gives exactly 100 ribbons
            // whatever the weight is.
            master.gasha_table_item.data.Add(
                new(Windy)
                {
                    weight = 1,
                    item_type = (short)Category.SHARD,
                    item_id = 2,
                    item_num = 100,
                }
            );
        });
        using var client = harbour.Create();
        // seesGust tells the server whether the player's page still showed the gust when the draw
        // was sent. Single() also checks that the pack gives one reward.
        int Draw(byte seesGust = 0) =>
            client.Ask(new ExecuteGashaRequest(0, Windy, seesGust, Nonce())).GashaRewardList.Single().Item.ItemCount;
        // Tuple elements are evaluated from left to right, so the 100 belongs to the draw that
        // raises the gust and the 300 to the one after it.
        Assert.Equal((100, 300), (Draw(), Draw()));
        Assert.Equal(1, client.Ask(new GetGashaInfoRequest(0, 1)).GashaInfoList.Find(static info => info.GashaPackId == Windy)!.FeverMode);
        // The clock moves by exactly the length of the gust, which is enough to end it. The draw
        // that saw the gust still gets 300. The next one gets 100, which also shows that the late
        // draw raised no new gust, although the pack's start rate is certain.
        harbour.Clock.Now += TimeSpan.FromMinutes(Day);
        // The first was on its way when the gust ended.
        Assert.Equal((300, 100), (Draw(seesGust: 1), Draw()));
    }

    /// <summary>
    /// Five draws are tried on a new profile and two succeed. The refused ones must neither cost
    /// anything nor move the series to another step.
    /// </summary>
    [Fact]
    public async Task StepsFollowEachOther()
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        using var client = harbour.Create();
        // The list is asked for anew on each call and keeps to series 2, so other packs on offer
        // don't disturb the comparison.
        int[] Offered() =>
            [
                .. client
                    .Ask(new GetGashaInfoRequest(0, 1))
                    .GashaInfoList.Where(info => info.GashaSeriesId == 2)
                    .Select(info => info.GashaPackId),
            ];
        ExecuteGashaResponse Draw(int pack) => client.Ask(new ExecuteGashaRequest(0, pack, 0, Nonce()));
        var first = Draw(FirstStep);
        // One gift of each group.
        Assert.Contains(first.BonusItemList.ConvertAll(gift => gift.Item.ItemCount), gifts => gifts is 1 or 2);
        // Two gifts in all, so with the check above at least one of them has a count of 1 or 2.
        Assert.Equal(2, first.BonusItemList.Count);
        Assert.Equal([FreeStep], Offered());
        // Taken after the paid first step. What follows is one free draw and three refused ones,
        // so this balance must still hold at the end.
        var prisms = client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone;
        // The first step is behind the player now. Drawing it again gets its own status, so that a
        // page with an old list can be told apart from a player who can't pay.
        Assert.Equal((short)Status.DrawStepChanged, Draw(FirstStep).ResultStatus);
        Assert.Equal(0, Draw(FreeStep).ResultStatus);
        Assert.Equal((short)Status.DrawTooDear, Draw(DearStep).ResultStatus);
        Assert.Equal((short)Status.DrawLocked, Draw(LockedPack).ResultStatus);
        Assert.Equal(prisms, client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone);
        // The refused draw of the dear step did not use it up; it stays the one on offer.
        Assert.Equal([DearStep], Offered());
        // Only the first and the free step are in the history.
        Assert.Equal(2, client.Ask(new GetGashaItemHistoryRequest(0, 1)).GashaItemHistoryList.Count);
    }

    [Fact]
    public async Task ALetterComesUntilItIsRead()
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        using var client = harbour.Create();
        // The argument is the id of the letter that the player has just read, or -1 for none. The
        // answer is the id of the letter to show, or -1 if there is none.
        long Next(long read) => client.Ask(new GetPersonalMessageRequest(0, read, 0)).MessageId;
        // Goes day by day and looks in each morning, so no day passes without a visit. One jump
        // over several days would be a different case.
        void PlayFor(int days)
        {
            for (; days > 0; days--)
            {
                harbour.Clock.Now += TimeSpan.FromDays(1);
                client.Ask(new CheckNewDayRequest(0, Nonce()));
            }
        }
        client.Ask(new CheckNewDayRequest(0, Nonce()));
        // Asking does not count as reading: the same letter comes twice.
        Assert.Equal([1, 1], [Next(-1), Next(-1)]);
        // The second letter comes alone, and not before the third day.
        PlayFor(2);
        // Two days have passed. Letter 1 still comes, and telling the server that it was read
        // gives no other one. The last -1 shows that the server remembers this, since that request
        // no longer names the letter.
        Assert.Equal([1, -1, -1], [Next(-1), Next(1), Next(-1)]);
        PlayFor(1);
        // With the third day letter 2 arrives and goes the same way.
        Assert.Equal([2, -1, -1], [Next(-1), Next(2), Next(-1)]);
    }

    /// <summary>
    /// Follows one stage through its life: locked, played, rewarded, limited for the day and open
    /// again the next morning.
    /// </summary>
    [Fact]
    public async Task AStageIsPlayedForStaminaAndRewards()
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        using var client = harbour.Create();
        // The six -1 name no fighter. HelpersGainHalfTheExperience puts a character id in the
        // first of these places.
        PlayStoryBattleResponse Play(int stage, int tickets = 0) =>
            client.Ask(new PlayStoryBattleRequest(0, stage, 0, -1, -1, -1, -1, -1, -1, 0, tickets, Nonce()));
        // The next stage is closed until the first is won. The same call succeeds further down,
        // after the result.
        Assert.NotEqual(0, Play(NextStage).ResultStatus);

        var battle = Play(Stage);
        var result = client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
        // The stamina is read from the answer that starts the battle, so it is paid at the start
        // and not with the result: 10 - 2 = 8.
        Assert.Equal(
            (8, 2, 1),
            (battle.AfterStaminaCount, result.StoryModeStatus.CurrentStoryProgressStatus, result.StoryModeStatus.ClearCountTotal)
        );
        Assert.Equal(5, result.StoryBattleFirstReward.Rewards.Single().Item.ItemCount);
        Assert.NotEmpty(result.StoryBattleBasicReward.ExperienceInfoList);
        Assert.All(result.StoryBattleBasicReward.ExperienceInfoList, gain => Assert.True(gain.ExperienceReal <= 250));
        // The nonce is new, so this is no repeat that could get its old answer. The session itself
        // must be used up, or one battle could pay twice.
        Assert.Equal(
            (short)Status.NotFound,
            client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce())).ResultStatus
        );
        Assert.Equal((short)0, Play(NextStage).ResultStatus);

        // Winning the stage completed mission 1. Its reward is only given when it is asked for.
        var mission = client.Ask(new GetMissionRewardRequest(0, [1], Nonce()));
        Assert.Equal(
            (3, 777, 2),
            (
                mission.GainedMissionRewardItemList.Single().Item.ItemCount,
                mission.GainedSpRewardItemList.Single().Item.ItemCount,
                mission.CurrentZlv
            )
        );
        // Again a new number, so the refusal comes from the mission being collected and not from a
        // repeated order.
        Assert.Equal((short)Status.NotFound, client.Ask(new GetMissionRewardRequest(0, [1], Nonce())).ResultStatus);

        // Three clears a day, and stamina for six runs; both restart.
        for (var i = 0; i < 2; i++)
            client.Ask(new GetResultStoryBattleRequest(0, 1, 0, Play(Stage).SessionInfo, 0, Nonce()));
        // The victory above and the two in the loop make three, so the fourth run meets the limit
        // of the day while there is still stamina.
        Assert.NotEqual(0, Play(Stage).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromDays(1);
        // A stamina of 8 after the start means that the gauge was back at 10 and that the limit of
        // clears no longer holds. The mission is asked for after Play, and a battle that has only
        // begun does not complete it.
        Assert.Equal(
            (8, 0),
            (Play(Stage).AfterStaminaCount, client.Ask(new GetMissionInfoRequest(0, [1], 1)).MissionInfoList.Single().MissionStatus)
        );
    }

    /// <summary>
    /// A daily mission was done and never collected: its reward goes to the gifts, once, its miles to the voyage, and the mission restarts.
    /// </summary>
    [Fact]
    public async Task ForgottenRewardsComeWithTheGifts()
    {
        const int Miles = 10;
        // The voyage has to outlast the day that passes below, or the miles would have nowhere to
        // go. Hence the large limit.
        await using var harbour = await Harbour.Open(
            StartProfile.New,
            extend: static master => master.missionplan_master.data.Add(new(1) { missionplan_unlock_type = 2, missionplan_limittime = 999 })
        );
        using var client = harbour.Create();
        client.Ask(new SetValueRequest(0, "tutorial_first", "18"));
        // The voyage is chosen before the battle, so it is under way when the mission's miles are
        // paid.
        client.Ask(new SetMissionPlanRequest(0, 1, Nonce()));
        // Marks today as seen. The check after the clock moves is then the one that finds a new
        // day and clears up the old one.
        client.Ask(new CheckNewDayRequest(0, Nonce()));
        var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
        // A snapshot taken after the victory, so that only gifts which the new day brings are
        // compared.
        var before = Gifts();

        harbour.Clock.Now += TimeSpan.FromDays(1);
        // The second check falls on the same day and must not post the rewards again.
        for (var i = 0; i < 2; i++)
            client.Ask(new CheckNewDayRequest(0, Nonce()));
        // The reward has gone to the gifts, so nothing may be left that could be collected as
        // well.
        Assert.Empty(client.Ask(new GetCompletedMissionRequest(0, Nonce())).CompletedMissionIdList);
        Assert.Equal(Miles, client.Ask(new GetMissionPlanStatusRequest(0)).MissionPlanPoint);
        // Gifts are value tuples, so Except removes those that were there before by id and count.
        // Posting the reward twice would give 3, 3, 777, 777.
        Assert.Equal([3, 777], Gifts().Except(before).Select(static gift => gift.Count).Order());
        Assert.Equal(0, client.Ask(new GetMissionInfoRequest(0, [1], 1)).MissionInfoList.Single().MissionStatus);

        List<(long Id, int Count)> Gifts() =>
            [.. client.Ask(new GetPresentBoxRequest(0, 1)).PresentBoxList.Select(static gift => (gift.PresentBoxId, gift.ItemNum))];
    }

    /// <summary>A list of yesterday still pays what has not ended.</summary>
    [Fact]
    public async Task AnEndedMissionDoesNotStopTheOthers()
    {
        // A mission of another type than the daily one. It is completed by the same victory but
        // does not end with the day.
        const int Lasting = 50;
        await using var harbour = await Harbour.Open(
            StartProfile.New,
            extend: static master =>
            {
                master.mission_set_master.data.Add(new(2) { mission_type = 1, release_flag = 1 });
                master.mission_master.data.Add(
                    new(Lasting)
                    {
                        mission_set_id = 2,
                        mission_condition_id = (int)MissionCondition.StageCleared,
                        param1_value = 1,
                        reward_item1_category_id = (short)Category.STONE,
                        reward_item1_count = 5,
                    }
                );
            }
        );
        using var client = harbour.Create();
        var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
        harbour.Clock.Now += TimeSpan.FromDays(1);
        // Mission 1 ended overnight and mission 50 did not. The request succeeds if at least one
        // of them can be paid, and Single() shows that the ended one adds nothing.
        var answer = client.Ask(new GetMissionRewardRequest(0, [1, Lasting], Nonce()));
        Assert.Equal((0, 5), (answer.ResultStatus, answer.GainedMissionRewardItemList.Single().Item.ItemCount));
        // Alone, the ended mission is refused. Without this the test would not show that mission 1
        // had really ended.
        Assert.Equal((short)Status.NotFound, client.Ask(new GetMissionRewardRequest(0, [1], Nonce())).ResultStatus);
    }

    /// <summary>Their page shows no others, so no number and no news may speak of them.</summary>
    [Fact]
    public async Task BeginnersHearOfOtherMissionsWhenTheirOwnAreDone()
    {
        // Daily is the mission that the small world already has. First goes into a set of type 0,
        // the beginners' missions.
        const int Daily = 1,
            First = 50;
        await using var harbour = await Harbour.Open(
            StartProfile.New,
            extend: static master =>
            {
                master.mission_set_master.data.Add(new(2) { mission_type = 0, release_flag = 1 });
                // First needs two victories and Daily one. After the first victory there is thus a
                // completed mission that the player must not hear of yet.
                master.mission_master.data.Add(
                    new(First)
                    {
                        mission_set_id = 2,
                        mission_condition_id = (int)MissionCondition.StageCleared,
                        param1_value = 2,
                    }
                );
            }
        );
        using var client = harbour.Create();
        // Daily is complete by now, but both the number and the list keep silent about it.
        Assert.Equal("0:", Clear());
        // After the second victory only First is told, although two missions are complete.
        Assert.Equal($"1:{First}", Clear());
        client.Ask(new GetMissionRewardRequest(0, [First], Nonce()));
        // Collecting First is what lets Daily be heard. No further battle is needed.
        Assert.Equal($"1:{Daily}", Heard());

        string Clear()
        {
            var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
            client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
            return Heard();
        }

        // Joins the number from the notifications with the ids from the list of completed
        // missions, such as "1:50", or "0:" for none. Comparing both in one string catches the two
        // answers contradicting each other.
        string Heard() =>
            $"{client.Ask(new GetNotificationStatusRequest()).NotificationStatus.MissionCount}:"
            + string.Join(',', client.Ask(new GetCompletedMissionRequest(0, Nonce())).CompletedMissionIdList);
    }

    /// <summary>They are stored with the player until the battle's result comes.</summary>
    [Fact]
    public async Task NobodyUploadsMoreFeatsThanABattleHas()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // Sends the same feat as many times as asked, all on one page of the upload.
        short Upload(byte page, int feats) =>
            client
                .Ask(
                    new UploadMissionProgressBulkRequest(
                        0,
                        page,
                        0,
                        [.. Enumerable.Repeat(new MissionProgressBulk(145, 1, -1, -1, -1), feats)]
                    )
                )
                .ResultStatus;
        const short Refused = (short)Status.PageRefused;
        // Each refused call breaks one limit only: page 41 has a single feat, and the 31 feats are
        // on a page that is allowed. The accepted call stands on both limits at once, so page 40
        // and 30 feats are still permitted.
        Assert.Equal([0, Refused, Refused], [Upload(40, 30), Upload(41, 1), Upload(1, 31)]);
    }

    /// <summary>Feats of battles only count with a battle.</summary>
    [Fact]
    public async Task BattlesThatWereNotFoughtPayNothing()
    {
        const int Wins = 145,
            NewsRead = 174;
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            // Each mission has the number of its condition as its id, so the answer shows directly
            // which feat was counted.
            foreach (var condition in new[] { Wins, NewsRead })
                master.mission_master.data.Add(
                    new(condition)
                    {
                        mission_set_id = 1,
                        mission_condition_id = (short)condition,
                        param1_value = 1,
                    }
                );
        });
        using var client = harbour.Create();
        // Both feats reach their goal of 1, and the three wins even exceed it. They are reported
        // without a battle, so only the news may complete its mission.
        var answer = client.Ask(
            new UpdateMissionProgressRequest(0, [new(Wins, 3, -1, -1, -1, 0), new(NewsRead, 1, -1, -1, -1, 0)], -1, Nonce())
        );
        Assert.Equal([NewsRead], answer.CompletedMissionIdList);
    }

    /// <summary>Who wears a title already is not asked to earn it again; the others come with their missions.</summary>
    [Fact]
    public async Task TitlesAreEarnedOnce()
    {
        // Worn is a title that the player has from the start, Earned one that is still missing.
        // Both are rewards of missions with the same condition, so holding the title is the only
        // difference between them.
        const int Worn = 2,
            Earned = 14,
            Buns = 2;
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            master.item_energy.data.Add(new(1) { value = 10, num_limit = 99 });
            master.item_title.data.AddRange(
                Enumerable.Range(1, Earned).Select(static title => new item_title.Data(title) { num_limit = 1, title_type = 1 })
            );
            master.mission_set_master.data.Add(new(9) { mission_type = 2, release_flag = 1 });
            // The mission ids are 902 and 914, so an id in an answer leads back to its title.
            foreach (var title in new[] { Worn, Earned })
                master.mission_master.data.Add(
                    new(900 + title)
                    {
                        mission_set_id = 9,
                        mission_condition_id = (int)MissionCondition.BunEaten,
                        param1_value = Buns,
                        reward_item1_category_id = (short)Category.TITLE,
                        reward_item1_id = title,
                        reward_item1_count = 1,
                    }
                );
        });
        using var client = harbour.Create();
        // The title can't be put on before it is earned. The same request succeeds at the end.
        Assert.Equal((short)Status.TitleNotHeld, client.Ask(new UpdateUserTitleRequest(0, Earned)).ResultStatus);
        for (var i = 0; i < Buns; i++)
            client.Ask(new RecoverStaminaRequest(0, 0, new UserItemWT((byte)Category.ENERGY_TICKET, 1, 1), Nonce()));
        // Two buns would complete both missions. Single() fails if the one for the worn title is
        // listed at all.
        var mission = client.Ask(new GetMissionInfoRequest(0, [9], 1)).MissionInfoList.Single();
        Assert.Equal((900 + Earned, 1), (mission.MissionId, mission.MissionStatus));
        // Completing the mission is not enough. The title comes when the reward is collected.
        client.Ask(new GetMissionRewardRequest(0, [mission.MissionId], Nonce()));
        Assert.Equal(0, client.Ask(new UpdateUserTitleRequest(0, Earned)).ResultStatus);
    }

    /// <summary>
    /// Covers the turn of the day, the choice of tomorrow's gift and what happens when nobody
    /// chooses.
    /// </summary>
    [Fact]
    public async Task TheMorningPostComesOnceADay()
    {
        await using var harbour = await Harbour.Open(StartProfile.New);
        using var client = harbour.Create();
        // A fresh number for each look. Otherwise the second look could be answered as a repeat of
        // the first and would prove nothing.
        CheckNewDayResponse Look() => client.Ask(new CheckNewDayRequest(0, Nonce()));
        var (first, second) = (Look(), Look());
        Assert.Equal((1, 0, 0), (first.NewDay, second.NewDay, first.LoginBonusItemList.Count));
        // The player may choose only from what the server offers, so an item made up by the client
        // is refused.
        Assert.NotEqual(
            0,
            client.Ask(new SetNextLoginBonusItemRequest(0, [new Item((short)Category.STONE, 0, 5000)], Nonce())).ResultStatus
        );
        // The second entry, not the first. The top one is what comes without a wish, so it could
        // not show that the wish was heard.
        var wish = first.NextLoginBonusItem.LoginBonusItemList[1];
        client.Ask(new SetNextLoginBonusItemRequest(0, [new Item(wish.CategoryId, wish.ItemId, wish.ItemCount)], Nonce()));

        // The day changes at six in the morning, not at midnight.
        harbour.Clock.Now = harbour.Clock.Now.UtcDateTime.Date.AddDays(1).AddHours(5.9);
        // 5.9 hours are 5:54 in the morning, so the new date alone does not make a new day.
        Assert.Equal(0, Look().NewDay);
        // 0.2 hours are twelve minutes, which leads to 6:06 and past the change.
        harbour.Clock.Now += TimeSpan.FromHours(0.2);
        var next = Look();
        // The second day in a row brings the wished jar, and ten of it are really in the player's
        // store, not just in the answer.
        Assert.Equal(
            (1, 2, Jar, 10),
            (
                next.NewDay,
                next.ContinuousLoginCount,
                next.LoginBonusItemList[0].Item.ItemId,
                client.Ask(new GetUserSoulRequest()).Items.Single().ItemNum
            )
        );

        // Who wishes for nothing gets what lies on top.
        harbour.Clock.Now += TimeSpan.FromDays(1);
        // Taken from the answer of the day before, because the next look already brings the offers
        // for the day after.
        var top = next.NextLoginBonusItem.LoginBonusItemList[0];
        // The first part checks that the top entry counts as chosen before anyone has chosen, the
        // second that it is what arrives.
        Assert.Equal(
            (top.CategoryId, top.ItemCount),
            (next.SelectLoginBonusItem.LoginBonusItemList.Single().CategoryId, Look().LoginBonusItemList[0].Item.ItemCount)
        );
    }

    [Fact]
    public async Task GiftsAreTakenOnce()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var gifts = client.Ask(new GetPresentBoxRequest(0, 1)).PresentBoxList;
        // Read before the gift is taken, to tell one payment from two.
        var stones = client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone;
        var gift = gifts.First(gift => gift.ItemType == (short)Category.STONE);
        // A repeated request gets the same answer.
        for (var i = 0; i < 2; i++)
        {
            // The request has no nonce. The id of the gift is what makes the second one a repeat,
            // and it must again report success and the same amount.
            var given = client.Ask(new ReceivePresentBoxRequest(0, [gift.PresentBoxId])).GivenItemList.Single();
            Assert.Equal((0, gift.ItemNum), (given.ResultCode, given.ItemInsList.Single().ItemVar));
        }
        // Two successful answers, but the prisms were added once.
        Assert.Equal(stones + gift.ItemNum, client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone);
        // A gift that was taken moves from the box to the history.
        Assert.Equal(
            (gifts.Count - 1, 1),
            (
                client.Ask(new GetPresentBoxRequest(0, 1)).PresentBoxList.Count,
                client.Ask(new GetPresentBoxHistoryRequest(0, 1)).PresentBoxList.Count
            )
        );
    }

    [Fact]
    public async Task HelpersGainHalfTheExperience()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // Places without a fighter have an id that is not above zero. They are filtered out below.
        int[] party = [.. client.Ask(new GetPartyRequest()).PartyInfos[0].PartyCharacters.Select(static member => (int)member.CharacterId)];
        // The first member is named as the one who fights. The rest of the party are the helpers.
        var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, party[0], -1, -1, -1, -1, -1, 0, 0, Nonce()));
        var gains = client
            .Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()))
            .StoryBattleBasicReward.ExperienceInfoList.ToDictionary(static gain => (int)gain.Id, static gain => gain.ExperienceEffect);
        // Everybody in the party gains, and nobody else does.
        Assert.Equal(party.Where(static id => id > 0).Order(), gains.Keys.Order());
        // Keeps the next check from being empty: there must be at least one helper, and half of
        // zero would prove nothing.
        Assert.True(gains.Count > 1 && gains[party[0]] > 0);
        // Integer division rounds down, so a helper gets 50 if the fighter gets 101.
        Assert.All(party.Skip(1).Where(static id => id > 0), id => Assert.Equal(gains[party[0]] / 2, gains[id]));
    }

    [Fact]
    public async Task EquipmentIsOpenedLockedAndSold()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var piece = client.Ask(new GetUserEquipmentRequest(0, 1)).Items.Single();
        // A closed piece already shows the ability of its first slot. -1 marks the slots that have
        // none.
        Assert.Equal((77, -1, -1), (piece.Slot1AbilityId, piece.Slot2AbilityId, piece.Slot3AbilityId));
        var opened = client.Ask(new UnlockEquipmentRequest(0, [piece.EquipmentInsId], 0, Nonce()));
        // Opening confirms ability 77 and gives a jar as well, so opening the same piece again
        // must fail or it would be a source of jars.
        Assert.Equal((77, Jar), (opened.EquipmentUnlockInfoList.Single().AbilityId, opened.Items.Single().ItemId));
        Assert.NotEqual(0, client.Ask(new UnlockEquipmentRequest(0, [piece.EquipmentInsId], 0, Nonce())).ResultStatus);

        var party = client.Ask(new GetPartyRequest()).PartyInfos[0];
        var wearer = party.PartyCharacters.First(member => member.CharacterId > 0);
        // Sends all three slots with the piece in one of them: slot 1 gives [-1, id, -1].
        Response Wear(int slot = 0) =>
            client.Ask(
                new ChangeEquipmentRequest(
                    0,
                    party.PartyId,
                    [
                        new(
                            wearer.CharacterId,
                            wearer.PartyMemberId,
                            [.. Enumerable.Range(0, 3).Select(i => i == slot ? piece.EquipmentInsId : -1)]
                        ),
                    ]
                )
            );
        // The boards have only opened the first slot.
        Assert.NotEqual(0, Wear(slot: 1).ResultStatus);
        // Changes the master data while the harbour is running. The wearer now lacks the level for
        // the piece, so the slot that works below is refused here.
        Column.Set(harbour.Content.Master.item_equipment.data[0], "cond_level", 99);
        Assert.NotEqual(0, Wear().ResultStatus);
        // Takes the condition away again. Only the level has changed between the refusal and the
        // success.
        Column.Set(harbour.Content.Master.item_equipment.data[0], "cond_level", 0);
        Assert.Equal(0, Wear().ResultStatus);

        // Locked pieces can't be sold. A worn one leaves its wearer.
        client.Ask(new SetEquipmentLockFlagRequest(0, piece.EquipmentInsId, 1));
        // The lock is checked by the server and not left to the page.
        Assert.NotEqual(0, client.Ask(new SellEquipmentRequest(0, [piece.EquipmentInsId], Nonce())).ResultStatus);
        client.Ask(new SetEquipmentLockFlagRequest(0, piece.EquipmentInsId, 0));
        // The piece is named twice in one request and paid once, with 150. Paying for each mention
        // would let a player multiply coins.
        Assert.Equal(
            opened.CurrentQuib + 150,
            client.Ask(new SellEquipmentRequest(0, [piece.EquipmentInsId, piece.EquipmentInsId], Nonce())).CurrentQuib
        );
        // Looks through every party and member, since an id left behind would point to a piece
        // that no longer exists.
        Assert.DoesNotContain(
            piece.EquipmentInsId,
            client
                .Ask(new GetPartyRequest())
                .PartyInfos.SelectMany(static party => party.PartyCharacters)
                .SelectMany(static member => member.EquipmentInsIds)
        );
    }

    /// <summary>
    /// A fighter can be in training or on a delivery, not both. The partner in a training counts as
    /// busy too.
    /// </summary>
    [Fact]
    public async Task AwayMeansAway()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var slip = client.Ask(new GetDispatchInfoRequest()).DiList[0];
        // Sends one fighter on route 1 with the first slip on offer.
        StartDispatchResponse Send(short fighter) =>
            client.Ask(new StartDispatchRequest(0, [new StartDispatchInfo(1, slip.DiInsId, [fighter], 0)], Nonce()));
        // Fighter 1 trains and fighter 2 is the partner, as the result further down confirms.
        Assert.Equal((short)0, client.Ask(new StartTrainingRequest(0, Spot, 1, 2, -1, -1, -1, -1, 0, Nonce())).ResultStatus);
        // Refused for the partner. Fighter 3 may take the very same slip, so neither the slip nor
        // the route is the reason.
        Assert.NotEqual(0, Send(2).ResultStatus);
        Assert.Equal((short)0, Send(3).ResultStatus);
        // The delivery has only just begun, so it can't be completed yet. The same request works
        // an hour later.
        Assert.NotEqual(0, client.Ask(new CompleteDispatchRequest(0, [1], Nonce())).ResultStatus);

        harbour.Clock.Now += TimeSpan.FromHours(1);
        Assert.NotEmpty(client.Ask(new CompleteDispatchRequest(0, [1], Nonce())).CompleteDispathInfoList.Single().AcquiredItemList);
        var trained = client.Ask(new GetResultTrainingRequest(0, Spot, 0, Nonce()));
        Assert.Equal((1, 2), (trained.ConclusiveGainExpList.Single().CharacterId, trained.TrainingPartnerCharacterIdList[0]));
        // After both results no fighter may still be marked as away, or they could not be sent
        // again.
        Assert.All(
            client.Ask(new GetUserCharacterRequest(0, 1)).Items,
            fighter => Assert.Equal((0, 0), (fighter.TrainingFlag, fighter.DispatchFlag))
        );
    }

    /// <summary>A route for a number of deliveries closes after the last one, and can be opened again.</summary>
    [Fact]
    public async Task AUsedUpRouteCanBeOpenedAgain()
    {
        const short route = 2;
        // The new route costs 100 coins to open and lasts for one delivery.
        await using var harbour = await Harbour.Open(extend: static master =>
            master.dispatch_line.data.Add(
                new(route)
                {
                    dl_unlock_item_category = (short)Category.QUIB,
                    dl_unlock_item_num = 100,
                    dl_usage_count = 1,
                }
            )
        );
        using var client = harbour.Create();
        // The second pass repeats the first exactly. It only works if the used-up route has gone
        // back to its closed state and not to one that can't be opened.
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(0, Line().DlStatus);
            Assert.Equal(0, client.Ask(new UnlockDispatchLineRequest(0, route)).ResultStatus);
            // Opening leads to status 1 and fills the count of deliveries up again, in the second
            // pass too.
            Assert.Equal((1, 1), ((int)Line().DlStatus, (int)Line().RemainingUsageCount));
            var slip = client.Ask(new GetDispatchInfoRequest()).DiList[0];
            Assert.Equal(0, client.Ask(new StartDispatchRequest(0, [new(route, slip.DiInsId, [3], 0)], Nonce())).ResultStatus);
            // The delivery is taken off the count when it starts. The route stays at status 2
            // while the fighter is on the way and closes only when the delivery is completed.
            Assert.Equal((2, 0), ((int)Line().DlStatus, (int)Line().RemainingUsageCount));
            harbour.Clock.Now += TimeSpan.FromHours(1);
            Assert.Equal(0, client.Ask(new CompleteDispatchRequest(0, [route], Nonce())).ResultStatus);
        }

        // Asks the server on each call, so the checks see the route as it is at that moment.
        DispatchLine Line() => client.Ask(new GetDispatchInfoRequest()).DlList.Single(static line => line.DlId == route);
    }

    [Fact]
    public async Task TrainingEndsForAFight()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        client.Ask(new StartTrainingRequest(0, Spot, 1, 2, -1, -1, -1, -1, 0, Nonce()));
        var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        // A running training is no reason to refuse the battle.
        Assert.Equal(0, battle.ResultStatus);
        Assert.Equal(0, client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce())).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromHours(1);
        // The training can still be collected after the fight and still brings experience.
        Assert.NotEmpty(client.Ask(new GetResultTrainingRequest(0, Spot, 0, Nonce())).ConclusiveGainExpList);
    }

    [Fact]
    public async Task TrainingOutlastsItsEvent()
    {
        const int OfEvent = 900;
        // The end must lie within an hour of the time at which the harbour's clock starts. If it
        // were earlier, the first start would be refused; if it were later, the last one would be
        // accepted.
        var lesson = SmallWorld.Lesson(OfEvent, end: "2026/08/01 21:30:00");
        await using var harbour = await Harbour.Open(extend: master => master.training_master.data.Add(lesson));
        using var client = harbour.Create();
        Assert.Equal(0, client.Ask(new StartTrainingRequest(0, OfEvent, 1, -1, -1, -1, -1, -1, 0, Nonce())).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromHours(1);
        bool IsShown() =>
            client.Ask(new GetTrainingSpotRequest()).TrainingSpotInfoList.Exists(static spot => spot.TrainingSpotId == OfEvent);
        // The event is over, but the spot must stay visible while somebody trains there, or the
        // player could not reach the result.
        Assert.True(IsShown());
        Assert.NotEmpty(client.Ask(new GetResultTrainingRequest(0, OfEvent, 0, Nonce())).ConclusiveGainExpList);
        // Once the result is collected nothing keeps the spot on the page.
        Assert.False(IsShown());
        // The same request as at the beginning, so only the end of the event can be the reason for
        // the refusal.
        var late = client.Ask(new StartTrainingRequest(0, OfEvent, 1, -1, -1, -1, -1, -1, 0, Nonce()));
        Assert.Equal((short)Status.StoryClosed, late.ResultStatus);
    }

    [Fact]
    public async Task BoardsOpenAlongTheirLinks()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        CharacterInfo Fighter() => client.Ask(new GetUserCharacterRequest(0, 1)).Items.Find(fighter => fighter.CharacterId == 1)!;
        Assert.NotEqual(0, client.Ask(new UnlockBoostPanelRequest(0, 1, 1, [0], 0, Nonce())).ResultStatus);
        // The refused request has left no panel open and no second board.
        Assert.Equal((0L, 1), (Fighter().BoostList[0].BoostFlag0, Fighter().BoostList.Count));
        var opened = client.Ask(new UnlockBoostPanelRequest(0, 1, 1, [0, 1], 0, Nonce()));
        // Each panel is one bit of the flag: panels 0 and 1 give 1 + 2 = 3. Opening them also
        // makes the next board appear, and 979 of the material are left.
        Assert.Equal((3L, 2, 979), (Fighter().BoostList[0].BoostFlag0, Fighter().BoostList.Count, opened.Items.Single().ItemNum));
    }

    /// <summary>What is left of a full lap counts for the next one, and the last lap comes again and again.</summary>
    [Fact]
    public async Task FriendshipGoesOnLapByLap()
    {
        // The points of a step count from the beginning of its lap. Lap 1 is full at 20 and lap 2
        // at 40. No third lap is defined, so the test can see what comes after the last one.
        await using var harbour = await Harbour.Open(extend: static master =>
            master.friendship_point_master.data.Add(new(1) { table = [Step(1, 1, 10), Step(1, 2, 20), Step(2, 1, 20), Step(2, 2, 40)] })
        );
        using var client = harbour.Create();
        // The hero stands for the player, so another fighter must come along.
        client.Ask(new ExecuteGashaRequest(0, FirstPack, 0, Nonce()));
        Assert.Equal(0, client.Ask(new UpdatePartyInfoRequest(0, new PartyInfo(0, "x", [new(1, 1, [])]))).ResultStatus);
        // The battle is started while the arguments of the outer request are being built, so its
        // session exists before the result is asked for.
        FriendshipPointStatus Fight() =>
            client
                .Ask(
                    new GetResultStoryBattleRequest(
                        0,
                        1,
                        0,
                        client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce())).SessionInfo,
                        0,
                        Nonce()
                    )
                )
                .FriendshipPoint[0];
        (int, int, int)[] reached =
        [
            .. Enumerable.Range(0, 3).Select(_ => Fight()).Select(static gain => ((int)gain.LapNum, (int)gain.Level, gain.Point)),
        ];
        // The numbers fit 25 points a fight. 25 fills lap 1 and leaves 5. 5 + 25 = 30 passes the
        // 20 of level 1 in lap 2. 30 + 25 = 55 fills the 40 of that lap and leaves 15 for the
        // third.
        Assert.Equal([(2, 0, 5), (2, 1, 30), (3, 0, 15)], reached);

        static friendship_point_master.Table Step(int lap, short level, int points) =>
            new()
            {
                friendship_laps_num = lap,
                friendship_level = level,
                friendship_point = points,
            };
    }

    [Fact]
    public async Task FriendshipTakesTwo()
    {
        await using var harbour = await Harbour.Open();
        // Two clients are two players of the same harbour, so each sees what the other has done.
        using var one = harbour.Create();
        using var two = harbour.Create();
        var found = one.Ask(new SearchUserRequest(0, two.Ask(new GetUserCodeRequest()).FriendCode.ToString()));
        Assert.Equal((two.Uid, "Courier"), (found.UserInfo.UserId, found.UserInfo.PlayerName.Str));
        // Nobody has asked yet, so there is nothing to approve. Otherwise one player could make a
        // friendship alone.
        Assert.NotEqual(0, two.Ask(new ApproveFriendRequestRequest(0, one.Uid)).ResultStatus);
        one.Ask(new SendFriendRequestRequest(0, two.Uid));
        // The request is only news for the other player; neither of them is a friend yet.
        Assert.Equal(
            (1, 0),
            (
                two.Ask(new GetNotificationStatusRequest()).NotificationStatus.FriendCount,
                one.Ask(new GetFriendListRequest()).FriendList.Count
            )
        );
        two.Ask(new ApproveFriendRequestRequest(0, one.Uid));
        // One approval enters the friendship on both sides.
        Assert.Equal(
            (two.Uid, one.Uid),
            (one.Ask(new GetFriendListRequest()).FriendList.Single().UserId, two.Ask(new GetFriendListRequest()).FriendList.Single().UserId)
        );
        one.Ask(new DissolveFriendRequest(0, two.Uid));
        // It also takes only one of them to end it, and it is gone for the other as well.
        Assert.Empty(two.Ask(new GetFriendListRequest()).FriendList);
    }

    [Fact]
    public async Task AWrongClockCostsNoStaminaOnceItIsRight()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // The clock runs a day ahead while stamina is spent, then goes back. The time kept with
        // the gauge now lies in the future.
        harbour.Clock.Now += TimeSpan.FromDays(1);
        client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        harbour.Clock.Now -= TimeSpan.FromDays(1);
        // Time that seems to run backwards gives an empty gauge, not a negative one.
        Assert.Equal(0, client.Ask(new GetHomeInfoRequest()).StaminaInfo.CurrentStamina);
        harbour.Clock.Now += TimeSpan.FromHours(1);
        // An hour fills the gauge again. The player does not have to wait for the day that the
        // clock had been ahead.
        Assert.Equal(10, client.Ask(new GetHomeInfoRequest()).StaminaInfo.CurrentStamina);
    }

    [Fact]
    public async Task StaminaComesBackByTimeTankAndPrisms()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        StaminaInfo Look() => client.Ask(new GetHomeInfoRequest()).StaminaInfo;
        // The tank is compared with what it held at the start, so the test does not depend on its
        // size.
        var tank = Look().CurrentSubtank;
        client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        var spent = Look();
        Assert.Equal((8, 300), (spent.CurrentStamina, spent.HealingInterval));
        // Jumps to the moment that the server itself has announced, in Unix milliseconds. The
        // point must be there then, and not just after.
        harbour.Clock.Now = DateTimeOffset.FromUnixTimeMilliseconds(spent.NextHealingTime);
        Assert.Equal(9, Look().CurrentStamina);

        client.Ask(new RecoverStaminaRequest(0, 0, new UserItemWT((byte)Category.ENERGY_TANK, 0, 1), Nonce()));
        // The gauge stood at 9, so one point from the tank fills it to 10.
        Assert.Equal((10, tank - 1), (Look().CurrentStamina, Look().CurrentSubtank));
        // With a full gauge prisms buy nothing, so the request is refused.
        Assert.NotEqual(0, client.Ask(new RecoverStaminaRequest(0, 1, new UserItemWT(), Nonce())).ResultStatus);
        // Spends two points, so that the gauge has room again. The tank was one below its start;
        // eight more make tank - 1 + 8 = tank + 7. The healing count of 1 shows that the refused
        // attempt was not counted.
        client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        // Ten points for prisms: two fill the gauge, eight go to the tank.
        Assert.Equal(
            (tank + 7, 1),
            (client.Ask(new RecoverStaminaRequest(0, 1, new UserItemWT(), Nonce())).SubTankStaminaCount, Look().HealingCount)
        );
    }

    [Fact]
    public async Task ATailwindBringsMoreAndTellsHowMuch()
    {
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            master.story_item_drop_ex.data.Add(new(1) { story_item_drop_id = 1, story_drop_item1_item_category = (short)Category.STONE });
            // 20,000 parts of 10,000 double experience, coins and items.
            foreach (var effect in new[] { EventBuffs.EffectType.EXP, EventBuffs.EffectType.QUIB, EventBuffs.EffectType.ITEM })
                AddTailwind(master, effect, 20_000);
        });
        using var client = harbour.Create();
        var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        var result = client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
        var (given, told) = (result.StoryBattleBasicReward.Rewards.Single().Item, result.RewardItemBonusInfo.Single());
        // The bonus told to the player must be about the item that was given, with the bonus
        // already in its count.
        Assert.Equal((given.ItemId, given.ItemCount), (told.ItemId, told.ExpectNum));
        Assert.Equal(told.ExpectNum, 2 * told.BaseNum);
        // What drops for a while only is told apart, and has its own bonus.
        (given, told) = (result.StoryBattleBasicExReward.Rewards.Single().Item, result.ExRewardItemBonusInfo.Single());
        Assert.Equal(((short)Category.STONE, 2 * told.BaseNum), (given.CategoryId, given.ItemCount));

        var (experience, friendship) = (result.StoryBattleBasicReward.ExperienceInfoList[0], result.FriendshipPointGainInfo);
        // Experience and friendship report their base next to the amount with the bonus, and both
        // are doubled.
        Assert.Equal((2 * experience.ExperienceBase, 2 * friendship.BasePoint), (experience.ExperienceEffect, friendship.EffectPoint));
        // The coins of the first victory have no bonus.
        var coins = result.QuibGainInfo;
        // Since part of the coins has no bonus, an exact double can't be expected here. The extra
        // coins must be at least one and at most the base.
        Assert.InRange(coins.QuibExpect - coins.QuibBase, 1, coins.QuibBase);
    }

    [Fact]
    public async Task ATailwindPaysForFirstVictories()
    {
        await using var harbour = await Harbour.Open(extend: static master => AddTailwind(master, EventBuffs.EffectType.ENERGY, param: 1));
        using var client = harbour.Create();
        // Returns what a whole battle has cost, from before its start until after its result.
        // Stamina that is given back with the result is therefore included.
        int Fight()
        {
            var before = client.Ask(new GetHomeInfoRequest()).StaminaInfo.CurrentStamina;
            var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
            client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
            return before - client.Ask(new GetHomeInfoRequest()).StaminaInfo.CurrentStamina;
        }
        // The first victory costs nothing in the end, the second the usual 2. The calls run from
        // left to right, so the 0 belongs to the first.
        Assert.Equal((0, 2), (Fight(), Fight()));
    }

    [Fact]
    public async Task NewcomersHaveAWeekForTheirOffer()
    {
        const int Offer = 1,
            Banner = 7;
        await using var harbour = await Harbour.Open();
        // Set after the harbour has been opened; the home page reads the banner from the content
        // when it is asked.
        harbour.Content.ShopBanners[Offer] = Banner;
        using var client = harbour.Create();
        (int InShop, int? BannerAtHome) Offers() =>
            (
                client.Ask(new GetShopItemListRequest(0, 1, 0, 0)).ShopItemList.Count(static product => product.ProductVipId == 0),
                client.Ask(new GetHomeInfoRequest()).NotificationStatus.LimitedShopItemEndTime.SingleOrDefault()?.RectangleBannerId
            );
        // The shop and the home page must agree: one offer that is no pass, and its banner.
        Assert.Equal((1, Banner), Offers());
        // A pass can be bought again each time it ends.
        Assert.Equal(
            -1,
            client.Ask(new GetShopItemListRequest(0, 1, 0, 0)).ShopItemList.Single(static one => one.ProductVipId != 0).RemainingCount
        );
        // Exactly seven days are already too many, and the offer leaves both places together.
        // Without an offer SingleOrDefault gives null, so the banner is null and not 0.
        harbour.Clock.Now += TimeSpan.FromDays(7);
        Assert.Equal((0, null), Offers());
        // It may end while the shop is open.
        client.Ask(new RegisterBirthdayRequest(0, 0, 19900101));
        // The check before a purchase looks at the time itself. A page that was opened earlier
        // can't sell an offer that has ended.
        Assert.Equal((short)Status.OfferEnded, client.Ask(new CheckBeforePurchaseRequest(0, "", Offer, 0, 0)).ResultStatus);
    }

    /// <summary>What a victory puts into the shop, and what was there before without a word.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task TheFirstVictoryTellsOfTheShop(bool isNew)
    {
        const int Offer = 1,
            Banner = 7;
        // In one case the master data has a trigger that opens the offer with the victory. This
        // lambda can't be static, because it captures isNew.
        await using var harbour = await Harbour.Open(
            StartProfile.New,
            extend: master =>
            {
                if (isNew)
                    master.shop_open_trigger.data.Add(new(Offer) { condition_id = 2, condition_param1 = Stage });
            }
        );
        harbour.Content.ShopBanners[Offer] = Banner;
        // In the other case the offer has no trigger and is only announced through the shop's news
        // for the same stage. The player must hear the same in both cases.
        if (!isNew)
            harbour.Content.ShopNews[Offer] = Stage;
        using var client = harbour.Create();
        List<LimitedShopItem> Win() =>
            client
                .Ask(
                    new GetResultStoryBattleRequest(
                        0,
                        1,
                        0,
                        client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce())).SessionInfo,
                        0,
                        Nonce()
                    )
                )
                .ConditionStoryShopItemEndTime;
        Assert.Equal(Banner, Win().Single().RectangleBannerId);
        // The second victory over the same stage is no first one, so the offer is not announced
        // again.
        Assert.Empty(Win());
    }

    [Fact]
    public async Task WhosePassRanOutHearsItOnce()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // The receipt is made out to this player's id, and the store works in the harbour's own
        // folder.
        var (receipt, signature) = new PracticeStore(harbour.Folder.FullName).Sell(new("1", "pass", client.Uid));
        Assert.Equal(0, client.Ask(new PurchaseShopItemRequest(0, receipt, signature, [], "", "XTS", "", 0, 0, Nonce())).ResultStatus);
        int NextMorning()
        {
            harbour.Clock.Now += TimeSpan.FromDays(1);
            return client.Ask(new CheckNewDayRequest(0, Nonce())).ExpiredVipCount;
        }
        // The elements are evaluated in order, one morning each. The pass still runs on the first,
        // has ended by the second, and on the third the player has already been told.
        Assert.Equal([0, 1, 0], [NextMorning(), NextMorning(), NextMorning()]);
    }

    /// <summary>A second choice for the post, and gifts that are given only once, however often they are requested.</summary>
    [Fact]
    public async Task APassBringsWhatItPromises()
    {
        const int Prisms = 60;
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            // Replaces the pass of the small world before the harbour uses it: it lasts for two
            // and pays a reward after each one.
            master.vip_master.data[0] = new(1)
            {
                vip_duration_time = 2,
                max_count = 2,
                next_reward_duration_time = 1,
                vip_reward_table_id = 1,
            };
            master.vip_reward.data.Add(new(1) { table = [new() { item_type = (short)Category.STONE, item_num = Prisms }] });
            // The period is wide enough for any time the clock shows here. A player has one wish,
            // and two with a pass.
            master.login_bonus_daily_master.data.Add(
                new(1)
                {
                    begin_date = "2000/01/01 00:00:00",
                    end_date = "2100/01/01 00:00:00",
                    select_normal = 1,
                    select_vip = 2,
                }
            );
        });
        using var client = harbour.Create();
        int Wishes() => client.Ask(new CheckNewDayRequest(0, Nonce())).NextLoginBonusItem.LoginBonusItemSelectCount;
        Assert.Equal(1, Wishes());
        var (receipt, signature) = new PracticeStore(harbour.Folder.FullName).Sell(new("1", "pass", client.Uid));
        client.Ask(new PurchaseShopItemRequest(0, receipt, signature, [], "", "XTS", "", 0, 0, Nonce()));
        // The second wish comes with the purchase, on the same day.
        Assert.Equal(2, Wishes());

        // Read after the purchase, so anything the purchase itself brought is not mistaken for the
        // daily gift.
        var stones = client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone;
        // The request has no nonce. The second answer still names the 60 prisms, and the balance
        // below shows that they were paid once.
        for (var i = 0; i < 2; i++)
            Assert.Equal(Prisms, client.Ask(new GiveVipRewardRequest(0, 1)).VipRewardItemList.Single().Item.ItemCount);
        Assert.Equal(stones + Prisms, client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone);
    }

    [Fact]
    public async Task TheLastOfTheFirstMissionsOpensTheVoyages()
    {
        await using var harbour = await Harbour.Open(
            StartProfile.New,
            extend: static master =>
            {
                master.missionplan_master.data.Add(new(1) { missionplan_unlock_type = 2, missionplan_limittime = 24 });
                master.mission_set_master.data.Add(new(2) { mission_type = 0, release_flag = 1 });
                master.mission_set_master.data.Add(new(3) { mission_type = 5, release_flag = 1 });
                // The only mission in the beginners' set, so it is also the last one.
                master.mission_master.data.Add(new(50) { mission_set_id = 2, mission_condition_id = (int)MissionCondition.StageCleared });
            }
        );
        using var client = harbour.Create();
        client.Ask(new SetValueRequest(0, "tutorial_first", "18"));
        byte Voyages() => client.Ask(new GetMissionPlanStatusRequest(0)).MissionPlanStatus;
        var battle = client.Ask(new PlayStoryBattleRequest(0, Stage, 0, -1, -1, -1, -1, -1, -1, 0, 0, Nonce()));
        client.Ask(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, Nonce()));
        // The mission is completed but not collected at this point.
        var before = Voyages();
        Assert.Equal(0, client.Ask(new GetMissionRewardRequest(0, [50], Nonce())).ResultStatus);
        // The voyages open when the reward is collected, not when the battle is won: before is
        // still 0.
        Assert.Equal((0, 1), (before, Voyages()));
    }

    /// <summary>An order may arrive when the voyage is over for which it was meant.</summary>
    [Fact]
    public async Task FirstClassThatComesLateCountsForTheNextVoyageAlone()
    {
        // The two states a voyage can be in once it is chosen, without and with first class.
        const byte Chosen = 2,
            Premium = 3;
        await using var harbour = await Harbour.Open(extend: static master =>
            master.missionplan_master.data.Add(new(1) { missionplan_unlock_type = 2, missionplan_limittime = 24 })
        );
        using var client = harbour.Create();
        client.Ask(new SetValueRequest(0, "tutorial_first", "18"));
        // Two days are longer than a voyage with this limit, so each call leaves the old voyage
        // behind, chooses plan 1 again and returns the state of the new one.
        byte Travel()
        {
            harbour.Clock.Now += TimeSpan.FromDays(2);
            client.Ask(new GetMissionPlanStatusRequest(0));
            Assert.Equal(0, client.Ask(new SetMissionPlanRequest(0, 1, Nonce())).ResultStatus);
            return client.Ask(new GetMissionPlanStatusRequest(0)).MissionPlanStatus;
        }
        var first = Travel();
        // The first voyage is over and no new one is chosen. The order arrives in this gap.
        harbour.Clock.Now += TimeSpan.FromDays(2);
        client.Ask(new GetMissionPlanStatusRequest(0));
        var (receipt, signature) = new PracticeStore(harbour.Folder.FullName).Sell(new("1", "first class", client.Uid));
        Assert.Equal(0, client.Ask(new PurchaseShopItemRequest(0, receipt, signature, [], "", "XTS", "", 0, 0, Nonce())).ResultStatus);
        // first was taken before the purchase. The next voyage travels first class, and the one
        // after it does not: the order is used up by a single voyage.
        Assert.Equal([Chosen, Premium, Chosen], [first, Travel(), Travel()]);
    }

    /// <summary>A gold ribbon for which there is no room becomes a pin.</summary>
    [Fact]
    public async Task GoldRibbonsBeyondTheLimitBecomePins()
    {
        const int Fighter = 1,
            Offer = 77,
            Price = 40,
            RibbonPin = 1;
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            // Removes any row the small world has for this fighter, so that the limit of 40 is the
            // only one.
            master.item_awaken_shard.data.RemoveAll(static ribbon => ribbon.item_id == Fighter);
            master.item_awaken_shard.data.Add(new() { item_id = Fighter, num_limit = Price });
            master.medal_shop_master.data.Add(
                new()
                {
                    medal_shop_item_id = Offer,
                    need_item_type = (int)Category.QUIB,
                    need_item_num = 1,
                }
            );
        });
        harbour.Content.MedalGoods[Offer] = new((short)Category.PLENTY_SHARD, Fighter, 1);
        using var client = harbour.Create();
        // A player without ribbons of this fighter has no entry, which counts as 0.
        var held = client.Ask(new GetUserAwakenShardRequest(0, 1)).Items.Find(static ribbon => ribbon.ItemId == Fighter)?.ItemNum ?? 0;
        // Buys three more than there is room for. With 15 held that is 28 ribbons: 25 fit and 3
        // become pins.
        var trade = client.Ask(new TradeMedalItemRequest(0, Offer, 0, Price - held + 3, Nonce()));
        // The answer lists ribbons first and pins second. The player sees what really arrived, not
        // the 28 that were bought.
        Assert.Equal(
            [((short)Category.PLENTY_SHARD, Price - held), ((short)Category.EXCHANGE, 3)],
            trade.TradeItem.ItemInsList.Select(static change => (change.ItemType, change.ItemVar))
        );
        Assert.All(trade.TradeItem.ItemInsList.Skip(1), static change => Assert.Equal(RibbonPin, change.ItemId));
    }

    /// <summary>Fighters who joined when fewer ribbons were needed stay, and their ribbons are filled up when the game starts.</summary>
    [Fact]
    public async Task FightersStayWhenJoiningTakesMoreRibbons()
    {
        // A folder of its own that outlives the first harbour, so the second one finds the same
        // player again.
        var folder = Directory.CreateTempSubdirectory("backend");
        byte[] guid;
        // With this rule a single ribbon is enough for a fighter to join. The harbour is closed at
        // the end of the block, before another one opens the folder.
        await using (
            var before = await Harbour.Open(
                folder: folder,
                extend: static master => master.shard_master.data[0] = new(0) { chara_rank = 0, shard_num = 1 }
            )
        )
        using (var client = before.Create())
        {
            // Kept outside the blocks, because the player can only come back with the same id.
            guid = client.Guid;
            Assert.Contains(1, Ribbons(client));
        }
        // The usual rule of the small world holds again. Enter takes up the known player instead
        // of creating a new one.
        await using (var now = await Harbour.Open(folder: folder))
        using (var client = now.Enter(guid))
        {
            client.Ask(new GetVersionRequest(0));
            // Everybody who had joined with fewer is now at 100 at least, so no fighter falls
            // below what joining takes.
            Assert.DoesNotContain(Ribbons(client), static count => count < 100);
        }
        // Both harbours are closed here, so nothing uses the folder any longer.
        folder.Delete(true);

        static IEnumerable<long> Ribbons(Client client) =>
            client.Ask(new GetUserShardRequest(0, 1)).Items.Select(static ribbons => (long)ribbons.ItemNum);
    }

    [Fact]
    public async Task BargainsTakeTurnsAndAreThereOnceADay()
    {
        int[] bargains = [91, 92, 93];
        // Three offers that are bargains for a day and can be traded once each. They have the same
        // price and differ only in their id.
        await using var harbour = await Harbour.Open(extend: master =>
            master.medal_shop_master.data.AddRange(
                bargains.Select(static id => new medal_shop_master.Data
                {
                    medal_shop_item_id = id,
                    need_item_type = (int)Category.QUIB,
                    need_item_num = 1,
                    daily_flg = 1,
                    tradable_count = 1,
                })
            )
        );
        foreach (var id in bargains)
            harbour.Content.MedalGoods[id] = new((short)Category.ENERGY_TICKET, 1, 1);
        using var client = harbour.Create();
        // Single() is a check as well: exactly one of the three may be on the page on any day.
        MedalShopItemInfo Today() =>
            client.Ask(new GetMedalShopItemListRequest(0, 1)).MedalShopItemList.Single(offer => bargains.Contains(offer.MedalShopItemId));
        short Trade(int id) => client.Ask(new TradeMedalItemRequest(0, id, 0, 1, Nonce())).ResultStatus;

        List<int> seen = [];
        foreach (var _ in bargains)
        {
            var bargain = Today();
            seen.Add(bargain.MedalShopItemId);
            Assert.Equal(0, bargain.TradedCount);
            Assert.Equal(0, Trade(bargain.MedalShopItemId));
            Assert.Equal(1, Today().TradedCount);
            // Refused for all three: today's is used up, and the others can't be traded by their
            // id on a day that is not theirs.
            Assert.All(bargains, id => Assert.NotEqual(0, Trade(id)));
            harbour.Clock.Now += TimeSpan.FromDays(1);
        }
        // Sorted, the three days give the three ids, so none came twice. The order in which they
        // come is left open.
        Assert.Equal(bargains, seen.Order());
        // The fourth day begins the round again with the first bargain, and the trade of three
        // days ago no longer counts.
        Assert.Equal((seen[0], 0), (Today().MedalShopItemId, Today().TradedCount));
    }

    [Fact]
    public async Task TheTowerRemembersEveryLanding()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // The fighter is named twice, in the first place of the party and in the list near the
        // end.
        PlayTotalBattleResponse Play(int landing, int fighter) =>
            client.Ask(new PlayTotalBattleRequest(0, 1, landing, fighter, -1, -1, -1, -1, -1, [fighter], Nonce()));
        // A result of 1 is a victory and 0 a defeat. Only the health of the first enemy varies;
        // the second keeps 10,000.
        GetResultTotalBattleResponse End(SessionInfo session, byte result, int health) =>
            client.Ask(
                new GetResultTotalBattleRequest(
                    0,
                    session,
                    result,
                    1,
                    1,
                    0,
                    0,
                    0,
                    0,
                    0,
                    new TotalBattlePartyInfo { EnemyCharacter1Health = health, EnemyCharacter2Health = 10_000 },
                    0,
                    Nonce()
                )
            );
        // The second landing stays closed until the first is won.
        Assert.NotEqual(0, Play(2, 1).ResultStatus);
        // Fighters in training may climb.
        Assert.Equal((short)0, client.Ask(new StartTrainingRequest(0, Spot, 1, 2, -1, -1, -1, -1, 0, Nonce())).ResultStatus);

        // A lost fight leaves marks on both sides. Closing the program before a defeat tires the fighters too.
        var open = Play(1, 1).SessionInfo;
        // The fighter counts as used as soon as the battle starts, before there is any result.
        Assert.Equal([1], client.Ask(new GetTotalBattleLayerInfoRequest(0, 1, 1)).UsedCharacterIdList);
        End(open, 0, 4000);
        // Sending the same result again changes nothing.
        Assert.NotEqual(0, End(open, 0, 9000).ResultStatus);
        var landing = client.Ask(new GetTotalBattleLayerInfoRequest(0, 1, 1));
        // The enemy keeps the 4,000 of the first result. The 9,000 sent afterwards have not
        // replaced it.
        Assert.Equal((4000, 1), (landing.EnemyPartyInfo.EnemyCharacter1Health, landing.UsedCharacterIdList.Single()));
        // Fighter 1 has lost here and can't try again, so fighter 2 goes on.
        Assert.NotEqual(0, Play(1, 1).ResultStatus);
        var won = End(Play(1, 2).SessionInfo, 1, 0);
        // The points of the victory and of the challenge add up: 100 + 100 = 200. Reaching them
        // also brings a reward.
        Assert.Equal(
            (1, 100, 100, 200, 9),
            (
                won.NextReleaseKbn,
                won.ClearPoint,
                won.ClearChallengePoint,
                won.Point,
                won.ReachedPointRewards.Rewards.Single().Item.ItemCount
            )
        );
        var climbed = End(Play(2, 3).SessionInfo, 1, 0);
        Assert.Equal((2, 9), (climbed.NextReleaseKbn, climbed.FirstClearRewards.Rewards.Single().Item.ItemCount));

        var stairs = client.Ask(new GetTotalBattleLevelListRequest(0, NightBoat)).LevelInfoList;
        // The best result of the level is the sum of its two landings, 200 + 200 = 400. Clearing
        // them all has opened the next level.
        Assert.Equal((400, 1, 1, 1), (stairs[0].BestPoint, stairs[0].IsAllLayerCleared, stairs[0].IsCleared, stairs[1].IsReleased));
        (int, int) PointsOf(int landing) =>
            client.Ask(new GetTotalBattleLayerInfoRequest(0, 1, landing)) is var told ? (told.Point, told.BestPoint) : default;
        // The pattern with var matches whatever the answer is, so PointsOf returns the current and
        // the best points of the landing.
        Assert.Equal((200, 200), PointsOf(2));
        client.Ask(new ResetTotalBattleRequest(0, 1, Nonce()));
        // A reset clears the current points but keeps the best ones.
        Assert.Equal((0, 200), PointsOf(2));
        // Fighter 1 was tired before the reset and can climb again now.
        var before = Play(1, 1);
        Assert.Equal((short)0, before.ResultStatus);
        // A reset in the middle of a battle also ends its session, so a victory from before can't
        // count for the new climb.
        client.Ask(new ResetTotalBattleRequest(0, 1, Nonce()));
        Assert.NotEqual(0, End(before.SessionInfo, 1, 0).ResultStatus);
        // By then the tower is closed. This step comes last, because the clock leaves everything
        // else behind as well.
        harbour.Clock.Now = new(2036, 8, 1, 0, 0, 0, TimeSpan.Zero);
        Assert.Equal((short)Status.StoryClosed, Play(1, 1).ResultStatus);
    }

    /// <summary>Each asks for something that is not the player's, is out of range or cannot be.</summary>
    public static TheoryData<string, Request> Impossible =>
        new()
        {
            { "a title never won", new UpdateUserTitleRequest(0, 99) },
            { "a name of spaces", new UpdateUserNameRequest(0, "   ") },
            { "a costume never bought", new UpdateAvatarRequest(0, new AvatarStatus { CostumeId = 5 }) },
            { "a form that no story has shown", new UpdateAvatarRequest(0, new AvatarStatus { SynchroCharacterId = 2 }) },
            { "the art of somebody who is no friend yet", new UpdateAvatarRequest(0, new AvatarStatus { ArtsCharacterId = 1 }) },
            { "a fighter never met", new UpdatePartyInfoRequest(0, new PartyInfo(0, "x", [new(4711, 1, [])])) },
            { "the same fighter twice", new UpdatePartyInfoRequest(0, new PartyInfo(0, "x", [new(1, 1, []), new(1, 2, [])])) },
            { "a party that is none", new UpdateMainPartyRequest(0, 77) },
            { "somebody else's equipment", new SellEquipmentRequest(0, [123456], 1) },
            { "a draw that is none", new ExecuteGashaRequest(0, 4711, 0, 1) },
            { "a result without a battle", new GetResultStoryBattleRequest(0, 1, 0, new SessionInfo(""), 0, 1) },
            { "buns out of thin air", new RecoverStaminaRequest(0, 0, new UserItemWT((byte)Category.ENERGY_TICKET, 1, -5), 1) },
            { "a reward not earned", new GetMissionRewardRequest(0, [1], 1) },
            { "a trade that is none", new TradeMedalItemRequest(0, 1, 0, 1, 1) },
        };

    /// <summary>
    /// Each row runs in a harbour of its own, so no refused request can influence the next. The
    /// text only serves to name the case when it fails.
    /// </summary>
    [Theory, MemberData(nameof(Impossible))]
    public async Task WhatCannotBeIsRefusedAndChangesNothing(string what, Request request)
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        // The version stands for the player's stored data. Comparing it finds any change without
        // looking at each value.
        var before = client.Ask(new GetVersionRequest()).Common.UserDataVersion;
        // Ask is generic, but here the type of the request is known only at run time. The type
        // arguments are taken from the one generic interface that the request implements. A
        // request with a second one would make Single() throw.
        var answer = (Response)
            typeof(Client)
                .GetMethod(nameof(Client.Ask))!
                .MakeGenericMethod(request.GetType().GetInterfaces().Single(face => face.IsGenericType).GetGenericArguments())
                .Invoke(client, [request])!;
        // An internal error is not accepted as a refusal: the rule must have recognised the case,
        // not stumbled over it.
        Assert.True(answer.ResultStatus is not (0 or (short)Status.InternalServerError), $"{what}: {answer.ResultStatus}");
        Assert.Equal(before, client.Ask(new GetVersionRequest()).Common.UserDataVersion);
    }
}
