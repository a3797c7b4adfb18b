/*
 * Turns the text cells of a sheet row into typed values. The typed readers of ScenarioRow go
 * through its indexer, which gives an empty string for a missing column or a short row, so missing
 * and empty cells are treated alike. A fallback stands in for an empty cell and never hides one
 * that is filled but unreadable. Cells does the parsing of colours, loops and vectors: Color and
 * Loop answer null, which the row turns into an exception with its place, while the vector readers
 * throw by themselves.
 */
using System.Globalization;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Scenario.Sheets;

/// <summary>A cell that cannot be what its column needs.</summary>
public sealed class ScenarioException(string message) : Exception(message);

/// <summary>One row, read by the names of its columns. A reader without a fallback needs a filled cell.</summary>
public sealed class ScenarioRow(ScenarioSheet sheet, string[] cells, int number)
{
    /// <summary>Where an author finds the row.</summary>
    public string Place => $"{sheet.name}, row {number}";

    /// <summary>Empty for a missing cell.</summary>
    public string this[string column] =>
        Array.IndexOf(sheet.columns, column) is >= 0 and var at && at < cells.Length ? cells[at] ?? "" : "";

    public bool IsEmpty(string column) => this[column] == "";

    public string Text(string column) => this[column] is { Length: > 0 } text ? text : throw Wrong(column, "is empty");

    public string Text(string column, string fallback) => this[column] is { Length: > 0 } text ? text : fallback;

    /// <summary>
    /// Takes whole numbers only: "1.5" throws even when there is a fallback.
    /// </summary>
    public int Int(string column, int? fallback = null) =>
        Read(
            column,
            fallback,
            static text => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : null
        );

    /// <summary>
    /// The invariant culture makes the point the decimal sign on every machine; "1,5" is refused.
    /// </summary>
    public float Float(string column, float? fallback = null) =>
        Read(
            column,
            fallback,
            static text => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : null
        );

    /// <summary>
    /// Takes "true" and "false" in any case; "1" or "yes" throws.
    /// </summary>
    public bool Flag(string column, bool? fallback = null) =>
        Read(column, fallback, static text => bool.TryParse(text, out var value) ? value : null);

    /// <summary>
    /// An empty cell gives one empty string, not an empty array, and spaces around the commas stay
    /// in the parts.
    /// </summary>
    public string[] List(string column) => this[column].Split(',');

    public Ease Ease(string column) => IsEmpty(column) ? Eases.Linear : Eases.Named(this[column]) ?? throw Wrong(column, "names no easing");

    /// <summary>
    /// An empty cell does not throw, because Cells.Loop reads it as Clamp.
    /// </summary>
    public WrapMode Loop(string column) => Cells.Loop(this[column]) ?? throw Wrong(column, "names no kind of loop");

    /// <summary>
    /// A malformed cell throws from Cells, with the cell's text in the message but not the row's
    /// place.
    /// </summary>
    public Vector2 Vector2(string column, Vector2 fallback) => Cells.Vector2(this[column], fallback);

    public Vector3 Vector3(string column, Vector3 fallback) => Cells.Vector3(this[column], fallback);

    /// <summary>
    /// The fallback is text as well and goes through the same parser, so it must be a valid colour
    /// itself.
    /// </summary>
    public Color Color(string column, string fallback) => Cells.Color(Text(column, fallback)) ?? throw Wrong(column, "is no colour");

    /// <summary>
    /// A null fallback marks the cell as required. With a fallback of 3, Int gives 3 for an empty
    /// cell and 7 for "7", but throws for "abc".
    /// </summary>
    private T Read<T>(string column, T? fallback, Func<string, T?> read)
        where T : struct =>
        this[column] is { Length: > 0 } text
            ? read(text) ?? throw Wrong(column, $"cannot be '{text}'")
            : fallback ?? throw Wrong(column, "is empty");

    /// <summary>
    /// Builds the exception without throwing it, so that callers can write it after "?? throw".
    /// </summary>
    private ScenarioException Wrong(string column, string what) => new($"{Place}: {column} {what}.");
}

/// <summary>How values are written in cells.</summary>
public static class Cells
{
    /// <summary>"x=1 y=2", or one number for all axes. Axes that are not named keep the fallback.</summary>
    public static Vector2 Vector2(string cell, Vector2 fallback)
    {
        // Borrows the three-axis reader with z at 0. Since the allowed axes are "xy", a cell with
        // "z=1" throws.
        var all = Axes(cell, new(fallback, 0), "xy", "Parse Scale2D Error ");
        return new(all.X, all.Y);
    }

    public static Vector3 Vector3(string cell, Vector3 fallback) => Axes(cell, fallback, "xyz", "Parse Scale3D Error ");

    /// <summary>
    /// Names are found in any case and lead to "#" text, so they pass through the same digit parser
    /// as a written code.
    /// </summary>
    private static readonly Dictionary<string, string> colorNames = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = "#FF0000",
        ["cyan"] = "#00FFFF",
        ["aqua"] = "#00FFFF",
        ["blue"] = "#0000FF",
        ["darkblue"] = "#0000A0",
        ["lightblue"] = "#ADD8E6",
        ["purple"] = "#800080",
        ["yellow"] = "#FFFF00",
        ["lime"] = "#00FF00",
        ["fuchsia"] = "#FF00FF",
        ["magenta"] = "#FF00FF",
        ["white"] = "#FFFFFF",
        ["silver"] = "#C0C0C0",
        ["grey"] = "#808080",
        ["black"] = "#000000",
        ["orange"] = "#FFA500",
        ["brown"] = "#A52A2A",
        ["maroon"] = "#800000",
        ["green"] = "#008000",
        ["olive"] = "#808000",
        ["navy"] = "#000080",
        ["teal"] = "#008080",
    };

    /// <summary>"#" with 3, 4, 6 or 8 digits, or a name; null for anything else.</summary>
    public static Color? Color(string text)
    {
        // An unknown name stays as it is, has no "#", and so ends up with no digits and a null
        // result.
        text = colorNames.GetValueOrDefault(text, text);
        var digits = text.StartsWith('#') ? text[1..] : "";
        // Short forms double every digit: "#F80" becomes FF8800, and a fourth digit becomes the
        // alpha pair.
        if (digits.Length is 3 or 4)
            digits = string.Concat(digits.Select(static c => new string(c, 2)));
        if (
            digits.Length is not (6 or 8)
            || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)
        )
            return null;
        // With 8 digits the last two are alpha. "#FF000080" gives the colour FF0000 and an alpha
        // of 128 / 255, about 0.5.
        return digits.Length == 8 ? Engine.Drawing.Color.Hex(value >> 8, (value & 255) / 255f) : Engine.Drawing.Color.Hex(value);
    }

    /// <summary>
    /// Case matters here: "Loop" or "pingpong" gives null.
    /// </summary>
    public static WrapMode? Loop(string text) =>
        text switch
        {
            "" or "none" => WrapMode.Clamp,
            "loop" => WrapMode.Loop,
            "pingPong" => WrapMode.PingPong,
            _ => null,
        };

    private static Vector3 Axes(string cell, Vector3 value, string axes, string error)
    {
        if (cell == "")
            return value;
        // A lone number replaces the fallback on all axes: "2" gives 2, 2, 2.
        if (TryNumber(cell, out var all))
            return new(all);
        foreach (var token in cell.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // Spaces separate the axes, so "x = 1" fails at its first token, "x". "x=" fails too,
            // as no number follows.
            if (token is not [var axis, '=', ..] || !axes.Contains(axis) || !TryNumber(token[2..], out var number))
                throw new ScenarioException(error + cell);
            // The letters x, y and z follow one another, so the difference is the index: 'y' - 'x'
            // is 1. The check above keeps it from 0 to 2. An axis named twice takes the later
            // number.
            value[axis - 'x'] = number;
        }
        return value;
    }

    private static bool TryNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
}
