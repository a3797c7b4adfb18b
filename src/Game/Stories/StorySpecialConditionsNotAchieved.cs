/*
 * Explains why an event is still closed, how far the player has come and which rewards its stages
 * hold. Setup stores the event id, and Show then fills everything from the player's StoryFunction:
 * the title, the condition through ShowCondition and the icons through RewardsOf. The condition
 * comes from the event's trigger, whose parameters mean different things for each EventOpening
 * kind. Waits is static because StoryWords uses the same sentence without opening this dialog.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Stories;

/// <summary>An event that opens only to some players: what it asks for, how far the player is, and what waits there.</summary>
public sealed class StorySpecialConditionsNotAchieved(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// As many icons as are built in View. With seven different rewards, only the first five after
    /// sorting are shown.
    /// </summary>
    private const int MostRewards = 5;

    /// <summary>
    /// Stays -1 until Setup, which therefore has to run before Show.
    /// </summary>
    private int storyEventId = -1;

    public required FrameIcon specialConditionItemIcon { get; init; }
    public required Text specialConditionText { get; init; }
    public required Text specialConditionProgressText { get; init; }
    public required SceneObject rewardRow { get; init; }
    public required FrameIcon[] rewardItemIcons { get; init; }

    [Screen("StorySpecialConditionsNotAchieved")]
    private static SceneObject View(UiKit ui)
    {
        var (words, icon) = (ui.Paragraph("", BoxDialogs.Inner, align: Align.Center), ui.FrameIcon(170));
        var (condition, progress) = (
            ui.Paragraph("", BoxDialogs.Inner, align: Align.Center),
            ui.Label("", Style.Number, Tint.LimeText, BoxDialogs.Inner, Align.Center)
        );
        FrameIcon[] rewards = [.. Enumerable.Range(0, MostRewards).Select(_ => ui.FrameIcon(144))];
        var row = ui.Column(
            18,
            ui.Label(Texts.Str.WaitsThere, Style.Caption, Tint.Text, BoxDialogs.Inner, Align.Center),
            ui.Row(14, [.. rewards.Select(static reward => (Element)reward)])
        );
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Str.StillClosed,
            frame => new StorySpecialConditionsNotAchieved(frame)
            {
                buttons = [close],
                dialogText = words,
                specialConditionItemIcon = icon,
                specialConditionText = condition,
                specialConditionProgressText = progress,
                rewardRow = row,
                rewardItemIcons = rewards,
            },
            words,
            icon,
            condition,
            progress,
            row,
            close
        );
    }

    public void Setup(int storyEventId) => this.storyEventId = storyEventId;

    protected override void Show()
    {
        var stories = StoryFunction.Mine;
        dialogText!.Content = Words.Of(
            World,
            Texts.Str.IsClosed,
            stories.GetPartTitleName(StoryFunction.Number.CreateEvent(storyEventId, -1, DifficultyType.NORMAL))
        );
        ShowCondition(stories);
        var rewards = RewardsOf(stories);
        // Hides the caption together with the icons, since both sit in this column.
        rewardRow.Active = rewards.Count > 0;
        foreach (var (place, reward) in rewardItemIcons.Index())
        {
            // The icons are reused, so the surplus ones must be switched off: with three rewards,
            // places 0 to 2 are active and 3 and 4 are hidden.
            reward.Owner.Active = place < rewards.Count;
            if (place < rewards.Count)
                reward.ShowItem(rewards[place].ItemType, rewards[place].ItemId);
        }
    }

    private void ShowCondition(StoryFunction stories)
    {
        if (stories.TriggerOf(storyEventId) is not { } trigger)
            return;
        // The first parameter depends on the kind: a fighter's id, an item's category or the id of
        // a stage.
        var (kind, id) = ((EventOpening)trigger.condition_id, trigger.condition_param1);
        specialConditionText.Content = Waits(World, stories, storyEventId);
        // A story condition has no picture, so its icon goes; fighters get a face and items their
        // own icon below.
        specialConditionItemIcon.Owner.Active = kind != EventOpening.Story;
        if (kind == EventOpening.Fighter)
            specialConditionItemIcon.ShowFace(id);
        // Only items have an amount to count towards. Other kinds just say that the condition
        // isn't met yet.
        if (kind != EventOpening.Item)
        {
            specialConditionProgressText.Content = Words.Of(World, Texts.Str.NotYet);
            return;
        }
        // For items, the three parameters are category, item id and needed amount. The progress
        // text sets the owned amount against the needed one.
        var (type, item, needed) = ((ItemCategory.Type)id, trigger.condition_param2, trigger.condition_param3);
        specialConditionItemIcon.ShowItem(type, item);
        specialConditionProgressText.Content = Words.Of(
            World,
            Texts.Str.HasItems,
            Numbers.Grouped(Things.GetItemNum(type, item)),
            Numbers.Grouped(needed)
        );
    }

    /// <summary>What opens such an event, in words; empty for an event without a condition.</summary>
    public static string Waits(World world, StoryFunction stories, int storyEventId)
    {
        if (stories.TriggerOf(storyEventId) is not { } trigger)
            return "";
        var id = trigger.condition_param1;
        // The story case matches only if the id leads to a stage number. Otherwise it falls
        // through to the empty string, which StoryWords.WhatOpens replaces with a general
        // sentence.
        return (EventOpening)trigger.condition_id switch
        {
            EventOpening.Fighter => Words.Of(world, Texts.Str.NeedsFighter, Versus.CustomSettingData.NumberAndName(world, id)),
            EventOpening.Item => Words.Of(
                world,
                Texts.Str.NeedsItem,
                Things.GetItemName((ItemCategory.Type)id, trigger.condition_param2),
                Numbers.Grouped(trigger.condition_param3)
            ),
            EventOpening.Story when stories.GetNumber(id) is { } number => Words.Of(
                world,
                Texts.Str.NeedsStory,
                stories.GetStoryTitle(number)
            ),
            _ => "",
        };
    }

    private List<ItemParamData> RewardsOf(StoryFunction stories)
    {
        var stages = stories.Tables.OfGroup(storyEventId).SelectMany(StoryFunction.NumbersOf).Select(stories.NumberToMasterData);
        // OfType drops stages without master data, and a drop table without rewards adds an empty
        // list, so neither breaks the collection.
        List<ItemParamData> rewards =
        [
            .. stages
                .OfType<story_master.Data>()
                .SelectMany(stage => stories.GetRewardItemInitializeParamsByStoryItemDrop(stage.story_item_drop_table_win_id) ?? [])
                .Select(static reward => reward.itemParam),
        ];
        // Both calls work on this list in place. Merging comes before sorting, so that repeated
        // items don't use up the few icons.
        ItemParamFunction.SummarizeSameItem(rewards);
        ItemParamFunction.SortRewardListByCategory(rewards);
        return rewards;
    }
}
