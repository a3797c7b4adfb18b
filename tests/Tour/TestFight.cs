using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Stages;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using Camera = Vortan.Engine.Drawing.Camera;

namespace Vortan.Tour;

/// <summary>Two fighters in a ring with everything that the renderer can show, without the rules of a battle.</summary>
public sealed class TestFight
{
    private readonly SceneObject root;

    public TestFight(World world, string attacker, string defender)
    {
        using var _ = world.Enter();
        root = new SceneObject("test fight");
        StageDesign.All.First(s => s.Name == "FestivalRing").ToModel().Build(root);
        (Attacker, Defender) = (Add(attacker), Add(defender));
        Stand(Attacker, -58, new(.62f, 0, -.50f));
        Stand(Defender, 122, new(-.62f, 0, .30f));
        Camera = new SceneObject("camera", root).Add(new Camera { FieldOfView = 42, Background = Lighting.Of(world).HazeColor });
        Look(new(-.02f, .85f, 5), new(-.08f, 1.16f, 0), 5);
    }

    public Animator Attacker { get; }
    public Animator Defender { get; }
    public Camera Camera { get; }

    public static Transform Bone(Animator figure, string name) => figure.Owner.FindDeep(name)!.Transform;

    public void Look(Vector3 from, Vector3 at, float roll = 0)
    {
        Camera.Transform.Position = from;
        Camera.Transform.LookAt(at);
        Camera.Transform.LocalRotation *= Turn.Degrees(0, 0, roll);
    }

    public T Add<T>(T effect, Vector3 place)
        where T : Effect
    {
        var owner = new SceneObject(typeof(T).Name, root);
        owner.Transform.Position = place;
        return owner.Add(effect);
    }

    /// <summary>The attacker's pose of this moment stays in the air beside him.</summary>
    public void LeavePose()
    {
        foreach (var part in Attacker.Owner.AllInChildren<SkinnedMeshRenderer>())
        {
            var pose = new Mesh();
            part.BakeMesh(pose);
            var left = new SceneObject("left pose", root).Add(
                new MeshRenderer
                {
                    Mesh = pose,
                    CastsShadow = false,
                    Materials = [new Material("AfterImage")],
                }
            );
            left.Transform.LocalPosition = new(.45f, 0, 0);
        }
    }

    /// <summary>One more eye at the same place, for a part of the picture.</summary>
    public Camera AddCamera(Box part)
    {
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

    public static void Stand(Animator figure, float turn, Vector3 place) =>
        (figure.Transform.LocalPosition, figure.Transform.LocalRotation) = (place, Turn.Degrees(0, turn, 0));

    private Animator Add(string name)
    {
        var fighter = Roster.Get(name).Build();
        var figure = fighter.Model.Build(root);
        var animator = figure.Add(new Animator());
        foreach (var clip in fighter.Bake())
            animator.AddState(clip.Name, clip);
        animator.Play("Idle");
        return animator;
    }
}
