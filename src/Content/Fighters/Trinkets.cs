/*
 * Makes each accessory as a figure of its own, and can put it on another figure for pictures.
 * Build looks up the id in the table, has the entry's method add its shapes to a fresh builder,
 * and then stamps them all with the part they replace. PutOn starts from such a figure and moves
 * only its mesh and colours to the wearer, which it changes in place. The pinwheel needs care in
 * three places: its blades hang on bone Rig.Count, which only the skeleton from WithWheel has, so
 * Build must choose that skeleton and PutOn must tie the blades to the head.
 */
using Vortan.Battle.Models;
using Vortan.Engine.Drawing;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Accessories for the hero. Each is a figure that consists of this one thing.</summary>
public static class Trinkets
{
    /// <summary>
    /// With the part that each replaces. She carries nothing on her back, so accessories that aren't worn on the head go there: she
    /// keeps her hat.
    /// </summary>
    private static readonly Dictionary<int, (FigurePart Place, Action<FighterBuilder> Make)> all = new()
    {
        [2] = (FigurePart.Accessory, Scarf),
        [3] = (FigurePart.Weapon, Bells),
        [4] = (FigurePart.Accessory, PaperHat),
        [5] = (FigurePart.Weapon, Pinwheel),
    };
    /// <summary>
    /// Shared by all trinkets: Build turns the whole set into a palette each time, and PutOn later
    /// picks out the columns that a mesh really uses.
    /// </summary>
    private static readonly FighterColors colors = new()
    {
        Cloth = 0xFFF8E8,
        Cloth2 = 0xF4DFB4,
        Accent = 0xC8F52A,
        Metal = 0xFFC93A,
    };

    /// <summary>Those that are no part of the body. The first one are the goggles themselves.</summary>
    public static IEnumerable<int> Ids => all.Keys;

    /// <summary>
    /// The id must be a key of the table, otherwise the lookup throws. Every call builds everything
    /// anew, so PutOn may overwrite the arrays of the result.
    /// </summary>
    public static FigureModel Build(int id)
    {
        var wearer = Roster.Get("Wren");
        var (builder, head) = (
            new FighterBuilder(wearer.Proportions, wearer.Face.Head),
            new FighterBuilder(wearer.Proportions, wearer.Face.Head)
        );
        // The second builder only grows the hair that the first one sits on. Its mesh never enters
        // the model, and this has to happen before the shapes are made.
        head.Ponytail();
        builder.SitOnHairOf(head);
        var (place, make) = all[id];
        make(builder);
        // Overrides whatever part the shapes were added with, so the whole thing lands in the one
        // mesh that PutOn takes. The changed vertex has to be written back into the list.
        for (var i = 0; i < builder.Mesh.Vertices.Count; i++)
            builder.Mesh.Vertices[i] = builder.Mesh.Vertices[i] with { Part = place };
        var (name, nothing) = ($"trinket_{id}", new Texture("nothing", 1, 1, new byte[4]));
        // Parts are listed in the order of the enum's values and PutOn picks one by its number, so
        // those values must count up from 0 without gaps. Delegates to the same static method
        // compare as equal, which is how the pinwheel is recognised here.
        return new FigureModel
        {
            Name = name,
            Skeleton = make == Pinwheel ? WithWheel(builder) : builder.ToSkeleton(),
            Parts = [.. Enum.GetValues<FigurePart>().Select(builder.Mesh.ToMesh)],
            Palettes = [colors.ToTexture(name)],
            FacePicture = nothing,
            ClothesPicture = nothing,
        };
    }

    /// <summary>
    /// For pictures, which use a figure as one piece: the accessory replaces the usual one, and brings its colours into unused
    /// columns of the palette.
    /// </summary>
    public static void PutOn(FigureModel wearer, int id)
    {
        // The top 8 bits of a vertex colour hold its palette column, the lower 24 something that
        // must survive the move.
        const int ColumnShift = 24;
        var trinket = Build(id);
        var worn = trinket.Parts[(int)trinket.Place];
        int[] columns = [.. worn.Colors.Select(static look => (int)(look >> ColumnShift)).Distinct()];
        var pixels = wearer.Palettes[0].Pixels.ToArray();
        // Packs the used columns side by side from Spare on: a mesh that uses columns 7 and 2, in
        // this order, gets them at Spare and Spare + 1. Each of the three rows is copied, four
        // bytes a pixel. Spare plus the number of columns must stay within PaletteSize, or the
        // colours would run into the next row.
        foreach (var (place, column) in columns.Index())
            for (var row = 0; row < 3; row++)
                trinket
                    .Palettes[0]
                    .Pixels.AsSpan((row * Toon.PaletteSize + column) * 4, 4)
                    .CopyTo(pixels.AsSpan((row * Toon.PaletteSize + Spare + place) * 4));
        for (var i = 0; i < worn.Colors.Length; i++)
        {
            // Always found, because the list was made from these same colours before any was
            // changed. Only the top byte is replaced.
            var place = Array.IndexOf(columns, (int)(worn.Colors[i] >> ColumnShift));
            worn.Colors[i] = worn.Colors[i] & (1u << ColumnShift) - 1 | (uint)(Spare + place) << ColumnShift;
        }
        // In a picture a wheel is as still as the head.
        for (var i = 0; i < worn.Weights.Length; i++)
            if (worn.Weights[i].Bone0 == Rig.Count)
                worn.Weights[i] = worn.Weights[i] with { Bone0 = (byte)Rig.Head };
        // The skeleton with the additional bone stays behind, which is why no weight may name that
        // bone any more when the mesh changes hands.
        wearer.Parts[(int)trinket.Place] = worn;
        // Only the first palette gets the new colours. The pixels were copied before, so the old
        // texture stays as it was.
        wearer.Palettes[0] = FigureModel.PaletteTexture(wearer.Palettes[0].Name, pixels);
    }

    /// <summary>Tied around the hair, with two ends that stand up like ears.</summary>
    private static void Scarf(FighterBuilder builder)
    {
        builder.AddHeadBand(Accent, .100f, .172f, .013f, 2.4f, -14);
        var knot = builder.OnHead(.030f, .158f, .118f);
        builder.Add(
            new Blob
            {
                Centre = knot,
                Radii = Vec(.026f, .022f, .020f) * builder.HeadScale,
                Color = Accent,
                Bone = builder.HeadBone,
            }
        );
        foreach (var side in Side.Both)
        {
            // For the left side −38 degrees about z tip the end towards +x, for the right one
            // towards −x. The centre lies .068 along the tipped axis and the half length is .066,
            // so each end begins inside the knot.
            var turn = Euler(-10, 0, -38 * side.Sign);
            builder.Add(
                new Blob
                {
                    Centre = knot + Vector3.Transform(Vec(0, .068f, 0), turn) * builder.HeadScale,
                    Radii = Vec(.026f, .066f, .010f) * builder.HeadScale,
                    Turn = turn,
                    Color = Accent,
                    Bone = builder.HeadBone,
                }
            );
        }
    }

    /// <summary>Bells that ring at every step.</summary>
    private static void Bells(FighterBuilder builder)
    {
        const int Count = 7;
        foreach (var side in Side.Both)
        {
            // Measured from the foot's joint but bound to the lower leg, so the ring doesn't tilt
            // when the foot does.
            var centre = builder.Joint(side.Foot) + Vec(0, .110f, -.004f) * builder.Height;
            var radius = .094f * builder.Height;
            builder.AddRing(centre, Quaternion.Identity, radius, radius, .009f * builder.Height, 1.4f, Accent, side.Leg2);
            for (var i = 0; i < Count; i++)
            {
                // Seven bells, about 51 degrees apart, the first one at the front (+z). They sit
                // 1.06 radii out and a little lower, so they hang on the outside of the ring.
                var (sin, cos) = MathF.SinCos(i * Turn / Count);
                builder.Add(
                    new Blob
                    {
                        Centre = centre + Vec(sin * radius * 1.06f, -.020f * builder.Height, cos * radius * 1.06f),
                        Radii = new Vector3(.021f * builder.Height),
                        Color = Metal,
                        Bone = side.Leg2,
                        Columns = 10,
                    }
                );
            }
        }
    }

    /// <summary>Two sheets that meet in a ridge, and the fold that holds them.</summary>
    private static void PaperHat(FighterBuilder builder)
    {
        const int Steps = 4;
        Vector3[] path =
        [
            .. Enumerable.Range(0, Steps + 1).Select(step => builder.OnHead(0, Mix(.085f, .290f, step / (float)Steps), -.010f)),
        ];
        // Squaring t keeps the hat wide for longer: halfway up, the first radius is still .1425
        // instead of .105. One radius ends at .030 and the other at .006, which gives a ridge and
        // not a point.
        builder.Add(
            new Loft
            {
                Path = path,
                Up = Vector3.UnitZ,
                Bone = builder.HeadBone,
                Limb = Limb.Loose,
                Color = Cloth,
                Rows = 6,
                Sides = 16,
                CapEnd = true,
                Section = (t, turns) => Loft.Oval(turns, Mix(.180f, .030f, t * t), Mix(.178f, .006f, t * t)) * builder.HeadScale,
            }
        );
        builder.AddHeadBand(Cloth2, .098f, .180f, .008f, 4.2f, -4, isLoose: true);
    }

    /// <summary>Stuck into the hair, on the side from which a ponytail blows away.</summary>
    private static void Pinwheel(FighterBuilder builder)
    {
        const int Blades = 4;
        var hub = HubOf(builder);
        // A direction with a length, from the place in the hair up to the hub. Half of it gives
        // the middle of the blob below and half its length the long radius, which lies along y;
        // the 90 degrees about x bring that axis to z before it is aimed.
        var stick = hub - builder.OnHead(-.095f, .04f, -.02f);
        builder.Add(
            new Blob
            {
                Centre = hub - stick / 2 - Vec(0, 0, .012f) * builder.HeadScale,
                Radii = Vec(.005f * builder.HeadScale, stick.Length() / 2, .005f * builder.HeadScale),
                Turn = Engine.Turn.Towards(stick) * Euler(90, 0, 0),
                Color = Metal,
                Bone = builder.HeadBone,
                Columns = 6,
            }
        );
        for (var i = 0; i < Blades; i++)
        {
            // The pitch of a blade is applied first and its place around the hub second, so all
            // four are tilted alike. Colours alternate, which needs an even number of blades.
            var turn = Euler(0, 0, i * 360f / Blades);
            builder.Add(
                new Blob
                {
                    Centre = hub + Vector3.Transform(Vec(.022f, .044f, 0), turn) * builder.HeadScale,
                    Radii = Vec(.026f, .046f, .006f) * builder.HeadScale,
                    Turn = turn * Euler(0, 30, -14),
                    Color = i % 2 == 0 ? Accent : Cloth,
                    Bone = Rig.Count,
                    Roundness = .7f,
                }
            );
        }
        builder.Add(
            new Blob
            {
                Centre = hub,
                Radii = new Vector3(.013f * builder.HeadScale),
                Color = Metal,
                Bone = Rig.Count,
                Columns = 8,
            }
        );
    }

    /// <summary>
    /// Both the blades and the bind position of their bone come from here. Were the two to differ,
    /// the wheel would wobble around a point beside its hub.
    /// </summary>
    private static Vector3 HubOf(FighterBuilder builder) => builder.OnHead(-.170f, .185f, -.03f);

    /// <summary>With a bone that no body has.</summary>
    private static Skeleton WithWheel(FighterBuilder builder) =>
        new([.. Rig.Names, WheelClip.Bone], [.. Rig.Parents, Rig.Head], [.. builder.Rig.Bind, Matrix4x4.CreateTranslation(HubOf(builder))]);
}
