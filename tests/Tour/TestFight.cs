using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Tour;

/// <summary>Two fighters in a ring with everything that the renderer can show, without the rules of a battle.</summary>
public sealed class TestFight
{
    private readonly SceneObject root;

    public TestFight(World world, string attacker, string defender)
    {
        using var _ = world.Enter();
        root = new SceneObject("test fight");
        Attacker = Place(attacker, -58, new(.62f, 0, -.50f));
        Defender = Place(defender, 122, new(-.62f, 0, .30f));
        Camera = new SceneObject("camera", root).Add(new Camera { FieldOfView = 42, Background = Lighting.Of(world).HazeColor });
        Look(new(-.02f, .85f, 5), new(-.08f, 1.16f, 0), 5);
        Ground();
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

    public T Add<T>(T effect, Vector3 place) where T : Effect
    {
        var owner = new SceneObject(typeof(T).Name, root);
        owner.Transform.Position = place;
        return owner.Add(effect);
    }

    public void End() => root.Destroy();

    private Animator Place(string name, float turn, Vector3 place)
    {
        var fighter = Roster.Get(name).Build();
        var figure = fighter.Model.Build(root);
        (figure.Transform.LocalPosition, figure.Transform.LocalRotation) = (place, Turn.Degrees(0, turn, 0));
        var animator = figure.Add(new Animator());
        foreach (var clip in fighter.Bake()) animator.AddState(clip.Name, clip);
        animator.Play("Idle");
        return animator;
    }

    private void Ground()
    {
        var mesh = new Mesh { Name = "ground", Positions = [new(-8, 0, -8), new(-8, 0, 8), new(8, 0, 8), new(8, 0, -8)], Indices = [0, 1, 2, 0, 2, 3] };
        mesh.Colors = [.. mesh.Positions.Select(_ => Color.Hex(0xB6A4E6).Packed)];
        new SceneObject("ground", root).Add(new MeshRenderer { Mesh = mesh, Materials = [new Material("Stage") { Blend = Blend.Opaque }] });
    }
}
