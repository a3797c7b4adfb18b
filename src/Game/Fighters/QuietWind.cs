/*
 * Animates a decoration of streaks and sparks in endless loops. Make paints one sprite of each
 * sort and spreads several pictures of it over the area, each with its own Animator. Show sets the
 * colour, decides about the sparks and switches the whole node on. OnEnable then starts the loops
 * at random points.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Fighters;

/// <summary>A little wind in a fighter's colour goes by behind the figure, and sparks rise behind limited fighters.</summary>
public sealed class QuietWind : Component
{
    private const int Streaks = 5,
        Sparks = 9;

    public required Image[] streaks { get; init; }
    public required SceneObject sparks { get; init; }

    public static QuietWind Make(UiKit ui, float width, float height)
    {
        const int Length = 520,
            Thickness = 22;
        // The fixed seed gives the same layout each time. Streaks draw their numbers before the
        // sparks, so another count or order of draws moves the sparks as well.
        var random = new Random(Streaks);
        var streak = Surfaces.Paint(
            "quiet wind",
            Length,
            Length / 5,
            default,
            0,
            static (p, box) => p.Wind(0, box.MidY, Length, Thickness, 1)
        );
        var spark = Surfaces.Paint("quiet spark", 28, 28, default, 0, static (p, box) => p.Orb(box.MidX, box.MidY, 14, Tint.GoldHigh, 1));
        Image Living(Sprite sprite, Vector2 place, Vector2 way, float seconds, float alpha)
        {
            var picture = UiKit.At(ui.Picture(sprite), .5f, .5f, place.X, place.Y);
            // The picture is invisible at both ends of its way, which hides the jump back. With 5
            // seconds it fades in for 1.5, stays for 2 and fades out for 1.5.
            var seen = Move.Fade(0, alpha, seconds * .3f).Then(Move.Hold(seconds * .4f)).Then(Move.Fade(alpha, 0, seconds * .3f));
            picture.Owner.Add(new Animator()).AddState("Loop00", Move.Slide(-way, way, seconds, Eases.Linear).With(seen).Repeat());
            return picture;
        }
        // Each streak gets its own fifth of the height and a random place in it. For i = 0 and a
        // random .5 that is -2 * height / 5 from the middle.
        Image[] streaks =
        [
            .. Enumerable
                .Range(0, Streaks)
                .Select(i =>
                    Living(
                        streak,
                        new(0, (i + random.NextSingle() - Streaks / 2f) * height / Streaks),
                        new(width * .6f, 0),
                        5 + 4 * random.NextSingle(),
                        .55f
                    )
                ),
        ];
        // Sparks share the width in the same way, a ninth each. They lie at most .3 of the height
        // from the middle and slide .2 to either side.
        var sparks = ui.Node(
            "sparks",
            width,
            height,
            [
                .. Enumerable
                    .Range(0, Sparks)
                    .Select(i =>
                        (Element)Living(
                            spark,
                            new((i + random.NextSingle() - Sparks / 2f) * width / Sparks, (random.NextSingle() - .5f) * height * .6f),
                            new(0, height * .2f),
                            4 + 3 * random.NextSingle(),
                            .9f
                        )
                    ),
            ]
        );
        return ui.Node("quiet wind", width, height, [.. streaks.Select(static one => (Element)one), sparks])
            .Add(new QuietWind { streaks = streaks, sparks = sparks });
    }

    public void Show(uint color, bool isLimited)
    {
        // The fade animation drives the alpha, so the new colour keeps the present one.
        foreach (var streak in streaks)
            streak.Color = Style.Color(color).WithAlpha(streak.Color.A);
        sparks.Active = isLimited;
        Owner.Active = true;
    }

    protected override void OnEnable()
    {
        // Without the random start all pictures would begin their loops together each time the
        // node is enabled.
        foreach (var animator in Owner.AllInChildren<Animator>())
            animator.Play("Loop00", normalizedTime: World.Random.NextSingle());
    }
}
