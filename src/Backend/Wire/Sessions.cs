using System.Collections.Concurrent;
using System.Security.Cryptography;
using Glyphset.Runtime;

namespace Vortan.Backend.Wire;

/// <summary>Who may enter the game server, and who is there. A player is in one place at a time: the last who came.</summary>
sealed class Sessions(TimeProvider clock)
{
    static readonly TimeSpan longestWay = TimeSpan.FromMinutes(5);

    readonly ConcurrentDictionary<string, (long Uid, long Since)> expected = new();
    readonly ConcurrentDictionary<long, GameConversation> present = new();

    /// <summary>A token that lets this player in once. An earlier one is void: the device it went to may have lost the account since.</summary>
    public byte[] Expect(long uid)
    {
        foreach (var (old, entry) in expected)
            if (IsLate(entry.Since) || entry.Uid == uid)
                expected.TryRemove(old, out _);
        var token = RandomNumberGenerator.GetBytes(16);
        expected[Convert.ToHexString(token)] = (uid, clock.GetTimestamp());
        return token;
    }

    public long? Enter(byte[] token, GameConversation conversation)
    {
        if (!expected.TryRemove(Convert.ToHexString(token), out var entry) || IsLate(entry.Since))
            return null;
        present[entry.Uid] = conversation;
        return entry.Uid;
    }

    public bool IsPresent(long uid) => present.ContainsKey(uid);

    public bool IsPresent(long uid, GameConversation conversation) => present.TryGetValue(uid, out var last) && last == conversation;

    public int Count => present.Count;

    public bool Leave(long uid, GameConversation conversation) => present.TryRemove(KeyValuePair.Create(uid, conversation));

    /// <summary>Does not wait: the listener may be slow, or gone in this moment.</summary>
    public void Tell(long uid, Response message)
    {
        if (present.TryGetValue(uid, out var conversation))
            _ = conversation.Tell(message);
    }

    bool IsLate(long since) => clock.GetElapsedTime(since) > longestWay;
}
