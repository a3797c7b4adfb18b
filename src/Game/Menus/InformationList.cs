using System.Collections;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Menus;

/// <summary>What the harbour office has pinned up: everything, what goes on, and what is new in the game.</summary>
public sealed class InformationList : PiledPage
{
    private static readonly int[][] tabCategories = [[0, 1, 2, 3, 4, 5, 6], [2, 3, 6], [4]];

    private List<InfomationData> notices = [], shown = [];

    public required TabButtonGroup TabButtonContent { get; init; }
    public required IconScrollList NodeList { get; init; }
    public required Text NonListLabel { get; init; }

    [Screen("InformationList", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        InformationList screen = null!;
        var tabs = ui.TabGroup(1024, 88, ui.Of(Kind.COM, 8510), ui.Of(Kind.COM, 8502), ui.Of(Kind.COM, 8501));
        var (view, list) = ui.List(1080, 1560, () =>
        {
            var cell = ui.ListCell(1024, 168, (i, cell) => screen.Fill(screen.shown[i], cell), hasPicture: false);
            cell.SetOnButtonPressEvent(i => screen.OpenDetail(screen.shown[i]));
            return cell;
        });
        var none = ui.Label("", Style.Body, Tint.Mist, 900, Align.Center);
        return ui.Page(6020, (animation, back) => screen = new InformationList { animationContller = animation, backButton = back, TabButtonContent = tabs, NodeList = list, NonListLabel = none },
            UiKit.TopLeft(tabs, 28, 196), UiKit.TopLeft(view, 0, 316), UiKit.TopLeft(none, 90, 700));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            var isRead = false;
            yield return InformationFunction.GetJson(World, found => (notices, isRead) = (found ?? [], found != null));
            NonListLabel.Content = Words.Of(World, isRead ? Kind.COM : Kind.ERR, isRead ? 8511 : 501);
            TabButtonContent.SetOnTabChangeEvent(Show);
            Show(0);
            base.BeforeLoad(loadEvent);
        }
    }

    private void Show(int tab)
    {
        shown = [.. notices.Where(notice => tabCategories[tab].Contains(notice.category))];
        NonListLabel.Owner.Active = shown.Count == 0;
        NodeList.Fill(shown.Count);
    }

    private void Fill(InfomationData notice, ListCell cell)
    {
        var category = InformationFunction.GetInfomationType(notice.category) is { } id ? Words.Of(World, Kind.COM, id) + "  ·  " : "";
        cell.Show(notice.simpleTitle, $"{category}{notice.Date}");
    }

    private void OpenDetail(InfomationData notice) => Root.OpenScene("InformationDetail", onLoad: () => ((InformationDetail)Root.piledScene!).Setting(notice));
}

/// <summary>One notice in full.</summary>
public sealed class InformationDetail : PiledPage
{
    public required ArtView banner { get; init; }
    public required Text titleText { get; init; }
    public required Text dateText { get; init; }
    public required Text detailText { get; init; }

    [Screen("InformationDetail", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        var banner = ui.Art(928, 298);
        var (title, date) = (ui.Label("", new TextStyle(46, 900), Tint.Text, 928, height: 130), ui.Label("", Style.Caption, Tint.Soft, 928));
        var text = ui.Label("", Style.Body, Tint.Text, 928, height: 900);
        foreach (var words in new[] { title, text }) words.Overflow = Overflow.Wrap;
        var column = ui.Column(20, banner, date, title, text);
        column.Get<Engine.UI.LayoutGroup>()!.FitsContent = true;
        column.Rect.Pin(new(.5f, 1), new(0, -48), column.Rect.Size);
        var paper = ui.Surface(Surfaces.Paper(), 1024, 1620, column);
        return ui.Page(6020, (animation, back) => new InformationDetail { animationContller = animation, backButton = back, banner = banner, titleText = title, dateText = date, detailText = text },
            UiKit.TopLeft(paper, 28, 200));
    }

    public void Setting(InfomationData notice)
    {
        (titleText.Content, dateText.Content, detailText.Content) = (notice.detailTitle, notice.Date, InformationFunction.PlainText(notice.detailText));
        foreach (var words in new[] { titleText, detailText }) words.Owner.Rect.Height = words.PreferredHeight(words.Owner.Rect.Width) + 24;
        banner.Owner.Active = notice.bannerPath != "";
        var name = Path.GetFileNameWithoutExtension(notice.bannerPath);
        if (name != "") banner.Show(PictureBundles.Creative + name, name);
    }
}
