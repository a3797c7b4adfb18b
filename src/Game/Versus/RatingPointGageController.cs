using Vortan.Engine.Animation;
using Rank = Vortan.Rules.Master.rating_battle_rank.Data;

namespace Vortan.Game.Versus;

/// <summary>How far the points have come on the way to the next rank, and what is missing.</summary>
public sealed class RatingPointGageController : Component
{
    private const int Width = 860,
        Height = 34;

    private bool isBeforeUp,
        isAfterUp;
    private Routine? updateGageRoutine;

    public required CommonGage gauge { get; init; }
    public required Text nextRatingPointText { get; init; }
    public float gageUpdateTime { get; set; } = .5f;

    private static UserParameter Ranks => UserDataRoot.Instance.userParameter;

    public static RatingPointGageController Make(UiKit ui)
    {
        var (gauge, text) = (
            ui.GaugeBar(Width, Height, (Tint.LimeHigh, Tint.Lime), 0),
            ui.Label("", Style.Caption, Tint.Mist, Width, Align.Center)
        );
        text.Overflow = Overflow.Fit;
        return ui.Column(8, gauge, text).Add(new RatingPointGageController { gauge = gauge, nextRatingPointText = text });
    }

    /// <param name="isBeforeUp">The rank before was reached, not only held: the other borders count for it.</param>
    /// <param name="isAfterUp">The same for the rank after the battle.</param>
    public void Setup(bool isBeforeUp, bool isAfterUp) => (this.isBeforeUp, this.isAfterUp) = (isBeforeUp, isAfterUp);

    /// <returns>There is no higher rank.</returns>
    public bool SetupGage(long ratingPoint, bool isUp)
    {
        Stop(updateGageRoutine);
        var (now, next) = At(ratingPoint, isUp);
        gauge.Setup(ShareOf(ratingPoint, now, next));
        ShowMissing(next?.rank_up_point - ratingPoint);
        return next == null;
    }

    /// <summary>Fills or empties the gauge once for each rank on the way.</summary>
    /// <param name="gageUpdate">Hears of each rank that is passed.</param>
    public void SetupGage(long beforeRatingPoint, long afterRatingPoint, Action? gageUpdate = null, Action? callback = null)
    {
        SetupGage(beforeRatingPoint, isBeforeUp);
        updateGageRoutine = Run(Steps());

        IEnumerator Steps()
        {
            var ((now, next), (goal, beyond)) = (At(beforeRatingPoint, isBeforeUp), At(afterRatingPoint, isAfterUp));
            while (now != null && goal != null && now.battle_rank != goal.battle_rank)
            {
                var isRise = now.battle_rank < goal.battle_rank;
                // The highest rank has no gauge.
                if (next != null)
                    yield return gauge.UpdateGage(isRise ? 1 : 0, gageUpdateTime, share => ShowOnTheWay(now, next, share));
                now = Ranks.GetMasterRatingBattleRankData(now.battle_rank + (isRise ? 1 : -1));
                next = now == null ? null : Ranks.GetMasterRatingBattleRankData(now.battle_rank + 1);
                gauge.Setup(isRise && next != null ? 0 : 1);
                gageUpdate?.Invoke();
            }
            if (now != null && next != null)
                yield return gauge.UpdateGage(
                    ShareOf(afterRatingPoint, goal, beyond),
                    gageUpdateTime,
                    share => ShowOnTheWay(now, next, share),
                    ease: Eases.OutCubic
                );
            ShowMissing(beyond?.rank_up_point - afterRatingPoint);
            callback?.Invoke();
        }
    }

    private static (Rank? Now, Rank? Next) At(long points, bool isUp)
    {
        var now = Ranks.GetRatingBattleRankData(points, isNext: false, isUp);
        return (now, now == null ? null : Ranks.GetMasterRatingBattleRankData(now.battle_rank + 1));
    }

    private static float ShareOf(long points, Rank? now, Rank? next) =>
        now == null || next == null ? 1 : (points - now.rank_down_point) / (float)(next.rank_up_point - now.rank_down_point);

    private void ShowOnTheWay(Rank now, Rank next, float share)
    {
        var whole = next.rank_up_point - now.rank_down_point;
        ShowMissing(whole - (long)(whole * share));
    }

    /// <param name="points">Null in the highest rank, where none are missing.</param>
    private void ShowMissing(long? points) =>
        nextRatingPointText.Content = Words.Of(World, Texts.Onl.ToNextRank, Numbers.Grouped((int)(points ?? 0)));
}
