using Vortan.Api;
using Vortan.Game.Tutorial;
using Lesson = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Season = Vortan.Data.Master.rating_battle_season.Data;
using State = Vortan.Game.Versus.OnlineBattleSeasonRewardFlow.State;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Versus;

/// <summary>What a season has to tell, once: how the last one ended, what it gave, and that a new one begins.</summary>
internal static class SeasonNews
{
    public static string NameOf(World world, Season season) => Words.Of(world, Kind.SEASON_NAME, season.season_name_id);

    public static string DatesOf(World world, Season season) =>
        Words.Of(
            world,
            Texts.Onl.SeasonDates,
            TimeFunction.GetDateString(season.begin_date, true),
            TimeFunction.GetDateString(season.end_date, true)
        );

    public static IEnumerator Tell(SceneBase screen, RatingTopInfoResponse info)
    {
        var rating = UserDataRoot.Instance.UserData.Rating;
        // Whoever is here for the first time hears of seasons in the lessons.
        if (rating.ToldSeason == info.SeasonId || info.PrevSeasonId == 0)
            yield break;
        var isNew = info.SeasonStartFlag != 0;
        if (!isNew && (info.SeasonEnableFlag == 0 || info.PrevSeasonRankingReward.Count == 0))
            yield break;
        if (isNew && info.PrevSeasonReward.Count > 0)
        {
            yield return OnlineBattleSeasonRewardFlow.SettingFlow(info, State.BATTLE_RANK_REWARD_CONFIRMATION);
            yield return TutorialFunction.OpenTutorialDialogOnce(Step.PVP_RAREMEDAL, Lesson.RareMedal);
        }
        if (info.PrevSeasonRankingReward.Count > 0)
            yield return OnlineBattleSeasonRewardFlow.SettingFlow(info, State.RANK_IN_REWARD_CONFIRMATION);
        if (isNew)
        {
            var dates = Words.Of(
                screen.World,
                Texts.Onl.SeasonDates,
                TimeFunction.GetDateString(info.BeginDate),
                TimeFunction.GetDateString(info.EndDate)
            );
            yield return SceneRoot.Instance.Open<CommonRewardDialog>(dialog =>
                dialog.Setting(
                    Words.Of(screen.World, Texts.Onl.NewSeason),
                    $"{Words.Of(screen.World, Kind.SEASON_NAME, info.SeasonNameId)}\n{dates}"
                )
            );
            if (info.ExRankUpNum > 0)
                yield return OnlineBattleSeasonRewardFlow.SettingFlow(info, State.SPECIAL_RISING_REWARD_CONFIRMATION);
        }
        rating.ToldSeason = info.SeasonId;
    }
}
