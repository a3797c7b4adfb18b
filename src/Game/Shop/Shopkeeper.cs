namespace Vortan.Game.Shop;

/// <summary>The background of a shop page, with its shopkeeper and some goods.</summary>
public sealed class Shopkeeper : Component
{
    public const int Okka = 8,
        Brill = 17,
        Cob = 20;

    private const float FigureMiddle = 270,
        // Wide enough for large things on a shoulder.
        FigureWidth = 860,
        FigureHeight = 500,
        FigureTop = 146;
    private const int Goods = 4,
        GoodsSize = 118;

    /// <summary>Height of the counter, below which the goods begin.</summary>
    internal const float RoomOnPage = 396;

    private bool isHere;

    public required int fighter { get; init; }
    public required FigureView figure { get; init; }
    public required ArtView[] shelf { get; init; }

    public static Shopkeeper Make(UiKit ui, int fighter)
    {
        var figure = ui.Figure(FigureWidth, FigureHeight);
        var shelf = Enumerable.Range(0, Goods).Select(_ => ui.Art(GoodsSize, GoodsSize)).ToArray();
        var stall = ui.Node(
            "stall",
            Stalls.Width,
            Stalls.Height,
            [
                ui.Broad(Stalls.Wall, Stalls.Height),
                .. shelf.Select(static (thing, i) => (Element)UiKit.TopLeft(thing, 28 + i * (GoodsSize + 10), 572 - GoodsSize)),
                UiKit.TopLeft(figure, Stalls.Width - FigureMiddle - FigureWidth / 2, FigureTop),
                UiKit.At(ui.Surface(Stalls.Counter, Stalls.Width, Stalls.CounterHeight), .5f, 0, 0, Stalls.CounterHeight / 2f),
            ]
        );
        // At the top of the page, which stands in the middle of a high window.
        UiKit.At(stall, .5f, .5f, 0, 960 - Stalls.Height / 2f);
        return stall.Add(
            new Shopkeeper
            {
                fighter = fighter,
                figure = figure,
                shelf = shelf,
            }
        );
    }

    /// <param name="goods">Some of what is sold here.</param>
    public void Show(IEnumerable<PictureKey> goods)
    {
        foreach (var (picture, thing) in shelf.Zip(goods))
            picture.Show(thing);
        if (isHere || figure.IsAwaited)
            return;
        Run(Come());

        IEnumerator Come()
        {
            const float Distance = 5,
                Seen = 11.5f,
                BelowHair = .46f;
            yield return figure.Show(fighter, "HomeIdle", -8);
            figure.Frame(
                new(-.3f, figure.Top - BelowHair + .06f, Distance),
                new(0, figure.Top - BelowHair, 0),
                Seen,
                isWhole: false,
                "HomeIdle"
            );
            isHere = true;
        }
    }
}

public static class StallPages
{
    /// <summary>A page where something is sold: the counter with its keeper above, the goods below.</summary>
    public static SceneObject Stall(
        this UiKit ui,
        Phrase title,
        Shopkeeper keeper,
        Func<PageFrame, MenuPage> create,
        params ReadOnlySpan<Element> parts
    ) =>
        ui.Page(
            [ui.Backdrop(Grounds.Indoors), keeper],
            PageKind.Menu,
            title,
            create,
            [ui.Node("behind the counter", 1024, Shopkeeper.RoomOnPage), .. parts]
        );
}
