namespace Vortan.Game.Widgets;

/// <summary>Titles below each other, each of which opens its text.</summary>
public sealed class FoldList : Component, IFillsRoom
{
    private readonly List<TextPulldown> folds = [];

    /// <summary>Builds a further fold.</summary>
    public required Func<TextPulldown> Make { get; init; }
    public required ScrollView View { get; init; }

    /// <summary>All of them begin closed.</summary>
    public void Show(IReadOnlyList<(string Title, string Text)> texts)
    {
        while (folds.Count < texts.Count)
        {
            folds.Add(Make());
            folds[^1].Owner.SetParent(View.Content.Owner, keepWorld: false);
        }
        foreach (var (i, fold) in folds.Index())
            if (fold.Owner.Active = i < texts.Count)
                fold.Setting(texts[i].Title, texts[i].Text);
        View.NormalizedPosition = default;
    }

    public void SetHeight(float height) => Owner.Rect.Height = View.Owner.Rect.Height = height;
}
