using Vortan.Data.Characters;

namespace Vortan.Game.Widgets;

/// <summary>A fighter's experience on the way to the next level.</summary>
public sealed class CharacterExpGageController : Component
{
    private Routine? updateGageRoutine;

    public required CommonGage gauge { get; init; }

    /// <summary>Lies below the gauge and shows what a training would bring.</summary>
    public CommonGage? addExpGauge { get; init; }

    /// <summary>Says what is missing to the next level; empty at the highest one.</summary>
    public required Text expGaugeText { get; init; }

    /// <summary>To the next level; 0 at the highest one.</summary>
    public long Missing { get; private set; }

    /// <summary>The fighter's boards set it. There the gauge is full.</summary>
    public int LevelLimit { get; set; } = ExpTable.LevelMax;
    public float gageUpdateTime { get; set; } = 1.2f;

    private readonly record struct Place(int Level, float Share, long Missing, bool IsHighest);

    public void SetupExpGage(int rarity, long exp)
    {
        ShowPlace(PlaceOf(rarity, exp));
        World.FindService<ISystemSound>()?.Stop(SystemCue.sys_result_pve_exp);
    }

    /// <summary>Fills the gauge once for each level that was won, and tells each level that is reached.</summary>
    public void SetupExpGage(int rarity, long beforeExp, long afterExp, Action? callback, Action<int>? levelupUpdate = null)
    {
        var (from, to) = (PlaceOf(rarity, beforeExp), PlaceOf(rarity, afterExp));
        if (beforeExp == afterExp || from.IsHighest)
        {
            // The sound stays on: other fighters may be counting up.
            ShowPlace(from);
            callback?.Invoke();
            return;
        }
        SetupExpGage(rarity, beforeExp);
        updateGageRoutine = Run(Steps());

        IEnumerator Steps()
        {
            var sound = World.FindService<ISystemSound>();
            sound?.Play(SystemCue.sys_result_pve_exp);
            // Each level has the same time. Many levels can pass in one frame, which then has one sound.
            var fillings = to.Level - from.Level + (to.IsHighest ? 0 : 1);
            var levelTime = gageUpdateTime / (to.Level - from.Level + 1);
            var level = from.Level;
            for (var time = 0f; time < fillings * levelTime; time += World.Clock.Delta)
            {
                var passed = time / levelTime;
                ReachLevel(from.Level + (int)passed);
                var (start, end) = (level == from.Level ? from.Share : 0, level == to.Level ? to.Share : 1);
                gauge.Setup(float.Lerp(start, end, passed % 1));
                ShowOnTheWay(rarity, level, gauge.GageValue);
                yield return null;
            }
            ReachLevel(to.Level);
            gauge.Setup(to.Share);
            ShowMissing(to.Missing, to.IsHighest);
            sound?.Stop(SystemCue.sys_result_pve_exp);
            callback?.Invoke();

            void ReachLevel(int reached)
            {
                if (level >= reached)
                    return;
                while (level < reached)
                {
                    level++;
                    levelupUpdate?.Invoke(level);
                }
                sound?.Play(SystemCue.sys_result_pve_levelup);
            }
        }
    }

    /// <summary>Shows beforehand what a gain would do.</summary>
    public void SetupAddExpGage(int rarity, long beforeExp, long afterExp)
    {
        Stop(updateGageRoutine);
        var (from, to) = (PlaceOf(rarity, beforeExp), PlaceOf(rarity, afterExp));
        gauge.Setup(
            to.IsHighest ? 1
            : addExpGauge == null ? to.Share
            : from.Level == to.Level ? from.Share
            : 0
        );
        addExpGauge?.Setup(to.IsHighest ? 0 : to.Share);
        ShowMissing(to.Missing, to.IsHighest);
    }

    /// <summary>No fighter is chosen yet.</summary>
    public void Clear()
    {
        Stop(updateGageRoutine);
        gauge.Setup(0);
        addExpGauge?.Setup(0);
        ShowMissing(0, isHighest: true);
    }

    private void ShowPlace(Place at)
    {
        Stop(updateGageRoutine);
        gauge.Setup(at.Share);
        addExpGauge?.Setup(0);
        ShowMissing(at.Missing, at.IsHighest);
    }

    private Place PlaceOf(int rarity, long exp)
    {
        var level = ExpTable.LevelOf(rarity, exp);
        if (level >= LevelLimit || ExpTable.RowOf(rarity, level) is not { } row)
            return new Place(level, 1, 0, true);
        long next = ExpTable.RowOf(rarity, level + 1)!.exp_num;
        return new Place(level, (exp - row.exp_num) / (float)Math.Max(1, next - row.exp_num), next - exp, false);
    }

    private void ShowOnTheWay(int rarity, int level, float share)
    {
        long whole = ExpTable.RowOf(rarity, level + 1)!.exp_num - ExpTable.RowOf(rarity, level)!.exp_num;
        ShowMissing(whole - (long)(whole * share), false);
    }

    private void ShowMissing(long missing, bool isHighest)
    {
        Missing = isHighest ? 0 : missing;
        expGaugeText.Content = isHighest ? "" : Words.Of(World, Texts.Hom.StepsToGo, Numbers.Grouped(missing));
    }
}
