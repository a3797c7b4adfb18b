/*
 * Lets a new player name the one who invited them, and keeps each host's list of guests. Guests
 * holds user ids: negative ones are residents, added when the host opens the page, and the others
 * are real players, added when they name the host. A real invitation is written on both sides, as
 * InvitedBy with the newcomer and in Guests with the host. Both requests are refused unless an
 * invite event is running.
 */
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Invitations of new players.</summary>
internal static class InviteRules
{
    private static void Answer(GetInviteTopInfoRequest request, GetInviteTopInfoResponse answer, Turn turn)
    {
        turn.NeedInviteEvent();
        var (invitations, isNew) = (turn.Player.Invitations, turn.IsBeginner());
        // A lone player has guests, too: a resident who just moved here, and one more every day.
        if (!isNew && invitations.VisitedDay != turn.Day && invitations.Guests.Count < turn.MostGuests())
        {
            // Marked before the search, so the day is used up even if no resident is found.
            invitations.VisitedDay = turn.Day;
            // The start shifts with player and day: user 7 on day 100 gives 577 % 60, so 37
            // residents are skipped. From there the first who is not yet a guest is taken.
            var guest = Residents
                .All(turn)
                .Skip((int)((turn.Player.Uid * 11 + turn.Day * 5) % 60))
                .FirstOrDefault(id => !invitations.Guests.Contains(id));
            // Residents have negative ids; 0 means that the search found nobody.
            if (guest < 0)
                invitations.Guests.Add(guest);
        }
        (answer.IsInviteEnable, answer.InvitedCount) = ((byte)(isNew ? 1 : 0), (byte)Math.Min(byte.MaxValue, invitations.Guests.Count));
        turn.Reach(MissionCondition.GuestsInvited, invitations.Guests.Count);
    }

    private static void Answer(InviteNewPlayerRequest request, InviteNewPlayerResponse answer, Turn turn)
    {
        turn.NeedInviteEvent();
        var (me, host) = (turn.Player, turn.ByFriendCode(request.FriendCode.ToString()) ?? throw new Refusal(Status.InviterUnknown));
        Refusal.Unless(host != me.Uid, Status.InviteOneself);
        // The same wish again, after an answer that got lost, is no mistake.
        if (me.Invitations.InvitedBy == host)
            return;
        // 0 means not invited yet. The repeated request has to be let through before this check,
        // or it would be refused here.
        Refusal.Unless(me.Invitations.InvitedBy == 0, Status.InvitedAlready);
        Refusal.Unless(turn.IsBeginner(), Status.InviteTooLate);
        if (!Residents.Exists(turn, host))
        {
            // The host needs a turn of their own, so that the beginner check and the mission count
            // apply to them and not to the caller.
            var other = new Turn(turn.Game.Find(host), turn.Game, turn.Now);
            Refusal.Unless(other.Player.Profile.CreatedAt != 0, Status.InviterUnknown);
            Refusal.Unless(!other.IsBeginner(), Status.InviterTooNew);
            var guests = other.Player.Invitations.Guests;
            // Made-up guests make room for real ones.
            if (guests.Count >= turn.MostGuests())
                guests.Remove(guests.Find(static guest => guest < 0));
            // Without a resident to remove, Find gives 0 and the list stays as it was, so a list
            // full of real guests is refused here.
            Refusal.Unless(guests.Count < turn.MostGuests(), Status.InviterFull);
            guests.Add(me.Uid);
            other.Reach(MissionCondition.GuestsInvited, guests.Count);
        }
        // Written last, so a refused newcomer can still name another host. For a resident as host
        // this is all that is stored.
        me.Invitations.InvitedBy = host;
    }

    private static void NeedInviteEvent(this Turn turn) =>
        Refusal.Unless(
            turn.Master.invite_event.data.Exists(row => turn.IsNow(row.event_begin_date, row.event_end_date)),
            Status.InviteOver
        );

    private static int MostGuests(this Turn turn) => turn.Master.common_setting.Number("max_invite_player_num", 10);
}
