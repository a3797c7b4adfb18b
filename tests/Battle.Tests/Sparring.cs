using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>
/// Plays an opponent, and a partner if there is one, so that one moment of the fight comes again and again.
/// </summary>
/// <param name="faced">The team that the opponent turns to.</param>
/// <param name="isMet">Strikes only together with that one, so that they clash or hold each other. Otherwise strikes whenever possible.</param>
public sealed class Sparring(TeamManager faced, bool isMet) : IPhaseInputSource
{
    private const int Anger = 9999,
        StepsToSee = 2;

    private BattleManager Battle => faced.battle;

    public bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        input = PhaseInput.CreateEmpty();
        // Earlier actions don't prevent the turn.
        foreach (var player in Battle.Players())
            if (player.status.varDopTeamStatus is { } feelings)
                (feelings.hate, feelings.targetLock) = (player == faced ? Anger : 0, false);
        if (Strikes(team))
            input.reserves.SetList([StrikeOf(team)]);
        return true;
    }

    private bool Strikes(TeamManager team)
    {
        // The partner releases the opponent after the player has seen the hold.
        if (Battle.sequenceManager.currentDopDokabakiInfo is { } hold)
            return team != Battle.enemyTeam && team != hold.holder.team && hold.continueCount >= StepsToSee && IsIdle(team);
        if (Battle.enemyTeam.OpponentTeam != faced)
            return false;
        if (team == faced)
            return isMet && IsIdle(team) && IsIdle(Battle.enemyTeam);
        if (team != Battle.enemyTeam || !IsIdle(team))
            return false;
        return isMet ? faced.control.candidateType == CandidateType.StrikeArts : !faced.status.currentConditionFlag.Has(Condition.Damage);
    }

    private static bool IsIdle(TeamManager team) => !team.activeChara.isActionInProgress && team.control.phaseAction.Count == 0;

    /// <summary>Without such a card in the deck, another one is played as a strike.</summary>
    private static ReservedInfo StrikeOf(TeamManager team)
    {
        var status = team.status.varTeamStatus;
        var card = Array.FindIndex(status.artsCardDeck, static card => card.type == ArtsType.Strike);
        if (card < 0)
            status.artsCardDeckTypeOverridden[card = 0] = ArtsType.Strike;
        var cost = team.status.GetArtsCost(ArtsType.Strike);
        team.status.gauges.AddEnergy(cost);
        return new ReservedInfo(card, -1, -1, cost);
    }
}
