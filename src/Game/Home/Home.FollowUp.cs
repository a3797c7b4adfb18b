using Vortan.Api;
using Vortan.Game.Growth;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Shop;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Home;

// What follows an arrival at home.
public sealed partial class Home
{
    private const int FirstDayVoice = 202;

    /// <summary>This screen has opened the news.</summary>
    private bool isReadInfo;

    /// <summary>
    /// After the title, the login bonus or a battle: all that is due, in a fixed order, before the player may act. A step that leads to another
    /// screen ends the sequence.
    /// </summary>
    private IEnumerator HomeDoneProc()
    {
        Func<IEnumerator>[] steps =
        [
            .. isReadInfo ? [] : new[] { PersonalMessageCheck, ShopLeadCheck },
            UnlockCheck,
            ShowNews,
            () => MovieList.OpenMoviePlayerProc(Root),
            Root.CappedProc,
            () => Root.OpenRectangleBannerProc(),
            () => Lessons.Teach(this),
        ];
        using (General.SubCast.ActiveScope())
            foreach (var step in steps)
            {
                yield return step();
                if (!IsHere)
                    yield break;
            }
        isHomeFirst = isCheckReturnTitle = true;
        PostProcessHomeFirst();
    }

    /// <summary>The player may act now.</summary>
    private void PostProcessHomeFirst()
    {
        General.promotingPurchases.Initialize();
        PlayerEvents.Current.Raise(new HomeReached());
        if (isOpenRecommendDialog)
            recommendBannerManager.OpenRecommendDialog();
        if (Voyage.IsChoiceDue && Root.piledScene == null)
            Root.Open<MissionPlanSelectDialog>(static dialog => dialog.Setting(null));
    }

    /// <summary>The player has chosen a mission plan.</summary>
    public void UpdateMissionPlanState()
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Server.GetMissionPlanStatus();
            ShowVoyage();
        }
    }

    private IEnumerator ShopLeadCheck()
    {
        if (new IAPManager2(World).IsIncompletePurchase())
            yield return Root.Notice(Texts.Hom.UnfinishedPurchase);
    }

    /// <summary>Shows all letters that wait for this player, and tells the server of each that it was read.</summary>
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
            if (message == null || message.MessageId == NoMessage)
                yield break;
            if (message.MessageType == NoticeMessageDialog.Tournament)
                yield return KeepTournamentMessage(message);
            yield return Root.Ask<NoticeMessageDialog>(dialog => dialog.Setting(message), dialog => isUnwanted = dialog.isCheckOption);
            read = message.MessageId;
        }
    }

    /// <summary>Introduces modes that have opened, and plays due scenes: those of the events if they have just opened, else those of the day.</summary>
    private IEnumerator UnlockCheck()
    {
        if (Player.Tutorial.isEndGameModeUnlock)
            yield break;
        var hadEvents = IsSettled;
        yield return GameModeLockFlow.Announce(isHome: true);
        if (!IsHere)
            yield break;
        SetUpHomeButton();
        var scenes = Root.DueScenes(withEvents: !hadEvents && IsSettled);
        if (scenes.Count > 0)
            Root.Tell(scenes, () => Root.ComeHome());
    }

    /// <summary>On the first arrival of a day the news open by themselves.</summary>
    private IEnumerator ShowNews()
    {
        if (isReadInfo || !Player.Login.IsNewDay)
            yield break;
        isReadInfo = true;
        General.Sounds.PlaySystemVoice(FirstDayVoice);
        yield return Root.OpenInfomationList();
        if (IsHere && Player.Login.IsReview)
            yield return ReviewDialog.OpenReview(Root);
    }
}
