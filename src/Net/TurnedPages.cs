using System.Collections;

namespace Vortan.Net;

/// <summary>A list that the servers hand out page by page. Loaded again, it has as many pages as the player had turned.</summary>
/// <param name="ask">Asks for a page, and gives what is on it and whether more follow.</param>
/// <param name="numberOf">While the player reads, others may come, which moves some from page to page: none stands there twice.</param>
public class TurnedPages<T>(Func<int, Action<IEnumerable<T>, bool>, object> ask, Func<T, long> numberOf)
{
    private int turned;

    public List<T> All { get; } = [];
    public bool HasNext { get; private set; }
    public bool IsLoaded => turned > 0;

    public void Forget() => (turned, HasNext) = (0, false);

    public IEnumerator Load()
    {
        var pages = Math.Max(1, turned);
        Forget();
        // Without an answer, which was told, there is no use in asking for the rest.
        for (var asked = 0; asked < pages && turned == asked; asked++)
            yield return LoadNext();
    }

    public virtual IEnumerator LoadNext()
    {
        if (IsLoaded && !HasNext)
            yield break;
        var wanted = turned + 1;
        yield return ask(
            wanted,
            (things, hasNext) =>
            {
                if (wanted == 1)
                    All.Clear();
                (turned, HasNext) = (wanted, hasNext);
                All.AddRange(things.ExceptBy(All.Select(numberOf), numberOf));
            }
        );
    }
}
