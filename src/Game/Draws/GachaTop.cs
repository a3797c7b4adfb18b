using Vortan.Api;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Draws;

/// <summary>The draws that are open now, by category: a page for each, to be turned by finger, arrows or tabs.</summary>
public sealed class GachaTop : SceneBase, IBannerTarget
{
    public enum GashaCategory
    {
        Normal,
        Pickup,
        Event,
        All,
    }

    private List<GachaSeries> gashaSeriesList = [],
        nowSeriesList = [];
    private GashaCategory selectCategory = GashaCategory.All;
    private int selectSeriesId = -1,
        shown;

    public required TabButtonGroup tabGroup { get; init; }

    /// <summary>Draws that have come since the player was here last and that he has not looked at yet.</summary>
    private HashSet<int> news = [];

    /// <summary>How many draws of each category are better than usual now.</summary>
    public required Badge[] saleObjs { get; init; }

    /// <summary>In these categories something new waits.</summary>
    public required SceneObject[] newMarks { get; init; }
    public required GachaTopPage page { get; init; }
    public required Text emptyText { get; init; }
    public required SceneObject arrows { get; init; }
    public required DotPagenation dots { get; init; }

    /// <summary>The page with which the screen begins.</summary>
    public void SetSeriesId(int id) => selectSeriesId = id;

    void IBannerTarget.Setting(string[] place)
    {
        if (place is [var series] && int.TryParse(series, out var id))
            SetSeriesId(id);
    }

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
        var tabs = ui.TabGroup(1024, 84, ui.Of(Kind.GAS, 100), ui.Of(Kind.GAS, 101), ui.Of(Kind.GAS, 102), Texts.Gas.AllDraws);
        tabs.SetOnTabChangeEvent(category => screen.GashaSetting((GashaCategory)category));
        Badge[] sales =
        [
            .. tabs
                .tabButtons.Take((int)GashaCategory.All)
                .Select(tab =>
                {
                    var badge = ui.Badge("0", 40);
                    UiKit.At(badge.Owner, 1, 1, -22, -4).SetParent(tab.Owner, keepWorld: false);
                    return badge.Owner.Add(new Badge { numberText = badge.Owner.GetInChildren<Text>()! });
                }),
        ];
        SceneObject[] marks =
        [
            .. tabs
                .tabButtons.Take((int)GashaCategory.All)
                .Select(tab =>
                {
                    var mark = ui.Tag(Texts.Hom.New, (Tint.Coral, Tint.CoralDeep), Tint.White, 34).Owner;
                    UiKit.At(mark, 0, 1, 48, 0).SetParent(tab.Owner, keepWorld: false);
                    return mark;
                }),
        ];
        var (empty, dots) = (ui.Label(Texts.Com.NoDrawOpen, Style.Cell, Tint.Mist, 900, Align.Center), ui.Dots());
        return ui.Screen(
            animation =>
                screen = new GachaTop
                {
                    sceneType = SceneType.Menu,
                    bgmState = (int)MenuSounds.BgmState.Gacha,
                    animationContller = animation,
                    tabGroup = tabs,
                    saleObjs = sales,
                    newMarks = marks,
                    page = page,
                    emptyText = empty,
                    arrows = arrows,
                    dots = dots,
                },
            ui.Backdrop(Grounds.Night),
            ui.Node(
                "page",
                1080,
                1920,
                page,
                UiKit.TopLeft(arrows, 0, 900),
                UiKit.TopLeft(tabs, 28, 134),
                UiKit.TopLeft(empty, 90, 900),
                UiKit.At(dots, .5f, 1, 0, -1504)
            )
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            var isTutorial = !UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial;
            // A first player draws the one thing that he can pay for.
            if (isTutorial)
                SetTutorial(true, true);
            yield return GachaFunction.GetGashaInfo(infos => gashaSeriesList = GachaSeries.Of(infos, isTutorial));
            page.context.isTutorial = isTutorial;
            tabGroup.SetVisible(!isTutorial);
            NameTabs();
            news = isTutorial ? [] : [.. NewDraws.Since];
            var tickets = FindTickets();
            if (selectSeriesId < 0)
                selectSeriesId = FindFirst(tickets)?.Id ?? -1;
            GashaSetting(selectCategory);
            NewDraws.MarkSeen();
            PlayerEvents.Current.Raise(new FooterStale());
            base.BeforeLoad(loadEvent);
        }
    }

    protected override IEnumerator TutorialProc()
    {
        // Whoever says no to the price is shown the button again.
        while (page.context.gachaButtonList.Count > 0)
        {
            yield return TutorialFunction.PlayNaviAndMask(
                5400,
                () => page.context.gachaButtonList[^1].Owner.Rect,
                UIMenuMask.Navi.PositionType.Down,
                () => Root.isOpenSceneNow || Root.nextSceneTag != sceneTag
            );
            yield return Wait.Until(() => isSceneEnable && !General.UILoading.isRferring);
        }
    }

    public override void LanguageChanged()
    {
        base.LanguageChanged();
        NameTabs();
        ShowPage();
    }

    /// <summary>The draw that takes tickets, if the player has got some since he was here last.</summary>
    private GachaSeries? FindTickets()
    {
        var (seen, items) = (UserDataRoot.Instance.localSaveData.gasha, UserDataRoot.Instance.ItemParameter);
        var draws = gashaSeriesList
            .Where(series => series.LockIn(World) == null)
            .Select(static series => (Series: series, Price: GachaFunction.PriceOf(series.Infos[0])))
            .Where(static draw => draw.Price.ItemType == ItemCategory.Type.GASHA_TICKET)
            .Select(draw => (draw.Series, draw.Price, Held: items.GetItemNum(draw.Price.ItemType, draw.Price.ItemId)))
            .ToArray();
        var (known, held) = (seen.KnownTickets, draws.Sum(static draw => draw.Held));
        seen.KnownTickets = held;
        return known >= 0 && held > known ? draws.FirstOrDefault(static draw => draw.Held >= draw.Price.Count).Series : null;
    }

    /// <summary>Whoever comes because of something new, or of tickets that he has got, finds it at once.</summary>
    private GachaSeries? FindFirst(GachaSeries? tickets) =>
        gashaSeriesList.Find(series => IsNew(series) && BringsSomebody(series))
        ?? gashaSeriesList.Find(IsNew)
        ?? tickets
        // Whoever has turned the pages himself finds the one where he was.
        ?? (shown == 0 ? gashaSeriesList.Find(BringsSomebody) : null);

    private bool IsNew(GachaSeries series) => news.Contains(series.Id);

    /// <summary>It features a fighter whom the player does not have yet.</summary>
    private bool BringsSomebody(GachaSeries series) =>
        series.LockIn(World) == null
        && series.Featured.Any(static item => UserDataRoot.Instance.UserData.unit.GetUnit(item.item_id) == null);

    /// <summary>Shows the draws of a category, beginning with what its mark has promised, or else with the page where the player was.</summary>
    public void GashaSetting(GashaCategory category)
    {
        var here = shown < nowSeriesList.Count ? nowSeriesList[shown].Id : -1;
        selectCategory = category;
        nowSeriesList = [.. gashaSeriesList.Where(series => IsIn(series, category))];
        var wanted =
            selectSeriesId >= 0 ? selectSeriesId
            : category != GashaCategory.All && nowSeriesList.Find(IsNew) is { } promised ? promised.Id
            : here;
        selectSeriesId = -1;
        shown = Math.Max(0, nowSeriesList.FindIndex(series => series.Id == wanted));
        tabGroup.Setup((int)category);
        ShowPage();
    }

    private static bool IsIn(GachaSeries series, GashaCategory category) =>
        category == GashaCategory.All || series.Row.gasha_type_id == (int)category;

    private void NameTabs()
    {
        foreach (var (index, badge) in saleObjs.Index())
            badge.SetNumber(gashaSeriesList.Count(series => series.IsOnSale && IsIn(series, (GashaCategory)index)));
        foreach (var (index, tab) in tabGroup.tabButtons.Index())
        {
            var category = (GashaCategory)index;
            var name = category == GashaCategory.All ? Words.Of(World, Texts.Gas.AllDraws) : Words.Of(World, Kind.GAS, 100 + index);
            tab.words.Content = Words.Of(World, Texts.Com.NameAndCount, name, gashaSeriesList.Count(series => IsIn(series, category)));
        }
    }

    private void Turn(int way)
    {
        if (nowSeriesList.Count < 2)
            return;
        shown = (shown + way + nowSeriesList.Count) % nowSeriesList.Count;
        ShowPage();
    }

    private void ShowPage()
    {
        var hasPages = nowSeriesList.Count > 0;
        if (hasPages)
            news.Remove(nowSeriesList[shown].Id);
        foreach (var (index, mark) in newMarks.Index())
            mark.Active = gashaSeriesList.Exists(series => IsNew(series) && IsIn(series, (GashaCategory)index));
        (page.Owner.Active, emptyText.Enabled, arrows.Active) = (hasPages, !hasPages, nowSeriesList.Count > 1);
        dots.Setup(shown, nowSeriesList.Count > 1 ? nowSeriesList.Count : 0);
        if (!hasPages)
            return;
        var series = nowSeriesList[shown];
        page.UpdateItem(series);
        Root.RememberSetup(this, top => top.SetSeriesId(series.Id));
    }
}
