using Vortan.Api;
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.Couriers;

/// <summary>A delivery that has come back, with the route as it was before.</summary>
public sealed record Delivered(DispatchLine Line, CompleteDispatchInfo Info)
{
    public enum ResultType
    {
        Good = 1,
        Great,
        Excellent,
    }

    public ResultType Grade => (ResultType)Info.ResultGrade;

    public TextId GradeWord =>
        Grade switch
        {
            ResultType.Excellent => Texts.Adv.Excellent,
            ResultType.Great => Texts.Adv.Great,
            _ => Texts.Adv.Good,
        };

    /// <summary>How the word for each result comes in: the better, the larger.</summary>
    public static (string, Clip)[] GradeMoves =>
        [
            ($"{ResultType.Good}", Move.Scale(1.4f, 1, .3f, Eases.OutCubic).With(Move.Fade(0, 1, .12f))),
            ($"{ResultType.Great}", Move.Scale(2, 1, .45f, Eases.OutCubic).With(Move.Fade(0, 1, .12f))),
            (
                $"{ResultType.Excellent}",
                Move.Scale(2.8f, 1, .35f, Eases.OutCubic).With(Move.Fade(0, 1, .12f)).Then(Move.Scale(1.3f, 1, .3f))
            ),
        ];

    public IReadOnlyList<ItemParamData> Gains => [.. Info.AcquiredItemList.Where(static reward => reward.Item.ItemCount > 0).Merged()];

    /// <summary>Free slips of the same kind.</summary>
    public int SlipsLeft => DispatchFunction.FreeSlips.Count(slip => slip.DiId == Line.DiId);

    public bool CanGoAgain => Line.RemainingUsageCount != 0 && SlipsLeft > 0;

    /// <summary>Collects what came back. Empty when it has been collected on another device or the connection broke.</summary>
    public static IEnumerator Collect(IReadOnlyList<DispatchLine> lines, Action<Delivered[]> taken)
    {
        if (lines.Count == 0)
            yield break;
        Things.ResetItemInsList(ItemParameter.TAG_DISPATCH);
        yield return Server.CompleteDispatch(
            new CompleteDispatchRequest(0, [.. lines.Select(static line => line.DlId)], TimeFunction.NowUnixTime),
            answer =>
                taken([.. answer.CompleteDispathInfoList.Select(info => new Delivered(lines.First(line => line.DlId == info.DlId), info))])
        );
        yield return Server.GetDispatchInfo();
        // Cancel notifications about collected deliveries.
        DispatchFunction.ComfirmLocalNotification();
    }

    /// <summary>Tells what became of the things, which the page itself shows.</summary>
    public static IEnumerator TellGains(SceneRoot root) => root.ItemGetProc(ItemParameter.TAG_DISPATCH, isShown: true);

    /// <summary>What it costs to send them again.</summary>
    public static ItemParamData PriceOf(IEnumerable<Delivered> chosen) =>
        new(ItemCategory.Type.QUIB, 0, chosen.Sum(static result => DeliveryTerms.SizeOf(Master, result.Line.DiId)?.cost_quib ?? 0));

    /// <summary>The same fighters with slips of the same kind on the same routes, for coins only.</summary>
    /// <param name="sent">They are on the road again.</param>
    public static IEnumerator SendAgain(SceneRoot root, IReadOnlyList<Delivered> chosen, Action sent)
    {
        // Those that run out first go first.
        List<DispatchItem> slips =
        [
            .. DispatchFunction.FreeSlips.OrderBy(static slip => slip.ExpirationTime > 0 ? slip.ExpirationTime : long.MaxValue),
        ];
        List<StartDispatchInfo> starts = [];
        foreach (var result in chosen)
        {
            if (slips.Find(slip => slip.DiId == result.Line.DiId) is not { } slip)
                continue;
            slips.Remove(slip);
            starts.Add(new StartDispatchInfo(result.Line.DlId, slip.DiInsId, result.Info.CharacterList, 0));
        }
        var isSent = false;
        // A second press would send them twice.
        using (root.General.UIRay.ActiveScope())
        {
            yield return Server.StartDispatch(new StartDispatchRequest(0, starts, TimeFunction.NowUnixTime), _ => isSent = true);
            yield return Server.GetDispatchInfo();
        }
        GeneralRoot.Instance.UIHeader.Refresh();
        if (!isSent)
            yield break;
        DispatchFunction.ComfirmLocalNotification();
        yield return root.Open<DispatchReOrderDialog>(dialog => dialog.Setting([.. chosen.Select(static result => result.Line.DiId)]));
        sent();
    }
}
