using System.Numerics;
using Vortan.Engine.Input;
using static Vortan.Tour.OpenStops;

namespace Vortan.Tour;

/// <summary>Draws: their pages, what they say about themselves, the letter at night, and what comes.</summary>
internal static class DrawStops
{
    public static IEnumerable<Stop> All =>
    [
        new("draws", v => { v.Open("GachaTop"); v.Wait(2); }),
        new("draws-rates", v => { Press(v, "Rates"); v.Reach("GashaCharacterListPopup"); }),
        new("draws-lineup", v => { Press(v, "Line-up"); v.Wait(1); }),
        new("draws-steps", v => { v.CloseAll(); Press(v, "Events"); Press(v, "next"); v.Wait(2); }),
        new("draws-steps-detail", v => { Press(v, "Steps"); v.Reach("GashaStepupDetailDialog"); }),
        new("draws-gold", v => { v.CloseAll(); Press(v, "Standing"); Press(v, "back"); v.Wait(2); }),
        new("draws-pickup", v => { Press(v, "Featured"); Press(v, "Try out"); v.Reach("GachaPickup"); v.Wait(2); }),
        new("draw-price", v => { v.Open("GachaTop"); v.Wait(1); Press(v, "Draw 10"); v.Reach("ItemConfirmationDialog"); }),
        new("letter", v => { Press(v, "Pay"); v.Reach("GachaProduction"); v.Frames(40); }),
        new("letter-held", v => { Touch(v, TouchPhase.Began, .5f); v.Frames(60); }),
        new("letter-pulled", v => { v.Frames(30); for (var i = 0; i < 12; i++) { Touch(v, TouchPhase.Moved, .5f + .009f * i); v.Frames(2); } v.Frames(20); }),
        new("letter-tight", v => { for (var i = 0; i < 16; i++) { Touch(v, TouchPhase.Moved, .61f + .015f * i); v.Frames(2); } v.Frames(30); }),
        new("letter-gone", v => { Touch(v, TouchPhase.Ended, .85f); v.Frames(45); }),
        .. Enumerable.Range(1, 8).Select(static i => new Stop($"letter-sky-{i}", static v => v.Frames(60))),
        .. Enumerable.Range(1, 8).Select(static i => new Stop($"letter-cards-{i}", static v => { v.Frames(50); v.Tap(.5f, .5f); })),
        new("draw-result", v => { Press(v, "Skip"); v.Reach("GachaResult"); v.Wait(8); }),
        new("draw-history", v => { v.Open("GachaTop"); Press(v, "History"); v.Reach("GashaHistoryDialog"); v.Tap(.5f, .28f); v.Wait(1); }),
    ];

    private static void Touch(Visitor v, TouchPhase phase, float down) => v.Host.Input.Touch(0, phase, new Vector2(.5f, 1 - down) * v.Host.Input.ScreenSize);
}
