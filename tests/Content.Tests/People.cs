using System.Collections.Concurrent;
using Vortan.Content.Fighters;

namespace Vortan.Tests;

/// <summary>Built fighters. Building one takes up to half a second, so all tests share them and must not change them.</summary>
internal static class People
{
    private static readonly ConcurrentDictionary<FighterDesign, Lazy<Fighter>> built = new(ReferenceEqualityComparer.Instance);
    private static readonly Lazy<Fighter[]> all = new(static () => [.. Roster.All.AsParallel().AsOrdered().Select(Of)]);

    public static Fighter Of(FighterDesign design) => built.GetOrAdd(design, static design => new(design.Build)).Value;

    /// <summary>In the order of the roster.</summary>
    public static Fighter[] All => all.Value;
}
