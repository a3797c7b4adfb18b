/*
 * Lists what one story can give, in a dialog. Setting stores the story's id and must come before
 * Show, which takes the rewards from the story itself or, if its stage has a co-op level, from
 * that level.
 */
using Vortan.Game.Tandem;

namespace Vortan.Game.Stories;

/// <summary>Everything that an episode on the map can give; for a giant also the reward for a partner's help.</summary>
public sealed class SelectionStoryRewardList(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Stays -1 until Setting names a story.
    /// </summary>
    private int storyMasterId = -1;

    public required Text limitRewardCountText { get; init; }
    public required ThingList<RewardIconParam> rewardScrollList { get; init; }

    [Screen("SelectionStoryRewardList")]
    private static SceneObject View(UiKit ui)
    {
        var limit = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var rewards = ui.Icons<RewardIconParam>(static (reward, icon) => icon.ShowReward(reward), columns: 4, width: BoxDialogs.Inner);
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Str.RewardTab,
            frame => new SelectionStoryRewardList(frame)
            {
                buttons = [close],
                limitRewardCountText = limit,
                rewardScrollList = rewards,
            },
            limit,
            rewards,
            close
        );
    }

    public void Setting(int storyMasterId) => this.storyMasterId = storyMasterId;

    protected override void Show()
    {
        var stories = StoryFunction.Mine;
        var stage = Master.story_master.GetData(storyMasterId);
        // A negative coop_level_id means no level. A missing stage gives null as well.
        var level = stage is { coop_level_id: >= 0 } ? Master.coop_level.GetData(stage.coop_level_id) : null;
        // A level is found only for an existing stage, so the test for null also covers the stage
        // passed on here.
        var isGiant = level != null && StoryFunction.GetSpecialBattleType(stage!) == StoryFunction.SpecialBattleType.DopRaid;
        limitRewardCountText.Owner.Active = isGiant;
        limitRewardCountText.Content = isGiant ? DopUserData.RewardsLeft(World, level!) : "";
        // Goes by the level, not by isGiant: a stage with a level of another kind gets the level's
        // rewards too, only without the line about those left.
        rewardScrollList.Show(
            level == null ? stories.GetRewards(storyMasterId) : DopUserData.Rounds.GetRewards(level.id, isDefeatToo: false),
            Words.Of(World, Texts.Str.NothingToWin)
        );
    }
}
