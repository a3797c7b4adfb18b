/*
 * Describes a heavy fighter who carries a ferry on her back and helps the party through changes of
 * fighter. The abilities are tied to entering, taking over and leaving, so much of their use comes
 * from switching. Design combines presets with its own values, and its Dress callback builds the
 * figure in steps that end with the ferry. Like the other overrides of Person here, it keeps no
 * state between reads.
 */
using Vortan.Battle.Btl;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>The strongest back of all islands, and what it carries.</summary>
internal sealed class Wherry : Person
{
    /// <summary>
    /// The second home is set in an initialiser after the constructor call, so Home.Gate remains
    /// the one passed as the main home.
    /// </summary>
    public override CastMember Card =>
        new(27, "Wherry", Wind.Leaf, 2, Style.Strike, Build.Heavy, Home.Gate, Calling.Courier) { SecondHome = Home.Harbour };
    public override Gender Gender => Gender.Woman;
    public override string Voice => "reed";
    public override string Plan => "Guardian";
    public override Deed Reserve => Pendant.By(1);
    /// <summary>
    /// On(Whom.Team) is repeated because a target belongs to a single effect; dropping one of them
    /// would change only that effect.
    /// </summary>
    public override AbilityDesign Button =>
        Good("All Aboard", "みんな乗って", SwitchSooner.By(10).On(Whom.Team), Guard.By(15).For(Long).On(Whom.Team));

    /// <summary>
    /// The entries hang on five different moments. The healing on leaving goes to Whom.Mates and
    /// not to Whom.Team, which the button uses, so the two targets should not be swapped without
    /// thought.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "There and Back",
            "行って帰って",
            Enters.Do(StrikeUp.By(20).For(12)),
            TakesOver.Do(TiresWhoLeft.By(1)),
            Leaves.Do(Heal.By(3).On(Whom.Mates)),
            HitsWithSpecial.Do(DriveOut.By(0)),
            FightBegins.Do(CarryOff.By(1))
        );

    /// <summary>
    /// Head is a new object and not a copy of Almond's head, so a feature left out here falls back
    /// to the type's default. The rest of the face does come from Almond. Gloves repeats the Skin
    /// value by hand, and a new skin tone has to be entered in both places.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Covers = CoverChangeType.Push,
            IsArmed = true,
            Headroom = .10f,
            Colors = new FighterColors
            {
                Skin = 0x7A4E38,
                Hair = 0x2E3A4E,
                HairTip = 0x4E6A88,
                Cloth = 0xF2765E,
                Cloth2 = 0xFFF4DC,
                Accent = 0x46BE7E,
                Metal = 0xE0B878,
                Trousers = 0x3F7296,
                Under = 0x9A3E48,
                Boots = 0x5E4434,
                Gloves = 0x7A4E38,
            },
            Proportions = Proportions.Heavy with { Height = 1.1f, Bust = .8f },
            Face = Faces.Almond with
            {
                Head = new()
                {
                    Width = 1.0f,
                    Length = 1.05f,
                    Jaw = 1.08f,
                    Corners = .6f,
                    Chin = 1.2f,
                    ChinOut = .3f,
                    Bones = .6f,
                    Nose = new(.9f, 1.7f, .7f),
                },
                Iris = 0x5AB47A,
                EyeWidth = 5.4f,
                EyeHeight = 3.9f,
                EyeDistance = 5.3f,
                Tilt = .2f,
                Flat = .5f,
                Lashes = .8f,
                BrowThickness = 1.7f,
                BrowArch = .35f,
                BrowEnd = .4f,
                Fullness = .9f,
                MouthWidth = 5.0f,
                Mark = 0x46BE7E,
                Marks = FaceMark.Gap,
                Rest = new(.88f, -.1f, .2f, 1, Mouth.Grin, .2f, Skew: .15f),
            },
            Temper = Temper.Heavy with
            {
                Stance = new(Feet.Bent, Arms.AtStraps, Gaze.High, Breath.Deep, Fidget.RollsShoulders),
                Blows = Blows.Weapon,
                Picture = PicturePoses.OneSeatLeft,
                Finale = new MindYourHead(),
                Climax = new LandHo(),
                Triumph = ScenePoses.Strong,
                Special = Openings.Tower,
                Ultimate = Openings.Around,
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Rope,
                    Hands = Handwear.Wraps,
                    Stockings = Skin,
                };
                // Color, Toe and Sole are all Skin, as are the stockings above, so legs and feet
                // show one unbroken skin colour and follow any change to it.
                builder.Shoes = new BootStyle
                {
                    Top = 3.8f,
                    Color = Skin,
                    Toe = Skin,
                    Sole = Skin,
                    CuffThickness = .02f,
                };
                // The stripes stop at 52 percent of the way from waist to shoulder. With the waist
                // at 1.0 and the shoulder at 1.5, the upper end is 1.26. Using Mix on the two
                // joints keeps that share for any build.
                builder.Patterns.Add(c => c.Stripes(Ink.Pale, c.Waist.Y + .02f * c.Size, Mix(c.Waist.Y, c.Shoulder.Y, .52f), 4, .016f));
                builder.TopKnot(Metal);
                builder.AddHeadBand(Cloth2, .084f, .148f, .007f, 4.8f, -13);
                builder.Vest(.45f);
                builder.AddChestStrap(Side.Left, Metal, .034f);
                // The carried ferry takes its colours from the palette, so changes to Accent,
                // Cloth2 or Metal reach it along with the clothes.
                builder.AddFerry(Accent, Cloth2, Metal);
            },
        };
}
