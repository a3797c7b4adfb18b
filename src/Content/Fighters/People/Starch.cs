/*
 * Defines a tall guard fighter whose talent rewards blocking by turning shot cards into strike
 * cards. Two moments lead to that same effect, and one shared text describes both, so they need to
 * be edited together. Design builds the look on the Tall, Anvil and Steady presets but gives the
 * head a shape of its own. Its Dress callback adds hair and clothes to the builder, then the pile
 * of washing. No state is kept between reads.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Neatly pressed clothes, and a pile of washing on the back.</summary>
internal sealed class Starch : Person
{
    public override CastMember Card => new(31, "Starch", Wind.Ember, 0, Style.Guard, Build.Tall, Home.Gate, Calling.Keeper);
    public override Gender Gender => Gender.Man;
    public override string Voice => "flint";
    public override string Plan => "Guardian";
    public override Deed Reserve => Guard.By(1);
    /// <summary>
    /// Guard lasts for Long, whereas Cure is given without a duration.
    /// </summary>
    public override AbilityDesign Button => Good("Pressed", "ぴしっと", Guard.By(25).For(Long), Cure.By(1));

    /// <summary>
    /// Guards and StepsInToGuard are both marked WhicheverFirst and carry the same effect, as
    /// alternatives to each other. Says on the first covers the pair, and Quietly on the second
    /// keeps the text from appearing twice. If the amount of 1 changes, it has to change in both
    /// entries and in both languages.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "No Creases",
            "しわなし",
            IsFree.Do(Guard.By(10).For(8)),
            WinsClash.Do(Charge.By(20)),
            Guards
                .WhicheverFirst.Do(TurnToStrikes.By(1))
                .Says(
                    "After stopping a blow with an extra card, or on stepping in to guard: turns 1 shot card in hand into a strike card.",
                    "特殊カードで攻撃を防ぐか、かばってガードしたとき：手札の射撃カード1枚を打撃カードに変える。"
                ),
            StepsInToGuard.WhicheverFirst.Do(TurnToStrikes.By(1)).Quietly,
            TakesOver.Do(FreeButton.By(0).On(Whom.Team))
        );

    /// <summary>
    /// Head is built with new() and so starts from the type's defaults, unlike the rest of the
    /// face, which starts from Anvil. The zeros for Tilt, Flicks and BrowArch are there to override
    /// Anvil; deleting them would bring back its values and not leave zero. Gloves repeats Skin
    /// because the hands are bare, and both numbers have to move together.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Headroom = .07f,
            LeavesBehind = "DrawerSock",
            Colors = new FighterColors
            {
                Skin = 0xC98E68,
                Hair = 0xE8743A,
                HairTip = 0xFFB070,
                Cloth = 0xFFF9EE,
                Cloth2 = 0xF2C8B0,
                Accent = 0xD84E3C,
                Metal = 0x9AD0D8,
                Trousers = 0xE8DCC8,
                Under = 0xF0A878,
                Boots = 0x7A3E38,
                Gloves = 0xC98E68,
                Lens = 0x8AB8E0,
                LensGloss = .05f,
            },
            Proportions = Proportions.Tall with { Height = 1.06f, Head = 1.04f },
            Face = Faces.Anvil with
            {
                Head = new()
                {
                    Width = .94f,
                    Length = 1.12f,
                    Jaw = .98f,
                    Corners = 1,
                    Chin = 1.2f,
                    Bones = .5f,
                    Ears = 1.3f,
                    Nose = new(1.5f, .8f, 1.4f, 0),
                },
                Iris = 0xB8602E,
                EyeWidth = 4.6f,
                EyeHeight = 2.6f,
                EyeDistance = 4.5f,
                EyeLevel = -.5f,
                Tilt = 0,
                Flat = 1,
                Under = .2f,
                IrisSize = .76f,
                Lashes = .4f,
                Flicks = 0,
                BrowThickness = 1.0f,
                BrowArch = 0,
                BrowEnd = 1,
                BrowLength = 1.25f,
                MouthWidth = 2.6f,
                Marks = FaceMark.Freckles,
                Rest = new(.82f, .5f, .3f, .95f, Mouth.Firm, Skew: .6f),
                Pride = Mouth.Grin,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Steady with
            {
                Stance = new(Feet.Together, Arms.Behind, Gaze.High, Breath.Still, Fidget.Gesture(PicturePoses.CollarStraight)),
                Blows = Blows.Hands,
                Picture = PicturePoses.CollarStraight,
                Greeting = Greetings.Salute,
                Finale = new HotIron(),
                Climax = new TopDrawer(),
                Triumph = Greetings.Salute,
                Special = Openings.Finger,
                Ultimate = Openings.Fists,
            },
            Portrait = ScenePoses.HandOnHeart with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                // Rolled sleeves and bare hands leave the forearm in view, which is why the
                // matching Gloves and Skin colours matter.
                builder.Cut = new()
                {
                    Front = Front.Toggled,
                    Waist = Waistband.Buckle,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Laced, Top = 3.75f };
                // One line passes through three points: just above the hip point, the knee itself,
                // and .10 of c.Size beyond the ankle. Going through the knee lets the crease bend
                // with the leg; a straight line from hip to ankle would leave it in a bent pose.
                builder.Patterns.Add(c =>
                {
                    // The sharpest crease of all islands.
                    c.Line(Ink.Accent, .007f, c.Hip + new Vector2(.004f, -.06f) * c.Size, c.Knee, c.Ankle + new Vector2(0, .10f) * c.Size);
                });
                // The cap and Pressed are separate steps for the hair, in the same order as the
                // cap and the further pieces on Skep's and StrawSam's heads.
                builder.HairCap(.127f);
                builder.Pressed();
                builder.AddTowel(Cloth, Metal);
                builder.Coat(0, .25f);
                builder.AddCollar(Cloth, Accent, 1.02f, .090f);
                // Nine colours are passed in sequence, with Cloth three times and Cloth2 twice,
                // and neighbours always differ. Keep that when reordering, or two pieces next to
                // each other will blend. Lens serves as one of these colours, so changing it
                // recolours washing.
                builder.AddLaundry(Boots, Accent, Cloth2, Cloth, Metal, Cloth, Lens, Cloth2, Cloth);
            },
        };
}
