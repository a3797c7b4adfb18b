namespace Vortan.Core;

public static class Chance
{
    /// <summary>One of the rows, each as often as its weight says. None when there are no rows; the first when none has a weight.</summary>
    public static T? Draw<T>(this Random random, IReadOnlyList<T> rows, Func<T, int> weight)
        where T : class
    {
        var place = random.Next(Math.Max(1, rows.Sum(weight)));
        return rows.FirstOrDefault(row => (place -= weight(row)) < 0) ?? rows.FirstOrDefault();
    }
}
