/*
 * Hangs props on a fighter by adding shapes to the FighterBuilder that is passed in; the class
 * holds no state of its own. Places start from a joint or the torso's surface, with offsets mostly
 * in fractions of Height: +X is the fighter's left, +Y up, -Z behind. Tools on a pole call AddPole
 * first and build their head, also on Rig.Back, at the upper end it returns. Loads worn like a
 * satchel begin with AddShoulderStraps; teapot, tuba and laundry are then built in the coordinates
 * of a Mount from Carry.
 */
using Vortan.Content.Geometry;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Things that people carry on their backs and wrists: each tells a trade from afar.</summary>
public static class Belongings
{
    /// <summary>A pole across the back, from the left hip over the right shoulder. Returns its upper end.</summary>
    /// <param name="away">Metres by which it hangs further behind, over a cape.</param>
    /// <param name="strap">The colour of what holds it there; a cape hides that.</param>
    public static Vector3 AddPole(
        this FighterBuilder builder,
        int color,
        float length = 1,
        float thickness = .014f,
        float away = 0,
        int strap = Accent
    )
    {
        var foot = builder.Joint(Rig.Spine1) + Vec(.20f, -.10f, -.185f - away) * builder.Height;
        // The length stretches the pole from its foot: at 1 it ends exactly at the offset from the
        // neck, at 1.12 it runs 12 percent of the span beyond. Foot and top have opposite signs in
        // x, which makes the pole cross the spine.
        var top = foot + (builder.Joint(Rig.Neck) + Vec(-.34f, .26f, -.215f - away) * builder.Height - foot) * length;
        var half = thickness * builder.Height;
        // With any other distance nothing is measured and no strap is added, so the strap's colour
        // is ignored and the pole stays where the joints put it.
        if (away == 0)
        {
            // Keeps it on the strap, however deep the chest is.
            var gap =
                Enumerable.Range(2, 5).Min(i => builder.Body.Distance(Vector3.Lerp(foot, top, i * .1f))) - half - .048f * builder.Height;
            // The gap is what the nearest of five points, from .2 to .6 of the way up, has beyond
            // a clearance of .048 Height between body and pole. A positive gap brings the pole
            // forwards to the back, a negative one pushes it out. Both ends move alike, so the
            // slope stays.
            foot.Z += gap;
            top.Z += gap;
            // Comes after the shift, because the loops are measured from the final foot and top.
            builder.AddSling(foot, top, half, strap);
        }
        // Registers the place to hold, about a third of the way up, and the axis from the lower
        // end to the upper. It needs the shifted ends too, or the grip would lie beside the pole.
        builder.Grip(Vector3.Lerp(foot, top, .34f), top - foot);
        builder.Add(
            new Loft
            {
                Path = [foot, Vector3.Lerp(foot, top, .5f), top],
                Up = Vector3.UnitZ,
                Bone = Rig.Back,
                Color = color,
                CapStart = true,
                CapEnd = true,
                Rows = 2,
                Sides = 6,
                Section = (_, turns) => Loft.Oval(turns, half, half),
            }
        );
        // The shifted end: heads that are built on it meet the pole, whatever the depth of the
        // chest.
        return top;
    }

    /// <summary>Holds a pole: a strap along it, and two loops that stay when the fighter takes the pole.</summary>
    private static void AddSling(this FighterBuilder builder, Vector3 foot, Vector3 top, float half, int color)
    {
        const float Strap = .036f;
        builder.AddChestStrap(Side.Right, color, Strap);
        var along = Vector3.Normalize(top - foot);
        // Both loops lie within the stretch from .2 to .6 that AddPole measures against the body.
        foreach (var share in (float[])[.26f, .50f])
        {
            var place = Vector3.Lerp(foot, top, share);
            // Leads away from the body and across the pole, so that the loop's depth runs straight
            // from the strap to the pole.
            var outwards = Perpendicular(builder.Body.Normal(place), along, -Vector3.UnitZ);
            // From the strap to the far side of the pole.
            var deep = (builder.Body.Distance(place) - Strap * builder.Height + half) / 2 + .008f * builder.Height;
            // Puts the outer edge .008 beyond the pole and the inner edge .008 inside the strap's
            // thickness. Example in heights: with the pole's middle .062 from the body and half =
            // .014, deep is (.062 - .036 + .014) / 2 + .008 = .028 and the centre moves by -.006.
            // The loop then spans .028 to .084 from the body.
            var centre = place + outwards * (half + .008f * builder.Height - deep);
            // The bone is Rig.Chest and not the pole's Rig.Back: that is what leaves the loops on
            // the body when the pole is taken.
            builder.Add(
                new Loft
                {
                    Path = [centre - along * .024f * builder.Height, centre + along * .024f * builder.Height],
                    Up = outwards,
                    Bone = Rig.Chest,
                    Color = color,
                    CapStart = true,
                    CapEnd = true,
                    Rows = 1,
                    Sides = 6,
                    Section = (_, turns) => Loft.Oval(turns, half + .008f * builder.Height, deep),
                }
            );
        }
    }

    /// <summary>The straps of something that is carried like a satchel: over each shoulder, and back again under the arm.</summary>
    private static void AddShoulderStraps(this FighterBuilder builder, int color, float thickness = .030f)
    {
        const int Steps = 16;
        // Row of the torso and angle from the spine, from the back over the shoulder.
        Vector3[] way =
        [
            Vec(5.6f, .07f, 0),
            Vec(6.7f, .10f, 0),
            Vec(7.4f, .25f, 0),
            Vec(6.5f, .39f, 0),
            Vec(5.4f, .405f, 0),
            Vec(4.6f, .37f, 0),
            Vec(4.1f, .25f, 0),
            Vec(4.4f, .12f, 0),
            Vec(5.6f, .07f, 0),
        ];
        foreach (var side in Side.Both)
        {
            var (path, facing) = (new Vector3[Steps + 1], new Vector3[Steps + 1]);
            // Runs to Steps inclusive, so that the last sample falls on the last point of the way.
            // That point repeats the first one, which closes the strap.
            for (var i = 0; i <= Steps; i++)
            {
                var at = CatmullRom(way, i / (float)Steps);
                // The spine is at half a turn and the front at 0. The sign mirrors the angle for
                // the other shoulder: .405 from the spine becomes .905 or .095, both close to the
                // front.
                path[i] = builder.OnTorso(at.X, .5f + at.Y * side.Sign, thickness, out _);
                // A normal for each point keeps the flat band lying on the body while it bends
                // over the shoulder; one direction for the whole path would set it on edge
                // somewhere.
                facing[i] = builder.Body.Normal(path[i], .04f * builder.Height);
            }
            builder.AddClosedTube(
                path,
                Vector3.UnitY,
                .010f * builder.Height,
                .021f * builder.Height,
                color,
                -1,
                Limb.Trunk,
                1,
                facing,
                builder.BesideNeck
            );
        }
    }

    /// <summary>
    /// Stacks a glowing body, a lid and a foot around the centre. The size scales the parts and
    /// their offsets together, so they go on overlapping: at size 1 the foot reaches up to -.034,
    /// while the body ends at -.056. All three take the caller's bone, or the lamp would come apart
    /// in motion.
    /// </summary>
    public static void AddLamp(this FighterBuilder builder, Vector3 centre, int bone, float size = 1)
    {
        var height = builder.Height * size;
        builder.Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.050f, .056f, .050f) * height,
                Color = Glow,
                Bone = bone,
                Roundness = .75f,
            }
        );
        builder.Add(
            new Blob
            {
                Centre = centre + Vec(0, .045f, 0) * height,
                Radii = Vec(.060f, .035f, .060f) * height,
                From = 0,
                Color = Metal,
                Rim = Metal,
                Bone = bone,
            }
        );
        builder.Add(
            new Blob
            {
                Centre = centre - Vec(0, .052f, 0) * height,
                Radii = Vec(.052f, .018f, .052f) * height,
                Color = Metal,
                Bone = bone,
            }
        );
    }

    /// <summary>The flat wooden shovel that fetches bread out of an oven.</summary>
    public static void AddPeel(this FighterBuilder builder)
    {
        var top = builder.AddPole(Boots);
        // Close to the pole's own direction as seen from behind: x is the step from +.20 to -.34
        // in AddPole. When those offsets change, this must follow, and so must the oar in AddFerry
        // and the angle in AddMallet.
        var along = Vector3.Normalize(Vec(-.54f, .80f, 0));
        // The turn lays the local Z axis along the pole. The centre is .13 beyond the pole's end
        // and the blade reaches .17 each way, so .04 of it covers the end and no gap shows.
        builder.Add(
            new Blob
            {
                Centre = top + along * .13f * builder.Height,
                Radii = Vec(.12f, .014f, .17f) * builder.Height,
                Turn = FighterBuilder.TurnTo(Vector3.UnitZ, along),
                // The same wood: metal would shine like a lamp on so flat a face.
                Color = Boots,
                Bone = Rig.Back,
                Roundness = .45f,
                Columns = 16,
            }
        );
    }

    /// <summary>A pole that ends in a hook; its size in metres.</summary>
    public static Vector3 AddCrook(this FighterBuilder builder, int color, float size, bool isBlade = false)
    {
        // With a blade, the given colour goes to the hook alone and the pole is made of Boots.
        var top = builder.AddPole(isBlade ? Boots : color, 1.05f);
        var points = Enumerable
            .Range(0, 7)
            .Select(i =>
            {
                var angle = i * 38 * Degree;
                // At 0 degrees this is the pole's end itself, so the hook joins on. At 90 degrees
                // it lies .90 of the size out to the right and 1 above, at 180 it is 1.10 out and
                // level with the end. The last point, at 228 degrees, curls back to .66 out and
                // .74 below.
                return top
                    + Vec(-MathF.Sin(angle) * size * .35f - (1 - MathF.Cos(angle)) * size * .55f, MathF.Sin(angle) * size, 0)
                        * builder.Height;
            })
            .ToArray();
        // A blade narrows from .030 to .006 on its way to the tip and stays .008 thin along Z,
        // flat against the back; a crook keeps one round section.
        builder.Add(
            new Loft
            {
                Path = points,
                Up = Vector3.UnitZ,
                Bone = Rig.Back,
                Color = color,
                CapStart = true,
                CapEnd = true,
                Rows = 10,
                Sides = 6,
                Section = (t, turns) =>
                    (isBlade ? Loft.Oval(turns, Mix(.030f, .006f, t), .008f) : Loft.Oval(turns, .014f, .014f)) * builder.Height,
            }
        );
        // The outer bend and not the tip: at 152 degrees it is the furthest to the side of the
        // seven points, 1.20 of the size out and .47 above the pole's end.
        return points[4];
    }

    /// <summary>Half a mill's sail, worn like a shield.</summary>
    public static void AddSail(this FighterBuilder builder)
    {
        var height = builder.Height;
        builder.AddShoulderStraps(Boots);
        var centre = builder.OnTorso(5.0f, .5f, .075f, out _) + Vec(0, .02f, 0) * height;
        var turn = Euler(0, 0, 24);
        // Turns the offset as well as the board, so that all parts lean by the same 24 degrees and
        // stay one sail. The measures are half sizes, in heights.
        void Board(float x, float y, float z, float width, float tall, float thick, int color) =>
            builder.Add(
                new Blob
                {
                    Centre = centre + Vector3.Transform(Vec(x, y, z), turn) * height,
                    Radii = Vec(width, tall, thick) * height,
                    Turn = turn,
                    Color = color,
                    Bone = Rig.Chest,
                    Roundness = .25f,
                    Columns = 8,
                    Rows = 4,
                }
            );
        Board(0, 0, 0, .21f, .33f, .010f, Cloth);
        // The wood lies on the outer side of the cloth, towards -Z. The uprights reach .016 + .014
        // = .030 outwards, the cross slats .024 and the cloth .010; with equal depths their faces
        // would flicker through each other.
        foreach (var x in (float[])[-.21f, 0, .21f])
            Board(x, 0, -.016f, .016f, .36f, .014f, Boots);
        foreach (var y in (float[])[-.32f, -.16f, 0, .16f, .32f])
            Board(0, y, -.012f, .23f, .013f, .012f, Boots);
    }

    /// <summary>Three signal tubes on each forearm.</summary>
    public static void AddFlareTubes(this FighterBuilder builder)
    {
        foreach (var side in Side.Both)
        {
            for (var i = 0; i < 3; i++)
            {
                var station = builder.ArmGuide(side).At(4.35f);
                // Three angles, .10, .20 and .30, with the sign reversed on the right arm, so that
                // both forearms are mirror images.
                var outwards = station.Direction((side == Side.Left ? 1 : -1) * (.10f + .10f * i));
                var centre = station.Origin + outwards * .078f * builder.Height;
                // The centre is not quite the middle: the tube reaches .010 further along the
                // arm's axis than against it. The accent colour marks that longer end.
                var (from, to) = (centre - station.Axis * .075f * builder.Height, centre + station.Axis * .085f * builder.Height);
                builder.Add(
                    new Loft
                    {
                        Path = [from, centre, to],
                        Up = outwards,
                        Bone = side.ArmRoll,
                        Rows = 3,
                        Sides = 7,
                        CapStart = true,
                        CapEnd = true,
                        ColorAlong = t => t > .7f ? Accent : Metal,
                        Section = (_, turns) => Loft.Oval(turns, .019f, .019f) * builder.Height,
                    }
                );
            }
        }
    }

    /// <summary>A few round puffs: the smallest cloud that still follows its shepherd.</summary>
    public static void AddCloud(this FighterBuilder builder, Vector3 centre)
    {
        // The puffs overlap and so merge into one cloud: the left one reaches from -.143 to -.027,
        // and the middle one already begins at -.080. Equal radii on all axes make each a ball.
        foreach (
            var (x, y, size) in ((float, float, float)[])
                [(-.085f, -.012f, .058f), (0, .012f, .080f), (.085f, -.008f, .062f), (.030f, -.030f, .060f)]
        )
            builder.Add(
                new Blob
                {
                    Centre = centre + Vec(x, y, 0) * builder.Height,
                    Radii = new Vector3(size) * builder.Height,
                    Color = Cloth2,
                    Bone = Rig.Back,
                    Columns = 10,
                }
            );
    }

    /// <summary>Two sails that stand away from the shoulders like the wings of a kite, each over a small one, and beat in the wind.</summary>
    public static void AddSails(this FighterBuilder builder, int color, int tip)
    {
        var back = builder.Joint(Rig.Chest) + Vec(0, .08f, -.15f) * builder.Height;
        // The rise is used twice: it sets the slope of the sail and, times .08, its root, so the
        // upper sail starts .068 above the common point and the lower one .050 below. In the
        // width, 1.01 instead of 1 keeps the base of the power above zero at the tip, which ends
        // at about 2.5 percent of the full width instead of a bare point.
        foreach (var side in Side.Both)
        foreach (var (rise, length, width) in ((float, float, float)[])[(.85f, .74f, .200f), (-.62f, .52f, .130f)])
            builder.Ribbon(
                back + side.Mirror(.06f, rise * .08f, 0) * builder.Height,
                side.Mirror(.80f, rise, -.60f),
                length,
                -.05f,
                t => width * SmoothStep(-.12f, .34f, t) * MathF.Pow(1.01f - t, .8f),
                color,
                tip,
                Rig.Chest,
                stiffness: .30f,
                wind: .35f,
                facing: Vector3.UnitZ
            );
    }

    /// <summary>Half a skirt in front, tied at the back.</summary>
    public static void AddApron(this FighterBuilder builder, int color, int trim, float length = .46f, float halfWidth = .17f) =>
        builder.Hang(
            new Drape
            {
                Row = 2.75f,
                FromTurn = -halfWidth,
                ToTurn = halfWidth,
                // One over each thigh, or it would come through in the lap.
                Chains = 7,
                Length = length,
                // Round corners: in the wind, a straight hem would be the end of a board.
                LengthAt = turn => 1 - .30f * MathF.Pow(MathF.Abs(turn) / halfWidth, 3),
                Color = color,
                Trim = trim,
                Lining = color,
                Lean = .22f,
                Thickness = .05f,
                Stiffness = .05f,
            }
        );

    /// <summary>From between the shoulders, clear of the arms that a guard draws back.</summary>
    public static void AddCape(this FighterBuilder builder, int color, int trim, int lining, float length) =>
        builder.Hang(
            new Drape
            {
                Row = 6.55f,
                FromTurn = .31f,
                ToTurn = .69f,
                Chains = 7,
                Segments = 6,
                Length = length,
                Color = color,
                Trim = trim,
                Lining = lining,
                Bone = Rig.Chest,
                Lean = .34f,
                Thickness = .080f,
            }
        );

    /// <summary>Two crossed poles, a flag of another colour on each. Both fly outwards, away from the face.</summary>
    public static void AddSignalFlags(this FighterBuilder builder)
    {
        foreach (var side in Side.Both)
        {
            var foot = builder.Joint(Rig.Spine1) + side.Mirror(-.17f, -.02f, -.17f) * builder.Height;
            // The top has the opposite x of the foot, so each pole changes sides and the two cross
            // over the spine, a third of the way up: .17 of .51.
            var top = builder.Joint(Rig.Neck) + side.Mirror(.34f, .26f, -.30f) * builder.Height;
            // Bound to Rig.Chest and without a grip: unlike a pole from AddPole, these are not
            // registered for the hands.
            builder.Add(
                new Loft
                {
                    Path = [foot, Vector3.Lerp(foot, top, .5f), top],
                    Up = Vector3.UnitZ,
                    Bone = Rig.Chest,
                    Color = Metal,
                    CapEnd = true,
                    Rows = 2,
                    Sides = 6,
                    Section = (_, turns) => Loft.Oval(turns, .011f, .011f) * builder.Height,
                }
            );
            // Flag and stripe swap their colours between the sides, so each flag carries the
            // other's colour as its stripe.
            var (flag, stripe) = side == Side.Left ? (Accent, Cloth2) : (Cloth2, Accent);
            // Fastened a tenth of the way below the top and on the pole's own bone, or the flag
            // would drift off its pole when the chest moves.
            builder.Ribbon(
                Vector3.Lerp(foot, top, .90f),
                side.Mirror(.95f, -.06f, -.12f),
                .30f,
                .030f,
                _ => .088f,
                flag,
                stripe,
                Rig.Chest,
                4,
                facing: new(0, .2f, 1)
            );
        }
    }

    /// <summary>A mason's mallet, larger than sensible.</summary>
    public static void AddMallet(this FighterBuilder builder)
    {
        var top = builder.AddPole(Boots, .98f, .018f);
        // Sets the head square on the pole. A pole along (-.54, .80) leans 34 degrees from
        // upright, as .54 / .80 is the tangent of 34 degrees, so the head's Y axis follows the
        // pole and its long X axis lies across.
        var turn = Euler(0, 0, 34);
        builder.Add(
            new Blob
            {
                Centre = top,
                Radii = Vec(.150f, .078f, .080f) * builder.Height,
                Turn = turn,
                Color = Cloth2,
                Bone = Rig.Back,
                Roundness = .28f,
            }
        );
        // The bands turn with the head and stand .007 out of it: .085 against .078, and .087
        // against .080. Any smaller and they would sink into the wood.
        foreach (var x in (float[])[-.100f, .100f])
            builder.Add(
                new Blob
                {
                    Centre = top + Vector3.Transform(Vec(x, 0, 0), turn) * builder.Height,
                    Radii = Vec(.018f, .085f, .087f) * builder.Height,
                    Turn = turn,
                    Color = Accent,
                    Bone = Rig.Back,
                    Roundness = .28f,
                }
            );
    }

    /// <summary>The bar of a gate, slung over the back from hip to shoulder. Level, in the colours of gloves, it would be two more arms.</summary>
    public static void AddGateBar(this FighterBuilder builder)
    {
        var centre = builder.Joint(Rig.Neck) + Vec(0, -.115f, -.205f) * builder.Height;
        // The bar's long axis is X, so 56 degrees raises it from the right hip to the left
        // shoulder. That mirrors AddPole, whose 34 degrees count from upright: 90 - 34 = 56.
        var turn = Euler(0, 0, 56);
        builder.AddChestStrap(Side.Left, Lens, .050f);
        // Takes a point .30 below the middle and the axis from the lower end to the upper, the
        // same order as in AddPole.
        builder.Grip(centre - Vector3.Transform(Vec(.30f, 0, 0), turn) * builder.Height, Vector3.Transform(Vector3.UnitX, turn));
        // Places a part by its distance along the bar, so wood and fittings share one axis. All
        // are on Rig.Back and move with the bar, while the strap is added separately.
        void Piece(float x, float length, float thick, int color) =>
            builder.Add(
                new Blob
                {
                    Centre = centre + Vector3.Transform(Vec(x, 0, 0), turn) * builder.Height,
                    Radii = Vec(length, thick, thick) * builder.Height,
                    Turn = turn,
                    Color = color,
                    Bone = Rig.Back,
                    Roundness = .3f,
                    Columns = 10,
                }
            );
        Piece(0, .50f, .050f, Lens);
        // The outer fittings are wider and close the bar off: .47 + .036 = .506, just past its end
        // at .50. At .059 they all stand .009 out of the wood.
        foreach (var x in (float[])[-.47f, -.24f, .24f, .47f])
            Piece(x, MathF.Abs(x) > .4f ? .036f : .018f, .059f, Metal);
    }

    /// <summary>A mirror that catches the morning, and its rays.</summary>
    public static void AddSunMirror(this FighterBuilder builder)
    {
        var centre = builder.Joint(Rig.Neck) + Vec(0, .175f, -.205f) * builder.Height;
        // A ring lies level by itself, like the one in AddDivingCollar; a quarter turn stands it
        // upright behind the head.
        var facing = Euler(90, 0, 0);
        builder.AddRing(
            centre,
            facing,
            .275f * builder.Height,
            .275f * builder.Height,
            .016f * builder.Height,
            1.1f,
            Accent,
            Rig.Chest,
            30
        );
        for (var i = 0; i < 12; i++)
        {
            var turn = Euler(0, 0, i * 30);
            var length = i % 2 == 0 ? .062f : .036f;
            // The centre moves out with the length, so long and short rays all begin at .285,
            // close to the ring at .275. They end at .285 + 2 * .062 = .409 and at .357, by turns.
            builder.Add(
                new Blob
                {
                    Centre = centre + Vector3.Transform(Vec(0, .285f + length, 0), turn) * builder.Height,
                    Radii = Vec(.020f, length, .012f) * builder.Height,
                    Turn = turn,
                    Color = Metal,
                    Bone = Rig.Chest,
                    Columns = 6,
                    Rows = 4,
                }
            );
        }
    }

    /// <summary>The brass ring to which a diver's helmet is screwed.</summary>
    public static void AddDivingCollar(this FighterBuilder builder)
    {
        var centre = builder.Joint(Rig.Neck) + Vec(0, -.012f, .010f) * builder.Height;
        var tilt = Euler(11, 0, 0);
        builder.AddRing(centre, tilt, .128f * builder.Height, .118f * builder.Height, .026f * builder.Height, 1.35f, Accent, Rig.Chest, 22);
        for (var i = 0; i < 8; i++)
        {
            // The half step puts the first bolt at 22.5 degrees, so none sits in the very middle
            // of the front or the back.
            var (sin, cos) = MathF.SinCos((i + .5f) * Maths.Turn / 8);
            // Both radii are the ring's plus .020, and the tilt is the same, so the bolts follow
            // its oval. A change to the ring must be made here as well.
            builder.Add(
                new Blob
                {
                    Centre = centre + Vector3.Transform(Vec(sin * .148f, .012f, cos * .138f), tilt) * builder.Height,
                    Radii = new Vector3(.014f) * builder.Height,
                    Color = Cloth2,
                    Bone = Rig.Chest,
                    Columns = 6,
                    Rows = 4,
                }
            );
        }
    }

    /// <summary>A flower around the neck: two rings of petals, open in front so that the face stays visible.</summary>
    public static void AddPetalCollar(this FighterBuilder builder, int inner, int outer)
    {
        // Degrees from behind, and how far the tips stand out and up. Next to the chin they are low, or they would hide the face.
        (float Angle, float Out, float Up, int Color)[] petals =
        [
            (0, .110f, .235f, inner),
            (45, .125f, .215f, inner),
            (90, .140f, .115f, inner),
            (22, .165f, .180f, outer),
            (67, .185f, .140f, outer),
            (112, .165f, .040f, outer),
        ];
        var neck = builder.Joint(Rig.Neck) + Vec(0, -.012f, -.006f) * builder.Height;
        // A value left on the builder and not a shape. It does not follow from the table: the
        // widest petal reaches .090 + .185 = .275, so a change of the reach there calls for a look
        // at this number.
        builder.CollarRadius = .27f;
        // A petal at 0 degrees is its own mirror image and is added once; the others come in
        // pairs, which makes 1 + 5 * 2 = 11.
        foreach (var (angle, outwards, upwards, color) in petals)
        foreach (var side in angle == 0 ? [1] : (int[])[1, -1])
        {
            var (sin, cos) = MathF.SinCos(angle * side * Degree);
            // Gives a point by its share of the petal's reach and of its rise. The minus before
            // the cosine makes 0 degrees point backwards. In the path below the reach runs ahead
            // of the rise, .42 against .18, so a petal first leans out and then bends up; it
            // starts at -.15, inside and below the collar.
            Vector3 At(float along, float high) =>
                neck + Vec(sin * (.090f + outwards * along), upwards * high, -cos * (.090f + outwards * along)) * builder.Height;
            builder.Add(
                new Loft
                {
                    Path = [At(-.15f, -.15f), At(.42f, .18f), At(.84f, .58f), At(1, 1)],
                    Up = Vector3.UnitY,
                    Bone = Rig.Chest,
                    Color = color,
                    Rows = 8,
                    Sides = 10,
                    CapEnd = true,
                    Section = (t, turns) =>
                    {
                        // The sine gives the outline: half the width is about .041 at the root,
                        // .091 at 43 percent of the way and .011 at the tip. The added .003 keeps
                        // the tip from closing to a line. The bend below is worked out in heights
                        // and scaled afterwards; squaring scaled numbers would make it depend on
                        // the fighter's size.
                        var flat = Loft.Oval(turns, .088f * MathF.Sin(Mix(.45f, 3.05f, t)) + .003f, .0065f);
                        // Hollow like a spoon.
                        return (flat + new Vector2(0, 3.2f * flat.X * flat.X)) * builder.Height;
                    },
                }
            );
        }
    }

    /// <summary>A round case for long letters.</summary>
    public static void AddScrollCase(this FighterBuilder builder, int color, int ends)
    {
        builder.AddChestStrap(Side.Right, Boots);
        // Runs from the left hip to the right shoulder like the pole in AddPole, and so along the
        // strap over the same shoulder.
        var (foot, top) = (
            builder.Joint(Rig.Spine1) + Vec(.17f, .00f, -.185f) * builder.Height,
            builder.Joint(Rig.Neck) + Vec(-.20f, .13f, -.185f) * builder.Height
        );
        builder.Add(
            new Loft
            {
                Path = [foot, Vector3.Lerp(foot, top, .5f), top],
                Up = Vector3.UnitZ,
                Bone = Rig.Chest,
                Rows = 8,
                Sides = 10,
                CapStart = true,
                CapEnd = true,
                ColorAlong = t => t is < .14f or > .86f ? ends : color,
                Section = (t, turns) => Loft.Oval(turns, .058f, .058f) * builder.Height,
            }
        );
    }

    /// <summary>A whole boat, bottom outwards and bow up, and the oar that belongs to it.</summary>
    public static void AddFerry(this FighterBuilder builder, int hull, int rim, int wood)
    {
        const float Long = .99f,
            HalfWidth = .235f,
            Deep = .200f;
        const int Steps = 9;
        var height = builder.Height;
        var foot = builder.Joint(Rig.Pelvis) + Vec(0, -.31f, -.180f) * height;
        var way = Vector3.Normalize(Vec(0, 1, -.06f));
        // At right angles to the line above: -.06 + .06 = 0. If the boat's lean changes, both must
        // change, or its cross sections become skewed.
        var outwards = Vector3.Normalize(Vec(0, -.06f, -1));
        // Blunt at the stern, pointed at the bow.
        static float Wide(float t) => MathF.Pow(MathF.Max(0, MathF.Sin(Mix(.17f, 1, t) * Pi)), .62f);
        // Turns a share of the length, of the half width and of the depth into a place on the
        // boat. Wide shrinks the last two, so 1 stays on the hull from the stern, where it is
        // about .66, to the bow, where it is 0. The Max in Wide matters there: rounding can put
        // the sine of a half turn just below zero, and a broken power of that is not a number.
        Vector3 At(float t, float aside = 0, float deep = 0) =>
            foot + (way * t * Long + Vector3.UnitX * aside * HalfWidth * Wide(t) + outwards * deep * Deep * Wide(t)) * height;
        builder.Add(
            new Loft
            {
                Path = [At(0), At(.34f), At(.67f), At(1)],
                Up = outwards,
                Bone = Rig.Chest,
                Color = hull,
                Rows = 12,
                Sides = 16,
                CapStart = true,
                CapEnd = true,
                Section = (t, turns) =>
                {
                    var (sin, cos) = MathF.SinCos(turns * Maths.Turn);
                    // Only the outer half has the full depth; the side towards the back is .012
                    // deep, nearly a flat lid. The factor Wide is the same as in At, which keeps
                    // rim, keel and planks on this surface.
                    return new Vector2(cos * HalfWidth, sin * (sin > 0 ? Deep : .012f)) * Wide(t) * height;
                },
            }
        );
        // Up one side to the bow and down the other, at 1.02 so that the rim stands just outside
        // the hull. It stops at .985, where the sides are still apart; at 1 they would meet in a
        // single point. The repeated first point then closes it across the stern.
        Vector3[] edge =
        [
            .. Enumerable.Range(0, Steps + 1).Select(i => At(i / (float)Steps * .985f, 1.02f)),
            .. Enumerable.Range(0, Steps + 1).Select(i => At((Steps - i) / (float)Steps * .985f, -1.02f)),
        ];
        builder.AddClosedTube([.. edge, edge[0]], outwards, .020f * height, .017f * height, rim, Rig.Chest, Limb.Loose, 1);
        builder.Add(
            new Loft
            {
                Path = [At(.02f, 0, .98f), At(.34f, 0, 1), At(.67f, 0, 1), At(.97f, 0, 1)],
                Up = Vector3.UnitX,
                Bone = Rig.Chest,
                Color = rim,
                Rows = 8,
                Sides = 5,
                CapStart = true,
                CapEnd = true,
                Section = (_, turns) => Loft.Oval(turns, .018f, .013f) * height,
            }
        );
        // Overlapping planks, and a board at the stern as a seat.
        foreach (var side in Side.Both)
        foreach (var turn in (float[])[22, 46, 68])
        {
            var (sin, cos) = MathF.SinCos(turn * Degree);
            // Cosine and sine are shares of half width and depth, the same oval as the hull's
            // section, so each plank lies on the surface from t = .03 to .947.
            builder.Add(
                new Loft
                {
                    Path = [.. Enumerable.Range(0, 8).Select(i => At(.03f + i * .131f, cos * side.Sign, sin))],
                    Up = outwards,
                    Bone = Rig.Chest,
                    Color = wood,
                    Rows = 8,
                    Sides = 4,
                    Line = .5f,
                    Section = (_, turns) => Loft.Oval(turns, .0075f, .0075f) * height,
                }
            );
        }
        var blade = builder.AddPole(wood, 1.12f, .016f);
        // Built like the blade in AddPeel: .10 beyond the end with a reach of .150, so .05 covers
        // the pole. Rig.Back lets it go with the oar, while the boat stays on Rig.Chest.
        builder.Add(
            new Blob
            {
                Centre = blade + Vector3.Normalize(Vec(-.54f, .80f, 0)) * .10f * height,
                Radii = Vec(.065f, .014f, .150f) * height,
                Turn = FighterBuilder.TurnTo(Vector3.UnitZ, Vector3.Normalize(Vec(-.54f, .80f, 0))),
                Color = rim,
                Bone = Rig.Back,
                Roundness = .6f,
                Columns = 14,
            }
        );
    }

    /// <summary>A thing that hangs on the back.</summary>
    private static Mount Carry(this FighterBuilder builder, Vector3 middle) =>
        new(builder, middle, Quaternion.Identity, Rig.Chest, builder.Height, Limb.Trunk);

    /// <summary>A large china teapot, carried like a satchel.</summary>
    public static void AddTeapot(this FighterBuilder builder, int china, int pattern, int edge)
    {
        builder.AddShoulderStraps(Boots);
        // From here on, places and sizes in the pot's own calls are in heights around its middle,
        // since Carry hands the Height over as scale.
        var pot = builder.Carry(builder.OnTorso(4.7f, .5f, .20f, out _) + Vec(0, .03f, -.02f) * builder.Height);
        pot.Ball(default, Vec(.235f, .215f, .185f), china, 18, 9);
        pot.Ball(Vec(0, .195f, 0), Vec(.120f, .045f, .110f), china, 14, 7);
        pot.Ball(Vec(0, .262f, 0), Vec(.034f, .036f, .034f), pattern, 12, 6);
        // Marks the seam under the lid: at .180 above the middle, the body is about .128 wide to
        // each side, and the ring has .125.
        pot.Ring(Vec(0, .180f, 0), new(.125f, .112f), .011f, 1, edge, 12);
        pot.Ring(Vec(0, -.195f, 0), new(.110f, .095f), .016f, 1, edge, 12);
        foreach (var (x, y, size) in ((float, float, float)[])[(0, .02f, .052f), (-.112f, -.052f, .036f)])
        {
            // Lays the flower on the outer side of the body: .055 and .046 are about the squares
            // of its radii .235 and .215, so they must change with them. The small flower gets
            // -.185 * √.713 = -.156. The Max guards the root, should a flower be placed beyond the
            // outline.
            var z = -.185f * MathF.Sqrt(MathF.Max(0, 1 - x * x / .055f - y * y / .046f));
            for (var petal = 0; petal < 5; petal++)
            {
                var (sin, cos) = MathF.SinCos(petal * Maths.Turn / 5);
                pot.Ball(Vec(x + sin * size * .62f, y + cos * size * .62f, z), Vec(size * .46f, size * .46f, .010f), pattern, 6, 3);
            }
            // Lies .004 further out than the petals and is slightly thicker, or they would cover
            // it.
            pot.Ball(Vec(x, y, z - .004f), Vec(size * .32f, size * .32f, .011f), edge, 8, 4);
        }
        // Starts at .17, inside the body, so the open lower end stays hidden. This shape goes to
        // the builder directly, so its section has to be multiplied by Height here, while the pot
        // converts the path.
        builder.Add(
            new Loft
            {
                Path = [pot.At(.17f, -.08f, 0), pot.At(.30f, -.02f, 0), pot.At(.33f, .12f, 0), pot.At(.41f, .22f, 0)],
                Up = Vector3.UnitZ,
                Bone = Rig.Chest,
                Color = china,
                Rows = 7,
                Sides = 10,
                CapEnd = true,
                ColorAlong = t => t > .9f ? edge : china,
                Section = (t, turns) => Loft.Oval(turns, Mix(.066f, .030f, t), Mix(.066f, .030f, t)) * builder.Height,
            }
        );
        pot.Tube(
            [Vec(-.19f, .13f, 0), Vec(-.33f, .15f, 0), Vec(-.36f, .00f, 0), Vec(-.29f, -.10f, 0), Vec(-.20f, -.10f, 0)],
            static _ => new(.022f),
            china,
            rows: 9,
            sides: 6
        );
    }

    /// <summary>Coiled on the back like the house of a snail, with a mouth that opens above the left shoulder.</summary>
    public static void AddTuba(this FighterBuilder builder, int brass, int inside)
    {
        builder.AddShoulderStraps(Boots);
        var tuba = builder.Carry(builder.OnTorso(4.6f, .5f, .070f, out _) + Vec(.02f, .04f, -.03f) * builder.Height);
        // From the middle outwards, and then up.
        Vector3[] coil =
        [
            .. Enumerable
                .Range(0, 19)
                .Select(static i =>
                {
                    var share = i / 18f;
                    var (sin, cos) = MathF.SinCos(share * Maths.Turn * 1.75f + .4f);
                    var away = Mix(.055f, .215f, share);
                    // One and three quarter turns outwards, from .055 to .215. The middle stands
                    // .045 further back than the last winding, so the coil is a shallow cone; it
                    // ends on the left, where the pipe can rise to the shoulder.
                    return Vec(-sin * away, cos * away, -.060f + .045f * share);
                }),
        ];
        tuba.Tube(
            [.. coil, Vec(.235f, .20f, -.01f), Vec(.262f, .36f, .00f), Vec(.300f, .49f, .02f)],
            static t => new(Mix(.026f, .052f, t)),
            brass,
            rows: 28,
            sides: 8,
            hasStart: true
        );
        // A frame of its own for the funnel, close to the last point of the pipe: the profile
        // below follows the tilted Y axis and not the tuba's.
        var mouth = tuba.On(Vec(.305f, .51f, .03f), Euler(52, 16, 0));
        // The pairs are height along the axis and radius. They climb the outside to the rim at
        // .214 and come back down the inside, which gives the funnel a wall with two visible
        // faces.
        mouth.Turned(
            default,
            [
                (.0f, .045f),
                (.055f, .05f),
                (.088f, .095f),
                (.150f, .145f),
                (.205f, .165f),
                (.214f, .158f),
                (.205f, .148f),
                (.150f, .120f),
                (.085f, .060f),
                (.056f, .0f),
                (.050f, -.05f),
            ],
            brass,
            18
        );
        // A flat disc near the bottom of the funnel; it covers the place where the inner wall
        // closes at .056.
        mouth.Ball(Vec(0, .075f, 0), Vec(.076f, .012f, .076f), inside, 16);
    }

    /// <summary>Folded, pressed and tied: the washing of a whole street, and it does not lean.</summary>
    public static void AddLaundry(this FighterBuilder builder, int board, int ribbon, params int[] cloths)
    {
        const float Fold = .098f;
        builder.AddShoulderStraps(ribbon);
        var pile = builder.Carry(builder.Joint(Rig.Pelvis) + Vec(0, .06f, -.255f) * builder.Height);
        void Box(float up, Vector3 half, int color, float roundness) => pile.Ball(Vec(0, up, 0), half, color, 20, 8, roundness);
        Box(-.012f, Vec(.205f, .014f, .125f), board, .15f);
        // The first cloth lies at the bottom. Half the height is half a Fold, so neighbours touch
        // without a gap: .001 to .099, then .099 to .197. Every second one is .008 wider to each
        // side, so that the edges do not form one smooth wall.
        foreach (var (i, cloth) in cloths.Index())
            Box(.050f + i * Fold, Vec(.182f + .008f * (i % 2), Fold * .50f, .108f), cloth, .34f);
        // The upper face of the last cloth: with three, .05 + .294 - .049 = .295. Without cloths
        // it is .001, and the ribbon lies just above the board.
        var top = .05f + cloths.Length * Fold - Fold * .5f;
        // Once around, and a bow on top.
        foreach (var side in (float[])[-1, 1])
            pile.On(Vec(.055f * side, top + .030f, 0), Euler(0, 0, 24 * side)).Ball(default, Vec(.052f, .030f, .022f), ribbon);
        // Reaches .008 beyond the pile above and below and stands .012 out of the cloths in front
        // and behind, so it shows as a band. The board is deeper, .125 against .120, and stays
        // outside it.
        Box(top / 2, Vec(.022f, top / 2 + .008f, .120f), ribbon, .2f);
    }
}
