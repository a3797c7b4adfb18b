using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>
/// Something that is to hit. Whoever opens an attack gives notice first, as long as the other one could evade it: a fight is to be
/// won by looking. Within a combo, or while the other one stumbles, there is nothing to be seen in time.
/// </summary>
public abstract record Attack : Node
{
    /// <summary>Phases.</summary>
    private const int MostPatience = 8;

    /// <summary>The other one has brought it upon himself by attacking: he gets neither notice nor rest.</summary>
    public bool isAnswer { get; init; }

    /// <summary>What can be seen of it beforehand.</summary>
    protected virtual Notice Notice => Notice.Attack;

    protected virtual bool IsPossible(AIControllerBase ai) => true;

    protected abstract void Press(AIControllerBase ai);

    public sealed override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        var own = ai.status;
        var isCombo = own.currentConditionFlag.Has(Condition.AttackHit);
        if (isAnswer)
        {
            while (ai.ownTeam.control.phaseAction.Count > 0 && !IsHeldUp(ai))
                yield return Progress.Running;
            // Nor does a beginner know what he has done wrong, unless he was shown it.
            if (ai.isGentle && !isCombo && !ai.showsGuard)
            {
                yield return Progress.Failure;
                yield break;
            }
        }
        else if (IsPossible(ai) && !isCombo && ai.data.noticePhases > 0)
        {
            // Who lies there is left alone until he can look again, and nobody strikes from the ground.
            while (Notice != Notice.None && (ai.isSparing || ai.isRising || ai.isWatching))
            {
                if (ai.isOpening || ai.isWatching)
                    ai.GenerateCurrentInput(move: ai.ownTeam.teamInfo.randomSeed % 2 == 0 ? SwipeDir.Type.Left : SwipeDir.Type.Right);
                yield return Progress.Running;
            }
            var patience = MostPatience;
            for (var left = NoticeOf(ai.data); left > 0 && !Threat.IsOpen(ai.opponent) && !IsAnsweredEarly(ai) && !IsHeldUp(ai); left--)
            {
                // Whoever has just come in has seen nothing of it: he thinks anew.
                if (ai.meetsNewcomer && ai.data.sparingPhases > 0)
                {
                    yield return Progress.Failure;
                    yield break;
                }
                (ai.notice, ai.noticeLeft) = (Notice, left);
                if (left > ai.data.noticePhases)
                    ai.GenerateCurrentInput(trigger: Trigger.Type.StyleAction);
                yield return Progress.Running;
                // Whoever is in the middle of something sees the sign only afterwards.
                if (ai.showsGuard && Threat.IsOccupied(ai.opponent) && --patience >= 0)
                    left++;
            }
        }
        if (IsHeldUp(ai) || !IsPossible(ai) || ai.givesWay || ai.isOpening)
        {
            yield return Progress.Failure;
            yield break;
        }
        if (!isCombo)
            ai.Begin(isAnswer || Notice == Notice.None);
        Press(ai);
        do yield return Progress.Running;
        while (!IsDecided(ai));
        ai.Rest();
        yield return own.currentConditionFlag.Has(Condition.AttackHit) ? Progress.Success : Progress.Failure;
    }

    /// <summary>
    /// A beginner gets more time than his step lasts. Whoever has stepped aside at the first sign is struck at now, and not when he stands
    /// there again.
    /// </summary>
    private bool IsAnsweredEarly(AIControllerBase ai) =>
        Notice == Notice.Attack
        && (ai.isGentle || ai.showsGuard)
        && ai.opponent.control is { candidateType: CandidateType.LeftStep or CandidateType.RightStep, phaseAction.Count: > 0 };

    private int NoticeOf(AiData plan) =>
        Notice switch
        {
            Notice.None => 0,
            Notice.GreatArts => plan.noticePhases + plan.gatheringPhases,
            _ => plan.noticePhases,
        };

    /// <summary>In the last moment of a stumble he may already act.</summary>
    private static bool IsHeldUp(AIControllerBase ai) =>
        ai.status.currentConditionFlag.Has(Condition.Damage) && ai.ownTeam.control.phaseAction.Count > 0;

    private static bool IsDecided(AIControllerBase ai) =>
        ai.status.currentConditionFlag.Has(Condition.AttackHit) || IsHeldUp(ai) || ai.ownTeam.control.phaseAction.Count == 0;
}

/// <summary>A tap; after one that has hit, the next one goes on with the combo.</summary>
public sealed record UseNormalAttack : Attack
{
    protected override void Press(AIControllerBase ai) => ai.GenerateCurrentInput(trigger: Trigger.Type.Attack);
}

public sealed record UseRisingRush : Attack
{
    protected override bool IsPossible(AIControllerBase ai) => ai.ownTeam.CanUseRisingRush();

    protected override void Press(AIControllerBase ai) => ai.GenerateCurrentInput(risingRush: true);
}

/// <summary>A card of a kind. The game's own fighters need not hold it, but they own it.</summary>
public sealed record UseArtsAttack(ArtsType type) : Attack
{
    private const string Spent = nameof(Spent);

    protected override Notice Notice =>
        type switch
        {
            ArtsType.Strike or ArtsType.Shot => Notice.Attack,
            ArtsType.Extra => Notice.None,
            _ => Notice.GreatArts,
        };

    protected override bool IsPossible(AIControllerBase ai) =>
        !(Notice == Notice.GreatArts && ai.IsExistCustomFlag(Spent)) && Choose(ai) != null;

    protected override void Press(AIControllerBase ai)
    {
        ai.GenerateCurrentInput(Choose(ai));
        if (Notice == Notice.GreatArts && ai.data.greatArtsPause > 0)
            ai.AddCustomFlag(Spent, ai.data.greatArtsPause);
    }

    private ReservedInfo? Choose(AIControllerBase ai)
    {
        var status = ai.status;
        var cost = status.GetArtsCost(type);
        var isComputer = ai is AIController;
        if (status.IsSealedArtsCardType(type) || (!isComputer && !status.CanReserveEnergy(cost)))
            return null;
        if (FindInHand(ai) is >= 0 and var slot)
        {
            var card = status.GetArtsCardHand(slot);
            return new ReservedInfo(card.indexInDeck, slot, card.cardAbilityUid, cost);
        }
        // Whoever does not see his cards needs one that lies in his hand.
        if (!isComputer || type is ArtsType._Ultimate or ArtsType._Arousal || status.condVariationMgr.HasAilment(TeamAilment.ClosedCard))
            return null;
        var team = status.varTeamStatus;
        for (var i = 0; i < team.artsCardDeck.Length; i++)
            if (team.GetCardDeckArtsType(i, useOverride: true) == type)
                return new ReservedInfo(i, -1, -1, cost);
        return null;
    }

    private int FindInHand(AIControllerBase ai)
    {
        if (ai.data.enablePrioritizingBallAndAbility)
        {
            ReadOnlySpan<(bool Ball, bool Ability)> wishes = [(true, true), (true, false), (false, true)];
            foreach (var (ball, ability) in wishes)
                if (ai.status.FindArtsCardInHand(type, onlyAvailable: true, ball, ability) is >= 0 and var slot)
                    return slot;
        }
        return ai.status.FindArtsCardInHand(type, onlyAvailable: true);
    }
}
