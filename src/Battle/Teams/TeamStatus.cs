/*
 * Holds the values of one team through a battle and moves them on from phase to phase. Initialize
 * sets up the layers and registers for flow events, which then prepare the statuses, fill them for
 * the first round and reset them. Within a phase, UpdatePhase reserves recoveries in the revised
 * layer and OnEndPhase pays them out, while UpdateBattleTime deals damage and healing over time.
 * Hand, gauges, health and blows are helpers that work on this shared state. Characters are
 * counted by slot but status packs by form, so an index must be translated between the two.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Formulas;
using Vortan.Battle.Tuning;

namespace Vortan.Battle.Teams;

/// <summary>
/// All that a team has and is worth. Three layers: the base, what the characters are worth by themselves; the revised
/// layer, rebuilt from it in every phase with the buffs that count then; and what changes: health, gauges, cards.
/// Recoveries of a phase are held back in the revised layer and applied when the phase ends.
/// </summary>
public sealed partial class TeamStatus(TeamManager teamManager) : IEventListener
{
    /// <summary>
    /// By form. PrepareStatuses resets the base from these, so a change that must survive set-up
    /// has to be made here too.
    /// </summary>
    [NotState("stays as it was made")]
    private CharaStatusPack[] charaParamStatus = [];

    /// <summary>
    /// By form. AddBoost collects into it, and PrepareStatuses converts it and adds it to the base.
    /// </summary>
    [NotState("stays as it was made")]
    private CharaStatusPack.SStatus[] boostStatusAddend = [];
    private Func<int, CharacterAilment, int>? ailmentProgressRise;

    public TeamManager teamManager { get; } = teamManager;

    /// <summary>By form, like <see cref="revisedCharaStatus"/>.</summary>
    [NotState("shows in the revised ones")]
    public CharaStatusPack[] baseCharaStatus { get; private set; } = [];
    public CharaStatusPack[] revisedCharaStatus { get; private set; } = [];

    [NotState("shows in the revised one")]
    public TeamStatusPack baseTeamStatus;
    public TeamStatusPack revisedTeamStatus;
    public VarCharaStatus[] varCharaStatus { get; private set; } = [];
    public VarCharaFormStatus[] varCharaFormStatus { get; private set; } = [];
    public VarTeamStatus varTeamStatus { get; private set; } = new([]);
    /// <summary>
    /// The four helpers are made when first asked for and then kept, each with this team as its
    /// owner.
    /// </summary>
    public ArtsHand hand => field ??= new(this);
    public TeamGauges gauges => field ??= new(this);
    public TeamHealth health => field ??= new(this);
    public TeamBlows blows => field ??= new(this);
    public ConditionVariationManager condVariationMgr { get; private set; } = null!;
    public StatusVariationManager variationMgr { get; private set; } = null!;

    /// <summary>What the active character does in this phase.</summary>
    public ConditionFlag currentConditionFlag { get; internal set; }

    /// <summary>
    /// Follows the last flow event: true from the one for Round until another flow begins.
    /// </summary>
    public bool enableRecovery { get; private set; }
    public bool isCharging { get; set; }

    public VarCharaStatus activeCharaVarStatusRef => varCharaStatus[teamManager.activeCharaIndex];
    public CharaStatusPack activeCharaStatusRef => RevisedOf(teamManager.activeCharaIndex);

    internal TeamStatus Opponent => teamManager.OpponentTeam.status;
    private BattleManager Battle => teamManager.battle;
    private BattleSystemParam Param => Battle.param;
    private DamageExpressions Formulas => Battle.formulas;
    private BattleRandom Random => teamManager.battleRandomObj;

    /// <summary>The packs of a slot's present form.</summary>
    public CharaStatusPack RevisedOf(int charaIndex) => revisedCharaStatus[teamManager.GetCharacterFormIndex(charaIndex)];

    /// <summary>
    /// Arrays by form can be longer than the number of slots. If slot 0 has forms 0 and 1 and slot
    /// 1 has form 2, then slot 1 must read entry 2, not entry 1.
    /// </summary>
    public CharaStatusPack BaseOf(int charaIndex) => baseCharaStatus[teamManager.GetCharacterFormIndex(charaIndex)];

    public VarCharaFormStatus FormOf(int charaIndex) => varCharaFormStatus[teamManager.GetCharacterFormIndex(charaIndex)];

    /// <summary>
    /// Read from the revised pack, so buffs that count in this phase are included.
    /// </summary>
    public int GetArtsCost(ArtsType type) => activeCharaStatusRef.GetArtsCost(type);

    /// <summary>Some special arts grow with these values. Previews show them at full strength.</summary>
    public void FillCounters()
    {
        const int Full = 9999;
        // Both layers are filled, because the revised one is rebuilt from the base and would
        // otherwise lose the values.
        foreach (var pack in baseCharaStatus.Concat(revisedCharaStatus))
            pack.status.counter0 = pack.status.counter1 = Full;
        varCharaStatus[0].valuePool = Full;
    }

    internal void Initialize(
        SArtsCard[] deck,
        CharaStatusPack[] packs,
        CharaStatusPack.SStatus[] boosts,
        VarCharaStatus[] characters,
        VarCharaFormStatus[] forms
    )
    {
        ClearVariations(characters.Length);
        baseTeamStatus = revisedTeamStatus = TeamStatusPack.Create(Param);
        varTeamStatus = new VarTeamStatus(deck);
        charaParamStatus = packs;
        // Base and revised get packs of their own, so that buffs written to the revised ones do
        // not reach the base or the characters' own values.
        baseCharaStatus = [.. packs.Select(p => new CharaStatusPack(p))];
        revisedCharaStatus = [.. packs.Select(p => new CharaStatusPack(p))];
        boostStatusAddend = boosts;
        varCharaStatus = characters;
        varCharaFormStatus = forms;
        blows.Initialize(characters.Length);
        // Looks up the present form at each call, so one delegate serves for the whole battle and
        // follows changes of form and buffs.
        ailmentProgressRise = (i, ailment) => RevisedOf(i).status.ailmentTimeCountProgressRisePermyriad[(int)ailment];
        // From here on the flow events below drive set-up, start and reset.
        Battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.High);
    }

    public void OnReceiveEvent(in EventParam param)
    {
        // Set before the switch, so the methods called from it already see the new state.
        enableRecovery = param.flow == FlowRole.Round;
        switch (param.flow)
        {
            case FlowRole.Init:
                PrepareStatuses();
                break;
            case FlowRole.Start:
                FillForFirstRound();
                break;
            case FlowRole.RoundFinish:
                varTeamStatus.isRisingRushReserved = false;
                break;
            case FlowRole.Finish:
                health.StoreTeamTotalHealth();
                break;
            case FlowRole.Reset:
                ResetStatus();
                break;
        }
    }

    /// <summary>Reserves everything that recovers in this phase.</summary>
    public void UpdatePhase()
    {
        // Flows that come after RoundReset in the enum reserve nothing.
        if (Battle.currentFlowRole > FlowRole.RoundReset)
            return;
        // Stands before the check for survivors, so it also runs for a team with nobody left.
        ReserveDopCheering();
        if (health.GetAliveCharacterNum() < 1)
            return;
        // The reservations lie in the revised layer, which ApplyMarkedVariation overwrites. They
        // must therefore be made after it in the phase and paid out before it runs again.
        gauges.ReserveEnergyRecovery();
        gauges.ReserveVanishRecovery();
        gauges.ReserveCoolTimesAndForms();
        hand.UpdateArtsCard();
        ReserveDopRecoveries();
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            // Taken by reference, so the amounts are written into the pack where OnEndPhase looks
            // for them.
            ref var status = ref RevisedOf(i).status;
            // A rise of 0.2 gives 2.5 * 1.2 = 3 for the phase; without a rise it is 2.5.
            status.timedMainAbilityGaugeProgressInPhase = 2.5f * (1 + status.mainAbilityGaugeGainRise.rate);
            // Recovery differs between the fighter in front and those who wait.
            status.uniqueRecoveryInPhase =
                i == teamManager.activeCharaIndex
                    ? varCharaStatus[i].uniqueActivePhaseRecovery
                    : varCharaStatus[i].uniqueInactivePhaseRecovery;
        }
    }

    /// <summary>Applies what the phase has held back.</summary>
    public void OnEndPhase()
    {
        if (currentConditionFlag.Has(Condition.Drain))
            gauges.RewardDrain(Opponent.currentConditionFlag);
        gauges.AddEnergy(revisedTeamStatus.energyRecoveryInPhase);
        // Spending a negative amount is a gain. The gauge of uniques below is filled in the same
        // way.
        gauges.SpendVanish(-revisedTeamStatus.vanishRecoveryInPhase);
        (revisedTeamStatus.energyRecoveryInPhase, revisedTeamStatus.vanishRecoveryInPhase) = (0, 0);
        // Every slot progresses, not only the active one, each by what its present form has
        // reserved.
        for (var i = 0; i < varCharaStatus.Length; i++)
            gauges.ProgressMainAbilityGauge(i, RevisedOf(i).status.timedMainAbilityGaugeProgressInPhase);
        for (var i = 0; i < varCharaStatus.Length; i++)
            gauges.SpendCoolTime(i, RevisedOf(i).status.changeCoolTimeRecoveryInPhase);
        gauges.ApplyFormElapsedTime();
        ApplyDopRecoveries();
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            gauges.SpendUnique(i, -RevisedOf(i).status.uniqueRecoveryInPhase);
            // Counts phases down and stops at 0: a value of 3 is used up after three phases.
            if (varCharaStatus[i].uniqueCoolTimePhase > 0)
                varCharaStatus[i].uniqueCoolTimePhase--;
        }
        // While a combo runs, what the opponent does in this phase decides how its correction
        // changes.
        if (blows.comboRevise.comboAction > 0)
            blows.comboRevise.AddNonAttackPhaseReviseLevel(Opponent.currentConditionFlag);
        // Not updated outside a round, so the value of the last round phase remains readable
        // afterwards. The stocks left count as whole bars: a rate of 0.5 with one stock left is
        // stored as 1.5.
        if (Battle.currentFlowRole == FlowRole.Round)
            foreach (var character in varCharaStatus)
                character.storedHealthRateOnLastRoundPhase = character.healthRate + character.healthStockLeft;
    }

    /// <summary>Once per phase; every fourth time a second of battle time has passed.</summary>
    public void UpdateBattleTime(int elapsedTimeCount)
    {
        // Done in every call, even if no time has passed, so an icon counts as new only until the
        // next one.
        foreach (var character in varCharaStatus)
        foreach (ref var icon in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(character.statusIcons))
            icon.isNew = false;
        // Everything below belongs to battle time and waits until at least one unit has passed.
        if (elapsedTimeCount < 1)
            return;

        // Poison and bleeding are dealt to all slots first, then the penalties, and regeneration
        // comes last. Changing the order can change who is still standing when the healing is due.
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            health.ReceiveSlipDamage(CharacterAilment.Poison, i);
            health.ReceiveSlipDamage(CharacterAilment.Bleeding, i);
        }
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            health.ReceiveSlipDamage(CharacterExtraAilment.Penalty_SlipDamage_Normal, i);
            // This penalty strikes only the fighter who is active at this moment, in addition to
            // the normal one.
            if (i == teamManager.activeCharaIndex)
                health.ReceiveSlipDamage(CharacterExtraAilment.Penalty_SlipDamage_ActiveUpdateOnly, i);
        }
        // Without regeneration the lookup gives null and the slot is skipped. The amount depends
        // on its rank and the level of the character.
        for (var i = 0; i < varCharaStatus.Length; i++)
            if (condVariationMgr.GetEnhancement(CharacterEnhancement.Regeneration, i) is { } regeneration)
                health.ReceiveRestoration(Formulas.CalcRegenerationRestoration(regeneration.rank, varCharaStatus[i].level), i);
    }

    /// <summary>
    /// By reference, so that a change reaches the status inside the pack.
    /// </summary>
    internal delegate void StatusChange(ref CharaStatusPack.SStatus status);

    /// <summary>For scripted battles: what all fighters of the team are worth, also after a change of its members.</summary>
    internal void ChangeAll(StatusChange change)
    {
        // The own values are changed because PrepareStatuses resets the base from them, and the
        // base because it may already be prepared. The revised layer follows when it is next
        // rebuilt.
        foreach (var pack in charaParamStatus.Concat(baseCharaStatus))
            change(ref pack.status);
    }

    /// <summary>For scripted battles: another deck, and an empty hand.</summary>
    public void SetArtsCardDeck(ArtsType[] types) =>
        varTeamStatus = new VarTeamStatus([.. types.Select(static type => new SArtsCard(type))])
        {
            // These still read the old object, since the property is assigned only after the
            // initializer is done. Energy and dodge gauge thus carry over to the new deck.
            energy = varTeamStatus.energy,
            vanish = varTeamStatus.vanish,
        };

    /// <summary>What set-up abilities add for the whole battle.</summary>
    internal void AddBoost(int formIndex, in CharaStatusPack.SStatus addend) => boostStatusAddend[formIndex] += addend;

    /// <summary>
    /// Reaches the base through the Reset in PrepareStatuses, so it has to be called before that.
    /// </summary>
    internal void AddToArts(int formIndex, ArtsType type, in SArtsStatus addend) => charaParamStatus[formIndex].AddToArts(type, addend);

    public void OnChangeActiveChara(int beforeIndex, int afterIndex, ChangeType type)
    {
        // The ultimate card and the extra cover are dealt with even if the slot stays the same.
        hand.DisposeUltimate();
        if (type == ChangeType.ExtraCover)
            varCharaStatus[afterIndex].UseExtraCoverChange();
        // Without a real switch there is neither a cool time to set nor a gauge to fill.
        if (beforeIndex == afterIndex)
            return;
        gauges.ResetCoolTime(beforeIndex, 0);
        // A negative cost of the whole maximum, so the dodge gauge is refilled whatever was left
        // in it.
        gauges.SpendVanish(-revisedTeamStatus.vanishMax);
    }

    /// <summary>Base status = own values + what growth adds to them + the bonus of fights between players.</summary>
    private void PrepareStatuses()
    {
        // Comes first, so that what the set-up abilities add to boosts and arts is there when the
        // sums are made.
        Battle.abilityMediator.ApplyMetaAbilities(teamManager);
        var forms = teamManager.teamInfo.battleCharaForms;
        for (var f = 0; f < charaParamStatus.Length; f++)
        {
            // In ten-thousandths: 500 gives a rate of 0.05, and 12345 health then gives a bonus of
            // 617, as the cast drops the fraction.
            var rate = forms[f].externalPvpBonusStatusAddend / 10000f;
            // Read before the Reset below, so the bonus is reckoned without link bonus and boosts.
            var current = baseCharaStatus[f].status;
            var bonus = new CharaStatusPack.SStatus
            {
                healthMax = (int)(rate * current.healthMax),
                strikeAtk = (int)(rate * current.strikeAtk),
                strikeDef = (int)(rate * current.strikeDef),
                shotAtk = (int)(rate * current.shotAtk),
                shotDef = (int)(rate * current.shotDef),
                cri = (int)(rate * current.cri),
            };
            // The order matters: Reset discards what the base held, so the link bonus and the sums
            // must follow it.
            baseCharaStatus[f].Reset(charaParamStatus[f]);
            AddLinkBonus(f);
            // Converted against the own values, so the boost does not grow with the link bonus or
            // the bonus of fights between players.
            boostStatusAddend[f].ConvertStatusRiseStatus(charaParamStatus[f].status);
            baseCharaStatus[f].status = baseCharaStatus[f].status + bonus + boostStatusAddend[f];
            revisedCharaStatus[f].Reset(baseCharaStatus[f]);
        }

        // Set to zero first, so that preparing again does not count the levels twice.
        varTeamStatus.levelSum = 0;
        foreach (var character in varCharaStatus)
            varTeamStatus.levelSum += character.level;
        // Compares each form with its neighbour, so the forms of one character must stand next to
        // each other. With fewer than two forms the loop does not run.
        for (var f = 0; f + 1 < forms.Count; f++)
        {
            if (teamManager.GetCharaIndexByFormIndex(f) != teamManager.GetCharaIndexByFormIndex(f + 1))
                continue;
            VarCharaFormStatus form = varCharaFormStatus[f],
                next = varCharaFormStatus[f + 1];
            // The data of the later form says how it is reached, so the change condition is handed
            // to the form before it. The condition for returning stays with the later one.
            form.formChangeCond = forms[f + 1].form_change_condition;
            form.formChangeEffectParam = forms[f + 1].form_change_effect_param;
            next.formReturnCond = forms[f + 1].form_return_condition;
            next.formReturnCondParam = forms[f + 1].form_return_condition_param;
            if (!forms[f + 1].isNpcChara || form.formChangeCond != FormChangeCondition.Dead_Story)
                continue;
            // Both forms of such an opponent need at least two health gauges. A number of 1
            // becomes 2, while 3 stays 3.
            form.formHealthGaugeNum = Math.Max(form.formHealthGaugeNum, 2);
            next.formHealthGaugeNum = Math.Max(next.formHealthGaugeNum, 2);
        }
        revisedTeamStatus = baseTeamStatus;
        revisedDopTeamStatus = baseDopTeamStatus;
        // Runs the last step of a phase once, so that the values are clamped and effectiveness is
        // known before the first phase.
        OnAfterApplyVariation();
    }

    /// <summary>Nothing lasts, and all stand again. Only energy and dodge gauge stay as they are.</summary>
    private void ResetStatus()
    {
        // First of all, so that no condition or buff from before can act on the values restored
        // below.
        ClearVariations(varCharaStatus.Length);
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            var (character, revised) = (varCharaStatus[i], RevisedOf(i));
            // The maximum cached in the next line is read from this pack, so the buffs must be
            // gone by then.
            revised.Reset(BaseOf(i));
            (character.deathCause, character.healthMaxCache) = (DeathCause.Undecided, revised.status.healthMax);
            character.isForceChanged = character.isRescueChange = false;
            character.statusIcons.Clear();
            health.ResetHealth(i);
        }
        (revisedTeamStatus, revisedDopTeamStatus) = (baseTeamStatus, baseDopTeamStatus);
        varTeamStatus.triggerMaskFlag = Trigger.Flag.All;
        hand.Reset();
        blows.Initialize(varCharaStatus.Length);
    }

    private void ClearVariations(int charaCount)
    {
        // Both managers are replaced, not emptied. Whoever keeps a reference across a reset would
        // hold the old ones, so always go through the properties.
        condVariationMgr = new ConditionVariationManager(charaCount, this);
        variationMgr = new StatusVariationManager(charaCount, this);
    }

    private void FillForFirstRound()
    {
        for (var i = 0; i < varCharaStatus.Length; i++)
        {
            var character = varCharaStatus[i];
            // The fraction is the share of the bar to fill: 2.3 fills about 0.3 of it. A whole
            // number such as 2 leaves no fraction and means a full bar, while 0 fills nothing.
            var share = character.initialHealthRate - (int)character.initialHealthRate;
            if (share == 0)
                share = character.initialHealthRate > 0 ? 1 : 0;
            // Taking away a negative amount adds health.
            health.SubHealth(-share * RevisedOf(i).status.healthMax, i);
            // Stored in the same form as in OnEndPhase, so there is a value to compare with before
            // the first round phase has ended.
            character.storedHealthRateOnLastRoundPhase = character.healthRate + character.healthStockLeft;
        }
        gauges.AddEnergy(Param.initialEnergy);
        gauges.SpendVanish(-revisedTeamStatus.vanishMax);
        // Must come before the balls are forced below, since that works on the hand drawn here.
        hand.DrawInitialHand();
        // Mode Online qualifies with or without a network, mode Test only with one.
        if (
            Param.useForcedInitialHandBall
            && Battle.battleSetting is { isNetwork: true, mode: Mode.Online or Mode.Test } or { mode: Mode.Online }
        )
            hand.ForceInitialBalls();
        // A form with a negative ability id has its button marked as used from the start. Only the
        // form present at the start is looked at.
        for (var i = 0; i < varCharaStatus.Length; i++)
            if (teamManager.teamInfo.battleCharaForms[teamManager.GetCharacterFormIndex(i)].main_ability_id < 0)
                FormOf(i).mainAbilityButtonStatus.isUsed = true;
        ResetDopEnemyHeat();
    }

    /// <summary>An ability trigger of this team and its active character.</summary>
    internal void Emit(AbilityTrigger trigger, float param = -1) =>
        Battle.abilityMediator.EmitActivateTrigger(trigger, param, teamManager, teamManager.activeChara);
}
