/*
 * Shows one fighter on screen: his body and clip, the tint on his figure, his effects, camera
 * filters and sounds. Pose and colour calls only record what an action wants; Update applies them
 * once a frame after the battle's ticks, while effects, filters and sounds go straight to the ring
 * or the sound player. The wanted fields hold what was asked for, the shown fields what the
 * animator and figure were last given, and comparing them decides whether anything changes.
 */
using Vortan.Assets.Bundles;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Core;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;
using Vortan.Game.Ui;
using Vortan.Look;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>The visible body of one fighter: it follows the battle's own one and shows what its actions ask for.</summary>
public sealed class FighterView : IKelvoDriver
{
    /// <summary>
    /// The first two are fade lengths in seconds, into an action's clip and into walking or
    /// standing. MostDrift is how many seconds a clip may stray from its action, LeastWalk the
    /// movement below which he stands.
    /// </summary>
    private const float TakeOver = .08f, BackToGuard = .16f, MostDrift = .12f, LeastWalk = .012f;

    private readonly BattleRing ring;
    private readonly CharacterBase chara;
    private readonly Animator animator;
    private readonly Figure? figure;
    /// <summary>
    /// Keeps null too, so a node that the body lacks is searched for only once.
    /// </summary>
    private readonly Dictionary<CharacterNode.Id, Transform?> nodes = [];
    private readonly List<(Keys.Effect Key, SceneObject Instance)> effects = [];
    /// <summary>
    /// An empty wantedClip means that no action poses him and Walk chooses the clip.
    /// </summary>
    private string wantedClip = "", shownClip = "";
    /// <summary>
    /// clipTime is counted along in Pose rather than read from the animator.
    /// </summary>
    private float wantedTime, wantedSpeed = 1, clipTime;
    private Color status = Color.Clear, shownStatus = Color.Clear;

    public FighterView(BattleRing ring, CharacterBase chara, BattleCast cast, int side)
    {
        (this.ring, this.chara, Cast) = (ring, chara, cast);
        Body = cast.Model.Build(ring.Owner, side);
        figure = Body.Get<Figure>();
        animator = Body.Add(new Animator { DeltaTime = () => ring.Delta * (IsStunned ? 0 : 1) });
        foreach (var clip in cast.Clips) animator.AddState(clip.Name, clip);
        // A random start keeps idle fighters from moving in step.
        animator.Play("Idle", normalizedTime: ring.World.Random.NextSingle());
        // Pose compares with this, so without it the first frame would fade from Idle into Idle.
        shownClip = "Idle";
        Body.Active = false;
        Color = Color.Hex(Emblem.Attributes[cast.Attribute].Top);
        Sounds = ring.Owner.Add(new CharacterSoundPlayer(chara.field.battle, cast.Data));
        Sounds.SetBodySize(cast.Size);
    }

    public CharacterBase Chara => chara;
    public BattleCast Cast { get; }
    public SceneObject Body { get; }
    public CharacterSoundPlayer Sounds { get; }
    /// <summary>Of his energy, shots and sparks.</summary>
    public Color Color { get; }
    /// <summary>A blow holds both bodies for a moment: that is its weight.</summary>
    public float Stun { get; set; }
    private bool IsStunned => Stun > 0;

    public Vector3? GetNodePosition(CharacterNode.Id node) => Node(node)?.Position;

    /// <summary>
    /// Null and None stand for the body's root. Any other node is found by its enum name, so those
    /// names have to match the objects in the model.
    /// </summary>
    public Transform? Node(CharacterNode.Id node)
    {
        if (node is CharacterNode.Id.Null or CharacterNode.Id.None) return Body.Transform;
        if (!nodes.TryGetValue(node, out var found)) nodes[node] = found = Body.FindDeep(node.ToString())?.Transform;
        return found;
    }

    public void ChangePose(string clip, float seconds, float speed, float blendRate) => (wantedClip, wantedTime, wantedSpeed) = (clip, seconds, speed);
    public void EndPose() => wantedClip = "";

    public void ActivateMotionCamera(string clip, float seconds, Vector3 offset, Vector3 blend) => ring.Camera.Film(this, clip, seconds, blend);
    public void DeactivateMotionCamera() => ring.Camera.Release(this);

    public void GenerateEffect(Keys.Effect key, float startingSeconds)
    {
        // Here None means no parent at all, although Node would answer with the root.
        var parent = key.positionParentNode.nodeId == CharacterNode.Id.None ? null : Node(key.positionParentNode.nodeId)?.Owner;
        if (ring.Effects.Play(key.template.reference!, Color, Node(key.launcherNode.nodeId)?.Position ?? chara.chest, chara.rotation, parent, this) is { } instance) effects.Add((key, instance));
    }

    public void StopEffect(Keys.Effect key)
    {
        // Backwards, because RemoveAt moves the later entries down. One key may have started
        // several instances, and all of them end here.
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            if (effects[i].Key != key) continue;
            ring.Effects.Stop(effects[i].Instance);
            effects.RemoveAt(i);
        }
    }

    public void SetFilter(Keys.Filter key, bool isEnable, float progress, float secondsLeft)
    {
        // A filter that ends, or has no curve points, gives 0, which takes blur and darkness away
        // again.
        var value = isEnable && key.value.Keys.Count > 0 ? key.value.Evaluate(progress) : 0;
        switch (key.filterType)
        {
            case Keys.Filter.FilterType.Shake: ring.Camera.Shake(value * key.rangeDegree.X); break;
            case Keys.Filter.FilterType.Radial when chara.teamManager.isLocalTeam: ring.Camera.Blur = value; break;
            case Keys.Filter.FilterType.Blackout: ring.Darkness = value; break;
        }
    }

    public void SetMaterial(Keys.Material key, bool isEnable, float progress)
    {
        // The tint loses up to 60% of its alpha on the way: at progress .5 an alpha of .8 becomes
        // .56.
        if (key.type == Keys.Material.MaterialType.Color) status = isEnable ? key.statusColor.WithAlpha(key.statusColor.A * (1 - progress * .6f)) : Color.Clear;
    }

    public void PlaySound(Keys.Sound.CueSheetType cueSheetType, int cueId, Keys.Sound.StopTrigger stopTrigger, Keys.Sound.Filter filter)
    {
        var language = AssetBundleManagerVortan.Instance.voiceLanguage;
        // Japanese-only sounds are left out just for English, English-only ones just for Japanese;
        // a listener with any other language hears both kinds.
        if (filter == Keys.Sound.Filter.JPN_Only ? language != LanguageKind.English : filter != Keys.Sound.Filter.ENG_Only || language != LanguageKind.Japanese) Sounds.Play(cueSheetType, cueId, stopTrigger);
    }

    public void StopSound(Keys.Sound.StopTrigger stopTrigger) => Sounds.StopSoundByCustomId((uint)stopTrigger);

    /// <summary>After the battle's ticks of this frame.</summary>
    internal void Update(float seconds)
    {
        var isSeen = chara.active && chara.visible;
        if (Body.Active != isSeen) Body.Active = isSeen;
        // While he is hidden nothing below runs, so his stun doesn't run down either.
        if (!isSeen) return;
        // Place gives 0 to 1 across the picture: .8 becomes a pan of .3, and whoever is outside
        // stays at half a side.
        Sounds.Pan = Math.Clamp(ring.Camera.Place(chara.chest).X - .5f, -.5f, .5f);
        Stun = Math.Max(0, Stun - seconds);
        (Body.Transform.LocalPosition, Body.Transform.LocalRotation) = (chara.position, chara.rotation);
        if (shownStatus != status && figure != null) figure.Status = shownStatus = status;
        Pose(seconds);
    }

    private void Pose(float seconds)
    {
        var clip = wantedClip != "" ? wantedClip : Walk();
        var isAction = wantedClip != "";
        // Has to advance exactly as the animator does, with the same delta, speed and halt during
        // a stun; otherwise the drift below would be measured wrongly.
        clipTime += ring.Delta * (isAction ? wantedSpeed : 1) * (IsStunned ? 0 : 1);
        // With the action at 1.00 s, a clip at .92 runs on, but one at .85 is faded in anew at
        // 1.00. In a stun the clip stands still on purpose, so drift doesn't count then.
        if (clip == shownClip && (!isAction || MathF.Abs(wantedTime - clipTime) < MostDrift || IsStunned)) return;
        animator.Speed = isAction ? wantedSpeed : 1;
        animator.CrossFade(clip, isAction ? TakeOver : BackToGuard, startSeconds: isAction ? wantedTime : 0);
        (shownClip, clipTime) = (clip, wantedTime);
    }

    private string Walk()
    {
        var way = chara.currentMovement;
        if (way.LengthSquared() < LeastWalk * LeastWalk) return "Idle";
        // The larger axis wins and a tie goes to front or back: X .05 with Z -.05 is MoveBack.
        // Positive X is his left.
        if (MathF.Abs(way.Z) >= MathF.Abs(way.X)) return way.Z > 0 ? "MoveFront" : "MoveBack";
        return way.X > 0 ? "MoveLeft" : "MoveRight";
    }
}
