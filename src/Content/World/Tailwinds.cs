using System.Globalization;
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>
/// On weekends the stages of events bring half as many things again, and those of the main story as much more experience and coins.
/// Lessons and deliveries take half the time, and a full win in a ranked battle brings half as many points and coins again.
/// First victories in the main story cost no stamina.
/// </summary>
internal static class Tailwinds
{
    private const int HalfAsManyAgain = 15_000,
        Half = 5000,
        LastPart = 3,
        Weeks = 520;

    /// <summary>Points and coins of ranked battles share a name.</summary>
    private const int RankedName = 6;

    private static readonly (EventBuffs.EffectType Effect, int Mode, int Param)[] weekends =
    [
        (EventBuffs.EffectType.ITEM, (int)StoryType.Event, HalfAsManyAgain),
        (EventBuffs.EffectType.EXP, (int)StoryType.Main, HalfAsManyAgain),
        (EventBuffs.EffectType.QUIB, (int)StoryType.Main, HalfAsManyAgain),
        (EventBuffs.EffectType.TRANING, EventBuffs.Yard, Half),
        (EventBuffs.EffectType.DISPATCH, EventBuffs.Deliveries, Half),
        (EventBuffs.EffectType.RATING, EventBuffs.Ranked, HalfAsManyAgain),
        (EventBuffs.EffectType.ENERGY, (int)StoryType.Main, LastPart),
        (EventBuffs.EffectType.QUIB, EventBuffs.Ranked, HalfAsManyAgain),
    ];

    private static readonly DateTime firstSaturday = new(2026, 1, 3);

    public static IReadOnlyList<(string Begin, string End)> Weekends { get; } =
    [
        .. Enumerable
            .Range(0, Weeks)
            .Select(static week => (Date(firstSaturday.AddDays(7 * week)), Date(firstSaturday.AddDays(7 * week + 2)))),
    ];

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var (place, (effect, mode, param)) in weekends.Index())
        {
            var number = place + 1;
            master.event_buff_effect.data.Add(
                new()
                {
                    event_buff_effect_id = number,
                    event_buff_effect_type_id = (short)effect,
                    event_buff_effect_type_param = param,
                }
            );
            foreach (var (week, (begin, end)) in Weekends.Index())
                master.event_buff_master.data.Add(
                    new()
                    {
                        event_buff_id = place * Weeks + week + 1,
                        event_buff_name_id = mode == EventBuffs.Ranked ? RankedName : number,
                        event_buff_effect_id = number,
                        event_buff_gamemode_id = (short)mode,
                        begin_date = begin,
                        end_date = end,
                    }
                );
        }
    }

    private static string Date(DateTime day) => day.ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
}
