/*
 * Describes a masked fighter whose head is a bell, through overrides of Person. Abilities are
 * lists of moments with their effects, several of them tied to elapsed time. Most of the work is
 * in the Dress callback, which builds the bell from turned profiles, twelve strokes and a closed
 * loop. These pieces are placed with OnHead, sized by HeadScale and tied to HeadBone, so they
 * follow the head together.
 */
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Sound;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>No face: a bell for a helmet, a cape for a back.</summary>
internal sealed class Toll : Person
{
    public override CastMember Card => new(18, "Toll", Wind.Dusk, 2, Style.Guard, Build.Tall, Home.Gate, Calling.Warden);
    public override Gender Gender => Gender.Unknown;
    public override bool IsMasked => true;
    public override string Voice => "mask";
    public override string Plan => "Guardian";
    public override Deed Reserve => DamageUp.By(1);
    /// <summary>
    /// Built with new and an explicit Pressed, where the other fighters use Good, because the
    /// second entry belongs to a different moment: HasUsedSpecial ends step 2, and is marked
    /// Quietly.
    /// </summary>
    public override AbilityDesign Button =>
        new(
            "Last Stroke",
            "最後のひと打ち",
            Pressed.Do(SwitchLater.By(5).On(Whom.Opponents), Stuns.By(100), GoldenCard.By(0)),
            HasUsedSpecial.Do(Steps.End(2)).Quietly
        );

    /// <summary>
    /// The two timed bonuses grow with the wait, 15 after 20 and 30 after 60, and each has a
    /// duration of 10. The last entry is applied per matching opponent: two from the Harbour give a
    /// charge of 5 twice, and none gives nothing.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "On the Hour",
            "毎正時",
            After(20).Do(DamageUp.By(15).For(10)),
            After(60).Do(DamageUp.By(30).For(10)),
            After(100).Do(WearDownTo.By(50)),
            FightBegins.DoForEachOpponent(
                new FighterKind(Tags.All((int)Home.Harbour)),
                "opponent from the Harbour",
                "港出身の相手",
                Charge.By(5)
            )
        );

    /// <summary>
    /// FaceStyle is built from scratch with a visor glow, not copied from a Faces preset, which
    /// matches IsMasked and the helmet in Dress.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            FinishesAlone = true,
            IsBreakable = true,
            IsPolished = true,
            TurnsToBronze = true,
            Tread = Tread.Iron,
            Colors = new FighterColors
            {
                // Leather under the wraps: black fingertips would look burnt.
                Skin = 0x7E5066,
                Hair = 0xE0587E,
                Cloth = 0x5C76BC,
                Cloth2 = 0xE9DFCB,
                Accent = 0xC98F4E,
                Metal = 0xE9DFCB,
                Trousers = 0x8A4668,
                Under = 0x8C3054,
                Boots = 0x4C5C9A,
            },
            Proportions = Proportions.Strong with { Height = 1.08f, Head = 1.08f },
            Face = new FaceStyle { VisorGlow = 0xFFD08A },
            Temper = Temper.Steady with
            {
                Stance = new(Feet.Together, Arms.Stiff, Gaze.Ahead, Breath.Still, Fidget.Nods),
                Blows = Blows.Heavy,
                Picture = PicturePoses.Oath,
                Greeting = Greetings.RingsTheBell,
                Special = Openings.Around,
                Ultimate = Openings.Tower,
                Finale = new Midnight(),
                Climax = new Cuckoo(),
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHelmet(Metal, Accent, Cloth2, frame: Accent);
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Rope,
                    // Against the bell's rope.
                    Hands = Handwear.Wraps,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Pointed,
                    Color = Metal,
                    Toe = Metal,
                };
                builder.Patterns.Add(c =>
                {
                    // Five rows of petals at .18, .34, .50, .66 and .82. The remainder is taken
                    // before the addition, so the counts go 9, 10, 9, 10, 9, and neighbouring rows
                    // do not line up petal for petal.
                    for (var row = 0; row < 5; row++)
                        c.Hem(Ink.Fold, Motifs.Petal, 9 + row % 2, .085f, .18f + .16f * row);
                    c.Hem(Ink.Pale, Motifs.Point, 9, .05f, .84f);
                });
                // The pairs are radius and height, read from top to bottom. The wall widens from
                // .140 to .200, then the last two points turn inwards and back up to -.06, which
                // gives the rim an inner side. The rings and strokes below use the same origin but
                // repeat radii by hand: the lower ring peaks at .192 where the wall is .185. A
                // change to this profile must be carried over to them.
                builder.AddTurned(
                    builder.OnHead(0, -.064f, .004f),
                    Quaternion.Identity,
                    [(.140f, .02f), (.155f, -.03f), (.185f, -.07f), (.200f, -.078f), (.196f, -.088f), (.15f, -.06f)],
                    Metal,
                    builder.HeadBone,
                    builder.HeadScale
                );
                // A bell tells the hours: twelve strokes between two rings, and an eye by which it once hung.
                foreach (var (radius, height) in ((float, float)[])[(.143f, .012f), (.186f, -.070f)])
                    builder.AddTurned(
                        builder.OnHead(0, -.064f, .004f),
                        Quaternion.Identity,
                        [(radius - .004f, height + .008f), (radius + .006f, height), (radius - .004f, height - .008f)],
                        Accent,
                        builder.HeadBone,
                        builder.HeadScale
                    );
                for (var hour = 0; hour < 12; hour++)
                {
                    // Turn is a full circle in radians, so each hour advances by a twelfth, the
                    // same step as the 30 degrees given to Euler below. Hour 3 gives a sine of 1
                    // and a cosine of 0, which puts the stroke at x .157.
                    var (sin, cos) = MathF.SinCos(hour * Turn / 12);
                    // Hours 0, 3, 6 and 9 get the wider and longer strokes. The centre lies at
                    // radius .157, just outside the bell's wall of about .154 at that height, so
                    // part of each stroke stands out. Radii are multiplied by HeadScale here so
                    // that they grow with the head.
                    builder.Add(
                        new Blob
                        {
                            Centre = builder.OnHead(sin * .157f, -.064f - .026f, .004f + cos * .157f),
                            Radii = Vec(hour % 3 == 0 ? .011f : .006f, hour % 3 == 0 ? .026f : .020f, .007f) * builder.HeadScale,
                            // Leaning out as the bell does there.
                            Turn = Euler(-22, hour * 30, 0),
                            Color = Accent,
                            Bone = builder.HeadBone,
                            Columns = 6,
                            Rows = 4,
                        }
                    );
                }
                // Thirteen points for twelve steps: i = 12 comes back to the place of i = 0, which
                // closes the ring. It is an upright oval around height .184, from .214 at the top
                // to .154 at the bottom and .026 to either side.
                builder.AddClosedTube(
                    [
                        .. Enumerable
                            .Range(0, 13)
                            .Select(i =>
                                builder.OnHead(.026f * MathF.Sin(i * Turn / 12), .184f + .030f * MathF.Cos(i * Turn / 12), -.006f)
                            ),
                    ],
                    Vector3.UnitZ,
                    .010f * builder.HeadScale,
                    .010f * builder.HeadScale,
                    Accent,
                    builder.HeadBone,
                    Limb.Loose,
                    1
                );
                builder.Coat(0, .2f);
                builder.AddSkirt(.50f, .045f, trim: Accent);
                foreach (var side in Side.Both)
                    builder.AddSpaulder(side, Metal, Accent);
                // The cape takes the Under colour, so a change to Under in Colors reaches it as
                // well.
                builder.AddCape(Under, Accent, Lining, .95f);
            },
        };
}
