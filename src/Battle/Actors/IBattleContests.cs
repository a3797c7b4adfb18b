namespace Vortan.Battle.Actors;

/// <summary>
/// A clash, in which both players tap, leaves the beat of phases: while it runs, the phase waits. It ends by calling
/// <see cref="Sequence.SequenceManager.OnEndDokabaki"/>.
/// </summary>
public interface IBattleContests
{
    bool IsClashActive { get; }
    void StartClash(BattleManager battle, DokabakiType type, bool isRestore);
    void Step(BattleManager battle);
}

/// <summary>A contest without a game in it: the clash goes to who has the initiative.</summary>
public sealed class PlainContests : IBattleContests
{
    private const int Length = 60;

    private DokabakiType type;
    private int ticksLeft;

    public bool IsClashActive => ticksLeft > 0;

    public void StartClash(BattleManager battle, DokabakiType type, bool isRestore) => (this.type, ticksLeft) = (type, Length);

    public void Step(BattleManager battle)
    {
        if (ticksLeft > 0 && --ticksLeft == 0) battle.sequenceManager.OnEndDokabaki(type, battle.Sides()[0]);
    }
}
