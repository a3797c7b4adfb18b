/*
 * Builds the button of a single draw and fills it from the player's stock and the master data.
 * Make creates the parts and wires the two events; Setup then writes name, price, badge, promise,
 * banner and gift, and can run again on the same button when the draw or the stock changes.
 * SetLock belongs after Setup, because both write the badge and the later call wins. GachaContext
 * listens to the events and decides what a press does.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>One way to make a draw: how many come, what it costs, what is special about it, and what comes with it.</summary>
public sealed class GachaButton : Component
{
    public const int Height = 136;
    private const int GiftSize = 70,
        PriceIcon = 44,
        BannerWidth = 100,
        BannerHeight = 55;

    public required ButtonExpansion button { get; init; }
    public required Text buttonName { get; init; }
    public required SceneObject price { get; init; }
    public required ArtView priceIcon { get; init; }
    public required Text priceText { get; init; }

    public required Image attentionPlate { get; init; }
    public required Text attentionText { get; init; }

    /// <summary>Says what is special about the draw and, where a banner fills the button, what comes with it.</summary>
    public required PictureTurn attention { get; init; }
    public required FrameIcon gift { get; init; }

    /// <summary>How many of these draws the player can pay for.</summary>
    public required Badge badge { get; init; }

    /// <summary>A banner of its own, which only some draws have.</summary>
    public required ArtView bannerImg { get; init; }

    public event Action? Pressed,
        GiftPressed;

    public static GachaButton Make(UiKit ui, ButtonLook look, float width)
    {
        var button = ui.Button("", look, width, Height);
        button.Owner.Add(new LastFocus());
        var name = ui.Label("", new TextStyle(42, 900), Tint.Ink, width - 60, Align.Center);
        name.Overflow = Overflow.Fit;
        var (icon, cost) = (
            ui.Art(PriceIcon, PriceIcon),
            ui.Label("", new TextStyle(38, 900) { Lean = .12f }, Tint.Ink, width, Align.Center)
        );
        var price = ui.Node("price", width, PriceIcon, icon, cost);
        var words = ui.Label("", new TextStyle(28, 900), Tint.Ink, width - 36, Align.Center);
        words.Overflow = Overflow.Fit;
        var plate = ui.Surface(Surfaces.Slat("draw promise", 44, (Tint.GoldHigh, Tint.Gold), shadow: .36f), width - 8, 44, words);
        var attention = plate.Owner.Add(new PictureTurn { Stay = 5, Fading = plate.Owner.Add(new CanvasGroup()) });
        var (gift, badge, banner) = (ui.FrameIcon(GiftSize), ui.Badge("0", 40), ui.Art(BannerWidth, BannerHeight, 12));
        foreach (
            var part in new[]
            {
                UiKit.At(name.Owner, .5f, .5f, 0, 24),
                UiKit.At(price, .5f, .5f, 0, -28),
                UiKit.At(plate.Owner, .5f, 1, 0, 20),
                UiKit.At(gift.Owner, 0, 0, 40, 34),
                UiKit.At(banner.Owner, 1, 0, -BannerWidth / 2f - 6, 36),
                UiKit.At(badge.Owner, 1, 1, -22, -30),
            }
        )
            part.SetParent(button.Owner);
        var made = button.Owner.Add(
            new GachaButton
            {
                button = button,
                buttonName = name,
                price = price,
                priceIcon = icon,
                priceText = cost,
                attentionPlate = plate,
                attentionText = words,
                attention = attention,
                gift = gift,
                badge = badge.Owner.Add(new Badge { numberText = badge.Owner.GetInChildren<Text>()! }),
                bannerImg = banner,
            }
        );
        // The events are read at the time of the press, so handlers may be added after Make, and a
        // press without any does nothing.
        button.onClick += () => made.Pressed?.Invoke();
        gift.button!.onClick += () => made.GiftPressed?.Invoke();
        return made;
    }

    public void Setup(GashaInfo info)
    {
        // A pack without a master row leaves the button as it was, with the content of an earlier
        // Setup if there was one.
        if (Master.gasha_pack.GetData(info.GashaPackId) is not { } pack)
            return;
        var (cost, count, isStep) = (
            GachaFunction.PriceOf(info),
            GachaFunction.CountOf(info),
            Master.gasha_series.GetData(pack.gasha_series_id) is { stepup_gasha_flag: 1 }
        );
        var held = Things.GetItemNum(cost.ItemType, cost.ItemId);
        // A price below 1 counts as free, which hides the icon, changes the words and centres
        // them.
        var (isFree, isSale) = (cost.Count < 1, DrawTerms.IsOnSale(pack, isStep));
        buttonName.Content = Words.Of(World, count == 1 ? Texts.Gas.DrawOne : Texts.Gas.DrawMany, count);
        priceIcon.Owner.Active = !isFree;
        // Prisms stand in the header all the time, tickets do not.
        priceText.Content =
            isFree ? Words.Of(World, Texts.Com.Free)
            : cost.ItemType == ItemCategory.Type.STONE ? Numbers.Grouped(cost.Count)
            : Words.Of(World, Texts.Gas.HaveOfNeeded, Numbers.Grouped(held), Numbers.Grouped(cost.Count));
        // The order matters: a price that the player can't pay is coral even during a sale. A free
        // draw never gets there with a stock of 0, as 0 is not less than 0.
        priceText.Color = Style.Color(
            held < cost.Count ? Tint.CoralDeep
            : isFree || isSale ? Tint.LimeText
            : Tint.Ink
        );
        if (!isFree)
            priceIcon.Show(PictureBundles.Icon(cost.ItemType, cost.ItemId));
        // Measured only after the new words are set, as the place of the icon depends on their
        // width. Icon and words are centred as a pair with a gap of 8: for words 100 wide the icon
        // has its middle at -54 and the words at 26, so together they reach from -76 to 76.
        // Without an icon the words sit in the middle.
        var width = priceText.PreferredSize.X;
        UiKit.At(priceIcon, .5f, .5f, -width / 2 - 4);
        UiKit.At(priceText, .5f, .5f, isFree ? 0 : PriceIcon / 2f + 4);

        badge.SetNumber(DrawTerms.CountAffordable(pack, isStep, held, info.CurrentDrawCount));
        // A sale comes before a limit, so a limited draw on sale doesn't say how many are left.
        // With a limit of 10 and 3 draws made, 7 are left. With neither, the text is empty and the
        // plate is hidden.
        var promise =
            isSale ? Words.Of(World, Kind.GASHA_BALLOON, pack.gasha_pack_detail_id, GachaFunction.FeaturedNames(World, info.GashaPackId))
            : pack.draw_limit > 0 ? Words.Of(World, Texts.Gas.DrawsLeft, pack.draw_limit - info.CurrentDrawCount)
            : "";
        attentionPlate.Owner.Active = promise != "";
        bannerImg.Owner.Active = pack.gasha_pack_ex != DrawTerms.NoBanner;
        if (bannerImg.Owner.Active)
            bannerImg.Show(GashaBannerHolder.GetExAsset(pack));

        // The icon stands for all gifts, but the words name only the first one. They take turns
        // with the promise if a banner is shown; otherwise, or without gifts, the promise is the
        // only line.
        var gifts = DrawGifts.Of(pack);
        gift.ShowGift(gifts, isCounted: false);
        var words = bannerImg.Owner.Active ? gifts.Take(1).Select(GiftWords).Prepend(promise) : [promise];
        // Each line goes in as an action that sets the text when it is called, so one label serves
        // them all.
        attention.Setup([.. words.Select(line => (Action)(() => attentionText.Content = line))]);
    }

    private string GiftWords(gasha_reward.Data gift) =>
        Words.Of(World, Texts.Gas.GiftToo, Items.RewardWords.Of((ItemCategory.Type)gift.item_type, gift.item_id, gift.item_num));

    /// <summary>A locked button still takes a press, which explains the lock.</summary>
    public void SetLock(bool isLocked)
    {
        if (isLocked)
            button.Disable(isForce: true, isRayActive: true, isLock: true);
        else
            button.Active(isForce: true);
        // Setup has just written the number of affordable draws, which a locked button must not
        // offer. Unlocking doesn't bring the number back; that takes another Setup.
        if (isLocked)
            badge.SetNumber(0);
    }
}
