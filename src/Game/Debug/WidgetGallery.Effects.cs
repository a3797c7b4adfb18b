using System.Collections;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;

namespace Vortan.Game.Debug;

public sealed partial class WidgetGallery
{
    /// <summary>Each filter as it would be used, for a camera of its own.</summary>
    public static readonly (string Name, Func<EffectBase?> Make)[] Filters =
    [
        ("None", () => null),
        ("Bloom", () => new BloomFilter { _threshold = .82f, _gain = .45f }),
        ("Diffusion", () => new DiffusionFilter { _dispersion = 40, _quality = DiffusionFilter.Quality.HALF, _blendRate = .8f }),
        ("Colour", () => new ColorFilter { _mode = BlendMode.MUL, _color = Style.Color(0x9C86E0, .8f) }),
        ("Fade", () => new ColorFadeGradationFilter { _color = Style.Color(Tint.Night800, .95f), _start = .25f, _end = .75f }),
        ("Radial", () => new RadialFilter { _blurPower = 60 }),
        ("Blur", () => new FinalGauss { Resolution = 6 }),
    ];

    private static void Effects(UiKit ui, SceneObject page)
    {
        Put(page, 28, 118, ui.Heading("Filters of a camera", 500));
        var figures = ui.Figure(1024, 620);
        Put(page, 28, 260, figures);
        figures.Look(new(0, 1.3f, 3.6f), new(0, 1.15f, 0), 26);
        figures.Add(9000, new(-.55f, 0, 0), 16);
        figures.Add(4, new(.55f, 0, 0), -16, "HomeIdle");
        var filters = ui.TabGroup(1024, 72, [.. Filters.Select(f => f.Name)]);
        Put(page, 28, 166, filters);
        var lines = new SceneObject("lines", figures.Camera.Owner).Add(new IntensiveLine { Enabled = false, _color = Color.White.WithAlpha(.55f) });
        var kinds = ui.TabGroup(500, 52, "No lines", "Focus", "Streaks");
        kinds.SetOnTabChangeEvent(index =>
        {
            lines.Enabled = index > 0;
            // Streaks run to both sides of their object, so that it stands beside the picture's middle.
            lines.Transform.LocalPosition = new(index == 1 ? 0 : 1.2f, 0, 5);
            lines._data = index == 1
                ? new() { _radius = .8f, _radiusRand = .5f, _lineAngle = .5f, _lineAngleRand = 1, _spanRand = 4, _rebuildTime = .08f }
                : new() { _isSpeedLine = true, _lineNum = 36, _span = .09f, _spanRand = .05f, _rot = 90, _radiusRand = 2, _lineAngle = .1f, _lineAngleRand = .4f, _rebuildTime = .08f };
        });
        Put(page, 552, 104, kinds);
        EffectBase? filter = null;
        filters.SetOnTabChangeEvent(index =>
        {
            filter?.Destroy();
            if ((filter = Filters[index].Make()) != null) figures.Camera.Owner.Add(filter);
        });

        Put(page, 28, 906, ui.Heading("Masks and covers", 1024));
        var sky = Surfaces.Paint("gallery sky", 324, 300, default, 0, (p, _) => { p.Backdrop((0, 0x4A7BE8), (1, 0xFFD0C4)); p.Cloud(160, 230, 300, 5, (Tint.White, 0xB9C8F4), 0x8FA2E0); p.Kite(160, 110, 60, Tint.Lime, Tint.Coral); });
        SceneObject Scene(params ReadOnlySpan<Element> over)
        {
            var scene = ui.Node("scene", 324, 300, ui.Picture(sky));
            foreach (var element in over) element.Object.SetParent(scene, keepWorld: false);
            return scene;
        }
        var spot = ui.Node("spot", 324, 300).Add(new Image()).Owner.Add(new CircleMask { Color = Style.Color(Tint.Night900, .86f) });
        spot.SetSize(0, 74);
        spot.SetPosition(0, new(0, 30));
        spot.SetSize(1, 34);
        spot.SetPosition(1, new(-96, -90));
        Put(page, 28, 956, Scene(spot));

        var masked = ui.Picture(sky);
        masked.Owner.Add(new ImageMask { MaskTexture = Surfaces.Paint("gallery mask", 324, 300, default, 0, (p, box) => { using var kite = Shapes.Kite(box, 120); p.Fill(kite, Tint.White); }).Texture });
        Put(page, 378, 956, masked);

        var cover = ui.Node("cover", 324, 300).Add(new Image { Color = Style.Color(Tint.Night700) });
        var rule = cover.Owner.Add(new RuleFade { RuleTexture = Surfaces.Paint("gallery rule", 324, 300, default, 0, (p, _) => p.Orb(162, 150, 230, Tint.White, 1, 0)).Texture, FadeStrengh = .5f });
        Put(page, 728, 956, Scene(cover));
        rule.Run(Breathe(rule));

        Put(page, 28, 1290, ui.Heading("Effects on letters", 1024));
        Text Word(string word, float outline = 0) => ui.Label(word, new TextStyle(104, 900) { Lean = .2f, Outline = outline }, width: 500);
        var gold = Word("GOLD", 6);
        gold.Owner.Add(new GradationMesh { gradationType = GradationMesh.GradationType.Vertical, gradient = new(Style.Color(0xC9780E), Style.Color(Tint.Gold), Style.Color(0xFFF6C8), Style.Color(Tint.Gold)) });
        Put(page, 40, 1344, gold);
        var prism = Word("PRISM");
        prism.Owner.Add(new GradationMesh { gradationType = GradationMesh.GradationType.Horizontal, gradient = new([.. Emblem.Rarities[2].Select(c => Style.Color(c))]) });
        Put(page, 560, 1344, prism);
        var letters = Word("WIND", 4);
        letters.Owner.Add(new GradationMesh { gradationType = GradationMesh.GradationType.Sprite, topLeftColor = Style.Color(Tint.LimeHigh), topRightColor = Style.Color(Tint.Lime), bottomLeftColor = Style.Color(Tint.Aqua), bottomRightColor = Style.Color(Tint.AquaLow) });
        Put(page, 40, 1490, letters);
        var block = Word("BLOCK");
        block.Owner.Add(new FillingShadow { effectColor = Style.Color(Tint.LimeLip), effectDistance = new(10, -10) });
        block.Color = Style.Color(Tint.LimeHigh);
        Put(page, 560, 1490, block);

        Put(page, 28, 1650, ui.Heading("Change of screens", 1024));
        var (forward, back) = (ui.Button("Forward", ButtonLook.Primary, 420, 108), ui.Button("Back", ButtonLook.Light, 420, 108));
        Put(page, 580, 1710, forward);
        Put(page, 80, 1710, back);
        var sweep = ui.Sweep();
        ui.Node("sweep canvas", children: sweep).Add(new Canvas { SortingOrder = 500 }).Owner.SetParent(page, keepWorld: false);
        forward.onClick += () => { sweep.isBack = false; sweep.Run(Change(sweep)); };
        back.onClick += () => { sweep.isBack = true; sweep.Run(Change(sweep)); };
    }

    private static IEnumerator Change(SlatSweep sweep)
    {
        yield return sweep.Cover();
        yield return Wait.Seconds(.1f);
        yield return sweep.Clear();
    }

    private static IEnumerator Breathe(RuleFade fade)
    {
        while (true)
        {
            yield return Tween.Between(fade, 0, 1, 1.4f, share => fade.FadeStrengh = share, Eases.InOutSine);
            yield return Tween.Between(fade, 1, 0, 1.4f, share => fade.FadeStrengh = share, Eases.InOutSine);
        }
    }
}
