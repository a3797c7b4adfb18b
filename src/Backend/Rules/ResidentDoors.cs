using Vortan.Api;
using Vortan.Rules.Stories;

namespace Vortan.Backend.Rules;

/// <summary>
/// Residents also play friendly battles and Tandem: some rooms are always open, and now and then a friend of the player sends an
/// invitation.
/// </summary>
internal static class ResidentDoors
{
    private const string Room = "HARBOUR2",
        Round = "TANDEM22",
        Giant = "GIANTS22",
        OfFriend = "PAL";
    private const int Friendly = 0,
        Tandem = 1,
        Giants = 2,
        ModeBits = 4;

    private const long BetweenInvitations = 600_000;

    /// <summary>The resident behind a code; null when it belongs to a player or doesn't exist.</summary>
    public static long? HostOf(Turn turn, string code, long mode)
    {
        code = code.Trim().ToUpperInvariant();
        if ((code, mode) is (Room, Friendly) or (Round, Tandem) or (Giant, Giants))
            return Residents.All(turn).ElementAtOrDefault(turn.Day % 30) is < 0 and var host ? host : null;
        return
            mode is Friendly or Tandem or Giants
            && code.StartsWith(OfFriend, StringComparison.Ordinal)
            && long.TryParse(code[OfFriend.Length..], out var number)
            && turn.Player.Friends.All.Contains(-number)
            ? -number
            : null;
    }

    public static void Invite(Turn turn)
    {
        var (tandem, stories) = (turn.Player.Tandem, turn.Stories());
        if (turn.Now < tandem.AskedAt + BetweenInvitations)
            return;
        var friends = turn.Player.Friends.All.Where(friend => Residents.Exists(turn, friend)).ToArray();
        var wishes = Wishes(stories).ToArray();
        if (friends.Length == 0 || wishes.Length == 0)
            return;
        var (friend, wish) = (friends[turn.Random.Next(friends.Length)], wishes[turn.Random.Next(wishes.Length)]);
        // The first call only sets the time of the invitation.
        if (tandem.AskedAt > 0)
        {
            turn.Player.Friends.Met[friend] = turn.Now;
            turn.Tell(turn.Player.Uid, new FriendMatchTokenReceivedResponse(0, 0, friend, $"{OfFriend}{-friend:00000}", wish));
        }
        tandem.AskedAt = turn.Now;
    }

    /// <summary>Possible invitations: a friendly battle, and every Tandem stage.</summary>
    private static IEnumerable<long> Wishes(StoryFunction stories)
    {
        if (stories.Facts.IsModeOpen(GameModes.FriendlyBattles))
            yield return Friendly;
        if (!stories.Facts.IsModeOpen(GameModes.Tandem))
            yield break;
        var rounds = new DopFunction(stories);
        foreach (var level in rounds.GetStoryEventList().SelectMany(row => rounds.GetLevels(row.story_event_group_id)))
            if (level.difficulty_type == 0)
                yield return (long)level.id << ModeBits | Tandem;
    }
}
