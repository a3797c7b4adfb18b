/*
 * Defines a light-footed strike fighter whose talent links several moments through a counter.
 * Strike hits count a beat, and a later special hit tests Counter1 before it ends the effect, so
 * those two entries have to be changed as a pair. The remaining entries stand alone. Design gives
 * the look as changes to presets, and its Dress callback adds hair, clothes, leaf patterns and a
 * hanging drape to the builder it receives.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>One long braid that swings through every turn.</summary>
internal sealed class Sela : Person
{
    public override CastMember Card => new(7, "Sela", Wind.Leaf, 1, Style.Strike, Build.Hero, Home.Meadow, Calling.Wanderer);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "reed";
    public override Deed Reserve => DodgeUp.By(4);
    /// <summary>
    /// The two effects reach differently: SwitchSooner names the whole team, while NextArtsUp names
    /// no target and keeps its own default.
    /// </summary>
    public override AbilityDesign Button => Good("Change Partners", "相手を替えて", SwitchSooner.By(5).On(Whom.Team), NextArtsUp.By(20));

    /// <summary>
    /// The count promised in the text and the test on Counter1 have to agree: "greater than 2"
    /// fails at 2 and passes at 3, which gives the three hits named in the wording. Changing the
    /// number of hits means editing that test and both languages. The hand check uses "no more than
    /// 0", so a card is drawn only after the last one has been played.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "On the Beat",
            "拍にのって",
            TakesOver.Do(StrikeUp.By(20).For(6)),
            HitsWithStrike
                .Do(SwitchSooner.By(1).On(Whom.Mates), Steps.CountBeat)
                .AlsoSays("After three such hits, the next special card strikes twice.", "3回当てると、次の必殺カードが2回当たる。"),
            HasPlayedCard.If(HandCount <= 0, "no card is left", "手札がない").Do(Draw.By(1)),
            HitsWithSpecial.If(new Measured(Measure.Counter1).Is(Sign.Greater, 2), "", "").Do(Steps.End(3)).Quietly
        );

    /// <summary>
    /// Gloves repeats the number of Skin because the hands are bare; change one without the other
    /// and the hands no longer match the arms.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Covers = CoverChangeType.Attack,
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xDDA47E,
                Hair = 0x7A4A2E,
                HairTip = 0xA8683A,
                Cloth = 0x2F9E62,
                Cloth2 = 0xF1F7E4,
                Accent = 0xFFB03A,
                Metal = 0xE6D5A8,
                Trousers = 0x2E7E62,
                Under = 0x24604C,
                Boots = 0x7A5236,
                Gloves = 0xDDA47E,
            },
            Proportions = Proportions.Slight with { Height = .97f, Bust = .6f },
            Face = Faces.Almond with
            {
                Iris = 0x6E9E2A,
                EyeHeight = 4.0f,
                Tilt = .2f,
                Under = .2f,
                Flicks = .5f,
                Marks = FaceMark.Freckles | FaceMark.Dimples,
            },
            Temper = Temper.Lively with
            {
                Stance = new(Feet.Crossed, Arms.Behind, Gaze.ToRight, Breath.Rocking, Fidget.Dances),
                Picture = PicturePoses.Fern,
                Greeting = Greetings.Flourish,
                Finale = new FernSpiral(),
                Climax = new LateSummer(),
                Triumph = ScenePoses.Twirl,
                Special = Openings.Dance,
                Ultimate = Openings.Around,
            },
            Portrait = ScenePoses.Happy with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Sash,
                    Hands = Handwear.Bare,
                };
                // Color, Toe and Sole all take Skin, so the shoe shape passes for a bare foot and
                // the Boots colour does not reach those parts.
                builder.Shoes = new BootStyle
                {
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Sole = Skin,
                    CuffThickness = .026f,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Leaf, 9, .10f, .74f);
                    // Sets five leaves down a line from the knee. From first to last x goes from
                    // .058 to .042 and y from .02 to .24, while the angle alternates between 40
                    // and -40 so that neighbours point opposite ways.
                    for (var i = 0; i < 5; i++)
                        c.Shape(
                            Ink.Accent,
                            Motifs.Leaf,
                            c.Knee + new Vector2(.058f - .004f * i, .02f + .055f * i) * c.Size,
                            .022f,
                            i % 2 == 0 ? 40 : -40
                        );
                    // Three pale leaves fan out beside the chest: y takes .055, .010 and -.035
                    // while the angle turns through 60, 10 and -40.
                    for (var i = 0; i < 3; i++)
                        c.Shape(
                            Ink.Pale,
                            Motifs.Leaf,
                            c.Chest + new Vector2(.088f + .010f * i, .055f - .045f * i) * c.Size,
                            .019f,
                            60 - 50 * i
                        );
                });
                builder.Braid(.62f);
                builder.Wave();
                builder.AddSprig(Cloth);
                builder.Vest(.15f);
                builder.AddCollar(Cloth, Accent);
                // LengthAt returns .75 to 1.10 along the drape, which makes a scalloped edge. Abs
                // folds the negative half of the wave upwards; without it the value would fall to
                // .40. With Maths.Turn as a full circle in radians, the wave is zero at .20, .40,
                // .60 and .80, so the drape starts and ends on a short point with three arches
                // between. In "Lining = Lining" the right side is the name in scope, not the
                // drape's own member.
                builder.Hang(
                    new Drape
                    {
                        Row = 2.6f,
                        FromTurn = .20f,
                        ToTurn = .80f,
                        Chains = 8,
                        Length = .40f,
                        LengthAt = turn => .75f + .35f * MathF.Abs(MathF.Sin(turn * Maths.Turn * 2.5f)),
                        Color = Cloth,
                        Trim = Accent,
                        Lining = Lining,
                        Lean = .42f,
                    }
                );
            },
        };
}
