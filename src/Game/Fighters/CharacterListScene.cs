namespace Vortan.Game.Fighters;

/// <summary>Everybody there is: the player's fighters, and those whose ribbons he still collects.</summary>
public sealed class CharacterListScene(PageFrame frame) : MenuPage(frame)
{
    public required CharacterSelectList fighters { get; init; }

    [Screen("CharacterListScene")]
    private static SceneObject View(UiKit ui)
    {
        var fighters = ui.Fighters(new() { WithMissing = true, WithParty = true });
        return ui.Page(Texts.Com.AllFighters, frame => new CharacterListScene(frame) { fighters = fighters }, fighters);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        fighters.Model.Changed += () => Count = fighters.Found;
    }

    protected override void Show() => fighters.Refresh();
}
