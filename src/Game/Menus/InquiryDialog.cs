/*
 * Shows the player's number with a button to copy it and another that opens the support page in
 * the player's language. View builds the dialog with empty texts, BeforeLoad fills them from the
 * saved data, and OnCreate connects the two buttons. A player without a number sees a dash and a
 * different hint, and has no copy button.
 */
using Vortan.Data.Device;

namespace Vortan.Game.Menus;

/// <summary>Shows the player's number for support, and leads to the support page.</summary>
public sealed class InquiryDialog : DialogBase
{
    public required Text hintText { get; init; }
    public required Text playerIdText { get; init; }
    public required Text copyText { get; init; }
    public required ButtonExpansion copyButton { get; init; }
    public required ButtonExpansion inquiryButton { get; init; }

    [Screen("InquiryDialog")]
    private static SceneObject View(UiKit ui)
    {
        var hint = ui.Paragraph("", 800, align: Align.Center);
        var id = ui.Label("", new TextStyle(52, 900), Tint.Text, 560);
        var copy = ui.Button(Texts.Com.Copy, out var copyText, ButtonLook.Night, 240, 88);
        var facts = ui.Surface(
            Surfaces.Facts(),
            860,
            190,
            UiKit.At(ui.Label(Texts.Com.YourNumber, Style.Caption, Tint.Soft, 500), 0, 1, 300, -46),
            UiKit.At(id, 0, 0, 330, 68),
            UiKit.At(copy, 1, .5f, -150)
        );
        var (close, inquiry) = (ui.CloseButton(), ui.Button(Texts.Com.WriteToUs));
        var (box, title) = ui.DialogBox(
            940,
            740,
            UiKit.At(hint, .5f, 1, 0, -226),
            UiKit.At(facts, .5f, 1, 0, -400),
            UiKit.At(ui.Row(28, close, inquiry), .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new InquiryDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [close],
                hintText = hint,
                playerIdText = id,
                copyText = copyText,
                copyButton = copy,
                inquiryButton = inquiry,
            }
        );
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Setting(Words.Of(World, Texts.Com.Support), "");
        // An empty id means that there is no number yet; the dash, the hint and the hidden button
        // all follow from it.
        var id = Saved.userData.GetAddedRegionCodePlayerId();
        playerIdText.Content = id == "" ? "-" : id;
        hintText.Content = Words.Of(World, id == "" ? Texts.Com.NoNumberYet : Texts.Com.NumberHint);
        copyButton.Owner.Active = id != "";
        base.BeforeLoad(loadEvent);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        copyButton.onClick += OnCopy;
        inquiryButton.onClick += OnInquiry;
    }

    private void OnCopy()
    {
        // Takes the text as shown. That can't be the dash, because the button is hidden then.
        // Without a platform service the clipboard is left alone.
        if (World.FindService<IPlatform>() is { } platform)
            platform.Clipboard = playerIdText.Content;
        copyText.Content = Words.Of(World, Texts.Com.Copied);
    }

    private void OnInquiry()
    {
        // Japanese has its own page and every other language shares one, so the language is added
        // for those named below. French gives the page of "support_uri_other_android", then the
        // query, then "&lang=fre". The switch binds tighter than the plus signs and so applies to
        // language alone. What stands before "&lang" must already have opened the query.
        var language = Saved.common.other.viewLanguage_;
        var page =
            Links.PageOf($"support_uri_{(language == LanguageKind.Japanese ? "ja" : "other")}_android")
            + HolentFAQEncryptHelper.CreateQuery()
            + language switch
            {
                LanguageKind.English => "&lang=eng",
                LanguageKind.French => "&lang=fre",
                LanguageKind.Korean => "&lang=kor",
                LanguageKind.Chinese => "&lang=zho",
                LanguageKind.Deutschland => "&lang=deu",
                _ => "",
            };
        Links.Visit(Root, page);
    }
}
