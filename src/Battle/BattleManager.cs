using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Coop;
using Vortan.Battle.Flow;
using Vortan.Battle.Formulas;
using Vortan.Battle.Opponents;
using Vortan.Battle.Record;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tuning;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Battle;

/// <summary>What two players must have in common besides the setting.</summary>
public sealed record BattleContent(BattleSystemParam param, IReadOnlyList<AttributeCorrelation> correlations)
{
    /// <summary>Where teams find their abilities while they are built; without it they have none.</summary>
    public OriginalMasterData? master { get; init; }

    /// <summary>What these tables call by name.</summary>
    public AbilityAssets abilities { get; init; } = AbilityAssets.None;

    /// <summary>The plans of computer players.</summary>
    public AiPlans plans { get; init; } = new();
    public RisingKoParams risingKo { get; init; } = new();
    public BossIntros bossIntros { get; init; } = new();
}

/// <summary>One battle: its teams, clock, flow and outcome. Everything in it is found from here, so several run side by side.</summary>
public sealed partial class BattleManager
{
    /// <summary>The battle's own step. Rules must not depend on how fast a machine draws.</summary>
    public const float TickTime = Constants.UnscaledFixedDeltaTime;

    private readonly EventDispatcher eventDispacher = new();
    private readonly PauseFlag[] pauseFlags = new PauseFlag[(int)PauseOwner._Num],
        requestedPauseFlags = new PauseFlag[(int)PauseOwner._Num];
    private readonly IBattlePresentation shown;
    private readonly TeamManager[] playerFirst,
        playerLater;
    private bool isFirstAttackDecided;

    internal BattleManager(
        BattleSetting setting,
        BattleContent content,
        IBattleField field,
        IBattlePresentation presentation,
        IAbilityMediator abilities,
        IBattleLink? link,
        BattleRecorder? recorder
    )
    {
        battleSetting = setting;
        setting.TellApart();
        (param, master, abilityAssets) = (content.param, content.master, content.abilities);
        risingKoParam = content.risingKo.stages.GetValueOrDefault(setting.stage.id) ?? new();
        bossIntro = content.bossIntros.intros.GetValueOrDefault(setting.hasBossIntro ? setting.spec.bossIntroAssetName ?? "" : "");
        formulas = new DamageExpressions(content.param, content.correlations);
        (this.field, shown, abilityMediator, this.link, this.recorder) = (field, presentation, abilities, link, recorder);
        isRestoring = setting.replayMode == ReplayMode.Restore;
        playerInitiative = setting.playerInitiative || !setting.isNetwork;

        playerTeam = new TeamManager(this, TeamSide.Player, setting.playerTeam);
        enemyTeam = new TeamManager(this, TeamSide.Enemy, setting.enemyTeam);
        (playerTeam.OpponentTeam, enemyTeam.OpponentTeam) = (enemyTeam, playerTeam);
        if (IsDopMode)
            playerSubTeam = CreatePartner();
        playerFirst = playerSubTeam == null ? [playerTeam, enemyTeam] : [playerTeam, playerSubTeam, enemyTeam];
        playerLater = playerSubTeam == null ? [enemyTeam, playerTeam] : [playerSubTeam, playerTeam, enemyTeam];
        worldOrgTeam = playerTeam;
        chainPoints = new ChainPoints(this);
        comboModeManager = new ComboModeManager(this);
        field.Initialize(this);
        foreach (var team in Sides())
            team.Build();
        foreach (var team in Players())
            team.ResetDistance();
        sequenceManager = new SequenceManager(this);
        dokabakiManager = new DokabakiManager(this);
        dokabakiManager.onEndDokabaki += sequenceManager.OnEndDokabaki;
        RegisterEventListener(dokabakiManager, EventTypeFlag.Flow, EventPriority.Middle);
        comboModeManager.onDeactivateComboMode += sequenceManager.OnDeactivateComboMode;
        RegisterEventListener(comboModeManager, EventTypeFlag.Flow, EventPriority.Middle);
        flowMgr = new FlowManager(this, FlowTables.Of(this, setting));
        foreach (var team in playerFirst)
            team.aiController = CreateController(team, content.plans);
    }

    /// <summary>Ready to play the team that names a plan. Whether it does is up to <see cref="TeamManager.inputSource"/>.</summary>
    private AIControllerBase? CreateController(TeamManager team, AiPlans plans)
    {
        if (team.teamInfo.aiDataAssetName == "" || team.isLocalTeam && isNetwork)
            return null;
        if (plans.Find(team.teamInfo.aiDataAssetName) is not { } data)
        {
            Log.Error($"Nobody knows how to play by the plan {team.teamInfo.aiDataAssetName}.");
            return null;
        }
        return team == playerTeam ? new AIControllerBase(team, data) : new AIController(team, data);
    }

    public BattleSetting battleSetting { get; }
    public BattleSystemParam param { get; }
    public DamageExpressions formulas { get; }
    internal OriginalMasterData? master { get; }
    internal RisingKoParam risingKoParam { get; }
    internal BattleBossIntroData? bossIntro { get; }
    internal AbilityAssets abilityAssets { get; }
    public IBattleField field { get; }
    public IBattlePresentation presentation => isRestoring ? NoPresentation.Instance : shown;
    public IAbilityMediator abilityMediator { get; }
    public DokabakiManager dokabakiManager { get; }
    public ComboModeManager comboModeManager { get; }
    public IBattleLink? link { get; }
    public BattleRecorder? recorder { get; }
    public TeamManager playerTeam { get; }
    public TeamManager enemyTeam { get; }
    public SequenceManager sequenceManager { get; }
    public FlowManager flowMgr { get; }
    public bool playerInitiative { get; }

    public bool isNetwork => battleSetting.isNetwork;
    public bool isNetworkDisconnected => isNetwork && isOpponentDisconnected;
    public bool IsDopMode => battleSetting.mode.IsDopMode();
    public ReplayMode replayMode => battleSetting.replayMode;

    /// <summary>An interrupted battle is replayed from its record up to the saved phase, without picture and sound.</summary>
    public bool isRestoring { get; internal set; }
    public FlowRole currentFlowRole => flowMgr?.currentFlowRole ?? FlowRole.None;
    public bool IsContestActive => dokabakiManager.isActive || comboModeManager.isActive;

    public Result battleResult { get; internal set; } = Result.Undecided;

    /// <summary>Cut off before its time: the machines differed, a phase hung, or a line broke.</summary>
    public bool isAborted { get; private set; }
    public bool isSyncMissDetected { get; private set; }
    public bool isTimeStop { get; set; }

    /// <summary>Only pictures look at it: on two machines it may last a moment longer on one.</summary>
    public MytharicFinishSection mytharicFinishSection { get; internal set; }

    /// <summary>Seconds of battle time: four phases make one.</summary>
    public int elapsedBattleTime { get; internal set; }
    public int battleTimer => battleSetting.battleTime(param) - elapsedBattleTime;

    public float logicDeltaTimeMultiplier { get; set; } = 1;
    public float logicDeltaTime => IsPaused(PauseFlag.Logic) ? 0 : TickTime * logicDeltaTimeMultiplier;
    public PauseFlag pauseFlag => pauseFlags[0] | pauseFlags[1];

    /// <summary>
    /// All teams in the order in which they act in this phase. Every loop over teams uses it: "player first" would be the
    /// opposite order on the other player's machine. A common opponent of two players always comes last.
    /// </summary>
    public ReadOnlySpan<TeamManager> Sides() => IsPlayerFirst ? playerFirst : playerLater;

    /// <summary>The player acts before the opponent or the partner in this phase.</summary>
    public bool IsPlayerFirst => CheckInitiative(playerInitiative, sequenceManager?.phaseCounter ?? 0);

    /// <summary>The partner who acts first in this phase; the same team on both machines.</summary>
    internal TeamManager FirstPlayer => IsPlayerFirst ? playerTeam : playerSubTeam ?? playerTeam;

    /// <summary>It changes hands with every phase.</summary>
    public static bool CheckInitiative(bool initiative, int phaseCounter) => (phaseCounter & 1) == 0 == initiative;

    /// <summary>Time scale of the whole battle.</summary>
    internal void SetSpeed(float rate)
    {
        logicDeltaTimeMultiplier = rate;
        foreach (var team in Sides())
            team.deltaTimeMultiplier = rate;
    }

    public bool IsPaused(PauseFlag flags) => (pauseFlag & flags) == flags;

    public bool IsPausedBy(PauseOwner owner) => requestedPauseFlags[(int)owner] != 0;

    /// <summary>Takes effect with the next tick.</summary>
    public void SetPause(bool enable, PauseFlag flags, PauseOwner owner) =>
        requestedPauseFlags[(int)owner] = enable ? requestedPauseFlags[(int)owner] | flags : requestedPauseFlags[(int)owner] & ~flags;

    public void RegisterEventListener(IEventListener listener, EventTypeFlag request, EventPriority priority) =>
        eventDispacher.Register(priority, request, listener);

    public void BroadcastEvent(in EventParam param) => eventDispacher.Broadcast(param);

    /// <summary>For bodies: a hit has knocked out one of the two, or both.</summary>
    public void BroadcastCharacterDied(TeamManager attacker, TeamManager target)
    {
        BroadcastEvent(
            new EventParam(EventType.CharacterDied)
            {
                playerActiveCharaDeathCause = CauseOf(playerTeam),
                enemyActiveCharaDeathCause = CauseOf(enemyTeam),
                playerSubActiveCharaDeathCause = CauseOf(playerSubTeam),
            }
        );

        DeathCause CauseOf(TeamManager? team) =>
            team != null && (team == attacker || team == target) ? team.status.activeCharaVarStatusRef.deathCause : DeathCause.Undecided;
    }

    /// <summary>Ends the battle with a result, or at once when it has one or gets none.</summary>
    public void Terminate(Result result)
    {
        if (result == Result.Undecided || battleResult != Result.Undecided)
        {
            flowMgr.TransitionByRole(FlowRole.Terminate);
            return;
        }
        battleResult = result;
        flowMgr.TransitionByRole(FlowRole.Finish);
    }

    /// <summary>For developers: once the actions under way have ended, the fight begins again.</summary>
    public void ResetBattle()
    {
        if (currentFlowRole == FlowRole.Round && flowMgr.Has(BattleFlow.Reset))
            sequenceManager.DiscardAction(() => flowMgr.TransitionByRole(FlowRole.Reset), isSyncInput: true);
    }

    /// <summary>Those in the ring end at once what they do, and face each other.</summary>
    internal void StandReady()
    {
        foreach (var team in Sides())
        {
            team.activeChara.PlayAction(0, 0, isForce: true);
            team.activeChara.visible = true;
        }
        field.ResetEnemyPosition();
        field.UpdateRotationImmediately();
    }

    internal void TerminateBySyncMiss()
    {
        isSyncMissDetected = true;
        TerminateByAbort();
    }

    internal void TerminateByAbort()
    {
        isAborted = true;
        Terminate(Result.Undecided);
    }

    internal bool DecideFirstAttack()
    {
        var isFirst = !isFirstAttackDecided;
        isFirstAttackDecided = true;
        return isFirst;
    }

    /// <summary>One tick. The order is part of the rules.</summary>
    internal void Tick()
    {
        var before = pauseFlag;
        requestedPauseFlags.CopyTo(pauseFlags, 0);
        if (pauseFlag != before)
            BroadcastEvent(new EventParam(EventType.Pause) { beforePauseFlag = before, afterPauseFlag = pauseFlag });
        StepLink();

        // In the player's menu the waits between two rounds rest, too.
        if (!IsPausedBy(PauseOwner.Menu))
            flowMgr.Step();
        UpdateControllers();
        sequenceManager.Update(logicDeltaTime);
        foreach (var team in Sides())
            field.StepActions(team);
        field.StepProjectiles();
        field.StepHits();
        dokabakiManager.Update();
        comboModeManager.Update();
        foreach (var team in Sides())
            team.Update();
        field.StepPlaces();
    }

    /// <summary>Where two machines fight, only what one of them decides for a team counts, and that is decided phase by phase.</summary>
    private void UpdateControllers()
    {
        if (isNetwork || isRestoring || replayMode == ReplayMode.Play)
            return;
        foreach (var team in Sides())
            if (team.inputSource is AIControllerBase controller)
                controller.UpdateFrame();
    }

    internal void SpendTimer(int delta)
    {
        if (isTimeStop || currentFlowRole != FlowRole.Round)
            return;
        elapsedBattleTime += delta;
        foreach (var team in Sides())
            team.statsMgr.AddPhaseLog(Stats.Counter.ProgressedTimeCount, delta);
    }

    /// <summary>Asked at the end of every phase: is the round over?</summary>
    internal bool CheckBattleContinuity()
    {
        var condition = battleSetting.winLossCondition;
        // A fighter who has to be worn down must not be knocked out before.
        if (condition.conditions == SWinLossCondition.Conditions.Sharpen && PlaceOfWorn(condition) is >= 0 and var worn)
            enemyTeam.status.varCharaStatus[worn].isImmortal = true;
        if (battleTimer <= 0)
            battleResult = Result.PendByTimeup;
        else if (
            condition.conditions switch
            {
                SWinLossCondition.Conditions.Survival or SWinLossCondition.Conditions.SurvivalOpponentImmortal => elapsedBattleTime
                    >= condition.SurvivalTime,
                SWinLossCondition.Conditions.Sharpen => IsWornDown(condition),
                _ => false,
            }
        )
            battleResult = Result.PendByClear;
        else
            return false;
        return true;
    }

    internal void ModifyResult(int playerSentDamage, int opponentSentDamage)
    {
        if (battleResult == Result.PendByClear)
            battleResult = Result.Win;
        if (battleResult != Result.PendByTimeup)
            return;
        battleResult = battleSetting.winLossCondition.conditions switch
        {
            SWinLossCondition.Conditions.Survival => Result.Win,
            SWinLossCondition.Conditions.Sharpen or SWinLossCondition.Conditions.SurvivalOpponentImmortal => Result.Lose,
            _ => battleSetting.winLossCondition.timeUpJudgement switch
            {
                SWinLossCondition.TimeUpJudgement.ForceLose => Result.Lose,
                SWinLossCondition.TimeUpJudgement.ForceWin => Result.Win,
                SWinLossCondition.TimeUpJudgement.SentDamage when playerSentDamage != opponentSentDamage => playerSentDamage
                > opponentSentDamage
                    ? Result.Win
                    : Result.Lose,
                _ => Result.Draw,
            },
        };
    }

    private int PlaceOfWorn(SWinLossCondition condition) =>
        enemyTeam.teamInfo.battleCharacters.FindIndex(fighter => fighter.character_id == condition.sharpenEnemyId);

    private bool IsWornDown(SWinLossCondition condition)
    {
        var target = Math.Max(0, PlaceOfWorn(condition));
        var health = enemyTeam.status.varCharaStatus[target].health;
        return health / enemyTeam.status.RevisedOf(target).status.healthMax * 10000 <= condition.sharpenHealthRatePermyriad;
    }
}
