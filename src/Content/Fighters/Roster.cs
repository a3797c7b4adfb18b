using Vortan.Content.Geometry;
using Vortan.Content.Motions;
using Vortan.Data.Player;
using static Vortan.Content.Fighters.Palette;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>All fighters, by card number. Each has one bold silhouette, three main colours and one accent.</summary>
public static class Roster
{
    public static readonly IReadOnlyList<FighterDesign> All =
    [
        Harbour.Wren(),
        Quarry.Bram(),
        Harbour.Ione(),
        Harbour.Tovi(),
        Lantern.Kesh(),
        Lantern.Maro(),
        Meadow.Sela(),
        Lantern.Okka(),
        Quarry.Dax(),
        Frost.Neri(),
        Gate.Rook(),
        Harbour.Pim(),
        Harbour.Joss(),
        Quarry.Gorse(),
        Lantern.Tansy(),
        Frost.Sabeth(),
        Harbour.Brill(),
        Gate.Toll(),
        Meadow.Hester(),
        Harbour.Cob(),
        Gate.Sumac(),
        Meadow.Alder(),
        Frost.Vane(),
        Meadow.Lull(),
        Quarry.Skep(),
        Frost.Gloam(),
        Gate.Wherry(),
        Lantern.Nettle(),
        Quarry.Dulcie(),
        Frost.Cicely(),
        Gate.Starch(),
        Meadow.Hark(),
    ];

    /// <summary>The hero's forms; they share her number.</summary>
    public static readonly IReadOnlyList<FighterDesign> Forms = [HeroForms.Windborne(), HeroForms.Stormborne()];

    /// <summary>The hero, in each form and all clothes, for cards and faces.</summary>
    public static readonly IReadOnlyList<FighterDesign> Dressed =
    [
        .. Forms.Prepend(All[0]).SelectMany(static design => design.Wardrobe.Where(static clothes => !clothes.IsUsual).Select(design.In)),
    ];

    /// <summary>A sack on a pole, for practice and missing fighters.</summary>
    public static readonly FighterDesign StrawSam = new()
    {
        Id = 9999,
        Name = "StrawSam",
        Attribute = "GRN",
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
            builder.AddHead();
            builder.HairCap(.122f);
            builder.AddWideHat(Cloth2, Metal, Accent);
            builder.Robe(.42f);
            builder.AddPole(Accent, strap: Boots);
        },
    };

    /// <summary>Opponents that players can't get.</summary>
    public static readonly IReadOnlyList<FighterDesign> Giants = [Parade.Postman(), Parade.Cook(), Parade.Captain()];

    /// <summary>The straw man replaces unknown fighters.</summary>
    public static FighterDesign Get(int id) => All.Concat(Giants).FirstOrDefault(d => d.Id == id) ?? StrawSam;

    public static FighterDesign Get(string name) =>
        All.Concat(Giants).Concat(Forms).Concat(Dressed).FirstOrDefault(d => d.Name == name) ?? StrawSam;
}
