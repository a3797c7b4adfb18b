using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>
/// Fighters by words: <c>level&gt;=20 &amp; harbour</c>. A wish is a value with a limit (<c>level20-60</c>), named as in the orders of the
/// list, a tag by its whole name (<c>@harbour</c>), or a part of what is said about a fighter.
/// </summary>
public static partial class CharacterQuery
{
    [GeneratedRegex(@"^(?<key>[^<>=≧≦\d-]+)(?<left>\d*)(?<sign>>=|<=|[≧≦><=-])?(?<right>\d*)$")]
    private static partial Regex Limit();

    public static Func<UnitInfo, bool> Parse(World world, string text) =>
        // Letters of a Japanese keyboard are twice as wide.
        TextQuery.Parse<UnitInfo>(text.Normalize(NormalizationForm.FormKC), word => Wish(world, word));

    private static Func<UnitInfo, bool> Wish(World world, string word)
    {
        if (ValueOf(world, word) is { } valued)
            return valued;
        if (word is ['@', .. var tag])
            return unit => tag == "" || CharacterSearch.TagsOf(world, unit).Any(name => TextQuery.Same(name.Replace(" ", ""), tag));
        return unit => SaidOf(world, unit).Any(said => TextQuery.Holds(said, word));
    }

    /// <summary>A value within its limits, which may stand on either side of the sign; one that is missing is open.</summary>
    private static Func<UnitInfo, bool>? ValueOf(World world, string word)
    {
        if (
            Limit().Match(word) is not { Success: true } limit
            || CharacterSorting.Menu.FirstOrDefault(key =>
                key.Number != null && TextQuery.Same(Words.Of(world, key.Words).Replace(" ", ""), limit.Groups["key"].Value)
            )
                is not { } found
        )
            return null;
        long? Number(string side) =>
            long.TryParse(limit.Groups[side].Value, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : null;
        var (left, right) = (Number("left"), Number("right"));
        if (left == null && right == null)
            return null;
        var (least, most) = limit.Groups["sign"].Value switch
        {
            ">=" or "≧" => (right, left),
            ">" => (right + 1, left - 1),
            "<" => (left + 1, right - 1),
            "<=" or "≦" or "-" => (left, right),
            _ => (left ?? right, left ?? right),
        };
        return unit => found.Number!(unit) is var value && (least == null || value >= least) && (most == null || value <= most);
    }

    /// <summary>Names, tags and arts.</summary>
    private static IEnumerable<string> SaidOf(World world, UnitInfo unit)
    {
        yield return Words.Of(world, Kind.CHARACTER_NAME, unit.Master.character_standard_name_id);
        yield return Words.Of(world, Kind.CHARACTER_STATNAME, unit.Master.character_status_name_id);
        foreach (var tag in CharacterSearch.TagsOf(world, unit))
            yield return tag;
        if (unit.Spec is not { } spec)
            yield break;
        foreach (var id in new[] { spec.strike_arts_spec_id, spec.shot_arts_spec_id, spec.special_arts_spec_id, spec.extra_arts_spec_id })
            if (DataBaseRoot.Original.character_arts_spec_master.GetData(id) is { } art)
                yield return Words.Of(world, Kind.ARTS_NAME, art.arts_name_id);
    }
}
