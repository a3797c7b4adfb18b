namespace Vortan.Game.Shell;

/// <summary>How many things wait; hidden when there are none.</summary>
public sealed class Badge : Component
{
    public const int NumMax = 99;

    private int number = -1;

    public required Text numberText { get; init; }

    /// <summary>Says what is counted where that does not wait for the player.</summary>
    public TextId? About { get; init; }

    public int GetNumber() => number;

    protected override void OnCreate() => SetNumber(0);

    public void SetNumber(int count)
    {
        if (count == number)
            return;
        number = count;
        var words = count > NumMax ? $"{NumMax}+" : $"{Math.Max(count, 0)}";
        numberText.Content = About is { } about ? Words.Of(World, about, words) : words;
        Owner.Active = count > 0;
    }
}
