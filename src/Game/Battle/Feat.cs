/*
 * Picks the one sentence of praise for a victory from the battle's counters and the health that
 * the player's team has left. A win without damage returns at once, and so does a very narrow one.
 * The lesser feats are gathered under fixed keys, and the variety chooses among those that apply.
 */
using Vortan.Battle;
using Vortan.Battle.Stats;

namespace Vortan.Game.Battle;

/// <summary>What the player will want to tell of a victory.</summary>
internal static class Feat
{
    private const int Moment = 30,
        Dancer = 5;
    private const float Hardly = .1f;

    /// <summary>The rarest thing first; of the others what was said longest ago. Empty where nothing was special.</summary>
    public static string Of(World world, BattleManager battle, Variety variety)
    {
        var (own, stats) = (battle.playerTeam, battle.playerTeam.statsMgr);
        // Each slot weighs the same: one fighter at 24 % beside two at 0 makes 8 %, which is below
        // Hardly.
        var left = Enumerable
            .Range(0, own.charaCount)
            .Average(slot => own.status.varCharaStatus[slot].health / own.status.RevisedOf(slot).status.healthMax);
        if (stats.GetCount(Counter.ReceivedDamage) < 1)
            return Words.Of(world, Texts.Btl.NotAScratch);
        // A share of .004 would round to 0, so 1 is the least percentage that is told.
        if (left < Hardly)
            return Words.Of(world, Texts.Btl.HardlyWon, Math.Max(1, (int)MathF.Round(100 * left)));
        var feats = new Dictionary<string, string>();
        if (stats.GetCount(Counter.RisingRushFinish, Manager.MakeFlag((int)Situation.OpponentDown)) > 0)
            feats["Finisher"] = Words.Of(world, Texts.Btl.WonByFinisher);
        // The cast cuts off fractions: 29.9 seconds are told as 29.
        if (battle.elapsedBattleTime <= Moment)
            feats["Quick"] = Words.Of(world, Texts.Btl.WonInSeconds, (int)battle.elapsedBattleTime);
        if (own.charaCount > 1 && stats.GetCount(Counter.Down) < 1)
            feats["Standing"] = Words.Of(world, Texts.Btl.AllStanding);
        if (stats.GetCount(Counter.DodgeSucceeded) is >= Dancer and var dodges)
            feats["Dodges"] = Words.Of(world, Texts.Btl.ManyDodges, dodges);
        if (stats.GetCount(Counter.DokabakiWin) > 0)
            feats["Clash"] = Words.Of(world, Texts.Btl.WonAClash);
        return feats.Count == 0 ? "" : feats[variety.Next("Feat", feats.Keys)];
    }
}
