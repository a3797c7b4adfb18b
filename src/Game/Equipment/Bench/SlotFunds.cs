using Vortan.Game.Items;

namespace Vortan.Game.Equipment;

/// <summary>Whether the player can pay for the next slot of a piece, after those of others.</summary>
public sealed class SlotFunds(IReadOnlyList<EquipPiece> others)
{
    /// <summary>Many pieces cost the same.</summary>
    private readonly Dictionary<(int Cost, int Slot), ItemParamData?> missing = [];

    /// <summary>The first cost that the player can't pay; null if there is none.</summary>
    public ItemParamData? MissingFor(EquipPiece piece)
    {
        var key = (piece.Kind!.unlock_cost_id, piece.NextSlot);
        if (!missing.TryGetValue(key, out var found))
            missing[key] = found = CostsOf([.. others, piece]).Find(Purse.IsShort);
        return found;
    }

    public static List<ItemParamData> CostsOf(IEnumerable<EquipPiece> pieces)
    {
        List<ItemParamData> costs = [.. pieces.SelectMany(static piece => EquipmentCosts.OfSlot(Master, piece.Kind!, piece.NextSlot))];
        ItemParamFunction.SummarizeSameItem(costs);
        return costs;
    }
}
