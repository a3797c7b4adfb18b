/*
 * Shows a count as text, at most "99+", and hides its node from zero down.
 */
namespace Vortan.Game.Shell;

/// <summary>How many things wait; hidden when there are none.</summary>
public sealed class Badge : Component
{
    public const int NumMax = 99;

    /// <summary>
    /// Starts at -1 so that SetNumber(0) in OnCreate isn't skipped as unchanged.
    /// </summary>
    private int number = -1;

    public required Text numberText { get; init; }

    public int GetNumber() => number;

    protected override void OnCreate() => SetNumber(0);

    public void SetNumber(int count)
    {
        if (count == number)
            return;
        number = count;
        numberText.Content = count > NumMax ? $"{NumMax}+" : $"{Math.Max(count, 0)}";
        Owner.Active = count > 0;
    }
}
