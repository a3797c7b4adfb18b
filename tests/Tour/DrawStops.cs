/*
 * Visits the draw pages, then plays draws through to the result and the history. Stops share the
 * running scene: the letter is begun, pulled and let go over several of them with one finger held
 * down, and the ten fighters are tapped through one stop at a time, so their order matters. One
 * draw is paid for on the page; others come from Meet, which puts a result together by hand and
 * presents it, after which PassLetter or SkipAll shortens the way. ShowResult goes to the result
 * page directly.
 */
using System.Numerics;
using Vortan.Api;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Engine.Input;
using Vortan.Game.Debug;
using Vortan.Game.Draws;
using Vortan.Game.Shell;
using Vortan.Rules;
using static Vortan.Tour.OpenStops;

namespace Vortan.Tour;

/// <summary>Draws: their pages, what they say about themselves, the letter at night, and what comes.</summary>
internal static class DrawStops
{
    public static IEnumerable<Stop> All =>
        [
            new(
                "draws",
                v =>
                {
                    v.Open("GachaTop");
                    v.Wait(2);
                }
            ),
            new(
                "draws-rates",
                v =>
                {
                    Press(v, "Rates");
                    v.Reach("GashaCharacterListPopup");
                }
            ),
            new(
                "draws-lineup",
                v =>
                {
                    Press(v, "Line-up");
                    v.Wait(1);
                }
            ),
            // What the player reads while a lucky gust blows.
            new("draws-gust", static v => ShowResult(v, "Bram", "Tovi", "Kesh")),
            new("draws-single", static v => ShowResult(v, "Dax")),
            new(
                "draws-steps",
                v =>
                {
                    v.Open("GachaTop");
                    Press(v, "Events");
                    Press(v, "next");
                    v.Wait(2);
                }
            ),
            new(
                "draws-steps-detail",
                v =>
                {
                    Press(v, "Steps");
                    v.Reach("GashaStepupDetailDialog");
                }
            ),
            new(
                "draws-gold",
                v =>
                {
                    v.CloseAll();
                    Press(v, "Always");
                    Press(v, "back");
                    v.Wait(2);
                }
            ),
            new(
                "draws-pickup",
                v =>
                {
                    Press(v, "Featured");
                    Press(v, "Featured");
                    v.Reach("GachaPickup");
                    v.Wait(2);
                }
            ),
            new(
                "draw-price",
                v =>
                {
                    v.Open("GachaTop");
                    v.Wait(1);
                    Press(v, "Draw 10");
                    v.Reach("ItemConfirmationDialog");
                }
            ),
            new(
                "letter",
                v =>
                {
                    // Answers the price dialog that the stop before left open, so this draw goes
                    // through the page's own payment and not through Meet.
                    Press(v, "Pay");
                    v.Reach("GachaProduction");
                    v.Frames(40);
                }
            ),
            new(
                "letter-held",
                v =>
                {
                    // The finger goes down here and is lifted only in letter-gone; the stops
                    // between send moves for the same finger, so none of them can be left out or
                    // swapped.
                    Touch(v, TouchPhase.Began, .5f);
                    v.Frames(60);
                }
            ),
            new(
                "letter-pulled",
                v =>
                {
                    v.Frames(30);
                    // Twelve moves, two frames each, take the finger from .5 to .599 (.5 + .009 *
                    // 11); small steps make it a pull and not a leap.
                    for (var i = 0; i < 12; i++)
                    {
                        Touch(v, TouchPhase.Moved, .5f + .009f * i);
                        v.Frames(2);
                    }
                    v.Frames(20);
                }
            ),
            new(
                "letter-tight",
                v =>
                {
                    // Goes on from just past the end of letter-pulled, at .61, and reaches .835
                    // (.61 + .015 * 15).
                    for (var i = 0; i < 16; i++)
                    {
                        Touch(v, TouchPhase.Moved, .61f + .015f * i);
                        v.Frames(2);
                    }
                    v.Frames(30);
                }
            ),
            new(
                "letter-gone",
                v =>
                {
                    Touch(v, TouchPhase.Ended, .85f);
                    v.Frames(45);
                }
            ),
            .. Enumerable.Range(1, 8).Select(static i => new Stop($"letter-sky-{i}", static v => v.Frames(60))),
            .. Enumerable
                .Range(1, 8)
                .Select(static i => new Stop(
                    $"letter-cards-{i}",
                    static v =>
                    {
                        v.Tap(.5f, .5f);
                        v.Frames(85);
                    }
                )),
            .. Phases.Select(static name => new Stop($"night-{name}", v => Look(v, name))),
            // From the payment on, for films.
            new(
                "draw-begins",
                v =>
                {
                    v.Open("GachaTop");
                    Meet(v, 3);
                }
            ),
            .. new[] { "Ione", "Rook" }.SelectMany(
                static (name, i) =>
                    new[]
                    {
                        new Stop(
                            $"meet-{name}",
                            v =>
                            {
                                // The index picks the fighter, 3 for Ione and 11 for Rook. Going
                                // by the frames asked for, the four stops show 30, 60, 120 and 240
                                // frames after the letter.
                                Meet(v, i == 0 ? 3 : 11);
                                v.Reach("GachaProduction");
                                PassLetter(v);
                                v.Frames(30);
                            }
                        ),
                        new Stop($"meet-{name}-2", static v => v.Frames(30)),
                        new Stop($"meet-{name}-3", static v => v.Frames(60)),
                        new Stop($"meet-{name}-4", static v => v.Frames(120)),
                    }
            ),
            // Each arrival from its first picture on: meant for films, --film 12 --step 40.
            .. Cast
                .Playable.Where(static member => member.IsDrawn)
                .Select(static member => new Stop(
                    $"arrive-{member.Rarity}-{member.Name}",
                    v =>
                    {
                        // The one before has left the stage.
                        v.Open("Home");
                        Meet(v, member.Id);
                        v.Reach("GachaProduction");
                        PassLetter(v);
                        v.Frames(4);
                    }
                )),
            .. Ten,
            new("draw-dealt", SkipAll),
            new("draw-result", v => v.Wait(8)),
            new(
                "draw-history",
                v =>
                {
                    v.Open("GachaTop");
                    Press(v, "History");
                    v.Reach("GashaHistoryDialog");
                    v.Tap(.5f, .28f);
                    v.Wait(1);
                }
            ),
        ];

    /// <summary>To the fighters.</summary>
    private static void PassLetter(Visitor v)
    {
        // The cast below needs the production to be the active scene, so callers wait for
        // GachaProduction between Meet and this call.
        using var _ = v.Host.World.Enter();
        ((GachaProduction)SceneRoot.Instance.activeScene!).manager.RequestGachaEnd();
    }

    /// <summary>Past the letter and all fighters.</summary>
    internal static void SkipAll(Visitor v)
    {
        // Presses Skip for as long as the production is on stage, since one press may not end it,
        // with 10 frames between to let each take effect. A scene change under way ends the loop
        // too, so Skip is not looked for on a page that is leaving; Reach then waits for the
        // result.
        while (SceneRoot.Instance is { activeScene: GachaProduction, isChange: false })
        {
            Press(v, "Skip");
            v.Frames(10);
        }
        v.Reach("GachaResult");
    }

    private static string[] Phases =>
        [
            "Phase00",
            "Phase01_00",
            "Phase01_02",
            "Phase02_00",
            "Phase02_01",
            "Phase02_02",
            "Phase02_03",
            "Phase02_04",
            "Phase03_00",
            "Phase03_05",
            "Phase03_06",
            "Phase04",
            "Phase07_00",
            "Phase07_01",
            "Phase07_02",
            "Phase07_04",
            "Phase08",
        ];

    /// <summary>Each phase alone, as it ends.</summary>
    private static void Look(Visitor v, string phase)
    {
        using var _ = v.Host.World.Enter();
        // Opens the scene only when it is not there yet; the night stops that follow find it
        // active and just play another phase in it.
        if (SceneRoot.Instance.activeScene is not GachaProductionKelvo)
            v.Open("GachaProductionKelvo");
        ((GachaProductionKelvo)SceneRoot.Instance.activeScene!).manager.PlayOnly(phase);
        // Phase01_00 and Phase01_02 get 60 frames, the other phases 140.
        v.Frames(phase.StartsWith("Phase01") ? 60 : 140);
    }

    /// <summary>
    /// The fighters' numbers in the order they are handed to Meet. Ten makes one stop for each
    /// entry, so a longer list gives more stops and more taps.
    /// </summary>
    private static readonly int[] ten = [12, 2, 4, 11, 18, 19, 8, 16, 24, 10];

    /// <summary>Ten fighters. Each stop is the moment after a tap.</summary>
    private static IEnumerable<Stop> Ten
    {
        get
        {
            // Only the index is used: ten-1 presents the whole draw and passes the letter, ten-2
            // to ten-10 each tap once to go on. Begun in the middle, there would be nobody to tap
            // through.
            return ten.Select(
                (_, i) =>
                    new Stop(
                        $"ten-{i + 1}",
                        v =>
                        {
                            if (i == 0)
                            {
                                Meet(v, ten);
                                v.Reach("GachaProduction");
                                PassLetter(v);
                            }
                            else
                                v.Tap(.5f, .5f);
                            v.Frames(4);
                        }
                    )
            );
        }
    }

    /// <summary>A draw that brings somebody for the first time.</summary>
    internal static void Meet(Visitor v, params int[] fighters)
    {
        using var _ = v.Host.World.Enter();
        // Made by hand, with no payment here and nothing left to chance: the fighters come in the
        // order given, each marked new and not gold.
        var drawn = new DrawResult(
            new GashaInfo { GashaPackId = 101, GashaSeriesId = 1 },
            [.. fighters.Select(static fighter => new Drawn(new Item(3, fighter, 100), fighter, IsGold: false, IsNew: true, 0, 100, 0))]
        );
        GachaFunction.Present(SceneRoot.Instance, drawn);
    }

    private static void ShowResult(Visitor v, params string[] fighters)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        // First throws if no series has a rate above zero, and below if no pack belongs to the
        // series found.
        var series = DataBaseRoot.Original.gasha_series.data.First(static series => series.fever_shard_rate > 0);
        var pack = DataBaseRoot.Original.gasha_pack.data.First(pack => pack.gasha_series_id == series.gasha_series_id);
        // Each name brings 90 shards of that fighter, so three names give three rewards. The fever
        // runs 23 hours from now, which adds 82,800,000 milliseconds.
        var drawn = DrawResult.Of(
            new GashaInfo
            {
                GashaPackId = pack.gasha_pack_id,
                GashaSeriesId = series.gasha_series_id,
                FeverMode = 1,
                FeverDurationTo = TimeFunction.NowUnixTime + (long)TimeSpan.FromHours(23).TotalMilliseconds,
            },
            fighters.Select(static name => new RewardResult(0, new((short)ItemCategory.Type.SHARD, Cast.Get(name).Id, 90), [])),
            before: null
        );
        // The result is handed over in onLoad because the new page is active only then; earlier,
        // the active scene is some other page, or the result page of the draw before.
        SceneRoot.Instance.ChangeScene("GachaResult", onLoad: () => ((GachaResult)SceneRoot.Instance.activeScene!).Setting(drawn));
        v.Reach("GachaResult");
        v.Wait(4);
    }

    /// <summary>
    /// Keeps to half the width, with finger 0. The height is turned round, so that a growing value
    /// moves the finger down: .85 becomes .15 of the screen size.
    /// </summary>
    private static void Touch(Visitor v, TouchPhase phase, float down) =>
        v.Host.Input.Touch(0, phase, new Vector2(.5f, 1 - down) * v.Host.Input.ScreenSize);
}
