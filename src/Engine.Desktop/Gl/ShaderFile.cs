using System.Reflection;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>
/// One embedded shader. Lines that begin with "//!" tell the renderer what to do with it: the first names its kind,
/// whose frame in Shaders/Kinds supplies inputs and main(); the others are explained at the properties below.
/// </summary>
internal sealed class ShaderFile
{
    private readonly string code;

    private ShaderFile(string name, string text)
    {
        (Name, code) = (name, text);
        string[][] marks =
        [
            .. text.Split('\n')
                .Where(l => l.StartsWith("//!"))
                .Select(l => l[3..].Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)),
        ];
        bool Has(string mark) => marks.Any(m => m[0] == mark);
        Kind = marks[0][0];
        Passes = [.. marks.Where(m => m[0] == "pass").Select(m => new Pass(m[1], m.Length > 2 ? m[2].TrimStart('/') : "1"))];
        (IsOver, IsUnder, IsInside, IsDouble) = (Has("over"), Has("under"), Has("inside"), Has("double"));
        IsLight = marks.Any(m => m is ["over", "light"]);
        IsCut = Has("cut");
        IsTurning = Has("turning");
        Rare = [.. marks.Where(m => m[0] == "rare").SelectMany(m => m[1..])];
        Rich = [.. marks.Where(m => m[0] == "rich").SelectMany(m => m[1..])];
        Card = [.. marks.Where(m => m[0] == "card").SelectMany(m => m[1..])];
        First = marks.FirstOrDefault(m => m[0] == "first")?[1];
        Then = marks.FirstOrDefault(m => m[0] == "then")?[1];
    }

    public string Name { get; }
    public string Kind { get; }

    /// <summary>Pictures that a filter paints before its result, each a part of the full size: a number or the name of a property.</summary>
    public Pass[] Passes { get; }

    /// <summary>"over": a filter whose result is blended over the picture; only its passes read that.</summary>
    public bool IsOver { get; }

    /// <summary>"over light": it fills what is left to white.</summary>
    public bool IsLight { get; }

    /// <summary>"under": it fills what no surface covers.</summary>
    public bool IsUnder { get; }

    /// <summary>"inside": a mesh shows its back faces only.</summary>
    public bool IsInside { get; }

    /// <summary>"double": a mesh shows both faces.</summary>
    public bool IsDouble { get; }

    /// <summary>"cut": a mesh ends where it writes a gl_ClipDistance[0] below 0.</summary>
    public bool IsCut { get; }

    /// <summary>"turning": a picture of the interface that turns, and may be larger than the window.</summary>
    public bool IsTurning { get; }

    /// <summary>"rare NAMES": properties that mostly keep their value. While all of them do, a second program without them serves, which costs less.</summary>
    public string[] Rare { get; }

    /// <summary>"rich NAMES": a third program, with RICH defined, serves materials that have any of these. Software pays for all code, used or not.</summary>
    public string[] Rich { get; }

    /// <summary>"card NAMES": the same, but only with a graphics card.</summary>
    public string[] Card { get; }

    /// <summary>"first NAME": a filter's function that settles most pixels cheaply. Only what it discards is left to the result.</summary>
    public string? First { get; }

    /// <summary>"then NAME": a second shader that draws the same meshes after the first.</summary>
    public string? Then { get; }

    public sealed record Pass(string Name, string Divisor)
    {
        public string Input { get; } = "_" + Name;
        public int? Fixed { get; } = int.TryParse(Divisor, out var number) ? number : null;
    }

    public static ShaderFile? Find(string name) => Read(name) is { } text ? new ShaderFile(name, text) : null;

    /// <summary>The whole source of one stage. Filters are compiled once per pass, with main() calling the pass's function.</summary>
    /// <param name="variant">PLAIN without what only the rare properties need, RICH with what the rich ones need, or empty.</param>
    public string Source(bool isVertex, string function, string variant)
    {
        var inputs = string.Concat(Passes.Select(p => $"uniform sampler2D {p.Input};\n"));
        var main = Kind == "filter" && !isVertex ? $"\nvoid main() {{ colour = {function}(at); }}\n" : "";
        var body = Kind == "mesh" || !isVertex ? code : "";
        return $"#version 330 core\n#define {(isVertex ? "VERTEX" : "FRAGMENT")}\n{(variant == "" ? "" : $"#define {variant}\n")}{(IsTurning ? "#define TURNING\n" : "")}{Read("Frame")}{Read(Kind)}{(isVertex ? "" : inputs)}\n#line 1\n{body}{main}";
    }

    private static string? Read(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name);
        return stream == null ? null : new StreamReader(stream).ReadToEnd();
    }
}
