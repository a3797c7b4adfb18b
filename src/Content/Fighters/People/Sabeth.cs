/*
 * Defines a tall strike fighter whose abilities are built around dodging, answering and ending a
 * row. The talent only pairs moments with effects, and the battle code that reads it decides when
 * they run. Design starts from the Tall, Blade and Elegant presets and changes single values, then
 * leaves the clothes to the Dress callback. Nothing is stored between reads, so each reader gets a
 * freshly built ability or design.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Long legs, long plait, long bow.</summary>
internal sealed class Sabeth : Person
{
    public override CastMember Card => new(16, "Sabeth", Wind.Swirl, 1, Style.Strike, Build.Tall, Home.Frost, Calling.Duellist);
    public override Gender Gender => Gender.Woman;
    public override string Voice => "cloud";
    public override Deed Reserve => CriticalUp.By(1);
    public override AbilityDesign Button => Good("Your Move", "そちらの番", DodgeUp.By(50).For(Long));

    /// <summary>
    /// Do takes its effects as an ordered list, and Ask(1) stands ahead of the heal at the end of a
    /// row, so keep that order when adding to it. GatherDamage is marked Quietly, while AlsoSays
    /// adds wording in both languages to the dodge line; neither text follows by itself if an
    /// effect changes.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "After the Bow",
            "礼のあとで",
            Enters.Do(Steps.GatherDamage).Quietly,
            Dodges.Do(NextArtsUp.By(25)).AlsoSays("Also strikes back from behind.", "背後から打ち返す。"),
            Answers.Do(Sting.By(2)),
            EndsRow.Do(Steps.Ask(1), HealPartOfLoss.By(10))
        );

    public override FighterDesign Design =>
        new()
        {
            Colors = new FighterColors
            {
                Skin = 0xF5D3BE,
                Hair = 0xA9BEDC,
                HairTip = 0x5E78C4,
                // White took her skin's colour in the evening.
                Cloth = 0xA896E4,
                Cloth2 = 0xF4F1F7,
                Accent = 0x5B3C94,
                Metal = 0xE8C77A,
                Trousers = 0x54489C,
                Under = 0x4C3A88,
                Boots = 0x6E4CB0,
            },
            Proportions = Proportions.Tall with { Height = 1.07f, Head = 1.04f, Bust = .7f },
            Face = Faces.Blade with
            {
                Iris = 0x8A5BD0,
                Lips = 0xC85A8A,
                Shadow = 0xB48AD0,
                Marks = FaceMark.Mole,
                LaughsWithOpenEyes = true,
            },
            Temper = Temper.Elegant with
            {
                Stance = new(Feet.SideOn, Arms.OneBehind, Gaze.Ahead, Breath.Still, Fidget.Nods),
                Picture = PicturePoses.AfterYou,
                // A lower bow would hide the face.
                Triumph = ScenePoses.SmallBow,
                Special = Openings.Finger,
                Ultimate = Openings.Shoulder,
                Finale = new LongStem(),
                Climax = new AllPetals(),
            },
            Portrait = ScenePoses.HandOnHeart,
            Dress = builder =>
            {
                builder.AddHead();
                // Assigns a whole new cut, so details left out, such as a pattern of their own,
                // fall back to the type's defaults and not to an earlier value.
                builder.Cut = new()
                {
                    Front = Front.Plain,
                    Waist = Waistband.Corset,
                    Sleeves = Sleeves.Wide,
                    Hands = Handwear.Bare,
                };
                // Toe and Cuff take palette names instead of fresh hex numbers, which ties the
                // shoes to the rest of the outfit when it is recoloured.
                builder.Shoes = new BootStyle
                {
                    Form = Shoe.Pointed,
                    Top = 2.15f,
                    Toe = Boots,
                    Cuff = Cloth2,
                };
                builder.Patterns.Add(c =>
                {
                    c.Hem(Ink.Accent, Motifs.Petal, 7, .12f, .72f);
                });
                // Over her collar.
                builder.Braid(.80f, .10f);
                // The plait and the hair on the head are separate calls; removing this one would
                // leave Braid without the combed-back hair that goes with it.
                builder.CombedBack();
                builder.Coat(.80f, 0, CoatCut.Swallow);
                // Neck roll and petal collar share Cloth2, so a new shade there changes both at
                // once.
                builder.AddNeckRoll(Cloth2, 1.02f, .022f);
                builder.AddPetalCollar(Cloth, Cloth2);
            },
        };
}
