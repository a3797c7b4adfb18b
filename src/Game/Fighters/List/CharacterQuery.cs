using System.Globalization;
using System.Text.RegularExpressions;
using Vortan.Data.Characters;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>
/// Fighters by words: <c>level&gt;=20 &amp; harbour</c>. A wish is a value with a limit (<c>level20-60</c>), named as in the orders of the
/// list, a tag by its whole name (<c>@harbour</c>), or a part of what is said about a fighter.
/// </summary>
public static partial class CharacterQuery
{
    [GeneratedRegex(@"^(?<key>[^<>=≧≦\d-]+)(?<limit>>=|<=|≧|≦|>|<|=|-)?(?<value>\d+)(-(?<most>\d+))?$")]
    private static partial Regex Limit();

    public static Func<UnitInfo, bool> Parse(World world, string text) => TextQuery.Parse<UnitInfo>(text, word => Wish(world, word));

    private static Func<UnitInfo, bool> Wish(World world, string word)
    {
        if (
            Limit().Match(word) is { Success: true } limit
            && long.TryParse(limit.Groups["value"].Value, CultureInfo.InvariantCulture, out var value)
            && CharacterSorting.Menu.FirstOrDefault(key =>
                key.Condition != CharacterSorting.SortingCondition.CharaId
                && TextQuery.Same(Words.Of(world, key.Words).Replace(" ", ""), limit.Groups["key"].Value)
            )
                is { } found
        )
        {
            long Of(UnitInfo unit) =>
                found.Condition == CharacterSorting.SortingCondition.Level
                    ? unit.Level
                    : Convert.ToInt64(found.Value(unit), CultureInfo.InvariantCulture);
            return limit.Groups["limit"].Value switch
            {
                ">=" or "≧" => unit => Of(unit) >= value,
                _ when long.TryParse(limit.Groups["most"].Value, CultureInfo.InvariantCulture, out var most) => unit =>
                    Of(unit) >= value && Of(unit) <= most,
                "<=" or "≦" or "-" => unit => Of(unit) <= value,
                ">" => unit => Of(unit) > value,
                "<" => unit => Of(unit) < value,
                _ => unit => Of(unit) == value,
            };
        }
        if (word is ['@' or '＠', .. var tag])
            return unit => TagsOf(world, unit).Any(name => TextQuery.Same(name.Replace(" ", ""), tag));
        return unit => SaidOf(world, unit).Any(said => TextQuery.Holds(said, word));
    }

    /// <summary>Home and calling, rarity, style and wind. Somebody of a stronger wind is found by its plain name as well.</summary>
    private static IEnumerable<string> TagsOf(World world, UnitInfo unit)
    {
        const int FirstRarity = 12000,
            FirstStyle = 13000,
            FirstWind = 15000;
        string Named(int id) => Words.Of(world, Kind.ELEMENT_NAME, id);
        var wind = Named(FirstWind + unit.Master.character_attribute_id);
        return PartyFighters
            .ElementsOf(unit.Id)
            .Select(element => Named(DataBaseRoot.Original.character_element_master.GetData(element)?.element_name_id ?? element))
            .Concat([
                Named(FirstRarity + unit.Master.character_rarity),
                Named(FirstStyle + unit.Master.character_battlestyle),
                wind,
                wind.TrimEnd('+', ' '),
            ]);
    }

    /// <summary>Names, tags and arts.</summary>
    private static IEnumerable<string> SaidOf(World world, UnitInfo unit)
    {
        var master = DataBaseRoot.Original;
        yield return Words.Of(world, Kind.CHARACTER_NAME, unit.Master.character_standard_name_id);
        yield return Words.Of(world, Kind.CHARACTER_STATNAME, unit.Id);
        foreach (var tag in TagsOf(world, unit))
            yield return tag;
        if (master.character_spec_master.GetData(unit.Id) is not { } spec)
            yield break;
        foreach (var id in new[] { spec.strike_arts_spec_id, spec.shot_arts_spec_id, spec.special_arts_spec_id, spec.extra_arts_spec_id })
            if (master.character_arts_spec_master.GetData(id) is { } art)
                yield return Words.Of(world, Kind.ARTS_NAME, art.arts_name_id);
    }
}

/// <summary>Asks for the words by which the player looks for somebody.</summary>
public sealed class CharacterSearchPopup(BoxFrame frame) : BoxDialog(frame)
{
    private Action<string> decide = static _ => { };

    public required InputField field { get; init; }

    [Screen("CharacterSearchPopup")]
    private static SceneObject View(UiKit ui)
    {
        CharacterSearchPopup dialog = null!;
        var field = ui.Field(Texts.Cha.SearchHint, BoxDialogs.Inner, 112, "search");
        var hint = ui.Paragraph(Texts.Cha.SearchHelp, BoxDialogs.Inner, Style.Caption, Tint.Soft);
        var (clear, yes) = (ui.CancelButton(Texts.Com.ClearAll), ui.Button(Texts.Cha.SearchNow, width: 400, height: 112, icon: "search"));
        clear.onClick += () => dialog.decide("");
        yes.onClick += () => dialog.decide(dialog.field.Text);
        return ui.Box(
            Texts.Cha.SearchNow,
            frame => dialog = new(frame) { field = field, buttons = [clear, yes] },
            field,
            hint,
            ui.Answers(clear, yes)
        );
    }

    public void Setting(string text, Action<string> decide)
    {
        field.Text = text;
        this.decide = decide;
    }
}
