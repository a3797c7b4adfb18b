using Vortan.Api;
using Vortan.Game.Draws;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Shop;
using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

// What a player is told on arrival, one thing after the other.
public sealed partial class Home
{
    private bool hasAskedReview,
        hasPointedToEquipment;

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
        isHomeFirst = true;
    }

    /// <summary>On his first visit a player wants to look around: he gets one hint, and all the rest when he needs it.</summary>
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

    /// <summary>The first blank ribbon comes with a word on what it is good for.</summary>
    private IEnumerator MultiZPowerTutorialCheck()
    {
        if (!UserData.Tutorial.isEndFirstTutorial)
            yield break;
        if (!UserDataRoot.Instance.ItemParameter.ItemsOf(ItemCategory.Type.MULTI_SHARD).Any(static ribbon => ribbon.Count > 0))
            yield break;
        yield return TutorialFunction.TellOnce(Step.MULTI_SHARD_USE, 9000, PositionType.Center);
    }

    /// <summary>Whoever has won equipment and wears none is told once in a session where to put it on.</summary>
    private IEnumerator PointToEquipment()
    {
        if (hasPointedToEquipment || IsNewcomer || EquipListWindow.IdlePieces == 0)
            yield break;
        // Free panels bring more, and what is due first stands on the fighters' page alone.
        if (UserData.Tutorial.isGameModeUnlockClear(Unlock.SOUL_BOOST) && SoulBoostBoardScene.IsInLesson(CharacterID.Ondri_01_9000))
            yield break;
        hasPointedToEquipment = true;
        var fighters = General.UIFooter.keys.First(static key => key.SceneTag == "CharacterTop").Button;
        yield return TutorialFunction.PlayHint(7502, () => fighters.Owner.Rect, PositionType.Center);
    }

    /// <summary>Shows new players where to find something to do.</summary>
    protected override IEnumerator TutorialProc()
    {
        if (!IsNewcomer)
            yield break;
        yield return Root.UpdateTutorialStepProc(Step.BEGGINER_MISSON);
        yield return TutorialFunction.PlayHint(7200, () => missions.Button.Owner.Rect, PositionType.Center);
    }
}
