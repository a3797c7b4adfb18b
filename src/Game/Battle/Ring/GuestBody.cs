/*
 * Gives a companion a body in the scene that answers the same action calls as a fighter, but only
 * with poses, effects and sounds of its own. The constructor makes the scene object, its animator
 * and an invisible model; Build must follow once the properties are set. From then on pose calls
 * drive the animator, effect calls go through this body's own effects, and LateUpdate has to run
 * after the frame's pose is taken.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>A companion's body. It plays actions without taking part in the fight.</summary>
internal sealed class GuestBody : BodyDriver, IKelvoDriver
{
    private readonly Animator animator;
    private readonly ShownEffects effects;
    private readonly Color color;
    /// <summary>
    /// Name of the clip or state started last, empty once a pose has ended. ChangePose compares
    /// with it to tell a new pose from a repeated call.
    /// </summary>
    private string shown = "";

    public GuestBody(
        SceneObject parent,
        string name,
        ModelOrderData figure,
        IEnumerable<MotionClip> clips,
        BattleEffects effects,
        Color color,
        TeamManager team
    )
    {
        (this.effects, this.color) = (new(effects, team), color);
        Body = new SceneObject(name, parent);
        animator = Body.Add(new Animator());
        foreach (var clip in clips)
            animator.AddState(clip.Name, clip);
        Model = Body.Add(new CharacterModelManager { isVisible = false });
        Figure = figure;
    }

    public SceneObject Body { get; }
    public override CharacterModelManager Model { get; }

    public required CharacterSoundPlayer Sounds { get; init; }

    protected override Quaternion Facing => Body.Transform.Rotation;

    /// <summary>The time in which the body moves; the world's when null.</summary>
    public Func<float>? DeltaTime
    {
        set
        {
            // Both get the same source, so that the model's own movement keeps step with the
            // animation.
            animator.DeltaTime = value;
            Model.SetDeltaTimeDelegate(value);
        }
    }

    private ModelOrderData Figure { get; }

    /// <summary>After everything about the model has been set.</summary>
    public void Build()
    {
        Model.Initialize(Figure);
        Body.Add(new Figure());
    }

    public void ChangePose(string clip, float seconds, float speed, float comesIn, PoseBlend blend)
    {
        // A repeated call for the same clip changes nothing: the animator runs on by itself, and a
        // new start time or speed is ignored. Without this, each call would begin the cross-fade
        // again.
        if (shown == clip)
            return;
        (shown, animator.Speed) = (clip, speed);
        animator.CrossFade(clip, comesIn, startSeconds: seconds, blend: blend);
    }

    /// <summary>
    /// The animator keeps its last clip until something else is started. Clearing the name only
    /// lets the same clip begin anew.
    /// </summary>
    public void EndPose(float goesOut, PoseBlend blend) => shown = "";

    /// <summary>
    /// The effect takes this body's own colour, whatever inColorsOfOpponent says, since no opponent
    /// is known here.
    /// </summary>
    public void GenerateEffect(Keys.Effect key, float startingSeconds, bool inColorsOfOpponent = false) =>
        effects.Generate(key, startingSeconds, color, Model, Body.Transform.Rotation);

    public void StopEffect(Keys.Effect key) => effects.Stop(key);

    public void ChangeAnimatorState(int layerIndex, string stateName, float mergeTime, float startingTime)
    {
        shown = stateName;
        animator.CrossFade(stateName, mergeTime, startSeconds: startingTime);
    }

    public void PlaySound(Keys.Sound.CueSheetType cueSheetType, int cueId, Keys.Sound.StopTrigger stopTrigger, Keys.Sound.Filter filter) =>
        Sounds.Play(cueSheetType, cueId, stopTrigger);

    public void StopSound(Keys.Sound.StopTrigger stopTrigger) => Sounds.StopSoundByCustomId((uint)stopTrigger);

    /// <summary>After the body has taken its pose for this frame.</summary>
    internal void LateUpdate() => KeepHeldNodes();
}
