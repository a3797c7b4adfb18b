/*
 * Plays battles between two generated teams while a recorder notes the inputs, then runs new
 * sessions on those inputs and checks that they come out the same. Play steps a session to its end
 * and gathers a digest of both sides after each closed phase, and Compare sets two such results
 * side by side. One test replays a whole battle; the other restarts it from snapshots taken as
 * phases began, with Reader giving back both sides' recorded decisions.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Record;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Data.Save;
using Vortan.Engine;

namespace Vortan.Battle.Tests;

/// <summary>Inputs are all that is kept of a battle; everything else must follow from them.</summary>
public sealed class RecordingTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("recording");
    private readonly World world = new();
    private readonly World.Scope scope;
    private readonly LocalSaveData.StoryBattleCash cash = new();

    public RecordingTests()
    {
        scope = world.Enter();
        world.AddService(new LocalSave(folder.FullName, world));
    }

    [Fact]
    public void ARecordedBattleRunsAgainToTheSameState()
    {
        for (var seed = 1; seed <= 15; seed++)
        {
            var (setting, recorder) = (Versus(seed), new BattleRecorder());
            var session = Create(setting, new PlainBot(seed), recorder);
            var first = Play(session, new PlainHands(seed, taps: 20));
            // The second run gets no hands and no enemy source, so its decisions have to come from
            // the recorder that the first run filled. The mode must change before the new session
            // is created from the same setting.
            setting.replayMode = ReplayMode.Play;
            Compare(seed, first, Play(Create(setting, null, recorder)));
        }
    }

    /// <summary>Interrupted after any of its rounds, a battle continues from there as if nothing had happened.</summary>
    [Fact]
    public void AnInterruptedBattleGoesOnFromItsLastRound()
    {
        var resumed = 0;
        for (var seed = 1; seed <= 10; seed++)
        {
            var recorder = new BattleRecorder(cash);
            var saved = new List<LocalSaveData.StoryBattleCash>();
            var versus = Versus(seed);
            cash.SetBattleSetting(new(), versus);
            var session = Create(versus, new PlainBot(seed), recorder);
            session.Manager.sequenceManager.onBeginPhase += _ =>
            {
                if (!cash.isRestore)
                    return;
                saved.Add((LocalSaveData.StoryBattleCash)LocalSave.Current.Read(cash).Result!);
                cash.SetResotreVersion(new BattleRecordData());
            };
            var whole = Play(session, new PlainHands(seed, taps: 20));
            foreach (var read in saved)
            {
                var (setting, data) = (read.GetMainBattleSetting()!, read.restoreData.Get<BattleRecordData>()!);
                // The length is taken before the replay, because the new recorder goes on writing
                // into this same data.
                var length = data.playerInputs.sequenceInputs.Count;
                var again = Create(setting, new Reader(recorder), new BattleRecorder(read, data));
                // Create takes a source for the enemy only, so the player's side gets its Reader
                // here, before the first step.
                again.Manager.playerTeam.inputSource = new Reader(recorder);
                Compare(seed, whole, Play(again));
                Assert.Equal(
                    (false, recorder.data.playerInputs.sequenceInputs.Count),
                    (again.Manager.isRestoring, data.playerInputs.sequenceInputs.Count)
                );
                // At least one input must have been added since the restart: if the full recording
                // holds 80, a snapshot may hold 10 to 79.
                Assert.InRange(length, 10, data.playerInputs.sequenceInputs.Count - 1);
                resumed++;
            }
        }
        // Without a lower bound the test would pass even if no snapshot were taken.
        Assert.InRange(resumed, 20, 60);
    }

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
        folder.Delete(recursive: true);
    }

    private static BattleSetting Versus(int seed)
    {
        // Seeds start at 1, so seed and -seed differ and the two teams are generated from
        // different numbers.
        var setting = PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed));
        setting.replayMode = ReplayMode.Record;
        return setting;
    }

    private static BattleSession Create(BattleSetting setting, IPhaseInputSource? enemy, BattleRecorder recorder) =>
        BattleSession.Create(
            setting,
            DuelTests.Content,
            DuelTests.Field(),
            enemyInput: enemy,
            abilities: new PlainAbilities(),
            recorder: recorder
        );

    /// <summary>To the end. The answer holds the state after each phase, and how the battle ended.</summary>
    private static (Dictionary<int, BattleDigest[]> Phases, string End) Play(BattleSession session, PlainHands? hands = null)
    {
        var phases = new Dictionary<int, BattleDigest[]>();
        session.Manager.sequenceManager.onClosedPhase += phase =>
        {
            BattleDigest[] sides = [new(session, TeamSide.Player), new(session, TeamSide.Enemy)];
            phases[phase] = sides;
        };
        while (!session.HasEnded)
        {
            hands?.Play(session.Manager.playerTeam);
            session.Step(BattleManager.TickTime);
        }
        Assert.False(session.Manager.isAborted);
        var counts = session
            .Manager.Sides()
            .ToArray()
            .OrderBy(static team => team.side)
            .SelectMany(static team => Enumerable.Range(0, (int)Counter._Num).Select(counter => team.statsMgr.GetCount((Counter)counter)));
        return (phases, $"{session.Result} after {phases.Count} phases, counted {string.Join(' ', counts)}");
    }

    private static void Compare(
        int seed,
        (Dictionary<int, BattleDigest[]> Phases, string End) first,
        (Dictionary<int, BattleDigest[]> Phases, string End) second
    )
    {
        // A phase that second lacks is skipped here, but the phase count is part of End, so 40
        // phases against 39 still fail below.
        foreach (var (phase, sides) in first.Phases)
            for (var side = 0; side < 2; side++)
                if (second.Phases.TryGetValue(phase, out var others) && sides[side].FirstDifference(others[side]) is { } difference)
                    Assert.Fail($"battle {seed}, phase {phase}, side {side}: {difference}");
        Assert.Equal((seed, first.End), (seed, second.End));
    }

    /// <summary>Decides what was decided then.</summary>
    private sealed class Reader(BattleRecorder recorder) : IPhaseInputSource
    {
        /// <summary>
        /// Both lists are fetched once, at construction, so the recorded battle must have been
        /// played to its end by then.
        /// </summary>
        private readonly PhaseInput[][] sides = [recorder.GetPhaseInputs(isPlayer: true), recorder.GetPhaseInputs(isPlayer: false)];

        public bool TryGet(TeamManager team, int phase, out PhaseInput input)
        {
            // Phases count from 1: with 80 inputs, phase 80 reads index 79 and phase 81 gets an
            // empty input. The side's number is the index, so the player must be 0 and the enemy
            // 1.
            var inputs = sides[(int)team.side];
            input = phase <= inputs.Length ? inputs[phase - 1] : PhaseInput.CreateEmpty();
            return true;
        }

        /// <summary>A little above the value, which is cut off.</summary>
        public float StopGaugeAt(TeamManager team) =>
            (recorder.GetDokabakiDeclare(team.battle.dokabakiManager.phaseCount, isPlayer: true).score + .5f) / 9999;

        public int ChooseCard(TeamManager team)
        {
            // Works back from the recorded declaration to the card: the first of the four whose
            // declaration matches in full is chosen, and First throws if none does.
            var rush = team.battle.comboModeManager;
            var declares = recorder.GetComboModeDeclares(rush.phaseCount, isPlayer: true)!;
            return Enumerable.Range(0, 4).First(index => rush.DeclaresWith(index).SequenceEqual(declares));
        }
    }
}
