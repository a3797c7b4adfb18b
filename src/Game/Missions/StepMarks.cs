/*
 * Draws a row of numbered marks and repaints them for the present step. Make builds the surface,
 * number, check and animation states of each mark once and keeps them in the component. Show then
 * compares each mark's place with the step; call it after Make, because only Show decides between
 * number and check.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Missions;

/// <summary>Numbered marks above a choice in steps: what is done, the present step, and what follows.</summary>
public sealed class StepMarks : Component
{
    private const int Width = 150,
        Height = 56;

    private sealed record Mark(Image Ground, Text Number, Image Check, AnimationContller States);

    /// <summary>
    /// In order of the steps: the index is the place from 0, while the printed number is one
    /// higher.
    /// </summary>
    private Mark[] marks = [];

    public static StepMarks Make(UiKit ui, int count)
    {
        Mark[] marks =
        [
            .. Enumerable
                .Range(1, count)
                .Select(number =>
                {
                    // Both lie on the same spot in the middle, and Show enables just one of them.
                    var (words, check) = (
                        ui.Label($"{number}", Style.Cell, Tint.White, Width, Align.Center),
                        ui.Icon("check", 40, Tint.Ink)
                    );
                    var ground = ui.Surface(Look(isLit: false), Width, Height, UiKit.At(words, .5f, .5f), UiKit.At(check, .5f, .5f));
                    // The first two set the scale to 1 at once, so a mark that was pulsing doesn't
                    // stay enlarged.
                    var states = ui.States(
                        ground.Owner,
                        ("inactive", Move.Scale(1, 1, 0)),
                        ("done", Move.Scale(1, 1, 0)),
                        ("active", Move.Scale(1, 1.08f, .6f, Eases.InOutSine).Then(Move.Scale(1.08f, 1, .6f, Eases.InOutSine)).Repeat())
                    );
                    return new Mark(ground, words, check, states);
                }),
        ];
        return ui.Row(24, [.. marks.Select(static mark => (Element)mark.Ground)]).Add(new StepMarks { marks = marks });
    }

    /// <param name="step">The present step, from 0. After the last one all are done.</param>
    public void Show(int step)
    {
        foreach (var (place, mark) in marks.Index())
        {
            // With three marks and step 1, the first is lit with a check, the second lit with its
            // number and pulsing, the third dark. Step 3 gives all of them a check.
            mark.Ground.Sprite = Look(isLit: place <= step);
            mark.Number.Color = Style.Color(place <= step ? Tint.Ink : Tint.White);
            (mark.Number.Enabled, mark.Check.Enabled) = (place >= step, place < step);
            mark.States.Play(
                place < step ? "done"
                : place == step ? "active"
                : "inactive"
            );
        }
    }

    private static Sprite Look(bool isLit) =>
        isLit
            ? Surfaces.Slat("step mark lit", Height, (Tint.LimeHigh, Tint.Lime))
            : Surfaces.Slat("step mark", Height, (Tint.Night600, Tint.Night800));
}
