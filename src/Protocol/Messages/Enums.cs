/*
 * Defines the sign-in provider, peer address and login status values; the login namespace has its
 * own copy of the provider list.
 */
namespace Vortan.Api
{
    public enum SnsType
    {
        Facebook,
        Twitter,
        Google,
        Hl,
        Apple,
    }

    /// <summary>Where a peer's address came from.</summary>
    public enum CandidateType
    {
        Host,
        Srflx,
        Prflx,
        Relay,
        Srflx2,
    }
}

namespace Vortan.Login.Api
{
    /// <summary>
    /// Matches Vortan.Api.SnsType in names and order, so Apple is 4 in both, but converting between
    /// the two needs a cast.
    /// </summary>
    public enum SnsType
    {
        Facebook,
        Twitter,
        Google,
        Hl,
        Apple,
    }

    /// <summary>
    /// Success is zero, so an unset value reads as Success.
    /// </summary>
    public enum LoginResultStatus
    {
        Success = 0,
        NoRoom = 401,
        APIVersionUnmatched = 501,
        DataIndexUnmatched = 502,
        AuthorizationFailure = 503,
        RegionUnmatched = 901,
        LanguageUnmatched = 902,
        StillLogin = 903,
        ConnectionRefused = 909,
        InternalServerError = 1001,
        AlreadyExists = 1002,
        NotFound = 1003,
        InvalidParameter = 1004,
        TimeOut = 1005,
        InvalidRequest = 1006,
    }
}
