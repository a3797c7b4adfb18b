using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Rules;
using Vortan.Tests.Player;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Battle.Opponents.PlanWords;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Tests;

/// <summary>
/// Thousands of whole battles, with the bodies and numbers that players meet, fought by the opponent who plays against them.
/// When one of these fails, mend the numbers: styles in FighterTables, stages in Stories and Opponents.
/// </summary>
public sealed partial class BalanceTests
{
    /// <summary>How the player's team is played.</summary>
    public enum Hands
    {
        Mashing,

        /// <summary>A script that presses all keys in turn.</summary>
        Blind,
        Automatic,

        /// <summary>Stands there until two thirds of the party's health are gone, and then lets AUTO play.</summary>
        Rescued,

        /// <summary>Plays a card every second or two, and never looks.</summary>
        Lazy,

        /// <summary>Plays a card every second or two, and evades little.</summary>
        Thumb,
        Learning,

        /// <summary>Reads as well, but needs a second to answer.</summary>
        Slow,

        /// <summary>Thinks for two and a half seconds before each card, and overlooks some signs meanwhile.</summary>
        Thinking,

        /// <summary>Looks as well, but takes three to four seconds for each touch, and never evades.</summary>
        Pondering,

        /// <summary>The same, but takes twice as long.</summary>
        Brooding,

        /// <summary>Looks at the pictures for long, and then presses several things at once.</summary>
        Looking,

        /// <summary>The same, after he has read that he dodged no attack.</summary>
        Advised,

        /// <summary>Only stands there.</summary>
        Idle,
        Reading,
    }

    private static readonly ContentPack content = new();
    private static readonly BattleContent rules = MasterContent.Create(content.Master, FighterSequences.Tuning, AbilityBook.AllAssets);
    private static readonly Dictionary<int, BattleCharacterData> bodies = Cast.All.ToDictionary(
        member => member.Id,
        member => Roster.Get(member.Name).ToBattle()
    );

    /// <summary>Takes the best card and then a long breath, so that a duel tells of the fighters and not of who is quicker.</summary>
    private const string Measuring = nameof(Measuring);

    private static readonly AiPlans plans = new()
    {
        plans = new(Plans.All.plans)
        {
            [Measuring] = new AiData
            {
                decisionTree = FirstOf(
                    InTurn(SeesToStrikeFirst(10), Do(nameof(AtOnce))),
                    InTurn(Sees(25), Do(nameof(SideStep))),
                    Now(AiData.InitialAction)
                ),
                behaviorTreeMap = new()
                {
                    [AiData.InitialAction] = FirstOf(
                        Ultimate,
                        InTurn(HoldsUltimate, Charge(2)),
                        Finisher,
                        Ability,
                        InTurn(If(EnergyRate > .85f), FirstOf(Special, OneOf((1, Strike), (1, Shot)), Strike, Shot, Parry), Circle(12, 15)),
                        Circle(1, 3)
                    ),
                    [nameof(AtOnce)] = FirstOf(AtOnce(Strike), AtOnce(Tap)),
                    [nameof(SideStep)] = InTurn(SideStep, FirstOf(AtOnce(Ultimate), AtOnce(Tap))),
                },
                enablePrioritizingBallAndAbility = true,
                noticePhases = 0,
            },
        },
    };

    [Theory, InlineData(100, false), InlineData(1000, true)]
    public void NobodyOfARankAlwaysWinsOrLoses(int level, bool isTrained)
    {
        const int rounds = 60;
        using var world = new PlayerWorld(master: content.Master);
        var sheets = Cast.Playable.ToDictionary(
            member => member,
            member =>
                new CharacterMasterProxy(
                    member.Id,
                    level,
                    isTrained ? 7 : 0,
                    0,
                    isTrained ? OriginalMasterCharacter.GetSyncedBoost(member.Id, 7, 0) : [new BoostInfo(1, member.Id, 0, 0)]
                ).ToSheet()
        );
        // Everybody fights everybody else of the rank, half of the time from the other side.
        var duels =
            from a in Cast.Playable
            from b in Cast.Playable
            where a != b && a.Rarity == b.Rarity
            from round in Enumerable.Range(0, rounds / 2)
            select (a, b, round);
        var results = duels
            .ToArray()
            .AsParallel()
            .Select(duel =>
                (
                    duel.a,
                    duel.b,
                    Share: Fight([sheets[duel.a]], [sheets[duel.b]], (duel.a.Id * 1009 + duel.b.Id) * rounds + duel.round, Measuring)
                )
            )
            .ToArray();
        var unfair = Cast
            .Playable.Select(member =>
                (
                    member.Name,
                    Share: results
                        .Where(r => r.a == member)
                        .Select(r => r.Share)
                        .Concat(results.Where(r => r.b == member).Select(r => 1 - r.Share))
                        .Average()
                )
            )
            // The same mind plays both sides, and its steady pace suits some less than others.
            .Where(member => member.Share is < .28f or > .67f);
        Assert.Equal("", string.Join(", ", unfair.Select(member => $"{member.Name} wins {member.Share:P0}")));
    }

    /// <summary>
    /// What a player reads above the cards of a Finisher is true, for whomever he meets: the card that is expected of him is often guessed
    /// and any other seldom; and an opponent ends with what he likes, sometimes with other marked cards, hardly ever with one that bears no
    /// mark, and never with what he leaves to others.
    /// </summary>
    [Fact]
    public void WhatIsSaidOfFinishersIsTrue()
    {
        const int Expected = 0,
            Free = 1,
            Often = 2,
            Sometimes = 3,
            Surprise = 4,
            Never = 5;
        using var world = new PlayerWorld(master: content.Master);
        var finishers = StageBattles(rounds: 50)
            .AsParallel()
            .SelectMany(static battle => new[] { Finisher(battle, isOwn: true), Finisher(battle, isOwn: false) })
            .OfType<(int Mark, bool IsGuessed)>()
            .ToArray();
        float Guessed(int mark) => finishers.Where(f => f.Mark == mark).Average(static f => f.IsGuessed ? 100f : 0);
        Assert.InRange(Guessed(Expected), 45, 75);
        Assert.InRange(Guessed(Free), 3, 15);
        var theirs = finishers.Where(static f => f.Mark >= Often).ToArray();
        Assert.InRange(theirs.Length, 300, int.MaxValue);
        float Share(int mark) => theirs.Count(f => f.Mark == mark) * 100f / theirs.Length;
        Assert.InRange(Share(Often), 60, 80);
        Assert.InRange(Share(Sometimes), 15, 35);
        Assert.InRange(Share(Surprise), 0, 10);
        Assert.Equal(0, Share(Never));

        // What stood above the card that ended it, and whether the other side has guessed it.
        static (int Mark, bool IsGuessed)? Finisher(StageBattle battle, bool isOwn)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (rush, own, enemy) = (session.Manager.comboModeManager, session.Manager.playerTeam, session.Manager.enemyTeam);
            var hands = new ThumbHands(own, battle.Seed);
            var result = default((int, bool)?);
            rush.knownFinishes.AddRange([ArtsType.Shot, ArtsType.Strike, ArtsType.Strike]);
            (isOwn ? own : enemy).status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
            rush.onSelectCard += () =>
            {
                if ((rush.launchTeam == own) != isOwn)
                    return;
                var mark = isOwn
                    ? rush.CardOf(own) == ArtsType.Strike
                        ? Expected
                        : Free
                    : ((AIController)enemy.inputSource!).HabitOf(rush.CardOf(enemy)) switch
                    {
                        Habit.Often => Often,
                        Habit.Sometimes => Sometimes,
                        Habit.Unknown => Surprise,
                        _ => Never,
                    };
                result = (mark, rush.CardOf(own) == rush.CardOf(enemy));
            };
            while (!session.HasEnded && result == null)
            {
                hands.Step();
                session.Step(1 / 60f);
            }
            return result;
        }
    }

    /// <summary>Whatever a fighter's page promises happens in real battles, and not only in words.</summary>
    [Fact]
    public void EveryTalentActs()
    {
        using var world = new PlayerWorld(master: content.Master);
        var sheets = Cast
            .Playable.Select(static member =>
                new CharacterMasterProxy(member.Id, 1000, 0, 0, [new BoostInfo(1, member.Id, 0, 0)]).ToSheet()
            )
            .ToArray();
        var acts = Enumerable
            .Range(0, 150)
            .AsParallel()
            .SelectMany(seed =>
            {
                var people = sheets.ToArray();
                var random = new Random(seed);
                random.Shuffle(people);
                var session = Begin(people[..3], people[3..6], seed, AiData.AutoMode);
                session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
                while (!session.HasEnded)
                    session.Step(1);
                return new[] { session.Manager.playerTeam, session.Manager.enemyTeam }
                    .SelectMany(static team => team.abilityManager.abilities)
                    .Select(static ability =>
                        (ability.abilityId, Count: ability.effectHolders.Sum(static effect => effect.invocationCount))
                    );
            })
            .ToLookup(static act => act.abilityId, static act => act.Count);
        var idle = Cast.Playable.Where(member =>
            content.Master.character_spec_master.GetData(member.Id) is var spec
            && new[] { spec!.support_ability_id, spec.main_ability_id }.Any(ability => acts[ability].Sum() == 0)
        );
        Assert.Equal("", string.Join(", ", idle.Select(static member => member.Name)));
    }

    /// <summary>
    /// Nobody stands watching a chapter that cannot be won, nor, once he has learnt to fight, one that wins itself; and each stage asks
    /// for a little more.
    /// </summary>
    [Fact]
    public void StagesAreAsHardAsTheySay()
    {
        using var world = new PlayerWorld(master: content.Master);
        var chapters = Battles.GroupBy(stage => stage.story_master_id / 100).ToArray();
        Assert.All(
            chapters,
            chapter =>
                Assert.All(
                    chapter.Zip(chapter.Skip(1)),
                    next =>
                        Assert.True(
                            next.First.display_difficulty_type < next.Second.display_difficulty_type,
                            $"{next.Second.story_master_id} is easier than the one before"
                        )
                )
        );

        // Short chapters have few battles: with fewer rounds luck would decide about their share.
        var shares = StageBattles(rounds: 60)
            .AsParallel()
            .Select(static b => (Chapter: b.Stage / 100, Share: Play(b, Hands.Learning).Share))
            .ToArray()
            .GroupBy(static r => r.Chapter)
            .Select(static chapter => (chapter.Key, Share: chapter.Average(static r => r.Share)));
        // A beginner who has the strength that they name seldom loses in the first three, though he looks only half of the time.
        var wrong = shares.Where(static chapter =>
            chapter.Key switch
            {
                100_101 or 100_102 or 100_103 => chapter.Share < .75f,
                _ => chapter.Share is < .1f or > .98f,
            }
        );
        Assert.Equal("", string.Join(", ", wrong.Select(chapter => $"chapter {chapter.Key} is won {chapter.Share:P0}")));
    }

    /// <summary>Whoever chooses a harder way meets more of everything: each opponent lasts longer, hits harder and is hurt less.</summary>
    [Fact]
    public void AHarderWayIsHarderInEverything()
    {
        const int difficulties = 4,
            between = 10_000_000;
        var stages = Battles.ToDictionary(static stage => stage.story_master_id);
        var ways =
            from easier in stages.Values
            let harder = stages.GetValueOrDefault(easier.story_master_id + between)
            where harder != null && easier.difficulty_type < difficulties - 1 && harder.difficulty_type == easier.difficulty_type + 1
            select (easier, harder);
        Assert.NotEmpty(ways);
        var wrong =
            from way in ways
            let isWeaker = way.harder.display_difficulty_type <= way.easier.display_difficulty_type
                || Members(way.easier).Zip(Members(way.harder)).Any(static pair => !IsMore(pair.Second, pair.First))
            where isWeaker
            select way.harder.story_master_id;
        Assert.Equal("", string.Join(", ", wrong));

        static bool IsMore(story_character_master.Data harder, story_character_master.Data easier) =>
            harder.health > easier.health
            && harder.strike_atk > easier.strike_atk
            && harder.shot_atk > easier.shot_atk
            && harder.strike_def > easier.strike_def
            && harder.shot_def > easier.shot_def;
    }

    /// <summary>Who reads his opponent wins, at the strength that all stages recommend. Only beginners win there without it.</summary>
    [Theory, InlineData(Hands.Mashing, 0, .3f), InlineData(Hands.Automatic, .2f, .5f), InlineData(Hands.Reading, .85f, 1)]
    public void PlayingWellDecides(Hands hands, float least, float most)
    {
        using var world = new PlayerWorld(master: content.Master);
        var results = StageBattles(rounds: 6, static stage => !IsForBeginners(stage)).AsParallel().Select(b => Play(b, hands)).ToArray();
        Assert.InRange(results.Average(static r => r.Share), least, most);
        if (hands == Hands.Reading)
            Assert.InRange(results.Sum(static r => r.Evaded) / (float)results.Sum(static r => r.Evaded + r.Struck), .8f, 1);
    }

    /// <summary>
    /// AUTO wins most fights with what a party has on its way, all with clearly more, and hardly any with clearly less. Whoever plays himself
    /// and looks hardly ever loses, is done sooner, keeps more health and does more of the tasks. Nor does AUTO turn a fight that is nearly lost.
    /// </summary>
    [Fact]
    public void PlayingOneselfPays()
    {
        const float clearlyMore = 1.6f,
            clearlyLess = .7f;
        using var world = new PlayerWorld(master: content.Master);
        // AUTO rests in the lessons before.
        var stages = StageBattles(rounds: 15, static stage => stage.story_master_id is > 10_010_104 and < 10_010_400);
        Assert.All(
            ResultsOf(Hands.Automatic, clearlyMore).GroupBy(static r => r.Stage / 100, static r => r.Share),
            static chapter => Assert.InRange(chapter.Average(), .9f, 1)
        );
        Assert.InRange(ResultsOf(Hands.Automatic, clearlyLess).Average(static r => r.Share), 0, .2f);

        var (watched, played) = (ResultsOf(Hands.Automatic, Usual), ResultsOf(Hands.Thinking, Usual));
        Assert.InRange(watched.Average(static r => r.Share), .55f, .85f);
        Assert.InRange(played.Average(static r => r.Share), .95f, 1);
        Assert.InRange(played.Average(static r => r.Left), watched.Average(static r => r.Left) + .2f, 1);
        Assert.InRange(watched.Average(static r => r.Seconds) / played.Average(static r => r.Seconds), 1.15f, 2);
        Assert.InRange(played.Average(static r => r.Tasks), watched.Average(static r => r.Tasks) + .5f, 5);
        Assert.InRange(ResultsOf(Hands.Rescued, Usual).Average(static r => r.Share), 0, .2f);

        (int Stage, float Share, float Seconds, float Left, float Tasks)[] ResultsOf(Hands hands, float strength) =>
            [
                .. stages
                    .Select(battle => battle with { Party = Party((int)(StrengthOf(battle) * strength), battle.Seed) })
                    .ToArray()
                    .AsParallel()
                    .Select(battle => (battle.Stage, Result: Play(battle, hands)))
                    .Select(static r => (r.Stage, r.Result.Share, r.Result.Seconds, r.Result.Left, (float)r.Result.Tasks)),
            ];
    }

    /// <summary>In the first two chapters everything is announced early enough for whoever needs a second, also by those who end a chapter.</summary>
    [Fact]
    public void SlowHandsCanAnswer()
    {
        using var world = new PlayerWorld(master: content.Master);
        var results = StageBattles(rounds: 40, IsForBeginners).AsParallel().Select(static b => (b.Stage, Play(b, Hands.Slow))).ToArray();
        Assert.All(
            results.GroupBy(static battle => battle.Stage, static battle => battle.Item2),
            static stage =>
            {
                var evaded = stage.Sum(static r => r.Evaded) / (float)stage.Sum(static r => r.Evaded + r.Struck);
                Assert.True(evaded > .8f, $"{stage.Key}: {evaded:P0} of the blows are evaded");
                Assert.True(stage.Average(static r => r.Share) > .9f, $"{stage.Key} is won {stage.Average(static r => r.Share):P0}");
            }
        );
    }

    /// <summary>Who watches his team play wants to see it fight: nobody stands or walks about with full energy while he could act.</summary>
    [Fact]
    public void AutomaticPlayersSpendWhatTheyHave()
    {
        const float Full = 99.5f,
            Step = 1 / 60f;
        using var world = new PlayerWorld(master: content.Master);
        var longest = StageBattles(rounds: 4, static stage => stage.story_master_id < 10_010_300).AsParallel().Select(LongestPause).Max();
        Assert.InRange(longest, 0, 1.5f);

        static float LongestPause(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (fight, team) = (session.Manager, session.Manager.playerTeam);
            var watcher = (AIController)fight.enemyTeam.aiController!;
            team.inputSource = team.aiController;
            var (pause, longest) = (0f, 0f);
            while (!session.HasEnded)
            {
                session.Step(Step);
                var hasActed = watcher.playerAction is > CandidateType.RightMove and not CandidateType.Charge;
                if (hasActed || team.status.varTeamStatus.energy < Full || !Enumerable.Range(0, 4).Any(team.status.CanReserveArtsCard))
                    pause = 0;
                // Blows that he takes meanwhile are no excuse.
                else if (
                    fight is { currentFlowRole: FlowRole.Round, IsContestActive: false }
                    && !team.status.currentConditionFlag.Has(Condition.Damage)
                    && !fight.sequenceManager.HasReservedAction(team)
                )
                    pause += Step;
                longest = Math.Max(longest, pause);
            }
            return longest;
        }
    }

    /// <summary>A Finisher takes long to earn: AUTO begins it when nobody can step out of its way, but does not fall with it in his hand.</summary>
    [Fact]
    public void AutomaticPlayersWaitForTheirMoment()
    {
        const float awhile = 3;
        using var world = new PlayerWorld(master: content.Master);
        var battles = StageBattles(rounds: 6, static stage => stage.story_master_id is > 10_010_103 and < 10_010_400)
            .AsParallel()
            .Select(static battle =>
            {
                var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
                var team = session.Manager.playerTeam;
                team.inputSource = team.aiController;
                var (begun, landed, isUnderWay, held, down, late) = (0, 0, false, 0f, 0, 0);
                session.Manager.comboModeManager.onActivateComboMode += by => landed += by == team ? 1 : 0;
                while (!session.HasEnded)
                {
                    var isReady = team.CanUseRisingRush();
                    session.Step(1 / 60f);
                    var isNow = team.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack);
                    begun += isReady && isNow && !isUnderWay ? 1 : 0;
                    isUnderWay = isNow;
                    if (session.Manager.currentFlowRole == FlowRole.Round)
                        held = isReady ? held + 1 / 60f : 0;
                    var fallen = team.status.varCharaStatus.Count(static fighter => fighter.isDead);
                    late += fallen > down && held > awhile ? 1 : 0;
                    down = fallen;
                }
                return (begun, landed, down, late);
            })
            .ToArray();
        var (begun, landed) = (battles.Sum(static b => b.begun), battles.Sum(static b => b.landed));
        Assert.True(begun > battles.Length / 5 && landed > .6f * begun, $"{landed} of {begun} land, in {battles.Length} battles");
        Assert.InRange(battles.Sum(static b => b.late) / (float)battles.Sum(static b => b.down), 0, .1f);
    }

    /// <summary>The first chapter forgives everything, and so do those who fight with somebody who has no party yet.</summary>
    [Fact]
    public void BeginnersWinTheirFirstBattles()
    {
        using var world = new PlayerWorld(master: content.Master);
        FighterSheet[] friends =
        [
            new CharacterMasterProxy(9000, 1, 0, 0, [new BoostInfo(1, 9000, 0, 0)]).ToSheet(),
            .. new[] { 11, 12 }.Select(id => new CharacterMasterProxy(NpcTable.Story, id, 0).ToSheet()),
        ];
        var lessons = StageBattles(rounds: 20, static stage => stage.ally_story_party_id > 0)
            .Select(b => Play(b with { Party = friends, Plan = AiData.Gentle }, Hands.Mashing).Share)
            .ToArray();
        Assert.InRange(lessons.Average(), .9f, 1);
        // After the lessons nobody goes easy on them any more, but they have a party of their own.
        var party = new[] { Cast.Avatar, Cast.Get("Bram").Id, Cast.Get("Cob").Id }
            .Select(id => new CharacterMasterProxy(id, 10, 0, 0, [new BoostInfo(1, id, 0, 0)]).ToSheet())
            .ToArray();
        var results = StageBattles(rounds: 40, static stage => stage.story_master_id == 10_010_104)
            .AsParallel()
            .Select(b => Play(b with { Party = party }, Hands.Slow).Share);
        Assert.InRange(results.Average(), .8f, 1);
    }

    /// <summary>In the first two chapters nobody is felled again before he has had the time to do something.</summary>
    [Fact]
    public void BeginnersMayActBetweenTwoFalls()
    {
        const float step = 1 / 20f;
        using var world = new PlayerWorld(master: content.Master);
        var pauses = StageBattles(rounds: 15, IsForBeginners).AsParallel().SelectMany(Pauses).ToArray();
        Assert.NotEmpty(pauses);
        Assert.InRange(pauses.Min(), 2.5f, float.MaxValue);

        // Between two falls of somebody who only stands there.
        static List<float> Pauses(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var team = session.Manager.playerTeam;
            var (all, pause, hasFallen) = (new List<float>(), 0f, false);
            while (!session.HasEnded)
            {
                session.Step(step);
                if (!team.status.currentConditionFlag.Has(Condition.Damage))
                {
                    pause += step;
                    continue;
                }
                if (pause > 0 && hasFallen)
                    all.Add(pause);
                (pause, hasFallen) = (0, true);
            }
            return all;
        }
    }

    /// <summary>However hasty he is, and whoever he meets: the word that opens the fight can be read first.</summary>
    [Fact]
    public void NobodyIsStruckBeforeHeCanAct()
    {
        const float least = 2.2f,
            tick = 1 / 60f;
        using var world = new PlayerWorld(master: content.Master);
        var early = StageBattles(rounds: 3)
            .AsParallel()
            .Select(battle =>
            {
                var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
                var team = session.Manager.playerTeam;
                var hands = new MashingHands(team, battle.Seed);
                var time = 0f;
                while (time < least && !team.status.hadComboDamage)
                {
                    hands.Step();
                    session.Step(tick);
                    if (session.Manager.currentFlowRole == FlowRole.Round)
                        time += tick;
                }
                return (battle.Stage, Time: time);
            })
            .Where(static blow => blow.Time < least);
        Assert.Empty(early);
    }

    /// <summary>In the first chapter nobody falls from full health by one card, however strong the player has become, and the greatest does most.</summary>
    [Fact]
    public void BeginnersSeeTheirOpponentsFight()
    {
        using var world = new PlayerWorld(master: content.Master);
        var blows = StageBattles(rounds: 12, static stage => stage.story_master_id / 100 == 100_101)
            .Select(static battle => battle with { Party = Party(100_000, battle.Seed) })
            .ToArray()
            .AsParallel()
            .SelectMany(Blows)
            .ToLookup(static blow => blow.IsUltimate, static blow => blow.Share);
        Assert.InRange(blows[true].Max(), .5f, .67f);
        Assert.InRange(blows[false].Max(), 0, blows[true].Max() - .1f);

        static List<(bool IsUltimate, float Share)> Blows(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (own, other) = (session.Manager.playerTeam.status, session.Manager.enemyTeam.status);
            var hands = new ThumbHands(session.Manager.playerTeam, battle.Seed);
            var blows = new List<(bool, float)>();
            own.onReserveDamage += () =>
            {
                if (own.currentConditionFlag is var now && now.Has(Condition.Arts) && !now.Has(Condition.RisingRushMode))
                    blows.Add(
                        (
                            now.Has(Condition.ArtsUltimate),
                            own.revisedTeamStatus.reservedSendingDamageInPhase / other.activeCharaStatusRef.status.healthMax
                        )
                    );
            };
            while (!session.HasEnded)
            {
                hands.Step();
                session.Step(1 / 60f);
            }
            return blows;
        }
    }

    /// <summary>Whoever gets up after a Finisher has the next word, also when he plays a card at once.</summary>
    [Fact]
    public void NobodyIsStruckAsHeGetsUpFromAFinisher()
    {
        const float moment = 1.2f,
            tick = 1 / 60f;
        using var world = new PlayerWorld(master: content.Master);
        var pauses = StageBattles(rounds: 6).AsParallel().Select(PauseAfter).OfType<float>().ToArray();
        Assert.InRange(pauses.Length, 100, int.MaxValue);
        Assert.InRange(pauses.Min(), moment, moment + tick);

        static float? PauseAfter(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (fight, team) = (session.Manager, session.Manager.playerTeam);
            var hands = new MashingHands(team, battle.Seed);
            var (pause, hasFallen, stands) = (0f, false, false);
            fight.enemyTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
            fight.comboModeManager.onDeactivateComboMode += (launcher, hasHit) => hasFallen |= launcher == team != hasHit;
            while (!session.HasEnded && pause < moment)
            {
                hands.Step();
                session.Step(tick);
                if (!hasFallen || fight.currentFlowRole != FlowRole.Round || fight.IsContestActive)
                    continue;
                var isStruck = fight.enemyTeam.status.currentConditionFlag.Has(Condition.AttackHit);
                if (stands && isStruck)
                    return pause;
                stands |= !isStruck;
                pause += stands ? tick : 0;
            }
            return pause >= moment ? pause : null;
        }
    }

    /// <summary>Among equals a wrong guess against the first Finisher hurts, but does not decide; and a right one pays.</summary>
    [Fact]
    public void OneWrongGuessDoesNotDecide()
    {
        using var world = new PlayerWorld(master: content.Master);
        var sheets = Cast
            .Playable.Select(static member => new CharacterMasterProxy(member.Id, 500, 0, 0, [new BoostInfo(1, member.Id, 0, 0)]).ToSheet())
            .ToArray();
        var losses = Enumerable
            .Range(0, 100)
            .AsParallel()
            .Select(LossOf)
            .ToLookup(static loss => loss.IsGuessed, static loss => loss.Share);
        Assert.InRange(losses[false].Average(), .5f, .7f);
        Assert.InRange(losses[true].Average(), .1f, .3f);

        (bool IsGuessed, float Share) LossOf(int seed)
        {
            var people = sheets.ToArray();
            new Random(seed).Shuffle(people);
            var session = Begin(people[..3], people[3..6], seed, "Duellist2");
            var (own, enemy) = (session.Manager.playerTeam.status, session.Manager.enemyTeam.status);
            var rush = session.Manager.comboModeManager;
            var (before, isGuessed) = (0f, default(bool?));
            rush.onActivateComboMode += _ => before = own.activeCharaVarStatusRef.healthRate;
            rush.onDeactivateComboMode += (_, hasHit) => isGuessed = !hasHit;
            enemy.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
            while (isGuessed == null)
            {
                if (rush.isInput)
                    rush.SelectCard(seed % 4);
                session.Step(1 / 60f);
            }
            return (isGuessed.Value, before - own.activeCharaVarStatusRef.healthRate);
        }
    }

    /// <summary>However blindly somebody plays: after a few cards that were answered one comes through.</summary>
    [Fact]
    public void NobodyIsAnsweredForEver()
    {
        using var world = new PlayerWorld(master: content.Master);
        var rows = StageBattles(rounds: 30, IsForBeginners).AsParallel().SelectMany(Rows).ToArray();
        Assert.InRange(rows.Max(), 2, 12);
        Assert.InRange(rows.Average(), 1, 3);

        // How many cards were stopped before one struck.
        static List<int> Rows(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var team = session.Manager.playerTeam;
            var hands = new MashingHands(team, battle.Seed);
            var (rows, stopped) = (new List<int>(), 0);
            team.onInterrupted += () => stopped++;
            while (!session.HasEnded)
            {
                hands.Step();
                session.Step(1 / 60f);
                if (stopped == 0 || !team.status.currentConditionFlag.Has(Condition.AttackHit))
                    continue;
                rows.Add(stopped);
                stopped = 0;
            }
            return rows;
        }
    }

    /// <summary>Whoever overlooks a shield loses a quarter of a fighter in the first chapter, and a third in the second.</summary>
    [Fact]
    public void OneCardIntoAShieldIsASlip()
    {
        using var world = new PlayerWorld(master: content.Master);
        var slips = StageBattles(rounds: 15, IsForBeginners)
            .AsParallel()
            .Select(static battle => (Chapter: battle.Stage / 100, Share: FirstSlip(battle)))
            .ToLookup(static slip => slip.Chapter, static slip => slip.Share);
        Assert.InRange(slips[100_101].Max(), .1f, .25f);
        Assert.InRange(slips[100_102].Max(), .1f, .33f);

        static float FirstSlip(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var team = session.Manager.playerTeam;
            var hands = new ThumbHands(team, battle.Seed, heeds: 0);
            var share = 0f;
            while (!session.HasEnded && (share == 0 || team.status.hadComboDamage))
            {
                hands.Step();
                session.Step(1 / 60f);
                if (!session.Manager.IsContestActive && team.status.hadComboDamage && Threat.HasMetGuard(team))
                    share = Math.Max(share, team.status.comboDamage / team.status.activeCharaStatusRef.status.healthMax);
            }
            return share;
        }
    }

    /// <summary>The shield above an opponent tells the truth: a card of its colour does not hit him, and any other one does.</summary>
    [Fact]
    public void TheShieldTellsTheTruth()
    {
        const int awhile = 90;
        using var world = new PlayerWorld(master: content.Master);
        var cards = StageBattles(rounds: 20, IsForBeginners)
            .AsParallel()
            .SelectMany(Cards)
            .ToLookup(static c => c.IsOnGuard, static c => c.HasHit);
        Assert.InRange(cards[true].Average(static hit => hit ? 1 : 0), 0, .05);
        Assert.InRange(cards[false].Average(static hit => hit ? 1 : 0), .85, 1);

        static List<(bool IsOnGuard, bool HasHit)> Cards(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var (own, other) = (session.Manager.playerTeam, session.Manager.enemyTeam.status);
            var hands = new ThumbHands(own, battle.Seed, heeds: 0);
            var (cards, isOnGuard, isWarned, left) = (new List<(bool, bool)>(), false, false, 0);
            own.status.onConsumeArtsCard += slot =>
            {
                // What belongs to a row that hits already tells nothing, nor does a card that is no attack, or runs into a blow that was announced.
                var isRow = own.status.currentConditionFlag.Has(Condition.AttackHit) || other.currentConditionFlag.Has(Condition.Damage);
                if (!isRow && !isWarned && own.status.GetArtsCardHand(slot).type != ArtsType.Extra)
                    (isOnGuard, left) = (own.status.GetArtsCardHand(slot).type == Threat.GuardOf(own.OpponentTeam), awhile);
            };
            while (!session.HasEnded)
            {
                hands.Step();
                isWarned = Threat.IsAnnounced(own);
                session.Step(1 / 60f);
                var now = own.status.currentConditionFlag;
                if (left <= 0 || !(now.Has(Condition.AttackHit) || now.Has(Condition.Damage) || --left == 0))
                    continue;
                cards.Add((isOnGuard, now.Has(Condition.AttackHit)));
                left = 0;
            }
            return cards;
        }
    }

    /// <summary>Whom one calls to help comes into a fight and not into a fist, and can do something before he is struck.</summary>
    [Fact]
    public void WhoeverComesInHasAMoment()
    {
        const float moment = 1.5f,
            tick = 1 / 60f;
        using var world = new PlayerWorld(master: content.Master);
        var arrivals = StageBattles(rounds: 8, static stage => stage.story_master_id < 10_010_400)
            .AsParallel()
            .SelectMany(Arrivals)
            .ToArray();
        Assert.InRange(arrivals.Length, 300, int.MaxValue);
        Assert.InRange(arrivals.Average(static isStruck => isStruck ? 1 : 0), 0, .1);

        static List<bool> Arrivals(StageBattle battle)
        {
            var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan);
            var team = session.Manager.playerTeam;
            var hands = new ThumbHands(team, battle.Seed);
            var (all, fighter, since) = (new List<bool>(), team.activeCharaIndex, moment);
            while (!session.HasEnded)
            {
                hands.Step();
                team.ReserveCharaChange((team.activeCharaIndex + 1) % team.charaCount);
                session.Step(tick);
                if (session.Manager.currentFlowRole != FlowRole.Round || session.Manager.IsContestActive)
                    continue;
                if (fighter != team.activeCharaIndex)
                    (fighter, since) = (team.activeCharaIndex, 0);
                else if (since < moment && ((since += tick) >= moment || team.status.currentConditionFlag.Has(Condition.Damage)))
                {
                    all.Add(since < moment);
                    since = moment;
                }
            }
            return all;
        }
    }

    /// <summary>Each plan plays better on a harder way, and novices are the easiest at any. Rivals have a ladder of their own.</summary>
    [Fact]
    public void PlansFormALadder()
    {
        const int rounds = 150,
            difficulties = 4;
        using var world = new PlayerWorld(master: content.Master);
        FighterSheet[] At(int level) =>
            [
                .. Cast.Playable.Select(member =>
                    new CharacterMasterProxy(member.Id, level, 0, 0, [new BoostInfo(1, member.Id, 0, 0)]).ToSheet()
                ),
            ];
        // The game's own fighters need no energy, so equal ones would win nearly always.
        var (own, others) = (At(800), At(680));
        var duels =
            from plan in Plans.All.plans.Keys
            where plan is not (AiData.AutoMode or AiData.Partner or AiData.Gentle) && !plan.StartsWith("Last") && !plan.Contains("Rival")
            from round in Enumerable.Range(0, rounds)
            select (plan, round);
        var shares = duels
            .ToArray()
            .AsParallel()
            .Select(duel =>
            {
                var people = Enumerable.Range(0, own.Length).ToArray();
                new Random(duel.round).Shuffle(people);
                return (
                    duel.plan,
                    Share: 1
                        - Play(
                            new(0, [.. people[..3].Select(i => own[i])], [.. people[3..6].Select(i => others[i])], duel.round, duel.plan),
                            Hands.Thumb
                        ).Share
                );
            })
            .ToArray()
            .GroupBy(static duel => duel.plan)
            .ToDictionary(static plan => plan.Key, static plan => plan.Average(static duel => duel.Share));

        var tempers = shares.Keys.Select(static plan => plan[..^1]).Distinct().ToArray();
        Assert.All(
            tempers,
            temper =>
                Assert.True(
                    shares[temper + (difficulties - 1)] > shares[temper + 0] + .05f,
                    $"{temper}: {string.Join(", ", Enumerable.Range(0, difficulties).Select(d => $"{shares[temper + d]:P0}"))}"
                )
        );
        Assert.All(
            Enumerable.Range(0, difficulties),
            difficulty => Assert.Equal("Novice", tempers.MinBy(temper => shares[temper + difficulty]))
        );
    }

    /// <summary>Two players, each with one fighter as strong as the stage says, beat whoever is worth both in most battles.</summary>
    [Fact]
    public void TwoCanBeatWhoIsWorthBoth()
    {
        const int rounds = 24;
        using var world = new PlayerWorld(master: content.Master);
        var battles = (
            from stage in content.Master.coop_level.data
            from round in Enumerable.Range(0, rounds)
            select (stage.id, Session: BeginTogether(stage, stage.id + round * 7919))
        ).ToArray();
        var results = battles
            .AsParallel()
            .Select(static battle =>
            {
                while (!battle.Session.HasEnded)
                    battle.Session.Step(1);
                return (battle.id, Share: ShareOf(battle.Session));
            })
            .ToArray();
        Assert.InRange(results.Average(static r => r.Share), .5f, .9f);
        Assert.All(
            results.GroupBy(static r => r.id),
            static stage =>
                Assert.True(stage.Average(static r => r.Share) > .2f, $"{stage.Key} is won {stage.Average(static r => r.Share):P0}")
        );
    }

    private static BattleSession BeginTogether(coop_level.Data stage, int seed)
    {
        TeamInfo One(int of) =>
            new()
            {
                randomSeed = seed + of,
                aiDataAssetName = AiData.Partner,
                battleCharacters = [.. Party(stage.display_difficulty_type, seed + of, size: 1)],
            };
        var party = content.Master.coop_party.GetData(stage.enemy_coop_party_id)!;
        var session = BattleSession.Create(
            new BattleSetting
            {
                playerTeam = One(1),
                playerSubTeam = One(2),
                mode = Mode.Dop,
                playerInitiative = true,
                spec = { storyId = stage.id, timeLimit = stage.battle_limit_time },
                enemyTeam = new()
                {
                    randomSeed = seed,
                    aiDataAssetName = party.coop_party_ai_asset_name,
                    battleCharacters = [new CharacterMasterProxy(NpcTable.Dop, party.coop_party_character1_id, 0).ToSheet()],
                },
                winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceLose, forceWinWhenDoubleKO: true),
            },
            rules with
            {
                plans = Plans.All,
            },
            new BattleField(sheet => bodies[sheet.character_id])
        );
        session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
        return session;
    }

    /// <summary>Another player does not wait for long for somebody who only stands there, neither in the first ranks nor in the highest.</summary>
    [Fact]
    public void RivalsBeatWhoeverOnlyStandsThere()
    {
        const int rounds = 40,
            firstHour = 6000,
            longest = 85,
            longestAtFirst = 115;
        using var world = new PlayerWorld(master: content.Master);
        var parties = Enumerable.Range(0, rounds + 1).Select(static seed => Party(firstHour, seed)).ToArray();
        var slow =
            from plan in content.Master.rating_matching_table.data.Select(static room => room.ai_asset_name).Distinct()
            where plan != AiData.Gentle
            let seconds = Enumerable.Range(0, rounds).AsParallel().Select(seed => SecondsAgainst(plan, seed)).ToArray()
            where seconds.Max() > (plan == Plans.OfRival(0) ? longestAtFirst : longest)
            select $"{plan} needs {seconds.Max():F0} s";
        Assert.Equal("", string.Join(", ", slow));

        float SecondsAgainst(string plan, int seed)
        {
            var session = Begin(parties[seed], parties[seed + 1], seed, plan);
            var ticks = 0;
            while (!session.HasEnded)
            {
                ticks += session.Manager.currentFlowRole == FlowRole.Round ? 1 : 0;
                session.Step(1 / 60f);
            }
            return ticks / 60f;
        }
    }

    /// <summary>Whoever stands in for the first players that one meets is a beginner, too: somebody slow has a chance, and not only one blow.</summary>
    [Theory, InlineData(Hands.Brooding, .25f, .75f), InlineData(Hands.Pondering, .9f, 1)]
    public void TheFirstRivalsAreBeginners(Hands hands, float least, float most)
    {
        using var world = new PlayerWorld(master: content.Master);
        Assert.InRange(ShareAmongEquals(Plans.OfRival(0), hands), least, most);
    }

    /// <summary>
    /// From one room of ranks to the next it gets a little harder, at equal strength: nobody who has won every fight loses every fight in the
    /// next one, and whoever thinks for longer meets his equals earlier.
    /// </summary>
    [Theory, InlineData(Hands.Pondering, 1, 3), InlineData(Hands.Thinking, 3, 5)]
    public void RanksRiseGently(Hands hands, int firstEqual, int lastEqual)
    {
        using var world = new PlayerWorld(master: content.Master);
        var shares = content
            .Master.rating_matching_table.data.Where(static room => room.matching_type == 0)
            .OrderBy(static room => room.rank_min)
            .Select(room => ShareAmongEquals(room.ai_asset_name, hands))
            .ToArray();
        Assert.InRange(shares[0], .9f, 1);
        Assert.All(shares.Zip(shares.Skip(1)), next => Assert.InRange(next.First - next.Second, -.1f, .5f));
        Assert.InRange(Array.FindIndex(shares, static share => share < .6f), firstEqual, lastEqual);
    }

    /// <summary>How many fights these hands win against a plan whose party is as strong as theirs.</summary>
    private static float ShareAmongEquals(string plan, Hands hands)
    {
        const int rounds = 60,
            untrained = 400_000;
        var parties = Enumerable.Range(0, rounds + 1).Select(static seed => Party(untrained, seed)).ToArray();
        return Enumerable
            .Range(0, rounds)
            .AsParallel()
            .Average(seed => Play(new(0, parties[seed], parties[seed + 1], seed, plan), hands).Share);
    }

    /// <summary>What draws, boards and pieces make of a party in its first hour, beside the strength that is asked for.</summary>
    private const float Usual = 1.1f;

    /// <param name="Others">Those who wait there.</param>
    private sealed record StageBattle(int Stage, FighterSheet[] Party, FighterSheet[] Others, int Seed, string Plan)
    {
        /// <summary>Those who lend their abilities to the party from behind the ring.</summary>
        public FighterSheet[] Behind { get; init; } = [];
    }

    private static int StrengthOf(StageBattle battle) => content.Master.story_master.GetData(battle.Stage)!.display_difficulty_type;

    private static bool IsForBeginners(story_master.Data stage) => stage.story_master_id / 100 is 100_101 or 100_102;

    /// <summary>Some stages are only told.</summary>
    private static IEnumerable<story_master.Data> Battles =>
        content.Master.story_master.data.Where(static stage => stage.enemy_story_party_id >= 0);

    /// <summary>Battles on the stages of the story, each by a party of the strength that it recommends.</summary>
    private static StageBattle[] StageBattles(int rounds, Func<story_master.Data, bool>? which = null) =>
        [
            .. from stage in Battles
            where which?.Invoke(stage) != false
            from round in Enumerable.Range(0, rounds)
            let seed = stage.story_master_id + round * 7919
            select new StageBattle(stage.story_master_id, Party(stage.display_difficulty_type, seed), Opponents(stage), seed, Plan(stage)),
        ];

    /// <param name="Left">The share of its health that the party has at the end.</param>
    /// <param name="Fallen">So many of its fighters.</param>
    /// <param name="Tasks">How many of those that the stage asks for are done; none in a lost fight.</param>
    /// <param name="Ultimates">How many ultimate cards he has played.</param>
    private readonly record struct Played(
        float Share,
        float Seconds,
        float Left,
        int Fallen,
        int Tasks,
        int Ultimates,
        int Evaded,
        int Struck
    );

    private static Played Play(StageBattle battle, Hands hands)
    {
        var session = Begin(battle.Party, battle.Others, battle.Seed, battle.Plan, behind: battle.Behind);
        var team = session.Manager.playerTeam;
        var reader = new ReadingHands(team, battle.Seed, attention: hands == Hands.Learning ? 50 : 100, isSlow: hands == Hands.Slow);
        var masher = new MashingHands(team, battle.Seed);
        var thumb = hands == Hands.Lazy ? new ThumbHands(team, battle.Seed, dodges: 0, heeds: 0) : new ThumbHands(team, battle.Seed);
        var (script, thinker) = (new ScriptHands(team, battle.Seed), new ThinkingHands(team, battle.Seed));
        var ponderer = new PonderingHands(team, battle.Seed, slowness: hands == Hands.Brooding ? 2 : 1);
        var looker = new LookingHands(team, battle.Seed, dodges: hands == Hands.Advised ? 55 : 15);
        if (hands == Hands.Automatic)
            team.inputSource = team.aiController;
        var ticks = 0;
        while (!session.HasEnded)
        {
            if (session.Manager.currentFlowRole == FlowRole.Round)
                ticks++;
            if (hands == Hands.Rescued && team.inputSource == null && HealthOf(team) < .34f)
                team.inputSource = team.aiController;
            if (hands == Hands.Mashing)
                masher.Step();
            if (hands is Hands.Thumb or Hands.Lazy)
                thumb.Step();
            if (hands == Hands.Blind)
                script.Step(1 / 60.0);
            if (hands == Hands.Thinking)
                thinker.Step(1 / 60.0);
            if (hands is Hands.Pondering or Hands.Brooding)
                ponderer.Step(1 / 60.0);
            if (hands is Hands.Looking or Hands.Advised)
                looker.Step(1 / 60.0);
            if (hands is Hands.Reading or Hands.Learning or Hands.Slow)
                reader.Step();
            session.Step(1 / 60f);
        }
        return new(
            ShareOf(session),
            ticks / 60f,
            HealthOf(team),
            team.status.varCharaStatus.Count(static chara => chara.isDead),
            session.Result == Result.Win ? TasksOf(battle.Stage).Count(task => IsDone(session.Manager, task)) : 0,
            team.statsMgr.GetCount(Counter.UltimateArtsStart),
            reader.Evaded,
            reader.Struck
        );
    }

    private static float HealthOf(TeamManager team) =>
        team.status.varCharaStatus.Average(static chara => chara.isDead ? 0 : chara.healthRate);

    private static IEnumerable<(int Id, int Target, int About)> TasksOf(int stage)
    {
        if (content.Master.story_challenge_master.GetData(stage) is { } row)
            foreach (var (id, about) in row.challenges_id.Zip(row.challenges_params))
                if (id >= 0)
                    yield return (id, about[0], about[1]);
    }

    private static bool IsDone(BattleManager battle, (int Id, int Target, int About) task) =>
        BattleChallengeManager.ChallengeCheck(battle, task.Id, task.Target, task.About);

    private static string Plan(story_master.Data stage) =>
        content.Master.story_party.GetData(stage.enemy_story_party_id)!.story_party_ai_asset_name;

    private static BattleSession Begin(
        FighterSheet[] own,
        FighterSheet[] others,
        int seed,
        string plan,
        string ownPlan = AiData.AutoMode,
        FighterSheet[]? behind = null
    ) =>
        BattleSession.Create(
            new BattleSetting
            {
                playerTeam = new()
                {
                    randomSeed = seed,
                    battleCharacters = [.. own],
                    backupCharacters = [.. behind ?? []],
                    aiDataAssetName = ownPlan,
                },
                enemyTeam = new()
                {
                    randomSeed = ~seed & int.MaxValue,
                    battleCharacters = [.. others],
                    aiDataAssetName = plan,
                },
                mode = Mode.Ranker,
                playerInitiative = true,
                winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
            },
            rules with
            {
                plans = plans,
            },
            new BattleField(sheet => bodies[sheet.character_id])
        );

    /// <summary>Nobody has to repeat stages for hours: the way itself makes a party strong enough, but for a little care at the end.</summary>
    [Fact]
    public void TheStoryRaisesWhoPlaysIt()
    {
        using var world = new PlayerWorld(master: content.Master);
        var experience = 0L;
        Assert.All(
            content.Master.story_main.data.Select(episode => content.Master.story_master.GetData(episode.story_master_normal_id)!),
            stage =>
            {
                // Some doubles and the first board come by themselves. Draws and pieces bring the rest.
                var level = CharacterParameterGenerator.GetLevel(experience, 1);
                var party = new[] { "Wren", "Tovi", "Dax" }.Sum(name =>
                    new CharacterMasterProxy(
                        Cast.Get(name).Id,
                        level,
                        1,
                        0,
                        OriginalMasterCharacter.GetSyncedBoost(Cast.Get(name).Id, 1, 0)
                    ).combat_power
                );
                Assert.True(
                    party > stage.display_difficulty_type * .6f,
                    $"{stage.story_master_id} asks for {stage.display_difficulty_type}, but a party comes with {party}"
                );
                experience += Members(stage).Sum(member => member.exp);
            }
        );
    }

    /// <summary>How much of a battle the first team wins when it is played automatically.</summary>
    private static float Fight(FighterSheet[] own, FighterSheet[] others, int seed, string plan)
    {
        var session = Begin(own, others, seed, plan, ownPlan: plan);
        session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
        while (!session.HasEnded)
            session.Step(1);
        return ShareOf(session);
    }

    /// <summary>All, nothing, or half.</summary>
    private static float ShareOf(BattleSession session)
    {
        // One that froze was given up by its watchdog, and would count as lost.
        Assert.False(session.Manager.isAborted, "A battle froze.");
        return session.Result switch
        {
            Result.Win => 1,
            Result.Lose => 0,
            _ => .5f,
        };
    }

    private static FighterSheet[] Opponents(story_master.Data stage) =>
        [.. Members(stage).Select(member => new CharacterMasterProxy(NpcTable.Story, member.story_character_id, 0).ToSheet())];

    private static IEnumerable<story_character_master.Data> Members(story_master.Data stage)
    {
        var party = content.Master.story_party.GetData(stage.enemy_story_party_id)!;
        return new[] { party.story_party_story_character1_id, party.story_party_story_character2_id, party.story_party_story_character3_id }
            .Where(id => id > 0)
            .Select(id => content.Master.story_character_master.GetData(id)!);
    }

    /// <summary>Three people whose level makes them as strong as that, or their boards, ranks and awakening where levels end.</summary>
    /// <param name="hasHero">The player's own fighter is the first of them.</param>
    private static FighterSheet[] Party(int strength, int seed, int size = 3, bool hasHero = false)
    {
        const int LevelCap = 1000;
        var random = new Random(seed);
        var people = Cast.Playable.OrderBy(member => hasHero && member.IsAvatar ? -1 : random.Next()).Take(size).ToArray();
        IEnumerable<CharacterMasterProxy> At(int step) =>
            people.Select(member => step <= LevelCap ? Plain(member.Id, step) : Grown(member.Id, (step - LevelCap) / 100));
        var (low, high) = (1, 9999);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (At(middle).Sum(member => member.combat_power) < strength)
                low = middle + 1;
            else
                high = middle;
        }
        return [.. At(low).Select(member => member.ToSheet())];

        static CharacterMasterProxy Plain(int id, int level) => new(id, level, 0, 0, [new BoostInfo(1, id, 0, 0)]);
        static CharacterMasterProxy Grown(int id, int step)
        {
            var awakening = PlentyFunction.GetCharacterPlentyMasterData(id, 0) == null ? 0 : Math.Clamp(step - 14, 0, 7);
            var boost = OriginalMasterCharacter.GetSyncedBoost(id, Math.Clamp(step, 1, 7), awakening);
            return new(id, LevelCap, Math.Min(step, 14), awakening, boost);
        }
    }
}
