using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Net;

namespace Vortan.Game.Shop;

/// <summary>All passes: those of the player bring something again and again, the others wait in the shop.</summary>
public sealed class VipRewardReceive(PageFrame frame) : MenuPage(frame)
{
    private const int Over = 2;

    private readonly Dictionary<int, GetVipRewardInfoResponse> owned = [];

    public required ThingList<vip_master.Data> list { get; init; }

    private static UserData.VipData Vip => UserDataRoot.Instance.UserData.Vip;

    [Screen("VipRewardReceive")]
    private static SceneObject View(UiKit ui)
    {
        VipRewardReceive page = null!;
        var list = ui.Rows<vip_master.Data>((pass, row) => page.Fill(pass, row), pass => page.Root.Open<VipRewardCheckDialog>(dialog => dialog.Setting(pass.vip_id)), action: pass => page.Run(page.Press(pass)), height: 190);
        return ui.Page(Texts.Shp.Passes, frame => page = new VipRewardReceive(frame) { list = list }, list);
    }

    protected override IEnumerator Load()
    {
        owned.Clear();
        Vip.ClearVipReward();
        yield return ClientRequest.Instance.GetAvailableVipIdList();
        foreach (var id in Vip.AvailableVipResponse?.VipIdList ?? []) yield return ClientRequest.Instance.GetVipRewardInfo(new GetVipRewardInfoRequest(0, id), answer => owned[id] = answer);
    }

    protected override void Show() => list.Show(DataBaseRoot.Original.vip_master.data.Where(static pass => pass.release_flag == 1), Words.Of(World, Kind.SHP, 4007));

    private bool IsOwned(vip_master.Data pass) => owned.TryGetValue(pass.vip_id, out var state) && state.VipStatus != Over;
    private bool IsReady(vip_master.Data pass) => IsOwned(pass) && owned[pass.vip_id].NextVipRewardDate <= TimeFunction.NowUnixTime;

    private void Fill(vip_master.Data pass, RowCell row)
    {
        var isOwned = IsOwned(pass);
        var detail = !isOwned ? Words.Of(World, Kind.SHOP_ITEM_DETAIL, pass.vip_detail_id) : IsReady(pass) ? Words.Of(World, Texts.Shp.PassWaits) : Words.Of(World, Kind.SHP, 6005);
        row.Show(Words.Of(World, Kind.SHOP_ITEM_NAME, pass.vip_name_id), detail).Picture(icon => icon.ShowPicture(PictureBundles.Large(pass.icon_asset_name)));
        if (isOwned)
            row.Note(Words.Of(World, Kind.SHP, 6002, owned[pass.vip_id].VipReceiveCount, owned[pass.vip_id].VipMaxCount)).Action(Words.Of(World, Texts.Com.Collect), IsReady(pass));
        else row.Action(Words.Of(World, Kind.SHP, 6012));
    }

    private IEnumerator Press(vip_master.Data pass)
    {
        if (!IsOwned(pass))
        {
            Root.Open<Shop>();
            yield break;
        }
        var isGiven = false;
        yield return ClientRequest.Instance.GiveVipReward(new GiveVipRewardRequest(0, pass.vip_id), _ => isGiven = true);
        if (isGiven) yield return Root.ItemGetProc(ItemParameter.TAG_VIP_REWARD);
        yield return Load();
        Show();
    }
}
