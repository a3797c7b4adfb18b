namespace Vortan.Rules.Stories;

/// <summary>Numbers of the game modes that rules ask for; the table of introductions says what opens each.</summary>
public static class GameModes
{
    public const int Deliveries = 1,
        Yard = 2,
        FriendlyBattles = 3,
        Archive = 5,
        Equipment = 7,
        Outfits = 12,
        Forms = 13,
        Workshop = 14,
        Boards = 18,
        Tandem = 19,
        BonusEvents = 22,
        Challenges = 23,
        Versus = 24,
        OriginalEvents = 27,
        SpecialEvents = 28;
}
