using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tour;

/// <summary>Bodies in a battle: how they walk, and what blows do to them and to what they wear.</summary>
public static class ActorStops
{
    private static readonly (string Name, Vector2 Way)[] ways = [("forward", new(0, 1)), ("back", new(0, -1)), ("left", new(-1, 0)), ("right", new(1, 0))];

    public static IEnumerable<Stop> All =>
    [
        new("actor-stands", v => Begin(v, [9000, 3, 2], [5, 11, 8])),
        new("actor-fights", v => (Ring.Battle.playerTeam.inputSource, Ring.Battle.enemyTeam.inputSource) = (new Vortan.Battle.Opponents.SimpleOpponent(3, 1), new Vortan.Battle.Opponents.SimpleOpponent(4, 1))),
        .. ways.Select(static walk => new Stop($"actor-walks-{walk.Name}", v => { v.Frames(40); Ring.Battle.playerTeam.MoveChara(walk.Way); v.Frames(10); })),
    ];

    private static BattleRing Ring => ((BattleScene)SceneRoot.Instance.activeScene!).Ring!;

    /// <summary>Into the first round, against somebody who only stands there.</summary>
    private static void Begin(Visitor v, int[] own, int[] others)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        var request = BattleStart.Run(BattleStart.Between(own, others, seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
        v.Until(() => request.IsDone, "the way to the battle", 60);
        v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
        v.Tap(.5f, .5f);
        v.Frames(4);
        v.Tap(.5f, .5f);
        v.Until(() => Ring.Battle.currentFlowRole == FlowRole.Round, "the first round");
        Ring.Battle.enemyTeam.inputSource = null;
        v.Frames(30);
    }
}
