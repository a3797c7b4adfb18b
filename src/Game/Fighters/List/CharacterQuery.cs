using System.Globalization;
using System.Text;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>
/// Finds fighters by words: <c>level&gt;=20 &amp; @harbour</c>. A word is a value with a limit (<c>level20-60</c>), a tag by its whole name
/// (<c>@harbour</c>), the number of a fighter's card, or a part of a name.
/// </summary>
public static class CharacterQuery
{
    private static readonly string[] operators = [">=", "≧", "<=", "≦", "-", ">", "<"];

    /// <summary>The values with which a word can begin, in the order in which they are tried.</summary>
    private static readonly (TextId Words, Func<UnitInfo, int> Of)[] keywords =
    [
        // Fighters who are not there yet have no level.
        (Texts.Com.SortLevel, static unit => unit.Owned == null ? -1 : unit.Level),
        (Texts.Com.SortHealth, static unit => unit.WithTitles.health),
        (Texts.Com.SortPower, static unit => unit.WithTitles.combat_power),
        (Texts.Com.SortStrikeAttack, static unit => unit.WithTitles.strike_atk),
        (Texts.Com.SortShotAttack, static unit => unit.WithTitles.shot_atk),
        (Texts.Com.SortStrikeDefence, static unit => unit.WithTitles.strike_def),
        (Texts.Com.SortShotDefence, static unit => unit.WithTitles.shot_def),
        (Texts.Com.SortLuck, static unit => unit.WithTitles.cri),
        (Texts.Com.SortEnergy, static unit => unit.WithTitles.energy_gauge_recovery),
    ];

    /// <param name="withArts">A word also finds the name of the special card.</param>
    public static Func<UnitInfo, bool> Parse(World world, string text, bool withArts = false) =>
        // Letters of a Japanese keyboard are twice as wide.
        TextQuery.Parse<UnitInfo>(world, text.Normalize(NormalizationForm.FormKC), word => Wish(world, word, withArts));

    /// <summary>A tag as a word of a query.</summary>
    public static string Tag(World world, int element) => $"@{Joined(Words.Of(world, Kind.ELEMENT_NAME, element))}";

    private static Func<UnitInfo, bool> Wish(World world, string word, bool withArts)
    {
        foreach (var (words, valueOf) in keywords)
            if (Joined(Words.Of(world, words)) is var name && word.StartsWith(name, StringComparison.CurrentCultureIgnoreCase))
                return IsWithin(LimitsOf(word[name.Length..]), valueOf);
        if (word is ['@', .. var tag])
            return unit => tag == "" || CharacterSearch.TagsOf(world, unit).Any(name => TextQuery.Same(Joined(name), tag));
        return unit =>
            TextQuery.Holds(Words.Of(world, Kind.CHARACTER_NAME, unit.Row.character_standard_name_id), word)
            || TextQuery.Same(unit.Row.character_card_number, word)
            || withArts
                && Master.character_arts_spec_master.GetData(unit.Spec?.special_arts_spec_id ?? -1) is { } art
                && TextQuery.Holds(Words.Of(world, Kind.ARTS_NAME, art.arts_name_id), word);
    }

    private static Func<UnitInfo, bool> IsWithin((long Least, long Most) limits, Func<UnitInfo, int> valueOf) =>
        unit => valueOf(unit) is var value && (limits.Least < 0 || value >= limits.Least) && (limits.Most < 0 || value <= limits.Most);

    /// <summary>
    /// A limit can stand on either side of its sign; -1 is an open one. A strict sign leaves out only the upper limit itself.
    /// </summary>
    private static (long Least, long Most) LimitsOf(string rest)
    {
        if (Array.Find(operators, sign => rest.Contains(sign, StringComparison.Ordinal)) is not { } found)
            return NumberOf(rest) is >= 0 and var exact ? (exact, exact) : (0, 0);
        var at = rest.IndexOf(found, StringComparison.Ordinal);
        var (left, right) = (NumberOf(rest[..at]), NumberOf(rest[(at + found.Length)..]));
        return found switch
        {
            ">=" or "≧" => (right, left),
            ">" => (right, left > 0 ? left - 1 : left),
            "<" => (left, right > 0 ? right - 1 : right),
            _ => (left, right),
        };
    }

    private static int NumberOf(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : -1;

    /// <summary>Spaces separate the words of a query, so names are compared without them.</summary>
    private static string Joined(string name) => name.Replace(" ", "").Replace("&", "");
}
