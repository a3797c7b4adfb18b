using Vortan.Content.Battle;
using Vortan.Content.Motions;
using Vortan.Content.World;
using static Vortan.Content.Battle.Effects;
using static Vortan.Content.Fighters.Palette;

namespace Vortan.Content.Fighters.People;

/// <summary>A sack on a pole, for practice and missing fighters.</summary>
internal sealed class StrawSam : Person
{
    /// <summary>
    /// The initializer sets IsDrawn to false after the constructor has run, overriding whatever the
    /// constructor left there.
    /// </summary>
    public override CastMember Card =>
        new(Cast.Dummy, "StrawSam", Wind.Spark, 0, Style.Guard, Build.Tall, Home.Meadow, Calling.Keeper) { IsDrawn = false };
    public override Gender Gender => Gender.Unknown;
    public override string Voice => "flint";
    public override string Plan => "Novice";
    public override Deed Reserve => HealingUp.By(1);
    public override AbilityDesign Button => Good("Stuffed", "わら入り", Heal.By(1));

    /// <summary>
    /// Proportions and Face are built from new objects, so values not listed are the types'
    /// defaults and not those of a human preset. Temper.Heavy is taken unchanged.
    /// </summary>
    public override FighterDesign Design =>
        new()
        {
            Headroom = .08f,
            Colors = new FighterColors
            {
                Skin = 0xE2C48E,
                Hair = 0xE8C860,
                Cloth = 0xB98F56,
                Cloth2 = 0xE8C860,
                Accent = 0x8A5A34,
                Metal = 0xC9A86A,
                Trousers = 0x8C7048,
                Under = 0xC9A86A,
                Boots = 0x7A5A38,
            },
            Proportions = new Proportions
            {
                Head = 1.2f,
                ShoulderWidth = .95f,
                Waist = 1.1f,
                UpperArm = .9f,
                Hand = 1.1f,
            },
            Face = new FaceStyle
            {
                IsSack = true,
                Head = new()
                {
                    Jaw = 1.15f,
                    Chin = 1.6f,
                    Nose = new(1, .6f, 0),
                },
            },
            Temper = Temper.Heavy,
            Dress = builder =>
            {
                // Cut, Shoes and Patterns are left alone here, so the builder's own starting
                // values stand.
                builder.AddHead();
                builder.HairCap(.122f);
                builder.AddWideHat(Cloth2, Metal, Accent);
                builder.Robe(.42f);
                builder.AddPole(Accent, strap: Boots);
            },
        };
}
