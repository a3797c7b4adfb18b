/*
 * Checks the figures of the fighters without a window. One test steps a world with a single living
 * figure and watches where its head points. The other poses the built fighters, aims a camera at
 * them and projects their skinned vertices to see whether the picture cuts them. Both make a world
 * of their own and enter it before they create objects, and leave it when the test ends.
 */
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Ui;

namespace Vortan.Tests;

public sealed class FigureTests
{
    /// <summary>
    /// Built at the first use and then shared by the cases of the theory, which only read them. The
    /// work runs in parallel, but AsOrdered keeps the order of the roster.
    /// </summary>
    private static readonly Lazy<Fighter[]> fighters = new(static () =>
        [.. Roster.All.AsParallel().AsOrdered().Select(static design => design.Build())]
    );

    /// <summary>A movement that is over moves nothing any more: looking about afterwards must not turn the head round.</summary>
    [Fact]
    public void HeadsDontTurnAtTheEndOfAMovement()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (body, viewer) = (new SceneObject("body"), new SceneObject("viewer"));
        viewer.Transform.Position = new(0, 0, 4);
        var head = new SceneObject("head", body).Transform;
        body.Add(
            new FigureLife
            {
                Figure = body.Add(new Figure()),
                Head = head,
                Viewer = viewer.Transform,
            }
        );
        // 6000 steps of 1/60 second are 100 seconds. The check follows each step, so a turn that
        // lasts a single frame fails too. With the viewer straight ahead, .85 leaves the head
        // about 32 degrees to either side.
        for (var frame = 0; frame < 6000; frame++)
        {
            world.Step(1 / 60f);
            Assert.True(head.Forward.Z > .85f, $"frame {frame}: {head.Forward:0.00}");
        }
    }

    /// <summary>Pages stand their people in small pictures without a frame. Also tall hats and long tools end inside of them.</summary>
    [Theory]
    [InlineData(1.3f, .5f, 7, 560 / 296f, false)]
    [InlineData(1.0f, .98f, 27, 1080 / 1170f, true)]
    public void NoFigureEndsAtAHiddenEdge(float eye, float middle, float fieldOfView, float shape, bool isWhole)
    {
        using var world = new World();
        using var _ = world.Enter();
        var cut = new List<string>();
        foreach (var fighter in fighters.Value)
        {
            var figure = fighter.Model.Build();
            var movement = MotionLibrary.For(fighter.Design.Temper).First(static motion => motion.Name == "HomeIdle");
            var clip = MotionBaker.Bake(movement, fighter.Rig);
            var wanted = new FigureAim(new(-.3f, eye, 5), new(0, middle, 0), fieldOfView);
            // The camera takes its place, target and field of view from this result, not from the
            // wanted aim.
            var aim = wanted.ToShow([.. fighter.Model.Extent(figure, clip)], shape, isWhole);
            var camera = new SceneObject("camera").Add(new Camera { FieldOfView = aim.FieldOfView, Aspect = shape });
            camera.Transform.Position = aim.From;
            camera.Transform.LookAt(aim.At);
            // The pose must be set before the skin matrices are read below.
            clip.Bind(figure).Apply(.4f, 1);
            foreach (var part in figure.AllInChildren<SkinnedMeshRenderer>())
            {
                var bones = part.SkinMatrices();
                // Chains that start at bones 40 and 52 give 40, so vertices that hang mainly on
                // bone 40 or above are not checked. Without chains the limit is int.MaxValue, and
                // nothing is left out.
                var hanging = fighter.Model.Chains.Select(static chain => chain.FirstBone).DefaultIfEmpty(int.MaxValue).Min();
                for (var i = 0; i < part.Mesh!.Positions.Length; i++)
                {
                    var weights = part.Mesh.Weights[i];
                    var seen = camera.WorldToViewport(Vector3.Transform(part.Mesh.Positions[i], weights.Blend(bones)));
                    // A height of -0.2 counts as cut only where the whole figure is wanted.
                    if (weights.Main < hanging && (seen.X is < 0 or > 1 || seen.Y > 1 || isWhole && seen.Y < 0))
                    {
                        // One vertex is enough to name a part, and the list goes on to the other
                        // fighters.
                        cut.Add($"{fighter.Design.Name} {part.Owner.Name} {seen.X:0.00} {seen.Y:0.00}");
                        break;
                    }
                }
            }
            figure.Destroy();
        }
        Assert.Empty(cut);
    }
}
