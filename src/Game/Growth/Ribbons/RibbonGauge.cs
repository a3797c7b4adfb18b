/*
 * Shows a dialog in which a fighter's ribbons count up from an old total to a new one, star by
 * star. Setting must supply the fighter and both totals before Show draws the starting state.
 * DoneStart then runs the steps: counting, the final total, and a wait for the touch that closes
 * the scene. ShowCount draws every state and, like the loop, relies on Next for the coming star.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Growth;

/// <summary>Ribbons run into a fighter's gauge, and each time it is full he gains a star. A touch goes to the end, another one
/// on.</summary>
public sealed class RibbonGauge(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Sound numbers: the first is played once as counting starts, the second when a run ends on a
    /// star.
    /// </summary>
    private const int Runs = 1300,
        Star = 1301;
    /// <summary>
    /// Length of one run up to a star, not of the whole count.
    /// </summary>
    private const float Seconds = .7f;

    private int fighter = CharacterID.Ondri_01_9000,
        before,
        after;
    private bool isSkipped;

    public required FrameIcon icon { get; init; }
    public required CommonGage gauge { get; init; }
    public required Text count { get; init; }
    public required Text tapText { get; init; }

    public override bool isTurnedByBackKey => true;

    [Screen("RibbonGauge")]
    private static SceneObject View(UiKit ui)
    {
        var (icon, gauge) = (ui.FrameIcon(300), ui.GaugeBar(BoxDialogs.Inner, 44, (Tint.GoldHigh, Tint.Gold), 0));
        var count = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        var tap = ui.Label(Texts.Com.TapToGoOn, Style.Caption, Tint.Soft, BoxDialogs.Inner, Align.Center);
        return ui.Box(
            Texts.Imz.RibbonsGained,
            frame => new RibbonGauge(frame)
            {
                icon = icon,
                gauge = gauge,
                count = count,
                tapText = tap,
            },
            icon,
            gauge,
            count,
            tap
        );
    }

    public void Setting(int fighter, int before, int after) => (this.fighter, this.before, this.after) = (fighter, before, after);

    protected override void Show()
    {
        tapText.Enabled = isSkipped = false;
        icon.ShowFace(fighter);
        ShowCount(before);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            var skip = Run(this.WaitForTap(() => isSkipped = true));
            World.FindService<ISystemSound>()?.Play(Runs);
            for (var from = before; from < after && !isSkipped; )
            {
                // With stars at 50 and 100, going from 40 to 130 makes the runs 40 to 50, 50 to
                // 100 and 100 to 130. When no star is left, the rest goes in a single run.
                var to = Math.Min(after, Next(from)?.shard_num ?? after);
                var run = Tween.Between(this, from, to, Seconds, value => ShowCount((int)value));
                while (!run.IsDone && !isSkipped)
                    yield return null;
                run.Stop();
                // Has to be asked while from is still the start of the run; afterwards Next would
                // give the star after this one. Without a next star the comparison with null is
                // false.
                if (to == Next(from)?.shard_num)
                    World.FindService<ISystemSound>()?.Play(Star);
                from = to;
            }
            // Sets the exact total, also when a touch cut the run short or there was nothing to
            // count.
            ShowCount(after);
            // Ends the first wait before the second begins, so that the closing touch isn't taken
            // for a skip as well.
            skip.Stop();
            tapText.Enabled = true;
            yield return this.WaitForTap(() => Root.CloseScene(closeTargetScene: this), (int)ButtonExpansion.SeType.Tap);
        }
    }

    /// <summary>
    /// Null once the fighter has no further star to reach; callers handle that case.
    /// </summary>
    private shard_master.Data? Next(int ribbons) => UserDataRoot.Instance.characterParameter.NextStar(fighter, ribbons);

    private void ShowCount(int ribbons)
    {
        var (reached, next) = (UserDataRoot.Instance.characterParameter.GetShardMasterData(fighter, ribbons, isNext: false), Next(ribbons));
        icon.Numbers("", $"<color=#FFC83D>★{reached?.chara_rank ?? 0}</color>");
        // Measured from zero, not from the last star: 80 ribbons with the next star at 100 fill
        // .8. On reaching a star at 50 with the next at 100, the gauge therefore falls back to .5.
        gauge.Setup(next == null ? 1 : (float)ribbons / next.shard_num);
        count.Content = next == null ? Numbers.Grouped(ribbons) : $"{Numbers.Grouped(ribbons)} / {Numbers.Grouped(next.shard_num)}";
    }
}
