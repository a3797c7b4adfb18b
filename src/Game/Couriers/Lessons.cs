/*
 * Leads a new player through the first delivery, from a free route over slip and fighters to the
 * opened parcel. Each lesson belongs to one page and starts when its condition holds; the two
 * flags of FirstDelivery carry the progress from page to page. A busy route raises IsUnderWay, the
 * offered answers on the result page trade it for IsUnpacked, and the closing words on the route
 * page clear that one. Only with both flags down can the lesson about further routes begin.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using LineState = Vortan.Game.Couriers.DispatchFunction.LineState;
using Mode = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Couriers;

/// <summary>The guide stays with the first delivery until it is unpacked.</summary>
internal sealed class FirstDelivery
{
    public bool IsUnderWay { get; set; }
    public bool IsUnpacked { get; set; }

    /// <summary>
    /// Setters and readers sit in different lessons on different pages, so they depend on getting
    /// the same object here each time.
    /// </summary>
    public static FirstDelivery Now => SceneRoot.Instance.State<FirstDelivery>();
}

public sealed partial class DispatchTop
{
    /// <summary>
    /// Nested in the page's partial class, which lets the lessons use its private Collect and
    /// CellOf.
    /// </summary>
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// The first lesson only notes that a route is busy, so the guide can pick up a delivery
        /// already sent. The one that collects asks for an arrival as well as the flag, which keeps
        /// Collect from getting an empty list. The closing one lowers its flag before it speaks and
        /// goes home, so it won't start again on the next visit.
        /// </summary>
        private static readonly Lesson sent = new Lesson<DispatchTop>(Step.ADVENTURE_TOP, Mode.DISPATCH)
                .When(static _ => DispatchFunction.Lines.Any(static line => line.DlStatus == 2))
                .Do(static _ => FirstDelivery.Now.IsUnderWay = true),
            first = new Lesson<DispatchTop>(Step.ADVENTURE_TOP)
                .When(static _ => DispatchFunction.IsPlayableDispatch())
                .Say(Texts.Trl.FightersDeliver)
                .Use(Texts.Trl.RouteIsFree, static page => page.CellOf(static line => line.DlStatus == 1)?.Owner)
                .GoOn(),
            back = new Lesson<DispatchTop>()
                .When(static _ => FirstDelivery.Now.IsUnderWay && Arrived.Any())
                .Do(static page => page.Collect([.. Arrived])),
            end = new Lesson<DispatchTop>()
                .When(static _ => FirstDelivery.Now.IsUnpacked)
                .Do(static _ => FirstDelivery.Now.IsUnpacked = false)
                .Say(Texts.Trl.HowDeliveriesWork, Place.Up)
                .Do(static page => page.Root.GoHome()),
            routes = new Lesson<DispatchTop>(Step.ADVENTURE_SLOT)
                .When(static _ =>
                    Player.Tutorial.isStepClear(Step.ADVENTURE_TOP) && FirstDelivery.Now is { IsUnderWay: false, IsUnpacked: false }
                )
                .Read(Category.DispatchSlot);

        /// <summary>
        /// Evaluated anew at each use, so the condition and the later copy both see the lines as
        /// they are then.
        /// </summary>
        private static IEnumerable<Api.DispatchLine> Arrived =>
            DispatchFunction.Lines.Where(static line => DispatchFunction.GetLineState(line) == LineState.Done);
    }
}

public sealed partial class DispatchRequestList
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// Runs only when the list was opened for a route, not with the -1 of the slips button. The
        /// condition also makes sure a payable slip exists, and the steps after it rely on that
        /// with their null-forgiving marks.
        /// </summary>
        private static readonly Lesson slip = new Lesson<DispatchRequestList>(Step.ADVENTURE_TOP)
            .When(static page => page.orderLineId >= 0 && Payable(page) != null)
            .Read(Category.Dispatch)
            .Do(static page => page.list.ScrollTo(Payable(page)!))
            .Use(Texts.Trl.StartWithThisSlip, static page => ((DeliveryCell)page.list.CellOf(Payable(page)!)).action.Owner)
            .GoOn();

        /// <summary>The first slip that the player has the coins for.</summary>
        private static Api.DispatchItem? Payable(DispatchRequestList page) =>
            page.list.Model.Shown.FirstOrDefault(static slip => DispatchFunction.CanPay(slip.DiId));
    }
}

/// <summary>
/// Stands outside the pages it teaches, so the page members used here can't be private.
/// </summary>
[Lessons]
internal static class CourierLessons
{
    /// <summary>
    /// The condition guards Shown[0], which would fail on an empty list. In the parcel lesson both
    /// flags change in one step; lowering the first alone would leave both down, which is what the
    /// lesson about further routes waits for.
    /// </summary>
    private static readonly Lesson fighters = new Lesson<DispatchCharacterSelect>(Step.ADVENTURE_TOP)
            .When(static page => page.fighters.Model.Shown.Count > 0)
            .Show(Texts.Trl.SpotsShowWhoGoes, Place.Down, static page => page.partyIcons[0].Owner)
            .Show(Texts.Trl.WhoSuitsDelivery, Place.Down, static page => page.terms)
            .Use(
                Texts.Trl.ChooseAFighter,
                static page => page.fighters.Things.CellOf(page.fighters.Model.Shown[0]).Owner,
                static page => page.draft.Count > 0,
                Place.Down
            )
            .Show(Texts.Trl.FindsTheBest, Place.Down, static page => page.recommendButton.Owner)
            .Show(Texts.Trl.AwayThisLong, Place.Center, static page => page.terms)
            .Read(Category.DispatchCharacter)
            .Use(Texts.Trl.SendThemOff, static page => page.dispatchButton.Owner)
            .Answer(null)
            .GoOn(),
        parcel = new Lesson<DispatchResult>()
            .When(static page => FirstDelivery.Now.IsUnderWay && page.answers.IsOffered)
            .Do(static _ => (FirstDelivery.Now.IsUnderWay, FirstDelivery.Now.IsUnpacked) = (false, true))
            .Say(Texts.Trl.TheyAreBack, Place.Up)
            .Read(Category.DispatchResult)
            .Use(null, static page => page.answers.done.Owner);
}
