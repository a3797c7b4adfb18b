using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;

namespace Vortan.Battle.Actions;

/// <summary>
/// Everything that an action shows or sounds, for one body. Nothing here may change the battle, and a battle without a
/// window has a driver that does nothing.
/// </summary>
public interface IKelvoDriver
{
    /// <summary>The visible body; null without a window.</summary>
    CharacterModelManager? Model => null;

    /// <summary>Called in every frame of a motion key.</summary>
    /// <param name="comesIn">Seconds in which the body changes over to the motion.</param>
    void ChangePose(string clip, float seconds, float speed, float comesIn, PoseBlend blend) { }

    /// <summary>The motion is over, and the body stands or walks again unless another one follows at once.</summary>
    void EndPose(float goesOut, PoseBlend blend) { }

    /// <summary>How the body stands while no motion plays.</summary>
    void ChangeAnimatorState(int layerIndex, string stateName, float mergeTime, float startingTime) { }

    void ActivateMotionCamera(string clip, float seconds, Vector3 offset, Vector3 positionRotationScaleBlend, bool begins) { }
    void DeactivateMotionCamera() { }

    /// <summary>Another fighter holds this body: the usual view returns until it is released.</summary>
    void SetCameraAnimatorEnabled(bool enabled) { }

    /// <summary>Moves the player's camera to a side of the fighter: -1 left, 1 right.</summary>
    void SetPlayerCameraSide(float side) { }

    /// <summary>One of so many, by the pictures' own luck: the battle's has nothing to do with it.</summary>
    int Choose(int count) => 0;

    /// <param name="key">Identifies what it shows, for <see cref="StopEffect"/>.</param>
    void GenerateEffect(Keys.Effect key, float startingSeconds, bool inColorsOfOpponent = false) { }
    void ScaleEffect(Keys.Effect key, Vector3 scale) { }
    void StopEffect(Keys.Effect key) { }

    /// <summary>For effects that are solid things.</summary>
    void SetEffectMaterial(Keys.Effect key, MaterialControlData control, float progress) { }

    /// <returns>The number by which this one is moved and removed.</returns>
    int BringThing(ShowThing thing) => 0;

    /// <param name="seconds">The moment of its way.</param>
    void MoveThing(ShowThing thing, int number, float seconds) { }
    void RemoveThing(ShowThing thing, int number) { }

    /// <summary>Degrees around the ring from which the background looks best behind the body. Null without a window.</summary>
    float? ChooseSight() => null;

    /// <summary>The action needs the picture for itself; null gives everything back.</summary>
    void HideHud(HideHud.Range? range) { }

    /// <summary>Everything that the body's team has in the air now, shots included. Later effects are seen.</summary>
    void SetEffectsVisible(bool isVisible) { }

    /// <summary>Hides what can be seen of a team's effects until the same command shows it again.</summary>
    void HideEffectsOf(TeamManager team, KelvoScriptBase command, bool isHidden) { }

    /// <param name="progress">Share of the key that has passed: the place on its curves.</param>
    void SetFilter(Keys.Filter key, bool isEnable, float progress, float secondsLeft) { }
    void ResetCameraFilter() { }
    void SetMaterial(Keys.Material key, bool isEnable, float progress) { }
    void SetWind(float degree, float power) { }
    void StartGeneratingAfterImage(int limitCount, int frequencyFrame) { }
    void EndGeneratingAfterImage(bool destroyImmediately) { }
    void PlayGhostAnimation(GhostAnimationData data) { }

    void PlaySound(Keys.Sound.CueSheetType cueSheetType, int cueId, Keys.Sound.StopTrigger stopTrigger, Keys.Sound.Filter filter) { }
    void StopSound(Keys.Sound.StopTrigger stopTrigger) { }

    /// <summary>Lets all that is heard of the body echo through the ring, 0 to 1.</summary>
    void SetEcho(float level) { }

    /// <summary>A place of the skeleton; null when there is none to be seen.</summary>
    Vector3? GetNodePosition(CharacterNode.Id node) => null;

    /// <summary>
    /// From where the body is seen now to one of its joints, in the body's own directions. A slow picture stands behind the fight, which
    /// goes on several steps.
    /// </summary>
    Vector3? GetNodeOffset(CharacterNode.Id node) => null;
    Quaternion? GetNodeRotation(CharacterNode.Id node) => null;

    /// <summary>Without a model, all joints are assumed to exist.</summary>
    bool HasNode(CharacterNode.Id node) => true;

    /// <summary>A node stays where it is in the world while the next motion comes in, or follows its body again.</summary>
    void HoldNode(CharacterNode.Id node, bool isHeld) { }

    /// <summary>Whether the player's camera stands to the left of the fighter; null without a window. Only pictures may depend on it.</summary>
    bool? IsCameraOnLeft => null;
}

public sealed class NoDriver : IKelvoDriver
{
    internal static readonly NoDriver Instance = new();
}
