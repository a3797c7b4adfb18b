/*
 * Shows what a race brought on five pages, which the player turns with the buttons or the back
 * key. Setting must hand over the response before the dialog is drawn; Show then fits the height
 * to the fullest page and starts the pager. The pager's pages are CargoSeasonResultItem objects,
 * which read the same response through a function and fill themselves in UpdateItem. Turn moves
 * the view, while ShowPage keeps the page number, the back button and the words of the main button
 * in step with it.
 */
using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Stories;

namespace Vortan.Game.Crews;

/// <summary>What a race brought, page by page: four places and the player's own part, each with what it pays.</summary>
public sealed class CargoSeasonResultDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Pages 0 to 3 are places and the last is the player's own part. ItemsOf and the places in
    /// UpdateItem follow this order, so a new page must be added in all of them.
    /// </summary>
    internal const int PageCount = 5;

    /// <summary>
    /// Null until Setting is called. Show then reckons with no items, and the pages leave their
    /// texts as they are.
    /// </summary>
    private ReceiveGuildRewardResponse? result;

    /// <summary>The page that is shown, or the one that comes in.</summary>
    private int page;

    public required FixedScrollRect view { get; init; }
    public required FeedPager pager { get; init; }
    public required ButtonExpansion backButton { get; init; }
    public required CanvasGroup backGroup { get; init; }
    public required Text nextWords { get; init; }
    public required Confetti effect { get; init; }

    public override bool isTurnedByBackKey => true;

    public void Setting(ReceiveGuildRewardResponse response) => result = response;

    [Screen("CargoSeasonResultDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Pages get a function that reads dialog.result later, since neither the dialog nor its
        // response exists while this layout is being built.
        CargoSeasonResultDialog dialog = null!;
        // Only pages that turn by themselves let touches through while they move.
        var pages = ui.Pages(
            BoxDialogs.Inner,
            CargoSeasonResultItem.HeightOf(CargoSeasonResultItem.MostItems),
            () => CargoSeasonResultItem.Make(ui, () => dialog.result),
            autoTime: float.MaxValue,
            hasArrows: false
        );
        pages.Dots.RestColor = Tint.Soft;
        UiKit.At(pages.Dots, .5f, 0, 0, 10);
        var confetti = ui.Confetti();
        var back = ui.IconButton("back", size: 84);
        back.onClick += () => dialog.Turn(-1);
        var next = ui.Button("", out var nextWords, width: 620, height: 112);
        next.onClick += () => dialog.Next();
        return ui.Box(
            Texts.Cargo.CrewRace,
            frame =>
                dialog = new CargoSeasonResultDialog(frame)
                {
                    view = pages.View,
                    pager = pages.Pager,
                    backButton = back,
                    backGroup = back.Owner.GetOrAdd<CanvasGroup>(),
                    nextWords = nextWords,
                    effect = confetti,
                },
            pages.Root,
            ui.Row(24, back, next),
            ui.Node("effect", 10, 1, UiKit.At(confetti.Owner, .5f, .5f, 0, 500))
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Keeps the page number right when the pager reports a change that did not come from Turn.
        pager.PageChanged += ShowPage;
    }

    public override void DoneStart()
    {
        base.DoneStart();
        World.Play(SystemCue.sys_Complete_Fragment_2);
        effect.Burst();
    }

    /// <summary>
    /// Only the alpha changes, so the hidden button keeps its room in the row and the button beside
    /// it does not move.
    /// </summary>
    public override void SceneUpdate() => backGroup.Alpha = view.isMoving ? 0 : 1;

    /// <summary>The back key turns the pages too, so that no prize stays unseen.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, Next);

    protected override void Show()
    {
        // All pages are as high as the fullest one, so that the button stays under the finger.
        var most = result == null ? 0 : Enumerable.Range(0, PageCount).Max(number => CargoSeasonResultItem.ItemsOf(result, number).Count);
        // ItemsOf never gives more than MostItems, so the height stays within what the pages were
        // made for. View and pager need the same height, or the dots would not sit under the
        // items.
        pager.Owner.Rect.Height = view.Owner.Rect.Height = CargoSeasonResultItem.HeightOf(most);
        pager.Setup(PageCount);
    }

    /// <summary>
    /// Called by Turn before the movement and by the pager's event. It only sets values from the
    /// number, so running twice for one page does no harm.
    /// </summary>
    private void ShowPage(int shown)
    {
        page = shown;
        backButton.Enable(page > 0);
        nextWords.Content = Words.Of(World, page < PageCount - 1 ? Texts.Com.TapToGoOn : Texts.Com.Close);
    }

    /// <summary>
    /// Serves the main button and the back key alike: from pages 0 to 3 it goes forward, and only
    /// page 4 closes the dialog.
    /// </summary>
    private void Next()
    {
        if (page < PageCount - 1)
            Turn(1);
        else
            Close();
    }

    private void Turn(int step)
    {
        // A quick tap ends the movement before it, so that none is lost.
        if (view.isMoving)
        {
            view.Clear();
            // The number already names the page that was coming in, so the view jumps there. Two
            // quick taps on page 1 first set 2, then settle the view on 2 and move on to 3.
            view.infinityScroll.PageSetting(page, isAuto: true);
        }
        // The number changes before the view moves, which lets a tap during the movement know its
        // target. No range check is needed here: the back button is off on page 0, and Next does
        // not step beyond the last page.
        ShowPage(page + step);
        if (step > 0)
            view.ForceNext();
        else
            view.ForceBack();
    }
}

/// <summary>One page: a place or the player's points, with what they pay.</summary>
public sealed class CargoSeasonResultItem : IconBase
{
    /// <summary>
    /// Both the cut in ItemsOf and the height each page is built with. Changed in one place only,
    /// the items would outgrow their page.
    /// </summary>
    public const int MostItems = 5;
    private const int Podium = 3;
    /// <summary>
    /// Top is the room for the lines above the items, which sit as low as 140. With the dots' 40, a
    /// page needs 230 besides its shelf.
    /// </summary>
    private const float Top = 190,
        RoomForDots = 40;

    public required Text season { get; init; }
    public required Text heading { get; init; }
    public required Text place { get; init; }
    public required Image mark { get; init; }
    public required Text markText { get; init; }
    public required ItemShelf items { get; init; }
    public required Text noItems { get; init; }
    /// <summary>
    /// A function and not the response itself, so that a page made before Setting still finds the
    /// response when it is filled.
    /// </summary>
    public required Func<ReceiveGuildRewardResponse?> Result { get; init; }

    public static float HeightOf(int items) => Top + ItemShelf.HeightOf(items) + RoomForDots;

    public static CargoSeasonResultItem Make(UiKit ui, Func<ReceiveGuildRewardResponse?> result)
    {
        var (season, heading, place) = (Line(Style.Body, Tint.Soft), Line(Style.Cell, Tint.Text), Line(Style.Name, Tint.LimeText));
        var markWords = Line(Style.Cell, Tint.Ink);
        var mark = ui.Surface(RowCell.PlaceGround(1), 200, RowCell.PlaceHeight, UiKit.At(markWords, .5f, .5f));
        // Placed where a single row of items would be centred, so the message stands in the place
        // of the prizes.
        var none = ui.Paragraph(Texts.Cargo.NoPrize, BoxDialogs.Inner, Style.Body, Tint.Soft, Align.Center);
        var items = ItemShelf.Make(ui);
        return ui.Node(
                "page",
                BoxDialogs.Inner,
                HeightOf(MostItems),
                UiKit.At(season, .5f, 1, 0, -24),
                UiKit.At(heading, .5f, 1, 0, -76),
                UiKit.At(place, .5f, 1, 0, -140),
                UiKit.At(mark, .5f, 1, 0, -140),
                UiKit.At(none, .5f, 1, 0, -Top - ItemShelf.HeightOf(1) / 2),
                items
            )
            .Add(
                new CargoSeasonResultItem
                {
                    season = season,
                    heading = heading,
                    place = place,
                    mark = mark,
                    markText = markWords,
                    items = items,
                    noItems = none,
                    Result = result,
                }
            );

        // The label is 60 narrower than the dialog's inside, which leaves 30 free on both sides,
        // and longer words are fitted into it.
        Text Line(TextStyle style, uint color)
        {
            var text = ui.Label("", style, color, BoxDialogs.Inner - 60, Align.Center);
            text.Overflow = Overflow.Fit;
            return text;
        }
    }

    /// <summary>
    /// Page 0 joins two rewards, the total ranking and the match, so the same item can come twice.
    /// Merging comes before the cut, so the limit of five counts merged items. Show uses this list
    /// too when it looks for the fullest page.
    /// </summary>
    public static List<ItemParamData> ItemsOf(ReceiveGuildRewardResponse race, int page)
    {
        RewardInfo[] rewards = page switch
        {
            0 => [race.TotalRankingRewards, race.RankingMatchRewards],
            1 => [race.BattleCategoryRankingRewards],
            2 => [race.ActiveCategoryRankingRewards],
            3 => [race.CollectorCategoryRankingRewards],
            _ => [race.ContributeRewards],
        };
        return [.. rewards.SelectMany(static info => info.Rewards).Merged().Take(MostItems)];
    }

    public override void UpdateItem(int page)
    {
        base.UpdateItem(page);
        if (Result() is not { } race)
            return;
        var id = race.CompletionAggregateSeasonId;
        season.Content = StoryWords.Line(CargoFunction.SeasonName(World, id), CargoFunction.SeasonDate(World, id));
        var isOwn = page == CargoSeasonResultDialog.PageCount - 1;
        heading.Content = isOwn ? Words.Of(World, Texts.Cargo.YourPart) : CargoFunction.CategoryOf(World, page);
        // Holds four places, for pages 0 to 3. Page 4 would be out of range, which is why isOwn is
        // tested before each look into it.
        int[] places = [race.TotalRanking, race.BattleCategoryRanking, race.ActiveCategoryRanking, race.CollectorCategoryRanking];
        var reached =
            isOwn ? Words.Of(World, Texts.Cargo.PointsNow, Numbers.Grouped(race.ContributePoint))
            : places[page] > 0 ? Words.Of(World, Texts.Cargo.PlaceNow, places[page])
            : Words.Of(World, Texts.Cargo.NotRanked);
        // Mark and place share one spot, so only one may show. Place 2 goes onto the mark and
        // empties the line; place 7 stands in the line without a mark, and 0 gives NotRanked
        // there.
        var isOnPodium = !isOwn && places[page] is >= 1 and <= Podium;
        (mark.Owner.Active, place.Content) = (isOnPodium, isOnPodium ? "" : reached);
        if (isOnPodium)
            (mark.Sprite, markText.Content) = (RowCell.PlaceGround(places[page]), reached);
        var given = ItemsOf(race, page);
        noItems.Owner.Active = given.Count == 0;
        items.Show(given);
        // The shelf is placed by its middle, so half its height is added to Top. A shelf 200 high
        // goes to -290 and its upper edge stays at -190, however many rows it has.
        UiKit.At(items, .5f, 1, 0, -Top - ItemShelf.HeightOf(given.Count) / 2);
    }
}
