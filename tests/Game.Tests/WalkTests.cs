using System.Text.RegularExpressions;
using Vortan.Assets.Holders;
using Vortan.Backend;
using Vortan.Core;
using Vortan.Data.Files;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Widgets;
using Vortan.Net;

namespace Vortan.Tests;

/// <summary>
/// Presses buttons at random, those first that weren't pressed yet, and finds words and large pictures that only flash up. Time and luck are
/// the same in each run, however busy the machine is. But pictures that are no longer shown leave the memory at any time, and to load one
/// again takes a frame: so this runs by hand.
/// </summary>
public sealed partial class WalkTests : IDisposable
{
    private const int ShortestSight = 11,
        AMinute = 60 * 60;

    /// <summary>WALK=3,500 takes seed 3 and presses 500 times.</summary>
    private static readonly int[] wish = [.. (Environment.GetEnvironmentVariable("WALK") ?? "1,500").Split(',').Select(int.Parse)];
    private static readonly int seed = wish[0],
        presses = wish[1];

    /// <summary>How the names of objects begin whose words and pictures may come and go at any time, and why.</summary>
    private static readonly Dictionary<string, string> changing = new()
    {
        ["pages"] = "Banners take turns, and the player can leave when one has just come.",
        ["recommended"] = "So do two strips on Home.",
        ["sky"] = "Clouds drift out of the picture.",
        ["illustration wind"] = "So do gusts.",
        ["side tandem place"] = "Nobody has to wait for a partner here, as no frame passes meanwhile.",
        ["indoors"] = "The picture of a place hides it as soon as that is there.",
    };

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("walk");
    private readonly FrameClock clock = new();
    private readonly Random random = new(seed);
    private readonly Servers servers;
    private readonly RunningGame game;

    /// <summary>For each word and picture whether it is seen, and since or until which frame.</summary>
    private readonly Dictionary<string, (bool IsSeen, long Since)> sights = [];
    private Dictionary<string, float> last = [];

    /// <summary>What lies below a dialog or a menu.</summary>
    private readonly Dictionary<string, float> blurred = [];

    /// <summary>What this press has shown too briefly.</summary>
    private readonly List<string> flashes = [];

    public WalkTests()
    {
        servers = RunningGame.Open(folder.FullName, clock: clock, luck: new Random(seed));
        game = new RunningGame(servers, folder.FullName) { BeforeFrame = WaitForOthers };
        game.World.Random = new Random(seed);
        game.World.AddService<IDownloads>(new PromptDownloads(game.World.Service<IDownloads>()));
        ServerClock.Current.DeviceNow = () => clock.GetUtcNow().UtcDateTime;
    }

    public void Dispose()
    {
        game.Dispose();
        servers.DisposeAsync().AsTask().Wait();
        folder.Delete(recursive: true);
    }

    [Fact(Explicit = true)]
    public void NothingFlashesUp()
    {
        var (pressed, found) = (new HashSet<string>(), new List<string>());
        Begin();
        for (var press = 1; press <= presses; press++)
        {
            var page = SceneRoot.Instance.CurrentSceneTag;
            var buttons = Buttons().ToLookup(button => pressed.Contains($"{page} {Name(button)}"));
            ButtonExpansion[] choice =
                buttons[false].Any() ? [.. buttons[false]]
                : random.Next(3) == 0 ? [.. buttons[true]]
                : [];
            var button = choice.Length > 0 ? choice[random.Next(choice.Length)] : null;
            var name = button == null ? "back" : Name(button);
            pressed.Add($"{page} {name}");
            // What happens before does not move the clock of what comes after.
            clock.Frames = press * AMinute;
            flashes.Clear();
            Press(button);
            if (flashes.Count > 0)
                found.Add($"{press}: {page}, {name}, {SceneRoot.Instance.CurrentSceneTag}: {flashes[0]}, and {flashes.Count - 1} more");
            if (SceneRoot.Instance.activeScene is LocalizeLoad)
            {
                // The player has left for the title, and everything has to be loaded again.
                game.Reach("Title");
                game.Press<Title>(static title => title.screenButton);
                game.ArriveHome();
                Rest();
            }
            // Fights have a test of their own.
            else if (SceneRoot.Instance.activeScene is { sceneType: SceneType.Battle or SceneType.Loading })
            {
                SceneRoot.Instance.ForceHomeBack();
                Rest();
            }
        }
        Assert.True(found.Count == 0, string.Join('\n', found));
    }

    /// <summary>All files are fetched first, as the game would wait for them on the way.</summary>
    private void Begin()
    {
        var isHere = false;
        game.Enter();
        AssetHolderRoot.Instance.loader.LoadAllAssetBundles(() => isHere = true);
        game.Wait(() => isHere, "all files");
        Rest();
    }

    private static IEnumerable<ButtonExpansion> Buttons() =>
        new[] { SceneRoot.Instance.currentScene?.Owner, GeneralRoot.Instance.Owner }
            .OfType<SceneObject>()
            .SelectMany(static part => part.AllInChildren<ButtonExpansion>())
            .Where(static button => button.Owner.ActiveInHierarchy && Finger.FreePlace(button, out var _) != null);

    private static string Name(ButtonExpansion button) => Finger.Describe(button).ReplaceLineEndings(" ");

    /// <param name="button">Null goes back.</param>
    private void Press(ButtonExpansion? button)
    {
        var input = InputQueue.Of(game.World);
        if (button == null)
        {
            input.PressKey(Key.Back);
            Watch();
            input.ReleaseKey(Key.Back);
        }
        else
        {
            var place = Finger.PlaceOf(button);
            input.Touch(0, TouchPhase.Began, place);
            Watch();
            input.Touch(0, TouchPhase.Ended, place);
        }
        Rest();
    }

    /// <summary>Until the player can go on and has looked for a moment.</summary>
    private void Rest()
    {
        const int Moment = 24,
            Longest = 1500;
        var (root, general) = (SceneRoot.Instance, GeneralRoot.Instance);
        for (var (quiet, frames) = (0, 0); quiet < Moment && frames < Longest; frames++)
        {
            Watch();
            var isQuiet =
                root is { isChange: false, isOpenSceneNow: false, isCloseSceneNow: false, currentScene.isSceneEnable: true }
                && general is { UIRay.display: false, UILoading.display: false };
            quiet = isQuiet ? quiet + 1 : 0;
        }
    }

    /// <summary>One frame.</summary>
    private void Watch()
    {
        const float Seen = .6f,
            Gone = .25f;
        game.Step();
        var now = Look();
        foreach (var what in now.Keys.Union(sights.Keys).ToArray())
        {
            var (isSeen, since) = sights.GetValueOrDefault(what);
            if (now.GetValueOrDefault(what) is var clearness && (isSeen ? clearness > Gone : clearness < Seen))
                continue;
            // What came before this press was ended by the player, and dialogs may open as soon as a page is there.
            if (isSeen && since / AMinute == clock.Frames / AMinute && clock.Frames - since < ShortestSight && !blurred.ContainsKey(what))
                flashes.Add($"{what} for {clock.Frames - since} frames");
            sights[what] = (!isSeen, clock.Frames);
        }
        last = now;
    }

    /// <summary>How clearly each word and picture is seen.</summary>
    private Dictionary<string, float> Look()
    {
        var (view, screen) = (SceneView.Of(game.World), InputQueue.Of(game.World).ScreenSize);
        // While pages dissolve, the one before is seen for the first half.
        var still = view.Still is { Strength: > .5f } kept ? kept : null;
        Dictionary<string, float> now = still == null ? [] : new(last);
        var cover = view.Still == null && GeneralRoot.Instance.UIFade is { display: true } fade ? fade.image.Color.A : 0;
        blurred.Clear();
        foreach (var canvas in CanvasList.Of(game.World).InOrder.ToArray())
        {
            // As the window does: it gives everything its place.
            canvas.Prepare(screen);
            if (canvas.Owner.ActiveInHierarchy && (still == null || !IsBelow(canvas, still.Under)))
                Look(canvas, canvas.Owner, 1 - cover, view.Veil?.IsOver(canvas) == true ? blurred : now);
        }
        return now;
    }

    private static bool IsBelow(Canvas canvas, Canvas other) =>
        (canvas.Owner.Layer, canvas.SortingOrder).CompareTo((other.Owner.Layer, other.SortingOrder)) < 0;

    private static void Look(Canvas canvas, SceneObject at, float alpha, Dictionary<string, float> now)
    {
        const int Large = 160;
        alpha *= at.Get<CanvasGroup>()?.Alpha ?? 1;
        if (
            !at.ActiveInHierarchy
            || alpha < .01f
            || at != canvas.Owner && at.Get<Canvas>() != null
            || changing.Keys.Any(name => at.Name.StartsWith(name, StringComparison.Ordinal))
        )
            return;
        var (place, room) = (at.Rect.WorldMatrix.Translation, canvas.Owner.Rect.SizeDelta / 2);
        if (MathF.Abs(place.X) < room.X && MathF.Abs(place.Y) < room.Y)
            foreach (var graphic in at.Components.OfType<Graphic>().Where(static graphic => graphic.IsActiveAndEnabled))
            {
                var what = graphic switch
                {
                    Text { Content.Length: > 2, VisibleEnd: > 0 } text when text.Get<TypefaceAnimator>() is not { progress: < .5f } =>
                        Numbers().Replace(text.Content, "#").ReplaceLineEndings(" "),
                    Image { Sprite: not null, Owner.Rect.Size: { X: > Large, Y: > Large } } => $"picture {Finger.PathOf(at)}",
                    _ => null,
                };
                if (what != null)
                    now[what] = Math.Max(now.GetValueOrDefault(what), alpha * graphic.Color.A);
            }
        foreach (var child in at.Children.ToArray())
            Look(canvas, child, alpha, now);
    }

    /// <summary>Running numbers are one sight.</summary>
    [GeneratedRegex(@"[\d.,:]+")]
    private static partial Regex Numbers();

    /// <summary>No frame passes while servers or other threads have something to do.</summary>
    private void WaitForOthers()
    {
        // This test runs on one of the threads itself.
        const int Own = 1;
        ThreadPool.GetMaxThreads(out var most, out _);
        for (var isBusy = true; isBusy; )
        {
            ClientRequest.Instance.Poll();
            ThreadPool.GetAvailableThreads(out var free, out _);
            isBusy = game.World.Routines.WaitForOthers || ThreadPool.PendingWorkItemCount > 0 || free < most - Own;
            if (isBusy)
                Thread.Sleep(1);
        }
        clock.Frames++;
    }

    /// <summary>For game and servers.</summary>
    private sealed class FrameClock : TimeProvider
    {
        private static readonly DateTimeOffset start = new(2027, 6, 2, 12, 0, 0, TimeSpan.Zero);

        public long Frames;

        public override DateTimeOffset GetUtcNow() => start.AddSeconds(Frames / 60.0);
    }

    /// <summary>The game never waits for a page or its pictures.</summary>
    private sealed class PromptDownloads(IDownloads downloads) : IDownloads
    {
        public Download Get(string address) => Finish(downloads.Get(address));

        public Download Post(string address, IReadOnlyDictionary<string, string> fields, string authorization) =>
            Finish(downloads.Post(address, fields, authorization));

        private static Download Finish(Download download)
        {
            download.Ended.Wait();
            return download;
        }
    }
}
