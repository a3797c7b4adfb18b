namespace Vortan.Game.Widgets;

/// <summary>A part that takes whatever height its page or dialog has left.</summary>
public interface IFillsRoom
{
    /// <summary>The height that shows everything; a dialog is no higher than that.</summary>
    float Wanted => float.PositiveInfinity;

    /// <summary>What it keeps at least: the player may choose another tab, behind which there is more.</summary>
    float Least => 480;

    void SetHeight(float height);
}

/// <summary>
/// A list on a screen: it shows what its <see cref="ListModel{T}"/> holds, keeps its place when the things change, and says
/// so when there are none.
/// </summary>
public sealed class ThingList<T> : Component, IFillsRoom
    where T : notnull
{
    /// <summary>New things come in from the top; after a change the list stays where it was.</summary>
    private bool isNew = true,
        stays;

    public required ScrollView View { get; init; }
    public required IconScrollList List { get; init; }
    public required Text Empty { get; init; }
    public ListModel<T> Model { get; } = new();

    /// <summary>0 for lists that never change while they are seen.</summary>
    public float Least { get; set; } = 480;

    public void Show(IEnumerable<T> things, Phrase? wordsWhenEmpty = null)
    {
        if (wordsWhenEmpty != null)
            Empty.Content = wordsWhenEmpty;
        (isNew, stays) = (!stays, false);
        Model.Show(things);
    }

    /// <summary>What its page shows next is the same list after something that the player did in it.</summary>
    public void Stay() => stays = true;

    /// <summary>What it shows next begins at the top.</summary>
    public void Restart() => isNew = true;

    /// <summary>The same things, of which some have changed.</summary>
    public void Refresh() => List.ItemSetup(false);

    /// <summary>Other things in the same place, for example after one was sold.</summary>
    public void Update(IEnumerable<T> things) => Model.Show(things);

    public T this[int index] => Model.Shown[index];

    /// <summary>The cell that shows the thing, also for a guide that points at it.</summary>
    public IconBase CellOf(T thing) => List.CellOf(Math.Max(0, IndexOf(thing)));

    public void ScrollTo(T thing)
    {
        if (IndexOf(thing) is >= 0 and var index)
            List.CorrectPageSetting(Math.Max(1, (int)(View.Owner.Rect.Height / List.ItemDistance)) * List.row, index, isAuto: false);
    }

    public float Wanted => MathF.Ceiling(Model.Shown.Count / (float)List.row) * List.ItemDistance + 2 * List.Margin;

    public void SetHeight(float height)
    {
        Owner.Rect.Height = height;
        View.Owner.Rect.Height = height;
        if (View.VerticalBar is { } bar)
            bar.Owner.Rect.Height = height - 28;
        List.MakeRoom(((int)MathF.Ceiling(height / List.ItemDistance) + 3) * List.row);
    }

    protected override void OnCreate()
    {
        Model.Changed += ShowThings;
        Model.ChosenChanged += Refresh;
    }

    private int IndexOf(T thing)
    {
        for (var i = 0; i < Model.Shown.Count; i++)
            if (Model.Shown[i].Equals(thing))
                return i;
        return -1;
    }

    private void ShowThings()
    {
        Empty.Enabled = Model.Shown.Count == 0;
        // Dialogs are of paper. Pages are dark, and have islands behind the words.
        var isPaper = Owner.GetInParents<DialogBase>() != null;
        Empty.Color = Style.Color(isPaper ? Tint.Soft : Tint.White);
        Empty.Style = Empty.Style with { Outline = isPaper ? 0 : 5 };
        if (isNew)
            List.Fill(Model.Shown.Count);
        else
        {
            List.IconSetting(Model.Shown.Count);
            List.ItemSetup(false);
        }
        isNew = false;
    }
}
