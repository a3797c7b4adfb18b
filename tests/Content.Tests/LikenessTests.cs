using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Tests;

/// <summary>Players know people by their heads, often in small pictures, and look at them from all sides.</summary>
public sealed class LikenessTests
{
    /// <summary>
    /// Shares of the visible picture. Two fighters who shared hair and differed in colour alone were at .15, two with the same eyes
    /// at .23.
    /// </summary>
    private const float LeastBetweenHeads = .31f,
        LeastBetweenFaces = .34f;

    [Fact]
    public void HeadsAndFacesCanBeToldApart()
    {
        Assert.Empty(TooClose(People.All, HeadOf, HeadsApart, LeastBetweenHeads));
        // All visors look alike; their owners differ in everything else.
        Assert.Empty(TooClose(People.All.Where(fighter => fighter.Design.Face.VisorGlow == 0), FaceOf, FacesApart, LeastBetweenFaces));
    }

    private static IEnumerable<string> TooClose<T>(
        IEnumerable<Fighter> people,
        Func<Fighter, T> look,
        Func<T, T, float> compare,
        float least
    )
    {
        var seen = people.Select(fighter => (fighter.Design.Name, Look: look(fighter))).ToArray();
        return from i in Enumerable.Range(0, seen.Length)
            from other in seen.Skip(i + 1)
            let apart = compare(seen[i].Look, other.Look)
            where apart < least
            select $"{seen[i].Name} and {other.Name}: {apart:0.00}";
    }

    /// <summary>Sleeves, belts and hair end on something in every pose, so that no figure looks hollow.</summary>
    [Fact]
    public void FiguresHaveNoHoles()
    {
        const int Size = 240;
        // Some pixels lie along the edges of thin cloth; a gap between two belts was ten times as large.
        const int Most = 75;
        var holes = People
            .All.AsParallel()
            .SelectMany(
                fighter => ((string, float)[])[("Idle", .3f), ("Run", .2f), ("Attack3", .2f), ("DemoWin", 2)],
                (fighter, moment) => (fighter, moment)
            )
            .SelectMany(pair =>
            {
                var (fighter, (name, time)) = pair;
                var world = At(fighter, name, time);
                return Enumerable
                    .Range(0, 8)
                    .Select(side =>
                    {
                        var sight = new Sight(
                            fighter.Model,
                            world,
                            world[Rig.Pelvis].Translation,
                            2.6f,
                            side * 45,
                            12,
                            Size,
                            Enum.GetValues<FigurePart>()
                        );
                        return (
                            Where: $"{fighter} {name} from {side * 45} degrees",
                            Inside: sight.Spots.Count(spot => spot is { IsInside: true })
                        );
                    });
            })
            .Where(view => view.Inside > Most)
            .Select(view => $"{view.Where}: {view.Inside}");
        Assert.Empty(holes);
    }

    private static Matrix4x4[] At(Fighter fighter, string name, float time)
    {
        var (motion, world) = (
            MotionLibrary.For(fighter.Design.Temper).First(m => m.Name == name),
            new Matrix4x4[fighter.Model.Skeleton.Count]
        );
        var cloth = new ClothSimulation(fighter.Model.Skeleton, fighter.Model.Chains, fighter.Model.Body);
        for (var step = -20; step <= time * 60; step++)
        {
            fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, motion.At(Math.Max(0, step) / 60f), out var hips), hips, world);
            cloth.Step(world, 1 / 60f, new Vector3(2, 0, 0));
        }
        return world;
    }

    /// <summary>Skin, hair and hats, and how dark the face is drawn, in a picture as small as those in lists.</summary>
    private static Sight HeadOf(Fighter fighter)
    {
        var scale = fighter.Design.Proportions.Height * fighter.Design.Proportions.Head;
        var centre = fighter.Rig.BindPosition(Rig.Head) + new Vector3(0, .104f, .010f) * scale;
        return new(fighter.Model, null, centre, .52f * scale, 15, 0, 96, FigurePart.Face, FigurePart.Hair, FigurePart.Accessory);
    }

    private static float HeadsApart(Sight one, Sight other)
    {
        var seen = one.Spots.Zip(other.Spots).Where(pair => pair.First != null || pair.Second != null).ToArray();
        return seen.Average(pair =>
            pair.First?.Part != pair.Second?.Part ? 1 : MathF.Min(1, MathF.Abs(pair.First!.Value.Ink - pair.Second!.Value.Ink) * 2)
        );
    }

    /// <summary>Eyes, brows and mouth alone.</summary>
    private static float[] FaceOf(Fighter fighter)
    {
        const int Cells = 40;
        var ink = new float[Cells * Cells];
        for (var y = 0; y < FacePicture.CellSize; y++)
        for (var x = 0; x < FacePicture.CellSize; x++)
            if (Sight.IsFirm(fighter.Model.FacePicture, x, y))
                ink[y * Cells / FacePicture.CellSize * Cells + x * Cells / FacePicture.CellSize] += Sight.InkAt(
                    fighter.Model.FacePicture,
                    x,
                    y
                );
        return ink;
    }

    private static float FacesApart(float[] one, float[] other) =>
        one.Zip(other, (a, b) => MathF.Abs(a - b)).Sum() / one.Zip(other, MathF.Max).Sum();
}
