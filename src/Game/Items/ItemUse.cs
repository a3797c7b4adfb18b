/*
 * Maps item categories to the screens where they are used and takes the player there. IsPossible
 * tells whether a use exists, and Begin carries it out as a coroutine. Energy tickets open the
 * recovery flow instead of a screen, so they have no entry in the table. DrawFor picks the draw to
 * select on arrival at GachaTop.
 */
using Vortan.Game.Draws;
using Vortan.Game.Home;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What the player can do with a thing, and where.</summary>
public static class ItemUse
{
    /// <summary>
    /// Both methods read this table: a category without an entry is not possible in IsPossible, and
    /// makes the lookup in Begin throw.
    /// </summary>
    private static readonly Dictionary<Category, string> places = new()
    {
        [Category.SOUL] = "SoulBoostCharacterSelect",
        [Category.PIECE] = "SyntheticEquipmentSelect",
        [Category.GASHA_TICKET] = "GachaTop",
        [Category.EXCHANGE] = "ExchangeShopTop",
        [Category.TRAINING] = "TrainingFieldSelect",
        [Category.MULTI_SHARD] = "MultiZPowerUseSelect",
        [Category.STONE] = "GachaTop",
        [Category.SKIP_TICKET] = "StoryList",
        [Category.CONTENTS_TRIGGER_KEY] = "GachaTop",
    };

    public static bool IsPossible(SceneRoot root, Category type) =>
        type == Category.ENERGY_TICKET || places.TryGetValue(type, out var tag) && root.Screens.Contains(tag);

    /// <summary>
    /// Ask IsPossible first, since only energy tickets get by without an entry in places.
    /// </summary>
    public static IEnumerator Begin(SceneRoot root, Category type, int id)
    {
        if (type == Category.ENERGY_TICKET)
            yield return root.Over<StaminaRecoveryFlow>(flow => flow.Setting(bun: id));
        // Things may come before the place that takes them.
        else if (root.GetLockNum(places[type]) is { } shut)
            yield return root.OpenUnlockDialog(shut);
        else
            yield return root.Go(
                places[type],
                () =>
                {
                    // STONE leads to GachaTop too, but DrawFor gives null for it, so the series is
                    // left alone.
                    if (root.activeScene is GachaTop top && DrawFor(type, id) is { } draw)
                        top.SetSeriesId(draw);
                }
            );
    }

    /// <summary>The draw that a key opens, or that takes a ticket.</summary>
    private static int? DrawFor(Category type, int id) =>
        type switch
        {
            Category.GASHA_TICKET => DataBaseRoot
                .Original.gasha_pack.data.Find(row => (row.consume_item_type, row.consume_item_id) == ((short)type, id))
                ?.gasha_series_id,
            Category.CONTENTS_TRIGGER_KEY => DataBaseRoot
                .Original.gasha_open_trigger.data.Find(row =>
                    row.condition_id == (int)GachaFunction.GachaOpenTriggerType.ItemCount
                    && (row.condition_param1, row.condition_param2) == ((int)type, id)
                )
                ?.gasha_series_id,
            _ => null,
        };
}
