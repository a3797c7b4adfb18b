using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Rules;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>A rank that the player has reached for the first time.</summary>
public sealed class OnlineBattleRankUpReward(CommonRewardDialog.Band band, FrameIcon[] gifts) : GiftsDialog(band, gifts)
{
    [Screen("OnlineBattleRankUpReward")]
    private static SceneObject View(UiKit ui) => Build(ui, static (band, gifts) => new OnlineBattleRankUpReward(band, gifts));

    public void Setting(FirstRankUpReward reward) =>
        Setting(Words.Of(World, Texts.Onl.RankN, reward.Rank), Words.Of(World, Texts.Onl.RankReward), reward.Rewards.Things());
}

/// <summary>What the last season gives for its rank, or for the place in its ranking.</summary>
public sealed class OnlineBattleSeasonRewardDialog(CommonRewardDialog.Band band, FrameIcon[] gifts) : GiftsDialog(band, gifts)
{
    private bool isPlace;

    protected override int Fanfare => isPlace ? 1202 : 1103;

    [Screen("OnlineBattleSeasonRewardDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (band, gifts) => new OnlineBattleSeasonRewardDialog(band, gifts));

    public void SettingBattleRank(RatingTopInfoResponse response)
    {
        isPlace = false;
        Tell(Words.Of(World, Texts.Onl.RankN, response.PrevRank), Texts.Onl.RankReward, response.PrevSeasonId, response.PrevSeasonReward);
    }

    public void SettingRankIn(RatingTopInfoResponse response)
    {
        isPlace = true;
        Tell(
            Words.Of(World, Texts.Onl.PlaceN, response.PrevSeasonRanking),
            Texts.Onl.PlaceReward,
            response.PrevSeasonId,
            response.PrevSeasonRankingReward
        );
    }

    /// <param name="kind">Says that it is a reward: a first rank sounds like a victory, and is where everybody begins.</param>
    private void Tell(string word, TextId kind, int season, IEnumerable<RewardResult> rewards)
    {
        var row = DataBaseRoot.Original.rating_battle_season.GetData(season);
        var when = row == null ? "" : $"{SeasonNews.NameOf(World, row)}\n{SeasonNews.DatesOf(World, row)}";
        Setting(word, $"{Words.Of(World, kind)}\n{when}".Trim(), rewards.Things());
    }
}

/// <summary>Who was good last season does not begin the new one at the bottom.</summary>
public sealed class OnlineBattleSeasonSpecialRisingDialog(CommonRewardDialog.Band band, FrameIcon[] gifts) : GiftsDialog(band, gifts)
{
    protected override int Fanfare => 1204;

    [Screen("OnlineBattleSeasonSpecialRisingDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (band, gifts) => new OnlineBattleSeasonSpecialRisingDialog(band, gifts));

    public void Setting(RatingTopInfoResponse response) =>
        Setting(
            Words.Of(World, Texts.Onl.RankRise),
            $"{Words.Of(World, Texts.Onl.RankRiseWords, response.Rank)}\n{Words.Of(World, Texts.Onl.PointsN, Numbers.Grouped(response.Rp))}",
            response.ExRankUpReward.Things()
        );
}

/// <summary>One reward of a season: first it is told, then it is handed over.</summary>
public sealed class OnlineBattleSeasonRewardFlow : FlowScene
{
    public enum State
    {
        BATTLE_RANK_REWARD_CONFIRMATION,
        RANK_IN_REWARD_CONFIRMATION,
        SPECIAL_RISING_REWARD_CONFIRMATION,
    }

    private RatingTopInfoResponse? response;
    private State state;

    [Screen("OnlineBattleSeasonRewardFlow")]
    private static SceneObject View(UiKit ui) => Build(ui, new OnlineBattleSeasonRewardFlow());

    public static SceneRequest SettingFlow(RatingTopInfoResponse response, State state) =>
        SceneRoot.Instance.Over<OnlineBattleSeasonRewardFlow>(flow => (flow.response, flow.state) = (response, state));

    protected override IEnumerator Steps()
    {
        if (response is { } news)
        {
            yield return state switch
            {
                State.BATTLE_RANK_REWARD_CONFIRMATION => Root.Open<OnlineBattleSeasonRewardDialog>(moment =>
                    moment.SettingBattleRank(news)
                ),
                State.RANK_IN_REWARD_CONFIRMATION => Root.Open<OnlineBattleSeasonRewardDialog>(moment => moment.SettingRankIn(news)),
                _ => Root.Open<OnlineBattleSeasonSpecialRisingDialog>(moment => moment.Setting(news)),
            };
            yield return Root.ItemGetProc(
                state switch
                {
                    State.BATTLE_RANK_REWARD_CONFIRMATION => ItemParameter.TAG_SEASON_REWARD,
                    State.RANK_IN_REWARD_CONFIRMATION => ItemParameter.TAG_RANKING_REWARD,
                    _ => ItemParameter.TAG_EX_RANKUP_REWARD,
                },
                isShown: true
            );
        }
    }
}
