using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using Vortan.Battle.Btl;
using Vortan.Desktop;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

/// <summary>The program as players start it, but without a display: window system, renderer, servers and game together.</summary>
public sealed class FirstFightTests
{
    private const int MostSeconds = 400;

    /// <summary>
    /// Presses what a player could press next, not a list of screens: lessons and dialogs on the way may change without breaking this test.
    /// </summary>
    [Fact]
    public void ANewPlayerReachesTheFirstFight()
    {
        var options = Options.Parse(["--profile", $"test-{Environment.ProcessId}", "--size", "270x480"]);
        var errors = new List<string>();
        void Listen(LogLevel level, string text)
        {
            if (level == LogLevel.Error)
                lock (errors)
                    errors.Add(text);
        }
        Log.Written += Listen;
        try
        {
            using var host = new GameHost(options, isHidden: true);
            host.Start(options);
            var player = new NewPlayer(host);
            var clock = Stopwatch.StartNew();
            host.Run(() => errors.Count > 0 || clock.Elapsed.TotalSeconds > MostSeconds || player.Plays());
            Assert.Empty(errors);
            Assert.True(player.IsFighting, $"No way on after: {string.Join(", ", player.Way)}");
        }
        finally
        {
            Log.Written -= Listen;
            if (Directory.Exists(options.DataFolder))
                Directory.Delete(options.DataFolder, recursive: true);
        }
    }

    /// <summary>Here, because two tests must not open a window at the same time.</summary>
    [Fact]
    public void AColourMapShowsEachColourInItsCell()
    {
        const int Cell = 8,
            Red = 3,
            Blue = 26;
        var options = Options.Parse(["--profile", $"map-{Environment.ProcessId}", "--size", "270x480"]);
        using var host = new GameHost(options, isHidden: true);
        using var _ = host.World.Enter();
        var map = RenderingColorMap.Make(Cell);
        (map._colors[Red], map._colors[Blue]) = (Color.Hex(0xFF0000), Color.Hex(0x0000FF));
        host.World.Step(0);
        // Too few: nothing changes any more.
        map._colors = [Color.Black];
        host.World.Step(0);
        var picture = host.Renderer.Take(map.Get<Camera>()!, RenderingColorMap.Count * Cell, Cell);
        Assert.Equal([255, 0, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255], [.. At(Red), .. At(Blue), .. At(0)]);

        byte[] At(int cell)
        {
            var first = (picture.Width * (Cell / 2) + cell * Cell + Cell / 2) * 4;
            return picture.Pixels[first..(first + 4)];
        }
    }

    private sealed class NewPlayer(GameHost host)
    {
        /// <summary>Pictures are drawn by the processor here, and other tests run meanwhile.</summary>
        private const int FramesPerSecond = 12;
        private const int LeastColors = 1000;
        private const double Pause = .25;
        private readonly Stopwatch sinceTouch = Stopwatch.StartNew();
        private readonly HashSet<ButtonExpansion> tried = [];
        private Vector2? held;

        /// <summary>The screens so far.</summary>
        public List<string> Way { get; } = [];
        public bool IsFighting { get; private set; }

        /// <summary>Called after each frame.</summary>
        /// <returns>True in the first round of the first fight.</returns>
        public bool Plays()
        {
            using var _ = host.World.Enter();
            host.World.Clock.TargetFrameRate = FramesPerSecond;
            if (held is { } place && sinceTouch.Elapsed.TotalSeconds > Pause / 3)
            {
                Send(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, place);
                held = null;
            }
            if (
                sinceTouch.Elapsed.TotalSeconds < Pause
                || !SceneRoot.IsExist
                || SceneRoot.Instance.currentScene is not { isSceneEnable: true } screen
                || GeneralRoot.Instance.UIFade.display
            )
                return false;
            if (Way.LastOrDefault() != screen.sceneTag)
            {
                Way.Add(screen.sceneTag);
                AssertSeen();
            }
            if (screen is BattleScene { Ring.Battle.currentFlowRole: FlowRole.Round })
            {
                AssertSeen();
                return IsFighting = true;
            }
            Assert.False(screen is ErrorDialog or CommonErrorDialog, $"The player reads: {(screen as DialogBase)?.dialogText?.Content}");
            if (screen.Owner.AllInChildren<InputField>().FirstOrDefault(static field => field.Owner.ActiveInHierarchy) is { Text: "" })
                host.Input.Type("Aster");
            held = Next(screen);
            Send(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, held.Value);
            sinceTouch.Restart();
            return false;
        }

        /// <summary>Where the guide points; else a button, first those that lead on; else the middle, which skips what is shown.</summary>
        private Vector2 Next(SceneBase screen)
        {
            var size = host.Input.ScreenSize;
            if (GeneralRoot.Instance.uiTutorial is { isShow: true } guide)
                return size / 2 + guide.Pointed * size.X / 1080;
            // All files would take too long.
            if (screen is SubSelectDialog choice)
                return Finger.FreePlace(choice.buttons[0], out var _) ?? size / 2;
            var free = screen
                .Owner.AllInChildren<ButtonExpansion>()
                .Where(static button => button.Owner.ActiveInHierarchy)
                .Select(button => (Button: button, Place: Finger.FreePlace(button, out var _)))
                .Where(static button => button.Place != null)
                // A dialog has its "yes" at the lower right.
                .OrderBy(button => tried.Contains(button.Button))
                .ThenBy(static button => MathF.Round(button.Place!.Value.Y / 20))
                .ThenByDescending(static button => button.Place!.Value.X)
                .FirstOrDefault();
            if (free.Button != null)
                tried.Add(free.Button);
            return free.Place ?? size / 2;
        }

        private void AssertSeen()
        {
            host.Frame(0);
            var colors = new HashSet<int>();
            foreach (var pixel in MemoryMarshal.Cast<byte, int>(host.TakePicture().Pixels))
                colors.Add(pixel);
            Assert.True(colors.Count > LeastColors, $"{Way[^1]} is blank.");
        }

        /// <param name="place">In pixels from the lower left, as the game counts them.</param>
        private unsafe void Send(SDL_EventType type, Vector2 place)
        {
            var e = new SDL_Event
            {
                button = new()
                {
                    type = type,
                    button = 1,
                    x = place.X,
                    y = host.Input.ScreenSize.Y - place.Y,
                },
            };
            SDL3.SDL_PushEvent(&e);
        }
    }
}
