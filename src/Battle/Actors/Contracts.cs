using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actors;

/// <summary>
/// The body of one character form, as the rules see it (<c>CharacterBase</c>). The rules name actions and outcomes;
/// the body plays them and reports each hit through <see cref="TeamBlows.SendNormalDamage"/> and the two events.
/// </summary>
public interface IBattleCharacter
{
    FighterSheet charaMaster { get; }
    TeamManager teamManager { get; }

    /// <summary>The slot in the team; several forms share one.</summary>
    int charaIndex { get; }
    IActionEngine kelvoEngine { get; }

    /// <summary>What the fighter can do in each situation; made from authored data when the body is created.</summary>
    Sequence.SequenceInfo sequenceInfo { get; }
    Btl.CoverChangeType coverChangeType { get; }
    ExtraCoverInfo extraCoverInfo { get; }
    Contests.ResultActionsOverride comboModeActionOverride { get; }

    /// <summary>In a Finisher this fighter strikes alone, before the others strike together.</summary>
    bool comboModeFinishAlone => false;

    /// <summary>The last blow of a Finisher begins without a run.</summary>
    bool comboModeFinishSkip => false;

    bool active { get; set; }
    bool visible { get; set; }

    /// <summary>Written when a phase action starts: whether it succeeds, how its attack comes out, where shots miss.</summary>
    bool isSucceedAction { get; set; }
    HitResult.Type hitResult { get; set; }
    NearMissMode nearMissMode { get; set; }

    /// <summary>Set by the body when the last hit of the action has been delivered. The phase waits for it.</summary>
    bool isProcessedLastHit { get; set; }

    /// <summary>Held by a key of the running action that keeps the phase from ending.</summary>
    bool isBlockTransitionPhase { get; }

    /// <summary>An action other than idle (id 0) is playing.</summary>
    bool isActionInProgress { get; }
    bool IsLock();

    /// <summary>Of the running action; empty when there is none.</summary>
    string GetActionName();

    /// <summary>Without <paramref name="isForce"/> a running action is not interrupted. An empty name jumps within the current action.</summary>
    void PlayAction(string actionName, string labelName, bool isForce);
    void PlayAction(int actionId, float startFrame, bool isForce);

    /// <summary>Counters from within armour: plays once the opponent's last hit has landed.</summary>
    void PlayArmorAction(string actionName, string labelName);

    /// <inheritdoc cref="Actions.IKelvoDriver.SetEcho"/>
    void SetEcho(float level) { }

    /// <summary>Takes another body's place on the ground, for a change of characters, or one beside it: metres to its left, up and front.</summary>
    void TakePlaceOf(IBattleCharacter other, Vector3 beside = default);

    /// <summary>One tick of free movement; zero lets the body glide to a stop.</summary>
    void UpdateMove(Vector2 request);

    event Action<HitResult.Type>? onReceivedDamage;
}

public sealed record ExtraCoverInfo
{
    public int sequenceId { get; init; } = -1;
    public string entryActionName { get; init; } = "";
    public string exitActionName { get; init; } = "";
    public bool isRescueChange { get; init; }

    /// <summary>The entry action for a cover; the usual one when empty.</summary>
    public string dopCoverEntryActionName { get; init; } = "";
    public bool disableDopExtraCover { get; init; }
}

/// <summary>Plays the actions of one body (<c>KelvoEngine</c>). The battle steps it on its own fixed tick.</summary>
public interface IActionEngine
{
    bool isPlaying { get; }

    /// <summary>The labelled part of the action that plays now.</summary>
    Actions.TimelineLabel? currentLabel => null;

    /// <summary>Play has come to the end of a label that stops it.</summary>
    bool isHeldByLabel => false;

    /// <summary>Older servers' fighters may lack an action.</summary>
    bool HasAction(string actionName) => false;

    /// <summary>An empty name keeps the current action; an empty label means its start.</summary>
    void ReserveAction(string actionName, string labelName);
    void SetReservedAction();
    void Play();
    void Stop();
    void JumpToLabel(string labelName);
    void AddTrigger(Teams.Trigger.Type trigger);
}

/// <summary>
/// Everything that stands and flies in a battle: bodies, hits, projectiles and the distance between fighters.
/// The battle calls the steps in the order in which they are declared, once per tick.
/// </summary>
public interface IBattleField
{
    void Initialize(BattleManager battle);

    /// <summary>Called once per form while a team is built.</summary>
    IBattleCharacter CreateCharacter(TeamManager team, int charaIndex, int formIndex, FighterSheet sheet);

    /// <summary>Models and action documents of every body are ready. The battle does not start before.</summary>
    bool IsLoaded { get; }

    /// <summary>Advances the actions of one team by the team's delta time. Teams come in the order of the phase's initiative.</summary>
    void StepActions(TeamManager team);
    void StepProjectiles();

    /// <summary>Delivers the hits that are due, again in the order of the initiative.</summary>
    void StepHits();

    /// <summary>Keeps the distance and turns the bodies.</summary>
    void StepPlaces();

    /// <summary>Both sides' inputs are there and the next phase is about to play: hits of the last one are settled.</summary>
    void OnSync();
    void OnBeginPhase(int phaseCount);

    bool IsHitInProgress { get; }
    bool IsProjectileInProgress { get; }

    /// <summary>Delivers at once what a character's shots still have to deliver.</summary>
    void ForceProcessHit(IBattleCharacter owner);
    void SettleHitResult();

    /// <summary>Nothing comes any more of the blows and shots that a character has begun.</summary>
    void ForgetHits(IBattleCharacter owner) { }
    void ResumeDistanceKeeping();

    /// <summary>The fighter's armour has broken.</summary>
    void ShowArmorBreak(IBattleCharacter character);

    /// <summary>Puts the opponent back to the distance of the battle's state.</summary>
    void ResetEnemyPosition();

    /// <summary>A partner takes their place at once, and with force the opponent does, too.</summary>
    void UpdatePosition(bool isForcePosition);

    /// <summary>Turns all fighters to their targets.</summary>
    void UpdateRotationImmediately();
}
