/*
 * Supplies the named stops of a tour that starts story scenes and leads a visitor through them by
 * taps, keys and waits. Many stops work on the screen that the stop before them left behind, so
 * the order of the list matters: "scene" only reads the page that "scene-title" brought up. Begin
 * reaches a scene through a story battle, while Open and Tell play one directly. Read, GoOn and
 * Turn then move through its pages by watching the Status of the engine's page. HearsScenes is
 * shared through the visitor: it is set to false on the way to a place and back to true before a
 * scene that is to be seen.
 */
using Vortan.Battle.Btl;
using Vortan.Data.Master;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Scenario.Play;

namespace Vortan.Tour;

/// <summary>The scenes that a story tells before and after its battles.</summary>
internal static class SceneStops
{
    public static IEnumerable<Stop> All =>
        [
            new("scene-faces", static v => SceneFaces.Check(v)),
            .. Enumerable
                .Range(1, 3)
                .Select(static chapter => new Stop($"scene-chapter-{chapter}", v => SceneFaces.ShowChapter(v, chapter))),
            new("scene-threes", static v => SceneFaces.Check(v, 10301, 10302, 30702, 1_040_101, 1_040_201, 1_040_301)),
            new("scene-ahead", static v => SceneFaces.Check(v, 99101, 99102)),
            // For a film of the way there.
            new(
                "scene-way",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // There is no Reach after this, so the change of scenes is still under way
                    // when the action returns. The callback is empty, so nothing is opened by it
                    // afterwards.
                    MainDemoPlay.Play(SceneRoot.Instance, 10101, static () => { });
                }
            ),
            new(
                "scene-letter",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    MainDemoPlay.Play(SceneRoot.Instance, 1_070_101, static () => { });
                    v.Reach("StoryDemo");
                    v.Wait(4);
                }
            ),
            new(
                "scene-title",
                v =>
                {
                    Begin(v, 0);
                    // Begin returns once StoryDemo is reached, without reading. The frames are
                    // counted so that the title shows; the next stop does the reading.
                    v.Frames(70);
                }
            ),
            new("scene", Read),
            .. Enumerable.Range(2, 4).Select(page => new Stop($"scene-{page}", Turn)),
            new(
                "scene-log",
                v =>
                {
                    // Range(2, 4) gives 2, 3, 4 and 5, and each of those stops turns one page, so
                    // the tap finds the scene on its fifth page with all words there.
                    v.Tap(.45f, .772f);
                    v.Reach("StoryDemoBackLog");
                }
            ),
            new(
                "scene-on",
                v =>
                {
                    v.Press(Key.Back);
                    v.Reach("StoryDemo");
                    v.Press(Key.Enter);
                    // Read returns at once while Status is still Waiting from the old page. These
                    // frames give the key time to take effect before Read looks.
                    v.Frames(5);
                    Read(v);
                    v.Press(Key.Space);
                    v.Frames(5);
                    Read(v);
                }
            ),
            new(
                "scene-choice",
                v =>
                {
                    Turn(v);
                    v.Tap(.5f, .5f);
                    v.Frames(40);
                }
            ),
            // Enter shows the first answer; only a second press would choose it.
            new(
                "scene-answer",
                v =>
                {
                    v.Press(Engine.Input.Key.Enter);
                    v.Frames(4);
                }
            ),
            new(
                "scene-cutin",
                v =>
                {
                    v.Tap(.5f, .709f);
                    v.Frames(34);
                }
            ),
            new(
                "scene-skip",
                v =>
                {
                    Read(v);
                    // Skipping asks first. The dialog stays open here, and the stops that follow
                    // answer it with a tap at .72, .57.
                    v.Tap(.88f, .772f);
                    v.Reach("CommonDialog");
                }
            ),
            // For a film of the way into the ring.
            new("scene-leave", static v => v.Tap(.72f, .57f)),
            new(
                "scene-over",
                v =>
                {
                    v.Tap(.72f, .57f);
                    // Only the tag is checked, not isSceneEnable as in "scene-boss", so the frames
                    // after it are what gives the battle time to show itself.
                    v.Until(() => SceneRoot.Instance.CurrentSceneTag == "Battle", "the battle", 40);
                    v.Frames(60);
                }
            ),
            new(
                "scene-after",
                v =>
                {
                    Begin(v, 0);
                    // Begin leaves the visitor in the opening scene with HearsScenes true. Nothing
                    // here skips that scene by hand, so this switch has to come before the fight
                    // is awaited.
                    v.HearsScenes = false;
                    StartStops.Fight(v);
                    StartStops.Win(v);
                    // The result has to be enabled and its answers active, because "Continue" is
                    // one of the buttons pressed next.
                    v.Until(
                        static () => SceneRoot.Instance.currentScene is BattleResultStory { isSceneEnable: true, answers.Active: true },
                        "the result",
                        60
                    );
                    // Has to be true before the press, since the scene after the battle follows
                    // from it and is read below.
                    v.HearsScenes = true;
                    StartStops.Press(v, "Continue");
                    v.Reach("StoryDemo");
                    Read(v);
                }
            ),
            // Whoever ends a chapter comes in with his own, and the story goes on in the ring.
            new(
                "scene-boss",
                v =>
                {
                    const int last = 7;
                    // Episodes count from 0, so 7 is the eighth entry of story_main.data.
                    Begin(v, last);
                    v.HearsScenes = false;
                    // The tag would not be enough here: the scene must be enabled and the ring
                    // must have its session before the frames are counted.
                    v.Until(
                        () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null },
                        "the ring",
                        60
                    );
                    v.Frames(64);
                }
            ),
            new(
                "scene-in-ring",
                v =>
                {
                    v.HearsScenes = true;
                    v.Until(
                        () =>
                        {
                            // The condition is checked again and again, so the taps repeat until
                            // the words come. They are tied to the Battle tag so that none of them
                            // falls on the scene itself and turns its page.
                            if (SceneRoot.Instance.CurrentSceneTag == "Battle")
                                v.Tap(.5f, .5f);
                            return SceneRoot.Instance.CurrentSceneTag == "StoryDemo";
                        },
                        "the words before the fight"
                    );
                    v.Reach("StoryDemo");
                    Read(v);
                }
            ),
            new(
                "scene-in-ring-end",
                v =>
                {
                    v.HearsScenes = false;
                    StartStops.Fight(v);
                    // Switched on between the fight and its end, because the words that follow the
                    // win are the ones to be read.
                    v.HearsScenes = true;
                    using (v.Host.World.Enter())
                        StartStops.Exhaust(isWon: true);
                    v.Until(static () => SceneRoot.Instance.CurrentSceneTag == "StoryDemo", "the words after the fight", 60);
                    v.Reach("StoryDemo");
                    Read(v);
                }
            ),
            new(
                "scene-in-ring-result",
                v =>
                {
                    // The words after the fight are still on when this stop begins. With this at
                    // false the flow can get past them to FlowRole.Result.
                    v.HearsScenes = false;
                    v.Until(
                        static () => SceneRoot.Instance.activeScene is BattleScene { Ring.Battle.currentFlowRole: FlowRole.Result },
                        "the result"
                    );
                    v.Frames(120);
                }
            ),
            // In the archive there is no ring, so the scene brings its place along.
            new("scene-in-ring-again", static v => Tell(v, 10803)),
            // Whoever does not mean it is asked again; whoever does has neither won nor lost.
            new(
                "story-given-up",
                v =>
                {
                    Begin(v, 0);
                    v.HearsScenes = false;
                    StartStops.Fight(v);
                    v.Press(Key.Back);
                    // The first round answers "No", and the Reach that opens the second round
                    // shows that the pause dialog has come back. The second round answers "Yes",
                    // which leads out to StoryList.
                    foreach (var answer in new[] { "No", "Yes" })
                    {
                        v.Reach("StoryBattlePauseDialog");
                        StartStops.Press(v, "Give up");
                        v.Reach("CommonDialog");
                        StartStops.Press(v, answer);
                    }
                    v.Reach("StoryList");
                }
            ),
            new(
                "story-scenes-box",
                v =>
                {
                    v.HearsScenes = false;
                    v.Open("StoryList");
                    v.Frames(30);
                }
            ),
            // One page of each scene that has something of its own.
            .. (
                ((int Id, int Page)[])[(10202, 2), (10301, 3), (10701, 5), (20201, 3), (20501, 3), (30501, 4), (30702, 6), (30702, 12)]
            ).Select(scene => new Stop(
                $"scene-{scene.Id}-{scene.Page}",
                v =>
                {
                    Tell(v, scene.Id);
                    // Tell has already read the first page, so the number counts turns: (10202, 2)
                    // turns twice and ends on the third page.
                    for (var page = 0; page < scene.Page; page++)
                        Turn(v);
                }
            )),
            new(
                "scene-end",
                v =>
                {
                    Tell(v, 10802);
                    for (var page = 0; page < 5; page++)
                        Turn(v);
                    // Tell and five turns make six pages. The last step is a bare tap, since Turn
                    // would go on to wait for the words of another page.
                    v.Tap(.5f, .5f);
                    v.Frames(85);
                }
            ),
            // Everything that scripts can do.
            new("scene-all-1", v => Tell(v, 99901)),
            .. Enumerable
                .Range(2, 9)
                .Select(static page => new Stop(
                    $"scene-all-{page}",
                    v =>
                    {
                        // Range(2, 9) makes the stops 2 to 10. Each goes one page on from the stop
                        // before it, beginning with the page that Tell read in "scene-all-1".
                        Turn(v);
                        v.Frames(20);
                    }
                )),
            new(
                "scene-news",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    v.HearsScenes = false;
                    v.Open("Home");
                    v.HearsScenes = true;
                    // The callback decides where the visitor comes out: a StoryList set to events,
                    // which "scene-news-events" waits for.
                    SceneRoot.Instance.Tell(
                        [90101],
                        () => SceneRoot.Instance.Open<StoryList>(static list => list.Setting(StoryType.Event))
                    );
                    v.Reach("StoryDemo");
                    Read(v);
                }
            ),
            new(
                "scene-news-2",
                v =>
                {
                    for (var i = 0; i < 3; i++)
                        Turn(v);
                    // Goes on without reading, so the frames show what happens between the fourth
                    // page and the words of the fifth.
                    GoOn(v);
                    v.Frames(70);
                }
            ),
            new(
                "scene-news-events",
                v =>
                {
                    v.HearsScenes = false;
                    // Opens nothing itself. The list has to come from the callback that
                    // "scene-news" passed to Tell.
                    v.Reach("StoryList");
                }
            ),
            new(
                "scene-test",
                v =>
                {
                    v.HearsScenes = false;
                    v.Open("StoryDemoTest");
                    v.HearsScenes = true;
                    v.Tap(.5f, .14f);
                    v.Reach("StoryDemo");
                    Read(v);
                }
            ),
            new(
                "scene-test-list",
                v =>
                {
                    v.HearsScenes = false;
                    v.Reach("StoryDemoTest");
                }
            ),
        ];

    /// <summary>As if the player had chosen this episode of the first chapter.</summary>
    private static void Begin(Visitor v, int episode)
    {
        // Off while the list opens, on before the battle starts, because the battle opens with the
        // scene that is awaited at the end. Callers get the visitor back with HearsScenes true.
        v.HearsScenes = false;
        v.Open("StoryList");
        v.HearsScenes = true;
        using var _ = v.Host.World.Enter();
        var master = DataBaseRoot.Original;
        // The row of the chapter only names the stage by its normal id, and the stage itself is
        // looked up in story_master. The episode must be a valid index into the rows.
        var stage = master.story_master.GetData(master.story_main.data[episode].story_master_normal_id)!;
        StoryScenes.Of(v.Host.World).Choose(stage.story_master_id, isOn: true);
        SceneRoot.Instance.Run(new StoryBattle(SceneRoot.Instance, stage).Start(ring: [9000]));
        v.Reach("StoryDemo");
    }

    /// <summary>For a film of what follows a page.</summary>
    public static void GoPast(Visitor v, int scene, int pages)
    {
        // With 0 pages the scene is only opened. With 3, Read takes the first page, two turns take
        // the second and third, and GoOn leaves the third without waiting for more words.
        Open(v, scene);
        if (pages == 0)
            return;
        Read(v);
        for (var page = 1; page < pages; page++)
            Turn(v);
        GoOn(v);
    }

    public static void Tell(Visitor v, int scene)
    {
        Open(v, scene);
        Read(v);
    }

    private static void Open(Visitor v, int scene)
    {
        v.HearsScenes = false;
        v.Open("StoryList");
        v.HearsScenes = true;
        using var _ = v.Host.World.Enter();
        // When the scene ends, the callback leads back to the list from which it was opened.
        MainDemoPlay.Play(SceneRoot.Instance, scene, () => SceneRoot.Instance.ChangeScene("StoryList"));
        v.Reach("StoryDemo");
    }

    /// <summary>Until all words of the page are there.</summary>
    private static void Read(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        // The cast needs StoryDemo to be the current scene, so callers have to reach it first. The
        // page is fetched once and watched from then on.
        var page = ((StoryDemo)SceneRoot.Instance.currentScene!).ScenarioEngineStarter.Engine.Page;
        v.Until(() => page.Status == PageStatus.Waiting, "the end of the words");
    }

    /// <summary>To the end of the next page. A voice may keep the present one for a moment.</summary>
    private static void Turn(Visitor v)
    {
        // GoOn must come first and see Status leave Waiting. Otherwise Read would find the old
        // page still waiting and return without a turn.
        GoOn(v);
        Read(v);
    }

    private static void GoOn(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        var page = ((StoryDemo)SceneRoot.Instance.currentScene!).ScenarioEngineStarter.Engine.Page;
        v.Until(
            () =>
            {
                // Touches again at each check, as a single touch may be held back. If the page is
                // not Waiting to begin with, one touch can be enough to return, so the page should
                // have been read before.
                page.Touch();
                return page.Status != PageStatus.Waiting;
            },
            "the next page"
        );
    }
}
