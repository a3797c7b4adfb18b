namespace Vortan.Core;

public static class Chance
{
    /// <summary>One of the rows, each as often as its weight says. None when no row has a weight.</summary>
    public static T? Draw<T>(this Random random, IReadOnlyList<T> rows, Func<T, int> weight)
        where T : class
    {
        var place = random.Next(Math.Max(1, rows.Sum(weight)));
        return rows.FirstOrDefault(row => (place -= weight(row)) < 0);
    }
}
