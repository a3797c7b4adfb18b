using Vortan.Battle.Btl;
using Vortan.Battle.Models;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Data.Player;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Sound;

namespace Vortan.Content.Fighters;

/// <summary>Everything that makes one fighter: build, face, colours, clothes and way of moving.</summary>
public sealed record FighterDesign
{
    /// <summary>The card number. The roster takes it from the card, as name and attribute.</summary>
    public int Id;
    public string Name = "";

    /// <summary>RED, YEL, PUR, GRN, BLU, LGT or DRK.</summary>
    public string Attribute = "";
    public required FighterColors Colors;
    public required Action<FighterBuilder> Dress;
    public Proportions Proportions = new();
    public FaceStyle Face = new();
    public Temper Temper = Temper.Steady;
    public Tread Tread = Tread.Leather;

    /// <summary>Hard blows damage the clothes: plates and sleeves are lost, seams tear.</summary>
    public bool IsBreakable;

    /// <summary>What is of metal mirrors a painted sky. And the last blow of a battle leaves a statue, which takes a bell on the head.</summary>
    public bool IsPolished,
        TurnsToBronze;

    /// <summary>The thing on the back is used for strikes.</summary>
    public bool IsArmed;

    /// <summary>Taps hurt, but don't stop this fighter's strike cards. Tackles do.</summary>
    public bool HoldsAgainstTaps;

    /// <summary>How the fighter steps in for a teammate. All ways protect equally.</summary>
    public CoverChangeType Covers;

    /// <summary>Other outfits; the usual one isn't among these.</summary>
    public Outfit[] Outfits = [];

    /// <summary>The number of an accessory worn in place of the usual one.</summary>
    public int Trinket = HeroLook.Usual;

    /// <summary>What happens to the hat in a fight; null when nothing does.</summary>
    public AccesoryFunction? Hat;

    /// <summary>A hat that flies off when the fighter falls. With the first blow, it would be missed for the whole fight.</summary>
    public static AccesoryFunction LooseHat { get; } = new() { trigger = AccesoryFunction.Trigger.Kelvo };

    /// <summary>Nodes of carried things that are hidden while the fighter throws them.</summary>
    public string[] Items = [];
    public CharacterInitializer[] Initializers = [];

    /// <summary>The thing that quick steps leave on the ground in place of copies of the body: one that the fighter's arts bring, too.</summary>
    public string LeavesBehind = "";

    /// <summary>The name of the companion.</summary>
    public string? Companion;

    /// <summary>Turns into a shade for the greatest arts.</summary>
    public bool HasShade;

    /// <summary>Ids of the fighter greeted before a fight, and of the teammate thanked after it.</summary>
    public int Rival = -1,
        Friend = -1;

    /// <summary>In a Finisher: strikes alone before the others, or begins the last blow without a run.</summary>
    public bool FinishesAlone,
        StrikesAtOnce;

    /// <summary>How the fighter is shown on cards and banners.</summary>
    public Pose Portrait = PoseLibrary.Ready;

    /// <summary>Extra space above the head in portraits, for hats and high hair (head metres).</summary>
    public float Headroom;

    public override string ToString() => Name;

    /// <summary>The same fighter in other clothes, for pictures.</summary>
    public FighterDesign In(Clothes clothes)
    {
        var outfit = clothes.Costume <= HeroLook.Usual ? null : Outfits[clothes.Costume - HeroLook.Usual - 1];
        return this with
        {
            Name = Name + clothes.Mark,
            Colors = outfit?.Colors ?? Colors,
            Dress = outfit?.Dress ?? Dress,
            Trinket = clothes.Accessory,
        };
    }

    /// <summary>All combinations of clothes, the usual one first.</summary>
    public IEnumerable<Clothes> Wardrobe =>
        from costume in Enumerable.Range(HeroLook.Usual, 1 + Outfits.Length)
        from trinket in Trinkets.Ids.Prepend(HeroLook.Usual)
        select new Clothes(costume, trinket);

    public Fighter Build()
    {
        var builder = Dressed(isBroken: false);
        var face = Face with
        {
            Skin = Colors.Skin,
            Lash = Face.Lash != 0 ? Face.Lash : FacePicture.LashOf(Colors.Hair, Colors.Skin),
            Brow = FacePicture.BrowOf(Colors.Hair, Colors.Skin),
            Locks = builder.LocksBeforeFace(),
        };
        Mesh[] parts = [.. Enum.GetValues<FigurePart>().Select(builder.Mesh.ToMesh)];
        var model = new FigureModel
        {
            Name = Name,
            Skeleton = builder.ToSkeleton(),
            Parts = parts,
            Palettes =
            [
                Colors.ToTexture($"{Name}_1P"),
                Colors.Second().ToTexture($"{Name}_2P"),
                .. Outfits.Select((outfit, number) => outfit.Colors.ToTexture($"{Name}_Outfit{number + 2}")),
            ],
            FacePicture = FacePicture.Draw($"{Name}_Face", face),
            LaughsWithOpenEyes = face.LaughsWithOpenEyes,
            ClothesPicture = ClothesPicture.Draw($"{Name}_Clothes", builder.Rig, builder.Patterns),
            BrokenBody = IsBreakable ? BreakBody() : null,
            Grip = builder.InHand,
            Chains = [.. builder.Chains.Select(c => c.ToEngine())],
            Body = BodyCapsules(builder, parts[(int)FigurePart.Body]),
        };
        builder.ShapeFace(model.Parts[(int)FigurePart.Face]);
        if (Trinket > HeroLook.Usual)
            Trinkets.PutOn(model, Trinket);
        return new Fighter(this, builder.Rig, model);
    }

    /// <summary>Metres by which an outline may cut its curve before corners become visible. Heads come closest to the camera.</summary>
    private const float Corners = .0025f,
        HeadCorners = .0013f;

    private FighterBuilder Dressed(bool isBroken)
    {
        var builder = new FighterBuilder(Proportions, Face.Head) { IsBroken = isBroken, IsBareHanded = Colors.Gloves == Colors.Skin };
        Dress(builder);
        builder.FuseHair();
        foreach (var most in (int[])[750, 150])
            builder.Mesh.Round(Allowed, most);
        builder.BakeOcclusion();
        return builder;

        float Allowed(Vector3 at) =>
            at.Y > builder.Joint(Rig.Head).Y ? HeadCorners * Proportions.Height
            : at.Y > builder.Joint(Side.Left.Foot).Y ? Corners * Proportions.Height
            : float.PositiveInfinity; // soles are flat
    }

    private FigureBody BreakBody()
    {
        var builder = Dressed(isBroken: true);
        return new FigureBody(
            builder.Mesh.ToMesh(FigurePart.Body),
            ClothesPicture.Draw($"{Name}_Torn", builder.Rig, [.. builder.Patterns, static clothes => clothes.Tear()])
        );
    }

    /// <summary>What cloth and hair keep out of.</summary>
    private BodyCapsule[] BodyCapsules(FighterBuilder builder, Mesh body)
    {
        var (rig, p, height) = (builder.Rig, Proportions, Proportions.Height);
        BodyCapsule Keep(int from, int to, float radius, bool hair, bool cloth) =>
            new(from, to, radius * height, hair, cloth, cloth ? Thickness(rig, body, from, to, radius * height) : default);
        return
        [
            Keep(Rig.Spine1, Rig.Chest, .200f * p.Chest, hair: true, cloth: false), // hair is thick and lies on coats
            Keep(Rig.Spine1, Rig.Chest, .135f * p.Chest, hair: false, cloth: true),
            Keep(Rig.Head, Rig.Head, .11f * p.Head, hair: true, cloth: false),
            Keep(Rig.Pelvis, Rig.Spine1, .165f * p.HipWidth, hair: false, cloth: true),
            .. builder.CollarRadius > 0 ? [Keep(Rig.Neck, Rig.Neck, builder.CollarRadius, hair: true, cloth: false)] : (BodyCapsule[])[],
            .. Side.Both.SelectMany(side =>
                (BodyCapsule[])
                    [
                        // Long hair lies over an arm that is drawn back.
                        Keep(side.Arm1, side.Arm2, .118f * p.UpperArm, hair: true, cloth: false),
                        Keep(side.Leg1, side.Leg2, .134f * p.Thigh, hair: false, cloth: true),
                        Keep(side.Leg2, side.Foot, .108f * p.Calf, hair: false, cloth: true),
                        Keep(side.Knee, side.Knee, .150f * p.Calf, hair: false, cloth: true),
                    ]
            ),
        ];
    }

    /// <summary>How far flesh and trousers reach forwards from a bone, near its beginning and near its end.</summary>
    private static Vector2 Thickness(Rig rig, Mesh body, int from, int to, float most)
    {
        // Bent knees are larger than straight ones.
        const float Bent = 1.15f;
        if (from == to)
            return new(Bent * Thickness(rig, body, Rig.Parents[from], to, most).Y);
        var (start, along) = (rig.BindPosition(from), rig.BindPosition(to) - rig.BindPosition(from));
        var thickness = Vector2.Zero;
        foreach (var (at, weights) in body.Positions.Zip(body.Weights))
        {
            var share = Vector3.Dot(at - start, along) / along.LengthSquared();
            var away = at - start - along * share;
            if (weights.Main >= Rig.Count || away.Z < MathF.Abs(away.X) || away.Length() > most)
                continue;
            if (share is > .05f and < .35f)
                thickness.X = MathF.Max(thickness.X, away.Length());
            if (share is > .65f and < .9f)
                thickness.Y = MathF.Max(thickness.Y, away.Length());
        }
        return thickness;
    }
}

/// <summary>Something else to wear.</summary>
/// <param name="Dress">Only the colours change without it.</param>
public sealed record Outfit(FighterColors Colors, Action<FighterBuilder>? Dress = null);

/// <summary>A built fighter: what the engine draws, and the bones that poses are solved on.</summary>
public sealed record Fighter(FighterDesign Design, Rig Rig, FigureModel Model)
{
    public override string ToString() => Design.Name;
}
