/*
 * Reads the plain class rules of a style sheet into a table from class name, without its dot, to
 * look. Read finds each rule with Classes, splits its body into keys and values with Rules, and
 * converts those it knows; a value that is missing or can't be read becomes null.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Vortan.Game.Ui;

/// <summary>How words of one class look on a page of the harbour office.</summary>
/// <param name="Ground">A box behind them.</param>
public sealed partial record PageLook(uint? Color, float? Size, int? Weight, Align? Align, uint? Ground)
{
    /// <summary>
    /// The dot must follow the start of the sheet or a closing brace, with only space between, so
    /// "p.a", ".a .b" and ".a:hover" don't match.
    /// </summary>
    [GeneratedRegex(@"(?<=^|\})\s*\.(?<name>[\w-]+)\s*\{(?<rules>[^}]*)\}")]
    private static partial Regex Classes();

    /// <summary>
    /// Drops a leading # and a trailing px: "font-size: 24px" gives 24. Values of several words or
    /// with a decimal point don't match.
    /// </summary>
    [GeneratedRegex(@"(?<=^|[;\s])(?<key>[a-z-]+)\s*:\s*#?(?<value>[\w]+?)(px)?\s*(?=;|$)")]
    private static partial Regex Rules();

    /// <summary>Takes the rules of single classes from a style sheet, and leaves all others out.</summary>
    public static Dictionary<string, PageLook> Read(string css)
    {
        var looks = new Dictionary<string, PageLook>();
        foreach (Match part in Classes().Matches(css))
        {
            var rules = new Dictionary<string, string>();
            foreach (Match rule in Rules().Matches(part.Groups["rules"].Value))
                rules[rule.Groups["key"].Value] = rule.Groups["value"].Value;
            // A later rule for the same class replaces the whole look, without merging the two.
            looks[part.Groups["name"].Value] = new(
                Hex("color"),
                Number("font-size"),
                Number("font-weight"),
                rules.GetValueOrDefault("text-align") switch
                {
                    "left" => Engine.Text.Align.Left,
                    "center" => Engine.Text.Align.Center,
                    "right" => Engine.Text.Align.Right,
                    _ => null,
                },
                Hex("background")
            );

            uint? Hex(string key) =>
                uint.TryParse(rules.GetValueOrDefault(key), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var color)
                    ? color
                    : null;
            // Takes digits alone, so a weight of "bold" gives null.
            int? Number(string key) =>
                int.TryParse(rules.GetValueOrDefault(key), NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : null;
        }
        return looks;
    }
}
