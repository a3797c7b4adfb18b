using System.Diagnostics;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Desktop;
using Vortan.Engine;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Home;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Widgets;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>
/// A visit to one place of the game. It acts through real input events and returns when the place is reached.
/// </summary>
public sealed record Stop(string Name, Action<Visitor> Visit);

/// <summary>The tour's hands and eyes.</summary>
public sealed class Visitor(GameHost host)
{
    public GameHost Host => host;

    public void Frames(int count)
    {
        for (var i = 0; i < count; i++)
            host.Frame(1 / 60f);
    }

    /// <summary>Goes on, unseen, until the condition holds; fails the stop when it does not in time.</summary>
    public void Until(Func<bool> condition, string what, int mostSeconds = 60)
    {
        var (clock, seen, unseen) = (Stopwatch.StartNew(), TimeSpan.Zero, 0f);
        for (; !condition(); Thread.Sleep(1))
        {
            // Both clocks: on a busy machine the game is slower than the wall.
            if (clock.Elapsed.TotalSeconds > mostSeconds && unseen > mostSeconds)
                throw new TimeoutException(
                    $"never reached: {what}; the screen is {SceneRoot.Instance.CurrentSceneTag} {(SceneRoot.Instance.currentScene as DialogBase)?.dialogText?.Content}"
                );
            if (!HearsScenes && SceneRoot.IsExist && SceneRoot.Instance.currentScene is StoryDemo { isSceneEnable: true } scene)
                scene.OnSkip();
            // The same holds for introductions of new fighters.
            if (!HearsScenes && UserDataRoot.IsExist && DataBaseRoot.IsExist && SceneRoot.NextIntroduction is { } guest)
                UserDataRoot.Instance.localSaveData.eventNotice.AddBattlePreviewOrderIds(guest.battleprevieworder_master_id);
            // These frames pass faster than the servers work, whose answers have their limit in real time.
            var now = clock.Elapsed;
            host.World.Step(1 / 60f, (float)(now - seen).TotalSeconds);
            (seen, unseen) = (now, unseen + 1 / 60f);
            host.Mixer.Skip(1 / 60f);
        }
    }

    /// <summary>Otherwise the scenes of stories are skipped wherever they come.</summary>
    public bool HearsScenes { get; set; }

    /// <summary>Lets real time pass, for pictures that are made on other threads.</summary>
    public void Wait(int seconds)
    {
        var clock = Stopwatch.StartNew();
        while (clock.Elapsed.TotalSeconds < seconds)
        {
            host.Pass();
            Thread.Sleep(15);
        }
    }

    /// <summary>Changes to a screen and waits until it can be used.</summary>
    public void Open(string sceneTag)
    {
        using var _ = host.World.Enter();
        CloseAll();
        SceneRoot.Instance.ChangeScene(sceneTag);
        Reach(sceneTag);
    }

    /// <summary>Closes whatever lies over the full screen.</summary>
    public void CloseAll()
    {
        EndFight();
        Until(
            () =>
            {
                if (SceneRoot.Instance.piledScene is { isSceneEnable: true })
                    SceneRoot.Instance.CloseScene();
                return SceneRoot.Instance is { isCloseSceneNow: false, activeScene.isSceneEnable: true };
            },
            "a screen to leave"
        );
    }

    /// <summary>Waits until the player can use this screen.</summary>
    public void Reach(string sceneTag)
    {
        using var _ = host.World.Enter();
        Until(() => SceneRoot.Instance.currentScene is { isSceneEnable: true } scene && scene.sceneTag == sceneTag, sceneTag);
        Settle();
    }

    /// <summary>Gives figures and pictures, which are made on other threads, the time to appear.</summary>
    public void Settle()
    {
        for (var i = 0; i < 10; i++)
        {
            Thread.Sleep(100);
            host.Pass();
            host.Pass();
            Frames(1);
        }
    }

    /// <summary>Presses a place of the picture: 0..1 from the top left.</summary>
    public void Tap(float x, float y)
    {
        var place = new Vector2(x, 1 - y) * host.Input.ScreenSize;
        host.Input.Touch(0, TouchPhase.Began, place);
        Frames(4);
        host.Input.Touch(0, TouchPhase.Ended, place);
        Frames(4);
    }

    public void Press(ButtonExpansion button)
    {
        using var _ = host.World.Enter();
        Finger.Press(button, () => Frames(2));
    }

    /// <summary>Draws a finger from place to place, 0..1 from the top left.</summary>
    public void Drag(float fromX, float fromY, float toX, float toY, int frames)
    {
        Vector2 At(float share) => new Vector2(fromX + (toX - fromX) * share, 1 - fromY - (toY - fromY) * share) * host.Input.ScreenSize;
        host.Input.Touch(0, TouchPhase.Began, At(0));
        for (var i = 1; i <= frames; i++)
        {
            host.Input.Touch(0, TouchPhase.Moved, At((float)i / frames));
            Frames(1);
        }
        host.Input.Touch(0, TouchPhase.Ended, At(1));
        Frames(1);
    }

    /// <summary>Fails the stop when the program logs an error meanwhile: a broken shader is replaced and would go unseen.</summary>
    public void WithoutErrors(Action visit)
    {
        string? first = null;
        void Listen(LogLevel level, string text)
        {
            if (level == LogLevel.Error)
                first ??= text;
        }
        Log.Written += Listen;
        try
        {
            visit();
        }
        finally
        {
            Log.Written -= Listen;
        }
        if (first != null)
            throw new InvalidOperationException(first);
    }

    /// <summary>Clears the interface away and puts two fighters into a ring.</summary>
    public TestFight Fight(string attacker, string defender)
    {
        // What is hidden in the middle of its entrance never arrives.
        using (host.World.Enter())
            CloseAll();
        HideInterface();
        Lighting.Of(host.World).StageColor = Color.White;
        return fight = new TestFight(host.World, attacker, defender);
    }

    private TestFight? fight;
    private SceneObject[] hidden = [];

    public void HideInterface()
    {
        hidden = [.. hidden, .. CanvasList.Of(host.World).InOrder.Select(static canvas => canvas.Owner)];
        foreach (var canvas in hidden)
            canvas.Active = false;
    }

    private void EndFight()
    {
        fight?.End();
        fight = null;
        foreach (var canvas in hidden.Where(static canvas => canvas.Exists()))
            canvas.Active = true;
        hidden = [];
    }

    public void Press(Key key)
    {
        host.Input.PressKey(key);
        Frames(2);
        host.Input.ReleaseKey(key);
        Frames(2);
    }
}

/// <summary>Drives the real program off-screen from stop to stop, with a picture and a line of numbers each.</summary>
public static class Guide
{
    /// <param name="wayThere">Stops that only lead to the others.</param>
    /// <param name="film">Pictures that follow each of the others: movement is judged in a row of them.</param>
    /// <param name="filmStep">Frames from one of them to the next.</param>
    public static int Run(
        string folder,
        IReadOnlyList<Stop> wayThere,
        IReadOnlyList<Stop> stops,
        Func<GameHost> start,
        int film = 0,
        int filmStep = 5
    )
    {
        var failed = 0;
        (Folder, IsFilm) = (folder, film > 0);
        using var host = start();
        var visitor = new Visitor(host);
        foreach (var stop in wayThere.Except(stops).Concat(stops))
        {
            var file = Path.Combine(folder, $"{stop.Name}.png");
            try
            {
                stop.Visit(visitor);
                var (clock, bytes) = (Stopwatch.StartNew(), GC.GetAllocatedBytesForCurrentThread());
                var used = Environment.CpuUsage.TotalTime;
                visitor.Frames(10);
                var (ms, alloc) = (clock.Elapsed.TotalMilliseconds / 10, (GC.GetAllocatedBytesForCurrentThread() - bytes) / 10);
                // Of all cores together, which other programs change little.
                var cores = (Environment.CpuUsage.TotalTime - used).TotalMilliseconds / 10;
                // Smooth edges take memory of their own.
                var memory = Memory();
                SavePicture(host, file);
                for (var i = 1; i <= (stops.Contains(stop) ? film : 0); i++)
                {
                    for (var step = 0; step < filmStep; step++)
                        host.Pass();
                    SavePicture(host, Path.ChangeExtension(file, $"{i:000}.png"));
                }
                Console.WriteLine(
                    $"stop {stop.Name} {file} ms={ms:0.0} cores={cores:0.0} {host.Renderer.Statistics} alloc={alloc} sounds={host.Mixer.VoiceCount} {memory}"
                );
            }
            catch (Exception error)
            {
                failed++;
                host.TakePicture().SavePng(file);
                Console.WriteLine($"stop {stop.Name} FAILED {error.Message}");
            }
        }
        return failed == 0 ? 0 : 1;
    }

    /// <summary>In MB: all that the program holds, what lives in it, and what the runtime keeps for that.</summary>
    private static string Memory() =>
        $"memory={Environment.WorkingSet / 1_000_000} live={GC.GetTotalMemory(forceFullCollection: true) / 1_000_000} heap={GC.GetGCMemoryInfo().TotalCommittedBytes / 1_000_000}";

    /// <summary>Movement is looked at, not how it ends.</summary>
    public static bool IsFilm { get; private set; }

    /// <summary>For the pictures: 4 as on a machine with a graphics card, 1 as on one without.</summary>
    public static int Samples { get; set; } = 4;

    /// <summary>For the pictures: how many rows of a 3D scene are drawn at most, as the option for light pictures has it.</summary>
    public static int? Rows { get; set; }

    /// <summary>With each picture, the words that are hard to read there.</summary>
    public static bool TellsMisfits { get; set; }

    /// <summary>Where the pictures go.</summary>
    public static string Folder { get; private set; } = "";

    /// <summary>With smooth edges, whatever the numbers were measured with.</summary>
    public static void SavePicture(GameHost host, string file)
    {
        var (samples, view) = (host.Renderer.Samples, SceneView.Of(host.World));
        var rows = view.MostRows;
        (host.Renderer.Samples, view.MostRows) = (Samples, Rows ?? rows);
        host.Frame(0);
        (host.Renderer.Samples, view.MostRows) = (samples, rows);
        host.TakePicture().SavePng(file);
        if (TellsMisfits)
            using (host.World.Enter())
                foreach (var misfit in Misfits.On(host.World).Where(misfits.Add))
                    Console.WriteLine($"misfit {Path.GetFileNameWithoutExtension(file)} {misfit.ReplaceLineEndings(" ")}");
    }

    /// <summary>Each is told once.</summary>
    private static readonly HashSet<string> misfits = [];
}

internal static class HostTime
{
    /// <summary>A frame that nobody sees. Voices end meanwhile as they do in a game without a sound device.</summary>
    public static void Pass(this GameHost host)
    {
        host.World.Step(1 / 60f);
        host.Mixer.Skip(1 / 60f);
    }
}
