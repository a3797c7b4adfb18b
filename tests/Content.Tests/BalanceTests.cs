using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Content.Battle;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using Vortan.Tests.Player;

namespace Vortan.Tests;

/// <summary>When one of these fails, change the numbers of stages and plans.</summary>
public sealed class BalanceTests
{
    /// <summary>
    /// How many of a hundred fights of the story a player wins at the recommended strength: in the first chapter, in later ones, and on Hard.
    /// </summary>
    [Theory]
    [InlineData(Skill.Random, 60, 25, 5)]
    [InlineData(Skill.Attack, 75, 40, 15)]
    [InlineData(Skill.Auto, 85, 60, 30)]
    [InlineData(Skill.Read, 98, 90, 70)]
    public void StagesAreAsHardAsTheySay(Skill skill, int firstChapter, int later, int hard)
    {
        // With fewer fights luck alone could exceed it.
        const int Fights = 360,
            Tolerance = 15;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        int[] won =
        [
            Share(OfStory(0, static chapter => chapter == 1)),
            Share(OfStory(0, static chapter => chapter > 1)),
            Share(OfStory(1, static _ => true)),
        ];
        Assert.True(
            won.Zip([firstChapter, later, hard]).All(static share => Math.Abs(share.First - share.Second) <= Tolerance),
            $"{skill} wins {string.Join(", ", won)} %"
        );

        int Share(story_master.Data[] stages) =>
            (int)
                Enumerable
                    .Range(0, Fights)
                    .Select(seed => Ring.Story(stages[seed % stages.Length], seed))
                    .ToArray()
                    .AsParallel()
                    .Average(setting => 100 * ShareOf(setting, skill));
    }

    /// <summary>
    /// How many of a hundred stages a new player wins at the first or second try, at least: in the first chapter, and in each later one.
    /// </summary>
    [Theory]
    [InlineData(Skill.Random, 50, 25)]
    [InlineData(Skill.Read, 95, 85)]
    public void ANewPlayerGetsOn(Skill skill, int firstChapter, int later)
    {
        // With fewer players luck alone could fail it.
        const int Players = 60;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var tries =
            from stage in Ring.Normal
            from player in Enumerable.Range(1, Players)
            select (
                Chapter: stage.story_master_id / 100 % 100,
                First: Ring.OfNewPlayer(stage, player),
                Second: Ring.OfNewPlayer(stage, player + Players)
            );
        var won = tries
            .ToArray()
            .AsParallel()
            .Select(pair => (pair.Chapter, IsWon: IsWon(pair.First) || IsWon(pair.Second)))
            .ToLookup(static pair => pair.Chapter, static pair => pair.IsWon ? 100 : 0);
        Assert.All(
            won,
            chapter =>
                Assert.True(
                    chapter.Average() >= (chapter.Key == 1 ? firstChapter : later),
                    $"{skill} wins {chapter.Average():0} % of chapter {chapter.Key}"
                )
        );

        bool IsWon(BattleSetting setting) => Fight(setting, skill).Result == Result.Win;
    }

    /// <summary>"Your opponents are stronger. Fight anyway?" is only for players who don't let their fighters grow.</summary>
    [Fact]
    public void ANewPlayerIsStrongEnough()
    {
        // Each pair who can join the hero.
        const int Players = 63;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var weak =
            from stage in Ring.Normal
            let party = Enumerable
                .Range(1, Players)
                .Min(player => Ring.PartyOfNewPlayer(stage, player).Sum(static fighter => fighter.combat_power))
            where party < stage.display_difficulty_type
            select $"{stage.story_master_id} recommends {stage.display_difficulty_type}, but a party has {party}";
        Assert.Empty(weak);
    }

    /// <param name="difficulty">0 for the usual way, 1 for Hard.</param>
    private static story_master.Data[] OfStory(int difficulty, Func<int, bool> chapter) =>
        [
            .. Ring.Stages.Where(stage =>
                stage.story_master_id / 10_000 == 1000 * (difficulty + 1) + 1 && chapter(stage.story_master_id / 100 % 100)
            ),
        ];

    /// <summary>Two players, each with one fighter as strong as the stage says, beat most giants by AUTO.</summary>
    [Fact]
    public void TwoCanBeatWhoIsWorthBoth()
    {
        const int Each = 30;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var battles = (
            from level in Ring.Content.Master.coop_level.data
            from seed in Enumerable.Range(level.id, Each)
            select Ring.Tandem(level, seed)
        ).ToArray();
        Assert.InRange(battles.AsParallel().Average(static setting => ShareOf(setting, Skill.Auto)), .5f, .95f);
    }

    [Fact]
    public void APartnerOfTheStageHelpsEnough()
    {
        const int Each = 12;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var battles = (
            from stage in Ring.Stages.Where(static stage =>
                StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.DopAI
            )
            from seed in Enumerable.Range(1, Each)
            select Ring.BesidePartner(stage, seed)
        ).ToArray();
        Assert.InRange(battles.Average(static setting => ShareOf(setting, Skill.Auto)), .5f, .95f);
    }

    /// <summary>Opponents don't repeat one small blow. Cards fail while a fighter is being struck, so a plan that only asks for them taps.</summary>
    [Fact]
    public void OpponentsPlayAboutAsManyCardsAsTheyTap()
    {
        const int Fights = 60;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stages = Ring.Stages.ToArray();
        var opponents = Enumerable
            .Range(0, Fights)
            .Select(seed => Ring.Story(stages[seed * 7 % stages.Length], seed))
            .ToArray()
            .AsParallel()
            .Select(static setting => Fight(setting, Skill.Auto).Manager.enemyTeam.statsMgr)
            .ToArray();
        var cards = Sum(Counter.StrikeArtsStart, Counter.ShotArtsStart, Counter.SpecialArtsStart, Counter.ExtraArtsStart);
        var taps = Sum(Counter.NormalAttackStart);
        Assert.True(cards > taps * .8f, $"{cards} cards, {taps} taps");

        int Sum(params Counter[] counters) => opponents.Sum(stats => counters.Sum(counter => stats.GetCount(counter)));
    }

    /// <summary>After a strike, stand-ins for players step while the opponent can't act yet.</summary>
    [Fact]
    public void RivalsStepAfterAStrike()
    {
        const int Fights = 30;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stages = Ring.Stages.ToArray();
        var steps = Enumerable
            .Range(0, Fights)
            .Select(seed =>
            {
                var setting = Ring.Story(stages[seed * 7 % stages.Length], seed);
                setting.enemyTeam.aiDataAssetName = Plans.OfRival(seed % 3 / 3f);
                return setting;
            })
            .ToArray()
            .AsParallel()
            .Sum(static setting => Fight(setting, Skill.Auto).Manager.enemyTeam.statsMgr.GetCount(Counter.FrontStep));
        Assert.True(steps > 0);
    }

    /// <summary>A fighter with the weaker wind makes room for a teammate, except among the easiest residents.</summary>
    [Theory, InlineData(0, false), InlineData(.5f, true)]
    public void RivalsLookAtWinds(float rank, bool change)
    {
        const int Fights = 30;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stage = Ring.Stages.First();
        var changes = Enumerable
            .Range(0, Fights)
            .Select(seed =>
            {
                var setting = Ring.Story(stage, seed);
                setting.enemyTeam.aiDataAssetName = Plans.OfRival(rank);
                setting.enemyTeam.battleCharacters.Clear();
                setting.enemyTeam.battleCharacters.AddRange(Ring.Party(stage.display_difficulty_type, ~seed));
                return setting;
            })
            .ToArray()
            .AsParallel()
            .Sum(static setting => Fight(setting, Skill.Auto).Manager.enemyTeam.statsMgr.GetCount(Counter.CharaChange));
        Assert.Equal(change, changes > 0);
    }

    /// <summary>Great arts begin slowly: begun while a blow is on its way, they are lost. Some must still hit a player who never pauses.</summary>
    [Fact]
    public void OpponentsBeginNoGreatArtIntoABlow()
    {
        const int Fights = 60;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stages = Ring.Stages.ToArray();
        var arts = Enumerable
            .Range(0, Fights)
            .Select(seed => Ring.Story(stages[seed * 7 % stages.Length], seed))
            .ToArray()
            .AsParallel()
            .Select(static setting =>
            {
                var session = BattleSession.Create(setting, Ring.Rules, Ring.Field());
                var (player, opponent) = (session.Manager.playerTeam, session.Manager.enemyTeam);
                var (begun, intoBlows) = (0, 0);
                while (!session.HasEnded)
                {
                    // In half of the fights, the blows are Finishers.
                    if (setting.playerTeam.randomSeed % 2 == 0)
                        player.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    player.OnStartRisingRush();
                    player.RequestActionTrigger(Trigger.Type.Attack);
                    session.Step(BattleManager.TickTime);
                    var count = Count(opponent, Counter.SpecialArtsStart, Counter.UltimateArtsStart);
                    // Blows that begin in the same phase can't be foreseen.
                    var isBlowOnItsWay =
                        player.control.candidateType == CandidateType.Idle
                        && player.status.currentConditionFlag.HasAny(
                            Condition.AttackWarning,
                            Condition.JustBeforeAttack,
                            Condition.AttackHit
                        );
                    intoBlows += count > begun && isBlowOnItsWay ? 1 : 0;
                    begun = count;
                }
                return (IntoBlows: intoBlows, Hits: Count(opponent, Counter.SpecialArtsAttack, Counter.UltimateArtsAttack));
            })
            .ToArray();
        Assert.Equal(0, arts.Sum(static fight => fight.IntoBlows));
        Assert.True(arts.Sum(static fight => fight.Hits) > Fights / 6);

        static int Count(TeamManager team, params ReadOnlySpan<Counter> counters)
        {
            var sum = 0;
            foreach (var counter in counters)
                sum += team.statsMgr.GetCount(counter);
            return sum;
        }
    }

    /// <summary>Against a player who never pauses, great arts are seldom safe. Opponents must not let their turns pass for that.</summary>
    [Fact]
    public void OpponentsDoNotStandAbout()
    {
        // With fewer fights luck alone could exceed it.
        const int Fights = 180,
            LongPause = 10;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stages = Ring.Stages.ToArray();
        var pauses = Enumerable
            .Range(0, Fights)
            .Select(seed =>
            {
                var setting = Ring.Story(stages[seed * 7 % stages.Length], seed);
                setting.enemyTeam.aiDataAssetName = "Duellist1";
                return setting;
            })
            .ToArray()
            .AsParallel()
            .Sum(static setting =>
            {
                var (phase, pause, longPauses) = (0, 0, 0);
                Fight(
                    setting,
                    Skill.Attack,
                    battle =>
                    {
                        if (battle.sequenceManager.phaseCounter == phase)
                            return;
                        phase = battle.sequenceManager.phaseCounter;
                        pause = battle.enemyTeam.status.currentConditionFlag.Has(Condition.General) ? pause + 1 : 0;
                        longPauses += pause == LongPause + 1 ? 1 : 0;
                    }
                );
                return longPauses;
            });
        Assert.True(pauses < Fights / 6, $"{pauses} pauses are longer than {LongPause} phases.");
    }

    /// <summary>Ione lives on shots, also when the computer plays her.</summary>
    [Fact]
    public void AnOpponentWhoAbsorbsShotsDoesSo()
    {
        const int Fights = 60;
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var stage = Ring.Normal.First(static stage =>
            Ring.Story(stage, 0).enemyTeam.battleCharacters[0].character_id == Cast.Get("Ione").Id
        );
        var absorbed = Enumerable
            .Range(0, Fights)
            .Select(seed => Ring.Story(stage, seed))
            .ToArray()
            .AsParallel()
            .Count(static setting =>
            {
                var hasAbsorbed = false;
                Fight(setting, Skill.Auto, battle => hasAbsorbed |= battle.enemyTeam.status.currentConditionFlag.Has(Condition.Drain));
                return hasAbsorbed;
            });
        Assert.True(absorbed > Fights / 20, $"Ione absorbs shots in {absorbed} of {Fights} fights.");
    }

    /// <summary>A higher difficulty raises everything: each opponent lasts longer, hits harder and is hurt less.</summary>
    [Fact]
    public void AHarderWayIsHarderInEverything()
    {
        const int difficulties = 4,
            between = 10_000_000;
        var stages = Ring.Stages.ToDictionary(static stage => stage.story_master_id);
        var ways =
            from easier in stages.Values
            let harder = stages.GetValueOrDefault(easier.story_master_id + between)
            where harder != null && easier.difficulty_type < difficulties - 1 && harder.difficulty_type == easier.difficulty_type + 1
            select (easier, harder);
        Assert.NotEmpty(ways);
        var wrong =
            from way in ways
            let isWeaker = way.harder.display_difficulty_type <= way.easier.display_difficulty_type
                || LeaderFirst(way.easier).Zip(LeaderFirst(way.harder)).Any(static pair => !IsMore(pair.Second, pair.First))
            where isWeaker
            select way.harder.story_master_id;
        Assert.Equal("", string.Join(", ", wrong));

        // Only bosses stand last, and not every difficulty makes the leader one.
        static IEnumerable<story_character_master.Data> LeaderFirst(story_master.Data stage) =>
            Ring.MembersOf(stage).OrderBy(static member => member.story_character_id);
        static bool IsMore(story_character_master.Data harder, story_character_master.Data easier) =>
            harder.health > easier.health
            && harder.strike_atk > easier.strike_atk
            && harder.shot_atk > easier.shot_atk
            && harder.strike_def > easier.strike_def
            && harder.shot_def > easier.shot_def;
    }

    /// <summary>No stage has to be repeated for hours: the way itself makes a party strong enough, with a little more needed at the end.</summary>
    [Fact]
    public void TheStoryRaisesWhoPlaysIt()
    {
        using var world = new PlayerWorld(master: Ring.Content.Master);
        var experience = 0L;
        Assert.All(
            Ring.Content.Master.story_main.data.Select(episode =>
                Ring.Content.Master.story_master.GetData(episode.story_master_normal_id)!
            ),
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
                experience += Ring.MembersOf(stage).Sum(member => member.exp);
            }
        );
    }

    /// <param name="watch">Sees the battle after each tick.</param>
    internal static BattleSession Fight(BattleSetting setting, Skill skill, Action<BattleManager>? watch = null)
    {
        var session = BattleSession.Create(setting, Ring.Rules, Ring.Field());
        var hand = new Hand(session.Manager.playerTeam, setting.playerTeam.randomSeed, skill);
        while (!session.HasEnded)
        {
            hand.Step();
            session.Step(BattleManager.TickTime);
            watch?.Invoke(session.Manager);
        }
        // One that froze was given up by its watchdog.
        Assert.False(session.Manager.isAborted, "A battle froze.");
        return session;
    }

    /// <summary>All, nothing, or half.</summary>
    private static float ShareOf(BattleSetting setting, Skill skill) =>
        Fight(setting, skill).Result switch
        {
            Result.Win => 1,
            Result.Lose => 0,
            _ => .5f,
        };
}
