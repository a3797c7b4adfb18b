using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Models;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>
/// The visible body of one fighter in one form: it follows the battle's own one, and stands, walks and moves as its actions ask.
/// </summary>
public sealed partial class FighterView
{
    private const float MostDrift = .12f,
        CatchUp = 16;

    /// <summary>Shares of the way to a new pace and direction in a tick, and the least pace at which steps are heard.</summary>
    private const float speedInterpolate = .15f,
        directionInterpolate = .3f,
        HeardSpeed = .3f;

    /// <summary>Share of health below which the fighter looks exhausted.</summary>
    private const float Exhausted = .25f;

    /// <summary>Metres between two pictures, besides those of a run: the fighter was placed elsewhere.</summary>
    private const float Jump = .7f;

    /// <summary>Metres per second at which a body comes down from the air when another action begins.</summary>
    private const float Sinking = 9;

    /// <summary>Seconds that a body needs at least to get up from lying, or to turn round.</summary>
    private const float TurnsIn = .1f;

    /// <summary>A fighter who was thrown up and stays in the air.</summary>
    private const string Adrift = "Adrift";

    private static readonly string[] varied = ["Die", "FinishDie", "DemoStart", "DemoWin"];
    private readonly Dictionary<string, string> ways = [];

    private const string Film = "Camera";

    private const float BlastWind = 55,
        BlastTime = .35f;

    /// <summary>Turns hair and scarves, which fly to the left, out of the way of a camera that stands there.</summary>
    private const float SideWind = 42;

    private PoseBlend blend;
    private readonly BattleRing ring;
    private readonly CharacterBase chara;
    private readonly Animator animator;
    private readonly StatusMarks marks;
    private string wantedClip = "",
        shownClip = "",
        stance = "Idle";
    private float wantedTime,
        wantedSpeed = 1,
        stanceFrom,
        changeOver,
        clipTime;
    private SceneObject? wind,
        armor,
        sign;

    /// <summary>Between the shown place and the real one, after the rules have moved the fighter.</summary>
    private Vector3 lag,
        place,
        lastPlace,
        lastApproach,
        blast,
        filmedFrom;
    private float gust;
    private bool isSinking;

    /// <summary>What the last picture has shown.</summary>
    private (string Action, float Frame) played = ("", 0);

    /// <summary>An action has placed the fighter since the last picture. At low frame rates a hold of one frame falls between two pictures.</summary>
    private bool wasHeld;

    public FighterView(BattleRing ring, CharacterBase chara, BattleCast cast)
    {
        (this.ring, this.chara, Cast) = (ring, chara, cast);
        Color = Color.Hex(Emblem.GroundOf(cast.Data.element).Top);
        Body = new SceneObject(cast.Name, ring.Owner);
        Body.Transform.LocalScale = new(chara.size);
        animator = Body.Add(new Animator { DeltaTime = () => Delta });
        foreach (var clip in cast.Clips)
            animator.AddState(clip.Name, clip);
        foreach (var stand in new[] { "Idle", "IdleTired" })
            animator.AddState(stand, new WalkClip(Clip(stand), Clip("MoveLeft"), Clip("MoveBack"), Clip("MoveRight"), Clip("MoveFront")));
        animator.Event += OnClipEvent;
        Model = Body.Add(new CharacterModelManager { commonModelList = name => ring.Effects.GetModel(name, Color) });
        Dress();
        Body.Add(new Figure());
        animator.Play("Idle", normalizedTime: ring.World.Random.NextSingle());
        shownClip = "Idle";
        Body.Active = false;
        Sounds = ring.Owner.Add(new CharacterSoundPlayer(chara.field.battle, cast.Data));
        Sounds.SetBodySize(cast.Size);
        Sounds.SetMiasmaType(chara.charaMaster.miasma_type);
        Driver = new KelvoDriver(ring, this);
        chara.onHandleLock += _ => wasHeld = true;
        FeelBlows();
        marks = new StatusMarks(ring, this);

        Clip Clip(string name) => cast.Clips.First(clip => clip.Name == name);
    }

    public CharacterBase Chara => chara;

    /// <summary>Metres from the soles to the top of the hair in an upright pose.</summary>
    public float Height => Cast.Model.Top * chara.size;

    /// <summary>The top of hair or hat in the current pose.</summary>
    public Vector3 Crown
    {
        get
        {
            var head = Model.GetNodeTransform(CharacterNode.Id.b_C_Head)!;
            var neck = Cast.Model.Skeleton.Bind[Cast.Model.Skeleton.IndexOf(nameof(CharacterNode.Id.b_C_Head))].Translation.Y;
            return head.Position + head.Up * ((Cast.Model.Top - neck) * chara.size);
        }
    }

    /// <summary>Seconds since the knocked-out fighter came to rest. Then a quiet movement follows.</summary>
    public float SecondsAtRest =>
        shownClip.StartsWith("Die") || shownClip.StartsWith("FinishDie")
            ? clipTime - Cast.Clips.First(clip => clip.Name == shownClip).LoopsFrom
            : float.NegativeInfinity;

    public BattleCast Cast { get; }
    public SceneObject Body { get; }
    public CharacterModelManager Model { get; }
    public KelvoDriver Driver { get; }
    public CharacterSoundPlayer Sounds { get; }

    /// <summary>The colour of the fighter's energy, shots and sparks.</summary>
    public Color Color { get; }

    /// <summary>The parts of the display that the fighter's action leaves visible.</summary>
    public VisibleKind HudWish { get; set; }

    /// <summary>The time scale of the fighter's side: an action of the opponent may slow it down or stop it.</summary>
    private float Delta =>
        !chara.kelvoEngine.enabled ? 0
        : IsAdrift ? ring.World.Clock.Delta
        : ring.TimeOf(chara.teamManager);

    /// <summary>Battle time stops while a player chooses cards. A fighter in the air still moves a little.</summary>
    public bool IsAdrift => wantedClip == Adrift && ring.Battle.comboModeManager.isActive && !ring.Battle.IsPaused(PauseFlag.Logic);

    /// <param name="comesIn">Seconds from the pose before to this one.</param>
    public void Move(string clip, float seconds, float speed, float comesIn, PoseBlend blend)
    {
        // A knock-out ends the loser's own effects, so that the winning hit stays visible.
        if (clip is "FinishDie" or "Die" && !wantedClip.StartsWith(clip))
        {
            Driver.SetEffectsVisible(false);
            ways.Remove(clip);
        }
        (wantedClip, wantedTime, wantedSpeed, changeOver, this.blend) = (WayOf(clip), seconds, speed, comesIn, blend);
        (stance, stanceFrom) = ("Idle", 0);
    }

    /// <summary>Falls and victories have several variants, as far as they suit the fighter. Each has a film.</summary>
    public string WayOf(string clip)
    {
        foreach (var movement in varied)
            if (clip == movement || clip == movement + Film)
            {
                if (!ways.TryGetValue(movement, out var way))
                    ways[movement] = way = ring.Variety.Next(
                        movement.Replace("Finish", ""),
                        Cast.Clips.Where(one => one.Name.StartsWith(movement)).Select(one => one.Name[movement.Length..])
                    );
                return movement + way + clip[movement.Length..];
            }
        return clip;
    }

    public void EndMove(float goesOut, PoseBlend blend) => (wantedClip, changeOver, this.blend) = ("", goesOut, blend);

    /// <summary>The pose without an action, until the next one. Other layers than the first move parts of the body at any time.</summary>
    /// <param name="from">The share of the state at which it begins.</param>
    public void Stand(int layer, string state, float comesIn, float from)
    {
        var seconds = from * (animator.Find(state, layer)?.Duration ?? 0);
        if (layer > 0)
            animator.CrossFade(state, comesIn, layer, seconds);
        else
            (stance, stanceFrom, changeOver, blend) = (state, seconds, comesIn, default);
    }

    /// <summary>After the battle's ticks of this frame.</summary>
    internal void Update(float seconds)
    {
        // The fallen fighter lies there until the next one is in sight.
        if (ring.Camera.Fallen == this)
            return;
        var isSeen = !ring.IsLeftToStory && chara.active && IsVisible;
        var farthest = Jump + CharacterBase.maxSpeed * seconds / BattleManager.TickTime;
        var wasSeen = Body.Active;
        var hasJumped = wasSeen && isSeen && Vector3.Distance(chara.position, lastPlace) > farthest;
        var isSetElsewhere = hasJumped && chara.field.battle.currentFlowRole == FlowRole.Round;
        var isHeld = chara.IsLock() || wasHeld;
        wasHeld = false;
        if (wasSeen != isSeen)
            Body.Active = isSeen;
        // The player's fighter makes wind while walking.
        Keep(
            ref wind,
            "Move_Wind",
            isSeen
                && chara is { isActiveChara: true, teamManager.isLocalTeam: true, isActionInProgress: false }
                && chara.teamManager.requestMove != default
        );
        // The wind stays behind the fighter.
        wind?.Transform.LocalRotation = Turn.Degrees(0, animator.GetFloat(WalkClip.Direction) * 360 - 90, 0);
        Keep(ref armor, "Armor", isSeen && chara.HasArmorEffect);
        // No marks of effects on winners, over a fallen fighter, or in a film of a great art.
        marks.Show(isSeen && !ring.IsShow && !chara.IsDead() && ring.Battle.battleResult == Result.Undecided);
        Sounds.ShowAura(isSeen && HasAura);
        if (!isSeen)
        {
            lag = approach = default;
            // Otherwise it would still blow through hair and coat when the film of the opponent's fall is over.
            if (gust > 0)
            {
                gust = 0;
                Model.wind.Reset();
            }
            return;
        }
        if (ring.Battle.currentFlowRole >= FlowRole.Fight)
            Sounds.Place(
                chara.teamManager,
                Vector3.Distance(ring.Camera.sceneCamera.Transform.Position, chara.chest),
                ring.Camera.defaultCameraController.cameraOffsetXRate,
                ring.Camera.positionBlendRate
            );
        // When the rules move a fighter, the body follows visibly. In a film of either fighter, and where one begins or ends, it is at the
        // new place at once. A held fighter is placed by the visible body: if that stayed behind, the fighter would move further away in
        // each frame.
        lag =
            isHeld || (hasJumped && (ring.Camera.isMotionCameraEnabled || ring.Camera.Cuts)) ? default
            : isSetElsewhere ? place - chara.position
            : lag * MathF.Exp(-CatchUp * seconds);
        // A flying body may lie lower than its feet would. A blow that makes the fighter stand must not leave the body in the ground.
        lag.Y = MathF.Max(lag.Y, MathF.Min(0, -chara.position.Y));
        Sink(seconds, isHeld || !wasSeen);
        place = chara.position + lag;
        if (hasJumped || isHeld)
            approach = default;
        else
            Approach(seconds);
        (Body.Transform.LocalPosition, Body.Transform.LocalRotation) = (place + approach, chara.rotation);
        Walk();
        Pose(ring.Camera.Cuts || !wasSeen);
        KeepFaceFree();
        if (chara is { isActiveChara: true, teamManager.isLocalTeam: true, isActionInProgress: false })
            Model.wind.Set(
                new(
                    SWindSetting.WindType.Linear,
                    SideWind * -ring.Camera.defaultCameraController.cameraOffsetXRate * Weather.Of(Body.World).Wind,
                    Vector3.Transform(new(-.8f, 0, -.6f), chara.rotation)
                ),
                isFelt: false
            );
        if (gust == 0)
            return;
        gust = Math.Max(0, gust - seconds);
        Model.wind.Set(new(SWindSetting.WindType.Circular, BlastWind * gust / BlastTime, position: blast));
    }

    /// <summary>
    /// Close-ups hide a fighter who would stand in front of them; other pictures show everyone. When both vanish together to
    /// strike, the film shows the target.
    /// </summary>
    private bool IsVisible =>
        ring.IsSeenBesideCloseUps(chara) is { } isShown
            ? isShown
            : chara.visible
                || (
                    chara.GetTargetChara() is CharacterBase { visible: false } other
                    && !chara.IsDead()
                    && ring.ViewOf(other) is { } view
                    && ring.Camera.IsFilmOf(view)
                );

    /// <summary>In a film hair and scarves blow past the camera, never between it and a face. Where it cuts, they are there at once.</summary>
    private void KeepFaceFree()
    {
        if (Body.Get<ClothMotion>() is not { } cloth)
            return;
        if (!ring.IsShow || Model.GetNodeTransform(CharacterNode.Id.b_C_Chest) is not { } chest)
        {
            (cloth.Lee, filmedFrom) = (default, default);
            return;
        }
        static Vector3 Level(Vector3 way) => Vector3.Normalize(way with { Y = 0 } + new Vector3(1e-4f, 0, 0));
        var eye = Level(ring.Camera.sceneCamera.Transform.Position - chest.Position);
        var blown = Level(Vector3.Transform(new(.6f, 0, -.8f), chara.rotation));
        cloth.Lee = Level(blown - eye * Math.Max(0, Vector3.Dot(blown, eye) + .35f));
        if (Vector3.Dot(eye, filmedFrom) < .85f)
            cloth.Reset();
        filmedFrom = eye;
    }

    /// <summary>Hair and coats fly away from where something heavy has struck.</summary>
    public void FeelBlast(Vector3 place) => (blast, gust) = (place, BlastTime);

    /// <summary>The rules begin each action on the ground. A body that still hangs in the air sinks to the height of its new action.</summary>
    private void Sink(float seconds, bool isPlaced)
    {
        var (action, frame) = (chara.GetActionName(), chara.kelvoEngine.currentFrame);
        isSinking |= action != played.Action || frame < played.Frame;
        played = (action, frame);
        var above = place.Y - Sinking * seconds - chara.position.Y;
        isSinking &= !isPlaced && above > 0;
        if (isSinking)
            lag.Y = above;
    }

    /// <summary>Feet follow the way that the body really makes, also when the other one's attack pushes it back.</summary>
    private void Walk()
    {
        var way = Vector3.Transform(chara.position - lastPlace + approach - lastApproach, Quaternion.Conjugate(chara.rotation));
        (lastPlace, lastApproach) = (chara.position, approach);
        var ticks = Delta / BattleManager.TickTime;
        if (ticks <= 0)
            return;
        var speed = chara.isActionInProgress ? 0 : Math.Min(1, new Vector2(way.X, way.Z).Length() / (ticks * CharacterBase.maxSpeed));
        animator.SetFloat(WalkClip.Speed, float.Lerp(animator.GetFloat(WalkClip.Speed), speed, Math.Min(1, ticks * speedInterpolate)));
        if (speed < .05f)
            return;
        var before = animator.GetFloat(WalkClip.Direction);
        var turn = MathF.Atan2(way.Z, -way.X) / MathF.Tau + .5f;
        // The shorter way around.
        animator.SetFloat(
            WalkClip.Direction,
            before + (turn - before - MathF.Round(turn - before)) * Math.Min(1, ticks * directionInterpolate)
        );
    }

    private void OnClipEvent(ClipEvent moment)
    {
        if (moment.Name == MotionClip.FootEvent && Body.Active && (wantedClip != "" || animator.GetFloat(WalkClip.Speed) > HeardSpeed))
            Sounds.PlayFootstep();
        var shown = moment.Name switch
        {
            MotionClip.StarsEvent => ("Dizzy", CharacterNode.Id.b_C_Head),
            MotionClip.FlagEvent => ("WhiteFlag", CharacterNode.Id.b_R_Hand),
            _ => default,
        };
        if (sign != null || shown.Item1 == null || Model.GetNodeTransform(shown.Item2) is not { } node)
            return;
        sign = ring.Effects.Play(shown.Item1, Color, node.Position, node.Rotation, node.Owner);
    }

    /// <param name="isCut">The last picture has shown another view, or not this fighter.</param>
    private void Pose(bool isCut)
    {
        // A fallen fighter keeps the pose until the next action, and doesn't stand up for a moment before a change.
        if (wantedClip == "" && shownClip != "" && chara.IsDead())
            return;
        var clip =
            wantedClip != "" ? wantedClip
            : stance == "Idle" && chara.teamStatus.varCharaStatus[chara.charaIndex].healthRate < Exhausted ? "IdleTired"
            : stance;
        var isAction = wantedClip != "";
        clipTime += Delta * (isAction ? wantedSpeed : 1);
        // A blow is held as it arrives, also where a slow picture has left out the way there.
        if (clip == shownClip && !strikes && (!isAction || MathF.Abs(wantedTime - clipTime) < MostDrift || IsAdrift))
            return;
        animator.Speed = isAction ? wantedSpeed : 1;
        // The animator blends at its own speed, and some actions hold a pose for long.
        var comesIn = !isCut && HasToTurn(isAction) ? Math.Max(changeOver, TurnsIn * animator.Speed) : changeOver;
        animator.CrossFade(clip, strikes ? 0 : comesIn, startSeconds: isAction ? wantedTime : stanceFrom, blend: blend);
        if (clip != shownClip && sign != null)
        {
            ring.Effects.Stop(sign, isImmediate: true);
            sign = null;
        }
        shownClip = clip;
        clipTime = wantedTime;
    }

    /// <summary>Without a blend, a lying body would stand in the next picture, and one that shows its back would face the opponent.</summary>
    private bool HasToTurn(bool isAction)
    {
        const float Upright = .5f;
        var hips = Model.GetNodeTransform(CharacterNode.Id.b_C_Pelvis)!;
        return hips.Up.Y < Upright || !isAction && Vector3.Dot(hips.Forward, Body.Transform.Forward) < 0;
    }

    /// <summary>An effect that is there exactly as long as its reason.</summary>
    private void Keep(ref SceneObject? shown, string effect, bool isWanted)
    {
        if (isWanted == (shown != null))
            return;
        if (shown != null)
            ring.Effects.Stop(shown);
        var offset =
            effect == "Armor"
                ? chara.chest - chara.position + Vector3.Transform(Vector3.UnitZ * chara.battleCharaData.armorEffectOffsetZ, chara.rotation)
                : default;
        shown = isWanted ? ring.Effects.Play(effect, Color, Body.Transform.Position + offset, chara.rotation, Body) : null;
    }
}
