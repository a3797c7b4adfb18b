using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

/// <summary>Friends know each other by code; each side keeps its own list.</summary>
static class FriendRules
{
    static void Answer(SearchUserRequest request, SearchUserResponse answer, Turn turn)
    {
        var found = turn.Game.Accounts.FindByFriendCode(request.FriendCode.ToString()) ?? throw new Refusal(Status.NotFound);
        answer.UserInfo = turn.CardOf(found.Uid) ?? throw new Refusal(Status.NotFound);
    }

    static void Answer(GetFriendListRequest request, GetFriendListResponse answer, Turn turn) => answer.FriendList = turn.CardsOf(turn.Player.Friends.All);
    static void Answer(GetRequestListRequest request, GetRequestListResponse answer, Turn turn) => answer.RequestList = turn.CardsOf(turn.Player.Friends.Asking);

    static void Answer(SendFriendRequestRequest request, SendFriendRequestResponse answer, Turn turn)
    {
        var (me, other) = (turn.Player, turn.Other(request.OtherUserId));
        Refusal.Unless(!me.Friends.All.Contains(other.Uid) && !other.Friends.Asking.Contains(me.Uid), Status.AlreadyExists);
        Refusal.Unless(HasRoom(turn, me) && HasRoom(turn, other), Status.NotEnough);
        // Two who ask each other are friends at once.
        if (me.Friends.Asking.Contains(other.Uid)) Join(turn, me, other);
        else other.Friends.Asking.Add(me.Uid);
    }

    static void Answer(ApproveFriendRequestRequest request, ApproveFriendRequestResponse answer, Turn turn)
    {
        var (me, other) = (turn.Player, turn.Other(request.OtherUserId));
        Refusal.Unless(me.Friends.Asking.Contains(other.Uid), Status.NotFound);
        Join(turn, me, other);
    }

    static void Answer(RejectFriendRequestRequest request, RejectFriendRequestResponse answer, Turn turn) =>
        Refusal.Unless(turn.Player.Friends.Asking.Remove(request.OtherUserId), Status.NotFound);

    static void Answer(DissolveFriendRequest request, DissolveFriendResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.Friends.All.Remove(request.OtherUserId), Status.NotFound);
        turn.Game.Find(request.OtherUserId).Friends.All.Remove(turn.Player.Uid);
    }

    static void Join(Turn turn, Player me, Player other)
    {
        foreach (var (one, two) in new[] { (me, other), (other, me) })
        {
            one.Friends.Asking.Remove(two.Uid);
            one.Friends.All.Add(two.Uid);
        }
        turn.Count(MissionCondition.FriendAdded);
    }

    static bool HasRoom(Turn turn, Player player) =>
        player.Friends.All.Count + player.Friends.Asking.Count < turn.Master.common_setting.Number("max_friend_and_recv_num", 100);

    static Player Other(this Turn turn, long uid)
    {
        Refusal.Unless(uid != turn.Player.Uid && turn.Game.Accounts.Find(uid) != null, Status.NotFound);
        var other = turn.Game.Find(uid);
        Refusal.Unless(other.Profile.CreatedAt != 0, Status.NotFound);
        return other;
    }

    static List<UserInfo> CardsOf(this Turn turn, List<long> players) => [.. players.Select(turn.CardOf).OfType<UserInfo>()];

    /// <summary>What others see: name, title and the first fighter of the main party.</summary>
    public static UserInfo? CardOf(this Turn turn, long uid)
    {
        if (turn.Game.Accounts.Find(uid) is not { } account || turn.Game.Find(uid) is not { Profile: { CreatedAt: not 0 } profile } player) return null;
        var first = player.Parties.All.Find(party => party.PartyId == player.Parties.Main)?.PartyCharacters.FirstOrDefault(member => member.CharacterId > 0)?.CharacterId ?? 0;
        var fighter = player.Fighters.Find(first) ?? new CharacterInfo();
        return new UserInfo(uid, profile.Name, player.Versus.Rank, profile.Title, player.Versus.Points, fighter.CharacterId, fighter.CharaLevel, fighter.CharaRank, fighter.CharaAwakenRank,
            account.LastAccess, player.Versus.PraisePoints);
    }
}
