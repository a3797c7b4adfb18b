using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Engine;

namespace Vortan.Battle.Sequence;

/// <summary>What a side does next, from its input.</summary>
internal sealed partial class SequenceChooser(BattleManager battle, PhaseReferee referee)
{
    private static readonly ulong[] conditionFlags = new ulong[(int)CandidateType.Num];
    private static readonly Counter[] counterTypes = new Counter[(int)CandidateType.Num];

    static SequenceChooser()
    {
        Array.Fill(counterTypes, Counter._Invalid);
        Set(CandidateType.Idle, Counter._Invalid, Condition.General);
        Set(CandidateType.FrontMove, Counter.FrontMove, Condition.General);
        Set(CandidateType.BackMove, Counter.BackMove, Condition.General, Condition.BackMove);
        Set(CandidateType.LeftMove, Counter.SideMove, Condition.General);
        Set(CandidateType.RightMove, Counter.SideMove, Condition.General);
        Set(CandidateType.FrontStep, Counter.FrontStep, Condition.Step, Condition.FrontStep);
        Set(CandidateType.BackStep, Counter.BackStep, Condition.Step, Condition.BackStep);
        Set(CandidateType.LeftStep, Counter.SideStep, Condition.Step);
        Set(CandidateType.RightStep, Counter.SideStep, Condition.Step);
        Set(CandidateType.Charge, Counter.StyleAction, Condition.StyleAction);
        Set(CandidateType.Attack, Counter.NormalAttackStart);
        Set(CandidateType.StrikeArts, Counter.StrikeArtsStart, Condition.ArtsStartUp, Condition.ArtsStrike);
        Set(CandidateType.ShotArts, Counter.ShotArtsStart, Condition.ArtsStartUp, Condition.ArtsShot);
        Set(CandidateType.SpecialArts, Counter.SpecialArtsStart, Condition.ArtsStartUp, Condition.ArtsSpecial);
        Set(CandidateType.ExtraArts, Counter.ExtraArtsStart, Condition.ArtsStartUp, Condition.ArtsExtra);
        Set(CandidateType.Change, Counter.CharaChange);
        Set(CandidateType.CancelChange, Counter.ChangeSpecial);
        Set(CandidateType.RisingRush, Counter.RisingRushStart, Condition.RisingRushLaunchAttack);
        Set(CandidateType.Ultimate, Counter.UltimateArtsStart, Condition.ArtsStartUp, Condition.ArtsUltimate);
        Set(CandidateType.Arousal, Counter.UltimateArtsStart, Condition.ArtsStartUp, Condition.ArtsUltimate);
        Set(CandidateType.MainAbility, Counter.MainAbility, Condition.General);

        static void Set(CandidateType type, Counter counter, params ReadOnlySpan<Condition> conditions)
        {
            counterTypes[(int)type] = counter;
            foreach (var condition in conditions)
                conditionFlags[(int)type] |= ConditionFlag.Bit(condition);
        }
    }

    private int Phase => battle.sequenceManager.phaseCounter;

    /// <summary>Rules are tried in their order; the first that finds a playable sequence wins, and idling comes last.</summary>
    /// <param name="isResting">Inputs have no effect now.</param>
    public void Choose(ControlInfo info, in PhaseInput input, bool isResting)
    {
        if (info.phaseAction.Count > 0)
            return;
        var team = info.team;
        info.OnAddSequence(Phase);
        var paralysed = LotParalyze(team);

        var isIdle = isResting || team.status.activeCharaVarStatusRef.isDead;
        if (input.dopCheering)
            Cheer(team);
        if (
            !isIdle
            && team.status.gauges.IsFormReturnTime(team.activeCharaIndex)
            && Commit(info, GetCandidate(info, CandidateType.FormReturn))
        )
            return;
        if (!isIdle && HelpPartner(info, input))
            return;
        if (
            isIdle
            || team.status.IsDopEnemyHeatState(DopEnemyHeatState.Cooleddown)
            || team.status.IsDopEnemyHeatState(DopEnemyHeatState.Inflamed)
        )
        {
            Commit(info, GetCandidate(info, CandidateType.Idle));
            return;
        }
        if (input.reserves.count > 0 && (paralysed ? CommitParalysis(info) : CommitArts(info, input.reserves[0])))
            return;

        if (input.changeIndex >= 0 && input.changeIndex < team.charaCount && team.CanCharaChange(input.changeIndex))
        {
            if (paralysed && CommitParalysis(info))
                return;
            // From here on the fighter who comes in decides what is possible.
            info.changeIndex = input.changeIndex;
            if (Commit(info, GetCandidate(info, CandidateType.Change)))
                return;
            info.changeIndex = -1;
        }

        if (
            input.ability
            && team.status.gauges.CanUseMainAbility()
            && !team.OpponentTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Inflamed)
            && GetCandidate(info, CandidateType.MainAbility) is { } ability
        )
        {
            info.isInvokeAbility = true;
            info.frontMove = info.backMove = info.backPenaltyCount = 0;
            AddPhaseAction(info, ability);
            return;
        }

        if (input.risingRush && team.CanUseRisingRush())
        {
            if (paralysed && CommitParalysis(info))
                return;
            if (GetCandidate(info, CandidateType.RisingRush) is { } rush)
            {
                team.InvokeRisingRush();
                Commit(info, rush);
                return;
            }
        }

        if (CommitTrigger(info, input, paralysed))
            return;
        Move(info, input, paralysed);
    }

    /// <summary>A fighter who can't act.</summary>
    public void Faint(ControlInfo info, CandidateType type)
    {
        info.phaseAction.Clear();
        info.OnAddSequence(Phase, isDamage: true);
        AddPhaseAction(info, GetCandidate(info, type));
    }

    /// <summary>Replaces a side's actions by a sequence. Knocked-out fighters, and those without this sequence, keep theirs.</summary>
    /// <param name="reacts">Its branches look at what the opponent does in this phase.</param>
    public void Force(ControlInfo info, int sequenceId, bool reacts = false, bool isCover = false)
    {
        if (info.team.IsActiveCharaOut || GetSequence(info, sequenceId) is not { } sequence)
            return;
        info.Queue(sequence);
        info.OnAddSequence(Phase, isCover: isCover);
        info.isCoverChanged |= isCover;
        OnSequenceAdd(info, sequence);
        var coming = reacts ? info.opponent : null;
        if (coming?.action != null)
            coming.phaseAction.Insert(0, coming.action);
        if (reacts)
            HandlePreBranch(info);
        info.TakeAction();
        if (coming?.action != null)
            coming.phaseAction.RemoveAt(0);
    }

    private bool HelpPartner(ControlInfo info, in PhaseInput input)
    {
        if (input.dopCover && GetCandidate(info, CandidateType.Idle) is { } cover)
        {
            info.dopCover = true;
            info.team.UseReservedDop(DopAction.Cover);
            return Commit(info, cover);
        }
        if (!input.dopProvocation || GetCandidate(info, CandidateType.Provocation) is not { } provocation)
            return false;
        info.dopProvocation = true;
        info.team.UseReservedDop(DopAction.Provocation);
        return Commit(info, provocation);
    }

    private void Cheer(TeamManager team)
    {
        team.UseReservedDop(DopAction.Cheering);
        if (team.SubTeam is not { } partner)
            return;
        partner.status.health.ReceiveRateRestoration(battle.param.dopCheeringHealthRecoveryPermyriad / 10000f, int.MaxValue, charaIndex: 0);
        partner.status.gauges.AddEnergy(battle.param.dopCheeringEnergyRecovery);
    }

    private bool CommitTrigger(ControlInfo info, in PhaseInput input, bool paralysed)
    {
        if (
            (
                input.triggers
                & (uint)(
                    Trigger.Flag.FrontStep
                    | Trigger.Flag.LeftStep
                    | Trigger.Flag.RightStep
                    | Trigger.Flag.BackStep
                    | Trigger.Flag.StyleAction
                    | Trigger.Flag.Attack
                )
            ) == 0
        )
            return false;
        return (paralysed && CommitParalysis(info))
            || (input.Has(Trigger.Type.StyleAction) && Commit(info, GetCandidate(info, CandidateType.Charge)))
            || (input.Has(Trigger.Type.FrontStep) && Commit(info, GetCandidate(info, CandidateType.FrontStep)))
            || (input.Has(Trigger.Type.BackStep) && Commit(info, GetCandidate(info, CandidateType.BackStep)))
            || (input.Has(Trigger.Type.LeftStep) && Commit(info, GetCandidate(info, CandidateType.LeftStep)))
            || (input.Has(Trigger.Type.RightStep) && Commit(info, GetCandidate(info, CandidateType.RightStep)))
            || (input.Has(Trigger.Type.Attack) && Commit(info, GetCandidate(info, CandidateType.Attack)));
    }

    /// <summary>Moving forward or back takes holding the stick for a few phases; what is counted survives idle phases between.</summary>
    private void Move(ControlInfo info, in PhaseInput input, bool paralysed)
    {
        bool keepsFront = false,
            keepsBack = false,
            keepsPenalty = false,
            resetsBasic = true;
        Candidate? candidate = null;
        if ((input.triggers & (SwipeDir.Up | SwipeDir.Down | SwipeDir.Left | SwipeDir.Right)) != 0)
        {
            resetsBasic = ++info.basicActionPhase >= battle.param.paralyzeLotInterval;
            if (resetsBasic && paralysed && CommitParalysis(info))
                return;
            if ((input.triggers & SwipeDir.Left) != 0)
                candidate = GetCandidate(info, CandidateType.LeftMove);
            else if ((input.triggers & SwipeDir.Right) != 0)
                candidate = GetCandidate(info, CandidateType.RightMove);
            else if ((input.triggers & SwipeDir.Up) != 0)
            {
                keepsFront = ++info.frontMove < battle.param.frontMoveRequiredCount;
                if (!keepsFront)
                    candidate = GetCandidate(info, CandidateType.FrontMove);
            }
            else
            {
                if (info.team.distanceState == Distance.State.Far)
                {
                    info.backPenaltyCount = Math.Min(info.backPenaltyCount + 1, battle.param.backPenaltyCount);
                    keepsPenalty = true;
                }
                keepsBack = ++info.backMove < battle.param.backMoveRequiredCount;
                if (!keepsBack)
                    candidate = GetCandidate(info, CandidateType.BackMove);
            }
            if (info.team.activeChara.isActionInProgress)
                info.team.activeChara.PlayAction(0, 0, isForce: true);
        }

        if (candidate == null)
        {
            var isDue = ++info.basicActionPhase >= battle.param.paralyzeLotInterval;
            candidate = isDue && paralysed ? GetCandidate(info, CandidateType.Paralyze) : null;
            if (candidate == null)
            {
                candidate = GetCandidate(info, CandidateType.Idle);
                resetsBasic &= isDue;
            }
        }
        if (!keepsFront)
            info.frontMove = 0;
        if (!keepsBack)
            info.backMove = 0;
        if (!keepsPenalty)
            info.backPenaltyCount = 0;
        if (resetsBasic)
            info.basicActionPhase = 0;
        AddPhaseAction(info, candidate);
    }

    private static ArtsType TypeOf(ControlInfo info, ReservedInfo card) =>
        info.team.status.varTeamStatus.GetCardDeckArtsType(card.cardIndexInDeck, useOverride: card.slotIndex != ReservedInfo.AsItself);

    private bool CommitArts(ControlInfo info, ReservedInfo card)
    {
        var type = TypeOf(info, card) switch
        {
            ArtsType.Strike => CandidateType.StrikeArts,
            ArtsType.Shot => CandidateType.ShotArts,
            ArtsType.Special => CandidateType.SpecialArts,
            ArtsType.Extra => CandidateType.ExtraArts,
            ArtsType._Ultimate or ArtsType._Arousal => CandidateType.Ultimate,
            _ => CandidateType.Invalid,
        };
        if (GetCandidate(info, type) is not { } candidate)
        {
            info.team.arts.CancelReservation();
            return false;
        }
        OnInvokeArts(info, card);
        return Commit(info, candidate);
    }

    private bool CommitParalysis(ControlInfo info) => Commit(info, GetCandidate(info, CandidateType.Paralyze));

    private bool Commit(ControlInfo info, Candidate? candidate)
    {
        if (candidate == null)
            return false;
        info.frontMove = info.backMove = info.backPenaltyCount = info.basicActionPhase = 0;
        AddPhaseAction(info, candidate);
        return true;
    }

    /// <summary>The first that the fighter can afford and that works at the present distance.</summary>
    private Candidate? GetCandidate(ControlInfo info, CandidateType type)
    {
        if (type < 0)
            return null;
        foreach (var candidate in SequencesOf(info).candidateTable[(int)type])
            if (CheckCondition(candidate.playCondition, info.team, info.team.distanceState))
                return candidate;
        return null;
    }

    private static Sequence? GetSequence(ControlInfo info, int sequenceId)
    {
        if (sequenceId < 0)
            return null;
        foreach (var sequence in SequencesOf(info).sequenceList)
            if (sequence.id == sequenceId)
                return sequence;
        return null;
    }

    private static SequenceInfo SequencesOf(ControlInfo info) =>
        info.team.GetCharacter(info.changeIndex >= 0 ? info.changeIndex : info.team.activeCharaIndex)!.sequenceInfo;

    private bool CheckCondition(PlayCondition condition, TeamManager team, Distance.State distance)
    {
        // The computer's fighters need no energy, also when a recording plays them again. A peer's do.
        var isComputer = IsComputers(team);
        var cost = isComputer ? 0 : CostOf(condition, team);
        return team.status.varTeamStatus.energy >= cost && (condition.distanceFlag & Distance.StateToFlag(distance)) != 0;
    }

    /// <summary>The common opponent of two players is always one of the computer's.</summary>
    private bool IsComputers(TeamManager team) =>
        team.side == TeamSide.Enemy && (!battle.isNetwork || battle.isNetworkDisconnected || battle.IsDopMode);

    private int CostOf(PlayCondition condition, TeamManager team) =>
        condition.energyCost switch
        {
            PlayCondition.EnergyCostType.StrikeArts => team.status.GetArtsCost(ArtsType.Strike),
            PlayCondition.EnergyCostType.ShotArts => team.status.GetArtsCost(ArtsType.Shot),
            PlayCondition.EnergyCostType.SpecialArts => team.status.GetArtsCost(ArtsType.Special),
            PlayCondition.EnergyCostType.ExtraArts => team.status.GetArtsCost(ArtsType.Extra),
            PlayCondition.EnergyCostType.SingleShot => battle.param.singleShotCost,
            PlayCondition.EnergyCostType.UltimateArts or PlayCondition.EnergyCostType.ArousalArts => team.status.GetArtsCost(
                ArtsType._Ultimate
            ),
            _ => 0,
        };

    private void AddPhaseAction(ControlInfo info, Candidate? candidate)
    {
        if (candidate == null || GetSequence(info, candidate.sequenceId) is not { } sequence)
            return;
        info.phaseAction.AddRange(sequence.phaseAction);
        OnSequenceAdd(info, sequence);
        info.consumeSpGauge += candidate.playCondition.notConsume ? 0 : CostOf(candidate.playCondition, info.team);
    }

    private void OnSequenceAdd(ControlInfo info, Sequence sequence)
    {
        if (sequence.sequenceType is var type && type != CandidateType.Invalid)
        {
            info.candidateType = type;
            if (conditionFlags[(int)type] != 0)
                info.actionConditionFlag = conditionFlags[(int)type];
            info.team.statsMgr.AddPhaseLog(counterTypes[(int)type], 1);
            if (battle.IsDopMode)
                HateUtil.AddActionStartHate(info.team, counterTypes[(int)type]);
        }
        if (info.backMove > 0)
            info.Add(Condition.BackMove);
        info.actionConditionFlag =
            (info.actionConditionFlag | sequence.additionalConditionFlag.ToFlag()) & ~sequence.reducedConditionFlag.ToFlag();

        attackSequenceCheckList.Clear();
        // An opponent in damage is being moved: these moves count, too.
        var pushed = info.opponent.Has(Condition.Damage) ? info.opponent.phaseAction : null;
        var pushes = 0;
        var warning = FindAttack(info, sequence.phaseAction, pushed, ref pushes, info.team.distanceState, out var attack);
        info.isAttackSequence = attack != null;
        if (warning == WarningType.Hit)
            info.Add(Condition.AttackWarning);
        if (attack is { isBreakDodge: true })
            info.Add(Condition.ArtsAreaAttack);
    }

    /// <summary>Draws a random number only if the fighter is paralysed.</summary>
    private bool LotParalyze(TeamManager team) =>
        team.status.condVariationMgr.GetAilment(CharacterAilment.Paralyze, team.activeCharaIndex) is { } ailment
        && team.battleRandomObj.Next(0, 100) < battle.param.GetParalyzeEffectProbPer(ailment.rank);

    private void OnInvokeArts(ControlInfo info, ReservedInfo card)
    {
        info.cardAbilityUid = card.cardAbilityUid;
        if (card.slotIndex == ReservedInfo.AsItself)
            info.team.status.hand.ShowAsItself(card.cardIndexInDeck);
        var launched = info.team.arts.InvokeArts(card.cardIndexInDeck, out var type);
        TeamManager team = info.team,
            opponent = team.OpponentTeam;
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.UseArtsCard, (int)type, team, team.activeChara);
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.OpponentUseArtsCard, (int)type, opponent, opponent.activeChara);
        if (opponent.SubTeam is { } partner)
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.OpponentUseArtsCard, (int)type, partner, partner.activeChara);
        battle.abilityMediator.AddLateAbilityTrigger(AbilityTrigger.Late_UseArtsCard, -1, team, team.activeChara);
        if (launched || IsComputers(team) || !battle.isNetwork || battle.isNetworkDisconnected)
            return;
        Log.Error($"[{Phase}] The {team.side} team played a card that it does not hold: the two machines disagree.");
        battle.link?.ForceDisconnect(isLocalCause: team.isLocalTeam);
    }
}
