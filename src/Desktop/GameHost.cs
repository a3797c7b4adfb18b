using System.Data.Common;
using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Vortan.Backend;
using Vortan.Core;
using Vortan.Engine;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Sound;
using Vortan.Game;
using Vortan.Game.Shell;
using Vortan.Game.StartUp;
using Vortan.Game.Venue;
using Vortan.Look;
using Vortan.Net;
using Renderer = Vortan.Engine.Desktop.Renderer;

namespace Vortan.Desktop;

/// <summary>One running game with its window. The player's program and the tour drive the same host.</summary>
public sealed class GameHost : IDisposable
{
    private readonly SoundOutput? sound;
    private readonly WebCamera camera = new();
    private readonly MachineWatch machine = new();

    public GameHost(Options options, bool isHidden = false)
    {
        FreeMemory.HoardLess();
        // In every language. Numbers are written into outlines and files, where a comma instead of a point would spoil them.
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo("ja-JP");
        World.AddService<ISoundMixer>(Mixer);
        MenuSounds.MakeSong(World);
        Window = new Window("Orivane", options.Size, options.DataFolder, isHidden);
        if (Window.HasDisplay)
            Window.Greet(WorldMaking.Greeting());
        Window.SetIcon(Surfaces.Icon("kite", 128, Tint.Lime, Tint.Coral).Texture);
        Renderer = new Renderer(Window.Gl) { IsSeen = !isHidden };
        // Eight processors draw a battle without a graphics card at 40 frames a second, four at 25.
        var view = SceneView.Of(World);
        view.IsSoftware = Renderer.IsSoftware;
        view.IsSlow = view.IsSoftware && Environment.ProcessorCount < 8;
        (view.DeviceName, view.DeviceVendor, view.DeviceMemory) = (Renderer.DeviceName, Renderer.DeviceVendor, Renderer.DeviceMemory);
        World.AddService<ICrashReports>(new CrashReport(options.DataFolder));
        World.AddService<IPlatform>(Window);
        World.AddService<IPhotographer>(Renderer);
        World.AddService<IWebCamera>(camera);
        World.AddService<IAlbum>(new Album(Path.Combine(options.DataFolder, "album")));
        if (!isHidden)
            sound = new SoundOutput(Mixer);
    }

    /// <summary>Opens the game as a player meets it: the servers unless others are asked for, the player's files, and the way to the title.</summary>
    public void Start(Options options)
    {
        GameServices.OpenSounds(World, options.DataFolder);
        if (options.Connect is { } place)
            GameServices.Add(World, LocalWorld.ConfigFor(place), options.DataFolder, ServerOptions.UsualMasterKey);
        else if (options.With is { } neighbour)
        {
            GameServices.Add(World, ServerPlace.Neighbour(neighbour), options.DataFolder, ServerOptions.UsualMasterKey);
            using (World.Enter())
                ServerPlace.Begin(neighbour, ClientRequest.Instance.Device.UserId, options.Start);
        }
        else
        {
            if (!OpenServers(options))
                return;
            GameServices.Add(World, world.Config, options.DataFolder, world.MasterKey);
        }
        if (options.IsVenue)
            World.AddService(new VenueSettings(Options.StaffPassword));
        if (options.Open is { } sceneTag)
            DirectOpenFlow.Start(World, sceneTag);
        else
            GameStart.Run(World, "LocalizeLoad");
    }

    /// <summary>Shows the sky from the first second.</summary>
    /// <returns>False when the window was closed, or starting failed.</returns>
    [MemberNotNullWhen(true, nameof(world))]
    private bool OpenServers(Options options)
    {
        var opening = Task.Run(() => LocalWorld.Start(options));
        WorldMaking.Show(World);
        // Without a graphics card, drawing would slow the servers' start: so draw seldom. Only the first picture takes seconds.
        for (var pause = 0.0; !IsOpen(pause); )
        {
            var begun = Stopwatch.GetTimestamp();
            Frame(1 / 60f);
            Window.Show();
            pause = Math.Clamp(3 * Stopwatch.GetElapsedTime(begun).TotalSeconds, 1 / 60.0, .5);
            if (Window.IsClosed)
                return false;
        }
        try
        {
            world = opening.GetAwaiter().GetResult();
        }
        // A full disk stops the players' database, too.
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or DbException)
        {
            Window.Tell(WorldMaking.FailureOf(World, error.Message));
            World.Quit();
            return false;
        }
        return true;

        // Music that is ready does not wait for the next picture.
        bool IsOpen(double pause)
        {
            const double step = 1 / 60.0;
            for (; pause > 0; pause -= step)
            {
                if (Task.WaitAny([opening], TimeSpan.FromSeconds(step)) >= 0)
                    return true;
                Step((float)step);
            }
            return opening.IsCompleted;
        }
    }

    private LocalWorld? world;

    public World World { get; } = new();
    public Window Window { get; }
    public Renderer Renderer { get; }
    public Mixer Mixer { get; } = new();
    public InputQueue Input => InputQueue.Of(World);

    /// <summary>Lets events in, steps the game and draws it.</summary>
    public void Frame(float seconds)
    {
        Step(seconds);
        if (!Window.IsMinimized)
            Renderer.Render(World, Window.Picture, Window.Size);
    }

    private void Step(float seconds)
    {
        Window.IsBusy = GameStart.IsLoading(World);
        Window.Poll(Input);
        Mixer.IsMuted = Window.IsMinimized;
        // True for one step after the machine has slept, so that a fight opens its pause menu. Stopping in a debugger looks the same.
        const int ShortestSleep = 5000;
        World.IsInBackground = machine.TakeSleep() >= ShortestSleep && !Debugger.IsAttached || Window.IsMinimized;
        // After a pause of the whole machine the game goes on where it was.
        const float LongestStep = .1f,
            LongestLook = 1;
        var (step, look) = (Math.Min(LongestStep, seconds), Math.Min(LongestLook, seconds));
        World.Step(step, othersSeconds: look, handSeconds: look);
        if (sound?.HasDevice != true && !Mixer.IsMuted)
            Mixer.Skip(step);
    }

    public Texture TakePicture() => Renderer.Read();

    /// <summary>Runs until the window is closed, at the game's frame rate and no faster.</summary>
    public void Run(Func<bool>? isOver = null)
    {
        // Pictures are due a little early, so that the screen paces the loop. A slower loop would skip a refresh every few seconds.
        const double Share = .996,
            MostLateness = .004;
        var last = Stopwatch.GetTimestamp();
        // By how much the last picture ended too early, as Sleep drops parts of milliseconds. The next one waits longer by that.
        var early = 0.0;
        while (!Window.IsClosed && !World.HasQuit && isOver?.Invoke() != true)
        {
            var begun = Stopwatch.GetTimestamp();
            double Taken() => Stopwatch.GetElapsedTime(begun).TotalSeconds;
            Frame(Passed());
            Window.Pace(World.Clock.TargetFrameRate);
            Window.Show();
            var frame = Share / World.Clock.TargetFrameRate;
            // Loading needs many steps and few pictures: it continues until the next picture is due, and longer when one is slow.
            for (var until = Math.Max(frame, Taken() * 1.5); Taken() < until && GameStart.IsLoading(World); Step(Passed()))
                Thread.Sleep(1);
            var due = frame + early;
            if (Window.IsMinimized)
                due = Math.Max(due, Taken() + .05);
            var rest = due - Taken();
            if (rest > .001)
                Thread.Sleep(TimeSpan.FromSeconds(rest - .0005));
            early = Math.Max(due - Taken(), -MostLateness);
        }

        float Passed()
        {
            var before = last;
            last = Stopwatch.GetTimestamp();
            return (float)Stopwatch.GetElapsedTime(before, last).TotalSeconds;
        }
    }

    public void Dispose()
    {
        sound?.Dispose();
        World.Dispose();
        world?.Dispose();
        camera.Dispose();
        machine.Dispose();
        Window.Dispose();
    }
}
