/*
 * Describes a broad, good-natured baker who heals himself and his team, as a set of properties
 * that build their values whenever they are read. The battle side is a list of clauses, each with
 * its own trigger, and they don't call one another. The visual side is Design, whose settings
 * announce a weapon and a loose hat that its Dress lambda then has to supply. Colours meet in
 * Palette: Colors fills the cells, and Dress refers to them by column.
 */
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Sound;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Black curls, bare arms, an apron and a baker's shovel.</summary>
internal sealed class Cob : Person
{
    public override CastMember Card => new(20, "Cob", Wind.Ember, 1, Style.Balance, Build.Heavy, Home.Harbour, Calling.Maker);
    public override Gender Gender => Gender.Man;
    public override string Voice => "oak";
    public override string Plan => "Novice";
    public override Deed Reserve => HealingUp.By(4);
    public override AbilityDesign Button => Good("Eat Something", "何か食べな", Heal.By(12), Cure.By(1));

    /// <summary>
    /// The two After clauses run on their own times, 30 and 13. The second also needs its holder
    /// alive, and repeats its deed for each fighter from the Harbour: with three of them, three
    /// lots of Heal 1. Heal and HealPoints are different deeds, so the 130 can't be weighed
    /// directly against the 5 or the 3.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Thirteenth Bun",
            "十三個目",
            Leaves.Do(Heal.By(5)),
            After(30).Do(Heal.By(3).On(Whom.Team)),
            After(13)
                .If(new Measured(Measure.IsAlive).OfHolder >= 1, "still standing", "まだ立っている")
                .DoForEachFrom(Home.Harbour, "Harbour", "港", Heal.By(1)),
            Guards.Do(HealPoints.By(130))
        );

    /// <summary>
    /// Supplies the sentence about taps, while HoldsAgainstTaps in Design is the setting. Keep both
    /// or neither.
    /// </summary>
    internal override (int Card, Wording Words)[] CardWords => [HoldsAgainstTaps];

    /// <summary>
    /// IsArmed belongs with Blows.Weapon and AddPeel, and Hat with AddToque. Gloves has the hex
    /// value of Skin, so mitts and bare arms show one colour as long as the two are edited
    /// together.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            HoldsAgainstTaps = true,
            IsArmed = true,
            Hat = FighterDesign.LooseHat,
            Tread = Tread.Wood,
            Colors = new FighterColors
            {
                Skin = 0x8A5A40,
                Hair = 0x2B2330,
                HairTip = 0x54405E,
                Cloth = 0xFFF4E4,
                Cloth2 = 0xB5412F,
                Accent = 0xF5B83D,
                Metal = 0xD9B27C,
                Trousers = 0x5470AC,
                Under = 0x8A2F28,
                Boots = 0x7A4A3C,
                Gloves = 0x8A5A40,
            },
            Proportions = Proportions.Round with { Height = 1.06f, Head = 1.1f },
            Face = Faces.Loaf with { Iris = 0xB5702F, Fullness = .6f, Marks = FaceMark.Dimples },
            Headroom = .17f,
            Temper = Temper.Heavy with
            {
                Stance = new(Feet.LeaningBack, Arms.LeftOnHip, Gaze.Ahead, Breath.Deep, Fidget.Gesture(PicturePoses.Served)),
                Blows = Blows.Weapon,
                Picture = PicturePoses.Served,
                Greeting = Greetings.Hug,
                Finale = new HotTray(),
                Climax = new ThirteenBuns(),
                Triumph = ScenePoses.Happy,
                Entrance = Entrances.Host,
                Special = Openings.Fists,
                Ultimate = Openings.Run,
            },
            Portrait = ScenePoses.Happy with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                // Cloth and Cloth2 are columns 2 and 3 here, not colours. The shoe and its toe
                // share the apron's red, and the cuff takes the pale cloth with a thickness of 0,
                // so it adds colour but no bulk.
                builder.Shoes = new BootStyle
                {
                    Top = 3.80f,
                    Color = Cloth2,
                    Toe = Cloth2,
                    Cuff = Cloth,
                    CuffThickness = 0,
                };
                builder.Cut = new() { Front = Front.Buttoned, Hands = Handwear.Mitts };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Petal, 7, .055f, .74f);
                    c.Hem(Ink.Pale, Motifs.Block, 12, .012f, .62f);
                    // The seam runs from chest to waist and drifts outwards, from .055 to .070 of
                    // a Size off the body points. Scaling the offsets by Size keeps it on the same
                    // part of the vest at any size.
                    c.Stitches(Ink.Accent, c.Chest + new Vector2(.055f, .035f) * c.Size, c.Waist + new Vector2(.070f, .03f) * c.Size, 7);
                });
                builder.Curls();
                builder.AddToque(Cloth, Accent);
                builder.Vest(.6f);
                builder.AddCollar(Cloth2, Accent, 1.10f);
                // The apron goes on after the vest and takes the same two columns as the collar,
                // so a new Cloth2 or Accent recolours both at once.
                builder.AddApron(Cloth2, Accent, .52f);
                builder.AddPeel();
            },
        };
}
