/*
 * Builds the designs of three parade giants from one common recipe. Each public method hands Giant
 * its own numbers, three cloth colours, a motif and a callback for its costume; Giant adds the
 * straw and wicker colours, the sack face and the heavy temper that they share. Giant's own Dress
 * runs later, when a builder is given to it: it adds the head, then the shared patterns, and only
 * then calls the costume. Nothing is stored between calls, so two calls for the same giant give
 * two separate designs.
 */
using Vortan.Content.Geometry;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>The wicker giants of the summer parade. Each wears the trade that it makes fun of.</summary>
internal static class Parade
{
    /// <summary>
    /// These are colour values for FighterColors. Names such as Cloth and Boots in the callbacks
    /// are palette entries instead, passed on as int, so the two kinds cannot be swapped.
    /// </summary>
    private const uint Straw = 0xE2C48E,
        Wicker = 0xB98F56,
        DarkWicker = 0x7A5A38;

    /// <summary>A cap with a peak, two bags of letters, and a scarf that the wind has already opened.</summary>
    public static FighterDesign Postman() =>
        Giant(
            9101,
            "WickerPostman",
            "YEL",
            new Proportions
            {
                Height = 1.02f,
                Head = 1.2f,
                Leg = 1.08f,
                ShoulderWidth = .98f,
                Waist = .95f,
                UpperArm = .95f,
                Hand = 1.35f,
                Foot = 1.35f,
            },
            cloth: 0x2E6FB0,
            cloth2: 0xF6E3B0,
            accent: 0xFFB02E,
            headroom: .06f,
            Motifs.Letter,
            static builder =>
            {
                builder.WindSwept();
                builder.AddPeakedCap(Cloth, Accent, Cloth2);
                builder.Coat(.5f);
                builder.AddScarf(Accent, Cloth2);
                // The cast gives the list a type, which foreach needs, as a bare collection
                // expression has none of its own. The two turns differ only in sign, so the bags
                // sit at matching places left and right.
                foreach (var turn in (float[])[.20f, -.20f])
                    builder.AddPouch(2.55f, turn, Boots, Metal, 1.7f);
                builder.AddChestStrap(Side.Left, Boots);
            }
        );

    /// <summary>As round as his pots, with a risen hat and the shovel of his oven.</summary>
    public static FighterDesign Cook() =>
        Giant(
            9102,
            "WickerCook",
            "RED",
            new Proportions
            {
                Height = .98f,
                Head = 1.12f,
                Neck = .8f,
                Leg = .86f,
                ShoulderWidth = 1.2f,
                Chest = 1.32f,
                Waist = 1.5f,
                Depth = 1.32f,
                HipWidth = 1.2f,
                UpperArm = 1.3f,
                Forearm = 1.4f,
                Thigh = 1.25f,
                Calf = 1.25f,
                Hand = 1.5f,
                Foot = 1.3f,
                Belly = .9f,
            },
            cloth: 0xFFF4E4,
            cloth2: 0xC8452F,
            accent: 0xF5B83D,
            headroom: .17f,
            Motifs.Petal,
            static builder =>
            {
                builder.Curls();
                builder.AddToque(Cloth, Cloth2);
                builder.Vest(.6f);
                builder.AddNeckRoll(Cloth2, 1.1f);
                builder.AddApron(Cloth, Cloth2, .58f);
                // The shovel is added by the costume alone. Giant takes no argument for things in
                // the hand, so a giant that needs one has to bring it in its own callback.
                builder.AddPeel();
            }
        );

    /// <summary>A hat like an upturned boat, a beard of straw, plates on the shoulders and a cape behind.</summary>
    public static FighterDesign Captain() =>
        Giant(
            9103,
            "WickerCaptain",
            "BLU",
            new Proportions
            {
                Height = 1.05f,
                Head = 1.08f,
                ShoulderWidth = 1.24f,
                Chest = 1.2f,
                Waist = 1.05f,
                Depth = 1.1f,
                UpperArm = 1.2f,
                Forearm = 1.25f,
                Hand = 1.4f,
                Foot = 1.3f,
            },
            cloth: 0x27407A,
            cloth2: 0xF3EBD8,
            accent: 0xE0483E,
            headroom: .12f,
            Motifs.Wave,
            static builder =>
            {
                builder.HairCap(.124f);
                builder.Beard();
                // The hat is placed by the head's scale and bone, which is why it can be built
                // here, after Giant has called AddHead.
                AddBoatHat(builder);
                builder.Armour(.3f);
                builder.AddCape(Accent, Metal, Lining, .90f);
            }
        );

    /// <summary>
    /// Whatever is written here changes all three giants at once; what should differ has to come in
    /// as an argument. Headroom is one of these, because the hats differ in height: .06 goes with
    /// the peaked cap, .12 with the boat hat and .17 with the toque.
    /// </summary>
    private static FighterDesign Giant(
        int id,
        string name,
        string attribute,
        Proportions proportions,
        uint cloth,
        uint cloth2,
        uint accent,
        float headroom,
        string motif,
        Action<FighterBuilder> dress
    ) =>
        new()
        {
            Id = id,
            Name = name,
            Attribute = attribute,
            Headroom = headroom,
            Proportions = proportions,
            Tread = Sound.Tread.Wood,
            Colors = new FighterColors
            {
                Skin = Straw,
                Hair = 0xE8C860,
                Cloth = cloth,
                Cloth2 = cloth2,
                Accent = accent,
                Metal = 0xE9C46A,
                Trousers = Wicker,
                Under = Wicker,
                Boots = DarkWicker,
                Gloves = Straw,
            },
            Face = new FaceStyle
            {
                IsSack = true,
                Head = new()
                {
                    Jaw = 1.15f,
                    Chin = 1.6f,
                    Nose = new(1, .6f, 0),
                },
            },
            Temper = Motions.Temper.Heavy,
            Dress = builder =>
            {
                builder.AddHead();
                // Basketwork shows at the knees, where the clothes end.
                builder.Patterns.Add(clothes =>
                {
                    // The motif is caught from Giant's argument, so the same hem shows letters,
                    // petals or waves, depending on who called.
                    clothes.Hem(Ink.Accent, motif, 9, .055f, .74f);
                    // Odd rows are moved sideways by .03, which staggers the blocks like a weave.
                    // Rows 0 to 3 give the offsets (0, .03), (.03, .065), (0, .10) and (.03,
                    // .135), each times Size and counted from the knee.
                    for (var row = 0; row < 4; row++)
                        clothes.Shape(
                            Ink.Fold,
                            Motifs.Block,
                            clothes.Knee + new Vector2(row % 2 * .03f, .03f + .035f * row) * clothes.Size,
                            .014f
                        );
                });
                // The costume comes last, so it may rely on the head being there and can add
                // patterns to the basketwork without replacing it.
                dress(builder);
            },
        };

    /// <summary>Two brims turned up to a ridge, broad from the front.</summary>
    private static void AddBoatHat(FighterBuilder builder)
    {
        // One tilt serves the whole hat. Part uses it twice, to swing each offset about the centre
        // and to turn the shape itself; with just one of the two, the pieces would lean but no
        // longer meet.
        var (scale, tilt) = (builder.HeadScale, Euler(-6, 0, 4));
        var centre = builder.OnHead(0, .120f, -.008f);
        void Part(float y, float z, Vector3 radii, int color) =>
            builder.Add(
                new Blob
                {
                    Centre = centre + Vector3.Transform(Vec(0, y, z), tilt) * scale,
                    Radii = radii * scale,
                    Turn = tilt,
                    Color = color,
                    Bone = builder.HeadBone,
                    Columns = 18,
                }
            );
        Part(.020f, 0, Vec(.150f, .090f, .150f), Cloth);
        // Front and back brim mirror each other in z. With a radius of .270 across and .050 in
        // depth they are more than five times as wide as they are deep, which makes the hat broad
        // from the front and thin from the side.
        Part(.030f, .085f, Vec(.270f, .105f, .050f), Cloth);
        Part(.030f, -.085f, Vec(.270f, .105f, .050f), Cloth);
        // The trim has to stick out of the front brim to be seen. The brim ends at .085 + .050 =
        // .135 in z, the trim at .098 + .052 = .150, and it is .006 wider at either end.
        Part(.012f, .098f, Vec(.276f, .026f, .052f), Metal);
        // The badge reaches .132 + .016 = .148, a little beyond the brim's .135, so it is not
        // swallowed by the cloth.
        Part(.070f, .132f, Vec(.040f, .040f, .016f), Accent);
    }
}
