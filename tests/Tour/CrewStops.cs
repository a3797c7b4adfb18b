/*
 * Walks through a crew's pages as one continuous story: without a crew, finding one, its race, its
 * log and rankings, and the result with its prizes. The stops hang together by their order, since
 * most begin with a tap or a press on the page the one before left open; run alone, they would
 * find other things under the finger. Some wait for a named page, others only let time pass.
 */
using Vortan.Game.Shell;

namespace Vortan.Tour;

/// <summary>A week in a crew: coming aboard, the race, the others, and what the race brings.</summary>
internal static class CrewStops
{
    /// <summary>
    /// Arguments for Tap, between 0 and 1: Middle goes in first, Prompt and Again second. Several
    /// stops share them, so a changed value moves the finger in each.
    /// </summary>
    private const float Middle = .5f,
        Prompt = .9f,
        Again = .77f;

    public static IEnumerable<Stop> All =>
        [
            // A crew's page means nothing to somebody who is no longer in one.
            new(
                "crew-none",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // Asks for the battle history but waits for a dialog, which is what must come
                    // up here; the next stop answers it with OK and lands at Home.
                    SceneRoot.Instance.ChangeScene("CargoBattleHistory");
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "crew-none-home",
                v =>
                {
                    OpenStops.Press(v, "OK");
                    v.Reach("Home");
                }
            ),
            new("crew-find", v => v.Open("CargoSearch")),
            new(
                "crew-begin",
                v =>
                {
                    v.Tap(.83f, .32f);
                    OpenStops.Press(v, "Yes");
                    v.Wait(2);
                }
            ),
            new(
                "crew-rival",
                v =>
                {
                    v.Tap(Middle, Prompt);
                    v.Wait(2);
                }
            ),
            new(
                "crew-home",
                v =>
                {
                    v.Tap(Middle, Prompt);
                    v.Wait(1);
                }
            ),
            // Impatient fingers: the page stays whole, and nothing is told twice.
            new(
                "crew-again",
                v =>
                {
                    // Four taps at one spot with 4 frames after each, 16 in all, so that a later
                    // tap can arrive while the page is still busy with an earlier one.
                    for (var i = 0; i < 4; i++)
                    {
                        v.Tap(Middle, Again);
                        v.Frames(4);
                    }
                }
            ),
            new(
                "crew-other",
                v =>
                {
                    v.Wait(1);
                    v.Tap(.9f, .2f);
                    v.Reach("CargoDetailDialog");
                }
            ),
            new(
                "crew-members",
                v =>
                {
                    // Closes the detail dialog of the stop before, so that Members is pressed on
                    // the page beneath it.
                    OpenStops.Press(v, "Close");
                    OpenStops.Press(v, "Members");
                }
            ),
            new(
                "crew-log",
                v =>
                {
                    OpenStops.Press(v, "back");
                    OpenStops.Press(v, "Crew log");
                }
            ),
            new(
                "crew-talk",
                v =>
                {
                    v.Tap(Middle, .22f);
                    v.Reach("CargoLogThread");
                }
            ),
            new("crew-answer", v => OpenStops.Press(v, "Reply")),
            new(
                "crew-rankings",
                v =>
                {
                    // Undoes three steps before going on: Close leaves the reply, the first back
                    // the thread, the second back the log.
                    OpenStops.Press(v, "Close");
                    OpenStops.Press(v, "back");
                    OpenStops.Press(v, "back");
                    OpenStops.Press(v, "Rankings");
                }
            ),
            new(
                "crew-past",
                v =>
                {
                    OpenStops.Press(v, "back");
                    OpenStops.Press(v, "Past races");
                }
            ),
            new(
                "crew-result",
                v =>
                {
                    OpenStops.Press(v, "back");
                    OpenStops.Press(v, "+168");
                    v.Tap(Middle, Again);
                    v.Wait(2);
                }
            ),
            new(
                "crew-prizes",
                v =>
                {
                    v.Tap(Middle, Prompt);
                    v.Wait(1);
                }
            ),
        ];
}
