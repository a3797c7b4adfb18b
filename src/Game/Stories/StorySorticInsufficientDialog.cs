/*
 * Shows which entry conditions a stage sets and, if allowed, offers a button for changing the
 * party. View creates the widgets and wires that button, Setting stores what to display and clears
 * the last answer, and Show turns the stored values into text. Setting has to come before Show,
 * which reads nothing but those fields. IsYes holds the answer once the dialog has closed.
 */
namespace Vortan.Game.Stories;

/// <summary>Who may enter a stage, and which conditions the party doesn't meet.</summary>
public sealed class StorySorticInsufficientDialog(BoxFrame frame) : BoxDialog(frame)
{
    private StoryFunction.SortieData? conditions;
    private bool isJudged,
        enablePartyChange;

    public required Text messageText { get; init; }
    public required Text sortieText { get; init; }
    public required ButtonExpansion yesButton { get; init; }

    /// <summary>The player wants to change the party.</summary>
    public bool IsYes { get; private set; }

    [Screen("StorySorticInsufficientDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The click handler captures this variable while it is still null; the factory given to
        // ui.Box fills it.
        StorySorticInsufficientDialog dialog = null!;
        var (message, lines) = (ui.Paragraph("", BoxDialogs.Inner, align: Align.Center), ui.Paragraph("", BoxDialogs.Inner));
        var (no, yes) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Str.ToTheParty, width: 400, height: 112, icon: "party"));
        yes.onClick += () =>
        {
            // Set before closing, so that code waiting for the close already finds the answer.
            dialog.IsYes = true;
            dialog.Close();
        };
        return ui.Box(
            Texts.Str.WhoMayCome,
            frame =>
                dialog = new StorySorticInsufficientDialog(frame)
                {
                    buttons = [no],
                    messageText = message,
                    sortieText = lines,
                    yesButton = yes,
                },
            message,
            lines,
            ui.Answers(no, yes)
        );
    }

    /// <param name="isJudged">A party stands behind the conditions; otherwise they are only listed.</param>
    public void Setting(StoryFunction.SortieData conditions, bool isJudged, bool enablePartyChange) =>
        (this.conditions, this.isJudged, this.enablePartyChange, IsYes) = (conditions, isJudged, enablePartyChange, false);

    protected override void Show()
    {
        messageText.Owner.Active = isJudged;
        messageText.Content = Words.Of(World, Texts.Str.PartyDoesNotFit);
        if (enablePartyChange)
            messageText.Content += $"\n{Words.Of(World, Texts.Str.ChangeYourParty)}";
        yesButton.Owner.Active = enablePartyChange;
        // Each entry becomes a bold title with its words below, so two entries with one line of
        // words each give four lines.
        sortieText.Content =
            conditions == null
                ? ""
                : string.Join('\n', StoryWords.LinesOf(conditions).Select(static line => $"<b>{line.Title}</b>\n{line.Words}"));
    }
}
