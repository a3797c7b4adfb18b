using System.Collections.Concurrent;
using System.Security.Cryptography;
using Glyphset.Runtime;

namespace Vortan.Backend.Wire;

/// <summary>Who may enter the game server, and who is there. Of a player's connections the latest counts.</summary>
internal sealed class Sessions(TimeProvider clock)
{
    private static readonly TimeSpan longestWay = TimeSpan.FromMinutes(5);

    /// <summary>Players enter in the order of their tokens: a new line never counts as an older one.</summary>
    private readonly Lock entering = new();
    private readonly Dictionary<string, (long Uid, long Since)> expected = [];
    private readonly ConcurrentDictionary<long, GameConversation> present = new();

    /// <summary>The lines from which players have moved on. A client learns there that the account is used elsewhere.</summary>
    private readonly Dictionary<long, GameConversation> left = [];

    /// <summary>A token that lets this player in once. An earlier one is void: the device it went to may have lost the account since.</summary>
    public byte[] Expect(long uid)
    {
        var token = RandomNumberGenerator.GetBytes(16);
        lock (entering)
        {
            foreach (var (old, entry) in expected)
                if (IsLate(entry.Since) || entry.Uid == uid)
                    expected.Remove(old);
            expected[Convert.ToHexString(token)] = (uid, clock.GetTimestamp());
        }
        return token;
    }

    /// <summary>Closes the player's line before the last one: one account could take all places.</summary>
    public long? Enter(byte[] token, GameConversation conversation)
    {
        GameConversation? oldest = null;
        long uid;
        lock (entering)
        {
            if (!expected.Remove(Convert.ToHexString(token), out var entry) || IsLate(entry.Since))
                return null;
            uid = entry.Uid;
            if (present.TryGetValue(uid, out var last))
            {
                left.Remove(uid, out oldest);
                left[uid] = last;
            }
            present[uid] = conversation;
        }
        oldest?.Close();
        return uid;
    }

    public bool IsPresent(long uid) => present.ContainsKey(uid);

    public bool IsPresent(long uid, GameConversation conversation) => present.TryGetValue(uid, out var last) && last == conversation;

    public int Count => present.Count;

    /// <returns>Whether the player was still here, and not somewhere else.</returns>
    public bool Leave(long uid, GameConversation conversation)
    {
        lock (entering)
        {
            if (left.GetValueOrDefault(uid) == conversation)
                left.Remove(uid);
            return present.TryRemove(KeyValuePair.Create(uid, conversation));
        }
    }

    /// <summary>Does not wait: the listener may be slow, or gone in this moment.</summary>
    public void Tell(long uid, Response message)
    {
        if (present.TryGetValue(uid, out var conversation))
            _ = conversation.Tell(message);
    }

    private bool IsLate(long since) => clock.GetElapsedTime(since) > longestWay;
}
