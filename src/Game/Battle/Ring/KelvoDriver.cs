/*
 * Turns the requests of one fighter's actions into changes of the fighter's view and of the ring
 * that all fighters share. Poses, sounds and HUD wishes go to the view; effects and things are
 * kept here for this fighter; films, shakes and filters go to the ring's one camera, which decides
 * whose film is shown. Timed requests arrive with a progress or a time, at which their curves are
 * read. LateUpdate finishes the frame and must come after the body's pose.
 */
using Vortan.Assets.Bundles;
using Vortan.Assets.Sounds;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>Shows and plays what one fighter's actions ask for: on the body, around it and on the whole picture.</summary>
public sealed class KelvoDriver(BattleRing ring, FighterView view) : BodyDriver, IKelvoDriver
{
    private readonly ShownEffects effects = new(ring.Effects, view.Chara.teamManager);
    /// <summary>
    /// For each command that is hiding a team's effects, the action that ends its hiding.
    /// </summary>
    private readonly Dictionary<KelvoScriptBase, System.Action> hidden = [];

    internal ThingViews Things { get; } = new(ring, view);

    public override CharacterModelManager Model => view.Model;

    protected override Quaternion Facing => view.Chara.rotation;

    /// <summary>
    /// An offset of exactly zero counts as the right side.
    /// </summary>
    public bool? IsCameraOnLeft => ring.Camera.defaultCameraController.cameraOffsetXRate < 0;

    public void ChangePose(string clip, float seconds, float speed, float comesIn, PoseBlend blend) =>
        view.Move(clip, seconds, speed, comesIn, blend);

    public void EndPose(float goesOut, PoseBlend blend) => view.EndMove(goesOut, blend);

    public void ChangeAnimatorState(int layerIndex, string stateName, float mergeTime, float startingTime) =>
        view.Stand(layerIndex, stateName, mergeTime, startingTime);

    /// <summary>
    /// The request may leave the picture as it is: the camera ignores clips it can't find, and
    /// another fighter's film may keep its place.
    /// </summary>
    public void ActivateMotionCamera(string clip, float seconds, Vector3 offset, Vector3 blend, bool begins) =>
        ring.Camera.ActivateMotionCamera(view, view.WayOf(clip), seconds, offset, blend, begins);

    public void DeactivateMotionCamera() => ring.Camera.DeactivateMotionCamera(view);

    public void SetCameraAnimatorEnabled(bool enabled) => ring.Camera.SetAnimatorEnabled(view, enabled);

    /// <summary>
    /// The side is a share of the limit: -1 asks for the full limit on the negative side, 0 for the
    /// middle, .5 for half the limit.
    /// </summary>
    public void SetPlayerCameraSide(float side) => ring.Camera.defaultCameraController.externalGoalX = side * PlayerCamera.cameraLimitX;

    /// <summary>
    /// Gives a number from 0 to count - 1, so it can serve directly as an index.
    /// </summary>
    public int Choose(int count) => view.Body.World.Random.Next(count);

    public void GenerateEffect(Keys.Effect key, float startingSeconds, bool inColorsOfOpponent = false)
    {
        // Stays null without a target or without a view of it. Body and colour then both fall back
        // to this fighter.
        var opponent = view.Chara.GetTargetChara() is { } target ? ring.ViewOf(target) : null;
        var of = key.fromOpponent && opponent != null ? opponent : view;
        // A hidden body stays where it was last seen, but its effects belong to where the fighter is now.
        if (!of.Body.Active)
            (of.Body.Transform.LocalPosition, of.Body.Transform.LocalRotation) = (of.Chara.position, of.Chara.rotation);
        // Body and colour are chosen separately: an effect with fromOpponent sits on the
        // opponent's model, yet keeps this fighter's colour unless inColorsOfOpponent is set as
        // well.
        effects.Generate(
            key,
            startingSeconds,
            inColorsOfOpponent && opponent != null ? opponent.Color : view.Color,
            of.Model,
            of.Chara.rotation,
            ring.Camera.Transform
        );
    }

    public void ScaleEffect(Keys.Effect key, Vector3 scale) => effects.Scale(key, scale);

    public void SetEffectMaterial(Keys.Effect key, MaterialControlData control, float progress) =>
        effects.SetMaterial(key, control, progress);

    public int BringThing(ShowThing thing) => Things.Bring(thing);

    public void MoveThing(ShowThing thing, int number, float seconds) => Things.Move(thing, number, seconds);

    public void RemoveThing(ShowThing thing, int number) => Things.Remove(thing, number);

    /// <summary>
    /// Picks one of the stage's sights at random and adds the turn of the stage's setting, so that
    /// the result fits the stage as it is placed. Null when the stage has none.
    /// </summary>
    public float? ChooseSight() =>
        ring.StageModel.Sights is { Length: > 0 } sights ? sights[Choose(sights.Length)] + ring.Setting.stage.Turn : null;

    public void StopEffect(Keys.Effect key) => effects.Stop(key);

    /// <summary>
    /// A null range takes the wish back. Any range other than All hides the special arts only.
    /// </summary>
    public void HideHud(HideHud.Range? range) =>
        view.HudWish =
            range == null ? VisibleKind.Show
            : range == Vortan.Battle.Actions.HideHud.Range.All ? VisibleKind.Hide
            : VisibleKind.HideSpecialArts;

    public void SetEffectsVisible(bool isVisible) => ring.Effects.SetVisible(view.Chara.teamManager, isVisible);

    public void HideEffectsOf(TeamManager team, KelvoScriptBase command, bool isHidden)
    {
        // An earlier hiding by the same command is ended first. Otherwise a second call with
        // isHidden would overwrite its action, and those effects could no longer be shown again. A
        // call to show what this command never hid does nothing.
        if (hidden.Remove(command, out var show))
            show();
        if (isHidden)
            hidden[command] = ring.Effects.Hide(team);
    }

    public void SetFilter(Keys.Filter key, bool isEnable, float progress, float secondsLeft)
    {
        // Curves are read at the progress of the call, so a filter that changes over time has to
        // be set again as it goes on.
        float At(Curve curve) => Value(curve, progress);
        var center = new Vector2(At(key.centerX), At(key.centerY));
        switch (key.filterType)
        {
            case Keys.Filter.FilterType.Shake:
                // The curve scales the range before it becomes radians: a range of 2 degrees at a
                // value of .5 shakes by 1 degree, about .017. Zero seconds end the shaking, as the
                // camera holds still once no time is left.
                ring.Camera.SetShaking(
                    isEnable ? secondsLeft : 0,
                    key.rangeDegree * (float.DegreesToRadians(1) * At(key.value)),
                    key.frequency,
                    key.frequencyDeflection
                );
                break;
            case Keys.Filter.FilterType.Radial:
                // The camera stores this for the kind of view it shows now, film or usual view,
                // and drops it when the other kind takes over.
                ring.Camera.SetRadialFilter(new(isEnable, At(key.value), center));
                break;
            // Darkness is a share from 0 to 1, so a curve value of 1.4 counts as 1. Switching off
            // sets it to 0 at once, without a fade.
            case Keys.Filter.FilterType.Blackout:
                (ring.DarkColor, ring.Darkness) = (key.color, isEnable ? Math.Clamp(At(key.value), 0, 1) : 0);
                break;
            case Keys.Filter.FilterType.Gradation:
                // Blend modes are matched by name, ignoring case; the two whose names need an
                // underscore are spelled out. A mode without a namesake in the engine's enum makes
                // Enum.Parse throw.
                ring.Camera.SetGradientFilter(
                    new(
                        isEnable,
                        key.gradientColor,
                        Enum.Parse<BlendMode>(
                            key.blendMode switch
                            {
                                Keys.Filter.BlendMode.HighLight => "HIGH_LIGHT",
                                Keys.Filter.BlendMode.ReverseSub => "REVERSE_SUB",
                                var mode => mode.ToString(),
                            },
                            ignoreCase: true
                        ),
                        key.calcMode == Keys.Filter.CalcMode.Linear
                            ? ColorFadeGradationFilter.CalcMode.LINEAR
                            : ColorFadeGradationFilter.CalcMode.CIRCLE,
                        At(key.start),
                        At(key.end),
                        center,
                        At(key.fade),
                        At(key.rotation)
                    )
                );
                break;
        }
    }

    public override void SetMaterial(Keys.Material key, bool isEnable, float progress)
    {
        base.SetMaterial(key, isEnable, progress);
        // The view's Glow runs only when an aura ends, and after the base class has dealt with the
        // material.
        if (key.type == Keys.Material.MaterialType.Aura && !isEnable)
            view.Glow();
    }

    /// <summary>
    /// Clears the two filters of the view that is shown now. Shaking and darkness stay as they are.
    /// </summary>
    public void ResetCameraFilter()
    {
        ring.Camera.SetRadialFilter(default);
        ring.Camera.SetGradientFilter(default);
    }

    /// <summary>Only the opponent has a ghost's second body.</summary>
    public void PlayGhostAnimation(GhostAnimationData data)
    {
        if (view == ring.Enemy)
            ring.Ghost?.PlayAnimation(data);
    }

    public void PlaySound(Keys.Sound.CueSheetType cueSheetType, int cueId, Keys.Sound.StopTrigger stopTrigger, Keys.Sound.Filter filter)
    {
        var language = AssetBundleManagerVortan.Instance.voiceLanguage;
        // JPN_Only is silent only in English and ENG_Only only in Japanese; a sound with another
        // filter plays in every language.
        if (
            filter == Keys.Sound.Filter.JPN_Only
                ? language != LanguageKind.English
                : filter != Keys.Sound.Filter.ENG_Only || language != LanguageKind.Japanese
        )
            view.Sounds.Play(cueSheetType, cueId, stopTrigger);
    }

    public void StopSound(Keys.Sound.StopTrigger stopTrigger) => view.Sounds.StopSoundByCustomId((uint)stopTrigger);

    public void SetEcho(float level) => view.Sounds.SetSendLevel(SoundPlayer.EchoBus, level);

    /// <summary>After the body has taken its pose for this frame.</summary>
    internal void LateUpdate()
    {
        // Effects take their turn last, after this frame's things and held nodes.
        Things.LateUpdate();
        KeepHeldNodes();
        effects.LateUpdate();
    }
}
