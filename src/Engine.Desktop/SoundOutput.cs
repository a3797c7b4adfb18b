using SDL;
using Vortan.Engine.Sound;
using static SDL.SDL3;

namespace Vortan.Engine.Desktop;

/// <summary>Plays the mixer through the system's default device. Without one the game is silent and goes on.</summary>
public sealed unsafe class SoundOutput : IDisposable
{
    /// <summary>A touch must be heard within 50 ms, so only 21 ms are made in advance. Slow machines get more while they need it.</summary>
    private const int Frames = 512,
        LeastAhead = 2 * Frames,
        MostAhead = 8 * Frames,
        Calm = 20 * Mixer.Rate / Frames;

    /// <summary>Milliseconds between two searches for a device.</summary>
    private const int Pause = 1000,
        LongestPause = 60_000;
    private readonly Thread? pump;
    private readonly Mixer mixer;
    private readonly ManualResetEventSlim over = new();
    private SDL_AudioStream* stream;

    public SoundOutput(Mixer mixer)
    {
        this.mixer = mixer;
        if (!MayHaveDevice())
        {
            Log.Info("No sound device");
            return;
        }
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            Log.Info($"No sound device: {SDL_GetError()}");
            return;
        }
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, $"{Frames}");
        pump = new Thread(Run)
        {
            IsBackground = true,
            Name = "sound",
            Priority = ThreadPriority.AboveNormal,
        };
        pump.Start();
    }

    /// <summary>False while nothing takes the mixer's samples; the host then lets its time pass.</summary>
    public bool HasDevice => stream != null;

    /// <summary>Linux only: asking ALSA for a card that does not exist fills the terminal with its complaints.</summary>
    private static bool MayHaveDevice()
    {
        if (
            !OperatingSystem.IsLinux()
            || Environment.GetEnvironmentVariable("SDL_AUDIO_DRIVER") != null
            || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
        )
            return true;
        var sockets = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "";
        return File.Exists(Path.Combine(sockets, "pulse/native"))
            || File.Exists(Path.Combine(sockets, "pipewire-0"))
            || (Directory.Exists("/proc/asound") && Directory.EnumerateDirectories("/proc/asound", "card*").Any());
    }

    /// <summary>Headsets may be turned on later, and off and on again.</summary>
    private void Run()
    {
        for (int pause = Pause, failures = 0; !over.IsSet; over.Wait(pause))
        {
            var device = SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK;
            stream = Open(device);
            using var found = SDL_GetAudioPlaybackDevices();
            var isThere = found is { Count: > 0 };
            // The system may not have made the new device its default yet, and with PipeWire, SDL never hears of that.
            if (stream == null && isThere)
                stream = Open(device = found![0]);
            if (stream != null)
            {
                SDL_ResumeAudioStreamDevice(stream);
                Pump(device);
                SDL_DestroyAudioStream(stream);
                stream = null;
                pause = Pause;
                continue;
            }
            if (failures++ == 0)
                Log.Info($"No sound device yet: {SDL_GetError()}");
            // Wait longer after each failure: opening some devices takes seconds, or writes to the terminal.
            pause = isThere ? Math.Min(2 * pause, LongestPause) : Pause;
        }
    }

    private static SDL_AudioStream* Open(SDL_AudioDeviceID device)
    {
        var format = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = 2,
            freq = Mixer.Rate,
        };
        return SDL_OpenAudioDeviceStream(device, &format, null, 0);
    }

    /// <summary>SDL replaces only the default device when it goes; any other one has to be searched for again.</summary>
    private static bool IsThere(SDL_AudioDeviceID device)
    {
        if (device == SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK)
            return true;
        using var found = SDL_GetAudioPlaybackDevices();
        for (var i = 0; i < found?.Count; i++)
            if (found[i] == device)
                return true;
        return false;
    }

    /// <summary>Returns when the game ends or the device is gone.</summary>
    private void Pump(SDL_AudioDeviceID device)
    {
        var samples = new float[Frames * 2];
        var (ahead, calm) = (LeastAhead, 0);
        while (!over.IsSet && IsThere(device))
        {
            var waiting = SDL_GetAudioStreamQueued(stream) / (2 * sizeof(float));
            // Nobody hears a muted game, so it wakes the processor less often.
            var (most, pause) = mixer.IsMuted ? (MostAhead, 50) : (ahead, 3);
            if (waiting >= most)
            {
                Thread.Sleep(pause);
                continue;
            }
            if (waiting == 0)
                (ahead, calm) = (Math.Min(ahead + LeastAhead, MostAhead), 0);
            else if (++calm > Calm)
                (ahead, calm) = (Math.Max(ahead - Frames, LeastAhead), 0);
            mixer.Mix(samples);
            fixed (float* data = samples)
                if (!SDL_PutAudioStreamData(stream, (nint)data, samples.Length * sizeof(float)))
                    Thread.Sleep(200);
        }
    }

    /// <summary>Lets what is heard die away first: cut off, it would end with a crack.</summary>
    public void Dispose()
    {
        const int dying = 350; // as long as it takes the mixer, and the way to the device
        if (HasDevice)
        {
            mixer.IsMuted = true;
            Thread.Sleep(dying);
        }
        over.Set();
        // A device that is just being opened keeps the pump longer; the program then ends without waiting for it.
        pump?.Join(500);
    }
}
