using Vortan.Data.Master;

namespace Vortan.Data.Characters;

/// <summary>Each attribute is a tag too, so that abilities and rules can name it like any other.</summary>
public static class CharacterInfo
{
    private const int ElementIdAndAttributeIdDifferenceValue = 15000,
        MostAttributes = 100;

    public static CharacterAttribute ElementIdToCharacterAttribute(int elementId) =>
        (CharacterAttribute)(elementId - ElementIdAndAttributeIdDifferenceValue);

    public static int CharacterAttributeToElementId(CharacterAttribute attribute) =>
        (int)attribute + ElementIdAndAttributeIdDifferenceValue;

    internal static bool IsAttribute(int elementId) =>
        ElementIdToCharacterAttribute(elementId) is >= 0 and < (CharacterAttribute)MostAttributes;
}
