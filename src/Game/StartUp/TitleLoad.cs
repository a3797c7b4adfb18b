using System.Globalization;
using Vortan.Api;
using Vortan.Game.Downloads;
using Vortan.Game.Menus;
using Vortan.Game.Tandem;
using Vortan.Game.Tutorial;

namespace Vortan.Game.StartUp;

/// <summary>Between the title and the game: the tables are read while the player's data comes from the server.</summary>
public sealed partial class TitleLoad : SceneBase
{
    private const float DownloadShare = .9f,
        PreparedShare = .95f,
        GageSeconds = .4f,
        FullSeconds = .25f;

    private float playerProgress;
    private Engine.Routine? playerProgressProc;

    public required Image playerGage { get; init; }
    public required Text progressText { get; init; }
    public required LoadingCompany company { get; init; }

    public override void SetUpScene()
    {
        base.SetUpScene();
        sceneAnimationInCommand = "slide_in";
        UpdateGage(0);
        company.Show();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Loading());
    }

    private IEnumerator Loading()
    {
        using (General.HoldLowRate())
        using (General.UILoading.Silence())
        {
            var (isMasterDone, common) = (false, Root.Over<CommonAssetLoader>());
            DataBaseRoot.Instance.MasterData.loader.LoadAllMasterData(null, () => isMasterDone = true, isDLOnly: false);
            yield return Player.Story.LoadProc();
            yield return Server.GetVersion();
            var isLocalUserLatest = Player.LocalUser.isLateset;
            yield return new ServerRefresh(Server, Player).DownloadUserData(
                isLocalUserLatest,
                share => PlayerProgressUpdate(share * DownloadShare)
            );
            while (!isMasterDone)
                yield return null;
            // Missing boards would silently cost their bonuses.
            yield return DataBaseRoot.Instance.MasterData.loader.BoostLoadProc();
            yield return common;

            // Before the login bonus, which may give a fighter missing from the lists.
            Player.UpdateNeedMasterUserData(isLocalUserLatest);
            if (Player.Tutorial.isEndFirstTutorial)
                yield return Server.CheckNewDay(new CheckNewDayRequest(0, TimeFunction.NowUnixTime));
            Player.LocalUser.SetUp();
            if (Player.LocalUser.isAutoSaveEnable)
                yield return Player.LocalUser.SaveProc();
            PlayerProgressUpdate(PreparedShare);
            yield return GameModeConverter.ExecuteConvert();
            // Equipment that these parties wear can't be sold.
            yield return DopUserData.UpdateOwnPlayerInfo(DopType.Normal);
            yield return DopUserData.UpdateOwnPlayerInfo(DopType.Raid);
            DayNotices.Renew();
            PlayerProgressUpdate(1);
            while (playerProgress < 1)
                yield return null;
            // Show the full gauge for a moment.
            yield return Wait.Seconds(FullSeconds);
        }
        // The next page follows at once. The title would only flash up.
        General.UIFade.KeepPicture();
        Root.CloseScene(closeTargetScene: this);
    }

    /// <summary>The gauge glides to the new value; it never jumps.</summary>
    private void PlayerProgressUpdate(float target)
    {
        Stop(playerProgressProc);
        var start = playerProgress;
        playerProgressProc = Run(Steps());

        IEnumerator Steps()
        {
            for (var rest = GageSeconds; rest > 0; rest -= World.Clock.Delta)
            {
                UpdateGage(float.Lerp(target, start, rest / GageSeconds));
                yield return null;
            }
            UpdateGage(target);
        }
    }

    private void UpdateGage(float rate)
    {
        playerProgress = playerGage.FillAmount = rate;
        progressText.Content = rate.ToString("0.0%", CultureInfo.InvariantCulture);
    }
}
