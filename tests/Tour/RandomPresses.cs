using System.Diagnostics;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Widgets;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>
/// Presses at random, often twice, in the middle of changes or many times a second. Stops at the first error, page that isn't seen or
/// doesn't answer, endless wait, or page without a way home.
/// </summary>
internal static class RandomPresses
{
    private const int MostWaitSeconds = 20,
        PrintedActs = 25,
        ActsUntilRest = 15,
        ActsUntilHome = 150,
        MostStepsHome = 60;

    public static void Play(Visitor v, int seconds, int seed)
    {
        v.Open(v.FirstPage);
        new Player(v, new Random(seed)).Play(seconds);
    }

    private sealed class Player(Visitor v, Random random)
    {
        private readonly Queue<string> acts = new();
        private readonly HashSet<string> seen = [];
        private string? error;

        private static SceneRoot Root => SceneRoot.Instance;
        private static GeneralRoot General => GeneralRoot.Instance;

        private static InputField? Field =>
            Root.currentScene?.Owner.AllInChildren<InputField>().FirstOrDefault(static input => input.Owner.ActiveInHierarchy);

        public void Play(int seconds)
        {
            using var _ = v.Host.World.Enter();
            Log.Written += Listen;
            try
            {
                var clock = Stopwatch.StartNew();
                for (var act = 1; clock.Elapsed.TotalSeconds < seconds; act++)
                {
                    Act();
                    Judge();
                    if (act % ActsUntilRest == 0)
                    {
                        Rest();
                        // The renderer forgets what is gone only while it draws.
                        v.Host.Frame(0);
                    }
                    if (act % ActsUntilHome == 0 && UserDataRoot.IsExist && UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial)
                        GoHome();
                }
                Console.WriteLine($"seen: {string.Join(' ', seen)}");
            }
            catch (Exception)
            {
                Console.WriteLine(string.Join('\n', acts));
                throw;
            }
            finally
            {
                Log.Written -= Listen;
            }
        }

        private void Listen(LogLevel level, string text)
        {
            if (level == LogLevel.Error)
                error ??= text;
        }

        private void Act()
        {
            var size = v.Host.Input.ScreenSize;
            var place = new Vector2(random.NextSingle(), random.NextSingle()) * size;
            var act = random.Next(20);
            if (act == 0)
                GoBack();
            else if (act == 2)
                PressKey();
            else if (act == 1 && Field is { } field)
            {
                Tell("types");
                field.Text = "Otto";
            }
            else if (act == 1)
            {
                Tell("drags");
                Touch(place, new Vector2(random.NextSingle(), random.NextSingle()) * size);
            }
            else
            {
                if (act > 3 && SomeButton() is { } button)
                    place = button;
                else
                    Tell($"touches {place / size:0.00}");
                for (var touches = random.Next(4) == 0 ? 3 : 1; touches > 0; touches--)
                    Touch(place, place);
                if (random.Next(8) == 0)
                    TapOn(place);
            }
            Step(
                random.Next(3) switch
                {
                    0 => 1,
                    1 => 15,
                    _ => 60,
                }
            );
        }

        /// <summary>Taps on like a player who has read all this before.</summary>
        private void TapOn(Vector2 place)
        {
            const int Most = 40;
            Tell("taps on");
            for (var taps = random.Next(Most); taps > 0; taps--)
            {
                Touch(place, place);
                Step(random.Next(1, 9));
            }
        }

        private void PressKey()
        {
            Key[] keys = [Key.Enter, Key.Enter, Key.Up, Key.Down, Key.Left, Key.Right];
            var key = keys[random.Next(keys.Length)];
            Tell($"{key}");
            v.Host.Input.PressKey(key);
            Step(2);
            v.Host.Input.ReleaseKey(key);
        }

        private void GoBack()
        {
            Tell("Escape");
            v.Host.Input.PressKey(Key.Back);
            Step(2);
            v.Host.Input.ReleaseKey(Key.Back);
        }

        /// <summary>Without a touch, a page must come by itself that is seen and answers.</summary>
        private void Rest()
        {
            // On a busy computer, the game's time passes more slowly.
            var (clock, frames) = (Stopwatch.StartNew(), 0);
            for (; !IsFree() || !Answers(); Step(1), frames++)
                if (clock.Elapsed.TotalSeconds > MostWaitSeconds && frames > MostWaitSeconds * 60)
                    throw new TimeoutException($"{Root.CurrentSceneTag} {(IsFree() ? "answers no touch" : "keeps the player waiting")}.");
        }

        /// <summary>Step by step, and by any button where there is no step back.</summary>
        private void GoHome()
        {
            const int BackPause = 40;
            for (var steps = 0; Root.activeScene is not Game.Home.Home and not BattleScene || Root.piledScene != null; steps++)
            {
                if (steps == MostStepsHome)
                    throw new InvalidOperationException($"{Root.CurrentSceneTag} has no way home.");
                // Some questions have to be answered first, and the step back from a story scene or the title leads nowhere.
                if (random.Next(3) == 0 || Root.currentScene is StoryDemo or Title)
                    Act();
                else
                    GoBack();
                Step(BackPause);
                Rest();
                Judge();
            }
        }

        private Vector2? SomeButton()
        {
            ButtonExpansion[] buttons =
            [
                .. new[] { Root.currentScene?.Owner, General.Owner }
                    .OfType<SceneObject>()
                    .SelectMany(static part => part.AllInChildren<ButtonExpansion>())
                    .Where(static button => button.Owner.ActiveInHierarchy),
            ];
            for (var tries = 0; tries < 8 && buttons.Length > 0; tries++)
            {
                var button = buttons[random.Next(buttons.Length)];
                if (Finger.FreePlace(button, out var _) is not { } place)
                    continue;
                Tell($"presses {Finger.Describe(button)}");
                return place;
            }
            return null;
        }

        private void Touch(Vector2 from, Vector2 to)
        {
            const int Moves = 6;
            v.Host.Input.Touch(0, TouchPhase.Began, from);
            Step(2);
            for (var i = 1; i <= Moves && from != to; i++)
            {
                v.Host.Input.Touch(0, TouchPhase.Moved, Vector2.Lerp(from, to, (float)i / Moves));
                Step(1);
            }
            v.Host.Input.Touch(0, TouchPhase.Ended, to);
            Step(2);
        }

        private void Step(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                // Not drawn, as pictures take most of the time.
                v.Host.Window.Poll(v.Host.Input);
                v.Pass();
                Thread.Sleep(2);
            }
        }

        private void Judge()
        {
            if (error != null)
                throw new InvalidOperationException(error);
            if (Root.currentScene is ErrorDialog or CommonErrorDialog)
                throw new InvalidOperationException(
                    $"The player reads: {string.Join(" / ", Root.currentScene.Owner.AllInChildren<Text>().Select(static text => text.Content))}"
                );
        }

        /// <summary>The player sees a page that answers.</summary>
        private static bool IsFree() =>
            Root is { isChange: false, isOpenSceneNow: false, isCloseSceneNow: false }
            && General is { UIRay.display: false, UILoading.display: false }
            // A question after a scene of the archive lies over the scene's last picture.
            && (!General.UIFade.display || Root.currentScene is DialogBase { defalutCanvas.Owner.Layer: GeneralRoot.ErrorLayer })
            && Root.Piled.LastOrDefault(static piled => piled.sceneType != SceneType.Flow) is var piled
            && (piled ?? Root.activeScene) is { sceneState: SceneBase.SceneState.Wait, defaultGroup: { Alpha: 1, BlocksTouches: true } };

        /// <summary>A finger reaches one of its buttons, if it has any, or the guide; or the player can type.</summary>
        private static bool Answers()
        {
            var buttons =
                Root.currentScene?.Owner.AllInChildren<ButtonExpansion>().Where(static button => button.Owner.ActiveInHierarchy).ToArray()
                ?? [];
            return General.uiTutorial.isShow
                || Field != null
                || buttons.Length == 0
                || buttons.Any(static button => Finger.FreePlace(button, out var _) != null);
        }

        private void Tell(string act)
        {
            seen.Add(Root.CurrentSceneTag);
            acts.Enqueue($"{Root.CurrentSceneTag}: {act}");
            if (acts.Count > PrintedActs)
                acts.Dequeue();
        }
    }
}
