using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Net;

namespace Vortan.Game.Couriers;

/// <summary>What came back, from one route or from several, and the wish to send the same again.</summary>
public sealed class DispatchResult(PageFrame frame) : OverPage(frame)
{
    public enum ResultType
    {
        Good = 1,
        Great,
        Excellent,
    }

    private const int ParcelSound = 1102;
    private const float ParcelTime = .45f;

    private sealed record Delivered(DispatchLine Line, CompleteDispatchInfo Info);

    private List<DispatchLine> lines = [];
    private Delivered[] results = [];
    private int unpacked;

    private ThingList<Delivered> list = null!;
    public required ButtonExpansion reorderButton { get; init; }
    public required Text reorderWords { get; init; }

    private static ClientRequest Server => ClientRequest.Instance;
    private static ItemParameter Items => UserDataRoot.Instance.ItemParameter;

    public void Setting(List<DispatchLine> arrived) => lines = arrived;

    [Screen("DispatchResult")]
    private static SceneObject View(UiKit ui)
    {
        DispatchResult page = null!;
        var list = ui.Things<Delivered>(
            () => DeliveryCell.Make(ui, (i, cell) => page.Fill(page.list[i], cell), withGains: true),
            delivered => page.Choose(delivered)
        );
        var again = ui.Button(Texts.Adv.SendAgain, out var words, ButtonLook.Light, 500, 112, "swap");
        var done = ui.Button(Texts.Com.Ok, width: 500, height: 112, icon: "check");
        again.onClick += () => page.Run(page.SendAgain());
        done.onClick += () => page.Run(page.Leave());
        return ui.Page(
            PageKind.Over,
            Texts.Adv.Delivered,
            frame =>
                page = new DispatchResult(frame)
                {
                    list = list,
                    reorderButton = again,
                    reorderWords = words,
                },
            list,
            ui.Row(24, again, done)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        list.Model.ChosenChanged += ShowAgain;
    }

    protected override IEnumerator Load()
    {
        Items.ResetItemInsList(ItemParameter.TAG_DISPATCH);
        yield return Server.CompleteDispatch(
            new CompleteDispatchRequest(0, [.. lines.Select(static line => line.DlId)], TimeFunction.NowUnixTime),
            answer =>
                results = [
                    .. answer.CompleteDispathInfoList.Select(info => new Delivered(lines.First(line => line.DlId == info.DlId), info)),
                ]
        );
        yield return Server.GetDispatchInfo();
    }

    protected override void Show()
    {
        list.Model.MostChosen = results.Length;
        list.Show(results);
        // Each slip of the same kind can go out once.
        List<Delivered> again = [];
        foreach (var result in results)
            if (CanGoAgain(result) && again.Count(other => other.Line.DiId == result.Line.DiId) < SlipsLike(result))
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
                // Somebody else has unpacked it, or the line broke: the list of routes knows more.
                yield return Leave();
                yield break;
            }
            yield return Unpack();
            // The page shows the things themselves; what became of them otherwise is told here.
            Items.GetItemInsAdd(ItemParameter.TAG_DISPATCH)?.addItemList.Clear();
            yield return Root.ItemGetProc(ItemParameter.TAG_DISPATCH);
        }
    }

    /// <summary>One parcel after the other. A tap opens all that are left.</summary>
    private IEnumerator Unpack()
    {
        var isHurried = false;
        var tap = Run(this.WaitForTap(() => isHurried = true));
        while (unpacked < results.Length)
        {
            unpacked++;
            if (!isHurried)
            {
                World.FindService<ISystemSound>()?.Play(ParcelSound);
                list.Refresh();
                yield return Wait.Seconds(ParcelTime);
            }
        }
        tap.Stop();
        list.Refresh();
        ShowAgain();
    }

    private IEnumerator Leave()
    {
        while (!isSceneEnable)
            yield return null;
        Root.CloseScene(closeTargetScene: this);
    }

    private static int SlipsLike(Delivered result) => DispatchFunction.FreeSlips.Count(slip => slip.DiId == result.Line.DiId);

    private static bool CanGoAgain(Delivered result) => result.Line.RemainingUsageCount != 0 && SlipsLike(result) > 0;

    private void Fill(Delivered result, DeliveryCell cell)
    {
        if (Array.IndexOf(results, result) >= unpacked)
        {
            cell.look = Surfaces.Cell.Normal;
            cell.Show(DispatchFunction.NameOf(World, result.Line.DiId), DispatchFunction.TaskOf(World, result.Line.DiId))
                .Slip(result.Line.DiId)
                .ShowFighters(result.Info.CharacterList)
                .ShowGains([]);
            return;
        }
        var grade = (ResultType)result.Info.ResultGrade switch
        {
            ResultType.Excellent => Texts.Adv.Excellent,
            ResultType.Great => Texts.Adv.Great,
            _ => Texts.Adv.Good,
        };
        var gains = result
            .Info.AcquiredItemList.Where(static reward => reward.Item.ItemCount > 0)
            .Select(static reward => new ItemParamData(
                (ItemCategory.Type)reward.Item.CategoryId,
                reward.Item.ItemId,
                reward.Item.ItemCount
            ))
            .ToList();
        ItemParamFunction.SummarizeSameItem(gains);
        cell.look = list.Model.IsChosen(result) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        cell.Show(
                DispatchFunction.NameOf(World, result.Line.DiId),
                gains.Count > 0 ? DispatchFunction.TaskOf(World, result.Line.DiId) : Words.Of(World, Texts.Adv.Nothing),
                Words.Of(World, grade)
            )
            .Slip(result.Line.DiId)
            .ShowFighters(result.Info.CharacterList)
            .ShowGains(gains);
        if (CanGoAgain(result))
            cell.Action(Words.Of(World, list.Model.IsChosen(result) ? Texts.Adv.GoesAgain : Texts.Adv.Rests));
    }

    private void Choose(Delivered result)
    {
        if (!CanGoAgain(result))
            return;
        if (!list.Model.IsChosen(result) && list.Model.Chosen.Count(other => other.Line.DiId == result.Line.DiId) >= SlipsLike(result))
            Run(Root.Notice(Words.Of(World, Kind.ADV, 9003)));
        else
            list.Model.Choose(result);
    }

    private void ShowAgain()
    {
        reorderButton.Owner.Active = unpacked == results.Length && results.Any(CanGoAgain);
        reorderWords.Content = Words.Of(World, Texts.Adv.SendAgain, list.Model.Chosen.Count);
        if (list.Model.Chosen.Count > 0)
            reorderButton.Active(isForce: true);
        else
            reorderButton.Disable(isForce: true);
    }

    /// <summary>The same fighters with slips of the same kind on the same routes.</summary>
    private IEnumerator SendAgain()
    {
        var payment = new DeliveryPayment(
            list.Model.Chosen.Sum(static result => DeliveryTerms.SizeOf(DataBaseRoot.Original, result.Line.DiId)?.cost_quib ?? 0)
        );
        yield return payment.Ask(Root);
        if (!payment.IsAgreed)
            yield break;

        List<DispatchItem> slips =
        [
            .. DispatchFunction.FreeSlips.OrderBy(static slip => slip.ExpirationTime > 0 ? slip.ExpirationTime : long.MaxValue),
        ];
        List<StartDispatchInfo> starts = [];
        foreach (var result in list.Model.Chosen)
        {
            if (slips.Find(slip => slip.DiId == result.Line.DiId) is not { } slip)
                continue;
            slips.Remove(slip);
            starts.Add(new StartDispatchInfo(result.Line.DlId, slip.DiInsId, result.Info.CharacterList, payment.PrismFlag));
        }
        var isSent = false;
        yield return Server.StartDispatch(new StartDispatchRequest(0, starts, TimeFunction.NowUnixTime), _ => isSent = true);
        yield return Server.GetDispatchInfo();
        General.UIHeader.Refresh();
        if (!isSent)
            yield break;
        DispatchFunction.ComfirmLocalNotification();
        yield return Root.Open<DispatchReOrderDialog>(dialog =>
            dialog.Setting([.. list.Model.Chosen.Select(static result => result.Line.DiId)])
        );
        yield return Leave();
    }
}
