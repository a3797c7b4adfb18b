using Glyphset.Runtime;

// Battles of two players against a boss.
namespace Vortan.Api;

[Record] public sealed partial class ChallengeInfo(
    int challenge1Cleared, int challenge2Cleared, int challenge3Cleared, int challenge4Cleared, int challenge5Cleared, int challenge6Cleared, int challenge7Cleared);
[Record] public sealed partial class BattleReward(int quib, List<RewardResult> rewards);
[Record] public sealed partial class BattleRewardInfo(
    List<ExperienceInfo> experienceInfoList, BattleReward firstClearRewards, BattleReward dropClearRewards, BattleReward challengeClearRewards,
    BattleReward challengeCompleteRewards, BattleReward cooperateRewards, BattleReward cooperateBonusRewards, BattleReward suppressedReward,
    BattleReward reachedPointRewards, List<FriendshipPointStatus> friendshipPoint, QuibGainInfo quibGainInfo, List<RewardItemBonusInfo> rewardItemBonusInfo,
    FriendshipPointGainInfo friendshipPointGainInfo);
[Record] public sealed partial class StoryModeStatusInfo(
    StoryModeStatus status, int version, int cooperateBattleCooperateRewardTodayCountLeft, int coopRaidBattleCooperateRewardTodayCountLeft);
[Record] public sealed partial class CooperateBattleStageStatus(
    int cooperateStageId, int isStageCleared, int challenge1Cleared, int challenge2Cleared, int challenge3Cleared, int challenge4Cleared, int challenge5Cleared,
    int challenge6Cleared, int challenge7Cleared);
[Record] public sealed partial class CooperateInfo(long cooperateUid, long battleSeed, int matchingMode);

[Message(0x1162)] public sealed partial class GetCoopRaidPartyInfoRequest() : Request<GetCoopRaidPartyInfoResponse>;
[Message(0x1162)] public sealed partial class GetCoopRaidPartyInfoResponse(
    CommonResponse common, short battleCharacterId, long battleCharacterEquipment1InsId, long battleCharacterEquipment2InsId, long battleCharacterEquipment3InsId,
    short subCharacter1Id, short subCharacter2Id, short subCharacter3Id, short subCharacter4Id, short subCharacter5Id, short subCharacter6Id, short subCharacter7Id,
    short subCharacter8Id, short subCharacter9Id, short subCharacter10Id) : Response;

[Message(0x1163)] public sealed partial class UpdateCoopRaidPartyInfoRequest(
    short battleCharacterId, long battleCharacterEquipment1InsId, long battleCharacterEquipment2InsId, long battleCharacterEquipment3InsId, short subCharacter1Id,
    short subCharacter2Id, short subCharacter3Id, short subCharacter4Id, short subCharacter5Id, short subCharacter6Id, short subCharacter7Id, short subCharacter8Id,
    short subCharacter9Id, short subCharacter10Id) : Request<UpdateCoopRaidPartyInfoResponse>;
[Message(0x1163)] public sealed partial class UpdateCoopRaidPartyInfoResponse(CommonResponse common) : Response;

[Message(0x1164)] public sealed partial class PlayCoopRaidBattleRequest(int storyMasterId, CooperateInfo cooperateInfo, long nonce) : Request<PlayCoopRaidBattleResponse>;
[Message(0x1164)] public sealed partial class PlayCoopRaidBattleResponse(CommonResponse common, SessionInfo sessionInfo) : Response;

[Message(0x1165)] public sealed partial class GetResultCoopRaidBattleRequest(
    SessionInfo sessionInfo, byte battleResultKbn, ChallengeInfo challengeInfo, long enemyDamage, int missionUploadPageCnt,
    long nonce) : Request<GetResultCoopRaidBattleResponse>;
[Message(0x1165)] public sealed partial class GetResultCoopRaidBattleResponse(
    CommonResponse common, BattleRewardInfo rewards, List<LimitedShopItem> conditionStoryShopItemEndTime, StoryModeStatusInfo storyModeStatusInfo,
    List<UnlockedContents> unlockedContentsList) : Response;

[Message(0x1166)] public sealed partial class GetCoopRaidBossHealthRequest(int storyMasterId) : Request<GetCoopRaidBossHealthResponse>;
[Message(0x1166)] public sealed partial class GetCoopRaidBossHealthResponse(CommonResponse common, long raidBossHealth, int coopRaidBattleCooperateRewardTodayCountLeft) : Response;

[Message(0x1600)] public sealed partial class GetCooperateBattleStageStatusRequest(int cooperateLevelId) : Request<GetCooperateBattleStageStatusResponse>;
[Message(0x1600)] public sealed partial class GetCooperateBattleStageStatusResponse(
    CommonResponse common, int cooperateRewardTodayCountLeft, List<CooperateBattleStageStatus> list) : Response;

[Message(0x1601)] public sealed partial class PlayCooperateBattleRequest(
    int cooperateLevelId, int cooperateStageId, long cooperateUid, long battleSeed, int matchingMode, long nonce) : Request<PlayCooperateBattleResponse>;
[Message(0x1601)] public sealed partial class PlayCooperateBattleResponse(CommonResponse common, SessionInfo sessionInfo, [Max(10)] string sharedBattleId) : Response;

[Message(0x1602)] public sealed partial class GetResultCooperateBattleRequest(
    SessionInfo sessionInfo, byte battleResultKbn, int challenge1Cleared, int challenge2Cleared, int challenge3Cleared, int challenge4Cleared, int challenge5Cleared,
    int challenge6Cleared, int challenge7Cleared, int missionUploadPageCnt, long nonce) : Request<GetResultCooperateBattleResponse>;
[Message(0x1602)] public sealed partial class GetResultCooperateBattleResponse(
    CommonResponse common, int firstClearRewardQuib, RewardInfo firstClearRewards, int dropClearRewardQuib, RewardInfo dropClearRewards, int cooperateRewardQuib,
    RewardInfo cooperateRewards, int cooperateBonusRewardQuib, RewardInfo cooperateBonusRewards, int challengeClearRewardQuib, RewardInfo challengeClearRewards,
    int challengeCompleteRewardQuib, RewardInfo challengeCompleteRewards, QuibGainInfo quibGainInfo, List<RewardItemBonusInfo> rewardItemBonusInfo,
    List<int> completedMissionIdList) : Response;

[Message(0x1603)] public sealed partial class GetCooperatePartyInfoRequest() : Request<GetCooperatePartyInfoResponse>;
[Message(0x1603)] public sealed partial class GetCooperatePartyInfoResponse(
    CommonResponse common, short battleCharacterId, long battleCharacterEquipment1InsId, long battleCharacterEquipment2InsId, long battleCharacterEquipment3InsId,
    short subCharacter1Id, short subCharacter2Id, short subCharacter3Id, short subCharacter4Id, short subCharacter5Id, short subCharacter6Id, short subCharacter7Id,
    short subCharacter8Id, short subCharacter9Id, short subCharacter10Id) : Response;

[Message(0x1604)] public sealed partial class UpdateCooperatePartyInfoRequest(
    short battleCharacterId, long battleCharacterEquipment1InsId, long battleCharacterEquipment2InsId, long battleCharacterEquipment3InsId, short subCharacter1Id,
    short subCharacter2Id, short subCharacter3Id, short subCharacter4Id, short subCharacter5Id, short subCharacter6Id, short subCharacter7Id, short subCharacter8Id,
    short subCharacter9Id, short subCharacter10Id) : Request<UpdateCooperatePartyInfoResponse>;
[Message(0x1604)] public sealed partial class UpdateCooperatePartyInfoResponse(CommonResponse common) : Response;
