/*
 * Defines a heavy guard fighter as data, through overrides that keep no state of their own. The
 * abilities and the design are expression bodies, so each read builds them anew and a change made
 * to one returned object does not reach the next. The look comes in two stages: Design sets
 * colours, face and poses at once, while its Dress callback waits for a builder. Dress then hands
 * over a further callback that draws the trouser lines once it is given c.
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

namespace Vortan.Content.Fighters.People;

/// <summary>Teal mane, dark violet armour with edges of lime light.</summary>
internal sealed class Rook : Person
{
    public override CastMember Card => new(11, "Rook", Wind.Swirl, 0, Style.Guard, Build.Heavy, Home.Gate, Calling.Warden);
    public override Gender Gender => Gender.Man;
    public override string Voice => "oak";
    public override string Plan => "Guardian";
    public override Deed Reserve => Guard.By(1);
    public override AbilityDesign Button =>
        Good("Come Back Monday", "月曜に出直せ", WeakenStrikes.By(25).For(Long).On(Whom.Opponents), BarSwitch.By(100).For(Short));

    /// <summary>
    /// The opening guard depends on a strict comparison: a health rate of .71 passes, exactly .7
    /// does not. The limit is also spelled out in the Japanese wording and only hinted at in the
    /// English, so change the number and both texts together.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Hinges",
            "蝶番",
            FightBegins.Do(Guard.By(12).While(HealthRate.OfHolder > .7f, "nearly unhurt", "体力が7割を超えている間")),
            StepsIn.Do(Heal.By(3).On(Whom.Ring)),
            StepsInToGuard.Do(Charge.By(10)),
            HasUsedAbility.Do(DrawEyes.By(0).For(10))
        );

    /// <summary>
    /// HoldsAgainstTaps is a ready-made pair of card and wording here, while in Design the same
    /// name is a switch set to true. The two are set separately, so dropping one leaves the other
    /// in place.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords =>
        [HoldsAgainstTaps, (Cards.Extra, ("First beats shots aside, then parries.", "はじめに射撃をはじき、そのあと受け流す。"))];

    /// <summary>
    /// Each "with" copies a preset and changes just the listed values, so the presets other
    /// fighters use stay as they are. Head is copied from Faces.Anvil.Head for the same reason: a
    /// plain new() would lose the rest of Anvil's head. Mark repeats Accent's number by hand and
    /// has to be changed with it.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            HoldsAgainstTaps = true,
            IsArmed = true,
            IsBreakable = true,
            IsPolished = true,
            Tread = Tread.Iron,
            Colors = new FighterColors
            {
                Skin = 0xE8B894,
                Hair = 0x2E7F78,
                HairTip = 0x4FC0A8,
                Cloth = 0x7A58B8,
                Cloth2 = 0xF0E6FA,
                Accent = 0xB6F02E,
                Metal = 0x9C8CCB,
                Trousers = 0x5E4CA0,
                Under = 0x43347C,
                Boots = 0x4C3C88,
                Lens = 0xB07A4C,
                LensGloss = .1f,
            },
            Proportions = Proportions.Strong with { Height = 1.07f },
            Face = Faces.Anvil with
            {
                Head = Faces.Anvil.Head with { Length = 1.08f, Chin = 1.6f, ChinOut = 1.0f, Nose = new(1.5f, 1.5f, 1.7f, .7f) },
                Iris = 0x8A5CE0,
                EyeWidth = 5.3f,
                BrowThickness = 1.6f,
                BrowEnd = .35f,
                Tufts = .3f,
                Years = .4f,
                Mark = 0xB6F02E,
                Marks = FaceMark.Stubble | FaceMark.Scar | FaceMark.Cleft,
                Rest = new(.80f, .7f, -.4f, .96f, Mouth.Smirk, Skew: .3f),
                Pride = Mouth.Smirk,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Heavy with
            {
                Stance = new(Feet.Wide, Arms.Folded, Gaze.Ahead, Breath.Deep, Fidget.LooksAround),
                Blows = Blows.Weapon,
                Picture = PicturePoses.Gate,
                Greeting = Greetings.PointsAtYou,
                Finale = new OpenUp(),
                Climax = new OffTheHinges(),
                Triumph = ScenePoses.LookBack,
                Special = Openings.Knee,
                Ultimate = Openings.Tower,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Gate,
                    Waist = Waistband.Ring,
                    Hands = Handwear.One,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Greave };
                builder.Patterns.Add(c =>
                {
                    // Draws four lines that close up towards the knee. At the hip x runs -.045,
                    // -.009, .027, .063, at the knee -.035, -.009, .017, .043. Multiplying by
                    // c.Size keeps the spacing in proportion to the figure.
                    for (var i = 0; i < 4; i++)
                        c.Line(
                            Ink.Accent,
                            .006f,
                            c.Hip + new Vector2(-.045f + .036f * i, -.10f) * c.Size,
                            c.Knee + new Vector2(-.035f + .026f * i, .05f) * c.Size
                        );
                });
                builder.HalfMane();
                builder.AddBandUnderLocks(Accent, .066f, .018f, -9);
                builder.Vest(.3f);
                builder.AddApron(Cloth, Accent, .58f, .11f);
                // Only Side.Left is passed, which gives him plates on one shoulder.
                builder.AddShoulderPlates(Side.Left, Metal, Trousers, Accent, 1.25f);
                builder.AddGateBar();
            },
        };
}
