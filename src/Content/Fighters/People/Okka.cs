/*
 * Describes one fighter through properties that build their values anew on each read, so a change
 * made to a returned design is gone at the next read. Talent and Button tie battle moments to
 * deeds, while Design holds colours, proportions and poses. Dress inside Design is a callback: it
 * does nothing until it is handed a builder, on which it then sets head, clothes and lantern in
 * turn. The lantern links the parts, since Design lists its node as an item and Dress builds its
 * shape under the same node name.
 */
using Vortan.Battle.Facts;
using Vortan.Battle.Models;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters.People;

/// <summary>A pointed hood, a lantern at the belt and a crooked smile.</summary>
internal sealed class Okka : Person
{
    public override CastMember Card => new(8, "Okka", Wind.Dusk, 1, Style.Shot, Build.Hero, Home.Lantern, Calling.Wanderer);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "reed";
    public override string Plan => "Brawler";
    public override Deed Reserve => CriticalUp.By(1);
    public override AbilityDesign Button => Good("Quick Fingers", "早い指先", Draw.By(1), LosePennant.By(1));

    /// <summary>
    /// The condition on HasUsedUltimate needs both halves. A battle that is Pvp and SideBySide
    /// passes the first and fails the second, so no specials are dropped; one that is Pvp alone
    /// passes both. The two strings beside it are its wording for people, so they have to change
    /// along with it.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Borrowed, Not Stolen",
            "借りただけ",
            HitsWithSpecial.Do(RobPennant.By(1)),
            OpponentEnters.Do(DropCard.By(1)),
            // Tandem over a line is Pvp, too, but a computer plays the opponents.
            HasUsedUltimate
                .If(
                    new BattleIs(BattleCategory.Pvp) & !new BattleIs(BattleCategory.SideBySide),
                    "against another player",
                    "相手がプレイヤー"
                )
                .Do(DropSpecials.By(1)),
            Enters.Do(StealEnergy.By(0).For(8))
        );

    /// <summary>Okka carries her light on her right hip.</summary>
    private const string Hip = "b_C_Base/b_C_Pelvis",
        Lamp = $"{Hip}/a_x_swordB1";

    /// <summary>
    /// Lamp works out to b_C_Base/b_C_Pelvis/a_x_swordB1, and AddLamp further down repeats only the
    /// last part. Rename one without the other and the item, its effects and the upright rule would
    /// point at a node that holds no lamp.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Items = [Lamp],
            // The hip carries the effects: the lamp itself has no size once it is hidden.
            Initializers = [new SetNodeAppearanceEffectByNodePath(Lamp, Hip, "Muzzle", "Vanish"), new KeepNodeUpright(Lamp)],
            Tread = Tread.Soft,
            Colors = new FighterColors
            {
                Skin = 0xC58F70,
                Hair = 0xE0467E,
                HairTip = 0xFF7AA8,
                Cloth = 0x6A58B8,
                Cloth2 = 0xE2D8F8,
                Accent = 0xFF9A4D,
                Metal = 0xA9A2C6,
                Trousers = 0xA596D8,
                Under = 0x3E3270,
                Boots = 0x5646A0,
                Glow = 0xFFD98A,
            },
            Proportions = Proportions.Slight with { Height = .95f, Head = 1.22f },
            Face = Faces.Fox with { Iris = 0xFF8A3D, Eyes = EyeKind.Cat, LaughsWithOpenEyes = true },
            Headroom = .08f,
            Temper = Temper.Sly with
            {
                Stance = new(Feet.Crossed, Arms.Folded, Gaze.Aside, Breath.Even, Fidget.LooksAround),
                Picture = PicturePoses.Secret,
                Greeting = Greetings.Flick,
                Triumph = ScenePoses.Hush with { Expression = Expression.Wink },
                Special = Openings.Hands,
                Ultimate = Openings.Shoulder,
                Finale = new LightsOut(),
                Climax = new BorrowedMoon(),
            },
            Portrait = ScenePoses.Hush with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Toggled,
                    Waist = Waistband.Rope,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Fingerless,
                    Stockings = Cloth2,
                };
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Pointed,
                    Top = 3.70f,
                    Toe = Boots,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Moon, 6, .075f, .78f);
                    c.Hem(Ink.Pale, Motifs.Star, 6, .030f, .55f);
                    c.Shape(Ink.Pale, Motifs.Star, Vector2.Lerp(c.Shoulder, c.Elbow, .55f), .026f);
                    // The two ends are measured differently: the first is a fixed share of Size,
                    // the second is taken from the knee. Longer legs therefore move one end and
                    // change the width of the striped band.
                    c.Stripes(Ink.Accent, .33f * c.Size, c.Knee.Y - .05f * c.Size, 3, .022f);
                });
                builder.Veil();
                builder.AddHood(Cloth, Accent, ears: true);
                builder.Coat(.66f, .2f, CoatCut.Slanting);
                builder.AddCollar(Cloth2, Accent, 1.10f);
                // The lamp hangs lower than the point found on the torso, by .055 of the builder's
                // height, so the drop grows with the figure. The second result of OnTorso is not
                // needed here and is thrown away.
                builder.AddLamp(builder.OnTorso(2.3f, .22f, .075f, out _) - Vec(0, .055f, 0) * builder.Height, Rig.Id("a_x_swordB1"), .88f);
            },
        };
}
