using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Looks at one layer alone, through the same lens as the battle's camera and from the same place.</summary>
public sealed class GhostCamera : Component
{
    /// <summary>The layer of a fighter who may stand in front of a ghost.</summary>
    public const int CoverLayer = 7;

    /// <summary>Of the picture.</summary>
    private const int Columns = 360;

    private Camera own = null!;

    public int Seen { get; init; } = GhostLook.Layer;
    public required Camera PlayerCamera { get; init; }
    public override int Stage => Engine.Stage.Cameras + 1;

    protected override void OnCreate() =>
        own = Owner.Add(
            new Camera
            {
                Mask = 1u << Seen,
                Depth = PlayerCamera.Depth - 1,
                Target = Capture(),
            }
        );

    protected override void OnEnable() => own.Enabled = true;

    protected override void OnDisable() => own.Enabled = false;

    protected override void OnLateUpdate()
    {
        (own.FieldOfView, own.Far, own.Near) = (PlayerCamera.FieldOfView, PlayerCamera.Far, PlayerCamera.Near);
        if (own.Target!.Height != Rows || own.Target.Width != Width)
            own.Target = Capture();
    }

    /// <summary>The capture reaches past both sides of the picture, much further in a wide window, which shows more of the ring.</summary>
    private int Width => (int)(Columns * (SceneView.Of(World).IsWide ? 3.6f : 1.2f));

    /// <summary>The shape of the battle's picture depends on the window.</summary>
    private int Rows => (int)MathF.Round(Columns / PlayerCamera.Aspect);

    private RenderTarget Capture() => new(Owner.Name, Width, Rows);
}

/// <summary>
/// A ghost among the opponents has a second body, which flickers around the first one and bursts when it is hit.
/// </summary>
public sealed class GhostController : Component
{
    private static readonly GhostAnimationData defaultAnimData = new()
    {
        time = 2.4f,
        colorAlpha0 = Curve.Constant(.16f),
        colorAlpha1 = Waves(.5f, .8f),
        scale = Waves(1.10f, 1.24f),
        posOffsetY = Waves(-4, -12),
        distortionIntensity = Waves(.012f, .03f),
        distortionUVScrollY = Curve.Linear(0, 0, 1, -2),
        luminanceRef = Curve.Constant(.2f),
    };
    private static readonly GhostAnimationData damageAnimData = new()
    {
        time = .45f,
        colorAlpha0 = Curve.Linear(0, .5f, 1, 0),
        colorAlpha1 = Curve.Linear(0, .9f, 1, 0),
        scale = Curve.Linear(0, 1.05f, 1, 1.7f),
        distortionIntensity = Curve.Constant(.1f),
        luminanceRef = Curve.Constant(.35f),
    };

    /// <summary>How much of the picture's height the rings of a hit take up at its beginning and its end.</summary>
    private const float FirstRings = .3f,
        LastRings = 1.6f;

    private static readonly Texture rings = Rings();

    /// <summary>In close-ups the second body is fainter, so that the face stays visible.</summary>
    private const float CloseUp = .35f;

    private GhostFilter filter = null!;
    private GhostCamera ghostCamera = null!,
        coverCamera = null!;
    private GhostAnimationData animData = defaultAnimData;
    private FighterView? seen,
        cover;
    private float timer;

    public required BattleRing Ring { get; init; }
    private bool isLoop => animData == defaultAnimData;

    public void PlayAnimation(GhostAnimationData data, float at = 0) => (animData, timer) = (data, at);

    protected override void OnCreate()
    {
        ghostCamera = new SceneObject("ghost camera", Owner).Add(new GhostCamera { PlayerCamera = Ring.Camera.sceneCamera });
        coverCamera = new SceneObject("ghost cover", Owner).Add(
            new GhostCamera { PlayerCamera = Ring.Camera.sceneCamera, Seen = GhostCamera.CoverLayer }
        );
        filter = Owner.Add(
            new GhostFilter
            {
                GhostCamera = ghostCamera.Get<Camera>()!,
                CoverCamera = coverCamera.Get<Camera>()!,
                BaseTransform = () => seen?.Model.GetNodeTransform(CharacterNode.Id.b_C_Pelvis),
                _ghostBlendType = BlendMode.SCREEN,
                _distortionUvRepeatCount = new(1, 2),
            }
        );
        Watch(null);
    }

    protected override void OnUpdate()
    {
        var wanted = Ring.Enemy is { Chara.charaMaster.miasma_type: > 0, Body.Active: true } enemy ? enemy : null;
        if (wanted != seen)
            Watch(wanted);
        if (seen == null)
            return;
        Cover();
        timer += Ring.TimeOf(seen.Chara.teamManager);
        if (timer > animData.time)
            PlayAnimation(defaultAnimData, isLoop ? timer % animData.time : 0);
        Apply(timer / animData.time);
    }

    /// <summary>The player's fighter is usually nearer to the camera than the ghost, which must not shine through.</summary>
    private void Cover()
    {
        if (cover != Ring.Player)
        {
            cover = Ring.Player;
            cover?.Body.SetLayer(GhostCamera.CoverLayer);
        }
        var eye = Ring.Camera.sceneCamera.Transform.Position;
        coverCamera.Enabled =
            cover is { Body.Active: true }
            && Vector3.DistanceSquared(eye, cover.Chara.chest) < Vector3.DistanceSquared(eye, seen!.Chara.chest);
    }

    private void Watch(FighterView? wanted)
    {
        if (seen != null)
            seen.Chara.onReceivedDamage -= OnReceivedDamage;
        seen = wanted;
        filter.Enabled = ghostCamera.Enabled = seen != null;
        if (seen == null)
        {
            coverCamera.Enabled = false;
            return;
        }
        seen.Chara.onReceivedDamage += OnReceivedDamage;
        PlayAnimation(defaultAnimData);
    }

    private void OnReceivedDamage(HitResult.Type result)
    {
        if (result == HitResult.Type.Hit)
            PlayAnimation(damageAnimData);
    }

    private void Apply(float t)
    {
        float At(Curve? curve, float otherwise) => curve?.Evaluate(t) ?? otherwise;
        // The second body wavers all the time. A hit sends rings through it, from the middle outwards.
        filter._enableDistortionRipple = animData == damageAnimData;
        filter._distortionTexture = filter._enableDistortionRipple ? rings : Ripples;
        filter._distortionScale = float.Lerp(FirstRings, LastRings, t);
        var strength = Ring.Camera.IsFilmOf(seen!) ? CloseUp : 1;
        filter._ghostColor = new(
            [(0, seen!.Color), (1, Color.Lerp(seen.Color, Color.White, .5f))],
            [(0, strength * At(animData.colorAlpha0, 0)), (1, strength * At(animData.colorAlpha1, 0))]
        );
        filter._ghostPosOffset = new(At(animData.posOffsetX, filter._ghostPosOffset.X), At(animData.posOffsetY, filter._ghostPosOffset.Y));
        filter._ghostScale = At(animData.scale, filter._ghostScale);
        if (animData.luminanceRef is { } luminance)
            filter._luminanceRef = luminance.Evaluate(t);
        if (animData.distortionIntensity is { } intensity)
            filter._distortionIntensity = intensity.Evaluate(t);
        filter._distortionUvRepeatCount = new(
            At(animData.distortionUVRepeatCountX, filter._distortionUvRepeatCount.X),
            At(animData.distortionUVRepeatCountY, filter._distortionUvRepeatCount.Y)
        );
        filter._distortionUvScroll = new(
            At(animData.distortionUVScrollX, filter._distortionUvScroll.X),
            At(animData.distortionUVScrollY, filter._distortionUvScroll.Y)
        );
    }

    /// <summary>Between two values and back.</summary>
    private static Curve Waves(float from, float to) => new(new CurveKey(0, from), new CurveKey(.5f, to), new CurveKey(1, from));

    /// <summary>Where the ghost wavers, and to which side: a grey of one half stays.</summary>
    internal static Texture Ripples { get; } =
        Distortion(
            "ripples",
            static (u, v) =>
            {
                (u, v) = (u * MathF.Tau, v * MathF.Tau);
                return new(MathF.Sin(v * 3 + MathF.Sin(u)), .6f * MathF.Sin(u * 2 + v));
            }
        );

    /// <summary>Three rings around the middle, which push outwards and pull inwards.</summary>
    private static Texture Rings() =>
        Distortion(
            "rings",
            static (u, v) =>
            {
                var way = new Vector2(u - .5f, v - .5f);
                var away = way.Length() * 2;
                return away is 0 or > 1 ? default : way * 2 / away * MathF.Sin(away * 3 * MathF.Tau) * (1 - away);
            }
        );

    private static Texture Distortion(string name, Func<float, float, Vector2> way)
    {
        const int Side = 64,
            Most = 100;
        var texture = new Texture(name, Side, Side) { Repeat = true };
        for (var y = 0; y < Side; y++)
        for (var x = 0; x < Side; x++)
        {
            var (at, to) = ((y * Side + x) * 4, way(x / (float)Side, y / (float)Side));
            texture.Pixels[at] = (byte)(127 + Most * to.X);
            texture.Pixels[at + 1] = (byte)(127 + Most * to.Y);
            texture.Pixels[at + 3] = 255;
        }
        return texture;
    }
}
