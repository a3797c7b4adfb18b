/*
 * Shows what a versus season gives for ranks and places, and which fighters get a bonus, in one
 * list under three tabs. A caller uses one of the two Setting overloads before the page loads.
 * Load then decides whether the trend tab can be used and selects the asked tab, and Show picks
 * the list for it, also after each change of tab. The field last steers it all: null means the
 * running season, read from Player.Rating.RatingInfo, and otherwise it holds the reward lists of
 * the season before.
 */
using System.Globalization;
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Versus;

/// <summary>What a season gives for the rank and for the place in the ranking, and whose points count for more.</summary>
public sealed class OnlineBattleSeasonInfo(PageFrame frame) : OverPage(frame)
{
    /// <summary>
    /// The numbers of these values are the tab indices, so their order has to match the titles
    /// given to TabGroup in View.
    /// </summary>
    public enum Type
    {
        SeasonReward,
        RankingReward,
        Trend,
    }

    /// <summary>
    /// A bonus value of 10,000 leaves points as they are, and 100 units are one percent. In Change,
    /// 12,550 gives "+25.5", 9,250 gives "-7.5", and exactly 10,000 gives "+0", as zero takes the
    /// first format section.
    /// </summary>
    private const int Whole = 10_000;

    private Type viewType;
    private (IReadOnlyList<SeasonReward> Ranks, IReadOnlyList<SeasonReward> Places)? last;

    public required TabButtonGroup tabs { get; init; }
    public required ThingList<object> list { get; init; }

    private static RatingTopInfoResponse? Info => Player.Rating.RatingInfo;

    /// <summary>
    /// Also false on the trend tab, where no reward row reads it.
    /// </summary>
    private bool IsRank => tabs.currentIndex == (int)Type.SeasonReward;

    [Screen("OnlineBattleSeasonInfo")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleSeasonInfo page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Onl.RankReward, Texts.Onl.PlaceReward, Texts.Onl.InFashion);
        var list = ui.Rows<object>(
            (thing, row) => page.Fill(thing, row),
            press: thing =>
            {
                // Rows of fighters do nothing when pressed.
                if (thing is SeasonReward reward)
                    PrizeLine.OpenAll(page.Root, page.TitleOf(reward), reward.RewardList);
            },
            height: 200
        );
        tabs.SetOnTabChangeEvent(_ => page.Show());
        return ui.Page(
            PageKind.Over,
            Texts.Onl.SeasonRewards,
            frame => page = new OnlineBattleSeasonInfo(frame) { tabs = tabs, list = list },
            tabs,
            list
        );
    }

    /// <summary>
    /// Clearing last brings the page back to the running season.
    /// </summary>
    public void Setting(Type type) => (viewType, last) = (type, null);

    /// <summary>What the season before has brought.</summary>
    public void Setting(IReadOnlyList<SeasonReward> ranks, IReadOnlyList<SeasonReward> places) =>
        (viewType, last) = (Type.RankingReward, (ranks, places));

    protected override IEnumerator Load()
    {
        // The trend belongs to the running season, so the tab is off when rewards of a former
        // season are shown.
        var hasTrend = last == null && Info is { TrendCharacter.Count: > 0 };
        tabs.tabButtons[(int)Type.Trend].Enable(hasTrend);
        tabs.Setup((int)viewType);
        yield break;
    }

    protected override void Show()
    {
        if (tabs.tabButtons[(int)Type.Trend] is { raycastField.IsTouchTarget: false } off)
            off.words.Alpha = .5f;
        // Lists of the former season come first, then those of the running one. Without rating
        // info the list is empty.
        IEnumerable<object> things = (Type)tabs.currentIndex switch
        {
            Type.Trend => last == null ? Info?.TrendCharacter ?? [] : [],
            Type.RankingReward => last?.Places ?? Info?.SeasonRankingReward ?? [],
            _ => last?.Ranks ?? Info?.SeasonReward ?? [],
        };
        list.Show(things, Words.Of(World, tabs.currentIndex == (int)Type.Trend ? Texts.Onl.NobodyStandsOut : Texts.Onl.BetweenSeasons));
    }

    private void Fill(object thing, RowCell row)
    {
        // A row that is no fighter has to be a SeasonReward, or the cast throws. The cast also
        // selects the other overload instead of calling this one again.
        if (thing is TrendCharacter fighter)
            row.Show(Words.Of(World, Kind.CHARACTER_NAME, fighter.CharacterId), BonusOf(fighter))
                .Note(CustomSettingData.NumberOf(fighter.CharacterId))
                .Picture(icon => icon.ShowFace(fighter.CharacterId))
                .OnlyRead(true);
        else
            Fill((SeasonReward)thing, row);
    }

    /// <summary>More or fewer points, in percent.</summary>
    public static string Change(TrendCharacter fighter) =>
        ((fighter.TrendBonusValue - Whole) / 100m).ToString("+0.##;-0.##", CultureInfo.InvariantCulture);

    /// <summary>
    /// Types 0 and 2 hold a share measured against Whole, while type 1 is shown as the bare number.
    /// </summary>
    private string BonusOf(TrendCharacter fighter) =>
        fighter.TrendBonusType switch
        {
            0 => Words.Of(World, Texts.Onl.MorePoints, Change(fighter)),
            1 => Words.Of(World, Texts.Onl.MoreRewards, fighter.TrendBonusValue),
            2 => Words.Of(World, Texts.Onl.MorePointsOnce, Change(fighter)),
            _ => "",
        };

    /// <summary>The ranks for which a reward is given.</summary>
    public static string RanksOf(World world, SeasonReward reward) =>
        Words.Of(world, Texts.Onl.RankN, reward.MinRank == reward.MaxRank ? $"{reward.MinRank}" : $"{reward.MinRank} – {reward.MaxRank}");

    private void Fill(SeasonReward reward, RowCell row)
    {
        // The servers tell of the last season in which the player fought, which may be an older one.
        var own =
            last == null ? (IsRank ? Info?.Rank : Info?.SeasonRanking)
            : Info?.PrevSeasonId == Info?.SeasonId - 1 ? (IsRank ? Info?.PrevRank : Info?.PrevSeasonRanking)
            : null;
        // Both ends of a band count: place 100 lights up the band 1 to 100. When own is null both
        // comparisons are false, and the row stays normal.
        row.Show(
                TitleOf(reward),
                PrizeLine.Rest(reward.RewardList),
                reward.MinRank <= own && own <= reward.MaxRank ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .OnlyRead(reward.RewardList.Count == 0)
            .Below(PrizeLine.Make)
            .Show(reward.RewardList);
    }

    private string TitleOf(SeasonReward reward) =>
        IsRank ? RanksOf(World, reward)
        : reward.MinRank == reward.MaxRank ? Words.Of(World, Texts.Onl.PlaceOne, reward.MinRank)
        : Words.Of(World, Texts.Onl.PlacesFromTo, reward.MinRank, reward.MaxRank);
}
