using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

/// <summary>Speed towards a place of the picture, 0..1 from its bottom left.</summary>
public readonly record struct SRadialFilterParam(bool isEnable, float blurPower, Vector2 blurCenter);

/// <summary>Colours that lie around a place of the picture, or across it.</summary>
public readonly record struct SGradientFilterParam(
    bool isEnable,
    Gradient? gradient,
    BlendMode blendMode,
    ColorFadeGradationFilter.CalcMode calcMode,
    float start,
    float end,
    Vector2 center,
    float fade,
    float rotation
);

/// <summary>
/// The one camera of a fight. It shows the player's view until an action takes the picture over for a moment; shakes and
/// filters lie on top of both.
/// </summary>
public sealed class KelvoCamera : Component
{
    private sealed class FilterEntry
    {
        public SRadialFilterParam radialParam;
        public SGradientFilterParam gradientParam;
    }

    private const float Calming = 6,
        BlurFading = 60,
        Lowest = .12f;

    /// <summary>So much nearer a heavy blow seems for a moment.</summary>
    private const float Punch = .10f,
        PunchFading = 5;

    /// <summary>So far from the ring's middle a camera stands before everything that surrounds the ring.</summary>
    private const float FreeRadius = 7.1f;

    /// <summary>
    /// Metres over the ground from the player's fighter to the usual view, also where he stands with his back to the ring's edge.
    /// </summary>
    private const float Room = 2.5f;

    /// <summary>
    /// Films are made for fighters who stand together. When they do not, or when a giant comes near, the camera steps back until its lens
    /// has to show no more than so many times as much, and no further than so many metres.
    /// </summary>
    private const float Comfortable = 1.25f,
        MostBack = 4,
        BackStep = .4f,
        BackHaste = 14;

    /// <summary>A film that was to lead back, but was broken off, does so by itself. Seconds.</summary>
    private const float WayBack = .3f;

    /// <summary>A way further around the fighters than this would make dizzy: a cut is kinder. Radians.</summary>
    private const float FurthestWay = .7f;

    /// <summary>Between two rounds, and between the parts of a rising rush, one film follows another after some frames: the last picture stays meanwhile. Seconds.</summary>
    private const float Pause = 5 / 60f;

    /// <summary>Whoever runs through his opponent faces about at once. His film doesn't whirl around with him. Radians a second.</summary>
    private const float FastestTurn = 1.5f,
        Catching = 10;

    /// <summary>Frames.</summary>
    private const int Placing = 3,
        ShortestFilm = 30,
        Measuring = 20;

    /// <summary>
    /// Whoever comes in is seen for so long, whatever he does next: his run towards the opponent belongs to it. Otherwise somebody who acts
    /// at once would have shown his back only. A great art has a film of its own, which follows this one. Seconds.
    /// </summary>
    private const float Entrance = .74f,
        EntranceWithArt = 1.05f;
    private const string EntranceClip = "ChangeInCamera";

    /// <summary>Nobody moves a camera so far in one frame, in metres and radians: another picture begins.</summary>
    private const float CutWay = .8f,
        CutTurn = .25f;

    private readonly FilterEntry normalCameraEntry = new(),
        motionCameraEntry = new();
    private readonly RadialFilter radialFilter = new() { Enabled = false };
    private readonly ColorFadeGradationFilter gradientFilter = new()
    {
        Enabled = false,
        _colorMode = ColorFadeGradationFilter.ColorMode.GRADATION,
    };
    private IntensiveLine lines = null!;
    private readonly Framing framing = new();
    private FighterView? owner;
    private (FighterView Who, Vortan.Battle.Actions.Action? Action)? outdone;

    private bool isFilmHeld,
        isMirrored,
        leadsBack,
        isLeaving,
        isFar,
        isCut;
    private CameraFrame frame,
        film,
        before;
    private Quaternion facing;
    private Vector3 standing,
        behind;
    private string clip = "";
    private float clipTime;
    private int age,
        sinceMeasured;
    private FighterView? measured;
    private Vector3 blend,
        impactPlace;
    private Vector2 shakingRangeRadian,
        shakingFrequency;
    private float currentShakingTime,
        jolt,
        impact,
        punch,
        pause;
    private Glide back;

    public required BattleRing Ring { get; init; }
    public required PlayerCamera defaultCameraController { get; init; }
    public Camera sceneCamera { get; private set; } = null!;

    /// <summary>The last word of the fight stands above the winners.</summary>
    public bool HasWord
    {
        set => framing.HasWord = value;
    }

    /// <summary>How far a choice takes the lower half of the picture, 0 to 1.</summary>
    public float Cover
    {
        set => framing.Cover = value;
    }

    /// <summary>Something is written above the fighters.</summary>
    public bool HasHint
    {
        get => framing.HasHint;
        set => framing.HasHint = value;
    }

    /// <summary>How far a film has taken the picture over from the usual view.</summary>
    public float positionBlendRate => blend.X;

    /// <summary>Two players are seen with the opponent whom they have felled, whatever films run.</summary>
    public bool isPairShown { get; private set; }
    public bool isMotionCameraEnabled => owner != null && !isFilmHeld;

    /// <summary>The last picture of a film stays until the next one begins.</summary>
    public bool IsPaused => pause > 0;

    /// <summary>His own film has the picture.</summary>
    public bool IsFilmOf(FighterView view) => owner == view && !isFilmHeld;

    /// <summary>The film of whoever comes in goes on although his action has ended.</summary>
    public bool IsLingering { get; private set; }

    public override int Stage => Engine.Stage.Cameras;

    /// <summary>What is seen meanwhile ends with it, so each kind of view keeps filters of its own.</summary>
    private FilterEntry currentEntry => isMotionCameraEnabled ? motionCameraEntry : normalCameraEntry;

    /// <summary>0..1 from the bottom left of the picture.</summary>
    public Vector3 Place(Vector3 point) => sceneCamera.WorldToViewport(point);

    /// <param name="offset">Moves the film, in its camera's own directions.</param>
    /// <param name="blend">How far the film covers the usual view: place, turn and lens.</param>
    /// <param name="leadsBack">It ends by leading back to the usual view instead of a cut.</param>
    public void ActivateMotionCamera(FighterView by, string clip, float seconds, Vector3 offset, Vector3 blend, bool leadsBack)
    {
        if (by.Cast.FindCamera(clip) is not { } movement || IsOutdone(by))
            return;
        if (owner != null && owner != by && !IsLingering && !MayTake(by, owner))
        {
            if (Ring.IsShow)
                outdone = (by, by.Chara.kelvoEngine.currentAction);
            return;
        }
        // Nor does a partner's entrance, which goes on while his machine is late.
        if (Ring.Battle is { playerSubTeam: { } partner, currentFlowRole: < FlowRole.Fight } && by.Chara.teamManager == partner)
            return;
        // Whose partner still stands sees the fight, not himself on the ground.
        if (by.Chara is { teamManager.SubTeam: not null } && by.Chara.kelvoEngine.IsAction("Die"))
            return;
        // What swings around two people ends behind a giant's back.
        if (leadsBack && !IsEntrance && by.Chara.GetTargetChara() is CharacterBase { size: > 1 })
            return;
        if (owner != by)
        {
            normalCameraEntry.radialParam = default;
            normalCameraEntry.gradientParam = default;
            isFilmHeld = false;
            // What earlier blows have left would lie over the face to which the picture cuts.
            if (!leadsBack)
                Ring.Effects.Clear(Ring);
        }
        if (owner != by || this.clip != clip)
            (age, isMirrored) = (0, leadsBack && !IsEntrance && IsFromOtherSide(by));
        (owner, this.clip, this.blend, this.leadsBack, pause, IsLingering) = (by, clip, blend, leadsBack, 0, false);
        // Once somebody is felled, his own film comes next.
        if (HasFallen)
            (this.blend, this.leadsBack) = (Vector3.One, false);
        clipTime = seconds;
        frame = FrameOf(movement);
        frame = frame with { Position = frame.Position + Vector3.Transform(offset, frame.Rotation) };
    }

    /// <summary>
    /// Blows are filmed from the left of whoever strikes. What comes in the middle of a fight and leads back to it leaves both on their sides of
    /// the picture: nobody has to search for his own fighter.
    /// </summary>
    private bool IsFromOtherSide(FighterView by) =>
        (by.Chara.teamManager == Ring.Battle.enemyTeam) == defaultCameraController.cameraOffsetXRate < 0;

    private CameraFrame FrameOf(CameraClip movement)
    {
        var frame = movement.Frames[(int)Math.Clamp(clipTime * 60, 0, movement.Frames.Count - 1)];
        return isMirrored
            ? frame with
            {
                Position = frame.Position with { X = -frame.Position.X },
                Rotation = new(frame.Rotation.X, -frame.Rotation.Y, -frame.Rotation.Z, frame.Rotation.W),
            }
            : frame;
    }

    /// <summary>
    /// Whoever falls for good has the picture, also while the last blow still goes on. Otherwise a picture that jumps while the opponent
    /// plays his part would hide the player's own.
    /// </summary>
    private bool MayTake(FighterView by, FighterView from) =>
        (by.Chara.IsDead() && age > ShortestFilm) || !(from.Chara.IsDead() || from.Chara.teamManager.isLocalTeam);

    /// <summary>
    /// Both have begun great arts at once, and the other one's is seen: the end of his own would be a jump into the middle of another world.
    /// </summary>
    private bool IsOutdone(FighterView by) =>
        outdone is var (who, action) && who == by && action == by.Chara.kelvoEngine.currentAction && !by.Chara.IsDead();

    public void DeactivateMotionCamera(FighterView by)
    {
        // Whoever has won is looked at until the page comes, however long that takes.
        if (owner != by || IsLingering || Ring.Battle.currentFlowRole >= FlowRole.Result)
            return;
        if (clip == EntranceClip && !HasFallen)
            IsLingering = true;
        else
            End();
    }

    /// <summary>
    /// A blow, or one that he evades or could evade, is more important. Before it is decided who is to be seen: his opponent is back in the
    /// first picture of the usual view, or on a slow machine the ring would seem empty.
    /// </summary>
    public void Linger()
    {
        if (!IsLingering || IsPaused)
            return;
        clipTime += World.Clock.Delta;
        var now = owner!.Chara.teamStatus.currentConditionFlag;
        if (
            clipTime > (now.HasAny(Condition.ArtsSpecial, Condition.ArtsUltimate) ? EntranceWithArt : Entrance)
            || now.Has(Condition.Damage)
            || !owner.Chara.visible
            || Threat.CanBeEvaded(owner.Chara.teamManager)
        )
            End();
        else if (owner.Cast.FindCamera(clip) is { } movement)
            frame = FrameOf(movement);
    }

    private void End()
    {
        (owner, IsLingering) = (null, false);
        if (!leadsBack)
            (blend, pause) = (default, HasFallen || Ring.Battle.comboModeManager.isActive ? Pause : 0);
        motionCameraEntry.radialParam = default;
        motionCameraEntry.gradientParam = default;
    }

    /// <summary>While somebody holds the fighter who is filmed, the usual view is back.</summary>
    public void SetAnimatorEnabled(FighterView by, bool enabled)
    {
        if (owner == by)
            isFilmHeld = !enabled;
    }

    public void SetRadialFilter(in SRadialFilterParam param) => currentEntry.radialParam = param;

    public void SetGradientFilter(in SGradientFilterParam param) => currentEntry.gradientParam = param;

    /// <summary>Trembles for so long; whoever asks tells the time that is left in every frame.</summary>
    /// <param name="frequencyDeflection">Share by which the frequencies differ from each other, and from frame to frame.</param>
    public void SetShaking(float shakingTimer, Vector2 rangeRadian, float frequency, float frequencyDeflection)
    {
        float Any() => frequency * (1 + frequencyDeflection * (World.Random.NextSingle() * 2 - 1));
        (currentShakingTime, shakingRangeRadian, shakingFrequency) = (shakingTimer, rangeRadian, new(Any(), Any()));
    }

    /// <summary>One push, which calms down by itself.</summary>
    public void Shake(float degrees) => jolt = Math.Max(jolt, degrees);

    /// <summary>A heavy blow: for a breath everything flies away from it.</summary>
    public void Strike(Vector3 place, float power) => (impactPlace, impact, punch) = (place, MathF.Max(impact, power), 1);

    protected override void OnCreate()
    {
        sceneCamera = Owner.Add(new Camera { Background = Lighting.Of(World).HazeColor });
        Owner.Add(new BloomFilter { _threshold = Ring.StageModel.Glow.X, _gain = Ring.StageModel.Glow.Y });
        Owner.Add(radialFilter);
        Owner.Add(gradientFilter);
        lines = new SceneObject("speed lines", Owner).Add(new IntensiveLine { _color = Color.White.WithAlpha(.34f), Enabled = false });
    }

    protected override void OnLateUpdate()
    {
        if (Ring.Session == null)
            return;
        if (IsPaused)
        {
            pause -= World.Clock.Delta;
            ApplyFilters();
            return;
        }
        if (outdone is var (who, action) && who.Chara.kelvoEngine.currentAction != action)
            outdone = null;
        var isPair = defaultCameraController.IsPairShown;
        isCut |= isPair != isPairShown;
        isPairShown = isPair;
        defaultCameraController.IsUnseen = isMotionCameraEnabled && blend.X >= 1;
        // Blows throw arms about. Only how he stands counts, and nothing of him changes quickly then. Whoever comes in may wear a larger hat.
        if (
            Ring.Followed is { Body.Active: true } player
            && (player != measured || ++sinceMeasured > Measuring && !player.Chara.isActionInProgress)
        )
            (measured, sinceMeasured, defaultCameraController.OwnReach) = (
                player,
                0,
                player.ReachOfShoulders(defaultCameraController.OpenSide)
            );
        var usual = defaultCameraController.CalcCameraParam(Ring.Delta, Ring.HasBeam);
        isCut |= defaultCameraController.HasJumped;
        var view = Mix(isPair ? usual : WithRoom(usual));
        isCut |=
            Vector3.Distance(view.Position, before.Position) > CutWay
            || MathF.Abs(Quaternion.Dot(view.Rotation, before.Rotation)) < MathF.Cos(CutTurn / 2)
            // Whom a close-up has left out is back a frame later: the picture would rush away from him.
            || isMotionCameraEnabled && !leadsBack && age <= Placing;
        before = view;
        framing.Lying = defaultCameraController.Lying;
        var people = WhoMatters(view);
        view = StepBack(view with { Position = InTheRing(view.Position), FieldOfView = ForScreen(view.FieldOfView) }, people);
        view = framing.Include(view, sceneCamera.Aspect, people, World.Clock.Delta, isCut);
        isCut = false;
        (Transform.Position, Transform.Rotation, sceneCamera.FieldOfView) = (
            view.Position,
            view.Rotation * Shaking(),
            Framing.Lens(view.FieldOfView, 1 - Punch * punch * punch)
        );
        punch = MathF.Max(0, punch - World.Clock.Delta * PunchFading);
        ClearView();
        ApplyFilters();
    }

    /// <summary>Whatever the place has between the camera and those who are seen steps aside, wherever blows and films lead.</summary>
    private void ClearView()
    {
        // Blows may also throw somebody into the fence.
        const float Behind = .6f;
        var furthest = 0f;
        foreach (var person in Ring.Seen)
            if (Place(person.Chara.chest) is { X: > 0 and < 1, Y: > 0 and < 1, Z: var metres })
                furthest = MathF.Max(furthest, metres + Behind);
        Ring.ClearView(Transform, furthest);
    }

    /// <summary>He has the picture to himself, by day and in the ring: what has felled him is gone.</summary>
    public bool IsAtFallen => isMotionCameraEnabled && HasFallen && owner!.Chara.IsDead();

    private bool HasFallen => Ring.Battle.currentFlowRole is > FlowRole.Round and < FlowRole.Result;

    private bool IsEntrance => Ring.Battle.currentFlowRole < FlowRole.Fight;

    /// <summary>The usual view, covered by a film as far as that asks for it.</summary>
    private CameraFrame Mix(in CameraFrame usual)
    {
        if (owner != null)
        {
            var body = owner.Body.Transform;
            // As its film begins, an action puts its fighter where he belongs.
            var isPlaced = age++ < Placing || Vector3.Distance(body.Position, standing) > CutWay;
            var turn = 2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(facing, body.Rotation)), 0, 1));
            var share = isPlaced ? 1 : MathF.Min(1, FastestTurn * World.Clock.Delta / MathF.Max(turn, 1e-3f));
            // A blow brings its fighter to whom it strikes at once. The picture goes along, and doesn't jump.
            behind = isPlaced || !leadsBack ? default : (behind + standing - body.Position) * MathF.Exp(-Catching * World.Clock.Delta);
            (facing, standing) = (Quaternion.Slerp(facing, body.Rotation, share), body.Position);
            film = new(
                body.Position + behind + Vector3.Transform(frame.Position * owner.Chara.size, facing),
                facing * frame.Rotation,
                frame.FieldOfView
            );
            // Whoever comes in falls into a picture that waits for him, and whom somebody strikes from above stands on the ground.
            if (IsEntrance || owner.Chara.kelvoEngine.currentAction?.name == "ChangeIn" || LooksPast(film, owner))
                film = film with { Position = film.Position - Vector3.UnitY * body.Position.Y };
            film = ForGiants(film);
        }
        else
            blend = Vector3.Max(blend - new Vector3(World.Clock.Delta / WayBack), default);
        if (isLeaving != blend.X < 1)
        {
            isLeaving = !isLeaving;
            isFar =
                isLeaving
                && MathF.Abs(AngleBetween(usual.Position - defaultCameraController.Middle, film.Position - defaultCameraController.Middle))
                    > FurthestWay;
        }
        if (blend == default || isFilmHeld || isPairShown)
            return usual;
        // Who flies from the last blow is seen until the cut.
        if (isFar)
            return owner == null ? usual : film;
        return new(
            Around(defaultCameraController.Middle, usual.Position, film.Position, Math.Clamp(blend.X, 0, 1)),
            Quaternion.Slerp(usual.Rotation, film.Rotation, blend.Y),
            float.Lerp(usual.FieldOfView, film.FieldOfView, Math.Clamp(blend.Z, 0, 1))
        );
    }

    /// <summary>Whom an attack strikes is looked at from where his face can be seen: the larger he is, the higher and the further away.</summary>
    private CameraFrame ForGiants(in CameraFrame view)
    {
        if (owner!.Chara.GetTargetChara() is not CharacterBase { size: > 1 } struck || !LooksPast(view, owner))
            return view;
        var foot = struck.position with { Y = 0 };
        return view with { Position = foot + (view.Position - foot) * struck.size };
    }

    /// <summary>
    /// A film that looks past its own fighter is made for whom he strikes. He stands so far beside its middle that the picture would have to
    /// turn away from the other one to show him.
    /// </summary>
    private static bool LooksPast(in CameraFrame view, FighterView by) =>
        IsAside(view, by.Chara.chest) && IsAside(view, by.Chara.GetNodePosition(CharacterNode.Id.b_C_Head));

    private static bool IsAside(in CameraFrame view, Vector3 place) => Ahead(view, place) < Vector3.Distance(place, view.Position) * .8f;

    private static float Ahead(in CameraFrame view, FighterView person) => Ahead(view, person.Chara.chest);

    private static float Ahead(in CameraFrame view, Vector3 place) =>
        Vector3.Dot(place - view.Position, Vector3.Transform(Vector3.UnitZ, view.Rotation));

    /// <summary>From place to place in a bow: the straight way would lead through the fighters.</summary>
    private static Vector3 Around(Vector3 middle, Vector3 from, Vector3 to, float share)
    {
        Vector3 a = from - middle,
            b = to - middle;
        var turn = AngleBetween(a, b) * share;
        float near = new Vector2(a.X, a.Z).Length(),
            far = new Vector2(b.X, b.Z).Length();
        var way =
            Vector3.Transform(a with { Y = 0 }, Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn))
            * (float.Lerp(near, far, share) / MathF.Max(near, .01f));
        return middle + way with { Y = float.Lerp(a.Y, b.Y, share) };
    }

    /// <summary>Around the vertical.</summary>
    private static float AngleBetween(Vector3 a, Vector3 b) => MathF.Atan2(a.Z * b.X - a.X * b.Z, a.X * b.X + a.Z * b.Z);

    private CameraFrame StepBack(in CameraFrame view, ReadOnlySpan<Limb> people)
    {
        var way = Vector3.Transform(-Vector3.UnitZ, view.Rotation) with { Y = 0 };
        way /= MathF.Max(way.Length(), 1e-3f);
        CameraFrame At(CameraFrame near, float metres) => near with { Position = InTheRing(near.Position + way * metres) };
        var wanted = 0f;
        if ((isMotionCameraEnabled || Ring.Enemy is { Chara.size: > 1 }) && !isPairShown)
            while (wanted < MostBack && framing.Lack(At(view, wanted), sceneCamera.Aspect, people) > Comfortable)
                wanted += BackStep;
        if (isCut)
            back.Jump(wanted);
        else
            back.Follow(wanted, BackHaste, World.Clock.Delta);
        return back.Value < .01f ? view : At(view, back.Value);
    }

    /// <summary>
    /// Where the ring ends behind the player's fighter, the camera goes along its edge until it sees him from far enough.
    /// </summary>
    private CameraFrame WithRoom(in CameraFrame usual)
    {
        if (Ring.Followed is not { } player || Ring.Enemy is not { } enemy)
            return usual;
        Vector3 place = InTheRing(usual.Position),
            own = player.Chara.position with { Y = 0 };
        float near = Vector3.Distance(own, place with { Y = 0 }),
            radius = own.Length();
        if (near >= Room || place == usual.Position || radius < .1f)
        {
            var eye = (place == usual.Position ? place : Squeezed(usual.Position, place, own)) with { Y = place.Y };
            return defaultCameraController.From(defaultCameraController.PastOwn(eye, PlaceOf(enemy) - PlaceOf(player), World.Clock.Delta));
        }
        var angle = MathF.Acos(Math.Clamp((FreeRadius * FreeRadius + radius * radius - Room * Room) / (2 * FreeRadius * radius), -1, 1));
        var way =
            Vector3.Transform(own / radius, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.CopySign(angle, AngleBetween(own, place))))
            * FreeRadius;
        defaultCameraController.Stand(way);
        return defaultCameraController.From(way with { Y = place.Y });

        // Whoever vanishes to evade a blow is back at once: the picture stays where it is.
        static Vector3 PlaceOf(FighterView view) => view.Body.Active ? view.Body.Transform.Position : view.Chara.position;
    }

    /// <summary>Nearer behind the fighter, the same way aside would put the opponent out of the picture.</summary>
    private Vector3 Squeezed(Vector3 usual, Vector3 place, Vector3 own)
    {
        var towards = defaultCameraController.Middle - own;
        towards /= MathF.Max(towards.Length(), 1e-3f);
        float before = Vector3.Dot(own - usual, towards),
            behind = Vector3.Dot(own - place, towards);
        var side = (place - own + towards * behind) with { Y = 0 };
        var least = MathF.Sqrt(MathF.Max(0, Room * Room - behind * behind));
        var share = Math.Clamp(behind / MathF.Max(before, .1f), .4f, 1);
        return own - towards * behind + side * Math.Clamp(MathF.Max(share, least / MathF.Max(side.Length(), .01f)), 0, 1);
    }

    /// <summary>Nothing stands there that could come between the camera and the fighters.</summary>
    public static Vector3 InTheRing(Vector3 place)
    {
        var way = new Vector2(place.X, place.Z);
        way *= Math.Min(1, FreeRadius / MathF.Max(way.Length(), 1e-3f));
        return new(way.X, MathF.Max(place.Y, Lowest), way.Y);
    }

    /// <summary>
    /// Heads and hips of both, as long as they fight, and of a pair with whom it has felled. Where a team poses together, their hands too.
    /// A film of one alone has its own composition, and who is blown past the camera cannot stay in it.
    /// </summary>
    private Limb[] WhoMatters(CameraFrame view)
    {
        var wasEntrance = framing.Fills;
        (framing.IsFree, framing.Fills, framing.HasGauges, framing.IsHeld) = (Ring.LinedUp != null, false, false, false);
        if (Ring.LinedUp is var (winner, friends, studio))
            return
            [
                .. HandsOf(winner).Select(static hand => hand with { Within = Within.Edges }),
                .. framing.HasWord ? [new(winner.Chara.position with { Y = Limb.Fist }, Limb.Fist)] : Array.Empty<Limb>(),
                new(winner.Chara.GetNodePosition(CharacterNode.Id.b_C_Head)),
                new(winner.Crown, Limb.Hair),
                .. friends.Select(static friend => new Limb(friend with { Y = friend.Y - Limb.Shoulder })),
                .. studio.Hands.Select(static hand => new Limb(hand, Limb.Fist, Within.Edges)),
                .. friends.Select(static friend => new Limb(friend, Limb.Hair)),
            ];
        if (Posing() is { Length: > 1 } team)
        {
            framing.IsFree = true;
            if (IsEntrance)
            {
                framing.Fills = true;
                isCut |= !wasEntrance;
                // The picture waits for them where they will stand, and opens upwards as long as somebody still comes down.
                return
                [
                    .. team.Select(static person => new Limb(person.Chara.position with { Y = Limb.Shoulder })),
                    .. team.Select(static person => new Limb(person.Chara.position with { Y = person.Height - Limb.Shoulder })),
                    .. team.Select(static person => new Limb(person.Crown, Limb.Hair)),
                    // Hands on hips or held up stay in the picture, too.
                    .. team.Select(static person => new Limb(person.Chara.position with { Y = Limb.Reach }, Limb.Reach)),
                ];
            }
            // Friends who leap in or away are looked for on the ground.
            return
            [
                .. team.SelectMany(person =>
                    BodyOf(person)
                        .Concat(HandsOf(person))
                        .Select(limb => limb with { Place = limb.Place - Vector3.UnitY * (person == owner ? 0 : person.Chara.position.Y) })
                ),
            ];
        }
        // Whoever falls for good has his own film, which follows him wherever the ring lets it.
        if (isMotionCameraEnabled && owner!.Chara.IsDead())
        {
            framing.IsFree = true;
            return BodyOf(owner);
        }
        if (Ring.Followed is not { } player || Ring.Enemy is not { } enemy)
            return [];
        // Who vanishes to strike leaves the picture to the other one.
        if (isMotionCameraEnabled && !owner!.Body.Active && (owner == enemy ? player : enemy) is { Body.Active: true } left)
        {
            framing.IsFree = framing.HasGauges = true;
            return BodyOf(left);
        }
        if (!player.Body.Active || !enemy.Body.Active)
        {
            // Whoever vanishes to evade a blow is back at once.
            framing.IsHeld = !isMotionCameraEnabled && Ring.Battle.currentFlowRole == FlowRole.Round;
            return [];
        }
        if (isPairShown)
        {
            // Whoever flies on past the camera is looked for no more.
            var all = new[] { player, Ring.ViewOf(player.Chara.teamManager.SubTeam!), enemy }.OfType<FighterView>();
            return [.. all.Where(person => person.Body.Active && Ahead(view, person) > 1).SelectMany(BodyOf)];
        }
        if (isMotionCameraEnabled && LooksPast(view, owner!))
        {
            var struck = owner == enemy ? player : enemy;
            framing.IsFree = framing.HasGauges = true;
            return [.. BodyOf(struck), .. HandsOf(struck), .. FeetOf(struck)];
        }
        // A film may stand between the two, and look at one of them.
        if (isMotionCameraEnabled && (Ahead(view, player) < 1 || Ahead(view, enemy) < 1))
            return [];
        // Great arts, Finishers, and what follows them, leave nothing of the display but the gauges.
        framing.IsFree = framing.HasGauges = Ring.HudWish != VisibleKind.Show || Ring.Battle.comboModeManager.isActive;
        return
            Ring.Battle.currentFlowRole is FlowRole.Round or FlowRole.RoundFinish
            // Whoever has just been struck down is still in the air.
            && (!player.Chara.IsDead() || player.Chara.kelvoEngine.IsAction("FinishDie"))
            ?
            [
                .. player.IsAdrift ? AllOf(player) : BodyOf(player),
                .. isMotionCameraEnabled ? [] : LimbsOf(player, framing.Lying > .5f),
                .. enemy.IsAdrift ? AllOf(enemy) : BodyOf(enemy),
                .. FeetOfTurned(enemy, player),
                .. player.IsAdrift ? WidthOf(enemy) : [],
                .. enemy.IsAdrift ? WidthOf(player) : [],
            ]
            : [];

        static Limb[] LimbsOf(FighterView person, bool isLying) =>
            [
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_L_Arm1), Limb.Arm, Within.Edges),
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_R_Arm1), Limb.Arm, Within.Edges),
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_L_Leg2), Limb.Knee, isLying ? Within.Free : Within.Buttons),
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_R_Leg2), Limb.Knee, isLying ? Within.Free : Within.Buttons),
            ];
        static Limb[] BodyOf(FighterView person) =>
            [
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_C_Head), Limb.Shoulder * person.Chara.size),
                new(person.Crown, Limb.Hair * person.Chara.size),
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_C_Pelvis), Limb.Shoulder * person.Chara.size),
            ];
        // Whoever hangs in the air may turn as he likes: the picture has room for him and does not follow his head about.
        static Limb[] AllOf(FighterView person) =>
            [new(person.Chara.GetNodePosition(CharacterNode.Id.b_C_Pelvis), person.Height / 2 + Limb.Hair)];
        // This picture is looked at for long, so whoever has thrown him up is not cut off at its side either.
        static Limb[] WidthOf(FighterView person) =>
            [.. HandsOf(person).Concat(FeetOf(person)).Select(static limb => limb with { Within = Within.Sides })];
        // Near a giant's back there would be nothing else to see: he is shown as a whole while he is after the partner.
        static Limb[] FeetOfTurned(FighterView giant, FighterView from)
        {
            var way = from.Chara.position - giant.Chara.position;
            return giant.Chara.size > 1 && Vector3.Dot(Vector3.Transform(Vector3.UnitZ, giant.Chara.rotation), way) < way.Length() / 2
                ? [new(giant.Chara.position with { Y = Limb.Shoulder })]
                : [];
        }
        static Limb[] HandsOf(FighterView person) =>
            [
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_L_Hand), Limb.Fist),
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_R_Hand), Limb.Fist),
            ];
        static Limb[] FeetOf(FighterView person) =>
            [
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_L_Foot), Limb.Fist),
                new(person.Chara.GetNodePosition(CharacterNode.Id.b_R_Foot), Limb.Fist),
            ];
    }

    /// <summary>The team that a film shows by itself: it comes in, or strikes together.</summary>
    private FighterView[] Posing() =>
        owner == null
        || isFilmHeld
        || Ring.Battle.currentFlowRole is > FlowRole.RoundFinish
        || (Ring.Battle.currentFlowRole >= FlowRole.Round && Ring.SeenOf(owner.Chara.teamManager.OpponentTeam).Any())
            ? []
            : [.. Ring.SeenOf(owner.Chara.teamManager)];

    private Quaternion Shaking()
    {
        var time = currentShakingTime;
        var wave = (float)(World.Clock.Time % 100);
        var trembling =
            time <= 0
                ? default
                : new Vector2(
                    MathF.Cos(time * shakingFrequency.X) * shakingRangeRadian.X,
                    MathF.Sin(time * shakingFrequency.Y) * shakingRangeRadian.Y
                );
        var pushed = Turn.Degrees(MathF.Sin(wave * 71) * jolt, MathF.Cos(wave * 57) * jolt, MathF.Sin(wave * 43) * jolt * .5f);
        jolt = MathF.Max(0, jolt - World.Clock.Delta * Calming);
        return Quaternion.CreateFromYawPitchRoll(trembling.Y, trembling.X, 0) * pushed;
    }

    /// <summary>A taller screen shows more above and below, not less at the sides.</summary>
    private float ForScreen(float lens) => Framing.Lens(lens, Math.Clamp(1 / sceneCamera.Aspect, 16 / 9f, 7 / 3f) / (16 / 9f));

    /// <summary>Just before the lens, so that nothing hides them. They jump twelve times a second, as an animator would redraw them.</summary>
    private void PointLines(Vector2 focus)
    {
        var distance = sceneCamera.Near * 1.5f;
        lines.Transform.Position = sceneCamera.ViewportToWorld(new(focus, distance));
        var height = Vector3.Distance(sceneCamera.ViewportToWorld(new(0, 0, distance)), sceneCamera.ViewportToWorld(new(0, 1, distance)));
        lines._data = new()
        {
            _lineNum = 60,
            _lineAngle = .25f,
            _lineAngleRand = .9f,
            _radius = .3f * height,
            _radiusRand = .3f * height,
            _spanRand = 4,
            _rebuildTime = 1 / 12f,
        };
    }

    private void ApplyFilters()
    {
        var radial = currentEntry.radialParam;
        if (impact > (radial.isEnable ? radial.blurPower : .5f))
            radial = new(true, impact, Place(impactPlace) is var at ? new(at.X, at.Y) : default);
        impact = MathF.Max(0, impact - World.Clock.Delta * BlurFading);
        radialFilter.Enabled = lines.Enabled = radial is { isEnable: true, blurPower: > .5f };
        if (radialFilter.Enabled)
        {
            (radialFilter._blurPower, radialFilter._blurCenter) = (radial.blurPower, radial.blurCenter);
            PointLines(radial.blurCenter);
        }

        var colors = currentEntry.gradientParam;
        gradientFilter.Enabled = colors is { isEnable: true, gradient: not null };
        if (!gradientFilter.Enabled)
            return;
        if (gradientFilter._gradient != colors.gradient)
            gradientFilter._gradient = colors.gradient!;
        (gradientFilter._mode, gradientFilter._calcMode, gradientFilter._start, gradientFilter._end) = (
            colors.blendMode,
            colors.calcMode,
            colors.start,
            colors.end
        );
        (gradientFilter._center, gradientFilter._fade, gradientFilter._rotate) = (colors.center, colors.fade, colors.rotation);
    }
}
