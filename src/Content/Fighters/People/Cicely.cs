/*
 * Builds the data of a tall, airy fighter whose talent lives on dodging and on trading shot cards
 * for dodge gauge. She overrides neither Plan nor CardWords, so the base class's versions stand.
 * Talent is written as clauses, and one of them carries a sentence on behalf of another, so they
 * can't be edited one at a time. Design holds look and manner, and its Dress lambda puts on head,
 * hair and clothes when it is called with a builder.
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

/// <summary>A dress like a balloon.</summary>
internal sealed class Cicely : Person
{
    public override CastMember Card =>
        new(30, "Cicely", Wind.Dawn, 2, Style.Strike, Build.Tall, Home.Frost, Calling.Wanderer) { IsLimited = true };
    public override Gender Gender => Gender.Woman;
    public override string Voice => "cloud";
    public override Deed Reserve => DodgeUp.By(4);
    /// <summary>
    /// Three separate effects from one press, each with the same duration, Long. WeakerCover takes
    /// the amount 0, so its strength isn't chosen here.
    /// </summary>
    public override AbilityDesign Button =>
        Good("Up We Go", "さあ、上へ", DamageUp.By(20).For(Long), DodgeUp.By(30).For(Long), WeakerCover.By(0).For(Long));

    /// <summary>
    /// The third clause does the work and is marked Quietly; the sentence the player reads hangs on
    /// the Waits clause after it. The last numbers in ByCount are ten-thousandths of the gauge: one
    /// card thrown away gives 3000, which is the 30% of the text, and two or more give 10_000,
    /// which is all of it. Whoever changes a step or an amount must rewrite both sentences by hand.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "One Metre Up",
            "地上一メートル",
            Enters.Do(DodgeUp.By(25).For(12)),
            Dodges.Do(DamageUp.By(10).For(6)),
            HasUsedAbility.Do(Steps.ThrowShots, Steps.ByCount("DodgeForShots", new(1, 2, 5, 3000), new(2, 5, 5, 10_000))).Quietly,
            Waits
                .Do(RefillDodge.By(0))
                .Says(
                    "After using the ability button: throws away all shot cards. One refills 30% of the dodge gauge, more refill all of it.",
                    "アビリティを使ったあと：射撃カードをすべて捨てる。1枚なら回避ゲージ30%、2枚以上なら全回復。"
                )
        );

    /// <summary>
    /// Gloves and Cloth2 share one hex value, so gloves, collar and the balloon's second colour
    /// match; they are two entries and must be changed as a pair. Triumph copies LookBack with a
    /// smile and leaves the shared pose alone for others.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Headroom = .20f,
            Colors = new FighterColors
            {
                Skin = 0xF4D0B4,
                Hair = 0x2A2438,
                HairTip = 0x6A5A88,
                Cloth = 0xF4B43A,
                Cloth2 = 0xFFFBF0,
                Accent = 0xEE5F7C,
                Metal = 0xF6D88A,
                Trousers = 0xC84A68,
                Under = 0x8A2E54,
                Boots = 0x7E3450,
                Gloves = 0xFFFBF0,
            },
            Proportions = Proportions.Tall with { Height = 1.08f, Bust = .75f },
            Face = Faces.Blade with
            {
                Head = Faces.Blade.Head with { Width = .97f, Length = 1.07f, Chin = .85f, Bones = 1, Nose = new(1.3f, .85f, 1.1f, -.15f) },
                Iris = 0xC8862A,
                EyeWidth = 6.3f,
                EyeHeight = 3.2f,
                Tilt = .7f,
                Peak = -.2f,
                Fold = 1,
                Shadow = 0xF0A860,
                Lashes = 1.3f,
                BrowThickness = .55f,
                BrowArch = 1.7f,
                BrowLength = 1.15f,
                Blush = .4f,
                Lips = 0xC8304E,
                Fullness = .9f,
                MouthWidth = 3.2f,
                Marks = FaceMark.Mole,
                Years = .25f,
                Rest = new(.62f, -.1f, .6f, .95f, Mouth.Smirk, .1f, Skew: -.4f),
                Pride = Mouth.Laugh,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Elegant with
            {
                Stance = new(Feet.OnToes, Arms.Wings, Gaze.ToRight, Breath.Rocking, Fidget.LooksUp),
                Picture = PicturePoses.OffTheGround,
                Greeting = Greetings.Curtsy,
                Finale = new Ballast(),
                Climax = new DoNotLookDown(),
                Triumph = ScenePoses.LookBack with { Expression = Expression.Smile },
                // With her knees apart her skirt would lie behind her.
                Endings = [Ending.SeesStars, Ending.OnKnees, Ending.SpinsRound],
                Special = Openings.Around,
                Ultimate = Openings.Brim,
            },
            Dress = builder =>
            {
                builder.AddHead();
                // Cut gives the front, waist, sleeves and hands in one object. Assigning a new one
                // replaces the whole of it, so a later assignment would have to repeat the parts
                // meant to stay.
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Corset,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Gloves,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Pointed, Toe = Metal };
                builder.Patterns.Add(c =>
                {
                    // Gores from the belt to the hem, as balloons have them.
                    c.Hem(Ink.Pale, Motifs.Block, 7, .46f, .48f);
                    // Twice as many blocks as there are gores, 14 to 7, so that two fall to each
                    // gore. Change both counts together to keep the rhythm round the hem.
                    c.Hem(Ink.Accent, Motifs.Block, 14, .030f, .90f);
                });
                builder.HairCap(.130f);
                builder.Wave();
                builder.Roll();
                builder.AddTinyBalloon(Accent, Cloth2, Metal);
                builder.Coat(0, .1f);
                builder.AddCollar(Cloth2, Accent, 1, .075f);
                // The skirt is what the Endings in Design are picked for, so a different cut or
                // lean here calls for another look at that list.
                builder.AddSkirt(.60f, lean: .40f);
            },
        };
}
