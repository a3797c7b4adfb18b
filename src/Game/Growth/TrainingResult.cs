/*
 * Shows the experience a fighter has gained in a lesson as a filling gauge with a rising level.
 * Setting stores the two totals and draws the state before the lesson; DoneStart then runs the
 * gauge from the old total to the new one. Setting has to come first, because DoneStart takes its
 * numbers from the fields.
 */
using Vortan.Data.Characters;

namespace Vortan.Game.Growth;

/// <summary>What somebody has learnt: his gauge fills, his level rises.</summary>
public sealed class TrainingResult(BoxFrame frame) : BoxDialog(frame)
{
    private int fighter, rarity;
    private long before, after;

    public required FrameIcon icon { get; init; }
    public required Text gainText { get; init; }
    public required Text levelText { get; init; }
    public required CharacterExpGageController gauge { get; init; }

    [Screen("TrainingResult")]
    private static SceneObject View(UiKit ui)
    {
        var (icon, gauge) = (ui.FrameIcon(300), ui.ExpGauge(BoxDialogs.Inner, Tint.Text));
        var (gain, level) = (ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center), ui.Label("", Style.Number, Tint.LimeText, BoxDialogs.Inner, Align.Center));
        var close = ui.Button(Texts.Com.Close, width: 420, height: 112);
        return ui.Box(Texts.Tra.LessonOver, frame => new TrainingResult(frame) { icon = icon, gainText = gain, levelText = level, gauge = gauge, buttons = [close] }, icon, gain, level, gauge, close);
    }

    public void Setting(int fighter, long before, long after)
    {
        (this.fighter, this.before, this.after) = (fighter, before, after);
        // A fighter without a master row counts as rarity 0, and both the level and the gauge are
        // worked out with that.
        rarity = DataBaseRoot.Original.character_property_master.GetData(fighter)?.character_rarity ?? 0;
        icon.ShowFace(fighter);
        gainText.Content = Words.Of(World, Texts.Tra.LessonGain, $"+{Numbers.Grouped(after - before)}");
        // The old level on purpose: the new one would give away the result before the gauge has
        // moved.
        ShowLevel(ExpTable.LevelOf(rarity, before));
        gauge.SetupExpGage(rarity, before);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Starts from the same total that Setting has drawn, so the gauge doesn't jump. ShowLevel
        // goes along as the callback for levels.
        gauge.SetupExpGage(rarity, before, after, null, ShowLevel);
    }

    private void ShowLevel(int level) => levelText.Content = Words.Of(World, Texts.Com.Lv, level);
}
