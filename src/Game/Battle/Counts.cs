namespace Vortan.Game.Battle;

/// <summary>Numbers of a display that changes all the time, written once.</summary>
internal static class Counts
{
    private static readonly string[] words = [.. Enumerable.Range(0, 601).Select(n => n.ToString())];

    public static string Of(int n) => words[Math.Clamp(n, 0, words.Length - 1)];
}
