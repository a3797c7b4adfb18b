using Vortan.Api;
using Vortan.Game.Accounts;
using Vortan.Game.Draws;
using Vortan.Game.Menus;
using Vortan.Game.Shop;
using Vortan.Game.Tutorial;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Home;

// What a player is told on arrival, one thing after the other.
public sealed partial class Home
{
    private bool hasAskedReview;

    /// <summary>The news have been opened in this session.</summary>
    private bool isReadInfo;

    /// <summary>
    /// After the title, the morning post or a battle: what cannot wait. A step that leads to another screen ends it; the rest comes with
    /// the next arrival.
    /// </summary>
    private IEnumerator HomeDoneProc()
    {
        var isLeaving = false;
        void Leave() => isLeaving = true;
        if (UserDataRoot.Instance.localSaveData.storyBattleCash.isCash)
            yield return RollBackStoryBattleCheck(Leave);
        if (isLeaving)
            yield break;
        yield return TellLeftDuel();
        yield return GashaHistoryDialog.TellUnseen(Root, Leave);
        if (isLeaving)
            yield break;
        // Letters wait on the server for the next arrival.
        if (!IsNewcomer)
            yield return PersonalMessageCheck();
        if (new IAPManager2(World).IsIncompletePurchase())
            yield return Root.Notice(Words.Of(World, Texts.Shp.OnItsWay));
        yield return TellOfSpareKey();
        isHomeFirst = true;
    }

    /// <summary>After the first evening there is something to lose. The player hears once how he keeps it.</summary>
    private IEnumerator TellOfSpareKey()
    {
        const int FirstEvening = 10010106,
            LongAfter = 10010301;
        var (stories, save) = (StoryFunction.Mine, UserDataRoot.Instance.localSaveData);
        if (
            save.snsCach.sms_flg != 0
            || !stories.IsCleared(FirstEvening)
            || stories.IsCleared(LongAfter)
            || !save.toldTips.Count(Texts.Hom.SpareKeyQuestion.Id, most: 1)
        )
            yield break;
        var question = Root.Confirm(Texts.Hom.SpareKeyQuestion);
        yield return question;
        if (question.IsYes)
            yield return AccountCooperationDialog.RegistryOpen();
    }

    /// <summary>On his first visit a player wants to look around: the rest waits for the next one.</summary>
    internal static bool IsNewcomer => UserData.Tutorial.isEndFirstTutorial && !UserData.Tutorial.isStepClear(Step.BEGGINER_MISSON);

    /// <summary>Shows the letters that wait for this player. Each question confirms the letter before.</summary>
    private IEnumerator PersonalMessageCheck()
    {
        const long NoMessage = -1;
        var (read, isUnwanted) = (NoMessage, false);
        while (true)
        {
            GetPersonalMessageResponse? message = null;
            yield return Server.GetPersonalMessage(
                new GetPersonalMessageRequest(0, read, (byte)(isUnwanted ? 1 : 0)),
                answer => message = answer
            );
            // Without an answer, which was told, there is nothing to show either.
            if (message == null || message.MessageId == NoMessage)
                yield break;
            if (message.MessageType == NoticeMessageDialog.Tournament)
                yield return KeepTournamentMessage(message);
            yield return Root.Ask<NoticeMessageDialog>(dialog => dialog.Setting(message), dialog => isUnwanted = dialog.isCheckOption);
            read = message.MessageId;
        }
    }

    /// <summary>Opens the modes that the player has earned since the last visit.</summary>
    private IEnumerator UnlockCheck()
    {
        if (!GameModeLockFlow.IsDue)
            yield break;
        yield return GameModeLockFlow.Announce(isHome: true);
        SetUpHomeButton();
    }

    private IEnumerator AskOpinion()
    {
        if (hasAskedReview || !UserData.Login.IsReview)
            yield break;
        hasAskedReview = true;
        yield return ReviewDialog.OpenReview(Root);
    }

    /// <summary>The first visit ends what only newcomers are spared. Nobody speaks: the strip names the next thing to do.</summary>
    protected override IEnumerator TutorialProc()
    {
        if (IsNewcomer)
            yield return Root.UpdateTutorialStepProc(Step.BEGGINER_MISSON);
    }
}
