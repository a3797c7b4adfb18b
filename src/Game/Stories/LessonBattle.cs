using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Game.Battle;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;

namespace Vortan.Game.Stories;

/// <summary>
/// A battle of the first tutorial: the hero and the stage's guest fighters follow a script with lessons. A lost battle starts
/// again at once. An interrupted battle starts again without another request to the server.
/// </summary>
/// <param name="isRetry">The tutorial's stage of this battle has been stored already.</param>
public sealed class LessonBattle(SceneRoot root, story_master.Data stage, bool isRetry) : StoryBattle(root, stage)
{
    private const int Chains = 1,
        Finisher = 2,
        Whole = 3,
        WholeAgain = 4,
        StoryBattleType = 1;

    private static int NextGroup => Player.Tutorial.GroupId + 1;

    public override IEnumerator Start(int[]? ring = null)
    {
        ring = [CharacterID.Ondri_01_9000];
        var isOpen = false;
        if (Cash.isCash)
            yield return Server.CheckBattleSession(
                new CheckBattleSessionRequest(0, StoryBattleType, Cash.sessionInfo!),
                answer => isOpen = answer.CheckResult != 0
            );
        if (isOpen)
        {
            UserDataRoot.Instance.sessionInfo = Cash.sessionInfo!;
            Cash.AddRetryCount();
            yield return Cash.SaveProc();
        }
        else
        {
            yield return Open(ring, () => isOpen = true);
            if (!isOpen)
                yield break;
            yield return Keep(SettingOf(ring, Allies));
        }
        if (!isRetry)
            yield return Root.UpdateTutorialGroupProc(NextGroup);
        Fight(OrderOf(Taught(SettingOf(ring, Allies))));
    }

    private BattleSetting Taught(BattleSetting setting)
    {
        setting.mode = Mode.Tutorial;
        setting.spec.modeParam = (Group)Player.Tutorial.GroupId switch
        {
            Group.BATTLE1_1 => Chains,
            Group.BATTLE1_2 => Finisher,
            _ => Whole,
        };
        // The scripts say what the opponent does.
        if (setting.spec.modeParam < Whole)
            setting.enemyTeam.aiDataAssetName = "";
        return setting;
    }

    protected override bool IsDecided(BattleOutcome outcome) => outcome.IsWon;

    protected override BackSceneInfo WayBack(BattleOutcome outcome) =>
        BackSceneInfo.To<BeforeBattleLoad>(_ =>
        {
            var setting = outcome.Manager.battleSetting;
            if (setting.spec.modeParam == Whole)
                setting.spec.modeParam = WholeAgain;
            Root.World.AddService(Led(OrderOf(setting)));
        });

    /// <summary>The same battle goes on, as far as the server knows.</summary>
    protected override void GiveUp(BattleOutcome outcome) { }

    protected override IEnumerator AfterReport()
    {
        yield return base.AfterReport();
        if (Report!.Answer != null)
            yield return Root.UpdateTutorialGroupProc(NextGroup);
    }

    protected override IEnumerator Leave(bool isAgain) => new FirstTutorial(Root).Resume();
}
