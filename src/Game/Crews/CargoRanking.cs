using Vortan.Api;

namespace Vortan.Game.Crews;

/// <summary>The category in which the player last looked at a ranking. Rewards open with it.</summary>
internal sealed class CurrentRankingType
{
    public int Category { get; set; }

    public static CurrentRankingType Now => SceneRoot.Instance.State<CurrentRankingType>();
}

/// <summary>Where the own crew stands this week, in everything that counts.</summary>
public sealed class CargoRanking(PageFrame frame) : CrewPage(frame)
{
    private GetGuildRankingResponse? info;
    private bool isCounting;

    public required RowCell cargoIcon { get; init; }
    public required ThingList<CrewResult> rankingItem { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CargoTop>();

    [Screen("CargoRanking")]
    private static SceneObject View(UiKit ui)
    {
        CargoRanking page = null!;
        var head = ui.RowCell(1024, 200);
        var list = ui.Rows<CrewResult>(
            (result, row) => page.Fill(result, row),
            result => page.Root.Open<CargoRankingDetail>(detail => detail.Setting(result.Category, page.info!.SeasonId)),
            height: 170
        );
        var (tiers, prizes) = (
            ui.Button(Texts.Cargo.TierTitle, ButtonLook.Light, 504, 100, "guild"),
            ui.Button(Texts.Cargo.Prizes, ButtonLook.Light, 504, 100, "gift")
        );
        tiers.onClick += () => page.Root.Open<CargoTierDialog>();
        prizes.onClick += () => page.Root.Open<CargoSeasonRewardDetailDialog>();
        return ui.Page(
            ui.Of(Kind.CARGO, 7000),
            frame => page = new CargoRanking(frame) { cargoIcon = head, rankingItem = list },
            head,
            ui.Row(16, tiers, prizes),
            list
        );
    }

    protected override IEnumerator Load()
    {
        isCounting = false;
        return CargoFunction.Ask(
            Root,
            new GetGuildRankingRequest(0),
            answer => info = answer,
            onMissing: refusal => isCounting = refusal == CargoFunction.StillCounting
        );
    }

    protected override void Show()
    {
        cargoIcon.Owner.Active = info != null;
        Arrange();
        if (info == null || isCounting)
            rankingItem.Show([], Words.Of(World, Kind.CARGO, isCounting ? 2202 : 7005));
        if (info == null)
            return;
        Count = $"{CargoFunction.SeasonName(World, info.SeasonId)}, {CargoFunction.SeasonDate(World, info.SeasonId)}";
        var rank =
            info.AverageRank < 1
                ? Words.Of(World, Kind.CARGO, 6307)
                : Words.Of(World, Texts.Cargo.AverageRank, Numbers.Grouped(info.AverageRank));
        cargoIcon
            .Show(info.GuildName.ToString(), $"{rank}\n{Border(info.TierId)}")
            .Picture(icon => icon.ShowEmblem(CargoIcon.Info.Of(info.IconCategory, info.IconId, info.TierId)));
        cargoIcon.UpdateItem(0);
        if (!isCounting)
            rankingItem.Show(CargoFunction.ResultsOf(info));
    }

    private void Fill(CrewResult result, RowCell row) => row.Show(World, result);

    /// <summary>The tier with the average ranks that belong to it.</summary>
    private string Border(int tierId)
    {
        var tables = Master.guild_tier.data;
        if (tables.Find(row => row.tier_id == tierId) is not { } tier)
            return "";
        var name = CargoFunction.TierOf(World, tierId);
        if (
            tables
                .Where(row => row.tier_group_id == tier.tier_group_id && row.average_rank > tier.average_rank)
                .MinBy(static row => row.average_rank)
            is not { } next
        )
            return Words.Of(World, Kind.CARGO, 2008, name, Numbers.Grouped(tier.average_rank));
        var (start, end) = (Math.Max(1, tier.average_rank), Math.Max(1, next.average_rank - 1));
        return start == end
            ? Words.Of(World, Kind.CARGO, 2009, name, start)
            : Words.Of(World, Kind.CARGO, 2007, name, Numbers.Grouped(start), Numbers.Grouped(end));
    }
}
