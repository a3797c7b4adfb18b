/*
 * Translates command-line options into an ordered list of stops and holds what they do: open a
 * screen, press, drag, type, wait or fight. Stops build on each other, since a press acts on
 * whatever the stop before it left on screen. The first opening waits for the program to arrive by
 * itself, and later ones go through Change, with isInside telling them apart. Both poll IsOpen,
 * which also closes greetings on the way.
 */
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Engine.UI;
using Vortan.Game.Home;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Versus;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>Stops that the command line names: screens, and what lies behind their buttons.</summary>
internal static class OpenStops
{
    /// <summary>Each --open TAG is a stop, and so is each --press, --wait SECONDS and --fight won|lost|drawn|left after it.</summary>
    public static List<Stop> Of(string[] args)
    {
        var stops = new List<Stop>();
        // Presses count up from the last opened tag: "--open A,B --press X --wait 2" gives the
        // stops A, B, B-1 and B-2.
        var (screen, presses) = ("", 0);
        // Steps by one argument, so options meant for others are passed over. An option in last
        // place has no value and is left out.
        for (var i = 0; i + 1 < args.Length; i++)
        {
            var value = args[i + 1];
            if (args[i] == "--open")
            {
                foreach (var tag in value.Split(','))
                    stops.Add(new Stop(tag, v => Open(v, tag)));
                screen = value.Split(',')[^1];
                presses = 0;
            }
            else if (args[i] == "--wait")
            {
                // Read while the list is built, so a value that is no whole number fails before
                // any stop has run.
                var seconds = int.Parse(value, System.Globalization.CultureInfo.InvariantCulture);
                stops.Add(new Stop($"{screen}-{++presses}", v => v.Wait(seconds)));
            }
            else if (args[i] == "--fight")
            {
                // One --fight makes two stops, the battle under way and then its end, and so uses
                // up two numbers.
                stops.Add(new Stop($"{screen}-{++presses}", StartStops.Fight));
                stops.Add(
                    new Stop(
                        $"{screen}-{++presses}",
                        v =>
                        {
                            // Any word but "won", "drawn" and "left" ends the fight as lost.
                            if (value == "drawn")
                                StartStops.Draw(v);
                            else if (value == "left")
                                StartStops.GiveUp(v);
                            else
                                StartStops.End(v, value == "won");
                        }
                    )
                );
            }
            else if (args[i] == "--press")
                stops.Add(new Stop($"{screen}-{++presses}", v => Press(v, value)));
        }
        return stops;
    }

    /// <summary>To a full screen, past whatever greets the player there.</summary>
    internal static void Change(Visitor v, string tag)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        SceneRoot.Instance.ChangeScene(tag);
        v.Until(() => IsOpen(tag), tag);
    }

    private static void Open(Visitor v, string tag)
    {
        using var _ = v.Host.World.Enter();
        // The program itself begins in the first one.
        if (isInside)
            Change(v, tag);
        else
        {
            // Nothing is changed to here, so the first --open has to name the screen that the
            // program reaches by itself.
            v.Until(() => IsOpen(tag), tag, 60);
            if (StartStops.IsJapanese)
            {
                UserDataRoot.Instance.localSaveData.common.UpdateViewLanguage(LanguageKind.Japanese);
                GeneralRoot.Instance.SetLanguage(LanguageKind.Japanese);
            }
        }
        isInside = true;
        v.Settle();
    }

    /// <summary>
    /// Shared by all stops of the run and never set back, so only the first opening waits for the
    /// start and sets the language.
    /// </summary>
    private static bool isInside;

    /// <summary>What explains or announces something on a new screen is closed, as a player does.</summary>
    internal static bool IsOpen(string tag)
    {
        // Made for polling: a call closes at most one greeting and answers false, and a later call
        // looks at what was beneath it.
        if (SceneRoot.Instance.currentScene is not { isSceneEnable: true } scene)
            return false;
        // Asked before the greetings are closed, so that a dialog from the list below can itself
        // be the wanted screen.
        if (scene.sceneTag == tag)
            return true;
        if (
            scene
            is TutorialImagePopupDialog
                or TutorialPopupDialog
                or CommonRewardDialog
                or InformationList
                or MoviePlayerDialog
                or RectangleBannerDialog
                or MissionPlanSelectDialog
        )
            SceneRoot.Instance.CloseScene();
        return false;
    }

    /// <param name="what">A button's words or name, or its place: "0.5,0.8" from the top left. "0.5,0.8>0.5,0.3" drags, "+3" lets three hours pass, "=Wren" types.</param>
    internal static void Press(Visitor v, string what)
    {
        using var _ = v.Host.World.Enter();
        // The first form that fits wins. "+3" moves the clock, but "+" before something that is no
        // number goes on to the later forms and may end as a button's name. "0.5,0.8>0.5,0.3"
        // splits into four numbers and drags, while two numbers tap.
        if (what is ['+', .. var hours] && double.TryParse(hours, out var passed))
            HomeStops.Clock.Ahead += TimeSpan.FromHours(passed);
        else if (what is ['=', .. var text])
            SceneRoot.Instance.currentScene!.Owner.AllInChildren<InputField>().First(static field => field.Owner.ActiveInHierarchy).Text =
                text;
        else if (what.Split('>', ',') is [var fromX, var fromY, var toX, var toY] && float.TryParse(fromX, out var left))
            v.Drag(left, float.Parse(fromY), float.Parse(toX), float.Parse(toY), 20);
        else if (what.Split(',') is [var x, var y] && float.TryParse(x, out var right) && float.TryParse(y, out var down))
            v.Tap(right, down);
        else
            v.Press(Finger.Find(what));
        // A press needs some frames to set a scene change going. Without them the wait below could
        // find everything at rest and end too early.
        v.Frames(5);
        v.Until(
            () =>
                SceneRoot.Instance is { isChange: false, isOpenSceneNow: false, isCloseSceneNow: false }
                && !GeneralRoot.Instance.UILoading.display,
            "what was pressed"
        );
        v.Settle();
    }
}
