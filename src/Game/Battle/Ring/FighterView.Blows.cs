using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Keys = Vortan.Battle.Actions.Keys;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Game.Battle;

// The rules keep two fighters a step apart, independent of their size and their attacks. The view moves the attacker nearer, so that the fist,
// foot or knee touches the target's body.
public sealed partial class FighterView
{
    /// <summary>Frames before a blow in which the attacker closes the gap.</summary>
    private const int Lunge = 12;

    /// <summary>Frames without a blow before the attacker moves back.</summary>
    private const int Pause = 30;
    private const float Frames = 60;

    /// <summary>Metres from the middle of a body to its front, and between two bodies at least.</summary>
    private const float Depth = .13f,
        Nearest = .62f;

    /// <summary>Metres to step back for a long leg, and aside for an arm that swings past.</summary>
    private const float MostRoom = .35f,
        MostAside = .4f;

    /// <summary>Metres from the attacker's head to the middle of the target, and the greatest distance kept for it.</summary>
    private const float ArmsLength = .5f,
        MostBack = .8f;

    /// <summary>How fast the attacker returns to the place in the rules, and makes room for the target.</summary>
    private const float StepBack = 7,
        MakeRoom = 20;

    /// <summary>Movements that hit with the body itself. Shots and effects find their own way.</summary>
    private static readonly string[] withHisBody = ["Attack1", "Attack2", "Attack3", "Tackle", "StrikeArts", "RisingRush"];

    /// <summary>The striking limb, and the joint that bends to reach a small target: for a fist the whole body bends.</summary>
    private static readonly (Node End, Node Joint)[] striking =
    [
        (Node.h_L_Middle1, Node.b_C_Spine1),
        (Node.h_R_Middle1, Node.b_C_Spine1),
        (Node.b_L_Toe, Node.b_L_Leg1),
        (Node.b_R_Toe, Node.b_R_Leg1),
        (Node.b_L_Leg2, Node.b_L_Leg1),
        (Node.b_R_Leg2, Node.b_R_Leg1),
        (Node.b_L_Arm2, Node.b_C_Spine1),
        (Node.b_R_Arm2, Node.b_C_Spine1),
    ];

    /// <summary>How fast a limb that was aimed lower swings on as it would have without that.</summary>
    private const float SwingOn = 10;

    /// <summary>Where a limb hits and where its joint is then, relative to the attacker.</summary>
    private readonly record struct Swing((Node End, Node Joint) Limb, Vector3 End, Vector3 Joint);

    /// <summary>The limb of each blow; null for blows that don't hit with the body.</summary>
    private readonly Dictionary<TimelineKey, Swing?> swings = [];

    /// <summary>The limb that hits a small target, and how far it is turned down, 0 to 1.</summary>
    private (Node End, Node Joint) aimed;
    private float aim;

    /// <summary>The offset from the fighter's place in the rules to the shown place.</summary>
    private Vector3 approach;

    /// <summary>Metres that the attacker stands back between blows.</summary>
    private float back;

    /// <summary>A blow of this fighter hits in this frame.</summary>
    private bool strikes;

    private Action<Vector3?>? flash;

    private FighterView? Opponent =>
        chara.GetTargetChara() is { } target && ring.ViewOf(target) is { Body.Active: true } view ? view : null;

    /// <param name="flash">Gets the point of contact; null for blows that don't hit with the body.</param>
    public void Strike(Action<Vector3?> flash)
    {
        strikes = NextBlow(isNow: true).Key is { } blow && SwingOf(blow) != null;
        if (strikes)
            this.flash = flash;
        else
            flash(null);
    }

    private void Approach(float seconds)
    {
        var (blow, left) = NextBlow(strikes);
        if (
            blow != null
            && left <= Lunge
            && chara.hitResult is (HitResult.Type.Hit or HitResult.Type.Guard)
            && Opponent is { } struck
            && SwingOf(blow) is { } swing
        )
        {
            var share = left <= 1 ? 1 : Math.Min(1, seconds * Frames / left);
            (aimed, aim) = (swing.Limb, float.Lerp(aim, 1, share));
            Vector3 joint = place + Vector3.Transform(swing.Joint, chara.rotation),
                end = place + Vector3.Transform(swing.End, chara.rotation);
            approach = Vector3.Lerp(approach, Missing(struck, Lowered(struck, joint, end), place), share);
            return;
        }
        aim *= MathF.Exp(-SwingOn * seconds);
        // A great art must not start inside the other body.
        if (!chara.isActionInProgress || (blow != null && left > Pause && SwingOf(blow) == null))
            approach *= MathF.Exp(-StepBack * seconds);
    }

    /// <summary>A normal blow would pass above a small target, so it is turned down to the face.</summary>
    private static Vector3 Lowered(FighterView struck, Vector3 joint, Vector3 end)
    {
        const float Steepest = -.8f;
        var limb = end - joint;
        var (length, ahead) = (limb.Length(), limb with { Y = 0 });
        var down = MathF.Max(struck.Model.GetNodeTransform(Node.b_C_Head)!.Position.Y - joint.Y, Steepest * length);
        return down >= limb.Y || ahead.Length() < .01f
            ? end
            : joint + Vector3.Normalize(ahead) * MathF.Sqrt(length * length - down * down) + Vector3.UnitY * down;
    }

    private void Aim()
    {
        if (aim < .01f || Opponent is not { } struck)
            return;
        var joint = Model.GetNodeTransform(aimed.Joint)!;
        var end = Model.GetNodeTransform(aimed.End)!.Position;
        Vector3 from = Vector3.Normalize(end - joint.Position),
            to = Vector3.Normalize(Lowered(struck, joint.Position, end) - joint.Position);
        if (Vector3.Cross(from, to) is var axis && axis.Length() is > .01f and var sine)
            joint.Rotation = Quaternion.CreateFromAxisAngle(axis / sine, MathF.Atan2(sine, Vector3.Dot(from, to)) * aim) * joint.Rotation;
    }

    /// <summary>After both have taken the pose in which the blow holds them: now one sees what is left between them.</summary>
    internal void Arrive()
    {
        Aim();
        if (!strikes)
        {
            StandBack();
            return;
        }
        strikes = false;
        if (!Body.Active || chara.IsLock() || Opponent is not { } struck)
        {
            flash!(null);
            return;
        }
        var (from, back) = (Body.Transform.Position, Quaternion.Conjugate(chara.rotation));
        var limb = Furthest(node => Vector3.Transform(Model.GetNodeTransform(node)!.Position - from, back)).End;
        var arrives = Model.GetNodeTransform(limb)!.Position;
        var step = Missing(struck, arrives, from);
        approach += step;
        Body.Transform.Position += step;
        flash!(arrives + step);
    }

    /// <summary>
    /// A running attacker leans far forwards, and the target bends over the fist. Between blows the attacker stands back, so
    /// that the heads don't enter the other body and both are visible.
    /// </summary>
    private void StandBack()
    {
        if (
            !Body.Active
            || chara.IsLock()
            || Opponent is not { } struck
            || struck.chara.IsLock()
            || chara.kelvoEngine.currentAction is not { } action
            || action.timeline.keys.Find(static key => key.data is Keys.Hitbox) is not { } first
            || SwingOf(first) == null
        )
        {
            back = 0;
            return;
        }
        var way = (struck.Body.Transform.Position - Body.Transform.Position) with { Y = 0 };
        if (way.Length() < .01f)
            return;
        way = Vector3.Normalize(way);
        Vector3 head = Model.GetNodeTransform(Node.b_C_Head)!.Position,
            other = struck.Model.GetNodeTransform(Node.b_C_Head)!.Position;
        var tooFar = MathF.Max(TooFar(struck.Present.At(head.Y) - head), TooFar(other - Present.At(other.Y)));
        // A running attacker never gets nearer; after a blow there is room for the target to bend.
        back =
            chara.kelvoEngine.currentFrame < first.frameRange.start
                ? tooFar
                : float.Lerp(back, tooFar, 1 - MathF.Exp(-MakeRoom * ring.World.Clock.Delta));
        // The lunge of the blow itself has the last frames.
        Body.Transform.Position -= way * back * Math.Min(1, NextBlow(isNow: false).Left * 2 / Lunge);

        float TooFar(Vector3 between)
        {
            var along = Vector3.Dot(between, way);
            var aside = (between with { Y = 0 } - way * along).Length();
            var room = ArmsLength * struck.chara.size;
            return aside < room ? Math.Clamp(MathF.Sqrt(room * room - aside * aside) - along, 0, MostBack) : 0;
        }
    }

    /// <summary>The distance on the ground at which this limb touches a target who stands there.</summary>
    private static Vector3 Missing(FighterView struck, Vector3 arrives, Vector3 from)
    {
        var way = (struck.Body.Transform.Position - from) with { Y = 0 };
        var distance = way.Length();
        if (distance < .01f)
            return default;
        way /= distance;
        var missing = (struck.Present.At(arrives.Y) - way * Depth * struck.chara.size - arrives) with { Y = 0 };
        var along = Vector3.Dot(missing, way);
        var aside = missing - way * along;
        return way * Math.Clamp(along, -MostRoom, Math.Max(-MostRoom, distance - Nearest))
            + aside * Math.Min(1, MostAside / Math.Max(.01f, aside.Length()));
    }

    /// <summary>The middle of the body at each height between hips and head, in every pose.</summary>
    private readonly record struct Trunk(Vector3 Hips, Vector3 Head)
    {
        public Vector3 At(float height) => Vector3.Lerp(Hips, Head, Math.Clamp((height - Hips.Y) / Math.Max(.1f, Head.Y - Hips.Y), 0, 1));
    }

    private Trunk Present => new(Model.GetNodeTransform(Node.b_C_Pelvis)!.Position, Model.GetNodeTransform(Node.b_C_Head)!.Position);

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

    private Swing? SwingOf(TimelineKey blow)
    {
        if (swings.TryGetValue(blow, out var known))
            return known;
        var frame = blow.frameRange.start;
        Swing? found = null;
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
                var limb = Furthest(PlaceOf);
                found = new(limb, PlaceOf(limb.End), PlaceOf(limb.Joint));

                Vector3 PlaceOf(Node node) => places[Cast.Model.Skeleton.IndexOf(node.ToString())] * chara.size;
            }
        return swings[blow] = found;
    }

    /// <summary>The limb that reaches furthest. A foot on the ground doesn't count.</summary>
    private static (Node End, Node Joint) Furthest(Func<Node, Vector3> placeOf)
    {
        const float OnGround = .2f,
            Support = .4f;
        return striking.MaxBy(limb => placeOf(limb.End) is var at ? at.Z - MathF.Abs(at.X) * .5f - (at.Y < OnGround ? Support : 0) : 0);
    }
}
