namespace Vortan.Game.Ui;

/// <summary>One wish of a filter.</summary>
public sealed record FilterOption<T>(Phrase Words, Func<T, bool> Accepts);

/// <summary>Wishes about one property. A thing needs to fulfil one of those that are chosen.</summary>
public sealed record FilterSection<T>(Phrase Title, params FilterOption<T>[] Options);

/// <summary>A filter, declared as a table, with what the player has chosen in it.</summary>
public sealed class FilterTable<T>(params FilterSection<T>[] sections)
{
    public FilterSection<T>[] Sections => sections;

    /// <summary>A bit for each option of each section.</summary>
    public ulong[] Chosen { get; private set; } = new ulong[sections.Length];
    public int Count => Chosen.Sum(BitOperations.PopCount);

    /// <summary>Takes over choices, also stored ones of an older table.</summary>
    public void Choose(IReadOnlyList<ulong> chosen) => Chosen = [.. sections.Select((_, i) => i < chosen.Count ? chosen[i] : 0)];

    public bool Accepts(T thing)
    {
        for (var i = 0; i < sections.Length; i++)
            if (Chosen[i] != 0 && !AcceptsOne(sections[i], Chosen[i], thing))
                return false;
        return true;
    }

    private static bool AcceptsOne(FilterSection<T> section, ulong chosen, T thing)
    {
        for (var i = 0; i < section.Options.Length; i++)
            if ((chosen >> i & 1) != 0 && section.Options[i].Accepts(thing))
                return true;
        return false;
    }
}
