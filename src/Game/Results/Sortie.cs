using Glyphset.Runtime;
using Vortan.Battle.Btl;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Data.Save;
using Vortan.Game.Battle;
using Vortan.Game.Missions;
using Vortan.Matches;

namespace Vortan.Game.Results;

/// <summary>
/// The way through one battle: it is kept on this device, fought, reported to the server, and its result is shown. A mode says how
/// the server hears of the end, and which screens follow.
/// </summary>
public abstract class Sortie<TAnswer>(SceneRoot root)
    where TAnswer : Response
{
    protected SceneRoot Root => root;

    /// <summary>The battle that can be taken up again after the program was closed.</summary>
    protected static LocalSaveData.StoryBattleCash Cash => Saved.storyBattleCash;

    /// <summary>Null until the battle is decided.</summary>
    public BattleReport<TAnswer>? Report { get; private set; }

    public BattleOutcome? Outcome { get; private set; }

    /// <summary>The way into the ring; null until the fight has been opened.</summary>
    public SceneRequest? Entry { get; private set; }

    /// <summary>For missions that ask for a certain stage.</summary>
    protected virtual int MissionStage => -1;

    protected abstract BackSceneInfo ResultPage(BattleOutcome outcome);

    /// <summary>The screen after a battle that was given up.</summary>
    protected abstract BackSceneInfo WayBack(BattleOutcome outcome);

    /// <summary>Builds the request once: it is the same in every attempt, so that the server knows a result that it has taken already.</summary>
    /// <returns>Sends it with the number of pages of mission progress.</returns>
    protected abstract Func<int, Action<TAnswer>, Func<TAnswer, bool>, IWait> Request(BattleOutcome outcome);

    /// <summary>Stores the battle that the server has just opened.</summary>
    protected static IEnumerator Keep(BattleSetting setting)
    {
        setting.replayMode = ReplayMode.Record;
        Cash.SetBattleSetting(UserDataRoot.Instance.sessionInfo, setting);
        Cash.SetResotreVersion(new BattleRecordData { version = BattleRecordData.Version.Now });
        yield return Cash.SaveProc();
    }

    /// <summary>Records a kept battle, so that it can be taken up again.</summary>
    protected static BattleRecorder Recorder => new(Cash, Cash.restoreData.Get<BattleRecordData>());

    protected void Fight(BattleOrder order) => Entry = BattleStart.Run(Led(order));

    /// <summary>The battle leads to its result or back.</summary>
    protected BattleOrder Led(BattleOrder order) =>
        order with
        {
            Way = outcome => IsDecided(outcome) ? ResultPage(outcome) : WayBack(outcome),
            OnDecided = outcome =>
            {
                if (IsDecided(outcome))
                    Decide(outcome);
            },
            OnEnd = outcome =>
            {
                if (IsDecided(outcome))
                    Decide(outcome);
                else
                    GiveUp(outcome);
            },
        };

    protected virtual bool IsDecided(BattleOutcome outcome) => outcome.IsDecided;

    /// <summary>Reported at once: the result counts even when the player closes the program now.</summary>
    protected virtual void Decide(BattleOutcome outcome)
    {
        if (Report != null)
            return;
        Outcome = outcome;
        if (!IsCounted)
        {
            IsReported = true;
            return;
        }
        var report = Report = new BattleReport<TAnswer>
        {
            Upload = IsForMissions ? done => MissionManager.Instance.BattleRequest(outcome.Manager, MissionStage, done) : null,
            Send = Request(outcome),
            Ask = root.AskToSendAgain,
        };
        root.Run(Steps());

        IEnumerator Steps()
        {
            yield return BeforeReport();
            yield return report.Run();
            yield return AfterReport();
            IsReported = true;
        }
    }

    /// <summary>The server has the result, or never got it.</summary>
    public bool IsReported { get; private set; }

    protected virtual bool IsForMissions => true;

    /// <summary>False for practice: the server hears nothing of it.</summary>
    protected virtual bool IsCounted => true;

    protected virtual IEnumerator BeforeReport()
    {
        yield break;
    }

    /// <summary>A battle whose result the server has can't be taken up again.</summary>
    protected virtual IEnumerator AfterReport()
    {
        if (Report!.Answer != null)
            Cash.Delete();
        yield break;
    }

    protected virtual void GiveUp(BattleOutcome outcome) => Cash.Delete();
}
