namespace Vortan.Battle.Contests;

/// <summary>When something is told again that may get lost on its way: at first in every tick, then once a second.</summary>
internal struct Repeats
{
    private const int First = 4,
        TicksBetween = 60;

    private int ticks;

    public bool IsDue() => ticks++ < First || ticks % TicksBetween == 0;
}
