/*
 * Puts fighters into a real battle and stops at moments that show how bodies, clothes and hair
 * move. Most stops call Begin for a fresh battle, some add a close camera by Look, then force an
 * action and let a set number of frames pass, so that the picture falls at the same point of the
 * movement each time. Stops without Begin go on in the battle of the stop before, so the order of
 * the list matters. Ring and Enemy are read from the active scene at each use and hold only while
 * a battle is open.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Models;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Camera = Vortan.Engine.Drawing.Camera;

namespace Vortan.Tour;

/// <summary>Bodies in a battle: how they walk, and what blows do to them and to what they wear.</summary>
public static class ActorStops
{
    /// <summary>
    /// Directions as MoveChara takes them, x to the side and y ahead; each becomes a stop of its
    /// own.
    /// </summary>
    private static readonly (string Name, Vector2 Way)[] ways =
    [
        ("forward", new(0, 1)),
        ("back", new(0, -1)),
        ("left", new(-1, 0)),
        ("right", new(1, 0)),
    ];

    public static IEnumerable<Stop> All =>
        [
            new("actor-stands", v => Begin(v, [9000, 3, 2], [5, 11, 8])),
            .. ways.Select(static walk => new Stop(
                $"actor-walks-{walk.Name}",
                v =>
                {
                    // All four walks share the battle of actor-stands, each beginning where the
                    // last one ended. The pause parts one from the next, and the picture comes ten
                    // frames after the order to move.
                    v.Frames(40);
                    Ring.Battle.playerTeam.MoveChara(walk.Way);
                    v.Frames(10);
                }
            )),
            new(
                "actor-fights",
                v =>
                    (Ring.Battle.playerTeam.inputSource, Ring.Battle.enemyTeam.inputSource) = (
                        Ring.Battle.playerTeam.aiController,
                        Ring.Battle.enemyTeam.aiController
                    )
            ),
            // New players look at Wren's coat through their first battles.
            new("actor-in-coat", v => Begin(v, [9000], [5])),
            new(
                "actor-in-coat-strikes",
                v =>
                {
                    // Goes on in the battle of actor-in-coat, as does the fall after it.
                    Ring.Player!.Chara.PlayAction("Attack3", "", isForce: true);
                    v.Frames(14);
                }
            ),
            new(
                "actor-in-coat-falls",
                v =>
                {
                    Ring.Player!.Chara.PlayAction("Die", "", isForce: true);
                    v.Frames(20);
                }
            ),
            // Long hair in front of the camera: film this.
            new(
                "actor-is-thrown",
                v =>
                {
                    // No frames pass after the blow, so a film has the throw from its start.
                    Begin(v, [6], [5]);
                    Ring.Player!.Chara.PlayAction("DamageBlow", "", isForce: true);
                }
            ),
            // Long robes, as plain taps move them: film these.
            new(
                "actor-in-robe-strikes",
                v =>
                {
                    Begin(v, [9003], [9005]);
                    // Real taps, not forced actions: the robe is seen as a player's input moves
                    // it. The second tap comes 60 frames later, at another place of the screen.
                    v.Tap(.5f, .4f);
                    v.Frames(60);
                    v.Tap(.36f, .9f);
                }
            ),
            // From close by: Joss, Kesh, Rook, Gorse and Okka, whose looks change in a fight.
            new(
                "actor-loses-hat",
                v =>
                {
                    Begin(v, [2], [13]);
                    // Look must follow Begin, because its camera is hung into the ring of the
                    // battle just opened. The next two stops open no battle and so keep this view.
                    Look();
                    Enemy.Model.accesories[0].Play();
                    v.Frames(14);
                }
            ),
            new(
                "actor-shouts",
                v =>
                {
                    Enemy.Chara.PlayAction("SpecialArts", "", isForce: true);
                    v.Frames(50);
                }
            ),
            new(
                "actor-tires",
                v =>
                {
                    // The low health is set directly, without a blow, and 130 frames are left for
                    // the body to answer it.
                    Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 100;
                    v.Frames(130);
                }
            ),
            new(
                "actor-breaks",
                v =>
                {
                    Begin(v, [2], [5]);
                    Look();
                    Enemy.Body.Get<FunctionableBody>()!.Play();
                    v.Frames(30);
                }
            ),
            new(
                "actor-swings-bar",
                v =>
                {
                    Begin(v, [2], [11]);
                    Look();
                    // The body's change is started before the strike, so that the strike is seen
                    // with it under way.
                    Enemy.Body.Get<FunctionableBody>()!.Play();
                    Enemy.Chara.PlayAction("Attack3", "", isForce: true);
                    v.Frames(3);
                }
            ),
            new(
                "actor-swings-mallet",
                v =>
                {
                    Begin(v, [2], [14]);
                    Look();
                    Enemy.Chara.PlayAction("Attack3", "", isForce: true);
                    v.Frames(3);
                }
            ),
            new(
                "actor-throws-hat",
                v =>
                {
                    Begin(v, [2], [20]);
                    Look();
                    Enemy.Chara.PlayAction("DemoWin", "", isForce: true);
                    v.Frames(44);
                }
            ),
            // Skirts fall with those who wear them.
            new(
                "actor-falls",
                v =>
                {
                    Begin(v, [2], [6]);
                    Enemy.Chara.PlayAction("Die", "", isForce: true);
                    // The stop after this one only lets 24 more frames pass, and so shows the same
                    // fall 80 frames after it began.
                    v.Frames(56);
                }
            ),
            new("actor-lies", v => v.Frames(24)),
            new(
                "actor-takes-lamp",
                v =>
                {
                    Begin(v, [2], [8]);
                    Look();
                    Enemy.Chara.PlayAction("ShotArts", "Hit", isForce: true);
                    v.Frames(8);
                }
            ),
        ];

    /// <summary>
    /// Throws when another scene is active. Begin waits for a ring with a session, after which this
    /// can be used.
    /// </summary>
    private static BattleRing Ring => ((BattleScene)SceneRoot.Instance.activeScene!).Ring!;
    private static FighterView Enemy => Ring.Enemy!;

    /// <summary>A second eye, close to the opponent's face and hands, over the battle's own.</summary>
    private static void Look()
    {
        using var _ = Ring.World.Enter();
        var body = Enemy.Chara;
        // The camera hangs on the ring and not on the fighter: it is placed once and does not
        // follow him when he moves off.
        var eye = new SceneObject("close look", Ring.Owner).Add(
            new Camera
            {
                FieldOfView = 40,
                Depth = 50,
                Background = Color.Hex(0xA8B8E8),
            }
        );
        // The offset is turned with the body, so the eye stands before him whichever way he faces:
        // 3.1 ahead, .9 to the side and 1.35 up, about 3.25 from the point it looks at.
        eye.Transform.Position = body.position + Vector3.Transform(new(-.9f, 1.35f, 3.1f), body.rotation);
        eye.Transform.LookAt(body.position + new Vector3(0, 1, 0));
    }

    /// <summary>Into the first round, against somebody who only stands there.</summary>
    private static void Begin(Visitor v, int[] own, int[] others)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        // Seed and stage are fixed, so that pictures from different runs can be compared.
        var request = BattleStart.Run(BattleStart.Between(own, others, seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
        v.Until(() => request.IsDone, "the way to the battle", 60);
        // A finished request does not yet mean a ring that can be used, so the session is awaited
        // too.
        v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
        // Two taps, four frames apart, hurry the opening along; the round itself is awaited after
        // them.
        v.Tap(.5f, .5f);
        v.Frames(4);
        v.Tap(.5f, .5f);
        v.Until(() => Ring.Battle.currentFlowRole == FlowRole.Round, "the first round");
        // Without an input source nobody moves the opponent, so he stays where the stops expect
        // him. His team may still be given one later, as actor-fights does.
        Ring.Battle.enemyTeam.inputSource = null;
        v.Frames(30);
    }
}
