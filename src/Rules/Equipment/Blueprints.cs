using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Rules;

/// <summary>What a plan asks for in one of its places.</summary>
/// <param name="ItemId">A certain kind of equipment, -1 for any.</param>
/// <param name="Rarity">The lowest rarity, -1 for any; so is the rank.</param>
public readonly record struct BlueprintPlace(int Slot, int ItemId, int Rarity, int Rank, int Count)
{
    public bool Accepts(item_equipment.Data kind, int rank) =>
        ItemId >= 0 ? kind.item_id == ItemId && rank >= Rank : kind.rarity >= Rarity && rank >= Rank;
}

/// <summary>Plans from which masterworks are made.</summary>
public static class Blueprints
{
    /// <summary>The plan of a player's first masterwork. The guide gives everything that it needs, once.</summary>
    public const int FirstPlan = 99999999;

    public static List<BlueprintPlace> PlacesOf(super_equipment_blueprint.Data plan)
    {
        var (kinds, rarities, ranks, counts) = (
            plan.blueprint_item_ids,
            plan.blueprint_rarity_ids,
            plan.blueprint_rank_ids,
            plan.blueprint_nums
        );
        return
        [
            .. Enumerable
                .Range(0, counts.Length)
                .Where(slot => counts[slot] > 0)
                .Select(slot => new BlueprintPlace(slot, kinds[slot], rarities[slot], ranks[slot], counts[slot])),
        ];
    }

    /// <summary>Costs besides the pieces: sheets of the plan, coins and materials.</summary>
    public static List<ItemParamData> CostsOf(OriginalMasterData master, super_equipment_blueprint.Data plan) =>
        [
            new(Category.BLUEPRINT, plan.item_id, plan.consume_blueprint),
            new(Category.QUIB, 0, plan.consume_quib),
            .. master.super_equipment_material.GetData(plan.material_id) is { } row
                ? ItemSlots
                    .Of(row.material_category_ids, row.material_item_ids, row.material_nums)
                    .Where(static item => item.ItemId != -1 && item.ItemCount > 0 && ItemCategory.isViewItem(item.CategoryId))
                    .Select(static item => new ItemParamData((Category)item.CategoryId, item.ItemId, item.ItemCount))
                : [],
        ];

    /// <summary>Everything that a masterwork uses up, with the equipment that its plan names, as players read it.</summary>
    public static List<ItemParamData> ListOf(OriginalMasterData master, super_equipment_blueprint.Data plan)
    {
        var costs = CostsOf(master, plan);
        costs.AddRange(
            PlacesOf(plan)
                .Where(static place => place.ItemId >= 0)
                .Select(static place => new ItemParamData(Category.EQUIPMENT, place.ItemId, place.Count))
        );
        ItemParamFunction.SummarizeSameItem(costs);
        return
        [
            .. costs.OrderBy(static cost =>
                cost.ItemType switch
                {
                    Category.BLUEPRINT => 0,
                    Category.SOUL => 1,
                    Category.EQUIPMENT => 2,
                    _ => 3,
                }
            ),
        ];
    }

    /// <summary>Finds a place for as many pieces as possible; earlier ones keep theirs, though it may become another one.</summary>
    /// <param name="accepts">Whether a place takes a piece.</param>
    /// <returns>The pieces of each place.</returns>
    public static List<T>[] Assign<T>(IReadOnlyList<BlueprintPlace> places, IEnumerable<T> pieces, Func<BlueprintPlace, T, bool> accepts)
    {
        List<T>[] taken = [.. places.Select(static _ => new List<T>())];
        foreach (var piece in pieces)
            Place(piece, new bool[places.Count]);
        return taken;

        bool Place(T piece, bool[] isTried)
        {
            for (var i = 0; i < places.Count; i++)
            {
                if (isTried[i] || !accepts(places[i], piece))
                    continue;
                isTried[i] = true;
                if (taken[i].Count < places[i].Count)
                {
                    taken[i].Add(piece);
                    return true;
                }
                // A piece chosen here may also fit another place.
                var moved = taken[i].FindIndex(other => Place(other, isTried));
                if (moved < 0)
                    continue;
                taken[i][moved] = piece;
                return true;
            }
            return false;
        }
    }
}
