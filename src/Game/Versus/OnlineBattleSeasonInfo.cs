using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>What a season gives for the rank and for the place in the ranking.</summary>
public sealed class OnlineBattleSeasonInfo(PageFrame frame) : OverPage(frame)
{
    public required TabButtonGroup tabs { get; init; }
    public required ThingList<SeasonReward> list { get; init; }

    private static RatingTopInfoResponse? Info => UserDataRoot.Instance.UserData.Rating.RatingInfo;

    [Screen("OnlineBattleSeasonInfo", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleSeasonInfo page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Onl.RankReward, Texts.Onl.PlaceReward);
        var list = ui.Rows<SeasonReward>((reward, row) => page.Fill(reward, row), height: 140);
        tabs.SetOnTabChangeEvent(_ => page.Show());
        return ui.Page(
            PageKind.Over,
            Texts.Onl.SeasonRewards,
            frame => page = new OnlineBattleSeasonInfo(frame) { tabs = tabs, list = list },
            tabs,
            list
        );
    }

    protected override void Show() =>
        list.Show((tabs.currentIndex == 0 ? Info?.SeasonReward : Info?.SeasonRankingReward) ?? [], Texts.Onl.BetweenSeasons);

    private void Fill(SeasonReward reward, RowCell row)
    {
        var isRank = tabs.currentIndex == 0;
        var own = isRank ? Info!.Rank : Info!.SeasonRanking;
        var things = reward.RewardList.Select(item => RewardWords.Of((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount));
        var title =
            isRank
                ? Words.Of(
                    World,
                    Texts.Onl.RankN,
                    reward.MinRank == reward.MaxRank ? $"{reward.MinRank}" : $"{reward.MinRank} – {reward.MaxRank}"
                )
            : reward.MinRank == reward.MaxRank ? Words.Of(World, Texts.Onl.PlaceOne, reward.MinRank)
            : Words.Of(World, Texts.Onl.PlacesFromTo, reward.MinRank, reward.MaxRank);
        row.Show(
            title,
            string.Join("   ", things),
            reward.MinRank <= own && own <= reward.MaxRank ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
        );
        if (reward.RewardList is [var first, ..])
            row.Picture(icon => icon.ShowItem(new ItemParamData((ItemCategory.Type)first.CategoryId, first.ItemId, first.ItemCount)));
    }
}

internal static class RewardWords
{
    public static string Of(ItemCategory.Type category, int id, long count) =>
        $"{UserDataRoot.Instance.ItemParameter.GetItemName(category, id)} ×{Numbers.Grouped((int)count)}";
}
