/*
 * Fills a picture and two texts from one fighter's id, while the limited label is switched
 * separately through isLimitedActive.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.Widgets;

/// <summary>A fighter's large picture with name and title.</summary>
public sealed class SimpleDetailedCreate : Component
{
    public required ArtView character { get; init; }
    public required TextExpansion mainName { get; init; }
    public required TextExpansion subName { get; init; }
    public required SceneObject limitedLabel { get; init; }

    public bool isLimitedActive
    {
        set => limitedLabel.Active = value;
    }

    public void Setup(int characterId, bool isAwakened = false)
    {
        // Only the picture depends on isAwakened; both texts are looked up by the id alone.
        character.Show(CharacterDetailedHolder.GetCard(characterId, isAwakened));
        mainName.UpdateLocalize(Kind.CHARACTER_NAME, characterId);
        subName.UpdateLocalize(Kind.CHARACTER_STATNAME, characterId);
    }
}
