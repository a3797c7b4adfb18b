using Vortan.Engine.Drawing;
using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>Where the player stands among the steps of a draw, and what the next ones bring.</summary>
public sealed class StepBase : Component
{
    public const int Panels = 4,
        Height = 132;
    private const int Gap = 10;

    public required StepPanel[] stepPanels { get; init; }

    public static StepBase Make(UiKit ui, float width)
    {
        var part = (width - Gap * (Panels - 1)) / Panels;
        var panels = Enumerable.Range(0, Panels).Select(i => StepPanel.Make(ui, part, isNow: i == 0)).ToArray();
        return ui.Node("steps", width, Height, [.. panels.Select((panel, i) => (Element)UiKit.TopLeft(panel, i * (part + Gap), 0))])
            .Add(new StepBase { stepPanels = panels });
    }

    public void Setup(gasha_series.Data series, gasha_pack.Data now)
    {
        var steps = DrawTerms.StepsOf(DataBaseRoot.Original, series.gasha_series_id);
        foreach (var (panel, index) in stepPanels.Zip(IndexesOf(now.step_number, steps.Count, series.return_to_head_flag, Panels)))
        {
            panel.Owner.Active = index != null;
            if (index is { } at)
                panel.Setup(steps[at], isFinal: series.return_to_head_flag == 0 && at == steps.Count - 1);
        }
    }

    /// <summary>Which steps stand beside each other: the present one first. After the last come those to which the draw returns, if it
    /// does.</summary>
    public static int?[] IndexesOf(int now, int steps, int head, int panels)
    {
        var indexes = new int?[panels];
        for (var i = 0; i < panels; i++)
        {
            var at = now - 1 + i;
            if (at >= steps && head > 0)
                at = head - 1 + (at - steps) % Math.Max(1, steps - head + 1);
            indexes[i] = at < steps ? at : null;
        }
        return indexes;
    }
}

/// <summary>One step: its number, its price, its gift.</summary>
public sealed class StepPanel : Component
{
    public required Text stepText { get; init; }
    public required Text costText { get; init; }
    public required FrameIcon gift { get; init; }

    /// <summary>Only special steps have it.</summary>
    public required SceneObject effectObj { get; init; }
    public required float width { get; init; }

    public static StepPanel Make(UiKit ui, float width, bool isNow)
    {
        const int GiftSize = 66;
        var color = isNow ? Tint.Ink : Tint.White;
        var (step, cost) = (
            ui.Label("", new TextStyle(29, 900), color, width - 34),
            ui.Label("", new TextStyle(34, 900) { Lean = .12f }, isNow ? Tint.LimeText : Tint.LimeHigh, width - 40)
        );
        foreach (var text in new[] { step, cost })
            text.Overflow = Overflow.Fit;
        var gift = ui.FrameIcon(GiftSize);
        var effect = ui.Picture(Surfaces.Icon("star", 52, Tint.GoldHigh, Tint.Gold));
        var field = ui.Surface(
            isNow
                ? Surfaces.Slat("step now", StepBase.Height - 12, (Tint.LimeHigh, Tint.Lime), shadow: .3f)
                : Surfaces.Slat("step", StepBase.Height - 12, (Tint.Night600, Tint.Night800), .92f, edge: .28f),
            width,
            StepBase.Height - 12,
            UiKit.TopLeft(step, 28, 14),
            UiKit.TopLeft(cost, 20, 66),
            UiKit.At(gift, 1, 0, -46, 42),
            UiKit.At(effect, 1, 1, -24, -8)
        );
        return field.Owner.Add(
            new StepPanel
            {
                stepText = step,
                costText = cost,
                gift = gift,
                effectObj = effect.Owner,
                width = width,
            }
        );
    }

    public void Setup(gasha_pack.Data pack, bool isFinal)
    {
        stepText.Content = Words.Of(World, Kind.GAS, isFinal ? 6004 : 6000, pack.step_number);
        costText.Content = pack.consume_item_num < 1 ? Words.Of(World, Texts.Com.Free) : Numbers.Grouped(pack.consume_item_num);
        effectObj.Active = pack.step_type == 1;
        var gifts = DataBaseRoot.Original.gasha_reward.Rows(static row => row.reward_pack_id, pack.reward_pack_id);
        gift.Owner.Active = gifts.Count > 0;
        if (gifts.Count > 0)
            gift.ShowThing((ItemCategory.Type)gifts[0].item_type, gifts[0].item_id, words: gifts.Count > 1 ? "?" : "");
        gift.button!.raycastField!.IsTouchTarget = false;
    }
}
