// Master rows of items that have a name, a description and a limit. Their columns have the same names, so there is nothing more to say.
namespace Vortan.Data.Master;

/// <summary>
/// Gives code one view of the text ids and the limit, whatever the row class. A class fits without
/// further code if it has public int properties of exactly these names; otherwise it must map them
/// explicitly, as the two avatar rows do. The item's own id is not part of it: ItemTables.Find
/// compares item_id through the IItemRow of Vortan.Rules.Master, a different type in spite of its
/// name.
/// </summary>
public interface IItemRow
{
    int name_id { get; }
    int detail_id { get; }

    /// <summary>How many a player may have.</summary>
    int num_limit { get; }
}

public sealed partial class item_awaken_shard
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_energy
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_energytank
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_equipment
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_gasha_ticket
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_general
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_medal
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_message
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_multi_shard
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_open_trigger
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_piece
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_shard
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_skipticket
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_soul
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_title
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_tournament_ticket
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_training
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_wishorb
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class super_equipment_blueprint
{
    public sealed partial class Data : IItemRow;
}

public sealed partial class item_avatar_accessory
{
    public sealed partial class Data : IItemRow
    {
        /// <summary>
        /// An explicit implementation cannot be reached by its simple name, so the right side means
        /// the row's own name_id and the property does not call itself. This form is needed where
        /// the own member cannot fill the interface implicitly, for example because it is a field
        /// or narrower than int.
        /// </summary>
        int IItemRow.name_id => name_id;
        int IItemRow.detail_id => detail_id;
        int IItemRow.num_limit => num_limit;
    }
}

public sealed partial class item_avatar_costume
{
    public sealed partial class Data : IItemRow
    {
        /// <summary>
        /// The getter reads the row's own column at each call, so a changed row shows through the
        /// interface at once.
        /// </summary>
        int IItemRow.name_id => name_id;
        int IItemRow.detail_id => detail_id;
        int IItemRow.num_limit => num_limit;
    }
}
