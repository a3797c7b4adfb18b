using System.Collections.Concurrent;
using SkiaSharp;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Text;
using Vortan.Look;
using Vortan.Rules.Master;

namespace Vortan.Assets.Bundles;

/// <summary>
/// Replaces a bundle that hasn't been made yet, so that screens run before their content exists: pictures are tiles with their name,
/// other things are empty. Each bundle is logged once.
/// </summary>
public sealed class PlaceholderBundle : Bundle
{
    private const int Side = 200;
    private readonly ConcurrentDictionary<(Type, string), LoadedAsset?> made = new();

    public PlaceholderBundle(string name)
        : base(name) => Log.Warning($"No bundle {name}: a placeholder stands in for it.");

    public override IReadOnlyList<string> AssetNames => [];

    public override LoadedAsset? Load(Type type, string asset = "") =>
        made.GetOrAdd(
            (type, asset == "" ? Name[(Name.LastIndexOf('/') + 1)..] : asset),
            static key => Make(key.Item1, key.Item2) is { } value ? new LoadedAsset(key.Item2, value) : null
        );

    private static object? Make(Type type, string name) =>
        type == typeof(Sprite) ? new Sprite(name, Tile(name))
        : type == typeof(Texture) ? Tile(name)
        : type == typeof(TextAsset) ? new TextAsset(name, [])
        : type == typeof(LanguageMasterData) ? new LanguageMasterData()
        // Bodies, places and sounds can't be made up: these objects are hollow, and even their required members are null. They are
        // still better than null, for which some screens would wait for ever.
        : type.GetConstructor([])?.Invoke(null);

    private static Texture Tile(string name)
    {
        using var painter = new Painter(Side, Side);
        using var shape = Shapes.Kite(Shapes.Area(8, 8, Side - 16, Side - 16), 40, 10);
        painter.Fill(shape, (Tint.Night600, Tint.Night800));
        painter.Edge(shape, 4, Tint.Violet);
        using var font = new SKFont(FontFamily.Main.For('a', 700), 40);
        font.Size *= Math.Min(1, (Side - 40) / font.MeasureText(name));
        using var ink = new SKPaint { IsAntialias = true, Color = Painter.Color(Tint.Mist) };
        painter.Canvas.DrawText(name, Side / 2, Side / 2 + 9, SKTextAlign.Center, font, ink);
        return painter.ToTexture(name);
    }
}
