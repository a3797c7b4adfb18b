using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Data.Characters;

namespace Vortan.Game.Battle;

/// <summary>
/// Two parties against a stage's giant. The partner is a person on another machine, or the computer with the plan that the team names:
/// <code>
/// var order = TandemBattle.Order(level, own, partner, seed, link, leads: ownId &lt; partnerId);
/// BattleStart.Run(order with { Next = BackSceneInfo.To&lt;DopHub&gt;(), OnEnd = outcome => Report(TandemReport.Of(outcome)) });
/// </code>
/// </summary>
public static class TandemBattle
{
    /// <param name="level">The stage, a row of coop_level.</param>
    /// <param name="own">One fighter in the ring, the others as helpers; see <see cref="TeamBuilder.Own"/>.</param>
    /// <param name="partner">The partner's team, as received.</param>
    /// <param name="seed">Both machines must name the same one.</param>
    /// <param name="link">The line to the partner; without it the computer plays.</param>
    /// <param name="leads">This machine decides for the giant. Exactly one of the two must.</param>
    public static BattleOrder Order(int level, TeamInfo own, TeamInfo partner, int seed, IBattleLink? link = null, bool leads = true)
    {
        var stage = Master.coop_level.GetData(level) ?? throw new ArgumentException($"There is no Tandem stage {level}.");
        var party =
            Master.coop_party.GetData(stage.enemy_coop_party_id)
            ?? throw new ArgumentException($"Nobody waits on the Tandem stage {level}.");
        // A person's fighter needs a plan, too: the computer takes over when the line breaks.
        foreach (var team in new[] { own, partner })
            if (team.aiDataAssetName == "")
                team.aiDataAssetName = AiData.Partner;
        var giant = TeamBuilder.Npc(NpcTable.Dop, [(Giant(party), 0)], new TeamTerms(seed & int.MaxValue));
        giant.aiDataAssetName = party.coop_party_ai_asset_name;
        var setting = new BattleSetting
        {
            playerTeam = own,
            playerSubTeam = partner,
            enemyTeam = giant,
            stage = new StageSetting(stage.battle_stage_id, false),
            bgmCueSheetName = party.battle_bgm_asset_name,
            mode = Mode.Dop,
            isNetwork = link != null,
            playerInitiative = leads,
            hasIntroAction = true,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceLose, forceWinWhenDoubleKO: true),
            spec =
            {
                storyId = level,
                timeLimit = stage.battle_limit_time,
                storyEventGroupId = stage.coop_level_id,
            },
        };
        setting.SetBossIntro(party.use_boss_intro, party.boss_intro_asset_name, party.boss_intro_voice_cuesheet);
        return new BattleOrder(setting) { Link = link };
    }

    /// <summary>Only the last opponent of a party fights.</summary>
    private static int Giant(coop_party.Data party) => party.coop_party_characters_id.Last(static id => id >= 0);
}

/// <summary>What a Tandem battle brought.</summary>
/// <param name="Damage">What both players together took from the opponent.</param>
/// <param name="IsDecided">False when it was broken off: then nothing counts.</param>
public readonly record struct TandemReport(bool IsWon, bool IsDecided, long Damage)
{
    public static TandemReport Of(BattleOutcome outcome)
    {
        var giant = outcome.Manager.enemyTeam.statsMgr;
        var lost = giant.GetCount(Counter.ReceivedCertainDamage) - giant.GetCount(Counter.ReceivedCertainRestoration);
        return new TandemReport(outcome.IsWon, outcome.IsDecided, Math.Max(0, lost));
    }
}
