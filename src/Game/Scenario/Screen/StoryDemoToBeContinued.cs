/*
 * Runs a band from the left edge across the screen, lets a finger halt it once, then brings in the
 * words and fades the band away. Init has to come before Play: it switches the object on, hides
 * the words and stores the width by which Grow divides. Play waits for the routine of Grow and
 * looks at IsHold in each frame. Afterwards the object stays active with its words, until
 * something like StoryDemo.ClearStage switches it off.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>
/// The end of a chapter: a band runs across the screen, and then the words come, which stay when the band has gone. A finger on the band
/// holds it for a while.
/// </summary>
public sealed class StoryDemoToBeContinued : Component
{
    private const int Height = 150;
    private const float LongestHold = 3;

    /// <summary>
    /// Seconds for one screen width, not for the whole run, which goes further than that.
    /// </summary>
    private float baseTime = .5f,
        length;

    public required Image objectHeadImage { get; init; }
    public required Image objectTailImage { get; init; }
    public required Text continuedText { get; init; }
    public required StoryDemoToBeContinuedObject touchObject { get; init; }

    public static StoryDemoToBeContinued Make(UiKit ui)
    {
        var tail = ui.Surface(Surfaces.Slat("continued", Height, (Tint.LimeHigh, Tint.Lime), shadow: .4f), 10, Height);
        var head = ui.Icon("kite", 120, Tint.Ink, Tint.LimeLip);
        var text = ui.Label(
            "",
            new TextStyle(66, 900)
            {
                Lean = .2f,
                Outline = 8,
                OutlineColor = Color.White,
            },
            Tint.Ink,
            860,
            Align.Center
        );
        var touch = tail.Owner.Add(new StoryDemoToBeContinuedObject());
        tail.IsTouchTarget = true;
        var root = ui.Node(
            "to be continued",
            1080,
            Height,
            UiKit.At(tail, 0, .5f),
            UiKit.At(head, 0, .5f, 110),
            UiKit.At(text, .5f, .5f, 50)
        );
        // With the pivot on the left edge, a new width moves only the right end, so the band grows
        // across the screen instead of out of its middle.
        tail.Owner.Rect.Pivot = new(0, .5f);
        root.Active = false;
        return root.Add(
            new StoryDemoToBeContinued
            {
                objectHeadImage = head,
                objectTailImage = tail,
                continuedText = text,
                touchObject = touch,
            }
        );
    }

    public void Init(float width)
    {
        (length, Owner.Rect.Width, Owner.Active) = (width, width, true);
        (continuedText.Alpha, objectHeadImage.Alpha, objectTailImage.Alpha) = (0, 1, 1);
        OnUpdateWidthTo(0);
    }

    public void SetText(string text) => continuedText.Content = text;

    public void SetTime(float time) => baseTime = time;

    public IEnumerator Play()
    {
        // The band ends two heights past the far edge: at 1380 for a width of 1080. By the rule in
        // Grow that takes .5 * 1380 / 1080, about .64 seconds.
        var finish = length + 2 * Height;
        Tween.Between(
            this,
            1,
            1.1f,
            1,
            scale => objectHeadImage.Transform.LocalScale = new(scale, 1, 1),
            Eases.OutBack,
            WrapMode.PingPong,
            "pulse"
        );
        var moving = Grow(0, finish);
        while (!moving.IsDone && !touchObject.IsHold)
            yield return null;
        // A run that is done skips the hold, even if a finger has come down in the same frame.
        if (!moving.IsDone)
        {
            // One hold stops the band, and not for ever.
            moving.Stop();
            for (var held = 0f; touchObject.IsHold && held < LongestHold; held += World.Clock.Delta)
                yield return null;
            // Nothing looks at the finger any more, so a second press can't stop the band. The
            // time shrinks with the way that is left: from 690 to 1380 it is half of the full run.
            yield return Grow(objectTailImage.Owner.Rect.Width, finish);
        }
        yield return Tween.Between(this, 0, 1, .5f, alpha => continuedText.Alpha = alpha, Eases.OutCubic);
        yield return Tween.Between(this, 1, 0, 1, alpha => objectTailImage.Alpha = alpha, Eases.Named("easeInCirc"));
    }

    public void OnUpdateWidthTo(float width) => objectTailImage.Owner.Rect.Width = width;

    private Routine Grow(float from, float to) =>
        Tween.Between(this, from, to, baseTime * (to - from) / length, OnUpdateWidthTo, Eases.OutCubic, name: "move");
}

/// <summary>Knows whether a finger rests on it.</summary>
public sealed class StoryDemoToBeContinuedObject : Component, IPressHandler
{
    public bool IsHold { get; private set; }

    public void OnPointerDown(PointerEvent pointer) => IsHold = true;

    public void OnPointerUp(PointerEvent pointer) => ReleaseHold();

    /// <summary>
    /// A finger that slides off the band lets go of it just as a lifted one does.
    /// </summary>
    public void OnPointerExit(PointerEvent pointer) => ReleaseHold();

    public void ReleaseHold() => IsHold = false;
}
