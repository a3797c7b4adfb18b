using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Engine;

namespace Vortan.Battle.Tests;

/// <summary>Battles with the bodies and action documents that players see.</summary>
public class DuelTests
{
    private static readonly Dictionary<int, Lazy<BattleCharacterData>> people = Roster.All.ToDictionary(d => d.Id, d => new Lazy<BattleCharacterData>(d.ToBattle));
    internal static readonly BattleContent Content = new(FighterSequences.Tuning, PlainFighters.Content.correlations);

    internal static BattleField Field(IActorPresentation? presentation = null) => new(sheet => people[Roster.All[sheet.character_id % Roster.All.Count].Id].Value, presentation);

    [Fact]
    public void RealFightersFightToTheEndWithoutWaitingForNothing()
    {
        // Other tests log at the same time, but on threads of their own.
        var (complaints, thread) = (new List<string>(), Environment.CurrentManagedThreadId);
        void Listen(LogLevel level, string text) { if (level >= LogLevel.Warning && Environment.CurrentManagedThreadId == thread) complaints.Add(text); }
        Log.Written += Listen;
        try
        {
            for (var seed = 1; seed <= 24; seed++)
            {
                var session = BattleSession.Create(PlainFighters.Versus(PlainFighters.Team(seed), PlainFighters.Team(-seed)), Content, Field(), new PlainBot(seed), new PlainBot(~seed));
                for (var second = 0; !session.HasEnded && second < 1000; second++) session.Step(1);
                Assert.True(session is { HasEnded: true, Manager.isAborted: false }, $"battle {seed} ended in phase {session.PhaseCounter}, {session.Manager.currentFlowRole}: {string.Join("\n", complaints)}");
            }
        }
        finally { Log.Written -= Listen; }
        Assert.Empty(complaints.Distinct());
    }

    /// <summary>Who falls in his first form comes back in the next one, seen and with the share of health that his data name.</summary>
    [Theory]
    [InlineData(FormChangeCondition.Dead_BlowAwayAction)]
    [InlineData(FormChangeCondition.Dead_Story)]
    public void FallenFighterGetsUpInHisNextForm(FormChangeCondition condition)
    {
        var enemy = new Setting.TeamInfo { randomSeed = 2, battleCharacters = [PlainFighters.WithSecondForm(PlainFighters.Sheet(3), condition)] };
        var session = BattleSession.Create(PlainFighters.Versus(PlainFighters.Team(3), enemy), Content, Field(), new PlainBot(1));
        var team = session.Manager.enemyTeam;
        var (first, status) = (team.activeChara, team.status.activeCharaVarStatusRef);
        for (var second = 0; team.activeChara == first && second < 400; second++) session.Step(1);
        Assert.Equal(1, team.activeChara.charaMaster.form_id);
        while (session.Manager.currentFlowRole != FlowRole.Round && !session.HasEnded) session.Step(1 / 60f);
        Assert.True(team.activeChara is { active: true, visible: true } && !first.active && !status.isDead);
        Assert.Equal(.4f, status.healthRate, .01f);
        for (var second = 0; !session.HasEnded && second < 400; second++) session.Step(1);
        Assert.Equal(Result.Win, session.Manager.battleResult);
    }

    [Theory]
    [InlineData(1 / 60f, 1 / 60f, 0, 0)]
    [InlineData(1 / 144f, 1 / 24f, 8, 15)]
    public void TwoMachinesAgreeAboutRealFighters(float frame, float otherFrame, int longestDelay, int lossPercent)
    {
        for (var seed = 1; seed <= 8; seed++)
        {
            var twins = new Twins(PlainFighters.Team(seed), PlainFighters.Team(seed + 100), seed, [frame, otherFrame], longestDelay, lossPercent, () => Field(), Content);
            twins.Run();
            Assert.True(twins.Difference == null, $"battle {seed}: {twins.Difference}");
            Assert.True(twins.ComparedPhases > 50, $"battle {seed} compared only {twins.ComparedPhases} phases");
        }
    }
}
