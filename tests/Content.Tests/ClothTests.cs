using System.Collections.Concurrent;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Animation;

namespace Vortan.Tests;

/// <summary>Everybody does everything that he ever does, and what hangs on him is measured at each step.</summary>
public sealed class ClothTests
{
    private const float MostStretch = 2.4f;

    [Fact]
    public void ClothNeitherTearsNorCrossesAndHairNeverFolds()
    {
        var faults = new ConcurrentDictionary<string, string>();
        var people = Roster.All.Concat(Roster.Giants).Append(Roster.StrawSam).AsParallel().Select(design => design.Build()).ToArray();
        Parallel.ForEach(
            people.SelectMany(fighter => MotionLibrary.For(fighter.Design.Temper).Select(motion => (fighter, motion))),
            pair =>
            {
                var (fighter, motion) = pair;
                var (chains, world) = (fighter.Model.Chains, new Matrix4x4[fighter.Model.Skeleton.Count]);
                var cloth = new ClothSimulation(fighter.Model.Skeleton, chains, fighter.Model.Body);
                for (var step = -10; step <= motion.Length * 60; step++)
                {
                    var time = Math.Max(0, step) / 60f;
                    fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, motion.At(time), out var hips), hips, world);
                    cloth.Step(world, 1 / 60f, new Vector3(2, 0, 0));
                    for (var i = 0; i < chains.Count; i++)
                    {
                        var fault =
                            chains[i].JoinsNext ? Torn(fighter, world, i)
                            : chains[i].IsHair ? Folded(chains[i], world)
                            : "";
                        if (fault != "")
                            faults.TryAdd($"{fighter} {motion.Name}", $"chain {i} {fault} at {time:0.00} s");
                    }
                }
            }
        );
        Assert.Empty(faults);
    }

    /// <summary>Joints of two neighbours: as far apart as the cloth allows, and on their own sides.</summary>
    private static string Torn(Fighter fighter, Matrix4x4[] world, int index)
    {
        var (left, right) = (fighter.Model.Chains[index], fighter.Model.Chains[index + 1]);
        Matrix4x4.Invert(fighter.Model.Skeleton.Bind[left.Parent], out var unbind);
        for (var i = 1; i < Math.Min(left.Segments, right.Segments); i++)
        {
            var (apart, rest) = (
                world[right.FirstBone + i].Translation - world[left.FirstBone + i].Translation,
                right.Rest[i] - left.Rest[i]
            );
            var stretch = apart.Length() / rest.Length();
            if (!(stretch < MostStretch))
                return $"is stretched to {stretch:0.0}";
            if (Vector3.Dot(apart, Vector3.TransformNormal(rest, unbind * world[left.Parent])) <= 0)
                return "crosses its neighbour";
        }
        return "";
    }

    private static string Folded(HangingChain hair, Matrix4x4[] world)
    {
        for (var i = 2; i < hair.Segments; i++)
        {
            Vector3 Joint(int joint) => world[hair.FirstBone + joint].Translation;
            var (last, link) = (Vector3.Normalize(Joint(i - 1) - Joint(i - 2)), Vector3.Normalize(Joint(i) - Joint(i - 1)));
            if (Vector3.Dot(last, link) < -.5f)
                return "folds back on itself";
        }
        return "";
    }
}
