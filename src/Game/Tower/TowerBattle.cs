/*
 * Carries one tower battle from the server's permission to the report of its result. Start asks
 * the server, builds both teams and fights; Resume fights again from an existing setting after
 * refreshing the Tower's data. Both fill the health field before Fight, because Left later uses it
 * to work out what to report for each opponent. After the battle, Request turns the outcome into
 * the server's message, and ResultPage or WayBack choose the page and hand it the report.
 */
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Game.Battle;
using Vortan.Game.Results;

namespace Vortan.Game.Tower;

/// <summary>One landing, from the press on its button to its points. The health that opponents have lost stays lost.</summary>
public sealed class TowerBattle(SceneRoot root, total_battle_layer.Data landing) : Sortie<GetResultTotalBattleResponse>(root)
{
    /// <summary>
    /// Places is the length of the health list that Left returns. The other three are the values
    /// sent as the battle's result.
    /// </summary>
    private const int Places = 6,
        Won = 1,
        Lost = 0,
        Undecided = 2;

    private readonly int tower = TotalBattleFunction.TowerOf(landing.total_battle_level_id);
    /// <summary>
    /// The opponents' health at the start of the battle, by place. It must not change during the
    /// fight, since Left needs it to find the places again.
    /// </summary>
    private int[] health = [];

    /// <summary>Landings whose opponents have shown themselves since the last battle.</summary>
    private static HashSet<int> PlayedCutins => Player.Total.PlayedCutins;

    /// <param name="fighters">By place, -1 for an empty one. The first three fight, the others help.</param>
    public IEnumerator Start(int[] fighters)
    {
        // Fills up a short list: with four fighters, the fifth and sixth place are sent as Nobody.
        int At(int place) => place < fighters.Length ? fighters[place] : PartyMember.Nobody;
        // The ids without gaps, from the front places only: 5, -1, 7, 9 becomes 5, 7.
        int[] fighting = [.. fighters.Take(PartyDraft.InRing).Where(static id => id != PartyMember.Nobody)];
        // An accepted request sets isOpen, and isClosed is set only by the refusal for a period
        // that is over. Any other refusal leaves both false, and Start ends without a battle.
        var (isOpen, isClosed) = (false, false);
        // A second press would ask for a second battle.
        using (Root.General.UIRay.ActiveScope())
            yield return Server.PlayTotalBattle(
                new PlayTotalBattleRequest(
                    0,
                    landing.total_battle_level_id,
                    landing.total_battle_layer_id,
                    At(0),
                    At(1),
                    At(2),
                    At(3),
                    At(4),
                    At(5),
                    [.. fighting],
                    TimeFunction.NowUnixTime
                ),
                _ => isOpen = true,
                refused => !(isClosed = refused.ResultStatus == StoryFunction.ERROR_STORY_PERIOD_OUTSIDE)
            );
        // Its time ran out while the player chose a team.
        if (isClosed)
            yield return Root.LeaveClosedTower();
        if (!isOpen)
            yield break;
        // Held until Start ends, so the scope also spans the waits before the fight.
        using var held = Root.General.UIRay.ActiveScope();
        TowerMarks.Enter(landing.total_battle_level_id);

        // The seed lies between 1 and int.MaxValue - 1. The enemy team gets its complement, which
        // is int.MaxValue minus the seed: 1 becomes 2147483646. It is never negative and never
        // equal to the player's seed.
        var seed = Root.World.Random.Next(1, int.MaxValue);
        // Used three times: for the enemy team, for the report in Left, and for the boss intro,
        // which needs every opponent present to be at full health.
        health = TotalBattleFunction.HealthOf(landing);
        // The player's team is built from all places, with the front fighters named separately.
        // Running out of time is judged as a defeat, and a double knockout as a victory.
        var setting = new BattleSetting
        {
            playerTeam = TeamBuilder.Own(
                fighters.Select(static id => new PartyMember(id)),
                new TeamTerms(seed, Favours: StageFavour.OfTower(landing.id)),
                fighting
            ),
            enemyTeam = TotalBattleFunction.EnemyTeam(landing, health, ~seed & int.MaxValue),
            stage = new StageSetting(landing.battle_stage_id, false),
            mode = Mode.TotalBattle,
            playerInitiative = true,
            hasIntroAction = true,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.ForceLose, forceWinWhenDoubleKO: true),
            spec = { layerId = landing.id, timeLimit = landing.battle_limit_time },
            bgmCueSheetName = TotalBattleFunction.PartyOf(landing)?.battle_bgm_asset_name ?? "",
        };
        // Opponents make their great entrance only once.
        if (
            TotalBattleFunction.PartyOf(landing) is { } party
            && TotalBattleFunction
                .EnemiesOf(landing)
                .Zip(health)
                .All(static foe => foe.First < 0 || foe.Second == TowerHealth.FullOf(Master, foe.First))
        )
            setting.SetBossIntro(party.use_boss_intro, party.boss_intro_asset_name, party.boss_intro_voice_cuesheet);
        yield return Keep(setting);
        yield return BattleStart.Pause();
        Fight(setting);
    }

    /// <summary>
    /// Takes up a battle that was interrupted. Opponents have the health that they had when it began. If the Tower has closed, the battle is
    /// forgotten.
    /// </summary>
    public IEnumerator Resume(BattleSetting setting)
    {
        var isRefused = false;
        // The second download runs only if the first was not refused; a refusal of either one ends
        // the attempt.
        yield return Root.DownloadTotalBattleLevelList(tower, isForce: true, errorEvent: () => isRefused = true);
        if (!isRefused)
            yield return Root.DownloadTotalBattleLayerInfo(
                tower,
                landing.total_battle_level_id,
                isForce: true,
                errorEvent: () => isRefused = true
            );
        if (isRefused)
        {
            Cash.Delete();
            yield break;
        }
        // Read after the downloads. The setting already holds both teams, but this object's health
        // is still empty, and Left would otherwise report -1 for opponents who didn't fight.
        health = TotalBattleFunction.HealthOf(landing);
        Fight(setting);
    }

    private void Fight(BattleSetting setting)
    {
        // A new battle makes the opponents of all landings unseen again. WayBack, and GoOn on the
        // result page after a defeat, put this landing back.
        PlayedCutins.Clear();
        Fight(new BattleOrder(setting) { Recorder = Recorder, About = (dialog, _) => dialog.Setting(landing) });
    }

    /// <summary>
    /// Tasks are judged against the outcome here, so after a defeat none is done. A stair without
    /// level data has a former best of 0, and any points then count as a new best.
    /// </summary>
    protected override BackSceneInfo ResultPage(BattleOutcome outcome) =>
        BackSceneInfo.To<TotalBattleResult>(page =>
            page.Setting(
                landing,
                Outcome!,
                Report!,
                TotalBattleFunction.TasksOf(Root.World, landing, task => IsReached(task, outcome)),
                TotalBattleFunction.LevelOf(landing.total_battle_level_id)?.BestPoint ?? 0
            )
        );

    protected override BackSceneInfo WayBack(BattleOutcome outcome) =>
        BackSceneInfo.To<TotalBattleTop>(top =>
        {
            // Comes after Fight has emptied the set, so the page doesn't introduce the same
            // opponents again. The report goes along because the page has to wait for it before it
            // downloads.
            PlayedCutins.Add(landing.id);
            top.Setting(landing.total_battle_level_id, Report);
        });

    /// <summary>A battle that was given up is reported too, because its fighters are tired. Missions don't count it.</summary>
    protected override void GiveUp(BattleOutcome outcome)
    {
        // Home must not offer it again, even if the report fails.
        base.GiveUp(outcome);
        Decide(outcome);
    }

    /// <summary>
    /// False without an outcome as well as for one that is undecided.
    /// </summary>
    protected override bool IsForMissions => Outcome is { IsDecided: true };

    protected override Func<int, Action<GetResultTotalBattleResponse>, Func<GetResultTotalBattleResponse, bool>, IWait> Request(
        BattleOutcome outcome
    )
    {
        // Built once per outcome; the returned function changes only the page count, so a repeated
        // call sends the same nonce and results. For tasks of kinds 3, -1 and 4, a victory that
        // reaches only the first sends 1, 1, 0, a defeat 0, 1, 0, and a battle given up -1 three
        // times.
        var request = new GetResultTotalBattleRequest
        {
            SessionInfo = UserDataRoot.Instance.sessionInfo,
            BattleResultKbn = (byte)(
                outcome.Result switch
                {
                    Result.Win => Won,
                    // Given up.
                    Result.Lose or Result.Undecided => Lost,
                    _ => Undecided,
                }
            ),
            Nonce = TimeFunction.NowUnixTime,
            ChallengesCleared =
            [
                // An empty slot counts as done.
                .. TotalBattleFunction
                    .ChallengesOf(landing)
                    .Select(task =>
                        !outcome.IsDecided ? -1
                        : task.Kind < 0 || IsReached(task, outcome) ? 1
                        : 0
                    ),
            ],
            EnemyPartyInfo = new() { EnemyCharactersId = TotalBattleFunction.EnemiesOf(landing), EnemyCharactersHealth = Left(outcome) },
        };
        return (pages, taken, refused) =>
        {
            request.MissionUploadPageCnt = pages;
            return Server.GetResultTotalBattle(request, taken, refused);
        };
    }

    /// <summary>Opponents who did not fight keep what they had.</summary>
    private int[] Left(BattleOutcome outcome)
    {
        // Starts from the health before the battle and pads it with -1: 10000, 0, 5000 becomes
        // 10000, 0, 5000, -1, -1, -1.
        int[] left = [.. health.Concat(Enumerable.Repeat(-1, Places)).Take(Places)];
        // Finds the place of each fighting opponent again from the starting health and the enemy
        // team's seed. With other values the results could land on the wrong places.
        var places = TotalBattleFunction.LineUp(health, outcome.Manager.enemyTeam.teamInfo.randomSeed).Fighting;
        foreach (var (place, fighter) in places.Zip(outcome.Manager.enemyTeam.status.varCharaStatus))
        {
            // An undecided battle counts the health stored at the last round phase instead of the
            // current one. The cast cuts off fractions, so the minimum of 1 keeps a living
            // opponent from being reported as beaten: 0.4 would become 0.
            left[place] =
                fighter.isDead ? 0
                : outcome.IsDecided ? fighter.healthRatePermyriad
                : Math.Max(1, (int)(fighter.storedHealthRateOnLastRoundPhase * TowerHealth.Bar));
        }
        // Only a victory beats the last opponent.
        if (!outcome.IsWon && Array.TrueForAll(left, static rate => rate <= 0))
            left[0] = 1;
        // A defeat that came to 0, 0, 0, -1, -1, -1 leaves here as 1, 0, 0, -1, -1, -1.
        return left;
    }

    /// <summary>
    /// The order matters: the check itself runs only after a victory and for a slot that holds a
    /// task, so it never sees a negative kind.
    /// </summary>
    private static bool IsReached((int Kind, int Target, int About, int Points) task, BattleOutcome outcome) =>
        outcome.IsWon && task.Kind >= 0 && BattleChallengeManager.ChallengeCheck(outcome.Manager, task.Kind, task.Target, task.About);
}
