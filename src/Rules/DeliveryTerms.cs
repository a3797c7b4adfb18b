using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>What a delivery asks for: how long it takes, and who does it best.</summary>
public static class DeliveryTerms
{
    private const long Minute = 60_000;

    public static dispatch_rank.Data? SizeOf(OriginalMasterData master, int job) =>
        master.dispatch_master.GetData(job) is { } row ? master.dispatch_rank.GetData(row.dispatch_rank) : null;

    /// <summary>Milliseconds. While an event speeds deliveries up, they take half the time.</summary>
    public static long Duration(OriginalMasterData master, int job, bool isSpedUp)
    {
        var full = (SizeOf(master, job)?.term_of_contract ?? 0) * Minute;
        return isSpedUp ? full / 2 : full;
    }

    /// <summary>The winds that a kind of job favours.</summary>
    public static int[] Winds(OriginalMasterData master, int job) =>
        master.dispatch_master.GetData(job) is { } row && master.dispatch_mission_type.GetData(row.mission_type) is { } type
            ? Named(type.favorable_attributes)
            : [];

    /// <summary>The homes whose people know the place. None where all are welcome.</summary>
    public static int[] Homes(OriginalMasterData master, int job) =>
        master.dispatch_master.GetData(job) is { } row && master.dispatch_place.GetData(row.dispatch_place_id) is { } place
            ? Named(place.favorable_races)
            : [];

    /// <summary>0 for an ordinary fighter, 1 for the right wind, 2 for the right home, 3 for both.</summary>
    public static int Fitness(OriginalMasterData master, int job, int fighter)
    {
        var wind = master.character_property_master.GetData(fighter)?.character_attribute_id ?? -1;
        var homes = Homes(master, job);
        var knowsPlace =
            homes.Length == 0
            || master
                .character_element_correlation_master.Rows(static row => row.character_id, fighter)
                .Any(row => row.form_id == 0 && homes.Contains(row.element_id));
        return (Winds(master, job).Contains(wind) ? 1 : 0) + (knowsPlace ? 2 : 0);
    }

    /// <summary>How well a delivery goes, from 1 to 3. Only fighters who suit the job count, so others never make it worse.</summary>
    /// <param name="places">For how many fighters the job has room.</param>
    public static int Grade(int suited, int places, bool isLucky) =>
        suited * 2 >= places ? 3
        : suited > 0 || isLucky ? 2
        : 1;

    private static int[] Named(int[] ids) => Array.FindAll(ids, static id => id >= 0);
}
