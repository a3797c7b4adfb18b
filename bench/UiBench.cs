/*
 * Times how long a canvas takes to prepare its draw list, first with 10,000 images and then with
 * 1,000 texts, each in a world of its own. Report runs each case some rounds untimed, then prints
 * the mean time and the bytes allocated per round. The cases in one world share a canvas and build
 * on each other, so the first preparation has to come before them. The batch counts show what
 * would go on to be drawn.
 */
using System.Diagnostics;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;

namespace Vortan.Bench;

/// <summary>What a menu screen costs before anything reaches the graphics card.</summary>
public static class UiBench
{
    public static void Run(bool quick)
    {
        var rounds = quick ? 50 : 500;
        var screen = new Vector2(1080, 1920);

        using (var world = new World())
        using (world.Enter())
        {
            // All images share one sprite, so the number of batches printed below shows how far
            // they are drawn together.
            var (canvas, sprite) = (NewCanvas(), new Sprite("cell", new Texture("cell", 32, 32)));
            for (var i = 0; i < 10_000; i++)
                Child(canvas, i).Add(new Image { Sprite = sprite });
            // The first preparation goes untimed, so the cases below measure updates and not the
            // initial build.
            canvas.Prepare(screen);
            var moving = canvas.Owner.Children[0].Rect;
            Report(
                "ui.images10000.oneMoves",
                rounds,
                () =>
                {
                    // Moves one image of the 10,000 a step further each round, so no round finds
                    // the canvas unchanged.
                    moving.AnchoredPosition += Vector2.One;
                    canvas.Prepare(screen);
                }
            );
            // Nothing changes between these rounds, which leaves the cost of a screen at rest.
            Report("ui.images10000.steady", rounds, () => canvas.Prepare(screen));
            Console.WriteLine($"ui.images10000.draws {canvas.DrawList.Batches.Count} calls");
        }

        using (var world = new World())
        using (world.Enter())
        {
            var canvas = NewCanvas();
            new SceneObject("input").Add(new PointerInput());
            var texts = new Text[1000];
            for (var i = 0; i < texts.Length; i++)
                texts[i] = Child(canvas, i).Add(new Text { Style = new(30), Content = $"Harbour watch {i}" });
            // Started after the texts exist, so it covers their first preparation and not their
            // creation.
            var clock = Stopwatch.StartNew();
            canvas.Prepare(screen);
            Console.WriteLine($"ui.texts1000.first {clock.Elapsed.TotalMilliseconds:0.00} ms");
            var number = 0;
            // Runs a tenth of the rounds, but at least 5: 50 in a full run and 5 in a quick one.
            Report(
                "ui.texts1000.allChange",
                Math.Max(5, rounds / 10),
                () =>
                {
                    // A new number each round gives all texts new content. Building the 1,000
                    // strings counts towards the time and the allocated bytes.
                    number++;
                    foreach (var text in texts)
                        text.Content = $"Harbour watch {number}";
                    canvas.Prepare(screen);
                }
            );
            var input = InputQueue.Of(world);
            Report(
                "ui.texts1000.steadyFrame",
                rounds,
                () =>
                {
                    // The input moves on before the world steps, so the step works with the new
                    // frame's input.
                    input.NextFrame();
                    world.Step(1 / 60f);
                    canvas.Prepare(screen);
                }
            );
            Console.WriteLine($"ui.texts1000.draws {canvas.DrawList.Batches.Count} calls");
        }
    }

    private static Canvas NewCanvas() => new SceneObject("canvas", null, new RectTransform()).Add(new Canvas());

    private static SceneObject Child(Canvas canvas, int number)
    {
        var child = new SceneObject("child", canvas.Owner, new RectTransform { SizeDelta = new(300, 40) });
        // Places 100 children to a row, 8 units apart: number 250 lies at x = 0, y = -384. At 300
        // by 40 units they overlap heavily.
        child.Rect.AnchoredPosition = new(number % 100 * 8 - 400, number / 100 * 8 - 400);
        return child;
    }

    private static void Report(string name, int rounds, Action round)
    {
        // Warm-up rounds that don't count: 103 for 500 rounds, 13 for 50 and 4 for 5.
        for (var i = 0; i < rounds / 5 + 3; i++)
            round();
        // The stopwatch is created before the bytes are read, so its own allocation isn't counted.
        var (clock, bytes) = (Stopwatch.StartNew(), GC.GetAllocatedBytesForCurrentThread());
        for (var i = 0; i < rounds; i++)
            round();
        // Means over all rounds. The byte division drops the remainder, so 400 bytes in 500 rounds
        // print as 0.
        var (ms, allocated) = (clock.Elapsed.TotalMilliseconds / rounds, (GC.GetAllocatedBytesForCurrentThread() - bytes) / rounds);
        Console.WriteLine($"{name} {ms:0.000} ms");
        Console.WriteLine($"{name}.allocated {allocated} bytes");
    }
}
