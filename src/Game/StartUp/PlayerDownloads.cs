/*
 * Hands requests for the player's data on as coroutines, to the server client, the mission manager
 * or a ServerRefresh. Only GetUserEquipmentById keeps state: it leaves out ids that were refused
 * before, so that a failing request isn't repeated again and again.
 */
using Vortan.Api;
using Vortan.Game.Missions;
using Vortan.Net;

namespace Vortan.Game.StartUp;

/// <summary>Requests that the player's data makes by itself, above all details of new equipment.</summary>
internal sealed class PlayerDownloads(ClientRequest server) : IPlayerDownloads
{
    /// <summary>Each answer, also a refusal, asks for equipment that is still unknown. What was refused waits for the next start.</summary>
    private readonly HashSet<long> refused = [];
    /// <summary>
    /// The player for whom refused was gathered.
    /// </summary>
    private UserData? player;

    public IEnumerator GetUserEquipment() => server.GetUserEquipment();

    public IEnumerator GetUserEquipmentById(List<long> equipmentInsIds)
    {
        // A refusal counts only for the player who got it, so a change of player empties the set.
        if (player != Player)
            refused.Clear();
        player = Player;
        // Except also drops duplicates: with 7 refused, 5, 5, 7 becomes just 5.
        List<long> asked = [.. equipmentInsIds.Except(refused)];
        if (asked.Count == 0)
            yield break;
        yield return server.GetUserEquipmentById(
            new GetUserEquipmentByIdRequest(0, asked),
            onFailure: answer =>
            {
                Log.Error($"GetUserEquipmentById failed {answer.ResultStatus}");
                // The whole batch counts as refused, even if a single id was the cause.
                refused.UnionWith(asked);
                return false;
            }
        );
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
