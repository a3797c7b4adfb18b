/*
 * Answers questions about deliveries from the info last stored in Player.Dispatch, the master
 * tables and the clock. It keeps no state of its own: every call reads afresh, so an answer can
 * change as soon as new info arrives or time passes. Until there is info, routes and slips are
 * simply empty lists. A missing master row doesn't throw but leads to 0, an id of -1 or an empty
 * array. Pages use the state and the texts; whoever changes deliveries calls
 * ComfirmLocalNotification afterwards.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Data.Device;

namespace Vortan.Game.Couriers;

/// <summary>What all screens of the deliveries know: how far each is, what it asks for, and what it is called.</summary>
public static class DispatchFunction
{
    public enum LineState
    {
        Lock,
        Empty,
        Doing,
        Done,
    }

    /// <summary>
    /// Added to a route's DlId, so that each route has a notification id of its own.
    /// </summary>
    private const int FirstNotice = 3000;

    /// <summary>
    /// Null until the info was loaded, which is why the members below go through a null check
    /// first.
    /// </summary>
    private static GetDispatchInfoResponse? Info => Player.Dispatch.DispatchInfo;

    public static IReadOnlyList<DispatchLine> Lines => Info?.DlList ?? [];
    /// <summary>
    /// The filter is lazy: it runs again on each enumeration, over the list that was current when
    /// the property was read.
    /// </summary>
    public static IEnumerable<DispatchItem> FreeSlips => Info?.DiList.Where(static slip => slip.IsUsing == 0) ?? [];
    public static bool IsSpedUp => BuffFunction.GetBuffIds(BuffFunction.GameMode.Dispatch).Count > 0;

    /// <summary>
    /// Status 2 covers both the road and the arrival, and only the clock tells them apart. With an
    /// ArrivalTime of 5000 the line is Doing at 4999 and Done at 5000, without any new info from
    /// the server. A status other than 1 or 2 counts as locked.
    /// </summary>
    public static LineState GetLineState(DispatchLine line) =>
        line.DlStatus switch
        {
            1 => LineState.Empty,
            2 => TimeFunction.NowUnixTime < line.ArrivalTime ? LineState.Doing : LineState.Done,
            _ => LineState.Lock,
        };

    /// <param name="itemId">A kind of slip, or -1 for any.</param>
    public static bool IsPlayableDispatch(int itemId = -1) =>
        Lines.Any(static line => line.DlStatus == 1) && FreeSlips.Any(slip => (itemId < 0 || slip.DiId == itemId) && CanPay(slip.DiId));

    /// <summary>
    /// A job without a size can't be paid for. Having exactly the price is enough.
    /// </summary>
    public static bool CanPay(int job) => DeliveryTerms.SizeOf(Master, job) is { } size && Player.Item.quib >= size.cost_quib;

    public static string NameOf(int job) => Things.GetItemName(ItemCategory.Type.DISPATCH, job);

    public static string RouteName(World world, DispatchLine line) =>
        Words.Of(world, Texts.Adv.RouteNumber, Lines.Index().First(other => other.Item.DlId == line.DlId).Index + 1);

    /// <summary>How long it takes, and what it costs.</summary>
    /// <param name="isShort">The player has too little for it; the price is red.</param>
    public static string TermsOf(World world, int job, bool isShort = false)
    {
        var coins = Numbers.Grouped(DeliveryTerms.SizeOf(Master, job)?.cost_quib ?? 0);
        return Words.Of(world, Texts.Adv.Terms, DurationOf(world, job), isShort ? Style.Colored(coins, Tint.Coral) : coins);
    }

    /// <summary>The place where it goes.</summary>
    public static PictureKey PictureOf(int job) =>
        DispatchHolder.GetAsset(
            Master.dispatch_place.GetData(Master.dispatch_master.GetData(job)?.dispatch_place_id ?? -1)?.place_group_id ?? -1
        );

    public static int MostFighters(int job) => DeliveryTerms.SizeOf(Master, job)?.dispatch_capacity ?? 0;

    /// <summary>The slip of a delivery on the road.</summary>
    public static DispatchItem? SlipOf(DispatchLine line) => Info?.DiList.Find(slip => slip.DiInsId == line.DiInsId);

    public static string TaskOf(World world, int job) =>
        Words.Of(world, Kind.ADV_DETAIL, Master.dispatch_master.GetData(job)?.mission_name ?? -1);

    public static string DurationOf(World world, int job)
    {
        var time = TimeSpan.FromMilliseconds(DeliveryTerms.Duration(Master, job, IsSpedUp));
        // Parts that are zero are left out: 5,400,000 ms gives 1 hour and 30 minutes, 7,200,000 ms
        // just 2 hours. TotalHours keeps 26 hours as 26, where Hours would give 2. Seconds are
        // dropped, so less than a minute gives an empty text.
        string[] parts =
        [
            .. time.TotalHours >= 1 ? [Words.Of(world, Texts.Adv.Hours, (int)time.TotalHours)] : Array.Empty<string>(),
            .. time.Minutes > 0 ? [Words.Of(world, Texts.Adv.Minutes, time.Minutes)] : Array.Empty<string>(),
        ];
        return string.Join(' ', parts);
    }

    /// <summary>What it may bring, each thing once and without a number.</summary>
    public static ItemParamData[] GainsOf(int job) =>
        Master.dispatch_drop_table.GetData(Master.dispatch_master.GetData(job)?.dispatch_drop_table_id ?? -1) is { } table
            ?
            [
                .. ItemSlots
                    .Of(table.drops_item_category, table.drops_item_id)
                    .DistinctBy(static thing => (thing.CategoryId, thing.ItemId))
                    .Select(static thing => new ItemParamData((ItemCategory.Type)thing.CategoryId, thing.ItemId, 0)),
            ]
            : [];

    /// <summary>
    /// Both times are Unix milliseconds. The floor of 0 keeps a delivery that is already there from
    /// showing a negative rest.
    /// </summary>
    public static string RestOf(DispatchLine line) =>
        TimeFunction.GetTimeSpanString(TimeSpan.FromMilliseconds(Math.Max(0, line.ArrivalTime - TimeFunction.NowUnixTime)));

    /// <summary>
    /// The result has at least one entry, because a job with no homes, or none known, gets the word
    /// for anywhere.
    /// </summary>
    public static string[] GetFavoriteRaceStrings(World world, int job) =>
        DeliveryTerms.Homes(Master, job) is { Length: > 0 } homes
            ? [.. homes.Select(home => Words.Of(world, Kind.ELEMENT_NAME, home))]
            : [Words.Of(world, Texts.Adv.Anywhere)];

    /// <summary>One reminder for deliveries that arrive together, if the player wants it.</summary>
    public static void ComfirmLocalNotification()
    {
        var world = World.Current;
        // Each route is handed over, not just those on the road: route 2 arriving at T goes in as
        // (3002, T), an idle route 3 as (3003, 0). The times come from Lines, so the info must be
        // up to date before this call.
        QUILLocalPushController.RegisterAll(
            Saved.common.other.isDispatchNotice_,
            [.. Lines.Select(static line => (FirstNotice + line.DlId, line.DlStatus == 2 ? line.ArrivalTime : 0))],
            Words.Of(world, Texts.Com.ReminderTitleToo),
            Words.Of(world, Texts.Com.DeliveryReminder),
            NotificationKind.ADVENTURE_COMPLETE
        );
    }
}
