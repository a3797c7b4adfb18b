/*
 * Asks the player for the reasons to report an opponent, and sends them. Report on SceneRoot leads
 * the way: it opens the dialog, takes the answer through GetReportResult when it closes, and sends
 * the request itself. Inside the dialog, Tick changes the set of reasons, and Fill draws the rows
 * from it. The dialog never talks to the server, so it can be closed without any effect.
 */
using Vortan.Api;

namespace Vortan.Game.Versus;

/// <summary>Reports an opponent. A reason is required.</summary>
public sealed class OnlineBattleReportDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// The ids of the chosen reasons. Rows take their look from here, and GetReportResult puts the
    /// ids in the order shown.
    /// </summary>
    private readonly HashSet<int> ticked = [];
    private string name = "";
    /// <summary>
    /// Set only by the report button; closing in any other way leaves it false.
    /// </summary>
    private bool isYes;

    public required Text titleText { get; init; }
    public required ThingList<alert_reason.Data> reportRegions { get; init; }
    public required ButtonExpansion okButton { get; init; }

    [Screen("OnlineBattleReportDialog")]
    private static SceneObject View(UiKit ui)
    {
        OnlineBattleReportDialog dialog = null!;
        var question = ui.Paragraph("", BoxDialogs.Inner);
        var reasons = ui.Rows<alert_reason.Data>(
            (reason, row) => dialog.Fill(reason, row),
            reason => dialog.Tick(reason),
            height: 116,
            width: BoxDialogs.Inner - 56
        );
        var (no, yes) = (ui.CancelButton(Texts.Com.Cancel), ui.Button(Texts.Onl.Report, ButtonLook.Danger, 400, 112));
        yes.onClick += () => dialog.isYes = true;
        return ui.Box(
            Texts.Onl.Report,
            frame =>
                dialog = new OnlineBattleReportDialog(frame)
                {
                    titleText = question,
                    reportRegions = reasons,
                    okButton = yes,
                    buttons = [no, yes],
                },
            question,
            reasons,
            ui.Answers(no, yes)
        );
    }

    /// <summary>
    /// Must be called before Show, which puts the name into the question.
    /// </summary>
    public void SetTitleText(string name) => this.name = name;

    /// <param name="regionIds">In the order of the rows.</param>
    public void GetReportResult(out bool isYes, out List<int> regionIds) =>
        (isYes, regionIds) = (
            this.isYes,
            [.. reportRegions.Model.Shown.Select(static reason => (int)reason.alert_reason_id).Where(ticked.Contains)]
        );

    /// <summary>
    /// Runs before Show, so a dialog opened again starts without the last answer and ticks.
    /// </summary>
    protected override IEnumerator Load()
    {
        isYes = false;
        ticked.Clear();
        yield break;
    }

    protected override void Show()
    {
        titleText.Content = Words.Of(World, Texts.Onl.ReportHint, name);
        // The highest sort_param stands on top.
        reportRegions.Show(Master.alert_reason.data.OrderByDescending(static reason => reason.sort_param), "");
        // Nothing is ticked yet after Load, so the button starts disabled.
        okButton.Enable(ticked.Count > 0);
    }

    private void Fill(alert_reason.Data reason, RowCell row)
    {
        // A press ticks the row: no arrow.
        row.onPress = false;
        row.Show(
            Words.Of(World, Kind.ALERT_NAME, reason.alert_reason_name_id),
            "",
            ticked.Contains(reason.alert_reason_id) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
        );
    }

    private void Tick(alert_reason.Data reason)
    {
        // Remove tells whether the reason was ticked: if so it is now gone, if not it is added.
        // One press ticks and the next unticks.
        if (!ticked.Remove(reason.alert_reason_id))
            ticked.Add(reason.alert_reason_id);
        // The rows have to be filled again to show the change, since Fill reads the set.
        reportRegions.Refresh();
        okButton.Enable(ticked.Count > 0);
    }
}

public static class ReportExtensions
{
    /// <summary>A refusal of which the player needn't know.</summary>
    private const int NotTold = 18401;

    extension(SceneRoot root)
    {
        /// <summary>Asks for the reason, and sends the report.</summary>
        /// <param name="battle">The number of the battle in which they met; -1 for the last one side by side.</param>
        /// <param name="onReported">Not called when the player thinks better of it.</param>
        public IEnumerator Report(string name, long battle, Action onReported)
        {
            var (isYes, reasons) = (false, new List<int>());
            yield return root.Ask<OnlineBattleReportDialog>(
                dialog => dialog.SetTitleText(name),
                dialog => dialog.GetReportResult(out isYes, out reasons)
            );
            // Cancelling or giving no reason ends here, before anything is sent.
            if (!isYes || reasons.Count == 0)
                yield break;
            // refusal stays 0 unless the server answers with a refusal. A request that fails
            // without one leaves both at their start values.
            var (isTaken, refusal) = (false, 0);
            yield return Server.AlertUser(
                new AlertUserRequest(0, battle, reasons, TimeFunction.NowUnixTime),
                _ => isTaken = true,
                answer =>
                {
                    refusal = answer.ResultStatus;
                    return false;
                }
            );
            // The player sees the server's reason, except for NotTold.
            if (refusal is not (0 or NotTold))
                yield return root.Notice(Words.Of(root.World, Kind.ERR, refusal));
            // Taken, or refused with 18401: goes on as reported. Any other refusal has had its
            // notice and stops here; a failure without an answer stops too. In both cases the
            // caller's button stays active.
            if (!isTaken && refusal != NotTold)
                yield break;
            onReported();
            yield return root.Notice(Texts.Onl.Reported);
        }
    }
}
