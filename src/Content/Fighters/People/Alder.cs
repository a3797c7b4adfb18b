/*
 * Describes one fighter as data: who he is, what he does in battle, how he looks and how his body
 * is dressed. There are no fields; the properties compute their value on each read, so reading
 * Design twice gives two separate objects. Reserve, Button and Talent build the battle rules,
 * while CardWords supplies text. Dress runs only when a caller hands it a builder, later than the
 * read of Design. Inside it bare names such as Skin and Metal are column numbers from Palette,
 * whereas Colors holds the actual hex colours.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>As tall as a tree, with moss for a beard.</summary>
internal sealed class Alder : Person
{
    public override CastMember Card => new(22, "Alder", Wind.Leaf, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Maker);
    public override Gender Gender => Gender.Man;
    /// <summary>
    /// Goes together with Hat in Design and AddWideHat in Dress. Nothing here ties the three to
    /// each other, so a change of headgear has to visit them all.
    /// </summary>
    public override bool HasWideHat => true;
    public override string Voice => "oak";
    public override string Plan => "Guardian";
    public override Deed Reserve => Pendant.By(1);
    public override AbilityDesign Button => Good("Shade", "木陰", Heal.By(5).On(Whom.Team));

    /// <summary>
    /// The last clause must name the same home as Card, because its words speak of "another" Meadow
    /// fighter. The condition and its English and Japanese phrases are written separately, so a new
    /// condition needs both phrases rewritten too.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Slow Roots",
            "ゆっくり根づく",
            Enters.Do(Mend.By(1).For(10)),
            Leaves.Do(Cure.By(1)),
            Always.Do(LongerEnergy.By(10)),
            RowIsOver.If(TeammatesWith((int)Home.Meadow), "another Meadow fighter is still up", "草原の仲間が無事").Do(Heal.By(1))
        );

    internal override (int Card, Wording Words)[] CardWords =>
        [(Cards.Strike, ("The crook pulls the opponent close.", "杖で相手を引き寄せる。"))];

    /// <summary>
    /// The "with" expressions copy a shared preset and replace only the named members, so Tall,
    /// Heron and LooseHat stay as they are for other fighters. The nested Head starts from
    /// Faces.Heron.Head for the same reason: a bare new head would lose Heron's remaining values.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            IsArmed = true,
            Hat = FighterDesign.LooseHat with
            {
                play = new() { speed = new(-.7f, 3.1f, -1.8f), turns = 3 },
            },
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xD9A07A,
                Hair = 0x8FA58A,
                HairTip = 0xB4C69A,
                Cloth = 0x6E9C3C,
                Cloth2 = 0xE9DDB0,
                Accent = 0xD9553B,
                Metal = 0xB9C0BC,
                // Not near the skin's colour, because the robe falls open when Alder lies on the ground.
                Trousers = 0x3F5A52,
                Under = 0x4C7030,
                // Green, because a brown lining over the thighs would look like torn cloth.
                Lining = 0x55782F,
                Boots = 0x6E4C34,
                Gloves = 0xD9A07A,
            },
            Proportions = Proportions.Tall with { Height = 1.16f, Head = .98f },
            Face = Faces.Heron with
            {
                Head = Faces.Heron.Head with { Ridge = .6f, Nose = new(1.1f, 1.5f, 2.3f, .5f) },
                Iris = 0x6F8F3A,
                EyeHeight = 3.6f,
                Tilt = -.9f,
                Fold = .7f,
                BrowThickness = 1.9f,
                BrowEnd = .7f,
                Tufts = 1.2f,
                Years = 1,
                Rest = new(.78f, -.4f, .3f, 1, Mouth.Soft, .1f),
                Pride = Mouth.Soft,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Elegant with
            {
                Stance = new(Feet.Bent, Arms.Behind, Gaze.High, Breath.Deep, Fidget.LooksUp),
                Blows = Blows.Weapon,
                Picture = PicturePoses.GoodDay,
                Greeting = Greetings.Nod,
                Finale = new Windfall(),
                Climax = new AppleWeather(),
                Triumph = ScenePoses.AtBrim,
                Special = Openings.Knee,
                Ultimate = Openings.Brim,
            },
            Portrait = ScenePoses.AtBrim,
            Dress = builder =>
            {
                builder.AddHead();
                // Cut, Shoes and Patterns are set before Robe is called. A setting made afterwards
                // would come too late for a garment call that reads it while it runs.
                builder.Cut = new() { Front = Front.Wrapped, Waist = Waistband.Ring };
                // Color and Toe point at the skin column (0) and only Cuff at Boots (5), so the
                // foot looks bare and the brown of Boots shows at the cuff alone.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Sandal,
                    Top = 3.62f,
                    Color = Skin,
                    Toe = Skin,
                    Cuff = Boots,
                };
                builder.Patterns.Add(static c => c.Hem(Ink.Pale, Motifs.Leaf, 8, .075f, .72f));
                builder.HairCap(.124f);
                builder.Beard();
                builder.AddWideHat(Cloth2, Metal, Accent);
                builder.Robe(.56f);
                // The weapon itself. IsArmed and Blows.Weapon in Design count on it, so removing
                // the crook means changing those as well.
                builder.AddCrook(Metal, .10f, isBlade: true);
            },
        };
}
