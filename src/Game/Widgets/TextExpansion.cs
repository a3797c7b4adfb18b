namespace Vortan.Game.Widgets;

/// <summary>Words on a screen. Those of the language tables follow the player's language until others are written.</summary>
public sealed class TextExpansion : Text
{
    private Phrase? localize;

    /// <summary>Up to this width the rectangle is as wide as the words, also in another language. 0 for a fixed one.</summary>
    public float FitsUpTo { get; set; }

    /// <summary>Shows a text of the tables with values in place of {0}, {1} …</summary>
    public void UpdateLocalize(Kind kind, int id, params object[] values) =>
        Show(new Phrase(Words.Of(World, kind, id, values), kind, id, values));

    public void Show(Phrase words)
    {
        localize = words.Kind == Kind.None ? null : words;
        Content = words.Text;
        FitRect();
    }

    /// <summary>Reads its text again, because another language was loaded. Free words stay.</summary>
    public void UpdateDefaultLocalize()
    {
        if (localize is { } shown && Content == shown.Text)
            UpdateLocalize(shown.Kind, shown.Id, shown.Values);
    }

    /// <summary>Keeps the words next to a button's sign, with both in the middle.</summary>
    protected override void OnWords()
    {
        if (FitsUpTo < float.MaxValue)
            FitRect();
    }

    public void FitRect()
    {
        if (FitsUpTo == 0)
            return;
        var (rect, width) = (Owner.Rect, Math.Min(FitsUpTo, MathF.Ceiling(PreferredSize.X) + 2));
        // The side at which the words begin stays where it is.
        var side = Align switch
        {
            Align.Left => rect.Pivot.X,
            Align.Right => rect.Pivot.X - 1,
            _ => rect.Pivot.X - .5f,
        };
        rect.AnchoredPosition += new System.Numerics.Vector2((width - rect.Width) * side, 0);
        rect.Width = width;
    }
}
