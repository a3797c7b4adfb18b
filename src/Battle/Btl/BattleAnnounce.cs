/*
 * Numbers a battle's announcements in spaced groups and filters them by mode: a preview lets one
 * through, a trial three, other modes all.
 */
namespace Vortan.Battle.Btl;

/// <summary>What a battle calls out in large letters.</summary>
public static class BattleAnnounce
{
    public enum Type
    {
        Fight = 10,
        UltimateShowdown,
        Finish = 30,
        TimeUp,
        MytharicFinish,
        DownPlayer = 50,
        DownOpponent,
        GaugeBreak,
        RisingRushCutIn = 100,
        RisingRushCutInOpponent,
        UltraRisingRushCutIn,
        RisingRushKO = 200,
        RisingRushKOOpponent,
        RisingFinishPlayer,
        RisingFinishOpponent,
        /// <summary>
        /// The four above count up from 200 to 203, so one more unnumbered member there takes 204,
        /// and a second would silently share 205 with this one.
        /// </summary>
        HeatBurst = 205,
        Win = 1000,
        Lose,
        Draw,
        Clear,
    }

    /// <summary>Fights that only show something, or only teach, say less.</summary>
    public static bool IsPlayable(this Type type, Mode mode) =>
        mode switch
        {
            Mode.BattlePreview => type == Type.MytharicFinish,
            Mode.Trial => type is Type.TimeUp or Type.RisingRushCutIn or Type.RisingRushCutInOpponent,
            _ => true,
        };
}
