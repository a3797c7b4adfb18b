using Vortan.Battle.Btl;

namespace Vortan.Game.Battle;

/// <summary>How the display shows an ailment.</summary>
/// <param name="Sign">Stands beside the fighter's health.</param>
/// <param name="Mark">The effect on the body; none where the pose says enough.</param>
/// <param name="Height">Of the mark, from the chest.</param>
public readonly record struct AilmentLook(string Sign, string? Mark, float Height = 0)
{
    /// <summary>By ailment. With its length written out, this doesn't build until a new one has a row.</summary>
    public static AilmentLook[] All { get; } =
        new AilmentLook[(int)CharacterAilment._Num]
        {
            new("YEL", "Status_Paralyze"),
            new("special", "Status_Faint", .75f),
            new("BLU", "Status_Poison", .2f),
            new("burst", "Status_Bleeding"),
            new("lock", "Status_Bind", -.1f),
            new("eye", "Status_Flash", .4f),
            new("special", "Status_Faint", .75f),
        };
}
