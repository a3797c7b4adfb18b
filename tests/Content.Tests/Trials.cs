/*
 * Builds battles from a seed and hands each back as a function that runs it and tells what went
 * wrong, or null if nothing did. Duel, Scuffle, Rescue and Tandem run Twins, two machines playing
 * one battle, and Compare judges how they end. Resumed instead plays a stage whole while recording
 * it, plays it again from a shortened record, and compares digests phase by phase. Bots at the end
 * of the class supply the inputs, and their choices follow from the seed as well.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Record;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.World;
using Vortan.Data.Characters;

namespace Vortan.Tests;

/// <summary>Battles that must come to the same on two machines, or when they are taken up again. Each one tells what has gone wrong.</summary>
internal static class Trials
{
    private const int Strength = 400_000;

    /// <summary>Two people against each other. Where one plays for ranks or a cup, a plan stands by in case the line breaks.</summary>
    /// <param name="bots">Who plays; without them, people who play by plans.</param>
    public static Func<string?> Duel(int seed, string plan, IPhaseInputSource[]? bots = null)
    {
        // The two teams of a seed get different numbers: seed 3 gives random seeds 21 and 22, and
        // parties from 6 and 7.
        TeamInfo Team(int of) =>
            new()
            {
                randomSeed = seed * 7 + of,
                battleCharacters = [.. Ring.Party(Strength, seed * 2 + of)],
                aiDataAssetName = plan,
            };
        var (first, second) = (Team(0), Team(1));
        return () => Compare(Players(first, second, seed, bots), seed, false);
    }

    /// <summary>Two who press anything at any moment. They come into states that no plan leads to.</summary>
    public static Func<string?> Scuffle(int seed) => Duel(seed, plan: "", [new PlainBot(seed), new PlainBot(~seed)]);

    /// <summary>Two with Wherry in their teams, who call for help in each blow.</summary>
    /// <returns>What has gone wrong, and whether she has carried a teammate off.</returns>
    public static Func<(string? Problem, bool HasCarried)> Rescue(int seed, bool isSideBySide)
    {
        var wherry = new CharacterMasterProxy(Cast.Get("Wherry").Id, 400, 0, 0).ToSheet();
        // Side by side, Wherry is alone in her team. Otherwise the first other character of a
        // party stands before her. Either way she is last, which the result below relies on.
        TeamInfo Team(int of) =>
            new()
            {
                randomSeed = seed * 7 + of,
                battleCharacters = isSideBySide
                    ? [wherry]
                    : [Ring.Party(Strength, seed * 2 + of).First(sheet => sheet.character_id != wherry.character_id), wherry],
            };
        var (first, second) = (Team(0), Team(1));
        var giant = isSideBySide ? Ring.Tandem(Ring.Content.Master.coop_level.data[0], seed).enemyTeam : null;
        // The complement of a number is never the number itself, so the two bots get different
        // seeds: 5 and -6.
        IPhaseInputSource[] bots = [new Saviour(seed), new Saviour(~seed)];
        return () =>
        {
            var twins = new Twins(first, second, seed, Frames(seed), 20, 15, Ring.Field, Ring.Rules, bots: bots, giant: giant);
            // Compare runs the machines, so it must come before the look at their state.
            var problem = Compare(twins, seed, isSideBySide);
            // The last character is Wherry. If canExtraCover is false for her on either machine,
            // she counts as having carried someone.
            return (
                problem,
                Array.Exists(twins.Machines, static machine => !machine.Manager.playerTeam.status.varCharaStatus[^1].canExtraCover)
            );
        };
    }

    public static Twins Players(TeamInfo first, TeamInfo second, int seed, IPhaseInputSource[]? bots = null) =>
        new(first, second, seed, Frames(seed), 20, 15, Ring.Field, Ring.Rules, bots: bots ?? Bots(seed));

    /// <summary>Two people side by side against one of the giants.</summary>
    public static Func<string?> Tandem(int seed, IPhaseInputSource[]? bots = null)
    {
        var levels = Ring.Content.Master.coop_level.data;
        // Seeds go round the levels: with 10 levels, seed 13 takes level 3. A negative seed would
        // give a negative index and throw.
        var setting = Ring.Tandem(levels[seed % levels.Count], seed);
        var (first, second, giant) = (setting.playerTeam, setting.playerSubTeam!, setting.enemyTeam);
        return () =>
            Compare(
                new Twins(first, second, seed, Frames(seed), 20, 15, Ring.Field, Ring.Rules, bots: bots ?? Bots(seed), giant: giant),
                seed,
                true
            );
    }

    /// <summary>A fight of the story that is cut off after any of its phases, and goes on from there.</summary>
    public static Func<string?> Resumed(int seed)
    {
        var stages = Ring.Stages.ToArray();
        // The factor spreads neighbouring seeds over the stages: with 7 stages, seed 3 takes 93 %
        // 7 = 2. Seeds must not be negative.
        var stage = stages[seed * 31 % stages.Length];
        // Two settings from the same stage and seed, as one battle records and the other restores.
        var (first, second) = (Ring.Story(stage, seed), Ring.Story(stage, seed));
        return () =>
        {
            var recorder = new BattleRecorder();
            first.replayMode = ReplayMode.Record;
            // The whole battle must be played first: its record is what gets cut, and its digests
            // are the measure.
            var (whole, problem) = Play(first, recorder);
            if (problem != null)
                return $"{seed}: {problem}";
            // The upper bound is exclusive, so of 8 phases 1 to 7 are kept and at least the last
            // is cut. A battle of a single phase gives 1 and keeps it.
            var cut = new Random(seed).Next(1, whole.Count);
            second.replayMode = ReplayMode.Restore;
            var (again, later) = Play(second, new BattleRecorder(data: CutOff(recorder.data, cut)));
            if (later != null)
                return $"{seed}, cut off after {cut} of {whole.Count} phases: {later}";
            // Phases count from 1. Only those up to the cut are compared, since later ones no
            // longer follow the record; a phase that the second battle did not report is passed
            // over. After the cut, the battle need only reach a result.
            for (var phase = 1; phase <= cut; phase++)
            for (var side = 0; side < 2; side++)
                if (again.TryGetValue(phase, out var sides) && whole[phase][side].FirstDifference(sides[side]) is { } difference)
                    return $"{seed}, cut off after {cut} phases, differs in phase {phase}, side {side}: {difference}";
            return null;
        };
    }

    /// <summary>
    /// Plays a battle to its end and keeps a digest of both sides for each closed phase.
    /// </summary>
    private static (Dictionary<int, BattleDigest[]> Phases, string? Problem) Play(BattleSetting setting, BattleRecorder recorder)
    {
        var session = BattleSession.Create(setting, Ring.Rules, Ring.Field(), recorder: recorder);
        // The team's own controller plays for the player, so the battle goes on without a person.
        session.Manager.playerTeam.inputSource = session.Manager.playerTeam.aiController;
        var phases = new Dictionary<int, BattleDigest[]>();
        // Must be attached before the first step, or the early phases would be missing.
        session.Manager.sequenceManager.onClosedPhase += phase =>
        {
            BattleDigest[] sides = [new(session, TeamSide.Player), new(session, TeamSide.Enemy)];
            phases[phase] = sides;
        };
        // A bound of 1000 steps, so a battle that never ends comes back as one without a result
        // instead of hanging the test.
        const int Longest = 1000;
        for (var second = 0; second < Longest && !session.HasEnded; second++)
            session.Step(1);
        return (phases, session.Manager.isAborted || session.Result == Result.Undecided ? "has no result" : null);
    }

    /// <summary>
    /// Keeps the first inputs of both sides, one for each phase kept. The declarations for combo
    /// and dokabaki are passed on whole.
    /// </summary>
    private static BattleRecordData CutOff(BattleRecordData whole, int phases)
    {
        BattleRecordData.Inputs Until(BattleRecordData.Inputs inputs) =>
            new()
            {
                sequenceInputs = [.. inputs.sequenceInputs.Take(phases)],
                comboDeclares = inputs.comboDeclares,
                dokabakiDeclares = inputs.dokabakiDeclares,
            };
        return new() { playerInputs = Until(whole.playerInputs), enemyInputs = Until(whole.enemyInputs) };
    }

    /// <summary>
    /// Runs the machines and reports the first thing wrong: a difference between them, then a
    /// missing end or an abort, then results that do not fit.
    /// </summary>
    private static string? Compare(Twins twins, int seed, bool isSideBySide)
    {
        twins.Run();
        if (twins.Difference != null)
            return $"{seed}: {twins.Difference}";
        if (!Array.TrueForAll(twins.Machines, static machine => machine is { HasEnded: true, Manager.isAborted: false }))
            return $"{seed}: has no result";
        var (own, other) = (twins.Machines[0].Result, twins.Machines[1].Result);
        // Side by side both must end alike. Against each other, a win on one machine must be a
        // loss on the other, so two wins are reported; any other result must be the same on both.
        var expected =
            isSideBySide ? own
            : own == Result.Win ? Result.Lose
            : own == Result.Lose ? Result.Win
            : own;
        return other == expected ? null : $"{seed}: ends as {own} and {other}";
    }

    /// <summary>Seconds between two frames of each machine; 0 for an uneven rate.</summary>
    private static float[] Frames(int seed) => [1 / 60f, seed % 2 == 0 ? 1 / 30f : 0];

    private static IPhaseInputSource[] Bots(int seed) => [new Planner(seed), new Planner(~seed)];

    /// <summary>Calls a teammate into each blow, and otherwise presses anything.</summary>
    private sealed class Saviour(int seed) : IPhaseInputSource
    {
        private readonly PlainBot rest = new(seed);

        public bool TryGet(TeamManager team, int phase, out PhaseInput input)
        {
            // The random input comes first, as the lines below overwrite parts of it. Its answer
            // is ignored, because this bot gives an input in every phase.
            rest.TryGet(team, phase, out input);
            // The other of two characters: 0 gives 1, and 1 gives 0.
            var other = 1 - team.activeCharaIndex;
            // In this mode the cover is set in each phase, on or off, whatever the random input
            // held. Otherwise a change is asked for only under damage, and only if the other still
            // lives.
            if (team.battle.IsDopMode)
                input.dopCover = team.OpponentTeam.status.currentConditionFlag.Has(Condition.JustBeforeAttack);
            else if (team.status.currentConditionFlag.Has(Condition.Damage) && !team.status.varCharaStatus[other].isDead)
                input.changeIndex = other;
            return true;
        }
    }

    /// <summary>Plays like a person who plays by one of the plans.</summary>
    private sealed class Planner(int seed) : IPhaseInputSource
    {
        /// <summary>
        /// Made when a team first asks, since the controller needs one, and then kept. It stays
        /// bound to that team.
        /// </summary>
        private AIControllerBase? mind;

        public bool TryGet(TeamManager team, int phase, out PhaseInput input) => MindOf(team).TryGet(team, phase, out input);

        public int ChooseCard(TeamManager team) => MindOf(team).ChooseCard(team);

        private AIControllerBase MindOf(TeamManager team)
        {
            var plans = Ring.Rules.plans.plans.Values.ToArray();
            // The seed picks the plan, so the same seed plays by the same one as long as the plans
            // and their order stay the same.
            return mind ??= new AIControllerBase(team, plans[new Random(seed).Next(plans.Length)]);
        }
    }
}
