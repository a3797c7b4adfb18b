/*
 * Plays short battles in steps of a sixtieth of a second and checks where bodies stand, which of
 * them are seen and what a presentation is told. Begin builds a session and steps it until the
 * first round, so the movement tests start with both active fighters in place. From there a test
 * gives an order through a team or a character, steps on, and only then reads positions or
 * recorded words. Ears and Watcher stand in for the visible side: one writes down movement, the
 * other holds back the intro.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Flow;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

/// <summary>How bodies move, whatever is seen of it.</summary>
public class ActorTests
{
    /// <summary>
    /// Turns each report into words that can be compared as a list: (true, false) becomes "walks",
    /// (false, true) becomes "stops aloud".
    /// </summary>
    private sealed class Ears : IActorPresentation
    {
        public readonly List<string> Heard = [];

        public void OnMove(CharacterBase chara, bool isMoving, bool isStopHeard) =>
            Heard.Add($"{(isMoving ? "walks" : "stops")}{(isStopHeard ? " aloud" : "")}");
    }

    private static (BattleSession Session, CharacterBase Own, CharacterBase Other) Begin(IActorPresentation? presentation = null)
    {
        var session = BattleSession.Create(
            PlainFighters.Versus(PlainFighters.Team(3), PlainFighters.Team(4)),
            DuelTests.Content,
            DuelTests.Field(presentation)
        );
        while (session.Manager.currentFlowRole != FlowRole.Round)
            session.Step(1 / 60f);
        return (session, (CharacterBase)session.Manager.playerTeam.activeChara, (CharacterBase)session.Manager.enemyTeam.activeChara);
    }

    [Fact]
    public void WalkIsHeardUntilItEndsOrAnActionCutsItShort()
    {
        var ears = new Ears();
        var (session, own, _) = Begin(ears);
        // The way is given once and then five ticks pass, so that the change is reported before
        // the next order comes.
        void Walk(Vector2 way)
        {
            session.Manager.playerTeam.MoveChara(way);
            for (var i = 0; i < 5; i++)
                session.Step(1 / 60f);
        }
        Walk(Vector2.UnitX);
        Walk(default);
        Walk(-Vector2.UnitX);
        // The forced action ends the walk, which gives "stops" without "aloud". The Walk(default)
        // after it must add nothing, hence four entries for five orders.
        own.PlayAction("BackStep", "", isForce: true);
        Walk(default);
        Assert.Equal(["walks", "stops aloud", "walks", "stops"], ears.Heard);
    }

    /// <summary>The player's own way is the player's alone: the distance of the rules is kept by the opponent.</summary>
    [Fact]
    public void TheOpponentKeepsTheDistance()
    {
        var (session, own, other) = Begin();
        // Vector3 is a value type, so from keeps the starting place while own.position goes on
        // changing.
        var (team, from) = (session.Manager.playerTeam, own.position);
        float Apart() => Vector3.Distance(own.position, other.position);
        foreach (var state in new[] { Distance.State.Far, Distance.State.Close })
        {
            team.distanceState = state;
            for (var i = 0; i < 120; i++)
                session.Step(1 / 60f);
            Assert.Equal(session.Manager.param.GetDistance(state), Apart(), .1f);
        }
        // Two changes of distance have passed without moving the player's fighter, so the opponent
        // did all the walking.
        Assert.Equal(from, own.position);

        team.MoveChara(Vector2.UnitX);
        for (var i = 0; i < 30; i++)
            session.Step(1 / 60f);
        Assert.True(Vector3.Distance(from, own.position) > 2);
    }

    /// <summary>A dodged attack goes where the target stood: to the right of a target that has stepped to the left.</summary>
    [Theory]
    [InlineData(NearMissMode.None, 0)]
    [InlineData(NearMissMode.Back, 0)]
    [InlineData(NearMissMode.Left, 1)]
    [InlineData(NearMissMode.Right, -1)]
    public void AMissedAttackAimsBesideTheTarget(NearMissMode mode, int toTheLeft)
    {
        var session = Begin().Session;
        var own = (CharacterBase)session.Manager.playerTeam.activeChara;
        var target = (CharacterBase)session.Manager.enemyTeam.activeChara;
        own.nearMissMode = mode;
        own.targetComp.SetEnableUpdate(true);
        own.targetComp.Step();
        // Turning the offset back by the target's rotation gives it in the target's own axes. X is
        // then sideways wherever the target faces: one target.size for Left, minus one for Right.
        var aside = Vector3.Transform(own.targetComp.position - target.position, Quaternion.Inverse(target.rotation));
        Assert.Equal(toTheLeft * target.size, aside.X, .01f);
    }

    /// <summary>A whole row of blows gives a reward.</summary>
    [Fact]
    public void TheLastBlowOfARowHitsClearly()
    {
        var session = Begin().Session;
        var (team, losses) = (session.Manager.playerTeam, new List<float>());
        team.distanceState = Distance.State.Close;
        team.OpponentTeam.status.onChangeStatus += change =>
        {
            if (change.type == SChangeStatusEvent.Type.Health)
                losses.Add(change.before - change.after);
        };
        // Ends at the third loss or after 300 ticks, about five seconds. With fewer than three
        // losses, reading losses[2] throws and so fails the test.
        for (var i = 0; i < 300 && losses.Count < 3; i++)
        {
            if (i % 10 == 0)
                team.RequestActionTrigger(Trigger.Type.Attack);
            session.Step(1 / 60f);
        }
        Assert.InRange(losses[2], 2 * losses[0], 5 * losses[0]);
    }

    /// <summary>
    /// Reports every flow but IntroAction as finished at once. The intro is held until HasTouched
    /// is set, which gives the test time to look at the scene.
    /// </summary>
    private sealed class Watcher : IBattlePresentation
    {
        public bool HasTouched;

        public bool IsFlowFinished(BattleFlow flow) => flow != BattleFlow.IntroAction || HasTouched;
    }

    /// <summary>The last opponent enters as the boss, two others behind. They leave before the fight.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 3)]
    [InlineData(5, 3)]
    public void ABossEntersWithTwoOthers(int size, int seen)
    {
        var (setting, eyes) = (PlainFighters.Versus(PlainFighters.Team(3), PlainFighters.Team(4, size)), new Watcher());
        setting.SetBossIntro(1, "", "");
        var session = BattleSession.Create(setting, DuelTests.Content, DuelTests.Field(), presentation: eyes);
        var team = session.Manager.enemyTeam;
        CharacterBase[] Seen() => [.. team.charaList.Cast<CharacterBase>().Where(static chara => chara is { active: true, visible: true })];
        for (var i = 0; i < 90; i++)
            session.Step(1 / 60f);
        var boss = (CharacterBase)team.GetCharacter(team.charaCount - 1)!;
        Assert.Equal("BossIntroAction", boss.GetActionName());
        Assert.Equal(seen, Seen().Length);
        Assert.Contains((CharacterBase)team.activeChara, Seen());
        // The boss is at distance 0 from itself. The others are at the root of 1 + 2.25, about
        // 1.8, as with an offset of 1 along one axis and 1.5 along the other.
        Assert.All(
            Seen(),
            chara => Assert.Equal(chara == boss ? 0 : MathF.Sqrt(1 + 1.5f * 1.5f), Vector3.Distance(boss.position, chara.position), .01f)
        );

        var place = boss.position;
        eyes.HasTouched = true;
        // Compares with the count after the previous tick, so fighters may only disappear, and at
        // least one stays in sight throughout.
        for (var before = seen; session.Manager.currentFlowRole < FlowRole.Fight; before = Seen().Length)
        {
            session.Step(1 / 60f);
            Assert.InRange(Seen().Length, 1, before);
        }
        Assert.Equal([(CharacterBase)team.activeChara], Seen());
        Assert.Equal(0, Vector3.Distance(place, Seen()[0].position), .01f);
    }
}
