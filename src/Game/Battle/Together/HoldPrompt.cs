/*
 * Shows which step is asked while a fighter of the player's team has hold of the opponent.
 * OnUpdate polls the sequence manager's current hold, fades the group with it and turns the arrow
 * when the asked step changes. An answer can come from two sides: the input check at the start of
 * a phase, or the hold's own onAnswer event. Both end in Answer, where the arrow's Enabled flag
 * lets only the first one through. Build must register the animator's states under the step names,
 * because OnUpdate plays them by those names.
 */
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>Shown to a player who holds the opponent: the direction of the next step.</summary>
public sealed class HoldPrompt : Component
{
    /// <summary>
    /// Degrees counterclockwise from the painted arrow, which points up. Build makes a push state
    /// from each entry and OnUpdate looks the angle up here, so a step without an entry would throw
    /// when it is asked.
    /// </summary>
    private static readonly Dictionary<Trigger.Type, float> turns = new()
    {
        [Trigger.Type.FrontStep] = 0,
        [Trigger.Type.LeftStep] = 90,
        [Trigger.Type.BackStep] = 180,
        [Trigger.Type.RightStep] = -90,
    };

    /// <summary>How far the arrow moves in its direction, over and over.</summary>
    private const float Push = 26;

    /// <summary>
    /// The push loops on a layer of its own, so it can run together with "ask" and be stopped
    /// alone.
    /// </summary>
    private const int PushLayer = 1;

    private readonly BattleRing ring;
    private readonly CanvasGroup group;
    private readonly Image arrow,
        done;
    private readonly Animator pop;
    /// <summary>
    /// The hold seen in the last frame, or null when there was none or it belonged to another team.
    /// </summary>
    private DopDokabakiInfo? shown;
    private Trigger.Type asked;

    /// <summary>Inputs from before the step was asked for.</summary>
    private int earlier;

    private HoldPrompt(BattleRing ring, CanvasGroup group, Image arrow, Image done, Animator pop)
    {
        (this.ring, this.group, this.arrow, this.done, this.pop) = (ring, group, arrow, done, pop);
        arrow.Enabled = false;
        // The battle judges the step some phases later. The player sees at once that it was right.
        ring.Battle.sequenceManager.onBeginPhase += _ =>
        {
            // Only the newest input is compared, and only if it came after the question. With 2
            // inputs at the time of asking, earlier is 2 and the third input is the first that can
            // answer.
            if (shown?.holder.SequenceInput is { } inputs && inputs.Count > earlier && inputs[^1].Has(asked))
                Answer(isRight: true);
        };
    }

    public static SceneObject Build(UiKit ui, SceneObject parent, BattleRing ring)
    {
        var root = ui.Node("hold", 1080, 520);
        var title = ui.Label(Texts.Btl.HoldHim, new TextStyle(110, 900) { Lean = .2f, Outline = 12 }, Tint.LimeHigh, 1040, Align.Center);
        var hint = ui.Label(Texts.Btl.StepThere, new TextStyle(44, 800) { Lean = .12f, Outline = 6 }, width: 1040, align: Align.Center);
        var (arrow, done) = (ui.Picture(TogetherLooks.Step, 240, 240), ui.Picture(TogetherLooks.Step, 240, 240));
        foreach (var text in new[] { title, hint })
            text.Overflow = Overflow.Fit;
        UiKit.At(title, .5f, .5f, 0, 210).Owner.SetParent(root);
        UiKit.At(hint, .5f, .5f, 0, 110).Owner.SetParent(root);
        UiKit.At(arrow, .5f, .5f, 0, -60).Owner.SetParent(root);
        UiKit.At(done, .5f, .5f, 0, -60).Owner.SetParent(root);
        var pop = arrow.Owner.Add(new Animator());
        pop.AddState("ask", Move.Scale(1.6f, 1, .18f, Eases.OutBack));
        foreach (var (step, degrees) in turns)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
            // Turns the upward vector by the same angle as the picture, so the arrow slides where
            // it points: 90 degrees gives (-26, 0), to the left.
            var push = new Vector2(-sin, cos) * Push;
            pop.AddState(
                $"{step}",
                Move.Slide(default, push, .2f, Eases.OutCubic).Then(Move.Slide(push, default, .3f)).Repeat(),
                PushLayer
            );
        }
        pop.Bind();
        done.Color = Color.Hex(Tint.LimeHigh);
        // Invisible until "success" plays, and again after it, since that state fades from 1 to 0.
        done.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        done.Owner.Add(new Animator()).AddState("success", Move.Scale(1, 2, .35f, Eases.OutCubic).With(Move.Fade(1, 0, .35f)));
        root.SetParent(parent);
        UiKit.At(root, .5f, 0, 0, 780);
        return root.Add(new HoldPrompt(ring, root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }), arrow, done, pop)).Owner;
    }

    protected override void OnUpdate()
    {
        var hold = ring.Battle.sequenceManager.currentDopDokabakiInfo;
        // Holds by the partner or the opponent count as none, and so does a missing hold.
        if (hold?.holder.team != ring.Battle.playerTeam)
            hold = null;
        if (hold != shown)
        {
            if (hold != null)
                Begin(hold);
            shown = hold;
        }
        group.Fade((hold != null ? 10 : -6) * World.Clock.Delta);
        var step = hold is { isAsked: true } ? hold.askedStep : default;
        // The arrow restarts only on a change. The default value stands for no question, so a step
        // that is asked again shows anew only if the question was withdrawn in between.
        if (step == asked)
            return;
        asked = step;
        if (!(arrow.Enabled = step != default))
            return;
        // The hold can't be null here, because a step other than the default is only read from a
        // hold.
        earlier = hold!.holder.SequenceInput.Count;
        arrow.Transform.LocalRotation = Turn.Degrees(0, 0, turns[step]);
        pop.Play("ask");
        pop.Play($"{step}", PushLayer);
    }

    private void Begin(DopDokabakiInfo hold)
    {
        ring.HudSounds.PlayCommonHudSound(CommonHudCue.DopDokabakiStart);
        hold.onAnswer += Answer;
    }

    /// <summary>The arrow goes with the first answer.</summary>
    private void Answer(bool isRight)
    {
        // The battle's own verdict may follow an input that was already accepted. The arrow is
        // then off, so neither sound nor animation repeats.
        if (!arrow.Enabled)
            return;
        arrow.Enabled = false;
        pop.StopState(PushLayer);
        ring.HudSounds.PlayCommonHudSound(isRight ? CommonHudCue.DopDokabakiSuccess : CommonHudCue.DopDokabakiFailed);
        if (!isRight)
            return;
        // The bursting copy takes over the arrow's direction before it becomes visible.
        done.Transform.LocalRotation = arrow.Transform.LocalRotation;
        done.Get<Animator>()!.Play("success");
    }
}
