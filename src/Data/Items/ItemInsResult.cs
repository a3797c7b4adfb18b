/*
 * Holds the two records that ItemParameter keeps for a grant under a tag: ItemInsResult with the
 * counts from before it, and ItemInsAdd with what to show as gained, exchanged, sent on or lost.
 * For a set of inserts, ItemParameter first fills ItemInsResult while it stores the new counts,
 * and then passes the same inserts to ItemInsAdd.Update. Further grants under the same tag add to
 * the same records until the tag is reset. Combine joins two records into a new one, which
 * ItemParameter.Record can store.
 */
using Vortan.Api;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

/// <summary>Counts before the first grant under a tag, and shards after the latest one.</summary>
public sealed class ItemInsResult(string tag)
{
    public string tag { get; } = tag;
    public List<ResultCharacter> resultCharacterList { get; } = [];
    public List<ResultItem> resultItemList { get; } = [];

    /// <summary>
    /// Both pairs start at the counts found when the character is first noted. The old values stay
    /// fixed, and only Raise moves the current ones.
    /// </summary>
    public sealed class ResultCharacter(int id, int zpower, int plentyZpower)
    {
        public int id { get; } = id;
        public int oldZpower { get; } = zpower;
        public int currentZpower { get; private set; } = zpower;
        public int oldPlentyZpower { get; } = plentyZpower;
        public int currentPlentyZpower { get; private set; } = plentyZpower;

        /// <summary>
        /// The count is the total after a grant, not the gain. Taking the maximum keeps a late
        /// answer from lowering it: from 10, totals of 30 and then 20 leave 30. Everything but
        /// SHARD lands in the second counter, so callers must pass one of the two shard categories.
        /// </summary>
        internal void Raise(Category type, int count)
        {
            if (type == Category.SHARD)
                currentZpower = Math.Max(currentZpower, count);
            else
                currentPlentyZpower = Math.Max(currentPlentyZpower, count);
        }
    }

    public sealed record ResultItem(Category category, int itemId, long oldItemNum);

    /// <summary>Both records in one, under this one's tag.</summary>
    public ItemInsResult Combine(ItemInsResult other)
    {
        // The lists are joined without merging, so a character or item found in both records
        // appears twice. The entries themselves are shared with the sources, not copied.
        var both = new ItemInsResult(tag);
        both.resultCharacterList.AddRange([.. resultCharacterList, .. other.resultCharacterList]);
        both.resultItemList.AddRange([.. resultItemList, .. other.resultItemList]);
        return both;
    }

    /// <summary>
    /// Must be called before the new count is stored, because a new entry takes its old values from
    /// the player's data. A character without shards starts at 0.
    /// </summary>
    internal ResultCharacter Character(int id, UserData data)
    {
        if (resultCharacterList.Find(known => known.id == id) is not { } character)
            resultCharacterList.Add(
                character = new ResultCharacter(id, data.Item.GetShard(id)?.count ?? 0, data.Item.GetPlentyShard(id)?.count ?? 0)
            );
        return character;
    }

    /// <summary>
    /// The first count under a tag wins: grants that go from 5 to 8 and from 8 to 12 leave 5 as the
    /// old count.
    /// </summary>
    internal void Add(Category type, int id, long before)
    {
        if (!resultItemList.Exists(known => known.category == type && known.itemId == id))
            resultItemList.Add(new ResultItem(type, id, before));
    }
}

/// <summary>What the player gained under a tag, what became something else, and what did not arrive.</summary>
public sealed class ItemInsAdd(string tag)
{
    /// <summary>The player has too many, and the item was not received.</summary>
    private static readonly int[] OverflowItem =
    [
        ThingResult.TooMany,
        11002,
        ThingResult.CoinsAtLimit,
        ThingResult.NothingReceived,
        11016,
        ThingResult.RanOut,
    ];

    public string tag { get; } = tag;
    public List<AddCharacter> addCharacterList { get; } = [];
    /// <summary>
    /// More than display rests on this list: ItemParameter sums its ENERGY_TANK entries with id 0
    /// to fill the stamina tank.
    /// </summary>
    public List<AddItem> addItemList { get; } = [];
    public List<ChangeItem> changeItemList { get; } = [];
    public List<OverFlowItem> overflowItemList { get; } = [];

    /// <summary>Names of items that went to the present box.</summary>
    public List<string> sendItemList { get; } = [];

    /// <summary>More room for equipment, and for presets of parties.</summary>
    public int equipCountLimitAdd { get; private set; }
    public int presetCountLimitAdd { get; private set; }

    /// <summary>
    /// The counts are what the reward promised, if the reward is known, and not what arrived as
    /// shards; changeMedalNum tells the part that was exchanged.
    /// </summary>
    public sealed record AddCharacter(int id, int addZpower, int addPlentyZpower)
    {
        /// <summary>Medals that came instead of shards.</summary>
        public int changeMedalNum { get; set; }
    }

    /// <summary>
    /// addItemNum is the RealVar of the insert, which may be less than the promised count.
    /// </summary>
    public sealed record AddItem(Category category, int itemId, int addItemNum, long insId);

    public sealed record ChangeItem(Category baseCategory, int baseItemId, Category category, int itemId, int addItemNum);

    public sealed record OverFlowItem(string itemName, int resultCode);

    /// <summary>
    /// Sums the room gained and appends the lists. Names noted once in each record can therefore
    /// appear twice, and the entries are shared with the sources.
    /// </summary>
    public ItemInsAdd Combine(ItemInsAdd other)
    {
        var both = new ItemInsAdd(tag)
        {
            equipCountLimitAdd = equipCountLimitAdd + other.equipCountLimitAdd,
            presetCountLimitAdd = presetCountLimitAdd + other.presetCountLimitAdd,
        };
        both.addCharacterList.AddRange([.. addCharacterList, .. other.addCharacterList]);
        both.addItemList.AddRange([.. addItemList, .. other.addItemList]);
        both.changeItemList.AddRange([.. changeItemList, .. other.changeItemList]);
        both.overflowItemList.AddRange([.. overflowItemList, .. other.overflowItemList]);
        both.sendItemList.AddRange([.. sendItemList, .. other.sendItemList]);
        return both;
    }

    /// <summary>For players who agreed to lose it beforehand.</summary>
    public void ForgetWhatDidNotFit()
    {
        // What did arrive stays: items, characters with their changeMedalNum, and added room.
        changeItemList.Clear();
        overflowItemList.Clear();
        sendItemList.Clear();
    }

    /// <summary>Notes a granted item that did not arrive as it is.</summary>
    internal void Update(int resultCode, Api.Item item)
    {
        // A replaced item needs no note here, because the other Update sees that the insert has
        // another category than the reward and records the exchange.
        if (resultCode is 0 or ThingResult.ReplaceItem || !ItemCategory.isViewItem(item.CategoryId))
            return;
        var names = Here.Things;
        if (OverflowItem.Contains(resultCode))
        {
            var name = names.GetItemName((Category)item.CategoryId, item.ItemId);
            // Several rewards may fail for the same item; it is listed once, with the code of the
            // first.
            if (!overflowItemList.Exists(known => known.itemName == name))
                overflowItemList.Add(new OverFlowItem(name, resultCode));
        }
        else if (resultCode is ThingResult.SentAsGift or ThingResult.ReplacementSentAsGift)
        {
            // If the replacement was sent, the name is that of the exchange item with id 1 and not
            // that of the item that was meant.
            var name =
                resultCode == ThingResult.SentAsGift
                    ? names.GetItemName((Category)item.CategoryId, item.ItemId)
                    : names.GetItemName(Category.EXCHANGE, 1);
            if (!sendItemList.Contains(name))
                sendItemList.Add(name);
        }
        else
            Engine.Log.Info($"想定しないresultCode:{resultCode}");
    }

    /// <param name="granted">The item that was meant, if the inserts belong to a reward.</param>
    internal void Update(IEnumerable<Api.ItemIns> itemInsLink, Api.Item? granted)
    {
        // Shards of one reward may arrive in part as medals: both belong to one entry.
        AddCharacter? character = null;
        foreach (var insert in itemInsLink)
        {
            var type = (Category)insert.ItemType;
            if (!ItemCategory.isViewItem(insert.ItemType))
                continue;
            // Only the category is compared. This stands before the check of RealVar, so an
            // exchange is noted even if its RealVar is 0.
            if (granted != null && granted.CategoryId != insert.ItemType)
            {
                changeItemList.Add(new ChangeItem((Category)granted.CategoryId, granted.ItemId, type, insert.ItemId, insert.ItemVar));
                // For a reward of 100 shards that arrives as a shard insert and a medal insert
                // with ItemVar 40, one entry holds 100 shards and 40 medals, whichever insert
                // comes first.
                if (IsShard((Category)granted.CategoryId))
                    Character(granted.CategoryId, granted.ItemId, granted.ItemCount).changeMedalNum = insert.ItemVar;
                continue;
            }
            if (insert.RealVar == 0)
                continue;
            // Room for equipment or presets is summed apart and does not enter addItemList.
            if (type == Category.GENERAL && insert.ItemId == Vortan.Rules.ItemLimits.EquipmentRoom)
                equipCountLimitAdd += insert.RealVar;
            else if (type == Category.GENERAL && insert.ItemId == ItemParameter.PresetRoom)
                presetCountLimitAdd += insert.RealVar;
            else
            {
                if (IsShard(type))
                {
                    // Without a reward the inserts are unrelated, so the entry is dropped and the
                    // next shard insert gets its own. With a reward it is kept for the inserts
                    // that follow.
                    if (granted == null)
                        character = null;
                    Character(insert.ItemType, insert.ItemId, granted?.ItemCount ?? insert.ItemVar);
                }
                Add(new AddItem(type, insert.ItemId, insert.RealVar, insert.InsId));
            }
        }

        // Once an entry exists the arguments are ignored; it is the reset above that decides when
        // a new one begins.
        AddCharacter Character(int type, int id, int count)
        {
            if (character == null)
                addCharacterList.Add(
                    character = new AddCharacter(
                        id,
                        type == (int)Category.SHARD ? count : 0,
                        type == (int)Category.PLENTY_SHARD ? count : 0
                    )
                );
            return character;
        }
    }

    private static bool IsShard(Category type) => type is Category.SHARD or Category.PLENTY_SHARD;

    /// <summary>
    /// Also marks new costumes and accessories in the player's data. Combine fills the lists
    /// directly, so joining records does not mark them again.
    /// </summary>
    private void Add(AddItem item)
    {
        addItemList.Add(item);
        var marks = Here.Player.Item.newParam;
        if (item.category == Category.AVATAR_COSTUME)
            marks.AddCostumePartsId(item.itemId);
        if (item.category == Category.AVATAR_ACCESSORY)
            marks.AddAccessoryPartsId(item.itemId);
    }
}
