/*
 * Plays a newcomer from the first picture until home is free, and prints where the time went. Go
 * repeats two things: Step moves the game on by a frame and books its length, and Act touches
 * something once the player has read and reacted. Step also notes in seen and since what is on
 * display and from when, and Patience and Strike measure from that. The hand is given Step as
 * well, so frames that pass during its gestures are booked like all others.
 */
using System.Diagnostics;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Battle.Tutorial;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game;
using Vortan.Game.Battle;
using Vortan.Game.Draws;
using Vortan.Game.Draws.Production;
using Vortan.Game.Menus;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Tutorial;
using Vortan.Game.Widgets;
using Vortan.Scenario.Play;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>
/// A new player's way from the first picture to free hands at home: <c>--start new --pace quick</c> or <c>slow</c>. He reads, touches and
/// fights by himself, and each part of the way is told with how long it took by the game's own clock, and what of that he waited.
/// </summary>
internal static class PaceStops
{
    /// <summary>
    /// Compared with the booked time, not with a wall clock.
    /// </summary>
    private const float MostSeconds = 2400;

    /// <summary>Between two touches, where nobody fights.</summary>
    private const float Pause = .7f;

    /// <summary>Whoever is not understood at once tries something else.</summary>
    private const float FirstTry = 3;

    /// <summary>
    /// Any name but "quick" plays at the slow speed, though the stop keeps the name it was given.
    /// </summary>
    public static Stop Of(string player) => new($"pace-{player}", v => new Newcomer(v, player == "quick").Go());

    /// <summary>
    /// The values index the Seconds arrays and set the order of the printed columns, so a new
    /// member adds a column to each row.
    /// </summary>
    private enum Doing
    {
        /// <summary>
        /// Also while the screen fades, whatever lies behind it.
        /// </summary>
        Loads,
        /// <summary>
        /// What is left when no other case fits, such as a story whose page has no status yet.
        /// </summary>
        Waits,
        Reads,
        /// <summary>
        /// The opening film, the draw's production, and a battle outside its rounds.
        /// </summary>
        Watches,
        /// <summary>
        /// Rounds of a battle, also those in which the guide speaks.
        /// </summary>
        Fights,
        /// <summary>
        /// The guide shows something outside of battles and stories.
        /// </summary>
        Guided,
        Acts,
    }

    private sealed class Newcomer(Visitor v, bool isQuick)
    {
        /// <summary>
        /// One entry for each unbroken stretch: a part that comes back later gets a new row, since
        /// Step compares only with the last one.
        /// </summary>
        private readonly List<(string Part, float[] Seconds)> parts = [];
        /// <summary>
        /// A text of 60 letters with spaces holds the quick player for 0.5 + 60 / 32, about 2.4
        /// seconds, and the slow one for 1.4 + 60 / 15 = 5.4. Without a space only the reaction
        /// counts, as it does for the quick player in a fight.
        /// </summary>
        private readonly float lettersPerSecond = isQuick ? 32 : 15,
            reaction = isQuick ? .5f : 1.4f;
        private string seen = "";
        /// <summary>
        /// Seconds booked so far, the moment when seen last changed, and the earliest moment for
        /// the next touch.
        /// </summary>
        private float time,
            since,
            nextAct;
        private int card;
        private GuidedHand? hand;
        /// <summary>
        /// Real time at the last Step, needed to measure frames that load.
        /// </summary>
        private long last = Stopwatch.GetTimestamp();

        /// <summary>
        /// Made at first use, because a field's initializer cannot refer to the instance method
        /// Step.
        /// </summary>
        private GuidedHand Hand => hand ??= new(v, Step);
        private static SceneRoot Root => SceneRoot.Instance;
        private static GeneralRoot General => GeneralRoot.Instance;
        private static UIMenuMask Guide => General.uiTutorial;
        private static BattleScene? Fight => Root.activeScene as BattleScene;
        private static bool IsFighting => Fight is { Ring.Session: not null } && Fight.Ring.Battle.currentFlowRole == FlowRole.Round;

        public void Go()
        {
            using var _ = v.Host.World.Enter();
            v.HearsScenes = true;
            // Home alone is not enough: it must be enabled, with nothing piled on it and no change
            // of scene under way.
            while (Root.activeScene is not Game.Home.Home { isSceneEnable: true } || Root.piledScene != null || Root.isChange)
            {
                Step();
                if (time > MostSeconds)
                    throw new TimeoutException($"still {Part()} {seen}");
                // Both must have passed: the time to read what is shown now, and the pause since
                // the last touch.
                if (time - since > Patience() && time > nextAct)
                {
                    // Set before Act, which may shorten it for a page that is still being typed.
                    // The quick player touches every 0.5 seconds at most in a fight and every 0.7
                    // elsewhere, the slow one every 1.4.
                    nextAct = time + MathF.Max(reaction, IsFighting ? 0 : Pause);
                    Act();
                }
            }
            // Columns follow the order of Doing, and the last one is their sum.
            foreach (var (part, seconds) in parts)
                Console.WriteLine(
                    $"| {part, -44} | {string.Join(" | ", seconds.Append(seconds.Sum()).Select(static s => $"{s, 5:0.0}"))} |"
                );
            // The total at the end is time itself, which grows by the same amounts as the columns.
            Console.WriteLine(
                $"| {"all", -44} | {string.Join(" | ", Enum.GetValues<Doing>().Select(doing => $"{parts.Sum(p => p.Seconds[(int)doing]), 5:0.0}"))} | {time, 5:0.0} |"
            );
        }

        private void Step()
        {
            // Loading takes real time, all else the game's.
            var isLoading =
                GameStart.IsLoading(v.Host.World)
                || Root.currentScene is not { isSceneEnable: true, sceneType: not SceneType.Flow }
                || Root.currentScene is LanguageSelectFlow or SetupTutorialBattleScene
                || Fight is { Ring.Session: null }
                || General.UIRay.display
                || General.UILoading.isRferring;
            // Bodies come in their own time, too.
            if (isLoading || Root.activeScene is GachaProduction)
                Thread.Sleep(isLoading ? 3 : 13);
            // Real time counts while loading, held between 0.001 and 0.1 seconds a frame, so a
            // halt of two seconds moves the game by only 0.1. All other frames count as a
            // sixtieth, however long they took.
            var seconds = isLoading ? Math.Clamp((float)Stopwatch.GetElapsedTime(last).TotalSeconds, .001f, .1f) : 1 / 60f;
            // Renewed in every frame, so that the first loading frame does not take in the time
            // before it.
            last = Stopwatch.GetTimestamp();
            v.Host.Window.Poll(v.Host.Input);
            v.Host.World.Step(seconds);
            // Pages wait for voices.
            v.Host.Mixer.Skip(seconds);
            time += seconds;
            // Read after the world has moved, so the frame is booked on the part it led to.
            var (part, now) = (Part(), Seen());
            if (parts.Count == 0 || parts[^1].Part != part)
                parts.Add((part, new float[Enum.GetValues<Doing>().Length]));
            parts[^1].Seconds[(int)Now(isLoading)] += seconds;
            if (now == seen)
                return;
            // Printed when something new replaces it, and only if it stood for more than half a
            // second.
            if (seen != "" && time - since > .5f)
                Console.WriteLine($"  {time, 7:0.0} {time - since, 5:0.0} s  {part}: {seen}");
            (seen, since) = (now, time);
        }

        /// <summary>
        /// The tutorial's stage is left out while no user data exists, and the flow role is added
        /// only once a battle has its session.
        /// </summary>
        private static string Part() =>
            (UserDataRoot.IsExist ? $"{FirstTutorial.Stage} " : "")
            + Root.activeScene?.sceneTag
            + (Fight is { Ring.Session: not null } fight ? $" {fight.Ring.Battle.currentFlowRole}" : "");

        private static StoryDemo? Story => Root.currentScene as StoryDemo;
        private static ScenarioPage? Page => Story?.ScenarioEngineStarter.Engine.Page;

        /// <summary>
        /// The guide goes before a story's page, and the page before the scene's tag. Patience
        /// takes the "guide: " off again before it counts letters.
        /// </summary>
        private static string Seen() =>
            Guide.isShow && Guide.navi.group.Alpha > 0 ? $"guide: {Guide.navi.messageText.Content}"
            : Page is { Status: not PageStatus.None } page ? $"{page.Text}"
            : Root.currentScene is { isSceneEnable: true } scene ? scene.sceneTag
            : "-";

        /// <summary>
        /// The first case that fits wins, so a fade hides all else, and a round with the guide
        /// showing counts as a fight.
        /// </summary>
        private static Doing Now(bool isLoading) =>
            isLoading || General.UIFade.display ? Doing.Loads
            : Page != null
                ? Page.Status == PageStatus.None ? Doing.Waits
                    : Doing.Reads
            : IsFighting ? Doing.Fights
            : Root.activeScene is OpeningMovieScene or GachaProduction || Fight != null ? Doing.Watches
            : Guide.isShow ? Doing.Guided
            : Root.currentScene is { isSceneEnable: true } and not BattleResultStory { answers.Active: false } ? Doing.Acts
            : Doing.Waits;

        /// <summary>So long he reads what he sees, and then moves his finger.</summary>
        private float Patience() =>
            reaction + (seen.Contains(' ') && !(isQuick && IsFighting) ? seen.Replace("guide: ", "").Length / lettersPerSecond : 0);

        /// <summary>
        /// Order decides here: a battle goes first because Strike deals with the guide in its own
        /// way, and the guide goes before whatever scene it covers. Where nothing fits, a touch in
        /// the middle moves things on.
        /// </summary>
        private void Act()
        {
            var (middle, root) = (v.Host.Input.ScreenSize / 2, Root);
            Hand.Arrange();
            if (Fight != null)
                Strike();
            else if (Guide.isShow)
                Hand.Follow();
            else if (Story is { } story)
            {
                // Answers are looked for first, since a touch in the middle would not pick one.
                if (story.choices.AllInChildren<ButtonExpansion>().FirstOrDefault() is { } answer)
                    Press(answer);
                else if (Page!.Status != PageStatus.None)
                {
                    // Noted before the touch, which may change the status. A page caught typing
                    // gets its next touch after 0.3 seconds, if the reading time allows.
                    var isTyping = Page.Status == PageStatus.Typing;
                    Hand.Touch(middle);
                    if (isTyping)
                        nextAct = time + .3f;
                }
            }
            else if (root.activeScene is GachaProduction { manager.isPlaying: true })
                Hand.Drag(new(.5f, .3f), new(.5f, .05f), 40);
            else if (root.currentScene is Attention { isSceneEnable: true } notice)
                Press(notice.screenButton);
            else if (root.currentScene is Title { isSceneEnable: true } title)
                Press(title.screenButton);
            else if (root.currentScene is NameInputDialog { isSceneEnable: true } name)
            {
                name.TextInputField.Text = "Otto";
                Press(name.DecideButton);
            }
            else if (
                root.currentScene
                is { isSceneEnable: true } scene
                    and (LanguageSelect or TermsOfServiceDialog or CommonDialog or SubSelectDialog)
            )
                Press(((DialogBase)scene).buttons.Last(static button => button.Owner.ActiveInHierarchy));
            else if (root.currentScene is BattleResultStory { answers: { Active: true } answers })
                Press(answers.AllInChildren<ButtonExpansion>().Last(static button => button.Owner.ActiveInHierarchy));
            else if (root.currentScene is Game.LoginBonus.LoginBonusFlow { isSceneEnable: true } post)
            {
                // Only buttons with a free place count; while there is none, he does nothing this
                // turn and looks again later.
                if (post.Owner.AllInChildren<ButtonExpansion>().LastOrDefault(static b => Finger.FreePlace(b, out var _) != null) is { } go)
                    Press(go);
            }
            else
                Hand.Touch(middle);
        }

        /// <summary>Does what the hand shows, and otherwise plays card after card.</summary>
        private void Strike()
        {
            // A card duel needs one of its own cards. Otherwise the guide is followed while it
            // points at nothing or its words are newer than FirstTry, and after that he tries
            // cards even though it still shows.
            if (!Guide.isShow && IsFighting && Fight!.Ring!.Battle.comboModeManager.isInput)
                Press(Fight.Owner.AllInChildren<ButtonExpansion>().First(static card => card.Owner.Parent?.Name == "card duel"));
            else if (!IsFighting)
                Hand.Touch(v.Host.Input.ScreenSize / 2);
            else if (Guide.isShow && (Guide.Pointed == default || time - since < FirstTry))
                Hand.Follow();
            else
            {
                ArtsType[] kinds = [ArtsType.Strike, ArtsType.Shot, ArtsType.Special, ArtsType.Extra];
                // The count has already grown when it picks the kind: 0 plays Shot, then come
                // Special, Extra and Strike, 4 touches free ground, and 5 goes on with Special. A
                // kind without a place on the display also becomes a free touch.
                if (card++ % 5 == 4 || Fight!.Hud.PlaceOf(kinds[card % 4]) is not { } place)
                    Hand.TouchFree();
                else
                    Hand.Touch(PlaceOf(place));
                // Touched on top of the card in the same turn, as soon as the team can use it.
                if (Fight!.Ring!.Battle.playerTeam.CanUseRisingRush())
                    Hand.Touch(PlaceOf(Fight.Hud.Parts[HighlightFlag.RisingRushButton]));
            }
        }

        /// <summary>
        /// Takes the middle of the object's box to world space and from there to the screen through
        /// its canvas, so the object must stand beneath one.
        /// </summary>
        private Vector2 PlaceOf(SceneObject shown)
        {
            var at = shown.Rect.TransformPoint(new(shown.Rect.Box.Center, 0));
            return shown.GetInParents<Canvas>()!.ToScreen(new(at.X, at.Y), v.Host.Input.ScreenSize);
        }

        private void Press(ButtonExpansion button)
        {
            // A button without a free place is left alone, and a later turn of Go tries again.
            if (Finger.FreePlace(button, out var _) is { } place)
                Hand.Touch(place);
        }
    }
}
