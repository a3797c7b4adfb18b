/*
 * Defines Kesh for battle and for drawing through stateless overrides of Person, each of which
 * builds its value when read. Talent pairs moments of the fight with effects and carries the texts
 * shown to players, while Design gives colours, poses and a Dress callback that later adds helmet,
 * crest and coat to a builder. The lack of a face is stated in several places that must agree:
 * IsMasked, a FaceStyle with nothing but VisorGlow, and AddHelmet in place of AddHead.
 * Lantern.Kesh() builds its own design, so edits here do not reach it.
 */
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>No face: a round helmet with a feather crest and two glowing slits.</summary>
internal sealed class Kesh : Person
{
    public override CastMember Card => new(5, "Kesh", Wind.Swirl, 2, Style.Strike, Build.Tall, Home.Lantern, Calling.Duellist);
    public override Gender Gender => Gender.Man;
    public override bool IsMasked => true;
    public override string Voice => "mask";
    public override string Plan => "Brawler";
    public override Deed Reserve => StrikeUp.By(1);
    public override AbilityDesign Button => Good("Home by Eight", "八時には家へ", StrikeUp.By(30).For(Long));

    /// <summary>
    /// Conditions are written twice, as code and as text in two languages, so a new threshold needs
    /// new words too. Health must be strictly under .5: at exactly half the first bonus is off.
    /// Energy counts from 50 itself, so 49 fails and 50 passes. Maro is looked up by name, which
    /// ties this entry to that spelling. Her entry stands second and has no For; the IsHit entry
    /// after it ends it with Steps.End(2), and its "That" points back to her line, so keep the
    /// order.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Stage Presence",
            "舞台の顔",
            FightBegins.Do(
                StrikeUp.By(12).While(HealthRate.Of(Another) < .5f, "the opponent is below half health", "相手の体力が半分未満の間")
            ),
            OpponentEnters
                .If(new Measured(Measure.CharaGroup, Another).Is(Sign.Equal, Cast.Get("Maro").Id), "it's Maro", "相手がマーロ")
                .Do(StrikeUp.By(10)),
            IsHit.Do(Steps.End(2)).Says("That lasts until the next hit taken.", "攻撃を受けるまで続く。"),
            HasStruck
                .If(Energy >= 50, "energy is at 50 or more", "気力が50以上")
                .Do(
                    DodgeUp
                        .By(10)
                        .For(5)
                        .On(Whom.Team)
                        .OnlyOn(
                            new FighterKind(Tags.Any, arts: new(ArtsType.Special, FighterTables.ArtsGroup(Cards.Special, Wind.Swirl))),
                            "only fighters whose special card is Swirl",
                            "必殺カードが渦の仲間"
                        )
                )
        );

    /// <summary>
    /// Rival and Friend are both 6, the Id that Lantern.Maro() carries. They are plain numbers
    /// here, unlike the lookup by name in Talent, so a new Id for her must be entered by hand.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Rival = 6,
            Friend = 6,
            IsBreakable = true,
            IsPolished = true,
            Headroom = .13f,
            Colors = new FighterColors
            {
                Skin = 0x9A6A4E,
                Hair = 0xFF86C8,
                HairTip = 0xFFB8DE,
                Cloth = 0x7A42C8,
                Cloth2 = 0xE6DAF7,
                Accent = 0xFF86C8,
                Metal = 0x8A82B4,
                Trousers = 0x5A4AA4,
                Under = 0x3C2E72,
                Boots = 0x4A3A8C,
            },
            Proportions = Proportions.Strong with { Height = 1.05f },
            Face = new FaceStyle { VisorGlow = 0xFF9AD2 },
            Temper = Temper.Sly with
            {
                Stance = new(Feet.SideOn, Arms.Folded, Gaze.High, Breath.Still, Fidget.LooksAround),
                Blows = Blows.Kicks,
                Picture = PicturePoses.You,
                Greeting = Greetings.Beckon,
                Triumph = ScenePoses.LookBack,
                Entrance = Entrances.Challenge,
                Special = Openings.Shoulder,
                Ultimate = Openings.Finger,
                Finale = new Crestfall(),
                Climax = new CurtainCall(),
            },
            Portrait = ScenePoses.HandOnHeart,
            Dress = builder =>
            {
                builder.AddHelmet(Metal, Accent, Cloth2);
                builder.Cut = new() { Hands = Handwear.Rings };
                builder.Shoes = new BootStyle { Form = Shoe.Turned };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Diamond, 8, .09f, .78f);
                    // The four lines sit almost centred on their joints: at size 1 the hip offsets
                    // run from -.05 to .055. The starting offsets suit a count of four, so another
                    // count needs other starts to stay centred.
                    for (var i = 0; i < 4; i++)
                        c.Line(
                            Ink.Accent,
                            .003f,
                            c.Hip + new Vector2(-.05f + .035f * i, -.02f) * c.Size,
                            c.Ankle + new Vector2(-.03f + .022f * i, .13f) * c.Size
                        );
                });
                // In Radius the square root gives the crest a root of .018; the sine alone would
                // start at zero. The power .8 moves the widest place forward, since the sine peaks
                // where t to the power .8 is .5, at t of about .42 and not .5.
                builder.Add(
                    new HairTail
                    {
                        Points =
                        [
                            Vec(0, .070f, .080f),
                            Vec(0, .178f, .055f),
                            Vec(.005f, .205f, -.070f),
                            Vec(.030f, .140f, -.195f),
                            Vec(.085f, .03f, -.275f),
                            Vec(.16f, -.06f, -.320f),
                        ],
                        Radius = t => .018f * MathF.Sqrt(1 - t) + .052f * MathF.Sin(MathF.Pow(t, .8f) * Pi),
                        Flatness = .42f,
                        // Feathers on a comb: they nod, and never lie down.
                        Stiffness = .85f,
                        Gravity = .05f,
                        Rows = 16,
                    }
                );
                builder.Coat(.72f, .3f, CoatCut.Point);
                builder.AddCollar(Cloth, Accent, 1.05f);
                builder.AddShoulderPlates(Side.Left, Metal, Cloth2, Accent);
            },
        };
}
