namespace Vortan.Rules;

/// <summary>Where a player stands with crews, as the servers tell it. Those from <see cref="ENTRY_APPLY"/> on, except <see cref="JOINED"/>, are news and told once.</summary>
public enum JOIN_STATUS : byte
{
    UNJOIN,
    UNJOIN_INTERVAL,
    ENTRY_WAIT,
    ENTRY_APPLY,
    ENTRY_DENY,
    JOINED,
    DISSSOVE,
    FORCE_DISSSOVE,
    REMOVED,
    MASTER_SET,
    MASTER_REMOVED,
}
