/*
 * Gives a command one way to stop: it throws a Refusal that carries a Status. Rules pass
 * Refusal.Unless the condition that must hold, or throw a Refusal themselves where a lookup finds
 * nothing. The numbers are written out because they are what a client recognises, so members can
 * be reordered freely, but a changed number means something else to clients. The enum is stored as
 * a short, so a new value has to stay at or below 32767; PlaysElsewhere, at 32758, is already
 * close.
 */
namespace Vortan.Backend.Rules;

/// <summary>Why a command was refused. Clients have words of their own for most of these.</summary>
public enum Status : short
{
    Denied = 9,
    AuthorizationFailure = 503,
    AlreadyLinked = 701,
    InternalServerError = 1001,
    AlreadyExists = 1002,
    NotFound = 1003,
    InvalidParameter = 1004,
    NobodyThere = 1005,
    InvalidRequest = 1006,
    NotEnough = 1007,
    NoRule = 1008,
    NameEmpty = 7001,
    NameTooLong = 7002,
    NameUnusable = 7003,
    NameTooSoon = 7004,
    PageRefused = 11151,
    StoryClosed = 15019,
    InviteOver = 15501,
    InviteTooLate = 15502,
    InviteOneself = 15503,
    InvitedAlready = 15504,
    InviterUnknown = 15505,
    InviterTooNew = 15506,
    InviterFull = 15507,
    DrawClosed = 18001,
    DrawUsedUp = 18002,
    DrawTooDear = 18003,
    DrawStepChanged = 18004,
    DrawLocked = 18005,
    FriendGone = 18200,
    FriendCodeUnknown = 18201,
    FriendIsOneself = 18203,
    FriendListFullThere = 18210,
    FriendListFullHere = 18211,
    FriendAlready = 18213,
    FriendRequestGone = 18214,
    FriendNoMore = 18218,
    GiantCaught = 18800,
    NoBirthday = 22005,
    MonthIsSpent = 22007,
    TooManyStones = 22008,
    AlreadyCredited = 22016,
    SoldOut = 22017,
    ExchangeOver = 22033,
    PassIsOver = 25002,
    CupClosed = 26001,
    CupFighterBarred = 26002,
    CupNoTicket = 26004,
    HasToRest = 26005,
    WishOver = 29001,
    WishGranted = 29002,
    WishTooFewStamps = 29003,
    SwapsUsedUp = 29004,
    SwapNoFriend = 29005,
    SwapChestEmpty = 29006,
    SwappedToday = 29007,
    SwapCodeOld = 29008,
    CrewRequestGone = 30105,
    CrewFull = 30106,
    CrewMemberGone = 30107,
    CrewTextUnusable = 30109,
    CrewTextShort = 30110,
    CrewTextLong = 30111,
    CrewNotCaptain = 30112,
    CrewGone = 30113,
    CrewLogGone = 30115,
    CrewRepliesUsedUp = 30116,
    CrewAlready = 30120,
    CheersUsedUp = 30200,
    CrewCannotLead = 30206,
    CrewUnranked = 30207,
    NoCrew = 30210,
    PlanNotActive = 30401,
    PlaysElsewhere = 32758,
}

/// <summary>Ends a command; nothing of it remains.</summary>
public sealed class Refusal(Status status) : Exception($"Refused: {status}")
{
    public Status Status => status;

    /// <summary>
    /// States what must be true to go on, so a false condition throws and a true one does nothing.
    /// A caller that names no status refuses with InvalidRequest, 1006.
    /// </summary>
    public static void Unless(bool condition, Status status = Status.InvalidRequest)
    {
        if (!condition)
            throw new Refusal(status);
    }
}
