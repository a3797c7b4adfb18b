/*
 * Collects several finished routes in one go, unpacks their parcels row by row and lets the player
 * choose which deliveries go out again. The routes have to arrive through Setting before the page
 * loads; Load then fills results, Show proposes a first choice and DoneStart runs the telling. The
 * counter unpacked and the flag isTold steer what Fill draws, so a change to either shows only
 * after the list is refreshed. The choice itself lives in the list's model, whose change event
 * keeps price and count up to date.
 */
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Couriers;

/// <summary>What came back along several routes at once, and which of them go out again.</summary>
public sealed class DispatchResultBulk(PageFrame frame) : OverPage(frame)
{
    private List<DispatchLine> lines = [];
    private Delivered[] results = [];
    /// <summary>
    /// unpacked counts the results already opened, in the order of results: at 2, rows 0 and 1 show
    /// their gains and row 2 is still sealed. possible is how many can go out again together,
    /// worked out in Show.
    /// </summary>
    private int unpacked,
        possible;
    private bool isTold;

    private ThingList<Delivered> list = null!;
    public required DeliveryAnswers answers { get; init; }

    public void Setting(List<DispatchLine> arrived) => lines = arrived;

    [Screen("DispatchResultBulk")]
    private static SceneObject View(UiKit ui)
    {
        // The lambdas below capture this variable, not its value, so they reach the page once the
        // factory further down has assigned it. None of them may run earlier.
        DispatchResultBulk page = null!;
        var list = ui.Things<Delivered>(
            () => DeliveryCell.Make(ui, (i, cell) => page.Fill(page.list[i], cell), withGains: true),
            delivered => page.Choose(delivered)
        );
        var answers = DeliveryAnswers.Make(ui, () => page.Run(page.SendAgain()), () => page.Run(page.Leave()));
        return ui.Page(
            PageKind.Over,
            Texts.Adv.Delivered,
            frame => page = new DispatchResultBulk(frame) { list = list, answers = answers },
            list,
            answers
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        list.Model.ChosenChanged += ShowAgain;
    }

    /// <summary>
    /// results stays an empty array unless Collect calls back, and DoneStart takes that as nothing
    /// to unpack.
    /// </summary>
    protected override IEnumerator Load() => Delivered.Collect(lines, taken => results = taken);

    protected override void Show()
    {
        list.Model.MostChosen = results.Length;
        answers.Show(results.Any(static result => result.CanGoAgain));
        Arrange();
        list.Show(results);
        // Each slip of the same kind can go out once.
        List<Delivered> again = [];
        foreach (var result in results)
            if (result.CanGoAgain && again.Count(other => other.Line.DiId == result.Line.DiId) < result.SlipsLeft)
                again.Add(result);
        // Set before Choose, because ShowAgain prints this number when the choice changes. With
        // three results of one DiId and SlipsLeft 2, the loop adds the first two (0 < 2, 1 < 2)
        // and leaves out the third (2 < 2), so possible is 2.
        possible = again.Count;
        list.Model.Choose(again);
        ShowAgain();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            if (results.Length == 0)
            {
                // Collected on another device, or the connection broke: the list of routes knows more.
                yield return Leave();
                yield break;
            }
            using (General.UIRay.ActiveScope())
                yield return Unpack();
            yield return Delivered.TellGains(Root);
            isTold = true;
            list.Refresh();
            yield return answers.Offer();
        }
    }

    /// <summary>The way back waits until everything was told.</summary>
    protected override bool CanClose => isTold;

    /// <summary>One parcel after the other.</summary>
    private IEnumerator Unpack()
    {
        while (unpacked < results.Length)
        {
            // Counted up before the refresh below, because Fill shows gains only for rows whose
            // index is under unpacked.
            var result = results[unpacked++];
            var cell = (DeliveryCell)list.CellOf(result);
            list.View.Reveal(cell.Owner.Rect);
            while (list.View.IsGliding)
                yield return null;
            World.Play(SystemCue.sys_Complete_Adventure);
            list.Refresh();
            var movement = cell.PlayGrade(result.Grade);
            while (movement.animatorIsPlaying)
                yield return null;
        }
    }

    private IEnumerator Leave()
    {
        while (!isSceneEnable)
            yield return null;
        Root.CloseScene(closeTargetScene: this);
    }

    private void Fill(Delivered result, DeliveryCell cell)
    {
        // The slip answers like its row. What came back tells its name in any case.
        cell.slip.button!.raycastField!.IsTouchTarget = cell.button!.raycastField!.IsTouchTarget = isTold && result.CanGoAgain;
        if (Array.IndexOf(results, result) >= unpacked)
        {
            cell.look = Surfaces.Cell.Normal;
            cell.Show(DispatchFunction.NameOf(result.Line.DiId), DispatchFunction.TaskOf(World, result.Line.DiId))
                .Slip(result.Line.DiId)
                .ShowFighters(result.Info.CharacterList)
                .ShowGains([]);
            return;
        }
        var gains = result.Gains;
        // A chosen row keeps its action enabled even when no slip is left, so that it isn't
        // blocked by its own claim on the last one.
        var isChosen = list.Model.IsChosen(result);
        cell.look = isTold && isChosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        cell.Show(
                DispatchFunction.NameOf(result.Line.DiId),
                gains.Count > 0 ? DispatchFunction.TaskOf(World, result.Line.DiId) : Words.Of(World, Texts.Adv.Nothing),
                Words.Of(World, result.GradeWord)
            )
            .Slip(result.Line.DiId)
            .ShowFighters(result.Info.CharacterList)
            .ShowGains(gains);
        // A press on a disabled button reaches the cell, which says why.
        if (isTold && result.CanGoAgain)
            cell.Action(Words.Of(World, isChosen ? Texts.Adv.GoesAgain : Texts.Adv.Rests), isChosen || HasSlip(result));
    }

    /// <summary>A slip is left beside those that other deliveries take.</summary>
    private bool HasSlip(Delivered result) => list.Model.Chosen.Count(other => other.Line.DiId == result.Line.DiId) < result.SlipsLeft;

    private void Choose(Delivered result)
    {
        if (!isTold || !result.CanGoAgain)
            return;
        // HasSlip counts the row itself once it is chosen, so a chosen row must be let through
        // first: with SlipsLeft 1 and that row chosen, 1 < 1 would refuse it.
        if (!list.Model.IsChosen(result) && !HasSlip(result))
            Run(Root.Notice(Texts.Adv.NoSlipsLeft));
        else
            list.Model.Choose(result);
    }

    private void ShowAgain()
    {
        answers.ShowPrice(list.Model.Chosen);
        // Some of them may be out of sight.
        answers.againWords.Content = Words.Of(World, Texts.Adv.SendSomeAgain, list.Model.Chosen.Count, possible);
    }

    private IEnumerator SendAgain()
    {
        var isSent = false;
        // The chosen deliveries keep the order of results. The page leaves only if the callback
        // ran; otherwise it stays open.
        yield return Delivered.SendAgain(Root, [.. results.Where(list.Model.IsChosen)], () => isSent = true);
        if (isSent)
            yield return Leave();
    }
}
