using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>What events change for a while.</summary>
public static class EventBuffs
{
    /// <summary>Modes beside the stories, which have the numbers of <see cref="StoryType"/>.</summary>
    public const int Ranked = 4,
        Yard = 6,
        Deliveries = 7;

    private const int Whole = 10_000;

    /// <summary>As the tables number it.</summary>
    public enum EffectType
    {
        EXP = 0,
        QUIB = 1,
        ITEM = 2,
        RATING = 4,
        TRANING = 6,
        DISPATCH = 7,

        /// <summary>First victories up to a part of the main story cost no stamina.</summary>
        ENERGY = 8,
    }

    /// <summary>The rate of the first effect of this type, in ten-thousandths. 10,000 without one.</summary>
    /// <param name="mode">The mode that is played.</param>
    /// <param name="isNow">Whether the time lies between two dates of the tables.</param>
    public static int RateOf(OriginalMasterData master, int mode, EffectType type, Func<string, string, bool> isNow) =>
        master
            .event_buff_master.data.Where(row => row.event_buff_gamemode_id == mode && isNow(row.begin_date, row.end_date))
            .Select(row => master.event_buff_effect.GetData(row.event_buff_effect_id))
            .FirstOrDefault(effect => effect?.event_buff_effect_type_id == (int)type)
            ?.event_buff_effect_type_param
        ?? Whole;

    public static int Apply(int rate, int amount) => (int)((long)amount * rate / Whole);
}
