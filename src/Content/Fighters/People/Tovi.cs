/*
 * Describes a small, quick fighter built around dodging, through overrides of Person. The talent
 * listens to the same moment three times: once for the reward, once to count, and once to spend
 * the count on a card. Design gives the looks as values and defers the body to Dress, whose
 * builder calls add the head, clothes, hair and scarf. The pattern callback takes its positions
 * from the joints it is given.
 */
using Vortan.Battle.Btl;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Two huge tails of hair, short legs that never stand still.</summary>
internal sealed class Tovi : Person
{
    public override CastMember Card => new(4, "Tovi", Wind.Spark, 1, Style.Strike, Build.Small, Home.Harbour, Calling.Courier);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "lark";
    public override string Plan => "Trickster";
    public override Deed Reserve => DodgeUp.By(4);
    /// <summary>
    /// Only SecondDodge has a duration. RefillDodge is given an amount alone.
    /// </summary>
    public override AbilityDesign Button => Good("Already There", "もう着いてる", RefillDodge.By(100), SecondDodge.By(100).For(Long));

    /// <summary>
    /// The last two entries share one count: CountOne raises it, and ForgetCount clears it along
    /// with the draw, so that the next round starts over. The threshold is 2 while the text
    /// promises every third dodge, which fits a count of the dodges before the current one: 0, 1,
    /// then 2. The text is written by hand in Says, so a new threshold needs new words in both
    /// languages.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Wrong Turn",
            "曲がり角ちがい",
            Dodges.Do(Charge.By(10), NextArtsUp.By(10)),
            Dodges.Do(Steps.CountOne).Quietly,
            Dodges
                .If(PooledValue >= 2, "", "")
                .Do(Draw.By(1), Steps.ForgetCount)
                .Says("Every third dodge also draws 1 card.", "回避3回ごとにカードを1枚引く。")
        );

    /// <summary>
    /// Head is copied from the Almond preset with its own with, so features not named here keep
    /// Almond's values. Marks combines two flags with |, and both apply.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Covers = CoverChangeType.Push,
            StrikesAtOnce = true,
            Headroom = .03f,
            Colors = new FighterColors
            {
                Skin = 0xF0B88F,
                Hair = 0xF08A3C,
                HairTip = 0xFFC04A,
                Cloth = 0xFFD23E,
                Cloth2 = 0xFFFFFF,
                Accent = 0x2FC9C0,
                Metal = 0xF4F0E6,
                Gloves = 0xFFFFFF,
                Trousers = 0x4A74A8,
                Under = 0x34557E,
                Boots = 0x3E5C88,
            },
            Proportions = Proportions.Small with { Height = .88f, Head = 1.36f },
            Face = Faces.Almond with
            {
                Head = Faces.Almond.Head with { Jaw = .92f, Chin = .8f, Ears = 1.4f, Nose = new(.6f, 1.5f, .6f) },
                Iris = 0xC97A24,
                EyeWidth = 6.2f,
                EyeHeight = 5.0f,
                Tilt = 1.0f,
                Lashes = .5f,
                Flicks = .5f,
                BrowThickness = 1.5f,
                BrowArch = .4f,
                BrowLength = .8f,
                Blush = 0,
                MouthWidth = 4.8f,
                Marks = FaceMark.Freckles | FaceMark.Gap,
            },
            Temper = Temper.Lively with
            {
                Stance = new(Feet.OnToes, Arms.Running, Gaze.ToLeft, Breath.Quick, Fidget.LooksAround),
                Picture = PicturePoses.FirstOne,
                Greeting = Greetings.OverHere,
                Finale = new Zigzag(),
                Climax = new RoundTheHarbour(),
                Entrance = Entrances.ThisWay,
                Special = Openings.Run,
                Ultimate = Openings.Plunge,
            },
            Portrait = ScenePoses.Eager with { Expression = Expression.Wink },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Bib,
                    Waist = Waistband.None,
                    Hands = Handwear.Bare,
                    Stockings = Cloth2,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Laced,
                    Top = 3.5f,
                    Color = Accent,
                    Toe = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    // The offset is scaled before it is added to the hip, so the bolt stays at the
                    // same spot on the thigh for any size. With a size of 2 it would sit .06 to
                    // the side and .26 below the hip.
                    c.Shape(Ink.Accent, Motifs.Bolt, c.Hip + new Vector2(.030f, -.130f) * c.Size, .052f);
                    // Six stripes fill the torso from just above the waist up to the shoulder.
                    // Both ends come from joints, so they follow the figure's proportions.
                    c.Stripes(Ink.Pale, c.Waist.Y + .03f * c.Size, c.Shoulder.Y, 6, .014f, from: .075f);
                });
                builder.TwinTails();
                builder.Vest(.9f);
                // A longer scarf would show between the legs.
                builder.AddScarf(Accent, Cloth2, .95f, .5f);
            },
        };
}
