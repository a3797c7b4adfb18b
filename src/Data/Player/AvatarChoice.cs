namespace Vortan.Data.Player;

/// <summary>How a player's hero looks in battle.</summary>
/// <param name="FormId">The chosen form, 0 for none.</param>
/// <param name="InheritedArtsId">The borrowed special art, 0 for the hero's own.</param>
/// <param name="PartsIds">Clothes, by <see cref="UserData.UserUnit.AvatarInfo.CustomizeType"/>. Empty for the usual ones.</param>
public readonly record struct AvatarChoice(int FormId = 0, int InheritedArtsId = 0, IReadOnlyList<int>? PartsIds = null)
{
    public Clothes Clothes =>
        new(Part(UserData.UserUnit.AvatarInfo.CustomizeType.Costume), Part(UserData.UserUnit.AvatarInfo.CustomizeType.Accessar2));

    private int Part(UserData.UserUnit.AvatarInfo.CustomizeType part) => PartsIds?.ElementAtOrDefault((int)part) ?? 0;
}
