/*
 * Builds an ordered script of named stops, each pairing a name with a lambda that drives a Visitor
 * through taps, drags, keys and raw touches, then lets frames run. Most stops walk the pages of
 * the WidgetGallery scene, going through Choose, which opens the scene when needed and taps a
 * page's tab. Several have no Choose of their own and go on from the page and state the stop
 * before left, so moving or dropping a stop can change what later ones touch. The last stop leaves
 * the gallery for a fight and shows the filters side by side, one camera each.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Game.Debug;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tour;

/// <summary>The gallery of widgets, touched as a player would, and every filter on a 3D stage.</summary>
public static class Widgets
{
    /// <summary>
    /// Height of the tab row as a fraction of the screen, used by Choose; the other heights in the
    /// stops are written out where they are used.
    /// </summary>
    private const float TabsY = .035f;

    /// <summary>
    /// Builds a new list on each read, but the lambdas touch nothing until a stop is run.
    /// </summary>
    public static IEnumerable<Stop> Stops =>
        [
            new(
                "gallery-lists",
                v =>
                {
                    v.Open("WidgetGallery");
                    // The sleeps add up to at least two seconds of real time over 40 frames, so
                    // work on other threads can go on between frames, which running the frames
                    // alone would not ensure.
                    for (var i = 0; i < 40; i++)
                    {
                        Thread.Sleep(50);
                        v.Frames(1);
                    }
                }
            ),
            // A throw: the numbers of this stop are those of a list at full speed.
            new(
                "gallery-lists-in-motion",
                v =>
                {
                    // Needs the list page the stop before opened. No idle frames follow the last
                    // drag, so the list has no time to settle before the stop ends.
                    for (var i = 0; i < 6; i++)
                        v.Drag(.5f, .5f, .5f, .2f, 4);
                }
            ),
            new(
                "gallery-keys",
                v =>
                {
                    Choose(v, 0);
                    // Two Downs come after End, so the stop also covers what Down does from there.
                    // Each key gets 40 frames before the next.
                    foreach (var key in new[] { Key.Down, Key.Down, Key.Down, Key.End, Key.Down, Key.Down })
                    {
                        v.Press(key);
                        v.Frames(40);
                    }
                }
            ),
            new(
                "gallery-pages",
                v =>
                {
                    Choose(v, 1);
                    v.Drag(.7f, .45f, .3f, .45f, 4);
                    v.Frames(10);
                }
            ),
            new(
                "gallery-controls",
                v =>
                {
                    Choose(v, 2);
                    v.Tap(.55f, .235f);
                    v.Frames(20);
                }
            ),
            new(
                "gallery-actions",
                v =>
                {
                    Choose(v, 3);
                    v.Frames(60);
                    v.Tap(.41f, .83f);
                    v.Tap(.94f, .193f);
                    v.Frames(20);
                }
            ),
            new(
                "gallery-more",
                v =>
                {
                    Choose(v, 3);
                    v.Drag(.5f, .5f, .5f, .2f, 8);
                    v.Frames(60);
                    v.Tap(.5f, .49f);
                    v.Frames(20);
                    v.Tap(.75f, .79f);
                    v.Frames(20);
                }
            ),
            new(
                "gallery-search",
                v =>
                {
                    // Starts on page 3, where the stop before ended. The five frames after the tap
                    // give the tapped field time to be ready for the typed letter.
                    v.Tap(.2f, .193f);
                    v.Frames(5);
                    v.Host.Input.Type("r");
                    v.Frames(50);
                }
            ),
            new(
                "gallery-actions-keys",
                v =>
                {
                    Choose(v, 3);
                    foreach (
                        var key in new[] { Key.Down, Key.Down, Key.Left, Key.Enter, Key.Right, Key.Right, Key.Enter, Key.Down, Key.Enter }
                    )
                    {
                        v.Press(key);
                        v.Frames(12);
                    }
                }
            ),
            new(
                "gallery-numbers",
                v =>
                {
                    Choose(v, 4);
                    v.Frames(20);
                }
            ),
            new(
                "gallery-effects",
                v =>
                {
                    Choose(v, 5);
                    v.Wait(2);
                }
            ),
            .. new[] { "focus", "streaks" }.Select(
                (name, i) =>
                    new Stop(
                        $"gallery-{name}",
                        v =>
                        {
                            // Only "focus" picks the page; "streaks" relies on still being there.
                            if (i == 0)
                                Choose(v, 5);
                            // Aims at the middle of the second and third of three equal parts of a
                            // span .945 wide that starts at .03: i = 0 gives .5025, i = 1 gives
                            // .8175.
                            v.Tap(.03f + .945f * (i + 1.5f) / 3, .143f);
                            v.Frames(70);
                        }
                    )
            ),
            new(
                "gallery-ghost",
                v =>
                {
                    v.Tap(.91f, .104f);
                    v.Frames(20);
                }
            ),
            new(
                "gallery-motion",
                v =>
                {
                    Choose(v, 6);
                    v.Wait(2);
                }
            ),
            new(
                "gallery-pinch",
                v =>
                {
                    v.Frames(60);
                    var input = v.Host.Input;
                    // Two fingers, with ids 0 and 2, spread around x = .4 at a height of .8. They
                    // begin .08 from the centre, at .32 and .48, and end .224 from it, at .176 and
                    // .624. Both are sent before the frame runs, so each frame sees the pair move
                    // together. Step 0 must begin and step 12 must end the touches.
                    for (var i = 0; i <= 12; i++)
                    {
                        foreach (var side in new[] { -1, 1 })
                            input.Touch(
                                side + 1,
                                i == 0 ? TouchPhase.Began
                                    : i == 12 ? TouchPhase.Ended
                                    : TouchPhase.Moved,
                                input.ScreenSize * new Vector2(.4f + side * (.08f + i * .012f), .8f)
                            );
                        v.Frames(1);
                    }
                    v.Frames(10);
                }
            ),
            new(
                "gallery-sweep",
                v =>
                {
                    Choose(v, 6);
                    v.Tap(.73f, .932f);
                    v.Frames(16);
                }
            ),
            // The sweep of the stop before takes touches until it has passed.
            new(
                "gallery-gestures",
                v =>
                {
                    Choose(v, 9);
                    v.Wait(1);
                }
            ),
            new(
                "gallery-cards",
                v =>
                {
                    v.Frames(60);
                    Choose(v, 7);
                    v.Wait(2);
                }
            ),
            new(
                "rank-up",
                v =>
                {
                    v.Tap(.742f, .693f);
                    // Waits on the scene itself, since the cut-in must be both current and enabled
                    // before the 24 frames are counted.
                    v.Until(() => SceneRoot.Instance.currentScene is RankupCutin { isSceneEnable: true }, "the cut-in");
                    v.Frames(24);
                }
            ),
            new(
                "gallery-pictures",
                v =>
                {
                    Choose(v, 8);
                    v.Wait(6);
                }
            ),
            new(
                "gallery-dragged",
                v =>
                {
                    foreach (var (phase, x) in new[] { (TouchPhase.Began, .2f), (TouchPhase.Moved, .4f), (TouchPhase.Moved, .46f) })
                    {
                        // Touch takes screen units, unlike the fractions given to Tap, hence the
                        // product with ScreenSize.
                        v.Host.Input.Touch(0, phase, v.Host.Input.ScreenSize * new Vector2(x, .2f));
                        v.Frames(20);
                    }
                    // Lifts the finger where it last moved, so that touch 0 is not still down when
                    // the next stop begins.
                    v.Host.Input.Touch(0, TouchPhase.Ended, v.Host.Input.ScreenSize * new Vector2(.46f, .2f));
                }
            ),
            new(
                "between-screens",
                v =>
                {
                    v.Open("WidgetGallery");
                    using var _ = v.Host.World.Enter();
                    // Asks for the change inside the entered world and runs no frames afterwards,
                    // so the stop ends with the change only just requested.
                    SceneRoot.Instance.ChangeScene("DebugMenu");
                }
            ),
            new("debug-menu", v => v.Open("DebugMenu")),
            new("all-filters", AllFilters),
        ];

    /// <summary>
    /// Opens the gallery only if another scene is current, so a page change within it keeps the
    /// scene's state. The tap lands mid-tab: with ten pages, page 3 would be tapped at x = .35. The
    /// 30 frames let the page change play before the caller goes on. Pages count from 0 and must
    /// stay below PageCount.
    /// </summary>
    private static void Choose(Visitor visitor, int page)
    {
        if (SceneRoot.Instance.CurrentSceneTag != "WidgetGallery")
            visitor.Open("WidgetGallery");
        visitor.Tap((page + .5f) / WidgetGallery.PageCount, TabsY);
        visitor.Frames(30);
    }

    /// <summary>One fight, seen by a camera for each filter.</summary>
    private static void AllFilters(Visitor visitor)
    {
        var fight = visitor.Fight("Sela", "Dax");
        visitor.Frames(20);
        // The fight's own camera is turned off so that the picture comes from the cameras added
        // below.
        fight.Camera.Enabled = false;
        visitor.WithoutErrors(() =>
        {
            // One turn more than there are filters; the extra one is for the ghost.
            for (var i = 0; i < WidgetGallery.Filters.Length + 1; i++)
            {
                // Lays out two columns of quarter-height cells, going down from y = .75: i = 0 is
                // at (0, .75), i = 3 at (.5, .5), i = 7 at (.5, 0). Eight cells fill the unit
                // square, so a ninth would fall below it.
                var camera = fight.AddCamera(new Box(i % 2 * .5f, 1 - (i / 2 + 1) * .25f, .5f, .25f));
                if (i < WidgetGallery.Filters.Length)
                {
                    // Make may give null, and that cell then shows the fight unfiltered.
                    if (WidgetGallery.Filters[i].Make() is { } filter)
                        camera.Owner.Add(filter);
                }
                else
                    Haunt(fight, camera);
            }
            visitor.Frames(3);
        });
    }

    /// <summary>
    /// Gives the camera a ghost of the defender, which needs a second camera. That watcher covers
    /// the whole of its own 540 by 480 target instead of a cell on screen, and its mask has only
    /// bit 5 set. The effect goes on the owner of the visible camera, not on the watcher's.
    /// </summary>
    private static void Haunt(TestFight fight, Camera camera)
    {
        var watcher = fight.AddCamera(new Box(0, 0, 1, 1));
        (watcher.Depth, watcher.Target, watcher.Mask) = (-5, new RenderTarget("ghost", 540, 480), 1u << 5);
        camera.Owner.Add(WidgetGallery.Ghost(watcher, fight.Defender.Owner, TestFight.Bone(fight.Defender, "b_C_Chest")));
    }
}
