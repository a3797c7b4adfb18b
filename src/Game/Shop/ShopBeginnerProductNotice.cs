namespace Vortan.Game.Shop;

/// <summary>Tells newcomers at home how long the shop still has something for them. A touch leads there.</summary>
public sealed class ShopBeginnerProductNotice : Component
{
    public const float Width = 364,
        Height = 62;

    public required ButtonExpansion button { get; init; }
    public required Text limitTimeText { get; init; }

    public static ShopBeginnerProductNotice Make(UiKit ui)
    {
        const float WordsWidth = Width - 104;
        var (words, price) = (
            ui.Label("", new TextStyle(25, 800), Tint.White, WordsWidth),
            ui.Label(Texts.Shp.NotForMoney, new TextStyle(21, 700), Tint.GoldHigh, WordsWidth)
        );
        words.Overflow = price.Overflow = Overflow.Fit;
        var plate = ui.Surface(
            Surfaces.Slat("beginners", (int)Height, (Tint.Night500, Tint.Night600), shadow: .3f),
            Width,
            Height,
            UiKit.At(ui.Icon("bag", 40, Tint.White, Tint.Gold), 0, .5f, 52),
            UiKit.At(words, .5f, .5f, 30, 12),
            UiKit.At(price, .5f, .5f, 30, -14)
        );
        return plate.Owner.Add(new ShopBeginnerProductNotice { button = ui.Pressable(plate), limitTimeText = words });
    }

    /// <summary>Call it whenever the servers have told anew what there is.</summary>
    public void Setting()
    {
        StopAll();
        Owner.Active = End > 0;
        if (Owner.Active && IsActiveAndEnabled)
            Run(Count());
    }

    protected override void OnEnable()
    {
        if (UserDataRoot.IsExist && End > 0)
            Run(Count());
    }

    /// <summary>Of the offer that ends first; 0 when there is none.</summary>
    private static long End =>
        UserDataRoot
            .Instance.UserData.Notification.NotificationStatus.LimitedShopItemEndTime.Select(static offer => offer.EndTime)
            .Where(static end => end > TimeFunction.NowUnixTime)
            .Order()
            .FirstOrDefault();

    private IEnumerator Count()
    {
        while (End is > 0 and var end)
        {
            var rest = TimeFunction.FromUnixTime(end) - TimeFunction.NowDateTime;
            limitTimeText.Content = Words.Of(
                World,
                Texts.Shp.BeginnersOffer,
                GeneralFunction.MakeTimeSpanText(World, rest, GeneralFunction.TimeSpanTextOption.Limit)
            );
            yield return Wait.Seconds(1);
        }
        Owner.Active = false;
    }
}
