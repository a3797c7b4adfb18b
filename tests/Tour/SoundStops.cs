/*
 * Plays screens, a story and battles while a SoundRecorder stands in for the world's mixer, then
 * saves, reports and judges what it took in. Record does this for every stop: it hands the play
 * function a listen action, and the play calls that inside the conditions it waits on, so sound is
 * taken in only during those waits. Finish goes further and checks which parts of the Finisher's
 * music loop.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Engine.Sound;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>What a player hears, recorded without a device, measured, and kept as a file to listen to. A stop fails when it is too loud, or repeats itself.</summary>
internal static class SoundStops
{
    public static IEnumerable<Stop> All =>
        [
            Hear("sound-home", "Home", seconds: 20),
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
                                // The condition does the work as well: it listens and counts its
                                // own calls, and is true at the 151st. The tap after it turns the
                                // page, eight times in all.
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
            Hear("sound-draw", "GachaProductionKelvo", seconds: 30),
            Hear("sound-film", "OpeningMovieScene", seconds: 40),
            new("sound-battle", v => Record(v, "battle", listen => Fight(v, listen))),
            // Its last part begins with the last attack, and only a victory goes on.
            new("sound-finisher-won", v => Finish(v, chance: 100)),
            new("sound-finisher-lost", v => Finish(v, chance: 0)),
            .. Cast.Playable.Select(static member => new Stop(
                $"sound-art-{member.Name}",
                v => Record(v, $"art-{member.Name}", listen => BattleStops.Perform(v, member, listen))
            )),
        ];

    /// <summary>
    /// The files are named after the screen and not after the stop, so sound-home writes Home.wav.
    /// </summary>
    private static Stop Hear(string name, string screen, int seconds) =>
        new(
            name,
            v =>
                Record(
                    v,
                    screen,
                    listen =>
                    {
                        // The screen is changed only once the recorder is in place, so the
                        // beginning of its music is heard too.
                        SceneRoot.Instance.ChangeScene(screen);
                        var frames = 0;
                        v.Until(
                            () =>
                            {
                                listen();
                                return ++frames > seconds * 60;
                            },
                            "the end of the recording",
                            120
                        );
                    }
                )
        );

    /// <summary>
    /// Starts the Finisher by hand in the first round, with a success chance of 100 or 0.
    /// </summary>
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
                    // By now neither team has an input source, so nobody acts in between, and all
                    // four chances are equal, so the result does not hang on the card. The balls
                    // are filled in before the rush starts.
                    battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    battle.playerTeam.OnStartRisingRush();
                    // Card 0 is offered again at each check until the manager has taken an input.
                    // Only then does the next wait look for an inactive manager, which could
                    // otherwise be one that has not begun yet.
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
        // Two parts are expected. The first has to loop either way, the second only after a
        // success: [true, true] for a chance of 100 and [true, false] for 0.
        if (!music.SequenceEqual([true, chance > 0]))
            throw new InvalidOperationException($"The Finisher's music had {music.Length} parts, looping: {string.Join(", ", music)}.");
    }

    /// <summary>
    /// The same teams and the same seed each time, so recordings start from the same battle. The
    /// wait also asks for the session, which makes sure of the ring that is read after it.
    /// </summary>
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
        // The player's own team is handed to its AI, so the battle goes on to its result without
        // touches.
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

    private static SoundRecorder Record(Visitor v, string name, Action<Action> play)
    {
        using var _ = v.Host.World.Enter();
        // The recorder wraps the usual mixer, which is kept here so that it can be put back
        // afterwards.
        var usual = v.Host.World.Service<ISoundMixer>();
        var recorder = new SoundRecorder(usual);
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
            // Put back even when the play fails, so that later stops do not go on playing into
            // this recorder. In that case no file is written.
            v.Host.World.AddService(usual);
        }
        recorder.SaveWave(Path.Combine(Guide.Folder, $"{name}.wav"));
        recorder.SaveNotes(Path.Combine(Guide.Folder, $"{name}.wav"));
        Console.WriteLine($"{name}: {recorder.Report()}");
        // Comes after saving and printing, so a stop that fails here still leaves a file to listen
        // to.
        if (recorder.Faults().ToArray() is { Length: > 0 } faults)
            throw new InvalidOperationException(string.Join('\n', faults));
        return recorder;
    }
}
