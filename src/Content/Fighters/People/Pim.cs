/*
 * Describes one fighter as a set of properties, with a helper that builds the kite on his back.
 * Card, Button and Talent give the rules side, mostly deeds tied to moments of the fight; Design
 * gives the look and the poses. Design is built anew on each read, and its Dress callback waits
 * until a builder is passed in. Dress then sets the head, cut, shoes and patterns, puts on the
 * clothes and ends with AddKite, which takes its size and place from that same builder.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>The smallest: hood, red scarf and a kite on the back.</summary>
internal sealed class Pim : Person
{
    public override CastMember Card => new(12, "Pim", Wind.Spark, 0, Style.Balance, Build.Small, Home.Harbour, Calling.Maker);
    public override Gender Gender => Gender.Man;
    public override string Voice => "lark";
    public override string Plan => "Novice";
    public override Deed Reserve => EnergyUp.By(2);
    public override AbilityDesign Button => Good("Hold This", "これ持ってて", Charge.By(25));

    /// <summary>
    /// Charge comes from several places that add up: 20 when the fight begins, 25 from the button
    /// and 10 for an extra play while a card is closed. Raising one of them should be weighed
    /// against the sum, which is 45 after the start and a single press.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Spare Parts",
            "予備の部品",
            FightBegins.Do(Charge.By(20)),
            OpponentFalls.Do(Draw.By(2)),
            Leaves.DoForEachCard(ArtsType.Strike, 4, "strike", "打撃", Heal.By(1)),
            PlaysExtra.If(new TeamAiling(TeamAilment.ClosedCard), "the cards lie face down", "カードが裏返し").Do(Charge.By(10))
        );

    /// <summary>
    /// The with expressions copy Small, Apple and Lively and change the copy, so other fighters
    /// that start from the same presets are not touched. The nested Head is copied from Apple's own
    /// head for the same reason: a plain new one would lose its other values.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Companion = "StrawSam",
            Colors = new FighterColors
            {
                Skin = 0xF0C8A6,
                Hair = 0x8A5A2E,
                HairTip = 0xC08A48,
                Cloth = 0xF2B03E,
                Cloth2 = 0xFFF6E0,
                Accent = 0xE8483E,
                Metal = 0xF0E2C0,
                Gloves = 0x2A8F9A,
                Trousers = 0x6B4A3A,
                Under = 0x4E3630,
                Boots = 0x4A302A,
            },
            Proportions = Proportions.Small with { Height = .82f, Head = 1.46f },
            Face = Faces.Apple with
            {
                Head = Faces.Apple.Head with { Ears = 1.5f, Nose = new(.8f, 1.35f, .6f) },
                Iris = 0x8A5A2A,
                Eyes = EyeKind.Buttons,
                EyeHeight = 6.0f,
                BrowThickness = 1.15f,
                Tufts = .5f,
                Marks = FaceMark.Freckles,
                Rest = new(.96f, -.45f, .45f, 1.05f, Mouth.Soft, Skew: .3f),
            },
            Temper = Temper.Lively with
            {
                Stance = new(Feet.OnToes, Arms.LeftOnHip, Gaze.High, Breath.Quick, Fidget.LooksUp),
                Picture = PicturePoses.OverHereToo,
                Greeting = Greetings.SmallAndSeen,
                Finale = new Nosedive(),
                Climax = new MaidenFlight(),
                Entrance = Entrances.Tumble,
                Special = Openings.Plunge,
                Ultimate = Openings.Dance,
            },
            Portrait = ScenePoses.Hello,
            Dress = builder =>
            {
                builder.AddHead();
                // This replaces the whole cut. A property left out takes the default of the type,
                // not the value that an earlier cut had.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.None,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Turned,
                    Top = 3.25f,
                    Color = Accent,
                    Toe = Accent,
                    Cuff = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    c.Shape(Ink.Pale, Motifs.Block, c.Knee + new Vector2(-.004f, .030f) * c.Size, .040f, 8);
                    // The seam belongs to the patch before it. It runs about .034 beyond the
                    // patch's middle in y and is nearly centred on it in x; its ends differ by
                    // .004 in y, so it looks sewn by hand. Move the patch and these two points
                    // have to move too.
                    c.Stitches(Ink.Fold, c.Knee + new Vector2(-.040f, .062f) * c.Size, c.Knee + new Vector2(.034f, .066f) * c.Size, 5);
                    c.Shape(Ink.Accent, Motifs.Diamond, Vector2.Lerp(c.Shoulder, c.Elbow, .45f), .036f, 24);
                });
                builder.UnderHood();
                builder.AddHood(Cloth, Accent);
                builder.Coat(0, .8f);
                builder.AddScarf(Accent, Cloth2, 1.42f, .9f);
                AddKite(builder);
            },
        };

    private static void AddKite(FighterBuilder builder)
    {
        var chest = Rig.Chest;
        float height = builder.Height;
        // Half a turn round the torso from the front is the back. The lift of .02 is multiplied by
        // the height, as are the kite's radii, so the kite keeps its proportion to a fighter of
        // any size.
        var centre = builder.OnTorso(5.2f, .5f, .10f, out _) + Vec(0, .02f, 0) * height;
        // The plate is thin along y, so the 45 degrees about y only spin the square onto its
        // corner. The other factor stands it up by 90 degrees and slants it by 24. The order
        // matters: swapped, the spin would no longer be in the plane of the plate.
        var leaning = Euler(90, 0, 24) * Euler(0, 45, 0);
        builder.Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.20f, .014f, .20f) * height,
                Turn = leaning,
                Color = Accent,
                Bone = chest,
                Roundness = .25f,
                Columns = 16,
            }
        );
        // The pale square has half the width of the first, and so a quarter of its area. It is as
        // thick, but set back by .010 of the height, so it shows on the outside and still overlaps
        // the plate beneath. Sharing turn and bone keeps the two together when the chest moves.
        builder.Add(
            new Blob
            {
                Centre = centre - Vec(0, 0, .010f) * height,
                Radii = Vec(.10f, .014f, .10f) * height,
                Turn = leaning,
                Color = Cloth2,
                Bone = chest,
                Roundness = .25f,
                Columns = 16,
            }
        );
    }
}
