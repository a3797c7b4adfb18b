using Vortan.Api;
using Vortan.Game.Tutorial;
using Season = Vortan.Rules.Master.rating_battle_season.Data;
using State = Vortan.Game.Versus.OnlineBattleSeasonRewardFlow.State;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Versus;

/// <summary>What happened since the last visit: rewards of the season that ended, and the beginning of a new one.</summary>
internal static class SeasonNews
{
    public static string NameOf(World world, Season season) => Words.Of(world, Kind.SEASON_NAME, season.season_name_id);

    public static string DatesOf(World world, Season season) => VersusTimes.Period(world, Time(season.begin_date), Time(season.end_date));

    public static long Time(string date) => TimeFunction.ToUnixTime(TimeFunction.GetUnixDateDateTime(date, isJSTString: true));

    /// <summary>The servers tell it only once, so a new day must not lead away from the page before the player has read it.</summary>
    public static bool IsIn(RatingTopInfoResponse? info) =>
        info is { SeasonStartFlag: not 0 } or { SeasonEnableFlag: not 0, PrevAggregateStatus: >= 1, PrevSeasonRankingReward.Count: > 0 };

    public static IEnumerator Tell(SceneBase screen, RatingTopInfoResponse info)
    {
        var isStart = info.SeasonStartFlag != 0;
        // For a minute the servers repeat what is new, in case the answer was lost.
        if (isStart && Player.Rating.ToldSeason == info.SeasonId)
            yield break;
        var isCounted = isStart || (info.SeasonEnableFlag != 0 ? info.PrevAggregateStatus : info.AggregateStatus) >= 1;
        var hasPlace = info.PrevSeasonRankingReward.Count > 0 && (isStart || info.SeasonEnableFlag != 0);
        // After news, and while places are still counted, the next visit asks again.
        if (isStart || hasPlace || !isCounted)
            Player.RemoveApiRequest<RatingTopInfoRequest>();
        if (!isCounted)
            yield break;
        if (isStart && info.PrevSeasonReward.Count > 0)
        {
            yield return OnlineBattleSeasonRewardFlow.SettingFlow(info, State.BATTLE_RANK_REWARD_CONFIRMATION);
            yield return Lessons.Teach(screen, Step.PVP_RAREMEDAL);
        }
        if (hasPlace)
            yield return OnlineBattleSeasonRewardFlow.SettingFlow(info, State.RANK_IN_REWARD_CONFIRMATION);
        if (!isStart)
            yield break;
        var name = Words.Of(screen.World, Kind.SEASON_NAME, info.SeasonNameId);
        var dates = VersusTimes.PeriodInLines(screen.World, info.BeginDate, info.EndDate);
        yield return SceneRoot.Instance.Open<CommonRewardDialog>(dialog =>
            dialog.Setting(Words.Of(screen.World, Texts.Onl.NewSeason), $"{name}\n{dates}")
        );
        if (info.ExRankUpNum > 0)
            yield return OnlineBattleSeasonRewardFlow.SettingFlow(info, State.SPECIAL_RISING_REWARD_CONFIRMATION);
        Player.Rating.ToldSeason = info.SeasonId;
    }
}
