/*
 * Holds the settings of each kind of timeline key as plain public fields, with the references and
 * enums they use. KeyImplBase.Create makes an empty record for a key type, and KeyValues then
 * fills its fields by reflection. The initial values matter: they remain when a document lacks a
 * field, and for curves and references they tell the reader what kind of value to expect. The few
 * methods here only derive something from the fields, such as whether a hit may count as the last
 * one.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Teams;
using Vortan.Core.Dom;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Actions.Keys;

// One record for each kind of key. The order of the fields is the stored order: new ones go to the end.

public abstract class KeyImplBase
{
    /// <summary>
    /// Makes a new record with its defaults, ready for KeyValues.Read to fill. A type without a
    /// record gives null, and the caller must expect that.
    /// </summary>
    public static KeyImplBase? Create(TimelineKey.Type type) =>
        type switch
        {
            TimelineKey.Type.Motion => new Motion(),
            TimelineKey.Type.State => new State(),
            TimelineKey.Type.Camera => new Camera(),
            TimelineKey.Type.Effect => new Effect(),
            TimelineKey.Type.Projectile => new Projectile(),
            TimelineKey.Type.Filter => new Filter(),
            TimelineKey.Type.Sound => new Sound(),
            TimelineKey.Type.Material => new Material(),
            TimelineKey.Type.Wind => new Wind(),
            TimelineKey.Type.Hitbox => new Hitbox(),
            TimelineKey.Type.Position => new Position(),
            TimelineKey.Type.Evaluator => new Evaluator(),
            TimelineKey.Type.Branch => new Branch(),
            TimelineKey.Type.Opponent => new Opponent(),
            TimelineKey.Type.Lock => new Lock(),
            TimelineKey.Type.Script => new Script(),
            _ => null,
        };

    /// <summary>
    /// Lists the fields by reflection, so a new field appears here without further work.
    /// </summary>
    public override string ToString() =>
        $"[{GetType().Name}]\t" + string.Concat(KeyValues.FieldsOf(GetType()).Select(f => $"{f.Name}:{f.GetValue(this)}\t"));
}

// Assets go by name: the picture's side finds them when they are played, so one document serves every world.

public sealed class AnimationClipReference : ObjectReference<string>;

/// <summary>
/// A class of its own, though it holds a string like AnimationClipReference, because KeyValues
/// tells the kinds apart by type.
/// </summary>
public sealed class SceneObjectReference : ObjectReference<string>;

public sealed class KelvoCurveReference : ObjectReference<KelvoCurve>;

/// <summary>
/// Holds the script object itself once read. It is stored under the name that ActionAssets gives
/// it, so the object must have one there.
/// </summary>
public sealed class KelvoScriptReference : ObjectReference<KelvoScriptBase>;

/// <summary>A curve that several keys share.</summary>
public sealed record KelvoCurve(Curve curve);

/// <summary>Names an action.</summary>
public sealed class ActionReference
{
    public SGuidObject actionName;

    /// <summary>
    /// This is also the stored form: KeyValues writes this text into the string table. A reference
    /// that was never set is stored as an empty name.
    /// </summary>
    public override string ToString() => actionName.value ?? "";
}

public sealed class CharacterNodeReference
{
    public CharacterNode.Id nodeId;

    /// <summary>
    /// Stored as this text and parsed back by name, so renaming a member of the enum loses the node
    /// in existing documents.
    /// </summary>
    public override string ToString() => nodeId.ToString();
}

public sealed class Motion : KeyImplBase
{
    /// <summary>
    /// Must start with an instance, as must the other references and curves in these records,
    /// because KeyValues.Read recognises the field by it.
    /// </summary>
    public AnimationClipReference animationClip = new();
    public float startFrame,
        endFrame;
    public float headBlendFrame = 10;
    /// <summary>
    /// The default runs from (0, 0) to (1, 1), and the one for the tail mirrors it from (0, 1) to
    /// (1, 0).
    /// </summary>
    public Curve headBlendCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));
    public float tailBlendFrame = 10;
    public Curve tailBlendCurve = new(new CurveKey(0, 1), new CurveKey(1, 0));
    /// <summary>
    /// Each name in a shared declaration is a field of its own and takes its own place in the
    /// stored order. These six take six places.
    /// </summary>
    public bool ignoreTailBlendGCHead,
        ignoreTailBlendGCPelvis,
        ignoreTailBlendGLHand,
        ignoreTailBlendGRHand,
        ignoreTailBlendGLFoot,
        ignoreTailBlendGRFoot;
}

public sealed class State : KeyImplBase
{
    public string stateName = "";
    public float startingNormalizedTime;
    public int layerId;
    public float mergeTime;
}

public sealed class Camera : KeyImplBase
{
    public AnimationClipReference animationClip = new();
    public float mergeFrame,
        startFrame,
        endFrame;
    public Curve offsetX = new(),
        offsetY = new(),
        offsetZ = new();
    public float blendFrame;
    /// <summary>
    /// The blend curves default to a constant 1, unlike the offsets above, which start as empty
    /// curves.
    /// </summary>
    public Curve positionBlendCurve = Curve.Constant(1),
        rotationBlendCurve = Curve.Constant(1),
        scaleBlendCurve = Curve.Constant(1);
    public bool isRandomAnim;
    /// <summary>
    /// Counts candidates from 0, and Films uses it only when isRandomAnim is set. A size of 3 gives
    /// the candidates 0 to 2. A size of 7 gives all five, since the two nulls are dropped. It must
    /// not be negative, because Enumerable.Range throws then.
    /// </summary>
    public int randomAnimSize;
    public AnimationClipReference randomAnimCandidate0 = new(),
        randomAnimCandidate1 = new(),
        randomAnimCandidate2 = new(),
        randomAnimCandidate3 = new(),
        randomAnimCandidate4 = new();

    /// <summary>Every film that it may show.</summary>
    public IEnumerable<AnimationClipReference> Films =>
        [
            animationClip,
            .. Enumerable.Range(0, isRandomAnim ? randomAnimSize : 0).Select(GetRandomAnimClip).OfType<AnimationClipReference>(),
        ];

    /// <summary>
    /// An index outside 0 to 4 gives null instead of throwing, and Films relies on that.
    /// </summary>
    public AnimationClipReference? GetRandomAnimClip(int index) =>
        index switch
        {
            0 => randomAnimCandidate0,
            1 => randomAnimCandidate1,
            2 => randomAnimCandidate2,
            3 => randomAnimCandidate3,
            4 => randomAnimCandidate4,
            _ => null,
        };
}

public sealed class Effect : KeyImplBase
{
    public enum TemplateType
    {
        ParticleSystem,
        Trail,
    }

    /// <summary>
    /// Stored by member name like other enum fields, so a renamed member is no longer recognised in
    /// older documents.
    /// </summary>
    public TemplateType templateType;
    public SceneObjectReference template = new();
    public float startingFrame;
    public bool attachToCamera;
    public CharacterNodeReference launcherNode = new(),
        positionParentNode = new(),
        rotationParentNode = new();
    public Vector3 offsetPosition,
        offsetRotation;
    public bool stopImmediately,
        fromOpponent;
}

public sealed class Projectile : KeyImplBase
{
    public enum MovementLimitType
    {
        None,
        Close,
        Middle,
        Far,
    }

    public SceneObjectReference template = new(),
        explosionTemplate = new();
    public CharacterNodeReference launcherNode = new(),
        positionParentNode = new();
    public Vector3 offsetPosition;
    public bool stopImmediately;
    public ProjectileConfig.MovementSource movementSourceType;
    public Curve positionX = new(),
        positionY = new(),
        positionZ = new();
    public ProjectileConfig.DirectionType initialDirectionType;
    public Vector3 targetPositionOffset,
        customInitialDirection;
    public MovementLimitType movementLimitType;
    public SceneObjectReference beamTemplate = new();
    public KelvoCurveReference beamScale = new();
    /// <summary>
    /// When false, the engine passes over this key in its search for the action's last hit.
    /// </summary>
    public bool useHitbox = true;
    public float size = 1;
    public int hitCount = 1;
    public float hitDeltaTime;
    public int level = -1;
    public bool isImmortal;
    public float damageCoef = 1;
    /// <summary>
    /// Null is written as an empty text, so the stored form doesn't tell the two apart.
    /// </summary>
    public string? damageStateName;
    public float damageAttackHitStop,
        damageHitStop;
    public SceneObjectReference damageEffect = new();
    public int damageSeCueId = -1,
        damageVoiceCueId = -1;
    public bool damageVoiceEverytime,
        overrideLastDamage;
    /// <summary>
    /// Counts for IsLastHitCandidate only when overrideLastDamage is set. Otherwise damageCoef
    /// decides.
    /// </summary>
    public float lastDamageCoef = 1;
    public string? lastDamageStateName;
    public float lastDamageAttackHitStop,
        lastDamageHitStop;
    public SceneObjectReference lastDamageEffect = new();
    public int lastDamageSeCueId = -1,
        lastDamageVoiceCueId = -1;
    public int hitboxId;

    /// <summary>Kept for the stored form. A running action finds its last hit itself, so that bodies can share a document.</summary>
    public bool _isLast;
    public bool ignoreComboCount;

    /// <summary>
    /// With damageCoef 1, the override set and lastDamageCoef 0, this is false. If the key is the
    /// last hit in playing order, the engine then leaves the action without a last hit.
    /// </summary>
    public bool IsLastHitCandidate => (overrideLastDamage ? lastDamageCoef : damageCoef) > 0;
}

public sealed class Filter : KeyImplBase
{
    public enum FilterType
    {
        Radial,
        Gradation,
        Blackout,
        Shake,
    }

    public enum BlendMode
    {
        Normal,
        Add,
        Mul,
        Sub,
        HighLight,
        Screen,
        ReverseSub,
    }

    public enum CalcMode
    {
        Circle,
        Linear,
    }

    public FilterType filterType;
    public Curve centerX = new(),
        centerY = new(),
        value = new(),
        start = new(),
        end = new(),
        fade = new();
    /// <summary>
    /// Starts as an instance for the same reason as the curves. A null here would be read as a
    /// string.
    /// </summary>
    public Gradient gradientColor = new(Color.White);
    public BlendMode blendMode;
    public CalcMode calcMode;
    public bool forPlayerOnly;
    /// <summary>
    /// Colours and vectors are structs, so they need no initial value to be recognised when read.
    /// </summary>
    public Color color;
    public Vector2 rangeDegree;
    public float frequency,
        frequencyDeflection;
    public Curve rotation = new();
}

public sealed class Sound : KeyImplBase
{
    public enum CueSheetType
    {
        Common,
        UniqueSound,
        UniqueVoice,
        SpecialSound,
        SpecialVoice,
        ExtraSound,
        ExtraVoice,
        UltimateSound,
        UltimateVoice,
        UniqueWinVoice,
        UniqueAbilityCutInVoice,
        UniqueRisingRushCutInVoice,
        UniqueAnotherCoverActionVoice,
        SpecialSound_1,
        SpecialSound_2,
        SpecialSound_3,
        SpecialSound_4,
        ExtraSound_1,
        ExtraSound_2,
        ExtraSound_3,
        ExtraSound_4,
        UltimateSound_1,
        UltimateSound_2,
        UltimateSound_3,
        UltimateSound_4,
        DopProvocationVoice,
        FormChangeVoice,
        FormChangeSound,
        /// <summary>
        /// Equals the number of members above it, now 28. A new member must go before it to keep
        /// that true.
        /// </summary>
        _Num,
    }

    public enum StopTrigger
    {
        None,
        ChangeAction,
    }

    public enum Filter
    {
        None,
        JPN_Only,
        ENG_Only,
    }

    public CueSheetType cueSheetType;
    public int cueId;
    public bool isVoice;
    public StopTrigger stopTrigger;
    public Filter filter;
}

public sealed class Material : KeyImplBase
{
    public enum MaterialType
    {
        Normal,
        Color,
        Aura,
    }

    public enum EnableAura
    {
        DISABLE,
        ENABLE,
    }

    /// <summary>
    /// No member has the value 0, so a field of this type needs an explicit start value. The
    /// numbers themselves don't reach the document's table, which holds the names.
    /// </summary>
    public enum EnableInline
    {
        DISABLE = 6,
        ENABLE = 8,
    }

    public Color lightToonColor;
    public Curve addBlendRateOffset = new(),
        mulBlendRateOffset = new(),
        lightRotOffsetX = new(),
        lightRotOffsetY = new(),
        lightRotOffsetZ = new();
    public Curve lightToonRotOffsetX = new(),
        lightToonRotOffsetY = new(),
        lightToonRotOffsetZ = new();
    public MaterialType type;
    public Color statusColor,
        outlineColor;
    public Curve outlineWidth = new(),
        outlineBias = new();
    public EnableAura isEnableAura;
    public Color auraColor,
        auraRimColor;
    public Curve auraOutLineWidth = new(),
        auraOutLineZ = new(),
        auraNoiseScale = new(),
        auraSpeedX = new(),
        auraSpeedY = new(),
        auraNoiseOpacity = new();
    public Curve auraBrightness = new(),
        auraRimEdge = new(),
        auraRimPower = new(),
        auraThreshold = new();
    /// <summary>
    /// Without this initial value the field would hold 0, which names no member.
    /// </summary>
    public EnableInline isEnableInline = EnableInline.DISABLE;
    public bool inlineModeOverride;
}

public sealed class Wind : KeyImplBase
{
    public int degree;
    public Curve power = new();
}

public sealed class Hitbox : KeyImplBase
{
    public CharacterNodeReference launcherNode = new();
    /// <summary>
    /// Starts as true, so a document that lacks the field gives an attached hitbox. The same holds
    /// for isComboCount below.
    /// </summary>
    public bool attach = true;
    public float size = 1;
    public Vector3 offset;
    public int hitCount = 1;
    public float hitDeltaTime;
    public int level = -1;
    public bool isImmortal;
    public bool isComboCount = true;
    public string? damageStateName;
    public float damageAttackHitStop,
        damageHitStop;
    public SceneObjectReference damageEffect = new();
    public int damageSeCueId = -1,
        damageVoiceCueId = -1;
    public int hitboxId;
    /// <summary>
    /// Decides through IsLastHitCandidate whether this hit can be the action's last. At 0 or below
    /// it can't.
    /// </summary>
    public float damageCoef = 1;
    public bool ignoreDeadBranch;

    /// <summary>Kept for the stored form, as in <see cref="Projectile"/>.</summary>
    public bool _isLast;
    public bool ignoreComboCount;

    public bool IsLastHitCandidate => damageCoef > 0;
}

public sealed class Position : KeyImplBase
{
    /// <summary>
    /// The curves are shared assets, stored by name, while animCurve below belongs to this key and
    /// is stored with its keys.
    /// </summary>
    public KelvoCurveReference xCurve = new(),
        yCurve = new(),
        zCurve = new();
    public Curve animCurve = new();

    public Vector3 EvaluatePosition(float t) => new(At(xCurve, t), At(yCurve, t), At(zCurve, t));

    /// <summary>
    /// An axis without a curve stays at 0. With just yCurve set, the position is (0, y, 0).
    /// </summary>
    private static float At(KelvoCurveReference curve, float t) => curve.reference?.curve.Evaluate(t) ?? 0;
}

/// <summary>
/// Stored by member name, so the order may change but the names may not.
/// </summary>
public enum EvaluatorExpressionSign
{
    Equal,
    NotEqual,
    Greater,
    GreaterEqual,
    Less,
    LessEqual,
}

public sealed class Evaluator : KeyImplBase
{
    public enum EvaluatorMethod
    {
        Always,
        Health,
        Energy,
        Distance,
        Trigger,
        Hit,
        Local,
        Initiative,
        LockResult,
        PreviousAction,
        ActionSucceed,
        DistanceState,
        ComboMode,
        Dead,
        ActiveChara,
        CameraSide,
        StatusCounter0,
        StatusCounter1,
        HitResult,
        OpponentHitResult,
        AttackKO,
        AliveCharaCount,
        BodySize,
        TeamCharaElements,
        ExtraCoverCount,
        IsDopMode,
        ComboModeLaunchTeam,
        OpponentCharaElements,
        PreviousActionId,
        ReachAttackData,
        ModelColor,
        /// <summary>
        /// Starts a range of its own, so members added above don't move it or Event, which is 1025.
        /// </summary>
        Delegate = 1024,
        Event,
    }

    public int id;
    public EvaluatorMethod method;
    public float value;
    public EvaluatorExpressionSign sign;
    public Trigger.Type type;
    public int hitboxId;
    public bool isLocal,
        isInitiative,
        isNotIdleOrMove,
        isSucceeded;
    public Distance.StateFlag distanceFlag;
    public bool isActive;
    public int intValue;
    public float floatValue;
    public string? stringValue;
    public bool boolValue;
}

/// <summary>
/// Read from documents, but also built by KelvoEngine.TransitionAction when a jump is asked for
/// while keys run. That code sets only the action's name and the frame, so changing a default here
/// also changes those deferred jumps.
/// </summary>
public sealed class Branch : KeyImplBase
{
    public enum FrameFactor
    {
        Frame,
        Label,
    }

    public bool toPrevAction;
    public ActionReference action = new();
    public bool toPrevActionFrame = true;
    /// <summary>
    /// Starts as Frame, which the deferred jumps rely on, because they give a frame and no label.
    /// </summary>
    public FrameFactor frameFactor;
    public int actionFrame;
    public string? label;
}

public sealed class Opponent : KeyImplBase
{
    public enum Method
    {
        SetAction,
        Pause,
        Hide,
        Speed,
        DisableRotate,
    }

    public Method method;
    public int intValue;
    public bool booleanValue;
    public string? stringValue;
    public float floatValue;
}

public sealed class Lock : KeyImplBase
{
    public Vector3 offsetPos,
        offsetRot,
        releasePos,
        releaseRot;
    public bool forOpponent;
    /// <summary>
    /// Plain enums, not CharacterNodeReference, so they take the enum path when read, where an
    /// empty name keeps the default.
    /// </summary>
    public CharacterNode.Id baseNodeId,
        targetNodeId;
}

public sealed class Script : KeyImplBase
{
    /// <summary>
    /// The script object is shared by the bodies that play the document. What one run must remember
    /// belongs in the call's temporaryValue, not in the script.
    /// </summary>
    public KelvoScriptReference scriptObject = new();
}
