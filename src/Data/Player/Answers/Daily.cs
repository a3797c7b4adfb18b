/*
 * Registers what the answers about login, home, presents, profile, friends and cooperation events
 * write into the player's data. The static constructor runs AddDaily once; On files each handler
 * under its response type, and Take calls it after stamping the time, provided the status is 0.
 * Given items go through Items.Grant under a tag, and plain state goes to the sections of Data.
 * Where a change makes an earlier answer stale, RemoveApiRequest drops the stored request so that
 * it is asked again. CheckMissions follows where the change may complete a mission.
 */
using System.Globalization;
using Vortan.Api;

namespace Vortan.Data.Player;

public static partial class Answers
{
    private static void AddDaily()
    {
        On<GetVersionResponse>(answer => Data.Version.Update(answer));
        On<GetUserCodeResponse>(answer => Saved.userData.UpdateUserCode(answer.PlayerId.ToString(), answer.FriendCode.ToString()));

        On<CheckNewDayResponse>(answer =>
        {
            Items.Grant(ItemParameter.TAG_LOGIN_BOUNUS_BEGINER, answer.FirstLoginBonusItem.LoginBonusItemList);
            // Each comeback bonus holds a list of its own; they are flattened so that the tag is
            // granted once with all items.
            Items.Grant(
                ItemParameter.TAG_LOGIN_BOUNUS_COMEBACK,
                answer.ComebackLoginBonusItemList.SelectMany(static bonus => bonus.LoginBonusItemList)
            );
            Items.Grant(ItemParameter.TAG_LOGIN_BOUNUS_DAILY, answer.LoginBonusItemList);
            // Each event gets a grant under its own tag, made by putting its number into the
            // pattern. The invariant culture keeps that text the same whatever the device's
            // language.
            foreach (var bonus in answer.LimitedLoginBonusResult)
                Items.Grant(
                    string.Format(CultureInfo.InvariantCulture, ItemParameter.TAG_LOGIN_BOUNUS_SERIAL, bonus.LoginBonusEventId),
                    bonus.Result
                );
            Data.MissionPlan.SetPlanStatus((UserData.MissionPlanData.ePlanStatus)answer.MissionPlanStatus);
            // The time is the server's, not the device's, so a wrong local clock doesn't shift the
            // day.
            Data.Login.UpdateLastLoginCheckTime(answer.Common.ServerTime);
            Data.Login.UpdateLoginBonusItemList(answer);
            Data.common.stamina.UpdateStamina(answer.StaminaInfo);
        });
        // All of this is state loaded again, so it runs inside AsReload and doesn't count as newly
        // gained.
        On<GetHomeInfoResponse>(answer =>
            PlayerEvents.Current.AsReload(() =>
            {
                // Raised before UpdateCommon: a listener that runs at once gets the new points
                // from the event while Data.common still holds the old ones.
                PlayerEvents.Current.Raise(new FlarionPointsChanged(answer.UserStatus.FlarionPoint, answer.UserStatus.Zlv));
                CheckMissions();
                Data.common.UpdateCommon(answer.UserStatus);
                Data.common.stamina.UpdateStamina(answer.StaminaInfo);
                // Before the badges are counted, since the crew's news are among them.
                Data.Cargo.Home.UpdateHomeData(answer);
                Data.Notification.UpdateData(answer.NotificationStatus, answer.HoldingEventIdList);
                Data.Item.UpdateStoneStatus(answer.StoneStatus);
                Data.Rating.UpdateTournametInfo(answer.TournamentSetId, answer.TournamentStartTime, answer.TournamentEndTime);
                Data.common.UpdateTitleItemId(answer.TitleItemId);
                Data.Align.UpdateInSessionCooperateEventFlg(answer.InSessionCooperateEventFlg != 0);
                Data.common.UpdateCargoId(answer.GuildId);
                Data.MissionPlan.SetMissionPlanID(answer.MissionPlanId);
                Data.MissionPlan.SetMissionPlanPoint(answer.MissionPlanPoint);
                Data.MissionPlan.SetMissionEndDate(answer.MissionPlanEndDate);
            })
        );
        // Brings the badges alone, without the event ids that the home answer passes along.
        On<GetNotificationStatusResponse>(answer => Data.Notification.UpdateData(answer.NotificationStatus));
        On<ReceivePresentBoxResponse>(answer =>
        {
            // Gifts are turned into the type that Grant takes; each keeps its own result code, so
            // a gift that couldn't be given is still told apart.
            Items.Grant(
                ItemParameter.TAG_PRESENT,
                answer.GivenItemList.Select(static gift => new RewardResult(gift.ResultCode, gift.Item, gift.ItemInsList))
            );
            Data.Item.UpdateQuib(answer.Quib);
            CheckMissions();
        });

        // The name comes from the request, since the answer doesn't repeat it. A refusal never
        // gets here, so the old name then stays.
        On<UpdateUserNameRequest, UpdateUserNameResponse>((request, _) => Data.common.UpdateName(request.PlayerName.ToString()));
        On<UpdateUserTitleRequest, UpdateUserTitleResponse>((request, _) => Data.common.UpdateTitleItemId(request.TitleItemId));
        On<GetPlayerStatusResponse>(answer => Data.common.UpdateGoodFightPoints(answer.GoodFightPointList));
        On<GetAvatarResponse>(answer =>
        {
            Data.unit.avatarInfo.UpdateStyle(answer.AvatarStatus);
            Data.unit.avatarInfo.UpdateFormIds(answer.SynchroCharacterIds);
        });
        On<UpdateAvatarRequest, UpdateAvatarResponse>(
            (request, _) =>
            {
                Data.unit.avatarInfo.UpdateStyle(request.AvatarStatus);
                // Dropped after the new style is stored, so that parameters computed next for this
                // character start from it.
                UserDataRoot.Instance.characterParameter.RemoveCashParams(CharacterID.Ondri_01_9000);
            }
        );
        On<GetFriendListResponse>(answer => Data.friend.UpdateFrindList(answer.FriendList));
        // Nothing is stored, but a mission may count the request.
        On<SendFriendRequestResponse>(_ => CheckMissions());
        On<GetInviteTopInfoResponse>(answer => Data.Invite.UpdateInviteTop(answer));

        On<GetCooperateEventResponse>(answer =>
        {
            Data.Align.UpdateGetCooperateEvent(answer);
            Data.Align.UpdateIsGranted(answer.IsGranted != 0);
        });
        On<CooperateResponse>(answer =>
        {
            Items.Grant(ItemParameter.TAG_COOPERATE_WISHORB, answer.GaveItemList);
            Data.RemoveApiRequest<GetCooperateEventRequest>();
            CheckMissions();
        });
        On<GrantWishResponse>(answer =>
        {
            // Set writes the count that is left, not a difference. It comes before Grant, since
            // afterwards it would overwrite the count of an item that is both spent and given.
            foreach (var consumed in answer.ConsumedItemList)
                Set(consumed.ItemIns);
            Items.Grant(ItemParameter.TAG_COOPERATE_WISHORB, answer.GaveItemList);
            // The answer carries no flag; its arrival means that the wish was granted.
            Data.Align.UpdateIsGranted(true);
            Data.RemoveApiRequest<GetCooperateEventRequest>();
            // The stock of orbs has changed along with the event, so both are loaded again.
            Data.RemoveApiRequest<GetUserWishorbRequest>();
            CheckMissions();
        });
    }
}
