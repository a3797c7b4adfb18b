using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Data.Rules;
using Vortan.Data.Save;
using Vortan.Game.Battle;
using Vortan.Game.Missions;
using Vortan.Game.Results;
using Vortan.Game.Stories;
using Vortan.Net;

namespace Vortan.Game.Tower;

/// <summary>One landing from the press on its button to its points. What opponents have lost stays lost.</summary>
public sealed class TowerBattle(SceneRoot root, total_battle_layer.Data landing)
{
    private const int Places = 6,
        Won = 1,
        Lost = 0,
        NotJudged = -1;

    private readonly int tower = TotalBattleFunction.TowerOf(landing);
    private BattleReport<GetResultTotalBattleResponse>? report;

    private static LocalSaveData.StoryBattleCash Cash => UserDataRoot.Instance.localSaveData.storyBattleCash;

    /// <param name="fighters">The first three fight, the others help.</param>
    public IEnumerator Start(int[] fighters)
    {
        int At(int place) => place < fighters.Length ? fighters[place] : -1;
        int[] fighting = [.. fighters.Take(PartyDraft.InRing)];
        var (isOpen, isClosed) = (false, false);
        yield return ClientRequest.Instance.PlayTotalBattle(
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
        if (isClosed)
        {
            // Its time ran out while the player chose his team.
            yield return root.Notice(Words.Of(root.World, Kind.TOTAL, 15));
            root.Open<StoryList>(static list => list.Setting(StoryType.Event));
        }
        if (!isOpen)
            yield break;

        var seed = root.World.Random.Next(1, int.MaxValue);
        var health = TotalBattleFunction.HealthOf(tower, landing);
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
            replayMode = ReplayMode.Record,
        };
        // Whoever has been fought already makes no great entrance again.
        if (TotalBattleFunction.PartyOf(landing) is { } party && health.All(static left => left is < 0 or TotalBattleFunction.FullHealth))
            setting.SetBossIntro(party.use_boss_intro, party.boss_intro_asset_name, party.boss_intro_voice_cuesheet);
        Cash.SetBattleSetting(UserDataRoot.Instance.sessionInfo, setting);
        Cash.SetResotreVersion(new BattleRecordData { version = BattleRecordData.Version.Now });
        yield return Cash.SaveProc();
        Fight(setting);
    }

    /// <summary>Takes up a battle that was cut off. Opponents have what they had when it began.</summary>
    public IEnumerator Resume(BattleSetting setting)
    {
        yield return root.DownloadTotalBattleLevelList(tower, isForce: true);
        yield return root.DownloadTotalBattleLayerInfo(tower, landing.total_battle_level_id, isForce: true);
        Fight(setting);
    }

    /// <summary>The server has opened the battle.</summary>
    private void Fight(BattleSetting setting)
    {
        var health = TotalBattleFunction.HealthOf(tower, landing);
        BattleStart.Run(
            new BattleOrder(setting)
            {
                Recorder = new BattleRecorder(Cash, Cash.restoreData.Get<BattleRecordData>()),
                Way = static outcome => outcome.IsDecided ? "TotalBattleResult" : "TotalBattleTop",
                About = dialog => dialog.Setting(landing),
                OnDecided = outcome => report = Report(outcome, health),
                OnEnd = outcome => End(outcome, health),
            }
        );
    }

    private void End(BattleOutcome outcome, int[] health)
    {
        // A fight that was broken off has tired everybody all the same.
        report ??= Report(outcome, health);
        var best = UserDataRoot.Instance.UserData.Total.GetLevelListInfo(tower, landing.total_battle_level_id)?.BestPoint ?? 0;
        switch (root.activeScene)
        {
            case TotalBattleResult page:
                page.Setting(
                    landing,
                    outcome,
                    report,
                    TotalBattleFunction.TasksOf(root.World, landing, task => IsReached(task, outcome)),
                    best
                );
                break;
            case TotalBattleTop top:
                top.Setting(landing.total_battle_level_id, report);
                break;
        }
    }

    private BattleReport<GetResultTotalBattleResponse> Report(BattleOutcome outcome, int[] health)
    {
        // The same in every attempt, so that the server knows a result that it has already taken.
        var (session, nonce) = (UserDataRoot.Instance.sessionInfo, TimeFunction.NowUnixTime);
        var sent = new BattleReport<GetResultTotalBattleResponse>
        {
            // Giving up counts for no mission.
            Upload = outcome.IsDecided ? done => MissionManager.Instance.BattleRequest(outcome.Manager, -1, done) : null,
            Send = (pages, taken, refused) =>
                ClientRequest.Instance.GetResultTotalBattle(
                    Request(pages),
                    answer =>
                    {
                        Cash.Delete();
                        taken(answer);
                    },
                    refused
                ),
            Ask = root.AskToSendAgain,
        };
        root.Run(sent.Run());
        return sent;

        GetResultTotalBattleRequest Request(int pages)
        {
            return new GetResultTotalBattleRequest
            {
                SessionInfo = session,
                BattleResultKbn = (byte)(outcome.IsWon ? Won : Lost),
                MissionUploadPageCnt = pages,
                Nonce = nonce,
                ChallengesCleared =
                [
                    .. TotalBattleFunction
                        .ChallengesOf(landing)
                        .Select(task =>
                            !outcome.IsDecided ? NotJudged
                            : IsReached(task, outcome) ? 1
                            : 0
                        ),
                ],
                EnemyPartyInfo = new()
                {
                    EnemyCharactersId = TotalBattleFunction.EnemiesOf(landing),
                    EnemyCharactersHealth = Left(outcome, health),
                },
            };
        }
    }

    /// <summary>Opponents who did not fight keep what they had; who still stands has at least something left.</summary>
    private int[] Left(BattleOutcome outcome, int[] health)
    {
        int[] left = [.. health.Concat(Enumerable.Repeat(-1, Places)).Take(Places)];
        foreach (var (place, fighter) in TotalBattleFunction.FightingPlaces(health).Zip(outcome.Manager.enemyTeam.status.varCharaStatus))
        {
            var rate = outcome.IsDecided
                ? fighter.healthStockLeft * TotalBattleFunction.FullHealth + (int)(fighter.healthRate * TotalBattleFunction.FullHealth)
                : (int)(fighter.storedHealthRateOnLastRoundPhase * TotalBattleFunction.FullHealth);
            left[place] = fighter.isDead ? 0 : Math.Max(1, rate);
        }
        // A fight that was given up never beats the last opponent.
        if (!outcome.IsDecided && Array.TrueForAll(left, static rate => rate <= 0))
            left[0] = 1;
        return left;
    }

    private static bool IsReached((int Kind, int Target, int About, int Points) task, BattleOutcome outcome) =>
        outcome.IsWon && task.Kind >= 0 && BattleChallengeManager.ChallengeCheck(outcome.Manager, task.Kind, task.Target, task.About);
}
