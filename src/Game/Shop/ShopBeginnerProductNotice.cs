/*
 * Puts a button with a countdown on the home page while at least one limited offer is running.
 * Setting starts it from the player's notification status, and CountDown rewrites the time each
 * second and hides the button after the last end.
 */
namespace Vortan.Game.Shop;

/// <summary>Shows at home how long products for beginners are on sale, and leads to the shop.</summary>
public sealed class ShopBeginnerProductNotice : Component
{
    public required ButtonExpansion button { get; init; }
    public required Text limitTimeText { get; init; }

    public static ShopBeginnerProductNotice Make(UiKit ui)
    {
        var button = ui.IconButton("bag", Texts.Hom.ForBeginners, Tint.Gold);
        var time = ui.Label("", Style.OnPicture, Tint.LimeHigh, 150, Align.Center);
        time.Overflow = Overflow.Fit;
        UiKit.At(time, .5f, 0, 0, -62).Owner.SetParent(button.Owner);
        button.onClick += static () => SceneRoot.Instance.Open<Shop>();
        return button.Owner.Add(new ShopBeginnerProductNotice { button = button, limitTimeText = time });
    }

    /// <summary>
    /// Stops the old countdown first, so that repeated calls leave one running. The component sits
    /// on the button's own node, so Active hides button and time together.
    /// </summary>
    public void Setting()
    {
        StopAll();
        Owner.Active = Ends.Any();
        if (IsActiveAndEnabled)
            Run(CountDown());
    }

    /// <summary>
    /// Filtered against the clock at each reading, so an offer drops out as soon as it ends.
    /// </summary>
    private static IEnumerable<long> Ends =>
        Player
            .Notification.NotificationStatus.LimitedShopItemEndTime.Select(static item => item.EndTime)
            .Where(static end => end > TimeFunction.NowUnixTime);

    private IEnumerator CountDown()
    {
        // Takes the first running offer in list order, not the nearest end. When it ends the next
        // one follows; with none left the default 0 ends the loop.
        while (Ends.FirstOrDefault() is > 0 and var end)
        {
            var rest = TimeSpan.FromMilliseconds(end - TimeFunction.NowUnixTime);
            limitTimeText.Content = GeneralFunction.MakeTimeSpanText(World, rest, GeneralFunction.TimeSpanTextOption.Limit);
            yield return Wait.Seconds(1);
        }
        Owner.Active = false;
    }
}
