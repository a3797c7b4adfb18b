using Vortan.Scenario.Sheets;

namespace Vortan.Tests;

internal static class Sheets
{
    /// <param name="columns">Names with spaces between them, as in each row.</param>
    public static ScenarioSheet Of(string name, string columns, params string[] rows) =>
        new()
        {
            name = name,
            columns = columns.Split(' '),
            rows = [.. rows.Select(static row => row.Split(' '))],
        };
}
