namespace Vortan.Game.Ui;

/// <summary>One way to order a list. Equal things keep the order in which they came.</summary>
/// <param name="IsFalling">The largest comes first, unless the player turns the order round.</param>
public sealed record ListOrder<T>(Phrase Words, Func<T, IComparable> Key, bool IsFalling = true);

/// <summary>
/// The things of a list: all of them, those that pass its filter, in their order, and those that the player has chosen.
/// It knows no widgets.
/// </summary>
public sealed class ListModel<T>
    where T : notnull
{
    private readonly List<T> shown = [];
    private readonly List<T> chosen = [];
    private IReadOnlyList<T> all = [];

    public IReadOnlyList<T> All => all;
    public IReadOnlyList<T> Shown => shown;

    /// <summary>In the order in which they were chosen.</summary>
    public IReadOnlyList<T> Chosen => chosen;

    /// <summary>How many can be chosen at a time.</summary>
    public int MostChosen { get; set; }

    /// <summary>Where one thing can be chosen, another choice replaces it. Otherwise it has to be taken back first.</summary>
    public bool ReplacesChosen { get; set; } = true;

    /// <summary>The player fills a number of places, and has to free one before another thing can be chosen.</summary>
    public bool IsCounted => MostChosen > 1 || MostChosen == 1 && !ReplacesChosen;

    public ListOrder<T>? Order { get; private set; }
    public bool IsTurnedRound { get; private set; }
    public Func<T, bool>? Filter { get; private set; }

    /// <summary>Groups stand one after the other whatever the order; the lowest comes first.</summary>
    public Func<T, int>? Group { get; set; }

    /// <summary>Other things are shown, or the same in another order.</summary>
    public event Action? Changed;
    public event Action? ChosenChanged;

    public void Show(IEnumerable<T> things)
    {
        all = [.. things];
        chosen.RemoveAll(thing => !all.Contains(thing));
        Update();
    }

    public void Sort(ListOrder<T>? order, bool isTurnedRound = false)
    {
        Order = order;
        IsTurnedRound = isTurnedRound;
        Update();
    }

    public void Accept(Func<T, bool>? filter)
    {
        Filter = filter;
        Update();
    }

    public bool IsChosen(T thing) => chosen.Contains(thing);

    /// <summary>Chooses a thing, or no longer. Says whether there was room for it.</summary>
    public bool Choose(T thing)
    {
        if (!chosen.Remove(thing))
        {
            if (!IsCounted)
                chosen.Clear();
            if (chosen.Count >= MostChosen)
                return false;
            chosen.Add(thing);
        }
        ChosenChanged?.Invoke();
        return true;
    }

    public void Choose(IEnumerable<T> things)
    {
        chosen.Clear();
        chosen.AddRange(things.Take(MostChosen));
        ChosenChanged?.Invoke();
    }

    private void Update()
    {
        shown.Clear();
        var passing = Filter == null ? all : all.Where(Filter);
        var grouped = passing.OrderBy(Group ?? (static _ => 0));
        if (Order == null)
            shown.AddRange(grouped);
        else
            shown.AddRange(Order.IsFalling != IsTurnedRound ? grouped.ThenByDescending(Order.Key) : grouped.ThenBy(Order.Key));
        Changed?.Invoke();
    }
}
