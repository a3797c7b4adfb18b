/*
 * Links the player's account to a sign-in service, drops such a link, or brings a linked account
 * onto this device. Registry, Recapture and Unregister each wrap their flow in Finish, which keeps
 * the latest result and hands it to the caller at the end. Register and Fetch need a token from
 * PageSignIn before they ask the server. Fetch then previews the other account, lets the player
 * confirm and takes it, and Adopt writes it into the save.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Net;
using Preview = Vortan.Net.ClientRequest.PreviewTakeOverUserStatusResponse;
using TakenOver = Vortan.Net.ClientRequest.GetTakeOverUserStatusResponse;

namespace Vortan.Game.Accounts;

/// <summary>
/// Ties the player's account to a sign-in service, and fetches an account from another device by such a tie. Each flow tells the
/// player how it ended and then its caller. It goes on when the screen that began it is left.
/// </summary>
public sealed class TakeoverManager(PageSignIn signIn) : Component
{
    /// <summary>
    /// The numbers are indexes into kPlatformLocalizeIds and kPlatformSnsTypes. A new or moved
    /// member needs the same change in both tables: HLID is 5 and reads their sixth entries.
    /// </summary>
    public enum SocialPlatform
    {
        GoogleSignIn,
        GameCenter,
        Facebook,
        Twitter,
        SignInWithApple,
        HLID,
    }

    public enum Result
    {
        Succeeded,
        Canceled,
        Failed,
    }

    private const byte RomRegion = 1;
    private const int kRegistryErrorStillRegist = (short)Status.AlreadyLinked,
        kRecaptureErrorCodeNoneResponse = 90001;

    private static readonly TextId[] kPlatformLocalizeIds =
    [
        Texts.Tit.AtLighthouse,
        Texts.Tit.AtGameCenter,
        Texts.Tit.AtLibrary,
        Texts.Tit.AtPostOffice,
        Texts.Tit.AtApple,
        Texts.Tit.AtHarbourOffice,
    ];
    /// <summary>
    /// In the order of SocialPlatform. The default only keeps GameCenter's place, since IsAvailable
    /// stops that platform before the table is read. HLID's entry serves Fetch alone, because
    /// Register has a separate request for it.
    /// </summary>
    private static readonly SnsType[] kPlatformSnsTypes =
    [
        SnsType.Google,
        default,
        SnsType.Facebook,
        SnsType.Twitter,
        SnsType.Apple,
        SnsType.Hl,
    ];

    public PageSignIn SignIn => signIn;

    private static SceneRoot Root => SceneRoot.Instance;

    /// <summary>These two exist on other devices only.</summary>
    public static bool IsAvailable(SocialPlatform platform) =>
        platform is not (SocialPlatform.GameCenter or SocialPlatform.SignInWithApple);

    public static string NameOf(World world, SocialPlatform platform) => Words.Of(world, kPlatformLocalizeIds[(int)platform]);

    /// <summary>
    /// The caller hears the result after the whole flow, its closing notice included, and not as
    /// soon as the server answers.
    /// </summary>
    public Routine Registry(SocialPlatform platform, Action<Result>? onFinished = null) =>
        Run(Finish(onFinished, done => Register(platform, done)));

    public Routine Recapture(SocialPlatform platform, Action<Result>? onFinished = null) =>
        Run(Finish(onFinished, done => Fetch(platform, done)));

    /// <summary>
    /// Only HLID can be untied. For other platforms the player gets an error and the caller gets
    /// Failed.
    /// </summary>
    public Routine Unregister(SocialPlatform platform, Action<Result>? onFinished = null) =>
        Run(Finish(onFinished, done => Untie(platform, done)));

    /// <summary>
    /// A flow may report several times, and the last report wins. It starts at Failed, so a flow
    /// that leaves without a report counts as failed. A full Fetch reports Succeeded for the
    /// sign-in, Failed while the server is still to be asked, and Succeeded at the end; onFinished
    /// sees only the last.
    /// </summary>
    private static IEnumerator Finish(Action<Result>? onFinished, Func<Action<Result>, IEnumerator> flow)
    {
        var result = Result.Failed;
        yield return flow(given => result = given);
        onFinished?.Invoke(result);
    }

    private IEnumerator Register(SocialPlatform platform, Action<Result> onResult)
    {
        if (!IsAvailable(platform))
        {
            yield return Root.Notice(Texts.Tit.NotSignedInAt, NameOf(World, platform));
            yield break;
        }
        SNSAccessToken? token = null;
        yield return signIn.GetAccessToken(
            platform,
            (result, given) =>
            {
                token = given;
                // Tells the caller Canceled from Failed when no token comes. With a token this is
                // provisional, as the server's answer replaces it below.
                onResult(result);
            }
        );
        if (token == null)
        {
            yield return Root.Notice(Texts.Tit.NotSignedInAt, NameOf(World, platform));
            yield break;
        }

        var answer = new Answer();
        // HLID's request carries neither a service type nor a secret. Of the others, only
        // Twitter's token comes with a secret; for the rest it is empty.
        yield return platform == SocialPlatform.HLID
            ? Server.RegisterHlId(new RegisterHlIdRequest(0, RomRegion, token.token), answer.Accept, answer.Refuse)
            : Server.RegisterSnsId(
                new RegisterSnsIdRequest(0, RomRegion, kPlatformSnsTypes[(int)platform], token.token, token.tokenSecret),
                answer.Accept,
                answer.Refuse
            );
        // Needed even when the server gave no answer: Answer then still says Failed, which
        // replaces the Succeeded left by the sign-in.
        onResult(answer.Result);
        if (answer.Result == Result.Succeeded)
            yield return Root.Notice(Texts.Tit.SignedInAt, NameOf(World, platform));
        else if (answer.Refusal is { } refusal)
            yield return Error(
                refusal.ResultStatus == kRegistryErrorStillRegist ? Texts.Tit.BelongsToAnother : Texts.Tit.TakeoverFailed,
                Code("TK1", refusal.ResultStatus, refusal.CmdId)
            );
    }

    private IEnumerator Untie(SocialPlatform platform, Action<Result> onResult)
    {
        if (platform != SocialPlatform.HLID)
        {
            // No report is made, so Finish keeps its initial Failed. The code has the same TK3
            // road as a refusal by the server.
            yield return Error(Texts.Tit.TakeoverFailed, "TK399900");
            yield break;
        }
        var answer = new Answer();
        yield return Server.UnregisterHlId(new UnregisterHlIdRequest(0, RomRegion), answer.Accept, answer.Refuse);
        onResult(answer.Result);
        if (answer.Result == Result.Succeeded)
            yield return Root.Notice(Texts.Tit.NoLongerSignedInAt, NameOf(World, platform));
        else if (answer.Refusal is { } refusal)
            yield return Error(Texts.Tit.StillSignedInThere, Code("TK3", refusal.ResultStatus, refusal.CmdId));
    }

    /// <summary>
    /// Nothing saved on this device changes before Adopt. Once the preview has succeeded, each exit
    /// before the account is taken has to cancel it on the server.
    /// </summary>
    private IEnumerator Fetch(SocialPlatform platform, Action<Result> onResult)
    {
        if (!IsAvailable(platform))
        {
            yield return Root.Notice(Texts.Tit.NothingChanged);
            yield break;
        }
        SNSAccessToken? token = null;
        yield return signIn.GetAccessToken(
            platform,
            (result, given) =>
            {
                token = given;
                onResult(result);
            }
        );
        if (token == null)
        {
            yield return Root.Notice(Texts.Tit.NothingChanged);
            yield break;
        }

        // The sign-in has just reported Succeeded. This takes it back, so the exits below count as
        // failures unless they report something else.
        onResult(Result.Failed);
        Preview owner = null!;
        // The callback must have run by the end of the request, for a failure too, because the
        // status is read from what it gives. The cast goes by number, so both SnsType enums have
        // to agree in their values.
        yield return Server.PreviewTakeOverUserStatus(
            new((Login.Api.SnsType)kPlatformSnsTypes[(int)platform], token.token, token.tokenSecret),
            given => owner = given
        );
        if (owner.ResultStatus != 0)
        {
            var code = CodeOf(owner);
            // Carries the error code only, neither the token nor the player's name.
            CrashReportHelper.Report($"引き継ぎに失敗 {code}");
            yield return Error(Texts.Tit.NoAccountHere, code);
            yield break;
        }
        // A remaining time of 1 or more stops the move before the player is asked anything. There
        // is no error status here, so the message gets an empty code.
        if (owner.RemainingTime >= 1)
        {
            Server.CancelPreviewTakeOverUserStatus();
            yield return Error(Texts.Tit.MovedRecently, "");
            yield break;
        }

        // A new device has no account that could be replaced.
        var replaces = Saved.userData.isCreateUser;
        // RegionID and PlayerID are joined without a separator and shown as one number for the
        // player to compare.
        var words = Word(Texts.Tit.ConfirmTakeover, $"{owner.RegionID}{owner.PlayerID}", owner.PlayerName);
        var question = Root.Confirm(replaces ? $"{words}\n\n{Word(Texts.Tit.ReplacesThisAccount)}" : words);
        yield return question;
        var isWilling = question.IsYes;
        // Where an account on this device would be lost, a second yes is required. A no to the
        // first question skips it.
        if (isWilling && replaces)
        {
            var sure = Root.ConfirmLoss(Word(Texts.Tit.ReplaceForGood));
            yield return sure;
            isWilling = sure.IsYes;
        }
        if (!isWilling)
        {
            Server.CancelPreviewTakeOverUserStatus();
            // Replaces the Failed set above, so the caller can tell the player's no from an error.
            onResult(Result.Canceled);
            yield return Root.Notice(Texts.Tit.NothingChanged);
            yield break;
        }

        TakenOver taken = null!;
        // The call names no account. It takes the one previewed above, so it must follow that
        // preview with no cancel in between.
        yield return Server.GetTakeOverUserStatus(given => taken = given);
        if (taken.ResultStatus != 0)
        {
            yield return Error(Texts.Tit.TakeoverFailed, CodeOf(taken));
            yield break;
        }
        // Success is reported only after the new login is saved and the old player's data is
        // cleared.
        yield return Adopt(owner, taken);
        // Before the notice, which the player may leave by quitting.
        AccountCooperationDialog.Remember(platform, isRecapture: true);
        onResult(Result.Succeeded);
        yield return Root.Notice(Texts.Tit.WelcomeBack, NameOf(World, platform));
    }

    /// <summary>From now on this device plays the other account.</summary>
    private static IEnumerator Adopt(Preview owner, TakenOver taken)
    {
        var account = Saved.userData;
        // The login comes from the answer to the taking, but the user code further down comes from
        // the preview.
        account.UpdateGuidAndKey(taken.LoginGuid.ToString(), taken.LoginKey.ToString());
        account.UpdateUid(taken.UserId);
        account.UpdateRegion(taken.RegionId);
        account.UpdateLoginLanguage(taken.LanguageId);
        account.UpdateUserCode(owner.PlayerID, "");
        // Waited for before the clearing below, so the new login is on file before the old
        // player's data goes.
        yield return AccountFile.Save(Root);
        Saved.ForgetPlayer();
        Player.DeleteLocalSave();
        UserDataRoot.Instance.ForgetPlayer();
    }

    /// <summary>
    /// The first matching arm wins. If CmdId is the mark for a missing inner answer, it says
    /// nothing about a command, so the status moves to the second place: status 504 gives
    /// TK290001-0504. The next two arms swap a login status for the game's own error code.
    /// </summary>
    private static string CodeOf(Preview owner) =>
        owner switch
        {
            { CmdId: Preview.kCmdIdInnerAPINoneResponse } => Code("TK2", kRecaptureErrorCodeNoneResponse, owner.ResultStatus),
            { ResultStatus: Preview.kResultStatusLoginErrorCodeGatewayTimeout } => Code("TK2", ErrorCodes.GatewayTimeout, owner.CmdId),
            { ResultStatus: Preview.kResultStatusLoginErrorCodePreconditionFailed } => Code(
                "TK2",
                ErrorCodes.PreconditionFailed,
                owner.CmdId
            ),
            _ => Code("TK2", owner.ResultStatus, owner.CmdId),
        };

    private static string CodeOf(TakenOver taken) =>
        taken switch
        {
            { CmdId: TakenOver.kCmdIdInnerAPINoneResponse } => Code("TK2", kRecaptureErrorCodeNoneResponse, taken.ResultStatus),
            { ResultStatus: TakenOver.kResultStatusLoginErrorCodeServiceUnavailable } => Code(
                "TK2",
                ErrorCodes.ServiceUnavailable,
                taken.CmdId
            ),
            _ => Code("TK2", taken.ResultStatus, taken.CmdId),
        };

    /// <summary>
    /// TK1 stands for registering, TK2 for fetching and TK3 for untying. Zeros fill up short
    /// numbers and long ones are not cut: "TK3", 12 and 345 give TK300012-0345.
    /// </summary>
    private static string Code(string road, int status, short command) => $"{road}{status:00000}-{command:0000}";

    private string Word(TextId text, params object[] values) => Words.Of(World, text, values);

    private IEnumerator Error(TextId text, string code) => Root.Ask<CommonErrorDialog>(dialog => dialog.SetupNotice(Word(text, code)));

    /// <summary>How a request ended. Without an answer the player has been told already.</summary>
    private sealed class Answer
    {
        /// <summary>
        /// Stays Failed unless Accept is called, so a request that calls neither method counts as
        /// failed.
        /// </summary>
        public Result Result { get; private set; } = Result.Failed;
        public Response? Refusal { get; private set; }

        public void Accept(Response answer) => Result = Result.Succeeded;

        public bool Refuse(Response answer)
        {
            // Result is left at Failed. The kept answer supplies the status and command for the
            // error code.
            Refusal = answer;
            return false;
        }
    }
}
