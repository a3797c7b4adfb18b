/*
 * Pages through the whole roster: View builds a list that includes fighters still missing, Show
 * refreshes it, and the page's Count follows the number found.
 */
using Vortan.Game.Party;

namespace Vortan.Game.Fighters;

/// <summary>All fighters: the player's own, and those that can still be collected.</summary>
public sealed class CharacterListScene(PageFrame frame) : MenuPage(frame)
{
    public required CharacterSelectList fighters { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<CharacterTop>();

    [Screen("CharacterListScene")]
    private static SceneObject View(UiKit ui)
    {
        var fighters = ui.Fighters(new() { WithMissing = true });
        return ui.Page(Texts.Com.AllFighters, frame => new CharacterListScene(frame) { fighters = fighters }, fighters);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Count is written nowhere else here, so it stays as it was until the model reports a
        // change.
        fighters.Model.Changed += () => Count = fighters.Found;
    }

    protected override void Show() => fighters.Refresh();
}
