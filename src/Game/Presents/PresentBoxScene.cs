using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Presents;

/// <summary>What others sent to the player, until he takes it, and what he has taken.</summary>
public sealed class PresentBoxScene : SceneBase
{
    private const int EmptyBox = 100, Waiting = 104, EmptyHistory = 111;

    private PresentPages box = null!, history = null!;

    public required TabButtonGroup tabGroup { get; init; }
    public required IconScrollList iconScrollList { get; init; }
    public required Text notExistObject { get; init; }
    public required Text notReceiveItemText { get; init; }
    public required ButtonExpansion receiveAllButton { get; init; }

    public PresentParentItem.ViewType viewType { get; private set; }

    /// <summary>The list of the chosen tab.</summary>
    public PresentPages Shown => viewType == PresentParentItem.ViewType.History ? history : box;

    private static UserData.NotificationData Notification => UserDataRoot.Instance.UserData.Notification;
    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;
    private static ClientRequest Server => ClientRequest.Instance;
    private static int MostReceived => DataBaseRoot.Original.common_setting.Number("prb_receive_limit", 100);

    [Screen("PresentBoxScene")]
    private static SceneObject View(UiKit ui)
    {
        PresentBoxScene screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var (title, count) = (ui.Label(Kind.HOM, 101, Style.Screen, width: 600), ui.Label("", Style.Caption, Tint.Mist, 700));
        var tabs = ui.TabGroup(1024, 88, ui.Of(Kind.PRB, 119), ui.Of(Kind.PRB, 120));
        var (view, list) = ui.List(1080, 1130, () => PresentParentItem.Make(ui, () => screen));
        var none = ui.Label("", Style.Body, Tint.Mist, 860, Align.Center, 120);
        none.Overflow = Overflow.Wrap;
        var all = ui.Button(ui.Of(Kind.PRB, 121), width: 620, height: 112, icon: "gift");
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(title, 150, 166), UiKit.TopLeft(count, 150, 232), UiKit.TopLeft(tabs, 28, 296),
            UiKit.TopLeft(view, 0, 400), UiKit.TopLeft(none, 110, 800), UiKit.TopLeft(all, 230, 1570));
        back.onClick += () => screen.Root.ChangeScene("Home");
        return ui.Screen(animation => screen = new PresentBoxScene
        {
            sceneType = SceneType.Menu, animationContller = animation, tabGroup = tabs, iconScrollList = list, notExistObject = none, notReceiveItemText = count, receiveAllButton = all,
        }, ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        box = new(World, static (page, take) => Server.GetPresentBox(new GetPresentBoxRequest(0, page), answer => take(answer.PresentBoxList, answer.IsNextPage != 0)));
        history = new(World, static (page, take) => Server.GetPresentBoxHistory(new GetPresentBoxHistoryRequest(0, page), answer => take(answer.PresentBoxList, answer.IsNextPage != 0)));
        tabGroup.SetOnTabChangeEvent(tab => Run(OnTabChangeEvent(tab)));
        receiveAllButton.onClick += () => Run(Receive([.. box.All.Take(MostReceived)]));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return box.LoadFirst();
            if (Notification.PresentBadge != box.All.Count) yield return Server.GetNotificationStatus();
            Setup(isPositionReset: true);
            base.BeforeLoad(loadEvent);
        }
    }

    public void OnReceiveButtonPressed(int count) => Run(Receive([box.All[count]]));

    public void UpdateNext()
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Shown.LoadNext();
            Setup(isPositionReset: false);
        }
    }

    private IEnumerator OnTabChangeEvent(int tab)
    {
        viewType = (PresentParentItem.ViewType)tab;
        if (!Shown.IsLoaded) yield return Shown.LoadFirst();
        Setup(isPositionReset: true);
    }

    private void Setup(bool isPositionReset)
    {
        var isHistory = viewType == PresentParentItem.ViewType.History;
        notExistObject.Content = Shown.All.Count > 0 ? "" : Words.Of(World, Kind.PRB, isHistory ? EmptyHistory : EmptyBox);
        notReceiveItemText.Content = Words.Of(World, Kind.PRB, Waiting, Notification.PresentBadge);
        receiveAllButton.Owner.Active = !isHistory;
        if (box.All.Count > 0) receiveAllButton.Active(isForce: true); else receiveAllButton.Disable(isForce: true);
        iconScrollList.IconSetting(Shown.All.Count + (Shown.HasNext ? 1 : 0));
        iconScrollList.ItemSetup(isPositionReset);
    }

    private IEnumerator Receive(List<PresentBox> presents)
    {
        ReceivePresentBoxResponse? given = null;
        yield return Server.ReceivePresentBox(new ReceivePresentBoxRequest(0, [.. presents.Select(static present => present.PresentBoxId)]), answer => given = answer);
        if (given == null) yield break;

        Items.ResetItemInsList(ItemParameter.TAG_PRESENT);
        foreach (var reward in given.GivenItemList) Items.UpdateItemInsList(ItemParameter.TAG_PRESENT, reward);
        Items.UpdateEnergyTank(ItemParameter.TAG_PRESENT);
        UserDataRoot.Instance.UserData.Item.UpdateQuib(given.Quib);
        if (presents is [var only]) Items.message = (box.TitleOf(only), box.DescriptionOf(only));
        history.Forget();

        // What did not fit stays, and what became something else may lie in the box again: the server knows.
        yield return Server.GetNotificationStatus();
        yield return box.LoadFirst();
        Setup(isPositionReset: presents.Count > 1);
        yield return Root.ItemGetProc(ItemParameter.TAG_PRESENT);
    }
}
