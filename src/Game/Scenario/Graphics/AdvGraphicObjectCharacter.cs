using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Data;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// A character in a scene: the fighter's own model, which breathes, looks and moves. Its layer says where it stands. The character sheet says
/// who it is ("CharaId"), the face ("FaceNo") and what the hands do ("PoseNo").
/// </summary>
public sealed class AdvGraphicObjectCharacter : GraphicObject
{
    /// <summary>Where a layer stands. The lower byte belongs to the player's side, the upper one to the others.</summary>
    [Flags]
    public enum LayerId
    {
        None = 0,
        PlayerLeftEnd = 1,
        PlayerCenter = 2,
        PlayerRightEnd = 4,
        PlayerLeft = 8,
        PlayerRight = 16,
        PlayerLeftAction = 32,
        PlayerRightAction = 64,
        PlayerAll = 255,
        OtherLeftEnd = 256,
        OtherCenter = 512,
        OtherRightEnd = 1024,
        OtherLeft = 2048,
        OtherRight = 4096,
        OtherLeftAction = 8192,
        OtherRightAction = 16384,
        OtherAll = 65280,
    }

    private const string Default = "Default";
    private const float Distance = 7.4f,
        Middle = 1.13f,
        FieldOfView = 17.4f,
        // Share of the picture below its edge, for the feet.
        Below = .1f,
        // In metres.
        ShadowWidth = 1.25f,
        MaskChangeTime = .1f,
        TurnToOthers = 24,
        RemoteDrop = 75,
        FaceHeight = .62f,
        // From this distance the whole character is seen.
        Nearby = 270,
        SpeaksAside = .42f,
        TurnAway = 80,
        TurnSoftness = 6,
        // Frames of one pulse of the speaker's light, and the share in which it fades.
        focusUpdateFrame = 40,
        Falling = .75f;

    /// <summary>Metres from the lower to the upper edge of the picture.</summary>
    private static readonly float SeenHeight = 2 * Distance * MathF.Tan(float.DegreesToRadians(FieldOfView / 2));

    /// <summary>Keeps the feet on the ground of a place.</summary>
    internal static Sprite Shadow =>
        Surfaces.Paint(
            "shadow at feet",
            512,
            84,
            default,
            0,
            static (p, box) =>
            {
                p.Canvas.Scale(1, box.Height / box.Width);
                foreach (var share in (float[])[1, .62f])
                    p.Orb(box.MidX, box.Width / 2, box.Width / 2 * share, Tint.Night700, .62f);
            }
        );

    /// <summary>What is played once, if anything, and what follows.</summary>
    private static (string Once, string Then) Motion(CharacterPose pose) =>
        pose switch
        {
            CharacterPose.Calm => ("", "HomeIdle"),
            CharacterPose.Wave => ("HomeGreet", "HomeIdle"),
            CharacterPose.Think => ("HomeTalk", "HomeIdle"),
            CharacterPose.Cheer => ("HomeCheer", "HomeIdle"),
            CharacterPose.Proud => ("Provocation", "Idle"),
            CharacterPose.Ready => ("", "Idle"),
            CharacterPose.Dizzy => ("", "DmgStatusFaint"),
            CharacterPose.Beaten => ("", "DemoLose"),
            CharacterPose.Run => ("", "Run"),
            _ => ("", $"Talk{pose}"),
        };

    private FigureView view = null!;
    private Image shadow = null!;
    private SceneObject? gaze;
    private Routine? sizing,
        leaning;
    private Vector3 seen;
    private SceneObject? emotionObj;
    private int characterId = -1;
    private string ownMask = Default;
    private Expression face;
    private CharacterPose pose;
    private string thing = "",
        way = "";
    private float side,
        focusFrame;

    public string Pattern { get; private set; } = "";
    public MaskData MaskData { get; private set; } = null!;
    public CharacterShader Shader => field ??= Owner.Add(new CharacterShader { view = view, Base = view.Picture.Color });
    public bool IsFocus { get; private set; }
    public bool IsEmotion => emotionObj.Exists();

    /// <summary>
    /// Where a mark finds room, from the middle of this object: up and to the left of the head. On the right, a neighbour's things would
    /// hide it: those who stand further right lie above.
    /// </summary>
    public Vector2 BesideHead
    {
        get
        {
            if (Seen("b_C_Head", new(0, .16f, 0)) is not { } place)
                return new(0, MaskData.size.Y / 3);
            // The picture ends soon beside the one on the far left.
            const float Edge = -470;
            var (beside, layer) = ((place - new Vector2(.5f)) * MaskData.size + new Vector2(-190, 150), Layer.Owner.Rect);
            return beside with { X = MathF.Max(beside.X, (Edge - layer.AnchoredPosition.X) / layer.LocalScale.X) };
        }
    }

    /// <summary>Where a bone, or a place beside it, is seen in the canvas; null until the model is there.</summary>
    public Vector2? PlaceOf(string bone, Vector3 beside = default)
    {
        if (Shown(bone, beside) is not { } share)
            return null;
        var box = view.Owner.Rect.Box;
        var place = view.Transform.TransformPoint(new(box.Min + box.Size * share, 0));
        return new(place.X, place.Y);
    }

    /// <summary>In shares of the picture, without the part below its edge.</summary>
    private Vector2? Seen(string bone, Vector3 beside) =>
        Shown(bone, beside) is { } share ? share with { Y = share.Y * (1 + Below) - Below } : null;

    private Vector2? Shown(string bone, Vector3 beside)
    {
        if (view.Animator is not { } body || !body.Exists() || body.Owner.FindDeep(bone) is not { } joint)
            return null;
        view.Camera.Aspect = MaskData.size.X / (MaskData.size.Y * (1 + Below));
        var place = view.Camera.WorldToViewport(joint.Transform.Position + beside);
        return new(place.X, place.Y);
    }

    public static int GetLayerId(GraphicLayer? layer) => layer?.Setting.Int("SettingLayerId", 0) ?? 0;

    /// <summary>A character alone in a layer gets more room than one of several.</summary>
    public static string GetMaskName(GraphicLayer? layer, int characterNum) =>
        layer?.Setting.Text(characterNum == 0 ? "MaskNameOnly" : "MaskNameMulti", Default) ?? Default;

    /// <summary>Half transparent characters let others show through, so the fade is short.</summary>
    protected override Ease FadeEase => static time => MathF.Min(1, time * 3);

    protected override void AddGraphicComponentOnInit()
    {
        var id = GetLayerId(Layer);
        var side = (id & (int)LayerId.OtherAll) != 0 ? (int)LayerId.OtherAll : (int)LayerId.PlayerAll;
        var others = Engine
            .Graphics.In(GraphicGroup.Character)
            .OfType<AdvGraphicObjectCharacter>()
            .Where(other => other != this && (GetLayerId(other.Layer) & side) != 0)
            .ToArray();
        MaskData = MaskOf(ownMask = GetMaskName(Layer, others.Length));
        Owner.Rect.Pin(new(.5f, 0), default, MaskData.size);
        var ui = new UiKit(World);
        shadow = ui.Picture(Shadow);
        shadow.Owner.SetParent(Owner);
        // The middle of the picture.
        shadow.Owner.Rect.AnchorMin = shadow.Owner.Rect.AnchorMax = new(.5f, (1 - Below) / 2);
        view = ui.Figure(MaskData.size.X, MaskData.size.Y);
        view.ComesAtOnce = true;
        view.StandOn(shadow, ShadowWidth);
        view.Form = Engine.Params.Get<int?>(StoryDemo.HeroForm);
        view.Owner.SetParent(Owner);
        view.Owner.Rect.Stretch();
        view.Owner.Rect.AnchorMin = new(0, -Below);
        ResetCharaTextureScale();

        if (SizeWord(id | others.Aggregate(0, static (all, other) => all | GetLayerId(other.Layer)), side) is not { } word)
            return;
        foreach (var other in others)
            other.UpdateMask(other.ownMask = word);
    }

    protected override void ChangeResourceOnDraw(ScenarioRow graphic, float fadeTime)
    {
        (face, pose, Pattern) = ((Expression)graphic.Int("FaceNo"), (CharacterPose)graphic.Int("PoseNo", 0), graphic["Pattern"]);
        (thing, way) = (graphic.Text("Thing", ""), graphic.Text("Hands", ""));
        // Seen on a screen or through a glass: the face is in the middle, and the picture lies lower.
        var isRemote = graphic["ShaderType"] == "CRT";
        view.Owner.Rect.AnchoredPosition = new(0, isRemote ? -RemoteDrop : 0);
        SetCharaTextureScale(
            graphic.Vector2("FaceScale", Vector2.One),
            isRemote ? new(.5f, FaceHeight) : graphic.Vector2("FaceOffset", new(.5f))
        );
        // An unknown name changes nothing.
        var look = AssetHolderRoot
            .Instance.StoryDemoHolder.GetAssetMaster()
            ?.maskMaterials.Find(one => one.name == graphic["MaterialName"]);
        view.Picture.Shader = look?.shader ?? "UiTarget";
        shadow.Enabled = look == null;
        var id = graphic.Int("CharaId");
        if (characterId == id)
        {
            Behave();
            return;
        }
        characterId = id;
        Run(Steps());

        IEnumerator Steps()
        {
            yield return view.Show(id, Motion(pose).Then, side * TurnToOthers);
            Behave();
        }
    }

    /// <summary>Turns a little towards the speaker, or towards the others while there is no speaker.</summary>
    private void Attend()
    {
        if (view.Animator is not { } body || !body.Exists() || body.Owner.Get<FigureLife>() is not { } life)
            return;
        static float PlaceOf(AdvGraphicObjectCharacter person) => person.Layer.Owner.Rect.AnchoredPosition.X;
        var others = Engine.Graphics.In(GraphicGroup.Character).OfType<AdvGraphicObjectCharacter>().Where(other => other != this).ToArray();
        var (own, speaker) = (PlaceOf(this), Array.Find(others, static other => other.IsFocus));
        var interest = speaker != null ? PlaceOf(speaker) : others.Select(PlaceOf).DefaultIfEmpty(own).Average();
        side = Math.Clamp((interest - own) / Nearby, -1, 1);
        life.Words = IsFocus && Engine.Page.Status != PageStatus.None ? Engine.Page.Text : "";
        var facing =
            pose != CharacterPose.Run ? side * TurnToOthers
            : side > 0 ? -TurnAway
            : TurnAway;
        // A turn of this object turns the body: the flat picture and the shadow at the feet stay as they are.
        var (turn, before, softly) = (
            Transform.LocalRotation,
            view.Transform.LocalRotation,
            1 - MathF.Exp(-TurnSoftness * World.Clock.Delta)
        );
        foreach (var part in Owner.Children)
            part.Transform.LocalRotation = Quaternion.Conjugate(turn);
        body.Transform.LocalRotation = turn * Quaternion.Slerp(before * body.Transform.LocalRotation, Turn.Degrees(0, facing, 0), softly);
        // Hair and scarves fly away from the neighbours, and backwards between two.
        var (isFirst, isLast) = (
            Array.TrueForAll(others, other => PlaceOf(other) > own),
            Array.TrueForAll(others, other => PlaceOf(other) < own)
        );
        var lee = others.Length == 0 ? default : Vector3.Normalize(new((isLast ? 1 : 0) - (isFirst ? 1 : 0), 0, -.5f));
        if (body.Get<ClothMotion>() is { } cloth)
            cloth.Lee = Vector3.Lerp(cloth.Lee, lee, softly);
        gaze ??= new SceneObject("interest", view.Camera.Owner.Parent!);
        // A speaker's face must be seen, too.
        gaze.Transform.LocalPosition = new(side * Distance * (speaker != null ? 1 : SpeaksAside), Middle, Distance);
        life.Viewer =
            speaker == null && way is "Read" or "Leaf" && body.Owner.Get<BusyHands>()?.Thing is { } letter ? letter : gaze.Transform;
    }

    /// <summary>The speaker's light sinks and rises again, once in 41 frames.</summary>
    private void Pulse()
    {
        if (!IsFocus)
            return;
        focusFrame = (focusFrame + World.Clock.Delta * 60) % (focusUpdateFrame + 1);
        var rate = focusFrame / focusUpdateFrame;
        var back = rate < Falling ? rate / Falling : 1 - (rate - Falling) / (1 - Falling);
        Shader.Talk = 1 - back * (2 - back);
    }

    protected override void OnUpdate()
    {
        Pulse();
        Attend();
        if (!shadow.Enabled)
            view.Picture.Material?.Set("_Clock", (float)(World.Clock.Time % 60));
    }

    private void Behave()
    {
        if (view.Animator is not { } body || !body.Exists())
            return;
        body.Get<Figure>()?.Mood = face;
        // In the hand towards the others, so that they see it too; from the ends of a row in the free one.
        view.Hold(thing, way, isLeft: (LayerId)GetLayerId(Layer) is LayerId.PlayerLeft or LayerId.OtherCenter or LayerId.OtherRightEnd);
        var (once, then) = Motion(pose);
        if (once != "")
            view.Play(once, then);
        else if (body.StateName() != then)
            body.CrossFade(then, .25f);
    }

    protected override void OnEffectColorsChange(Color color)
    {
        view.Picture.Color = color;
        Owner.Get<CharacterShader>()?.Base = color;
    }

    /// <summary>The speaker's picture pulses.</summary>
    public void SetFocus(bool isFocus, bool isForceUpdate = false)
    {
        if (IsFocus == isFocus && !isForceUpdate)
            return;
        IsFocus = isFocus;
        (focusFrame, Shader.Talk) = (0, 1);
        if (isFocus)
            return;
        ResetFrameTexture();
        // A gesture ends with the words that it belongs to.
        if (thing == "")
            view.Hold("", way = "");
    }

    /// <param name="offset">Shares of what is seen normally; the middle is .5.</param>
    public void SetCharaTextureScale(Vector2 scale, Vector2 offset)
    {
        var (from, to) = (seen, new Vector3(offset, scale.Y));
        Stop(leaning);
        if (from == default)
            Look(to);
        else if (from != to)
            leaning = Tween.Run(this, MaskChangeTime, share => Look(Vector3.Lerp(from, to, share)), Eases.InOutSine);
    }

    /// <param name="part">The offset, and the scale.</param>
    private void Look(Vector3 part)
    {
        seen = part;
        var middle = new Vector2(0, Middle) + (new Vector2(part.X, part.Y) - new Vector2(.5f, .5f + Below / 2)) * SeenHeight;
        view.Look(new(middle.X, middle.Y + .11f, Distance), new(middle, 0), FieldOfView * (1 + Below) / part.Z);
    }

    public void ResetCharaTextureScale() => SetCharaTextureScale(Vector2.One, new(.5f));

    public void SetFrameTexture(string maskName) => UpdateMask(maskName);

    public void ResetFrameTexture() => UpdateMask(ownMask);

    public void UpdateMask(string maskName)
    {
        MaskData = MaskOf(maskName);
        Stop(sizing);
        sizing = Tween.Between(this, Owner.Rect.SizeDelta, MaskData.size, MaskChangeTime, size => Owner.Rect.SizeDelta = size);
    }

    /// <summary>A mark that stayed where its owner stood goes with the owner.</summary>
    protected override void OnDestroy() => RemoveEmotion();

    public void SetEmotion(SceneObject mark)
    {
        RemoveEmotion();
        emotionObj = mark;
    }

    public void RemoveEmotion()
    {
        if (emotionObj.Exists())
            emotionObj.Parent!.Destroy();
        emotionObj = null;
    }

    private static MaskData MaskOf(string name) => AssetHolderRoot.Instance.StoryDemoHolder.GetAssetMaster()!.GetMaskData(name);

    /// <summary>How those who are there already make room, by the places that are taken on a side.</summary>
    private static string? SizeWord(int taken, int side)
    {
        var (centre, pair, row) =
            side == (int)LayerId.OtherAll
                ? (
                    (int)LayerId.OtherCenter,
                    (int)(LayerId.OtherLeft | LayerId.OtherRight),
                    (int)(LayerId.OtherLeftEnd | LayerId.OtherCenter | LayerId.OtherRightEnd)
                )
                : (
                    (int)LayerId.PlayerCenter,
                    (int)(LayerId.PlayerLeft | LayerId.PlayerRight),
                    (int)(LayerId.PlayerLeftEnd | LayerId.PlayerCenter | LayerId.PlayerRightEnd)
                );
        return taken == centre ? "Large"
            : (taken & pair) != 0 && (taken & ~pair) == 0 ? "Middle"
            : (taken & row) != 0 && (taken & ~row) == 0 ? "Small"
            : null;
    }
}
