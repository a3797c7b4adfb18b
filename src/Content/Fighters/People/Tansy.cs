/*
 * Describes a small fighter who carries a lamp on a pole, through overrides of Person. The
 * abilities pair moments of a fight with effects, while CardWords supplies only text for a card.
 * Design holds the colours, face and manner as values, and leaves the body to the Dress callback,
 * which calls the builder step by step. The pattern callback registered there runs separately from
 * those steps.
 */
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>Two puffs, a short cape and a lamp on a pole.</summary>
internal sealed class Tansy : Person
{
    public override CastMember Card => new(15, "Tansy", Wind.Dawn, 1, Style.Balance, Build.Small, Home.Lantern, Calling.Keeper);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "lark";
    public override string Plan => "Trickster";
    public override Deed Reserve => HealingUp.By(4);
    /// <summary>
    /// The two effects have separate durations, Long for the weaker shots and Short for the card
    /// turning, because For belongs to the effect it is chained to.
    /// </summary>
    public override AbilityDesign Button => Good("Bedtime", "おやすみの時間", WeakenShots.By(25).For(Long), TurnCards.By(100).For(Short));

    /// <summary>
    /// The second entry holds a sentence instead of an effect, and its "The same" refers to the
    /// entry before it, so those two must stay together and in this order. The last entry depends
    /// on a Crowd condition of at least 1 among the backup: no Lantern fighter there fails it, and
    /// one is enough. Its wording is a lower-case clause, not a whole sentence.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "One Lamp at a Time",
            "ひとつずつ灯す",
            OpponentEnters.Do(DodgeDown.By(30).For(6)),
            OpponentRushes.DoAlso(1, "The same happens when the opponent starts a Finisher.", "相手が大技を始めたときも同じ。"),
            HitsWithSpecial.Do(Heal.By(2).On(Whom.Bench)),
            IsSick.Do(CureAilments.By(0).On(Whom.Team)),
            FightBegins
                .If(
                    new Crowd(Among.Backup, new FighterKind(Tags.All((int)Home.Lantern)), Sign.GreaterEqual, 1),
                    "a Lantern fighter supports the party",
                    "灯火のサポーターがいる"
                )
                .Do(Charge.By(10))
        );

    /// <summary>
    /// Each entry pairs a card with its text in two languages. The strings change what is said
    /// about the card and set no effect, so they have to be kept in step with how the card behaves.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords =>
        [
            (
                Cards.Extra,
                ("The lamp shines out and hits from any distance. Nobody can dodge it.", "ランプが輝き、どの距離でも当たる。回避できない。")
            ),
        ];

    /// <summary>
    /// IsArmed, Blows.Weapon and the pole added at the end of Dress describe the same weapon and
    /// should change together. Several colours repeat a value, such as Trousers and Accent, but
    /// they are separate entries: editing one leaves the other as it was.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            IsArmed = true,
            Headroom = .11f,
            Colors = new FighterColors
            {
                Skin = 0xE8AE84,
                Hair = 0x8A4A34,
                HairTip = 0xD8834E,
                Cloth = 0xF2B632,
                Cloth2 = 0xFFF3D9,
                Accent = 0x7B2E54,
                Metal = 0xD9E2E8,
                Trousers = 0x7B2E54,
                Under = 0xFFF3D9,
                Boots = 0x4A3B78,
                Gloves = 0xFFF3D9,
                Glow = 0xFFE98A,
            },
            Proportions = Proportions.Small with { Height = .8f },
            Face = Faces.Owl with
            {
                Head = Faces.Owl.Head with { Length = 1.02f, Jaw = .90f, Cheeks = .2f },
                Iris = 0xB8405E,
                EyeWidth = 6.0f,
                EyeHeight = 4.6f,
                EyeDistance = 5.0f,
                Tilt = -1.0f,
                Fold = .7f,
                BrowThickness = .8f,
                BrowLength = .8f,
                Blush = .1f,
                Marks = FaceMark.Mole,
                MouthWidth = 2.4f,
                Rest = new(.82f, -.8f, .2f, 1, Mouth.Soft),
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Lively with
            {
                Stance = new(Feet.Together, Arms.Behind, Gaze.ToRight, Breath.Quick, Fidget.RocksOnToes),
                Blows = Blows.Weapon,
                Picture = PicturePoses.SmallHello,
                Greeting = Greetings.Curtsy,
                Entrance = Entrances.Curtsy,
                Special = Openings.Dance,
                Ultimate = Openings.Eyes,
                Finale = new EveryLamp(),
                Climax = new PaperLamps(),
            },
            Portrait = ScenePoses.Clasped with { Head = Vec(9, 0, -9), Expression = Expression.Calm },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Sash,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                    Stockings = Cloth2,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Laced,
                    Top = 3.45f,
                    Toe = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Drop, 11, .13f, .58f);
                    // Larger Y is higher on the body, so the three stripes lie between .33 of the
                    // size and a line .05 of the size below the knee.
                    c.Stripes(Ink.Accent, .33f * c.Size, c.Knee.Y - .05f * c.Size, 3, .022f);
                });
                builder.Puffs(Accent);
                builder.Coat(0, .9f);
                builder.AddNeckRoll(Cloth2, 1.02f, .019f);
                // The cape runs from turn .03 to .97, which leaves a gap of .06 at the front.
                // LengthAt gives a factor for each turn: between .20 and .80 SmoothStep yields 0
                // and the factor is 1, at .115 it is halfway and the factor is .72, and at both
                // edges it reaches 1 and the factor is .44. The outer limit .47 is the distance
                // from the middle, .5, to either edge, so it belongs with FromTurn and ToTurn.
                builder.Hang(
                    new Drape
                    {
                        Row = 7.2f,
                        FromTurn = .03f,
                        ToTurn = .97f,
                        Chains = 12,
                        Segments = 3,
                        Length = .34f,
                        // In front it leaves room for hands.
                        LengthAt = static turn => 1 - .56f * SmoothStep(.30f, .47f, MathF.Abs(turn - .5f)),
                        Color = Cloth,
                        Trim = Accent,
                        Lining = Lining,
                        Bone = Rig.Chest,
                        Lean = .75f,
                        Thickness = .028f,
                        Stiffness = .12f,
                    }
                );
                builder.AddGem(7.0f, Glow, Metal, .7f, .040f);
                // The inner call runs first: the pole is added, and its result tells AddLamp what
                // to work with. The pole takes the Boots colour, so recolouring the boots
                // recolours the pole too.
                builder.AddLamp(builder.AddPole(Boots, away: .09f), Rig.Back);
            },
        };
}
