using System.Diagnostics;
using Vortan.Desktop;
using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>
/// Keeps all that is heard on a tour in one file to listen to, and beside it each sound, how loud each kind was, and what was seen
/// meanwhile: <c>--hear</c>. Music is made while the game goes on, so it goes no faster than twice its pace.
/// </summary>
internal sealed class Ears : Component
{
    private const int MostHaste = 2;

    private readonly SoundRecorder recorder;
    private readonly List<string> seen = [];
    private float time,
        unheard;
    private string now = "";
    private long last = Stopwatch.GetTimestamp();

    private Ears(SoundRecorder recorder) => this.recorder = recorder;

    public static void Open(GameHost host)
    {
        using var _ = host.World.Enter();
        var recorder = new SoundRecorder(host.Mixer);
        host.World.AddService<ISoundMixer>(recorder);
        new SceneObject("ears").Add(new Ears(recorder));
    }

    protected override void OnUpdate()
    {
        var seconds = World.Clock.UnscaledDelta;
        for (unheard += seconds; unheard > 1 / 60f; unheard -= 1 / 60f)
            recorder.Listen();
        time += seconds;
        if (Seen() is var page && page != now)
            seen.Add($"{time:0.000}\t{now = page}");
        if (TimeSpan.FromSeconds(seconds / MostHaste) - Stopwatch.GetElapsedTime(last) is { Ticks: > 0 } rest)
            Thread.Sleep(rest);
        last = Stopwatch.GetTimestamp();
    }

    protected override void OnDestroy()
    {
        var file = Path.Combine(Directory.CreateDirectory(Guide.Folder).FullName, "heard.wav");
        recorder.SaveWave(file);
        recorder.SaveNotes(file);
        File.WriteAllLines(Path.ChangeExtension(file, "pages.tsv"), seen);
    }

    private static string Seen() =>
        !SceneRoot.IsExist ? ""
        : SceneRoot.Instance is var root && root.activeScene is BattleScene { Ring.Session: not null } fight
            ? $"{root.CurrentSceneTag} {fight.Ring.Battle.currentFlowRole}"
        : root.CurrentSceneTag;
}
