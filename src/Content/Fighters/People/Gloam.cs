/*
 * Describes one fighter as data: who he is, what he does in battle and how he looks. The
 * properties run their expressions anew on each read, and the class stores no state of its own.
 * Reserve, Button and Talent build battle rules from effects and moments, while Design holds
 * colours, measures, face and poses. Its Dress is a function that does nothing until it is called
 * with a builder, and the leg pattern inside it is a further function, handed over to be called
 * with a picture of the clothes.
 */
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

/// <summary>A candle on the hat, and hands that are too large.</summary>
internal sealed class Gloam : Person
{
    /// <summary>
    /// The arguments go by position. Swapping two of different types would not compile, but the
    /// plain numbers 26 and 0 could change places unnoticed.
    /// </summary>
    public override CastMember Card => new(26, "Gloam", Wind.Dusk, 0, Style.Strike, Build.Small, Home.Frost, Calling.Wanderer);
    public override Gender Gender => Gender.Man;
    public override string Voice => "flint";
    public override string Plan => "Trickster";
    public override Deed Reserve => DodgeUp.By(4);
    /// <summary>
    /// The length is the shared name Long, not a number as in Talent, so changing Long reaches
    /// beyond this fighter.
    /// </summary>
    public override AbilityDesign Button => Good("Look Behind You", "うしろを見て", DefenceDown.By(20).For(Long));

    /// <summary>
    /// Pairs moments with effects and runs nothing itself. OpponentEnters refills dodging by 20,
    /// and dodging is what sets off the first entry, 15 for 6, so the two are best balanced
    /// together.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Hides Behind It",
            "影にかくれて",
            Dodges.Do(StrikeUp.By(15).For(6)),
            OpponentEnters.Do(RefillDodge.By(20)),
            HasUsedUltimate.Do(LosePennant.By(1)),
            HitsWithSpecial.Do(EndEverythingGood.By(0))
        );

    /// <summary>
    /// Holds a single entry, for Cards.Extra. English comes first and Japanese second, as in Button
    /// and Talent.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords =>
        [(Cards.Extra, ("First every blow passes through, then parries.", "はじめはどんな攻撃もすり抜け、そのあと受け流す。"))];

    /// <summary>
    /// Presets are copied using "with", so members not named keep the preset's values and the
    /// preset stays as it was. Head and Rest are built with new instead, so nothing of the Blade
    /// head or resting face carries over into them.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            HasShade = true,
            Tread = Tread.Soft,
            Headroom = .26f,
            Hat = FighterDesign.LooseHat,
            Colors = new FighterColors
            {
                Skin = 0xE9C0B4,
                Hair = 0xF4EFF8,
                HairTip = 0xFFFFFF,
                Cloth = 0x3E5A58,
                Cloth2 = 0xFFF2DC,
                Accent = 0xF08A5A,
                Metal = 0xD8A860,
                Trousers = 0x8A6A88,
                Under = 0x2E4448,
                Boots = 0x5A4058,
                Gloves = 0xFFF8EC,
                Glow = 0xFFD070,
            },
            Proportions = Proportions.Old with { Height = .84f, Head = 1.4f, Hand = 1.95f },
            Face = Faces.Blade with
            {
                Head = new()
                {
                    Width = 1.04f,
                    Length = 1.0f,
                    Jaw = .90f,
                    Chin = .8f,
                    ChinOut = -.2f,
                    Cheeks = .4f,
                    Ears = 1.5f,
                    Nose = new(1.1f, 1.3f, 2.0f, -.1f),
                },
                Iris = 0x6A5AA8,
                EyeWidth = 5.8f,
                EyeHeight = 5.0f,
                EyeDistance = 5.4f,
                Tilt = -.55f,
                Peak = -.5f,
                Flat = .3f,
                Under = .9f,
                Fold = 1,
                IrisSize = .92f,
                Lashes = .5f,
                Flicks = 0,
                BrowThickness = 1.5f,
                BrowArch = .2f,
                BrowLength = .75f,
                BrowEnd = .8f,
                Blush = .9f,
                MouthWidth = 2.4f,
                Fullness = 0,
                Years = .7f,
                Rest = new(.78f, -.35f, .6f, 1, Mouth.Smirk, .1f, Skew: .3f),
                Pride = Mouth.Grin,
                LaughsWithOpenEyes = true,
            },
            Portrait = ScenePoses.ShadowPlay,
            Temper = Temper.Sly with
            {
                Stance = new(Feet.Inwards, Arms.Paws, Gaze.ToLeft, Breath.Even, Fidget.Gesture(Greetings.LongEars)),
                Picture = PicturePoses.ByTheRing,
                Greeting = Greetings.LongEars,
                Triumph = Greetings.ItWasHim,
                Finale = new RabbitOnTheWall(),
                Climax = new MyTallFriend(),
                Special = Openings.Hands,
                Ultimate = Openings.Shoulder,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Buckled,
                    Top = 3.7f,
                    Cuff = Cloth2,
                    CuffThickness = 0,
                };
                builder.Patterns.Add(c => c.LegStripes(Ink.Fold, 5, .010f, c.Ankle.Y));
                // Two tufts, and nothing between them but a candle.
                builder.LockBothSides(
                    .050f,
                    [Vec(.108f, .030f, -.010f), Vec(.158f, .046f, -.014f), Vec(.200f, .084f, -.026f), Vec(.226f, .138f, -.040f)],
                    1.25f
                );
                // These lower tufts start at height 0 and end at .062, against .030 and .138
                // above, but reach further out, .238 against .226.
                builder.LockBothSides(
                    .040f,
                    [Vec(.110f, .000f, -.020f), Vec(.160f, .000f, -.026f), Vec(.206f, .022f, -.040f), Vec(.238f, .062f, -.050f)],
                    1.25f
                );
                // The names refer to the imported palette, not to the hex numbers directly. The
                // flame's Glow needs its entry in Colors.
                builder.AddCandlestick(Metal, Cloth2, Glow);
                builder.Coat(.66f, .1f, CoatCut.Swallow);
                builder.AddCollar(Cloth2, Accent, 1.05f, .085f);
            },
        };
}
