/*
 * Puts the wearing rules and slot abilities of an equipment kind into display text, out of master
 * data. Nothing is stored: each call works from the kind or id it is given. An empty string means
 * "nothing to say", so callers drop such lines instead of showing them.
 */
using Vortan.Data.Rules;

namespace Vortan.Game.Equipment;

/// <summary>What a piece asks of its wearer, in words.</summary>
public static class EquipConditions
{
    /// <summary>
    /// Negative ids are empty places in a group and are dropped. The groups are flattened here, so
    /// it no longer shows which tags belong together.
    /// </summary>
    public static IEnumerable<int> TagsOf(item_equipment.Data kind) =>
        WearCondition.GroupsOf(kind).SelectMany(static group => group).Where(static id => id >= 0);

    public static string Of(World world, item_equipment.Data kind)
    {
        // Tags within a group are joined by " + ", and the groups below by " / ". Groups (3, 5)
        // and (7, -1) thus read "A + B / C". A group of negative ids alone gives "" and is left
        // out.
        var tags = WearCondition
            .GroupsOf(kind)
            .Select(group => string.Join(" + ", group.Where(static id => id >= 0).Select(id => Words.Of(world, Kind.ELEMENT_NAME, id))))
            .Where(static words => words != "");
        string[] asked =
        [
            kind.cond_level > 0 ? Words.Of(world, Texts.Cha.AsksLevel, kind.cond_level) : "",
            kind.cond_limit_break > 0 ? Words.Of(world, Texts.Cha.AsksRankOrMore, PlentyFunction.GetRankString(kind.cond_limit_break)) : "",
            string.Join(" / ", tags),
        ];
        var words = Words.Listed(world, asked.Where(static part => part != ""));
        var wearer = words == "" ? Words.Of(world, Texts.Cha.AnybodyCanWear) : Words.Of(world, Texts.Cha.OnlyFor, words);
        return kind.unique_flag == WearCondition.OneOfItsGroup ? $"{wearer}\n{Words.Of(world, Texts.Cha.OneOfAKind)}" : wearer;
    }

    /// <summary>The slots of a new piece, and the abilities that each can get.</summary>
    public static IEnumerable<(string Slot, string Abilities)> SlotsOf(World world, item_equipment.Data kind) =>
        EquipFunction
            .PossibleAbilities(kind)
            .Select(
                (abilities, slot) =>
                    (
                        Words.Of(world, Texts.Cha.SlotNumber, slot + 1),
                        // What one ability does stands in one row.
                        string.Join('\n', abilities.Select(static ability => ability.Replace("\n", ", ", StringComparison.Ordinal)))
                            + (abilities.Count > 1 ? $"\n<color=#a7452b>{Words.Of(world, Texts.Com.OneAtRandom)}</color>" : "")
                    )
            );

    /// <summary>The modes in which a masterwork has no effect. Ordinary equipment always works.</summary>
    public static string ModesOf(World world, int kind)
    {
        var modes = Words.Listed(world, EquipmentModes.DisabledModes(Master, kind).Select(mode => EquipWords.Mode(world, mode)));
        // The list of modes goes first; only when it is empty does a nonzero super_equipment earn
        // the words that it works everywhere. Other kinds, and unknown ids, give "".
        return modes != "" ? Words.Named(world, Texts.Cha.NoEffectIn, modes)
            : Master.item_equipment.GetData(kind) is { super_equipment: not 0 } ? Words.Of(world, Texts.Str.WorksEverywhere)
            : "";
    }
}
