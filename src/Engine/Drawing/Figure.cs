using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing;

/// <summary>A weapon is what hangs on the back and can be taken in the hand.</summary>
public enum FigurePart
{
    Body,
    Face,
    Hair,
    Accessory,
    Weapon,
}

public enum Expression
{
    Calm,
    Fierce,
    Shout,
    Pain,
    Closed,
    Smile,
    Grit,
    Surprise,
    Sad,
    Serious,
    Joy,
    Wink,
    Doubt,
    Triumph,

    /// <summary>Calm, with lips that say something.</summary>
    Speak,
}

/// <summary>A person as data: bones, surfaces, colours, and what hangs on them.</summary>
public sealed class FigureModel
{
    public const int OppositePalette = 1;

    public required string Name { get; init; }

    /// <summary>The named nodes first, then the bones of the chains.</summary>
    public required Skeleton Skeleton { get; init; }

    /// <summary>In the order of <see cref="FigurePart"/>; a part without triangles is left out when the figure is built.</summary>
    public required Mesh[] Parts { get; init; }

    /// <summary>The usual colours, the second ones for a battle against the same fighter, and those of other clothes.</summary>
    public required Texture[] Palettes { get; init; }

    /// <summary>All expressions, <see cref="Toon.FaceColumns"/> × <see cref="Toon.FaceRows"/>.</summary>
    public required Texture FacePicture { get; init; }

    /// <summary>A happy face keeps its eyes open.</summary>
    public bool LaughsWithOpenEyes { get; init; }

    /// <summary>Folds of the left half (red), pale and accent-coloured patterns (green, blue) and folds of the right half (alpha) of what is worn.</summary>
    public required Texture ClothesPicture { get; init; }

    /// <summary>The same body after a hard fight; null when nothing of it can break.</summary>
    public FigureBody? BrokenBody { get; init; }

    /// <summary>How the weapon lies in the right hand, against its place on the back.</summary>
    public FigureGrip Grip { get; init; } = new(default, Quaternion.Identity);
    public IReadOnlyList<HangingChain> Chains { get; init; } = [];

    /// <summary>Of a figure that is but one thing to wear: the part of its wearer whose place it takes.</summary>
    public FigurePart Place => (FigurePart)Array.FindIndex(Parts, static part => part.Indices.Length > 0);
    public IReadOnlyList<BodyCapsule> Body { get; init; } = [];

    /// <summary>Some of its surface is as bright as a mirror.</summary>
    public bool IsPolished => Palettes[0].Pixels.Where(static (_, i) => i < Toon.PaletteSize * 4 && i % 4 == 3).Contains(byte.MaxValue);

    /// <summary>From the ground to the top of hair or hat, in the bind pose.</summary>
    public float Top =>
        top ??= Parts.Take((int)FigurePart.Weapon).Max(static part => part.Positions.Select(static at => at.Y).DefaultIfEmpty().Max());

    private float? top;

    /// <summary>From a bone to the highest of what is worn over its middle, in the bind pose.</summary>
    public float TopOver(string bone)
    {
        const float Around = .07f;
        var middle = Skeleton.Bind[Skeleton.IndexOf(bone)].Translation;
        return Parts
            .Take((int)FigurePart.Weapon)
            .SelectMany(static part => part.Positions)
            .Where(at => MathF.Abs(at.X - middle.X) < Around && MathF.Abs(at.Z - middle.Z) < Around)
            .Max(at => at.Y - middle.Y);
    }

    private static readonly Vector3[] directions =
    [
        .. from x in (float[])[-1, 0, 1] from y in (float[])[-1, 0, 1] from z in (float[])[-1, 0, 1] select new Vector3(x, y, z),
    ];

    /// <summary>The outermost points of each bone in the bind pose: whatever the pose, the person lies between them.</summary>
    private (int Bone, Vector3 Place)[] Outermost =>
        outermost ??= [
            .. Parts
                .SelectMany(static part =>
                    part.Positions.Zip(part.Weights, static (place, weights) => (Bone: (int)weights.Main, Place: place))
                )
                .Where(point => Chains.All(chain => point.Bone < chain.FirstBone))
                .Concat(Crest)
                .GroupBy(static point => point.Bone)
                .SelectMany(static bone => directions.Select(way => bone.MaxBy(point => Vector3.Dot(point.Place, way))))
                .Distinct(),
        ];

    private (int, Vector3)[]? outermost;

    /// <summary>Hair that stands up over the middle of the head; treated as a part of the head.</summary>
    private IEnumerable<(int Bone, Vector3 Place)> Crest
    {
        get
        {
            const float HalfWidth = .1f;
            return from part in Parts
                from point in part.Positions.Zip(part.Weights, static (place, weights) => (Bone: (int)weights.Main, Place: place))
                where MathF.Abs(point.Place.X) < HalfWidth
                let chain = Chains.LastOrDefault(chain => chain.FirstBone <= point.Bone)
                where chain is { IsHair: true } && point.Place.Y > Skeleton.Bind[chain.Parent].Translation.Y
                select (chain.Parent, point.Place);
        }
    }

    /// <summary>
    /// How far a figure of this model now reaches to both sides of its place, along the world's x: with clothes and tools, but
    /// without what hangs and flies.
    /// </summary>
    public (float Left, float Right) Reach(SceneObject figure)
    {
        var (bones, middle) = (figure.AllInChildren<SkinnedMeshRenderer>().First().SkinMatrices(), figure.Transform.Position.X);
        var (left, right) = (0f, 0f);
        foreach (var (bone, place) in Outermost)
        {
            var aside = Vector3.Transform(place, bones[bone]).X - middle;
            (left, right) = (MathF.Max(left, -aside), MathF.Max(right, aside));
        }
        return (left, right);
    }

    private readonly Dictionary<(string Movement, float Above), Vector3[]> extents = [];

    /// <summary>
    /// The outermost places, relative to the figure's own, that this model reaches in a movement: with hat, tools and soles, but
    /// without what hangs and flies. Measured once; that leaves the figure in its last pose.
    /// </summary>
    /// <param name="above">Only what is higher counts.</param>
    public IReadOnlyList<Vector3> Extent(SceneObject figure, MotionClip movement, float above = float.NegativeInfinity)
    {
        if (extents.TryGetValue((movement.Name, above), out var known))
            return known;
        const float Step = .25f;
        var renderer = figure.AllInChildren<SkinnedMeshRenderer>(inactive: true).First(one => one.Skeleton == Skeleton);
        var places = new List<Vector3>();
        Matrix4x4.Invert(figure.Transform.WorldMatrix, out var toHim);
        var pose = movement.Bind(figure);
        for (var time = 0f; time < movement.Duration; time += Step)
        {
            pose.Apply(time, 1);
            var bones = renderer.SkinMatrices();
            places.AddRange(
                Outermost
                    .Select(point => Vector3.Transform(Vector3.Transform(point.Place, bones[point.Bone]), toHim))
                    .Where(place => place.Y > above)
            );
        }
        return extents[(movement.Name, above)] = [.. directions.Select(way => places.MaxBy(place => Vector3.Dot(place, way))).Distinct()];
    }

    /// <summary>The whole person. Parts find their bones by name, so a part of one figure can be worn by another.</summary>
    /// <param name="isBroken">As after a hard fight, if anything of it can break.</param>
    public SceneObject Build(SceneObject? parent = null, int side = 0, bool isBroken = false)
    {
        var palette = Palettes[Math.Clamp(side, 0, Palettes.Length - 1)];
        var root = BuildBody(parent, palette, isBroken && BrokenBody != null);
        for (var part = FigurePart.Face; part <= FigurePart.Weapon; part++)
            BuildPart(part, root, palette);
        root.Add(new Figure { LaughsWithOpenEyes = LaughsWithOpenEyes });
        return root;
    }

    /// <summary>The bones, the body's own surface, and hair and cloth that hang on them.</summary>
    public SceneObject BuildBody(SceneObject? parent, Texture palette, bool isBroken = false)
    {
        var root = new SceneObject(Name, parent);
        var bones = BuildBones(root);
        if (Chains.Count > 0)
            root.Add(new ClothMotion(bones, new ClothSimulation(Skeleton, Chains, Body), Chains, Body));
        Build(
            FigurePart.Body,
            isBroken ? BrokenBody!.Mesh : Parts[0],
            isBroken ? BrokenBody!.ClothesPicture : ClothesPicture,
            root,
            palette
        );
        return root;
    }

    /// <summary>One part on the bones of a body. Null when the figure has no such part.</summary>
    public SceneObject? BuildPart(FigurePart part, SceneObject body, Texture palette) =>
        Parts[(int)part].Indices.Length == 0 ? null : Build(part, Parts[(int)part], ClothesPicture, body, palette);

    private SceneObject Build(FigurePart part, Mesh mesh, Texture clothesPicture, SceneObject body, Texture palette)
    {
        var material = new Material(Toon.Shader) { Blend = Blend.Opaque, WritesDepth = true }
            .Set(Toon.Palette, palette)
            .Set(Toon.StatusColor, Color.Clear)
            .Set(Toon.OutlineWidth, 1)
            .Set(Toon.OutlineBias, .08f);
        if (part == FigurePart.Face)
            material.Set(Toon.FacePicture, FacePicture).Set(Toon.Expression, 0);
        if (part == FigurePart.Body)
            material.Set(Toon.FacePicture, clothesPicture);
        var built = new SceneObject(part.ToString(), body);
        built.Add(
            new SkinnedMeshRenderer
            {
                Skeleton = Skeleton,
                Bones = FindBones(body),
                Mesh = mesh,
                Materials = [material],
            }
        );
        if (part == FigurePart.Face)
            built.Add(new FreeFace());
        return built;
    }

    /// <summary>The bones of a body in the order of this figure's own. A missing one is replaced by the next one towards the root.</summary>
    public Transform[] FindBones(SceneObject body)
    {
        var known = new Dictionary<string, Transform>();
        Collect(body);
        var bones = new Transform[Skeleton.Count];
        for (var i = 0; i < bones.Length; i++)
            bones[i] =
                known.GetValueOrDefault(Skeleton.Names[i]) ?? (Skeleton.Parents[i] is >= 0 and var parent ? bones[parent] : body.Transform);
        return bones;

        void Collect(SceneObject at)
        {
            foreach (var child in at.Children)
            {
                known.TryAdd(child.Name, child.Transform);
                Collect(child);
            }
        }
    }

    public static Texture PaletteTexture(string name, byte[] pixels) => new(name, Toon.PaletteSize, 3, pixels) { Smooth = false };

    private Transform[] BuildBones(SceneObject root)
    {
        var bones = new Transform[Skeleton.Count];
        for (var i = 0; i < bones.Length; i++)
        {
            var parent = Skeleton.Parents[i];
            bones[i] = new SceneObject(Skeleton.Names[i], parent < 0 ? root : bones[parent].Owner).Transform;
            bones[i].SetWorldMatrix(Skeleton.Bind[i] * root.Transform.WorldMatrix);
        }
        return bones;
    }
}

/// <summary>Another surface for the same bones, and what is drawn on it.</summary>
public sealed record FigureBody(Mesh Mesh, Texture ClothesPicture);

public readonly record struct FigureGrip(Vector3 Position, Quaternion Rotation);

/// <summary>What can be changed on a built figure as a whole. It follows the expressions that motions ask for.</summary>
public sealed class Figure : Component
{
    /// <summary>Name of the clip event that changes the face; its argument is an <see cref="Drawing.Expression"/>.</summary>
    public const string ExpressionEvent = "Expression";

    private Expression expression;

    public bool LaughsWithOpenEyes { get; init; }

    public Expression Expression
    {
        get => expression;
        set
        {
            expression = value;
            foreach (var m in Materials)
                if (m.Has(Toon.Expression))
                    m.Set(Toon.Expression, (float)(int)value);
        }
    }

    /// <summary>The lips of another face; null for the figure's own.</summary>
    public Expression? Mouth
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var m in Materials)
                if (m.Has(Toon.Expression))
                    m.Set(Toon.Mouth, value is { } lips ? (float)(int)lips : -1);
        }
    }

    /// <summary>Soft edges for the shadows on this figure. Too slow for fights: only for close views.</summary>
    public void SoftenShadows()
    {
        foreach (var m in Materials)
            if (m.Shader == Toon.Shader)
                m.Set(Toon.SoftShadow, 1);
    }

    /// <summary>A face that stays, whatever the motions ask for.</summary>
    public Expression? Mood
    {
        get;
        set
        {
            field = value;
            if (value is { } face)
                Expression = face;
        }
    }

    private IEnumerable<Material> Materials => Owner.AllInChildren<SkinnedMeshRenderer>(inactive: true).SelectMany(r => r.Materials);

    protected internal override void OnStart()
    {
        if (Owner.GetInParents<Animator>() is not { } animator)
            return;
        animator.Event += Follow;
        // The motion may have begun before this could listen.
        if (animator.LastSet() is { } set)
            Follow(set);

        void Follow(ClipEvent e)
        {
            if (IsAlive && Mood == null && e.Name == ExpressionEvent && e.Argument is Expression face)
                Expression = face;
        }
    }
}
