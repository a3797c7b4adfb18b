using Vortan.Api;
using Vortan.Assets;
using Vortan.Engine.Animation;
using Vortan.Game.Moments;
using Vortan.Rules;

namespace Vortan.Game.Results;

/// <summary>Those who have fought stand there. Winners cheer, and at each one's feet stands what the fight has taught him.</summary>
public sealed class Podium : Component
{
    private const int Height = 560;

    /// <summary>Metres that the picture shows above and below.</summary>
    private const float AboveHair = .2f,
        Seen = 1.75f,
        AboveHalf = .22f,
        SeenOfHalf = .95f,
        Distance = 5;

    /// <summary>Metres that a smaller one's head may stay below the highest.</summary>
    private const float Smaller = .1f;

    /// <summary>Metres between them: each stands above his own words.</summary>
    private const float Apart = 1.14f,
        // Two have more room, and one's hair or hand would else be in the other's face.
        ApartOfTwo = 1.5f;

    private readonly List<Animator> standing = [];
    private IReadOnlyList<int> fighters = [];

    public required FigureView figures { get; init; }
    public required UnitExpElement[] cells { get; init; }
    public required SunFlash rays { get; init; }
    public required Confetti confetti { get; init; }

    /// <param name="height">How much of them is seen above the rail.</param>
    /// <param name="isWhole">Otherwise they are seen from the chest up, and without their gains.</param>
    public static Podium Build(UiKit ui, int height = Height, bool isWhole = true)
    {
        var figures = ui.Figure(1080, height);
        UnitExpElement[] cells =
        [
            .. Enumerable.Range(0, isWhole ? FigureView.Most : 0).Select(_ => UiKit.At(UnitExpElement.BuildCell(ui), .5f, 0, 0, CellAt)),
        ];
        // They stand behind a rail, which hides the ring's lower half.
        var ring = ui.Node("ring", 1080, height, UiKit.At(ui.Picture(GreatMoment.Ground()), .5f, 0, 0, 30));
        ring.Add(new RectMask());
        ring.Active = isWhole;
        // Light rises behind the rail and ends below the title.
        var (rays, confetti) = (ui.SunFlash(2 * height), ui.Confetti(70));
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
                [
                    UiKit.At(light, .5f, .5f),
                    UiKit.At(ring, .5f, .5f),
                    // Behind them: each level throws some, and nobody's joy is hidden.
                    UiKit.At(confetti, .5f, .5f),
                    UiKit.At(figures, .5f, .5f),
                    UiKit.At(rail, .5f, 0, 0, 3),
                    .. cells.Select(static cell => (Element)cell),
                ]
            )
            .Add(
                new Podium
                {
                    figures = figures,
                    cells = cells,
                    rays = rays,
                    confetti = confetti,
                }
            );
    }

    /// <summary>The morning behind them.</summary>
    public static SceneObject Sky(UiKit ui, int height = Height)
    {
        const int Below = 1230;
        var sky = ui.Node("sky", 0, 0, ui.Backdrop(Grounds.Dawn), Shade(ui, Below + Height - height));
        sky.Rect.Stretch();
        return sky;
    }

    /// <summary>Below the fighters it is dark, so that gold and words shine.</summary>
    private static Image Shade(UiKit ui, int height)
    {
        const int Fades = 330;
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

    private static float CellAt => UnitExpElement.CellHeight / 2f + 14;

    /// <summary>Holds ready who will stand here in a moment, until they have come.</summary>
    public static IEnumerator Prepare(World world, IEnumerable<int> fighters)
    {
        var reserve = AssetReserve.Begin(world);
        foreach (var fighter in fighters.Take(FigureView.Most))
            reserve.BringFighter(fighter);
        yield return reserve.Complete();
    }

    /// <summary>Brings them in, downcast if they have lost. It ends when all stand there.</summary>
    public IEnumerator Come(IEnumerable<int> all, bool hasWon)
    {
        IReadOnlyList<string> states = hasWon ? ["HomeIdle"] : FigureView.Beaten;
        fighters = [.. all.Take(FigureView.Most)];
        standing.Clear();
        var apart = fighters.Count == 2 ? ApartOfTwo : Apart;
        yield return figures.Gather(fighters, states, apart, come: standing.Add);
        AssetReserve.Release(World);
        var (seen, above) = (Seen, AboveHair);
        if (cells.Length == 0)
        {
            (seen, above) = (SeenOfHalf, AboveHalf);
            // The rail hides on what the smaller ones stand.
            foreach (var (body, missing) in MissingTo(0))
                Lift(body, missing);
        }
        var middle = figures.Top + above - seen / 2;
        figures.Frame(
            new(0, middle, Distance),
            new(0, middle, 0),
            2 * MathF.Atan(seen / 2 / Distance) * 180 / MathF.PI,
            isWhole: false,
            [.. states]
        );
        foreach (var (cell, (place, _)) in cells.Zip(FigureView.Places(fighters.Count, apart)))
            UiKit.At(cell, .5f, 0, figures.Aside(place), CellAt);
    }

    /// <summary>The smaller ones, and how far their heads are below the highest one.</summary>
    /// <param name="allowed">So much may remain.</param>
    private List<(Animator Body, float Missing)> MissingTo(float allowed)
    {
        var highest = standing.Select(body => figures.HeadOf(body).Y).DefaultIfEmpty().Max();
        return [.. standing.Select(body => (body, highest - allowed - figures.HeadOf(body).Y)).Where(static low => low.Item2 > 0)];
    }

    private static void Lift(Animator body, float height) => body.Transform.LocalPosition += new Vector3(0, height, 0);

    /// <summary>The words at their feet would hide small ones up to the eyes. They hide on what they climb, too.</summary>
    private IEnumerator Climb()
    {
        const float Seconds = .3f;
        var low = MissingTo(Smaller);
        for (var left = Seconds; left > 0; )
        {
            yield return null;
            var time = Math.Min(left, World.Clock.Delta);
            left -= time;
            foreach (var (body, missing) in low)
                Lift(body, missing * time / Seconds);
        }
    }

    /// <summary>Writes below each of them what he has got; ends with those who still grow.</summary>
    /// <param name="steps">The levels of friendship that somebody has reached.</param>
    public IReadOnlyList<UnitExpElement> Tell(
        List<ExperienceInfo> gains,
        List<FriendshipPointStatus> friends,
        ILookup<int, FriendshipStep> steps
    )
    {
        Run(Climb());
        var growing = new List<UnitExpElement>();
        foreach (var (fighter, cell) in fighters.Zip(cells))
            if (gains.Find(gain => gain.Id == fighter) is { } gain)
            {
                cell.Setting(gain, friends.Find(friend => friend.CharacterId == fighter)?.GainPoint ?? 0, steps[fighter].LastOrDefault());
                cell.onRise = () => confetti.Burst(new(cell.Owner.Rect.AnchoredPosition.X, 0));
                growing.Add(cell);
            }
            else
                cell.SettingGuest(fighter);
        return growing;
    }

    public void Cheer()
    {
        rays.PlayStart();
        confetti.Burst(strength: 1.5f);
        // Each in his own way, and nobody bends down behind the words.
        foreach (var fighter in standing)
            fighter.CrossFade("DemoWin", .15f);
        figures.Say(FigureCall.Cheer);
    }

    /// <summary>On a page that is about something else they stand there alone.</summary>
    public void ShowWords(bool isShown)
    {
        foreach (var (i, cell) in cells.Index())
            cell.Owner.Active = isShown && i < fighters.Count;
    }
}
