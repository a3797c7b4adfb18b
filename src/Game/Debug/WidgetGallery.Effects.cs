/*
 * Shows two figures under two rows of tabs: FilterTabs changes the filter on the figures' camera,
 * and ThingTabs changes the lines that hang in front of it. Each handler keeps what it made last
 * in a captured local and destroys it before it makes the next, so that choices don't pile up.
 * Ghost and Negative need a second camera, which FilterTabs creates and Ghost ties to its filter.
 * A strip of colours, drawn by a camera of its own, closes the page.
 */
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    /// <summary>
    /// Ghost moves the figure to this layer, and FilterTabs gives the second camera the mask 1u
    /// &lt;&lt; 5, which is 32. Both must use the same number, or that camera does not see the
    /// figure.
    /// </summary>
    private const int GhostLayer = 5;

    /// <summary>Each filter with its own camera.</summary>
    public static readonly (string Name, Func<EffectBase?> Make)[] Filters =
    [
        ("None", () => null),
        ("Bloom", () => new BloomFilter { _threshold = .82f, _gain = .45f }),
        (
            "Diffusion",
            () =>
                new DiffusionFilter
                {
                    _dispersion = 40,
                    _quality = DiffusionFilter.Quality.HALF,
                    _blendRate = .8f,
                }
        ),
        ("Colour", () => new ColorFilter { _mode = BlendMode.MUL, _color = Style.Color(0x9C86E0, .8f) }),
        (
            "Fade",
            () =>
                new ColorFadeGradationFilter
                {
                    _color = Style.Color(Tint.Night800, .95f),
                    _start = .25f,
                    _end = .75f,
                }
        ),
        ("Radial", () => new RadialFilter { _blurPower = 60 }),
    ];

    /// <summary>The filter that needs a second camera: it sees the figure alone.</summary>
    public static GhostFilter Ghost(Camera watcher, SceneObject figure, Transform chest, bool isNegative = false)
    {
        // Changes the figure itself, not only the filter. The watcher's mask must already include
        // this layer, as nothing here sets it.
        figure.SetLayer(GhostLayer);
        return new GhostFilter
        {
            GhostCamera = watcher,
            BaseTransform = () => chest,
            _ghostScale = 1.4f,
            _ghostBlendType = BlendMode.SCREEN,
            _ghostEnableNegativeColor = isNegative
                ? GhostFilter.NegativeCharacterColor.ACTIVATE
                : GhostFilter.NegativeCharacterColor.DIACTIVATE,
            _smmothingQuality = isNegative ? GhostFilter.SmoothingFilterQuality.SIZE_5x5 : GhostFilter.SmoothingFilterQuality.SIZE_1x1,
            _ghostColor = new(Style.Color(Tint.Night500, .8f), Style.Color(Tint.Aqua, .8f)),
        };
    }

    private static void Effects(UiKit ui, SceneObject page)
    {
        // The view of the figures is made before both rows of tabs, because their handlers work on
        // its camera.
        Put(page, 28, 118, ui.Heading("A camera, its filters, and what flies in the air", 1024));
        var figures = ui.Figure(1024, 740);
        Put(page, 28, 316, figures);
        figures.Look(new(0, 1.3f, 3.9f), new(0, 1.12f, 0), 26);
        figures.Add(9000, new(-.55f, 0, 0), 16);
        figures.Add(4, new(.55f, 0, 0), -16, "HomeIdle");
        FilterTabs(ui, page, figures);
        ThingTabs(ui, page, figures);
        Put(page, 28, 1076, ColorMap(ui, page));
    }

    /// <summary>Three strengths of red, green and blue.</summary>
    private static Element ColorMap(UiKit ui, SceneObject page)
    {
        // Side of one colour cell. It sets the size of the map and of the node that shows it, so
        // that the picture is not stretched.
        const int Cell = 37;
        var map = RenderingColorMap.Make(Cell);
        // Reads the index as three digits in base three, for red, green and blue, and halves each
        // digit to 0, .5 or 1. Index 14 has the digits 1, 1 and 2 and becomes (.5, .5, 1).
        map._colors = [.. map._colors.Select(static (_, i) => new Color(i / 9 / 2f, i / 3 % 3 / 2f, i % 3 / 2f))];
        // Its images must not move with the page.
        map.Owner.SetParent(page.GetInParents<Canvas>()!.Owner);
        // The node shows the picture that the map's own camera renders, not the map's objects
        // themselves.
        return ui.Node("colour map", RenderingColorMap.Count * Cell, Cell).Add(new TargetImage { Source = map.Get<Camera>()!.Target });
    }

    /// <summary>
    /// The tabs follow the order of Filters, with Ghost and Negative after them. With six filters
    /// these two have the indexes 6 and 7. Since the handler compares with Filters.Length, a new
    /// filter in the table moves them along by itself.
    /// </summary>
    private static void FilterTabs(UiKit ui, SceneObject page, FigureView figures)
    {
        var tabs = ui.TabGroup(1024, 66, [.. Filters.Select(f => f.Name), "Ghost", "Negative"]);
        Put(page, 28, 166, tabs);
        EffectBase? filter = null;
        Camera? watcher = null;
        tabs.SetOnTabChangeEvent(index =>
        {
            // The old filter and its camera go first, and both locals are cleared. Otherwise a
            // choice that makes nothing would leave them pointing at destroyed objects, to be
            // destroyed again at the next choice.
            filter?.Destroy();
            watcher?.Owner.Destroy();
            (filter, watcher) = (null, null);
            // Table entries make their filter alone. The last two tabs need a figure with the bone
            // b_C_Chest; when either is not found, the picture stays without a filter until a tab
            // is chosen again.
            if (index < Filters.Length)
                filter = Filters[index].Make();
            else if (figures.Animator is { } figure && figure.Owner.FindDeep("b_C_Chest") is { } chest)
            {
                var seen = figures.Camera;
                // Made as a child of the camera it accompanies, with the same field of view and
                // far distance, so that the ghost fits the figure in the main picture. Its target
                // has the 1024 by 740 of the figure view for the same reason.
                watcher = new SceneObject("ghost camera", seen.Owner).Add(
                    new Camera
                    {
                        Mask = 1u << GhostLayer,
                        Depth = seen.Depth - 1,
                        FieldOfView = seen.FieldOfView,
                        Far = seen.Far,
                        Target = new RenderTarget("ghost", 1024, 740),
                    }
                );
                // Ghost sits exactly at Filters.Length and Negative one above, so that only the
                // latter passes this test.
                filter = Ghost(watcher, figure.Owner, chest.Transform, isNegative: index > Filters.Length);
            }
            // Null after the None tab, and when the figure or its chest was not found.
            if (filter != null)
                figures.Camera.Owner.Add(filter);
        });
    }

    /// <summary>
    /// Works like FilterTabs, but with whole scene objects. Each entry holds a function, so that
    /// every choice builds fresh lines, and Clear air returns null to leave the view empty.
    /// </summary>
    private static void ThingTabs(UiKit ui, SceneObject page, FigureView figures)
    {
        (string Name, Func<SceneObject?> Make)[] things =
        [
            ("Clear air", () => null),
            (
                "Focus",
                () =>
                    Lines(
                        0,
                        new()
                        {
                            _radius = .8f,
                            _radiusRand = .5f,
                            _lineAngle = .5f,
                            _lineAngleRand = 1,
                            _spanRand = 4,
                            _rebuildTime = .08f,
                        }
                    )
            ),
            // Streaks run to both sides of their object, so that it stands beside the picture's middle.
            (
                "Streaks",
                () =>
                    Lines(
                        1.2f,
                        new()
                        {
                            _isSpeedLine = true,
                            _lineNum = 36,
                            _span = .09f,
                            _spanRand = .05f,
                            _rot = 90,
                            _radiusRand = 2,
                            _lineAngle = .1f,
                            _lineAngleRand = .4f,
                            _rebuildTime = .08f,
                        }
                    )
            ),
        ];
        // The names come from the same array that the handler indexes, which keeps tabs and things
        // in step.
        var tabs = ui.TabGroup(1024, 60, [.. things.Select(thing => thing.Name)]);
        Put(page, 28, 244, tabs);
        SceneObject? shown = null;
        tabs.SetOnTabChangeEvent(index =>
        {
            // Nothing is shown before the first choice or after Clear air, hence the null checks
            // here and at the parenting.
            shown?.Destroy();
            shown = things[index].Make();
            shown?.SetParent(figures.Camera.Owner);
        });
    }

    // All effects are in front of the camera, which looks along their +z.

    private static SceneObject Lines(float x, IntensiveLine.Data data)
    {
        // Each set of lines gets its own object, whose position can be shifted by x without
        // touching the camera: 0 for Focus, 1.2 for Streaks.
        var lines = new SceneObject("lines");
        lines.Transform.LocalPosition = new(x, 0, 5);
        // Add returns the component, and Owner leads back from it to the object that the caller
        // parents and later destroys.
        return lines.Add(new IntensiveLine { _color = Color.White.WithAlpha(.55f), _data = data }).Owner;
    }
}
