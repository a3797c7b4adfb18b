/*
 * Defines the choices by which lists of fighters are filtered, and turns a stored search into the
 * test that a fighter must pass. Each choice pairs a reference to a flag in the search with a
 * predicate, and a set flag hides the fighters that the predicate matches. SectionsOf picks the
 * sections by the type of the search; the popup reads and writes the flags through them, and
 * Accepts reads the same ones. Accepts then joins the chosen tag, home and text into one query for
 * CharacterQuery, which comes back to TagsOf for its words with @.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using static Vortan.Data.Characters.CharacterInfo;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>Where a search keeps that a choice is turned off.</summary>
public delegate ref bool SearchFlag(FighterSearch param);

/// <summary>A choice that can be turned off, and the fighters that the list then hides.</summary>
public sealed record SearchChoice(TextId Words, SearchFlag Hides, Func<UnitInfo, bool> IsSo);

/// <summary>
/// The place of a choice counts: the popup holds a section as a 64-bit mask in which the first
/// choice is bit 0, so a section can have 64 choices at most. The stored flags don't depend on the
/// order.
/// </summary>
public sealed record SearchSection(TextId Title, params SearchChoice[] Choices);

/// <summary>What the stored searches let through. Everything is shown until the player turns something off.</summary>
public static class CharacterSearch
{
    /// <summary>Whether a word that was written for one visit still narrows the next one, in every list that has a search.</summary>
    public static bool KeepsWords => Master.common_setting.Text("serch_save_flag", "") == "1";

    /// <summary>
    /// The shared sections stand above ofFighters and ofArts because static fields are initialised
    /// from top to bottom; further down, the arrays would take in null. Their flags are reached
    /// without a cast, so they serve either kind of search.
    /// </summary>
    private static readonly SearchSection rarities = new(
        Texts.Com.SortRarity,
        Rarity(0, static param => ref param.rarity.exclusionHero),
        Rarity(1, static param => ref param.rarity.exclusionExtreme),
        Rarity(2, static param => ref param.rarity.exclusionFlarion)
    );
    private static readonly SearchSection winds = new(
        Texts.Com.SortWind,
        Wind(0, static param => ref param.attribute.exclusionRed),
        Wind(1, static param => ref param.attribute.exclusionYel),
        Wind(2, static param => ref param.attribute.exclusionPur),
        Wind(3, static param => ref param.attribute.exclusionGrn),
        Wind(4, static param => ref param.attribute.exclusionBlu)
    );
    private static readonly SearchSection styles = new(
        Texts.Com.BattleStyle,
        Style(0, static param => ref param.battleStyle.exclusionSpirit),
        Style(1, static param => ref param.battleStyle.exclusionGuts),
        Style(2, static param => ref param.battleStyle.exclusionAssault),
        Style(3, static param => ref param.battleStyle.exclusionBurst)
    );
    /// <summary>
    /// Offered only where the list also shows missing fighters. A fighter matches exactly one of
    /// the two choices, so turning both off empties the list.
    /// </summary>
    private static readonly SearchSection owned = new(
        Texts.Com.Fighters,
        new(Texts.Cha.WithMe, static param => ref param.acquisition.exclusionAcquiredChara, static unit => unit.Owned != null),
        new(Texts.Cha.NotYetWithMe, static param => ref param.acquisition.exclusionUnacquiredChara, static unit => unit.Owned == null)
    );

    /// <summary>For lists of the player's own fighters.</summary>
    private static readonly SearchSection[] ofFighters =
    [
        winds,
        rarities,
        styles,
        new(
            Texts.Com.SortAwakening,
            new(Texts.Cha.HasAwakened, static param => ref Of(param).plentyDone.done, static unit => unit.AwakeningRank > 0),
            new(Texts.Cha.NotAwakened, static param => ref Of(param).plentyDone.notDone, static unit => unit.AwakeningRank == 0)
        ),
        new(
            Texts.Cha.WhoAwakens,
            new(
                Texts.Cha.CanAwaken,
                static param => ref Of(param).plenty.support,
                static unit => PlentyFunction.IsPlentySettingChara(unit.Id)
            ),
            new(
                Texts.Cha.NeverAwakens,
                static param => ref Of(param).plenty.notSupport,
                static unit => !PlentyFunction.IsPlentySettingChara(unit.Id)
            )
        ),
        new(
            Texts.Com.Draws,
            new(Texts.ElementName.Limited, static param => ref Of(param).mytharaLimited.support, static unit => unit.IsLimited),
            new(Texts.Cha.AnyTime, static param => ref Of(param).mytharaLimited.notSupport, static unit => !unit.IsLimited)
        ),
    ];

    /// <summary>
    /// Here the acquisition flags tell whether an art is lent, not whether the fighter is owned, so
    /// the same flag means something else than in the section above. The blows are listed in
    /// another order than their numbers, which is why each number is passed on its own.
    /// </summary>
    private static readonly SearchSection[] ofArts =
    [
        new(
            Texts.Com.LentArts,
            new(Texts.Cus.Lent, static param => ref param.acquisition.exclusionAcquiredChara, static unit => unit.LendsArts),
            new(Texts.Cus.NotLent, static param => ref param.acquisition.exclusionUnacquiredChara, static unit => !unit.LendsArts)
        ),
        winds,
        rarities,
        styles,
        new(
            Texts.Cus.KindOfBlow,
            Blow(Texts.Cus.Shocks, 2, static param => ref Arts(param).specialArtsAttribute.exclusionImpact),
            Blow(Texts.Cus.Explodes, 3, static param => ref Arts(param).specialArtsAttribute.exclusionExplode),
            Blow(Texts.Cus.Cuts, 0, static param => ref Arts(param).specialArtsAttribute.exclusionSlice),
            Blow(Texts.Cus.Stabs, 1, static param => ref Arts(param).specialArtsAttribute.exclusionPierce)
        ),
    ];

    /// <param name="withMissing">The list also shows fighters that the player doesn't have.</param>
    public static SearchSection[] SectionsOf(FighterSearch param, bool withMissing) =>
        param is CharacterArtsSearchParam ? ofArts
        : withMissing ? [owned, .. ofFighters]
        : ofFighters;

    /// <summary>Tests fighters. Choices that this list does not offer have no effect.</summary>
    public static Func<UnitInfo, bool> Accepts(World world, FighterSearch param, bool withMissing)
    {
        // The flags are read once, here: a test that was handed out doesn't follow later changes
        // of param, so a changed search needs a new call. With rarity 0 and wind 3 turned off, two
        // predicates remain, and a fighter who matches either of them is hidden.
        var hides = SectionsOf(param, withMissing)
            .SelectMany(static section => section.Choices)
            .Where(choice => choice.Hides(param))
            .Select(static choice => choice.IsSo)
            .ToArray();
        // A chosen tag and home belong to the first word of the text. Newer tables may no longer have them.
        var tags = new[] { param.regularText.elementId, param.regularText.storyId }
            .Where(static element => Master.character_element_master.GetData(element) != null)
            .Select(element => $"{CharacterQuery.Tag(world, element)}&");
        var isNamed = CharacterQuery.Parse(world, string.Concat(tags) + param.regularText.text, param is CharacterArtsSearchParam);
        // A fighter whom a choice hides is not compared with the words any more.
        return unit => !Array.Exists(hides, isSo => isSo(unit)) && isNamed(unit);
    }

    /// <summary>The names of everything that a fighter is: home and calling, gender, rarity, style and wind.</summary>
    public static IEnumerable<string> TagsOf(World world, UnitInfo unit)
    {
        string Named(int id) => Words.Of(world, Kind.ELEMENT_NAME, id);
        var (who, master) = (unit.Row, Master.character_element_master);
        foreach (var element in PartyFighters.ElementsOf(unit.Id))
            if (master.GetData(element) is { show_flag: 1 } tag)
                yield return Named(tag.element_name_id);
        // A negative entry names no home and is passed over, while 0 is a valid one.
        foreach (var home in who.character_tribes_id)
            if (home >= 0)
                yield return Named(FirstHome + home);
        // These numbers are offsets into the one table of element names: rarity 2 is named by
        // FirstRarity + 2, just as on its chip, so the word that a player reads there can also be
        // typed after @.
        yield return Named(FirstGender + who.character_gender);
        yield return Named(FirstRarity + who.character_rarity);
        yield return Named(FirstStyle + who.character_battlestyle);
        // For a name like "Red +" the caller gets "Red +" and "Red". Without a plus the same name
        // comes twice, which doesn't matter to the Any in CharacterQuery but would show in a list.
        var wind = Named(FirstWind + who.character_attribute_id);
        yield return wind;
        // A stronger wind is found by its plain name, too.
        yield return wind.TrimEnd('+', ' ');
    }

    /// <summary>
    /// The cast throws for a search for arts, so choices that use it belong in ofFighters alone.
    /// The flags behind it hide when they are true, whatever their names suggest: plenty.support
    /// hides those who can awaken.
    /// </summary>
    private static CharacterSearchParam Of(FighterSearch param) => (CharacterSearchParam)param;

    /// <summary>
    /// The counterpart for ofArts, which SectionsOf gives out only after it has checked for this
    /// type.
    /// </summary>
    private static CharacterArtsSearchParam Arts(FighterSearch param) => (CharacterArtsSearchParam)param;

    private static TextId Name(int element) => new(Kind.ELEMENT_NAME, element);

    /// <summary>
    /// One number makes both the label and the test, so they can't drift apart: Rarity(1, ...) is
    /// labelled by FirstRarity + 1 and matches character_rarity 1.
    /// </summary>
    private static SearchChoice Rarity(int rarity, SearchFlag hides) =>
        new(Name(FirstRarity + rarity), hides, unit => unit.Row.character_rarity == rarity);

    private static SearchChoice Style(int style, SearchFlag hides) =>
        new(Name(FirstStyle + style), hides, unit => unit.Row.character_battlestyle == style);

    /// <summary>
    /// Unlike rarity and style, a wind is tested by IsOfWind and not by an equal number.
    /// </summary>
    private static SearchChoice Wind(int wind, SearchFlag hides) => new(Name(FirstWind + wind), hides, unit => unit.IsOfWind(wind));

    /// <summary>
    /// A fighter without a spec is looked up as -1. Where no row is found, the comparison is null
    /// == blow, which is false, so such a fighter is hidden by none of the four choices.
    /// </summary>
    private static SearchChoice Blow(TextId words, int blow, SearchFlag hides) =>
        new(
            words,
            hides,
            unit => Master.character_arts_spec_master.GetData(unit.Spec?.special_arts_spec_id ?? -1)?.attack_attribute == blow
        );
}
