namespace Vortan.Data.Player;

/// <summary>How the hero looks: clothes, form and borrowed special art. Bodies, cards and faces all ask here.</summary>
public readonly record struct HeroLook(int Costume, int Accessory, int Form, int Arts)
{
    /// <summary>The usual clothes and goggles.</summary>
    public const int Usual = 1;

    private static readonly HeroLook plain = new(Usual, Usual, 0, CharacterID.Ondri_01_9000);

    private static UserData.UserUnit.AvatarInfo? Avatar => UserDataRoot.IsExist ? Here.Player.unit.avatarInfo : null;

    public static HeroLook Now =>
        Avatar is { } avatar
            ? new(
                Math.Max(Usual, avatar.costumeId),
                Math.Max(Usual, avatar.accessoryId),
                avatar.FormId,
                avatar.InheritCharacterId is > 0 and var lender ? lender : CharacterID.Ondri_01_9000
            )
            : plain;

    /// <summary>Only the hero's look can change.</summary>
    public static HeroLook Of(int fighter) => fighter == CharacterID.Ondri_01_9000 ? Now : plain;

    /// <summary>What a costume colours. The second palette of every body is that of the second side, so the others keep their numbers.</summary>
    public static int PaletteOf(int costume) => costume <= Usual ? 0 : costume;

    public int Palette => PaletteOf(Costume);

    /// <summary>Suffix of the names of her pictures.</summary>
    public string Mark => MarkOf(Form, new(Costume, Accessory));

    /// <summary>Empty for the usual look, whose pictures are named like other fighters'.</summary>
    public static string MarkOf(int form, Clothes clothes) => (form > 0 ? $"_{form}" : "") + clothes.Mark;
}

/// <summary>Clothes by their numbers in the tables; 0 or <see cref="HeroLook.Usual"/> is the usual look.</summary>
/// <param name="IsOpposite">Use the second colours, in a battle against the same fighter in the same clothes.</param>
public readonly record struct Clothes(int Costume, int Accessory, bool IsOpposite = false)
{
    public bool IsUsual => Costume <= HeroLook.Usual && Accessory <= HeroLook.Usual;

    public const string OppositeMark = "_opposite";

    public bool IsSameOutfit(Clothes other) => Math.Max(HeroLook.Usual, Costume) == Math.Max(HeroLook.Usual, other.Costume);

    /// <summary>Suffix of the names of the pictures.</summary>
    public string Mark =>
        IsOpposite ? OppositeMark
        : IsUsual ? ""
        : $"_{Math.Max(HeroLook.Usual, Costume)}_{Math.Max(HeroLook.Usual, Accessory)}";
}
