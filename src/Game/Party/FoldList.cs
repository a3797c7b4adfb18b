/*
 * Shows a list of titles with folded texts inside a scroll view, which the extension method builds
 * together with the component. Folds are kept between calls and filled again, so their number only
 * grows.
 */
namespace Vortan.Game.Party;

/// <summary>Titles that open their texts: <c>folds.Show([("Title", "Text")]);</c></summary>
public sealed class FoldList : Component, IFillsRoom
{
    private readonly List<TextPulldown> folds = [];

    public required ScrollView scroll { get; init; }
    public required UiKit ui { get; init; }
    public required float width { get; init; }

    public void Show(IEnumerable<(string Title, string Detail)> entries)
    {
        var count = 0;
        foreach (var (title, detail) in entries)
        {
            // A fold is made only when the kept ones run out, so each entry's index is also its
            // fold's index.
            if (count == folds.Count)
            {
                var made = ui.Pulldown(width);
                made.Detail.Color = Style.Color(Tint.Text);
                made.Owner.SetParent(scroll.Content.Owner, keepWorld: false);
                folds.Add(made);
            }
            folds[count].Owner.Active = true;
            folds[count++].Setting(title, detail);
        }
        // After five entries, a call with three hides the folds at 3 and 4. An empty call hides
        // them all.
        foreach (var fold in folds.Skip(count))
            fold.Owner.Active = false;
        scroll.NormalizedPosition = default;
    }

    public void SetHeight(float height) => Owner.Rect.Height = height;
}

public static class FoldLists
{
    public static FoldList Folds(this UiKit ui, float width)
    {
        var scroll = ui.Scroll(width, 900, 12);
        return scroll.Owner.Add(
            new FoldList
            {
                scroll = scroll,
                ui = ui,
                width = width - 24,
            }
        );
    }
}
