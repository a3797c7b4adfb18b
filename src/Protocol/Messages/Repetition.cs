namespace Vortan.Api;

/// <summary>Marks commands that carry no number of their own: the same content is the same wish, sent again.</summary>
internal static class Repetition
{
    /// <summary>Each part counts in all bits: parts lie close together, and another content must not be taken for the same.</summary>
    /// <returns>Never 0 without parts: that would be no mark.</returns>
    public static long MarkOf(IEnumerable<long> parts) =>
        parts.Aggregate(-1L, static (sum, part) => unchecked((sum ^ part) * -0x61C8864680B583EB));

    public static long MarkOf(string text) => MarkOf(text.Select(static letter => (long)letter));
}
