using System.Collections;
using Vortan.Api;
using Vortan.Data.Save;
using Vortan.Peer.Link;

namespace Vortan.Matches;

/// <summary>People of the harbour who take an empty seat. They have no machine: the servers know their team, and the computer plays them.</summary>
internal static class Residents
{
    /// <summary>Plays as in free battles.</summary>
    public static MatchedOpponent Anybody
    {
        get
        {
            var room = MatchingParameters.GetRoomId(MatchingType.Casual, 0);
            return new(MatchingParameters.GetGhostId(room), room);
        }
    }

    /// <param name="onCome">Isn't called when the servers don't know this number.</param>
    /// <param name="onRefused">Gets the server's status.</param>
    public static IEnumerator Call(
        long id,
        OnlineBattleType type,
        Action<GetPlayerBattleStatusResponse> onCome,
        Func<short, bool>? onRefused = null
    )
    {
        yield return Server.GetPlayerBattleStatus(
            new GetPlayerBattleStatusRequest(0, id, Player.Rating.RatingInfo?.SeasonId ?? 0, (short)type),
            answer =>
            {
                if (answer.BattleCharacterList.Count > 0)
                    onCome(answer);
            },
            answer => onRefused?.Invoke(answer.ResultStatus) ?? false
        );
    }
}
