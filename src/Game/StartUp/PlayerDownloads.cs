using Vortan.Api;
using Vortan.Game.Missions;
using Vortan.Net;

namespace Vortan.Game.StartUp;

/// <summary>Requests that the player's data makes by itself, above all details of new equipment.</summary>
internal sealed class PlayerDownloads(ClientRequest server) : IPlayerDownloads
{
    public IEnumerator GetUserEquipment() => server.GetUserEquipment();

    public IEnumerator GetUserEquipmentById(List<long> equipmentInsIds)
    {
        yield return server.GetUserEquipmentById(new GetUserEquipmentByIdRequest(0, equipmentInsIds));
    }

    public IEnumerator GetUserCharacter() => server.GetUserCharacter();

    public IEnumerator GetStoryModeStatus() => server.GetStoryModeStatus();

    public IEnumerator GetUserShard() => server.GetUserShard();

    public IEnumerator GetUserGeneralItem() => server.GetUserGeneralItem();

    public IEnumerator GetUserAwakenShard() => server.GetUserAwakenShard();

    public IEnumerator GetTitleKvs() => new ServerRefresh(server, Player).Values();

    public IEnumerator GetHomeInfo()
    {
        yield return server.GetHomeInfo();
    }

    public IEnumerator UpdateMissionData() => MissionManager.Instance.UpdateMissionData();

    public IEnumerator SetValue(string keyname, string value)
    {
        yield return server.SetValue(new SetValueRequest(0, keyname, value));
    }
}
