/*
 * Lists the rewards for a point total under a line that names the total. Setting has to come
 * before Show, which reads both values once and fills the texts and the icons. The celebration and
 * the wait for a tap start in DoneStart, and FadeoutStart takes the tap hint away again.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Tower;

/// <summary>Rewards for points that the last battle has reached. A tap closes it.</summary>
public sealed class TotalBattleRewardDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int totalPoint;
    private IReadOnlyList<RewardResult> things = [];

    public required Text pointText { get; init; }
    public required ThingList<RewardResult> itemList { get; init; }
    public required Confetti effect { get; init; }
    public required TapHint tap { get; init; }

    /// <summary>
    /// Without this call the dialog would show 0 points and an empty list, the defaults of the two
    /// fields.
    /// </summary>
    public void Setting(int totalPoint, IReadOnlyList<RewardResult> things) => (this.totalPoint, this.things) = (totalPoint, things);

    [Screen("TotalBattleRewardDialog")]
    private static SceneObject View(UiKit ui)
    {
        var points = ui.Label("", new TextStyle(72, 900) { Lean = .16f }, 0xB77A00, BoxDialogs.Inner, Align.Center);
        var items = ui.Icons<RewardResult>(
            static (reward, icon) => icon.ShowItem(reward.Thing()),
            columns: 4,
            size: 170,
            width: BoxDialogs.Inner,
            sound: ButtonExpansion.SeType.None
        );
        items.Least = 0;
        var confetti = ui.Confetti();
        return ui.Box(
            Texts.Total.PointsBring,
            frame => new TotalBattleRewardDialog(frame)
            {
                pointText = points,
                itemList = items,
                effect = confetti,
                tap = frame.TapHint(ui, Texts.Cargo.TapClose),
            },
            points,
            items,
            ui.Node("effect", 10, 1, UiKit.At(confetti, .5f, .5f, 0, 300))
        );
    }

    protected override void Show()
    {
        pointText.Content = Words.Of(World, Texts.Total.PointsNeeded, Numbers.Grouped(totalPoint));
        // Rewards whose item type isn't meant for display are left out, so the list can be shorter
        // than what was handed in, or even empty.
        itemList.Show(things.Where(static reward => ItemCategory.isViewItem((int)reward.Thing().ItemType)));
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Complete_Challenge);
        effect.Burst();
        tap.Come();
        // The wait for the closing tap starts only here, after the sound, the burst and the hint
        // have been set off.
        Run(this.WaitForTap(() => Close(), SystemCue.sys_tap_xs));
    }

    public override void FadeoutStart()
    {
        // The hint is sent away before the base begins its own fade.
        tap.Leave();
        base.FadeoutStart();
    }
}
