/*
 * Handles friend searches, requests, approvals and partings, and builds the cards by which players
 * are shown to others. A request between players lies in the receiver's Asking list until it is
 * approved or met by a request in return; Join then writes both friend lists. For a resident only
 * the player's side is written: the request waits in AskedResidents and becomes a friendship when
 * the friend list is read after the thinking time. Handlers change Player objects in memory; Game
 * stores those touched together afterwards, or forgets their changes after a Refusal.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Friends know each other by code; each side keeps its own list.</summary>
internal static class FriendRules
{
    /// <summary>Time until a resident accepts.</summary>
    private const long ThinkingTime = 8_000;

    /// <summary>While a player knows fewer people than this, one comes by every day.</summary>
    private const int Lonely = 5;

    private static void Answer(SearchUserRequest request, SearchUserResponse answer, Turn turn)
    {
        var found = turn.ByFriendCode(request.FriendCode.ToString()) ?? throw new Refusal(Status.FriendCodeUnknown);
        answer.UserInfo = turn.CardOf(found) ?? throw new Refusal(Status.FriendCodeUnknown);
    }

    private static void Answer(GetFriendListRequest request, GetFriendListResponse answer, Turn turn)
    {
        var friends = turn.Player.Friends;
        // Room is counted once before the loop. With a limit of 100 and 98 friends, two of five
        // waiting residents join and three stay in AskedResidents for a later read.
        var room = Math.Max(0, MostFriends(turn) - friends.All.Count);
        // A resident asked at 10,000 accepts from 18,000 on. ToArray finishes the query before
        // Join removes entries from the collection it reads.
        foreach (var (resident, time) in friends.AskedResidents.Where(asked => asked.Value + ThinkingTime <= turn.Now).Take(room).ToArray())
        {
            Join(turn, resident);
            // Records the moment of acceptance, not of this read: asked at 10,000 and listed at
            // 500,000, the resident was there at 18,000.
            turn.WasThere(resident, time + ThinkingTime);
        }
        answer.FriendList = turn.CardsOf(friends.All);
    }

    private static void Answer(GetRequestListRequest request, GetRequestListResponse answer, Turn turn)
    {
        var friends = turn.Player.Friends;
        // Pending requests count as known people: three friends and one request still bring a
        // visitor, four and one do not.
        if (friends.VisitedDay != turn.Day && friends.All.Count + friends.Asking.Count < Lonely)
        {
            friends.VisitedDay = turn.Day;
            // Uid and day fix where the search starts, moving on by seven daily: uid 100 skips 50
            // residents on day 10, 57 on day 11 and 4 on day 12.
            var visitor = Residents
                .All(turn)
                .Skip((int)((turn.Player.Uid + turn.Day * 7) % 60))
                .FirstOrDefault(id => !friends.All.Contains(id) && !friends.Asking.Contains(id) && !friends.AskedResidents.ContainsKey(id));
            // Residents have negative ids; FirstOrDefault gives 0 when nobody fits.
            if (visitor < 0)
            {
                friends.Asking.Add(visitor);
                friends.Met[visitor] = turn.Now;
            }
        }
        answer.RequestList = turn.CardsOf(friends.Asking);
    }

    private static void Answer(SendFriendRequestRequest request, SendFriendRequestResponse answer, Turn turn)
    {
        var me = turn.Player;
        Refusal.Unless(request.OtherUserId != me.Uid, Status.FriendIsOneself);
        Refusal.Unless(!me.Friends.All.Contains(request.OtherUserId), Status.FriendAlready);
        // Requests from strangers don't take up the player's own friend list.
        Refusal.Unless(me.Friends.All.Count < MostFriends(turn), Status.FriendListFullHere);
        if (Residents.Exists(turn, request.OtherUserId))
        {
            // A resident who has already asked is joined at once. Otherwise the request waits, and
            // TryAdd keeps the first time, so asking again does not restart the wait.
            if (me.Friends.Asking.Contains(request.OtherUserId))
                Join(turn, request.OtherUserId);
            else
                me.Friends.AskedResidents.TryAdd(request.OtherUserId, turn.Now);
            return;
        }
        var other = turn.Other(request.OtherUserId);
        // The same wish a second time, after an answer that got lost, is no mistake.
        if (other.Friends.Asking.Contains(me.Uid))
            return;
        Refusal.Unless(other.Friends.All.Count < MostFriends(turn), Status.FriendListFullThere);
        // Two who ask each other are friends at once.
        if (me.Friends.Asking.Contains(other.Uid))
            Join(turn, me, other);
        else
        {
            // Added at the end of the receiver's list; MakeRoom relies on that order to drop the
            // oldest.
            other.Friends.Asking.Add(me.Uid);
            MakeRoom(turn, other.Friends);
        }
    }

    private static void Answer(ApproveFriendRequestRequest request, ApproveFriendRequestResponse answer, Turn turn)
    {
        var friends = turn.Player.Friends;
        if (friends.All.Contains(request.OtherUserId))
            return;
        Refusal.Unless(friends.Asking.Contains(request.OtherUserId), Status.FriendRequestGone);
        Refusal.Unless(friends.All.Count < MostFriends(turn), Status.FriendListFullHere);
        if (Residents.Exists(turn, request.OtherUserId))
        {
            Join(turn, request.OtherUserId);
            return;
        }
        var other = turn.Other(request.OtherUserId);
        Refusal.Unless(other.Friends.All.Count < MostFriends(turn), Status.FriendListFullThere);
        Join(turn, turn.Player, other);
    }

    private static void Answer(RejectFriendRequestRequest request, RejectFriendRequestResponse answer, Turn turn) =>
        turn.Player.Friends.Asking.Remove(request.OtherUserId);

    private static void Answer(DissolveFriendRequest request, DissolveFriendResponse answer, Turn turn)
    {
        // Remove stands first so that it also runs for residents. Only a removed player has a
        // second list to change.
        if (!turn.Player.Friends.All.Remove(request.OtherUserId) || Residents.Exists(turn, request.OtherUserId))
            return;
        turn.Game.Find(request.OtherUserId).Friends.All.Remove(turn.Player.Uid);
    }

    /// <summary>A resident who has answered the player was there at that time.</summary>
    public static void WasThere(this Turn turn, long resident, long time) =>
        turn.Player.Friends.Met[resident] = Math.Max(turn.Player.Friends.Met.GetValueOrDefault(resident), time);

    /// <summary>The player or resident who has this code.</summary>
    public static long? ByFriendCode(this Turn turn, string code) =>
        ResidentNumbers.OfCode(code) is { } resident
            ? Residents.Exists(turn, resident)
                ? resident
                : null
            : turn.Game.Accounts.FindByFriendCode(code)?.Uid;

    /// <summary>
    /// Callers check the friend limit first. The resident leaves both waiting lists, as either side
    /// may have asked.
    /// </summary>
    private static void Join(Turn turn, long resident)
    {
        var friends = turn.Player.Friends;
        friends.Asking.Remove(resident);
        friends.AskedResidents.Remove(resident);
        friends.All.Add(resident);
        MakeRoom(turn, friends);
        turn.Count(MissionCondition.FriendAdded);
    }

    private static void Join(Turn turn, Player me, Player other)
    {
        foreach (var (one, two) in new[] { (me, other), (other, me) })
        {
            one.Friends.Asking.Remove(two.Uid);
            one.Friends.All.Add(two.Uid);
            MakeRoom(turn, one.Friends);
            // Count works for the turn's own player, so each side needs its own Turn for its
            // mission to advance.
            new Turn(one, turn.Game, turn.Now).Count(MissionCondition.FriendAdded);
        }
    }

    /// <summary>Friends and requests share one limit. Strangers could close the list with requests, so the oldest ones make room.</summary>
    private static void MakeRoom(Turn turn, Friends friends)
    {
        // With a limit of 100, 98 friends and three requests, the request at index 0 goes. The
        // first condition ends the loop when friends alone exceed the limit, where RemoveAt would
        // throw.
        while (friends.Asking.Count > 0 && friends.All.Count + friends.Asking.Count > MostFriends(turn))
            friends.Asking.RemoveAt(0);
    }

    private static int MostFriends(Turn turn) => turn.Master.common_setting.Number("max_friend_and_recv_num", 100);

    /// <summary>
    /// Accounts is asked first because Game.Find makes a Player for any number. A CreatedAt of 0
    /// marks an account without a profile, which is refused likewise.
    /// </summary>
    private static Player Other(this Turn turn, long uid)
    {
        Refusal.Unless(turn.Game.Accounts.Find(uid) != null, Status.FriendGone);
        var other = turn.Game.Find(uid);
        Refusal.Unless(other.Profile.CreatedAt != 0, Status.FriendGone);
        return other;
    }

    private static List<UserInfo> CardsOf(this Turn turn, List<long> players) => [.. players.Select(turn.CardOf).OfType<UserInfo>()];

    /// <summary>What others see: name, title and the first fighter of the main party.</summary>
    public static UserInfo? CardOf(this Turn turn, long uid)
    {
        if (Residents.Exists(turn, uid))
            return Residents.CardOf(turn, uid, Seasons.Now(turn)?.season_id ?? 0, turn.Now);
        if (turn.Game.Accounts.Find(uid) is not { } account || turn.Game.Find(uid) is not { Profile: { CreatedAt: not 0 } profile } player)
            return null;
        // Places without a positive id are passed over. With no main party or no member in it, the
        // id is 0.
        var first =
            player
                .Parties.All.Find(party => party.PartyId == player.Parties.Main)
                ?.PartyCharacters.FirstOrDefault(member => member.CharacterId > 0)
                ?.CharacterId
            ?? 0;
        var fighter = player.Fighters.Find(first) ?? new CharacterInfo();
        return new UserInfo(
            uid,
            profile.Name,
            player.Versus.Rank,
            profile.Title,
            player.Versus.Points,
            fighter.CharacterId,
            fighter.CharaLevel,
            fighter.CharaRank,
            fighter.CharaAwakenRank,
            uid == turn.Player.Uid || turn.Game.IsPresent(uid) ? turn.Now : account.LastAccess,
            player.Versus.PraisePoints
        );
    }
}
