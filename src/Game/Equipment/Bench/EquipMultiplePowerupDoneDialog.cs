/*
 * Presents the results of powering up several pieces, in two dialogs. The first gets its data
 * through Setting, lays out the pieces with their old and new ranks in Show, and starts two
 * routines in DoneStart: one for the best piece in the light, and ProductionProc, which plays the
 * rank changes in turn. Its buttons stay hidden until ProductionProc brings them, and it can't be
 * closed before that. Its details button hands the same data to the second dialog, which lists it
 * row by row.
 */
namespace Vortan.Game.Equipment;

/// <summary>
/// Several pieces after a power-up, the best of them in the light. New ranks appear one after the other; a tap shows the rest at once.
/// The dialog can be closed as soon as a piece has its turn while no rank moves.
/// </summary>
public sealed class EquipMultiplePowerupDoneDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Most = 10,
        Columns = 5;
    internal const int BadgeSize = 52;
    private const float plentyAnimationTime = .35f;

    private IReadOnlyList<PowerupDoneEquipData> doneData = [];
    private Routine[] production = [];

    public required PieceLight light { get; init; }
    public required FrameIcon[] icons { get; init; }
    public required RankChange[] rankChanges { get; init; }
    public required SceneObject[] cells { get; init; }
    public required SceneObject secondLine { get; init; }
    public required ButtonExpansion detailButton { get; init; }
    public required ButtonExpansion closeButton { get; init; }
    public required TapHint tap { get; init; }

    [Screen("EquipMultiplePowerupDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Set when the frame function given to ui.Box runs. The click handler may capture it
        // before that, as it reads it only when pressed.
        EquipMultiplePowerupDoneDialog dialog = null!;
        var light = ui.PieceLight();
        FrameIcon[] icons = [.. Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(152))];
        RankChange[] ranks = [.. icons.Select(_ => ui.RankChange(BadgeSize, Tint.Soft))];
        SceneObject[] cells = [.. icons.Zip(ranks, (icon, rank) => ui.Column(10, icon, rank))];
        // Line(0) takes the cells 0 to 4 and Line(5) the cells 5 to 9.
        SceneObject Line(int first) => ui.Row(18, [.. cells.Skip(first).Take(Columns).Select(static cell => (Element)cell)]);
        var (details, close) = (
            ui.Button(Texts.Com.Details, ButtonLook.Night, 400, 112),
            ui.Button(Texts.Com.Close, width: 400, height: 112)
        );
        details.onClick += () => dialog.Root.Open<EquipMultiplePowerupDetailDialog>(list => list.Setting(dialog.doneData));
        var (first, second) = (Line(0), Line(Columns));
        var answers = ui.Answers(details, close);
        return ui.Box(
            Texts.Cha.PoweredUp,
            frame =>
                dialog = new EquipMultiplePowerupDoneDialog(frame)
                {
                    buttons = [close],
                    light = light,
                    icons = icons,
                    rankChanges = ranks,
                    cells = cells,
                    secondLine = second,
                    detailButton = details,
                    closeButton = close,
                    tap = frame.TapHint(ui, Texts.Com.TapToHurry),
                },
            light,
            first,
            second,
            answers
        );
    }

    public void Setting(IReadOnlyList<PowerupDoneEquipData> doneData) => this.doneData = doneData;

    protected override void Show()
    {
        // Tuples compare from left to right and true is greater than false, so a piece that rose
        // to rank 3 beats one that stayed at rank 5. Among the risen the higher rank wins, then
        // the larger step, then the earlier piece.
        if (doneData.MaxBy(static done => (done.IsRise, done.Piece.rank, done.Piece.rank - done.RankBefore)) is { } best)
            light.Show(best.Piece, best.RankBefore, best.AbilityWords);
        secondLine.Active = doneData.Count > Columns;
        foreach (var (i, cell) in cells.Index())
        {
            cell.Active = i < doneData.Count;
            if (i >= doneData.Count)
                continue;
            icons[i].ShowPiece(doneData[i].Piece).Numbers("");
            rankChanges[i].Show(doneData[i].RankBefore, doneData[i].Piece.rank);
        }
        // This also makes CanClose false until ProductionProc shows the buttons.
        SetButtonActive(false);
        World.Play(SystemCue.sys_Complete_Fragment);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        production = [Run(light.Play()), Run(ProductionProc())];
    }

    /// <summary>The player may leave while ranks still move. They must stand in their places when the dialog is opened again.</summary>
    public override void FadeoutStart()
    {
        // The routines stop before the skipping, so that ProductionProc can't start another change
        // after it.
        Array.ForEach(production, Stop);
        light.ranks.Skip();
        Array.ForEach(rankChanges, static change => change.Skip());
        tap.Leave();
        base.FadeoutStart();
    }

    protected override bool CanClose => closeButton.Owner.Active;

    private IEnumerator ProductionProc()
    {
        var isHurried = false;
        // Runs beside the loops below. A tap only sets the flag; the loops read it and do the
        // skipping.
        var touch = Run(
            this.WaitForTap(() =>
            {
                // Keys can't point at Close while a touch anywhere hurries, so they press it as soon as it is there.
                if (CanClose && World.FindService<PointerInput>() is { IsFocusVisible: true })
                    Close();
                else
                    isHurried = true;
            })
        );
        // Marks without a piece take no part, so the checks for movement below look only at
        // visible ones.
        RankChange[] changes = [.. rankChanges.Take(doneData.Count)];
        foreach (var change in changes)
        {
            if (!change.IsRise)
            {
                // A rank that stays has nothing to play. If the first piece is such a one, the
                // buttons appear at once, though later ranks are still to come. After a rise they
                // appear here only if no movement is left.
                if (!Array.Exists(changes, static change => change.IsPlaying))
                    SetButtonActive(true);
                continue;
            }
            tap.Come();
            Run(change.Play());
            // The next rank starts after .35 seconds even if this one still moves, so movements
            // can overlap. Once hurried, this loop no longer waits: the remaining changes start in
            // the same frame, and the loop below skips them all.
            for (var waited = 0f; waited < plentyAnimationTime && !isHurried; waited += World.Clock.Delta)
                yield return null;
        }
        while (Array.Exists(changes, static change => change.IsPlaying))
        {
            if (isHurried)
                Array.ForEach(changes, static change => change.Skip());
            yield return null;
        }
        Stop(touch);
        tap.Leave();
        // If every piece rose, the branch above never ran, and only this brings the buttons.
        SetButtonActive(true);
        World.BeginPage();
    }

    private void SetButtonActive(bool isActive) => detailButton.Owner.Active = closeButton.Owner.Active = isActive;
}

/// <summary>What several power-ups have brought, piece by piece.</summary>
public sealed class EquipMultiplePowerupDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<PowerupDoneEquipData> detailData = [];

    public required ThingList<PowerupDoneEquipData> list { get; init; }

    [Screen("EquipMultiplePowerupDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipMultiplePowerupDetailDialog dialog = null!;
        var list = ui.Rows<PowerupDoneEquipData>((done, row) => dialog.Fill(done, row), height: 200, width: BoxDialogs.Inner - 56);
        var close = ui.CloseButton();
        return ui.Box(
            Texts.Cha.PoweredUp,
            frame => dialog = new EquipMultiplePowerupDetailDialog(frame) { buttons = [close], list = list },
            list,
            close
        );
    }

    public void Setting(IReadOnlyList<PowerupDoneEquipData> doneData) => detailData = doneData;

    protected override void Show() => list.Show(detailData);

    private void Fill(PowerupDoneEquipData done, RowCell row)
    {
        // Slots count from 0, so slot 1 is named as number 2. The rank change is shown but not
        // played here.
        row.Show(
                EquipWords.Name(World, done.Piece.equipId),
                Words.Named(World, Words.Of(World, Texts.Cha.SlotNumber, done.Slot + 1), done.AbilityWords)
            )
            .Picture(icon => icon.ShowPiece(done.Piece).Numbers(""))
            .Below(static ui => ui.RankChange(EquipMultiplePowerupDoneDialog.BadgeSize, Tint.Soft))
            .Show(done.RankBefore, done.Piece.rank);
    }
}
