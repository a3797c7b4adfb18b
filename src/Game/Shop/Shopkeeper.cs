using Vortan.Engine.Drawing;

namespace Vortan.Game.Shop;

/// <param name="Lines">What he has to say. The first is for those who are here for the first time.</param>
public sealed record Seller(int Fighter, params TextId[] Lines)
{
    private const int Okka = 8,
        Brill = 17,
        Cob = 20;

    public static Seller OfPrisms { get; } =
        new(Brill, Texts.Shp.BrillPebbles, Texts.Shp.BrillFound, Texts.Shp.BrillChest, Texts.Shp.BrillLeak);
    public static Seller OfPasses { get; } = new(Cob, Texts.Shp.CobPass, Texts.Shp.CobMorning);
    public static Seller AtPinStall { get; } = new(Okka, Texts.Shp.OkkaPins, Texts.Shp.OkkaReceipts, Texts.Shp.OkkaLantern);
    public static Seller AtEvents { get; } = new(Cob, Texts.Shp.CobPins, Texts.Shp.CobButter);
}

/// <summary>Whoever sells on a page, behind his counter, with some of the goods beside him. He has something to say, and a touch brings more.</summary>
public sealed class Shopkeeper : Component
{
    private const float FigureMiddle = 270,
        // With room for what somebody carries over his shoulder.
        FigureWidth = 860,
        FigureHeight = 500,
        FigureTop = 146,
        BubbleWidth = 530,
        BubbleHeight = 150;
    private const int Goods = 4,
        GoodsSize = 118;

    /// <summary>Under the title; what is for sale begins below the counter.</summary>
    internal const float RoomOnPage = 396;

    private Seller? seller;

    public required FigureView figure { get; init; }
    public required Talk talk { get; init; }
    public required ArtView[] shelf { get; init; }
    public required ButtonExpansion touch { get; init; }

    public static Shopkeeper Make(UiKit ui)
    {
        var figure = ui.Figure(FigureWidth, FigureHeight);
        var words = ui.Paragraph("", BubbleWidth - 64, new TextStyle(32, 800));
        words.Owner.Rect.Height = BubbleHeight - 30;
        var bubble = ui.Surface(Surfaces.Paper(34), BubbleWidth, BubbleHeight, words);
        var shelf = Enumerable.Range(0, Goods).Select(_ => ui.Art(GoodsSize, GoodsSize)).ToArray();
        var touch = ui.Node("touch", 420, FigureHeight - 40).Add(new Image { Color = Color.Clear });
        var stall = ui.Node(
            "stall",
            Stalls.Width,
            Stalls.Height,
            [
                ui.Broad(Stalls.Wall, Stalls.Height),
                .. shelf.Select(static (thing, i) => (Element)UiKit.TopLeft(thing, 28 + i * (GoodsSize + 10), 572 - GoodsSize)),
                UiKit.TopLeft(figure, Stalls.Width - FigureMiddle - FigureWidth / 2, FigureTop),
                UiKit.At(ui.Surface(Stalls.Counter, Stalls.Width, Stalls.CounterHeight), .5f, 0, 0, Stalls.CounterHeight / 2f),
                UiKit.TopLeft(bubble, 28, 292),
                UiKit.TopLeft(touch, 600, 190),
            ]
        );
        UiKit.At(stall, .5f, 1, 0, -Stalls.Height / 2f);
        return stall.Add(
            new Shopkeeper
            {
                figure = figure,
                talk = new Talk(figure, words),
                shelf = shelf,
                touch = ui.Pressable(touch),
            }
        );
    }

    /// <param name="goods">Some of what he sells.</param>
    public void Show(Seller seller, IEnumerable<PictureKey> goods, bool isFirst = false)
    {
        foreach (var (picture, thing) in shelf.Zip(goods))
            picture.Show(thing);
        if (this.seller == seller)
            return;
        this.seller = seller;
        talk.Begin(seller.Lines, isFirst);
        Run(Come());

        IEnumerator Come()
        {
            const float Distance = 5,
                Seen = 11.5f,
                BelowHair = .46f;
            yield return figure.Show(seller.Fighter, "HomeIdle", -8);
            figure.Frame(
                new(-.3f, figure.Top - BelowHair + .06f, Distance),
                new(0, figure.Top - BelowHair, 0),
                Seen,
                isWhole: false,
                "HomeIdle",
                "HomeTalk"
            );
            figure.Play("HomeTalk", thenLoop: "HomeIdle");
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        touch.onClick += talk.SayMore;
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
