/*
 * Defines a round-built shot fighter and the hive he wears, which is both part of his clothes and
 * a moving accessory. Design.Hat holds the settings for the swarm's motion, while the hive itself
 * is added by the Dress callback, so a change to one has to be checked against the other. The
 * abilities are lists of effects tied to moments, read by the battle code. The class keeps no
 * state, and each read of Design builds a new Hat as well.
 */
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

namespace Vortan.Content.Fighters.People;

/// <summary>A beehive as a hat, and clothes to match.</summary>
internal sealed class Skep : Person
{
    public override CastMember Card => new(25, "Skep", Wind.Dawn, 0, Style.Shot, Build.Hero, Home.Quarry, Calling.Keeper);
    public override Gender Gender => Gender.Man;
    public override string Voice => "oak";
    public override string Plan => "Marksman";
    public override Deed Reserve => CriticalUp.By(1);
    /// <summary>
    /// Each effect carries its own duration: Mend is Short, HealByHits is Long, and Draw has none
    /// because it is given without For.
    /// </summary>
    public override AbilityDesign Button =>
        Good("Room for One More", "もう一匹ぶんの空き", Draw.By(1), Mend.By(1).For(Short), HealByHits.By(0).For(Long));

    /// <summary>
    /// WeakenStrikes names the opponents, but DodgeDown and Queasy give no On, so their targets
    /// rest on the effects' own defaults. Adding an On there would change who bears the drawback.
    /// HasStruck uses DoTwice, which makes the written amount of 1 apply per run and not in total.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "They Noticed",
            "気づかれた",
            HitsWithShot.Do(WeakenStrikes.By(10).For(8).On(Whom.Opponents)),
            IsFree.Do(DodgeDown.By(30).For(6)),
            HasUsedSpecial.Do(Queasy.By(30)),
            HasStruck.DoTwice(Sting.By(1))
        );

    /// <summary>
    /// The accessory finds its object through the string "MoveSwarm", so a renamed object brings no
    /// compile error here. Headroom is .17, against .07 for Starch and .08 for StrawSam, and
    /// belongs with the height of the hive. Gloves repeats Cloth2 and Boots repeats Cloth as plain
    /// numbers, so a recolour has to touch both of each pair.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            // The hive stays on, but who lives in it notices each blow.
            Hat = new()
            {
                thing = "MoveSwarm",
                initialProcess = AccesoryFunction.InitialProcess.Inactivate,
                preProcess = AccesoryFunction.PreProcess.None,
                onceOnly = false,
                delayTimeSeconds = .1f,
                play = new SwarmMotion
                {
                    speed = new(.5f, .9f, 0),
                    turns = 1,
                    height = .35f,
                    seconds = 1.1f,
                    size = .3f,
                },
            },
            Tread = Tread.Soft,
            Headroom = .17f,
            Colors = new FighterColors
            {
                Skin = 0xE0A57E,
                Hair = 0x6A3F34,
                HairTip = 0xA8683A,
                Cloth = 0x5A3F58,
                Cloth2 = 0xFFF3D0,
                Accent = 0xFFC02E,
                Metal = 0xE9C98A,
                Trousers = 0x6FB0A4,
                Under = 0x4A3450,
                Boots = 0x5A3F58,
                Gloves = 0xFFF3D0,
                Lens = 0xDDA750,
                LensGloss = .1f,
            },
            Proportions = Proportions.Round with { Head = 1.12f },
            Face = Faces.Loaf with
            {
                Head = Faces.Loaf.Head with { Length = 1.04f, Cheeks = .8f, Jaw = 1.02f, Nose = new(1.2f, 1.7f, 1.7f, .2f) },
                Iris = 0x6A4030,
                EyeWidth = 4.2f,
                EyeHeight = 4.6f,
                EyeDistance = 4.5f,
                Tilt = -.7f,
                IrisSize = .88f,
                BrowThickness = 1.3f,
                BrowArch = .4f,
                BrowLength = .8f,
                Years = .5f,
                MouthWidth = 2.6f,
                Rest = new(.90f, -.95f, .25f, .96f, Mouth.Soft),
                Pride = Mouth.Grin,
            },
            Portrait = ScenePoses.HandsAtHat,
            Temper = Temper.Steady with
            {
                Stance = new(Feet.Together, Arms.LeftOnHip, Gaze.Ahead, Breath.Still, Fidget.Gesture(ScenePoses.HandsAtHat)),
                Blows = Blows.Hands,
                Picture = PicturePoses.TheyLiveUpThere,
                Greeting = Greetings.AlsoFromThem,
                Entrance = Entrances.Level,
                Triumph = ScenePoses.HandsAtHat with { Expression = Expression.Joy },
                Finale = new MovingDay(),
                Climax = new RentDay(),
                Special = Openings.Brim,
                Ultimate = Openings.Finger,
            },
            Dress = builder =>
            {
                // The stripes added to Patterns further down run from .004 to .078 below the waist
                // point, a band .074 of c.Size deep. Both edges are worked out from c.Waist when
                // the callback runs, so the band follows the figure's build.
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Long,
                    Hands = Handwear.Gloves,
                };
                // Toe uses the same Accent as the stripes, which keeps shoes and coat band in one
                // colour.
                builder.Shoes = new BootStyle { Form = Shoe.Pointed, Toe = Accent };
                // Lower than where sleeves begin, or they would have some of it.
                builder.Patterns.Add(c => c.Stripes(Ink.Accent, c.Waist.Y + .004f * c.Size, c.Waist.Y + .078f * c.Size, 2, .040f, .190f));
                builder.HairCap(.124f);
                builder.AddHandlebars();
                // Lens colours the hive here, so changing it in Colors alters the hat. The four
                // arguments are all colours, and swapping two of them would still compile.
                builder.AddHive(Lens, Under, Accent, Cloth2);
                builder.Coat(0, .45f);
                // Passing Cloth2 for both colours gives a collar without a contrasting edge, where
                // Sela's and Starch's use Accent as the second.
                builder.AddCollar(Cloth2, Cloth2, 1.04f, .074f);
            },
        };
}
