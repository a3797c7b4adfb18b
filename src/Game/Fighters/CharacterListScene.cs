using Vortan.Data.Rules;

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
        fighters.Model.Changed += () => Count = $"{fighters.Found}   {Stars}";
    }

    /// <summary>What is still to be reached with all of them.</summary>
    private string Stars =>
        Words.Of(
            World,
            Texts.Com.StarsOf,
            fighters.Model.All.Sum(static unit => unit.Rank),
            fighters.Model.All.Count * PlentyFunction.Z_RANK_MAX
        );

    protected override void Show() => fighters.Refresh();
}
