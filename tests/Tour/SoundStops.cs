using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Sound;
using Vortan.Game.Battle;
using Vortan.Game.Shell;

namespace Vortan.Tour;

/// <summary>What a player hears, recorded without a device and measured. A stop fails when it is too loud, or repeats itself.</summary>
internal static class SoundStops
{
    private const string Music = "M_BGM",
        Voices = "M_VOICE";

    /// <summary>Above 1 the limiter turns everything down; rarely and briefly nobody notices.</summary>
    private const float HighestPeak = 2,
        MostLimited = .02f;

    /// <summary>In decibels, at which calls are still understood.</summary>
    private const double MostMusicOverCalls = 3;

    public static IEnumerable<Stop> All =>
        [
            new(
                "sound-home",
                v =>
                    Record(
                        v,
                        "home",
                        listen =>
                        {
                            v.Open("Home");
                            var frames = 0;
                            v.Until(
                                () =>
                                {
                                    listen();
                                    return ++frames > 1200;
                                },
                                "the end of the recording",
                                60
                            );
                        }
                    )
            ),
            new(
                "sound-story",
                v =>
                    Record(
                        v,
                        "story",
                        listen =>
                        {
                            v.HearsScenes = true;
                            SceneStops.Tell(v, 10202);
                            for (var page = 0; page < 8; page++)
                            {
                                var frames = 0;
                                v.Until(
                                    () =>
                                    {
                                        listen();
                                        return ++frames > 150;
                                    },
                                    "the end of a page",
                                    60
                                );
                                v.Tap(.5f, .85f);
                            }
                            v.HearsScenes = false;
                        }
                    )
            ),
            new(
                "sound-draw",
                v =>
                    Record(
                        v,
                        "draw",
                        listen =>
                        {
                            v.Open("GachaProductionKelvo");
                            var frames = 0;
                            v.Until(
                                () =>
                                {
                                    listen();
                                    return ++frames > 1800;
                                },
                                "the end of the recording",
                                60
                            );
                        }
                    )
            ),
            new("sound-battle", v => Record(v, "battle", listen => Fight(v, listen))),
            // Its last part begins with the last attack, and only a victory goes on.
            new("sound-finisher-won", v => Finish(v, chance: 100)),
            new("sound-finisher-lost", v => Finish(v, chance: 0)),
        ];

    private static void Finish(Visitor v, int chance)
    {
        var music = Record(
                v,
                "finisher",
                listen =>
                {
                    var battle = Enter(v);
                    v.Until(
                        () =>
                        {
                            listen();
                            return battle.currentFlowRole == FlowRole.Round;
                        },
                        "the first round",
                        60
                    );
                    (battle.playerTeam.inputSource, battle.enemyTeam.inputSource) = (null, null);
                    (battle.comboModeManager.isResultControl, battle.comboModeManager.successPercentage) = (
                        true,
                        [chance, chance, chance, chance]
                    );
                    battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    battle.playerTeam.OnStartRisingRush();
                    v.Until(
                        () =>
                        {
                            listen();
                            battle.comboModeManager.SelectCard(0);
                            return battle.comboModeManager.isInput;
                        },
                        "the choice of a card",
                        60
                    );
                    v.Until(
                        () =>
                        {
                            listen();
                            battle.comboModeManager.SelectCard(0);
                            return !battle.comboModeManager.isActive;
                        },
                        "the end of the Finisher",
                        60
                    );
                }
            )
            .LoopsOf("bgm_btl_rising_rush/0");
        if (!music.SequenceEqual([true, chance > 0]))
            throw new InvalidOperationException($"The Finisher's music had {music.Length} parts, looping: {string.Join(", ", music)}.");
    }

    private static BattleManager Enter(Visitor v)
    {
        BattleStart.Run(BattleStart.Between([9000, 2, 3], [5, 6, 8], seed: 7));
        v.Until(
            static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null },
            "the battle",
            60
        );
        return ((BattleScene)SceneRoot.Instance.activeScene!).Ring!.Battle;
    }

    private static void Fight(Visitor v, Action listen)
    {
        var battle = Enter(v);
        battle.playerTeam.inputSource = battle.playerTeam.aiController;
        v.Until(
            () =>
            {
                listen();
                return battle.currentFlowRole == FlowRole.Result;
            },
            "the end of the battle",
            240
        );
    }

    private static Recorder Record(Visitor v, string name, Action<Action> play)
    {
        using var _ = v.Host.World.Enter();
        var usual = v.Host.World.Service<ISoundMixer>();
        var recorder = new Recorder(usual);
        v.Host.World.AddService<ISoundMixer>(recorder);
        // Music that began before would not be recorded.
        GeneralRoot.Instance.Sounds.PlayBgm(MenuSounds.BgmState.None);
        v.Wait(1);
        try
        {
            play(recorder.Listen);
        }
        finally
        {
            v.Host.World.AddService(usual);
        }
        Console.WriteLine($"{name}: {recorder.Report()}");
        if (recorder.Faults().ToArray() is { Length: > 0 } faults)
            throw new InvalidOperationException(string.Join('\n', faults));
        return recorder;
    }

    /// <summary>Mixes each category by itself, and keeps what was begun and how loud each frame was.</summary>
    private sealed class Recorder(ISoundMixer usual) : ISoundMixer
    {
        private sealed record Sound(SoundClip Clip, IVoice Voice, int Frame);

        private readonly Dictionary<string, (Mixer Mixer, List<double> Levels)> categories = [];
        private readonly float[] part = new float[Mixer.Rate / 60 * 2],
            sum = new float[Mixer.Rate / 60 * 2];
        private readonly List<Sound> begun = [];
        private readonly List<float> peaks = [];

        public IVoice Play(SoundClip clip, string category, float volume = 1, float startSeconds = 0)
        {
            var voice = Of(category).Play(clip, category, volume, startSeconds);
            begun.Add(new(clip, voice, peaks.Count));
            return voice;
        }

        public void SetCategoryVolume(string category, float volume) => Of(category).SetCategoryVolume(category, volume);

        public float CategoryVolume(string category) => Of(category).CategoryVolume(category);

        public void Listen()
        {
            Array.Clear(sum);
            foreach (var (mixer, levels) in categories.Values)
            {
                mixer.Mix(part);
                double power = 0;
                for (var i = 0; i < part.Length; i++)
                {
                    sum[i] += part[i];
                    power += part[i] * part[i];
                }
                levels.Add(10 * Math.Log10(power / part.Length + 1e-10));
            }
            peaks.Add(sum.Max(MathF.Abs));
        }

        /// <summary>Of each part of a piece, in order: whether it goes on until it is stopped.</summary>
        public bool[] LoopsOf(string name) =>
            [.. begun.Where(sound => sound.Clip.Name == name).Select(static sound => sound.Clip.LoopEnd > 0)];

        public IEnumerable<string> Faults()
        {
            if (peaks.Max() > HighestPeak)
                yield return $"A peak of {peaks.Max():0.00}.";
            if (peaks.Count(static peak => peak > 1) > peaks.Count * MostLimited)
                yield return "It is too loud for too long.";
            if (Loud(Music) - Loud(Voices) > MostMusicOverCalls)
                yield return $"Music drowns the calls: {Loud(Music):0.0} over {Loud(Voices):0.0} dB.";
            foreach (var same in begun.GroupBy(static sound => sound.Clip.Name))
                if (Longest([.. same]) > 3)
                    yield return $"{same.Key} came {Longest([.. same])} times in a row unchanged.";
        }

        public string Report() =>
            $"{peaks.Count / 60} s, peak {peaks.Max():0.00}, {peaks.Count(static peak => peak > 1)} frames limited; "
            + string.Join(", ", categories.Keys.Select(category => $"{category} {Loud(category):0.0} dB"))
            + "; "
            + string.Join(
                ", ",
                begun
                    .GroupBy(static sound => sound.Clip.Name)
                    .OrderByDescending(static same => same.Count())
                    .Select(static same => $"{same.Count()} {same.Key}")
            )
            + "; music: "
            + string.Join(
                ", ",
                begun
                    .Where(static sound => sound.Clip.Name.StartsWith("bgm"))
                    .Select(static sound => $"{sound.Frame / 60} s {sound.Clip.Name} of {sound.Clip.Seconds:0.0} s")
            );

        private static int Longest(Sound[] same)
        {
            var (most, now) = (1, 1);
            for (var i = 1; i < same.Length; i++)
                most = Math.Max(
                    most,
                    now = same[i].Clip == same[i - 1].Clip && same[i].Voice.Pitch == same[i - 1].Voice.Pitch ? now + 1 : 1
                );
            return most;
        }

        /// <summary>What the category reaches in a tenth of its audible time; nothing heard is as loud as needed.</summary>
        private double Loud(string category)
        {
            var heard = categories.TryGetValue(category, out var kept)
                ? kept.Levels.Where(static level => level > -60).Order().ToArray()
                : [];
            return heard.Length == 0
                ? category == Voices
                    ? 0
                    : -100
                : heard[heard.Length * 9 / 10];
        }

        private Mixer Of(string category)
        {
            if (categories.TryGetValue(category, out var found))
                return found.Mixer;
            var mixer = new Mixer();
            // As loud as the player has set it.
            mixer.SetCategoryVolume(category, usual.CategoryVolume(category));
            categories[category] = (mixer, []);
            return mixer;
        }
    }
}
