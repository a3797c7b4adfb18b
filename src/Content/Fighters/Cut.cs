using Vortan.Content.Geometry;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>How a jacket closes.</summary>
public enum Front
{
    /// <summary>Open over a shirt, with coloured edges.</summary>
    Open,

    /// <summary>A broad field between two rows of buttons.</summary>
    Buttoned,

    /// <summary>A strip with toggles across it.</summary>
    Toggled,

    /// <summary>A broad zip up to the chin.</summary>
    Zipped,

    /// <summary>One half laid over the other.</summary>
    Wrapped,

    /// <summary>A jersey under dungarees.</summary>
    Bib,

    /// <summary>Boards and two bars.</summary>
    Gate,

    /// <summary>Pulled over the head.</summary>
    Plain,
}

/// <summary>What holds clothes at the waist.</summary>
public enum Waistband
{
    /// <summary>A belt over a narrow second one, with a square buckle.</summary>
    Buckle,

    /// <summary>One belt with a ring.</summary>
    Ring,

    /// <summary>A broad cloth, knotted at the side.</summary>
    Sash,

    /// <summary>Twice around, and a knot.</summary>
    Rope,

    /// <summary>From the hips to the ribs, with clasps.</summary>
    Corset,

    /// <summary>The jacket falls over the hips.</summary>
    None,
}

public enum Sleeves
{
    /// <summary>Into long gloves.</summary>
    Tucked,

    /// <summary>Bare arms.</summary>
    Short,

    /// <summary>Turned up above the elbow.</summary>
    Rolled,

    /// <summary>Down to the wrist.</summary>
    Long,

    /// <summary>Like a bell.</summary>
    Wide,
}

public enum Handwear
{
    /// <summary>Long gloves with plates.</summary>
    Gauntlets,

    /// <summary>Three rings of metal over each other, as knights wear them.</summary>
    Rings,

    /// <summary>Up to the wrist.</summary>
    Gloves,

    /// <summary>Bands around palm and wrist, free fingers.</summary>
    Fingerless,

    /// <summary>Cloth wound around the forearm and the palm.</summary>
    Wraps,

    /// <summary>Bare, with a broad bracelet.</summary>
    Cuffs,

    /// <summary>Thick and short, against heat.</summary>
    Mitts,

    /// <summary>A gauntlet on the left; the right hand needs its feeling.</summary>
    One,
    Bare,
}

/// <summary>What tells two people's clothes apart from afar, whatever their colours.</summary>
public sealed record Cut
{
    public Front Front;
    public Waistband Waist;

    /// <summary>As the outfit has them, if none.</summary>
    public Sleeves? Sleeves;
    public Handwear Hands;

    /// <summary>The colour of stockings below knee-long trousers.</summary>
    public int? Stockings;
}

/// <summary>Sews what a <see cref="Cut"/> asks for.</summary>
internal static class Tailor
{
    public static void AddFront(this FighterBuilder builder, JacketStyle open)
    {
        var style = builder.Cut.Waist == Waistband.None ? open with { Hem = 2.50f, Flare = .022f } : open;
        if (builder.Cut.Front == Front.Open)
        {
            builder.AddJacket(style);
            return;
        }
        var (field, top, color) = builder.Cut.Front switch
        {
            Front.Buttoned => (.10f, 1, Cloth2),
            Front.Toggled => (.03f, 1, Accent),
            Front.Bib => (.10f, .62f, Trousers),
            Front.Gate => (.5f, 1, Lens),
            _ => (0f, 0f, -1),
        };
        builder.AddJacket(
            style with
            {
                OpenAtNeck = 0,
                OpenAtHem = 0,
                // As close together as on open ones: a coarser shoulder comes out of its plate.
                Columns = 30,
                Zones = (u, v) => v > .07f && v < top && MathF.Abs(u - .5f) > .5f - field ? color : -1,
            }
        );
        switch (builder.Cut.Front)
        {
            case Front.Buttoned:
                foreach (var side in Side.Both)
                    AddClasps(builder, style, 3.75f, .95f, .066f * side.Sign, Vec(.0135f, .008f, .0135f));
                break;
            case Front.Toggled:
                AddClasps(builder, style, 3.75f, .95f, 0, Vec(.038f, .010f, .011f));
                break;
            case Front.Zipped:
                AddBorder(builder, style, Metal, .010f, .004f, (3.1f, 0), (4, 0), (5, 0), (6, 0), (7.2f, 0));
                break;
            case Front.Gate:
                foreach (var turn in (float[])[-.15f, -.075f, 0, .075f, .15f])
                    AddBorder(builder, style, Boots, .004f, .002f, (3.25f, turn), (4, turn), (5, turn), (5.9f, turn * .9f));
                foreach (var row in (float[])[3.70f, 4.85f])
                    AddClasp(builder, style, row, 0, Vec(.088f, .012f, .017f), .010f);
                break;
            case Front.Wrapped:
                AddBorder(
                    builder,
                    style,
                    Accent,
                    .019f,
                    .004f,
                    (7.55f, -.147f),
                    (7.3f, -.13f),
                    (6.6f, -.09f),
                    (5.8f, -.035f),
                    (5.2f, .01f)
                );
                AddBorder(
                    builder,
                    style,
                    Accent,
                    .019f,
                    .004f,
                    (7.55f, .147f),
                    (7.3f, .13f),
                    (6.6f, .09f),
                    (5.6f, .03f),
                    (4.4f, -.05f),
                    (3.08f, -.11f)
                );
                break;
            case Front.Bib:
                foreach (var side in Side.Both)
                {
                    (float, float)[] overTheShoulder =
                    [
                        (4.9f, .075f),
                        (5.8f, .085f),
                        (6.7f, .14f),
                        (7.0f, .25f),
                        (6.7f, .36f),
                        (5.8f, .42f),
                        (4.5f, .44f),
                        (3.1f, .45f),
                    ];
                    AddBorder(builder, style, Trousers, .020f, .004f, [.. overTheShoulder.Select(at => (at.Item1, at.Item2 * side.Sign))]);
                    AddClasp(builder, style, 5.0f, .075f * side.Sign, Vec(.018f, .010f, .018f));
                }
                break;
        }
    }

    /// <summary>A flat band on a jacket, through places given by row and turn of the torso.</summary>
    private static void AddBorder(
        FighterBuilder builder,
        JacketStyle jacket,
        int color,
        float halfWidth,
        float height,
        params (float Row, float Turn)[] places
    )
    {
        var steps = places.Length * 3;
        Vector3[] corners = [.. places.Select(static at => Vec(at.Row, at.Turn, 0))];
        Vector3 On(Vector3 at) => builder.OnTorso(at.X, at.Y, jacket.ThicknessAt(at.X) + height, out _);
        builder.Add(
            new Loft
            {
                Path = [.. Enumerable.Range(0, steps + 1).Select(i => On(CatmullRom(corners, i / (float)steps)))],
                Up = Vector3.UnitZ,
                // Else one edge would sink into the cloth where the body turns away.
                Facing = point => builder.Body.Normal(point, .04f * builder.Height),
                Color = color,
                Rows = steps,
                Sides = 6,
                CapStart = true,
                CapEnd = true,
                Section = (_, turns) => Loft.Oval(turns, halfWidth, .007f) * builder.Height,
            }
        );
    }

    private static void AddClasps(FighterBuilder builder, JacketStyle? jacket, float row, float step, float turn, Vector3 size)
    {
        for (var i = 0; i < 3; i++)
            AddClasp(builder, jacket, row + step * i, turn, size);
    }

    /// <param name="jacket">None: it sits on a belt.</param>
    private static void AddClasp(FighterBuilder builder, JacketStyle? jacket, float row, float turn, Vector3 size, float height = .004f) =>
        builder.Add(
            new Blob
            {
                Centre = builder.OnTorso(row, turn, (jacket?.ThicknessAt(row) ?? .034f) + height, out var outwards),
                Radii = size * builder.Height,
                Turn = FighterBuilder.TurnTo(outwards, Vector3.UnitY),
                Color = Metal,
                Bone =
                    row < 3.2f ? Rig.Pelvis
                    : row < 4.2f ? Rig.Spine1
                    : row < 5.2f ? Rig.Spine2
                    : Rig.Chest,
                Roundness = .7f,
                Columns = 8,
                Rows = 4,
                Line = .5f,
            }
        );

    public static void AddWaistband(this FighterBuilder builder)
    {
        switch (builder.Cut.Waist)
        {
            case Waistband.Buckle:
                builder.AddBelt(2.95f, .34f, Boots, .025f);
                builder.AddBelt(2.66f, .21f, Accent, .016f, .055f);
                builder.AddBuckle(2.95f, Metal, Accent);
                break;
            case Waistband.Ring:
                builder.AddBelt(2.90f, .40f, Boots, .029f);
                var centre = builder.OnTorso(2.90f, 0, .036f, out var outwards);
                var size = .030f * builder.Height;
                builder.AddRing(centre, FighterBuilder.TurnTo(outwards, Vector3.UnitY), size, size, size * .28f, 1, Metal, Rig.Pelvis, 14);
                break;
            case Waistband.Sash:
                builder.AddBelt(2.90f, .72f, Accent, .032f);
                AddKnot(builder, Accent, Cloth2, .034f);
                break;
            case Waistband.Rope:
                builder.AddBelt(3.00f, .13f, Metal, .036f, .03f);
                builder.AddBelt(2.80f, .13f, Metal, .036f, -.03f);
                AddKnot(builder, Metal, Accent, .013f);
                break;
            case Waistband.Corset:
                builder.AddBelt(3.20f, 1.10f, Boots, .034f);
                AddClasps(builder, null, 2.86f, .34f, 0, Vec(.032f, .009f, .009f));
                break;
        }
    }

    /// <summary>A knot on the hip, on which a hand may lie, and two flat ends that part over the outer thigh.</summary>
    private static void AddKnot(FighterBuilder builder, int color, int tip, float halfWidth)
    {
        var centre = builder.OnTorso(2.86f, .175f, .046f, out var outwards);
        builder.Rig.Touches.Cover(Touch.Hip, Side.Right, Rig.Pelvis, centre + outwards * .022f * builder.Height, outwards);
        builder.Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.026f, .020f, .030f) * builder.Height,
                Turn = FighterBuilder.TurnTo(outwards, Vector3.UnitY),
                Color = color,
                Bone = Rig.Pelvis,
                Roundness = .8f,
            }
        );
        var around = Vector3.Cross(outwards, Vector3.UnitY);
        foreach (var (aside, length) in ((float, float)[])[(.30f, .25f), (-.24f, .20f)])
            builder.HangBand(centre, around * aside - Vector3.UnitY + outwards * .22f, length, halfWidth, color, tip, outwards);
    }

    /// <summary>A sleeve, what it leaves free of the arm, and the hand.</summary>
    public static void AddArm(this FighterBuilder builder, Side side, Sleeves usual, float gauntlet = 1)
    {
        var sleeves = builder.Cut.Sleeves ?? usual;
        switch (sleeves)
        {
            case Sleeves.Tucked:
                var isTorn = builder.IsBroken && side == Side.Right;
                builder.AddSleeve(
                    side,
                    isTorn ? 2.45f : 3.70f,
                    .016f,
                    isTorn ? .022f : .012f,
                    trim: isTorn ? -1 : Accent,
                    puff: .006f,
                    isTorn: isTorn
                );
                builder.ArmSkin(side, isTorn ? 2.0f : 3.4f, 5, Under);
                break;
            case Sleeves.Short:
                // No higher than its end: in the armpit of a raised arm it would come out through the seam.
                builder.ArmSkin(side, 1.46f, 5, isUnderShortSleeve: true);
                // Boards go over the shoulders too.
                builder.AddSleeve(side, 1.74f, .011f, .003f, builder.Cut.Front == Front.Gate ? Lens : Cloth, trimWidth: .20f);
                break;
            case Sleeves.Rolled:
                builder.ArmSkin(side, 2.0f, 5);
                // Clear of the elbow, whose bend would fold the cuff.
                builder.AddSleeve(side, 2.30f, .013f, .002f, trim: -1, puff: .004f);
                builder.AddBand(side, false, 2.20f, .32f, .020f, Cloth2, rows: 2);
                break;
            case Sleeves.Long:
                builder.ArmSkin(side, 4.3f, 5);
                builder.AddSleeve(side, 4.72f, .015f, .007f, puff: .007f, trimWidth: .24f);
                break;
            case Sleeves.Wide:
                builder.AddSleeve(side, 4.45f, .017f, .044f, trim: Cloth2, puff: .002f, trimWidth: .34f);
                builder.ArmSkin(side, 3.4f, 5, builder.Cut.Hands == Handwear.Bare ? Skin : Gloves);
                break;
        }
        builder.AddHandwear(side, gauntlet, hasRoom: sleeves != Sleeves.Wide);
    }

    private static void AddHandwear(this FighterBuilder builder, Side side, float gauntlet, bool hasRoom)
    {
        switch (builder.Cut.Hands)
        {
            case Handwear.Gauntlets when hasRoom:
            case Handwear.One when side == Side.Left:
                builder.AddGauntlet(side, Gloves, Accent, Metal, gauntlet);
                builder.AddHand(side, Gloves);
                break;
            case Handwear.Gauntlets:
                builder.AddHand(side, Gloves);
                break;
            case Handwear.Rings:
                builder.AddBand(side, false, 4.42f, 1.06f, .010f, Gloves, rows: 3);
                foreach (var row in (float[])[3.98f, 4.38f, 4.78f])
                    builder.AddBand(side, false, row, .44f, .016f, Metal, .014f);
                builder.AddHand(side, Gloves);
                break;
            case Handwear.Gloves:
                builder.AddBand(side, false, 4.80f, .36f, .012f, Gloves);
                builder.AddHand(side, Gloves);
                break;
            case Handwear.Fingerless:
                builder.AddBand(side, false, 4.52f, .90f, .008f, Gloves, rows: 3);
                builder.AddHand(side, Gloves, fingers: Skin);
                break;
            case Handwear.Wraps:
                // The second one reaches under the hand, which else would bare the arm as soon as it bends.
                builder.AddBand(side, false, 3.95f, .56f, .007f, Cloth2);
                builder.AddBand(side, false, 4.68f, .72f, .007f, Cloth2, rows: 2);
                builder.AddHand(side, Cloth2, fingers: Skin);
                break;
            case Handwear.Cuffs:
                builder.AddBand(side, false, 4.55f, .52f, .014f, Metal);
                builder.AddBand(side, false, 4.55f, .14f, .020f, Accent);
                builder.AddHand(side, Skin);
                break;
            case Handwear.Mitts:
                builder.AddBand(side, false, 4.70f, .60f, .024f, Accent, .012f);
                builder.AddHand(side, Accent, 1.30f);
                break;
            default:
                builder.AddHand(side, Skin);
                break;
        }
    }

    /// <summary>Cloth all around below the belt.</summary>
    /// <param name="opening">Half of what it leaves open in front, in turns; closed ones have their seam at the back.</param>
    public static void AddSkirt(
        this FighterBuilder builder,
        float length,
        float opening = 0,
        int color = Cloth,
        int trim = Cloth2,
        float lean = .30f,
        int segments = 5
    ) =>
        builder.Hang(
            new Drape
            {
                Row = 2.75f,
                FromTurn = opening > 0 ? opening : -.5f,
                ToTurn = opening > 0 ? 1 - opening : .5f,
                Chains = 12,
                Segments = segments,
                Length = length,
                LengthAt = turn => .84f + .16f * (.5f - .5f * MathF.Cos(turn * Maths.Turn)),
                Color = color,
                Trim = trim,
                Lining = Lining,
                Lean = lean,
                Fold = .021f,
            }
        );
}
