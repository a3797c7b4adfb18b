using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>Shown to a player who holds the opponent: the direction of the next step.</summary>
public sealed class HoldPrompt : Component
{
    private static readonly Dictionary<Trigger.Type, float> turns = new()
    {
        [Trigger.Type.FrontStep] = 0,
        [Trigger.Type.LeftStep] = 90,
        [Trigger.Type.BackStep] = 180,
        [Trigger.Type.RightStep] = -90,
    };

    private readonly BattleRing ring;
    private readonly CanvasGroup group;
    private readonly Image arrow;
    private readonly Animator pop;
    private DopDokabakiInfo? shown;
    private Trigger.Type asked;

    private HoldPrompt(BattleRing ring, CanvasGroup group, Image arrow, Animator pop) =>
        (this.ring, this.group, this.arrow, this.pop) = (ring, group, arrow, pop);

    public static void Build(UiKit ui, SceneObject parent, BattleRing ring)
    {
        var root = ui.Node("hold", 1080, 520);
        var title = ui.Label(Texts.Btl.HoldHim, new TextStyle(110, 900) { Lean = .2f, Outline = 12 }, Tint.LimeHigh, 1040, Align.Center);
        var hint = ui.Label(Texts.Btl.StepThere, new TextStyle(44, 800) { Lean = .12f, Outline = 6 }, width: 1040, align: Align.Center);
        var arrow = ui.Picture(TogetherLooks.Step, 240, 240);
        foreach (var text in new[] { title, hint })
            text.Overflow = Overflow.Fit;
        UiKit.At(title, .5f, .5f, 0, 210).Owner.SetParent(root, keepWorld: false);
        UiKit.At(hint, .5f, .5f, 0, 110).Owner.SetParent(root, keepWorld: false);
        UiKit.At(arrow, .5f, .5f, 0, -60).Owner.SetParent(root, keepWorld: false);
        var pop = arrow.Owner.Add(new Animator());
        pop.AddState("ask", Move.Scale(1.6f, 1, .18f, Eases.OutBack));
        root.SetParent(parent, keepWorld: false);
        UiKit.At(root, .5f, 0, 0, 780);
        root.Add(new HoldPrompt(ring, root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }), arrow, pop));
    }

    protected override void OnUpdate()
    {
        var hold = ring.Battle.sequenceManager.currentDopDokabakiInfo;
        if (hold?.holder.team != ring.Battle.playerTeam)
            hold = null;
        if (hold != shown)
        {
            if (hold != null)
                Begin(hold);
            shown = hold;
        }
        group.Alpha = Math.Clamp(group.Alpha + (hold != null ? 10 : -6) * World.Clock.Delta, 0, 1);
        arrow.Enabled = hold is { isAsked: true };
        if (!arrow.Enabled)
            asked = default;
        else if (hold!.askedStep != asked)
        {
            asked = hold.askedStep;
            arrow.Transform.LocalRotation = Turn.Degrees(0, 0, turns[asked]);
            pop.Play("ask");
        }
    }

    private void Begin(DopDokabakiInfo hold)
    {
        ring.HudSounds.PlayCommonHudSound(CommonHudCue.DopDokabakiStart);
        hold.onAnswer += isRight =>
            ring.HudSounds.PlayCommonHudSound(isRight ? CommonHudCue.DopDokabakiSuccess : CommonHudCue.DopDokabakiFailed);
    }
}
