using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Keys = Vortan.Battle.Actions.Keys;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Game.Battle;

// The rules keep two fighters a step apart, whoever they are and however they strike. The picture lets each blow meet: whoever strikes is
// seen so near that his fist, foot or knee arrives at the other one's body.
public sealed partial class FighterView
{
    /// <summary>Frames before a blow in which he makes the way that is missing.</summary>
    private const int Lunge = 12;

    /// <summary>Frames without a blow in which he stays as near as the last one has brought him.</summary>
    private const int Pause = 30;
    private const float Frames = 60;

    /// <summary>Metres from the middle of a body to its front, and between two bodies at least.</summary>
    private const float Depth = .13f,
        Nearest = .62f;

    /// <summary>Metres that he makes room for a long leg, and goes aside for an arm that swings past.</summary>
    private const float MostRoom = .35f,
        MostAside = .4f;

    /// <summary>Metres from his head to the middle of whom he runs at, and the most that he stays back for it.</summary>
    private const float ArmsLength = .5f,
        MostBack = .8f;

    /// <summary>How fast he goes back to where the rules have him.</summary>
    private const float StepBack = 7;

    /// <summary>In these movements he strikes with his own body. What flies, falls or shines finds its way by itself.</summary>
    private static readonly string[] withHisBody = ["Attack1", "Attack2", "Attack3", "StrikeArts", "RisingRush"];

    private static readonly Node[] striking =
    [
        Node.h_L_Middle1,
        Node.h_R_Middle1,
        Node.b_L_Toe,
        Node.b_R_Toe,
        Node.b_L_Leg2,
        Node.b_R_Leg2,
        Node.b_L_Arm2,
        Node.b_R_Arm2,
    ];

    /// <summary>What arrives with each blow, seen from him; null for those that he does not strike with his own body.</summary>
    private readonly Dictionary<TimelineKey, Vector3?> limbs = [];

    /// <summary>From where the rules have him to where he is seen.</summary>
    private Vector3 approach;

    /// <summary>A blow of his falls in this very frame.</summary>
    private bool strikes;

    private Action<Vector3?>? flash;

    private FighterView? Opponent =>
        chara.GetTargetChara() is { } target && ring.ViewOf(target) is { Body.Active: true } view ? view : null;

    /// <summary>A blow holds him as it holds whom it meets.</summary>
    /// <param name="flash">Is told where it meets; null where nothing of his own body does.</param>
    public void Strike(float seconds, Action<Vector3?> flash)
    {
        (stun, isThrown) = (seconds, false);
        strikes = NextBlow(isNow: true).Key is { } blow && LimbOf(blow) != null;
        if (strikes)
            this.flash = flash;
        else
            flash(null);
    }

    private void Approach(float seconds)
    {
        if (IsStunned && !strikes)
            return;
        var (blow, left) = NextBlow(strikes);
        if (
            blow != null
            && left <= Lunge
            && chara.hitResult is (HitResult.Type.Hit or HitResult.Type.Guard)
            && Opponent is { } struck
            && LimbOf(blow) is { } limb
        )
            approach = Vector3.Lerp(approach, Missing(struck, limb, place), left <= 1 ? 1 : Math.Min(1, seconds * Frames / left));
        // Nobody begins a great art standing in the other one.
        else if (!chara.isActionInProgress || (blow != null && left > Pause && LimbOf(blow) == null))
            approach *= MathF.Exp(-StepBack * seconds);
    }

    /// <summary>After both have taken the pose in which the blow holds them: now one sees what is left between them.</summary>
    internal void Arrive()
    {
        if (!strikes)
        {
            StopBefore();
            return;
        }
        strikes = false;
        if (!Body.Active || chara.IsLock() || Opponent is not { } struck)
        {
            flash!(null);
            return;
        }
        var (from, back) = (Body.Transform.Position, Quaternion.Conjugate(chara.rotation));
        var limb = Furthest(node => Vector3.Transform(Model.GetNodeTransform(node)!.Position - from, back));
        var step = Missing(struck, limb, from);
        approach += step;
        Body.Transform.Position += step;
        flash!(from + step + Vector3.Transform(limb, chara.rotation));
    }

    /// <summary>Who runs in leans far forwards. Until his first blow falls he stops so early that his head stays out of the other one.</summary>
    private void StopBefore()
    {
        if (
            !Body.Active
            || IsStunned
            || chara.IsLock()
            || Opponent is not { } struck
            || struck.chara.IsLock()
            || NextBlow(isNow: false) is not ({ } blow, var left)
            || LimbOf(blow) == null
            || chara.kelvoEngine.currentAction!.timeline.keys.Any(key =>
                key.data is Keys.Hitbox && key.frameRange.start < blow.frameRange.start
            )
        )
            return;
        var way = (struck.Body.Transform.Position - Body.Transform.Position) with { Y = 0 };
        if (way.Length() < .01f)
            return;
        way = Vector3.Normalize(way);
        var head = Model.GetNodeTransform(Node.b_C_Head)!.Position;
        var between = (struck.MiddleAt(head.Y) - head) with { Y = 0 };
        var along = Vector3.Dot(between, way);
        var aside = (between - way * along).Length();
        var room = ArmsLength * struck.chara.size;
        if (aside >= room)
            return;
        var tooFar = MathF.Sqrt(room * room - aside * aside) - along;
        // The lunge of the blow itself has the last frames.
        Body.Transform.Position -= way * Math.Clamp(tooFar, 0, MostBack) * Math.Min(1, left * 2 / Lunge);
    }

    /// <summary>The way on the ground after which the limb touches the other one, for somebody who stands here.</summary>
    private Vector3 Missing(FighterView struck, Vector3 limb, Vector3 from)
    {
        var way = (struck.Body.Transform.Position - from) with { Y = 0 };
        var distance = way.Length();
        if (distance < .01f)
            return default;
        way /= distance;
        var arrives = from + Vector3.Transform(limb, chara.rotation);
        // Above somebody small nothing is in the way of a kick.
        var depth = arrives.Y > struck.Model.GetNodeTransform(Node.b_C_Head)!.Position.Y + Depth ? 0 : Depth * struck.chara.size;
        var missing = (struck.MiddleAt(arrives.Y) - way * depth - arrives) with { Y = 0 };
        var along = Vector3.Dot(missing, way);
        var aside = missing - way * along;
        return way * Math.Clamp(along, -MostRoom, Math.Max(-MostRoom, distance - Nearest))
            + aside * Math.Min(1, MostAside / Math.Max(.01f, aside.Length()));
    }

    /// <summary>The middle of his body at this height, however he stands or reels.</summary>
    private Vector3 MiddleAt(float height)
    {
        Vector3 hips = Model.GetNodeTransform(Node.b_C_Pelvis)!.Position,
            head = Model.GetNodeTransform(Node.b_C_Head)!.Position;
        return Vector3.Lerp(hips, head, Math.Clamp((height - hips.Y) / Math.Max(.1f, head.Y - hips.Y), 0, 1));
    }

    /// <summary>With the frames until it falls. The one that falls now was due a moment ago.</summary>
    private (TimelineKey? Key, float Left) NextBlow(bool isNow)
    {
        const float AMoment = 6;
        var (next, left, now) = (default(TimelineKey), isNow ? AMoment : float.MaxValue, chara.kelvoEngine.currentFrame);
        if (chara.kelvoEngine.currentAction is { } action)
            foreach (var key in action.timeline.keys)
                if (
                    key.data is Keys.Hitbox
                    && (isNow ? now - key.frameRange.start : key.frameRange.start - now) is var away
                    && away >= 0
                    && away < left
                )
                    (next, left) = (key, away);
        return (next, isNow ? 0 : left);
    }

    private Vector3? LimbOf(TimelineKey blow)
    {
        if (limbs.TryGetValue(blow, out var known))
            return known;
        var frame = blow.frameRange.start;
        Vector3? found = null;
        foreach (var key in chara.kelvoEngine.currentAction!.timeline.keys)
            if (
                key.data is Keys.Motion { animationClip.reference: { } name } motion
                && withHisBody.Contains(name)
                && key.frameRange.start <= frame
                && frame < key.frameRange.end
            )
            {
                var share = (float)(frame - key.frameRange.start) / (key.frameRange.end - key.frameRange.start);
                var seconds = float.Lerp(motion.startFrame, motion.endFrame, share) / Frames;
                var places = Cast.Model.Skeleton.PlacesIn(Cast.Clips.First(clip => clip.Name == name), seconds);
                found = Furthest(node => places[Cast.Model.Skeleton.IndexOf(node.ToString())]) * chara.size;
            }
        return limbs[blow] = found;
    }

    /// <summary>What strikes: the limb that reaches furthest. A foot on the ground only carries him.</summary>
    private static Vector3 Furthest(Func<Node, Vector3> placeOf)
    {
        const float OnGround = .2f,
            Support = .4f;
        return striking.Select(placeOf).MaxBy(static at => at.Z - MathF.Abs(at.X) * .5f - (at.Y < OnGround ? Support : 0));
    }
}
