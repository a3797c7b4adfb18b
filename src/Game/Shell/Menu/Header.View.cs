/*
 * Builds the bar with level, stamina, gems and coins, and wires its parts into a Header and a
 * LifeView. Each section is a layer as large as the bar with its own touches and slide, so that
 * Header.In can bring in or send away one of them while the others stand still. The bar has the
 * same slide for coming and going as a whole.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Shell;

public sealed partial class Header
{
    /// <summary>
    /// In moves the level between two places: at home it ends at 28 + 126 = 154, before the stamina
    /// at 168; elsewhere it stands at 612, past the stamina's end at 572. Gems and coins both end
    /// at 1052, as 808 + 244 and 850 + 202.
    /// </summary>
    private const float LevelAtHome = 28,
        LevelBesideStamina = 612,
        LevelTop = 26,
        Edge = 808;

    public static Header Build(UiKit ui)
    {
        var bar = ui.Node("bar", 1080, 230);
        var sections = new List<Section>();
        SceneObject Section(Type type)
        {
            var part = ui.Node($"{type}", 1080, 230);
            UiKit.TopLeft(part, 0, 0).SetParent(bar);
            sections.Add(new(type, part.Add(new CanvasGroup()), SlideStates(ui, part)));
            return part;
        }
        // Put reads this variable at each call, so assigning a new section redirects the calls
        // that follow. A Put moved across such a line would come and go with another section.
        var place = bar;
        void Put(float x, float y, Element element)
        {
            UiKit.TopLeft(element, x, y);
            element.Object.SetParent(place);
        }

        var level = ui.Label("1", new TextStyle(60, 900) { Lean = .2f }, width: 120, align: Align.Center);
        var progress = ui.Node("progress", 118, 10)
            .Add(
                new Image
                {
                    Color = Style.Color(Tint.Lime),
                    Type = ImageType.Filled,
                    FillAmount = .6f,
                }
            );
        var kicker = ui.Label(Texts.Com.Level, new TextStyle(22, 800) { Spacing = .08f }, Tint.Lime, 120, Align.Center);

        var (pips, points) = ui.Pips(10, 34, 26.5f);
        var stamina = ui.Surface(Surfaces.Slat("header field", 68, (Tint.Night700, Tint.Night900), .9f, edge: .28f, shadow: .3f), 404, 68);
        var plus = ui.Surface(Surfaces.Slat("plus", 52, (Tint.LimeHigh, Tint.Lime)), 56, 52, ui.Icon("plus", 30, Tint.Ink));
        var next = ui.Label("", Style.OnPicture, width: 190);
        var tank = ui.Label("", Style.OnPicture, width: 210);
        var (gems, gemCount, buyGems) = ui.Currency("gem", "0", 244);
        var (coins, coinCount, _) = ui.Currency("coin", "0", 202, canBuy: false);

        place = Section(Type.Zlv);
        var shade = ui.Surface(Tiles.ShadeFromTop, 1080, 180);
        Put(0, 0, shade);
        var plate = ui.Surface(
            Tiles.LevelPlate,
            126,
            126,
            UiKit.TopLeft(progress, 4, 112),
            UiKit.TopLeft(kicker, 3, 16),
            UiKit.TopLeft(level, 2, 34)
        );
        Put(LevelAtHome, LevelTop, plate);
        place = Section(Type.Stamina);
        Put(168, 28, stamina);
        Put(186, 38, ui.Icon("bolt", 48, Tint.Gold, Tint.Gold));
        Put(232, 45, pips);
        Put(506, 36, plus);
        Put(186, 100, next);
        Put(374, 100, tank);
        place = Section(Type.Stone);
        Put(Edge, 28, gems);
        place = Section(Type.Coin);
        Put(850, 100, coins);

        var life = bar.Add(
            new LifeView
            {
                points = points,
                lifeLimitText = next,
                tankBarText = tank,
                plusButton = ui.Pressable(plus),
            }
        );
        // The slides move the bar inside this root, which stays pinned to the top of the screen
        // and carries the touches and visibility of the whole header.
        var root = ui.Node("header", 1080, 230, bar);
        root.Rect.Pin(new(.5f, 1), default, new(1080, 230));
        root.Add(new LastFocus());
        return root.Add(
            new Header
            {
                zLvText = level,
                levelProgress = progress,
                stones = gemCount,
                stonePlusButton = buyGems!,
                quib = coinCount,
                lifeView = life,
                sections = [.. sections],
                levelPlace = plate.Owner,
                shade = shade.Owner,
                canvasGroup = root.Add(new CanvasGroup()),
                animator = SlideStates(ui, bar),
            }
        );
    }

    /// <summary>
    /// Header plays these states by name. 260 is more than the height of 230, so a part that is out
    /// lies wholly above its place; "in" ends where "out" begins.
    /// </summary>
    private static AnimationContller SlideStates(UiKit ui, SceneObject part) =>
        ui.States(
            part,
            ("in", Move.Slide(new(0, 260), default, .28f, Eases.OutCubic)),
            ("out", Move.Slide(default, new(0, 260), .2f, Eases.InCubic))
        );
}
