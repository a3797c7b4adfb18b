using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Content.Motions;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using static Vortan.Battle.Actions.TimelineKey;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Content.Battle;

/// <summary>
/// Builds one action with chained calls. All times are frames of 1/60 s from the start of the action:
/// <c>Action(11, "StrikeArts").Motion("StrikeArts").Blow(25, "DamageHF")</c>.
/// </summary>
public sealed partial class ActionBuilder
{
    /// <summary>A beam breaks out thick, and then thins out. Over its life.</summary>
    private static readonly Keys.KelvoCurve breaksOut = new(new(new(0, .3f), new(.1f, 1.3f), new(.25f, 1), new(1, .85f)));

    private readonly Vortan.Battle.Actions.Action action;
    private readonly IReadOnlyDictionary<string, Motion> motions;
    private int slot;

    internal ActionBuilder(int id, string name, IReadOnlyDictionary<string, Motion> motions)
    {
        this.motions = motions;
        action = new() { id = id, name = name };
        action.timeline.frameCount = 1;
    }

    public int Length => (int)action.timeline.frameCount;

    internal Vortan.Battle.Actions.Action Build() => action;

    public ActionBuilder Lasts(int frames)
    {
        action.timeline.frameCount = (uint)frames;
        return this;
    }

    public ActionBuilder Loops()
    {
        action.loop = 1;
        return this;
    }

    /// <summary>Also plays the keys of another action, and lasts as long as that one.</summary>
    public ActionBuilder Imports(ActionBuilder other)
    {
        action.importActionName = other.action.name!;
        return Lasts(other.Length);
    }

    /// <summary>The action stays at its last frame.</summary>
    public ActionBuilder Stays()
    {
        action.loop = 2;
        return this;
    }

    public ActionBuilder Label(string name, int from, int to, TimelineLabel.Method method = TimelineLabel.Method.None)
    {
        action.timeline.AddLabel(
            new TimelineLabel
            {
                name = name,
                frameRange = new(from, to),
                method = method,
            }
        );
        return this;
    }

    /// <summary>The frame at which the attack waits until the phase of its hit begins.</summary>
    public ActionBuilder HitsFrom(int frame) => Label("Ready", 0, frame, TimelineLabel.Method.Stop).Label("Hit", frame, frame + 1);

    /// <summary>Plays a part of a clip, at its own speed or within the given frames. The action lasts at least as long.</summary>
    public ActionBuilder Motion(
        string clip,
        int at = 0,
        float fromSeconds = 0,
        float toSeconds = 0,
        int frames = 0,
        int head = 4,
        int tail = 8,
        Curve? comesIn = null
    )
    {
        if (toSeconds == 0)
            toSeconds = motions[clip].Length;
        if (frames == 0)
            frames = Math.Max(1, (int)MathF.Round((toSeconds - fromSeconds) * 60));
        var key = Add<Keys.Motion>(TimelineKey.Type.Motion, at, at + frames);
        key.animationClip.reference = clip;
        (key.startFrame, key.endFrame, key.headBlendFrame, key.tailBlendFrame) = (fromSeconds * 60, toSeconds * 60, head, tail);
        if (comesIn != null)
            key.headBlendCurve = comesIn;
        if (action.timeline.frameCount < at + frames)
            Lasts(at + frames);
        return this;
    }

    /// <summary>Plays a clip and keeps its last pose until the action ends, for fighters who stay down.</summary>
    public ActionBuilder Down(string clip, int until, int head = 1)
    {
        var played = (int)MathF.Round(motions[clip].Length * 60);
        return Motion(clip, head: head, tail: 0)
            .Motion(clip, at: played, fromSeconds: motions[clip].Length - .01f, frames: Math.Max(until - played, 1), head: 0, tail: 0);
    }

    /// <summary>How the fighter stands from this frame until the next action.</summary>
    /// <param name="merge">Seconds from the pose before to this one.</param>
    /// <param name="from">The share of the state at which it begins.</param>
    public ActionBuilder State(int at, string state, float merge, float from)
    {
        var key = Add<Keys.State>(TimelineKey.Type.State, at, at + 1);
        (key.stateName, key.mergeTime, key.startingNormalizedTime) = (state, merge, from);
        return this;
    }

    /// <summary>A hit. The last hit of an action lets the phase end.</summary>
    public ActionBuilder Blow(
        int at,
        string reaction,
        float share = 1,
        string effect = "Hit_Light",
        int sound = CommonCues.HitLight,
        int voice = -1,
        int count = 1,
        float between = 0
    )
    {
        var key = Add<Keys.Hitbox>(TimelineKey.Type.Hitbox, at, at + 1);
        (key.damageStateName, key.damageCoef, key.damageSeCueId, key.damageVoiceCueId, key.hitCount, key.hitDeltaTime) = (
            reaction,
            share,
            sound,
            voice,
            count,
            between
        );
        key.damageEffect.reference = effect;
        return this;
    }

    /// <summary>
    /// The last hit moves the target even if it guards, and doesn't knock it out, because the next action needs the target in place.
    /// </summary>
    public ActionBuilder LeadsOn()
    {
        var blow = (Keys.Hitbox)action.timeline.keys[^1].data!;
        blow.ignoreDeadBranch = blow.isImmortal = true;
        return this;
    }

    public ActionBuilder Shot(
        int at,
        int until,
        string template,
        string reaction,
        float share = 1,
        int count = 1,
        float between = 0,
        Vector3 bow = default,
        string? beam = null,
        int voice = -1,
        string? last = null,
        float lastShare = 0,
        string? explosion = null
    )
    {
        var key = Add<Keys.Projectile>(TimelineKey.Type.Projectile, at, until);
        key.template.reference = template;
        (key.beamTemplate.reference, key.explosionTemplate.reference) = (beam, explosion);
        key.beamScale.reference = beam == null ? null : breaksOut;
        key.launcherNode.nodeId = CharacterNode.Id.h_R_Middle1;
        if (bow != default)
            (key.movementSourceType, key.targetPositionOffset, key.positionZ) = (
                ProjectileConfig.MovementSource.VerocitySine,
                bow,
                Curve.Constant(1)
            );
        (key.damageStateName, key.damageCoef, key.damageSeCueId, key.damageVoiceCueId, key.hitCount, key.hitDeltaTime) = (
            reaction,
            share,
            CommonCues.HitEnergy,
            voice,
            count,
            between
        );
        key.damageEffect.reference = key.lastDamageEffect.reference = "Hit_Energy";
        if (last == null)
            return this;
        (key.overrideLastDamage, key.lastDamageStateName, key.lastDamageCoef, key.lastDamageSeCueId, key.lastDamageVoiceCueId) = (
            true,
            last,
            lastShare > 0 ? lastShare : share,
            CommonCues.HitHeavy,
            Calls.Fall
        );
        return this;
    }

    /// <summary>The last shot flies no further than to a near opponent.</summary>
    public ActionBuilder FallsShort()
    {
        ((Keys.Projectile)action.timeline.keys[^1].data!).movementLimitType = Keys.Projectile.MovementLimitType.Close;
        return this;
    }

    /// <param name="beforeLens">It hangs on the camera instead, so many metres to its left, above it and ahead, and ends at once.</param>
    public ActionBuilder Effect(
        int at,
        int until,
        string template,
        CharacterNode.Id node = CharacterNode.Id.Null,
        bool attached = false,
        Vector3? beforeLens = null,
        Vector3 offset = default
    )
    {
        var key = Add<Keys.Effect>(TimelineKey.Type.Effect, at, until);
        (key.attachToCamera, key.stopImmediately, key.offsetPosition) = (beforeLens != null, beforeLens != null, beforeLens ?? offset);
        key.template.reference = template;
        key.launcherNode.nodeId = node;
        key.positionParentNode.nodeId = attached ? node : CharacterNode.Id.None;
        return this;
    }

    public ActionBuilder Trail(int at, int until, CharacterNode.Id node, string template = "Trail")
    {
        var key = Add<Keys.Effect>(TimelineKey.Type.Effect, at, until);
        (key.templateType, key.template.reference) = (Keys.Effect.TemplateType.Trail, template);
        key.launcherNode.nodeId = key.positionParentNode.nodeId = node;
        return this;
    }

    /// <param name="isHeld">The sound stops with the action, and a loop doesn't start it again.</param>
    public ActionBuilder Sound(int at, int cue, Keys.Sound.CueSheetType sheet = Keys.Sound.CueSheetType.UniqueSound, bool isHeld = false)
    {
        var key = Add<Keys.Sound>(TimelineKey.Type.Sound, at, at + 1);
        (key.cueSheetType, key.cueId) = (sheet, cue);
        key.stopTrigger = isHeld ? Keys.Sound.StopTrigger.ChangeAction : Keys.Sound.StopTrigger.None;
        action.timeline.keys[^1].onceOnly = isHeld;
        return this;
    }

    /// <summary>A sound that all fighters share: a fall to the ground, a hit against a wall, a guard.</summary>
    public ActionBuilder Thud(int at, int cue) => Sound(at, cue, Keys.Sound.CueSheetType.Common);

    public ActionBuilder Voice(int at, int call) => Sound(at, call, Keys.Sound.CueSheetType.UniqueVoice);

    /// <summary>Ends with a cut to the player's view: from the fighter's other side a moving camera would pass through the fighter.</summary>
    /// <param name="clip">Null for the usual view, beside others in <paramref name="or"/>.</param>
    /// <param name="alone">Hides the opponent, who would stand before a camera that looks from the front.</param>
    /// <param name="or">Films of the same length, of which any is shown in its place: for what players see often. At most four.</param>
    public ActionBuilder Camera(string? clip, int at, int until, float fromSeconds = 0, bool alone = false, params string[] or)
    {
        var key = Add<Keys.Camera>(TimelineKey.Type.Camera, at, until);
        if (alone)
            Alone(at, until);
        key.animationClip.reference = clip;
        (key.startFrame, key.endFrame) = (fromSeconds * 60, fromSeconds * 60 + until - at);
        if (or.Length == 0)
            return this;
        (key.isRandomAnim, key.randomAnimSize) = (true, or.Length + 1);
        foreach (var (i, film) in or.Prepend(clip).Index())
            key.GetRandomAnimClip(i)!.reference = film;
        return this;
    }

    /// <summary>Hides the opponent.</summary>
    public ActionBuilder Alone(int at, int until)
    {
        Add<Keys.Opponent>(TimelineKey.Type.Opponent, at, until).method = Keys.Opponent.Method.Hide;
        return this;
    }

    /// <summary>The opponent stands still in the middle of a breath, and so does the battle's clock.</summary>
    public ActionBuilder Freeze(int at, int until)
    {
        Add<Keys.Opponent>(TimelineKey.Type.Opponent, at, until).method = Keys.Opponent.Method.Pause;
        return this;
    }

    /// <summary>
    /// Lifts the opponent with one hand and sets the opponent down. Not an opponent who is knocked out or guarded by an ability, and
    /// nobody in Tandem, where the giant is too large.
    /// </summary>
    public ActionBuilder Grab(int at, int until, string held)
    {
        const int isFree = 2,
            isGrab = 3;
        var fall = Test(at, until);
        (fall.id, fall.method) = (isFree, Keys.Evaluator.EvaluatorMethod.AttackKO);
        var tandem = Test(at, until);
        (tandem.id, tandem.method, tandem.boolValue) = (isFree, Keys.Evaluator.EvaluatorMethod.IsDopMode, true);
        var guard = Test(at, until);
        (guard.id, guard.method, guard.stringValue) = (isFree, Keys.Evaluator.EvaluatorMethod.Event, CharacterBase.AutoGuarded);
        var reach = Test(at, until);
        (reach.id, reach.method, reach.isSucceeded, reach.boolValue) = (isGrab, Keys.Evaluator.EvaluatorMethod.ActionSucceed, true, true);
        OnlyIf(isFree, EvaluationMethod.Exclude);
        var lead = Add<Keys.Opponent>(TimelineKey.Type.Opponent, at, until);
        (lead.method, lead.stringValue) = (Keys.Opponent.Method.SetAction, held);
        OnlyIf(isGrab);
        var grip = Add<Keys.Lock>(TimelineKey.Type.Lock, at, until);
        (grip.forOpponent, grip.baseNodeId, grip.targetNodeId) = (true, CharacterNode.Id.b_L_Hand, CharacterNode.Id.b_C_Chest);
        (grip.offsetRot, grip.releasePos, grip.releaseRot) = (new(-70, 180, 0), new(0, 0, 1.45f), new(0, 180, 0));
        return OnlyIf(isGrab);
    }

    /// <summary>Puts the fighter behind the opponent, who only turns around at the end.</summary>
    public ActionBuilder Behind(int at, int until)
    {
        var place = Add<Keys.Lock>(TimelineKey.Type.Lock, at, at + 1);
        place.offsetPos = place.releasePos = new(0, 0, -1.45f);
        Add<Keys.Opponent>(TimelineKey.Type.Opponent, at + 1, until).method = Keys.Opponent.Method.DisableRotate;
        return this;
    }

    /// <summary>
    /// An evaluator whose result is cleared after its last frame and when the action starts over, because a repeated throw
    /// may miss.
    /// </summary>
    private Keys.Evaluator Test(int at, int until)
    {
        var test = Add<Keys.Evaluator>(TimelineKey.Type.Evaluator, at, until);
        action.timeline.keys[^1].terminationTrigger = TimelineKey.TerminationTrigger.KeyEnd;
        return test;
    }

    /// <summary>The last key runs only if the evaluator held, or only if it didn't.</summary>
    private ActionBuilder OnlyIf(int evaluator, EvaluationMethod method = EvaluationMethod.Include)
    {
        (action.timeline.keys[^1].evaluationMethod, action.timeline.keys[^1].evaluatorId) = (method, evaluator);
        return this;
    }

    public ActionBuilder Shake(int at, int frames, float degrees)
    {
        var key = Add<Keys.Filter>(TimelineKey.Type.Filter, at, at + frames);
        (key.filterType, key.value, key.rangeDegree, key.frequency, key.frequencyDeflection) = (
            Keys.Filter.FilterType.Shake,
            Curve.Linear(0, 1, 1, 0),
            new(degrees),
            60,
            .2f
        );
        return this;
    }

    public ActionBuilder Blur(int at, int until, float power)
    {
        var key = Add<Keys.Filter>(TimelineKey.Type.Filter, at, until);
        // Towards the place where the opponent stands in the player's view.
        (key.filterType, key.forPlayerOnly, key.value, key.centerX, key.centerY) = (
            Keys.Filter.FilterType.Radial,
            true,
            Curve.Linear(0, power, 1, 0),
            Curve.Constant(.64f),
            Curve.Constant(.62f)
        );
        return this;
    }

    /// <summary>Darkens the stage.</summary>
    public ActionBuilder Darken(int at, int until, float strength, uint color = 0x6B5CB8)
    {
        var key = Add<Keys.Filter>(TimelineKey.Type.Filter, at, until);
        (key.filterType, key.color) = (Keys.Filter.FilterType.Blackout, Color.Hex(color));
        key.value = new Curve(new CurveKey(0, 0), new CurveKey(.15f, strength), new CurveKey(.85f, strength), new CurveKey(1, 0));
        return this;
    }

    /// <summary>Tints the body and replaces its outlines by one bright line around it.</summary>
    public ActionBuilder Flash(int at, int until, uint color, float alpha = .45f)
    {
        var key = Add<Keys.Material>(TimelineKey.Type.Material, at, until);
        (key.type, key.statusColor, key.outlineColor, key.outlineWidth, key.outlineBias) = (
            Keys.Material.MaterialType.Color,
            Color.Hex(color, alpha),
            Color.Hex(color),
            Curve.Linear(0, 2.4f, 1, 1),
            Curve.Constant(.08f)
        );
        (key.isEnableInline, key.inlineModeOverride) = (Keys.Material.EnableInline.DISABLE, true);
        return this;
    }

    /// <summary>Moves the body: metres forwards and upwards at shares of the time.</summary>
    public ActionBuilder Go(int at, int until, (float Share, float Front, float Up)[] way)
    {
        var key = Add<Keys.Position>(TimelineKey.Type.Position, at, until);
        key.zCurve.reference = new(Straight(until - at, way.Select(w => (w.Share, w.Front))));
        key.yCurve.reference = new(Straight(until - at, way.Select(w => (w.Share, w.Up))));
        return this;
    }

    /// <summary>Moves the body to its left, or with negative metres to its right, fast at first.</summary>
    public ActionBuilder Aside(int at, int until, float metres)
    {
        Add<Keys.Position>(TimelineKey.Type.Position, at, until).xCurve.reference = new(
            Straight(until - at, [(0, 0), (.5f, metres * .8f), (1, metres)])
        );
        return this;
    }

    public ActionBuilder Script(int at, int until, KelvoScriptBase command)
    {
        Add<Keys.Script>(TimelineKey.Type.Script, at, until).scriptObject.reference = command;
        return this;
    }

    /// <summary>The last key runs only for fighters of this side.</summary>
    public ActionBuilder OnlyFor(OperatableSide side)
    {
        action.timeline.keys[^1].operatableSide = side;
        return this;
    }

    /// <summary>The last key runs only in one form of the body.</summary>
    public ActionBuilder InForm(int condition)
    {
        action.timeline.keys[^1].customConditionFlag = 1 << condition;
        return this;
    }

    /// <summary>Shows after-images of a fast movement.</summary>
    public ActionBuilder AfterImages(int at, int until) =>
        Script(
            at,
            until,
            new GenerateAfterImage
            {
                count = 4,
                freqencyFrame = 3,
                destroyAllOnTerminate = false,
            }
        );

    private T Add<T>(TimelineKey.Type type, int from, int to)
        where T : Keys.KeyImplBase
    {
        var key = new TimelineKey(type) { frameRange = new(from, to), slot = slot++ };
        action.timeline.AddKey(key);
        return (T)key.data!;
    }

    /// <summary>A key's last frame comes before its end, so the curve must reach its last value there.</summary>
    private static Curve Straight(int frames, IEnumerable<(float Share, float Value)> points)
    {
        var p = points.Select(point => (Time: point.Share * (frames - 1) / frames, point.Value)).ToArray();
        float Slope(int i) => i < 0 || i + 1 >= p.Length ? 0 : (p[i + 1].Value - p[i].Value) / (p[i + 1].Time - p[i].Time);
        return new Curve([.. p.Select((x, i) => new CurveKey(x.Time, x.Value, Slope(i - 1), Slope(i)))]);
    }
}
