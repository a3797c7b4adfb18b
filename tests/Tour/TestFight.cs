/*
 * Builds a small scene under one root object: a ring, two animated fighters turned towards each
 * other and a camera. The constructor does all of it inside the given world, and End destroys the
 * root with everything below it. Visitor.Fight creates it after hiding the interface and ends it
 * when screens are next closed.
 */
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Stages;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Camera = Vortan.Engine.Drawing.Camera;

namespace Vortan.Tour;

/// <summary>Two fighters in a ring, without the rules of a battle.</summary>
public sealed class TestFight
{
    private readonly SceneObject root;

    public TestFight(World world, string attacker, string defender)
    {
        using var _ = world.Enter();
        root = new SceneObject("test fight");
        StageDesign.All.First(s => s.Name == "FestivalRing").ToModel().Build(root);
        (Attacker, Defender) = (Add(attacker), Add(defender));
        // The turns of -58 and 122 degrees lie 180 apart, so the two look in exactly opposite
        // directions.
        Stand(Attacker, -58, new(.62f, 0, -.50f));
        Stand(Defender, 122, new(-.62f, 0, .30f));
        Camera = new SceneObject("camera", root).Add(new Camera { FieldOfView = 42, Background = Lighting.Of(world).HazeColor });
        Camera.Transform.Position = new(-.02f, .85f, 5);
        Camera.Transform.LookAt(new(-.08f, 1.16f, 0));
    }

    public Animator Attacker { get; }
    public Animator Defender { get; }
    public Camera Camera { get; }

    /// <summary>
    /// The name must exist in the figure, as the result of the search is used unchecked.
    /// </summary>
    public static Transform Bone(Animator figure, string name) => figure.Owner.FindDeep(name)!.Transform;

    /// <summary>One more camera at the same place, for a part of the picture.</summary>
    public Camera AddCamera(Box part)
    {
        // Copies background, position and rotation once; moving the main camera later does not
        // move this one. Its angle of 30 instead of 42 shows a narrower section.
        var camera = new SceneObject("camera", root).Add(
            new Camera
            {
                FieldOfView = 30,
                Background = Camera.Background,
                Viewport = part,
            }
        );
        (camera.Transform.Position, camera.Transform.LocalRotation) = (Camera.Transform.Position, Camera.Transform.LocalRotation);
        return camera;
    }

    public void End() => root.Destroy();

    private static void Stand(Animator figure, float turn, Vector3 place) =>
        (figure.Transform.LocalPosition, figure.Transform.LocalRotation) = (place, Turn.Degrees(0, turn, 0));

    private Animator Add(string name)
    {
        var fighter = Roster.Get(name).Build();
        var figure = fighter.Model.Build(root);
        var animator = figure.Add(new Animator());
        foreach (var clip in fighter.Bake())
            animator.AddState(clip.Name, clip);
        // Comes after the loop because the state has to be added before it can be played.
        animator.Play("Idle");
        return animator;
    }
}
