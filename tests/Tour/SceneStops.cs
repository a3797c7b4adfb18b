using Vortan.Data.Master;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Scenario.Play;

namespace Vortan.Tour;

/// <summary>The scenes that a story tells before and after its battles.</summary>
internal static class SceneStops
{
    public static IEnumerable<Stop> All =>
    [
        new("scene", v => { v.Open("StoryList"); Begin(v, 0); Read(v); }),
        new("scene-2", v => Turn(v)),
        new("scene-3", v => Turn(v)),
        new("scene-4", v => Turn(v)),
    ];

    /// <summary>As if the player had chosen this episode of the first chapter.</summary>
    private static void Begin(Visitor v, int episode)
    {
        using var _ = v.Host.World.Enter();
        var master = DataBaseRoot.Original;
        StoryScenes.Begin(SceneRoot.Instance, master.story_master.GetData(master.story_main.data[episode].story_master_normal_id)!);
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
