/*
 * Defines a heavy guardian through overridden properties: battle rules made of a trigger, an
 * optional condition and one or more deeds, and a Design that carries colours, proportions, face,
 * manner and a dressing routine. Design is rebuilt on each read, and its Dress lambda does its
 * work only once it is given a builder. That lambda reads sizes such as HeadScale from the builder
 * instead of from Proportions, so it follows whatever body it is handed. Garments take their
 * colours as Palette columns.
 */
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Sound;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>A wall with a beard; both shoulders carry stone-pale plates.</summary>
internal sealed class Bram : Person
{
    public override CastMember Card => new(2, "Bram", Wind.Ember, 2, Style.Guard, Build.Heavy, Home.Quarry, Calling.Warden);
    public override Gender Gender => Gender.Man;
    public override string Voice => "oak";
    public override string Plan => "Guardian";
    public override Deed Reserve => Guard.By(1);
    public override AbilityDesign Button => Good("Behind Me", "うしろへ", Guard.By(20).For(Long).On(Whom.Team));

    /// <summary>
    /// The count includes Bram himself, as the phrase "nobody else is left" shows: with two alive,
    /// 2 &lt;= 1 fails and nothing happens; with one alive he heals and strikes harder. The guard
    /// in the last clause has two limits, the For(10) and the While, which asks that he is in the
    /// ring.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Not While I Stand",
            "立っているうちは",
            MateFalls.If(AliveCharaCount <= 1, "nobody else is left", "最後の一人").Do(Heal.By(20), StrikeUp.By(30).For(15)),
            FightBegins.Do(StepInAgain.By(1)),
            StepsInToStrike.Do(Guard.By(10).For(10).While(new Measured(Measure.IsActive).OfHolder >= 1, "in the ring", "リングにいる間"))
        );

    /// <summary>
    /// Only the wording for the cards. The setting of the same name in Design is a separate value,
    /// so drop or add the two together, or the text and the fighter disagree.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords => [HoldsAgainstTaps];

    /// <summary>
    /// Gloves repeats the hex value of Skin by hand. Change one without the other and the hands no
    /// longer match the arms.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            HoldsAgainstTaps = true,
            IsBreakable = true,
            Tread = Tread.Iron,
            Headroom = .07f,
            Colors = new FighterColors
            {
                Skin = 0xB87A56,
                Hair = 0xA63E28,
                HairTip = 0xD9603A,
                Cloth = 0xB23A46,
                Cloth2 = 0xF2DFC8,
                Accent = 0xFF7A45,
                Metal = 0xD9C3A6,
                Trousers = 0xE3C9A0,
                Under = 0x6E2C40,
                Boots = 0x7A4436,
                Gloves = 0xB87A56,
            },
            Proportions = Proportions.Heavy with { Height = 1.1f },
            Face = Faces.Boulder with { Iris = 0xE0852A, Years = .8f },
            Temper = Temper.Heavy with
            {
                Stance = new(Feet.Wide, Arms.OnHips, Gaze.Low, Breath.Deep, Fidget.RollsShoulders),
                Picture = PicturePoses.Wall,
                Greeting = Greetings.Thump,
                Finale = new Rockslide(),
                Climax = new WholeQuarry(),
                Triumph = ScenePoses.Strong,
                Special = Openings.Tower,
                Ultimate = Openings.Hands,
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Corset,
                    Hands = Handwear.Wraps,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Sandal,
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Cuff = Boots,
                };
                // This lambda receives its own drawing object, c, when the pattern is drawn, so it
                // can place things by body points that aren't known while Dress runs.
                builder.Patterns.Add(c =>
                {
                    c.Plaid(8);
                    // Multiplication binds first, so Size scales only the offsets, not Waist or
                    // Shoulder. The field therefore starts .06 of a Size from the waist and keeps
                    // its place on a larger or smaller pattern.
                    c.Field(
                        Ink.Fold,
                        Motifs.Diamond,
                        c.Waist + new Vector2(0, .06f) * c.Size,
                        c.Shoulder + new Vector2(-.02f, .02f) * c.Size,
                        4,
                        5,
                        .026f,
                        130
                    );
                });
                builder.Beard();
                builder.AddHeadBand(Accent, .068f, .121f, .013f, 2.0f, -6);
                // A ring for the tail below to pass through. Its place goes through OnHead, but
                // the radii are plain lengths and have to be multiplied by HeadScale here, or a
                // bigger head would outgrow the ring. The tilt follows the hair: the tail's first
                // stretch rises .058 while going back .030, a lean of about 27 degrees, close to
                // the 28 given.
                builder.AddRing(
                    builder.OnHead(0, .142f, -.055f),
                    Euler(-28, 0, 0),
                    .022f * builder.HeadScale,
                    .022f * builder.HeadScale,
                    .012f * builder.HeadScale,
                    1.5f,
                    Metal,
                    builder.HeadBone,
                    12
                );
                // The first two points run past the ring: at height .142 the straight line between
                // them is at depth -.056, and the ring sits at -.055, so move both together.
                // Radius is .016 at either end, since the sine is 0 for t = 0 and t = 1, and
                // swells to .042 at about t = .42, where t to the power .8 reaches one half.
                // Raising that power moves the thickest place towards the tip.
                builder.Add(
                    new HairTail
                    {
                        Points =
                        [
                            Vec(0, .120f, -.045f),
                            Vec(0, .178f, -.075f),
                            Vec(.035f, .190f, -.130f),
                            Vec(.095f, .130f, -.175f),
                            Vec(.150f, .050f, -.195f),
                        ],
                        Radius = t => .016f + .026f * MathF.Sin(MathF.Pow(t, .8f) * Pi),
                        Flatness = 1.2f,
                        Stiffness = .07f,
                        Gravity = .2f,
                        Segments = 4,
                        Rows = 12,
                    }
                );
                builder.Vest(.3f);
                builder.AddSkirt(.40f, trim: Accent);
                builder.AddChestStrap(Side.Left, Metal, .045f);
                // One call for each shoulder with the same colours and size, so the pair stays
                // alike.
                foreach (var side in Side.Both)
                    builder.AddShoulderPlates(side, Cloth2, Metal, Accent, 1.15f);
            },
        };
}
