using Vortan.Api;

namespace Vortan.Backend.Players;

/// <summary>Currencies and all items that are only counted.</summary>
public sealed class Holdings
{
    public int PaidStones { get; set; }
    public int FreeStones { get; set; }
    public long Coins { get; set; }
    public Dictionary<Category, SortedDictionary<int, int>> Items { get; set; } = [];

    /// <summary>Keys open something for a while.</summary>
    public List<UserUnlockItem> Keys { get; set; } = [];

    public int Stones => PaidStones + FreeStones;

    public int this[Category category, int id]
    {
        get => Items.TryGetValue(category, out var items) ? items.GetValueOrDefault(id) : 0;
        set
        {
            if (!Items.TryGetValue(category, out var items))
                Items[category] = items = [];
            items[id] = value;
        }
    }

    public List<UserItem> Of(Category category) =>
        Items.TryGetValue(category, out var items) ? [.. items.Select(item => new UserItem(item.Key, item.Value))] : [];
}

public sealed class Fighters
{
    public List<CharacterInfo> All { get; set; } = [];

    public CharacterInfo? Find(int id) => All.Find(fighter => fighter.CharacterId == id);
}

public sealed class Equipment
{
    public List<EquipmentInfo> All { get; set; } = [];
    public long LastId { get; set; }

    /// <summary>Kinds that were ever owned; they stay in the archive after a sale.</summary>
    public SortedSet<int> Given { get; set; } = [];

    /// <summary>How often an ability was taken out of a piece.</summary>
    public Dictionary<long, int> Removals { get; set; } = [];

    public EquipmentInfo? Find(long id) => All.Find(piece => piece.EquipmentInsId == id);
}

public sealed class Parties
{
    public List<PartyInfo> All { get; set; } = [];
    public byte Main { get; set; }
    public CoopTeam Tandem { get; set; } = new();
    public CoopTeam Raid { get; set; } = new();
}

/// <summary>One fighter with equipment, and the others that lend it strength.</summary>
public sealed class CoopTeam
{
    public short Fighter { get; set; }
    public List<long> Equipment { get; set; } = [];
    public List<short> Support { get; set; } = [];
}
