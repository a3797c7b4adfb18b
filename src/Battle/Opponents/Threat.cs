using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>What somebody who looks can know of the next blow. The signs on the screen and all plans ask the same.</summary>
public static class Threat
{
    /// <summary>An attack comes at the team, and there is time to do something about it. Whoever has been struck meanwhile threatens nobody.</summary>
    public static bool IsAnnounced(TeamManager team) =>
        IsFaced(team)
        && team.OpponentTeam.status.currentConditionFlag is var now
        && !now.Has(Condition.Damage)
        // Nobody has the time to do something about an answer to his own attack.
        && (now.Has(Condition.AttackWarning) && !HasMetGuard(team) || IsGivenNotice(team));

    /// <summary>A giant strikes only one of two.</summary>
    private static bool IsFaced(TeamManager team) => team.OpponentTeam.OpponentTeam == team;

    /// <summary>A step aside pays now: it evades what is coming, and there is time and strength for it.</summary>
    public static bool CanBeEvaded(TeamManager team) => IsAnnounced(team) && CanStepAside(team);

    /// <summary>
    /// Seconds until the moment for a step that nobody misses who waits for it; 0 as soon as it has come. It lasts until the blow falls.
    /// </summary>
    public static float SecondsToMoment(TeamManager team)
    {
        const int moment = 4;
        return team.OpponentTeam.inputSource is AIControllerBase { notice: not Notice.None, noticeLeft: > moment and var left }
            ? (left - moment) / (float)Constants.PhaseCountPerSecond
            : 0;
    }

    /// <summary>A blow pays now: it stops great arts, which nobody can evade, before they go off.</summary>
    public static bool CanBeStopped(TeamManager team) => IsAnnounced(team) && CanStrikeFirst(team);

    /// <summary>The blow falls in the next phase. Too late for eyes, but not for who decides between two phases.</summary>
    internal static bool IsDue(TeamManager team) => team.OpponentTeam.status.currentConditionFlag.Has(Condition.JustBeforeAttack);

    internal static bool CanStepAside(TeamManager team) => team.status.CanSpendVanish() && IsFree(team) && !IsArea(team);

    /// <summary>A guard holds against taps and plain arts.</summary>
    internal static bool CanParry(TeamManager team) => IsFree(team) && !IsArea(team);

    /// <summary>What fills the whole ring can neither be evaded nor parried, but a blow that falls at the same time stops it.</summary>
    internal static bool CanStrikeFirst(TeamManager team) => IsFree(team) && IsArea(team) && !IsDue(team);

    /// <summary>The fighter can begin something in the next phase.</summary>
    internal static bool IsFree(TeamManager team) => team.control.phaseAction.Count == 0;

    /// <summary>He is in the middle of something. Whoever only stands there has a phase of that before him, too.</summary>
    internal static bool IsOccupied(TeamManager team) => team.control.phaseAction.Count > 1;

    private static bool IsArea(TeamManager team) =>
        team.OpponentTeam.status.currentConditionFlag.Has(Condition.ArtsAreaAttack)
        || team.OpponentTeam.inputSource is AIControllerBase { notice: Notice.GreatArts };

    /// <summary>
    /// He has missed, or swings at the air: whatever begins now hits him before he can do anything about it. A fighter who has just
    /// been struck does not count; he is to get up first.
    /// </summary>
    public static bool IsOpen(TeamManager team)
    {
        const int timeToHit = 2;
        var next = team.control.phaseAction;
        if (next.Count < timeToHit || team.status.currentConditionFlag.Has(Condition.Damage))
            return false;
        for (var i = 0; i < timeToHit; i++)
            if (next[i].actionType is PhaseAction.ActionType.Attack or PhaseAction.ActionType.Defense or PhaseAction.ActionType.Parry)
                return false;
        return true;
    }

    /// <summary>The opponent shows his guard: one kind of attack is answered, all others get through.</summary>
    public static bool MeetsGuard(TeamManager team) => GuardOf(team.OpponentTeam) != ArtsType._Invalid;

    /// <summary>What the team answers now, strikes or shots; nothing while it is off its guard.</summary>
    public static ArtsType GuardOf(TeamManager team) =>
        team.inputSource is AIControllerBase { isOnGuard: true } ready ? ready.guard : ArtsType._Invalid;

    /// <summary>Strikes or shots, with a card or without; nothing for all that no guard is ready for.</summary>
    public static ArtsType KindOf(TeamManager attacker) =>
        attacker.status.currentConditionFlag is var now && (now.Has(Condition.ArtsShot) || now.Has(Condition.NormalAttackShot))
            ? ArtsType.Shot
        : now.Has(Condition.ArtsStrike) || now.Has(Condition.NormalAttack) ? ArtsType.Strike
        : ArtsType._Invalid;

    /// <summary>One sees when it is wise to attack the team.</summary>
    public static bool ShowsGuard(TeamManager team) => team.inputSource is AIControllerBase { showsGuard: true };

    /// <summary>Whoever stands there without an action is no longer waited for, or not for long.</summary>
    public static bool LosesPatience(TeamManager team) => team.OpponentTeam.inputSource is AIControllerBase { losesPatience: true };

    /// <summary>What has just stopped the team was the answer to an attack on somebody who was ready for it.</summary>
    public static bool HasMetGuard(TeamManager team) =>
        team.OpponentTeam.inputSource is AIControllerBase { showsGuard: true, hasOpened: false };

    /// <summary>The same, and a card of this kind would be answered like that again.</summary>
    public static bool HasMetGuard(TeamManager team, ArtsType card) =>
        HasMetGuard(team) && team.OpponentTeam.inputSource is AIControllerBase ready && ready.guard == card;

    /// <summary>Nobody steps out of a Finisher's way that begins now. Who lets beginners see what they have saved for never does.</summary>
    public static bool CanBeFinished(TeamManager team) => IsOpen(team) || team.inputSource is AIControllerBase { data.letsFinish: true };

    private static bool IsGivenNotice(TeamManager team) => team.OpponentTeam.inputSource is AIControllerBase { notice: not Notice.None };
}
