/*
 * Describes one fighter: her card data, her battle abilities and her looks, as overrides of what
 * Person asks for. The properties are expression-bodied, so their values are worked out again at
 * each read and nothing is stored here. The abilities are chains of effects and triggers that come
 * from the static imports of Effects and Moments. Design holds plain values and a Dress callback,
 * which puts head, clothes and tuba on a builder when it is invoked, not when Design is read.
 * Colour names in Dress such as Metal come from Palette, not from the Colors initialiser above
 * them.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>A small woman inside a tuba.</summary>
internal sealed class Dulcie : Person
{
    public override CastMember Card => new(29, "Dulcie", Wind.Swirl, 1, Style.Shot, Build.Small, Home.Quarry, Calling.Wanderer);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "oak";
    public override string Plan => "Marksman";
    public override Deed Reserve => ShotUp.By(1);
    /// <summary>
    /// The effects differ in whom they reach: mates for the sooner switch, the team for the faster
    /// cards. ShotUp names nobody and so keeps its own default target.
    /// </summary>
    public override AbilityDesign Button =>
        Good(
            "Count Me In",
            "数に入れて",
            SwitchSooner.By(5).On(Whom.Mates),
            ShotUp.By(20).For(Long),
            FasterCards.By(1).For(20).On(Whom.Team)
        );

    /// <summary>
    /// Three triggers stand side by side, each with its own effect. At 5% for each card, four cards
    /// in hand mean shots 20% harder. The 5 and the 8 are written again in both texts given to
    /// Says, so a change to By or For needs the same change in the English and the Japanese
    /// sentence.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Three Hundred Bars",
            "三百小節",
            After(30).Do(ShotUp.By(25).For(10)),
            TakesOver.Do(Charge.By(15)),
            HasUsedSpecial
                .Do(Steps.CountHand, ShotsForCards.By(5).For(8))
                .Says(
                    "After a special card: shots hit 5% harder for each card in hand for 8 seconds.",
                    "必殺カードのあと：手札1枚につき射撃の威力5%上昇（8秒）。"
                )
        );

    public override FighterDesign Design =>
        new()
        {
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xF6CDB4,
                Hair = 0xF0C95E,
                HairTip = 0xFFEBA8,
                Cloth = 0x8A4AB4,
                Cloth2 = 0xFFF6E6,
                Accent = 0xF4A8C8,
                Metal = 0xF0B440,
                Trousers = 0xFFF3E4,
                Under = 0x5E2E88,
                Boots = 0x7A4A9A,
                Gloves = 0xFFFAF2,
                Lens = 0x7A3A5A,
                LensGloss = .1f,
            },
            Proportions = Proportions.Round with { Height = .92f, Head = 1.22f, Bust = .8f },
            Face = Faces.Apple with
            {
                Head = new()
                {
                    Width = 1.03f,
                    Length = .95f,
                    Jaw = 1.06f,
                    Chin = .9f,
                    Cheeks = 1.4f,
                    Nose = new(.8f, .9f, .5f, -.3f),
                },
                Iris = 0x8A5AC8,
                EyeWidth = 5.4f,
                EyeHeight = 4.6f,
                EyeDistance = 4.9f,
                Tilt = -.3f,
                Flat = .4f,
                Lashes = 1.1f,
                Flicks = .8f,
                Shadow = 0xE8A0D0,
                Fold = .6f,
                BrowThickness = .7f,
                BrowArch = .6f,
                BrowLength = .7f,
                Blush = 1,
                Lips = 0xD84A78,
                MouthWidth = 2.0f,
                Fullness = 1,
                Rest = new(.80f, -.3f, .3f, 1, Mouth.Round),
                Pride = Mouth.Laugh,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Steady with
            {
                Stance = new(Feet.Together, Arms.Running, Gaze.High, Breath.Quick, Fidget.RocksOnToes),
                Picture = PicturePoses.IsItMyTurn,
                Finale = new OneNote(),
                Climax = new TheSolo(),
                Triumph = ScenePoses.Cheer,
                // On her knees the tuba would hang before her face.
                Endings = [Ending.SeesStars, Ending.Pouts, Ending.Laughs],
                Special = Openings.Eyes,
                Ultimate = Openings.Sky,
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
                builder.Shoes = new BootStyle { Cuff = Metal, Toe = Boots };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Curl, 7, .075f, .78f);
                    // Both offsets are multiplied by c.Size, so the line keeps its place on a
                    // figure of another size: at Size 2 it starts .15 beside and .10 below the
                    // hip. The width .016 is passed unscaled.
                    c.Line(Ink.Accent, .016f, c.Hip + new Vector2(.075f, -.05f) * c.Size, c.Knee + new Vector2(.055f, 0) * c.Size);
                });
                builder.FlippedBob();
                builder.AddBandCap(Cloth, Metal, Accent);
                builder.Coat(0, .3f);
                builder.AddCollar(Metal, Accent);
                builder.AddSkirt(.26f, trim: Metal);
                builder.AddTuba(Metal, Lens);
            },
        };
}
