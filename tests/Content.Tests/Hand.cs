using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>How a simulated player plays.</summary>
public enum Skill
{
    /// <summary>Presses cards at random.</summary>
    Random,

    /// <summary>Attacks whenever possible, and never dodges.</summary>
    Attack,
    Auto,

    /// <summary>Dodges at the alert mark, sends in the fighter whose colour is the better one, and attacks otherwise.</summary>
    Read,
}

/// <summary>Touches the screen as a player does.</summary>
internal sealed class Hand(TeamManager team, int seed, Skill skill)
{
    /// <summary>Ticks from a sign to the touch that answers it.</summary>
    private const int Reaction = 20;

    private readonly Random random = new(seed);
    private int rest,
        warned;

    /// <summary>Once in a tick.</summary>
    public void Step()
    {
        if (skill == Skill.Auto)
        {
            team.inputSource = team.aiController;
            return;
        }
        var battle = team.battle;
        warned = IsThreatened ? warned + 1 : 0;
        if (skill == Skill.Read && warned >= Reaction && !team.battle.sequenceManager.HasReservedAction(team))
            team.RequestActionTrigger(CanEvade ? Trigger.Type.LeftStep : Trigger.Type.Attack);
        if (--rest > 0)
            return;
        rest = random.Next(20, 50);
        if (battle.dokabakiManager.isChallenge)
        {
            if (skill == Skill.Random || battle.dokabakiManager.currentGauge > (skill == Skill.Read ? .7f : .5f))
                battle.dokabakiManager.StopGauge();
            else
                rest = 1;
        }
        else if (battle.comboModeManager.isInput)
            battle.comboModeManager.SelectCard(random.Next(4));
        else if (skill == Skill.Random)
            team.arts.ReserveArtsSlot(random.Next(4));
        else if (skill == Skill.Attack || warned == 0 && !ChangeColour())
            Attack();
    }

    /// <summary>The alert mark is seen. A common opponent strikes only one of two.</summary>
    private bool IsThreatened =>
        team.OpponentTeam.OpponentTeam == team && team.OpponentTeam.status.currentConditionFlag.Has(Condition.AttackWarning);

    /// <summary>A step aside evades the blow.</summary>
    private bool CanEvade =>
        team.status.gauges.CanSpendVanish()
        && !team.battle.sequenceManager.HasReservedAction(team)
        && !team.OpponentTeam.status.currentConditionFlag.Has(Condition.ArtsAreaAttack);

    private void Attack()
    {
        team.OnStartRisingRush();
        if (skill == Skill.Read)
            team.OnClickMainAbilityButton();
        ReadOnlySpan<ArtsType> best = [ArtsType._Ultimate, ArtsType._Arousal, ArtsType.Special, ArtsType.Strike, ArtsType.Shot];
        foreach (var type in best)
            if (team.status.hand.FindArtsCardInHand(type, onlyAvailable: true) is >= 0 and var slot && team.arts.ReserveArtsSlot(slot))
                return;
        if (team.status.hand.GetArtsCardHandCount(ArtsType.Extra) > 1)
            team.arts.ReserveArtsSlot(team.status.hand.FindArtsCardInHand(ArtsType.Extra, onlyAvailable: true));
        else
            team.RequestActionTrigger(Trigger.Type.Attack);
    }

    private bool ChangeColour()
    {
        var fighters = team.status.varCharaStatus;
        for (var place = 1; place < team.teamFormIndexQueue.Length; place++)
        {
            var slot = team.GetCharaIndexByFormIndex(team.teamFormIndexQueue[place]);
            if (
                fighters[slot].isDead
                || fighters[slot].effectivenessRisePer <= fighters[team.activeCharaIndex].effectivenessRisePer
                || !team.CanCharaChange(slot)
            )
                continue;
            team.OnClickCharaButton(place);
            return true;
        }
        return false;
    }
}
