using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Motions;

/// <summary>How hands hold things. Only the arms come from these poses, so they fit every mood.</summary>
public static class HoldPoses
{
    /// <summary>How the names of their movements begin.</summary>
    public const string Prefix = "Hold";

    /// <summary>With both hands.</summary>
    private static readonly Dictionary<string, Pose> both = new()
    {
        // In front of the chest, to read it.
        ["Read"] = Both(new(Vec(.06f, -.40f, .50f), Vec(1, -.9f, -.1f), Vec(-.7f, .3f, -.5f), .42f)),
        // An open book is held at both its edges.
        ["Leaf"] = Both(new(Vec(.18f, -.40f, .48f), Vec(1, -.9f, -.1f), Vec(-.7f, .3f, -.5f), .42f)),
        // Close to the heart, for what is large and may not want to.
        ["Hug"] = Both(new(Vec(-.03f, -.46f, .46f), Vec(1, -.5f, 0), Vec(-.5f, .3f, -1), .25f)),
        // On both palms.
        ["Carry"] = Both(new(Vec(.09f, -.50f, .56f), Vec(.8f, -1, -.2f), Vec(-.3f, 1, 0), .22f)),
        // At the straps of a thing on the back.
        ["Shoulder"] = Both(new(Vec(.02f, -.18f, .36f), Vec(.7f, -1, -.2f), Vec(-.4f, 0, -1), .8f)),
        // One fist above the other, around a thing at the side.
        ["Grasp"] = ScenePoses.Hold,
    };

    /// <summary>With one hand, here the right one; the other does what the mood wants.</summary>
    private static readonly Dictionary<string, Pose> one = new()
    {
        // Next to the face, for all to see.
        ["Show"] = One(new(Vec(.34f, -.04f, .46f), Vec(.7f, -1, -.2f), Vec(-.2f, 0, 1), .38f)),
        // On the open palm.
        ["Offer"] = One(new(Vec(.30f, -.48f, .62f), Vec(.5f, -1, -.3f), Vec(-.1f, 1, 0), .16f)),
        // Something hangs from the fist.
        ["Hang"] = One(new(Vec(.48f, -.06f, .46f), Vec(.6f, -1, -.2f), inwards)),
        // At the collar.
        ["Collar"] = One(new(Vec(-.12f, -.26f, .38f), Vec(1, -.7f, 0), Vec(-.4f, 0, -1), .7f)),
        // A pole that stands on the ground.
        ["Staff"] = One(new(Vec(.52f, -.26f, .40f), Vec(.7f, -1, -.3f), inwards)),
        // An arm stretched out to point.
        ["Point"] = One(new(Vec(.86f, .10f, .30f), Vec(.2f, -1, -.2f), down, .9f, Points: 1)),
        // Pointing at the floor, some way off.
        ["PointDown"] = One(new(Vec(.54f, -.72f, .38f), Vec(.5f, 0, -1), inwards, .9f, Points: 1)),
    };

    public static IEnumerable<Motion> Motions =>
        [
            .. both.Select(static way => Still(way.Key, way.Value)),
            .. one.SelectMany(static way => new[] { Still($"{way.Key}R", way.Value), Still($"{way.Key}L", way.Value.Mirrored()) }),
        ];

    /// <summary>Finds a way to hold by its name, in any spelling.</summary>
    public static string? Named(string word) =>
        both.Keys.Concat(one.Keys).FirstOrDefault(way => way.Equals(word, StringComparison.OrdinalIgnoreCase));

    private static Pose Both(ArmPose arm) => Stand with { LeftArm = arm, RightArm = arm };

    private static Pose One(ArmPose arm) => Stand with { RightArm = arm };

    private static Motion Still(string way, Pose pose) => new(Prefix + way, [new(0, pose, Ease.Linear), new(.1f, pose, Ease.Linear)]);
}
