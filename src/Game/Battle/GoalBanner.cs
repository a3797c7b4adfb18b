using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;

namespace Vortan.Game.Battle;

/// <summary>Says before a fight what wins it and what else it is about. A tap begins; whoever does not tap is not kept waiting for ever.</summary>
public sealed class GoalBanner : Component
{
    private const float Width = 920,
        Line = 64,
        Head = 190,
        Foot = 96;

    /// <summary>Nobody reads faster than that, and whoever has turned the last page of a talk taps once more. Seconds.</summary>
    private const float Shortest = 1;

    private readonly Animator moving;
    private readonly SceneObject hint;
    private readonly float longest;
    private float age;

    private GoalBanner(Animator moving, SceneObject hint, float longest) =>
        (this.moving, this.hint, this.longest) = (moving, hint, longest);

    /// <param name="goals">The first one wins the fight.</param>
    /// <param name="longest">Seconds after which it leaves by itself.</param>
    public static GoalBanner Build(UiKit ui, SceneObject parent, IReadOnlyList<BattleGoal> goals, float longest)
    {
        var height = Head + Foot + (goals.Count - 1) * Line;
        var panel = ui.Surface(Surfaces.Glass(46), Width, height).Owner;
        void Put(Element element, float x, float y) => UiKit.TopLeft(element, x, y).SetParent(panel, keepWorld: false);
        Put(ui.Label(Texts.Str.ToWin, Style.Kicker, Tint.Lime, Width - 120), 60, 36);
        var aim = ui.Label(goals[0].Text, new TextStyle(64, 900) { Lean = .14f }, Tint.White, Width - 120);
        aim.Overflow = Overflow.Fit;
        Put(aim, 60, 78);
        for (var i = 1; i < goals.Count; i++)
        {
            var words = ui.Label(goals[i].Text, new TextStyle(38, 700), goals[i].IsReached ? Tint.Mist : Tint.White, Width - 190);
            words.Overflow = Overflow.Fit;
            Put(ui.Picture(BattleLooks.Tick(goals[i].IsReached), 38, 38), 62, Head + (i - 1) * Line - 2);
            Put(words, 122, Head + (i - 1) * Line - 6);
        }
        var hint = ui.Node(
            "hint",
            600,
            44,
            UiKit.At(ui.Label(Texts.Btl.TapToBegin, new TextStyle(32, 800), Tint.LimeHigh, 600, Align.Center), .5f, .5f)
        );
        hint.Add(new CanvasGroup { Alpha = 0 });
        UiKit.At(hint, .5f, 0, 0, 46).SetParent(panel, keepWorld: false);
        panel.SetParent(parent, keepWorld: false);
        // Below the faces of both.
        UiKit.At(panel, .5f, 0, 0, 120 + height / 2);
        panel.Add(new CanvasGroup());
        var moving = panel.Add(new Animator());
        moving.AddState("in", Move.Fade(0, 1, .15f).With(Move.Scale(.9f, 1, .2f, Eases.OutBack)));
        moving.AddState("out", Move.Fade(1, 0, .15f).With(Move.Scale(1, 1.06f, .15f)));
        moving.Play("in");
        return panel.Add(new GoalBanner(moving, hint, longest));
    }

    /// <summary>The player has read it.</summary>
    public bool IsRead { get; private set; }

    /// <summary>It has not waited for his tap, which may still come.</summary>
    public bool HasLeftByItself { get; private set; }

    /// <summary>Taps before anybody can have read it belong to the entrance.</summary>
    public void OnTap()
    {
        if (age > Shortest)
            Leave();
    }

    private void Leave()
    {
        if (IsRead)
            return;
        IsRead = true;
        moving.Play("out");
    }

    protected override void OnUpdate()
    {
        age += World.Clock.Delta;
        var input = InputQueue.Of(World);
        if (input.WasPressed(Key.Space) || input.WasPressed(Key.Enter) || input.WasPressed(Key.J))
            OnTap();
        if (age > longest && !IsRead)
        {
            HasLeftByItself = true;
            Leave();
        }
        hint.Get<CanvasGroup>()!.Alpha = age > Shortest ? .65f + .35f * MathF.Cos(age * 5) : 0;
        if (IsRead && moving.IsOver())
            Owner.Destroy();
    }
}
