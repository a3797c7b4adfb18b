namespace Vortan.Tests;

/// <summary>Changes a row of a table that is in use. The game itself never does, so rows have no setters.</summary>
internal static class Column
{
    public static void Set(object row, string name, int value)
    {
        var column = row.GetType().GetProperty(name) ?? throw new ArgumentException($"{row.GetType()} has no {name}.", nameof(name));
        column.SetValue(row, Convert.ChangeType(value, column.PropertyType));
    }
}
