using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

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

    private readonly FilterEntry normalCameraEntry = new(),
        motionCameraEntry = new();
    private readonly RadialFilter radialFilter = new() { Enabled = false };
    private readonly ColorFadeGradationFilter gradientFilter = new()
    {
        Enabled = false,
        _colorMode = ColorFadeGradationFilter.ColorMode.GRADATION,
    };
    private FighterView? owner;
    private bool isFilmHeld,
        wasFilm;
    private CameraFrame frame;

    /// <summary>Of two who attack at once, the film of the second one. It goes on when the first one is struck.</summary>
    private (FighterView By, CameraFrame Frame, Vector3 Blend)? waiting;

    /// <summary>Beside a giant, the usual view stands still in place of a fighter's film. This is where it stands.</summary>
    private (CameraFrame View, FighterView Owner)? still;

    /// <summary>The filmed fighter's rotation when the film began.</summary>
    private Quaternion turn;
    private Vector3 blend;
    private Vector2 shakingRangeRadian,
        shakingFrequency;
    private float currentShakingTime,
        choosingTime;

    public required BattleRing Ring { get; init; }
    public required PlayerCamera defaultCameraController { get; init; }
    public Camera sceneCamera { get; private set; } = null!;

    /// <summary>How far a film has taken the picture over from the usual view.</summary>
    public float positionBlendRate => isMotionCameraEnabled && still == null ? blend.X : 0;

    /// <summary>The last picture has shown the usual view and this one shows a film, or the other way round.</summary>
    public bool Cuts => wasFilm != positionBlendRate > .5f;
    public bool isMotionCameraEnabled => owner != null && !isFilmHeld && !Ring.IsLeftToStory;

    public override int Stage => Engine.Stage.Cameras;

    /// <summary>What is seen meanwhile ends with it, so each kind of view keeps filters of its own.</summary>
    private FilterEntry currentEntry => isMotionCameraEnabled ? motionCameraEntry : normalCameraEntry;

    /// <summary>
    /// The fighter whose fall is over. The film stays on the fallen fighter until the next one is in sight or another film begins; the usual
    /// view would show an empty place.
    /// </summary>
    public FighterView? Fallen => owner is { Chara.isActionInProgress: false } ? owner : null;

    public bool IsFilmOf(FighterView view) => owner == view && isMotionCameraEnabled;

    /// <summary>0..1 from the bottom left of the picture.</summary>
    public Vector3 Place(Vector3 point) => sceneCamera.WorldToViewport(point);

    /// <param name="offset">Moves the film, in its camera's own directions.</param>
    /// <param name="blend">How far the film covers the usual view: place, turn and lens.</param>
    /// <param name="begins">
    /// The film's first frame. Only then can it take the picture over from another fighter's film, but not from an opponent who attacks at the
    /// same time: the two would take turns. And never from a fall, unless the fight is over.
    /// </param>
    public void ActivateMotionCamera(FighterView by, string clip, float seconds, Vector3 offset, Vector3 blend, bool begins)
    {
        if (by.Cast.FindCamera(clip) is not { } movement)
            return;
        var isFalling =
            owner?.Chara is { isActiveChara: true, isActionInProgress: true } other
            && HasFallen(other)
            && Ring.Battle.currentFlowRole < FlowRole.Finish;
        var shown = movement.Frames[(int)Math.Clamp(seconds * 60, 0, movement.Frames.Count - 1)];
        shown = shown with { Position = shown.Position + Vector3.Transform(offset, shown.Rotation) };
        if (owner != null && AttackEachOther(owner.Chara, by.Chara))
            waiting = (by, shown, blend);
        else if (begins && owner != by && !isFalling)
            (owner, isFilmHeld) = (by, false);
        if (owner != by)
            return;
        if (begins)
            turn = by.Chara.rotation;
        (this.blend, frame) = (blend, shown);
    }

    public void DeactivateMotionCamera(FighterView by)
    {
        if (waiting?.By == by)
            waiting = null;
        if (owner != by)
            return;
        isFilmHeld = false;
        if (!HasFallen(by.Chara))
            owner = null;
    }

    /// <summary>Leaves films that are over. After the battle's step, and before its bodies are shown.</summary>
    public void LeaveFallen()
    {
        if (owner == null && waiting is { } film)
            (owner, frame, blend, turn, isFilmHeld) = (film.By, film.Frame, film.Blend, film.By.Chara.rotation, false);
        waiting = null;
        // In Tandem nobody may come instead, and the fight goes on.
        if (
            Fallen?.Chara is { } fallen
            && (
                Ring.IsLeftToStory
                || (fallen.isActiveChara ? Ring.Battle.currentFlowRole == FlowRole.Round : fallen.teamManager.activeChara.visible)
            )
        )
            owner = null;
    }

    private static bool AttackEachOther(CharacterBase one, CharacterBase other)
    {
        return one.GetTargetChara() == other && other.GetTargetChara() == one && Attacks(one) && Attacks(other);

        static bool Attacks(CharacterBase chara) => chara is { isActionInProgress: true, isSucceedAction: true } && !HasFallen(chara);
    }

    private static bool HasFallen(CharacterBase chara) => chara.IsDead() || chara.IsFakeDead();

    /// <summary>While another fighter holds the filmed one, the usual view is back.</summary>
    public void SetAnimatorEnabled(FighterView by, bool enabled)
    {
        if (owner == by)
            isFilmHeld = !enabled;
    }

    public void SetRadialFilter(in SRadialFilterParam param) => currentEntry.radialParam = param;

    public void SetGradientFilter(in SGradientFilterParam param) => currentEntry.gradientParam = param;

    /// <summary>Shakes the picture. The caller passes the remaining time in every frame.</summary>
    /// <param name="frequencyDeflection">Share by which the frequencies differ from each other, and from frame to frame.</param>
    public void SetShaking(float shakingTimer, Vector2 rangeRadian, float frequency, float frequencyDeflection)
    {
        float Any() => frequency * (1 + frequencyDeflection * (World.Random.NextSingle() * 2 - 1));
        (currentShakingTime, shakingRangeRadian, shakingFrequency) = (shakingTimer, rangeRadian, new(Any(), Any()));
    }

    protected override void OnCreate()
    {
        sceneCamera = Owner.Add(new Camera { Background = Lighting.Of(World).HazeColor });
        Owner.Add(new BloomFilter { _threshold = Ring.StageModel.Glow.X, _gain = Ring.StageModel.Glow.Y });
        Owner.Add(radialFilter);
        Owner.Add(gradientFilter);
        sceneCamera.Soften();
    }

    protected override void OnLateUpdate()
    {
        if (Ring.Session == null)
            return;
        TrembleForChoice();
        var view = defaultCameraController.CalcCameraParam(Ring.Delta, sceneCamera.Aspect);
        // Beside a giant, great arts and Finishers are seen from the usual view: a film would show only the giant's legs. It stands still, or it
        // would follow those who are thrown. A partner's strike that follows has its own film.
        var isStill =
            isMotionCameraEnabled && IsBesideGiant && (still?.Owner == owner || Ring.IsShow || Ring.Battle.comboModeManager.isActive);
        still = isStill ? (still?.View ?? view, owner!) : null;
        if (isMotionCameraEnabled)
            view = still?.View ?? Film(owner!, view);
        wasFilm = positionBlendRate > .5f;
        var other = isMotionCameraEnabled ? normalCameraEntry : motionCameraEntry;
        (other.radialParam, other.gradientParam) = (default, default);
        (Transform.Position, Transform.Rotation) = (view.Position, view.Rotation * Shaking());
        (sceneCamera.FieldOfView, sceneCamera.Near, sceneCamera.Far) = (view.FieldOfView, view.Near, view.Far);
        ClearView();
        ApplyFilters();
    }

    /// <param name="usual">What the film doesn't cover.</param>
    private CameraFrame Film(FighterView view, CameraFrame usual)
    {
        var body = view.Body.Transform;
        // In Tandem, fighters turn towards opponents thrown past them, which would whirl the film round. A fall turns its fighter first.
        var ahead = Ring.Battle.IsDopMode && !HasFallen(view.Chara) ? turn : body.Rotation;
        var way = ahead * (IsBesideGiant ? PastGiant() : Quaternion.Identity);
        var lens = Math.Clamp(blend.Z, 0, 1);
        return new(
            Vector3.Lerp(
                usual.Position,
                body.Position + Vector3.Transform(frame.Position * view.Chara.size, way),
                Math.Clamp(blend.X, 0, 1)
            ),
            Quaternion.Slerp(usual.Rotation, way * frame.Rotation, blend.Y),
            float.Lerp(usual.FieldOfView, frame.FieldOfView, lens),
            float.Lerp(usual.Near, frame.Near, lens),
            float.Lerp(usual.Far, frame.Far, lens)
        );
    }

    /// <summary>A larger opponent is in the film, too. Falls are filmed alone.</summary>
    private bool IsBesideGiant =>
        Fallen == null
        && owner!.Chara is var chara
        && chara.GetTargetChara() is { } target
        && target.size > chara.size
        && !chara.kelvoEngine.Hides(target);

    /// <summary>Blows are filmed from the side, where a giant's legs would hide the fighter: the film turns towards the fighter's back.</summary>
    private Quaternion PastGiant() => Turn.Degrees(0, 45 * Math.Clamp(frame.Position.X, -1, 1), 0);

    /// <summary>The picture trembles while the Finisher's cards are chosen, less and less.</summary>
    private void TrembleForChoice()
    {
        const float Duration = ComboModeManager.inputTime,
            Range = .3f * MathF.PI / 180,
            Frequency = 24;
        if (Ring.Battle.comboModeManager.isChoosing)
        {
            choosingTime += Ring.Battle.IsPaused(PauseFlag.Battle) ? 0 : World.Clock.Delta;
            SetShaking(Duration - choosingTime, new(Range * Math.Max(0, 1 - choosingTime / Duration)), Frequency, .2f);
        }
        else if (choosingTime > 0)
        {
            choosingTime = 0;
            SetShaking(0, default, 0, 0);
        }
    }

    /// <summary>Whatever the place has between the camera and the fighters steps aside.</summary>
    private void ClearView()
    {
        const float Behind = .6f;
        var furthest = 0f;
        foreach (var person in Ring.Seen)
            if (Place(person.Chara.chest) is { X: > 0 and < 1, Y: > 0 and < 1, Z: var metres })
                furthest = MathF.Max(furthest, metres + Behind);
        Ring.ClearView(Transform, furthest);
    }

    private Quaternion Shaking()
    {
        var time = currentShakingTime;
        return time <= 0
            ? Quaternion.Identity
            : Quaternion.CreateFromYawPitchRoll(
                MathF.Sin(time * shakingFrequency.Y) * shakingRangeRadian.Y,
                MathF.Cos(time * shakingFrequency.X) * shakingRangeRadian.X,
                0
            );
    }

    private void ApplyFilters()
    {
        var radial = currentEntry.radialParam;
        radialFilter.Enabled = radial.isEnable;
        if (radialFilter.Enabled)
            (radialFilter._blurPower, radialFilter._blurCenter) = (radial.blurPower, radial.blurCenter);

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
