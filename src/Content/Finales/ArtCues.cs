namespace Vortan.Content.Finales;

/// <summary>Sounds that only great arts make, by their numbers in the sheet that all battles share.</summary>
internal static class ArtCues
{
    public const int Bell = 30,
        Splash = 31,
        Cloth = 32,
        Rope = 33,
        Wind = 34,
        Stamp = 35,
        Pen = 36,
        Drop = 37,
        Wool = 38,
        Lever = 39,
        Stone = 40,
        Rocket = 41,
        Firework = 42,
        Switch = 43,
        Whistle = 44,
        Pop = 45,
        Grow = 46,
        Ding = 47,
        Knock = 48,
        Last = 49;
}
