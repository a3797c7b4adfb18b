/*
 * Lists the gifts of one pass with the day on which each comes, under a sentence that says how
 * they are shared out. View builds the dialog with empty widgets, Setting hands over the pass, and
 * Show then looks up its reward table and fills in the title, the sentence and the rows. Setting
 * must therefore run before Show.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>Everything that a pass brings, day by day.</summary>
public sealed class VipRewardCheckDialog(BoxFrame frame) : BoxDialog(frame)
{
    private VipRewardData? pass;

    public required ThingList<vip_reward.Table> rewards { get; init; }
    public required Text detailText { get; init; }

    public void Setting(VipRewardData pass) => this.pass = pass;

    [Screen("VipRewardCheckDialog")]
    private static SceneObject View(UiKit ui)
    {
        var rewards = ui.Rows<vip_reward.Table>(Fill, width: BoxDialogs.Inner, height: 150);
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);
        var detail = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        return ui.Box(
            Texts.Shp.Passes,
            frame => new VipRewardCheckDialog(frame)
            {
                rewards = rewards,
                detailText = detail,
                buttons = [close],
            },
            detail,
            rewards,
            close
        );
    }

    protected override void Show()
    {
        // Without a pass the dialog stays as View built it. A missing reward table further down
        // gives an empty list instead, so the title still appears.
        if (pass is not { MasterData: var kind })
            return;
        Title = Words.Of(World, Kind.SHOP_ITEM_NAME, kind.vip_name_id);
        var gifts = Master.vip_reward.GetData(kind.vip_reward_table_id)?.table ?? [];
        detailText.Content = Words.Of(World, DetailOf(gifts));
        rewards.Show(gifts);
    }

    /// <summary>A day brings one gift, one of several, or several at once.</summary>
    private static TextId DetailOf(IReadOnlyList<vip_reward.Table> gifts)
    {
        // Compares neighbours, so the rows of one day must stand together in the table, and the
        // first pair found decides for the whole pass. Packs 0, 1, 2 give no pair, hence a default
        // one whose First is null: one gift each day. Packs 0, 0 with groups 4, 4 mean one of
        // several; with groups 4, 5, all of them.
        var pair = gifts.Zip(gifts.Skip(1)).FirstOrDefault(static pair => pair.First.reward_pack_id == pair.Second.reward_pack_id);
        return pair.First == null ? Texts.Shp.GiftEachDay
            : pair.First.reward_group_id == pair.Second.reward_group_id ? Texts.Shp.OneGiftADay
            : Texts.Shp.AllGiftsEachDay;
    }

    private static void Fill(vip_reward.Table reward, RowCell row)
    {
        var thing = new ItemParamData((ItemCategory.Type)reward.item_type, reward.item_id, reward.item_num);
        // Packs count from 0 and days from 1, so pack 0 is shown as day 1.
        row.Show(Things.GetItemName(thing.ItemType, thing.ItemId), Words.Of(row.World, Texts.Shp.PassDay, reward.reward_pack_id + 1))
            .Picture(icon => icon.ShowItem(thing));
    }
}
