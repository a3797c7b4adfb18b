/*
 * Defines one fighter through overridden properties for identity, abilities and looks. The
 * properties are expression-bodied, so a read evaluates the expression again and the class itself
 * holds no state. Talent pairs moments in a fight with the effects that follow them. Design
 * gathers colours, proportions, face and temper as plain data and leaves the body to the Dress
 * lambda, which does nothing until it is called with a builder. It then adds head, cut, shoes,
 * patterns, hair and robe in the order written.
 */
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

/// <summary>A mane of light and gold: the tallest hair of all.</summary>
internal sealed class Maro : Person
{
    public override CastMember Card => new(6, "Maro", Wind.Dawn, 2, Style.Balance, Build.Tall, Home.Lantern, Calling.Duellist);
    public override Gender Gender => Gender.Man;
    public override string Voice => "flint";
    public override Deed Reserve => HealingUp.By(4);
    public override AbilityDesign Button =>
        Good("After You", "お先にどうぞ", Heal.By(10).On(Whom.Team), AbilitySooner.By(50).For(20).On(Whom.Mates));

    /// <summary>
    /// OpponentFalls is listed twice, so that Quietly applies to the Cheer entry alone and not to
    /// the heal of 5. The Rushes entry carries its own wording in two languages; the 1 in
    /// Draw.By(1) and the 1 in both texts must be changed together.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Good Sport",
            "正々堂々",
            Leaves.Do(Heal.By(3).On(Whom.Mates)),
            OpponentFalls.Do(Heal.By(5).On(Whom.Team)),
            Rushes
                .Do(Draw.By(1).On(Whom.BothTeams))
                .Says("On starting a Finisher: both sides draw 1 card.", "大技を始めたとき：両方のパーティがカードを1枚引く。"),
            Gathers.Do(Heal.By(2).On(Whom.Team)),
            OpponentFalls.Do(Cheer.By(0)).Quietly
        );

    /// <summary>
    /// Each "with" copies a preset and replaces only the members named, so Faces.Lion and
    /// Temper.Elegant stay unchanged for other fighters. In Triumph the pose is mirrored first, and
    /// the joyful expression is set on the mirrored result. Gloves repeats the number of Skin,
    /// 0x8A5A40, so a new skin tone has to be entered in both places.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Rival = 5,
            Friend = 5,
            Headroom = .14f,
            Colors = new FighterColors
            {
                Skin = 0x8A5A40,
                Hair = 0xF7E6B0,
                HairTip = 0xFFC65C,
                Cloth = 0xFFFAF0,
                Cloth2 = 0xFFE39A,
                Accent = 0xF0A92E,
                Metal = 0xF3D98C,
                Trousers = 0x8E2F4A,
                Under = 0x7A2A40,
                Boots = 0x6A2238,
                Gloves = 0x8A5A40,
                Glow = 0xFFF2B8,
            },
            Proportions = Proportions.Tall with { Height = 1.04f, Head = 1.16f },
            Face = Faces.Lion with
            {
                Iris = 0xE8A020,
                EyeHeight = 3.6f,
                Fold = .9f,
                Shadow = 0xD89A3C,
                Lips = 0x7A2740,
                Mark = 0xFFC65C,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Elegant with
            {
                Stance = new(Feet.OnLeft, Arms.OnHeart, Gaze.High, Breath.Deep, Fidget.LooksUp),
                Picture = PicturePoses.Daylight,
                Greeting = Greetings.Welcome,
                Triumph = ScenePoses.Signal.Mirrored() with { Expression = Expression.Joy },
                Entrance = Entrances.Sunrise,
                Special = Openings.Sky,
                Ultimate = Openings.Eyes,
                Finale = new Sunrise(),
                Climax = new Breakfast(),
                // Over crossed legs her robe has no room.
                Endings = [Ending.SeesStars, Ending.WavesFlag, Ending.SpinsRound],
            },
            Portrait = ScenePoses.HandOnHeart with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                // Bare arms and gold, which no other fighter wears.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Short,
                    Hands = Handwear.Cuffs,
                };
                // Color and Toe use the skin slot, so of the parts set here only the metal cuff
                // stands out against the leg.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Sandal,
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Cuff = Metal,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Sun, 7, .10f, .76f);
                    // Both ends start at a body point and add an offset times c.Size, so the line
                    // keeps its place on larger and smaller bodies: at a size of 2 the first
                    // offset becomes (.148, .240).
                    c.Line(Ink.Accent, .020f, c.Chest + new Vector2(.074f, .120f) * c.Size, c.Waist + new Vector2(0, .050f) * c.Size);
                });
                builder.Mane(1.05f);
                builder.AddHeadBand(Metal, .066f, .143f, .010f, 1.7f, -9);
                // OnHead places the stone and HeadScale multiplies its radii, so it follows the
                // head's size, and HeadBone makes it move with the head.
                builder.Add(
                    new Blob
                    {
                        Centre = builder.OnHead(0, .056f, .146f),
                        Radii = Vec(.019f, .024f, .012f) * builder.HeadScale,
                        Color = Accent,
                        Bone = builder.HeadBone,
                        Columns = 10,
                        Rows = 6,
                    }
                );
                builder.Robe(.84f);
                builder.AddSunMirror();
            },
        };
}
