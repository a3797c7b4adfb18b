using Vortan.Game.Fighters;

namespace Vortan.Game.Shell;

/// <summary>The way to a fighter's page from everywhere.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Shows a fighter over the present screen.</summary>
    public SceneRequest OpenDetailedScene(int characterId, Action? closeFinish = null) =>
        OpenScene("CharacterDetailed", onLoad: () => ((CharacterDetailed)piledScene!).Setting(characterId), closeFinish: closeFinish);
}
