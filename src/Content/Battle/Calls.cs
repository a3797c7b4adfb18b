namespace Vortan.Content.Battle;

/// <summary>What every voice can call, by its number.</summary>
internal static class Calls
{
    public const int Strike = 0,
        StrikeHeavy = 1,
        ShotCall = 2,
        Guard = 3,
        Dash = 4,
        Hurt = 5,
        Fall = 6,
        Charge = 7,
        Cheer = 8;
}
