using Vortan.Data.Master;

namespace Vortan.Data.Player;

/// <summary>
/// How the player's own fighter looks: what she wears, which form she takes, and whose great art she has borrowed. Bodies, cards and
/// faces ask here, so that the player meets the same person everywhere.
/// </summary>
public readonly record struct HeroLook(int Costume, int Accessory, int Form, int Arts)
{
    /// <summary>The clothes and the goggles in which everybody knows her.</summary>
    public const int Usual = 1;

    private static readonly HeroLook plain = new(Usual, Usual, 0, CharacterID.Ondri_01_9000);

    private static UserData.UserUnit.AvatarInfo? Avatar => UserDataRoot.IsExist ? UserDataRoot.Instance.UserData.unit.avatarInfo : null;

    public static HeroLook Now =>
        Avatar is { } avatar
            ? new(
                Math.Max(Usual, avatar.costumeId),
                Math.Max(Usual, avatar.accessoryId),
                avatar.FormId,
                avatar.InheritCharacterId is > 0 and var lender ? lender : CharacterID.Ondri_01_9000
            )
            : plain;

    /// <summary>Nobody but the hero ever changes.</summary>
    public static HeroLook Of(int fighter) => fighter == CharacterID.Ondri_01_9000 ? Now : plain;

    /// <summary>What a costume colours. The second palette of every body is that of the second side, so the others keep their numbers.</summary>
    public static int PaletteOf(int costume) => costume <= Usual ? 0 : costume;

    public int Palette => PaletteOf(Costume);

    /// <summary>What the names of her pictures end with.</summary>
    public string Mark => MarkOf(Form, new(Costume, Accessory));

    /// <summary>Empty for her usual self, whose pictures are named like everybody's.</summary>
    public static string MarkOf(int form, Clothes clothes) => (form > 0 ? $"_{form}" : "") + clothes.Mark;
}

/// <summary>What somebody has put on, as the tables number it; 0 or <see cref="HeroLook.Usual"/> is what everybody knows him in.</summary>
/// <param name="IsOpposite">He meets himself in the same clothes, so he wears them in other colours.</param>
public readonly record struct Clothes(int Costume, int Accessory, bool IsOpposite = false)
{
    public bool IsUsual => Costume <= HeroLook.Usual && Accessory <= HeroLook.Usual;

    public const string OppositeMark = "_opposite";

    public bool IsSameOutfit(Clothes other) => Math.Max(HeroLook.Usual, Costume) == Math.Max(HeroLook.Usual, other.Costume);

    /// <summary>What the names of his pictures end with.</summary>
    public string Mark =>
        IsOpposite ? OppositeMark
        : IsUsual ? ""
        : $"_{Math.Max(HeroLook.Usual, Costume)}_{Math.Max(HeroLook.Usual, Accessory)}";
}
