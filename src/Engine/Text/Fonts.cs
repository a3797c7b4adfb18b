using SkiaSharp;

namespace Vortan.Engine.Text;

/// <summary>
/// The fonts of the game: M PLUS 1 comes with it; other scripts use what the system has. A missing font never
/// stops anything, its letters only look plainer.
/// </summary>
public static class Fonts
{
    private static readonly Lazy<Dictionary<int, SKTypeface>> own = new(LoadOwn);
    private static readonly Dictionary<(int Letter, int Weight), SKTypeface> fallbacks = [];
    private static readonly Dictionary<SKTypeface, SKFont> probes = [];
    private static readonly Lock gate = new();

    /// <summary>The nearest weight of the game's own font: 500, 700, 800 or 900.</summary>
    public static SKTypeface Main(int weight)
    {
        if (own.Value.Count == 0) return SKTypeface.Default;
        return own.Value.MinBy(f => Math.Abs(f.Key - weight)).Value;
    }

    /// <summary>The font that has this letter, preferring the game's own.</summary>
    public static SKTypeface For(int letter, int weight)
    {
        var main = Main(weight);
        lock (gate)
        {
            if (!probes.TryGetValue(main, out var probe)) probes[main] = probe = new SKFont(main);
            if (probe.GetGlyph(letter) != 0) return main;
            if (fallbacks.TryGetValue((letter, weight), out var known)) return known;
            var found = SKFontManager.Default.MatchCharacter(null, new SKFontStyle(weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright), null, letter);
            return fallbacks[(letter, weight)] = found ?? main;
        }
    }

    private static Dictionary<int, SKTypeface> LoadOwn()
    {
        var fonts = new Dictionary<int, SKTypeface>();
        var folder = Path.Combine(AppContext.BaseDirectory, "fonts");
        foreach (var (weight, name) in new[] { (500, "Medium"), (700, "Bold"), (800, "ExtraBold"), (900, "Black") })
        {
            var file = Path.Combine(folder, $"Mplus1-{name}.otf");
            if (File.Exists(file) && SKTypeface.FromFile(file) is { } typeface) fonts[weight] = typeface;
        }
        if (fonts.Count == 0) Log.Warning("The game's font is missing; texts use the system's.");
        return fonts;
    }
}
