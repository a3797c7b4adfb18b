/*
 * Records the running game by putting a SoundRecorder, wrapped around the host's mixer, in place
 * of the world's sound service. A component then listens at each update, notes when the page
 * changes and sleeps to hold the speed down. The files are written in OnDestroy, so there is
 * nothing on disk before the component is destroyed.
 */
using System.Diagnostics;
using Vortan.Desktop;
using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>
/// Saves everything that is heard, with lists of the sounds, the volume of each category and the pages. Music is made while the game runs,
/// so the game runs at most at twice its usual speed.
/// </summary>
internal sealed class SoundFile : Component
{
    private const int MostSpeed = 2;

    private readonly SoundRecorder recorder;
    private readonly string folder;
    private readonly List<string> pages = [];
    private float time,
        unheard;
    private string now = "";
    private long last = Stopwatch.GetTimestamp();

    private SoundFile(SoundRecorder recorder, string folder) => (this.recorder, this.folder) = (recorder, folder);

    public static void Record(GameHost host, string folder)
    {
        using var _ = host.World.Enter();
        var recorder = new SoundRecorder(host.Mixer);
        host.World.AddService<ISoundMixer>(recorder);
        new SceneObject("sound file").Add(new SoundFile(recorder, folder));
    }

    protected override void OnUpdate()
    {
        var seconds = World.Clock.Delta;
        // Listens once per sixtieth of a second of game time, whatever the frame rate, and carries
        // the rest over: a frame of .04 s gives two listens and leaves about .0067 s.
        for (unheard += seconds; unheard > 1 / 60f; unheard -= 1 / 60f)
            recorder.Listen();
        time += seconds;
        if (Page() is var page && page != now)
            pages.Add($"{time:0.000}\t{now = page}");
        // A game step of .04 s has to take at least .02 s of real time, and only what is missing
        // is slept.
        if (TimeSpan.FromSeconds(seconds / MostSpeed) - Stopwatch.GetElapsedTime(last) is { Ticks: > 0 } rest)
            Thread.Sleep(rest);
        last = Stopwatch.GetTimestamp();
    }

    protected override void OnDestroy()
    {
        var file = Path.Combine(Directory.CreateDirectory(folder).FullName, "sound.wav");
        recorder.SaveWave(file);
        recorder.SaveNotes(file);
        File.WriteAllLines(Path.ChangeExtension(file, "pages.tsv"), pages);
    }

    private static string Page() =>
        !SceneRoot.IsExist ? ""
        : SceneRoot.Instance is var root && root.activeScene is BattleScene { Ring.Session: not null } fight
            ? $"{root.CurrentSceneTag} {fight.Ring.Battle.currentFlowRole}"
        : root.CurrentSceneTag;
}
