/*
 * Shows one personal message as a web page with its date, and lets the player confirm it, opt out
 * of seeing it again or follow a link. The caller hands the response to Setting, and BeforeLoad
 * then fills the widgets from it, so Setting has to come first. The flags and the type of the
 * response decide which optional rows appear, and the rows decide the height of the box.
 */
using Vortan.Api;
using Vortan.Engine.Animation;

namespace Vortan.Game.Home;

/// <summary>A message of the server to this player. Some must be confirmed before the dialog closes.</summary>
public sealed class NoticeMessageDialog : DialogBase
{
    public const byte Tournament = 1;

    private GetPersonalMessageResponse response = new();

    public required Text dateText { get; init; }
    public required WebView page { get; init; }
    public required CheckBoxExpansion checkImage { get; init; }
    public required CheckBoxExpansion optionCheckImage { get; init; }
    public required ButtonExpansion optionButton { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    /// <summary>The player does not want to see it again.</summary>
    public bool isCheckOption => optionCheckImage.Checked;

    [Screen("NoticeMessageDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Date and page hang from the top edge, the rows and the button from the bottom edge. The
        // 260 between Short and Tall therefore opens up as room for the rows.
        const float Width = 960,
            Short = 920,
            Tall = 1180;
        var (date, page) = (ui.Label("", Style.Caption, Tint.Soft, Width - 120), ui.WebView(Width - 72, 520));
        var (check, option) = (ui.Check(Texts.Hom.HaveReadThis, color: Tint.Text), ui.Check(Texts.Com.DoNotShowAgain, color: Tint.Text));
        var (link, decide) = (
            ui.Button(Texts.Com.Details, ButtonLook.Night, 360, 88),
            ui.Button(Texts.Com.Ok, ButtonLook.Primary, 420, 112)
        );
        var ticks = ui.Column(22, link, check, option);
        ticks.Get<LayoutGroup>()!.Align = new(0, .5f);
        var (box, title) = ui.DialogBox(
            Width,
            Short,
            UiKit.At(date, .5f, 1, 0, -176),
            UiKit.At(page, .5f, 1, 0, -470),
            UiKit.At(ticks, .5f, 0, 0, 310),
            UiKit.At(decide, .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new NoticeMessageDialog
            {
                animationContller = ui.DialogStates(box, ("short", Move.Height(Short)), ("tall", Move.Height(Tall))),
                dialogTitle = title,
                buttons = [decide],
                dateText = date,
                page = page,
                checkImage = check,
                optionCheckImage = option,
                optionButton = link,
                decideButton = decide,
            }
        );
    }

    public void Setting(GetPersonalMessageResponse response) => this.response = response;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The box passes its new state straight to the button, so removing the tick disables the
        // button again.
        checkImage.CheckBoxChanged += decideButton.Enable;
        // The address is read at the touch, so the link follows the response that was set last.
        optionButton.onClick += () => Links.Visit(Root, Links.Whole(response.AdditionalMessageText.ToString()));
    }

    public override void BeforeLoad(Action loadEvent)
    {
        Setting(Words.Of(World, Texts.Hom.LetterForYou), "");
        dateText.Content = TimeFunction.GetString(response.ReceiveDate);
        page.LoadHTML(SceneRoot.GetCustomeMessage(response.MessageText.ToString()));
        // Both boxes start without a tick, so none from earlier counts for this message.
        foreach (var box in new[] { checkImage, optionCheckImage })
            box.SetupCheckBox(false);
        checkImage.Owner.Active = response.MustCheckFlag == 1;
        optionCheckImage.Owner.Active = response.DoNotShowAgainFlag == 1;
        optionButton.Owner.Active = response.MessageType == Tournament;
        // Without a box to tick, the button works at once. This reads the row's active state, so
        // the row must be switched before.
        decideButton.Enable(!checkImage.Owner.Active);
        animationContller?.Play(checkImage.Owner.Active || optionCheckImage.Owner.Active || optionButton.Owner.Active ? "tall" : "short");
        base.BeforeLoad(loadEvent);
    }

    /// <summary>The back key closes only a message that the player has confirmed.</summary>
    protected override bool CanClose => checkImage.Checked;
}
