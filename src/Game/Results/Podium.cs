using Vortan.Assets;
using Vortan.Battle;
using Vortan.Engine.Animation;

namespace Vortan.Game.Results;

/// <summary>The fighters of the battle, seen from the chest up. Winners cheer.</summary>
public sealed class Podium : Component
{
    private const int Height = 400;

    /// <summary>Metres that the picture shows above the highest head and below.</summary>
    private const float AboveHead = .22f,
        Seen = .95f,
        Distance = 5;

    /// <summary>Metres between fighters. Two have more room.</summary>
    private const float Apart = 1.14f,
        ApartOfTwo = 1.5f;

    private readonly List<Animator> standing = [];

    public required FigureView figures { get; init; }
    public required PhotoStudio studio { get; init; }
    public required SunFlash rays { get; init; }
    public required Confetti confetti { get; init; }

    public static Podium Build(UiKit ui, int height = Height)
    {
        var (figures, rays, confetti) = (ui.Figure(1080, height), ui.SunFlash(2 * height), ui.Confetti(70));
        // Light rises behind the rail and ends below the title.
        var light = ui.Node("light", 1080, height, UiKit.At(rays, .5f, 0));
        light.Add(new RectMask());
        var rail = ui.Surface(
            Surfaces.Paint("rail", 8, 6, default, 0, static (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, Tint.Lime)),
            1080,
            6
        );
        return ui.Node(
                "podium",
                1080,
                height,
                UiKit.At(light, .5f, .5f),
                UiKit.At(confetti, .5f, .5f),
                UiKit.At(figures, .5f, .5f),
                UiKit.At(rail, .5f, 0, 0, 3)
            )
            .Add(
                new Podium
                {
                    figures = figures,
                    studio = figures.Owner.Add(new PhotoStudio { Figures = figures }),
                    rays = rays,
                    confetti = confetti,
                }
            );
    }

    /// <summary>Below the fighters it is dark, so that gold and words shine.</summary>
    public static Image Shade(UiKit ui, int podium = Height)
    {
        const int Fades = 330,
            Below = 1230;
        var height = Below + Height - podium;
        var shade = ui.Picture(
            Surfaces.Paint(
                $"spoils ground {height}",
                8,
                height,
                default,
                0,
                (p, r) =>
                {
                    p.Box(r.Left, r.Top, r.Width, Fades, (Tint.Night600, Tint.Night700), 0, .94f);
                    p.Box(r.Left, r.Top + Fades, r.Width, height - Fades, (Tint.Night700, Tint.Night900), .94f);
                }
            )
        );
        var place = shade.Owner.Rect;
        (place.AnchorMin, place.AnchorMax) = (default, new(1, 0));
        (place.SizeDelta, place.AnchoredPosition) = (new(0, height), new(0, height / 2f));
        return shade;
    }

    /// <summary>Loads the fighters before the page opens, and keeps them until they have come.</summary>
    public static IEnumerator Prepare(World world, IEnumerable<int> fighters)
    {
        var reserve = AssetReserve.Begin(world);
        foreach (var fighter in fighters.Take(FigureView.Most))
            reserve.BringFighter(fighter);
        yield return reserve.Complete();
    }

    /// <summary>Brings the fighters in, downcast after a defeat. Ends when all stand there.</summary>
    /// <param name="battle">Null when the page was opened without one.</param>
    /// <param name="partner">How the second fighter's player has dressed the hero, if that is another player.</param>
    public IEnumerator Come(IEnumerable<int> fighters, bool hasWon, BattleManager? battle, AvatarChoice? partner)
    {
        IReadOnlyList<string> states = hasWon ? ["HomeIdle"] : FigureView.Beaten;
        int[] all = [.. fighters.Take(FigureView.Most)];
        standing.Clear();
        yield return studio.Gather(
            all,
            states,
            all.Length == 2 ? ApartOfTwo : Apart,
            won: hasWon ? battle : null,
            come: standing.Add,
            partner
        );
        AssetReserve.Release(World);
        // All heads are equally high; the rail hides on what the smaller fighters stand.
        var highest = standing.Select(body => figures.HeadOf(body).Y).DefaultIfEmpty().Max();
        foreach (var body in standing)
            body.Transform.LocalPosition += new Vector3(0, highest - figures.HeadOf(body).Y, 0);
        // The highest hat is in the picture, and no face is behind the rail.
        var middle = MathF.Min(figures.Top + AboveHead, highest + Seen - .2f) - Seen / 2;
        figures.Frame(
            new(0, middle, Distance),
            new(0, middle, 0),
            2 * MathF.Atan(Seen / 2 / Distance) * 180 / MathF.PI,
            isWhole: false,
            [.. states]
        );
    }

    public void Cheer()
    {
        rays.PlayStart();
        confetti.Burst(strength: 1.5f);
        studio.Play();
    }
}
