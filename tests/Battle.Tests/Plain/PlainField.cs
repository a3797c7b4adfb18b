/*
 * Runs battles without models or physics: actions are lengths of time, and hits fall due on a
 * clock. PlainField is the field the battle manager drives; it creates a PlainBody for each
 * fighter and passes on the steps. StepActions advances the clocks of all of a team's bodies,
 * while StepHits delivers hits for the active ones only. A body gets its lengths from
 * PlainFighters and sends damage straight to the opposing team's status. Initialize must come
 * first, because bodies receive the battle from it.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Tests.Plain;

/// <summary>How long an action takes and when its hits land.</summary>
public readonly record struct PlainAction(float Seconds, int Hits = 0, float FirstHit = 0.05f, float Between = 0.05f);

/// <summary>Bodies without bodies: an action is a length and a few hits at given times. Enough to run whole battles.</summary>
public sealed class PlainField : IBattleField
{
    private BattleManager battle = null!;

    public bool IsLoaded => true;
    public bool IsHitInProgress
    {
        get
        {
            // Only active fighters count; hits left on a benched one do not hold up the battle.
            foreach (var team in battle.Sides())
                if (Body(team).HasHits)
                    return true;
            return false;
        }
    }
    public bool IsProjectileInProgress => false;

    public void Initialize(BattleManager battle) => this.battle = battle;

    public IBattleCharacter CreateCharacter(TeamManager team, int charaIndex, int formIndex, FighterSheet sheet) =>
        new PlainBody(battle, team, charaIndex, sheet);

    public void StepActions(TeamManager team)
    {
        foreach (var character in team.charaList)
            ((PlainBody)character).Step(team.deltaTime);
    }

    public void StepHits()
    {
        foreach (var team in battle.Sides())
            Body(team).DeliverDueHits();
    }

    /// <summary>
    /// Hits still outstanding are dropped, not delivered early.
    /// </summary>
    public void ForceProcessHit(IBattleCharacter owner) => ((PlainBody)owner).DropHits();

    public void StepProjectiles() { }

    public void StepPlaces() { }

    public void OnSync() { }

    public void OnBeginPhase(int phaseCount) { }

    public void SettleHitResult() { }

    public void ResumeDistanceKeeping() { }

    public void ShowArmorBreak(IBattleCharacter character) { }

    public void ResetEnemyPosition() { }

    public void UpdatePosition(bool isForcePosition) { }

    public void UpdateRotationImmediately() { }

    private static PlainBody Body(TeamManager team) => (PlainBody)team.activeChara;
}

/// <summary>
/// Keeps two clocks: one for the action being played, one for the attack whose hits are still due.
/// A new action without hits therefore leaves the outstanding hits and their timing alone.
/// </summary>
public sealed class PlainBody(BattleManager battle, TeamManager team, int slot, FighterSheet sheet) : IBattleCharacter, IActionEngine
{
    private string currentName = "",
        reservedName = "",
        reservedLabel = "";
    private bool hasReserved;
    private PlainAction action,
        attack;
    private float time,
        attackTime,
        nextHit;
    private int hitsLeft;

    public FighterSheet charaMaster => sheet;
    public TeamManager teamManager => team;
    public int charaIndex => slot;
    public IActionEngine kelvoEngine => this;
    public SequenceInfo sequenceInfo => PlainFighters.Sequences;
    public CoverChangeType coverChangeType => CoverChangeType.Wall;
    public ExtraCoverInfo extraCoverInfo { get; } = new();
    public Contests.ResultActionsOverride comboModeActionOverride { get; } =
        new() { strikeActions = [new("ComboModeOffenseStrike")], extraActions = [new("ComboModeOffenseExtra")] };
    public bool active { get; set; }
    public bool visible { get; set; }
    public bool isSucceedAction { get; set; }
    public HitResult.Type hitResult { get; set; }
    public NearMissMode nearMissMode { get; set; }
    public bool isProcessedLastHit { get; set; }
    public bool isBlockTransitionPhase => false;
    /// <summary>
    /// After Stop the length is zero, so no action is in progress.
    /// </summary>
    public bool isActionInProgress => time < action.Seconds;
    public bool isPlaying => isActionInProgress;
    public bool HasHits => hitsLeft > 0;

    public event Action<HitResult.Type>? onReceivedDamage;

    public bool IsLock() => false;

    public string GetActionName() => isActionInProgress ? currentName : "";

    public void TakePlaceOf(IBattleCharacter other, Vector3 beside = default) { }

    public void UpdateMove(Vector2 request) { }

    public void AddTrigger(Trigger.Type trigger) { }

    public void Play() { }

    /// <summary>
    /// Ends the action only; hits already started remain due.
    /// </summary>
    public void Stop() => action = default;

    public void JumpToLabel(string labelName) { }

    public void PlayAction(int actionId, float startFrame, bool isForce) => action = default;

    public void PlayAction(string actionName, string labelName, bool isForce)
    {
        // Without force, a request during a running action is ignored.
        if (isForce || !isActionInProgress)
            Start(PlainFighters.ActionOf(actionName, labelName));
    }

    public void PlayArmorAction(string actionName, string labelName) => PlayAction(actionName, labelName, isForce: true);

    public void ReserveAction(string actionName, string labelName) =>
        (reservedName, reservedLabel, hasReserved) = (actionName, labelName, true);

    public void SetReservedAction()
    {
        if (!hasReserved)
            return;
        // Cleared before starting, so one reservation starts one action and a second call does
        // nothing.
        hasReserved = false;
        if (reservedName != "")
            currentName = reservedName;
        Start(PlainFighters.ActionOf(currentName, reservedLabel));
    }

    /// <summary>
    /// Reads hitResult, so the result of the phase must be set before the action starts.
    /// </summary>
    public void Start(PlainAction started)
    {
        (action, time) = (started, 0);
        // A clash delivers no hits that could set this flag later, so it is set here, ahead of the
        // early return; an earlier true is kept.
        isProcessedLastHit |= hitResult == HitResult.Type.Clash;
        // An attack that comes to nothing still plays, without its hits.
        if (started.Hits == 0 || !HitResult.HasHitBoxProcess(hitResult))
            return;
        (attack, attackTime, hitsLeft, nextHit) = (started, 0, started.Hits, started.FirstHit);
    }

    public void Step(float deltaTime)
    {
        time += deltaTime;
        attackTime += deltaTime;
    }

    public void DropHits() => hitsLeft = 0;

    /// <summary>
    /// Delivers at most one hit per call. Three hits with the default times fall due at 0.05, 0.10
    /// and 0.15 seconds; after a long step the late ones follow in later calls.
    /// </summary>
    public void DeliverDueHits()
    {
        if (hitsLeft == 0 || attackTime < nextHit)
            return;
        nextHit += attack.Between;
        var isLast = --hitsLeft == 0;
        // Set before the result is looked at, so an attack that was guarded or missed also
        // finishes.
        if (isLast)
            isProcessedLastHit = true;
        if (hitResult != HitResult.Type.Hit || team.OpponentTeam.IsActiveCharaOut)
            return;

        var target = (PlainBody)team.OpponentTeam.activeChara;
        // The damage is shared evenly, with four hits carrying 0.25 each. Every hit but the last
        // is sent as immortal damage.
        var reaction = team.status.blows.SendNormalDamage(
            1f / attack.Hits,
            target.teamManager.status,
            target.charaIndex,
            isImmortalDamage: !isLast,
            isLast,
            comboCountAddend: 1
        );
        // Recorded on the target at once, though the check at the end acts on it only with the
        // last hit.
        if (reaction == DamageReactionType.ForceChange)
            target.teamManager.status.varCharaStatus[target.charaIndex].isForceChanged = true;
        // Armour lets the target carry on with its action; otherwise a reaction of 0.2 seconds
        // replaces it.
        if (reaction != DamageReactionType.Armor)
            target.Start(new PlainAction(0.2f));
        target.onReceivedDamage?.Invoke(hitResult);
        var status = target.teamManager.status.varCharaStatus[target.charaIndex];
        // Waits for the last hit, so the end of a fighter is announced once per attack and not in
        // the middle of it.
        if (isLast && (status.isDead || status.isDeadFormChanged || status.isForceChanged))
            battle.BroadcastCharacterDied(team, team.OpponentTeam);
    }
}
