namespace Vortan.Game.Selection;

/// <summary>Which of a party may be chosen for the ring.</summary>
/// <param name="Party">The player's fighters.</param>
/// <param name="Allies">Fighters lent by the stage. They take places in the ring.</param>
/// <param name="Limit">How many of the player's fighters the stage admits; -1 for no limit.</param>
/// <param name="Forced">Of each of these groups one fighter has to be chosen.</param>
/// <param name="IsOtherFree">False when the stage admits only forced fighters.</param>
public sealed record RingChoice(
    IReadOnlyList<int> Party,
    IReadOnlyList<int> Allies,
    int Limit = -1,
    IReadOnlyList<int[]>? Forced = null,
    bool IsOtherFree = true
)
{
    private const int FullRing = 3;

    private readonly int[][] forced = [.. (Forced ?? []).Where(static group => group.Length > 0)];

    /// <summary>Places for the player's fighters and allies together.</summary>
    public int Most
    {
        get
        {
            var places = Math.Min(FullRing, Party.Count);
            if (Allies.Count == 1)
                places = Math.Min(FullRing, places + 1);
            else if (Allies.Count == 2 && places > 0)
                places = FullRing;
            return Limit >= 0 ? Math.Min(places, Limit) : places;
        }
    }

    /// <summary>Only allies fight.</summary>
    public bool IsNpcOnly => Limit == 0;

    public int PlacesLeft(IReadOnlyCollection<int> chosen) => Math.Max(0, Most - chosen.Count - Allies.Count);

    /// <summary>How many fighters are still to be chosen.</summary>
    public static string PlacesWords(World world, int places) =>
        Words.Of(world, Texts.Onl.PlacesLeft, Style.Colored($"{places}", Tint.Coral));

    private IEnumerable<int[]> Missing(IReadOnlyCollection<int> chosen) => forced.Where(group => !group.Any(chosen.Contains));

    public bool IsRefused(int fighter) => !IsOtherFree && !forced.Any(group => group.Contains(fighter));

    /// <summary>The last places are kept for fighters who have to be there.</summary>
    public bool CanChoose(int fighter, IReadOnlyCollection<int> chosen)
    {
        int[][] missing = [.. Missing(chosen)];
        var kept = missing.Any(group => group.Contains(fighter)) ? 0 : missing.Length;
        return !IsRefused(fighter) && PlacesLeft(chosen) > kept;
    }

    public bool CanDecide(IReadOnlyCollection<int> chosen) =>
        IsNpcOnly || Allies.Count >= FullRing || chosen.Count > 0 && !Missing(chosen).Any();

    /// <summary>More fighters could go into the ring.</summary>
    public bool IsFew(IReadOnlyCollection<int> chosen) => Most >= FullRing && chosen.Count + Allies.Count < FullRing;

    /// <summary>The first fighters of the party, when the player has chosen none.</summary>
    public int[] Default => IsNpcOnly ? [] : [.. Party.Take(Math.Max(0, Most - Allies.Count))];
}
