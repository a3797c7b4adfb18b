using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Rules;
using Vortan.Rules.Stories;

namespace Vortan.Backend.Rules;

/// <summary>
/// Residents go up in Tandem as well: two doors always stand open, and now and then one of the player's friends asks him along.
/// </summary>
static class TandemDoors
{
    const string Round = "TANDEM22",
        Giant = "GIANTS22",
        OfFriend = "PAL";
    const int Tandem = 1,
        Giants = 2,
        ModeBits = 4,
        TandemMode = 19;
    const long BetweenInvitations = 600_000;

    /// <summary>The resident behind a code; null when it belongs to a player, or to nobody.</summary>
    public static long? HostOf(Turn turn, string code, long mode)
    {
        code = code.Trim().ToUpperInvariant();
        if ((code, mode) is (Round, Tandem) or (Giant, Giants))
            return Residents.All(turn).ElementAtOrDefault(turn.Day % 30) is < 0 and var host ? host : null;
        return
            mode is Tandem or Giants
            && code.StartsWith(OfFriend, StringComparison.Ordinal)
            && long.TryParse(code[OfFriend.Length..], out var number)
            && turn.Player.Friends.All.Contains(-number)
            ? -number
            : null;
    }

    public static void Invite(Turn turn)
    {
        var (tandem, stories) = (turn.Player.Tandem, turn.Stories());
        if (turn.Now < tandem.AskedAt + BetweenInvitations || !stories.Facts.IsModeOpen(TandemMode))
            return;
        var friends = turn.Player.Friends.All.Where(friend => Residents.Exists(turn, friend)).ToArray();
        var rounds = new DopFunction(stories);
        var stages = rounds
            .GetStoryEventList()
            .SelectMany(row => rounds.GetLevels(row.story_event_group_id))
            .Where(static level => level.difficulty_type == 0)
            .ToArray();
        if (friends.Length == 0 || stages.Length == 0)
            return;
        var (friend, stage) = (friends[turn.Random.Next(friends.Length)], stages[turn.Random.Next(stages.Length)]);
        // The first time he only makes up his mind.
        if (tandem.AskedAt > 0)
            turn.Tell(
                turn.Player.Uid,
                new FriendMatchTokenReceivedResponse(0, 0, friend, $"{OfFriend}{-friend:00000}", (long)stage.id << ModeBits | Tandem)
            );
        tandem.AskedAt = turn.Now;
    }
}
