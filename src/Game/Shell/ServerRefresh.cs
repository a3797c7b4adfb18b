using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Shell;

/// <summary>Brings the player's data up to date with the server.</summary>
public sealed class ServerRefresh(ClientRequest server, UserData data)
{
    /// <summary>Everything that the server knows of the player, in the order in which one thing needs the other.</summary>
    /// <param name="isLocalUserLatest">The copy on this device has all possessions.</param>
    public IEnumerator DownloadUserData(bool isLocalUserLatest, Action<float> onProgress)
    {
        var done = 0;
        IEnumerator[] all = [];
        all = [.. isLocalUserLatest ? [Stories(Show)] : Holdings(Show), .. Always()];
        foreach (var step in all)
        {
            yield return step;
            done++;
            Show(0);
        }
        data.common.Initialize();

        void Show(float shareOfStep) => onProgress((done + shareOfStep) / all.Length);
    }

    /// <summary>Only what a copy on this device does not hold already. The stories come after the first pages of the two longest lists.</summary>
    /// <param name="onPart">Hears how much of a long list has come.</param>
    private IEnumerable<IEnumerator> Holdings(Action<float> onPart)
    {
        // Half of what comes now must never be taken for all of it.
        data.LocalUser.Delete();
        data.Item.UserEquipmentResponseList.Clear();
        data.unit.ClearUnits();
        var (equipment, fighters) = (server.GetUserEquipment(onPart), server.GetUserCharacter(onPart));
        return
        [
            FirstPage(equipment),
            FirstPage(fighters),
            Stories(onPart),
            fighters,
            equipment,
            One(() => server.GetParty()),
            server.GetUserShard(),
            server.GetUserAvatar(),
            One(() => server.GetUserGashaTicket()),
            One(() => server.GetUserSoul()),
            One(() => server.GetUserTrainingItem()),
            One(() => server.GetUserPiece()),
            server.GetUserGeneralItem(),
            One(() => server.GetAvatar()),
            One(() => server.GetUserStaminaRecoverItem()),
            One(() => server.GetUserEquipmentBlueprint()),
            One(() => server.GetUserWishorb()),
            One(() => server.GetUserMultiShard()),
            server.GetUserAwakenShard(),
            server.GetUserTitle(),
        ];
    }

    private IEnumerable<IEnumerator> Always() =>
        [
            Values(),
            Passes(),
            One(() => server.GetUserItemAndPoint()),
            server.GetTrainingSpot(),
            One(() => server.GetDispatchInfo(isForce: true)),
            One(() => server.GetUserBattleMessage()),
            server.GetUserUnlockItem(),
        ];

    /// <summary>
    /// Hundreds of stages are on the device already. As long as the server's version is the same, only today's clears are news.
    /// </summary>
    private IEnumerator Stories(Action<float> onPart)
    {
        var version = 0;
        var isCacheEnabled = false;
        yield return server.GetStoryModeStatusVersion(answer => (version, isCacheEnabled) = (answer.Version, answer.CacheEnableFlg != 0));
        if (isCacheEnabled && data.Story.Status.Count > 0 && data.Story.Version == version)
        {
            yield return server.GetStoryClearCountDay();
            yield break;
        }
        data.Story.ClearStatus();
        yield return server.GetStoryModeStatus(onPart);
        data.Story.UpdateVersion(version);
        yield return data.Story.SaveProc();
    }

    internal IEnumerator Values()
    {
        string[] keys =
        [
            UserData.TutorialData.TUTORIAL_FIRST_KEY,
            UserData.TutorialData.GAMEMODE_INTRODUCTION_END_KEY,
            UserData.TutorialData.TUTORIAL_END_KEY,
        ];
        yield return server.GetValue(
            new GetValueRequest(0, [.. keys.Select(static key => new String30(key))]),
            answer => data.Tutorial.UpdateTutorialAndGameModeUnlockKVSList(answer.EntryList)
        );
    }

    internal IEnumerator Passes()
    {
        yield return server.GetAvailableVipIdList();
        foreach (var id in data.Vip.Available)
            yield return server.GetVipRewardInfo(new GetVipRewardInfoRequest(0, id));
    }

    /// <summary>The list goes on from there when it is waited for itself.</summary>
    private static IEnumerator FirstPage(IEnumerator pages)
    {
        if (pages.MoveNext())
            yield return pages.Current;
    }

    private static IEnumerator One(Func<ICommand?> command)
    {
        yield return command();
    }
}
