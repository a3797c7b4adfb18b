/*
 * Builds the two dialogs about the terms of use and the privacy policy. Each View makes the texts
 * and buttons and hands them to its dialog, whose OnCreate connects the clicks that open a page.
 * Terms shows both: it reads isRefused when the first one closes, and calls Setting on the second
 * to say which document has changed. Storing the agreed versions is left to Terms.
 */
using Type = Vortan.Data.Save.LocalSaveData.VersionCash.Type;

namespace Vortan.Game.StartUp;

/// <summary>Asks a player to agree to both documents. Each can be read from here.</summary>
public sealed class TermsOfServiceDialog : DialogBase
{
    public required ButtonExpansion termsButton { get; init; }
    public required ButtonExpansion privacyButton { get; init; }
    public required ButtonExpansion refuseButton { get; init; }

    /// <summary>
    /// Turns true only by a click on the refuse button. Terms.Ask takes false at closing as
    /// agreement and then stores the versions.
    /// </summary>
    public bool isRefused { get; private set; }

    [Screen("TermsOfServiceDialog")]
    private static SceneObject View(UiKit ui)
    {
        var text = ui.Paragraph(Texts.Tit.Agreement, 800, align: Align.Center);
        var (terms, privacy) = (
            ui.Button(Texts.Tit.HouseRules, ButtonLook.Night, 800, 96, "book"),
            ui.Button(Texts.Tit.Privacy, ButtonLook.Night, 800, 96, "shield")
        );
        var (refuse, agree) = (
            ui.Button(Texts.Tit.NotNow, ButtonLook.Night, 400, 112),
            ui.Button(Texts.Tit.Agree, width: 400, height: 112)
        );
        refuse.seType = ButtonExpansion.SeType.Cancel;
        agree.SetStarting();
        var (box, title) = ui.DialogBox(
            940,
            980,
            UiKit.At(text, .5f, 1, 0, -310),
            UiKit.At(ui.Column(24, terms, privacy), .5f, 1, 0, -620),
            UiKit.At(ui.Row(36, refuse, agree), .5f, 0, 0, 112)
        );
        title.Content = ui.Of(Texts.Tit.AgreementTitle);
        // Only the two answers go into buttons; the ones that open a page are passed separately
        // and get their clicks in OnCreate.
        return ui.Dialog(
            box,
            new TermsOfServiceDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [refuse, agree],
                termsButton = terms,
                privacyButton = privacy,
                refuseButton = refuse,
            }
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Reading opens the page and leaves isRefused as it is, so it doesn't count as an answer.
        termsButton.onClick += () => Terms.Read(Root, Type.Term);
        privacyButton.onClick += () => Terms.Read(Root, Type.Private);
        refuseButton.onClick += () => isRefused = true;
    }
}

/// <summary>Tells of a document that has changed since the player agreed to it.</summary>
public sealed class TermsOfServiceUpdateDialog : DialogBase
{
    /// <summary>
    /// Read only at the click, so the handler from OnCreate opens whatever document Setting chose
    /// last.
    /// </summary>
    private Type mVerType;

    public required Text Detail { get; init; }
    public required Text ButtonText { get; init; }
    public required ButtonExpansion Button { get; init; }

    [Screen("TermsOfServiceUpdateDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Label and read button start empty, because the document is known only when Setting is
        // called.
        var detail = ui.Label("", Style.Body, Tint.Text, 800, Align.Center, 160);
        detail.Overflow = Overflow.Wrap;
        var (read, ok) = (
            ui.Button("", out var readText, ButtonLook.Night, 800, 96, "book"),
            ui.Button(Texts.Com.Ok, width: 400, height: 112)
        );
        var (box, title) = ui.DialogBox(
            940,
            700,
            UiKit.At(detail, .5f, 1, 0, -240),
            UiKit.At(read, .5f, 1, 0, -400),
            UiKit.At(ok, .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new TermsOfServiceUpdateDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [ok],
                Detail = detail,
                ButtonText = readText,
                Button = read,
            }
        );
    }

    /// <summary>
    /// Without this call the texts stay empty; Terms.Renew makes it while it opens the dialog.
    /// </summary>
    public void Setting(Type type)
    {
        mVerType = type;
        Setting(Terms.TitleOf(World, type), "");
        // The texts come in pairs, detail first and button second: 1101 and 1102 for the terms,
        // 1601 and 1602 for the privacy policy.
        var first = type == Type.Term ? 1101 : 1601;
        (Detail.Content, ButtonText.Content) = (Words.Of(World, Kind.TIT, first), Words.Of(World, Kind.TIT, first + 1));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Button.onClick += () => Terms.Read(Root, mVerType);
    }
}
