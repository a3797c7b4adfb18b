using Vortan.Api;
using Vortan.Game.Friends;

namespace Vortan.Game.Wishes;

/// <summary>State and requests of the event, shared by its screens.</summary>
public static class WishEvent
{
    public const int Stamps = 7;
    private const int Over = (short)Status.WishOver;

    public static UserData.AlignData Data => Player.Align;

    public static bool Has(int stamp) => Player.Item.GetOtherItemNum(ItemCategory.Type.WISHORB, stamp) > 0;

    public static bool IsComplete => Enumerable.Range(0, Stamps).All(Has);
    public static bool IsUsedUp => Data.GetCooperateEvent is not { } running || running.TodayCount >= running.DailyItemMax;

    /// <summary>The player's swaps of today, and how many are possible.</summary>
    public static string SwapsToday(World world) =>
        $"{Words.Of(world, Texts.Hom.SwapsToday)} {Data.GetCooperateEvent?.TodayCount ?? 0}/{Data.GetCooperateEvent?.DailyItemMax ?? 0}";

    /// <summary>Opens the page that reads friends' codes, while there are swaps left today.</summary>
    public static IEnumerator Scan(SceneRoot root)
    {
        if (IsUsedUp)
            yield return root.Notice(Texts.Hom.NoSwapsLeft);
        else
            root.Open<QRCodeScanTop>();
    }

    /// <summary>Loads the event. If it is over, the player is told and goes home.</summary>
    public static IEnumerator Load(SceneRoot root)
    {
        var isOver = false;
        yield return Server.GetCooperateEvent(answer => !(isOver = answer.ResultStatus == Over));
        if (isOver)
            yield return Leave(root);
        else
            yield return Server.GetUserWishorb();
    }

    public static IEnumerator Leave(SceneRoot root)
    {
        yield return root.Notice(Texts.Hom.IsOver);
        root.GoHome();
    }

    /// <summary>Takes what a friend's code brings.</summary>
    public static IEnumerator Swap(SceneRoot root, QRCodeAnalyzer.QRAlignSearchInfo friend, Action<CooperateResponse> onGained)
    {
        var isKnown = true;
        TextId? reason = null;
        yield return Server.GetCooperateEvent(answer =>
        {
            isKnown = false;
            return (reason = ReasonAgainstSwap(answer.ResultStatus)) == null;
        });
        if (reason is { } closed)
            yield return root.Notice(closed);
        if (!isKnown || Data.GetCooperateEvent is not { } running)
            yield break;
        if (IsUsedUp)
        {
            yield return root.Notice(Texts.Hom.NoSwapsLeft);
            yield break;
        }
        CooperateResponse? gained = null;
        yield return Server.Cooperate(
            new CooperateRequest(0, running.EventId, new String8(friend.friendCode), friend.date, TimeFunction.NowUnixTime),
            answer => gained = answer,
            answer => (reason = ReasonAgainstSwap(answer.ResultStatus)) == null
        );
        if (reason is { } words)
            yield return root.Notice(words);
        if (gained == null)
            yield break;
        // The stamp is already credited, so a failure doesn't matter.
        yield return Server.GetCooperateEvent(static _ => false);
        onGained(gained);
    }

    /// <summary>Why a swap was refused. Null for refusals that are told like any other.</summary>
    private static TextId? ReasonAgainstSwap(int status) =>
        status switch
        {
            Over => Texts.Hom.IsOver,
            (short)Status.SwapNoFriend => Texts.Hom.OnlyFriends,
            (short)Status.SwapChestEmpty => Texts.Hom.ChestEmpty,
            (short)Status.SwappedToday => Texts.Hom.SwappedToday,
            (short)Status.SwapCodeOld => Texts.Hom.CodeTooOld,
            _ => null,
        };

    /// <summary>Why a wish was refused; after these the player goes back to the title.</summary>
    public static TextId? ReasonAgainstWish(int status) =>
        status switch
        {
            Over => Texts.Hom.IsOver,
            (short)Status.WishGranted => Texts.Hom.WishedAlready,
            (short)Status.WishTooFewStamps => Texts.Hom.StampMissing,
            _ => null,
        };
}
