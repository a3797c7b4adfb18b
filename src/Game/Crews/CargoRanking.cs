/*
 * Shows the own crew's results in the week's race, one row per result, under a head with its
 * average rank and tier. Load stores the server's answer even when it is a refusal, because Show
 * still takes the season from it, and notes whether results are being counted. A press on a row
 * opens CargoRankingDetail for that category and season. The small state class beside the page
 * carries the last category between the ranking pages and the reward dialog.
 */
using Vortan.Api;
using Vortan.Game.Stories;

namespace Vortan.Game.Crews;

/// <summary>The category in which the player last looked at a ranking. Rewards open with it.</summary>
internal sealed class CurrentRankingType
{
    /// <summary>
    /// 0 is also the value at rest: the reward dialog then opens on the total places instead of a
    /// category tab.
    /// </summary>
    public int Category { get; set; }

    /// <summary>
    /// Held by the scene root, not by a page, so what one page writes the next dialog can read.
    /// </summary>
    public static CurrentRankingType Now => SceneRoot.Instance.State<CurrentRankingType>();
}

/// <summary>Where the own crew stands this week, in everything that counts.</summary>
public sealed class CargoRanking(PageFrame frame) : CrewPage(frame)
{
    /// <summary>
    /// Starts as an empty answer, so Show and SeasonId need no null check.
    /// </summary>
    private GetGuildRankingResponse info = new();
    /// <summary>
    /// True when the server refused because the results are still being counted. Show then leaves
    /// the list empty and says so.
    /// </summary>
    private bool isCounting;

    /// <summary>The season that the answer names, else the present one: some refusals name none.</summary>
    private int SeasonId => info.SeasonId > 0 ? info.SeasonId : CargoFunction.Home.response?.CurrentSeasonId ?? CargoFunction.CurrentSeason;

    public required RowCell cargoIcon { get; init; }
    public required ThingList<CrewResult> rankingItem { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoTop>();

    [Screen("CargoRanking")]
    private static SceneObject View(UiKit ui)
    {
        CargoRanking page = null!;
        var head = ui.RowCell(1024, 200);
        // The season is read at the moment of the press, when the answer has replaced the empty
        // one.
        var list = ui.Rows<CrewResult>(
            (result, row) => page.Fill(result, row),
            result => page.Root.Open<CargoRankingDetail>(detail => detail.Setting(result.Category, page.SeasonId)),
            height: 170
        );
        var (tiers, prizes) = (
            ui.Button(Texts.Cargo.TierTitle, ButtonLook.Light, 504, 100, "guild"),
            ui.Button(Texts.Cargo.Prizes, ButtonLook.Light, 504, 100, "gift")
        );
        tiers.onClick += () => page.Root.Open<CargoTierDialog>();
        prizes.onClick += () => page.Root.Open<CargoSeasonRewardDetailDialog>();
        return ui.Page(
            Texts.Cargo.CrewRace,
            frame => page = new CargoRanking(frame) { cargoIcon = head, rankingItem = list },
            head,
            ui.Row(16, tiers, prizes),
            list
        );
    }

    protected override IEnumerator Load()
    {
        // Reset here because a good answer does not touch it, and a refusal from an earlier load
        // would otherwise keep hiding the list.
        isCounting = false;
        yield return CargoFunction.Ask(
            Root,
            new GetGuildRankingRequest(0),
            answer => info = answer,
            onMissing: answer => (info, isCounting) = (answer, answer.ResultStatus == CargoFunction.StillCounting)
        );
    }

    protected override void Show()
    {
        // A season without a row in the tables has no name or dates. The line above then stays
        // empty, and so does the list.
        var isKnown = CargoFunction.SeasonData(SeasonId) != null;
        Count = isKnown ? StoryWords.Line(CargoFunction.SeasonName(World, SeasonId), CargoFunction.SeasonDate(World, SeasonId)) : "";
        // Ranks start at 1, so anything lower means that the crew has no average rank.
        var rank =
            info.AverageRank < 1
                ? Words.Of(World, Texts.Cargo.NotRanked)
                : Words.Of(World, Texts.Cargo.AverageRank, Numbers.Grouped(info.AverageRank));
        cargoIcon
            .Show(info.GuildName.ToString(), $"{rank}\n{Border(info.TierId)}")
            .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(info.IconCategory, info.IconId, info.TierId)));
        cargoIcon.UpdateItem(0);
        // The second argument explains an empty list. Counting is named first, since a season may
        // well exist while its results are not ready.
        rankingItem.Show(
            isKnown && !isCounting ? CargoFunction.ResultsOf(info) : [],
            Words.Of(World, isCounting ? Texts.Cargo.ResultsBeingCounted : Texts.Cargo.NoRaceNow)
        );
    }

    private void Fill(CrewResult result, RowCell row) => row.Show(World, result);

    /// <summary>The tier with the average ranks that belong to it.</summary>
    private string Border(int tierId)
    {
        // An unknown tier gives no text, so just the rank stands beside the emblem.
        if (Master.guild_tier.data.Find(row => row.tier_id == tierId) is not { } tier)
            return "";
        var name = CargoFunction.TierOf(World, tierId);
        // Three forms: no end gives "from", equal ends such as 1 and 1 give one rank, and 2 with
        // 10 gives a span.
        var (start, end) = CargoFunction.RanksOf(tier);
        return end is not { } last ? Words.Of(World, Texts.Cargo.FromRank, name, Numbers.Grouped(start))
            : start == last ? Words.Of(World, Texts.Cargo.AtRank, name, Numbers.Grouped(start))
            : Words.Of(World, Texts.Cargo.RanksBetween, name, Numbers.Grouped(start), Numbers.Grouped(last));
    }
}
