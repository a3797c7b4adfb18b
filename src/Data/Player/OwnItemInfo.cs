/*
 * Holds what the player owns apart from characters, as the server last reported it: shards,
 * equipment, currencies, timed keys and further items grouped by category. Update methods take new
 * totals, not differences, and most raise an event on PlayerEvents; count events go out before the
 * new number is stored, so that they can carry the old one. Equipment arrives either as collected
 * pages that replace the whole list, or as answers by id that are merged into it. Timed keys also
 * come in pages, where the first empties the list and the last reports the change. A separate set
 * of ids remembers what lists still mark as new.
 */
using Vortan.Core;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>What the player owns apart from characters.</summary>
    public sealed partial class OwnItemInfo
    {
        private readonly List<CharacterShard> characterShards_ = [],
            characterPlentyShards_ = [];
        private readonly List<EquipItem> equipItems_ = [];
        private readonly GivenEquipInfo givenEquipInfo_ = new();
        private long quib_;
        private int stones_;
        private Api.StoneStatus stoneStatus_ = new();
        private readonly List<Api.UserUnlockItem> unlockItems_ = [];
        /// <summary>
        /// At most one group per category, because UpdateOtherItem adds one only when Find returns
        /// null.
        /// </summary>
        private readonly List<ItemCategory> otherItems_ = [];

        /// <summary>Shards of one character; enough of them raise its rank.</summary>
        public sealed class CharacterShard
        {
            /// <summary>
            /// Holds a character's id, not a kind: CharacterParameter passes its characterId to
            /// GetShard.
            /// </summary>
            public int characterType,
                count;
        }

        /// <summary>Every kind of equipment that the player ever had.</summary>
        public sealed class GivenEquipInfo
        {
            public List<int> everGivenIdList = [];

            /// <summary>The list must be fetched before it is shown.</summary>
            public bool isDirty = true;

            /// <summary>
            /// Keeps the caller's list itself, not a copy, so later changes to that list show up
            /// here.
            /// </summary>
            public void UpdateData(List<int> idList) => (everGivenIdList, isDirty) = (idList, false);
        }

        public sealed class ItemCategory
        {
            public Category type;
            public List<ItemParam> paramList = [];

            public sealed class ItemParam
            {
                public int id,
                    num;
            }
        }

        public IReadOnlyList<CharacterShard> characterShards => characterShards_;
        public IReadOnlyList<CharacterShard> characterPlentyShards => characterPlentyShards_;
        /// <summary>
        /// Hands out the live list, so an index for UpdateEquip holds only until equipment is next
        /// replaced or merged.
        /// </summary>
        public List<EquipItem> equipItems => equipItems_;
        public GivenEquipInfo givenEquipInfo => givenEquipInfo_;
        public long quib => quib_;
        public int Stones => stones_;
        public Api.StoneStatus stoneStatus => stoneStatus_;
        public List<Api.UserUnlockItem> UnlockItems => unlockItems_;
        public IReadOnlyList<ItemCategory> otherItem => otherItems_;

        /// <summary>Equipment of which so far only the id is known.</summary>
        [field: NonSerialized]
        public List<long> unknownEquipItemIds { get; } = [];

        /// <summary>Equipment that lists mark as new.</summary>
        [field: NonSerialized]
        public List<long> newEquipoItemIds { get; } = [];

        [field: NonSerialized]
        public NewParam newParam { get; } = new();

        /// <summary>Pages of equipment that wait for the last one, see <see cref="UpdateUserEquipment"/>.</summary>
        [field: NonSerialized]
        public List<Api.GetUserEquipmentResponse> UserEquipmentResponseList { get; } = [];

        /// <summary>
        /// Null means that no entry exists, which CharacterParameter counts as 0 shards. An entry
        /// may itself hold a count of 0.
        /// </summary>
        public CharacterShard? GetShard(int characterType) => characterShards_.Find(shard => shard.characterType == characterType);

        public CharacterShard? GetPlentyShard(int characterType) =>
            characterPlentyShards_.Find(shard => shard.characterType == characterType);

        public int GetOtherItemNum(Category itemType, int id)
        {
            var num = Find(itemType)?.paramList.Find(item => item.id == id)?.num ?? 0;
            // A medal left from an earlier period reads as 0, while the stored number stays as it
            // was. The cheap tests come first, so the tables are searched only for medals with a
            // count.
            return num != 0 && itemType == Category.EXCHANGE && IsOfFormerPeriod(id) ? 0 : num;
        }

        public void UpdateCharacterShard(int characterType, int count)
        {
            var parameter = UserDataRoot.Instance.characterParameter;
            // Must be read before UpdateShard stores the new count, or the comparison below would
            // have nothing to compare with.
            var before = parameter.GetRank(characterType);
            var isNew = UpdateShard(characterShards_, Category.SHARD, characterType, count);
            var rank = parameter.GetRank(characterType);
            if (isNew)
                PlayerEvents.Current.Raise(new CharacterGot(characterType));
            if (rank == before)
                return;
            // Comes before the event, so that its listeners already meet the state that this call
            // leaves behind.
            parameter.RemoveCashParams(characterType);
            PlayerEvents.Current.Raise(new CharacterRankUpped(characterType, rank));
        }

        public void UpdateCharacterPlentyShard(int characterType, int count)
        {
            UpdateShard(characterPlentyShards_, Category.PLENTY_SHARD, characterType, count);
            UserDataRoot.Instance.characterParameter.RemoveCashParams(characterType);
        }

        public void UpdateOtherItem(Category itemType, int id, int num)
        {
            // The first item of a category creates its group; afterwards both paths continue with
            // the same variable.
            if (Find(itemType) is not { } group)
                otherItems_.Add(group = new ItemCategory { type = itemType });
            if (group.paramList.Find(item => item.id == id) is { } item)
            {
                // Raised while item.num is still the old count: going from 3 to 5 reports 3 and 5.
                // A listener that asks GetOtherItemNum during the event still finds the old count.
                PlayerEvents.Current.Raise(new ItemCountUpdated(itemType, id, item.num, num));
                item.num = num;
                return;
            }
            PlayerEvents.Current.Raise(new ItemGot(itemType, id, num));
            group.paramList.Add(new ItemCategory.ItemParam { id = id, num = num });
        }

        /// <summary>
        /// Raises no event, unlike the stones.
        /// </summary>
        public void UpdateQuib(long quib) => quib_ = quib;

        public void UpdateStones(int stones)
        {
            PlayerEvents.Current.Raise(new ItemCountUpdated(Category.STONE, 0, stones_, stones));
            stones_ = stones;
            // Raised after the field is set, so listeners may read Stones. The event above needs
            // the old count and therefore comes first.
            PlayerEvents.Current.Raise(new StonesChanged(stones));
        }

        public void UpdateStoneStatus(Api.StoneStatus status)
        {
            stoneStatus_ = status;
            // The total is the sum of both kinds: 30 free and 20 paid stones give 50. Calling
            // UpdateStones alone changes the total but leaves the status as it was.
            UpdateStones(status.FreeStone + status.PaidStone);
        }

        /// <summary>
        /// The index must belong to an existing entry; otherwise the list throws.
        /// </summary>
        public void UpdateEquip(int index, EquipItem item) => equipItems_[index] = item;

        /// <summary>Empties a category before the server sends all of it again.</summary>
        public void Clear(Category itemType)
        {
            switch (itemType)
            {
                case Category.SHARD:
                    characterShards_.Clear();
                    break;
                case Category.PLENTY_SHARD:
                    characterPlentyShards_.Clear();
                    break;
                case Category.EQUIPMENT:
                    equipItems_.Clear();
                    break;
                default:
                    // The group itself stays, only empty. A category that was never stored needs
                    // nothing.
                    Find(itemType)?.paramList.Clear();
                    break;
            }
        }

        /// <summary>Makes equipment of all pages that have arrived.</summary>
        public void UpdateUserEquipment()
        {
            // Without this, a call with no pages waiting would empty the equipment list.
            if (UserEquipmentResponseList.Count == 0)
                return;
            equipItems_.Clear();
            equipItems_.AddRange(UserEquipmentResponseList.SelectMany(page => page.Items).Select(record => new EquipItem(record)));
            // Must follow AddRange, since the query above reads the pages only while AddRange
            // runs.
            UserEquipmentResponseList.Clear();
        }

        /// <summary>Adds the details of equipment that the player just got. What the server no longer knows is gone.</summary>
        public void Update(Api.GetUserEquipmentByIdRequest request, Api.GetUserEquipmentByIdResponse response)
        {
            // Removes the ids that were asked for, not those answered. If 7, 8 and 9 were
            // requested and only 7 and 9 come back, 8 leaves as well; otherwise it would be
            // requested again and LocalUserData.SaveProc would keep refusing to save.
            unknownEquipItemIds.RemoveAll(request.EquipmentInsIds.Contains);
            // Built as an array because it is used three times; a lazy query would make new
            // EquipItem objects on each pass.
            EquipItem[] got = [.. response.Items.Select(static record => new EquipItem(record))];
            // Dropping entries with the same ids first keeps one per id. Renewed equipment moves
            // to the end of the list.
            equipItems_.RemoveAll(item => got.Any(known => known.id == item.id));
            equipItems_.AddRange(got);
            PlayerEvents.Current.Raise(new EquipItemsGot(got));
        }

        /// <summary>Until the last page of keys has come.</summary>
        [NonSerialized]
        private Dictionary<int, int> keysBefore = [];

        /// <summary>How many there are of each key that opens something now.</summary>
        private Dictionary<int, int> ValidKeys() =>
            unlockItems_
                .Where(static key => key.BeginDate <= TimeFunction.NowUnixTime && TimeFunction.NowUnixTime < key.EndDate)
                .GroupBy(static key => key.ItemId)
                .ToDictionary(static same => same.Key, static same => same.Sum(static key => (int)key.ItemNum));

        /// <summary>Takes a page of keys that open something for a time. They may open stories.</summary>
        public void Update(Api.GetUserUnlockItemResponse response)
        {
            if (response.Page <= 1)
            {
                // Counted before the list is emptied, for comparison at the last page. Pages must
                // therefore arrive in order: of three, the first counts and clears, the second
                // only adds, the third adds and compares. A single page does it all.
                keysBefore = ValidKeys();
                unlockItems_.Clear();
            }
            unlockItems_.AddRange(response.Items);
            // On an earlier page, keys still to come would be absent from the new counts.
            // ValidKeys goes by the clock at each call, so a key that expired in between also
            // makes a difference.
            if (response.Page >= response.LastPage)
                PlayerEvents.Current.RaiseCounts(Category.CONTENTS_TRIGGER_KEY, keysBefore, ValidKeys());
            var keys = Here
                .Master.story_event_open_trigger.data.Where(static row =>
                    row.condition_id == (int)EventOpening.Item && row.condition_param1 == (int)Category.CONTENTS_TRIGGER_KEY
                )
                .Select(static row => row.condition_param2);
            // Looks only at the items of this page, so it runs for every page and not just the
            // last.
            if (response.Items.Select(static item => item.ItemId).Intersect(keys).Any())
                Here.Player.Story.RemoveStoryInfo(StoryType.Event);
        }

        public void UpdateEquipmentScoreAndRank()
        {
            foreach (var item in equipItems_)
                item.UpdateScoreAndRank();
        }

        /// <summary>
        /// Null when nothing of the category was ever stored.
        /// </summary>
        private ItemCategory? Find(Category itemType) => otherItems_.Find(group => group.type == itemType);

        /// <returns>The player had no shards of this character before.</returns>
        private static bool UpdateShard(List<CharacterShard> shards, Category itemType, int characterType, int count)
        {
            if (shards.Find(shard => shard.characterType == characterType) is { } shard)
            {
                PlayerEvents.Current.Raise(new ItemCountUpdated(itemType, characterType, shard.count, count));
                shard.count = count;
                return false;
            }
            // Raised before the entry is added, so GetShard does not find it yet during the event.
            PlayerEvents.Current.Raise(new ItemGot(itemType, characterType, count));
            shards.Add(new CharacterShard { characterType = characterType, count = count });
            return true;
        }

        /// <summary>Some medals are valid for a period. A count that was fetched before the present one began says nothing about it.</summary>
        private static bool IsOfFormerPeriod(int medalId)
        {
            // With no recorded time for the request, the count is taken as current.
            if (!Here.Player.ApiRequestList.TryGetValue(new Api.GetUserItemAndPointRequest().CmdId, out var fetched))
                return false;
            // Only medals with span_type 1 are checked; an unknown medal or another type keeps its
            // count.
            if (Here.Master.item_medal.GetData(medalId) is not { span_type: 1 } medal)
                return false;
            // If the period began at 12:00, a count fetched at 11:00 is from the former one and
            // reads as 0, while one fetched at 13:00 stands. Equal times count as the present
            // period.
            return TimeFunction.GetUnixDateDateTime(medal.begin_date, isJSTString: true)
                > TimeFunction.FromUnixTime(fetched) + TimeFunction.GetShiftTime();
        }
    }

    /// <summary>What lists mark as new until the player has seen it.</summary>
    public sealed class NewParam
    {
        /// <summary>
        /// Sets, so marking an id twice has no further effect and removing an unmarked one does
        /// nothing. Equipment is marked in newEquipoItemIds instead.
        /// </summary>
        private readonly HashSet<int> units = [],
            costumes = [],
            accessories = [],
            titles = [];

        public IReadOnlyCollection<int> unitIds => units;
        public IReadOnlyCollection<int> avatarCostumeIds => costumes;
        public IReadOnlyCollection<int> avatarAccessoryIds => accessories;
        public IReadOnlyCollection<int> titleIds => titles;

        public void AddUnitId(int id) => units.Add(id);

        public void AddCostumePartsId(int id) => costumes.Add(id);

        public void AddAccessoryPartsId(int id) => accessories.Add(id);

        public void AddTitleId(int id) => titles.Add(id);

        public void RemoveUnitId(int id) => units.Remove(id);

        public void RemoveCostumePartsId(int id) => costumes.Remove(id);

        public void RemoveAccessoryPartsId(int id) => accessories.Remove(id);

        public void RemoveTitleId(int id) => titles.Remove(id);
    }
}
