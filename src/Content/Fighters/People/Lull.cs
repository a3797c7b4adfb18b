/*
 * Describes Lull, an armed fighter of the balance style, as battle effects and as a look. The
 * overrides of Person are expressions without state, so each read of Talent or Design builds a new
 * object. Dress runs later on a builder and adds head, hair, coat and skirt, then ends with a
 * crook that carries the cloud. The weapon is stated in three places that belong together:
 * IsArmed, Blows.Weapon and the AddCrook call.
 */
using Vortan.Battle.Btl;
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
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>Wool up to the chin and a cloud on a hook.</summary>
internal sealed class Lull : Person
{
    public override CastMember Card => new(24, "Lull", Wind.Swirl, 0, Style.Balance, Build.Tall, Home.Meadow, Calling.Keeper);
    public override Gender Gender => Gender.Man;
    public override string Voice => "cloud";
    public override string Plan => "Marksman";
    public override Deed Reserve => EnergyUp.By(2);
    /// <summary>
    /// The two effects have their own durations: the dodge effect lasts Long, the seal on strikes
    /// Short, so for the last part of the button's time the first one works alone.
    /// </summary>
    public override AbilityDesign Button => Good("Nap", "ひと眠り", DodgeDown.By(50).For(Long), SealStrikes.By(100).For(Short));

    /// <summary>
    /// Three of the four entries work on the gauge: one refills it, one rests it, and the last
    /// spends it. That last entry needs both a hit and the Faint ailment, and one hit then triggers
    /// the cost and the healing together. The player's text calls the ailment "dizzy", so keep code
    /// and wording in step.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Counting Sheep",
            "羊を数えて",
            FightBegins.Do(SlipAway.By(1)),
            OpponentDodges.Do(RefillOwnGauge.By(10)),
            SlipsOut.Do(RestOwnGauge.By(2)),
            IsHit.If(Suffers(CharacterAilment.Faint), "dizzy", "気絶中").Do(SpendOwnGauge.By(5), Heal.By(3))
        );

    public override FighterDesign Design =>
        new()
        {
            IsArmed = true,
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xF3D6C4,
                Hair = 0xC9B8E8,
                HairTip = 0xF0E6FF,
                Cloth = 0x8C9CD8,
                Cloth2 = 0xFFFFFF,
                Accent = 0x7FD6E0,
                Metal = 0xD6CDE8,
                Trousers = 0x8E7CC3,
                Under = 0x6A5AA0,
                Boots = 0x6A5A8A,
                Gloves = 0xF3D6C4,
            },
            Proportions = Proportions.Tall with { Height = 1.08f, Head = 1.08f },
            Face = Faces.Moon with
            {
                Head = Faces.Moon.Head with { Width = 1, Length = 1.02f, Cheeks = .4f, Nose = new(.9f, .85f, .5f, -.2f) },
                Iris = 0x8E7CC3,
                EyeHeight = 5.4f,
                Tilt = -.8f,
                Fold = 1,
                Lashes = .7f,
                Flicks = .5f,
                BrowThickness = .8f,
                BrowArch = .7f,
                BrowLength = .75f,
                MouthWidth = 2.1f,
                // Low brows: her hair reaches far down.
                Rest = new(.36f, -.7f, -1.5f, 1, Mouth.Round),
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Elegant with
            {
                Stance = new(Feet.OnLeft, Arms.Hanging, Gaze.Low, Breath.Deep, Fidget.NodsOff),
                Blows = Blows.Weapon,
                Picture = PicturePoses.Drowsing,
                Greeting = Greetings.Drowsy,
                Triumph = ScenePoses.Stretch with { Expression = Expression.Smile },
                Entrance = Entrances.Yawn,
                Special = Openings.Eyes,
                Ultimate = Openings.Around,
                Finale = new CountingSheep(),
                Climax = new BigGreyOne(),
            },
            Portrait = ScenePoses.Hush,
            Dress = builder =>
            {
                builder.AddHead();
                // With bare hands, the Gloves entry repeats the Skin value 0xF3D6C4; change both
                // together.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.None,
                    Sleeves = Sleeves.Wide,
                    Hands = Handwear.Bare,
                };
                // Shaft, cuff and toe all take Cloth2, so the boot is one colour and the thick
                // cuff stands out by its shape alone.
                builder.Shoes = new BootStyle
                {
                    Top = 3.5f,
                    Color = Cloth2,
                    Cuff = Cloth2,
                    Toe = Cloth2,
                    CuffThickness = .040f,
                };
                builder.Patterns.Add(c =>
                {
                    // The two corners hang from different joints, waist and shoulder, so the field
                    // of curls stretches with the torso, while the offsets grow with c.Size.
                    c.Field(
                        Ink.Pale,
                        Motifs.Curl,
                        c.Waist + new Vector2(.03f, 0) * c.Size,
                        c.Shoulder + new Vector2(.30f, .04f) * c.Size,
                        7,
                        6,
                        .028f,
                        110
                    );
                    c.Hem(Ink.Accent, Motifs.Curl, 7, .075f, .76f);
                });
                builder.HairCap(.134f);
                builder.Billows();
                builder.SideLocks(.12f);
                builder.LongBack(.22f, .064f);
                builder.Coat(0, .3f);
                builder.AddSkirt(.40f, trim: Accent);
                builder.AddNeckRoll(Accent, 1.20f, .027f);
                // AddCrook runs first, adds the crook and returns a point on it. The cloud sits
                // .02 times builder.Height above that point, so the gap keeps its share at any
                // height.
                builder.AddCloud(builder.AddCrook(Boots, .10f) + Vec(0, .02f, 0) * builder.Height);
            },
        };
}
