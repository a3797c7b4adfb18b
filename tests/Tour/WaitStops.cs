using System.Diagnostics;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Battle;
using Vortan.Game.Results;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;

namespace Vortan.Tour;

/// <summary>
/// What a player waits for around each battle: <c>--start new --open Home --waits 3</c>. The game runs at its own pace, and each change
/// of what he sees is told with the time since the last one, the processor time of it and its longest frame.
/// </summary>
internal static class WaitStops
{
    /// <summary>The same from the first victory of a new player into his first stage: <c>--start new --only waits-first</c>.</summary>
    public static Stop First =>
        new(
            "waits-first",
            static v =>
            {
                using var _ = v.Host.World.Enter();
                StartStops.Begin(v);
                Watch(v, static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true });
                StartStops.Fight(v);
                StartStops.Exhaust(isWon: true);
                Watch(v, static () => SceneRoot.Instance.activeScene is OpeningMovieScene { isSceneEnable: true });
                Watch(v, static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true });
            }
        );

    public static IEnumerable<Stop> Of(int battles) =>
        Enumerable.Range(0, battles).Select(static i => new Stop($"waits-{i + 1}", v => Play(v, i)));

    private static void Play(Visitor v, int before)
    {
        using var _ = v.Host.World.Enter();
        var root = SceneRoot.Instance;
        if (before == 0)
        {
            var ended = root.Run(root.UpdateTutorialGroupProc(UserData.TutorialData.TUTORIAL_GROUP_MAX + 1));
            v.Until(() => ended.IsDone, "the end of the lessons");
        }
        v.Open("StoryList");
        var stage = DataBaseRoot.Original.story_master.GetData(DataBaseRoot.Original.story_main.data[before].story_master_normal_id)!;
        root.Run(new StoryBattle(root, stage).Start(ring: [HourStops.Wren]));
        Watch(v, static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true });
        StartStops.Fight(v);
        StartStops.Exhaust(isWon: true);
        Watch(v, static () => SceneRoot.Instance.currentScene is BattleResultStory { isSceneEnable: true, answers.Active: true });
        // Fingers that still hurry on what is told press nothing.
        v.Wait(1);
        StartStops.Press(v, "Continue");
        Watch(v, static () => SceneRoot.Instance.currentScene is StoryList { isSceneEnable: true });
    }

    /// <summary>Runs the game as its window does until the condition holds.</summary>
    private static void Watch(Visitor v, Func<bool> isOver)
    {
        var (root, general) = (SceneRoot.Instance, GeneralRoot.Instance);
        var (clock, all, used, seen, frames, longest, last) = (
            Stopwatch.StartNew(),
            Stopwatch.StartNew(),
            Environment.CpuUsage.TotalTime,
            Seen(),
            0,
            0.0,
            Stopwatch.GetTimestamp()
        );
        v.Host.Run(() =>
        {
            frames++;
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(last).TotalMilliseconds);
            last = Stopwatch.GetTimestamp();
            if (seen != Seen() || isOver())
            {
                var now = Environment.CpuUsage.TotalTime;
                Console.WriteLine(
                    $"  {seen, -60} {clock.ElapsedMilliseconds, 6} ms {frames, 4} frames, longest {longest, 4:0} ms, cores {(now - used).TotalMilliseconds, 6:0} ms"
                );
                (seen, frames, longest, used) = (Seen(), 0, 0, now);
                clock.Restart();
            }
            if (all.Elapsed.TotalSeconds > 90)
                throw new TimeoutException($"still {seen}");
            // What comes between is closed as a player does.
            if (root.currentScene is Game.Scenario.StoryDemo { isSceneEnable: true } story)
                story.OnSkip();
            return isOver();
        });

        string Seen() =>
            (general.UIFade.display ? "covered: " : "")
            + root.currentScene?.sceneTag
            + (root.activeScene is BattleScene { Ring.Session: not null } battle ? $" {battle.Ring.Battle.currentFlowRole}" : "")
            + (root.isChange ? " changing" : "")
            + (root.currentScene?.isSceneEnable == true ? " free" : "");
    }
}
