using Vortan.Data.Rules;

namespace Vortan.Game.Equipment;

/// <summary>What a piece asks of its wearer, in words.</summary>
public static class EquipConditions
{
    public static IEnumerable<int> TagsOf(item_equipment.Data kind) => WearCondition.GroupsOf(kind).SelectMany(static group => group).Where(static id => id >= 0);

    public static string Of(World world, item_equipment.Data kind)
    {
        var tags = WearCondition.GroupsOf(kind).Select(group => string.Join(" + ", group.Where(static id => id >= 0).Select(id => Words.Of(world, Kind.ELEMENT_NAME, id)))).Where(static words => words != "");
        string[] asked =
        [
            kind.cond_level > 0 ? Words.Of(world, Texts.Cha.AsksLevel, kind.cond_level) : "",
            kind.cond_limit_break > 0 ? Words.Of(world, Texts.Cha.AsksRank, kind.cond_limit_break) : "",
            string.Join(" / ", tags),
        ];
        var words = string.Join(", ", asked.Where(static part => part != ""));
        return words == "" ? Words.Of(world, Texts.Cha.AnybodyCanWear) : Words.Of(world, Texts.Cha.OnlyFor, words);
    }
}
