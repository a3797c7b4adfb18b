namespace Vortan.Rules.Master;

/// <summary>What battles report for missions: these numbers stand beside <see cref="MissionCondition"/>.</summary>
public static class BattleFeat
{
    public const int StrikeArts = 133,
        ShotArts = 134,
        SpecialArts = 135,
        ExtraArts = 138,
        Finishers = 140,
        Switches = 141,
        Clashes = 142,
        Dodges = 143,
        Unhurt = 144,
        Wins = 145;
}
