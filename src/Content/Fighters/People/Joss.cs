/*
 * Supplies Joss as data: a cast card, voice and plan, a set of battle effects and a full look. The
 * members override Person with expression bodies, so each read builds its value anew and the class
 * holds no state. The battle side leans on shots: the card's style, the reserve, the button and
 * three of the five talent entries deal with them. Design is the visual side; its Dress callback
 * runs later, when a builder is handed to it, and works through that builder from top to bottom.
 */
using Vortan.Content.Battle;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Battle.Moments;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>Short hair and two scarf tails, all blown to one side.</summary>
internal sealed class Joss : Person
{
    public override CastMember Card => new(13, "Joss", Wind.Leaf, 1, Style.Shot, Build.Hero, Home.Harbour, Calling.Courier);
    public override Gender Gender => Gender.Man;
    public override string Voice => "flint";
    public override string Plan => "Trickster";
    public override Deed Reserve => ShotUp.By(1);
    public override AbilityDesign Button => Good("Right Behind You", "すぐうしろに", ShotUp.By(25).For(Long));

    /// <summary>
    /// Two entries hang on TakesOver, and both use For(8), so the stronger and the cheaper shots
    /// run out together; change one duration and they drift apart. A fallen mate gives
    /// Charge.By(40), as much as eight of the Charge.By(5) steps.
    /// </summary>
    public override AbilityDesign Talent =>
        new(
            "Forwarded",
            "転送済み",
            TakesOver.Do(ShotUp.By(20).For(8)),
            EndOf(1).Do(Charge.By(5)),
            MateFalls.Do(Charge.By(40)),
            HitsWithShot.Do(HitsOthersToo.By(10).On(Whom.OpponentBench)),
            TakesOver.Do(CheaperShots.By(5).For(8))
        );

    public override FighterDesign Design =>
        new()
        {
            Hat = FighterDesign.LooseHat,
            Colors = new FighterColors
            {
                Skin = 0xF2C6A0,
                Hair = 0x5B3563,
                HairTip = 0x7FD6C2,
                Cloth = 0x1F8E93,
                Cloth2 = 0xF3E9D6,
                Accent = 0xF2704E,
                Metal = 0xF0C65A,
                Trousers = 0x4E60A8,
                Under = 0x18364A,
                Boots = 0x46508A,
                Gloves = 0xF2C6A0,
            },
            Proportions = Proportions.Slight,
            Face = Faces.Heron with
            {
                Iris = 0x5A7FA6,
                EyeWidth = 4.2f,
                EyeDistance = 4.0f,
                IrisSize = .94f,
                Marks = FaceMark.Freckles | FaceMark.Gap,
                Pride = Mouth.Grin,
                LaughsWithOpenEyes = true,
            },
            Headroom = .04f,
            Temper = Temper.Steady with
            {
                Stance = new(Feet.LeaningBack, Arms.RightOnHip, Gaze.ToLeft, Breath.Even, Fidget.Gesture(PicturePoses.Lookout)),
                Blows = Blows.Kicks,
                Picture = PicturePoses.Lookout,
                Finale = new ByReturn(),
                Climax = new TwoPosts(),
                Greeting = Greetings.Salute,
                Special = Openings.Run,
                Ultimate = Openings.Brim,
            },
            Portrait = ScenePoses.Happy with { Expression = Expression.Smile },
            Dress = builder =>
            {
                builder.AddHead();
                builder.Cut = new()
                {
                    Front = Front.Buttoned,
                    Waist = Waistband.Ring,
                    Sleeves = Sleeves.Rolled,
                    Hands = Handwear.Bare,
                    Stockings = Cloth2,
                };
                // The shaft uses Cloth2, the same entry as the stockings, so the leg runs on in
                // one colour and the toe alone shows Boots.
                builder.Shoes = new BootStyle
                {
                    Top = 3.5f,
                    Color = Cloth2,
                    Toe = Boots,
                };
                builder.Patterns.Add(c =>
                {
                    c.Shape(Ink.Pale, Motifs.Letter, c.Hip + new Vector2(.022f, -.150f) * c.Size, .046f, -10);
                    // Both bounds are measured from the knee and scaled by c.Size, so the stripes
                    // follow the leg. At size 1 they fill a band .04 high, from .10 to .06 off the
                    // knee.
                    c.Stripes(Ink.Accent, c.Knee.Y - .10f * c.Size, c.Knee.Y - .06f * c.Size, 2, .014f);
                });
                builder.WindSwept();
                builder.AddPeakedCap(Cloth, Accent, Cloth2);
                builder.Vest(.5f);
                builder.AddScarf(Accent, Cloth2);
                // This pouch and the next differ only in the sign of .20, which sets one on each
                // side; change both calls to keep the pair even.
                builder.AddPouch(2.55f, .20f, Boots, Metal, 1.2f);
                builder.AddPouch(2.55f, -.20f, Boots, Metal, 1.2f);
                builder.AddChestStrap(Side.Left, Boots);
            },
        };
}
