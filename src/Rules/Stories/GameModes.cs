namespace Vortan.Rules.Stories;

/// <summary>Numbers of the game modes that rules ask for; the table of introductions says what opens each.</summary>
public static class GameModes
{
    public const int FriendlyBattles = 3,
        Archive = 5,
        Forms = 13,
        Tandem = 19,
        BonusEvents = 22,
        Challenges = 23,
        OriginalEvents = 27,
        SpecialEvents = 28;
}
