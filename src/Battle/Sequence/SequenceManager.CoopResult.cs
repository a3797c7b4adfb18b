using Vortan.Battle.Actors;
using Vortan.Battle.Coop;

namespace Vortan.Battle.Sequence;

// The result of a phase with two players and one opponent. The opponent attacks the player in front of it; both players may attack it.
public sealed partial class SequenceManager
{
    private readonly Contender[] players = new Contender[2];

    /// <summary>How the opponent moved in the previous phase: it passes a player in its way only once.</summary>
    private int prevEnemyMove;

    private void MakeDopResult()
    {
        var enemy = new Contender(enemyInfo, phaseResult.enemyAction);
        foreach (var team in battle.Players())
            players[PlaceOf(team.control)] = new Contender(team.control, ResultOf(team.control));
        foreach (ref var player in players.AsSpan())
        {
            Begin(player);
            ApplyDopCoverInfo(player);
        }
        Begin(enemy);
        if (playerInfo.action?.actionName is { Length: > 0 } name && name == localPlayerPlayedTrigger)
            ResultOf(playerInfo).Play("");
        MoveAround(enemy);

        foreach (var player in players)
            Swing(player);
        Swing(enemy);
        CancelOutOfReach(ref enemy);
        var isBroken = false;
        foreach (var player in players)
        {
            player.result.armor = player.action is { armor: true };
            isBroken |= !enemy.HoldsAgainst(player.attack);
        }
        // Armour that one player breaks is broken for both.
        enemy.isBroken = isBroken;
        enemy.result.armor = enemy.action is { armor: true };
        var target = PlaceOf(enemyInfo);
        enemyInfo.team.status.varTeamStatus.attackReached = players[target].attack;
        players[target].info.team.status.varTeamStatus.attackReached = enemy.attack;

        for (var i = 0; i < players.Length; i++)
            if (enemy.attack != null && players[i].attack != null)
                Meet(ref players[i], ref enemy, isTarget: i == target);
        LeaveToRisingRush();
        // An opponent that acts against one player can't defend against the other.
        if (enemy.attack != null)
        {
            if (players[target].attack == null)
                Strike(enemy, players[target]);
        }
        else
            foreach (var player in players)
                if (player.attack != null)
                    Strike(player, enemy);

        foreach (var player in players)
        {
            if (Evade(player, enemy))
                enemyInfo.team.OpponentTeam = player.info.team;
            NoteMovement(player, enemy.result);
        }
        var faced = players[PlaceOf(enemyInfo)];
        Evade(enemy, faced);
        NoteMovement(enemy, faced.result);
        foreach (var player in players)
            End(player);
        End(enemy);
    }

    /// <summary>The opponent's steps towards one player are also steps from or to the other.</summary>
    private void MoveAround(in Contender enemy)
    {
        var (target, other) = (PlaceOf(enemyInfo), 1 - PlaceOf(enemyInfo));
        var move = new EnemyMove(
            enemy.action?.moveDelta ?? 0,
            prevEnemyMove,
            AngleOf(players[target]),
            AngleOf(players[other]),
            players[target].info.team.distanceState,
            players[other].info.team.distanceState
        );
        Place(target, move.TargetDelta, move.TargetAngle);
        Place(other, move.OtherDelta, move.OtherAngle);

        static int AngleOf(in Contender player) => DirectionAngle.Move(player.info.team.directionAngle, player.action?.deltaAngle ?? 0);
        void Place(int player, int delta, int angle)
        {
            phaseResult.postPlayerAngle[player] = angle;
            phaseResult.postDistancePlayer[player] = Distance.Move(
                players[player].info.team.distanceState,
                (players[player].action?.moveDelta ?? 0) + delta
            );
        }
    }

    private void CancelOutOfReach(ref Contender enemy)
    {
        ref var target = ref players[PlaceOf(enemyInfo)];
        var distance = DistanceAfter(enemyInfo);
        bool targetCancelled = CheckClash(target, enemy, distance),
            enemyCancelled = CheckClash(enemy, target, distance);
        if (targetCancelled)
            target.IsCancelled();
        if (enemyCancelled)
            enemy.IsCancelled();
        foreach (ref var player in players.AsSpan())
            player.Reaches(DistanceAfter(player.info));
        enemy.Reaches(distance);
    }

    /// <summary>Only the player in front of the opponent can break its attack. The other one attacks from behind.</summary>
    private void Meet(ref Contender player, ref Contender enemy, bool isTarget)
    {
        AttackInfo own = player.attack!,
            other = enemy.attack!;
        if (isTarget && !isDiscardAction && !own.IsTap && PhaseJudge.Collide(own, other))
            (phaseResult.dokabakiPlayerInitiativeIndex, phaseResult.dokabakiType) = (PlaceOf(player.info), DokabakiType.Strike);
        if (isTarget)
        {
            // Each partner's machine takes itself for the first, so a tie is the opponent's on both.
            if (!PhaseJudge.Wins(own, other, hasInitiative: false))
                player.Loses(other);
            else if (!PhaseJudge.Wins(other, own, hasInitiative: true))
                enemy.Loses(own);
        }
        if (player.attack != null && enemy.attack != null)
            HitEachOther(ref player, ref enemy, isPlayerFirst: true);
    }

    /// <summary>A player can't attack during the partner's Finisher.</summary>
    private void LeaveToRisingRush()
    {
        if (players[0].attack is not { } first || players[1].attack is not { } second)
            return;
        bool firstRushes = first.category == AttackInfo.Category.RisingRush,
            secondRushes = second.category == AttackInfo.Category.RisingRush;
        if (firstRushes != secondRushes)
            players[firstRushes ? 1 : 0].attack = null;
    }
}
