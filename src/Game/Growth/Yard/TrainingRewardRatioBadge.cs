/*
 * Puts a small pulsing mark on a fighter's icon to show how well the fighter suits a lesson. Of
 * finds or creates the badge, SetType chooses which helper value counts, and
 * UpdateRewardRatioBadge picks the mark to show. OnUpdate makes the visible mark swell and shrink.
 * The sprites are painted in code, as a heart or as one to three arrows on a disc.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Game.Growth;

/// <summary>
/// Tells on a fighter's icon how much the fighter brings to a lesson: as a helper by one to three marks, and as a learner by a heart where the fighter
/// feels at home.
/// </summary>
public sealed class TrainingRewardRatioBadge : Component
{
    /// <summary>
    /// In radians per second, so one pulse lasts 2π / 5, about 1.26 seconds.
    /// </summary>
    private const float Speed = 5;
    private float time;

    /// <summary>
    /// Shares its place on the icon with elementImage. UpdateRewardRatioBadge hides both and then
    /// enables one at most, so they do not cover each other.
    /// </summary>
    public required Image badge { get; init; }
    public required Image elementImage { get; init; }
    /// <summary>
    /// Read only for helpers, when UpdateRewardRatioBadge runs. Setting it does not redraw the
    /// badge, so call SetType first.
    /// </summary>
    public TrainingFunction.RisingType type { get; private set; }

    /// <summary>The badge of this icon, which keeps it from then on.</summary>
    public static TrainingRewardRatioBadge Of(FrameIcon icon)
    {
        // Icons are used again, and a second badge would add two more marks to the same icon.
        if (icon.Get<TrainingRewardRatioBadge>() is { } known)
            return known;
        // Marks start out disabled and scale with the icon: a size of 100 gives a side of 34 and
        // an offset of -15 on both axes.
        Image Mark()
        {
            var mark = new SceneObject("lesson mark", icon.Owner, new RectTransform { SizeDelta = new(icon.size * .34f) }).Add(
                new Image { Enabled = false }
            );
            return UiKit.At(mark, 1, 1, -icon.size * .15f, -icon.size * .15f);
        }
        return icon.Owner.Add(new TrainingRewardRatioBadge { badge = Mark(), elementImage = Mark() });
    }

    public void SetType(TrainingFunction.RisingType type) => this.type = type;

    /// <param name="trainingId">The spot where the fighter would learn; negative for helpers.</param>
    public void UpdateRewardRatioBadge(int characterId, int trainingId)
    {
        // Clears the mark of the previous fighter, which would otherwise stay when no master data
        // is found for the new one.
        Hide();
        if (trainingId >= 0)
        {
            // An unknown spot gives no heart, and neither does a negative result, which means that
            // no bonus element matched.
            elementImage.Enabled =
                Master.training_master.GetData(trainingId) is { } spot
                && TrainingFunction.GetBonusElementHit(Master, spot, characterId) >= 0;
            elementImage.Sprite = AtHome;
            if (elementImage.Enabled)
                MakeRoom();
        }
        else if (Master.character_spec_master.GetData(characterId) is { } spec)
        {
            badge.Enabled = true;
            MakeRoom();
            // The rank's number is used directly as the count of arrows, so the order of the ranks
            // matters here.
            badge.Sprite = Step(
                (int)RewardRetioRank.GetRank(type == TrainingFunction.RisingType.Exp ? spec.training_exp : spec.training_inherit)
            );
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // With both marks hidden the time stands still, and the pulse later goes on from the same
        // point.
        if (!badge.Enabled && !elementImage.Enabled)
            return;
        time += World.Clock.Delta;
        var wave = MathF.Sin(time * Speed);
        // The scale swings between .94 and 1.06 here, and between .86 and 1.14 for the heart.
        badge.Transform.LocalScale = new(1 + wave * .06f);
        elementImage.Transform.LocalScale = new(1 + wave * .14f);
    }

    /// <summary>It takes the place of the sign for new fighters.</summary>
    private void MakeRoom() => Get<FrameIcon>()?.newSign.Owner.Active = false;

    /// <summary>
    /// Hides the two marks only. The sign for new fighters, once switched off by MakeRoom, is not
    /// switched on again here.
    /// </summary>
    public void Hide() => badge.Enabled = elementImage.Enabled = false;

    private static Sprite AtHome =>
        Surfaces.Paint(
            "lesson home",
            68,
            68,
            default,
            6,
            (p, box) =>
            {
                Ground(p, box, (0xFF9AB8, 0xD83A6A));
                p.Icon("heart", box.MidX, box.MidY, 44, Tint.White, Tint.White);
            }
        );

    /// <param name="step">From 1 to 3.</param>
    private static Sprite Step(int step) =>
        Surfaces.Paint(
            $"lesson step {step}",
            68,
            68,
            default,
            6,
            (p, box) =>
            {
                Ground(
                    p,
                    box,
                    step switch
                    {
                        1 => (0x9C8CC8, 0x5A4A8C),
                        2 => (0x7AE0F4, 0x1A8AB0),
                        _ => (Tint.GoldHigh, 0xE08A10),
                    }
                );
                for (var i = 0; i < step; i++)
                {
                    // Centres the stack for any number of arrows, 14 apart and drawn from the
                    // bottom up: three lie at +14, 0 and -14 from the middle, two at +7 and -7,
                    // and one at 0.
                    var y = box.MidY + (step - 1) * 7 - i * 14;
                    // The last point lies between the tip and the feet and notches the triangle
                    // into an arrowhead.
                    using var arrow = Shapes.Polygon(
                        2,
                        new(box.MidX - 16, y + 8),
                        new(box.MidX, y - 8),
                        new(box.MidX + 16, y + 8),
                        new(box.MidX, y + 1)
                    );
                    p.Fill(arrow, Tint.White);
                }
            }
        );

    private static void Ground(Painter p, SkiaSharp.SKRect box, Blend2 color)
    {
        // The order of drawing matters: the shadow lies under the disc, and the white edge goes on
        // top of the fill.
        using var disc = Shapes.Circle(box.MidX, box.MidY, 30);
        p.Shadow(disc, 3, 5, .5f);
        p.Fill(disc, color);
        p.Edge(disc, 3, Tint.White);
    }
}
