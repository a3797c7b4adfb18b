using Vortan.Api;
using Vortan.Rules.Stories;

namespace Vortan.Backend.Rules;

/// <summary>
/// Residents also play friendly battles and Tandem: some rooms are always open, and now and then a friend or crew mate of the player
/// sends an invitation.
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
        ModeBits = 4,
        Modes = (1 << ModeBits) - 1;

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
            && (turn.Player.Friends.All.Contains(-number) || mode != Friendly && MatesOf(turn).Contains(-number))
            ? -number
            : null;
    }

    public static void Invite(Turn turn)
    {
        var tandem = turn.Player.Tandem;
        if (turn.Now < tandem.AskedAt + BetweenInvitations)
            return;
        var friends = turn.Player.Friends.All.Where(friend => Residents.Exists(turn, friend)).ToArray();
        // Crew mates call for Tandem only.
        long[] all = [.. friends.Union(MatesOf(turn))];
        var wishes = Wishes(turn)
            .Where(wish => (wish == Friendly ? friends : all).Length > 0)
            .ToLookup(static wish => wish & Modes)
            .ToArray();
        if (wishes.Length == 0)
            return;
        // Each kind is as frequent, or one giant would be lost among the many stages.
        var wish = Any([.. Any(wishes)]);
        var friend = Any(wish == Friendly ? friends : all);
        // The first call only sets the time of the invitation.
        if (tandem.AskedAt > 0)
        {
            turn.Player.Friends.Met[friend] = turn.Now;
            turn.Tell(turn.Player.Uid, new FriendMatchTokenReceivedResponse(0, 0, friend, $"{OfFriend}{-friend:00000}", wish));
        }
        tandem.AskedAt = turn.Now;

        T Any<T>(T[] choices) => choices[turn.Random.Next(choices.Length)];
    }

    private static List<long> MatesOf(Turn turn) => CrewStore.ResidentsOf(turn, turn.Player.CrewLife.Crew);

    /// <summary>Possible invitations: a friendly battle, every Tandem stage, and the giants that the player has struck before.</summary>
    private static IEnumerable<long> Wishes(Turn turn)
    {
        var stories = turn.Stories();
        if (stories.Facts.IsModeOpen(GameModes.FriendlyBattles))
            yield return Friendly;
        if (!stories.Facts.IsModeOpen(GameModes.Tandem))
            yield break;
        var rounds = new DopFunction(stories);
        foreach (var level in rounds.GetStoryEventList().SelectMany(row => rounds.GetLevels(row.story_event_group_id)))
            if (level.difficulty_type == 0)
                yield return (long)level.id << ModeBits | Tandem;
        foreach (var giant in turn.Player.Tandem.Blows.Keys)
            if (rounds.IsInSession(giant) && rounds.LevelOf(giant) is { } level && turn.HealthOf(level) > 0)
                yield return (long)giant << ModeBits | Giants;
    }
}
