/*
 * Throws a fixed set of small pictures into the air and moves them by hand in each update until
 * their time is up. Burst and Salute only choose place, angle and speed; Fly makes the pictures on
 * first use, starts them all anew and enables the component. OnUpdate then moves and fades them,
 * and disables the component once none is left, so an idle one costs no updates.
 */
namespace Vortan.Game.Ui;

/// <summary>Paper slats that fly up and sail down. Without the ninth wind they fall straight, like everything else.</summary>
public sealed class Confetti : Component
{
    private struct Slip
    {
        public Image Image;
        public Vector2 Place,
            Speed;
        public float Turn,
            Spin,
            Life;
    }

    /// <summary>
    /// Braking and weight balance at a steady fall of 1500 * .55 / 2.2 = 375 units a second.
    /// </summary>
    private const float Gravity = 1500,
        MostLife = 1.9f;
    private static readonly uint[] colors = [Tint.Lime, Tint.Gold, Tint.Coral, Tint.Aqua, Tint.White, 0xB161FF];

    private Slip[] slips = [];

    public required int Count { get; init; }
    public required UiKit Ui { get; init; }

    /// <param name="at">From the middle of this element.</param>
    public void Burst(Vector2 at = default, float strength = 1)
    {
        // In half turns around straight up: angles run from -.05 to 1.05 times pi, so a few slips
        // start slightly below the horizontal.
        const float Spread = 1.1f;
        Fly(_ => (at, MathF.PI * (.5f + (World.Random.NextSingle() - .5f) * Spread), strength * (500 + 900 * World.Random.NextSingle())));
    }

    /// <summary>From both edges of the picture, so that the middle stays visible.</summary>
    public void Salute()
    {
        const float Edge = 560,
            Below = 560,
            Inwards = .34f;
        Fly(number =>
        {
            // Even numbers start on the left and lean right, odd ones the other way, by up to .34
            // radians or about 19 degrees.
            var side = number % 2 == 0 ? -1 : 1;
            return (
                new(side * Edge, -Below),
                MathF.PI / 2 + side * Inwards * World.Random.NextSingle(),
                1500 + 1700 * World.Random.NextSingle()
            );
        });
    }

    /// <param name="start">Where each slip begins, in which direction in radians, and how fast.</param>
    private void Fly(Func<int, (Vector2 Place, float Angle, float Speed)> start)
    {
        var random = World.Random;
        // Later throws use the same pictures again, so one that comes early takes slips out of the
        // air.
        if (slips.Length == 0)
            slips =
            [
                .. Enumerable
                    .Range(0, Count)
                    .Select(i =>
                    {
                        var image = Ui.Picture(
                            Surfaces.Slat($"confetti {colors[i % colors.Length]:X6}", 16, colors[i % colors.Length]),
                            26,
                            14
                        );
                        image.Owner.SetParent(Owner);
                        return new Slip { Image = image };
                    }),
            ];
        for (var i = 0; i < slips.Length; i++)
        {
            var (place, angle, speed) = start(i);
            // By reference, because a slip is a struct: changes to a copy would be lost.
            ref var slip = ref slips[i];
            (slip.Place, slip.Speed) = (place, speed * new Vector2(MathF.Cos(angle), MathF.Sin(angle)));
            (slip.Turn, slip.Spin, slip.Life) = (
                random.NextSingle() * 360,
                500 * (random.NextSingle() - .5f),
                MostLife * (.6f + .4f * random.NextSingle())
            );
            slip.Image.Enabled = true;
        }
        Enabled = true;
    }

    protected override void OnUpdate()
    {
        var seconds = World.Clock.Delta;
        var isFlying = false;
        for (var i = 0; i < slips.Length; i++)
        {
            ref var slip = ref slips[i];
            if (!slip.Image.Enabled)
                continue;
            isFlying = true;
            // Paper brakes soon, and then rocks on its way down.
            slip.Speed = slip.Speed * MathF.Exp(-2.2f * seconds) - new Vector2(0, Gravity * seconds * .55f);
            // The sway is added to the place and not to the speed, so braking doesn't dampen it.
            // The slip's number shifts its phase, or all would rock in step.
            slip.Place += slip.Speed * seconds + new Vector2(MathF.Sin(slip.Life * 7 + i) * 60 * seconds, 0);
            slip.Turn += slip.Spin * seconds;
            slip.Life -= seconds;
            slip.Image.Owner.Rect.AnchoredPosition = slip.Place;
            slip.Image.Transform.LocalRotation = Turn.Degrees(0, 0, slip.Turn);
            // Full until .4 seconds are left, then fading: .2 seconds give .5.
            slip.Image.Alpha = Math.Clamp(slip.Life * 2.5f, 0, 1);
            // An enabled image is what marks a slip as still flying.
            slip.Image.Enabled = slip.Life > 0;
        }
        if (!isFlying)
            Enabled = false;
    }
}

public static class ConfettiParts
{
    public static Confetti Confetti(this UiKit ui, int count = 36) => ui.Node("confetti").Add(new Confetti { Ui = ui, Count = count });
}
