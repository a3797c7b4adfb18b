/*
 * Takes a player through accepting a friend's invitation, from the given code to the campaign's
 * missions. AcceptInvitation is a coroutine that waits for each server answer or dialog in turn
 * and ends early at the first obstacle. It loads the stored status through InviteStatus before
 * checking it, and stores it again once the server has taken the code. The running campaign and
 * the texts for refusals come from InviteFunction.
 */
using System.Globalization;
using Vortan.Api;
using Vortan.Game.Home;
using Vortan.Game.Missions;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Friends;

/// <summary>Accepting an invitation.</summary>
public static class InviteExtensions
{
    private const int InvitedAlready = (short)Status.InvitedAlready;

    extension(SceneRoot root)
    {
        public IEnumerator AcceptInvitation(string friendCode)
        {
            var data = Player.Invite;
            yield return InviteStatus.Load();
            if (InviteFunction.GetActiveInviteEventData() == null)
            {
                yield return root.Notice(Texts.Hom.IsOver);
                yield break;
            }
            if (friendCode == Saved.userData.friendCode)
            {
                yield return root.Notice(Texts.Frl.ThatIsYou);
                yield break;
            }
            if (data.inviteStatus == InviteStatus.Invited)
            {
                yield return root.Notice(Texts.Inv.InvitedAlready);
                yield break;
            }
            // FindPlayer hands its result to the callback. If that leaves host null, the routine
            // ends without a notice of its own.
            UserInfo? host = null;
            yield return root.FindPlayer(friendCode, player => host = player);
            if (host == null)
                yield break;
            var (isOk, isAsking) = (false, false);
            yield return root.Ask<InviteCodeConfirmDialog>(
                dialog => dialog.Setting(host),
                dialog => (isOk, isAsking) = (dialog.isOk, dialog.isAsking)
            );
            if (!isOk)
                yield break;
            // Checked before the invitation is sent, so that stopping here leaves nothing half
            // done. Without a friend request the locked friend list doesn't matter.
            if (isAsking && !Player.Tutorial.isGameModeUnlockClear(Unlock.FRIEND_LIST))
            {
                yield return root.OpenUnlockDialog(Unlock.FRIEND_LIST);
                yield break;
            }
            // The first callback marks success, the second keeps the status of a refusal. It
            // returns true only for a status that ReasonOf has no text for; the others are told by
            // the notice below.
            var (isDone, refusal) = (false, 0);
            yield return Server.InviteNewPlayer(
                new InviteNewPlayerRequest(0, new String8(friendCode)),
                _ => isDone = true,
                answer =>
                {
                    refusal = answer.ResultStatus;
                    return InviteFunction.ReasonOf(refusal) == null;
                }
            );
            if (InviteFunction.ReasonOf(refusal) is { } reason)
                yield return root.Notice(reason);
            // InvitedAlready is stored too, so that the next attempt stops at the inviteStatus
            // check above. The routine still ends after it, because isDone is false.
            if (isDone || refusal == InvitedAlready)
                yield return InviteStatus.Keep();
            if (!isDone)
                yield break;
            if (isAsking)
            {
                var isAnswered = false;
                yield return root.ChangeFriends(new SendFriendRequestRequest(0, host.UserId), _ => isAnswered = true);
                if (!isAnswered)
                    yield break;
            }
            var missions = Words.Of(
                root.World,
                Kind.MISSION_SET_NAME,
                InviteFunction.GetActiveInviteEventData()?.special_mission_set_id ?? 0
            );
            // New players have their first missions to do, and may stay here.
            if (InviteFunction.HasFirstMissions)
            {
                // IsYes is read only after the wait, when the question has been answered.
                var question = root.Confirm(Texts.Inv.LookAtMissions, missions);
                yield return question;
                if (!question.IsYes)
                    yield break;
            }
            else
                yield return root.Notice(Texts.Inv.MissionsOpened, missions);
            yield return root.Open<MissionList>(static list => InviteFunction.ShowMissions(list, isInvited: true));
        }
    }
}

/// <summary>Whether this player was invited, as stored on the server.</summary>
internal static class InviteStatus
{
    public const int Invited = 1;
    private const string Key = "invite_status";

    public static IEnumerator Load()
    {
        yield return Server.GetValue(
            new GetValueRequest(0, [new String30(Key)]),
            answer =>
            {
                // Takes only a single entry that holds a whole number: "1" gives 1, while no
                // entry, two entries or "abc" leave the status as it was.
                if (
                    answer.EntryList is [var entry]
                    && int.TryParse(entry.Value.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var status)
                )
                    Player.Invite.SetInviteStatus(status);
            }
        );
    }

    public static IEnumerator Keep()
    {
        // The local status changes only in the answer's callback, so it doesn't run ahead of the
        // server.
        yield return Server.SetValue(
            new SetValueRequest(0, new String30(Key), new String100($"{Invited}")),
            _ => Player.Invite.SetInviteStatus(Invited)
        );
    }
}
