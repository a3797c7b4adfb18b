/*
 * Presents what a lesson brought: the experience gained and the level reached. Setting has to
 * supply the fighter before and after, with both experience totals, before any news is shown.
 * ShowNews puts up the final state at once, while PlayNews counts up to it with the gauge and the
 * text side by side. Without a fighter in After, both do nothing.
 */
using Vortan.Data.Characters;
using Vortan.Engine.Animation;

namespace Vortan.Game.Growth;

/// <summary>The result of a lesson: experience, level and strength.</summary>
public sealed partial class TrainingResult(GrowthMoment.Parts parts) : GrowthMoment(parts)
{
    /// <summary>
    /// Drives the gauge as well as the counting text, so that both take the same time.
    /// </summary>
    private const float CountTime = 2;

    /// <summary>
    /// Experience totals, not gains: 500 and 800 make a gain of 300.
    /// </summary>
    private long from,
        to;
    private bool isLast;

    public required Text gainText { get; init; }
    public required Text levelText { get; init; }
    public required CharacterExpGageController gauge { get; init; }

    [Screen("TrainingResult")]
    private static SceneObject View(UiKit ui)
    {
        var gauge = ui.ExpGauge(Inner, Tint.Text);
        gauge.gageUpdateTime = CountTime;
        var (gain, level) = (ui.Label("", Style.Cell, Tint.Soft, 560), ui.Label("", Style.Number, Tint.LimeText, 320, Align.Right));
        gain.Overflow = level.Overflow = Overflow.Fit;
        return Build(
            ui,
            (animation, parts) =>
                new TrainingResult(parts)
                {
                    animationContller = animation,
                    gainText = gain,
                    levelText = level,
                    gauge = gauge,
                },
            ui.Row(20, gain, level),
            gauge
        );
    }

    /// <param name="isLast">No other result follows. The guide speaks after this one.</param>
    public void Setting(CharacterMasterProxy before, CharacterMasterProxy after, long from, long to, bool isLast) =>
        (Before, After, this.from, this.to, this.isLast) = (before, after, from, to, isLast);

    /// <summary>
    /// Before is taken to be set whenever After is, so Setting must give both or neither.
    /// </summary>
    private bool HasRisen => After != null && After.level > Before!.level;

    protected override SystemCue Fanfare => SystemCue.sys_training_levelup;
    protected override float Gathering => HasRisen ? .9f : .4f;
    protected override string Word => Words.Of(World, HasRisen ? Texts.Tra.LevelUp : Texts.Tra.Learnt);

    protected override void ShowNews()
    {
        if (After == null)
            return;
        ShowGain(to - from);
        ShowLevel(After.level);
        gauge.LevelLimit = After.level_max;
        gauge.SetupExpGage(After.character_rarity, to);
    }

    protected override Routine? PlayNews()
    {
        if (After == null)
            return null;
        // Starts from the old level; the gauge then gets ShowLevel as its callback, through which
        // the text can follow the rise.
        ShowLevel(Before!.level);
        gauge.LevelLimit = After.level_max;
        gauge.SetupExpGage(After.character_rarity, from, to, null, ShowLevel);
        // Cutting to a whole number gives 75 of 300 at a share of .25. Only a share of 1 is sure
        // to reach the full gain, on which the remark in ShowGain depends.
        return Tween.Between(this, 0, 1, CountTime, share => ShowGain((long)((to - from) * (double)share)));
    }

    private void ShowGain(long gain)
    {
        var words = Words.Of(World, Texts.Tra.LessonGain, $"+{Numbers.Grouped(gain)}");
        // The limit is mentioned only when the count has reached the full gain, so the remark does
        // not give away the end during the counting.
        var isAtLimit = gain == to - from && After!.level >= After.level_max;
        gainText.Content = isAtLimit ? $"{words}  ({Words.Of(World, Texts.Tra.LimitReached)})" : words;
    }

    /// <summary>
    /// Shows both levels once the given one is above the old level, otherwise just the one.
    /// </summary>
    private void ShowLevel(int level) =>
        levelText.Content =
            level > Before!.level
                ? Words.Of(World, Texts.Tra.LessonLevels, Numbers.Grouped(Before.level), Numbers.Grouped(level))
                : Words.Of(World, Texts.Com.Lv, Numbers.Grouped(level));
}
