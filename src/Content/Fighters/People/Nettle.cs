/*
 * Describes one fighter who supports her side with healing, energy and cards. Identity and
 * abilities are properties evaluated on each read, with nothing stored. Talent mixes effects set
 * off by the clock with others set off by events in the fight. Design holds the looks, mostly as
 * changes to shared presets, and its Dress lambda builds the figure when called with a builder,
 * ending with the teapot.
 */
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

/// <summary>Eighty, as high as a table, and never without enough tea for one more.</summary>
internal sealed class Nettle : Person
{
    public override CastMember Card => new(28, "Nettle", Wind.Tide, 1, Style.Balance, Build.Small, Home.Lantern, Calling.Keeper);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "cloud";
    public override string Plan => "Trickster";
    public override Deed Reserve => HealingUp.By(4);
    /// <summary>
    /// The first effect names the whole team as its target, while Charge and HealBySpecials name
    /// none and so keep the default target of the effect. Only HealBySpecials is given a duration.
    /// </summary>
    public override AbilityDesign Button =>
        Good("Second Cup", "二杯目", Heal.By(6).On(Whom.Team), Charge.By(15), HealBySpecials.By(0).For(Long));

    /// <summary>
    /// The two After entries are separate, so the heal at 20 does not delay the cards at 40. The
    /// text of StepsInForPartner is written by hand and repeats the numbers of its effects, 5 for
    /// the heal and 10 for the energy, in English and Japanese. Change the numbers in all three
    /// places.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "It Has to Draw",
            "蒸らし時間",
            After(20).Do(Heal.By(5).On(Whom.Team)),
            After(40).Do(Draw.By(2)),
            StepsInForPartner
                .Do(Heal.By(5).On(Whom.Partner), Charge.By(10).On(Whom.BothPartners))
                .Says(
                    "In Tandem, on stepping in for the partner: heals the partner by 5%, and both gain 10 energy.",
                    "タンデムで相棒をかばったとき：相棒の体力5%回復、2人とも気力+10。"
                ),
            HitsWithSpecial.Do(StopMending.By(0))
        );

    /// <summary>
    /// Head is a new object, so nothing of the head in Faces.Owl remains and each measure not
    /// listed falls back to its default; the rest of the face still starts from the preset.
    /// Greeting and Entrance are not named and come from Temper.Lively, and Portrait keeps the
    /// default of the design. Gloves repeats Skin, 0xE8BC9C, and must change with it.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Tread = Tread.Soft,
            Headroom = .13f,
            Colors = new FighterColors
            {
                Skin = 0xE8BC9C,
                Hair = 0x8E94AC,
                HairTip = 0xD8DCEA,
                Cloth = 0xC2477E,
                Cloth2 = 0xFFF3E2,
                Accent = 0xF2BE4A,
                Metal = 0xF6F4FF,
                Trousers = 0x4E5E96,
                Under = 0x7E2E5C,
                Boots = 0x7A4A5A,
                Gloves = 0xE8BC9C,
                Lens = 0x4A7AD6,
                LensGloss = .3f,
            },
            Proportions = Proportions.Old with { Height = .78f, Head = 1.46f, Bust = .4f },
            Face = Faces.Owl with
            {
                Head = new()
                {
                    Width = .99f,
                    Length = .98f,
                    Jaw = .98f,
                    Chin = .8f,
                    ChinOut = .9f,
                    Cheeks = 1,
                    Ears = 1.2f,
                    Nose = new(1.1f, 1.1f, 1.6f, .6f),
                },
                Iris = 0x3E7AB0,
                EyeWidth = 4.8f,
                EyeHeight = 3.6f,
                EyeDistance = 4.6f,
                Tilt = .5f,
                Flat = .5f,
                Under = .4f,
                Fold = .8f,
                IrisSize = .92f,
                Lashes = .5f,
                Flicks = .3f,
                BrowThickness = .8f,
                BrowArch = 1.5f,
                BrowLength = .8f,
                Blush = 1,
                Lips = 0xB83A5A,
                MouthWidth = 2.8f,
                Years = 1,
                Rest = new(.86f, .75f, .5f, .95f, Mouth.Firm, .2f, Skew: .6f),
                Pride = Mouth.Smirk,
            },
            Temper = Temper.Lively with
            {
                Stance = new(Feet.Bent, Arms.OnHips, Gaze.High, Breath.Quick, Fidget.TapsFoot),
                Blows = Blows.Hands,
                Picture = PicturePoses.ThereYouAre,
                Finale = new OneLumpOrTwo(),
                Climax = new StormInATeacup(),
                Triumph = ScenePoses.Planted with { Expression = Expression.Joy },
                Special = Openings.Finger,
                Ultimate = Openings.Knee,
            },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Wrapped,
                    Waist = Waistband.Sash,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                };
                // Height and main colour are left to the defaults of BootStyle; only the lacing
                // and a cuff in Cloth2 are chosen.
                builder.Shoes = new BootStyle { Form = Shoe.Laced, Cuff = Cloth2 };
                builder.Patterns.Add(c =>
                {
                    // The two hems share the 10, while the second sits at .64 instead of .80 and
                    // uses .03 instead of .06. Change the 10 in both calls to keep the rows
                    // matched.
                    c.Hem(Ink.Pale, Motifs.Petal, 10, .06f, .80f);
                    c.Hem(Ink.Accent, Motifs.Diamond, 10, .03f, .64f);
                });
                builder.HairCap(.130f);
                builder.Wings();
                // Metal is passed to the cosy here and to the teapot at the end, so one number
                // colours parts of both.
                builder.AddTeaCosy(Cloth2, Cloth, Metal);
                builder.Coat(0, .2f);
                // Only the trim is named, so the skirt's own colour and lean stay at the method's
                // defaults.
                builder.AddSkirt(.44f, trim: Cloth2);
                builder.AddNeckRoll(Cloth2, 1.02f, .026f);
                // Lens (0x4A7AD6) serves the teapot here and no other call in this Dress, so that
                // number can be changed without touching her clothes.
                builder.AddTeapot(Metal, Lens, Accent);
            },
        };
}
