/*
 * Shows the current step of a draw that goes in steps, and the ones after it, as a row of panels.
 * StepBase.Make builds the row once, and only its first panel has the bright look of the current
 * step. Setup can then be called for any series and pack: IndexesOf turns the step number into
 * places in the list of steps, panels without a step are hidden, and the others pass their pack to
 * StepPanel.Setup, which fills in texts, price and gift.
 */
using Vortan.Engine.Animation;
using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>The player's current step of a draw and the next ones.</summary>
public sealed class StepBase : Component
{
    public const int Panels = 3,
        Height = 168;
    private const int Gap = 10;

    public required StepPanel[] stepPanels { get; init; }

    public static StepBase Make(UiKit ui, float width)
    {
        // Three panels share what two gaps leave over: a width of 950 gives 310 each.
        var part = (width - Gap * (Panels - 1)) / Panels;
        // ToArray is needed because the panels are used twice below; a lazy sequence would build a
        // second set, and Setup would fill panels that are not in the row.
        var panels = Enumerable.Range(0, Panels).Select(i => StepPanel.Make(ui, part, isNow: i == 0)).ToArray();
        return ui.Node("steps", width, Height, [.. panels.Select((panel, i) => (Element)UiKit.TopLeft(panel, i * (part + Gap), 0))])
            .Add(new StepBase { stepPanels = panels });
    }

    public void Setup(gasha_series.Data series, gasha_pack.Data now)
    {
        // Steps are taken by their place in this list, so it must be in order of step number,
        // beginning with step 1.
        var steps = DrawTerms.StepsOf(Master, series.gasha_series_id);
        foreach (var (panel, index) in stepPanels.Zip(IndexesOf(now.step_number, steps.Count, series.return_to_head_flag, Panels)))
        {
            panel.Owner.Active = index != null;
            // Only a series that doesn't return has a final step; otherwise its last step is
            // numbered like the rest.
            if (index is { } at)
                panel.Setup(steps[at], steps.Count, isFinal: series.return_to_head_flag == 0 && at == steps.Count - 1);
        }
    }

    /// <summary>Indexes of the steps to show, the current one first. After the last one the draw may return to an earlier one.</summary>
    public static int?[] IndexesOf(int now, int steps, int head, int panels)
    {
        var indexes = new int?[panels];
        for (var i = 0; i < panels; i++)
        {
            // Step numbers count from 1, places in the list from 0.
            var at = now - 1 + i;
            // Head is the number of the step to return to; 0 means there is no return. With 5
            // steps, head 3 and now 5 the panels get 4, 2, 3, which are steps 5, 3 and 4. Max
            // keeps the divisor from being 0 when head is one more than steps.
            if (at >= steps && head > 0)
                at = head - 1 + (at - steps) % Math.Max(1, steps - head + 1);
            // Without a return, now 5 of 5 gives 4, null, null, and only the first panel is shown.
            indexes[i] = at < steps ? at : null;
        }
        return indexes;
    }
}

/// <summary>One step: its number, how many come, its price, what is special about it, and its gift.</summary>
public sealed class StepPanel : Component
{
    private const int Body = StepBase.Height - 12;
    /// <summary>
    /// Make registers the movement under this name and Setup plays it by the same one.
    /// </summary>
    private const string Sparkle = nameof(Sparkle);

    public required Text stepText { get; init; }
    public required Text stepDetailText { get; init; }
    public required ArtView itemImage { get; init; }
    public required Text costText { get; init; }
    public required Text balloonText { get; init; }
    public required FrameIcon gift { get; init; }

    /// <summary>Only special steps have it.</summary>
    public required SceneObject effectObj { get; init; }

    public static StepPanel Make(UiKit ui, float width, bool isNow)
    {
        const int GiftSize = 66,
            CostSize = 42;
        var color = isNow ? Tint.Ink : Tint.White;
        var (step, detail, cost, balloon) = (
            ui.Label("", new TextStyle(29, 900), color, width - 60),
            ui.Label("", new TextStyle(26, 700), color, width - 110),
            ui.Label("", new TextStyle(34, 900) { Lean = .12f }, isNow ? Tint.LimeText : Tint.LimeHigh, width - 110 - CostSize),
            ui.Label("", new TextStyle(25, 700), color, width - 40)
        );
        foreach (var text in new[] { step, detail, cost, balloon })
            text.Overflow = Overflow.Fit;
        var (item, gift) = (ui.Art(CostSize, CostSize), ui.FrameIcon(GiftSize));
        var effect = ui.Picture(Surfaces.Icon("star", 52, Tint.GoldHigh, Tint.Gold));
        // Shrinks and dims, springs back, then rests for 2.4 s. It ends as it began, so the repeat
        // is smooth.
        ui.States(
            effect.Owner,
            (
                Sparkle,
                Move.Fade(1, .5f, .7f)
                    .With(Move.Scale(1, .7f, .7f, Eases.InOutSine))
                    .Then(Move.Fade(.5f, 1, .5f).With(Move.Scale(.7f, 1, .5f, Eases.OutBack)))
                    .Then(Move.Hold(2.4f))
                    .Repeat()
            )
        );
        var field = ui.Surface(
            isNow
                ? Surfaces.Slat("step now", Body, (Tint.LimeHigh, Tint.Lime), shadow: .3f)
                : Surfaces.Slat("step", Body, (Tint.Night600, Tint.Night800), .92f, edge: .28f),
            width,
            Body,
            UiKit.TopLeft(step, 30, 8),
            UiKit.TopLeft(detail, 26, 44),
            UiKit.TopLeft(item, 22, 74),
            UiKit.TopLeft(cost, 26 + CostSize, 74),
            UiKit.TopLeft(balloon, 18, 118),
            UiKit.At(gift, 1, .5f, -48, 4),
            UiKit.At(effect, 1, 1, -24, -4)
        );
        return field.Owner.Add(
            new StepPanel
            {
                stepText = step,
                stepDetailText = detail,
                itemImage = item,
                costText = cost,
                balloonText = balloon,
                gift = gift,
                effectObj = effect.Owner,
            }
        );
    }

    public void Setup(gasha_pack.Data pack, int steps, bool isFinal)
    {
        var count = DrawTerms.CountOf(Master, pack.gasha_pack_id);
        // The final step gets words of its own, without numbers, since the draw stays on it.
        stepText.Content = isFinal ? Words.Of(World, Texts.Gas.StepStays) : Words.Of(World, Texts.Gas.StepOf, pack.step_number, steps);
        stepDetailText.Content = Words.Of(World, count > 1 ? Texts.Gas.StepFighters : Texts.Gas.DrawOne, count);
        itemImage.Show(PictureBundles.Icon((ItemCategory.Type)pack.consume_item_type, pack.consume_item_id));
        // A price below 1 is shown as a word and not as 0.
        costText.Content = pack.consume_item_num < 1 ? Words.Of(World, Texts.Com.Free) : Numbers.Grouped(pack.consume_item_num);
        // A negative id means that the step has no detail: the balloon is empty here, and the gift
        // below gets an empty list. 0 still counts as an id.
        balloonText.Content = pack.step_detail_id < 0 ? "" : Words.Of(World, Kind.GASHA_BALLOON, pack.step_detail_id);
        effectObj.Active = pack.step_type == 1;
        // Played only while the star is active. The controller is expected on the same object,
        // where Make set up its states.
        if (effectObj.Active)
            effectObj.Get<AnimationContller>()!.Play(Sparkle, isLoop: true);
        gift.ShowGift(pack.step_detail_id < 0 ? [] : DrawGifts.Of(pack), isCounted: true);
        // The gift is only to be looked at here, so its button gives up its touches.
        gift.button!.raycastField!.IsTouchTarget = false;
    }
}
