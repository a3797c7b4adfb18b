namespace Vortan.Backend;

/// <summary>How many new names each home can have stored within a day. Strangers could fill the disk with them otherwise.</summary>
internal sealed class DailyLimit(TimeProvider clock)
{
    public const int Most = 20;

    private readonly Tally<HomeNetwork> taken = new(clock, TimeSpan.FromDays(1));

    public bool IsReached(HomeNetwork home) => taken[home] >= Most;

    /// <returns>Whether there was room for one more.</returns>
    public bool Take(HomeNetwork home) => home.IsHere || taken.Add(home) <= Most;
}
