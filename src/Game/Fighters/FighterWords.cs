using Vortan.Data.Characters;

namespace Vortan.Game.Fighters;

/// <summary>Texts about a fighter.</summary>
public static class FighterWords
{
    private const int FirstGreeting = 7000;

    /// <summary>The fighter's first words.</summary>
    public static string Greeting(World world, int fighter) => Words.Of(world, Kind.GAS, FirstGreeting + fighter);

    /// <summary>What the ticks on a card mean.</summary>
    public static string Rarity(World world, int rarity) => Words.Of(world, Kind.ELEMENT_NAME, CharacterInfo.FirstRarity + rarity);

    /// <summary>What the fighter is busy with, as a label.</summary>
    internal static IEnumerable<(string Words, uint Color)> Errand(World world, UserData.UserUnit.UnitInfo? own) =>
        own switch
        {
            { isDispatch: true } => [(Words.Of(world, Texts.Com.OnTheRoad), Tint.Aqua)],
            { isTraining: true } => [(Words.Of(world, Texts.Com.InTheYard), Tint.Gold)],
            _ => [],
        };

    /// <summary>Name and title, which a changed form may have of its own.</summary>
    public static (string Name, string Title) Names(World world, CharacterMasterProxy fighter)
    {
        var form =
            fighter.isInitialForm || fighter.isNpcChara
                ? null
                : OriginalMasterCharacter.Get_form_spec_master(fighter.character_id, fighter.form_id);
        return (
            Words.Of(world, Kind.CHARACTER_NAME, form?.form_name_id ?? fighter.character_standard_name_id),
            Words.Of(world, Kind.CHARACTER_STATNAME, form?.form_state_id ?? fighter.Property.character_status_name_id)
        );
    }

    /// <summary>Home and calling, which decide on help and equipment, and other tags.</summary>
    public static IEnumerable<string> Facts(World world, CharacterMasterProxy fighter)
    {
        var tags = PartyFighters.ElementsOf(fighter.character_id);
        yield return Rarity(world, fighter.character_rarity);
        if (fighter.Property.mythara_limited_flag == 1)
            yield return Words.Of(world, Texts.ElementName.Limited);
        foreach (var tag in Master.character_element_master.data.OrderBy(static tag => tag.sort_param))
            if (tag.show_flag == 1 && tags.Contains(tag.element_id))
                yield return Words.Of(world, Kind.ELEMENT_NAME, tag.element_name_id);
        yield return Words.Of(world, Kind.ELEMENT_NAME, CharacterInfo.FirstGender + fighter.Property.character_gender);
        if (fighter.Property.awake_available_flag == 1 && fighter.plentyRank == 0)
            yield return Words.Of(world, Texts.Cha.CanAwaken);
    }
}
