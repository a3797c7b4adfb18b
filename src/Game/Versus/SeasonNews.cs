using Vortan.Api;

namespace Vortan.Game.Versus;

/// <summary>What a new season has to tell, once: how the last one ended, and what it gave.</summary>
internal static class SeasonNews
{
    public static IEnumerator Tell(SceneBase screen, RatingTopInfoResponse info)
    {
        var root = SceneRoot.Instance;
        var items = UserDataRoot.Instance.ItemParameter;
        RewardResult[] rewards = [.. info.ExRankUpReward, .. info.PrevSeasonReward, .. info.PrevSeasonRankingReward];
        if (rewards.Length > 0)
        {
            var words = info.PrevSeasonRanking > 0
                ? Words.Of(screen.World, Texts.Onl.SeasonOver, info.PrevRank, info.PrevSeasonRanking)
                : Words.Of(screen.World, Texts.Onl.SeasonOverNoPlace, info.PrevRank);
            yield return root.Notice(words);
            items.ResetItemInsList(ItemParameter.TAG_SEASON_REWARD);
            foreach (var reward in rewards) items.UpdateItemInsList(ItemParameter.TAG_SEASON_REWARD, reward);
            yield return root.ItemGetProc(ItemParameter.TAG_SEASON_REWARD);
            // The servers give them with this answer; a second look at it must not tell them again.
            info.ExRankUpReward.Clear();
            info.PrevSeasonReward.Clear();
            info.PrevSeasonRankingReward.Clear();
        }
        if (info.SeasonStartFlag == 0) yield break;
        info.SeasonStartFlag = 0;
        yield return root.Notice(Words.Of(screen.World, Texts.Onl.SeasonStarts), Words.Of(screen.World, Kind.SEASON_NAME, info.SeasonNameId));
    }
}
