using System.Collections;
using Vortan.Api;
using Vortan.Data.Items;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Vortan.Net;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Presents;

/// <summary>What others sent to the player, until he takes it.</summary>
public sealed class PresentBoxScene : SceneBase
{
    private readonly List<PresentBox> presents = [];

    public required IconScrollList list { get; init; }
    public required Text note { get; init; }
    public required ButtonExpansion receiveAll { get; init; }

    private static UserData UserData => UserDataRoot.Instance.UserData;
    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    [Screen("PresentBoxScene")]
    private static SceneObject View(UiKit ui)
    {
        PresentBoxScene screen = null!;
        var back = ui.IconButton("back", size: 96);
        back.seType = ButtonExpansion.SeType.Back;
        var (title, note) = (ui.Label(Kind.COM, 20010, Style.Screen, width: 600), ui.Label("", Style.Caption, Tint.Mist, 700));
        var (view, list) = ui.List(1080, 1230, () =>
        {
            var cell = ui.ListCell(1024, 148, (i, cell) => screen.Fill(screen.presents[i], cell));
            cell.SetOnButtonPressEvent(i => screen.Receive([screen.presents[i].PresentBoxId]));
            return cell;
        });
        var all = ui.Button(ui.Of(Kind.COM, 20011), width: 620, height: 112, icon: "gift");
        var page = ui.Node("page", 1080, 1920, UiKit.TopLeft(back, 28, 172), UiKit.TopLeft(title, 150, 166), UiKit.TopLeft(note, 150, 232),
            UiKit.TopLeft(view, 0, 300), UiKit.TopLeft(all, 230, 1560));
        back.onClick += () => screen.Root.ChangeScene("Home");
        all.onClick += () => screen.Receive([.. screen.presents.Select(static present => present.PresentBoxId)]);
        return ui.Screen(animation => screen = new PresentBoxScene { sceneType = SceneType.Menu, animationContller = animation, list = list, note = note, receiveAll = all },
            ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), page);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Load();
            base.BeforeLoad(loadEvent);
        }
    }

    private IEnumerator Load()
    {
        presents.Clear();
        var hasMore = true;
        for (var page = 1; hasMore; page++)
        {
            hasMore = false;
            yield return ClientRequest.Instance.GetPresentBox(new GetPresentBoxRequest(0, page), answer =>
            {
                presents.AddRange(answer.PresentBoxList);
                hasMore = answer.IsNextPage != 0;
            });
        }
        note.Content = presents.Count == 0 ? Words.Of(World, Kind.PRB, 100) : Words.Of(World, Kind.PRB, 104, presents.Count);
        receiveAll.Owner.Active = presents.Count > 0;
        list.Fill(presents.Count);
    }

    private void Receive(List<long> ids)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            Items.ResetItemInsList(ItemParameter.TAG_PRESENT);
            ReceivePresentBoxResponse? given = null;
            yield return ClientRequest.Instance.ReceivePresentBox(new ReceivePresentBoxRequest(0, ids), answer => given = answer);
            if (given == null) yield break;
            foreach (var reward in given.GivenItemList) Items.UpdateItemInsList(ItemParameter.TAG_PRESENT, reward);
            Items.UpdateEnergyTank(ItemParameter.TAG_PRESENT);
            UserData.Item.UpdateQuib(given.Quib);
            General.UIHeader.Refresh();
            yield return ClientRequest.Instance.GetNotificationStatus();
            General.UIFooter.CheckMenuBadge();
            yield return Load();
            if (given.NotReceiveFlag != 0) yield return Root.Notice(Words.Of(World, Kind.COM, 20012));
        }
    }

    private void Fill(PresentBox present, ListCell cell)
    {
        var category = (ItemCategory.Type)present.ItemType;
        cell.Show(Items.GetItemName(category, present.ItemId), $"×{Numbers.Grouped(present.ItemNum)}", this.ItemIcon(category, present.ItemId, () => list.ItemSetup(false)));
    }
}
