using System.Diagnostics;
using Vortan.Backend;
using Vortan.Engine;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.Sound;
using Vortan.Game;
using Vortan.Game.StartUp;
using Vortan.Look;
using Renderer = Vortan.Engine.Desktop.Renderer;

namespace Vortan.Desktop;

/// <summary>One running game with its window. The player's program and the tour drive the same host.</summary>
public sealed class GameHost : IDisposable
{
    private readonly SoundOutput? sound;

    public GameHost(Options options, bool isHidden = false)
    {
        Window = new Window("Orivane", options.Size.Width, options.Size.Height, options.DataFolder, isHidden);
        Window.SetIcon(Surfaces.Icon("kite", 128, Tint.Lime, Tint.Coral).Texture);
        Renderer = new Renderer(Window.Gl);
        World.AddService<IPlatform>(Window);
        World.AddService<ISoundMixer>(Mixer);
        if (!isHidden) sound = new SoundOutput(Mixer);
    }

    /// <summary>Opens the game as a player meets it: the servers unless others are asked for, the player's files, and the way to the title.</summary>
    public void Start(Options options)
    {
        if (options.Connect is { } place) GameServices.Add(World, place.Config(options.Trust), options.DataFolder, ServerOptions.UsualMasterKey);
        else
        {
            world = LocalWorld.Start(options).GetAwaiter().GetResult();
            GameServices.Add(World, world.Config, options.DataFolder, world.MasterKey);
        }
        if (options.Open is { } sceneTag) DirectOpenFlow.Start(World, sceneTag); else GameStart.Run(World, "LocalizeLoad");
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
        Window.Poll(Input);
        World.Step(seconds);
        if (sound?.HasDevice != true) Mixer.Skip(seconds);
        if (Window.IsMinimized) return;
        var picture = Window.Picture;
        Renderer.Render(World, picture.X, picture.Y, picture.Width, picture.Height);
    }

    public Texture TakePicture() => Renderer.Read();

    /// <summary>Runs until the window is closed, at the game's frame rate and no faster.</summary>
    public void Run(Func<bool>? isOver = null)
    {
        var last = Stopwatch.GetTimestamp();
        while (!Window.IsClosed && !World.HasQuit && isOver?.Invoke() != true)
        {
            // After a pause of the whole machine the game goes on where it was.
            var now = Stopwatch.GetTimestamp();
            var seconds = Math.Min(.1f, (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            Frame(seconds);
            Window.Show();
            var rest = 1.0 / World.Clock.TargetFrameRate - Stopwatch.GetElapsedTime(now).TotalSeconds;
            if (Window.IsMinimized) rest = Math.Max(rest, .05);
            if (rest > .001) Thread.Sleep(TimeSpan.FromSeconds(rest - .0005));
        }
    }

    public void Dispose()
    {
        World.Dispose();
        world?.Dispose();
        sound?.Dispose();
        Window.Dispose();
    }
}
