/*
 * Turns the reward tables of the master data into icons. Each table goes the same way: an id finds
 * a row, the row's entries become ItemParamData, and these become RewardIconParam with the reason
 * they are given. GetRewards sends three tables of a stage through one
 * DetailRewardItemIconInitializeParams, which adds up equal icons. Only the extra drops depend on
 * the moment, by the now of this StoryFunction. A lookup without a row gives null, which the
 * collector takes as an empty list.
 */
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

/// <summary>A reward, and why it is given.</summary>
public sealed record RewardIconParam(RewardItemType rewardItemType, ItemParamData itemParam)
{
    /// <summary>All reasons for which it came, in order. An ordinary reward has none.</summary>
    public IReadOnlyList<RewardItemType> LabelTypes { get; init; } = rewardItemType == RewardItemType.Normal ? [] : [rewardItemType];
}

// What a stage can give.
public sealed partial class StoryFunction
{
    /// <summary>The icons of one list of rewards.</summary>
    public sealed class DetailRewardItemIconInitializeParams
    {
        /// <summary>
        /// Icons stay in the order in which they first came; adding up changes a count and moves
        /// nothing.
        /// </summary>
        private readonly List<RewardIconParam> initializeParams = [];

        /// <summary>
        /// Hands out the list itself and not a copy, so later additions show up in it.
        /// </summary>
        public List<RewardIconParam> GetList() => initializeParams;

        /// <summary>
        /// Does not look for an equal icon, so duplicates stay apart here and in AddRange.
        /// </summary>
        public void Add(RewardIconParam param) => initializeParams.Add(param);

        public void AddRange(IEnumerable<RewardIconParam>? list) => initializeParams.AddRange(list ?? []);

        /// <summary>Equal items with the same reason share one icon.</summary>
        public void AddOrSummarizeItemCount(RewardIconParam param)
        {
            // The reason is part of the match: an item given both as First and as Normal keeps two
            // icons. LabelTypes are not compared, and the icon already there keeps its own.
            var known = initializeParams.Find(known =>
                known.rewardItemType == param.rewardItemType
                && known.itemParam.ItemType == param.itemParam.ItemType
                && known.itemParam.ItemId == param.itemParam.ItemId
            );
            // Counts of 3 and 2 become 5. Items without a count carry None, and the floor keeps
            // their sum from falling below it.
            if (known == null)
                initializeParams.Add(param);
            else
                known.itemParam.UpdateCount(Math.Max(None, known.itemParam.Count + param.itemParam.Count));
        }

        public void AddRangeOrSummarizeItemCount(IEnumerable<RewardIconParam>? list)
        {
            // Each entry is added before the next is looked up, so equal items within the same
            // list are added up too.
            foreach (var param in list ?? [])
                AddOrSummarizeItemCount(param);
        }
    }

    /// <summary>All rewards of a stage: those of the first clear, what drops for a while, and what may drop. Equal ones are added up.</summary>
    public List<RewardIconParam> GetRewards(int storyMasterId)
    {
        var rewards = new DetailRewardItemIconInitializeParams();
        // A negative or unknown stage gives an empty list, never null.
        if (StageRow(storyMasterId) is not { } stage)
            return rewards.GetList();
        // The order of these calls is the order of the icons: First, LimitedTime, Normal.
        rewards.AddRangeOrSummarizeItemCount(GetRewardItemInitializeParamsByStoryFirstDrop(stage.story_first_drop_table_id));
        // Extra and ordinary drops are found by the same id, so extra ones come on top of the
        // ordinary ones and do not replace them.
        rewards.AddRangeOrSummarizeItemCount(GetRewardItemInitializeParamsByStoryItemDropEx(stage.story_item_drop_table_win_id));
        rewards.AddRangeOrSummarizeItemCount(GetRewardItemInitializeParamsByStoryItemDrop(stage.story_item_drop_table_win_id));
        return rewards.GetList();
    }

    /// <summary>
    /// No counts are passed on, so each item gets None as its count.
    /// </summary>
    public static List<ItemParamData> GetRewardItemParamsByStoryItemDrop(story_item_drop.Data data) =>
        Items(data.story_drop_items_item_category, data.story_drop_items_id);

    /// <summary>
    /// Unlike the two kinds of drops, a first clear passes on its amounts.
    /// </summary>
    public static List<ItemParamData> GetRewardItemParamsByStoryFirstDrop(story_first_drop.Data data) =>
        Items(data.story_first_drop_items_item_category, data.story_first_drop_items_id, data.story_first_drop_items_item_num);

    public static List<ItemParamData> GetRewardItemParamsByStoryItemDropEx(story_item_drop_ex.Data data) =>
        Items(data.story_drop_items_item_category, data.story_drop_items_id);

    /// <summary>
    /// The entries are objects and not parallel arrays, so this goes around Items but drops the
    /// same categories through IsGiven.
    /// </summary>
    public static List<ItemParamData> GetRewardItemParamsByCoopReward(coop_reward.Data data) =>
        [
            .. data
                .table.Where(static entry => IsGiven(entry.item_type))
                .Select(static entry => new ItemParamData((ItemCategory.Type)entry.item_type, entry.item_id, entry.item_num)),
        ];

    /// <summary>
    /// Lazy: the icons are made anew each time the result is enumerated.
    /// </summary>
    public static IEnumerable<RewardIconParam> GetRewardItemInitializeParamsByItemParams(
        RewardItemType rewardItemType,
        IEnumerable<ItemParamData> itemParams
    ) => itemParams.Select(item => new RewardIconParam(rewardItemType, item));

    public IEnumerable<RewardIconParam>? GetRewardItemInitializeParamsByStoryItemDrop(int story_item_drop_id) =>
        story_item_drop_id >= 0 && Master.story_item_drop.GetData(story_item_drop_id) is { } row
            ? GetRewardItemInitializeParamsByItemParams(RewardItemType.Normal, GetRewardItemParamsByStoryItemDrop(row))
            : null;

    public IEnumerable<RewardIconParam>? GetRewardItemInitializeParamsByStoryFirstDrop(int story_first_drop_id) =>
        story_first_drop_id >= 0 && Master.story_first_drop.GetData(story_first_drop_id) is { } row
            ? GetRewardItemInitializeParamsByItemParams(RewardItemType.First, GetRewardItemParamsByStoryFirstDrop(row))
            : null;

    /// <summary>
    /// The caller names the reason here, while the lookups for stages each have a fixed one.
    /// </summary>
    public IEnumerable<RewardIconParam>? GetRewardItemInitializeParamsByCoopReward(RewardItemType rewardItemType, int coop_reward_id) =>
        coop_reward_id >= 0 && Master.coop_reward.GetData(coop_reward_id) is { } row
            ? GetRewardItemInitializeParamsByItemParams(rewardItemType, GetRewardItemParamsByCoopReward(row))
            : null;

    /// <summary>
    /// Several rows may share a drop id. ExtraDropOf takes the first whose period contains now, so
    /// where two periods overlap, only one row gives icons.
    /// </summary>
    public IEnumerable<RewardIconParam>? GetRewardItemInitializeParamsByStoryItemDropEx(int story_item_drop_id) =>
        ExtraDropOf(story_item_drop_id) is { } row
            ? GetRewardItemInitializeParamsByItemParams(RewardItemType.LimitedTime, GetRewardItemParamsByStoryItemDropEx(row))
            : null;

    /// <summary>
    /// Measured by the moment this StoryFunction was made for, not by a running clock.
    /// </summary>
    public bool IsStoryItemDropExValidityPeriod(story_item_drop_ex.Data data) => Period.Of(data.begin_date, data.end_date).Contains(now);

    /// <summary>Additional drops for a limited time.</summary>
    public story_item_drop_ex.Data? ExtraDropOf(int story_item_drop_id) =>
        story_item_drop_id < 0
            ? null
            : Master
                .story_item_drop_ex.Rows(static row => row.story_item_drop_id, story_item_drop_id)
                .FirstOrDefault(IsStoryItemDropExValidityPeriod);

    /// <summary>
    /// Zero and negative categories are turned away before isViewItem is asked.
    /// </summary>
    private static bool IsGiven(long category) => category > 0 && ItemCategory.isViewItem((int)category);

    /// <summary>
    /// Entries that IsGiven refuses are left out, so the result can be shorter than the arrays.
    /// Without counts, each item gets None in place of the slot's own count.
    /// </summary>
    private static List<ItemParamData> Items(int[] categories, int[] ids, int[]? counts = null) =>
        [
            .. ItemSlots
                .Of(categories, ids, counts)
                .Where(static item => IsGiven(item.CategoryId))
                .Select(item => new ItemParamData((ItemCategory.Type)item.CategoryId, item.ItemId, counts == null ? None : item.ItemCount)),
        ];
}
