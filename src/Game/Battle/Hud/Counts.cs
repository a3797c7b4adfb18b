namespace Vortan.Game.Battle;

/// <summary>Numbers of a display that changes all the time, written once.</summary>
internal static class Counts
{
    private static readonly string[] words = [.. Enumerable.Range(0, 601).Select(static n => n.ToString())],
        seconds = [.. Enumerable.Range(0, 601).Select(static n => $"{n / 100}.{n % 100:00}")];

    public static string Of(int n) => At(words, n);

    public static string SecondsOf(int hundredths) => At(seconds, hundredths);

    private static string At(string[] table, int n) => table[Math.Clamp(n, 0, table.Length - 1)];
}
