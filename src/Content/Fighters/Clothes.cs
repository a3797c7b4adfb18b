using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

public record JacketStyle
{
    public int Color = Palette.Cloth;
    public int Trim = Palette.Accent;
    public float Hem = 2.95f; // rows on the torso guide
    public float Neck = 7.7f;
    public float OpenAtNeck; // half opening in turns; 0 and 0 = closed
    public float OpenAtHem;
    public float Thickness = .020f;
    public float Flare;
    public int Columns = 24;
    public float HemDropInFront;
    public bool HasSleeves = true;
    public Func<float, float, int>? Zones; // (u, v) -> colour or -1

    public float FlareAt(float v) => Flare * SmoothStep(.35f, 0, v);

    /// <summary>How far the cloth stands off at a row of the torso.</summary>
    public float ThicknessAt(float row) => Thickness + FlareAt((row - Hem) / (Neck - Hem));
}

public sealed partial class FighterBuilder
{
    /// <summary>What shows between the edges of a jacket, at the neck and above the belt; the rest would only be drawn in vain.</summary>
    /// <param name="bareWaist">Armour ends above the waist, so the shirt must go all around there.</param>
    public void AddShirt(int color, bool bareWaist = false) =>
        Wear(
            new Grid
            {
                Solid = Body,
                Guide = TorsoGuide(),
                Columns = 24,
                Rows = 12,
                FromRow = 2.9f,
                ToRow = 8,
                SolidNormals = true,
                // Under a jacket it goes no further than the neck: a raised shoulder would push it through.
                Color = (u, v) => v > (bareWaist ? .76f : .9f) || (bareWaist && v < .42f) || MathF.Abs(u - .5f) > .39f ? color : -1,
                // Bands around a bare waist shall lie on it, not hover.
                Thickness = (_, _) => bareWaist ? .019f : .008f,
            }
        );

    /// <summary>How far a short sleeve reaches down under the arm, where a raised arm would pull its end into the armpit.</summary>
    private const float Gusset = .30f;

    /// <summary>The row of an arm down to which it belongs to the chest.</summary>
    private const float Armpit = 1.8f;

    private static float Under(Side side, float u) => .5f + .5f * side.Sign * MathF.Sin(-u * Turn);

    /// <summary>What a hand wears is there under the end of its glove too: a bent wrist opens the seam, and skin would flash in it.</summary>
    private int AtWrist(Side side, int arm) =>
        IsBareHanded
            ? arm
            : Cut.Hands switch
            {
                Handwear.Bare or Handwear.Cuffs => arm,
                Handwear.One when side == Side.Right => arm,
                Handwear.Wraps => Palette.Cloth2,
                Handwear.Mitts => Palette.Accent,
                _ => Palette.Gloves,
            };

    /// <summary>The row of an arm from which every glove covers it.</summary>
    private const float Wrist = 4.75f;

    /// <param name="root">Colour of the armpit, which a raised arm draws out over the chest; as the rest when below 0.</param>
    public void ArmSkin(Side side, float fromRow, float toRow, int color = Palette.Skin, bool isUnderShortSleeve = false, int root = -1) =>
        Wear(
            new Grid
            {
                Solid = Body,
                Guide = ArmGuide(side),
                Limb = ArmOf(side),
                Columns = 12,
                Rows = (int)((toRow - fromRow) * 2.6f) + 1,
                Map = (u, v) => new Vector2(u, Mix(fromRow + (isUnderShortSleeve ? Gusset * Under(side, u) : 0), toRow, v)),
                SolidNormals = true,
                Color = (u, v) =>
                    Mix(fromRow, toRow, v) is var row && root >= 0 && row < Armpit + Gusset * Under(side, u) ? root
                    : row > Wrist ? AtWrist(side, color)
                    : color,
            }
        );

    /// <summary>Trousers have a solid of their own: `wide` 0 = tight, 1 = baggy and gathered above the boots.</summary>
    public void AddTrousers(float wide, float bottomRow)
    {
        var solid = TrouserSolid(wide, bottomRow);
        float TrunkRow(float v) => Mix(.15f, 3.2f, MathF.Pow(v, .8f));
        foreach (var side in Side.Both)
        {
            float Outside(float u) => side == Side.Left ? u : 1 - u; // same pattern on both legs
            float Row(float v) => Mix(.12f, bottomRow, v);
            Wear(
                new Grid
                {
                    Solid = solid,
                    Guide = LegGuide(side),
                    Limb = LegOf(side),
                    Columns = 14,
                    // Folds need more.
                    Rows = (int)(bottomRow * (wide > .15f ? 4.4f : 3.4f)),
                    FromRow = .12f,
                    ToRow = bottomRow,
                    Normal = point => solid.Normal(point),
                    // A bent hip lifts the upper end out of the seat.
                    RimStart = true,
                    RimEnd = true,
                    RimDepth = .06f,
                    Thickness = (u, v) => Folds(Outside(u), Row(v), bottomRow, wide),
                    Color = (_, _) => Palette.Trousers,
                }
            );
        }
        Wear(
            new Grid
            {
                Solid = solid,
                Guide = TorsoGuide(),
                Columns = 20,
                Rows = 9,
                Map = (u, v) => new Vector2(u, TrunkRow(v)),
                SolidNormals = true,
                // Tucked in, or broad bodies' trousers would show through their belts. At the thighs it goes under the legs.
                Thickness = (u, v) =>
                    -.018f * SmoothStep(2.45f, 2.80f, TrunkRow(v))
                    - .012f * SmoothStep(1.95f, 1.55f, TrunkRow(v)) * MathF.Pow(MathF.Sin(u * Turn), 2)
                    // The lower end faces the ground: on a glowing fighter it would shine in patches.
                    - .026f * SmoothStep(1.3f, .75f, TrunkRow(v)),
                Color = (_, _) => Palette.Trousers,
            }
        );
    }

    private Solid TrouserSolid(float wide, float bottomRow)
    {
        var p = Rig.Proportions;
        var pelvis = Joint(Rig.Pelvis);
        var solid = new Solid { Blend = .045f * Height };
        solid.Ellipsoid(pelvis + Vec(0, -.012f, -.004f) * Height, Vec(.150f * p.HipWidth, .115f, .110f * p.Depth) * Height);
        var waistRadii = Vec((.120f + p.Belly * .05f) * p.Waist, .09f, (.095f + p.Belly * .06f) * p.Depth);
        solid.Ellipsoid(Joint(Rig.Spine1) + Vec(0, .01f, 0) * Height, waistRadii * Height);
        foreach (var side in Side.Both)
        {
            var hip = Joint(side.Leg1);
            var knee = Joint(side.Leg2);
            var end = Vector3.Lerp(knee, Joint(side.Foot), (bottomRow - 2) / 2);
            float thigh = p.Thigh * Height;
            float calf = p.Calf * Height;
            solid.Capsule(
                hip + side.Mirror(.006f, .005f, 0) * Height,
                knee,
                (.092f + .012f * wide) * thigh,
                (.062f + .024f * wide) * thigh,
                .05f * Height
            );
            var seat = Vec(.084f, .082f, .070f) * thigh;
            solid.Ellipsoid(pelvis + side.Mirror(.066f * p.HipWidth, -.055f, -.044f) * Height, seat, .05f * Height);
            if (bottomRow > 2)
                solid.Capsule(knee, end, (.060f + .038f * wide) * calf, (.054f + .050f * wide) * calf);
        }
        return solid;
    }

    private static float Folds(float u, float row, float bottomRow, float wide)
    {
        float toEnd = bottomRow - row;
        var ripples = .006f * wide * SmoothStep(.9f, .1f, toEnd) * MathF.Sin((u * 3 + row * 5.5f) * Turn);
        var tuckedIn = (.020f + .030f * wide) * SmoothStep(.16f, 0, toEnd);
        var sunkUnderHips = .004f * SmoothStep(.35f, .12f, row); // where the leg dives into the seat
        return ripples - tuckedIn - sunkUnderHips;
    }

    private float jacketThickness;

    public void AddJacket(JacketStyle style)
    {
        var open = style.OpenAtNeck > 0 || style.OpenAtHem > 0;
        jacketThickness = style.Thickness;
        Wear(
            new Grid
            {
                HasArmholes = style.HasSleeves,
                Solid = Body,
                Guide = TorsoGuide(),
                Columns = style.Columns,
                Rows = 12,
                Closed = !open,
                SolidNormals = true,
                RimSides = open,
                RimStart = true,
                RimEnd = true,
                RimDepth = .018f,
                Map = (u, v) =>
                {
                    var opening = Mix(style.OpenAtHem, style.OpenAtNeck, MathF.Pow(v, 1.4f));
                    float turns = Mix(opening, 1 - opening, u);
                    var front = MathF.Cos(turns * Turn) * .5f + .5f;
                    return new Vector2(turns, Mix(style.Hem + style.HemDropInFront * front, style.Neck, v));
                },
                Thickness = (_, v) => style.Thickness + style.FlareAt(v),
                Color = (u, v) =>
                {
                    var zone = style.Zones?.Invoke(u, v) ?? -1;
                    var edge = v < .07f || (open && (u < .035f || u > .965f));
                    return zone >= 0 ? zone
                        : edge && style.Trim >= 0 ? style.Trim
                        : style.Color;
                },
            }
        );
    }

    /// <summary>Short ones have finer rows, for a raised arm stretches them.</summary>
    public void AddSleeve(
        Side side,
        float toRow,
        float thickness = .018f,
        float flare = 0,
        int color = Palette.Cloth,
        int trim = Palette.Accent,
        float puff = 0,
        float trimWidth = .26f,
        bool isTorn = false
    )
    {
        const int Columns = 14;
        var isShort = toRow < 2;
        // Every other corner hangs down.
        float Shreds(float u, float v) => isTorn ? .20f * v * v * MathF.Cos(u * Columns * Pi) : 0;
        // All width hangs behind the elbow: in its bend, wide cloth would cut through itself and bare the arm.
        float Width(float u, float v) => (flare * v * v * v + puff * MathF.Sin(v * Pi)) * (1 - MathF.Cos(u * Turn)) * .62f;
        var guide = SleeveGuide(side);
        float[] seam = [.. Enumerable.Range(0, Columns + 1).Select(i => SeamRow(guide, i / (float)Columns, jacketThickness) + .14f)];
        Wear(
            new Grid
            {
                Solid = Body,
                Guide = guide,
                Limb = ArmOf(side),
                Armhole = armholesOf.GetValueOrDefault(ArmOf(side)),
                Columns = Columns,
                Rows = isShort ? 10 : (int)(toRow * 4) - 3,
                Map = (u, v) =>
                {
                    var start = seam[(int)MathF.Round(u * Columns)];
                    var end = toRow + (isShort ? Gusset * Under(side, u) : 0);
                    // Under a turned up sleeve the longer end would come out of the cuff.
                    return new Vector2(u, Mix(start, MathF.Max(end, start + (isShort ? .4f : .05f)), v) + Shreds(u, v));
                },
                GrowsOut = MathF.Min(.8f, 1.8f / toRow),
                RimEnd = true,
                // Narrow sleeves end on the arm; wide ones are open.
                RimDepth = thickness + flare + .006f,
                RimReach = flare < .03f ? 0 : .9f / toRow,
                RimColor = flare < .03f || trim >= 0 ? -1 : Palette.Lining,
                Thickness = (u, v) => Mix(jacketThickness, thickness, SmoothStep(0, .2f, v)) + Width(u, v),
                Color = (_, v) => trim >= 0 && v > 1 - trimWidth / toRow ? trim : color,
            }
        );
    }

    public void AddBelt(float row, float width, int color, float thickness = .026f, float tilt = 0) =>
        Wear(
            new Grid
            {
                Solid = Body,
                Guide = TorsoGuide(),
                Columns = 22,
                Rows = 2,
                Map = (u, v) => new Vector2(u, row + width * (v - .5f) + tilt * MathF.Sin(u * Turn)),
                Thickness = (_, v) => thickness + (v is > .1f and < .9f ? .004f : 0),
                Color = (_, _) => color,
                RimStart = true,
                RimEnd = true,
                Sinks = MathF.Min(.08f * width, .05f),
            }
        );

    public void AddBuckle(float row, int color, int sign, float thickness = .034f, float turn = 0)
    {
        var bone = Rig.Pelvis;
        var centre = OnTorso(row, turn, thickness, out Vector3 outwards);
        var facing = TurnTo(outwards, Vector3.UnitY);
        Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.036f, .014f, .030f) * Height,
                Turn = facing,
                Color = color,
                Bone = bone,
                Roundness = .45f,
            }
        );
        Add(
            new Blob
            {
                Centre = centre + outwards * .010f * Height,
                Radii = Vec(.008f, .008f, .018f) * Height,
                Turn = facing * Euler(0, 20, 0),
                Color = sign,
                Bone = bone,
                Roundness = .5f,
                Columns = 8,
                Line = 0,
            }
        );
    }

    public void AddPouch(float row, float turn, int color, int flap, float size = 1)
    {
        var bone = Rig.Pelvis;
        var centre = OnTorso(row, turn, .045f, out Vector3 outwards);
        var facing = TurnTo(Vector3.UnitY, outwards);
        Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.050f, .056f, .032f) * Height * size,
                Turn = facing,
                Color = color,
                Bone = bone,
                Roundness = .45f,
            }
        );
        Rig.Touches.Cover(Touch.Hip, centre.X > 0 ? Side.Left : Side.Right, bone, centre + outwards * .042f * Height * size, outwards);
        var top = centre + (Vec(0, .026f, 0) + outwards * .004f) * Height * size;
        Add(
            new Blob
            {
                Centre = top,
                // Its edge stands off: two faces as good as in one place would draw a saw.
                Radii = Vec(.055f, .035f, .037f) * Height * size,
                From = -30,
                Turn = facing,
                Color = flap,
                Rim = flap,
                Bone = bone,
                Roundness = .45f,
            }
        );
    }

    /// <summary>A point on the clothes, by row and angle of the torso.</summary>
    public Vector3 OnTorso(float row, float turn, float thickness, out Vector3 outwards)
    {
        var station = TorsoGuide().At(row);
        outwards = station.Direction(turn);
        return station.Origin + outwards * Body.Shoot(station.Origin, outwards, thickness * Height, .4f * Height);
    }

    /// <summary>A strap across the chest, from one shoulder to the opposite hip and back again.</summary>
    public void AddChestStrap(Side shoulder, int color, float thickness = .030f)
    {
        const int steps = 20;
        var (path, facing) = (new Vector3[steps + 1], new Vector3[steps + 1]);
        for (var i = 0; i <= steps; i++)
        {
            float turn = i / (float)steps;
            var towardsShoulder = .5f - .5f * MathF.Sin(turn * Turn) * shoulder.Sign;
            path[i] = OnTorso(Mix(3.0f, 7.15f, towardsShoulder), turn, thickness, out _);
            facing[i] = Body.Normal(path[i], .04f * Height);
        }
        AddClosedTube(path, Vector3.UnitY, .010f * Height, .019f * Height, color, -1, Limb.Trunk, 1, facing, BesideNeck);
    }

    /// <summary>What carries a strap: a raised arm would tear it.</summary>
    internal Vector3 BesideNeck(Vector3 place)
    {
        var inside = Joint(Side.Left.Arm1).X * .7f;
        return place with { X = Math.Clamp(place.X, -inside, inside) };
    }

    /// <summary>A ring around an arm or leg: cuffs, wraps, knee bands.</summary>
    public void AddBand(
        Side side,
        bool leg,
        float row,
        float width,
        float thickness,
        int color,
        float flare = 0,
        int rows = 1,
        Solid? over = null
    ) =>
        Wear(
            new Grid
            {
                Solid = over ?? Body,
                Guide = leg ? LegGuide(side) : ArmGuide(side),
                Limb = leg ? LegOf(side) : ArmOf(side),
                Columns = 14,
                Rows = rows,
                FromRow = row - width / 2,
                ToRow = row + width / 2,
                Thickness = (_, v) => thickness + flare * (1 - v),
                Color = (_, _) => color,
                RimStart = true,
                RimEnd = true,
                RimDepth = thickness + MathF.Max(0, flare) + .004f,
            }
        );

    /// <summary>Two overlapping rounded plates. They are grids on the arm like sleeves, so they never sink into the cloth below.</summary>
    public void AddShoulderPlates(Side side, int upper, int lower, int rim, float size = 1)
    {
        // The upper plate takes the blows, and is the first to go. Of two shoulders one keeps its lower plate.
        if (!IsBroken || side == Side.Left)
            AddShoulderPlate(side, .70f, 2.00f * size, .054f * size, lower, rim);
        if (!IsBroken)
            AddShoulderPlate(side, 0, 1.55f * size, .066f * size, upper, rim);
    }

    /// <summary>One round plate like half a bell.</summary>
    public void AddSpaulder(Side side, int color, int rim)
    {
        if (!IsBroken || side == Side.Left)
            AddShoulderPlate(side, 0, 1.75f, .074f, color, rim);
    }

    private void AddShoulderPlate(Side side, float fromRow, float toRow, float thickness, int color, int rim)
    {
        var top = side == Side.Left ? .25f : .75f; // the outside of the arm
        Wear(
            new Grid
            {
                Solid = Body,
                Guide = ArmGuide(side, 1.8f),
                Limb = ArmOf(side),
                Bone = side.ArmorParts,
                Columns = 12,
                Rows = 7,
                Closed = false,
                RimStart = true,
                RimEnd = true,
                RimSides = true,
                RimDepth = .07f,
                Map = (u, v) =>
                {
                    // Round like a shell. Corners would dig into the sleeve, and whatever bends there comes out in rags.
                    var aside = MathF.Sin((u - .5f) * Pi);
                    var open = Mix(.30f, 1, MathF.Sqrt(MathF.Max(0, 1 - aside * aside)));
                    return new Vector2(top + aside * .27f, Mix(fromRow, toRow, .5f + (v - .5f) * open));
                },
                Thickness = (u, v) =>
                {
                    var dome = thickness * (.70f + .30f * MathF.Sin(u * Pi) * MathF.Sin(Mix(.2f, .85f, v) * Pi));
                    // Its inner edge and its sides lie close on whatever is worn there: one would look into it, and cloth would come out.
                    return Mix(MathF.Min(.86f * dome, .036f), dome, SmoothStep(0, .45f, v) * SmoothStep(0, .26f, MathF.Min(u, 1 - u)));
                },
                // Seen from below and behind a raised arm, the inside shows: it has the colour of the clothes there.
                Color = (_, v) =>
                    v > .99f ? Palette.Cloth
                    : v > .86f ? rim
                    : color,
            }
        );
    }

    /// <summary>A thick scarf in two rolls with two ends that the wind lifts, or that hang down the back.</summary>
    public void AddScarf(int color, int tip, float size = 1, float tailLength = .95f, bool hangs = false)
    {
        var chest = Rig.Chest;
        var neck = Joint(Rig.Neck);
        AddRing(
            // Far enough in front for a bent head's chin to go behind it.
            neck + Vec(0, .018f, .022f) * Height,
            Euler(22, 0, 5),
            .086f * size * Height,
            .092f * size * Height,
            .034f * Height,
            1.15f,
            color,
            chest,
            22,
            .004f * Height
        );
        AddRing(
            neck + Vec(0, -.006f, .020f) * Height,
            Euler(23, 0, -7),
            .104f * size * Height,
            .106f * size * Height,
            .032f * Height,
            1.1f,
            color,
            chest,
            22,
            .005f * Height
        );
        if (tailLength <= 0)
            return;
        if (hangs)
        {
            var nape = neck + Vec(0, .010f, -.095f) * Height;
            HangCloth(nape + Vec(.030f, 0, 0) * Height, Vec(.16f, -1, -.30f), tailLength, .060f, .5f, color, tip, chest);
            HangCloth(nape + Vec(-.020f, 0, -.008f) * Height, Vec(-.14f, -1, -.34f), tailLength * .74f, .054f, -.5f, color, tip, chest);
            return;
        }
        var knot = neck + Vec(.055f, .012f, -.088f) * Height;
        HangCloth(knot, Vec(.40f, -.66f, -.64f), .74f * tailLength, .054f * size, .9f, color, tip, chest);
        HangCloth(
            knot + Vec(-.035f, -.012f, .002f) * Height,
            Vec(.16f, -.80f, -.58f),
            .54f * tailLength,
            .048f * size,
            -.7f,
            color,
            tip,
            chest
        );
    }

    /// <summary>
    /// A standing collar, open in front, and a cord along its edge; a closed ring would look like a bandage. It grows out of the coat and
    /// moves with it: raised shoulders would else swallow it.
    /// </summary>
    /// <param name="height">Metres, behind; in front a chin needs room.</param>
    public void AddCollar(int color, int cord, float size = 1, float height = .062f)
    {
        const float Notch = .06f,
            Lean = .35f,
            // Of its height behind: there it runs into the coat.
            InFront = .22f;
        const int Columns = 18;
        var (foot, turn) = (Joint(Rig.Neck) + Vec(0, -.012f, .010f) * Height, Euler(15, 0, 0));
        float Tall(float t) => height * Mix(InFront, 1, MathF.Pow(MathF.Max(0, MathF.Sin(t * Pi)), .7f));
        // In front its ends are round: cut off, they would look torn.
        static float Whole(float t) => MathF.Sqrt(MathF.Min(1, MathF.Min(t, 1 - t) / .07f));
        Vector3 At(float t, float up)
        {
            var (sin, cos) = MathF.SinCos(Mix(Notch, 1 - Notch, t) * Turn);
            var reach = .104f * size + Lean * up * Tall(t);
            return foot + Vector3.Transform(Vec(sin * reach, up * Tall(t), cos * reach), turn) * Height;
        }
        Vector3 UnderFoot(Vector3 point)
        {
            var away = Vector3.Normalize((point - foot) with { Y = 0 }) * .104f * size * Height;
            return foot + away - Vector3.UnitY * .03f * Height;
        }
        // In front it comes out of the coat: an end above it would look like a splinter at the throat.
        Vector3 OutOfCoat(float t, float up, float above)
        {
            var point = At(t, up);
            var away = (jacketThickness + above) * Height - Body.Distance(point);
            return point + Body.Normal(point, .02f * Height) * away * SmoothStep(.26f, .05f, MathF.Min(t, 1 - t));
        }
        void Sweep(float up, float thickness, Func<float, float> halfHeight, float lean, int ink, float above) =>
            Add(
                new Loft
                {
                    Path = [.. Enumerable.Range(0, Columns + 1).Select(i => OutOfCoat(i / (float)Columns, up, above))],
                    Up = Vector3.Transform(Vector3.UnitY, turn),
                    Carrier = UnderFoot,
                    Color = ink,
                    Rows = Columns,
                    Sides = 6,
                    CapStart = true,
                    CapEnd = true,
                    Section = (t, turns) =>
                    {
                        var place = Loft.Oval(turns, thickness, halfHeight(t)) * Whole(t);
                        return new Vector2(place.X - lean * place.Y, place.Y) * Height;
                    },
                }
            );
        Sweep(.45f, .010f, t => .60f * Tall(t), Lean, color, -.016f);
        Sweep(1, .009f, static _ => .009f, 0, cord, .002f);
    }

    /// <summary>A soft standing roll around the neck.</summary>
    public void AddNeckRoll(int color, float size = 1, float thickness = .026f)
    {
        var centre = Joint(Rig.Neck) + Vec(0, .010f, .012f) * Height;
        AddRing(centre, Euler(14, 0, 0), .084f * size * Height, .086f * size * Height, thickness * Height, 1.7f, color, Rig.Chest);
    }

    /// <summary>A round stone in a setting on the chest.</summary>
    public void AddGem(float row, int stone, int setting, float size = 1, float thickness = .03f)
    {
        var bone = Rig.Chest;
        var centre = OnTorso(row, 0, thickness, out Vector3 outwards);
        var facing = TurnTo(outwards, Vector3.UnitY);
        Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.032f, .012f, .036f) * Height * size,
                Turn = facing,
                Color = setting,
                Bone = bone,
            }
        );
        Add(
            new Blob
            {
                Centre = centre + outwards * .006f * Height * size,
                Radii = Vec(.023f, .014f, .027f) * Height * size,
                Turn = facing,
                Color = stone,
                Bone = bone,
                Line = 0,
            }
        );
    }
}
