using System.Security.Cryptography;
using Glyphset.Runtime;
using Vortan.Api;

namespace Vortan.Backend.Rules;

/// <summary>
/// Connects players: two who wait in one room, or a guest and the friend whose token they bring. Both are notified before anything
/// passes between them, and only those two can write to each other.
/// </summary>
/// <param name="isThere">Whether a player is connected. Short breaks change nothing else: rooms, and players who have met, stay.</param>
/// <param name="patience">How long a search takes now.</param>
internal sealed class Matchmaker(Action<long, Response> tell, Func<long, bool> isThere, Func<TimeSpan> patience, TimeProvider clock)
{
    private const int TokenLength = 8,
        MostLetters = 8,
        MostGuests = 3;
    private const string TokenSigns = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
    private static readonly TimeSpan longestKnock = TimeSpan.FromSeconds(13),
        betweenKnocks = TimeSpan.FromSeconds(1);

    private sealed record Search(long Uid, int Room, Action<long, bool> Found, Action Nobody);

    /// <summary>What one of two knows of the other.</summary>
    private sealed record Meeting(long Opponent, long Time)
    {
        /// <summary>The session of the one battle that this meeting allows; friends fight as often as they like.</summary>
        public string? Battle { get; set; }

        /// <summary>How often this player has sent addresses to the opponent.</summary>
        public int Letters { get; set; }
    }

    private sealed record Guest(long Uid, long Host, Action Accepted, Action<Status> Refused);

    private readonly Lock sync = new();
    private readonly List<Search> searches = [];
    private readonly List<Guest> guests = [];

    /// <summary>When guests knocked within the last moment.</summary>
    private readonly Dictionary<long, DateTimeOffset> knocks = [];
    private readonly Dictionary<long, string> tokens = [];
    private readonly Dictionary<long, Meeting> meetings = [];

    /// <param name="found">Gets the opponent, and whether this side chooses the way between them.</param>
    public void Find(long uid, int room, Action<long, bool> found, Action nobody)
    {
        lock (sync)
        {
            Forget(uid);
            if (searches.Find(other => other.Room == room) is { } waiting)
            {
                searches.Remove(waiting);
                Introduce(waiting.Uid, uid);
                waiting.Found(uid, true);
                found(waiting.Uid, false);
                return;
            }
            var search = new Search(uid, room, found, nobody);
            searches.Add(search);
            _ = After(
                patience(),
                () =>
                {
                    if (searches.Remove(search))
                        search.Nobody();
                }
            );
        }
    }

    public void Cancel(long uid)
    {
        lock (sync)
            Forget(uid);
    }

    /// <summary>One of two friends gives up while their programs still connect. The other one would wait until the time is up.</summary>
    public void CancelVisit(long uid)
    {
        lock (sync)
        {
            Forget(uid);
            if (meetings.GetValueOrDefault(uid) is { Opponent: var other } && AreOpponents(uid, other))
                tell(other, new FriendMatchCanceledResponse(0, 0, uid));
        }
    }

    public bool AreOpponents(long one, long other)
    {
        lock (sync)
            return meetings.GetValueOrDefault(one)?.Opponent == other && meetings.GetValueOrDefault(other)?.Opponent == one;
    }

    /// <summary>Whether a player may send addresses to the opponent. A link needs one message; more would only fill the other's line.</summary>
    public bool MayWrite(long uid, long other)
    {
        lock (sync)
            return AreOpponents(uid, other) && meetings[uid].Letters++ < MostLetters;
    }

    /// <summary>Whether a player may begin this battle.</summary>
    /// <param name="battle">The session's key: a repeated request means the same battle.</param>
    /// <returns>When the two have met; null when they may not fight.</returns>
    public long? Begin(long uid, long other, string battle, bool areFriends)
    {
        lock (sync)
        {
            if (meetings.GetValueOrDefault(uid) is not { } meeting || meeting.Opponent != other)
                return null;
            if (!areFriends && (meeting.Battle ??= battle) != battle)
                return null;
            return meeting.Time;
        }
    }

    public string? TokenOf(long host)
    {
        lock (sync)
            return tokens.GetValueOrDefault(host);
    }

    public string CreateToken(long host)
    {
        lock (sync)
            return tokens[host] = RandomNumberGenerator.GetString(TokenSigns, TokenLength);
    }

    public void DropToken(long host)
    {
        lock (sync)
        {
            tokens.Remove(host);
            foreach (var guest in guests.FindAll(guest => guest.Host == host))
                Refuse(guest, Status.NotFound);
        }
    }

    public long? HostOf(string token)
    {
        lock (sync)
        {
            foreach (var (host, own) in tokens)
                if (own.Equals(token.Trim(), StringComparison.OrdinalIgnoreCase) && isThere(host))
                    return host;
            return null;
        }
    }

    /// <summary>The host decides. A host who does not answer has not heard.</summary>
    public void Knock(long uid, long host, long flag, Action accepted, Action<Status> refused)
    {
        lock (sync)
        {
            // The host's program answers each knock: thousands of them would stop it.
            var now = clock.GetUtcNow();
            foreach (var (old, time) in knocks)
                if ((now - time).Duration() >= betweenKnocks)
                    knocks.Remove(old);
            if (!knocks.TryAdd(uid, now))
            {
                refused(Status.NobodyThere);
                return;
            }
            Forget(uid);
            // Limits how many requests wait for this host. A guest leaves the list when the host answers, which makes room for the next one.
            if (guests.Count(guest => guest.Host == host) >= MostGuests)
            {
                refused(Status.NobodyThere);
                return;
            }
            // A room that the guest had before is closed.
            tokens.Remove(uid);
            var guest = new Guest(uid, host, accepted, refused);
            guests.Add(guest);
            tell(host, new FriendMatchRequestResponse(0, 0, uid, flag));
            _ = After(longestKnock, () => Refuse(guest, Status.NobodyThere));
        }
    }

    public bool Accept(long host, long uid)
    {
        lock (sync)
        {
            if (guests.Find(guest => guest.Host == host && guest.Uid == uid) is not { } found)
                return false;
            guests.Remove(found);
            Introduce(host, uid);
            found.Accepted();
            return true;
        }
    }

    public void Decline(long host, long uid)
    {
        lock (sync)
            if (guests.Find(guest => guest.Host == host && guest.Uid == uid) is { } found)
                Refuse(found, Status.Denied);
    }

    private void Refuse(Guest guest, Status status)
    {
        if (guests.Remove(guest))
            guest.Refused(status);
    }

    private void Introduce(long one, long other)
    {
        var now = clock.GetUtcNow().ToUnixTimeMilliseconds();
        (meetings[one], meetings[other]) = (new(other, now), new(one, now));
    }

    private void Forget(long uid)
    {
        searches.RemoveAll(search => search.Uid == uid);
        foreach (var guest in guests.FindAll(guest => guest.Uid == uid))
        {
            guests.Remove(guest);
            tell(guest.Host, new FriendMatchCanceledResponse(0, 0, uid));
        }
    }

    private async Task After(TimeSpan time, Action what)
    {
        await Task.Delay(time);
        lock (sync)
            what();
    }
}
