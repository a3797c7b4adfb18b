namespace Vortan.Data.Player;

/// <summary>How a player sends his own fighter into battle, whoever looks on.</summary>
/// <param name="FormId">The form that he has chosen, 0 for none.</param>
/// <param name="InheritedArtsId">The special arts that the fighter has borrowed, 0 for his own.</param>
/// <param name="PartsIds">What he wears, by <see cref="UserData.UserUnit.AvatarInfo.CustomizeType"/>. Nothing for the usual.</param>
public readonly record struct AvatarChoice(int FormId = 0, int InheritedArtsId = 0, IReadOnlyList<int>? PartsIds = null)
{
    public Clothes Clothes =>
        new(Part(UserData.UserUnit.AvatarInfo.CustomizeType.Costume), Part(UserData.UserUnit.AvatarInfo.CustomizeType.Accessar2));

    private int Part(UserData.UserUnit.AvatarInfo.CustomizeType part) => PartsIds?.ElementAtOrDefault((int)part) ?? 0;
}
