/*
 * Plays long stretches of game time against a world held in memory of the test, whose clock moves
 * when a test moves it. The sixty-day test sends each player through the private helpers, Visit
 * first and Collect last. A helper asks the server for its lists, picks what the present state
 * allows and sends the commands through Ask, which fails the test on a status other than 0. Tests
 * that expect a refusal call world.Ask instead. The helpers share world and nonce, and each battle
 * takes a minute off the day through Fight.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>What breaks only after weeks of play.</summary>
public sealed class MonthsTests : IDisposable
{
    /// <summary>
    /// Stands in the requests as the rival, the cup opponent and the partner in shared battles.
    /// FightRivals reads the line-up of this number from the server before it fights it.
    /// </summary>
    private const long Resident = -10;
    private const byte Won = 1;

    /// <summary>A little of everything that missions ask of a battle.</summary>
    private static readonly List<MissionProgressBulk> feats =
    [
        .. Enumerable.Range(133, 13).Select(static feat => new MissionProgressBulk(feat, 1, -1, -1, -1)),
    ];

    /// <summary>
    /// The fixed seed lets a failed run be repeated with the same random numbers. xUnit builds a
    /// new object for each test, so no test sees the players or the clock of another.
    /// </summary>
    private readonly OwnWorld world = new(seed: 3);
    /// <summary>
    /// Raised before it is used, so that no two commands of a test carry the same number. Visit
    /// also takes its remainders to vary what the players choose.
    /// </summary>
    private long nonce;

    public void Dispose() => world.Dispose();

    /// <summary>Each day the players do all that the lists offer, and no command is refused.</summary>
    [Fact]
    public void SixtyDaysPassWithoutARefusal()
    {
        const int Days = 60;
        // Two kinds of start, because a newcomer and a ready player meet different locks and lists
        // on the same day.
        long[] players = [world.Create(StartProfile.New), world.Create(StartProfile.Ready)];
        foreach (var uid in players)
            Ask(uid, new SetValueRequest(0, "tutorial_first", "18"));
        // The request has to come before the approval, which names its sender.
        Ask(players[0], new SendFriendRequestRequest(0, players[1]));
        Ask(players[1], new ApproveFriendRequestRequest(0, players[0]));
        var morning = world.Clock.Now;
        for (var day = 0; day < Days; day++)
        {
            // Counted from the first morning, not from the present time. The battles of a day push
            // the clock forward, and adding a day to that would let the hour drift: day 3 begins
            // exactly 72 hours after the start.
            world.Clock.Now = morning.AddDays(day);
            foreach (var uid in players)
            {
                Visit(uid);
                FightStories(uid);
                FightRivals(uid);
                FightTogether(uid);
                Climb(uid);
                Work(uid);
                Grow(uid);
                Draw(uid);
                Trade(uid);
                // Comes last, so that missions fulfilled by the steps above are rewarded on the
                // same day.
                Collect(uid);
            }
        }
        // A total of 60 shows that each daily visit counted as one login, and the plan number
        // shows that the choice in Visit was kept.
        Assert.All(
            players.Select(world.Game.Find),
            static player => Assert.Equal((Days, true), (player.Logins.Total, player.Missions.PlanId != 0))
        );
    }

    [Fact]
    public void GiftsThatNobodyCollectsAreForgotten()
    {
        var uid = world.Create(StartProfile.Ready);
        // The clock moves after each round, so it stands one day past the last visit when the loop
        // ends.
        for (var day = 0; day < 100; day++, world.Clock.Now += TimeSpan.FromDays(1))
        {
            Ask(uid, new CheckNewDayRequest(0, ++nonce));
            // The gift goes in through a turn, without a request, and is never collected.
            Now(uid).SendGift(new Item((short)Category.QUIB, 0, 1), GiftText.Overflow);
        }
        // Gifts may wait up to 31 days beyond their limit. After the loop the clock stands at day
        // 100, so a gift whose limit fell before day 69 must be gone.
        var oldest = world.Clock.Now.AddDays(-31).ToUnixTimeMilliseconds();
        Assert.All(world.Game.Find(uid).Gifts.Waiting, gift => Assert.True(gift.LimitDate >= oldest));
        // Slips for which there is no room would lie there for good.
        Assert.DoesNotContain(world.Game.Find(uid).Gifts.Waiting, static gift => gift.ItemType == (short)Category.DISPATCH);
    }

    /// <summary>Clients keep the words by their number, which differs for each language.</summary>
    [Theory]
    [InlineData(GiftTitle.CupWins, 3005, "5 wins at the Gale Gate Cup", "疾風の門杯で5勝")]
    [InlineData(GiftTitle.CupWins, 1001, "1 win at the Lantern Cup", "ランタン杯で1勝")]
    [InlineData(GiftTitle.Missions, 62, "Missions of 4 March", "3月4日のミッション")]
    [InlineData(GiftTitle.Voyage, 6, "Your voyage Clear Skies", "航海「晴れた空」")]
    public void GiftsSayWhatTheyAreFor(GiftTitle title, int number, string english, string japanese)
    {
        var uid = world.Create(StartProfile.Ready);
        Assert.Equal(japanese, Told(language: 0));
        Assert.Equal(english, Told(language: 1));

        // Sets the language, sends a gift and asks for the words behind its title number. The
        // second call finds the first gift still waiting, so the test relies on the newest gift
        // standing at index 0.
        string Told(byte language)
        {
            var turn = Now(uid);
            turn.Player.Profile.Language = language;
            turn.SendGift(new Item((short)Category.QUIB, 0, 1), GiftText.CupWins, title, number);
            return $"{Ask(uid, new GetCustomMessageRequest(0, turn.Player.Gifts.Waiting[0].TitleId)).Message}";
        }
    }

    /// <summary>A file closes parts of the game, and players read why and until when.</summary>
    [Fact]
    public void PartsOfTheGameCanBeClosed()
    {
        // The same closure is tried on both kinds of player, since it does not strike them alike.
        var (uid, newcomer) = (world.Create(StartProfile.Ready), world.Create(StartProfile.New));
        // Serves both as the status of the refused draw and as the number under which its
        // explanation is fetched.
        const short Draws = 30004;
        // The file holds a time without a zone, so it is written in local time.
        var end = world.Clock.Now.AddDays(1).LocalDateTime;
        // Written while the world is already running. The four lines cover a remark, a part that
        // does not exist, a closure with an end and two languages, and one with neither an end nor
        // a second language.
        File.WriteAllText(
            Path.Combine(world.Folder, ClosedParts.FileName),
            $"# a remark\nlighthouse | | No such part\ndraws | {end:yyyy-MM-dd HH:mm} | New cards are coming. | 準備中です。\ncrews | | Paint dries."
        );
        // The ready player is refused the draws with 30004 and the crews with 30008, while the
        // newcomer may still see the draws.
        Assert.Equal(
            (Draws, (short)0, (short)30008),
            (Draw(uid), Draw(newcomer), world.Ask(uid, new GetGuildHomeInfoRequest(0, 1)).ResultStatus)
        );
        // Stories are not named in the file and stay open, so the odd lines in it close nothing
        // else here.
        Assert.Equal((short)0, world.Ask(uid, new GetStoryInfoRequest(0, 0, 1)).ResultStatus);
        Now(uid).Player.Profile.Language = 1;
        // The end reaches the client as a tag after the words, so the test compares just the
        // beginning.
        Assert.StartsWith("New cards are coming.\nUntil <conv-datetime=", $"{Ask(uid, new GetCustomMessageRequest(0, Draws)).Message}");
        // No line of the file belongs to this number, and the answer is an empty text, not a
        // refusal.
        Assert.Equal("", $"{Ask(uid, new GetCustomMessageRequest(0, 30002)).Message}");
        // The closure ends after one day. Two days later the draws are back although the file has
        // not changed.
        world.Clock.Now += TimeSpan.FromDays(2);
        Assert.Equal((short)0, Draw(uid));

        short Draw(long player) => world.Ask(player, new GetGashaInfoRequest(0, 1)).ResultStatus;
    }

    [Fact]
    public void AnEventClosesWhenItsKeyExpires()
    {
        var (uid, master) = (world.Create(StartProfile.Ready), world.Game.Content.Master);
        // The first event that is opened by a key. Its second parameter is the number of that key.
        var trigger = master.story_event_open_trigger.data.Find(static row => row.condition_param1 == (int)Category.CONTENTS_TRIGGER_KEY)!;
        var key = trigger.condition_param2;
        var stage = StoryTables.Of(master).OfGroup(trigger.story_event_id).First().Stages[0];
        Assert.Equal((short)Status.StoryClosed, Play());
        Now(uid).Give(Category.CONTENTS_TRIGGER_KEY, key, 1);
        Assert.Equal((short)0, Play());
        // Moves the clock by exactly the hours the key lasts. The event must be closed at that
        // very moment, so the end does not belong to the open time.
        world.Clock.Now += TimeSpan.FromHours(master.item_open_trigger.GetData(key)!.limit_time);
        Assert.Equal((short)Status.StoryClosed, Play());

        // Goes straight to the world, because two of the three calls are meant to be refused and
        // the status is what counts.
        short Play() => world.Ask(uid, new PlayStoryBattleRequest(0, stage, 1, -1, -1, -1, -1, -1, -1, 0, 0, ++nonce)).ResultStatus;
    }

    [Fact]
    public void EveryFighterWhoCanAwakenFindsGoldRibbons()
    {
        // Looks at the tables alone. A ribbon carries the number of its fighter as its item
        // number, so each fighter who can awaken needs an item with the pair of PLENTY_SHARD and
        // that number.
        var content = world.Game.Content;
        Assert.All(
            content.Master.character_property_master.data.Where(static fighter => fighter.awake_available_flag != 0),
            fighter =>
                Assert.Contains(
                    content.MedalGoods.Values,
                    item => (item.CategoryId, item.ItemId) == ((short)Category.PLENTY_SHARD, fighter.character_id)
                )
        );
    }

    /// <summary>
    /// Sends a command that must succeed and returns its typed answer. The message names day,
    /// player, request and status, since a failure after weeks of play is otherwise hard to place.
    /// </summary>
    private T Ask<T>(long uid, IRequest<T> request)
        where T : Response
    {
        var answer = world.Ask(uid, request);
        Assert.True(answer.ResultStatus == 0, $"{world.Clock.Now:d}, player {uid}: {request.GetType().Name} {answer.ResultStatus}");
        return answer;
    }

    /// <summary>
    /// Built anew from the stored player and the time of the call. Ask for another one after a
    /// command or a battle instead of keeping an old one.
    /// </summary>
    private Turn Now(long uid) => new(world.Game.Find(uid), world.Game, world.Game.Now);

    /// <summary>
    /// Lets a minute pass between the start of a battle and its result.
    /// </summary>
    private void Fight() => world.Clock.Now += TimeSpan.FromMinutes(1);

    /// <summary>
    /// Begins the day: login, the wish for the next one, finished missions, mission plan and crew.
    /// </summary>
    private void Visit(long uid)
    {
        // Ribbons are only for owners of the fighter.
        var post = Ask(uid, new CheckNewDayRequest(0, ++nonce))
            .NextLoginBonusItem.LoginBonusItemList.FindAll(wish =>
                wish.SelectType == 0 || Now(uid).Player.Fighters.Find(wish.ItemId) != null
            );
        // Walks through the wishes as the counter grows: with nonce 8 and six wishes, 8 % 6 picks
        // the one at index 2. At least one wish must be left by the filter, because the count is
        // the divisor.
        var wish = post[(int)(nonce % post.Count)];
        Ask(uid, new SetNextLoginBonusItemRequest(0, [new(wish.CategoryId, wish.ItemId, wish.ItemCount)], ++nonce));
        Ask(uid, new GetCompletedMissionRequest(0, ++nonce));
        Ask(uid, new GetHomeInfoRequest());
        // Plans are numbered 1 to 3. The remainder is taken before the counter is raised, so nonce
        // 7 gives plan 2.
        if (Ask(uid, new GetMissionPlanStatusRequest(0)).MissionPlanStatus == (byte)PlanState.Unchosen)
            Ask(uid, new SetMissionPlanRequest(0, (int)(nonce % 3) + 1, ++nonce));

        // Joins the first open crew found, but just when the server's answer and the player's own
        // record both show none and the player may have one. The search must find at least one
        // crew.
        if (Ask(uid, new GetGuildHomeInfoRequest(0, ++nonce)).GuildId <= 0 && Now(uid).Player.CrewLife.Crew == 0 && Now(uid).MayHaveCrew())
            Ask(
                uid,
                new RequestGuildEntryRequest(
                    0,
                    Ask(uid, new SearchGuildRequest(0, -1, CrewStore.Open, 1)).GuildBasicInfoList[0].GuildId,
                    ++nonce
                )
            );
        // Takes one reward for each round and asks again. The loop ends when the server no longer
        // reports status 1.
        while (Ask(uid, new GetGuildHomeInfoRequest(0, ++nonce)).SeasonAggregateStatus == 1)
            Ask(uid, new ReceiveGuildRewardRequest(0, ++nonce));
    }

    /// <summary>New stages first, as long as there is stamina.</summary>
    private void FightStories(long uid)
    {
        while (true)
        {
            // Each battle changes stamina, records and time, so turn, stories and party are worked
            // out again for each round.
            var turn = Now(uid);
            var stories = turn.Stories();
            // The first three places of the first party. A place whose fighter is not found gives
            // null, which OfType drops.
            List<StoryFighter> party =
            [
                .. turn
                    .Player.Parties.All[0]
                    .PartyCharacters.Take(3)
                    .Select(member => turn.Player.Fighters.Find(member.CharacterId))
                    .OfType<CharacterInfo>()
                    .Select(turn.Describe),
            ];
            // Keeps stages that are open, meant for one player, affordable, and whose party
            // demands are either absent or met. Among these the one with the fewest clears wins. A
            // stage without a record counts as 0, which puts new stages first, and a tie goes to
            // the earlier row.
            var next = turn
                .Master.story_master.data.Where(stage =>
                    stories.GetNumber(stage.story_master_id) is { } number
                    && stories.GetStartType(stage.story_master_id) == StoryFunction.StartType.Open
                    && !new DopFunction(stories).IsForTwo(stage.story_master_id)
                    && stories.GetCostStamina(number, stage) <= turn.StaminaWithTank()
                    && stories.GetSortieData(stage.story_master_id, party) is not { IsClear: false }
                )
                .MinBy(stage => turn.Player.Stories.Records.GetValueOrDefault(stage.story_master_id)?.Clears ?? 0);
            // Ends when nothing fits, or when the choice is free and already has a record. Free
            // stages use up no stamina, so repeating them would keep the loop going for ever.
            if (next == null || next.consumption_stamina == 0 && turn.Player.Stories.Records.ContainsKey(next.story_master_id))
                return;
            var play = Ask(uid, new PlayStoryBattleRequest(0, next.story_master_id, 0, -1, -1, -1, -1, -1, -1, 0, 0, ++nonce));
            Fight();
            // Sends the feats 133 to 145 after the start and before the result, while the battle
            // is still running.
            Ask(uid, new UploadMissionProgressBulkRequest(0, 1, next.story_master_id, feats));
            // The session from the start ties the result to its battle.
            Ask(uid, new GetResultStoryBattleRequest(0, Won, 1111111, play.SessionInfo, 1, ++nonce));
        }
    }

    /// <summary>
    /// Fights one rating battle, then as many cup battles as there are tickets.
    /// </summary>
    private void FightRivals(long uid)
    {
        var own = world
            .Game.Find(uid)
            .Fighters.All.Select(static fighter => new CharacterInfoMinimum(fighter.CharacterId, 0, 1, 0, 0))
            .ToList();
        var others = Ask(uid, new GetPlayerBattleStatusRequest(0, Resident, 1, 10))
            .BattleCharacterList.Take(3)
            .Select(static member => new CharacterInfoMinimum(member.CharacterId, 0, 1, 0, 0))
            .ToList();
        // Names all the opponents sent into battle as beaten, to go with the reported win.
        List<int> beaten = [.. others.Select(static member => (int)member.CharacterId)];

        Ask(uid, new RatingTopInfoRequest());
        // This session comes from the information request and is used for both start and result.
        // In the cup below, each start hands out its own.
        var session = Ask(uid, new GetRatingBattleInfoRequest(0, 0, 10, 1)).SessionInfo;
        Ask(uid, new PlayRatingBattleRequest(0, session, Resident, "", 1, ++nonce, 0, own[..1], others, ++nonce));
        Fight();
        Ask(uid, new GetResultRatingBattleRequest(0, Won, beaten, [], session, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, ++nonce));

        var cup = Ask(uid, new GetTournamentTopInfoRequest(0, ++nonce));
        // A negative number means that there is no cup to enter, and the rating battle was all
        // there is to do.
        if (cup.TournamentSetId < 0)
            return;
        // The cup bars some fighters. At least one has to remain, since own[..1] throws on an
        // empty list.
        own.RemoveAll(fighter => cup.UnusableCharacterIdList.Contains(fighter.CharacterId));
        // The number of tickets was read once before the loop, so the battles themselves do not
        // change how often it runs.
        for (var ticket = 0; ticket < cup.CurrentCostItemNum; ticket++)
        {
            var play = Ask(
                uid,
                new PlayTournamentBattleRequest(0, cup.TournamentSetId, Resident, "", ++nonce, 0, own[..1], others, ++nonce)
            );
            Fight();
            Ask(uid, new GetTournamentBattleResultRequest(0, Won, beaten, 0, play.SessionInfo, 0, 0, 0, 0, 0, 0, 0, 0, 0, ++nonce));
        }
    }

    private void FightTogether(long uid)
    {
        var rounds = new DopFunction(Now(uid).Stories());
        // Up to three levels of each kind in session, which touches all kinds without playing the
        // whole table.
        var levels = world
            .Game.Content.Master.coop_level.data.Where(level => rounds.IsInSession(level.id))
            .GroupBy(level => rounds.GetDopTypeByDopId(level.id))
            .SelectMany(static kind => kind.Take(3));
        // ToList settles the choice before the first battle moves the clock. Each level is then
        // checked again with a fresh turn.
        foreach (var level in levels.ToList())
        {
            // Some events end while others are played.
            if (!new DopFunction(Now(uid).Stories()).IsInSession(level.id))
                continue;
            // A level without a raid stage is an ordinary shared battle. With one, the stage's
            // story number names the giant, which is fought just while it has health left.
            if (rounds.RaidStageOf(level.id)?.story_master_id is not { } giant)
            {
                var play = Ask(
                    uid,
                    new PlayCooperateBattleRequest(0, level.coop_level_id, level.coop_stage_id, Resident, ++nonce, 1, ++nonce)
                );
                Fight();
                Ask(uid, new GetResultCooperateBattleRequest(0, play.SessionInfo, Won, 1, 1, 1, 0, 0, 0, 0, 0, ++nonce));
            }
            else if (Ask(uid, new GetCoopRaidBossHealthRequest(0, giant)).RaidBossHealth > 0)
            {
                var play = Ask(uid, new PlayCoopRaidBattleRequest(0, giant, new CooperateInfo(Resident, 5, 1), ++nonce));
                Fight();
                Ask(
                    uid,
                    new GetResultCoopRaidBattleRequest(
                        0,
                        play.SessionInfo,
                        Won,
                        new ChallengeInfo(1, 1, 1, 1, 1, 1, 1),
                        int.MaxValue,
                        0,
                        ++nonce
                    )
                );
            }
        }
    }

    /// <summary>One fighter for each landing; when all are tired, from the start again.</summary>
    private void Climb(long uid)
    {
        var master = world.Game.Content.Master;
        // Evaluated while the loop below runs, so each run is checked against the clock at that
        // moment.
        var towers = StoryTables
            .Of(master)
            .Runs.Where(run => run.Shown.Contains(world.Game.Now))
            .Select(static run => run.Row.story_event_group_id);
        // Several runs may belong to one tower, and Distinct keeps it from being climbed once for
        // each of them.
        foreach (var tower in towers.Distinct())
        foreach (var stair in Ask(uid, new GetTotalBattleLevelListRequest(0, tower)).LevelInfoList)
        {
            if (stair.IsReleased == 0)
                continue;
            var (level, landing) = (stair.TotalBattleLevelId, stair.TargetTotalBattleLayerId);
            var tired = Ask(uid, new GetTotalBattleLayerInfoRequest(0, level, landing)).UsedCharacterIdList;
            // The first fighter not yet used on this level, or null when all of them are tired.
            var fresh = world.Game.Find(uid).Fighters.All.Find(fighter => !tired.Contains(fighter.CharacterId))?.CharacterId;
            // A finished level or a lack of fresh fighters leads to a reset and nothing more. The
            // climb goes on from the bottom at the next visit.
            if (stair.IsAllLayerCleared == 1 || fresh is not { } fighter)
            {
                Ask(uid, new ResetTotalBattleRequest(0, level, ++nonce));
                continue;
            }
            var play = Ask(uid, new PlayTotalBattleRequest(0, level, landing, fighter, -1, -1, -1, -1, -1, [fighter], ++nonce));
            Fight();
            Ask(
                uid,
                new GetResultTotalBattleRequest(0, play.SessionInfo, Won, 1, 1, 1, 0, 0, 0, 0, new TotalBattlePartyInfo(), 0, ++nonce)
            );
        }
    }

    /// <summary>Training in the yard and deliveries, with the fighters that are free.</summary>
    private void Work(long uid)
    {
        // Free is compared with the status of training spots as well as of delivery lines.
        const int Free = 1,
            Done = 3;
        // Finds the first fighter who is neither training nor on a delivery. It reads the player
        // anew, so one sent off a moment ago is not picked twice. Without a test, fits gives null,
        // which is not false and lets the fighter pass.
        short? Idle(Func<CharacterInfo, bool>? fits = null) =>
            world
                .Game.Find(uid)
                .Fighters.All.Find(fighter => fighter is { TrainingFlag: 0, DispatchFlag: 0 } && fits?.Invoke(fighter) != false)
                ?.CharacterId;
        foreach (var spot in Ask(uid, new GetTrainingSpotRequest(0, 0, 1)).TrainingSpotInfoList)
        {
            // The result has to be fetched before the spot can be used again.
            if (spot.TrainingStatus == Done)
                Ask(uid, new GetResultTrainingRequest(0, spot.TrainingSpotId, 0, ++nonce));
            // Read after the result is in. The spot itself is still the older answer and keeps
            // saying Done, which is why the condition below accepts that status too.
            var (turn, row) = (Now(uid), world.Game.Content.Master.training_master.GetData(spot.TrainingSpotId)!);
            if (
                spot.TrainingStatus is Free or Done
                && spot is { RemainingPlayCountDaily: > 0, RemainingPlayCountTotal: > 0 }
                && turn.Held(Category.TRAINING, row.training_cost_item_id) >= row.training_cost
                && Idle(fighter => TrainingFunction.GetEnableTraining(turn.Master, row, fighter.CharacterId, fighter.CharaLevel))
                    is { } pupil
            )
                Ask(uid, new StartTrainingRequest(0, spot.TrainingSpotId, pupil, -1, -1, -1, -1, -1, 0, ++nonce));
        }

        // Lines that carry a slip and whose arrival time has come, that moment included.
        var arrived = Ask(uid, new GetDispatchInfoRequest())
            .DlList.FindAll(line => line.DiInsId != 0 && line.ArrivalTime <= world.Game.Now);
        if (arrived.Count > 0)
            Ask(uid, new CompleteDispatchRequest(0, [.. arrived.Select(static line => line.DlId)], ++nonce));
        // Asked a second time, since completed deliveries change which lines and slips are free.
        var post = Ask(uid, new GetDispatchInfoRequest());
        // Zip pairs lines with slips and stops at the shorter list: three free lines and two slips
        // make two deliveries.
        foreach (
            var (line, slip) in post
                .DlList.Where(static line => line.DlStatus == Free)
                .Zip(post.DiList.Where(static slip => slip.IsUsing == 0))
        )
            if (Idle() is { } courier)
                Ask(uid, new StartDispatchRequest(0, [new(line.DlId, slip.DiInsId, [courier], 0)], ++nonce));
    }

    /// <summary>Opens what the hero's last board and the purse allow.</summary>
    private void Grow(long uid)
    {
        var turn = Now(uid);
        var boards = turn.Player.Fighters.Find(FirstDay.Wren)!.BoostList;
        // Joins two 64-bit halves into one set of flags, with BoostFlag1 as the upper one: its bit
        // 0 becomes bit 64.
        var open = new UInt128((ulong)boards[^1].BoostFlag1, (ulong)boards[^1].BoostFlag0);
        // Boards count from 1, so their count is the number of the last one. Route asks the given
        // test whether a price can be paid from the coins and souls held.
        var panels = BoardPlan
            .Of(turn.Master, FirstDay.Wren, boards.Count, open, false, false)!
            .Route(price => price.IsPayable(turn.Player.Holdings.Coins, jar => (int)turn.Held(Category.SOUL, jar), 0));
        // With nothing affordable on the board, no command is sent.
        if (panels.Count > 0)
            Ask(uid, new UnlockBoostPanelRequest(0, FirstDay.Wren, boards.Count, panels, 0, ++nonce));
    }

    private void Draw(long uid)
    {
        // One draw from each offer that is unlocked, within its limit and affordable. A limit
        // below 1 means none. The purse is read again for each offer, because the draw before may
        // have emptied it.
        foreach (var draw in Ask(uid, new GetGashaInfoRequest(0, 1)).GashaInfoList)
            if (
                draw.UnlockStatus == (byte)TypeInfoUnlockStatus.Unlocked
                && (draw.LimitDrawCount < 1 || draw.CurrentDrawCount < draw.LimitDrawCount)
                && Now(uid).Held((Category)draw.ConsumeItemType, draw.ConsumeItemId) >= draw.ConsumeItemNum
            )
                Ask(uid, new ExecuteGashaRequest(0, draw.GashaPackId, 0, ++nonce));
    }

    private void Trade(long uid)
    {
        // One trade for each offer a day. The price and the limit come from the table and the
        // trades so far from the answer, and a limit below 1 means none.
        foreach (var offer in Ask(uid, new GetMedalShopItemListRequest(0, 1)).MedalShopItemList)
        {
            var row = world.Game.Content.Master.medal_shop_master.GetData(offer.MedalShopItemId)!;
            if (
                (row.tradable_count < 1 || offer.TradedCount < row.tradable_count)
                && Now(uid).Held((Category)row.need_item_type, row.need_item_id) >= row.need_item_num
            )
                Ask(uid, new TradeMedalItemRequest(0, offer.MedalShopItemId, 0, 1, ++nonce));
        }
    }

    private void Collect(long uid)
    {
        // Missions are asked for by set, so the numbers of the sets are needed first.
        List<int> sets = [.. Ask(uid, new GetMissionTypeRequest(0, 1)).MissionTypeInfoList.Select(static set => set.MissionSetId)];
        List<int> done =
        [
            .. Ask(uid, new GetMissionInfoRequest(0, sets, 1))
                .MissionInfoList.Where(static mission => mission.MissionStatus != 0)
                .Select(static mission => mission.MissionId),
        ];
        // Sends at most ten at a time: 23 missions go out as 10, 10 and 3.
        foreach (var some in done.Chunk(10))
            Ask(uid, new GetMissionRewardRequest(0, [.. some], ++nonce));
        if (Ask(uid, new GetMissionPlanStatusRequest(0)).MissionPlanRewardFlg != 0)
            Ask(uid, new GetMissionPlanRewardRequest(0, ++nonce));
        // Read after the mission rewards, so that gifts from them would be found in the box on the
        // same day.
        foreach (var some in Ask(uid, new GetPresentBoxRequest(0, 1)).PresentBoxList.Chunk(10))
            Ask(uid, new ReceivePresentBoxRequest(0, [.. some.Select(static gift => gift.PresentBoxId)]));
    }
}
