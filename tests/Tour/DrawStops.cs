using static Vortan.Tour.OpenStops;

namespace Vortan.Tour;

/// <summary>Draws: their pages, what they say about themselves, and what comes.</summary>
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
        new("draw-result", v => { Press(v, "Pay"); v.Reach("GachaResult"); v.Wait(8); }),
        new("draw-history", v => { v.Open("GachaTop"); Press(v, "History"); v.Reach("GashaHistoryDialog"); v.Tap(.5f, .28f); v.Wait(1); }),
    ];
}
