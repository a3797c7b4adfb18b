using Vortan.Battle.Actions;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine;

namespace Vortan.Battle.Actors;

/// <summary>A body in a battle: its place, its action and its locks. It is no scene object, so that battles run without a scene.</summary>
public sealed partial class CharacterBase : IBattleCharacter, IActionBody
{
    /// <summary>Metres per tick.</summary>
    public const float maxSpeed = .15f;
    private const float GiantSize = 2.4f;
    private const float acceleration = .1f,
        speedReducer = 0.9f,
        rotationLerp = 0.2f;

    private readonly List<TeamManager> _lockOwners = [];
    private float currentSpeed;
    private int disableRotateCount;
    private bool _active,
        isLockProcess,
        isMoveHeard;

    public CharacterBase(BattleField field, TeamManager team, int charaIndex, FighterSheet sheet, BattleCharacterData data)
    {
        (this.field, teamManager, this.charaIndex, charaMaster, battleCharaData) = (field, team, charaIndex, sheet, data);
        sequenceInfo = team.battle.IsDopMode ? data.sequenceInfo.ForCoop() : data.sequenceInfo;
        targetComp = new TargetPoint(this);
        kelvoEngine = new KelvoEngine(data.DocumentWith(field.GuestsOf(team)), field.CreateDriver(this), this)
        {
            customConditionFlag = data.formModelOrder[0].Flag,
        };
        kelvoEngine.onTransitionAction += OnTransitionAction;
        kelvoEngine.SetAction(0, 0);
        kelvoEngine.Play();
        partnerKelvoList = [.. data.partnerCharacterDataList.Select(partner => new PartnerCharacter(this, partner).kelvoEngine)];
    }

    public BattleField field { get; }
    public FighterSheet charaMaster { get; }
    public BattleCharacterData battleCharaData { get; }
    public TeamManager teamManager { get; }
    public TeamStatus teamStatus => teamManager.status;
    public int charaIndex { get; }
    public KelvoEngine kelvoEngine { get; }
    IActionEngine IBattleCharacter.kelvoEngine => kelvoEngine;
    public IKelvoDriver driver => kelvoEngine.driver;

    public void SetEcho(float level) => driver.SetEcho(level);

    /// <summary>This fighter's companions, hidden until an action shows them.</summary>
    public KelvoEngine[] partnerKelvoList { get; }
    public TargetPoint targetComp { get; }
    public Sequence.SequenceInfo sequenceInfo { get; }
    public CoverChangeType coverChangeType => battleCharaData.coverChangeType;
    public ExtraCoverInfo extraCoverInfo => battleCharaData.extraCoverInfo;
    public Contests.ResultActionsOverride comboModeActionOverride => battleCharaData.comboModeActionOverride;

    public bool comboModeFinishAlone => battleCharaData.PlayedSpecialArts?.comboModeFinishAlone == true;
    public bool comboModeFinishSkip => battleCharaData.PlayedSpecialArts?.comboModeFinishSkip == true;

    public Vector3 position { get; set; }
    public Quaternion rotation { get; set; } = Quaternion.Identity;

    /// <summary>Movement of this tick in local directions; the view chooses the walk by it.</summary>
    public Vector3 currentMovement { get; private set; }

    /// <summary>Distance to the opponent after the last correction.</summary>
    public float targetDistance { get; internal set; } = 1;

    /// <summary>The opponent of two players is a giant.</summary>
    public float size => teamManager is { side: TeamSide.Enemy, battle.IsDopMode: true } ? GiantSize : 1;
    public Vector3 chest => position + new Vector3(0, battleCharaData.chestHeight * size, 0);

    public bool active
    {
        get => _active;
        set
        {
            _active = value;
            if (!value)
                UpdateMoveSound(false, isForce: true);
        }
    }
    public bool visible { get; set; } = true;
    public bool isActiveChara => teamManager.activeChara == this;

    /// <summary>False if the opponent has the same fighter: this one wears other colours.</summary>
    public bool is1pColor => !charaMaster.clothes.IsOpposite;

    public bool isSucceedAction { get; set; }
    public HitResult.Type hitResult { get; set; }
    public NearMissMode nearMissMode
    {
        get => targetComp.nearMissMode;
        set => targetComp.nearMissMode = value;
    }
    public bool isProcessedLastHit { get; set; }
    public bool isBlockTransitionPhase { get; internal set; }
    public bool isActionInProgress => kelvoEngine.currentAction is { id: not 0 };

    /// <summary>Raised once, when the last lock is released.</summary>
    public event Action<CharacterBase>? onHandleLock;

    public CharacterBase? GetTargetChara() => teamManager.OpponentTeam?.activeChara as CharacterBase;

    /// <returns>The partners whose visibility has changed, so that the caller can restore it.</returns>
    public int[] PartnerVisible(bool visible, IEnumerable<int>? changeTarget = null)
    {
        int[] changed =
        [
            .. (changeTarget ?? Enumerable.Range(0, partnerKelvoList.Length)).Where(i =>
                i >= 0 && i < partnerKelvoList.Length && partnerKelvoList[i].body!.visible != visible
            ),
        ];
        foreach (var i in changed)
            partnerKelvoList[i].body!.visible = visible;
        return changed;
    }

    public string GetActionName() => kelvoEngine.currentAction?.name ?? "";

    public void PlayAction(string actionName, string labelName, bool isForce)
    {
        if ((actionName == "" && labelName == "") || (isActionInProgress && !isForce))
            return;
        if (actionName == "")
            kelvoEngine.JumpToLabel(labelName);
        else if (labelName == "")
            kelvoEngine.SetAction(actionName, 0);
        else
            kelvoEngine.SetAction(actionName, labelName);
        kelvoEngine.Play();
    }

    public void PlayAction(int actionId, float startFrame, bool isForce)
    {
        if (actionId < 0 || (isActionInProgress && !isForce))
            return;
        kelvoEngine.SetAction(actionId, startFrame);
        kelvoEngine.Play();
    }

    public void TakePlaceOf(IBattleCharacter other, Vector3 beside = default)
    {
        var before = (CharacterBase)other;
        (position, rotation, targetDistance) = (
            before.position + Vector3.Transform(beside, before.rotation),
            before.rotation,
            before.targetDistance
        );
    }

    public void UpdateMove(Vector2 request)
    {
        var f = field.battle.logicDeltaTime / BattleManager.TickTime;
        if (IsLock() || teamManager.deltaTime <= 0 || field.battle.comboModeManager.isActive)
        {
            currentSpeed = 0;
            currentMovement = default;
            request = default;
        }
        // The right side of the screen is the body's -x.
        var way = new Vector3(-request.X, 0, request.Y);
        if (way != default)
        {
            currentSpeed = f * Math.Clamp(currentSpeed + f * acceleration, 0, maxSpeed);
            currentMovement = way * currentSpeed;
        }
        else
        {
            currentSpeed *= speedReducer;
            currentMovement *= speedReducer;
            if (MathF.Abs(currentSpeed) < 0.01f)
                (currentSpeed, currentMovement) = (0, default);
        }
        position += Vector3.Transform(currentMovement, rotation);
        UpdateMoveSound(way != default, isForce: false);
    }

    /// <summary>Plays a sound when the fighter stops, unless an action has ended the movement: actions have their own sounds.</summary>
    private void UpdateMoveSound(bool isMoving, bool isForce)
    {
        if (isMoving == isMoveHeard)
            return;
        isMoveHeard = isMoving;
        field.presentation.OnMove(this, isMoving, isStopHeard: !isMoving && (isForce || !isActionInProgress));
    }

    public void SetLock(bool isLock, TeamManager owner)
    {
        if (!isLock)
        {
            _lockOwners.Remove(owner);
            return;
        }
        isLockProcess = true;
        _lockOwners.Add(owner);
    }

    public bool IsLock() => _lockOwners.Count > 0;

    public void ResetLock() => _lockOwners.Clear();

    public void DisableRotate(bool flag) => disableRotateCount += flag ? 1 : -1;

    public bool IsDisableRotate() => disableRotateCount > 0;

    /// <summary>While the body is locked, the change waits until it is released.</summary>
    public void SetVisible_LockAfter(bool visible)
    {
        if (!IsLock())
            return;
        onHandleLock += OnRelease;

        void OnRelease(CharacterBase _)
        {
            this.visible = visible;
            onHandleLock -= OnRelease;
        }
    }

    public override string ToString() =>
        $"fighter {charaMaster.character_id}, who plays {kelvoEngine.currentAction?.name} at frame {kelvoEngine.currentFrame:0} for a {hitResult}";

    internal void Step()
    {
        if (!isActionInProgress)
            targetComp.SetEnableUpdate(true);
        targetComp.Step();
        var role = field.battle.currentFlowRole;
        // Outside of rounds, a knocked-out fighter doesn't turn: the camera still shows the end of the fall.
        if (!IsLock() && !IsDisableRotate() && role >= FlowRole.Round && (role == FlowRole.Round || !isActionInProgress && !IsDead()))
            rotation = Quaternion.Slerp(
                rotation,
                LookAt(targetComp.position),
                field.battle.logicDeltaTime / BattleManager.TickTime * rotationLerp
            );
        FallWithoutBlow();
        StepArmorAction();
        if (!isLockProcess || IsLock())
            return;
        isLockProcess = false;
        onHandleLock?.Invoke(this);
    }

    private void OnTransitionAction(Actions.Action action, Actions.Action? before, bool changed)
    {
        if (action.id == 0 && before is { id: not 0 })
            ResetLock();
        // Two equal cards in a row play the same action. The second must not remember that the first was guarded.
        if (kelvoEngine.currentFrame == 0)
            kelvoEngine.ResetEvaluatorEvent();
        // An interrupted leap ends on the ground.
        if ((changed || kelvoEngine.currentFrame == 0) && !IsLock())
            position = position with { Y = 0 };
    }

    public void UpdateRotationImmediately()
    {
        targetComp.Step();
        rotation = LookAt(targetComp.position);
    }

    private Quaternion LookAt(Vector3 place)
    {
        var way = place with { Y = position.Y } - position;
        return way.LengthSquared() < 1e-6f ? rotation : Turn.Towards(way);
    }
}

/// <summary>The point at which a fighter looks and aims: the opponent's chest, or beside it for an attack that misses.</summary>
public sealed class TargetPoint : IEventListener
{
    private readonly CharacterBase chara;
    private bool isUpdatePosition = true;
    private float frozen;

    public Vector3 position { get; private set; }
    public NearMissMode nearMissMode { get; set; }

    public TargetPoint(CharacterBase chara)
    {
        this.chara = chara;
        chara.field.battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.Middle);
    }

    /// <summary>Follows the opponent from the beginning of the battle to its end.</summary>
    public void OnReceiveEvent(in EventParam param)
    {
        if (param.flow is FlowRole.Init or FlowRole.Finish)
            isUpdatePosition = param.flow == FlowRole.Init;
    }

    public void SetEnableUpdate(bool enable) => isUpdatePosition = enable;

    public bool IsEnableUpdate() => isUpdatePosition;

    /// <summary>Keeps the point in place for some seconds of the team's time, whatever else is set.</summary>
    public void DisableHoming(float duration) => frozen = duration;

    internal void Step()
    {
        if (frozen > 0)
        {
            frozen -= chara.teamManager.deltaTime;
            return;
        }
        if (!isUpdatePosition || chara.GetTargetChara() is not { } target)
            return;
        position = chara.IsLock()
            ? target.GetNodePosition(CharacterNode.Id.b_C_Pelvis)
            : target.position + new Vector3(0, chara.battleCharaData.chestHeight, 0);
        // A body's left is +x.
        if (nearMissMode is NearMissMode.Left or NearMissMode.Right)
            position +=
                Vector3.Transform(nearMissMode == NearMissMode.Left ? Vector3.UnitX : -Vector3.UnitX, target.rotation) * target.size;
    }
}
