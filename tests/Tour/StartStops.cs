/*
 * Leads a new player from the choice of language through the first tutorial to the home screen.
 * The road lists the screens before the first battle, each with its tag and a function that gives
 * the button leading on; All shows them one by one, while Walk, Begin and GoTo press through them.
 * The stops of Tutorial build on each other and have to run in order, as each begins where the one
 * before has stopped. FromDraw stores the first victory through requests instead and joins
 * Tutorial at first-letter. The battle helpers work on whatever battle is active.
 */
using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.LoginBonus;
using Vortan.Game.Menus;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Tutorial;
using Vortan.Game.Widgets;
using Vortan.Net;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>The way of a new player from the first picture on.</summary>
public static class StartStops
{
    /// <summary>Plays in Japanese, to see whether its words fit everywhere.</summary>
    public static bool IsJapanese { get; set; }

    /// <summary>
    /// The order counts, since tags repeat: CommonDialog stands here four times, and only the place
    /// in the list tells which one is meant. Next casts its scene without a check, so it may be
    /// called only when the scene with this tag is the current one.
    /// </summary>
    private static readonly (string Stop, string SceneTag, Func<SceneBase, ButtonExpansion> Next)[] road =
    [
        (
            "language",
            "LanguageSelect",
            static screen =>
            {
                ((LanguageSelect)screen).viewLanguageButtons.Choose(IsJapanese ? 0 : 1);
                // Asking for this button also makes the choice of language. Walk asks while it
                // waits and once more to press, so the choice has to bear being repeated.
                return ((DialogBase)screen).buttons[^1];
            }
        ),
        ("language-sure", "CommonDialog", static screen => ((CommonDialog)screen).Right.Button),
        ("attention", "Attention", static screen => ((Attention)screen).screenButton),
        ("title", "Title", static screen => ((Title)screen).screenButton),
        ("terms", "TermsOfServiceDialog", static screen => ((TermsOfServiceDialog)screen).buttons[^1]),
        ("about", "CommonDialog", static screen => ((CommonDialog)screen).Right.Button),
        ("pictures", "SubSelectDialog", static screen => ((SubSelectDialog)screen).buttons[0]),
        ("player", "CommonDialog", static screen => ((CommonDialog)screen).Right.Button),
        ("download", "SubSelectDialog", static screen => ((SubSelectDialog)screen).buttons[0]),
        ("downloaded", "CommonDialog", static screen => ((CommonDialog)screen).Center.Button),
    ];

    /// <summary>The whole road, one picture each.</summary>
    public static IEnumerable<Stop> All =>
        [
            .. road.Select(
                (step, i) =>
                    new Stop(
                        $"start-{step.Stop}",
                        v =>
                        {
                            // A stop presses the button of the step before it and leaves its own
                            // screen untouched for the picture. start-title, at index 3, presses
                            // the button of Attention; the first stop has nothing to press.
                            if (i > 0)
                                Press(v, road[i - 1].Next);
                            // Two questions in a row are of the same kind.
                            v.Until(() => SceneRoot.Instance.currentScene is not { isSceneEnable: true }, "the next step");
                            v.Reach(step.SceneTag);
                        }
                    )
            ),
            new(
                "start-loading",
                v =>
                {
                    // No step follows the last one, so its button is pressed here.
                    Press(v, road[^1].Next);
                    // Whoever sees her there has seen her cheer: a film begins with that.
                    v.Until(() => Guide.IsFilm || SceneRoot.Instance.piledScene is TitleLoad { playerGage.FillAmount: > .7f }, "the load");
                }
            ),
        ];

    /// <summary>The first tutorial as a new player goes through it; needs --start new.</summary>
    public static IEnumerable<Stop> Tutorial =>
        [
            new(
                "first-versus",
                v =>
                {
                    Begin(v);
                    // The screen alone is not enough: the wait goes on until its content has two
                    // children.
                    v.Until(() => SceneRoot.Instance.activeScene is BeforeBattleLoad { content.Children.Count: 2 }, "both fighters", 60);
                    v.Frames(20);
                }
            ),
            new("first-battle", Fight),
            new(
                "first-triumph",
                v =>
                {
                    // Needs the battle that first-battle has led into. It waits only for
                    // RoundFinish, to catch the last blow, and leaves the result to the next stop.
                    using var _ = v.Host.World.Enter();
                    Exhaust(isWon: true);
                    v.Until(() => Battle.Ring!.Battle.currentFlowRole == FlowRole.RoundFinish, "the last blow", 60);
                }
            ),
            new(
                "first-won",
                v =>
                {
                    // The losing team is exhausted already, so there is nothing left to do but
                    // wait for the result.
                    using var _ = v.Host.World.Enter();
                    v.Until(() => Battle.Ring!.Battle.currentFlowRole == FlowRole.Result, "the victory", 60);
                    v.Frames(60);
                }
            ),
            new(
                "first-movie",
                v =>
                {
                    v.Reach("OpeningMovieScene");
                    v.Frames(60);
                }
            ),
            // A sentence each.
            .. Enumerable
                .Range(2, 5)
                .Select(static i => new Stop(
                    $"first-movie-{i}",
                    static v =>
                    {
                        // Range(2, 5) counts five numbers from 2, so these are first-movie-2 to
                        // first-movie-6. A tap brings the next sentence, and the frames give it
                        // time to appear.
                        v.Tap(.5f, .5f);
                        v.Frames(100);
                    }
                )),
            new(
                "first-story-battle",
                v =>
                {
                    // One more tap after the last sentence; Fight then waits for the battle by
                    // itself.
                    v.Tap(.5f, .5f);
                    v.Frames(60);
                    Fight(v);
                }
            ),
            new("first-lesson", static v => v.Wait(1)),
            new(
                "first-level",
                v =>
                {
                    // Win returns as soon as the battle scene is no longer active, which can be
                    // before the result can be used, so the result is waited for on its own.
                    Win(v);
                    v.Until(static () => SceneRoot.Instance.currentScene is BattleResultStory { isSceneEnable: true }, "the first level");
                    v.Frames(60);
                }
            ),
            new("first-gifts", static v => v.Frames(90)),
            new(
                "first-tasks",
                v =>
                {
                    v.Tap(.5f, .5f);
                    v.Reach("BattleResultStory");
                    v.Frames(60);
                }
            ),
            new(
                "first-draw",
                v =>
                {
                    // How many touches the guide asks for here is left open; Leave goes on until
                    // the draw's screen is there.
                    Leave(v, "GachaTop");
                    v.Frames(60);
                }
            ),
            new(
                "first-letter",
                v =>
                {
                    v.Tap(.5f, .85f);
                    v.Reach("CommonDialog");
                    // The dialog has to be there first, because the button is looked up by its
                    // words.
                    Press(v, "Yes");
                    v.Reach("GachaProduction");
                    v.Frames(60);
                }
            ),
            new(
                "first-drawn",
                v =>
                {
                    DrawStops.SkipAll(v);
                    v.Frames(320);
                }
            ),
            new(
                "first-party",
                v =>
                {
                    Press(v, "OK");
                    v.Reach("CharacterSelect");
                    v.Frames(60);
                }
            ),
            new(
                "first-party-2",
                v =>
                {
                    // Two touches where the guide points, one for each friend. Follow lets 40
                    // frames pass, so the second can read a new place.
                    for (var friends = 0; friends < 2; friends++)
                        Follow(v);
                    v.Frames(60);
                }
            ),
            new(
                "first-name",
                v =>
                {
                    v.Tap(.5f, .5f);
                    v.Frames(40);
                    Press(v, "Save");
                    v.Reach("NameInputDialog");
                    // Typed only after the dialog has been reached, so that there is a field to
                    // take the letters.
                    v.Host.Input.Type("Aster");
                    v.Frames(20);
                }
            ),
            new(
                "first-name-2",
                v =>
                {
                    Press(v, "button");
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "first-post",
                v =>
                {
                    v.Tap(.72f, .59f);
                    // The post counts as reached when its flow is the active scene, whether that
                    // scene is enabled or not.
                    v.Until(
                        () =>
                            SceneRoot.Instance.activeScene
                                is LoginBonusFlow { isSceneEnable: true }
                                    or { isSceneEnable: false, sceneTag: "LoginBonusFlow" },
                        "the post"
                    );
                    v.Frames(200);
                }
            ),
            new(
                "first-home",
                v =>
                {
                    v.Press(Finger.Find("Go home"));
                    v.Until(() => SceneRoot.Instance.activeScene is { isSceneEnable: true, sceneTag: "Home" }, "home");
                    v.Frames(120);
                }
            ),
            new(
                "first-home-2",
                v =>
                {
                    v.Tap(.5f, .68f);
                    v.Frames(150);
                }
            ),
        ];

    /// <summary>The second half of that way, from the first draw on, for who has won the first stage.</summary>
    public static IEnumerable<Stop> FromDraw =>
        [
            new(
                "first-to-draw",
                v =>
                {
                    // Goes past the whole road and waits for the tutorial's scene, because the
                    // requests below need a player who is already logged in to the game.
                    Walk(v, road.Length);
                    v.Until(static () => SceneRoot.Instance.activeScene is MainDemoPlay { isSceneEnable: true }, "the tutorial", 60);
                    using var _ = v.Host.World.Enter();
                    var root = SceneRoot.Instance;
                    var stored = root.Run(WinFirst(root));
                    // Resume may only come after this: the guide has to find the first stage
                    // stored as won to lead on to the draw.
                    v.Until(() => stored.IsDone, "the server's word");
                    root.Run(new FirstTutorial(root).Resume());
                    v.Reach("GachaTop");
                    v.Frames(60);
                }
            ),
            .. Tutorial.SkipWhile(static stop => stop.Name != "first-letter"),
        ];

    /// <summary>
    /// Wins the first stage without playing it. The steps keep the order of a real battle: it is
    /// begun, its result is handed in, and then the tutorial's group is moved on.
    /// </summary>
    private static System.Collections.IEnumerator WinFirst(SceneRoot root)
    {
        const int first = 10010101;
        yield return ClientRequest.Instance.PlayStoryBattle(
            new PlayStoryBattleRequest(0, first, 0, CharacterID.Ondri_01_9000, -1, -1, -1, -1, -1, 0, 0, TimeFunction.NowUnixTime)
        );
        // An iterator works out these arguments only when it gets here, so the session is read
        // after the first request has been yielded, not when WinFirst is called.
        yield return ClientRequest.Instance.GetResultStoryBattle(
            new GetResultStoryBattleRequest(0, 1, 0, UserDataRoot.Instance.sessionInfo, 0, TimeFunction.NowUnixTime)
        );
        yield return root.UpdateTutorialGroupProc((int)UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.STORY1);
    }

    /// <summary>From the result to wherever the guide leads, past whatever it still has to tell.</summary>
    private static void Leave(Visitor v, string next)
    {
        using var _ = v.Host.World.Enter();
        // At most 20 rounds, so a guide that does not move on cannot hold the tour for ever.
        // Running out is not reported here; the Reach at the end has to notice it. While no scene
        // is current, the comparison with null keeps the loop going.
        for (var i = 0; i < 20 && SceneRoot.Instance.currentScene?.sceneTag != next; i++)
        {
            // The guide goes first, even over the result screen: while it is shown, the touch goes
            // where its hand points. "Continue" is pressed only without it, and anything else gets
            // a tap in the middle.
            if (GeneralRoot.Instance.uiTutorial.isShow)
                Follow(v);
            else if (SceneRoot.Instance.currentScene is { isSceneEnable: true, sceneTag: "BattleResultStory" })
                Press(v, "Continue");
            else
                v.Tap(.5f, .5f);
            v.Wait(2);
        }
        v.Reach(next);
    }

    /// <summary>Touches what the guide's hand points at.</summary>
    public static void Follow(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        // The place is measured from the middle of a 1080 by 1920 screen with y going up, while
        // Tap takes fractions from the top left. (270, -480) becomes .5 + .25 = .75 across and .5
        // + .25 = .75 down.
        var place = GeneralRoot.Instance.uiTutorial.Pointed;
        v.Tap(.5f + place.X / 1080, .5f - place.Y / 1920);
        v.Frames(40);
    }

    /// <summary>
    /// Casts without a check, so it may be read only while a battle is the active scene.
    /// </summary>
    private static BattleScene Battle => (BattleScene)SceneRoot.Instance.activeScene!;

    /// <summary>Into the battle and past its introduction.</summary>
    public static void Fight(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        v.Until(() => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null }, "the battle", 60);
        // Taps at each check, and before looking, so the introduction is passed however many
        // touches it takes. The last tap can therefore fall into the round that has just begun.
        v.Until(
            () =>
            {
                v.Tap(.5f, .5f);
                return Battle.Ring!.Battle.currentFlowRole == FlowRole.Round;
            },
            "the first round",
            60
        );
        v.Frames(60);
    }

    public static void Win(Visitor v) => End(v, isWon: true);

    /// <summary>
    /// Returns once the battle scene is no longer active; what follows it may still be loading.
    /// </summary>
    public static void End(Visitor v, bool isWon)
    {
        using var _ = v.Host.World.Enter();
        var battle = Exhaust(isWon);
        v.Until(static () => SceneRoot.Instance.activeScene is not BattleScene, "the result", 60);
    }

    /// <summary>The losing side stands there with a last breath and does nothing.</summary>
    public static BattleManager Exhaust(bool isWon)
    {
        // Only sets the teams up and returns at once, so the caller has to wait for the end. With
        // isWon false the two teams change places, and the enemy's AI brings the player down.
        var battle = Battle.Ring!.Battle;
        var (winner, loser) = isWon ? (battle.playerTeam, battle.enemyTeam) : (battle.enemyTeam, battle.playerTeam);
        // The whole team is brought down to 1, not only whoever is fighting, so that nobody can
        // step in with more.
        foreach (var other in loser.status.varCharaStatus)
            other.health = 1;
        (winner.inputSource, loser.inputSource) = (winner.aiController, null);
        return battle;
    }

    /// <summary>Nobody does anything until the time is up, so both have done the same damage.</summary>
    public static void Draw(Visitor v)
    {
        using var _ = v.Host.World.Enter();
        var battle = Battle.Ring!.Battle;
        (battle.playerTeam.inputSource, battle.enemyTeam.inputSource) = (null, null);
        // Leaves one more unit of battle time: at 30 the limit becomes 31.
        battle.battleSetting.spec.timeLimit = battle.elapsedBattleTime + 1;
        // The logs of both teams are cleared at each check, but only during the round. A blow that
        // still lands is wiped out for either side, and once the round is over the logs are left
        // as the result finds them.
        v.Until(
            () =>
            {
                // What was on its way already does not count.
                foreach (var team in new[] { battle.playerTeam, battle.enemyTeam })
                    if (battle.currentFlowRole == FlowRole.Round)
                        team.statsMgr.ClearLog();
                return battle.currentFlowRole == FlowRole.Result;
            },
            "the end",
            60
        );
        v.Frames(150);
    }

    /// <summary>Out of a battle, and on to what it has come to.</summary>
    public static void GiveUp(Visitor v)
    {
        // Expects a running battle. Each press waits for its own dialog, since "Yes" can be found
        // only when the second one is there.
        v.Tap(.5f, .103f);
        v.Reach("StoryBattlePauseDialog");
        Press(v, "Give up");
        // It costs stamina, so it is asked again.
        v.Reach("CommonDialog");
        Press(v, "Yes");
        v.Reach("StoryList");
    }

    /// <summary>
    /// Finds a button by its words, with the world entered for the search as well as for the press.
    /// </summary>
    public static void Press(Visitor v, string words)
    {
        using var _ = v.Host.World.Enter();
        v.Press(Finger.Find(words));
    }

    /// <summary>Straight to this screen of the road, without looking at the others.</summary>
    public static void GoTo(Visitor v, string sceneTag)
    {
        // Walk stops before the given index: Title is at 3, so steps 0 to 2 are pressed and Title
        // stays open. Home is not on the road and takes all of it. For a repeated tag the first
        // one counts, and for an unknown tag the index is -1, so nothing is pressed and only the
        // waits below remain.
        Walk(v, sceneTag == "Home" ? road.Length : Array.FindIndex(road, step => step.SceneTag == sceneTag));
        // On some days a scene tells of an event first.
        v.Until(() => SceneRoot.Instance.currentScene?.sceneTag == sceneTag, sceneTag, 180);
        v.Reach(sceneTag);
    }

    /// <summary>Past everything that stands before the first battle.</summary>
    public static void Begin(Visitor v) => Walk(v, road.Length);

    /// <summary>
    /// Begins at step 0 every time, so the game has to stand at the choice of language.
    /// </summary>
    private static void Walk(Visitor v, int end)
    {
        for (var i = 0; i < end; i++)
        {
            using var _ = v.Host.World.Enter();
            var step = road[i];
            // The order of the checks matters: Next casts the scene, which is right only once the
            // tag has matched. A button that is still null keeps the wait going.
            v.Until(
                () =>
                    SceneRoot.Instance.currentScene is { isSceneEnable: true } scene
                    && scene.sceneTag == step.SceneTag
                    && step.Next(scene) != null,
                step.SceneTag
            );
            Press(v, step.Next);
            v.Until(() => SceneRoot.Instance.currentScene is not { isSceneEnable: true }, "the next step");
        }
    }

    /// <summary>
    /// Asks for the button at the moment of pressing, from the scene that is current then, so the
    /// caller has to have waited for the screen that the function expects.
    /// </summary>
    private static void Press(Visitor v, Func<SceneBase, ButtonExpansion> button)
    {
        using var _ = v.Host.World.Enter();
        v.Press(button(SceneRoot.Instance.currentScene!));
    }
}
