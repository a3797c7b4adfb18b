using System.Runtime.InteropServices;
using Vortan.Content.Geometry;
using Vortan.Engine.Drawing;

namespace Vortan.Content.Fighters;

/// <summary>Which limb a grid lies on: decides how far its rays may go and which side's bones carry it.</summary>
public enum Limb
{
    Trunk,
    LeftArm,
    RightArm,
    LeftLeg,
    RightLeg,
    Loose,
}

/// <summary>Collects the mesh of one fighter. The other files of this partial class add what can be worn.</summary>
public sealed partial class FighterBuilder
{
    private static readonly float[] occlusionReach = [.025f, .06f];

    public readonly Rig Rig;
    public readonly Solid Body;
    public readonly MeshDraft Mesh = new();
    public readonly List<Chain> Chains = [];

    /// <summary>What the outfit puts on the feet. Trousers reach down to it.</summary>
    public BootStyle Shoes { get; set; } = new();

    public Cut Cut { get; set; } = new();

    /// <summary>Drawn on the clothes, above their folds.</summary>
    public readonly List<Action<ClothesPicture>> Patterns = [];

    /// <summary>After a hard fight: plates are lost and seams have given way. What hangs and swings stays, because both bodies share their bones.</summary>
    public bool IsBroken { get; init; }

    public bool IsBareHanded { get; init; }

    /// <summary>Around the neck, of a collar over which hair falls. 0 for those under it.</summary>
    public float CollarRadius { get; set; }

    private readonly SkinWeights weights;
    private readonly HeadShape headShape;
    private int chainBones;

    /// <summary>Height factor: all lengths in the outfits are metres for the standard hero.</summary>
    public float Height { get; }

    public FighterBuilder(Proportions proportions, HeadShape headShape)
    {
        Rig = new Rig(proportions);
        Height = proportions.Height;
        Body = BodySolid.Make(Rig);
        weights = new SkinWeights(Rig);
        this.headShape = headShape;
        ShapeHead(headShape);
    }

    public Vector3 Joint(int bone) => Rig.BindPosition(bone);

    /// <summary>The named bones, followed by those of the chains. A chain's bones rest without a turn at their joints.</summary>
    public Skeleton ToSkeleton()
    {
        var links = Chains.SelectMany((chain, index) => Enumerable.Range(0, chain.Segments).Select(i => (chain, index, i))).ToArray();
        return new Skeleton(
            [.. Rig.Names, .. links.Select(l => $"x_Chain{l.index}_{l.i}")],
            [.. Rig.Parents, .. links.Select(_ => 0)],
            [.. Rig.Bind, .. links.Select(l => Matrix4x4.CreateTranslation(l.chain.Rest[l.i]))]
        );
    }

    public static Limb ArmOf(Side side) => side == Side.Left ? Limb.LeftArm : Limb.RightArm;

    public static Limb LegOf(Side side) => side == Side.Left ? Limb.LeftLeg : Limb.RightLeg;

    /// <summary>Where the right hand takes hold of what hangs on the back, and which way it then points.</summary>
    public void Grip(Vector3 place, Vector3 along)
    {
        // A closed fist holds a pole along its own z axis, a little below the palm.
        var turn = TurnTo(Vector3.UnitZ, Vector3.UnitY) * Quaternion.Conjugate(TurnTo(along, Vector3.UnitZ));
        InHand = new(new Vector3(0, -.020f, 0) * Height * Rig.Proportions.Hand - Vector3.Transform(place - Joint(Rig.Back), turn), turn);
    }

    public FigureGrip InHand { get; private set; } = new(default, Quaternion.Identity);

    /// <param name="carrier">The place on the body that carries it, if it is not the same: what lies above each other moves alike.</param>
    private int AddVertex(
        Vector3 position,
        Vector3 normal,
        Vector3 outline,
        int color,
        float tipShare,
        float line,
        Limb limb,
        int bone = -1,
        FigurePart part = FigurePart.Body,
        Vector3? carrier = null
    )
    {
        var isSewn = part == FigurePart.Body && bone < 0 && IsCloth(color);
        var vertex = new Vertex
        {
            Position = position,
            Normal = isSewn ? Opened(normal, position) : normal,
            Outline = outline,
            Color = color,
            TipShare = tipShare,
            // A line that is half sunk into the fold would be a row of specks.
            LineWidth = isSewn ? line * (1 - InFold(position)) : line,
            PicturePoint = ClothesPicture.Place(position, Height),
            IsSewn = isSewn,
            // Hats, bands and goggles, which sit firmly on the head, can be taken off. So can things on the back.
            Part =
                part != FigurePart.Body ? part
                : bone == Rig.Head ? FigurePart.Accessory
                : bone == Rig.Back ? FigurePart.Weapon
                : part,
        };
        if (bone >= 0)
            SkinWeights.Fix(ref vertex, bone);
        else
            weights.Set(ref vertex, carrier ?? position, limb);
        return Mesh.Add(vertex);
    }

    /// <summary>
    /// In the fold between chest and arm, cloth faces sideways. A raised arm opens the fold towards the camera, and light from behind
    /// would show there as bright shards.
    /// </summary>
    private Vector3 Opened(Vector3 normal, Vector3 position) =>
        MathF.Abs(normal.Z) < .1f ? normal : Vector3.Normalize(normal with { X = normal.X * (1 - .75f * InFold(position)) });

    private float InFold(Vector3 position)
    {
        var shoulder = Joint(Side.Left.Arm1);
        var aside = MathF.Abs(MathF.Abs(position.X) - shoulder.X - .015f * Height) / Height;
        var below = (shoulder.Y - position.Y) / Height;
        return Maths.SmoothStep(.055f, .025f, aside) * Maths.SmoothStep(-.02f, .02f, below) * Maths.SmoothStep(.22f, .15f, below);
    }

    private static bool IsCloth(int color) =>
        color is Palette.Cloth or Palette.Cloth2 or Palette.Trousers or Palette.Under or Palette.Lining;

    /// <summary>Darkens places with little free space in front of them. Baked once; it moves with the skin.</summary>
    public void BakeOcclusion()
    {
        var vertices = CollectionsMarshal.AsSpan(Mesh.Vertices);
        for (var i = 0; i < vertices.Length; i++)
        {
            ref Vertex vertex = ref vertices[i];
            if (vertex.Part == FigurePart.Face)
                continue; // faces stay clean
            float filled = 0;
            foreach (float reach in occlusionReach)
            {
                float step = reach * Height;
                var probe = vertex.Position + vertex.Normal * step;
                var free = MathF.Min(Body.Distance(probe), HeadSolid.Distance(probe));
                filled = MathF.Max(filled, (step * .85f - free) / step);
            }
            vertex.Occlusion = MathF.Max(
                vertex.Occlusion,
                Math.Clamp(filled, 0, .8f) * (1 - .75f * MathF.Max(ArmShare(vertex), UnderArm(vertex.Position)))
            );
            if (vertex.Part == FigurePart.Body)
                vertex.Occlusion = MathF.Max(vertex.Occlusion, UnderChin(vertex.Position));
        }
    }

    /// <summary>Neck and collar, from which the jaw keeps the light.</summary>
    private float UnderChin(Vector3 point)
    {
        const float Most = .9f;
        var toLight = Vector3.Normalize(new(0, .8f, .6f));
        var nearest = ((float[])[.02f, .045f, .07f, .10f]).Min(reach => HeadSolid.Distance(point + toLight * reach * HeadScale));
        return Most * Maths.SmoothStep(.022f, -.012f, nearest / HeadScale);
    }

    /// <summary>The flank that a hanging arm covers.</summary>
    private float UnderArm(Vector3 point)
    {
        var shoulder = Joint(Side.Left.Arm1);
        var height = (shoulder.Y - point.Y) / Height;
        return Maths.SmoothStep(.50f, .75f, MathF.Abs(point.X) / shoulder.X) * Maths.SmoothStep(.30f, .20f, height);
    }

    /// <summary>How far a raised arm takes this place along: what was dark under it is then in the open.</summary>
    private static float ArmShare(in Vertex vertex)
    {
        var share = 0f;
        for (var i = 0; i < 4; i++)
            foreach (var side in Side.Both)
                if ((int)vertex.Bones[i] is var bone && (bone == side.Arm1 || bone == side.ArmHelper || bone == side.Shoulder))
                    share += vertex.Weights[i];
        return share;
    }
}
