/*
 * Compares the damage of both sides in a panel with two bars and two counting sums. Build takes
 * the final figures and starts the entrance; from then on OnUpdate moves both sides by one shared,
 * eased value until Races seconds have passed, and after that leaves them as they are.
 */
using System.Globalization;
using Vortan.Battle.Btl;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>When time is up, who has struck harder wins: both sums race each other.</summary>
public sealed class DamageJudgement : Component
{
    private const float Races = .9f;

    private readonly (Image Bar, Text Sum, int Damage)[] sides;
    private float age;

    private DamageJudgement((Image, Text, int)[] sides) => this.sides = sides;

    public static DamageJudgement Build(UiKit ui, SceneObject parent, int own, int other)
    {
        var panel = ui.Surface(Surfaces.Glass(46), 940, 220);
        foreach (
            var (side, text) in new[]
            {
                (-1, Localization.Id.SentDmgJudgement_SentDamage),
                (1, Localization.Id.SentDmgJudgement_ReceivedDamage),
            }
        )
        {
            var caption = ui.Label(Localization.GetLocText(text) ?? "", Style.Kicker, Tint.Mist, 420, Align.Center);
            UiKit.At(caption, .5f, 1, side * 222, -44).Owner.SetParent(panel.Owner, keepWorld: false);
        }
        var judgement = panel.Owner.Add(
            new DamageJudgement([Side(own, (0xEBFF86, Tint.Lime), -1), Side(other, (0xFFB0A0, Tint.Coral), 1)])
        );
        panel.Owner.SetParent(parent, keepWorld: false);
        UiKit.At(panel, .5f, .42f);
        ui.States(panel.Owner, ("in", Move.Fade(0, 1, .15f).With(Move.Scale(.9f, 1, .2f, Eases.OutBack)))).Play("in");
        return judgement;

        (Image, Text, int) Side(int damage, Blend2 color, int side)
        {
            // The bar starts empty and is filled by OnUpdate. Scaling the left one by -1 makes it
            // fill towards the left.
            var (bar, fill, lost) = ui.Gauge(420, 40, color, 0);
            lost.Enabled = false;
            // Both grow from the middle.
            if (side < 0)
                bar.Transform.LocalScale = new(-1, 1, 1);
            // The sum hangs on the panel and not on the bar, or the left one would be mirrored
            // with it.
            var sum = ui.Label("0", new TextStyle(64, 900) { Lean = .2f }, width: 400, align: Align.Center);
            UiKit.At(bar, .5f, 0, side * 222, 44).SetParent(panel.Owner, keepWorld: false);
            UiKit.At(sum, .5f, 0, side * 222, 108).Owner.SetParent(panel.Owner, keepWorld: false);
            return (fill, sum, damage);
        }
    }

    protected override void OnUpdate()
    {
        if (age >= Races)
            return;
        // Held at Races, so that the last step computes with exactly 1 and both sides arrive at
        // their full damage before the early return takes over.
        age = Math.Min(Races, age + World.Clock.Delta);
        // Both bars share the scale of the larger sum. With 3000 against 2000 they rise level
        // until 2000, where the smaller stops at two thirds while the other fills up. The 1
        // prevents a division by zero when neither side did damage.
        float most = Math.Max(1, sides.Max(side => side.Damage)),
            reached = most * Eases.OutCubic(age / Races);
        foreach (var (bar, sum, damage) in sides)
        {
            var now = Math.Min(damage, reached);
            bar.FillAmount = now / most;
            sum.Content = ((int)now).ToString("N0", CultureInfo.InvariantCulture);
        }
    }
}
