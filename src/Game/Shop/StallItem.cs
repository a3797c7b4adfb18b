/*
 * Draws one stall as a wide picture with a name, a line of information and either a news button or
 * a pin. Build makes the cell and gives it the function that finds a stall by index. UpdateItem
 * asks that function each time the cell gets an index and fills the parts anew, so a cell can
 * serve one stall after another. It also stores the news id that the button opens.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Menus;

namespace Vortan.Game.Shop;

/// <summary>A stall in the list: an event with its period and news, others with the pins they take.</summary>
public sealed class StallItem : IconSelectableBase
{
    private const float Width = 1024,
        Height = 300;
    private const int PinSize = 120;

    /// <summary>
    /// Belongs to the stall drawn last. A negative id means that there is no news to open.
    /// </summary>
    private int notice;

    public required ArtView eventCreativeImage { get; init; }
    public required Text itemNameText { get; init; }
    public required Text itemInfoText { get; init; }
    public required FrameIcon pin { get; init; }
    public required ButtonExpansion eventInfomationButton { get; init; }
    /// <summary>
    /// Private, so it cannot be required; Build sets it, and UpdateItem does not work without it.
    /// </summary>
    private Func<int, medal_group_master.Data> StallAt { get; init; } = null!;

    public static StallItem Build(UiKit ui, Func<int, medal_group_master.Data> stallAt)
    {
        var picture = ui.Art(Width, Height, 40);
        var (name, info) = (ui.Label("", Style.Banner, Tint.White, 940), ui.Label("", Style.BannerNote, Tint.Gold, 940));
        name.Overflow = info.Overflow = Overflow.Fit;
        var pin = ui.FrameIcon(PinSize);
        // Lets a touch on the pin reach the cell, so that the whole picture acts as one button.
        pin.button!.raycastField!.IsTouchTarget = false;
        var news = ui.IconButton("info", size: 84);
        // The news button starts at 1024 - 112 = 912 and is 84 wide, which leaves 28 at the right,
        // as much as above it.
        var field = ui.Surface(
            Surfaces.ListCell(Surfaces.Cell.Normal),
            Width,
            Height,
            picture,
            ui.Shade(Width, Height),
            UiKit.TopLeft(name, 36, 176),
            UiKit.TopLeft(info, 36, 240),
            UiKit.TopLeft(news, Width - 112, 28),
            UiKit.TopLeft(pin, 36, 32)
        );
        var cell = field.Owner.Add(
            new StallItem
            {
                eventCreativeImage = picture,
                itemNameText = name,
                itemInfoText = info,
                pin = pin,
                eventInfomationButton = news,
                StallAt = stallAt,
            }
        );
        cell.Bind(ui.Pressable(field));
        return cell;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Reads notice at the press, so one handler is enough however often the cell changes its
        // stall.
        eventInfomationButton.onClick += () => Run(SceneRoot.Instance.OpenInformationDetail(notice));
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var stall = StallAt(count);
        var isEvent = stall.event_flag != 0;
        eventCreativeImage.Replace(MedalShopHolder.GetAssetTop(stall.creative_id));
        notice = stall.info_id;
        // Both active states are set at each update, since the cell may have shown the other kind
        // before. News needs an event with an id of 0 or more.
        eventInfomationButton.Owner.Active = isEvent && notice >= 0;
        pin.Owner.Active = !isEvent;
        if (isEvent)
        {
            itemNameText.Content = Words.Of(World, Kind.MEDAL_GROUP_NAME, stall.medal_group_id);
            // The raw start and end go through Period.Of first, and only its results are written
            // out as the range.
            var (begin, end) = Vortan.Rules.Period.Of(stall.start_date, stall.end_date);
            itemInfoText.Content = GeneralFunction.Period(World, Texts.Com.ValueRange, begin, end);
        }
        else if (Master.medal_shop_master.data.Find(row => row.medal_group_id == stall.medal_group_id) is { } offer)
        {
            // The first offer of the group speaks for the whole stall: the item it takes gives the
            // name, the information and the pin.
            var type = (ItemCategory.Type)offer.need_item_type;
            (itemNameText.Content, itemInfoText.Content) = (
                Things.GetItemName(type, offer.need_item_id),
                Things.GetItemInfo(type, offer.need_item_id)
            );
            // The number comes from GetItemNum for that item and is not the price of an offer;
            // 1200 is grouped before it follows the ×.
            pin.ShowThing(type, offer.need_item_id, 0, $"×{Numbers.Grouped(Things.GetItemNum(type, offer.need_item_id))}");
        }
    }
}
