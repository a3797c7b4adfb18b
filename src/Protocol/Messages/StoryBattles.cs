namespace Vortan.Api;

[Record]
public partial class PartyCharacterInfo(short characterId, byte isTraining, byte isDispatch, byte isSallyEnable);

[Record]
public partial class StoryModeStatus(
    int storyType,
    int partId,
    int chapterId,
    int groupId,
    int episodeId,
    int difficultyType,
    int storyMasterId,
    int currentStoryProgressStatus,
    int currentChallengeId,
    String7 currentChallengeDetailIdList,
    String7 beforeChallengeDetailIdList,
    int clearCountDay,
    int clearCountTotal
);

[Record]
public partial class StoryInfo(
    short storyType,
    int storyPartId,
    int storyChapterId,
    int storyGroupId,
    int storyEpisodeId,
    int storyMasterNormalId,
    int storyMasterHardId,
    int storyMasterVortanId,
    int storyMasterDespairId,
    byte unlockStatus
);

[Record]
public partial class StoryClearCountDay(
    int storyType,
    int partId,
    int chapterId,
    int groupId,
    int episodeId,
    int difficultyType,
    int storyMasterId,
    int clearCountDay
);

[Record]
public partial class GhostInfo(CharacterInfo characterInfo, AvatarStatus avatarStatus);

[Message(0x1150)]
public partial class GetResultStoryBattleRequest(
    long timestamp,
    byte battleResultKbn,
    int challengeDetailIdField,
    SessionInfo sessionInfo,
    int missionUploadPageCnt,
    long nonce
) : Request(timestamp);

[Message(0x1150)]
public partial class GetResultStoryBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    StoryModeStatus storyModeStatus,
    RewardInfo storyBattleFirstReward,
    RewardInfo storyBattleBasicReward,
    RewardInfo storyBattleBasicExReward,
    RewardInfo challengeClearReward,
    RewardInfo challengeCompleteReward,
    QuibGainInfo quibGainInfo,
    List<FriendshipPointStatus> friendshipPoint,
    List<int> completedMissionIdList,
    int afterSkipTicketCount,
    short afterStaminaCount,
    long staminaFullDatetime,
    int version,
    List<LimitedShopItem> conditionStoryShopItemEndTime,
    List<RewardItemBonusInfo> rewardItemBonusInfo,
    List<RewardItemBonusInfo> exRewardItemBonusInfo,
    FriendshipPointGainInfo friendshipPointGainInfo,
    List<UnlockedContents> unlockedContentsList
) : Response(timestamp, resultStatus);

[Message(0x1151)]
public partial class GetStoryInfoRequest(long timestamp, byte storyType, byte page) : Request(timestamp);

[Message(0x1151)]
public partial class GetStoryInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<StoryInfo> storyInfoList,
    List<int> rewardBoostInfoList
) : Response(timestamp, resultStatus);

[Message(0x1152)]
public partial class PlayStoryBattleRequest(
    long timestamp,
    int storyId,
    byte partyId,
    int sallyCharacter1Id,
    int sallyCharacter2Id,
    int sallyCharacter3Id,
    int sallyCharacter4Id,
    int sallyCharacter5Id,
    int sallyCharacter6Id,
    byte useTollStone,
    int useSkipTicket,
    long nonce
) : Request(timestamp);

[Message(0x1152)]
public partial class PlayStoryBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int afterSkipTicketCount,
    short afterStaminaCount,
    long staminaFullDatetime,
    List<short> sallyEnableCharacterIdList,
    SessionInfo sessionInfo
) : Response(timestamp, resultStatus);

[Message(0x1153)]
public partial class VerifyStoryBattleRequest(long timestamp, int storyId, byte partyId) : Request(timestamp);

[Message(0x1153)]
public partial class VerifyStoryBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    List<PartyCharacterInfo> partyCharacterInfoList
) : Response(timestamp, resultStatus);

[Message(0x1154)]
public partial class GetStoryTopInfoRequest(long timestamp) : Request(timestamp);

[Message(0x1154)]
public partial class GetStoryTopInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    StoryInfo latestMainStoryInfo,
    List<int> rewardBoostInfoList,
    byte archivedStoryInfoExists,
    byte releasedSubStoryInfoExists,
    byte releasedEventStoryInfoExists,
    int usedTollCount
) : Response(timestamp, resultStatus);

[Message(0x1155)]
public partial class PlayFreeBattleRequest(long timestamp, byte difficultyType, byte partyId) : Request(timestamp);

[Message(0x1155)]
public partial class PlayFreeBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long recoveryTime,
    List<GhostInfo> ghostInfoList,
    SessionInfo sessionInfo
) : Response(timestamp, resultStatus);

[Message(0x1156)]
public partial class RecoverStaminaRequest(long timestamp, byte isUseStone, UserItemWT useRecoverItem, long nonce) : Request(timestamp);

[Message(0x1156)]
public partial class RecoverStaminaResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int stoneTotalCount,
    short subTankStaminaCount,
    long recoveryTime,
    short skipTicketCount,
    short recoveryCountToday,
    UserItemWT recoverItem,
    byte energyPresentFlg
) : Response(timestamp, resultStatus);

[Message(0x1157)]
public partial class GetResultFreeBattleRequest(long timestamp, byte battleResultKbn, SessionInfo sessionInfo, long nonce)
    : Request(timestamp);

[Message(0x1157)]
public partial class GetResultFreeBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    RewardInfo freeBattleBasicReward,
    List<ItemIns> definitiveItemList
) : Response(timestamp, resultStatus);

[Message(0x1158)]
public partial class GetStoryModeStatusRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1158)]
public partial class GetStoryModeStatusResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<StoryModeStatus> storyModeStatusList
) : Response(timestamp, resultStatus);

[Message(0x115F)]
public partial class CheckBattleSessionRequest(long timestamp, short battleType, SessionInfo sessionInfo) : Request(timestamp);

[Message(0x115F)]
public partial class CheckBattleSessionResponse(long timestamp, short resultStatus, CommonResponse Common, byte checkResult)
    : Response(timestamp, resultStatus);

[Message(0x1160)]
public partial class GetStoryModeStatusVersionRequest(long timestamp) : Request(timestamp);

[Message(0x1160)]
public partial class GetStoryModeStatusVersionResponse(
    long timestamp,
    short resultStatus,
    CommonResponse Common,
    int version,
    byte cacheEnableFlg
) : Response(timestamp, resultStatus);

[Message(0x1161)]
public partial class GetStoryClearCountDayRequest(long timestamp, byte page) : Request(timestamp);

[Message(0x1161)]
public partial class GetStoryClearCountDayResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    byte page,
    short pageSize,
    byte lastPage,
    List<StoryClearCountDay> storyClearCountDayList
) : Response(timestamp, resultStatus);
