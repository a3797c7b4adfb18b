using Vortan.Engine.UI;

namespace Vortan.Engine.Drawing;

/// <summary>A component that puts something 3D into the picture. Cameras find it in <see cref="SceneView.Of"/>.</summary>
public abstract class Renderer : Component
{
    /// <summary>Own copies per renderer: changing one does not recolour another object.</summary>
    public Material[] Materials { get; set; } = [];
    public bool CastsShadow { get; set; } = true;

    protected internal override void OnEnable() => SceneView.Of(World).Renderers.Add(this);

    protected internal override void OnDisable() => SceneView.Of(World).Renderers.Remove(this);
}

public class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set; }
}

/// <summary>A mesh that follows bones. All meshes of a figure share its bone objects.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    private Matrix4x4[] skin = [];
    private Matrix4x4[] inverseBind = [];
    private float[] shapeWeights = [];
    private Mesh? unshaped;
    private bool isShapeOld;

    public required Skeleton Skeleton { get; init; }

    /// <summary>One object for each bone of the skeleton, in its order.</summary>
    public required Transform[] Bones { get; set; }

    /// <summary>How far the surface is on its way to one of its other shapes; more than 1 goes beyond it.</summary>
    public void SetBlendShapeWeight(int shape, float weight)
    {
        if (unshaped == null)
        {
            // Other figures keep the shape that they share.
            unshaped = Mesh!;
            Mesh = new Mesh
            {
                Name = unshaped.Name,
                Positions = [.. unshaped.Positions],
                Normals = unshaped.Normals,
                Uvs = unshaped.Uvs,
                Colors = unshaped.Colors,
                Outlines = unshaped.Outlines,
                Weights = unshaped.Weights,
                Indices = unshaped.Indices,
                Shapes = unshaped.Shapes,
            };
            shapeWeights = new float[unshaped.Shapes.Length];
        }
        isShapeOld |= shapeWeights[shape] != weight;
        shapeWeights[shape] = weight;
    }

    /// <summary>For each bone the way from the bind pose to its place now, in the world. The array is reused.</summary>
    public Matrix4x4[] SkinMatrices()
    {
        if (skin.Length != Bones.Length)
        {
            skin = new Matrix4x4[Bones.Length];
            inverseBind = [.. Skeleton.Bind.Select(m => Matrix4x4.Invert(m, out var inverse) ? inverse : Matrix4x4.Identity)];
        }
        for (var i = 0; i < skin.Length; i++)
            skin[i] = inverseBind[i] * Bones[i].WorldMatrix;
        if (isShapeOld)
            TakeShape();
        return skin;
    }

    private void TakeShape()
    {
        isShapeOld = false;
        var positions = Mesh!.Positions;
        unshaped!.Positions.CopyTo(positions, 0);
        for (var shape = 0; shape < shapeWeights.Length; shape++)
        {
            if (shapeWeights[shape] == 0)
                continue;
            var ways = unshaped.Shapes[shape].Ways;
            for (var i = 0; i < positions.Length; i++)
                positions[i] += ways[i] * shapeWeights[shape];
        }
    }

    /// <summary>Copies the mesh as it is bent now, in world space: a pose that stays while the figure moves on.</summary>
    public void BakeMesh(Mesh into)
    {
        if (Mesh is not { } mesh)
            return;
        var bones = SkinMatrices();
        if (into.Positions.Length != mesh.Positions.Length)
            (into.Positions, into.Normals) = (new Vector3[mesh.Positions.Length], new Vector3[mesh.Positions.Length]);
        (into.Uvs, into.Colors, into.Indices) = (mesh.Uvs, mesh.Colors, mesh.Indices);
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var matrix = mesh.Weights[i].Blend(bones);
            into.Positions[i] = Vector3.Transform(mesh.Positions[i], matrix);
            into.Normals[i] = Vector3.TransformNormal(mesh.Normals[i], matrix);
        }
        into.MarkChanged();
    }
}

/// <summary>What a frame consists of: cameras, 3D renderers, canvases. The program's renderer reads it after each step.</summary>
public sealed class SceneView
{
    public List<Renderer> Renderers { get; } = [];
    public List<Camera> Cameras { get; } = [];
    internal List<FreeFace> Faces { get; } = [];

    /// <summary>Sees what the window shows.</summary>
    public Camera? Main => Cameras.Find(static camera => camera is { Enabled: true, Target: null });

    /// <summary>3D pictures have no more rows than this however large the window is, for slow machines. The interface stays sharp.</summary>
    public int MostRows { get; set; } = int.MaxValue;

    /// <summary>So many of the finest mipmap levels aren't used, which shows what coarser textures would look like.</summary>
    public int DroppedMipmaps { get; set; }

    /// <summary>The window shows the scene further to both sides than the game's own picture.</summary>
    public bool IsWide { get; set; }

    /// <summary>The processor draws, without a graphics card.</summary>
    public bool IsSoftware { get; set; }

    /// <summary>The machine needs coarser pictures to keep its pace.</summary>
    public bool IsSlow { get; set; }

    /// <summary>What draws, as its driver names it.</summary>
    public string DeviceName { get; set; } = "";
    public string DeviceVendor { get; set; } = "";

    /// <summary>Megabytes; 0 when its driver doesn't tell.</summary>
    public int DeviceMemory { get; set; }

    /// <summary>
    /// Size of 3D pictures against their place in a window of this height. One that is nearly as high as the window is drawn in full:
    /// to enlarge it would cost what it saves.
    /// </summary>
    public float ScaleFor(float windowRows) => MostRows / windowRows is var scale and < .87f ? scale : 1;

    /// <summary>Lies between the canvases, over all cameras of the window.</summary>
    public Veil? Veil { get; set; }

    /// <summary>While it is set, the window goes on showing what it has shown last.</summary>
    public Still? Still { get; set; }

    public static SceneView Of(World world)
    {
        if (world.FindService<SceneView>() is { } view)
            return view;
        world.AddService(view = new SceneView());
        return view;
    }
}

/// <summary>Everything below a canvas is seen through filters. While it is frozen, the picture stays and nothing below is drawn.</summary>
public sealed class Veil(Canvas above)
{
    public List<Material> Filters { get; } = [];
    public bool IsFrozen { get; set; }

    public bool IsOver(Canvas canvas) =>
        canvas.Owner.Layer != above.Owner.Layer ? canvas.Owner.Layer < above.Owner.Layer : canvas.SortingOrder < above.SortingOrder;
}

/// <summary>What the window has shown last. It hides all below a canvas until something new may be seen.</summary>
public sealed class Still(Canvas under)
{
    public Canvas Under => under;

    /// <summary>From 1 to 0.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>Where it is bright, the picture goes first; everywhere at once without one.</summary>
    public Texture? Rule { get; set; }

    /// <summary>How much larger it has become: what stays in view for long slowly comes nearer.</summary>
    public float Scale { get; set; } = 1;
}

/// <summary>Looks along its +z. Cameras draw in the order of their depth.</summary>
public sealed class Camera : Component
{
    public int Depth { get; set; }

    /// <summary>Bits of the layers that it draws.</summary>
    public uint Mask { get; set; } = uint.MaxValue;
    public Color Background { get; set; } = Color.Black;
    public float FieldOfView { get; set; } = 42;
    public float Near { get; set; } = .1f;
    public float Far { get; set; } = 200;

    /// <summary>Part of the target, 0..1 from the bottom left.</summary>
    public Box Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>The window when null.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>It draws this part of the interface instead of 3D things, over what its target shows already.</summary>
    public Canvas? Canvas { get; set; }

    /// <summary>Full-screen filters, applied in order to what the camera drew.</summary>
    public List<Material> Filters { get; } = [];

    /// <summary>Width by height of the picture; the renderer sets it before drawing.</summary>
    public float Aspect { get; set; } = 9 / 16f;

    public Matrix4x4 View => Matrix4x4.CreateLookAt(Transform.Position, Transform.Position + Transform.Forward, Transform.Up);
    public Matrix4x4 Projection => Matrix4x4.CreatePerspectiveFieldOfView(float.DegreesToRadians(FieldOfView), Aspect, Near, Far);

    /// <summary>0..1 from the bottom left; z is the distance along the view, negative behind the camera.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var clip = Vector4.Transform(point, View * Projection);
        var w = MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3(clip.X / w * .5f + .5f, clip.Y / w * .5f + .5f, clip.W);
    }

    /// <summary>The place at this distance under a point of the picture.</summary>
    public Vector3 ViewportToWorld(Vector3 point)
    {
        var half = MathF.Tan(float.DegreesToRadians(FieldOfView) / 2) * point.Z;
        // Seen along +z with +y up, the picture's right hand side is -x.
        return Transform.TransformPoint(new Vector3(-(point.X * 2 - 1) * half * Aspect, (point.Y * 2 - 1) * half, point.Z));
    }

    protected internal override void OnEnable() => SceneView.Of(World).Cameras.Add(this);

    protected internal override void OnDisable() => SceneView.Of(World).Cameras.Remove(this);
}
