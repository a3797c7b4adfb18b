/*
 * Describes one fighter whose abilities work mostly against the opponent, by sealing, clearing and
 * shortening what the other side has. The properties compute their values when read and keep
 * nothing between reads. Talent chains a moment, an optional condition with its wording, and the
 * effects. Design supplies the looks as data, and its Dress lambda assembles the figure once it is
 * called with a builder, from the head through shoes and patterns to hair and clothing.
 */
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Ink-blue braid, white robe, everything buttoned up.</summary>
internal sealed class Neri : Person
{
    public override CastMember Card => new(10, "Neri", Wind.Tide, 0, Style.Shot, Build.Hero, Home.Frost, Calling.Scholar);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "cloud";
    public override string Plan => "Marksman";
    public override Deed Reserve => ShotUp.By(1);
    /// <summary>
    /// Both seals run for Short, so they end together as long as the two durations stay equal.
    /// ClearBuffs is given no duration.
    /// </summary>
    public override AbilityDesign Button =>
        Good("Crossed Out", "線で消す", SealSpecials.By(100).For(Short), SealSlot.By(100).For(Short), ClearBuffs.By(1));

    /// <summary>
    /// The two HasUsedSpecial entries are judged separately, so an opponent from the Gate with a
    /// Counter0 of 1 meets both conditions. The single | joins two facts into one either-or
    /// condition. Has is given a number, hence the casts from Home. The condition texts are written
    /// by hand in two languages and do not follow the code: adding a third home, or raising the 1,
    /// means rewording both.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "For the Record",
            "記録のため",
            HitsWithShot.Do(DodgeDown.By(20).For(6)),
            After(30).Do(Draw.By(2)),
            FightBegins.Do(ShowNextCard.By(0).For(20)),
            HasUsedSpecial
                .If(
                    Has(Another, (int)Home.Gate) | Has(Another, (int)Home.Quarry),
                    "the opponent is from the Gate or the Quarry",
                    "相手が門か石切場の出身"
                )
                .Do(EndProtection.By(0)),
            HasUsedSpecial
                .If(new Measured(Measure.Counter0).Of(Another) >= 1, "the opponent is riding the wind", "相手が風に乗っている")
                .Do(ShortenForm.By(3))
        );

    /// <summary>
    /// A member that is not named keeps the preset's value, so Flicks = 0 has to be written out to
    /// replace whatever Faces.Owl holds.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xF6DCCB,
                Hair = 0x3E4C80,
                HairTip = 0x6F8FE0,
                Cloth = 0xEAF3FB,
                Cloth2 = 0x4C8FE0,
                Accent = 0x3F7BE0,
                Metal = 0xDCE7F2,
                Trousers = 0x6E8FC0,
                Under = 0x3C5A92,
                Boots = 0x4268B4,
                // Her case is of leather: in the colours of her coat it looked like a third sleeve.
                Lens = 0xB07A4C,
                LensGloss = .1f,
                Gloves = 0x5C90E0,
            },
            Proportions = Proportions.Slight with { Height = .95f, Head = 1.22f, Bust = .45f },
            Face = Faces.Owl with
            {
                Iris = 0x7CC0EC,
                IrisSize = .98f,
                Lashes = .4f,
                Flicks = 0,
                Marks = FaceMark.Ink,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Elegant with
            {
                Stance = new(Feet.Inwards, Arms.Thinking, Gaze.Low, Breath.Still, Fidget.LooksUp),
                Picture = PicturePoses.OneRemark,
                Greeting = Greetings.Timid,
                Triumph = ScenePoses.QuietJoy,
                Entrance = Entrances.Footnote,
                Special = Openings.Finger,
                Ultimate = Openings.Eyes,
                Finale = new FullStop(),
                Climax = new Standstill(),
            },
            Portrait = ScenePoses.Hush with { Expression = Expression.Calm },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Bare,
                    Stockings = Cloth,
                };
                // Cuff takes Cloth, the same slot as Stockings above, and has no thickness, so the
                // shoe passes into the stocking without a visible rim. Give both the same slot if
                // either changes.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Buckled,
                    Top = 3.75f,
                    Color = Under,
                    Cuff = Cloth,
                    CuffThickness = 0,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Pale, Motifs.Star, 8, .055f, .76f);
                    // Lerp puts the star 55% of the way from shoulder to elbow, just past the
                    // middle of the upper arm. Both ends are already body points, so no offset
                    // times c.Size is needed.
                    c.Shape(Ink.Pale, Motifs.Star, Vector2.Lerp(c.Shoulder, c.Elbow, .55f), .030f);
                });
                builder.Braid(.48f);
                builder.PartedFringe();
                builder.SideLocks(.12f);
                builder.AddEarmuffs(Cloth, Accent);
                // The spectacles are given Under, because Lens belongs to the scroll case in the
                // next call.
                builder.AddSpectacles(Under);
                builder.AddScrollCase(Lens, Metal);
                builder.Coat(0, .1f);
                builder.AddCollar(Cloth2, Accent);
                // Color and trim swap the roles of the robe's white and blue: Cloth2 for the
                // skirt, Cloth for its edge.
                builder.AddSkirt(.34f, color: Cloth2, trim: Cloth, lean: .42f);
            },
        };
}
