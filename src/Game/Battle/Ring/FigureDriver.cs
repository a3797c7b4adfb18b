/*
 * Plays the poses and effects of an action directly on an animator, without a fighter or battle
 * rules behind it.
 */
using Vortan.Battle.Actions;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Keys = Vortan.Battle.Actions.Keys;

namespace Vortan.Game.Battle;

/// <summary>Lets a figure outside of fights play actions, with their effects.</summary>
internal class FigureDriver(Animator body, BattleEffects effects, Color color) : IKelvoDriver
{
    private string shown = "";

    public void ChangePose(string clip, float seconds, float speed, float comesIn, PoseBlend blend)
    {
        // Asking for the shown clip again doesn't restart it, even with another time or speed,
        // until EndPose has cleared the name.
        if (shown == clip || !body.Exists())
            return;
        (shown, body.Speed) = (clip, speed);
        body.CrossFade(clip, comesIn, startSeconds: seconds);
    }

    /// <summary>The last pose stays until another one follows.</summary>
    public virtual void EndPose(float goesOut, PoseBlend blend) => shown = "";

    public void GenerateEffect(Keys.Effect key, float startingSeconds, bool inColorsOfOpponent = false)
    {
        if (!body.Exists() || body.Owner.FindDeep($"{key.launcherNode.nodeId}") is not { } node)
            return;
        // The offset turns with the body, not with the node: for a body turned half round, (0, 0,
        // 1) becomes (0, 0, -1).
        var facing = body.Transform.Rotation;
        effects.Play(key.template.reference!, color, node.Transform.Position + Vector3.Transform(key.offsetPosition, facing), facing);
    }
}
