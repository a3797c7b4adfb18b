/*
 * Warns the player before a fight and keeps the answer for the caller. View builds the widgets
 * once and hands them to the dialog; Setting stores the two strengths and clears the last answer;
 * Show turns the strengths into figures and a question. So Setting has to run before Show, and
 * IsOk is read after the dialog has closed.
 */
namespace Vortan.Game.Stories;

/// <summary>Asks before a fight in which the other side is stronger, or in which some equipment has no effect.</summary>
public sealed class StoryInsufficiencyDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int NoPower = -1;

    private int partyTotalPower = NoPower,
        recommendTotalPower = NoPower;

    public required SceneObject strengths { get; init; }
    public required Text partyTotalPowerText { get; init; }
    public required Text recommendTotalPowerText { get; init; }
    public required ButtonExpansion okButton { get; init; }

    /// <summary>
    /// True only once the go-anyway button was pressed; Setting puts it back to false, so an
    /// earlier yes doesn't carry over.
    /// </summary>
    public bool IsOk { get; private set; }

    [Screen("StoryInsufficiencyDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned only when the box calls the factory below; the click handler captures the
        // variable, not its null.
        StoryInsufficiencyDialog dialog = null!;
        var (own, other) = (
            ui.Label("", Style.Number, Tint.Text, 400, Align.Right),
            ui.Label("", Style.Number, Tint.Text, 400, Align.Right)
        );
        foreach (var number in new[] { own, other })
            number.Overflow = Overflow.Fit;
        var strengths = ui.Node(
            "strengths",
            BoxDialogs.Inner,
            160,
            UiKit.TopLeft(ui.Label(Texts.Cha.PartyPower, Style.Cell, Tint.Text, 420), 0, 16),
            UiKit.TopLeft(own, 440, 4),
            UiKit.TopLeft(ui.Label(Texts.Str.StrengthThere, Style.Cell, Tint.Text, 420), 0, 96),
            UiKit.TopLeft(other, 440, 84)
        );
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var (no, yes) = (ui.CancelButton(), ui.Button(Texts.Str.GoAnyway, width: 400, height: 112));
        // The answer is set before closing, so it already stands when the dialog is gone.
        yes.onClick += () =>
        {
            dialog.IsOk = true;
            dialog.Close();
        };
        return ui.Box(
            Texts.Str.AreYouSure,
            frame =>
                dialog = new StoryInsufficiencyDialog(frame)
                {
                    buttons = [no],
                    dialogText = words,
                    strengths = strengths,
                    partyTotalPowerText = own,
                    recommendTotalPowerText = other,
                    okButton = yes,
                },
            strengths,
            words,
            ui.Answers(no, yes)
        );
    }

    /// <summary>Without a strength the question is about equipment.</summary>
    public void Setting(int partyTotalPower = NoPower, int recommendTotalPower = NoPower) =>
        (this.partyTotalPower, this.recommendTotalPower, IsOk) = (partyTotalPower, recommendTotalPower, false);

    protected override void Show()
    {
        // Zero counts as no strength too, like the default of -1, and hides both figures.
        strengths.Active = partyTotalPower >= 1;
        partyTotalPowerText.Content = Numbers.Grouped(partyTotalPower);
        recommendTotalPowerText.Content = Numbers.Grouped(recommendTotalPower);
        // Strengths of 4000 against 10000 give "much stronger", as 4000 is below 5000; exactly
        // 5000 gives only "stronger".
        dialogText!.Content = Words.Of(
            World,
            partyTotalPower < 1 ? Texts.Str.EquipmentHasNoEffect
                : partyTotalPower < recommendTotalPower * .5f ? Texts.Str.OpponentsAreMuchStronger
                : Texts.Str.OpponentsAreStronger
        );
        Fit();
    }
}
