using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>Everything that a pass brings, day by day.</summary>
public sealed class VipRewardCheckDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int vipId = -1;
    private ThingList<vip_reward.Table> rewards = null!;

    public void Setting(int vipId) => this.vipId = vipId;

    [Screen("VipRewardCheckDialog")]
    private static SceneObject View(UiKit ui)
    {
        var rewards = ui.Rows<vip_reward.Table>(Fill, width: BoxDialogs.Inner, height: 150);
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        return ui.Box(Texts.Shp.Passes, frame => new VipRewardCheckDialog(frame) { rewards = rewards, buttons = [close] }, rewards, close);
    }

    protected override void Show()
    {
        if (DataBaseRoot.Original.vip_master.GetData(vipId) is not { } pass) return;
        Title = Words.Of(World, Kind.SHOP_ITEM_NAME, pass.vip_name_id);
        rewards.Show(DataBaseRoot.Original.vip_reward.GetData(pass.vip_reward_table_id)?.table ?? []);
    }

    private static void Fill(vip_reward.Table reward, RowCell row)
    {
        var thing = new ItemParamData((ItemCategory.Type)reward.item_type, reward.item_id, reward.item_num);
        row.Show(UserDataRoot.Instance.ItemParameter.GetItemName(thing.ItemType, thing.ItemId), Words.Of(row.World, Kind.SHP, 4006, reward.reward_pack_id + 1))
            .Picture(icon => icon.ShowItem(thing));
    }
}
