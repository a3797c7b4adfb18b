using Vortan.Rules.Master;

namespace Vortan.Data.Characters;

/// <summary>Each attribute is a tag too, so that abilities and rules can name it like any other.</summary>
public static class CharacterInfo
{
    /// <summary>
    /// Tags of fighters and their names: each kind of property begins at one of these numbers. Fighters are searched by them, too.
    /// </summary>
    public const int FirstGender = 10000,
        FirstRarity = 12000,
        FirstStyle = 13000,
        FirstWind = 15000,
        FirstHome = 20000;

    private const int MostAttributes = 100;

    public static CharacterAttribute ElementIdToCharacterAttribute(int elementId) => (CharacterAttribute)(elementId - FirstWind);

    public static int CharacterAttributeToElementId(CharacterAttribute attribute) => (int)attribute + FirstWind;

    internal static bool IsAttribute(int elementId) =>
        ElementIdToCharacterAttribute(elementId) is >= 0 and < (CharacterAttribute)MostAttributes;
}
