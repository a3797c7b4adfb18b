/*
 * Shows one delivery on its way and lets the player call it back or go on to collect it. Setting
 * hands over the line, Show fills in the route, the job and the faces, and SceneUpdate keeps
 * calling ShowTime to follow the clock. ShowTime moves isBack from null to false on the road and
 * to true on arrival, and starts the matching animations at those changes. Finish either aborts
 * the delivery on the server, after a question, or just opens DispatchTop, where arrived
 * deliveries are unpacked.
 */
using Vortan.Api;
using Vortan.Engine.Animation;
using LineState = Vortan.Game.Couriers.DispatchFunction.LineState;

namespace Vortan.Game.Couriers;

/// <summary>A delivery on the road: who carries it, how long it still takes, and the call that brings them back.</summary>
public sealed class DispatchInfo(PageFrame frame) : MenuPage(frame)
{
    private const int MostPlaces = 5,
        FaceSize = 170;

    /// <summary>
    /// A placeholder until Setting was called; Show recognises it by its DiId of 0 and leaves the
    /// page as built.
    /// </summary>
    private DispatchLine line = new();

    /// <summary>Null until the page has shown whether they are still away. It never goes back to the road.</summary>
    private bool? isBack;

    public required DispatchItemView itemView { get; init; }
    public required FrameIcon[] partyIcons { get; init; }
    public required AnimationContller[] steps { get; init; }
    public required Text dispatchLimitTimeText { get; init; }
    public required SceneObject doneObject { get; init; }
    public required AnimationContller parcel { get; init; }
    public required Text finishButtonText { get; init; }

    /// <summary>
    /// Setting isBack to null along with the new line makes ShowTime treat it as not yet seen, so
    /// the walk starts anew.
    /// </summary>
    public void Setting(DispatchLine shown) => (line, isBack) = (shown, null);

    protected override BackSceneInfo Behind => BackSceneInfo.To<DispatchTop>();

    [Screen("DispatchInfo")]
    private static SceneObject View(UiKit ui)
    {
        // The click handlers capture the variable, not its value, so they find the page once the
        // factory below has assigned it. Reading it while the view is still being built would give
        // null.
        DispatchInfo page = null!;
        var view = DispatchItemView.Build(ui);
        var icons = Enumerable.Range(0, MostPlaces).Select(_ => ui.FrameIcon(FaceSize)).ToArray();
        // One pass of "road" goes 12 units away and back in 1.6 seconds. "home" takes no time and
        // puts the face back at its resting place, wherever in the bob it was.
        var steps = icons
            .Select(icon =>
                ui.States(
                    icon.Owner,
                    (
                        "road",
                        Move.Slide(default, new(0, 12), .8f, Eases.InOutSine)
                            .Then(Move.Slide(new(0, 12), default, .8f, Eases.InOutSine))
                            .Repeat()
                    ),
                    ("home", Move.Slide(default, default, 0))
                )
            )
            .ToArray();
        var gift = ui.Icon("gift", 110, Tint.Gold);
        var parcel = ui.States(gift.Owner, ("in", Move.Scale(1.4f, 1, .25f, Eases.OutCubic).With(Move.Fade(0, 1, .1f))));
        var arrived = ui.Row(24, gift, ui.Label(Texts.Adv.Delivered, Style.Name, Tint.LimeHigh));
        var time = ui.Label("", Style.Name, Tint.LimeHigh, 1000, Align.Center);
        var finish = ui.Button(Texts.Adv.CallBack, out var words, ButtonLook.Light, 500, 112);
        var about = ui.Button(Texts.Com.Details, ButtonLook.Light, 500, 112, "info");
        // If the slip is no longer in the info, the expiration time is 0, and the dialog then
        // shows no remaining time.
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
                    steps = steps,
                    dispatchLimitTimeText = time,
                    doneObject = arrived,
                    parcel = parcel,
                    finishButtonText = words,
                },
            view,
            ui.Node("room", 10, 30),
            ui.Row(20, [.. icons.Select(icon => (Element)ui.Node("place", FaceSize, FaceSize, UiKit.At(icon, .5f, .5f)))]),
            ui.Node("room", 10, 60),
            ui.Node("time", 1000, 110, UiKit.At(time, .5f, .5f), UiKit.At(arrived, .5f, .5f)),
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
            // The place node around the icon is switched, not the icon alone. With room for 3 and
            // 2 fighters sent, the page shows two faces and one empty frame, and hides the last
            // two places.
            icon.Owner.Parent!.Active = i < DispatchFunction.MostFighters(line.DiId);
            if (i < line.CharacterList.Count)
                icon.ShowFace(line.CharacterList[i]);
            else
                icon.ShowEmpty();
        }
        ShowTime();
    }

    private void ShowTime()
    {
        // A delivery that is already there when the page first looks matches neither branch:
        // isBack is still null, so it shows as arrived at once, with no walk and no parcel
        // animation.
        var isOnRoad = DispatchFunction.GetLineState(line) == LineState.Doing;
        if (isBack == null && isOnRoad)
            Run(Walk());
        else if (isBack == false && !isOnRoad)
        {
            parcel.Play("in");
            foreach (var step in steps)
                step.Play("home");
        }
        // True stays true, even if the clock were set back. Since null is gone after the first
        // call, the walk and the homecoming each start at most once per Setting.
        isBack = isBack == true || !isOnRoad;
        (dispatchLimitTimeText.Owner.Active, doneObject.Active) = (isBack == false, isBack == true);
        dispatchLimitTimeText.Content = DispatchFunction.RestOf(line);
        finishButtonText.Content = Words.Of(World, isOnRoad ? Texts.Adv.CallBack : Texts.Adv.CollectDelivery);
    }

    /// <summary>They bob one after the other.</summary>
    private IEnumerator Walk()
    {
        // Seconds between two starts: three fighters set off at 0, 0.3 and 0.6.
        const float Between = .3f;
        foreach (var step in steps.Take(line.CharacterList.Count))
        {
            // The delivery may arrive between two starts. Without this check, a face that ShowTime
            // has just sent home would begin to bob again.
            if (isBack == true)
                yield break;
            step.Play("road", isLoop: true);
            yield return Wait.Seconds(Between);
        }
    }

    private IEnumerator Finish()
    {
        // Only a delivery still on the road needs the question; one that has arrived goes straight
        // to the list of routes.
        if (DispatchFunction.GetLineState(line) == LineState.Doing)
        {
            var question = Root.ConfirmLoss(Words.Of(World, Texts.Adv.ConfirmCallBack));
            yield return question;
            if (!question.IsYes)
                yield break;
            // Asked a second time, because the delivery may have arrived while the question stood
            // open. Then nothing is aborted: the player gets a notice and goes on to collect it.
            if (DispatchFunction.GetLineState(line) == LineState.Doing)
            {
                using var held = General.UIRay.ActiveScope();
                yield return Server.AbortDispatch(new AbortDispatchRequest(0, line.DlId, TimeFunction.NowUnixTime));
                // The new info has to be there before the reminders are registered, since these
                // are built from Lines. The other way round, the delivery just called off would
                // still be registered with its arrival time.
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
