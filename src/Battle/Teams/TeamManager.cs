/*
 * Sets up one team and carries its state through the battle. The constructor makes the parts that
 * need only the team itself; the opponent, the partner and the bodies come later, so Build has to
 * run before the team is used. Build goes through the slots and their forms and collects packs,
 * cards and abilities in lists whose order matters. After that, Update runs once per tick, events
 * report deaths, and OnEndPhase turns the flags of the phase into statistics. Arrays go either by
 * slot or by form, and the lookups between them answer -1 or null for an index out of range.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;
using Vortan.Battle.Setting;
using Vortan.Core;

namespace Vortan.Battle.Teams;

/// <summary>
/// One side of a battle: its characters, who is on the field, and what its player asks for. A slot is a member as the
/// player chose it; a form is one body, and a slot has one or more of them.
/// </summary>
public sealed partial class TeamManager : IEventListener
{
    /// <summary>What every team has beside its fighters' own cards.</summary>
    public static readonly IReadOnlyList<ArtsType> CommonCards =
    [
        ArtsType.Strike,
        ArtsType.Strike,
        ArtsType.Strike,
        ArtsType.Shot,
        ArtsType.Shot,
        ArtsType.Shot,
        ArtsType.Special,
        ArtsType.Extra,
    ];

    /// <summary>
    /// For the enemy this is not what distanceState reads; it takes the field of its opponent.
    /// </summary>
    private Distance.State _distanceState;

    /// <summary>
    /// The parts get a team that has no bodies yet, so they can't ask for fighters before Build.
    /// </summary>
    public TeamManager(BattleManager battle, TeamSide side, TeamInfo teamInfo)
    {
        this.battle = battle;
        this.side = side;
        this.teamInfo = teamInfo;
        battleRandomObj = new BattleRandom(teamInfo.randomSeed);
        status = new TeamStatus(this);
        arts = new ArtsLauncher(this);
        abilityManager = new AbilityManager(this);
    }

    public BattleManager battle { get; }
    public TeamSide side { get; }
    public TeamInfo teamInfo { get; }

    /// <summary>Played on this machine.</summary>
    public bool isLocalTeam => side == TeamSide.Player;
    public TeamManager OpponentTeam { get; internal set; } = null!;

    /// <summary>The partner's team, where two players fight side by side.</summary>
    public TeamManager? SubTeam { get; internal set; }

    /// <summary>What the sequencer keeps of this team.</summary>
    public Sequence.ControlInfo control { get; internal set; } = null!;
    public TeamStatus status { get; }
    public ArtsLauncher arts { get; }
    public AbilityManager abilityManager { get; }
    public Stats.Manager statsMgr { get; } = new();

    /// <summary>All luck of this team's rules.</summary>
    public BattleRandom battleRandomObj { get; }

    /// <summary>Decides for the team when the player doesn't. A change ends the walk that was asked for before.</summary>
    public IPhaseInputSource? inputSource
    {
        get;
        set => (field, requestMove) = (value, Vector2.Zero);
    }

    /// <summary>Plays by the plan that the team names, when it is made the source.</summary>
    public Opponents.AIControllerBase? aiController { get; internal set; }

    /// <summary>
    /// Goes by form index, while charaFormInfo goes by slot. A slot with two forms therefore shifts
    /// all bodies after it.
    /// </summary>
    public IBattleCharacter[] charaList { get; private set; } = [];
    public CharacterFormInfo[] charaFormInfo { get; private set; } = [];

    /// <summary>The present form of each slot; the first is on the field, the others as the buttons show them.</summary>
    public int[] teamFormIndexQueue { get; private set; } = [];
    public int charaCount => charaFormInfo.Length;
    public int formCount => charaList.Length;
    public int activeCharaIndex { get; private set; }
    public IBattleCharacter activeChara { get; private set; } = null!;
    /// <summary>
    /// Follows the current form of the active slot, so it changes with a form change while
    /// activeCharaIndex stays.
    /// </summary>
    public int activeCharaFormIndex => GetCharacterFormIndex(activeCharaIndex);

    /// <summary>The ability of the arts card that is being played.</summary>
    public int cardAbilityUid { get; internal set; } = -1;
    public int directionAngle { get; internal set; }

    /// <summary>Two opponents stand at the same distance: the one that the player's team keeps.</summary>
    public Distance.State distanceState
    {
        get => side == TeamSide.Enemy ? OpponentTeam._distanceState : _distanceState;
        set
        {
            // The enemy writes into its opponent's field as well, because that is the one it reads
            // back.
            if (side == TeamSide.Enemy)
                OpponentTeam._distanceState = value;
            _distanceState = value;
        }
    }

    /// <summary>
    /// A paused team gets 0, and so does one whose multiplier is 0; UpdateTrigger begins no step
    /// then.
    /// </summary>
    public float deltaTime => battle.IsPaused(PauseFlagOfOwn) ? 0 : BattleManager.TickTime * deltaTimeMultiplier;

    /// <summary>0 while the team waits for another team's great attack to end.</summary>
    public float deltaTimeMultiplier { get; set; } = 1;

    /// <summary>The team has no fighter left, and its partner fights on.</summary>
    internal bool hasLeft { get; set; }

    public PauseFlag PauseFlagOfOwn =>
        side switch
        {
            TeamSide.Enemy => PauseFlag.Opponent,
            TeamSide.PlayerSub => PauseFlag.PlayerSub,
            _ => PauseFlag.Player,
        };

    /// <summary>Pauses all other teams, the partner's too.</summary>
    public void SetPauseOpponent(bool enable, PauseFlag additional)
    {
        // Adds the flag of each other team to those asked for. In a co-op battle, the player's
        // team thus stops the opponent and the partner.
        foreach (var team in battle.Sides())
            if (team != this)
                additional |= team.PauseFlagOfOwn;
        battle.SetPause(enable, additional, PauseOwner.Battle);
    }

    /// <summary>The character that is hit answers for the team; screens listen too.</summary>
    public event Action<IBattleCharacter, IBattleCharacter, ChangeType>? onChangeActiveChara;
    public event Action<Trigger.Type>? onReceiveTriggerRequest;

    public int GetCharacterFormIndex(int charaIndex) =>
        charaIndex >= 0 && charaIndex < charaFormInfo.Length ? charaFormInfo[charaIndex].GetCurrentIndex() : -1;

    public int GetCharaIndexByFormIndex(int formIndex) =>
        formIndex >= 0 && formIndex < teamInfo.formCharaIndexMap.Count ? teamInfo.formCharaIndexMap[formIndex] : -1;

    public IBattleCharacter? GetCharacter(int charaIndex) =>
        GetCharacterFormIndex(charaIndex) is >= 0 and var form ? charaList[form] : null;

    /// <summary>
    /// Unlike the lookups above, this needs a valid slot.
    /// </summary>
    public bool IsInitForm(int charaIndex) => charaFormInfo[charaIndex].IsInitForm(GetCharacterFormIndex(charaIndex));

    public void ResetDistance() => distanceState = battle.param.resetDistanceState;

    public bool IsActiveCharaOut => status.activeCharaVarStatusRef.isOut;

    /// <summary>Creates all bodies and makes up what they are worth.</summary>
    internal void Build()
    {
        // Forms are all bodies of the team, slots its members; the arrays below are sized by one
        // or the other.
        var forms = teamInfo.battleCharaForms;
        if (forms.Count == 0)
            throw new InvalidOperationException($"The {side} team has no fighters.");
        var slots = teamInfo.battleCharacters.Count;
        charaList = new IBattleCharacter[forms.Count];
        charaFormInfo = new CharacterFormInfo[slots];
        teamFormIndexQueue = new int[slots];
        var packs = new CharaStatusPack[forms.Count];
        var boosts = new CharaStatusPack.SStatus[forms.Count];
        var formStatuses = new VarCharaFormStatus[forms.Count];
        var statuses = new VarCharaStatus[slots];
        var cards = new List<SArtsCard>();
        var abilities = new List<AbilityHolder?>();

        for (int slot = 0, first = 0; slot < slots; slot++)
        {
            // Counts the forms of the slot and takes that many from the running index. This needs
            // the forms sorted by slot: a map of [0, 0, 1] gives slot 0 the forms 0 and 1, and
            // slot 1 the form 2.
            int[] indexes = [.. Enumerable.Range(first, teamInfo.formCharaIndexMap.Count(s => s == slot))];
            // Forms that follow each other on death are health gauges: fewer gauges mean to begin further on.
            var hasStocks = indexes.Length > 1 && forms[first + 1].form_change_condition == FormChangeCondition.Dead_Story;
            // One full gauge is 10000, and a part counts as a whole one: 10000 gives 1, 10001
            // gives 2.
            var gauges = (forms[first].initialHealthRate + 9999) / 10000;
            // With three forms and a rate of 20000 there are 2 gauges left, so the slot begins at
            // its second form. The clamp keeps at least the last form for a rate of 0, and the
            // first for a rate beyond all gauges.
            var initial = hasStocks ? Math.Clamp(indexes.Length - gauges, 0, indexes.Length - 1) : 0;
            charaFormInfo[slot] = new CharacterFormInfo
            {
                charaFormIndexes = indexes,
                currentForm = initial,
                initialForm = initial,
            };
            // At the start the order is that of the slots, each with the form it begins in.
            teamFormIndexQueue[slot] = indexes[initial];
            foreach (var form in indexes)
            {
                packs[form] = Pack(forms[form]);
                boosts[form] = Boost(forms[form]);
                formStatuses[form] = new VarCharaFormStatus(
                    packs[form],
                    forms[form].character_attribute_id,
                    forms[form].form_health_gauge_num
                );
                statuses[slot] = new VarCharaStatus(packs[form], forms[form].level, forms[first].initialHealthRate / 10000f);
                // The body comes before its abilities and cards, which take it as their owner.
                charaList[form] = battle.field.CreateCharacter(this, slot, form, forms[form]);
                charaList[form].onReceivedDamage += OnCharacterReceivedDamage;
                // A form's abilities go in ahead of those of its cards, and earlier slots ahead of
                // later ones.
                AddAbilities(charaList[form], abilities);
                foreach (var card in forms[form].artsCards)
                    cards.Add(AddArtsCard(card, charaList[form], abilities));
            }
            // The last gauge is no stock, hence one less than the forms. Three forms begun at the
            // second give a total of 2 with 1 used.
            if (hasStocks)
                (statuses[slot].healthStockTotal, statuses[slot].healthStockUsed) = (indexes.Length - 1, initial);
            first += indexes.Length;
        }

        cards.AddRange(CommonCards.Select(static type => new SArtsCard(type)));
        // Backups follow after all fighters, so their abilities act later.
        foreach (var backup in teamInfo.backupCharacters)
            AddBackupAbilities(backup, abilities);
        // Has to wait for the loop, as its effect is owned by the first body.
        if (battle.IsDopMode && side != TeamSide.Enemy)
            abilities.Add(HoldsOpponent());
        abilityManager.SetAbilities(abilities);
        leaving = new bool[forms.Count];
        // OnReceiveEvent relies on these two types: what is not Flow, it takes for a death.
        battle.RegisterEventListener(this, EventTypeFlag.Flow | EventTypeFlag.CharacterDied, EventPriority.Highest);
        status.Initialize([.. cards], packs, boosts, statuses, formStatuses);
        // Comes after Initialize, since it fills in values of the status that has just been set
        // up.
        if (battle.IsDopMode)
            InitializeDopStatus();
        SetActiveChara(0);
        // SetActiveChara only switches its own body on; here the others are switched off.
        foreach (var character in charaList)
            character.active = character == activeChara;
    }

    public void OnReceiveEvent(in EventParam param)
    {
        if (param.type == EventType.Flow)
        {
            // A trigger asked for in one round must not act in the next.
            if (param.flow == FlowRole.RoundFinish)
                currentTirggerFlag = 0;
            return;
        }
        // The event carries a cause for each side, so the team picks its own.
        var cause = side switch
        {
            TeamSide.Player => param.playerActiveCharaDeathCause,
            TeamSide.Enemy => param.enemyActiveCharaDeathCause,
            _ => param.playerSubActiveCharaDeathCause,
        };
        // Undecided means that the death was not in this team.
        if (cause == DeathCause.Undecided || hasLeft)
            return;
        statsMgr.AddPhaseLog(Stats.Counter.Down, 1);
        OpponentTeam.statsMgr.AddPhaseSituationFlag(Stats.Situation.OpponentDown);
        // The opponent's partner shares in the knock-out, where there is one.
        OpponentTeam.SubTeam?.statsMgr.AddPhaseSituationFlag(Stats.Situation.OpponentDown);
        // The fight goes on while either partner has someone standing. Without a partner the
        // second comparison is false, so the team's own fighters decide.
        if (status.health.GetAliveCharacterNum() > 0 || SubTeam?.status.health.GetAliveCharacterNum() > 0)
            return;
        statsMgr.AddPhaseSituationFlag(Stats.Situation.Finish);
        SubTeam?.statsMgr.AddPhaseSituationFlag(Stats.Situation.Finish);
        OpponentTeam.statsMgr.AddPhaseSituationFlag(Stats.Situation.OpponentDownAndFinish);
    }

    /// <summary>One tick: free movement, steps that answer at once, and bodies that leave the field.</summary>
    internal void Update()
    {
        // The request is dropped, not just skipped, so that an old walk doesn't start again when
        // movement is allowed.
        if (!canMove || battle.currentFlowRole != FlowRole.Round)
            requestMove = Vector2.Zero;
        // During an action the body stands still, but the request remains and the walk goes on
        // afterwards.
        activeChara.UpdateMove(activeChara.isActionInProgress ? Vector2.Zero : requestMove);
        UpdateTrigger();
        for (var form = 0; form < leaving.Length; form++)
        {
            // A body whose exit action still runs stays visible until a later tick. One without
            // such an action leaves at the next check.
            if (!leaving[form] || charaList[form].isActionInProgress)
                continue;
            leaving[form] = false;
            charaList[form].active = false;
        }
    }

    /// <summary>What the team did in this phase, for the statistics.</summary>
    internal void OnEndPhase()
    {
        var c = status.currentConditionFlag;
        if (c.Has(Condition.Attack))
        {
            // Only an attack that hit can be the first attack, so DecideFirstAttack is not asked
            // otherwise.
            if (c.Has(Condition.AttackHit))
            {
                statsMgr.AddPhaseSituationFlag(Stats.Situation.AttackSucceeded);
                if (battle.DecideFirstAttack())
                    statsMgr.AddPhaseSituationFlag(Stats.Situation.FirstAttack);
            }
            // An attack whose last hit was not processed is logged as invalid, not under its kind.
            // The hate for a co-op battle uses the same result.
            var attack = activeChara.isProcessedLastHit ? AttackCounter(c) : Stats.Counter._Invalid;
            statsMgr.AddPhaseLog(attack, 1);
            if (battle.IsDopMode)
                Coop.HateUtil.AddAttackHate(this, attack, c.Has(Condition.AttackHit));
        }
        statsMgr.AddPhaseSituationFlag(Stats.Manager.MakeSituationFlag(c, activeCharaFormIndex, OpponentTeam.activeCharaFormIndex));
        var rise = status.activeCharaVarStatusRef.effectivenessRisePer;
        // Zero is neither advantage nor disadvantage and sets no flag.
        if (rise != 0)
            statsMgr.AddPhaseSituationFlag(rise > 0 ? Stats.Situation.Advantage : Stats.Situation.Disadvantage);
        battle.abilityMediator.ClearIgnoreAbilityIdListInPhase(this);
    }

    /// <summary>
    /// The first condition that fits wins, so the order matters if several are set. Anything else
    /// is invalid.
    /// </summary>
    private static Stats.Counter AttackCounter(ConditionFlag c) =>
        c.Has(Condition.NormalAttack) ? Stats.Counter.NormalAttack
        : c.Has(Condition.ArtsStrike) ? Stats.Counter.StrikeArtsAttack
        : c.Has(Condition.ArtsShot) ? Stats.Counter.ShotArtsAttack
        : c.Has(Condition.ArtsSpecial) ? Stats.Counter.SpecialArtsAttack
        : c.Has(Condition.ArtsExtra) ? Stats.Counter.ExtraArtsAttack
        : c.Has(Condition.ArtsUltimate) ? Stats.Counter.UltimateArtsAttack
        : Stats.Counter._Invalid;

    /// <summary>
    /// Makes the values without boosts; Boost gives the other share, and Initialize receives both
    /// side by side. A value moved from one to the other has to be changed in both.
    /// </summary>
    private CharaStatusPack Pack(FighterSheet sheet)
    {
        var pack = new CharaStatusPack
        {
            ultimateArtsStatus = Arts(sheet.ultimateArts),
            specialArtsAbilityIconType = sheet.specialArts.abilityIconType,
            extraArtsAbilityIconType = sheet.extraArts.abilityIconType,
        };
        // A reference, so that what is written below lands in the pack itself.
        ref var status = ref pack.status;
        status.healthMax = sheet.health_nonboost;
        status.changeCoolTimeMax = sheet.change_cool_time;
        status.vanishRecovery = sheet.vanish_gauge_recovery;
        (status.strikeAtk, status.strikeDef, status.cri) = (sheet.strike_atk_nonboost, sheet.strike_def_nonboost, sheet.cri_nonboost);
        // The older rules counted the growth of this one value twice.
        (status.shotAtk, status.shotDef) = (
            sheet.shot_atk_nonboost,
            sheet.shot_def_nonboost + (battle.param.ver2 ? 0 : sheet.shot_def_boostonly)
        );
        (status.strikeGuardProb, status.shotGuardProb) = (new SPermyriad(sheet.guard_strike_prob), new SPermyriad(sheet.guard_shot_prob));
        status.energyRecovery = status.chargingEnergyRecovery = sheet.energy_gauge_recovery_nonboost;
        status.mainAbilityGaugeMax = sheet.main_ability_gauge_max;
        status.artsDrawIntervalLevel = 2;
        status.ailmentTolerance = SCharacterAilmentValue.Filled(100);
        // 10000 of 10000 is a factor of 1, so damage taken begins unchanged.
        status.receivingDamageAdjustmentCoef = new SPermyriad(10000);
        status.ultimateArtsCost = sheet.ultimateArts.cost;
        (status.attackAttributeTolerance[0], status.attackAttributeTolerance[1]) = (sheet.slash_resist, sheet.stab_resist);
        (status.attackAttributeTolerance[2], status.attackAttributeTolerance[3]) = (sheet.shock_resist, sheet.explosion_resist);
        // Covers the four normal kinds, which are stored by type. The ultimate arts have fields of
        // their own, set above.
        for (var type = ArtsType.Strike; type <= ArtsType.Extra; type++)
        {
            var arts = type switch
            {
                ArtsType.Strike => sheet.strikeArts,
                ArtsType.Shot => sheet.shotArts,
                ArtsType.Special => sheet.specialArts,
                _ => sheet.extraArts,
            };
            pack.normalArtsStatus[(int)type] = Arts(arts);
            status.artsCost[(int)type] = arts.cost;
        }
        return pack;

        // Arts without a group get -1.
        static SArtsStatus Arts(in SArtsParams arts) =>
            SArtsStatus.Create(arts.power, arts.critical, arts.attackParamType, arts.attackAttribute, arts.artsGroupIdForAbility ?? -1);
    }

    /// <summary>
    /// Fields not named here stay at their defaults. Under the older rules, Pack already holds the
    /// shot defence share given here: 100 with a boost of 20 makes 120 there and 20 here.
    /// </summary>
    private static CharaStatusPack.SStatus Boost(FighterSheet sheet) =>
        new()
        {
            healthMax = sheet.health_boostonly,
            strikeAtk = sheet.strike_atk_boostonly,
            strikeDef = sheet.strike_def_boostonly,
            shotAtk = sheet.shot_atk_boostonly,
            shotDef = sheet.shot_def_boostonly,
            cri = sheet.cri_boostonly,
            energyRecovery = sheet.energy_gauge_recovery_boostonly,
        };
}
