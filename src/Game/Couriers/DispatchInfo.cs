using Vortan.Api;
using LineState = Vortan.Game.Couriers.DispatchFunction.LineState;

namespace Vortan.Game.Couriers;

/// <summary>A delivery on the road: who carries it, how long it still takes, and the call that brings them back.</summary>
public sealed class DispatchInfo(PageFrame frame) : MenuPage(frame)
{
    private const int MostPlaces = 5;

    private DispatchLine line = new();

    public required DispatchItemView itemView { get; init; }
    public required FrameIcon[] partyIcons { get; init; }
    public required Text dispatchLimitTimeText { get; init; }
    public required Text finishButtonText { get; init; }

    public void Setting(DispatchLine shown) => line = shown;

    protected override BackSceneInfo Behind => BackSceneInfo.To<DispatchTop>();

    [Screen("DispatchInfo")]
    private static SceneObject View(UiKit ui)
    {
        DispatchInfo page = null!;
        var view = DispatchItemView.Build(ui);
        var icons = Enumerable.Range(0, MostPlaces).Select(_ => ui.FrameIcon(170)).ToArray();
        var time = ui.Label("", Style.Name, Tint.LimeHigh, 1000, Align.Center);
        var finish = ui.Button(Texts.Adv.CallBack, out var words, ButtonLook.Light, 500, 112);
        var about = ui.Button(Texts.Com.Details, ButtonLook.Light, 500, 112, "info");
        about.onClick += () =>
            page.Root.Open<DispatchRequestInfoDialog>(dialog =>
                dialog.Setting(page.line.DiId, DispatchFunction.SlipOf(page.line)?.ExpirationTime ?? 0)
            );
        finish.onClick += () => page.Run(page.Finish());
        return ui.Page(
            Texts.GameModeName.Deliveries,
            frame =>
                page = new DispatchInfo(frame)
                {
                    itemView = view,
                    partyIcons = icons,
                    dispatchLimitTimeText = time,
                    finishButtonText = words,
                },
            view,
            ui.Node("room", 10, 30),
            ui.Row(20, [.. icons.Select(static icon => (Element)icon)]),
            ui.Node("room", 10, 60),
            time,
            ui.Node("room", 10, 60),
            ui.Row(24, about, finish)
        );
    }

    public override void SceneUpdate() => ShowTime();

    protected override void Show()
    {
        if (line.DiId == 0)
            return;
        Count = DispatchFunction.RouteName(World, line);
        itemView.Setup(line.DiId, DispatchFunction.DurationOf(World, line.DiId));
        foreach (var (i, icon) in partyIcons.Index())
        {
            icon.Owner.Active = i < DispatchFunction.MostFighters(line.DiId);
            if (i < line.CharacterList.Count)
                icon.ShowFace(line.CharacterList[i]);
            else
                icon.ShowEmpty();
        }
        ShowTime();
    }

    private void ShowTime()
    {
        var isOnRoad = DispatchFunction.GetLineState(line) == LineState.Doing;
        dispatchLimitTimeText.Content = isOnRoad ? DispatchFunction.RestOf(line) : Words.Of(World, Texts.Adv.Delivered);
        finishButtonText.Content = Words.Of(World, isOnRoad ? Texts.Adv.CallBack : Texts.Adv.CollectDelivery);
    }

    private IEnumerator Finish()
    {
        if (DispatchFunction.GetLineState(line) == LineState.Doing)
        {
            var question = Root.ConfirmLoss(Words.Of(World, Texts.Adv.ConfirmCallBack));
            yield return question;
            if (!question.IsYes)
                yield break;
            if (DispatchFunction.GetLineState(line) == LineState.Doing)
            {
                using var held = General.UIRay.ActiveScope();
                yield return Server.AbortDispatch(new AbortDispatchRequest(0, line.DlId, TimeFunction.NowUnixTime));
                yield return Server.GetDispatchInfo();
                DispatchFunction.ComfirmLocalNotification();
                Root.Open<DispatchTop>();
                yield break;
            }
            yield return Root.Notice(Texts.Adv.AlreadyArrived);
        }
        // The list of routes unpacks whatever has arrived.
        Root.Open<DispatchTop>();
    }
}
