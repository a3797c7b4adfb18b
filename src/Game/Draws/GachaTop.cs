/*
 * Loads the current draws, sorts them into tabs and shows one of them at a time. BeforeLoad asks
 * for the infos, has GachaSeries.Of build the list, and calls GashaSetting, which filters it by
 * category and picks the index to show; ShowPage then hands that draw to the GachaTopPage. Tabs
 * come back in through GashaSetting, arrows and flicks through Turn, and both end in ShowPage.
 * SetSeriesId and CashSetting leave a wish that the next GashaSetting reads, so they have to be
 * called before the screen loads.
 */
using Vortan.Game.Tutorial;

namespace Vortan.Game.Draws;

/// <summary>The current draws by category, one on each page.</summary>
public sealed class GachaTop : SceneBase, IBannerTarget
{
    /// <summary>
    /// The numbers are used in three ways: as tab index, as gasha_type_id of a series, and, for
    /// All, as the count of tabs with a badge. A new category must keep tabs, data and order in
    /// step, with All last.
    /// </summary>
    public enum GashaCategory
    {
        Normal,
        Pickup,
        Event,
        All,
    }

    /// <summary>The page may be unloaded while the player looks at a fighter of a draw, or tries one in a battle.</summary>
    private sealed class LastCategory
    {
        /// <summary>
        /// Kept in the state of the scene root instead of this screen, so that a new screen object
        /// finds the category again.
        /// </summary>
        public GashaCategory Category { get; set; } = GashaCategory.All;
    }

    private const float OfferWidth = 124;

    /// <summary>
    /// The first list has all loaded draws, the second those of the chosen tab. The index of the
    /// shown page refers to the second, so it must be set again whenever that list is rebuilt.
    /// </summary>
    private List<GachaSeries> gashaSeriesList = [],
        nowSeriesList = [];
    /// <summary>
    /// -1 means that no draw is asked for. GashaSetting uses the id once and puts -1 back, or each
    /// later tab change would jump to the same draw.
    /// </summary>
    private int selectSeriesId = -1,
        shown;
    private bool isCash;

    private GashaCategory selectCategory
    {
        get => Root.State<LastCategory>().Category;
        set => Root.State<LastCategory>().Category = value;
    }

    public required TabButtonGroup tabGroup { get; init; }

    /// <summary>Number of draws with a special offer in each category.</summary>
    public required Badge[] saleObjs { get; init; }

    public required GachaTopPage page { get; init; }
    public required PageTurn turn { get; init; }
    public required Text emptyText { get; init; }
    public required SceneObject arrows { get; init; }
    public required ButtonExpansion backButton { get; init; }
    public required DotPagenation dots { get; init; }

    /// <summary>Opens the screen at this draw.</summary>
    public void SetSeriesId(int id) => selectSeriesId = id;

    /// <summary>Keeps the category and page of the last visit.</summary>
    public void CashSetting() => isCash = true;

    /// <summary>
    /// Takes a place of exactly one part that is a whole number, such as "12". Anything else is
    /// ignored, and the screen opens as usual.
    /// </summary>
    void IBannerTarget.Setting(string[] place)
    {
        if (place is [var series] && int.TryParse(series, out var id))
            SetSeriesId(id);
    }

    /// <summary>
    /// Builds the elements first and the screen last. The click handlers hold the variable, not its
    /// value, so they find the screen although it is still null when they are attached.
    /// </summary>
    [Screen("GachaTop", Header = Header.Type.Stone)]
    private static SceneObject View(UiKit ui)
    {
        GachaTop screen = null!;
        var page = GachaTopPage.Make(ui);
        page.Turned += way => screen.Turn(way);
        var (previous, next) = (ui.IconButton("back", size: 96), ui.IconButton("next", size: 96));
        previous.seType = next.seType = ButtonExpansion.SeType.Arrow;
        previous.onClick += () => screen.Turn(-1);
        next.onClick += () => screen.Turn(1);
        var arrows = ui.Node("arrows", 1080, 96, UiKit.TopLeft(previous, 28, 0), UiKit.TopLeft(next, 956, 0));
        var turn = page.Owner.Add(new PageTurn(page.Owner) { Arrows = arrows.Add(new CanvasGroup()) });
        var tabs = ui.TabGroup(1024, 84, Texts.Gas.Always, Texts.Gas.Featured, Texts.Gas.Events, Texts.Gas.AllDraws);
        tabs.SetOnTabChangeEvent(category => screen.GashaSetting((GashaCategory)category));
        // Takes the tabs before All, which gives three badges in the order of the categories.
        // NameTabs relies on this to use one index for badge, tab and category.
        Badge[] sales =
        [
            .. tabs
                .tabButtons.Take((int)GashaCategory.All)
                .Select(tab =>
                {
                    var (words, number) = (
                        ui.Label(Texts.Gas.OffersInTab, new TextStyle(25, 900), Tint.Ink, OfferWidth - 52, Align.Center),
                        ui.Label("", new TextStyle(27, 900), Tint.Ink, 34, Align.Center)
                    );
                    words.Overflow = Overflow.Fit;
                    var slat = ui.Surface(
                        Surfaces.Slat("draw offers", 38, (Tint.GoldHigh, Tint.Gold), shadow: .36f),
                        OfferWidth,
                        38,
                        UiKit.At(words, .5f, .5f, -16),
                        UiKit.At(number, 1, .5f, -28)
                    );
                    UiKit.At(slat.Owner, 1, 1, 6 - OfferWidth / 2, 2).SetParent(tab.Owner);
                    return slat.Owner.Add(new Badge { numberText = number });
                }),
        ];
        var home = ui.WayBack("home");
        home.onClick += () => screen.Root.Back();
        var (empty, dots) = (ui.Label(Texts.Com.NoDrawOpen, Style.Cell, Tint.Mist, 900, Align.Center), ui.Dots());
        // Arrows begin at the main button. Enter presses nothing before, as all draws cost something.
        foreach (var aside in new Element[] { page, tabs, arrows })
            aside.Object.Add(new LastFocus());
        return ui.Screen(
            animation =>
                screen = new GachaTop
                {
                    sceneType = SceneType.Menu,
                    bgmState = (int)MenuSounds.BgmState.Gacha,
                    animationContller = animation,
                    tabGroup = tabs,
                    saleObjs = sales,
                    page = page,
                    turn = turn,
                    emptyText = empty,
                    arrows = arrows,
                    backButton = home,
                    dots = dots,
                },
            ui.Backdrop(Grounds.Night),
            ui.Node(
                "page",
                1080,
                1920,
                page,
                UiKit.TopLeft(arrows, 0, 900),
                UiKit.TopLeft(tabs, 28, 148),
                UiKit.TopLeft(empty, 90, 900),
                UiKit.At(dots, .5f, 1, 0, -1504)
            ),
            ui.BelowHeader(home)
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // The base method gets loadEvent at the end of the steps, when the server has answered and
        // the page is filled. Calling it earlier would let loading go on with an empty screen.
        Run(Steps());

        IEnumerator Steps()
        {
            // During the tutorial only its own draw is shown.
            yield return GachaFunction.GetGashaInfo(infos => gashaSeriesList = GachaSeries.Of(infos, isTaught));
            // Set before GashaSetting, because the page reads it in UpdateItem to decide whether
            // the featured button is shown.
            page.context.isTutorial = isTaught;
            tabGroup.SetVisible(!isTaught);
            backButton.Owner.Active = !isTaught;
            NameTabs();
            if (!isCash)
                (selectCategory, shown) = (GashaCategory.All, 0);
            // Must run while isCash still has its value, as it decides whether the page index is
            // kept. It is cleared afterwards, so later tab changes begin at the first draw.
            GashaSetting(selectCategory);
            isCash = false;
            NewDraws.MarkSeen();
            PlayerEvents.Current.Raise(new FooterStale());
            base.BeforeLoad(loadEvent);
        }
    }

    protected override IEnumerator TutorialProc()
    {
        // Repeated until the player has drawn.
        while (page.context.gachaButtonList.Count > 0)
        {
            // The mask gets a function for the button's place, so the last button is looked up
            // when asked for and not held from an earlier list.
            yield return TutorialFunction.PlayNaviAndMask(
                Texts.Trl.FirstDrawsAreFree,
                () => page.context.gachaButtonList[^1].Owner.Rect,
                UIMenuMask.Navi.PositionType.Down,
                () => Root.isOpenSceneNow || Root.nextSceneTag != sceneTag
            );
            // Waits until the player is back on this screen and no draw or request is running.
            // Otherwise the next round would test the buttons too early.
            yield return Wait.Until(() => isSceneEnable && !page.context.isDrawing && !General.UILoading.isRferring);
        }
    }

    public override void LanguageChanged()
    {
        base.LanguageChanged();
        NameTabs();
        ShowPage();
    }

    /// <summary>Shows a category, opened at the selected draw or at the first one.</summary>
    public void GashaSetting(GashaCategory category)
    {
        // A kept page is valid only for a list of the same length. If 5 draws have become 4, the
        // screen begins at the first one. A new screen starts with an empty list, so its index is
        // 0 as well. A draw asked for by id goes before both.
        var before = nowSeriesList.Count;
        selectCategory = category;
        nowSeriesList = [.. gashaSeriesList.Where(series => IsIn(series, category))];
        if (nowSeriesList.FindIndex(series => series.Id == selectSeriesId) is >= 0 and var wanted)
            shown = wanted;
        else if (!isCash || before != nowSeriesList.Count)
            shown = 0;
        selectSeriesId = -1;
        tabGroup.Setup((int)category);
        ShowPage();
    }

    private static bool IsIn(GachaSeries series, GashaCategory category) =>
        category == GashaCategory.All || series.Row.gasha_type_id == (int)category;

    /// <summary>The last tab has them all, and no number.</summary>
    private void NameTabs()
    {
        // The number in brackets counts all draws of the tab, the badge only those on sale. A tab
        // without draws is disabled.
        foreach (var (index, badge) in saleObjs.Index())
        {
            var (tab, series) = (tabGroup.tabButtons[index], gashaSeriesList.FindAll(series => IsIn(series, (GashaCategory)index)));
            tab.words.Content = $"{Words.Of(World, Kind.GAS, 100 + index)}({series.Count})";
            tab.Enable(series.Count > 0);
            badge.SetNumber(series.Count(static one => one.IsOnSale));
        }
    }

    private void Turn(int way)
    {
        if (nowSeriesList.Count < 2)
            return;
        // The length is added because % keeps the sign in C#. With 3 draws, a step of -1 from
        // index 0 gives (0 - 1 + 3) % 3 = 2, the last one.
        shown = (shown + way + nowSeriesList.Count) % nowSeriesList.Count;
        // The index has already moved. ShowPage goes along as a callback, so the turn decides when
        // the new draw appears.
        turn.Play(way, ShowPage);
    }

    private void ShowPage()
    {
        var hasPages = nowSeriesList.Count > 0;
        (page.Owner.Active, emptyText.Enabled, arrows.Active) = (hasPages, !hasPages, nowSeriesList.Count > 1);
        // A single draw gets no dots and no arrows, since there is nowhere to turn.
        dots.Setup(shown, nowSeriesList.Count > 1 ? nowSeriesList.Count : 0);
        if (!hasPages)
            return;
        // Reached only with a filled list; an empty one shows the text instead and leaves the
        // hidden page as it was.
        var series = nowSeriesList[shown];
        page.UpdateItem(series);
    }
}
