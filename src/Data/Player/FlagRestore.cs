using System.Collections;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

/// <summary>
/// Downloads of the player's data, each with all its pages. They write into <see cref="UserData"/> and end in any case. The
/// network layer adds them as a service of the world.
/// </summary>
public interface IPlayerDownloads
{
    IEnumerator GetUserEquipment();
    IEnumerator GetUserEquipmentById(List<long> equipmentInsIds);
    IEnumerator GetUserCharacter();
    IEnumerator GetStoryModeStatus();
    IEnumerator GetUserShard();
    IEnumerator GetUserGeneralItem();
    IEnumerator GetUserAwakenShard();
    IEnumerator GetTitleKvs();
    IEnumerator GetHomeInfo();
    IEnumerator UpdateMissionData();
    IEnumerator SetValue(string keyname, string value);
}

public sealed partial class UserData
{
    private static readonly Func<OriginalMasterData, MasterGroupBase>[] neededGroups =
    [
        static master => master.boostgroup,
        static master => master.commongroup,
        static master => master.charactergroup,
        static master => master.itemgroup,
        static master => master.missiongroup,
        static master => master.abilitygroup,
        static master => master.storygroup,
    ];

    /// <summary>
    /// Fetches everything again and tells the server which game modes the player's progress has introduced. The flags on this device
    /// change at the next start. Show that the game is busy during it.
    /// </summary>
    public IEnumerator RestoreGamemodeFlags(Action? onFinish)
    {
        if (Here.Saved.userData.isCreateUser)
        {
            var loader = DataBaseRoot.Instance.MasterData.loader;
            foreach (var load in neededGroups.Select(group => loader.LoadMasterData(group(Here.Master))).ToArray())
                yield return load;

            Item.UserEquipmentResponseList.Clear();
            unit.ClearUnits();
            Story.ClearStatus();
            var server = World.Service<IPlayerDownloads>();
            yield return server.GetUserEquipment();
            yield return server.GetUserCharacter();
            yield return server.GetStoryModeStatus();
            yield return Story.SaveProc();
            yield return server.GetUserShard();
            yield return server.GetUserGeneralItem();
            yield return server.GetUserAwakenShard();
            yield return server.GetTitleKvs();
            UpdateNeedMasterUserData(isLocalUserLatest: false);
            yield return server.GetHomeInfo();
            yield return server.UpdateMissionData();
            yield return server.SetValue(TutorialData.GAMEMODE_INTRODUCTION_END_KEY, Tutorial.GetRestoredIntroductionValue());
        }
        onFinish?.Invoke();
    }
}
