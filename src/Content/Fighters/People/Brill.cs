/*
 * Sets up a light, quick fighter whose abilities turn on flags: the button and a fallen opponent
 * bring them in, and two talent clauses pay out by how many the party holds. The overridden
 * properties hand this over as freshly built values, with no state kept between reads. Design
 * pairs a table of hex colours with a Dress lambda that later calls a builder step by step. The
 * names passed to that builder are Palette columns, so recolouring happens in Colors and not in
 * the calls.
 */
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

/// <summary>A slanting bob and rings around the wrists.</summary>
internal sealed class Brill : Person
{
    public override CastMember Card => new(17, "Brill", Wind.Tide, 1, Style.Strike, Build.Hero, Home.Harbour, Calling.Wanderer);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "reed";
    public override string Plan => "Brawler";
    public override Deed Reserve => StrikeUp.By(1);
    public override AbilityDesign Button => Good("Finders", "見つけたもの勝ち", Pennant.By(1), MoreFlags.By(33).For(20));

    /// <summary>
    /// The flag test includes its limit: three flags give nothing, four already give the charge.
    /// The number stands again in the English and the Japanese phrase, so change all three
    /// together. FirstPennant has the amount 0, and the sentence given to Says tells the player
    /// what it does. The clause on leaving repeats its deed per flag, so three flags give three
    /// lots of Charge 2.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Sea Floor Eyes",
            "海底の目",
            OpponentFalls.Do(Pennant.By(1)),
            HitsWithStrike.If(RisingRushBallCount >= 4, "the party holds four or more flags", "旗が4つ以上").Do(Charge.By(5)),
            Always.Do(FirstPennant.By(0)).Says("Begins the battle with a flag.", "旗を1つ持って始める。"),
            Leaves.DoForEachFlag(Charge.By(2))
        );

    /// <summary>
    /// Words for the extra card in both languages. They promise a hit at any range that can't be
    /// dodged, but nothing in this property makes it so.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords =>
        [(Cards.Extra, ("A wave hits from any distance. Nobody can dodge it.", "波がどの距離でも当たる。回避できない。"))];

    /// <summary>
    /// Mark repeats the hex value of Accent, so the mark on the face has the colour of the goggles'
    /// and boots' accents. It is a colour and not a palette column, and doesn't follow when Accent
    /// changes.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Colors = new FighterColors
            {
                Skin = 0x8D5A3F,
                Hair = 0x1FA6A8,
                HairTip = 0x8FE6C8,
                Cloth = 0x1F6E96,
                Cloth2 = 0xE9F1EE,
                Accent = 0xF4D96B,
                Metal = 0x28C2B8,
                Trousers = 0x2A80AC,
                Under = 0x174E72,
                Boots = 0xDDE8E6,
            },
            Proportions = Proportions.Slight with { Height = .97f, Head = 1.18f, Bust = .55f },
            Headroom = .04f,
            Face = Faces.Lion with
            {
                Head = Faces.Lion.Head with { Length = .99f, Jaw = .98f, Cheeks = .4f, Nose = new(.95f, 1.6f, .55f) },
                Iris = 0x7FB4C4,
                EyeWidth = 5.8f,
                EyeDistance = 5.6f,
                EyeLevel = -.2f,
                MouthWidth = 5.2f,
                EyeHeight = 4.6f,
                Flat = .65f,
                Under = .6f,
                Lashes = .9f,
                Flicks = 1,
                BrowThickness = 1.3f,
                Mark = 0xF4D96B,
                Blush = .4f,
                Marks = FaceMark.Gap,
                Rest = new(.84f, .3f, .15f, 1, Mouth.Grin, .15f, Skew: .4f),
            },
            Temper = Temper.Sly with
            {
                Stance = new(Feet.OnLeft, Arms.OnHips, Gaze.High, Breath.Even, Fidget.Gesture(PicturePoses.GogglesDown)),
                Blows = Blows.Fists,
                Picture = PicturePoses.GogglesDown,
                Greeting = Greetings.Behold,
                Finale = new BellDive(),
                Climax = new SeaFloor(),
                Triumph = ScenePoses.Twirl,
                Entrance = Entrances.Dive,
                Special = Openings.Shoulder,
                Ultimate = Openings.Plunge,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Thick,
                    Sole = Metal,
                    Toe = Accent,
                };
                // Colors sets no Gloves, so their colour is whatever FighterColors gives by
                // itself. Set Gloves there to choose one for her.
                builder.Cut = new() { Hands = Handwear.Gloves };
                builder.Patterns.Add(c =>
                {
                    // None across the shoulders: raised arms would bend them.
                    c.Stripes(Ink.Pale, c.Waist.Y + .03f * c.Size, Mix(c.Waist.Y, c.Shoulder.Y, .46f), 4, .014f);
                    // Both ends are measured from body points and scaled by Size: .14 from the
                    // ankle and .06 short of the hip. The stripes thus keep clear of the boots and
                    // of the joint when the proportions change.
                    c.Stripes(Ink.Pale, c.Ankle.Y + .14f * c.Size, c.Hip.Y - .06f * c.Size, 9, .014f);
                });
                builder.SlantingBob();
                builder.AddGoggles(Under, Accent, Lens, deeper: .026f);
                builder.Vest(0);
                builder.AddDivingCollar();
                // Two bands on each arm, four in all. The pairs differ only in the third argument,
                // 4.10 and 4.46; keep the rest equal or the bands stop matching.
                foreach (var side in Side.Both)
                {
                    builder.AddBand(side, false, 4.10f, .22f, .015f, Metal);
                    builder.AddBand(side, false, 4.46f, .22f, .015f, Metal);
                }
            },
        };
}
