using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>Hands hold something, whatever else he does: his arms keep to it, and it goes with them.</summary>
public sealed class BusyHands : Component
{
    private const float Softness = 9,
        // Seconds after which an arm is where the rest of him wants it.
        ComesBack = .8f,
        Gone = .05f;

    /// <summary>From the wrist into the palm of somebody of usual size.</summary>
    private static readonly Vector3 palm = new(.078f, -.030f, .004f);

    private readonly List<Joint> joints = [];
    private (Transform Wrist, float Side)[] hands = [];
    private SceneObject? thing;
    private bool isFree;
    private float halfWidth;

    /// <summary>How far the thing reaches to both sides of whoever holds it, in metres.</summary>
    public (float Left, float Right) Reach
    {
        get
        {
            var aside = thing is { } held ? held.Transform.Position.X - Owner.Transform.Position.X : 0;
            return thing == null ? default : (halfWidth - aside, halfWidth + aside);
        }
    }

    /// <summary>What was asked for last: the thing, how it is held, and whether the left hand does it alone.</summary>
    public (string Thing, string Way, bool IsLeft)? Holds { get; set; }

    /// <summary>What is held; a gesture needs nothing.</summary>
    public Transform? Thing => thing?.Transform;

    // Sleeves follow the arms.
    public override int Stage => Engine.Stage.Default - 1;

    /// <param name="way">The arms' part of a movement's first moment.</param>
    /// <param name="letter">"L" or "R" for one hand, nothing for both.</param>
    public void Take(FigureModel? model, MotionClip way, string letter)
    {
        Free();
        foreach (var (number, name) in way.Bones.Index())
        {
            if (name[1..3] is not ("_L" or "_R") || !name[2..3].Contains(letter) || IsLeg(name))
                continue;
            var bone = Owner.FindDeep(name)!.Transform;
            if (joints.Find(joint => joint.Bone == bone) is not { } joint)
                joints.Add(joint = new Joint(bone));
            joint.Wanted = way.Rotation(0, number);
        }
        thing?.Destroy();
        (thing, isFree) = (null, false);
        if (model == null)
            return;
        hands =
        [
            .. new[] { ("L", 1f), ("R", -1f) }
                .Where(hand => hand.Item1.Contains(letter))
                .Select(hand => (Owner.FindDeep($"b_{hand.Item1}_Hand")!.Transform, hand.Item2)),
        ];
        halfWidth = model.Parts[(int)FigurePart.Accessory].Positions.Max(static place => MathF.Abs(place.X));
        thing = new SceneObject("held thing", Owner);
        thing.Transform.LocalScale = new(Gone);
        model.BuildPart(FigurePart.Accessory, thing, model.Palettes[0]);
    }

    /// <summary>His arms go back to what the rest of him does.</summary>
    public void LetGo()
    {
        Holds = null;
        Free();
    }

    private void Free()
    {
        isFree = true;
        foreach (var joint in joints)
            (joint.Wanted, joint.FreeFor) = (null, 0);
    }

    protected override void OnLateUpdate()
    {
        var softly = 1 - MathF.Exp(-Softness * World.Clock.Delta);
        for (var i = joints.Count - 1; i >= 0; i--)
            if (!joints[i].Move(softly, World.Clock.Delta))
                joints.RemoveAt(i);
        if (thing == null)
            return;
        var place = Vector3.Zero;
        foreach (var (wrist, side) in hands)
            place += wrist.TransformPoint(palm with { X = palm.X * side }) / hands.Length;
        thing.Transform.Position = place;
        // It comes out of a pocket, and goes there again.
        var size = float.Lerp(thing.Transform.LocalScale.X, isFree ? 0 : 1, softly);
        thing.Transform.LocalScale = new(size);
        if (!isFree || size > Gone)
            return;
        thing.Destroy();
        thing = null;
    }

    private static bool IsLeg(string bone) =>
        bone.Contains("Leg") || bone.Contains("Knee") || bone.Contains("Foot") || bone.Contains("Toe");

    private sealed class Joint(Transform bone)
    {
        private Quaternion now = bone.LocalRotation;

        public Transform Bone => bone;

        /// <summary>Null leaves it to the movement.</summary>
        public Quaternion? Wanted { get; set; }
        public float FreeFor { get; set; }

        /// <summary>False when it is no longer needed.</summary>
        public bool Move(float softly, float seconds)
        {
            bone.LocalRotation = now = Quaternion.Slerp(now, Wanted ?? bone.LocalRotation, softly);
            return Wanted != null || (FreeFor += seconds) < ComesBack;
        }
    }
}
