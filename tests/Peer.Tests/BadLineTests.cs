using Vortan.Battle.Tests.Plain;

namespace Vortan.Tests;

/// <summary>A line that loses, doubles, delays and reorders what it carries.</summary>
public sealed class BadLineTests : MatchWorld
{
    /// <summary>
    /// Over a line that loses, doubles, delays and reorders what it carries, both machines play one battle, phase by phase.
    /// </summary>
    [Theory, InlineData(1, false), InlineData(2, false), InlineData(3, true)]
    public void ABadLineChangesNothing(int seed, bool isSideBySide)
    {
        var matches = Meet(seed);
        Load(matches);
        Fight(
            new Twins(
                PlainFighters.Team(seed),
                PlainFighters.Team(seed + 100),
                seed,
                [1 / 60f, 1 / 30f],
                links: [matches[0].Link!, matches[1].Link!],
                giant: isSideBySide ? PlainFighters.Team(seed + 200) : null
            )
        );
    }
}
