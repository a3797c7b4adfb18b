/*
 * Turns the pages of a list that grows between requests, and checks what stays loaded and which
 * pages were asked for. The source answers at once, so Run needs only to step each coroutine to
 * its end, going into nested ones first.
 */
using System.Collections;
using Vortan.Net;

namespace Vortan.Tests;

public sealed class TurnedPagesTests
{
    private readonly List<int> asked = [];
    private bool isAnswering = true;

    /// <summary>Two things on each page. A new one has come since, and moved the others by one.</summary>
    [Fact]
    public void ALoadedListHasAsManyPagesAsBeforeAndAsksNoFurtherWithoutAnAnswer()
    {
        var newest = 100L;
        var pages = new TurnedPages<long>(
            (page, take) =>
            {
                asked.Add(page);
                if (isAnswering)
                    take([newest - 2 * page + 2, newest - 2 * page + 1], page < 5);
                return page;
            },
            static number => number
        );
        Run(pages.Load());
        // Page 2 now holds 99 and 98 instead of 98 and 97. The 99 is already there and must not
        // appear twice.
        newest++;
        Run(pages.LoadNext());
        Assert.Equal([100, 99, 98], pages.All);

        Run(pages.Load());
        Assert.Equal([101, 100, 99, 98], pages.All);
        Assert.Equal([1, 2, 1, 2], asked);

        isAnswering = false;
        Run(pages.Load());
        Assert.Equal([1, 2, 1, 2, 1], asked);
        Assert.Equal([101, 100, 99, 98], pages.All);
    }

    private static void Run(IEnumerator steps)
    {
        while (steps.MoveNext())
            if (steps.Current is IEnumerator inner)
                Run(inner);
    }
}
