using Vortan.Game.Fighters;

namespace Vortan.Game.Growth;

/// <summary>Whose boards does the player want to open?</summary>
public sealed class SoulBoostCharacterSelect(PageFrame frame) : MenuPage(frame)
{
    public required CharacterSelectList fighters { get; init; }

    [Screen("SoulBoostCharacterSelect", Header = Header.Type.FullCoin)]
    private static SceneObject View(UiKit ui)
    {
        SoulBoostCharacterSelect screen = null!;
        var fighters = ui.Fighters(
            new()
            {
                WithParty = true,
                Press = unit => screen.Run(screen.Choose(unit.Id)),
                Mark = (unit, icon) =>
                    icon.Numbers(Words.Of(screen.World, Texts.Slb.OpenBoard, unit.Owned!.boost.Count))
                        .Pale(!SoulBoostBoardScene.IsOpenFor(unit.Id)),
            }
        );
        return ui.Page(Texts.Slb.WhoGrows, frame => screen = new SoulBoostCharacterSelect(frame) { fighters = fighters }, fighters);
    }

    private IEnumerator Choose(int fighter)
    {
        if (SoulBoostBoardScene.IsOpenFor(fighter))
            yield return Root.VisitBoards(fighter);
        else
            yield return Root.Notice(Words.Of(World, Kind.TRL, 6300));
    }

    protected override void Show()
    {
        fighters.Refresh();
        if (SoulBoostBoardScene.IsInLesson(CharacterID.Ondri_01_9000))
            Count = Words.Of(World, Kind.TRL, 6300);
    }
}
