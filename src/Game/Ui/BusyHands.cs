using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>Hands hold something, whatever else he does: his arms keep to it, and it goes with them.</summary>
public sealed class BusyHands : Component
{
    private const float Softness = 9;

    /// <summary>From the wrist into the palm of somebody of usual size.</summary>
    private static readonly Vector3 palm = new(.078f, -.030f, .004f);

    private (Transform Bone, Quaternion Turn)[] arms = [];
    private (Transform Wrist, float Side)[] hands = [];
    private SceneObject? thing;
    private float share;
    private bool isFree;

    /// <summary>What is held; a gesture needs nothing.</summary>
    public Transform? Thing => thing?.Transform;

    // Sleeves follow the arms.
    public override int Stage => Engine.Stage.Default - 1;

    /// <param name="way">The arms' part of a movement's first moment.</param>
    /// <param name="letter">"L" or "R" for one hand, nothing for both.</param>
    public void Take(FigureModel? model, MotionClip way, string letter)
    {
        LetGo();
        isFree = false;
        arms =
        [
            .. way
                .Bones.Index()
                .Where(bone => bone.Item[1..3] is "_L" or "_R" && bone.Item[2..3].Contains(letter) && !IsLeg(bone.Item))
                .Select(bone => (Owner.FindDeep(bone.Item)!.Transform, way.Rotation(0, bone.Index))),
        ];
        hands =
        [
            .. new[] { ("L", 1f), ("R", -1f) }
                .Where(hand => hand.Item1.Contains(letter))
                .Select(hand => (Owner.FindDeep($"b_{hand.Item1}_Hand")!.Transform, hand.Item2)),
        ];
        if (model == null)
            return;
        thing = new SceneObject("held thing", Owner);
        model.BuildPart(FigurePart.Accessory, thing, model.Palettes[0]);
    }

    /// <summary>His arms go back to what the rest of him does.</summary>
    public void LetGo()
    {
        thing?.Destroy();
        (thing, isFree) = (null, true);
    }

    protected override void OnLateUpdate()
    {
        share += ((isFree ? 0 : 1) - share) * (1 - MathF.Exp(-Softness * World.Clock.Delta));
        foreach (var (bone, turn) in arms)
            bone.LocalRotation = Quaternion.Slerp(bone.LocalRotation, turn, share);
        if (thing == null || hands is [])
            return;
        var place = Vector3.Zero;
        foreach (var (wrist, side) in hands)
            place += wrist.TransformPoint(palm with { X = palm.X * side }) / hands.Length;
        thing.Transform.Position = place;
    }

    private static bool IsLeg(string bone) =>
        bone.Contains("Leg") || bone.Contains("Knee") || bone.Contains("Foot") || bone.Contains("Toe");
}
