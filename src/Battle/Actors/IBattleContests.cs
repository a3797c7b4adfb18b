using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

/// <summary>
/// Two situations leave the beat of phases: a clash, in which both players tap, and a rising rush. While one runs, the
/// phase waits. It ends by calling <see cref="Sequence.SequenceManager.OnEndDokabaki"/> or <see cref="Sequence.SequenceManager.OnDeactivateComboMode"/>.
/// </summary>
public interface IBattleContests
{
    bool IsClashActive { get; }
    bool IsComboModeActive { get; }
    void StartClash(BattleManager battle, DokabakiType type, bool isRestore);
    void StartComboMode(BattleManager battle, TeamManager launchTeam, bool isRestore);
    void Step(BattleManager battle);
}

/// <summary>Contests without a game in them: a clash goes to who has the initiative, and a rising rush ends with its first attack.</summary>
public sealed class PlainContests : IBattleContests
{
    private const int Length = 60, LongestAttack = 600;

    private DokabakiType type;
    private TeamManager? launchTeam;
    private int ticksLeft, ticksWaited;

    public bool IsClashActive => ticksLeft > 0 && launchTeam == null;
    public bool IsComboModeActive => ticksLeft > 0 && launchTeam != null;

    public void StartClash(BattleManager battle, DokabakiType type, bool isRestore)
    {
        this.type = type;
        (ticksLeft, launchTeam) = (Length, null);
    }

    public void StartComboMode(BattleManager battle, TeamManager launchTeam, bool isRestore) => (ticksLeft, ticksWaited, this.launchTeam) = (Length, 0, launchTeam);

    public void Step(BattleManager battle)
    {
        // The attack has its time, and its last blow a moment to be seen.
        if (ticksLeft == Length && launchTeam is { activeChara.isProcessedLastHit: false } && ticksWaited++ < LongestAttack) return;
        if (ticksLeft == 0 || --ticksLeft > 0) return;
        if (launchTeam == null) battle.sequenceManager.OnEndDokabaki(type, battle.Sides()[0]);
        else battle.sequenceManager.OnDeactivateComboMode(launchTeam, bonusResult: true);
    }
}
