using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Sequence;

/// <summary>
/// A finishing move is shown alone: the phase waits for its end. When two players and their opponent hit in one phase, the blows are shown one
/// after the other, and the fighters who aren't involved are paused.
/// </summary>
internal sealed class HandOver(BattleManager battle)
{
    private enum Watched
    {
        Nobody,
        FirstOfTwo,
        Opponent,
        Finisher,
    }

    private Watched watched;
    private IBattleCharacter acting = null!;
    private TeamManager? frozen;
    private PhaseResult result = null!;
    private bool wasLocked;

    public bool IsPending => watched != Watched.Nobody;

    /// <summary>Hits, too, but begins when the other one is through.</summary>
    public TeamManager? Waiting { get; private set; }

    /// <summary>Chooses whose move is shown first, now that the phase is decided.</summary>
    public void Choose(PhaseResult result)
    {
        this.result = result;
        (watched, Waiting) = (Watched.Nobody, null);
        var isAny = false;
        foreach (var team in battle.Sides())
            isAny |= IsProduction(team);
        if (!isAny)
            return;
        if (battle.playerSubTeam != null)
            ChooseOfThree();
        else
            foreach (var team in battle.Sides())
                if (!IsPending && Finishes(team))
                    Watch(team, Watched.Finisher);
    }

    private void ChooseOfThree()
    {
        if (result.comboModeLaunchTeam != null)
            return;
        TeamManager first = result.playerActions[0].team!,
            second = result.playerActions[1].team!,
            enemy = battle.enemyTeam;
        var enemyLands = HitResult.HasHitBoxProcess(result.enemyAction.hitResult);
        if (Hits(first) && Hits(second))
            Watch(first, Watched.FirstOfTwo, waiting: second);
        else if (enemyLands && Hits(first))
            Watch(enemy, Watched.Opponent, waiting: first);
        else if (enemyLands && Hits(second))
            Watch(enemy, Watched.Opponent, waiting: second);
        else if (Finishes(first))
            Watch(first, Watched.Finisher, stands: second);
        else if (Finishes(second))
            Watch(second, Watched.Finisher, stands: first);
        else if (Finishes(enemy))
            Watch(enemy, Watched.Finisher, stands: enemy.OpponentTeam.SubTeam);
    }

    /// <summary>A great art that may end the battle has begun. What the partner was doing doesn't go on afterwards.</summary>
    public void OnFinishSection(TeamManager team)
    {
        if (watched != Watched.Finisher || acting.teamManager != team || frozen == null || frozen != team.SubTeam)
            return;
        Rest(frozen);
        Freeze(null);
    }

    public void Step()
    {
        if (!IsPending || !IsThrough())
            return;
        switch (watched)
        {
            case Watched.FirstOfTwo:
                PassOn(Waiting!, acting.teamManager);
                break;
            case Watched.Opponent:
                PassOn(Waiting!, Waiting!.SubTeam!);
                break;
            case Watched.Finisher:
                Freeze(null);
                watched = Watched.Nobody;
                break;
        }
    }

    /// <summary>The acting fighter has released the opponent, or has got up.</summary>
    private bool IsThrough()
    {
        if (acting.teamManager.IsActiveCharaOut)
            return true;
        wasLocked |= acting.IsLock();
        if (acting.IsLock())
            return false;
        var rests = wasLocked || !acting.isActionInProgress;
        return watched == Watched.Finisher ? rests : acting.isProcessedLastHit && (rests || IsProduction(acting.teamManager));
    }

    private void PassOn(TeamManager next, TeamManager stands)
    {
        var isAfterUltimate = acting.teamManager.control.isInUltimate;
        Watch(next, Watched.Finisher, stands: stands);
        if (next.IsActiveCharaOut || next.OpponentTeam.IsActiveCharaOut || isAfterUltimate)
        {
            // No attacker or no target is left, or nothing may follow an ultimate art.
            Rest(next);
            battle.field.ForgetHits(next.activeChara);
            return;
        }
        next.activeChara.isProcessedLastHit = false;
        SequencePlayer.Begin(next.activeChara, battle.sequenceManager.ResultOf(next.control));
    }

    /// <summary>Nothing comes of the team's action any more.</summary>
    private void Rest(TeamManager team)
    {
        var chara = team.activeChara;
        battle.sequenceManager.ResultOf(team.control).hitResult = chara.hitResult = HitResult.Type.None;
        if (!team.IsActiveCharaOut)
            chara.PlayAction(0, 0, isForce: true);
    }

    private void Watch(TeamManager team, Watched watched, TeamManager? waiting = null, TeamManager? stands = null)
    {
        (acting, this.watched, Waiting, wasLocked) = (team.activeChara, watched, waiting, false);
        Freeze(waiting ?? stands);
    }

    private void Freeze(TeamManager? team)
    {
        frozen?.deltaTimeMultiplier = 1;
        // A form change must not be interrupted.
        frozen =
            team != null && battle.sequenceManager.ResultOf(team.control).changeType is not (ChangeType.FormChange or ChangeType.FormReturn)
                ? team
                : null;
        frozen?.deltaTimeMultiplier = 0;
    }

    private bool Finishes(TeamManager team) => IsProduction(team) && Hits(team);

    private bool Hits(TeamManager team) => battle.sequenceManager.ResultOf(team.control).hitResult == HitResult.Type.Hit;

    private static bool IsProduction(TeamManager team) => team.status.currentConditionFlag.Has(Condition.LockProduction);
}
