using Glyphset.Runtime;

// Story, free and tower battles.
namespace Vortan.Api;

[Record] public sealed partial class PartyCharacterInfo(short characterId, byte isTraining, byte isDispatch, byte isSallyEnable);
[Record] public sealed partial class StoryModeStatus(
    int storyType, int partId, int chapterId, int groupId, int episodeId, int difficultyType, int storyMasterId, int currentStoryProgressStatus, int currentChallengeId,
    [Max(7)] string currentChallengeDetailIdList, [Max(7)] string beforeChallengeDetailIdList, int clearCountDay, int clearCountTotal);
[Record] public sealed partial class StoryInfo(
    short storyType, int storyPartId, int storyChapterId, int storyGroupId, int storyEpisodeId, int storyMasterNormalId, int storyMasterHardId, int storyMasterVortanId,
    int storyMasterDespairId, byte unlockStatus);
[Record] public sealed partial class StoryClearCountDay(
    int storyType, int partId, int chapterId, int groupId, int episodeId, int difficultyType, int storyMasterId, int clearCountDay);
[Record] public sealed partial class GhostInfo(CharacterInfo characterInfo, AvatarStatus avatarStatus);
[Record] public sealed partial class TotalBattleLevelInfo(
    int totalBattleLevelId, int targetTotalBattleLayerId, int bestPoint, int isCleared, int isAllLayerCleared, int isReleased);
[Record] public sealed partial class TotalBattleLayerInfo(
    int totalBattleLayerId, int challenge1Cleared, int challenge2Cleared, int challenge3Cleared, int challenge4Cleared, int challenge5Cleared, int challenge6Cleared,
    int challenge7Cleared);
[Record] public sealed partial class TotalBattlePartyInfo(
    int enemyCharacter1Id, int enemyCharacter1Health, int enemyCharacter2Id, int enemyCharacter2Health, int enemyCharacter3Id, int enemyCharacter3Health,
    int enemyCharacter4Id, int enemyCharacter4Health, int enemyCharacter5Id, int enemyCharacter5Health, int enemyCharacter6Id, int enemyCharacter6Health);

[Message(0x1150)] public sealed partial class GetResultStoryBattleRequest(
    byte battleResultKbn, int challengeDetailIdField, SessionInfo sessionInfo, int missionUploadPageCnt, long nonce) : Request<GetResultStoryBattleResponse>;
[Message(0x1150)] public sealed partial class GetResultStoryBattleResponse(
    CommonResponse common, StoryModeStatus storyModeStatus, RewardInfo storyBattleFirstReward, RewardInfo storyBattleBasicReward, RewardInfo storyBattleBasicExReward,
    RewardInfo challengeClearReward, RewardInfo challengeCompleteReward, QuibGainInfo quibGainInfo, List<FriendshipPointStatus> friendshipPoint,
    List<int> completedMissionIdList, int afterSkipTicketCount, short afterStaminaCount, long staminaFullDatetime, int version,
    List<LimitedShopItem> conditionStoryShopItemEndTime, List<RewardItemBonusInfo> rewardItemBonusInfo, List<RewardItemBonusInfo> exRewardItemBonusInfo,
    FriendshipPointGainInfo friendshipPointGainInfo, List<UnlockedContents> unlockedContentsList) : Response;

[Message(0x1151)] public sealed partial class GetStoryInfoRequest(byte storyType, byte page) : Request<GetStoryInfoResponse>;
[Message(0x1151)] public sealed partial class GetStoryInfoResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<StoryInfo> storyInfoList, List<int> rewardBoostInfoList) : Response;

[Message(0x1152)] public sealed partial class PlayStoryBattleRequest(
    int storyId, byte partyId, int sallyCharacter1Id, int sallyCharacter2Id, int sallyCharacter3Id, int sallyCharacter4Id, int sallyCharacter5Id, int sallyCharacter6Id,
    byte useTollStone, int useSkipTicket, long nonce) : Request<PlayStoryBattleResponse>;
[Message(0x1152)] public sealed partial class PlayStoryBattleResponse(
    CommonResponse common, int afterSkipTicketCount, short afterStaminaCount, long staminaFullDatetime, List<short> sallyEnableCharacterIdList,
    SessionInfo sessionInfo) : Response;

[Message(0x1153)] public sealed partial class VerifyStoryBattleRequest(int storyId, byte partyId) : Request<VerifyStoryBattleResponse>;
[Message(0x1153)] public sealed partial class VerifyStoryBattleResponse(CommonResponse common, List<PartyCharacterInfo> partyCharacterInfoList) : Response;

[Message(0x1154)] public sealed partial class GetStoryTopInfoRequest() : Request<GetStoryTopInfoResponse>;
[Message(0x1154)] public sealed partial class GetStoryTopInfoResponse(
    CommonResponse common, StoryInfo latestMainStoryInfo, List<int> rewardBoostInfoList, byte archivedStoryInfoExists, byte releasedSubStoryInfoExists,
    byte releasedEventStoryInfoExists, int usedTollCount) : Response;

[Message(0x1155)] public sealed partial class PlayFreeBattleRequest(byte difficultyType, byte partyId) : Request<PlayFreeBattleResponse>;
[Message(0x1155)] public sealed partial class PlayFreeBattleResponse(CommonResponse common, long recoveryTime, List<GhostInfo> ghostInfoList, SessionInfo sessionInfo) : Response;

[Message(0x1156)] public sealed partial class RecoverStaminaRequest(byte isUseStone, UserItemWT useRecoverItem, long nonce) : Request<RecoverStaminaResponse>;
[Message(0x1156)] public sealed partial class RecoverStaminaResponse(
    CommonResponse common, int stoneTotalCount, short subTankStaminaCount, long recoveryTime, short skipTicketCount, short recoveryCountToday, UserItemWT recoverItem,
    byte energyPresentFlg) : Response;

[Message(0x1157)] public sealed partial class GetResultFreeBattleRequest(byte battleResultKbn, SessionInfo sessionInfo, long nonce) : Request<GetResultFreeBattleResponse>;
[Message(0x1157)] public sealed partial class GetResultFreeBattleResponse(CommonResponse common, RewardInfo freeBattleBasicReward, List<ItemIns> definitiveItemList) : Response;

[Message(0x1158)] public sealed partial class GetStoryModeStatusRequest(byte page) : Request<GetStoryModeStatusResponse>;
[Message(0x1158)] public sealed partial class GetStoryModeStatusResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<StoryModeStatus> storyModeStatusList) : Response;

[Message(0x1159)] public sealed partial class PlayTotalBattleRequest(
    int totalBattleLevelId, int totalBattleLayerId, int sallyCharacter1Id, int sallyCharacter2Id, int sallyCharacter3Id, int sallyCharacter4Id, int sallyCharacter5Id,
    int sallyCharacter6Id, List<int> battleCharacterIdList, long nonce) : Request<PlayTotalBattleResponse>;
[Message(0x1159)] public sealed partial class PlayTotalBattleResponse(CommonResponse Common, SessionInfo sessionInfo) : Response;

[Message(0x115A)] public sealed partial class GetResultTotalBattleRequest(
    SessionInfo sessionInfo, byte battleResultKbn, int challenge1Cleared, int challenge2Cleared, int challenge3Cleared, int challenge4Cleared, int challenge5Cleared,
    int challenge6Cleared, int challenge7Cleared, TotalBattlePartyInfo enemyPartyInfo, int missionUploadPageCnt, long nonce) : Request<GetResultTotalBattleResponse>;
[Message(0x115A)] public sealed partial class GetResultTotalBattleResponse(
    CommonResponse Common, int nextReleaseKbn, int challenge1Cleared, int challenge2Cleared, int challenge3Cleared, int challenge4Cleared, int challenge5Cleared,
    int challenge6Cleared, int challenge7Cleared, int clearPoint, int clearChallengePoint, int point, int bestPoint, int isHighScore, RewardInfo firstClearRewards,
    RewardInfo dropRewards, RewardInfo reachedPointRewards, List<RewardItemBonusInfo> rewardItemBonusInfo, List<int> completedMissionIdList) : Response;

[Message(0x115B)] public sealed partial class ResetTotalBattleRequest(int totalBattleLevelId, long nonce) : Request<ResetTotalBattleResponse>;
[Message(0x115B)] public sealed partial class ResetTotalBattleResponse(CommonResponse Common, int point, int bestPoint) : Response;

[Message(0x115C)] public sealed partial class GetTotalBattleLevelListRequest(int totalBattleId) : Request<GetTotalBattleLevelListResponse>;
[Message(0x115C)] public sealed partial class GetTotalBattleLevelListResponse(CommonResponse Common, List<TotalBattleLevelInfo> levelInfoList) : Response;

[Message(0x115D)] public sealed partial class GetTotalBattleLevelInfoRequest(int totalBattleLevelId) : Request<GetTotalBattleLevelInfoResponse>;
[Message(0x115D)] public sealed partial class GetTotalBattleLevelInfoResponse(CommonResponse Common, int point, int bestPoint, List<TotalBattleLayerInfo> layerInfoList) : Response;

[Message(0x115E)] public sealed partial class GetTotalBattleLayerInfoRequest(int totalBattleLevelId, int totalBattleLayerId) : Request<GetTotalBattleLayerInfoResponse>;
[Message(0x115E)] public sealed partial class GetTotalBattleLayerInfoResponse(
    CommonResponse Common, int point, int bestPoint, int challenge1Cleared, int challenge2Cleared, int challenge3Cleared, int challenge4Cleared, int challenge5Cleared,
    int challenge6Cleared, int challenge7Cleared, TotalBattlePartyInfo enemyPartyInfo, List<int> usedCharacterIdList) : Response;

[Message(0x115F)] public sealed partial class CheckBattleSessionRequest(short battleType, SessionInfo sessionInfo) : Request<CheckBattleSessionResponse>;
[Message(0x115F)] public sealed partial class CheckBattleSessionResponse(CommonResponse Common, byte checkResult) : Response;

[Message(0x1160)] public sealed partial class GetStoryModeStatusVersionRequest() : Request<GetStoryModeStatusVersionResponse>;
[Message(0x1160)] public sealed partial class GetStoryModeStatusVersionResponse(CommonResponse Common, int version, byte cacheEnableFlg) : Response;

[Message(0x1161)] public sealed partial class GetStoryClearCountDayRequest(byte page) : Request<GetStoryClearCountDayResponse>;
[Message(0x1161)] public sealed partial class GetStoryClearCountDayResponse(
    CommonResponse common, byte page, short pageSize, byte lastPage, List<StoryClearCountDay> storyClearCountDayList) : Response;
