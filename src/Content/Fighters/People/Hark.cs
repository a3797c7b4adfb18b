/*
 * Describes one fighter as data: card, talent, wording and looks are expression-bodied properties,
 * so reading Design or Talent builds a fresh object and no state is kept between reads. Talent
 * pairs moments of the fight with effects and leans on MeetsWind for its one condition. Design
 * holds colours, face and poses, while its Dress is a callback that does nothing until it is
 * handed a builder; it then puts on head, clothes and hair in turn.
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

/// <summary>A man with large ears.</summary>
internal sealed class Hark : Person
{
    public override CastMember Card => new(32, "Hark", Wind.Dusk, 1, Style.Balance, Build.Hero, Home.Meadow, Calling.Scholar);
    public override Gender Gender => Gender.Man;
    public override string Voice => "oak";
    public override Deed Reserve => EnergyUp.By(2);
    public override AbilityDesign Button => Good("Say It Slowly", "ゆっくり言って", Draw.By(1), SwitchLater.By(3).On(Whom.Opponents));

    /// <summary>
    /// OpponentEnters stands here twice on purpose: the charge of 10 comes with any opponent, the
    /// dodge only if MeetsWind(Wind.Dawn) holds. MeetsWind joins two comparisons with |, one
    /// against the plain number of the wind and one against FighterTables.Plus of it. With the
    /// first alone, an opponent whose Dawn has been strengthened would not count. The English and
    /// Japanese condition texts are written by hand, so they must change together with the wind.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "All Ears",
            "耳をすませて",
            OpponentPlaysSpecial.Do(Guard.By(20).For(6)),
            OpponentEnters.Do(Charge.By(10)),
            OpponentEnters.If(MeetsWind(Wind.Dawn), "the opponent is a Dawn fighter", "相手が暁").Do(DodgeTo.By(50)),
            Dodges.Do(DrainDodge.By(20)),
            OpponentRushes.Do(BarButton.By(0).For(10))
        );

    /// <summary>Also where a board has made the opponent's wind stronger.</summary>
    private static Fact MeetsWind(Wind wind) =>
        new Measured(Measure.Attribute, Another).Is(Sign.Equal, (int)wind)
        | new Measured(Measure.Attribute, Another).Is(Sign.Equal, FighterTables.Plus(wind));

    /// <summary>
    /// Holds wording only, in English and Japanese, keyed by Cards.Strike. The effect it tells of
    /// is not set here, so a change to that effect means changing both sentences too.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords =>
        [
            (
                Cards.Strike,
                (
                    "In Tandem it throws back even a heated giant, which then goes after Hark.",
                    "タンデムでは、熱気のある巨人もはじきとばし、自分に引きつける。"
                )
            ),
        ];

    /// <summary>
    /// Head is built with new(), not from Faces.Loaf.Head, so a measure left out falls back to the
    /// default of its type and not to Loaf's. Gloves repeats the value of Skin, 0xE2A98A, to go
    /// with the bare hands chosen in Dress; change one and the other must follow.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Tread = Tread.Wood,
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xE2A98A,
                Hair = 0xB8B0C8,
                HairTip = 0xF0ECF8,
                Cloth = 0x5E5488,
                Cloth2 = 0xF6E8CC,
                Accent = 0xE8C04A,
                Metal = 0xD89A4A,
                Trousers = 0x8E7A5E,
                Under = 0x3E3A68,
                Boots = 0x5A4038,
                Gloves = 0xE2A98A,
                Lens = 0x5A3048,
                LensGloss = .1f,
            },
            Proportions = Proportions.Round with { Height = 1.02f },
            Face = Faces.Loaf with
            {
                Head = new()
                {
                    Width = 1.03f,
                    Length = 1.06f,
                    Jaw = 1.04f,
                    Chin = 1.5f,
                    ChinOut = .7f,
                    Cheeks = .7f,
                    Ridge = .4f,
                    Nose = new(1.1f, 2.0f, 1.9f, .1f),
                },
                Iris = 0x5A6AB0,
                EyeWidth = 5.6f,
                EyeHeight = 5.4f,
                EyeDistance = 5.2f,
                Tilt = -.2f,
                Under = .8f,
                IrisSize = .80f,
                BrowThickness = 1.9f,
                BrowArch = 1.3f,
                BrowEnd = .7f,
                BrowLength = .9f,
                Tufts = .7f,
                MouthWidth = 5.0f,
                Years = .9f,
                Rest = new(1.0f, -.4f, .6f, .9f, Mouth.Laugh, Skew: .9f),
            },
            Temper = Temper.Heavy with
            {
                Stance = new(Feet.Ahead, Arms.RightOnHip, Gaze.ToRight, Breath.Even, Fidget.Gesture(Greetings.HandAtEar)),
                Picture = PicturePoses.SayThatAgain,
                Greeting = Greetings.HandAtEar,
                Finale = new Echo(),
                Climax = new DidYouSayFish(),
                Triumph = Greetings.HandAtEar with { Expression = Expression.Joy },
                Special = Openings.Eyes,
                Ultimate = Openings.Knee,
            },
            Portrait = Greetings.HandAtEar,
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Rope,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                };
                builder.Shoes = new BootStyle { Form = Shoe.Thick, Top = 3.3f };
                builder.Patterns.Add(c =>
                {
                    // The offset is multiplied by c.Size so that the patch keeps its place at the
                    // knee on a larger or smaller figure: at a Size of 2, .05 becomes .10.
                    c.Shape(Ink.Pale, Motifs.Block, c.Knee + new Vector2(0, .05f) * c.Size, .038f, 8);
                    c.Hem(Ink.Accent, Motifs.Wave, 8, .08f, .78f);
                });
                builder.HairCap(.124f, 6);
                builder.MuttonChops();
                // Metal, Lens and Boots are names from the imported Palette, not the hex values
                // set in Colors above.
                builder.AddEarTrumpets(Metal, Lens, Boots);
                builder.Coat(.44f, .5f);
                builder.AddCollar(Cloth2, Accent, 1.06f);
            },
        };
}
