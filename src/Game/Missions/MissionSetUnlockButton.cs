/*
 * Adds a price with picture and count to a button and keeps its look in step with what the player
 * owns. Setup stores the price and whether the conditions are met; UpdateView compares the price
 * with the player's stock, at Setup and again at each StonesChanged event.
 */
namespace Vortan.Game.Missions;

/// <summary>Opens a set of missions for its price. It is dark while the player has too little, or a condition isn't met.</summary>
public sealed class MissionSetUnlockButton : Component
{
    private const float PaleAlpha = .3f;

    private ItemParamData? price;
    private bool isUnlockable;

    public required ButtonExpansion button { get; init; }
    public required ArtView itemImage { get; init; }
    public required Text itemCountText { get; init; }

    public static MissionSetUnlockButton Make(UiKit ui)
    {
        const int Width = 620,
            Height = 112;
        var button = ui.Button(Texts.Mis.Open, width: Width, height: Height);
        var (picture, count) = (ui.Art(76, 76), ui.Label("", new TextStyle(40, 900) { Outline = 4 }, Tint.White, 150));
        UiKit.At(picture, .5f, .5f, 130).Owner.SetParent(button.Owner);
        UiKit.At(count, .5f, .5f, 250).Owner.SetParent(button.Owner);
        return button.Owner.Add(
            new MissionSetUnlockButton
            {
                button = button,
                itemImage = picture,
                itemCountText = count,
            }
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The header sells stamina for prisms while the button is shown.
        PlayerEvents.Current.On(this, (StonesChanged _) => UpdateView());
    }

    public void Setup(ItemParamData price, bool isUnlockable)
    {
        (this.price, this.isUnlockable) = (price, isUnlockable);
        itemImage.Show(PictureBundles.Icon(price.ItemType, price.ItemId));
        UpdateView();
    }

    private void UpdateView()
    {
        // The event can arrive before Setup has given a price.
        if (price == null)
            return;
        var isEnough = Things.GetItemNum(price.ItemType, price.ItemId) >= price.Count;
        var isOpen = isUnlockable && isEnough;
        (itemCountText.Content, itemCountText.Color) = (Numbers.Grouped(price.Count), Style.Color(isEnough ? Tint.White : Tint.Coral));
        // With a price of 500 and 300 owned, the count is coral and pale. With enough owned but a
        // condition unmet, it is white and pale.
        itemCountText.Alpha = itemImage.Image.Alpha = isOpen ? 1 : PaleAlpha;
        // The lock stands for an unmet condition only; a player who merely has too little gets a
        // disabled button without it.
        if (isOpen)
            button.Active(isForce: true);
        else
            button.Disable(isForce: true, isLock: !isUnlockable);
    }
}
