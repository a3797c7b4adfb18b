/*
 * Describes a masked brass bird that fights with shots, through overrides of Person. The talent
 * answers several moments, one of them only while behind on health, and CardWords adds the text
 * for the shot card. Design sets values and presets, and its Dress callback turns them into a
 * figure: helmet and beak, a crest built in a loop, armour, and a short drape at the back for a
 * tail.
 */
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

/// <summary>A bird of brass that always points into the wind.</summary>
internal sealed class Vane : Person
{
    public override CastMember Card => new(23, "Vane", Wind.Spark, 1, Style.Shot, Build.Hero, Home.Frost, Calling.Scholar);
    public override Gender Gender => Gender.Unknown;
    public override bool IsMasked => true;
    public override string Voice => "mask";
    public override string Plan => "Marksman";
    public override Deed Reserve => CriticalUp.By(1);
    /// <summary>
    /// On(Whom.Team) is chained to StrongerWind alone. NewHand names no target here.
    /// </summary>
    public override AbilityDesign Button => Good("Wind Change", "風向き変更", NewHand.By(4), StrongerWind.By(20).For(20).On(Whom.Team));

    /// <summary>
    /// The last condition is strict: a lead of -1 passes, while equal health, a lead of 0, does
    /// not. Its words must say the same as the comparison, since they are written separately. The
    /// two critical bonuses have their own sizes and durations, 10 for 6 after a dodge and 5 for 4
    /// after a shot.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Told You So",
            "言ったとおり",
            OpponentEnters.Do(Draw.By(1)),
            Dodges.Do(CriticalUp.By(10).For(6)),
            Always.Do(StudyShots.By(1)),
            HasShot.If(HealthLead < 0, "the opponent has more health left", "相手より体力が少ない").Do(CriticalUp.By(5).For(4))
        );

    /// <summary>
    /// This is text only. The extra shot it promises is not set up by this array.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords =>
        [(Cards.Shot, ("A critical hit brings one more shot.", "クリティカルなら、もう一発撃つ。"))];

    public override FighterDesign Design =>
        new()
        {
            IsBreakable = true,
            IsPolished = true,
            Tread = Tread.Iron,
            Headroom = .09f,
            Colors = new FighterColors
            {
                Skin = 0xD9A441,
                Hair = 0xC94F3D,
                HairTip = 0xF07A4A,
                Cloth = 0xA84A34,
                Cloth2 = 0xF6E7B0,
                Accent = 0x3F84CC,
                Metal = 0xE6BC5C,
                Trousers = 0xA8783A,
                Under = 0x5E4426,
                Boots = 0x8A6230,
                Gloves = 0x3F84CC,
            },
            Proportions = Proportions.Strong with { Height = .98f, Head = 1.12f, Calf = .94f, Foot = 1.3f },
            Face = new FaceStyle
            {
                VisorGlow = 0xFFF2B0,
                VisorColor = 0x3A2A18,
                HasSlots = false,
            },
            Temper = Temper.Steady with
            {
                Stance = new(Feet.Together, Arms.OnHips, Gaze.Aside, Breath.Still, Fidget.Weathercock),
                Blows = Blows.Kicks,
                Picture = PicturePoses.WetFinger,
                Greeting = Greetings.Weathercock,
                Finale = new DueNorth(),
                Climax = new FullTurn(),
                Triumph = ScenePoses.Signal,
                Special = Openings.Around,
                Ultimate = Openings.Finger,
            },
            Portrait = ScenePoses.HandOnHeart,
            Dress = builder =>
            {
                builder.AddHelmet(Metal, Accent, Cloth2);
                // Front, Waist and Sleeves are not named, so they keep the defaults of the type.
                builder.Cut = new() { Stockings = Cloth2, Hands = Handwear.One };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Claw,
                    Top = 3.40f,
                    Toe = Metal,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Pale, Motifs.Petal, 5, .14f, .55f);
                    // Not down to the knees: in the folds there, they would break into blocks.
                    c.LegStripes(Ink.Accent, 4, .020f, c.Knee.Y + .105f * c.Size);
                });
                builder.AddBeak(Accent);
                // Four feathers form a crest along the middle of the head, from front to back.
                for (var i = 0; i < 4; i++)
                {
                    // Dividing by 3f keeps the fraction; whole-number division would give 0 for
                    // the first three feathers and stack them. The results are .085, .020, -.045
                    // and -.110.
                    var z = Mix(.085f, -.110f, i / 3f);
                    // Each feather has its root at height .110 and bends backwards, its tip lying
                    // .040 behind the root. The tips drop from .235 at the front through .219 and
                    // .203 to .187, so the crest slopes down towards the back.
                    builder.Lock(
                        .044f,
                        [Vec(0, .110f, z), Vec(0, .185f - .012f * i, z - .004f), Vec(0, .235f - .016f * i, z - .040f)],
                        .45f,
                        taper: .5f,
                        rows: 6
                    );
                }
                builder.Armour(1.5f, Cloth2, hasFlaps: false);
                // The drape spans turns .34 to .66, centred on the back at .5. The factor from
                // LengthAt is 1 in the middle and falls in a straight line to .65 at both edges,
                // which makes a pointed tail. The divisor .16 is half the span: if FromTurn or
                // ToTurn moves, it has to move too, or the edges no longer end at .65.
                builder.Hang(
                    new Drape
                    {
                        Row = 2.7f,
                        FromTurn = .34f,
                        ToTurn = .66f,
                        Chains = 5,
                        Length = .56f,
                        LengthAt = turn => 1 - .35f * MathF.Abs(turn - .5f) / .16f,
                        Color = Accent,
                        Trim = Cloth2,
                        Lean = .7f,
                        Stiffness = .16f,
                        Thickness = .05f,
                    }
                );
            },
        };
}
