using System.Collections;
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Net;

/// <summary>What the player chose, or what is left to do, after a failed request.</summary>
public enum ErrorChoice
{
    Close,
    Retry,
    Title,
}

/// <summary>A failure that the player has to hear of.</summary>
/// <param name="Code">As the player reads it to the support, for example "CR190001-4101".</param>
/// <param name="Status">The server's own reason, when it answered.</param>
/// <param name="IsResult">A battle's result was refused. What the battle cost has been spent before.</param>
public sealed record RequestError(string Code, int? Status, bool IsRetryable, bool IsResult = false)
{
    public enum ErrorKind
    {
        General,
        VersionMismatch,
        MultipleLogin,
    }

    public ErrorKind Kind =>
        Is(ErrorCodes.ApiVersionUnmatched) ? ErrorKind.VersionMismatch
        : Code.StartsWith(ErrorCodes.Text(ErrorCodes.ERROR_MULTIPULE_LOGIN), StringComparison.Ordinal) ? ErrorKind.MultipleLogin
        : ErrorKind.General;

    /// <summary>The common text that explains the failure; its {0} is the code.</summary>
    public TextId Message =>
        Is(ErrorCodes.StillLoggedIn) ? Texts.Com.StillLoggedIn
        : Is(ErrorCodes.ServersAreFull) ? Texts.Com.ServersAreFull
        : Is(ErrorCodes.PlayerNotFound) ? Texts.Com.AccountHasMoved
        : Is(ErrorCodes.AlreadyInUse) ? Texts.Com.AccountInUse
        : Status == null ? Texts.Com.LineWentQuiet
        : IsResult ? Texts.Com.ResultNotSaved
        : Texts.Com.NothingSpent;

    private bool Is(int code) => Code == ErrorCodes.Text(code);
}

/// <summary>The screens' side of the network: overlay and dialogs. Without screens, failures end their requests.</summary>
public interface IRequestHost
{
    /// <summary>The page that the player sees, for reports.</summary>
    string CurrentSceneTag => "";

    void ShowConnecting(bool isShown);

    /// <summary>Shows the failure and gives the player's choice. For <see cref="ErrorChoice.Title"/> it has begun the return.</summary>
    IEnumerator ShowError(RequestError error, Action<ErrorChoice> onChosen);

    /// <summary>A part of the game is closed for now: says so and leads the player out of it.</summary>
    void OpenMaintenance(int status);

    /// <summary>The servers' data changed: the screen has to check itself.</summary>
    void VersionsChanged();
}

/// <summary>Numbers that players and support staff know. Connecting adds the server's reason to a base.</summary>
public static class ErrorCodes
{
    public const int ERROR_MULTIPULE_LOGIN = (short)Status.PlaysElsewhere,
        ApiVersionUnmatched = 900501;

    public const int ERROR_MAINTENANCE_SHOP = 30002,
        ERROR_MAINTENANCE_RATINGBATTLE = 30003,
        ERROR_MAINTENANCE_GASHA = 30004,
        ERROR_MAINTENANCE_MAINSTORY = 30005,
        ERROR_MAINTENANCE_EVENTSTORY = 30006,
        ERROR_MAINTENANCE_TOURNAMENT_BATTLE = 30007,
        ERROR_MAINTENANCE_GUILD = 30008;

    public static readonly IReadOnlyList<int> ERROR_MAINTENANCE_STORY_LIST = [ERROR_MAINTENANCE_MAINSTORY, ERROR_MAINTENANCE_EVENTSTORY];

    public const int BadRequest = 990400,
        PreconditionFailed = 990412,
        ServiceUnavailable = 990503,
        GatewayTimeout = 990504,
        GatewayTimeoutAtAppServer = 980504,
        LoginErrorResponse = 900000,
        HelloNoneResponse = 890001,
        HelloErrorResponse = 800000,
        LoginUserNoneResponse = 790001,
        LoginUserErrorResponse = 700000,
        NoneResponse = 190001;

    /// <summary>The server knows this device, but its account has gone.</summary>
    public const int PlayerNotFound = LoginUserErrorResponse + 1003;

    public const int StillLoggedIn = LoginErrorResponse + 903,
        ServersAreFull = LoginErrorResponse + 401,
        AlreadyInUse = LoginUserErrorResponse + 1002;

    /// <summary>However often the player tries again, the answer stays the same.</summary>
    public static bool IsFinal(int code) => code == PlayerNotFound;

    public static string Text(int code) => $"CR{code:000000}";

    public static string Text(int code, int cmdId) => $"CR{code:000000}-{cmdId:0000}";
}
