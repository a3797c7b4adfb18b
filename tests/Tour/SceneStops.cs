using Vortan.Data.Master;
using Vortan.Engine.Input;
using Vortan.Game.Home;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Scenario.Play;

namespace Vortan.Tour;

/// <summary>The scenes that a story tells before and after its battles.</summary>
internal static class SceneStops
{
    public static IEnumerable<Stop> All =>
    [
        new("scene", v => { Begin(v, 0); Read(v); }),
        .. Enumerable.Range(2, 4).Select(page => new Stop($"scene-{page}", Turn)),
        new("scene-log", v => { v.Tap(.47f, .755f); v.Reach("StoryDemoBackLog"); }),
        new("scene-on", v => { v.Press(Key.Back); v.Reach("StoryDemo"); Turn(v); Turn(v); }),
        new("scene-choice", v => { Turn(v); v.Tap(.5f, .5f); v.Frames(40); }),
        new("scene-cutin", v => { v.Tap(.5f, .68f); v.Frames(34); }),
        new("scene-skip", v => { Read(v); v.Tap(.88f, .755f); v.Reach("CommonDialog"); }),
        new("scene-over", v => { v.Tap(.72f, .57f); v.Until(() => SceneRoot.Instance.CurrentSceneTag == "Battle", "the battle", 40); v.Frames(60); }),
        new("story-scenes-box", v => { v.HearsScenes = false; v.Open("StoryList"); v.Frames(30); }),
        // One picture of each place and most people.
        .. Enumerable.Range(1, 7).Select(episode => new Stop($"scenes-{episode + 1}", v =>
        {
            Begin(v, episode);
            for (var page = 0; page < 4; page++) { Read(v); if (page < 3) v.Tap(.5f, .5f); v.Frames(10); }
        })),
        new("scene-news", v =>
        {
            using var _ = v.Host.World.Enter();
            v.HearsScenes = false;
            v.Open("Home");
            v.HearsScenes = true;
            SceneRoot.Instance.ChangeInstantScene("EventNoticeDemoScene", () => ((EventNoticeDemoScene)SceneRoot.Instance.activeScene!).Setting([20101], "Home"));
            v.Reach("StoryDemo");
            Read(v);
        }),
        new("scene-news-2", v => { for (var i = 0; i < 3; i++) Turn(v); v.Tap(.5f, .5f); v.Frames(60); }),
        new("scene-news-home", v => { v.HearsScenes = false; v.Reach("Home"); }),
    ];

    /// <summary>As if the player had chosen this episode of the first chapter.</summary>
    private static void Begin(Visitor v, int episode)
    {
        v.HearsScenes = false;
        v.Open("StoryList");
        v.HearsScenes = true;
        using var _ = v.Host.World.Enter();
        var master = DataBaseRoot.Original;
        StoryScenes.Of(v.Host.World).IsToldAgain = true;
        SceneRoot.Instance.BeginStory(master.story_master.GetData(master.story_main.data[episode].story_master_normal_id)!);
        v.Reach("StoryDemo");
    }

    /// <summary>Until all words of the page are there.</summary>
    private static void Read(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        var page = ((StoryDemo)SceneRoot.Instance.currentScene!).ScenarioEngineStarter.Engine.Page;
        v.Until(() => page.Status == PageStatus.Waiting, "the end of the words");
        v.Frames(40);
    }

    private static void Turn(Visitor v)
    {
        v.Tap(.5f, .5f);
        v.Frames(10);
        Read(v);
    }
}
