using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>
/// Plays a team by a plan, through the same inputs that a player has. As it is, it is the player's automatic mode;
/// <see cref="AIController"/> controls opponents and partners.
/// </summary>
public class AIControllerBase : IPhaseInputSource, IEventListener
{
    private readonly Node decisionTree,
        defaultBehaviorTree;
    private readonly Dictionary<string, Node> behaviorTrees;
    private readonly List<SCustomFlag> customFlags = [];
    private Node behaviorTree;
    private bool isActing;
    private string? prevState;
    private PhaseInput currentInput = PhaseInput.CreateEmpty();

    /// <summary>Phases for which AUTO still pauses after an input of the player.</summary>
    private int ignorePhaseTimer;

    public AIControllerBase(TeamManager ownTeam, AiData data)
    {
        (this.ownTeam, this.data) = (ownTeam, data);
        Random = new Random(ownTeam.teamInfo.randomSeed);
        (decisionTree, defaultBehaviorTree) = (data.decisionTree.Copy(), data.defaultBehaviorTree.Copy());
        behaviorTrees = data.behaviorTreeMap.ToDictionary(static pair => pair.Key, static pair => pair.Value.Copy());
        behaviorTree = FindBehaviorTree(AiData.InitialAction);
        var battle = ownTeam.battle;
        battle.sequenceManager.onEndPhase += OnEndPhase;
        battle.comboModeManager.onDeactivateComboMode += (_, _) => ForgetMoment();
        battle.dokabakiManager.onEndDokabaki += (_, _) => ForgetMoment();
        battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.Middle);
    }

    /// <param name="durationTimeCount">Seconds of battle time; 0 until the flag is removed.</param>
    private readonly record struct SCustomFlag(string name, int durationTimeCount, int elapsedTimeCount);

    public TeamManager ownTeam { get; }
    public AiData data { get; }
    public int phase => ownTeam.battle.sequenceManager.phaseCounter;

    /// <summary>Its own luck: what it draws never reaches another machine, only what it does.</summary>
    public Random Random { get; }

    /// <summary>Named by the decision tree.</summary>
    internal string? currentState { get; set; }

    /// <summary>What both sides did in the last phase.</summary>
    internal ulong prevPlayerConditionFlag { get; private set; }
    internal ulong prevOwnConditionFlag { get; private set; }

    /// <summary>A walking fighter needs input in every frame.</summary>
    internal bool ignoreDisableFrameTreeUpdate { get; set; }

    public virtual bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        Progress();
        if (IsIgnorePhase(team.OpponentTeam.status.currentConditionFlag))
        {
            input = default;
            return false;
        }
        input = GetCurrentInput();
        return true;
    }

    /// <summary>The player has acted: keep that input, and pause AUTO for some phases.</summary>
    public void OnPlayedByHand()
    {
        Progress();
        ignorePhaseTimer = ownTeam.battle.param.autoModeIgnorePhaseCount;
    }

    /// <summary>Attacks that have begun are still answered.</summary>
    private bool IsIgnorePhase(ConditionFlag opponent) =>
        ignorePhaseTimer > 0 && !opponent.HasAny(Condition.AttackWarning, Condition.JustBeforeAttack);

    public int ChooseCard(TeamManager team) => Random.Next(team.battle.comboModeManager.comboMaxCount);

    /// <summary>One tick of the trees.</summary>
    private void Progress()
    {
        if (ownTeam.battle.currentFlowRole != FlowRole.Round)
            return;
        decisionTree.Tick(this);
        if (currentState != prevState && !string.IsNullOrEmpty(currentState))
        {
            behaviorTree.End();
            (behaviorTree, prevState, isActing) = (FindBehaviorTree(currentState), currentState, true);
        }
        if (isActing && behaviorTree.Tick(this) != Opponents.Progress.Running)
            RestartDecisionTree();
        if (ownTeam is { side: TeamSide.PlayerSub, battle.battleSetting.mode: Mode.DopStory })
            ownTeam.ReserveDop(Coop.DopAction.Cheering);
    }

    /// <summary>Called in every frame in which the controller plays the team.</summary>
    internal void UpdateFrame()
    {
        if (!data.disableFrameTreeUpdate || ignoreDisableFrameTreeUpdate)
            Progress();
    }

    private Node FindBehaviorTree(string state) => behaviorTrees.GetValueOrDefault(state, defaultBehaviorTree);

    private void RestartDecisionTree()
    {
        decisionTree.End();
        behaviorTree.End();
        (isActing, currentState, prevState) = (false, null, null);
    }

    /// <summary>Replaces what was asked for before; the last one before the end of the phase counts.</summary>
    public void GenerateCurrentInput(
        ReservedInfo? card = null,
        int changeIndex = -1,
        Trigger.Type trigger = Trigger.Type.None,
        Vector2 move = default,
        bool ability = false,
        bool risingRush = false,
        bool dopCover = false,
        bool dopProvo = false
    )
    {
        currentInput = new PhaseInput
        {
            changeIndex = changeIndex,
            triggers = SwipeDir.TypeToFlag(SwipeDir.GetDirection(move)) | (trigger == Trigger.Type.None ? 0 : Trigger.TypeToFlag(trigger)),
            ability = ability,
            risingRush = risingRush,
            dopCover = dopCover,
            dopProvocation = dopProvo,
        };
        if (card is { } played)
            (currentInput.reserves.reserve0, currentInput.reserves.count) = (played, 1);
    }

    /// <summary>The body walks beside what the phase decides.</summary>
    internal void Walk(Vector2 way)
    {
        GenerateCurrentInput(move: way);
        ownTeam.MoveChara(way);
    }

    private PhaseInput GetCurrentInput()
    {
        var taken = currentInput;
        currentInput = PhaseInput.CreateEmpty();
        if (taken.changeIndex == ownTeam.activeCharaIndex)
            taken.changeIndex = -1;
        return taken;
    }

    public void AddCustomFlag(string name, int durationTimeCount)
    {
        RemoveCustomFlag(name);
        customFlags.Add(new(name, durationTimeCount, 0));
    }

    public void RemoveCustomFlag(string name)
    {
        for (var i = customFlags.Count - 1; i >= 0; i--)
            if (customFlags[i].name == name)
                customFlags.RemoveAt(i);
    }

    public bool IsExistCustomFlag(string name)
    {
        foreach (var flag in customFlags)
            if (flag.name == name)
                return true;
        return false;
    }

    /// <summary>How often the team's attacks of a kind have hit.</summary>
    internal int CountHits(Counter counter) => ownTeam.statsMgr.GetCount(counter, Stats.Manager.MakeFlag((int)Situation.AttackSucceeded));

    /// <summary>How much use a fighter's main ability would be now, 0 to 100.</summary>
    public int ScoreMainAbility(int charaIndex) => ScoreAbility(charaIndex, ownTeam.GetCharacter(charaIndex)!.charaMaster.main_ability_id);

    public int ScoreExtraAbility(int charaIndex) =>
        ScoreAbility(charaIndex, ownTeam.GetCharacter(charaIndex)!.charaMaster.extraArts.abilityId);

    private int ScoreAbility(int charaIndex, int abilityId)
    {
        // The team's own abilities have no number either.
        if (abilityId < 0)
            return 0;
        var owner = ownTeam.GetCharacter(charaIndex);
        foreach (var ability in ownTeam.abilityManager.abilities)
        {
            if (ability.abilityId != abilityId || ability.effectHolders.Length == 0 || ability.effectHolders[0].owner != owner)
                continue;
            var sum = 0f;
            foreach (var effect in ability.effectHolders)
                sum += effect.effect.ScoreEffect(effect.param, ownTeam, owner);
            return (int)(Math.Clamp(sum / ability.effectHolders.Length, 0, 1) * 100);
        }
        return 0;
    }

    private void OnEndPhase()
    {
        prevPlayerConditionFlag = ownTeam.OpponentTeam.status.currentConditionFlag;
        prevOwnConditionFlag = ownTeam.status.currentConditionFlag;
        if (ignorePhaseTimer > 0)
            ignorePhaseTimer--;
        if (phase % Constants.PhaseCountPerSecond == 0)
            AgeCustomFlags();
    }

    private void AgeCustomFlags()
    {
        for (var i = customFlags.Count - 1; i >= 0; i--)
        {
            var flag = customFlags[i] = customFlags[i] with { elapsedTimeCount = customFlags[i].elapsedTimeCount + 1 };
            if (flag.durationTimeCount > 0 && flag.elapsedTimeCount >= flag.durationTimeCount)
                customFlags.RemoveAt(i);
        }
    }

    /// <summary>After a clash or a rising rush everything stands differently.</summary>
    private void ForgetMoment()
    {
        customFlags.RemoveAll(static flag => flag.durationTimeCount > 0);
        RestartDecisionTree();
    }

    public void OnReceiveEvent(in EventParam param) => isActing |= param.flow == FlowRole.Round;
}
