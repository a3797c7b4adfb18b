/*
 * Brings stories, total battles, cooperative battles and raids into the player's data as their
 * answers arrive. AddStories registers the handlers: those for a battle's start keep the session
 * info and mark the stage as seen through Enter, those for its result grant the rewards and end
 * with CheckMissions. Fetched and edited parties meet in TakeParty. The handlers write to Data,
 * Items and Saved.newParam, so the order inside a handler matters wherever a later step reads what
 * an earlier one wrote.
 */
using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Rules.Stories;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Data.Player;

public static partial class Answers
{
    /// <summary>
    /// The value of BattleResultKbn in a story's result request that counts as a victory.
    /// </summary>
    private const int Won = 1;

    private static void AddStories()
    {
        On<GetStoryModeStatusResponse>(answer => Data.Story.UpdateStatus(answer));
        // Pages 0 and 1 pass true and later pages false, which lets UpdateClearCountDay tell the
        // start of a list from its continuation.
        On<GetStoryClearCountDayResponse>(answer => Data.Story.UpdateClearCountDay(answer.StoryClearCountDayList, answer.Page <= 1));

        On<PlayStoryBattleRequest, PlayStoryBattleResponse>(
            (request, answer) =>
            {
                var stamina = Data.common.stamina;
                // Must come before the tank: PointsAt below reads the gauge that this line sets.
                // With 130 points after the start and 100 in the gauge at the server's time, the
                // tank gets 30; with 80 after the start it gets 0, not -20.
                stamina.UpdateStamina(answer.StaminaFullDatetime);
                // The tank has helped out with what the gauge did not hold. Shortcuts that were given up bring theirs back.
                stamina.UpdateTank(Math.Max(0, answer.AfterStaminaCount - stamina.PointsAt(answer.Common.ServerTime)));
                // Only a higher count is taken here. With 5 tickets held, an answer of 7 is
                // written, while an answer of 4 changes nothing until the battle's result writes
                // its own count without this check.
                if (answer.AfterSkipTicketCount > Items.GetItemNum(Category.SKIP_TICKET, 0))
                    Items.UpdateItem(Category.SKIP_TICKET, 0, answer.AfterSkipTicketCount);
                Enter(Saved.newParam.storyIds, request.StoryId);
                UserDataRoot.Instance.sessionInfo = answer.SessionInfo;
            }
        );
        On<GetStoryTopInfoResponse>(static answer => Data.Story.UpdateStoryTopInfoResponse(answer));
        On<GetResultStoryBattleRequest, GetResultStoryBattleResponse>(
            (request, answer) =>
            {
                // The stored top info and its request go together, since both date from before
                // this battle.
                Data.Story.UpdateStoryTopInfoResponse(null);
                Data.RemoveApiRequest<GetStoryTopInfoRequest>();
                // Gathered for the experience only. The items of the same five rewards are granted
                // further down, split between the story tag and the challenge tag.
                RewardInfo[] rewards =
                [
                    answer.StoryBattleFirstReward,
                    answer.StoryBattleBasicReward,
                    answer.StoryBattleBasicExReward,
                    answer.ChallengeClearReward,
                    answer.ChallengeCompleteReward,
                ];
                foreach (var reward in rewards)
                    Data.unit.UpdateUnitExp(reward.ExperienceInfoList);
                Data.unit.UpdateUnitFriendshipPoint(answer.FriendshipPoint);
                Data.common.stamina.UpdateStamina(answer.StaminaFullDatetime);
                Items.UpdateItem(Category.SKIP_TICKET, 0, answer.AfterSkipTicketCount);
                Items.Grant(
                    ItemParameter.TAG_STORY_REWARD,
                    [
                        .. answer.FriendshipPoint.SelectMany(static friend => friend.Reawrds),
                        .. answer.StoryBattleBasicReward.Rewards,
                        .. answer.StoryBattleBasicExReward.Rewards,
                        .. answer.StoryBattleFirstReward.Rewards,
                    ]
                );
                // Challenge items have a tag of their own, so they are kept out of the grant
                // above.
                Items.Grant(
                    ItemParameter.TAG_CHALLENGE_REWARD,
                    [.. answer.ChallengeClearReward.Rewards, .. answer.ChallengeCompleteReward.Rewards]
                );
                Earn(answer.QuibGainInfo);
                // Stored before the victory's steps below, so that whoever hears StoryCleared
                // finds the new status in place.
                Data.Story.UpdateStatus(answer.StoryModeStatus, answer.Version);
                // The outcome is read from the request. Everything above runs for any outcome;
                // only what a cleared stage opens depends on it.
                if (request.BattleResultKbn == Won)
                {
                    Data.Story.FetchEventsOpenedBy(answer.StoryModeStatus.StoryMasterId);
                    FetchGoodsOpenedBy(answer.StoryModeStatus.StoryMasterId);
                    PlayerEvents.Current.Raise(new StoryCleared(answer.StoryModeStatus.StoryMasterId));
                }
                CheckMissions();
            }
        );

        On<PlayTotalBattleRequest, PlayTotalBattleResponse>(
            (request, answer) =>
            {
                // Total battles have their own list of seen ids, apart from the storyIds that
                // stories, cooperative battles and raids share.
                Enter(Saved.newParam.totalBattleIds, request.TotalBattleLevelId);
                UserDataRoot.Instance.sessionInfo = answer.SessionInfo;
            }
        );
        On<GetResultTotalBattleResponse>(answer =>
        {
            Items.Grant(
                ItemParameter.TAG_TOTAL_BATTLE_REWARD,
                [.. answer.FirstClearRewards.Rewards, .. answer.DropRewards.Rewards, .. answer.ReachedPointRewards.Rewards]
            );
            CheckMissions();
        });

        On<GetCooperatePartyInfoResponse>(static answer => TakeParty(DopType.Normal, answer));
        On<GetCoopRaidPartyInfoResponse>(static answer => TakeParty(DopType.Raid, answer));
        // The answer to an update is not read: once it arrives, the party that was sent is taken
        // as the current one.
        On<UpdateCooperatePartyInfoRequest, UpdateCooperatePartyInfoResponse>(static (request, _) => TakeParty(DopType.Normal, request));
        On<UpdateCoopRaidPartyInfoRequest, UpdateCoopRaidPartyInfoResponse>(static (request, _) => TakeParty(DopType.Raid, request));
        // Kept by level together with the server's time, so a reader can tell how old the status
        // is. A newer answer for the same level replaces the older one.
        On<GetCooperateBattleStageStatusRequest, GetCooperateBattleStageStatusResponse>(
            static (request, answer) => Data.Dop.Groups[request.CooperateLevelId] = (answer, answer.Common.ServerTime)
        );
        On<PlayCooperateBattleRequest, PlayCooperateBattleResponse>(
            static (request, answer) =>
            {
                UserDataRoot.Instance.sessionInfo = answer.SessionInfo;
                // The request names a level and a stage, while the list of seen stories needs the
                // id of the level they lead to. When LevelOf finds none, nothing is marked.
                if (new DopFunction(StoryFunction.Mine).LevelOf(request.CooperateLevelId, request.CooperateStageId) is { } level)
                    Enter(Saved.newParam.storyIds, level.id);
            }
        );
        On<GetResultCooperateBattleResponse>(answer =>
        {
            Items.Grant(
                ItemParameter.TAG_DOP_BATTLE_REWARD,
                [
                    .. answer.CooperateRewards.Rewards,
                    .. answer.DropClearRewards.Rewards,
                    .. answer.FirstClearRewards.Rewards,
                    .. answer.CooperateBonusRewards.Rewards,
                ]
            );
            Items.Grant(
                ItemParameter.TAG_DOP_BATTLE_CHALLENGE_REWARD,
                [.. answer.ChallengeClearRewards.Rewards, .. answer.ChallengeCompleteRewards.Rewards]
            );
            Earn(answer.QuibGainInfo);
            CheckMissions();
        });
        On<PlayCoopRaidBattleRequest, PlayCoopRaidBattleResponse>(
            static (request, answer) =>
            {
                UserDataRoot.Instance.sessionInfo = answer.SessionInfo;
                // A raid's request already carries the story id, so no lookup is needed as in the
                // cooperative battle above.
                Enter(Saved.newParam.storyIds, request.StoryMasterId);
            }
        );
        On<GetResultCoopRaidBattleResponse>(answer =>
        {
            var rewards = answer.Rewards;
            Items.Grant(
                ItemParameter.TAG_RAID_BATTLE_REWARD,
                [
                    .. rewards.CooperateRewards.Rewards,
                    .. rewards.DropClearRewards.Rewards,
                    .. rewards.SuppressedReward.Rewards,
                    .. rewards.FirstClearRewards.Rewards,
                    .. rewards.CooperateBonusRewards.Rewards,
                ]
            );
            Items.Grant(
                ItemParameter.TAG_RAID_BATTLE_CHALLENGE_REWARD,
                [.. rewards.ChallengeClearRewards.Rewards, .. rewards.ChallengeCompleteRewards.Rewards]
            );
            Earn(rewards.QuibGainInfo);
            var stage = answer.StoryModeStatusInfo;
            // The rewards left for today are kept by story. The boss health answer below writes
            // the same count, but has to take the story id from its request.
            Data.common.UpdateRaidRewardCountLeft(stage.Status.StoryMasterId, stage.CoopRaidBattleCooperateRewardTodayCountLeft);
            Data.Story.UpdateStatus(stage.Status, stage.Version);
            CheckMissions();
        });
        On<GetCoopRaidBossHealthRequest, GetCoopRaidBossHealthResponse>(
            (request, answer) =>
                Data.common.UpdateRaidRewardCountLeft(request.StoryMasterId, answer.CoopRaidBattleCooperateRewardTodayCountLeft)
        );
    }

    /// <summary>
    /// Serves answers and requests alike, as both come in as ITandemTeam. When DopPlayerInfo.Of
    /// gives null, the party known so far stays.
    /// </summary>
    private static void TakeParty(DopType type, ITandemTeam message)
    {
        if (DopPlayerInfo.Of(message) is { } party)
            Data.Dop.SetDopPlayerInfo(type, party);
    }

    /// <summary>
    /// The base gain and the extra from effects are handed on as one sum: 500 and 50 become 550.
    /// </summary>
    private static void Earn(QuibGainInfo gain) => Data.Item.UpdateQuib(gain.Quib + gain.QuibEffect);

    /// <summary>Stalls have only what the player has a use for, and a victory may open the place that takes it.</summary>
    private static void FetchGoodsOpenedBy(int stage)
    {
        // One matching row is enough to drop the medal shop's request; a stage that unlocks no
        // mode leaves it alone.
        if (Here.Master.game_mode_introduction.data.Exists(row => row.mode_unlock_param == stage))
            Data.RemoveApiRequest<GetMedalShopItemListRequest>();
    }

    /// <summary>The stage is no longer new to the player.</summary>
    private static void Enter(List<int> known, int id)
    {
        // Keeps each id in the list once, and marks the saved data as changed only when something
        // was added.
        if (known.Contains(id))
            return;
        known.Add(id);
        Saved.newParam.SetDirty();
    }
}
