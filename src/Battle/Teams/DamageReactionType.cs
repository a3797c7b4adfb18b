namespace Vortan.Battle.Teams;

/// <summary>A team's answer to a hit: it names the reaction that the body plays.</summary>
public enum DamageReactionType
{
    None,
    Damaged,
    Dead,
    DeadFinish,
    AutoGuard,
    FaintStart,
    BlowFaintStart,
    ForceChange,
    Armor,
    Separate,
}
