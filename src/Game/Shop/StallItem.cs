using Vortan.Assets.Holders;
using Vortan.Game.Menus;
using Vortan.Game.Stories;

namespace Vortan.Game.Shop;

/// <summary>A stall as the picture of its place, with the pins that it takes and how many of them the player has.</summary>
public sealed class StallItem : IconSelectableBase
{
    private const float Width = 1024,
        Height = 300;
    private const int MostPins = 3,
        PinSize = 120;

    private int notice;

    public required ArtView eventCreativeImage { get; init; }
    public required Text itemNameText { get; init; }
    public required Text eventDateText { get; init; }
    public required FrameIcon[] pins { get; init; }
    public required ButtonExpansion eventInfomationButton { get; init; }
    private Func<int, medal_group_master.Data> StallAt { get; init; } = null!;

    public static StallItem Build(UiKit ui, Func<int, medal_group_master.Data> stallAt)
    {
        var picture = ui.Art(Width, Height, 40);
        var (name, rest) = (ui.Label("", Style.Banner, Tint.White, 540), ui.Label("", Style.BannerNote, Tint.Gold, 540));
        name.Overflow = Overflow.Fit;
        var pins = Enumerable.Range(0, MostPins).Select(_ => ui.FrameIcon(PinSize)).ToArray();
        foreach (var pin in pins)
            pin.button!.raycastField!.IsTouchTarget = false;
        var news = ui.IconButton("info", size: 84);
        var field = ui.Surface(
            Surfaces.ListCell(Surfaces.Cell.Normal),
            Width,
            Height,
            [
                picture,
                ui.Shade(Width, Height),
                UiKit.TopLeft(name, 36, 176),
                UiKit.TopLeft(rest, 36, 240),
                UiKit.TopLeft(news, Width - 112, 28),
                .. pins.Select(static (pin, i) => (Element)UiKit.TopLeft(pin, 36 + i * (PinSize + 14), 32)),
            ]
        );
        var cell = field.Owner.Add(
            new StallItem
            {
                eventCreativeImage = picture,
                itemNameText = name,
                eventDateText = rest,
                pins = pins,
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
        eventInfomationButton.onClick += () => Run(SceneRoot.Instance.OpenInformationDetail(notice));
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var stall = StallAt(count);
        eventCreativeImage.Show(MedalShopHolder.GetAssetTop(stall.creative_id));
        itemNameText.Content = Words.Of(World, Kind.MEDAL_GROUP_NAME, stall.medal_group_id);
        eventDateText.Content = stall.event_flag == 0 ? "" : StoryWords.RestOf(World, ExchangeOffer.EndOf(stall));
        notice = stall.info_id;
        eventInfomationButton.Owner.Active = stall.event_flag != 0 && notice >= 0;
        ItemParamData[] taken = [.. ExchangeOffer.Currencies(ExchangeOffer.Of(stall.medal_group_id)).Take(pins.Length)];
        foreach (var (i, pin) in pins.Index())
        {
            pin.Owner.Active = i < taken.Length;
            if (i < taken.Length)
                pin.ShowThing(taken[i].ItemType, taken[i].ItemId, 0, ExchangeOffer.Owned(taken[i]));
        }
    }
}
