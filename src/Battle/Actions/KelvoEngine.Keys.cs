/*
 * Carries out a single timeline key for the frame it is given. HandleKey works out the time within
 * the key and chooses by the type of its data, passing larger jobs to HandleMotion, HandleCamera,
 * HandlePosition and the methods for evaluators, opponents and locks. The caller keeps
 * temporaryValue for the key between calls: motions mark in it that they are leaving, cameras
 * store the chosen clip, and locks the index of the held fighter. InterruptHandleKey takes back
 * camera and Hide keys while an action is suspended and applies them again afterwards.
 */
using Vortan.Battle.Actors;
using Vortan.Engine.Animation;

namespace Vortan.Battle.Actions;

// What each kind of key does. Pictures and sounds go to the driver; blows, shots and places belong to the battle.
public sealed partial class KelvoEngine
{
    /// <summary>
    /// ShortestWay is the distance to the target that a Position key leaves at least.
    /// </summary>
    internal const float FramesPerSecond = 60,
        ShortestWay = 1;

    /// <summary>The hit after which the phase may end.</summary>
    private Keys.KeyImplBase? lastHit;

    internal void HandleKey(TimelineKey key, float frame, KeyHandlingFlag flags, ref int temporaryValue)
    {
        // A key without length counts as one frame, which keeps the divisions by length valid. A
        // key that starts at 20 with length 10 has time 5 at frame 25, half of its way.
        float start = key.frameRange.start,
            length = Math.Max(key.frameRange.length, 1),
            time = frame - start;
        // A skipped key counts as started, so one-time cases such as sounds, shots and hitboxes
        // still happen. Cases that must not do so test OnEnter or OnSkip themselves.
        bool isEnd = (flags & KeyHandlingFlag.OnTerminate) != 0,
            isStart = (flags & (KeyHandlingFlag.OnEnter | KeyHandlingFlag.OnSkip)) != 0;
        // Cases are tried in order, and a key whose condition fails and that fits no later case
        // does nothing.
        switch (key.data)
        {
            case Keys.Motion motion:
                HandleMotion(motion, time, length, flags, ref temporaryValue);
                break;
            case Keys.State state when isStart:
                driver.ChangeAnimatorState(state.layerId, state.stateName, state.mergeTime, state.startingNormalizedTime);
                break;
            case Keys.Camera camera:
                HandleCamera(camera, time, length, flags, ref temporaryValue);
                break;
            case Keys.Effect effect when isEnd:
                driver.StopEffect(effect);
                break;
            // A late entry starts the effect further on: time 3 with startingFrame 9 gives 12 / 60
            // = 0.2 seconds.
            case Keys.Effect effect when (flags & KeyHandlingFlag.OnEnter) != 0 && effect.template.reference != null:
                driver.GenerateEffect(effect, (time + effect.startingFrame) / FramesPerSecond);
                break;
            // An engine without a fighter of its own fires in the name of the team's active one,
            // but from its own hand, or from its body's chest when the driver knows no such place.
            case Keys.Projectile projectile when (chara ?? team?.activeChara as CharacterBase) is { } shooter:
                if (isEnd)
                    shooter.field.shots.OnKeyEnd(shooter, projectile);
                else if (isStart && projectile.template.reference != null)
                    shooter.field.shots.Fire(
                        shooter,
                        projectile,
                        projectile == lastHit,
                        (key.frameRange.end - frame) / FramesPerSecond,
                        companionsHand: chara == null ? driver.GetNodePosition(projectile.launcherNode.nodeId) ?? body!.chest : null
                    );
                break;
            // An engine without a team passes this test too; only a team known not to be local is
            // left out.
            case Keys.Filter filter when !filter.forPlayerOnly || team?.isLocalTeam != false:
                driver.SetFilter(
                    filter,
                    !isEnd && (flags & KeyHandlingFlag.OnSkip) == 0,
                    time / length,
                    isEnd ? 0 : (length - time) / FramesPerSecond
                );
                break;
            case Keys.Sound sound when isStart:
                driver.PlaySound(sound.cueSheetType, sound.cueId, sound.stopTrigger, sound.filter);
                break;
            case Keys.Material material:
                driver.SetMaterial(material, !isEnd && (flags & KeyHandlingFlag.OnSkip) == 0, time / length);
                break;
            // The end of the key sets the power to 0, so the wind does not blow on.
            case Keys.Wind wind when (flags & KeyHandlingFlag.OnSkip) == 0:
                driver.SetWind(Math.Clamp(wind.degree, 0, 360), isEnd ? 0 : Normalized(wind.power, time, length));
                break;
            case Keys.Hitbox hitbox when isStart && chara != null:
                chara.field.hits.AddHitContext(hitbox, chara, chara.GetTargetChara(), hitbox == lastHit);
                break;
            case Keys.Position position when !isEnd:
                // Only the stretch since the engine's currentFrame is walked, so currentFrame must
                // still hold the old frame here. On entry it begins at 0, and a key first handled
                // at its frame 2 makes up the way from 0 to 2.
                HandlePosition(position, (flags & KeyHandlingFlag.OnEnter) != 0 ? 0 : Math.Max(0, currentFrame - start), time, length);
                break;
            case Keys.Evaluator evaluator:
                HandleEvaluator(evaluator, flags);
                break;
            case Keys.Branch branch when !isEnd:
                // Called again in each frame of the key; ReserveBranch ignores the repeats.
                ReserveBranch(branch, frame);
                break;
            case Keys.Opponent opponent:
                HandleOpponent(opponent, flags);
                break;
            case Keys.Lock lck:
                HandleLock(lck, flags, ref temporaryValue);
                break;
            case Keys.Script { scriptObject.reference: { } command }:
                command.OnInvoke(new(this, frame, key.frameRange, flags, ref temporaryValue));
                break;
        }
    }

    private void InterruptHandleKey(TimelineKey key, KeyInterruptHandlingFlag flags)
    {
        var isSuspended = (flags & KeyInterruptHandlingFlag.OnSuspend) != 0;
        switch (key.data)
        {
            case Keys.Camera:
                driver.SetCameraAnimatorEnabled(!isSuspended);
                break;
            case Keys.Opponent { method: Keys.Opponent.Method.Hide } hide:
                // Suspending acts like the key's end and shows the opponent; resuming acts like a
                // frame of its body and hides the opponent again.
                HandleOpponent(hide, isSuspended ? KeyHandlingFlag.OnTerminate : KeyHandlingFlag.OnBody);
                break;
        }
    }

    /// <summary>
    /// An empty curve gives 0. Callers must rule out a length of 0.
    /// </summary>
    private static float Normalized(Curve curve, float time, float length) => curve.Keys.Count == 0 ? 0 : curve.Evaluate(time / length);

    /// <summary>A stretch of a clip in the key's time. Its first frames lead in from what was before, its last ones back to standing.</summary>
    private void HandleMotion(Keys.Motion motion, float time, float length, KeyHandlingFlag flags, ref int isLeaving)
    {
        if (motion.animationClip.reference is not { } clip)
            return;
        // Clip frames per key frame: 30 clip frames in a key of 60 play at 0.5. The minimum of 0.1
        // keeps the speed above zero if the end is not after the start.
        var ratio = Math.Max(motion.endFrame - motion.startFrame, 0.1f) / length;
        var head = motion.headBlendFrame == 0 ? 1 : Normalized(motion.headBlendCurve, time, motion.headBlendFrame);
        var tail =
            motion.tailBlendFrame == 0
                ? 1
                : Normalized(motion.tailBlendCurve, time - (length - motion.tailBlendFrame), motion.tailBlendFrame);
        // Head and tail serve only the decision about Idle below. With length 60, no head blend
        // and a tail of 10, a key cut off at 30 keeps head 1 and goes to Idle; at 55 head is 0 and
        // the tail curve decides.
        if (time > length - motion.tailBlendFrame)
            head = 0;
        if (time <= motion.headBlendFrame)
            tail = 0;
        var isEnd = (flags & KeyHandlingFlag.OnTerminate) != 0;
        if (isEnd || time > length - motion.tailBlendFrame)
            driver.EndPose(motion.tailBlendFrame / FramesPerSecond, new(motion.tailBlendCurve, IsOfOld: true));
        else
            driver.ChangePose(
                clip,
                (motion.startFrame + time * ratio) / FramesPerSecond,
                ratio,
                motion.headBlendFrame / FramesPerSecond,
                new(motion.headBlendCurve)
            );
        // Nothing has led back to standing.
        if (isEnd && Math.Max(head, tail) == 1)
            driver.ChangeAnimatorState(0, "Idle", 0, 0);

        // Joints are held once, in the first changed frame within the tail. After that isLeaving
        // is 1 and only the end of the key gets through, to release them.
        if (isLeaving == 1 ? !isEnd : (flags & KeyHandlingFlag.FrameChanged) == 0 || time <= length - motion.tailBlendFrame)
            return;
        isLeaving = 1;
        // Feet that stand firmly do not slide while the next motion comes in.
        foreach (
            var (node, isHeld) in (ReadOnlySpan<(CharacterNode.Id, bool)>)
                [
                    (CharacterNode.Id.g_C_Head, motion.ignoreTailBlendGCHead),
                    (CharacterNode.Id.g_C_Pelvis, motion.ignoreTailBlendGCPelvis),
                    (CharacterNode.Id.g_L_Hand, motion.ignoreTailBlendGLHand),
                    (CharacterNode.Id.g_R_Hand, motion.ignoreTailBlendGRHand),
                    (CharacterNode.Id.g_L_Foot, motion.ignoreTailBlendGLFoot),
                    (CharacterNode.Id.g_R_Foot, motion.ignoreTailBlendGRFoot),
                ]
        )
            if (isHeld)
                driver.HoldNode(node, !isEnd);
    }

    private void HandleCamera(Keys.Camera camera, float time, float length, KeyHandlingFlag flags, ref int temporaryValue)
    {
        if ((flags & KeyHandlingFlag.OnTerminate) != 0)
        {
            driver.DeactivateMotionCamera();
            return;
        }
        var clip = camera.animationClip.reference;
        if (camera.isRandomAnim && camera.randomAnimSize > 0)
        {
            // The choice is made once and kept in temporaryValue, or the clip would change from
            // frame to frame. The second test covers a key that is handled without having been
            // entered.
            if ((flags & KeyHandlingFlag.OnEnter) != 0 || temporaryValue == TimelineKeyHandler.NoTemporaryValue)
                temporaryValue = driver.Choose(camera.randomAnimSize);
            clip = camera.GetRandomAnimClip(temporaryValue)?.reference ?? clip;
        }
        if (clip == null)
            return;
        // The curve stays at its start until the last blendFrame frames. With length 60 and
        // blendFrame 15, time 45 reads it at 0 and time 54 at 0.6.
        float Blend(Curve curve) =>
            camera.blendFrame == 0
                ? 1
                : Math.Clamp(Normalized(curve, Math.Max(0, time - (length - camera.blendFrame)), camera.blendFrame), 0, 1);
        // The clip's range is stretched over the key: frames 10 to 50 over length 60 give frame
        // 30, or 0.5 seconds, at time 30.
        driver.ActivateMotionCamera(
            clip,
            (time * (camera.endFrame - camera.startFrame) / length + camera.startFrame) / FramesPerSecond,
            new(
                Normalized(camera.offsetX, time, length),
                Normalized(camera.offsetY, time, length),
                Normalized(camera.offsetZ, time, length)
            ),
            new(Blend(camera.positionBlendCurve), Blend(camera.rotationBlendCurve), Blend(camera.scaleBlendCurve)),
            begins: (flags & KeyHandlingFlag.OnEnter) != 0
        );
    }

    private void HandlePosition(Keys.Position position, float from, float to, float length)
    {
        if (chara == null)
            return;
        // The difference between two places on the path is added, so the fighter keeps whatever
        // else has moved it in the meantime.
        var delta = position.EvaluatePosition(to / length) - position.EvaluatePosition(from / length);
        // At distance 3, a step of 2.5 would leave 0.5 and is cut to 2. A fighter already closer
        // than ShortestWay is moved back to it.
        if (chara.targetDistance - delta.Z < ShortestWay)
            delta.Z = chara.targetDistance - ShortestWay;
        // The path is given in the fighter's own directions, so it is turned into those of the
        // ring.
        chara.position += Vector3.Transform(delta, chara.rotation);
    }
}
