namespace Vortan.Game.Widgets;

/// <summary>Titles below each other, each of which opens its text or its rows.</summary>
public sealed class FoldList : Component, IFillsRoom
{
    private readonly List<TextPulldown> folds = [];

    /// <summary>Builds a further fold.</summary>
    public required Func<TextPulldown> Make { get; init; }
    public required ScrollView View { get; init; }

    /// <inheritdoc cref="TextPulldown.Moves"/>
    public bool Moves { get; set; }

    /// <summary>Called with a fold's place and content each time it opens. Then it can be opened without a text, too.</summary>
    public Action<int, SceneObject>? Opened { get; set; }

    /// <summary>All of them begin closed.</summary>
    public void Show(IEnumerable<(string Title, string Detail)> texts)
    {
        var entries = texts.ToArray();
        while (folds.Count < entries.Length)
            folds.Add(MakeFold(folds.Count));
        foreach (var (i, fold) in folds.Index())
            if (fold.Owner.Active = i < entries.Length)
            {
                var (title, detail) = entries[i];
                fold.Setting(title, detail);
                fold.Moves = Moves;
                fold.mButton.Enable(fold.arrow.Active = detail != "" || Opened != null);
            }
        View.NormalizedPosition = default;
    }

    public void SetHeight(float height) => Owner.Rect.Height = height;

    private TextPulldown MakeFold(int place)
    {
        var fold = Make();
        fold.onOpen = () => Opened?.Invoke(place, fold.Content);
        // Dialogs are of paper. On pages, the texts lie on whatever is behind.
        if (Owner.GetInParents<DialogBase>() != null)
            fold.Detail.Color = Style.Color(Tint.Text);
        else
            fold.Detail.Style = fold.Detail.Style with { Outline = 4 };
        fold.Owner.SetParent(View.Content.Owner);
        return fold;
    }
}
