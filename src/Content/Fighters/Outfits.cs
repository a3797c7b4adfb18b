/*
 * Dresses a figure by calling the part methods of a FighterBuilder, with one extension method for
 * each family of clothes. Each family begins with Base for shirt and legs, then adds a pattern
 * callback, a jacket or breastplate and something around the waist, and later arms and boots for
 * both sides. The builder is the only shared state: its Cut and Shoes choose the variants, and its
 * Patterns list collects the callbacks. Torso rows grow upwards, from about 2.5 at the hips to 6.9
 * at the neck, while leg rows grow downwards.
 */
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>How the back of a coat ends. Players look at it through whole battles.</summary>
public enum CoatCut
{
    /// <summary>Even all around, a little shorter over the heels.</summary>
    Round,

    /// <summary>One cloth with two round tails and a soft dip between them.</summary>
    Swallow,

    /// <summary>One long point.</summary>
    Point,

    /// <summary>Knee-long on the left, short on the right.</summary>
    Slanting,
}

/// <summary>The four families of clothes. Every fighter starts from one and adds what makes the silhouette their own.</summary>
public static class Outfits
{
    /// <summary>Short open jacket, long gloves, coat tails behind: quick fighters.</summary>
    public static void Coat(this FighterBuilder builder, float tails = .62f, float baggy = .25f, CoatCut cut = CoatCut.Round)
    {
        // Leg rows grow downwards, so the trousers end .15 below the top of the shoe and their hem
        // is hidden inside it. A different shoe height moves the hem along.
        Base(builder, baggy, builder.Shoes.Top + .15f);
        // The callback keeps the builder and reads Cut when it runs, not when it is added. Offsets
        // are multiplied by c.Size to scale with the figure, and here y points upwards, unlike in
        // the motifs.
        builder.Patterns.Add(c =>
        {
            // shoulder seam, yoke and a slanting pocket
            c.Line(Ink.Fold, .004f, c.Shoulder + new Vector2(-.012f, .052f) * c.Size, c.Shoulder + new Vector2(-.030f, -.060f) * c.Size);
            c.Line(Ink.Fold, .004f, c.Chest + new Vector2(.045f, .062f) * c.Size, c.Shoulder + new Vector2(-.034f, -.036f) * c.Size);
            if (builder.Cut.Front == Front.Open)
                c.Line(Ink.Accent, .010f, c.Waist + new Vector2(.062f, .062f) * c.Size, c.Waist + new Vector2(.118f, .092f) * c.Size);
        });
        builder.AddFront(
            new JacketStyle
            {
                // Over the edge of the belt: a gap would show where shirt and trousers meet.
                Hem = 3.07f,
                OpenAtNeck = .100f,
                OpenAtHem = .020f,
                Thickness = .018f,
                Flare = .010f,
            }
        );
        builder.AddWaistband();
        foreach (var side in Side.Both)
        {
            builder.AddArm(side, Sleeves.Tucked);
            // The shoe's own toe colour wins, and the outfit's colour only fills in for null. The
            // with expression makes a copy, so builder.Shoes stays as it was for the other side.
            builder.AddBoot(side, builder.Shoes with { Toe = builder.Shoes.Toe ?? Metal });
        }
        // Zero or a negative length means a jacket without tails.
        if (tails > 0)
            HangTails(builder, tails, cut);
    }

    private static void HangTails(FighterBuilder builder, float length, CoatCut cut)
    {
        // The tails cover turns .24 to .76, a little more than half of the way around, with the
        // spine at .5. Aside(.37) is .13 / .26 = .5, halfway to the opening.
        const float From = .24f,
            To = 1 - From;
        // 0 at the spine, 1 where the coat opens.
        static float Aside(float turn) => MathF.Abs(turn - .5f) / (.5f - From);
        // LengthAt shapes the lower edge around the body. Swallow gives .82 at the spine, about
        // 1.04 where the dip ends at .42 aside, and .53 at the opening. Point falls from 1.24 to
        // .56, and Slanting rises from .56 to 1.20 across the whole back. Round gives .94 over the
        // heels, 1 beside them and about .59 at the opening. A SmoothStep with its larger edge
        // first falls instead of rising. A new CoatCut without its own case gets the Round shape.
        builder.Hang(
            new Drape
            {
                Row = 2.8f,
                FromTurn = From,
                ToTurn = To,
                Chains = cut == CoatCut.Swallow ? 8 : 7,
                Strips = cut == CoatCut.Swallow ? 2 : 3,
                Length = length,
                LengthAt = turn =>
                    cut switch
                    {
                        CoatCut.Swallow => 1.12f * MathF.Sqrt(1 - .78f * Aside(turn) * Aside(turn))
                            - .30f * SmoothStep(.42f, 0, Aside(turn)),
                        CoatCut.Point => Mix(1.24f, .56f, MathF.Pow(Aside(turn), .8f)),
                        CoatCut.Slanting => Mix(.56f, 1.20f, SmoothStep(From, To, turn)),
                        _ => 1 - .42f * SmoothStep(.40f, 1.05f, Aside(turn)) - .06f * SmoothStep(.23f, 0, Aside(turn)),
                    },
                Color = Cloth,
                Trim = Accent,
                Lining = Lining,
                Lean = cut == CoatCut.Round ? .42f : .32f,
                Wind = .4f,
            }
        );
    }

    /// <summary>Sleeveless jacket and bare arms: dancers and runners.</summary>
    public static void Vest(this FighterBuilder builder, float baggy = .35f, float? bottomRow = null)
    {
        // A given bottomRow replaces the row taken from the shoe: a smaller one makes shorter
        // trousers. With stockings it sets where these end instead, because the trousers then stop
        // at the knee.
        Base(builder, baggy, bottomRow ?? builder.Shoes.Top + .15f);
        builder.Patterns.Add(c =>
        {
            c.Line(Ink.Fold, .004f, c.Chest + new Vector2(.040f, .050f) * c.Size, c.Shoulder + new Vector2(-.030f, -.070f) * c.Size);
            c.Line(Ink.Fold, .004f, c.Chest + new Vector2(.070f, .044f) * c.Size, c.Waist + new Vector2(.078f, .010f) * c.Size);
        });
        builder.AddFront(
            new JacketStyle
            {
                Hem = 3.07f,
                OpenAtNeck = .085f,
                OpenAtHem = .025f,
                Thickness = .018f,
                Flare = .012f,
            }
        );
        builder.AddWaistband();
        foreach (var side in Side.Both)
        {
            builder.AddArm(side, Sleeves.Short, .95f);
            // The "or" belongs to the pattern after "is", so the test for Sleeves holds for both
            // kinds of hands. A cut with sleeves of its own gets no band.
            if (builder.Cut.Sleeves == null && builder.Cut.Hands is Handwear.Cuffs or Handwear.Bare)
                builder.AddBand(side, false, 2.30f, .16f, .007f, Accent);
            builder.AddBoot(side, builder.Shoes with { Toe = builder.Shoes.Toe ?? Accent });
        }
    }

    /// <summary>High collar, wide sleeves with pale cuffs, long split skirt: readers and scribes.</summary>
    public static void Robe(this FighterBuilder builder, float length = .80f)
    {
        Base(builder, .1f, builder.Shoes.Top + .15f);
        // princess seams from the shoulder to the belt, buttons next to the pale strip
        builder.Patterns.Add(c =>
        {
            c.Line(
                Ink.Fold,
                .004f,
                c.Chest + new Vector2(.105f, .100f) * c.Size,
                c.Chest + new Vector2(.072f, 0) * c.Size,
                c.Waist + new Vector2(.066f, 0) * c.Size
            );
            // The front is tested in the loop's condition, so a closed front draws no button at
            // all. The four sit at .040, -.012, -.064 and -.116 from the chest, going down.
            for (var i = 0; i < 4 && builder.Cut.Front == Front.Open; i++)
                c.Shape(Ink.Accent, Motifs.Petal, c.Chest + new Vector2(.036f, .040f - i * .052f) * c.Size, .0085f);
        });
        // Both kinds of front share this style. The open one adds its zones to a copy.
        var style = new JacketStyle
        {
            Hem = 2.95f,
            Thickness = .018f,
            Trim = -1,
        };
        builder.AddCollar(Cloth2, Accent);
        if (builder.Cut.Front == Front.Open)
        {
            // Only u below .022 or above .978 is pale: a narrow strip along each front edge, since
            // the middle of u is the back.
            builder.AddJacket(style with { Zones = (u, v) => MathF.Abs(u - .5f) > .478f ? Cloth2 : -1 });
            builder.AddGem(6.0f, Accent, Metal, .9f);
            // Belt and buckle share row 2.92, just beside the jacket's hem at 2.95, so the belt
            // lies over that edge. Move the three together.
            builder.AddBelt(2.92f, .52f, Accent, .026f);
            builder.AddBuckle(2.92f, Metal, Cloth2);
        }
        else
        {
            builder.AddFront(style);
            builder.AddWaistband();
        }
        builder.AddSkirt(length, .045f);
        foreach (var side in Side.Both)
        {
            builder.AddArm(side, Sleeves.Wide);
            builder.AddBoot(side, builder.Shoes with { Toe = builder.Shoes.Toe ?? Cloth2 });
        }
    }

    /// <summary>Breastplate and large rounded shoulder plates: walls of fighters.</summary>
    public static void Armour(this FighterBuilder builder, float baggy = .5f, int plates = Cloth2, bool hasFlaps = true)
    {
        Base(builder, baggy, builder.Shoes.Top + .10f, bareWaist: true);
        // the edge and the rivets of the breastplate
        builder.Patterns.Add(c =>
        {
            c.Line(
                Ink.Fold,
                .006f,
                c.Chest + new Vector2(0, -.045f) * c.Size,
                c.Chest + new Vector2(.090f, -.020f) * c.Size,
                c.Chest + new Vector2(.150f, .030f) * c.Size
            );
            // The drop grows with the square of i, so the rivets follow a curve: they stand at
            // heights .078, .074, .062 and .042 while moving out in even steps of .030.
            for (var i = 0; i < 4; i++)
                c.Shape(Ink.Pale, Motifs.Petal, c.Chest + new Vector2(.045f + .030f * i, .078f - .004f * i * i) * c.Size, .0075f);
        });
        // The breastplate is added directly and not through AddFront, and Cut.Front isn't
        // consulted in this method. Its hem at 4.35 is far above that of the other jackets, so the
        // belts below have to dress the waist.
        builder.AddJacket(
            new JacketStyle
            {
                Color = Cloth,
                Trim = Metal,
                Hem = 4.35f,
                Neck = 6.9f,
                Thickness = .036f,
                HemDropInFront = -.30f,
                HasSleeves = false,
            }
        );
        builder.AddGem(5.15f, Accent, Metal, 1.25f, .045f);
        builder.AddBelt(3.60f, .42f, Metal, .026f);
        builder.AddBelt(2.90f, .50f, Boots, .030f);
        builder.AddBelt(2.55f, .22f, Accent, .032f);
        builder.AddBuckle(2.90f, Metal, Accent, .038f);
        foreach (var side in Side.Both)
        {
            // Only Handwear.One bares an arm here, and only the right one: arm and hand take the
            // skin colour and the gauntlet is left out. The shoulder plates stay on both sides.
            var isBare = builder.Cut.Hands == Handwear.One && side == Side.Right;
            builder.ArmSkin(side, 0, 5, isBare ? Skin : Under, root: Cloth);
            builder.AddShoulderPlates(side, plates, Metal, Accent, 1.15f);
            if (!isBare)
                builder.AddGauntlet(side, Gloves, Accent, Metal, 1.35f);
            builder.AddHand(side, isBare ? Skin : Gloves, 1.16f);
            builder.AddBoot(side, builder.Shoes with { Toe = builder.Shoes.Toe ?? Metal, Plump = 1.14f });
        }
        // The flaps have to stay last: a part added below this return would be missing from armour
        // without flaps.
        if (!hasFlaps)
            return;
        // The two flaps cover turns .13 to .35 and .65 to .87, mirrored about the spine at .5, and
        // leave the back and the front free. They start on row 2.55, that of the lowest belt.
        foreach (var from in (float[])[.13f, .65f])
            builder.Hang(
                new Drape
                {
                    Row = 2.55f,
                    FromTurn = from,
                    ToTurn = from + .22f,
                    Chains = 3,
                    Segments = 3,
                    Length = .30f,
                    Color = Cloth,
                    Trim = Accent,
                    Lean = .4f,
                    Thickness = .055f,
                    Stiffness = .05f,
                }
            );
    }

    /// <summary>
    /// Shirt and legs, on which the families build. Without stockings the trousers reach down to
    /// bottomRow; with them they stop at the knee and a band covers the rest of the leg. For that,
    /// bottomRow must be larger than Knee, or the band has no proper length.
    /// </summary>
    private static void Base(FighterBuilder builder, float baggy, float bottomRow, bool bareWaist = false)
    {
        builder.AddShirt(Under, bareWaist);
        if (builder.Cut.Stockings is not { } stockings)
        {
            builder.AddTrousers(baggy, bottomRow);
            return;
        }
        const float Knee = 2.30f;
        builder.AddTrousers(baggy, Knee);
        // The band is centred between knee and bottomRow and is .12 longer than that distance, so
        // it overlaps by .06 at each end and no skin shows. For a bottomRow of 4 the middle is
        // 3.15 and the length 1.82.
        foreach (var side in Side.Both)
            builder.AddBand(side, true, (Knee + bottomRow) / 2, bottomRow - Knee + .12f, .010f, stockings, 0, 4);
    }
}
