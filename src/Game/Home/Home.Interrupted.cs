/*
 * Finds a saved battle or shortcut run, asks the server whether its session still holds, and lets
 * the player take it up again. The kind is settled first: skipped stands for a shortcut run,
 * landing for a tower battle, and otherwise stage for a story battle. The save is deleted unless
 * the player agrees; after a yes, the same three kinds decide which screen or battle takes over.
 */
using Vortan.Api;
using Vortan.Battle.Record;
using Vortan.Game.Results;
using Vortan.Game.Stories;
using Vortan.Game.Tower;

namespace Vortan.Game.Home;

// A battle that the program did not live to finish.
public sealed partial class Home
{
    private const short StoryBattleType = 1,
        TowerBattleType = 13;

    /// <summary>
    /// Offers to continue a battle after its last finished round, or from its start, and to collect the rewards of shortcuts. The player is
    /// asked once, and before the next battle takes its place.
    /// </summary>
    private IEnumerator RollBackStoryBattleCheck()
    {
        var cash = Saved.storyBattleCash;
        if (!cash.isCash)
            yield break;
        var (isInvalid, isWilling) = (false, false);
        var (setting, skipped) = (cash.GetMainBattleSetting(), cash.staticData.Get<SkippedBattle>());
        var stage = (skipped?.StoryId ?? setting?.spec.storyId) is { } id ? Master.story_master.GetData(id) : null;
        var landing = skipped == null && setting != null ? Master.total_battle_layer.GetData(setting.spec.layerId) : null;
        // Only an answer with result 0 makes the session invalid; if the callback does not run,
        // the player is still asked.
        yield return Server.CheckBattleSession(
            new CheckBattleSessionRequest(0, landing == null ? StoryBattleType : TowerBattleType, cash.sessionInfo!),
            answer => isInvalid = answer.CheckResult == 0
        );
        if (!isInvalid)
        {
            // A record of another version, or a stage missing from the master data, leaves only a
            // notice instead of the question.
            var isPossible =
                (stage != null || landing != null) && cash.restoreData.Get<BattleRecordData>()?.version == BattleRecordData.Version.Now;
            var question =
                skipped != null ? Words.Of(World, Texts.Com.CollectEarlier)
                : setting?.mode == Vortan.Battle.Btl.Mode.DopStory ? Words.Of(World, Texts.Com.ContinueBattle)
                : Words.Of(World, cash.isRestore ? Texts.Com.GoOnQuestion : Texts.Com.BeginAgainQuestion);
            yield return Root.Ask<CommonDialog>(dialog =>
            {
                if (isPossible)
                    dialog.SetupYesNo(question, () => isWilling = true);
                else
                    dialog.SetupNotice(
                        skipped == null ? Words.Of(World, Texts.Com.CannotGoOn) : Words.Of(World, Texts.Com.EarlierExpired),
                        null
                    );
            });
        }
        // An invalid session and a mere notice end here as well as a no, so the save goes in those
        // cases too.
        if (!isWilling)
        {
            cash.Delete();
            yield break;
        }
        UserDataRoot.Instance.sessionInfo = cash.sessionInfo!;
        cash.AddRetryCount();
        yield return cash.SaveProc();
        // The stage can be relied on in the first two branches: isPossible demanded a stage or a
        // landing, and there is no landing in either.
        if (skipped != null)
            Root.Open<SkipTicketResult>(page =>
                page.Setting(new SkipRun(stage!, skipped.Tickets, goesOnWhenFull: true) { IsResumed = true })
            );
        else if (landing == null)
            new StoryBattle(Root, stage!) { IsLevelLimit = setting!.spec.isLevelLimit }.Resume(setting);
        else
            yield return new TowerBattle(Root, landing).Resume(setting!);
    }
}
