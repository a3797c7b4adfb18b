/*
 * Shows two marks made from the same ring picture. Build creates both unseen under one stretched
 * root, and OnUpdate drives them each frame: a touch that has just begun moves the first mark and
 * plays its short burst, while the second follows a held finger, turning and breathing. Place puts
 * either one under the finger.
 */
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>Marks the fingers in a fight: a spark for each touch, and a turning ring while the fighter gathers energy.</summary>
public sealed class BattleTapEffect : Component
{
    /// <summary>
    /// Radians per second: a full turn takes about 2.1 seconds, a breath about 0.7.
    /// </summary>
    private const float Turns = 3,
        Breathes = 9;

    private readonly BattleHands hands;
    private readonly SceneObject tap,
        hold;
    private readonly Animator bursting;

    private BattleTapEffect(BattleHands hands, SceneObject tap, SceneObject hold, Animator bursting) =>
        (this.hands, this.tap, this.hold, this.bursting) = (hands, tap, hold, bursting);

    public static SceneObject Build(UiKit ui, BattleHands hands)
    {
        var root = ui.Node("touches", 0, 0);
        root.Rect.Stretch();
        var tap = ui.Node("tap", 160, 160, UiKit.At(ui.Picture(BattleLooks.TouchRing, 160, 160), .5f, .5f));
        var hold = ui.Node("hold", 160, 160, UiKit.At(ui.Picture(BattleLooks.TouchRing, 160, 160), .5f, .5f));
        // Neither mark may block touches, or it would take them from the controls under the
        // finger.
        foreach (var mark in new[] { tap, hold })
        {
            mark.SetParent(root);
            mark.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        }
        var bursting = tap.Add(new Animator());
        bursting.AddState("tap", Move.Fade(.9f, 0, .24f).With(Move.Scale(.3f, 1.1f, .24f, Eases.OutCubic)));
        return root.Add(new BattleTapEffect(hands, tap, hold, bursting)).Owner;
    }

    /// <summary>
    /// Expects a point in the canvas's space and turns it into the root's own, where both marks
    /// live. A raw screen position has to pass FromScreen first.
    /// </summary>
    private void Place(SceneObject mark, Vector2 finger) => mark.Rect.Position = Owner.Rect.InversePoint(new(finger, 0));

    protected override void OnUpdate()
    {
        var input = InputQueue.Of(World);
        // Also in a contest, and in Tandem while a fallen player cheers.
        if (
            input.Touches is [{ Phase: TouchPhase.Began } touch, ..]
            && hands is { IsOff: false, Team.battle.currentFlowRole: FlowRole.Round }
        )
        {
            Place(tap, Owner.GetInParents<Canvas>()!.FromScreen(touch.Position, input.ScreenSize));
            bursting.Play("tap");
        }
        var group = hold.Get<CanvasGroup>()!;
        var isHeld = hands.IsHeldByFinger;
        // At 8 per second, a full fade takes an eighth of a second. It runs before the return
        // below, so the ring fades out where the finger left it.
        group.Fade((isHeld ? 8 : -8) * World.Clock.Delta);
        if (!isHeld)
            return;
        Place(hold, hands.Touched);
        // The remainder keeps the number small, because a float loses the fine steps that a smooth
        // turn needs as the clock grows.
        var time = (float)(World.Clock.Time % 1000);
        hold.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -time * Turns);
        hold.Transform.LocalScale = new(new Vector2(1.15f + .08f * MathF.Sin(time * Breathes)), 1);
    }
}
