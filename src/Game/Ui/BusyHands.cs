using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>Hands that hold something: the arms keep to it whatever the body does, and it moves with them.</summary>
public sealed class BusyHands : Component
{
    private const float Softness = 9,
        // Seconds until an arm follows the body again.
        ComesBack = .8f,
        Gone = .05f,
        // Metres below the hands: there is the ground. And how fast something rises that was held down, in a second.
        Ground = -1,
        Rising = .22f;

    /// <summary>Next to the hip.</summary>
    private static readonly Vector3 beside = new(.14f, -.04f, .04f);

    /// <summary>From the wrist into the palm of a body of usual size.</summary>
    private static readonly Vector3 palm = new(.078f, -.030f, .004f);

    private readonly List<Joint> joints = [];
    private (Transform Wrist, float Side)[] hands = [];
    private SceneObject? thing;
    private Transform? pocket,
        chest;

    /// <summary>How the chest stands where nothing leans: things are built for that.</summary>
    private Quaternion straight;
    private bool isFree,
        stands;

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
        // A figure whose bundle couldn't be loaded has no bones.
        if (Owner.FindDeep("b_L_Hand") == null)
            return;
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
        // A gesture has no thing, and one whose bundle is missing has no parts.
        if (model?.Parts?[(int)FigurePart.Accessory] is not { } part)
            return;
        hands =
        [
            .. new[] { ("L", 1f), ("R", -1f) }
                .Where(hand => hand.Item1.Contains(letter))
                .Select(hand => (Owner.FindDeep($"b_{hand.Item1}_Hand")!.Transform, hand.Item2)),
        ];
        var places = part.Positions;
        stands = places.Min(static place => place.Y) < Ground;
        pocket = Owner.FindDeep("b_C_Pelvis")?.Transform;
        (chest, straight) = (Owner.FindDeep("b_C_Chest")?.Transform, Quaternion.Identity);
        string[] moved = [.. way.Bones];
        for (var bone = chest; bone != null && bone != Transform; bone = bone.Parent)
            straight = (Array.IndexOf(moved, bone.Owner.Name) is >= 0 and var at ? way.Rotation(0, at) : bone.LocalRotation) * straight;
        thing = new SceneObject("held thing", Owner);
        thing.Transform.LocalScale = new(Gone);
        model.BuildPart(FigurePart.Accessory, thing, model.Palettes[0]);
    }

    /// <summary>The arms follow the body again.</summary>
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
        // What stands on the ground was held down: it rises by itself. Anything else comes out of a pocket, and goes there again.
        if (isFree && stands)
        {
            thing.Transform.Position += new Vector3(0, Rising * World.Clock.Delta, 0);
            return;
        }
        // Arms go with the chest, and so does what lies on both palms. What hangs from a fist stays upright.
        if (chest != null && hands.Length > 1 && !stands)
            thing.Transform.Rotation = chest.Rotation * Quaternion.Inverse(straight);
        var size = float.Lerp(thing.Transform.LocalScale.X, isFree ? 0 : 1, softly);
        thing.Transform.Position = Vector3.Lerp(pocket?.TransformPoint(beside) ?? place, place, size);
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
