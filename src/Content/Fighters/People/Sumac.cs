/*
 * Describes one playable fighter by overriding the properties of Person: identity, battle
 * abilities and looks. The class has no fields, so a read of a property evaluates its expression
 * again. Design also carries work for later: Dress is a callback that receives a builder, and it
 * registers a second callback that draws the patterns on the clothes. Reading Design runs neither
 * of them.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Crimson curls above soot, and every colour of flare at hand.</summary>
internal sealed class Sumac : Person
{
    public override CastMember Card => new(21, "Sumac", Wind.Ember, 2, Style.Shot, Build.Hero, Home.Gate, Calling.Keeper);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "reed";
    public override Deed Reserve => DamageUp.By(1);
    public override AbilityDesign Button => Good("Look Up", "上を見て", ShotUp.By(30).For(Long), HarderCriticals.By(20).For(20));

    /// <summary>
    /// The three effects go into one DoOneOrNone call as alternatives, so the choice between them
    /// is made there and not in this list. Splitting them into separate Do entries would lose that
    /// choice.
    /// </summary>
    public override AbilityDesign Talent =>
        new("Any Colour You Like", "好きな色で", HitsWithSpecial.DoOneOrNone(ShotUp.By(25).For(10), Guard.By(25).For(10), Heal.By(6)));

    /// <summary>
    /// The with expressions copy a preset and change the copy, so Slight, Fox and Sly stay as they
    /// are for other fighters. Head needs its own with: a plain new there would drop the rest of
    /// the Fox head.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Colors = new FighterColors
            {
                Skin = 0xC08A66,
                Hair = 0x9E1F35,
                HairTip = 0xE0483E,
                Cloth = 0x3F74B4,
                Cloth2 = 0xFFE27A,
                Accent = 0xFF7A3C,
                Metal = 0xE6DCCB,
                Trousers = 0x56609C,
                Under = 0x30406E,
                Boots = 0x3E4A7E,
            },
            Proportions = Proportions.Slight with { Height = .99f, Bust = .6f },
            Face = Faces.Fox with
            {
                Head = Faces.Fox.Head with { Jaw = .92f, Chin = .9f, Length = 1.05f, Nose = new(1.35f, 1.15f, 1.25f, .35f) },
                Iris = 0xA8402E,
                EyeHeight = 4.4f,
                EyeWidth = 5.6f,
                EyeDistance = 4.8f,
                Tilt = .3f,
                Peak = -.4f,
                Flat = .7f,
                Flicks = .6f,
                Under = .5f,
                BrowThickness = 1.25f,
                BrowArch = 1.2f,
                MouthWidth = 3.7f,
                Fullness = .8f,
                Lips = 0xB03A48,
                Shadow = 0xD9683E,
                Fold = .5f,
                Mark = 0xFFE27A,
                Marks = FaceMark.Mole,
                Rest = new(.94f, .3f, .2f, 1, Mouth.Smirk),
                Pride = Mouth.Laugh,
                LaughsWithOpenEyes = true,
            },
            Headroom = .03f,
            Temper = Temper.Sly with
            {
                Stance = new(Feet.OnRight, Arms.Folded, Gaze.High, Breath.Even, Fidget.LooksUp),
                Blows = Blows.Fists,
                Picture = PicturePoses.Rocket,
                Greeting = Greetings.LightsTheSky,
                Triumph = ScenePoses.Signal,
                Entrance = Entrances.Flare,
                Special = Openings.Eyes,
                Ultimate = Openings.Knee,
                Finale = new EveryColour(),
                Climax = new RainbowsEnd(),
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Zipped,
                    Waist = Waistband.Ring,
                    Hands = Handwear.One,
                };
                // Cloth2 comes from the static Palette import, because a lambda cannot see the
                // members of the Colors initialiser above. The fighter's actual shade is therefore
                // changed in Colors, not here.
                builder.Shoes = new BootStyle { Form = Shoe.Turned, Cuff = Cloth2 };
                builder.Patterns.Add(c =>
                {
                    // Three points run down the upper arm and shrink: at .42, .62 and .82 of the
                    // way from shoulder to elbow, with sizes .034, .030 and .026. The middle one
                    // is pale. A fourth would land at 1.02, past the elbow.
                    for (var i = 0; i < 3; i++)
                        c.Shape(
                            i == 1 ? Ink.Pale : Ink.Accent,
                            Motifs.Point,
                            Vector2.Lerp(c.Shoulder, c.Elbow, .42f + .20f * i),
                            .034f - .004f * i,
                            40
                        );
                    // The height is a share of c.Size, so the stripes keep their place on the leg
                    // when the figure's size changes.
                    c.LegStripes(Ink.Pale, 4, .016f, .32f * c.Size);
                });
                builder.Curls(.058f);
                builder.Ringlets();
                builder.Coat(0, 1.1f);
                builder.AddScarf(Cloth2, Accent, 1, .55f);
                builder.AddFlareTubes();
                builder.AddSignalFlags();
            },
        };
}
