using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Results;

/// <summary>One thing that was won by something special, and that is why it stands alone.</summary>
public sealed class BattleResultChallengeComplete(CommonRewardDialog.Band band) : CommonRewardDialog(band)
{
    protected override SystemCue Fanfare => SystemCue.sys_Complete_Challenge;

    public required FrameIcon rewardItemIcon { get; init; }
    public required Text pointText { get; init; }

    [Screen("BattleResultChallengeComplete")]
    private static SceneObject View(UiKit ui)
    {
        var icon = ui.FrameIcon(190);
        var points = ui.Label("", new TextStyle(120, 900) { Lean = .16f }, Tint.Gold, 900, Align.Center);
        points.Overflow = Overflow.Fit;
        var band = BandOf(ui, -110, UiKit.At(icon, .5f, .5f, 0, 66), UiKit.At(points, .5f, .5f, 0, 66));
        return ui.Dialog(band.Page, new BattleResultChallengeComplete(band) { rewardItemIcon = icon, pointText = points });
    }

    /// <summary>For the first victory on a stage, or for the last of its tasks.</summary>
    public void Setting(ItemParamData item, bool isFirstReward) =>
        Show(
            item,
            Words.Of(World, isFirstReward ? Texts.Str.FirstVictory : Texts.Str.AllTasksDone),
            isFirstReward ? Texts.Str.FirstPrize : Texts.Str.TasksPrize
        );

    /// <summary>For what a swap of codes has brought: a stamp, or something else from the chest.</summary>
    public void SettingAlignSearch(ItemParamData item) =>
        Show(
            item,
            item.ItemType == Category.WISHORB ? Words.Of(World, Texts.Hom.StampArrived) : Words.Of(World, Texts.Hom.SwapGift),
            Texts.Hom.SwapPrize
        );

    /// <summary>For all tasks of a stage that pays in points.</summary>
    public void Setting(int point)
    {
        rewardItemIcon.Owner.Active = false;
        pointText.Content = $"+{Numbers.Grouped(point)}";
        Setting(Words.Of(World, Texts.Str.AllTasksDone), Words.Of(World, Texts.Total.PointsForTasks, Numbers.Grouped(point)));
    }

    private void Show(ItemParamData item, string title, TextId sentence)
    {
        var name = Things.GetItemName(item.ItemType, item.ItemId);
        pointText.Content = "";
        rewardItemIcon.Owner.Active = true;
        rewardItemIcon.ShowThing(
            item.ItemType,
            item.ItemId,
            0,
            item.ItemType == Category.EQUIPMENT ? "" : $"×{Numbers.Grouped(item.Count)}"
        );
        Setting(title, Words.Of(World, sentence, name, Numbers.Grouped(item.Count)));
    }
}
