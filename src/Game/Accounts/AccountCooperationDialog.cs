/*
 * Lets the player pick one of the sign-in services, either to tie the present account to it or to
 * fetch an account from it. The static coroutines RegistryOpen and RecaptureOpen are the ways in:
 * both open the dialog through Choose, receive the pressed service or null, and hand it to the
 * takeover manager. Setting has to run before BeforeLoad, which reads isCreateUser to choose the
 * words. Saved flags carry the outcome further: Remember sets them, the check marks show them, and
 * RecaptureReStart finishes a fetch at a later start.
 */
using Vortan.Api;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Platform = Vortan.Game.Accounts.TakeoverManager.SocialPlatform;
using Result = Vortan.Game.Accounts.TakeoverManager.Result;
using SNS = Vortan.Data.Save.LocalSaveData.SNSCach.TYPE;

namespace Vortan.Game.Accounts;

/// <summary>Where to tie the account to, or from where to fetch one.</summary>
public sealed class AccountCooperationDialog : DialogBase
{
    /// <summary>
    /// RecaptureOpen reports None when no service was chosen, so no sign-in was tried; CANCEL means
    /// that a service was chosen and its sign-in then broken off.
    /// </summary>
    public enum STATUS
    {
        None,
        SUCCESS,
        CANCEL,
        FAILED,
    }

    /// <summary>One service: its words when it is tied to the account, when it is not, and when an account is fetched.</summary>
    private sealed record Service(Platform Platform, SNS Flag, string Icon, TextId Linked, TextId Free, TextId Recapture);

    /// <summary>
    /// The order here is the order on screen, and ServiceTitles and LinkedSigns are indexed by it.
    /// Remember looks services up with First, which throws for a platform that has no entry.
    /// </summary>
    private static readonly Service[] services =
    [
        new(Platform.HLID, SNS.HLID, "guild", Texts.Tit.HarbourOfficeTied, Texts.Tit.HarbourOffice, Texts.Tit.FromHarbourOffice),
        new(Platform.GoogleSignIn, SNS.GoogleSignIn, "LGT", Texts.Tit.LighthouseTied, Texts.Tit.Lighthouse, Texts.Tit.FromLighthouse),
        new(Platform.Facebook, SNS.Facebook, "book", Texts.Tit.LibraryTied, Texts.Tit.Library, Texts.Tit.FromLibrary),
        new(Platform.Twitter, SNS.Twitter, "bag", Texts.Tit.PostOfficeTied, Texts.Tit.PostOffice, Texts.Tit.FromPostOffice),
    ];

    private const float Width = 940,
        Inner = 800,
        Line = 124,
        Gap = 16,
        HintHeight = 152;

    public required TabButtonGroup TabButtonGroup { get; init; }
    public required Text MessageText { get; init; }
    public required Text PlaceHint { get; init; }
    public required SceneObject ServiceList { get; init; }
    /// <summary>
    /// Built from the services table, one for each entry in the same order, as is LinkedSigns;
    /// BeforeLoad fills both by index.
    /// </summary>
    public required Text[] ServiceTitles { get; init; }
    public required Image[] LinkedSigns { get; init; }

    /// <summary>
    /// Stays null until a line is pressed; the close button doesn't set it, and the callers take
    /// null as no choice.
    /// </summary>
    private Platform? selected;
    private bool isCreateUser;

    [Screen("AccountCooperationDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The click handlers below capture this variable, not its value, so they may be made while
        // it is still null. It must be assigned before a line can be pressed, which happens in the
        // return statement.
        AccountCooperationDialog dialog = null!;
        var tabs = ui.TabGroup(Inner, 92, Texts.Tit.Places, Texts.Tit.HowItWorks);
        // The hint and four lines have four gaps between them: 152 + 4 * (124 + 16) = 712.
        var listHeight = HintHeight + services.Length * (Line + Gap);
        var hint = ui.Paragraph("", Inner - 40);
        // The hint is still empty here and gets its words in BeforeLoad, so its height is fixed in
        // advance; the list and the box are measured with it.
        hint.Owner.Rect.Height = HintHeight;
        hint.VerticalAlign = 0;
        var message = ui.Paragraph("", Inner - 40);
        // As high as the list, because it takes the list's place on the second tab.
        message.Owner.Rect.Height = listHeight;
        message.VerticalAlign = 0;
        var lines = services
            .Select(service =>
            {
                var words = ui.Label("", Style.Cell, Tint.Text, Inner - 230);
                words.Overflow = Overflow.Fit;
                var linked = ui.Icon("check", 44, Tint.LimeText);
                var line = ui.Pressable(
                    ui.Surface(
                        Surfaces.ListCell(Surfaces.Cell.Normal),
                        Inner,
                        Line,
                        UiKit.At(ui.Icon(service.Icon, 60, 0x5B4394, 0x86B80C), 0, .5f, 72),
                        UiKit.At(words, 0, .5f, 130 + (Inner - 230) / 2),
                        UiKit.At(linked, 1, .5f, -56)
                    )
                );
                line.onClick += () => dialog.selected = service.Platform;
                return (Button: line, Words: (Text)words, Linked: linked);
            })
            .ToArray();
        var list = ui.Column(Gap, [hint, .. lines.Select(static line => (Element)line.Button)]);
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 400, 112);

        // The height adds up the parts from top to bottom, and the offsets must agree with it: 132
        // + 36 = 168 for the tabs, then + 92 + 32 = 292 for the list. With a list of 712 the box
        // is 1216 high. A change to one summand has to move what lies below it.
        var (box, title) = ui.DialogBox(
            Width,
            132 + 36 + 92 + 32 + listHeight + 44 + 112 + 56,
            UiKit.TopLeft(tabs, 70, 168),
            UiKit.TopLeft(list, 70, 292),
            UiKit.TopLeft(message, 90, 300),
            UiKit.At(close, .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            dialog = new AccountCooperationDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [close, .. lines.Select(static line => line.Button)],
                TabButtonGroup = tabs,
                MessageText = message,
                PlaceHint = hint,
                ServiceList = list,
                ServiceTitles = [.. lines.Select(static line => line.Words)],
                LinkedSigns = [.. lines.Select(static line => line.Linked)],
            }
        );
    }

    /// <param name="createUser">The dialog is to fetch an account, not to tie the one that is here.</param>
    public void Setting(bool createUser)
    {
        isCreateUser = createUser;
        TabButtonGroup.SetOnTabChangeEvent(SetupMode);
        // Shows the list at once, without waiting for a first tab change.
        SetupMode(0);
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // This is the inherited overload that takes a title and a text, not the one above with the
        // flag.
        Setting(Words.Of(World, isCreateUser ? Texts.Tit.MoveHere : Texts.Tit.MoveToAnotherDevice), "");
        MessageText.Content = Words.Of(World, isCreateUser ? Texts.Tit.SignInOnOtherDevice : Texts.Tit.SignInExplained);
        PlaceHint.Content = Words.Of(World, isCreateUser ? Texts.Tit.WhichPlace : Texts.Tit.WhatPlacesAre);
        for (var i = 0; i < services.Length; i++)
        {
            // While an account is being fetched, the ties saved on this device don't count: no
            // line gets a check mark and each one uses its Recapture words.
            var isLinked = !isCreateUser && Saved.snsCach.IsFlg(services[i].Flag);
            ServiceTitles[i].Content = Words.Of(
                World,
                isCreateUser ? services[i].Recapture
                    : isLinked ? services[i].Linked
                    : services[i].Free
            );
            LinkedSigns[i].Owner.Active = isLinked;
        }
        base.BeforeLoad(loadEvent);
    }

    /// <summary>
    /// Tab 0 shows the services and tab 1 the explanation. They overlap in the box, so at most one
    /// of them is active.
    /// </summary>
    private void SetupMode(int index) => (ServiceList.Active, MessageText.Owner.Active) = (index == 0, index == 1);

    /// <summary>Links the player's account to a service.</summary>
    public static IEnumerator RegistryOpen()
    {
        Platform? platform = null;
        yield return Choose(createUser: false, chosen => platform = chosen);
        if (platform is not { } service)
            yield break;
        // Starts as a failure, so that a takeover which ends without reporting a result isn't
        // remembered as a tie.
        var result = Result.Failed;
        yield return GeneralRoot.Instance.takeover.Registry(service, given => result = given);
        if (result != Result.Succeeded)
            yield break;
        // Reached only after a success; a cancelled or failed sign-in leaves the flags as they
        // were and sends no mission request.
        Remember(service, isRecapture: false);
        yield return MissionManager.Instance.RequestSNS();
    }

    /// <summary>Fetches the player's account from another device. After a success the game must restart.</summary>
    public static IEnumerator RecaptureOpen(Action<STATUS> finish)
    {
        Platform? platform = null;
        yield return Choose(createUser: true, chosen => platform = chosen);
        if (platform is not { } service)
        {
            // The caller gets an answer on this path too, so it needn't tell a closed dialog from
            // one that is still open.
            finish(STATUS.None);
            yield break;
        }
        var result = Result.Failed;
        yield return GeneralRoot.Instance.takeover.Recapture(service, given => result = given);
        // Results other than success and cancelling, including the initial one when nothing was
        // reported, become FAILED.
        finish(
            result switch
            {
                Result.Succeeded => STATUS.SUCCESS,
                Result.Canceled => STATUS.CANCEL,
                _ => STATUS.FAILED,
            }
        );
    }

    /// <param name="isRecapture">The account was fetched from there, not only tied to it.</param>
    internal static void Remember(Platform service, bool isRecapture) =>
        Saved.snsCach.AddFlg(services.First(tied => tied.Platform == service).Flag, isRecapture);

    /// <summary>The first start after an account was fetched brings what only the servers remember of it.</summary>
    public static IEnumerator RecaptureReStart()
    {
        // The flag is cleared only at the very end, so a start that is broken off at either wait
        // repeats both steps next time. What is added here must bear being repeated.
        if (!Saved.snsCach.IsFlg(SNS.Recapture))
            yield break;
        // The account may come from a device in another language.
        yield return Server.SetOptions(
            new SetOptionsRequest(0, new UserSetting(LanguageSelect.GetLanguageId(Saved.common.other.viewLanguage_)))
        );
        yield return ReviewDialog.Recapture();
        // Only now: if the player goes back to the title meanwhile, the next start does it.
        Saved.snsCach.RemoveFlg(SNS.Recapture);
    }

    /// <summary>
    /// Passes the mode in before the choice and reads the selection afterwards; onChosen runs with
    /// null if no line was pressed.
    /// </summary>
    private static IEnumerator Choose(bool createUser, Action<Platform?> onChosen) =>
        SceneRoot.Instance.Ask<AccountCooperationDialog>(dialog => dialog.Setting(createUser), dialog => onChosen(dialog.selected));
}
