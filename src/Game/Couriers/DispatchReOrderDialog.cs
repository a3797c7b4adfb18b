/*
 * Shows up to nine slips as cards that fly off in turn, then closes itself. Setting must come
 * before BeforeLoad, which places the cards and gives each its "swing" and "out" states just once.
 * DoneStart runs two coroutines side by side: Steps sends the cards off and closes at the end,
 * while Skip closes on a tap. Both name this dialog as the scene to close.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Couriers;

/// <summary>The slips that go out again fly off one after the other. A tap ends it sooner.</summary>
public sealed class DispatchReOrderDialog : DialogBase
{
    /// <summary>
    /// Cards of 250 stand 290 apart from centre to centre, which leaves 40 between them. MostCards
    /// fills three full rows.
    /// </summary>
    private const int Columns = 3,
        MostCards = 9,
        Size = 250,
        Step = 290,
        Top = 260;
    /// <summary>
    /// The interval passes once before the first card and once after each, so nine cards take 10 ×
    /// 0.28 + 0.5 = 3.3 seconds until the dialog closes.
    /// </summary>
    private const float AnimationIntervalSec = .28f,
        CloseWaitSec = .5f,
        SkipWaitSec = .5f;

    private IReadOnlyList<int> itemIds = [];

    public required FrameIcon[] requestCards { get; init; }

    /// <summary>
    /// Takes a copy, cut to the number of cards, so later changes to the caller's list don't reach
    /// the dialog and every index has a card.
    /// </summary>
    public void Setting(IReadOnlyList<int> slips) => itemIds = [.. slips.Take(MostCards)];

    [Screen("DispatchReOrderDialog")]
    private static SceneObject View(UiKit ui)
    {
        FrameIcon[] cards = [.. Enumerable.Range(0, MostCards).Select(_ => ui.FrameIcon(Size))];
        foreach (var card in cards)
            card.button!.raycastField!.IsTouchTarget = false;
        var title = ui.BigWord(Texts.Adv.OnTheRoadAgain, UiKit.WordLook.Gold, 1000, 110);
        var page = ui.Node("page", 1080, 1200, [UiKit.At(title, .5f, 1, 0, -90), .. cards.Select(static card => (Element)card)]);
        return ui.Dialog(page, new DispatchReOrderDialog { animationContller = ui.DialogStates(page), requestCards = cards });
    }

    public override void BeforeLoad(Action loadEvent)
    {
        foreach (var (i, card) in requestCards.Index())
        {
            card.Owner.Active = i < itemIds.Count;
            if (i >= itemIds.Count)
                continue;
            // The last row stands in the middle, too.
            var (row, inRow) = (i / Columns, Math.Min(Columns, itemIds.Count - i / Columns * Columns));
            // With five slips, the second row holds min(3, 5 - 3) = 2. Cards 3 and 4 then stand at
            // -145 and +145 from the middle, and their centres are 675 below the top edge.
            UiKit.At(card, .5f, 1, (i % Columns - (inRow - 1) / 2f) * Step, -Top - Size / 2f - row * Step);
            card.ShowThing(ItemCategory.Type.DISPATCH, itemIds[i]);
            var flight = card.GetOrAdd<Animator>();
            // Neighbours swing against each other until they fly off.
            var swing = i % 2 == 0 ? 4 : -4;
            flight.AddState(
                "swing",
                Move.Turn(-swing, swing, .6f, Eases.InOutSine).Then(Move.Turn(swing, -swing, .6f, Eases.InOutSine)).Repeat()
            );
            flight.Play("swing");
            // A flight lasts 0.45 seconds and the next starts after 0.28, so they overlap. The
            // last one still ends before the dialog closes 0.78 seconds after its start.
            flight.AddState(
                "out",
                Move.Fade(1, 0, .45f, Eases.InCubic)
                    .With(Move.Slide(Vector2.Zero, new Vector2(320, 700), .45f, Eases.InCubic))
                    .With(Move.Turn(0, -24, .45f))
            );
        }
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());
        Run(Skip());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(AnimationIntervalSec);
            foreach (var card in requestCards.Take(itemIds.Count))
            {
                // The Animator is there because BeforeLoad added one to just these first cards;
                // the hidden ones may have none.
                card.Owner.Get<Animator>()!.Play("out");
                World.Play(SystemCue.sys_Complete_Adventure);
                yield return Wait.Seconds(AnimationIntervalSec);
            }
            yield return Wait.Seconds(CloseWaitSec);
            Root.CloseScene(closeTargetScene: this);
        }

        IEnumerator Skip()
        {
            // A tap in the first half second doesn't count, so a hasty one can't close the dialog
            // before anything was seen.
            yield return Wait.Seconds(SkipWaitSec);
            yield return this.WaitForTap(() => Root.CloseScene(closeTargetScene: this), SystemCue.sys_tap_xs);
        }
    }
}
