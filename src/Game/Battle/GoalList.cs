using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>
/// Says in small lines, while a fight begins, what there is to do in it. Nobody has to answer: it goes by itself, with the
/// first touch, or as soon as there is something greater to look at.
/// </summary>
public sealed class GoalList : Component
{
    private const float Width = 620,
        Line = 41,
        Edge = 12,
        Seconds = 4,
        // The touch that has ended the introduction is not meant for it.
        Seen = .5f;

    private readonly BattleHud hud;
    private readonly BattleRing ring;
    private readonly Animator moving;
    private float age;
    private bool isLeaving;

    private GoalList(BattleHud hud, BattleRing ring, Animator moving) => (this.hud, this.ring, this.moving) = (hud, ring, moving);

    public static void Build(UiKit ui, BattleHud hud, BattleRing ring, IReadOnlyList<BattleGoal> goals)
    {
        var height = 2 * Edge + goals.Count * Line;
        var panel = ui.Surface(Surfaces.Glass(26), Width, height).Owner;
        void Put(Element element, float x, float y) => UiKit.TopLeft(element, x, y).SetParent(panel, keepWorld: false);
        foreach (var (i, goal) in goals.Index())
        {
            var words = ui.Label(
                goal.Text,
                new TextStyle(31, goal.IsVictory ? 900 : 700),
                goal.IsVictory ? Tint.LimeHigh
                    : goal.IsReached ? Tint.Mist
                    : Tint.White,
                Width - 96
            );
            words.Overflow = Overflow.Fit;
            Put(
                goal.IsVictory ? ui.Icon("duel", 32, Tint.LimeHigh) : ui.Picture(BattleLooks.Tick(goal.IsReached), 30, 30),
                24,
                Edge + i * Line + 5
            );
            Put(words, 72, Edge + i * Line);
        }
        panel.Add(new CanvasGroup { BlocksTouches = false });
        panel.SetParent(hud.Owner, keepWorld: false);
        // Below the bars, above the heads of both: the camera makes room for it.
        UiKit.At(panel, .5f, 1, 0, -350 - height / 2);
        var moving = panel.Add(new Animator());
        moving.AddState("in", Move.Fade(0, 1, .15f).With(Move.Slide(new(0, 40), default, .2f, Eases.OutCubic)));
        moving.AddState("out", Move.Fade(1, 0, .2f));
        moving.Play("in");
        var list = panel.Add(new GoalList(hud, ring, moving));
        ring.Hit += (_, _, _, _) => list.Leave();
    }

    protected override void OnUpdate()
    {
        age += World.Clock.Delta;
        // Whatever is filmed is seen from near, and its face would lie behind the list.
        var isTouched = age > Seen && InputQueue.Of(World).Touches.Any(static touch => touch.Phase == TouchPhase.Began);
        if (age > Seconds || isTouched || hud.HasHint || ring.IsShow || ring.Battle.IsContestActive || ring.Camera.isMotionCameraEnabled)
            Leave();
        if (isLeaving && moving.IsOver())
            Owner.Destroy();
    }

    private void Leave()
    {
        if (isLeaving)
            return;
        isLeaving = true;
        ring.Camera.HasGoals = false;
        moving.Play("out");
    }
}
