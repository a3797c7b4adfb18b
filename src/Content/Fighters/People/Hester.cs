/*
 * Describes one fighter as data, read through properties that build their value anew when asked.
 * Talent ties moments of the fight to healing and guarding, partly for the whole team, and two of
 * its entries hold only under a condition. Design gives colours, face and poses; its Dress
 * callback later receives a builder and adds head, boots, patterns, hair and clothes, ending with
 * the sail on her back.
 */
using Vortan.Battle.Facts;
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

/// <summary>A wreath of white hair, a slate apron, half a mill on her back.</summary>
internal sealed class Hester : Person
{
    public override CastMember Card => new(19, "Hester", Wind.Tide, 2, Style.Guard, Build.Heavy, Home.Meadow, Calling.Maker);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "cloud";
    public override string Plan => "Guardian";
    public override Deed Reserve => Pendant.By(1);
    public override AbilityDesign Button => Good("I Said I Would", "約束したから", Endure.By(1).For(1));

    /// <summary>
    /// The test for less than .05 of her health picks out the case where a blow has left her one
    /// point: of 100 points that is .01, which passes, while .05 itself would not. The entry
    /// condition joins two counts with &amp;, so both must hold: at least two waiting, whoever they
    /// are, and at least two with the Meadow tag among everybody. The limits stand in the code and
    /// again in both texts, so change all three together.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Till Told to Stop",
            "いいと言われるまで",
            MateFalls.Do(Heal.By(8).On(Whom.Team), Guard.By(10).For(15).On(Whom.Team)),
            // Her protection can also be taken away. After the blow she has one health point.
            HasStoodIt.If(HealthRate.OfHolder < .05f, "", "").Do(Heal.By(10)),
            Enters
                .If(
                    new Crowd(Among.Waiting, FighterKind.Anybody, Sign.GreaterEqual, 2)
                        & new Crowd(Among.Everybody, new FighterKind(Tags.All((int)Home.Meadow)), Sign.GreaterEqual, 2),
                    "everyone is still up and two or more are from the Meadow",
                    "全員が無事で草原の仲間が2人以上"
                )
                .Do(Guard.By(5).For(10)),
            // It meets the millstone on her back.
            Always.Do(ShrugsOffStabs.By(30))
        );

    /// <summary>
    /// Head starts from Faces.Loaf.Head, so measures not named here stay as Loaf has them. Gloves
    /// repeats Skin, 0xE6B48F, to match the bare hands set in Dress, and has to be changed along
    /// with it.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Tread = Tread.Wood,
            Headroom = .03f,
            Colors = new FighterColors
            {
                Skin = 0xE6B48F,
                Hair = 0xF2EDE4,
                HairTip = 0xFFFFFF,
                Cloth = 0xE8DCC4,
                Cloth2 = 0x3F78B4,
                Accent = 0xF0A04B,
                Metal = 0xC9B48A,
                Trousers = 0x6488B8,
                Under = 0x3C6090,
                Boots = 0x7A5A40,
                Gloves = 0xE6B48F,
            },
            Proportions = Proportions.Round with { Bust = .9f },
            Face = Faces.Loaf with
            {
                Head = Faces.Loaf.Head with { Length = 1.03f, Jaw = 1.06f, Chin = 1.2f, ChinOut = .6f, Nose = new(1.25f, 1.5f, 1.3f, .2f) },
                Iris = 0x4F7FA8,
                EyeWidth = 5.2f,
                Tilt = -.8f,
                Fold = .7f,
                BrowThickness = 1.0f,
                Years = 1,
                MouthWidth = 3.6f,
                Eyes = EyeKind.Beaming,
                Rest = new(0, -.2f, .1f, 1, Mouth.Smirk),
                Pride = Mouth.Grin,
            },
            Temper = Temper.Heavy with
            {
                Stance = new(Feet.Bent, Arms.Clasped, Gaze.ToLeft, Breath.Deep, Fidget.Nods),
                Picture = PicturePoses.HaveYouEaten,
                Greeting = Greetings.CallsIn,
                Triumph = ScenePoses.Happy,
                Special = Openings.Tower,
                Ultimate = Openings.Fists,
                Finale = new Millstone(),
                Climax = new SlowStone(),
            },
            Portrait = ScenePoses.Planted,
            Dress = builder =>
            {
                builder.AddHead();
                // Color and Toe share one palette name, Sole and Cuff another, so the boot is in
                // two tones. CuffThickness is set to 0 explicitly, though the cuff still has a
                // colour.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Thick,
                    Top = 3.75f,
                    Color = Metal,
                    Toe = Metal,
                    Sole = Boots,
                    Cuff = Boots,
                    CuffThickness = 0,
                };
                // Names only Hands; front, waist and sleeves take the defaults of the type,
                // because the whole Cut is replaced.
                builder.Cut = new() { Hands = Handwear.Bare };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Petal, 9, .045f, .76f);
                    c.Hem(Ink.Pale, Motifs.Point, 9, .045f, .62f);
                    // The field is spread between two points tied to the body, waist and shoulder,
                    // and so follows her build. Both offsets grow with c.Size: at a Size of 2, the
                    // waist offset of .03 and .03 becomes .06 and .06, and the shoulder's -.02
                    // becomes -.04.
                    c.Field(
                        Ink.Pale,
                        Motifs.Diamond,
                        c.Waist + new Vector2(.03f, .03f) * c.Size,
                        c.Shoulder + new Vector2(.0f, -.02f) * c.Size,
                        4,
                        5,
                        .009f,
                        200
                    );
                });
                builder.CrownBraid();
                builder.Vest(.5f);
                builder.AddCollar(Cloth2, Accent, 1.04f);
                // Gives no third argument, unlike the baker's apron of the hero with its .50, so
                // the length here rests on the method's own default.
                builder.AddApron(Cloth2, Accent);
                builder.AddSail();
            },
        };
}
