using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

/// <summary>Inputs are all that is kept of a battle; everything else must follow from them.</summary>
public class RecordingTests
{
    [Fact]
    public void ARecordedBattleRunsAgainToTheSameState()
    {
        for (var seed = 1; seed <= 40; seed++)
        {
            var recorder = new Recorder();
            var states = new Dictionary<int, BattleDigest[]>();
            Play(Create(seed, ReplayMode.Record, recorder), int.MaxValue, seed, (session, phase) => states[phase] = Read(session));

            string? difference = null;
            var again = Create(seed, ReplayMode.Play, recorder, isPlayed: false);
            Play(again, int.MaxValue, null, (session, phase) =>
            {
                if (difference != null || !states.TryGetValue(phase, out var first)) return;
                var second = Read(session);
                if ((first[0].FirstDifference(second[0]) ?? first[1].FirstDifference(second[1])) is { } field) difference = $"battle {seed}, phase {phase}: {field}";
            });
            Assert.Null(difference);
            Assert.False(again.Manager.isAborted);
        }

        static BattleDigest[] Read(BattleSession session)
        {
            BattleDigest[] sides = [new(), new()];
            session.Digest(TeamSide.Player, sides[0]);
            session.Digest(TeamSide.Enemy, sides[1]);
            return sides;
        }
    }

    /// <summary>Blows are not counted one by one then, so what players see is compared.</summary>
    [Fact]
    public void AnInterruptedBattleIsTakenUpInAMoment()
    {
        for (var seed = 1; seed <= 20; seed++)
        {
            var recorder = new Recorder();
            var states = new Dictionary<int, string>();
            var length = 60 + seed * 10;
            Play(Create(seed, ReplayMode.Record, recorder), length, seed, (session, phase) => states[phase] = Read(session));

            var restored = Create(seed, ReplayMode.Restore, recorder);
            var compared = 0;
            restored.Manager.sequenceManager.onClosedPhase += phase =>
            {
                if (restored.Manager.currentFlowRole != FlowRole.Restore || !states.TryGetValue(phase, out var state)) return;
                Assert.Equal((seed, phase, state), (seed, phase, Read(restored)));
                compared++;
            };
            while (restored.Manager.currentFlowRole <= FlowRole.Restore) restored.Step(BattleManager.TickTime);
            Assert.InRange(compared, 20, length);
            Assert.InRange(restored.Ticks, 20, length * 4);
            while (!restored.HasEnded) restored.Step(1);
            Assert.False(restored.Manager.isAborted);
        }

        static string Read(BattleSession session) => string.Join("; ", new[] { session.Manager.playerTeam, session.Manager.enemyTeam }.Select(team =>
            $"{team.activeCharaIndex} on the field, health {string.Join(", ", team.status.varCharaStatus.Select(c => c.health))}, energy {team.status.varTeamStatus.energy}, hand {string.Join(", ", team.status.varTeamStatus.artsCardHandIndexes)}, {team.battleRandomObj.draws} draws"));
    }

    private static BattleSession Create(int seed, ReplayMode mode, Recorder recorder, bool isPlayed = true)
    {
        var setting = PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed));
        setting.replayMode = mode;
        return BattleSession.Create(setting, DuelTests.Content, DuelTests.Field(), enemyInput: isPlayed ? new PlainBot(seed) : null, recorder: recorder);
    }

    private static void Play(BattleSession session, int phases, int? hands, Action<BattleSession, int> onPhase)
    {
        var player = hands is { } seed ? new PlainHands(seed, taps: 20) : null;
        session.Manager.sequenceManager.onClosedPhase += phase => onPhase(session, phase);
        while (!session.HasEnded && session.PhaseCounter < phases)
        {
            player?.Play(session.Manager.playerTeam);
            session.Step(BattleManager.TickTime);
        }
    }

    private sealed class Recorder : IBattleRecorder
    {
        private readonly List<PhaseInput>[] inputs = [[], []];

        public PhaseInput[] GetPhaseInputs(bool isPlayer) => [.. inputs[isPlayer ? 0 : 1]];

        public void AddInput(in PhaseInput input, int phase, bool isPlayer)
        {
            var list = inputs[isPlayer ? 0 : 1];
            if (list.Count < phase) list.Add(input);
        }
    }
}
