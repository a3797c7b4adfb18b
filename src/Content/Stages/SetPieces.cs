/*
 * Builds set pieces out of coloured boxes, balls, prisms and cloths, one method per piece, and
 * finds them by name in a table. ToModel is the way in: it picks the method, lets it fill a new
 * StageBuilder and wraps the result as a StageModel. The methods place things through At, so a
 * smaller "away" is nearer to the camera, and details meant to be seen get a slightly negative
 * one. Boats, bags, clouds, gulls and shadows have helpers of their own, which the pieces call in
 * loops. Their variety comes from remainders and shares of a running number, not from state kept
 * between calls.
 */
using Vortan.Content.Finales;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>
/// What a story tells of and its places do not have: scenes bring it along. Each piece is built as it is seen: the ring's middle is the
/// origin, and the camera stands 5.5 m before it.
/// </summary>
public static class SetPieces
{
    /// <summary>How the names of their files begin.</summary>
    public const string Prefix = "Piece_";

    /// <summary>
    /// The keys are what ToModel expects, without the prefix, and they need not match the method:
    /// "Clouds" leads to SleepingClouds. Only delegates are stored here, so it does no harm that
    /// the colour tables further down are initialised later; they are read when a piece is built.
    /// </summary>
    public static IReadOnlyDictionary<string, Action<StageBuilder>> All { get; } =
        new Dictionary<string, Action<StageBuilder>>
        {
            ["Bags"] = Bags,
            ["Queue"] = Queue,
            ["NightBoat"] = NightBoat,
            ["ClosedGate"] = ClosedGate,
            ["AppleTree"] = AppleTree,
            ["Clouds"] = SleepingClouds,
            ["RedSignal"] = RedSignal,
            ["Gulls"] = Gulls,
            ["Boats"] = Boats,
            ["Regatta"] = Regatta,
            ["AnchorRope"] = AnchorRope,
            ["Tugs"] = Tugs,
            ["BrakeLever"] = BrakeLever,
            ["Flour"] = Flour,
            ["Fog"] = Fog,
            ["Letters"] = Letters,
            ["Confetti"] = Confetti,
            ["Laundry"] = Laundry,
        };

    /// <summary>
    /// Takes the bare key of the table. Case counts, and a name that is not in it ends in a
    /// KeyNotFoundException from the lookup.
    /// </summary>
    public static StageModel ToModel(string name)
    {
        // A new builder for each call, so that no shapes of one piece get into the next.
        var stage = new StageBuilder();
        All[name](stage);
        // Only the model's own name gets the prefix; the surroundings and the sky are made with
        // the bare one.
        return new()
        {
            Name = Prefix + name,
            Ground = new(),
            Surroundings = stage.ToPiece(name),
            Sky = new Texture(name, 1, 1),
            Haze = default,
            Rim = default,
        };
    }

    /// <summary>
    /// Read with a remainder of the length, so colours can be added or taken away, but neither
    /// table may become empty. Boats and Regatta step through the sails by three, which reaches all
    /// five (0, 3, 1, 4, 2) as long as the length is no multiple of three.
    /// </summary>
    private static readonly uint[] sails = [0xFF7A6A, 0xFFF0D0, 0xFFC83D, 0x8A6AE0, 0x5ACBC0],
        hulls = [0xB86A5A, 0x6A5AB0, 0x4A8A9A, 0xA87A4A];

    /// <summary>The one that would drift away.</summary>
    private static Vector3 Island => At(-4.2f, 10.2f, 17);

    /// <param name="right">To the right in the picture.</param>
    /// <param name="away">From the ring's middle, away from us.</param>
    private static Vector3 At(float right, float up, float away) => Vec(-right, up, away);

    /// <summary>Forty bags of post, and each of them is full.</summary>
    private static void Bags(StageBuilder stage)
    {
        uint[] linen = [0xF0B45A, 0xE09A48, 0x7A5AC8, 0xF6C878, 0xD8884A, 0x5A9AA8];
        // From the ground up. The sum has to stay 40 for the pile to hold forty bags, and the
        // counter runs on through the rows so that each bag gets its own tilt and place.
        int[] rows = [12, 10, 8, 6, 3, 1];
        var number = 0;
        foreach (var (row, count) in rows.Index())
            for (var i = 0; i < count; i++, number++)
            {
                // Each row is centred: with 12 bags the first stands at -5.5 * .62 = -3.41 before
                // the shift of -.08, 0 or .08. Every second bag stands .34 farther back, which
                // breaks up the straight rows.
                var place = At((i - (count - 1) / 2f) * .62f + .08f * (number % 3 - 1), row * .52f, 2.6f + .34f * (number % 2));
                if (row == 0)
                    Shade(stage, place with { Y = 0 }, .42f);
                // Seven leaves 1 when divided by six, so the cloths come in the order of the list.
                // With another number of cloths the order changes, and with seven of them all bags
                // would look the same.
                Bag(stage, place, linen[number * 7 % linen.Length], number);
            }
    }

    /// <summary>A bag, tied at the neck, with the sign of the post on it.</summary>
    private static void Bag(StageBuilder stage, Vector3 foot, uint linen, int number)
    {
        // Scales the heights and radii of both profiles. The sign below is placed in metres and
        // does not follow it.
        const float Size = .72f;
        // None of them stands straight.
        var (lean, turn) = (.05f * (number * 5 % 7 - 3), number * 11 % 17 - 8);
        // Sack and cord go through the same function with the same foot and lean, so the cord
        // stays at the neck however the bag leans.
        Round(FortyBags.Sack, linen);
        Round(FortyBags.Cord, 0xB4E81E);
        var sign = foot + At(lean * .3f, .26f, -.40f);
        stage.Box(sign, Vec(.22f, .15f, .02f), 0xFFFFFF, Euler(-4, 0, turn));
        // Set .012 nearer to the camera than the white plate. Both are .02 thick, so without this
        // their front faces would nearly coincide.
        stage.Box(sign + At(0, 0, -.012f), Vec(.06f, .06f, .02f), 0x86B80C, Euler(0, 0, 45));

        // Turns a profile into a stack of rings. Each ring is pushed aside in proportion to its
        // height, so the foot stays where it is: a lean of .15 moves a ring of height 1 by .15
        // aside and .72 up.
        void Round((float Radius, float Height)[] profile, uint color) =>
            stage.Rounded(
                Vector3.UnitX,
                14,
                [
                    .. profile.Select(cut => new StageBuilder.Cut(
                        foot + At(lean * cut.Height, cut.Height * Size, 0),
                        cut.Radius * Size,
                        cut.Radius * Size,
                        color
                    )),
                ]
            );
    }

    /// <summary>The queue for buns, and a goose.</summary>
    private static void Queue(StageBuilder stage)
    {
        (float Right, float Away, float Size, uint Cloth, uint Second, int Look)[] waiting =
        [
            (-2.40f, 3.9f, 1.62f, 0xC8587A, 0xFFF0D0, 20),
            (.35f, 4.4f, 1.42f, 0x4A9AA8, 0xF0D8C0, 7),
            (1.20f, 4.6f, 1.58f, 0x5A6AB0, 0xF0C05A, 13),
            (2.05f, 4.8f, 1.38f, 0x8A6AC0, 0xFFF0D0, 26),
            (2.90f, 5.0f, 1.52f, 0xD87A4A, 0x3F5A8A, 31),
        ];
        foreach (var (right, away, size, cloth, second, look) in waiting)
        {
            // The shadow grows with the person: 1.62 m gives a radius of .39.
            Shade(stage, At(right, 0, away), size * .24f);
            stage.Person(At(right, 0, away), size, look * 1.7f, cloth, second, look);
        }
    }

    /// <summary>A piece stands on a ground that does not know it, so it brings its own shadow on light stones.</summary>
    private static void Shade(StageBuilder stage, Vector3 foot, float radius)
    {
        // The foot has to lie on the ground, since the discs are raised from it and not from zero.
        // They are polygons of 18 corners, squashed to .8 in depth and moved a little to one side.
        const int Corners = 18;
        void Disc(float share, float up, uint color) =>
            stage.Face(
                color,
                [
                    .. Enumerable
                        .Range(0, Corners)
                        .Select(i => MathF.SinCos(i * Turn / Corners))
                        .Select(way => foot + At(.05f, up, .03f) + Vec(way.Sin, 0, way.Cos * .8f) * radius * share),
                ]
            );
        // The wide pale disc lies under the narrow dark one, .006 apart, and both just above the
        // ground. At equal heights the faces would fight for the same pixels. Together they look
        // like a shadow with a soft edge.
        Disc(1.3f, .012f, 0xCFC2CC);
        Disc(1, .018f, 0xA898C0);
    }

    /// <summary>The boat that sails at night, without its lantern: a friend has that.</summary>
    private static void NightBoat(StageBuilder stage) => Boat(stage, At(-4, 8.2f, 12), 1.3f, 0xC8B4F0, 0x6A5AC0, 3, hasLantern: false);

    /// <summary>Rowed and sailed over the clouds. It looks to the left.</summary>
    private static void Boat(StageBuilder stage, Vector3 middle, float size, uint sail, uint hull, int look, bool hasLantern = true)
    {
        // The hull is made of 8 slices between 9 ribs, so rib + 1 may reach 8 but not more. Length
        // is half of the boat's length, because "along" runs from -1 to 1.
        const int Ribs = 8;
        const float Length = 1.5f,
            Heave = .10f;
        // Taken from the place and the number, so that boats of one fleet do not heave in step.
        // Hull and sails must get the same phase and the same Heave, or the sails would come off
        // the mast.
        var phase = middle.X + middle.Z + look;
        // The hull and rigging are measured in units of the boat and scaled here about its middle.
        // Thicknesses do not pass through here and need their own "* size".
        Vector3 On(float right, float up, float away) => middle + At(right, up, away) * size;
        // Half of its width and the height of its keel, from bow to stern.
        Vector3 Rim(int rib, float side)
        {
            // Rib 0 gives -1, rib 4 gives 0 and rib 8 gives 1.
            var along = rib / (float)Ribs * 2 - 1;
            // The rim rises from .34 amidships to .60 at both ends, while half the width shrinks
            // from about .46 to .065, so the ends are blunt and not points. The root stays real
            // for ribs 0 to 8; Max only matters if "along" leaves -1 to 1.
            return On(along * Length, .34f + .26f * along * along, side * .46f * MathF.Sqrt(MathF.Max(0, 1.02f - along * along)));
        }
        Vector3 Keel(int rib)
        {
            var along = rib / (float)Ribs * 2 - 1;
            // The keel is shorter than the rim, 1.17 against 1.5 to each side, which makes bow and
            // stern slope outwards.
            return On(along * Length * .78f, -.12f + .20f * along * along, 0);
        }
        // Only the free corner gets a vector, 72% of the way back to the foot of the sail; the two
        // corners at the mast get zero. The corner is known by exact equality, so Cloth must be
        // given the same "end" that is compared here.
        void Sail(uint color, Vector3 top, Vector3 foot, Vector3 end) =>
            stage.Flying(phase, at => at == end ? (foot - end) * .72f : default, () => stage.Cloth(color, top, foot, end), Heave);
        stage.Rocking(
            phase,
            static _ => Vec(0, Heave, 0),
            () =>
            {
                for (var rib = 0; rib < Ribs; rib++)
                {
                    foreach (var side in (float[])[-1, 1])
                    {
                        // From the rim down to the keel. Neighbouring slices compute their common
                        // corners from the same rib number, so no gaps open between them.
                        stage.Cloth(hull, Rim(rib, side), Rim(rib + 1, side), Keel(rib + 1), Keel(rib));
                        stage.Cloth(
                            0xFFF0D0,
                            Rim(rib, side),
                            Rim(rib + 1, side),
                            Rim(rib + 1, side) + Vec(0, .07f, 0) * size,
                            Rim(rib, side) + Vec(0, .07f, 0) * size
                        );
                    }
                    // The deck joins the two rims and closes the hull from above.
                    stage.Cloth(0xB8865C, Rim(rib, -1), Rim(rib + 1, -1), Rim(rib + 1, 1), Rim(rib, 1));
                }
                // The mast starts at .3 and is 2.1 high, so it ends at 2.4. The lantern, at 2.55
                // with a radius of .13, sits just above that; whoever changes the mast has to move
                // the lantern too.
                stage.Prism(On(.15f, .3f, 0), .045f * size, 2.1f * size, 0x8A6450, 0x8A6450, 6);
                if (hasLantern)
                    stage.Shining(() => stage.Ball(On(.15f, 2.55f, 0), new Vector3(.13f * size), 0xFFDC94, 8));
                // The sails stand on both sides of the mast at .15: this one reaches to -1.05, the
                // next to .95 in a paler shade of the same colour.
                Sail(sail, On(.05f, 2.25f, 0), On(.05f, .75f, 0), On(-1.05f, .80f, .1f));
                Sail(MixHex(sail, 0xFFFFFF, .4f), On(.26f, 2.1f, 0), On(.26f, .75f, 0), On(.95f, .80f, .1f));
                foreach (var (right, lean) in ((float, float)[])[(-.45f, 24), (.55f, -20)])
                    stage.Box(On(right, .12f, -.62f), Vec(.05f, .95f, .05f) * size, 0xE8C08A, Euler(-38, 0, lean));
            }
        );
        // The crew is placed with On too, so it scales with the boat. Adding 2 and 9 to the number
        // keeps the second one from being a copy of the first.
        stage.Person(On(-.42f, .22f, 0), .62f * size, look, 0xC8587A, 0xFFF0D0, look);
        stage.Person(On(.66f, .22f, 0), .62f * size, look + 2, 0x4A9AA8, 0xFFF0D0, look + 9);
        // What it floats on.
        for (var i = 0; i < 5; i++)
            stage.Ball(
                On((i - 2) * .62f, -.22f - .05f * (i % 2), i % 2 * -.2f),
                Vec(.52f, .20f, .40f) * size,
                i % 2 == 0 ? 0xFFFFFFu : 0xE8E0FA,
                9
            );
    }

    /// <summary>What closes the frame of the Gale Gate.</summary>
    private static void ClosedGate(StageBuilder stage)
    {
        const float Away = 10.4f,
            Height = 10.6f;
        // Nine planks, .84 apart and .80 wide, leave gaps of .04 and cover 7.52 in all, which is
        // why the cross bars are 7.5 long.
        for (var i = -4; i <= 4; i++)
            stage.Box(At(i * .84f, Height / 2, Away), Vec(.80f, Height, .24f), i % 2 == 0 ? 0xB07A6Au : 0xA06C66);
        for (var bar = 0; bar < 5; bar++)
        {
            // Gives 1.1, 3.2, 5.3, 7.4 and 9.5, all below the top at 10.6. The great bar at 4.25
            // lies halfway between the second and the third.
            var height = 1.1f + bar * 2.1f;
            stage.Box(At(0, height, Away - .18f), Vec(7.5f, .42f, .16f), 0x6A4A90);
            for (var i = -4; i <= 4; i++)
                stage.Ball(At(i * .84f, height, Away - .28f), new Vector3(.10f), 0xFFC83D, 6);
        }
        // The bar that its warden does not carry today.
        stage.Box(At(0, 4.25f, Away - .5f), Vec(7.9f, .62f, .42f), 0x8A5A4A);
        // At the same height as the great bar, but taller and reaching .09 farther to the front,
        // so that they seem to clasp it.
        foreach (var side in (float[])[-2.6f, 2.6f])
            stage.Box(At(side, 4.25f, Away - .55f), Vec(.5f, 1.1f, .5f), 0xFFC83D);
    }

    /// <summary>Apples hang at head height for a tall man.</summary>
    private static void AppleTree(StageBuilder stage)
    {
        const uint Wood = 0x8A6450;
        // Ends at 4.4, inside the balls of the crown, so the top of the trunk is not seen.
        stage.Prism(At(2.2f, 0, 2.6f), .34f, 4.4f, Wood, Wood, 9, 1.5f);
        uint[] leaves = [0x5FB84A, 0x4FA84A, 0x7ACB52];
        (float Right, float Up, float Away, float Size)[] crown =
        [
            (2.4f, 4.9f, 3.0f, 1.25f),
            (1.4f, 5.3f, 2.8f, 1.1f),
            (.4f, 5.0f, 2.6f, .95f),
            (-.5f, 4.9f, 2.5f, .85f),
            (-1.3f, 4.7f, 2.4f, .7f),
            (2.0f, 4.2f, 2.3f, .75f),
            (.9f, 4.4f, 2.2f, .7f),
            (-.2f, 4.4f, 2.2f, .6f),
            (-1.8f, 4.4f, 2.3f, .5f),
        ];
        // Flattened balls that overlap; neighbours in the list differ in colour, so that the crown
        // does not melt into one shape.
        foreach (var (i, (right, up, away, size)) in crown.Index())
            stage.Ball(At(right, up, away), Vec(size, size * .72f, size * .8f), leaves[i % leaves.Length], 16);
        stage.Box(At(1.0f, 4.5f, 2.7f), Vec(3.6f, .16f, .16f), Wood, Euler(0, 0, 8));
        for (var i = 0; i < 10; i++)
        {
            // Spread from -1.75 to 2.12 and, at 1.75, nearer to the camera than the middles of the
            // leaves. The remainder gives 0, 1, 2, 3 in turn, so the apples hang at 3.72, 3.55,
            // 3.38 and 3.21.
            var place = At(-1.75f + i * .43f, 3.72f - .17f * (i * 5 % 4), 1.75f);
            stage.Ball(place, new Vector3(.20f), i % 3 == 1 ? 0xFFB84Au : 0xF0484A, 10);
            stage.Box(place + Vec(.06f, .21f, 0), Vec(.14f, .03f, .07f), 0x7ACB52, Euler(0, 0, 25));
            // The stem runs from .19 to .45 above the apple's middle and so begins just inside its
            // radius of .20.
            stage.Box(place + Vec(0, .32f, 0), Vec(.03f, .26f, .03f), Wood);
        }
        Ladder(stage, At(1.25f, 0, 1.9f), 4.6f);
    }

    /// <summary>
    /// Each part is placed as if the ladder stood upright at the origin, then turned and moved to
    /// the foot. So it leans about its foot, and rails and rungs stay together at any angle.
    /// </summary>
    private static void Ladder(StageBuilder stage, Vector3 foot, float height)
    {
        var lean = Euler(-8, 0, 0);
        foreach (var side in (float[])[-.30f, .30f])
            stage.Box(foot + Vector3.Transform(Vec(side, height / 2, 0), lean), Vec(.09f, height, .09f), 0xE8C08A, lean);
        // The first rung is at .4 and the last below the height: 4.6 gives ten, the highest at
        // 4.45. A height of .4 or less gives none.
        for (var rung = .4f; rung < height; rung += .45f)
            stage.Box(foot + Vector3.Transform(Vec(0, rung, 0), lean), Vec(.62f, .07f, .07f), 0xD4A46C, lean);
    }

    /// <summary>Eleven of them, packed like sheep.</summary>
    private static void SleepingClouds(StageBuilder stage)
    {
        // Each row is centred by itself, so the three clouds of the middle row (-1.3, 0, 1.3) sit
        // over the gaps of the four (-1.95, -.65, .65, 1.95). The phases differ for all eleven.
        foreach (var (row, clouds) in new[] { 4, 3, 4 }.Index())
            for (var i = 0; i < clouds; i++)
                SleepingCloud(stage, At((i - (clouds - 1) / 2f) * 1.3f, 5.7f + row * .75f, 3.5f), i + row * .7f);
    }

    /// <summary>Asleep, with red cheeks.</summary>
    private static void SleepingCloud(StageBuilder stage, Vector3 middle, float phase)
    {
        stage.Rocking(
            phase,
            static _ => Vec(0, .05f, 0),
            () =>
            {
                // The puffs are moved back by .085. The largest then reaches forward to about
                // -.216, which leaves the eyes and the mouth at about -.25 in front of it.
                foreach (
                    var (right, up, size) in ((float, float, float)[])
                        [(0, 0, .43f), (-.39f, -.07f, .31f), (.39f, -.07f, .32f), (-.17f, .22f, .29f), (.20f, .20f, .27f)]
                )
                    stage.Ball(middle + At(right, up, .085f), Vec(size, size * .86f, size * .7f), 0xBFD0FF, 16);
                foreach (var side in (float[])[-.145f, .145f])
                {
                    // A closed eye is five small boxes on a parabola: the middle one is lowest at
                    // -.017, the outer two are at .017.
                    for (var i = -2; i <= 2; i++)
                        stage.Box(middle + At(side + i * .027f, -.017f + .0085f * i * i, -.255f), Vec(.031f, .020f, .026f), 0x4A3A7A);
                    stage.Ball(middle + At(side * 1.7f, -.10f, -.20f), Vec(.06f, .034f, .026f), 0xFFB0B8, 8);
                }
                stage.Ball(middle + At(0, -.11f, -.245f), Vec(.030f, .026f, .026f), 0x8A4A7A, 8);
            }
        );
    }

    /// <summary>Red smoke, which can be seen from forty boats. Without wind it stands straight up.</summary>
    private static void RedSignal(StageBuilder stage)
    {
        const int Puffs = 64;
        uint[] reds = [0xF03A4A, 0xFF5A5A, 0xE02E48, 0xFF7468];
        for (var i = 0; i < Puffs; i++)
        {
            // Runs from 0 to 63/64 and drives height, size and sway together, so the column widens
            // and moves more towards the top.
            var share = i / (float)Puffs;
            var size = .34f + .95f * share;
            // Each puff is turned .382 of a circle from the last, close to the golden angle.
            // Neighbours therefore point different ways, and the column shows no straight seams.
            var place = At(-1.5f, 1.6f + 10.5f * share, 13) + Scenery.Around(i * .382f, size * .6f);
            stage.Rocking(
                i * .7f,
                _ => Vec(.05f + .12f * share, .10f, 0),
                () => stage.Ball(place, Vec(size, size * .8f, size) * (.8f + .1f * (i % 4)), reds[i % reds.Length], 12)
            );
        }
    }

    /// <summary>All that could read a signal. Those behind the heads are looking for crumbs.</summary>
    private static void Gulls(StageBuilder stage)
    {
        // Fills three rows of five and a fourth of two.
        const int Number = 17;
        for (var i = 0; i < Number; i++)
        {
            // A loose cloud of them, in which each has room for its wings.
            var (column, row) = (i % 5 - 2, i / 5);
            var away = 3.4f + 1.7f * (i * 3 % 4);
            // The columns stand farther apart with the distance, .96 at 3.4 and 1.47 at 8.5, or
            // the far gulls would crowd together in the middle of the picture. Odd rows are
            // shifted by half a column.
            var place = At((column + .5f * (row % 2)) * (.62f + .10f * away), 2.7f + .82f * row + .12f * away + .14f * (i * 7 % 3), away);
            var (lift, lean) = (.16f + .10f * (i * 5 % 4), 9f * (i * 4 % 5 - 2));
            stage.Rocking(i * 1.3f, static _ => Vec(.10f, .16f, 0), () => Gull(stage, place, lift, lean, isLeft: i % 3 == 0));
        }
    }

    /// <summary>
    /// A gull is described as flying to the right. For one that flies left only the first
    /// coordinate is mirrored, before the turn, so "lean" tilts both kinds the same way in the
    /// picture.
    /// </summary>
    private static void Gull(StageBuilder stage, Vector3 middle, float lift, float lean, bool isLeft)
    {
        var (turn, ahead) = (Euler(0, 0, lean), isLeft ? -1 : 1);
        Vector3 On(float right, float up, float away) => middle + Vector3.Transform(At(right * ahead, up, away), turn);
        stage.Ball(middle, Vec(.24f, .10f, .10f), 0xFFFFFF, 12);
        stage.Ball(On(.24f, .06f, 0), Vec(.085f, .08f, .08f), 0xFFFFFF, 10);
        stage.Ball(On(.34f, .045f, 0), Vec(.06f, .022f, .025f), 0xFFB02E, 8);
        // Only one eye, on the side towards the camera.
        stage.Ball(On(.275f, .085f, -.070f), Vec(.016f, .018f, .014f), 0x2E2450, 6);
        stage.Cloth(0xE4E8F4, On(-.18f, .02f, 0), On(-.40f, .05f, -.09f), On(-.40f, .05f, .09f));
        foreach (var side in (float[])[-1, 1])
        {
            stage.Cloth(
                0xF4F6FF,
                On(.13f, .04f, .04f * side),
                On(-.12f, .04f, .04f * side),
                On(-.14f, .04f + lift, .40f * side),
                On(.08f, .05f + lift, .40f * side)
            );
            // The outer half begins at the same two corners where the inner one ends; change them
            // in both places. Its tip lies .06 or more below that edge, which gives the wing its
            // bend.
            stage.Cloth(
                0x8A92B8,
                On(.08f, .05f + lift, .40f * side),
                On(-.14f, .04f + lift, .40f * side),
                On(-.20f, lift - .02f, .78f * side)
            );
        }
    }

    /// <summary>The lever that holds the mill.</summary>
    private static void BrakeLever(StageBuilder stage)
    {
        const int Teeth = 14;
        const uint Brass = 0xE0A83E,
            Wood = 0x8A5A40;
        // Its wheel is seen above the heads.
        var axle = At(.05f, 3.3f, 2.6f);
        // Ends at the height of the axle and reaches .5 below the ground, so its foot never shows.
        stage.Box(axle + At(0, -1.9f, .25f), Vec(1.1f, 3.8f, .4f), 0x5E4A5C);
        stage.Ball(axle, Vec(.78f, .78f, .10f), Brass, 20);
        for (var tooth = 0; tooth < Teeth; tooth++)
        {
            // The same angle is used twice, in radians for the place and in degrees for the turn.
            // The signs agree because At flips the sideways axis: a positive turn about Z tips a
            // tooth to the right in the picture, where the sine puts it.
            var (sin, cos) = MathF.SinCos(tooth * MathF.Tau / Teeth);
            stage.Box(axle + At(.80f * sin, .80f * cos, 0), Vec(.16f, .20f, .14f), Brass, Euler(0, 0, tooth * 360f / Teeth));
        }
        // It leans towards her hands.
        const float Lean = 14;
        // The direction along the lever, matching the turn of its box. At 14 degrees it is .24
        // aside and .97 up. The box covers -.15 to 2.55 along it and the knob sits at 2.6, so a
        // change of Lean moves them all together.
        var up = At(MathF.Sin(Lean * Degree), MathF.Cos(Lean * Degree), 0);
        stage.Box(axle + up * 1.2f + At(0, 0, -.16f), Vec(.17f, 2.7f, .14f), Wood, Euler(0, 0, Lean));
        stage.Ball(axle + up * 2.6f + At(0, 0, -.16f), Vec(.19f, .19f, .19f), 0xD9483E, 14);
        stage.Ball(axle + At(0, 0, -.16f), Vec(.2f, .2f, .14f), 0x5E4A5C, 12);
    }

    /// <summary>Forty of them, rowing for their lives.</summary>
    private static void Boats(StageBuilder stage)
    {
        for (var i = 0; i < 40; i++)
        {
            // Eight rows of five. Farther rows are higher and wider: the spacing grows from 2.0 to
            // 6.34, and rows shift by half a metre in turn, so that boats behind show between
            // those in front.
            var (row, column) = Math.DivRem(i, 5);
            Boat(
                stage,
                At((column - 2) * (2.0f + row * .62f) + (row % 2 == 0 ? .5f : -.5f), 1.2f + row * .95f, 9.2f + row * 3.4f),
                .78f,
                sails[i * 3 % sails.Length],
                hulls[i % hulls.Length],
                i
            );
        }
    }

    /// <summary>As many as find room over a town's roofs.</summary>
    private static void Regatta(StageBuilder stage)
    {
        const uint Haze = 0xBFE4FA;
        // They sail away over the roofs: each row is smaller, lower in the sky and paler than the one before it.
        (int Boats, float Away, float Slope)[] rows = [(2, 17, .43f), (3, 27, .46f), (4, 43, .38f), (5, 66, .335f)];
        // Runs on through the rows, 0 to 13, for colours, distances and phases.
        var boat = 0;
        foreach (var (row, (boats, away, slope)) in rows.Index())
            for (var i = 0; i < boats; i++, boat++)
            {
                // Reckoned as a share of the distance and then multiplied by it, so a row keeps
                // its width in the picture even if its distance is changed. In the first row the
                // two boats come to -2.21 and 3.23.
                var right =
                    (
                        (i - (boats - 1) / 2f)
                            * (
                                row == 0 ? .32f
                                : row == 1 ? .27f
                                : .56f / boats
                            )
                        + (row % 2 == 0 ? .03f : -.04f)
                    ) * away;
                // Puts boats 0, 16 or 8% farther away in turn. The height uses this distance and
                // so rises with it, while the place aside keeps to that of the row.
                var farther = away + boat * 5 % 3 * .08f * away;
                Boat(
                    stage,
                    At(right, 1.4f + farther * slope, farther),
                    .95f,
                    MixHex(sails[boat * 3 % sails.Length], Haze, row * .2f),
                    MixHex(hulls[boat % hulls.Length], Haze, row * .2f),
                    boat
                );
            }
    }

    /// <summary>Some of the forty, each with a line to the island.</summary>
    private static void Tugs(StageBuilder stage)
    {
        (float Right, float Up, float Away)[] places =
        [
            (-.6f, 9.6f, 13),
            (1.6f, 8.4f, 12),
            (3.6f, 9.8f, 14),
            (1.0f, 11.2f, 15),
            (4.4f, 7.6f, 12),
        ];
        foreach (var (i, (right, up, away)) in places.Index())
        {
            // The line starts at the boat's middle and ends at Island, the point where AnchorRope
            // builds the island. Both pieces have to use it to fit together.
            var boat = At(right, up, away);
            Boat(stage, boat, .95f, i % 2 == 0 ? 0xFF7A6Au : 0xFFC83D, i % 2 == 0 ? 0x6A5AB0u : 0xB86A5A, i);
            stage.Cloth(0xF0D8A8, boat, boat + Vec(0, .07f, 0), Island + Vec(0, .57f, 0), Island + Vec(0, .5f, 0));
        }
    }

    /// <summary>As thick as a tree, from the island down to the fighter who holds it.</summary>
    private static void AnchorRope(StageBuilder stage)
    {
        // Steps, not balls: both loops include their last number. Island to hands is about 17.6 m,
        // so 90 steps are .2 m each, less than a ball's radius of .27, and the balls join into a
        // rope.
        const int Turns = 90,
            Slack = 14;
        // At the height of the fists.
        var (island, hands, coil) = (Island, At(.5f, 4.1f, 1.2f), At(1.1f, 1.3f, 2.4f));
        for (var i = 0; i <= Turns; i++)
        {
            var share = i / (float)Turns;
            // A parabola for the sag: nothing at both ends, .5 in the middle.
            Strand(i, Vector3.Lerp(island, hands, share) - Vec(0, .5f * 4 * share * (1 - share), 0));
        }
        // Its first ball falls on the last one of the stretch above. Both numbers are even, so
        // they have the same colour; an odd Turns would put two colours in one place.
        for (var i = 0; i <= Slack; i++)
            Strand(i, Vector3.Lerp(hands, coil, i / (float)Slack));
        // The rest is coiled on the ground.
        for (var ring = 0; ring < 3; ring++)
        for (var i = 0; i < 22; i++)
            stage.Ball(
                At(1.1f, .22f + ring * .36f, 2.4f) + Scenery.Around(i / 22f, 1.15f - ring * .12f),
                new Vector3(.24f),
                (i + ring) % 2 == 0 ? 0xF0D8A8u : 0xD0A878,
                8
            );
        // The rock goes from -1.2 to 1.9 and the grass is a flat ball about its upper edge. The
        // houses start at 2.3, a little inside the grass, so no gap shows under them.
        stage.Ball(island + Vec(0, 1.9f, 0), Vec(3.4f, .7f, 3.4f), 0xC8B45A, 14);
        stage.Prism(island - Vec(0, 1.2f, 0), 3.1f, 3.1f, 0xC08A6A, 0x9A6A78, 9, .15f, .25f);
        stage.House(island + Vec(-.9f, 2.3f, 0), 1.6f, 1.7f, 0xF2D8B0, 0xC05A4A);
        stage.House(island + Vec(1.2f, 2.3f, .4f), 1.4f, 1.3f, 0xE8B090, 0x5A6AA0);

        void Strand(int number, Vector3 place) => stage.Ball(place, Vec(.27f, .20f, .27f), number % 2 == 0 ? 0xF0D8A8u : 0xD0A878, 9);
    }

    /// <summary>It hangs in the air and does not fall.</summary>
    private static void Flour(StageBuilder stage)
    {
        const int Grains = 130;
        // Scattered uses the kinds 1 to 3 for the place. The size takes another kind, so it is not
        // tied to where the grain hangs.
        for (var i = 0; i < Grains; i++)
            stage.Ball(Scattered(i, 3.4f, .3f, 6.4f, 1, 6), new Vector3(.022f + .03f * Share(i, 5)), 0xFFFDF2, 5);
    }

    /// <summary>Banks of it lie over the planks.</summary>
    private static void Fog(StageBuilder stage)
    {
        const int Banks = 9;
        for (var bank = 0; bank < Banks; bank++)
        {
            // From -4.4 to 4.4, in three heights and two depths. A bank is wider than the 1.1
            // between them, so they overlap without a break.
            var middle = At(-4.4f + bank * 1.1f, .55f + .5f * (bank % 3), 3.4f + 1.3f * (bank % 2));
            stage.Rocking(
                bank,
                static _ => At(.22f, .03f, 0),
                () =>
                {
                    for (var puff = 0; puff < 4; puff++)
                        stage.Ball(
                            middle + At((puff - 1.5f) * .8f, .16f * (puff % 2), .1f * puff),
                            Vec(1.05f, .46f + .1f * (puff % 2), .5f),
                            puff % 2 == 0 ? 0xC8BFEAu : 0xB4A8E0,
                            12
                        );
                }
            );
        }
    }

    /// <summary>The post of forty bags in the air.</summary>
    private static void Letters(StageBuilder stage)
    {
        const int Count = 90;
        for (var i = 0; i < Count; i++)
        {
            var place = Scattered(i, 3.6f, 1.6f, 9.5f, 1, 8);
            // Tilts of up to 25, 35 and 30 degrees either way, so no letter turns its edge or its
            // back to the front. The kinds 6 to 8 keep the turn independent of the place.
            var turn = Euler(Share(i, 6) * 50 - 25, Share(i, 7) * 70 - 35, Share(i, 8) * 60 - 30);
            stage.Rocking(
                i * .7f,
                static _ => At(.10f, .16f, 0),
                // The festival's lamps are on them.
                () =>
                    stage.Shining(() =>
                    {
                        stage.Box(place, Vec(.46f, .31f, .02f), i % 4 == 0 ? 0xE8D4B8u : 0xE6DCEA, turn);
                        // The seal's offset goes through the letter's own turn; otherwise it would
                        // slip off the paper as soon as the letter tilts.
                        stage.Box(
                            place + Vector3.Transform(At(0, 0, -.015f), turn),
                            Vec(.10f, .10f, .02f),
                            0xD8404A,
                            turn * Euler(0, 0, 45)
                        );
                    })
            );
        }
    }

    /// <summary>
    /// Unlike the letters, the papers have no Rocking of their own, so one Shining can hold all of
    /// them.
    /// </summary>
    private static void Confetti(StageBuilder stage)
    {
        const int Count = 240;
        uint[] papers = [0xB8DC34, 0xE8B43A, 0xE8485E, 0x34C4BC, 0xE6DCEA, 0xA058E0];
        stage.Shining(() =>
        {
            for (var i = 0; i < Count; i++)
                stage.Box(
                    Scattered(i, 4.2f, 1.4f, 8, .5f, 6),
                    Vec(.20f, .10f, .01f),
                    papers[i % papers.Length],
                    Euler(Share(i, 6) * 90 - 45, Share(i, 7) * 80 - 40, Share(i, 8) * 180)
                );
        });
    }

    /// <summary>A full line, with room for one more handkerchief between two shirts.</summary>
    private static void Laundry(StageBuilder stage)
    {
        var rope = At(0, 5.5f, 3.5f);
        stage.Box(rope, Vec(9, .035f, .035f), 0x8A6450);
        // The width also tells what a piece is: the sleeves below are added where it equals Shirt.
        // A shirt of another width would lose them, and any other piece of .50 would get some.
        const float Sheet = 1.05f,
            Towel = .62f,
            Shirt = .50f,
            Handkerchief = .34f;
        (float Right, float Width, float Height, uint Color)[] pieces =
        [
            (-2.45f, Sheet, 1.25f, 0xF4F6FF),
            (-1.58f, Towel, .95f, 0x5ACBC0),
            (-.72f, Shirt, .80f, 0xFF7A6A),
            (0, Handkerchief, .34f, 0xFFF0D0),
            (.72f, Shirt, .80f, 0x7A6AE0),
            (1.58f, Towel, .95f, 0xFFC83D),
            (2.45f, Sheet, 1.25f, 0xE4ECFF),
        ];
        // The swing grows with the depth below the rope: nothing at the rope, .175 at the hem of a
        // sheet 1.25 long.
        foreach (var (i, (right, width, height, color)) in pieces.Index())
            stage.Rocking(
                i * .8f,
                // The hem swings, the pegs hold.
                corner => At(0, 0, .14f * (rope.Y - corner.Y)),
                () =>
                {
                    // Half its height below the rope, so the upper edge lies on the rope, where
                    // the swing is zero.
                    var middle = rope + At(right, -height / 2, 0);
                    stage.Box(middle, Vec(width, height, .03f), color);
                    foreach (var side in (float[])[-1, 1])
                    {
                        stage.Box(rope + At(right + side * width * .36f, .02f, -.02f), Vec(.04f, .12f, .06f), 0xE8C08A);
                        if (width == Shirt)
                            stage.Box(
                                rope + At(right + side * (width / 2 + .08f), -.20f, 0),
                                Vec(.20f, .42f, .03f),
                                color,
                                Euler(0, 0, side * -28)
                            );
                    }
                }
            );
    }

    /// <summary>Somewhere before us, always at the same place for the same number.</summary>
    private static Vector3 Scattered(int number, float aside, float low, float high, float near, float far) =>
        At((Share(number, 1) * 2 - 1) * aside, Mix(low, high, Share(number, 2)), Mix(near, far, Share(number, 3)));

    /// <summary>From 0 to 1, evenly spread over the numbers.</summary>
    private static float Share(int number, int kind) => Chance.At(kind, number);
}
