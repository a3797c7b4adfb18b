using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Crews;

/// <summary>What a race brought, page by page: four places and the player's own part, each with what it pays.</summary>
public sealed class CargoSeasonResultDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Pages = 5,
        Fanfare = 2305;

    private ReceiveGuildRewardResponse? result;
    private int turned;

    /// <summary>The crew's place, whatever else brought something, and the player's own part.</summary>
    private int[] pages = [];

    public required Text season { get; init; }
    public required Text heading { get; init; }
    public required Text place { get; init; }
    public required ItemShelf items { get; init; }
    public required Text noItems { get; init; }
    public required Text pageText { get; init; }
    public required Text nextWords { get; init; }

    public override bool isTurnedByBackKey => true;

    public void Setting(ReceiveGuildRewardResponse response) => (result, turned) = (response, 0);

    [Screen("CargoSeasonResultDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoSeasonResultDialog dialog = null!;
        var (season, heading) = (Line(Style.Body, Tint.Soft), Line(Style.Cell, Tint.Text));
        var (place, none) = (
            Line(Style.Name, Tint.LimeText),
            ui.Paragraph(Texts.Cargo.NoPrize, BoxDialogs.Inner, Style.Body, Tint.Soft, Align.Center)
        );
        var (items, page) = (ItemShelf.Make(ui), Line(Style.Caption, Tint.Soft));
        var next = ui.Button("", out var nextWords, width: 620, height: 112);
        next.onClick += () => dialog.Next();
        return ui.Box(
            ui.Of(Kind.CARGO, 7000),
            frame =>
                dialog = new CargoSeasonResultDialog(frame)
                {
                    season = season,
                    heading = heading,
                    place = place,
                    items = items,
                    noItems = none,
                    pageText = page,
                    nextWords = nextWords,
                },
            season,
            heading,
            place,
            items,
            none,
            page,
            next
        );

        Text Line(TextStyle style, uint color)
        {
            var text = ui.Label("", style, color, BoxDialogs.Inner, Align.Center);
            text.Overflow = Overflow.Fit;
            return text;
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.FindService<ISystemSound>()?.Play(Fanfare);
    }

    /// <summary>The back key turns the pages too, so that no prize stays unseen.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, Next);

    protected override void Show()
    {
        if (result is not { } race)
            return;
        RewardInfo[][] rewards =
        [
            [race.TotalRankingRewards, race.RankingMatchRewards],
            [race.BattleCategoryRankingRewards],
            [race.ActiveCategoryRankingRewards],
            [race.CollectorCategoryRankingRewards],
            [race.ContributeRewards],
        ];
        pages =
        [
            .. Enumerable
                .Range(0, Pages)
                .Where(page => page is 0 or Pages - 1 || rewards[page].Any(static reward => reward.Rewards.Count > 0)),
        ];
        var shown = pages[turned];
        pageText.Content = $"{turned + 1} / {pages.Length}";
        nextWords.Content = Words.Of(World, turned < pages.Length - 1 ? Texts.Cargo.TapNext : Texts.Com.Close);
        var id = race.CompletionAggregateSeasonId;
        season.Content = $"{CargoFunction.SeasonName(World, id)}, {CargoFunction.SeasonDate(World, id)}";
        var isOwn = shown == Pages - 1;
        heading.Content = isOwn ? Words.Of(World, Texts.Cargo.YourPart) : CargoFunction.CategoryOf(World, shown);
        int[] places = [race.TotalRanking, race.BattleCategoryRanking, race.ActiveCategoryRanking, race.CollectorCategoryRanking];
        place.Content =
            isOwn ? Words.Of(World, Texts.Cargo.PointsNow, Numbers.Grouped(race.ContributePoint))
            : places[shown] > 0 ? Words.Of(World, Texts.Cargo.PlaceNow, places[shown])
            : Words.Of(World, Kind.CARGO, 6307);
        var given = rewards[shown].SelectMany(static info => info.Rewards).Things().ToList();
        ItemParamFunction.SummarizeSameItem(given);
        (items.Owner.Active, noItems.Owner.Active) = (given.Count > 0, given.Count == 0);
        items.Show(given);
        items.Owner.Rect.Height = ItemShelf.HeightOf(given.Count);
    }

    private void Next()
    {
        if (++turned < pages.Length)
        {
            Show();
            Fit();
        }
        else
            Close();
    }
}
