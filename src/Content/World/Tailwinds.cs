using System.Globalization;
using Vortan.Data.Master;

namespace Vortan.Content.World;

/// <summary>On weekends the stages of events bring half as many things again.</summary>
internal static class Tailwinds
{
    private const int Effect = 1,
        Name = 1,
        Things = 2,
        HalfAsManyAgain = 15_000,
        EventStories = 2,
        Weeks = 520;

    private static readonly DateTime firstSaturday = new(2026, 1, 3);

    public static void AddTo(OriginalMasterData master)
    {
        master.event_buff_effect.data.Add(
            new()
            {
                event_buff_effect_id = Effect,
                event_buff_effect_type_id = Things,
                event_buff_effect_type_param = HalfAsManyAgain,
            }
        );
        for (var week = 0; week < Weeks; week++)
            master.event_buff_master.data.Add(
                new()
                {
                    event_buff_id = week + 1,
                    event_buff_name_id = Name,
                    event_buff_effect_id = Effect,
                    event_buff_gamemode_id = EventStories,
                    begin_date = Date(firstSaturday.AddDays(7 * week)),
                    end_date = Date(firstSaturday.AddDays(7 * week + 2)),
                }
            );
    }

    private static string Date(DateTime day) => day.ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
}
