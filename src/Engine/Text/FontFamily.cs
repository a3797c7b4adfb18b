using SkiaSharp;

namespace Vortan.Engine.Text;

/// <summary>
/// One typeface in several weights. M PLUS 1 comes with the game, and DejaVu Sans for signs that it lacks; other
/// languages use what the system has. A missing font never stops anything, its letters only look plainer.
/// </summary>
public sealed class FontFamily
{
    private static readonly (int Weight, string Name)[] weights =
    [
        (500, "Medium"),
        (700, "Bold"),
        (800, "ExtraBold"),
        (900, "Black"),
        (400, "Regular"),
    ];

    // Skia's build without system dependencies knows no installed fonts, so their files are looked up by name.
    private static readonly Lazy<Dictionary<string, string>> installed = new(FindInstalled);
    private static readonly Lock gate = new();

    public static FontFamily Main { get; } = new("M PLUS 1", "Mplus1-");
    private static readonly FontFamily[] others = [new("Noto Sans CJK JP", "NotoSansCJK-"), new("DejaVu Sans", "DejaVuSans-")];

    private readonly string name,
        filePrefix;
    private readonly Lazy<List<Face>> faces;
    private readonly Dictionary<(int Letter, int Weight), SKTypeface> known = [];

    private FontFamily(string name, string filePrefix)
    {
        (this.name, this.filePrefix) = (name, filePrefix);
        faces = new(Load);
    }

    private sealed record Face(int Weight, SKTypeface Typeface, SKFont Probe);

    /// <summary>The typeface for a letter: this family's nearest weight, or the first other one that has the letter.</summary>
    public SKTypeface For(int letter, int weight)
    {
        lock (gate)
        {
            if (known.TryGetValue((letter, weight), out var found))
                return found;
            return known[(letter, weight)] = Find(letter, weight);
        }
    }

    /// <summary>Japanese keyboards write wide forms of Latin signs. Those that this font lacks take their usual form; no letter changes its place.</summary>
    public string InKnownSigns(string text)
    {
        const char First = '！',
            Last = '～';
        if (!text.AsSpan().ContainsAnyInRange(First, Last))
            return text;
        return string.Create(
            text.Length,
            text,
            (known, source) =>
            {
                for (var i = 0; i < source.Length; i++)
                {
                    var sign = source[i];
                    known[i] =
                        sign is < First or > Last || Has(sign, 500) != null ? sign
                        : sign == Last ? '〜'
                        : (char)(sign - First + '!');
                }
            }
        );
    }

    private SKTypeface Find(int letter, int weight)
    {
        if (Has(letter, weight) is { } own)
            return own;
        foreach (var other in others)
            if (other.Has(letter, weight) is { } found)
                return found;
        return SKFontManager.Default.MatchCharacter(null, Style(weight), null, letter) ?? Nearest(weight)?.Typeface ?? SKTypeface.Default;
    }

    private SKTypeface? Has(int letter, int weight) =>
        Nearest(weight) is { } face && face.Probe.GetGlyph(letter) != 0 ? face.Typeface : null;

    private Face? Nearest(int weight) => faces.Value.MinBy(f => Math.Abs(f.Weight - weight));

    private List<Face> Load()
    {
        var found = new List<Face>();
        foreach (var (weight, suffix) in weights)
        {
            var own = Path.Combine(AppContext.BaseDirectory, "fonts", $"{filePrefix}{suffix}");
            var file =
                File.Exists(own + ".otf") ? own + ".otf"
                : File.Exists(own + ".ttf") ? own + ".ttf"
                : installed.Value.GetValueOrDefault(filePrefix + suffix);
            var typeface = file != null ? SKTypeface.FromFile(file) : SKFontManager.Default.MatchFamily(name, Style(weight));
            if (typeface != null)
                found.Add(new Face(weight, typeface, new SKFont(typeface)));
        }
        // The others only stand in for single signs, and the next one may have them.
        if (found.Count == 0 && this == Main)
            Log.Warning($"The font {name} is missing; its texts use another one.");
        return found;
    }

    private static SKFontStyle Style(int weight) => new(weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);

    private static Dictionary<string, string> FindInstalled()
    {
        var files = new Dictionary<string, string>();
        if (!OperatingSystem.IsLinux())
            return files;
        foreach (
            var folder in new[]
            {
                "/usr/share/fonts",
                "/usr/local/share/fonts",
                Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts"),
            }
        )
        {
            if (!Directory.Exists(folder))
                continue;
            var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
            foreach (var file in Directory.EnumerateFiles(folder, "*.?t?", options))
                files.TryAdd(Path.GetFileNameWithoutExtension(file), file);
        }
        return files;
    }
}
