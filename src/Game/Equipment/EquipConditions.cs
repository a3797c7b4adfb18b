using Vortan.Data.Rules;

namespace Vortan.Game.Equipment;

/// <summary>What a piece asks of its wearer, in words.</summary>
public static class EquipConditions
{
    public static IEnumerable<int> TagsOf(item_equipment.Data kind) =>
        WearCondition.GroupsOf(kind).SelectMany(static group => group).Where(static id => id >= 0);

    public static string Of(World world, item_equipment.Data kind)
    {
        var tags = WearCondition
            .GroupsOf(kind)
            .Select(group => string.Join(" + ", group.Where(static id => id >= 0).Select(id => Words.Of(world, Kind.ELEMENT_NAME, id))))
            .Where(static words => words != "");
        string[] asked =
        [
            kind.cond_level > 0 ? Words.Of(world, Texts.Cha.AsksLevel, kind.cond_level) : "",
            kind.cond_limit_break > 0 ? Words.Of(world, Texts.Cha.AsksRank, kind.cond_limit_break) : "",
            string.Join(" / ", tags),
        ];
        var words = string.Join(", ", asked.Where(static part => part != ""));
        var wearer = words == "" ? Words.Of(world, Texts.Cha.AnybodyCanWear) : Words.Of(world, Texts.Cha.OnlyFor, words);
        return kind.unique_flag == WearCondition.OneOfItsGroup ? $"{wearer}\n{Words.Of(world, Kind.CHA, 9011)}" : wearer;
    }

    /// <summary>What a new piece of this kind can do.</summary>
    public static string AbilitiesOf(World world, item_equipment.Data kind)
    {
        var slots = EquipFunction.SlotStates(kind).Count(static slot => slot != -1);
        return $"<color=#7D6FA0>{Words.Of(world, Texts.Cha.SlotsTake, slots)}</color>\n{string.Join('\n', EquipFunction.PossibleAbilities(kind))}";
    }

    /// <summary>Where it does nothing; empty when it works everywhere.</summary>
    public static string ModesOf(World world, int kind)
    {
        var modes = string.Join(
            ", ",
            EquipmentModes.DisabledModes(DataBaseRoot.Original, kind).Select(mode => EquipWords.Mode(world, mode))
        );
        return modes == "" ? "" : $"{Words.Of(world, Kind.CHA, 8401)} {modes}";
    }
}
