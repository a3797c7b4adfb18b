using System.Collections;
using System.Globalization;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Items;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Net;

namespace Vortan.Game.StartUp;

/// <summary>Between the title and the game: the tables are read while the player's data comes from the server.</summary>
public sealed partial class TitleLoad : SceneBase
{
    private const float DownloadShare = .9f, GageSeconds = .4f;

    private float playerProgress;
    private Engine.Routine? playerProgressProc;

    public required Image playerGage { get; init; }
    public required Text progressText { get; init; }

    private static UserDataRoot User => UserDataRoot.Instance;

    public override void SetUpScene()
    {
        base.SetUpScene();
        UpdateGage(0);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Loading());
    }

    private IEnumerator Loading()
    {
        var overlay = General.UILoading;
        overlay.IsSilent = true;
        try
        {
            var (server, data) = (ClientRequest.Instance, User.UserData);
            var isMasterDone = false;
            DataBaseRoot.Instance.MasterData.loader.LoadAllMasterData(null, () => isMasterDone = true, isDLOnly: false);
            yield return data.Story.LoadProc();
            yield return server.GetVersion();
            var isLocalUserLatest = data.LocalUser.isLateset;
            yield return new UserDataDownload(server, data).Run(isLocalUserLatest, share => PlayerProgressUpdate(share * DownloadShare));
            while (!isMasterDone) yield return null;

            if (data.Tutorial.isEndFirstTutorial) yield return server.CheckNewDay(new CheckNewDayRequest(0, TimeFunction.NowUnixTime));
            data.LocalUser.SetUp();
            data.UpdateNeedMasterUserData(isLocalUserLatest);
            if (data.LocalUser.isAutoSaveEnable) yield return data.LocalUser.SaveProc();
            yield return GameModeConverter.ExecuteConvert();
            PlayerProgressUpdate(1);
            while (playerProgress < 1) yield return null;
        }
        finally { overlay.IsSilent = false; }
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

/// <summary>Everything that the server knows of the player, in the order in which one thing needs the other.</summary>
public sealed class UserDataDownload(ClientRequest server, UserData data)
{
    public IEnumerator Run(bool isLocalUserLatest, Action<float> onProgress)
    {
        IEnumerable<IEnumerator> steps = isLocalUserLatest ? Always() : Holdings().Concat(Always());
        var all = steps.ToArray();
        for (var i = 0; i < all.Length; i++)
        {
            yield return all[i];
            onProgress((i + 1f) / all.Length);
        }
        data.common.Initialize();
    }

    /// <summary>Only what a copy on this device does not hold already.</summary>
    private IEnumerable<IEnumerator> Holdings()
    {
        data.Item.UserEquipmentResponseList.Clear();
        data.unit.ClearUnits();
        return
        [
            server.GetUserEquipment(), server.GetUserCharacter(), One(() => server.GetParty()), server.GetUserShard(), server.GetUserAvatar(), One(() => server.GetUserGashaTicket()),
            One(() => server.GetUserSoul()), One(() => server.GetUserTrainingItem()), One(() => server.GetUserPiece()), server.GetUserGeneralItem(), One(() => server.GetAvatar()),
            One(() => server.GetUserStaminaRecoverItem()), One(() => server.GetUserEquipmentBlueprint()), One(() => server.GetUserWishorb()), One(() => server.GetUserMultiShard()),
            server.GetUserAwakenShard(), server.GetUserTitle(),
        ];
    }

    private IEnumerable<IEnumerator> Always() =>
    [
        server.GetStoryModeStatus(), Values(), Vip(), One(() => server.GetUserItemAndPoint()), server.GetTrainingSpot(), One(() => server.GetDispatchInfo()), server.GetUserUnlockItem(),
    ];

    private IEnumerator Values()
    {
        string[] keys = [UserData.TutorialData.TUTORIAL_FIRST_KEY, UserData.TutorialData.GAMEMODE_INTRODUCTION_END_KEY, UserData.TutorialData.TUTORIAL_END_KEY];
        yield return server.GetValue(new GetValueRequest(0, [.. keys.Select(static key => new String30(key))]), answer => data.Tutorial.UpdateTutorialAndGameModeUnlockKVSList(answer.EntryList));
    }

    private IEnumerator Vip()
    {
        data.Vip.ClearVipReward();
        yield return server.GetAvailableVipIdList();
        foreach (var id in data.Vip.AvailableVipResponse?.VipIdList ?? []) yield return server.GetVipRewardInfo(new GetVipRewardInfoRequest(0, id));
    }

    private static IEnumerator One(Func<ICommand> command) { yield return command(); }
}
