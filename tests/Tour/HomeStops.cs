using Vortan.Game.Shell;

namespace Vortan.Tour;

/// <summary>Home and what belongs to a day in the harbour.</summary>
internal static class HomeStops
{
    public static IEnumerable<Stop> All =>
    [
        new("home-later", v => { v.Open("Home"); v.Wait(14); }),
        new("home-touch", v => { v.Tap(.5f, .35f); v.Frames(45); }),
    ];
}
