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
        var words = ui.Label("", new TextStyle(27, 800), Tint.White, Width - 104);
        words.Overflow = Overflow.Fit;
        var plate = ui.Surface(
            // In red it would look like a sale for real money.
            Surfaces.Slat("beginners", (int)Height, (Tint.Night500, Tint.Night700), shadow: .3f),
            Width,
            Height,
            UiKit.At(ui.Icon("bag", 40, Tint.White, Tint.White), 0, .5f, 52),
            UiKit.At(words, .5f, .5f, 30)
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
        const int Each = 5;
        for (var seconds = 0; End is > 0 and var end; seconds++)
        {
            var rest = TimeFunction.FromUnixTime(end) - TimeFunction.NowDateTime;
            limitTimeText.Content =
                seconds / Each % 2 == 0
                    ? Words.Of(
                        World,
                        Texts.Shp.BeginnersOffer,
                        GeneralFunction.MakeTimeSpanText(World, rest, GeneralFunction.TimeSpanTextOption.Limit)
                    )
                    : Words.Of(World, Texts.Shp.WithoutRealMoney);
            yield return Wait.Seconds(1);
        }
        Owner.Active = false;
    }
}
