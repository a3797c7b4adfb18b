/*
 * Maps each type of battle call to its words, colour and sounds in one fixed table, which Of
 * reads. Calls that concern one side mostly come in pairs with the same words and cues, where only
 * the colour tells whose success it is.
 */
using Vortan.Battle.Btl;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>How the calls of a battle read and sound.</summary>
internal sealed record Announcement(TextId Words, uint Color, params CommonHudCue[] Cues)
{
    /// <summary>
    /// Seen from the local player: the same word is coral when his fighter is down and lime when
    /// the opponent's is. Gold is used for calls that stand out whichever side they favour.
    /// </summary>
    private const uint Good = Tint.LimeHigh,
        Bad = Tint.Coral;

    /// <summary>
    /// Built once and shared, so callers get the same instance each time. An entry without cues has
    /// an empty array, not null, and can be looped over without a check.
    /// </summary>
    private static readonly Dictionary<BattleAnnounce.Type, Announcement> all = new()
    {
        [BattleAnnounce.Type.Fight] = new(Texts.Btl.Fight, Good, CommonHudCue.AnnounceFight),
        [BattleAnnounce.Type.UltimateShowdown] = new(Texts.Btl.Showdown, Tint.Gold, CommonHudCue.AnnounceUltimateShowdown),
        [BattleAnnounce.Type.Finish] = new(Texts.Btl.KnockOut, Good, CommonHudCue.AnnounceFinish),
        [BattleAnnounce.Type.TimeUp] = new(Texts.Btl.TimeUp, Good),
        [BattleAnnounce.Type.MytharicFinish] = new(Texts.Btl.GreatFinish, Tint.Gold, CommonHudCue.AnnounceMytharicFinish),
        [BattleAnnounce.Type.DownPlayer] = new(Texts.Btl.Down, Bad),
        [BattleAnnounce.Type.DownOpponent] = new(Texts.Btl.Down, Good),
        [BattleAnnounce.Type.GaugeBreak] = new(Texts.Btl.GaugeBroken, Tint.Gold, CommonHudCue.AnnounceBreak),
        [BattleAnnounce.Type.RisingRushCutIn] = new(Texts.Btl.Finisher, Good, CommonHudCue.RisingRushCutIn),
        [BattleAnnounce.Type.RisingRushCutInOpponent] = new(Texts.Btl.Finisher, Bad, CommonHudCue.RisingRushCutIn),
        [BattleAnnounce.Type.UltraRisingRushCutIn] = new(Texts.Btl.DoubleRush, Tint.Gold, CommonHudCue.RisingRushCutIn),
        [BattleAnnounce.Type.RisingRushKO] = new(Texts.Btl.FinisherKo, Good, CommonHudCue.RisingRushRisingKO),
        [BattleAnnounce.Type.RisingRushKOOpponent] = new(Texts.Btl.FinisherKo, Bad, CommonHudCue.RisingRushRisingKO),
        [BattleAnnounce.Type.RisingFinishPlayer] = new(
            Texts.Btl.FinisherKo,
            Good,
            CommonHudCue.RisingRushRisingKO,
            CommonHudCue.AnnounceFinish
        ),
        [BattleAnnounce.Type.RisingFinishOpponent] = new(
            Texts.Btl.FinisherKo,
            Bad,
            CommonHudCue.RisingRushRisingKO,
            CommonHudCue.AnnounceFinish
        ),
        [BattleAnnounce.Type.HeatBurst] = new(Texts.Btl.HeatBurst, Bad),
        [BattleAnnounce.Type.Win] = new(Texts.Btl.Victory, Good, CommonHudCue.AnnounceWin),
        [BattleAnnounce.Type.Lose] = new(Texts.Btl.Defeat, Bad, CommonHudCue.AnnounceLose),
        [BattleAnnounce.Type.Draw] = new(Texts.Btl.Draw, Good, CommonHudCue.AnnounceDraw),
        [BattleAnnounce.Type.Clear] = new(Texts.Btl.Victory, Good, CommonHudCue.AnnounceWin),
    };

    /// <summary>
    /// A type without an entry throws KeyNotFoundException, so a new type that is announced needs a
    /// row above.
    /// </summary>
    public static Announcement Of(BattleAnnounce.Type type) => all[type];
}
