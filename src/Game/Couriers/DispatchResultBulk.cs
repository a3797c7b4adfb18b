using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Couriers;

/// <summary>What came back along several routes at once, and which of them go out again.</summary>
public sealed class DispatchResultBulk(PageFrame frame) : OverPage(frame)
{
    private List<DispatchLine> lines = [];
    private Delivered[] results = [];
    private int unpacked;
    private bool isTold;

    private ThingList<Delivered> list = null!;
    public required ButtonExpansion reorderButton { get; init; }
    public required Text reorderWords { get; init; }
    public required PriceRow reorderPrice { get; init; }
    public required SceneObject answers { get; init; }

    public void Setting(List<DispatchLine> arrived) => lines = arrived;

    [Screen("DispatchResultBulk")]
    private static SceneObject View(UiKit ui)
    {
        DispatchResultBulk page = null!;
        var list = ui.Things<Delivered>(
            () => DeliveryCell.Make(ui, (i, cell) => page.Fill(page.list[i], cell), withGains: true),
            delivered => page.Choose(delivered)
        );
        var again = ui.Button(Texts.Adv.SendAgain, out var words, ButtonLook.Light, 500, 112, "swap");
        var done = ui.Button(Texts.Com.Ok, width: 500, height: 112, icon: "check");
        again.onClick += () => page.Run(page.SendAgain());
        done.onClick += () => page.Run(page.Leave());
        var (price, answers) = (PriceRow.Make(ui), ui.Row(24, again, done));
        return ui.Page(
            PageKind.Over,
            Texts.Adv.Delivered,
            frame =>
                page = new DispatchResultBulk(frame)
                {
                    list = list,
                    reorderButton = again,
                    reorderWords = words,
                    reorderPrice = price,
                    answers = answers,
                },
            list,
            // Above the button that asks for it.
            ui.Node("price", 1024, 112, UiKit.At(price, 0, .5f, 250)),
            answers
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        list.Model.ChosenChanged += ShowAgain;
    }

    protected override IEnumerator Load() => Delivered.Collect(lines, taken => results = taken);

    protected override void Show()
    {
        list.Model.MostChosen = results.Length;
        list.Show(results);
        // Each slip of the same kind can go out once.
        List<Delivered> again = [];
        foreach (var result in results)
            if (result.CanGoAgain && again.Count(other => other.Line.DiId == result.Line.DiId) < result.SlipsLeft)
                again.Add(result);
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
            ShowAgain();
        }
    }

    /// <summary>The way back waits until everything was told.</summary>
    protected override bool CanClose => isTold;

    /// <summary>One parcel after the other.</summary>
    private IEnumerator Unpack()
    {
        while (unpacked < results.Length)
        {
            var result = results[unpacked++];
            World.Play(SystemCue.sys_Complete_Adventure);
            list.ScrollTo(result);
            list.Refresh();
            var movement = ((DeliveryCell)list.CellOf(result)).PlayGrade(result.Grade);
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
        if (!list.Model.IsChosen(result) && !HasSlip(result))
            Run(Root.Notice(Texts.Adv.NoSlipsLeft));
        else
            list.Model.Choose(result);
    }

    private void ShowAgain()
    {
        answers.Active = isTold;
        reorderButton.Owner.Active = results.Any(static result => result.CanGoAgain);
        reorderPrice.Owner.Parent!.Active = isTold && reorderButton.Owner.Active;
        var price = Delivered.PriceOf(list.Model.Chosen);
        reorderPrice.Show([price]);
        reorderWords.Content = Words.Of(World, Texts.Adv.SendAgain, list.Model.Chosen.Count);
        reorderButton.Enable(list.Model.Chosen.Count > 0 && !Purse.IsShort(price));
        Arrange();
    }

    private IEnumerator SendAgain()
    {
        var isSent = false;
        yield return Delivered.SendAgain(Root, [.. results.Where(list.Model.IsChosen)], () => isSent = true);
        if (isSent)
            yield return Leave();
    }
}
