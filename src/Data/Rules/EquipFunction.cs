using Vortan.Rules.Master;

namespace Vortan.Data.Rules;

public enum EquipRank
{
    RANK_F,
    RANK_E,
    RANK_D,
    RANK_C,
    RANK_B,
    RANK_A,
    RANK_S,
    RANK_Z,
    RANK_Zplus,
}

/// <summary>What a piece of equipment is worth.</summary>
public static partial class EquipFunction
{
    /// <summary>For each slot 1 when it is open from the start, 0 when it can be opened, -1 when there is none.</summary>
    public static int[] SlotStates(item_equipment.Data kind) => kind.slots_unlock;

    /// <summary>0 to 99.9: how near the values come to the best ones that the tables allow.</summary>
    public static double GetEquipmentScore(EquipmentScore.EquipAbilityInfo item) => EquipmentScore.GetEquipmentScore(Here.Master, item);

    /// <summary>The position of the rank whose range holds the score, 999 above and -1 below all ranges.</summary>
    public static int EquipmentRank(double score) => EquipmentScore.EquipmentRank(Here.Master, score);
}
