/*
 * Shows the choice of an EquipListWindow as a shelf of icons. The extension method builds as many
 * icons as can ever be needed and ties each to its place; Show then fills them, so that icon i
 * stands for entry i of list.Model.Chosen. The choice itself is kept only in the list's model, so
 * Show has to run again after it changes.
 */
namespace Vortan.Game.Equipment;

/// <summary>
/// All pieces that are chosen in a list, also those that its filter hides. A tap takes one back, holding it opens its page:
/// <c>chosen.Show(places: 10)</c>.
/// </summary>
public sealed class ChosenPieces : Component
{
    internal const int Columns = 10,
        Size = 94,
        Gap = 9;

    public required EquipListWindow list { get; init; }
    public required FrameIcon[] icons { get; init; }
    public required SceneObject[] lines { get; init; }

    /// <param name="places">How many can be chosen; those without a piece stay free.</param>
    public void Show(int places)
    {
        var chosen = list.Model.Chosen;
        foreach (var (i, line) in lines.Index())
            line.Active = i * Columns < places;
        // Each visible line counts with a gap and the last gap is taken off: one line is 103 - 9 =
        // 94 high, two are 206 - 9 = 197.
        Owner.Rect.Height = lines.Count(static line => line.Active) * (Size + Gap) - Gap;
        foreach (var (i, icon) in icons.Index())
        {
            icon.button!.raycastField!.IsTouchTarget = i < chosen.Count;
            if (i < chosen.Count)
                icon.ShowPiece(chosen[i].Item);
            else
                icon.ShowEmpty();
        }
    }

    internal void TakeBack(int place)
    {
        // Choosing a piece that is already chosen takes it back.
        if (place < list.Model.Chosen.Count)
            list.Model.Choose(list.Model.Chosen[place]);
    }

    internal void OpenPage(int place)
    {
        if (place < list.Model.Chosen.Count)
            list.OpenPage(list.Model.Chosen[place], isAlone: true);
    }
}

public static class ChosenPiecesParts
{
    /// <param name="most">How many can be chosen at most.</param>
    public static ChosenPieces ChosenPieces(this UiKit ui, EquipListWindow list, int most)
    {
        // Within this class the bare name ChosenPieces means the method, so the constants are
        // reached through the namespace.
        const int Step = Equipment.ChosenPieces.Size + Equipment.ChosenPieces.Gap;
        FrameIcon[] icons = [.. Enumerable.Range(0, most).Select(_ => ui.FrameIcon(Equipment.ChosenPieces.Size))];
        SceneObject[] lines =
        [
            .. icons
                .Chunk(Equipment.ChosenPieces.Columns)
                .Select(line => ui.Row(Equipment.ChosenPieces.Gap, [.. line.Select(static icon => (Element)icon)])),
        ];
        var shelf = ui.Node("chosen", Equipment.ChosenPieces.Columns * Step, Equipment.ChosenPieces.Size);
        foreach (var (i, line) in lines.Index())
        {
            line.SetParent(shelf);
            UiKit.TopLeft(line, 0, i * Step);
        }
        var chosen = shelf.Add(
            new ChosenPieces
            {
                list = list,
                icons = icons,
                lines = lines,
            }
        );
        foreach (var (i, icon) in icons.Index())
        {
            // Each pass of foreach has its own i, so every handler keeps the place of its icon.
            icon.SetOnButtonPressEvent(_ => chosen.TakeBack(i));
            icon.SetOnLongPressEvent(_ => chosen.OpenPage(i));
        }
        return chosen;
    }
}
