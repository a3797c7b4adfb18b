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
    /// After the title, the morning post or a battle: what cannot wait comes first. The player is told one thing, and the rest with his next
    /// arrival.
    /// </summary>
    private Func<IEnumerator>[] DueNews =>
        [RollBackStoryBattleCheck, TellLeftDuel, () => GashaHistoryDialog.TellUnseen(Root), TellOfPurchase];

    private IEnumerator TellOfPurchase()
    {
        if (new IAPManager2(World).IsIncompletePurchase())
            yield return Root.Notice(Words.Of(World, Texts.Shp.OnItsWay));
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

    /// <summary>Shows the first letter that waits for this player, and tells the server that it was read.</summary>
    private IEnumerator PersonalMessageCheck()
    {
        const long NoMessage = -1;
        // Whoever sees home for the first time wants to look around.
        if (IsNewcomer)
            yield break;
        GetPersonalMessageResponse? message = null;
        yield return Server.Request(new GetPersonalMessageRequest(0, NoMessage, 0), answer => message = answer, isSilent: true);
        // Nobody waits for a letter that hardly ever comes: whoever has gone on reads it the next time.
        if (message == null || message.MessageId == NoMessage || !IsHere)
            yield break;
        if (message.MessageType == NoticeMessageDialog.Tournament)
            yield return KeepTournamentMessage(message);
        var isUnwanted = false;
        yield return Root.Ask<NoticeMessageDialog>(dialog => dialog.Setting(message), dialog => isUnwanted = dialog.isCheckOption);
        yield return Server.GetPersonalMessage(
            new GetPersonalMessageRequest(0, message.MessageId, (byte)(isUnwanted ? 1 : 0)),
            static _ => { }
        );
    }

    /// <summary>Tells of a mode that has opened since the last visit.</summary>
    private IEnumerator UnlockCheck()
    {
        if (GameModeLockFlow.IsDue)
            yield return GameModeLockFlow.Announce(isHome: true);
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
