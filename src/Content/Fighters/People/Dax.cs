/*
 * Makes the data for a duellist who grows stronger from harm, his own or his team's. Talent first
 * starts a quiet tally of damage as he enters, then turns it into a bonus once he is free again,
 * so those clauses depend on each other. Button is spelled out as two clauses instead of one list
 * of deeds. Design sets colours, face and bearing, and keeps a Dress lambda that a builder goes
 * through later, from head to shoulder plate.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Battle.Facts.FactWords;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>A brush of pale hair and a long teal scarf over a red coat.</summary>
internal sealed class Dax : Person
{
    public override CastMember Card => new(9, "Dax", Wind.Ember, 0, Style.Strike, Build.Hero, Home.Quarry, Calling.Duellist);
    public override Gender Gender => Gender.Man;
    public override string Voice => "flint";
    public override string Plan => "Brawler";
    public override Deed Reserve => StrikeUp.By(1);
    /// <summary>
    /// Needs two clauses on the same press because the second repeats per fallen teammate: with two
    /// down it gives two lots of Avenge 10, with none down only the first clause counts.
    /// </summary>
    public override AbilityDesign Button =>
        new(
            "One More",
            "もう一発",
            Pressed.Do(StrikeUp.By(20).For(Long), GoldenCard.By(0)),
            Pressed.DoForEachFallen(Avenge.By(10).For(Long))
        );

    /// <summary>
    /// The steps under IsFree run in the order written: ask for the gathered damage, turn it into a
    /// share of health, then use that share for the strikes. A row of blows that costs 12% of
    /// health makes strikes 12% stronger for 8 seconds. Without GatherDamage on entering there
    /// would be nothing to ask for. The Tide test looks its number up in FighterTables; another
    /// wind needs that argument and both phrases changed.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Sorry About This",
            "先に謝っておく",
            Enters.Do(Steps.GatherDamage).Quietly,
            IsFree
                .Do(Steps.Ask(1), Steps.AsShareOfHealth, StrikesForLoss.By(100).For(8))
                .Says(
                    "After taking a row of blows: strikes hit harder for 8 seconds, by 1% for each 1% of health lost.",
                    "連続攻撃を受けたあと：失った体力の割合だけ、打撃の威力が上昇（8秒）。"
                ),
            IsHit
                .If(
                    new Measured(Measure.ArtsGroup, Another).Is(Sign.Equal, FighterTables.ArtsGroup(Cards.Special, Wind.Tide)),
                    "it's a Tide fighter's special card",
                    "潮の必殺カード"
                )
                .Do(Guard.By(20).For(3))
        );

    /// <summary>
    /// Mark is written with the same hex value as Accent, so the plaster on his face matches the
    /// scarf. The two don't follow each other.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Covers = CoverChangeType.Attack,
            Headroom = .07f,
            Colors = new FighterColors
            {
                Skin = 0x9C6546,
                Hair = 0xEFE3D0,
                HairTip = 0xFFFFFF,
                Cloth = 0xB8404A,
                Cloth2 = 0xFFE9D2,
                Accent = 0x57D6C2,
                Metal = 0xD8C8B0,
                Trousers = 0x4F6AA6,
                Under = 0x3A3F74,
                Boots = 0x3F4A80,
                Gloves = 0x2F8F88,
            },
            Proportions = Proportions.Strong with { Height = 1.02f, Head = 1.12f },
            Face = Faces.Anvil with
            {
                Iris = 0x3FB8A6,
                EyeHeight = 3.9f,
                EyeWidth = 5.7f,
                BrowThickness = 1.5f,
                BrowEnd = .25f,
                BrowArch = .5f,
                Mark = 0x57D6C2,
                Marks = FaceMark.Plaster,
                Rest = new(.96f, -.35f, .1f, 1, Mouth.Smirk, Skew: .2f),
                Pride = Mouth.Soft,
                LaughsWithOpenEyes = true,
            },
            Portrait = ScenePoses.FistInPalm,
            Temper = Temper.Steady with
            {
                Stance = new(Feet.Bent, Arms.Fists, Gaze.Ahead, Breath.Quick, Fidget.Gesture(ScenePoses.Sorry)),
                Picture = PicturePoses.WarmHands,
                Greeting = Greetings.FistBump,
                Finale = new HotKnuckles(),
                Climax = new SorryInAdvance(),
                Triumph = ScenePoses.Sorry,
                Entrance = Entrances.Pardon,
                Special = Openings.Fists,
                Ultimate = Openings.Hands,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Sash,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Gloves,
                };
                // Toe and Sole both point at the skin column, so the foot looks bare under a pale
                // wrap that takes Cloth2. Leave Sole out and the underside would no longer be tied
                // to his skin colour.
                builder.Shoes = new BootStyle
                {
                    Top = 3.75f,
                    Color = Cloth2,
                    Toe = Skin,
                    Sole = Skin,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Flame, 6, .11f, .76f);
                    // A single flame placed from the knee, with its offset scaled by Size; the row
                    // in the line before belongs to the hem.
                    c.Shape(Ink.Accent, Motifs.Flame, c.Knee + new Vector2(.03f, -.10f) * c.Size, .060f);
                });
                builder.Flame();
                builder.Coat(0, .95f);
                builder.AddScarf(Accent, Cloth2, 1.08f, .66f, hangs: true);
                // Only the right shoulder gets plates, so a mirrored pose or picture shows them on
                // the wrong side.
                builder.AddShoulderPlates(Side.Right, Cloth2, Metal, Accent);
            },
        };
}
