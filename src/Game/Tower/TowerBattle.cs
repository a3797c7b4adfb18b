using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Data.Rules;
using Vortan.Game.Battle;
using Vortan.Game.Missions;
using Vortan.Net;

namespace Vortan.Game.Tower;

/// <summary>One landing from the press on its button to its points. What opponents have lost stays lost.</summary>
public sealed class TowerBattle(SceneRoot root, int tower, total_battle_layer.Data landing)
{
    private const int Places = 6, Won = 1, Lost = 0;
    private const float FirstSkill = .35f, SkillPerStair = .12f;

    private Engine.Routine? report;
    private GetResultTotalBattleResponse? gained;

    /// <param name="fighters">The first three fight, the others help.</param>
    public IEnumerator Start(int[] fighters)
    {
        int At(int place) => place < fighters.Length ? fighters[place] : -1;
        int[] fighting = [.. fighters.Take(TeamBuilder.InRing)];
        var isOpen = false;
        yield return ClientRequest.Instance.PlayTotalBattle(
            new PlayTotalBattleRequest(0, landing.total_battle_level_id, landing.total_battle_layer_id, At(0), At(1), At(2), At(3), At(4), At(5), [.. fighting], TimeFunction.NowUnixTime), _ => isOpen = true);
        if (!isOpen) yield break;

        var seed = root.World.Random.Next(1, int.MaxValue);
        var health = TotalBattleFunction.HealthOf(tower, landing);
        var setting = new BattleSetting
        {
            playerTeam = TeamBuilder.Own(fighters.Select(static id => new PartyMember(id)), new TeamTerms(seed), fighting),
            enemyTeam = TotalBattleFunction.EnemyTeam(landing, health, ~seed & int.MaxValue),
            stage = new StageSetting(landing.battle_stage_id, false), mode = Mode.TotalBattle, playerInitiative = true, hasIntroAction = true,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceLose, forceWinWhenDoubleKO: true),
            spec = { layerId = landing.id, timeLimit = landing.battle_limit_time },
        };
        BattleStart.Run(new BattleOrder(setting)
        {
            ReturnTag = "TotalBattleTop", Opponent = new SimpleOpponent(seed, FirstSkill + SkillPerStair * landing.total_battle_level_id),
            Goals = outcome => [.. TotalBattleFunction.ChallengesOf(landing).Where(static task => task.Kind >= 0)
                .Select(task => new BattleGoal(Words.Of(root.World, Kind.CHALLENGE_NAME, task.Kind, task.Target), IsReached(task, outcome)))],
            OnDecided = outcome => report = root.Run(Report(outcome, health)),
            OnEnd = outcome =>
            {
                // A fight that was broken off had no result page.
                report ??= root.Run(Report(outcome, health));
                (root.activeScene as TotalBattleTop)?.Setting(landing.total_battle_level_id, report, () => gained);
            },
        });
    }

    private IEnumerator Report(BattleOutcome outcome, int[] health)
    {
        var pages = 0;
        yield return MissionManager.Instance.BattleRequest(outcome.Manager, -1, (_, count) => pages = count);
        var request = new GetResultTotalBattleRequest
        {
            SessionInfo = UserDataRoot.Instance.sessionInfo, BattleResultKbn = (byte)(outcome.IsWon ? Won : Lost), MissionUploadPageCnt = pages, Nonce = TimeFunction.NowUnixTime,
        };
        Numbered.Fill(request, "Challenge#Cleared", TotalBattleFunction.ChallengesOf(landing).Select(task => IsReached(task, outcome) ? 1L : 0));
        Numbered.Fill(request.EnemyPartyInfo, "EnemyCharacter#Id", TotalBattleFunction.EnemiesOf(landing).Select(static id => (long)id));
        Numbered.Fill(request.EnemyPartyInfo, "EnemyCharacter#Health", Left(outcome, health).Select(static left => (long)left));
        yield return ClientRequest.Instance.GetResultTotalBattle(request, answer => gained = answer);
    }

    /// <summary>Whoever did not fight keeps what he had; who still stands has at least something left.</summary>
    private int[] Left(BattleOutcome outcome, int[] health)
    {
        int[] left = [.. health.Concat(Enumerable.Repeat(-1, Places)).Take(Places)];
        foreach (var (place, fighter) in TotalBattleFunction.FightingPlaces(health).Zip(outcome.Manager.enemyTeam.status.varCharaStatus))
            left[place] = fighter.isDead ? 0 : Math.Max(1, fighter.healthStockLeft * TotalBattleFunction.FullHealth + (int)(fighter.healthRate * TotalBattleFunction.FullHealth));
        return left;
    }

    private static bool IsReached((int Kind, int Target, int About, int Points) task, BattleOutcome outcome)
    {
        var (own, others) = (outcome.Manager.playerTeam, outcome.Manager.enemyTeam);
        return outcome.IsWon && task.Kind >= 0 && BattleChallengeManager.ChallengeCheck(task.Kind, task.Target, task.About, own.statsMgr, others.statsMgr, own.teamInfo, others.teamInfo);
    }
}
