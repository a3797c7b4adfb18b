/*
 * Defines the messages and records for two kinds of cooperative battle: a raid, on codes 0x1162 to
 * 0x1166, and a staged battle, on 0x1600 to 0x1604. A request and its response share one code, so
 * the code alone does not tell them apart. In both kinds the play response hands out a
 * SessionInfo, which the later result request carries back, so play comes before result. Those
 * play and result requests carry a nonce; the reads and team updates do not. The raid result nests
 * its rewards in BattleRewardInfo, while the staged one lists them as separate fields. ITandemTeam
 * gives the four team messages one shape.
 */
namespace Vortan.Api;

/// <summary>A team for two players: who fights, what it wears, and who supports it.</summary>
public interface ITandemTeam
{
    /// <summary>
    /// Two messages that read a team (0x1162 and 0x1603) and two that store one (0x1163 and 0x1604)
    /// implement this interface, so code written against it serves raids and staged battles alike.
    /// As the members have setters as well as getters, a team taken from a response can be carried
    /// over to an update request member by member. This id is a short here and in all four
    /// messages, so it passes without conversion, unlike the supporters' ids below, which are ints
    /// here.
    /// </summary>
    short BattleCharacterId { get; set; }
    /// <summary>
    /// The four messages have three separate long fields for this, battleCharacterEquipment1InsId
    /// to battleCharacterEquipment3InsId, where the interface has one array. The type sets no
    /// length, so a caller has to keep to those three places itself. The values belong to the same
    /// family as the long equipmentInsId of EquipmentInfo, not its int equipmentId. The compiler
    /// will not catch a mix-up, because an int widens to a long silently. Assign a whole array
    /// rather than change one element of an array that was read, since the interface does not
    /// promise that such a change reaches the message.
    /// </summary>
    long[] BattleCharacterEquipmentsInsId { get; set; }
    /// <summary>
    /// The messages hold supporters in ten short fields, subCharacter1Id to subCharacter10Id, but
    /// the array holds ints, so the two sides differ in width as well as in shape. Going from short
    /// to int loses nothing; going back, an id must lie between -32768 and 32767. For example, 1200
    /// survives the trip, whereas 40000 fits the array but becomes -25536 in an unchecked cast to
    /// short. An int[] cannot be cast to a short[] either, so elements are converted one at a time.
    /// The type does not limit the length to ten, which leaves that to the caller.
    /// </summary>
    int[] SubCharactersId { get; set; }
}

[Record]
public partial class ChallengeInfo(
    int challenge1Cleared,
    int challenge2Cleared,
    int challenge3Cleared,
    int challenge4Cleared,
    int challenge5Cleared,
    int challenge6Cleared,
    int challenge7Cleared
);

[Record]
public partial class BattleReward(int quib, List<RewardResult> rewards);

[Record]
public partial class BattleRewardInfo(
    List<ExperienceInfo> experienceInfoList,
    BattleReward firstClearRewards,
    BattleReward dropClearRewards,
    BattleReward challengeClearRewards,
    BattleReward challengeCompleteRewards,
    BattleReward cooperateRewards,
    BattleReward cooperateBonusRewards,
    BattleReward suppressedReward,
    BattleReward reachedPointRewards,
    List<FriendshipPointStatus> friendshipPoint,
    QuibGainInfo quibGainInfo,
    List<RewardItemBonusInfo> rewardItemBonusInfo,
    FriendshipPointGainInfo friendshipPointGainInfo
);

[Record]
public partial class StoryModeStatusInfo(
    StoryModeStatus status,
    int version,
    int cooperateBattleCooperateRewardTodayCountLeft,
    int coopRaidBattleCooperateRewardTodayCountLeft
);

[Record]
public partial class CooperateBattleStageStatus(
    int cooperateStageId,
    int isStageCleared,
    int challenge1Cleared,
    int challenge2Cleared,
    int challenge3Cleared,
    int challenge4Cleared,
    int challenge5Cleared,
    int challenge6Cleared,
    int challenge7Cleared
);

[Record]
public partial class CooperateInfo(long cooperateUid, long battleSeed, int matchingMode);

[Message(0x1162)]
public partial class GetCoopRaidPartyInfoRequest(long timestamp) : Request(timestamp);

[Message(0x1162)]
public partial class GetCoopRaidPartyInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    short battleCharacterId,
    long battleCharacterEquipment1InsId,
    long battleCharacterEquipment2InsId,
    long battleCharacterEquipment3InsId,
    short subCharacter1Id,
    short subCharacter2Id,
    short subCharacter3Id,
    short subCharacter4Id,
    short subCharacter5Id,
    short subCharacter6Id,
    short subCharacter7Id,
    short subCharacter8Id,
    short subCharacter9Id,
    short subCharacter10Id
) : Response(timestamp, resultStatus), ITandemTeam;

[Message(0x1163)]
public partial class UpdateCoopRaidPartyInfoRequest(
    long timestamp,
    short battleCharacterId,
    long battleCharacterEquipment1InsId,
    long battleCharacterEquipment2InsId,
    long battleCharacterEquipment3InsId,
    short subCharacter1Id,
    short subCharacter2Id,
    short subCharacter3Id,
    short subCharacter4Id,
    short subCharacter5Id,
    short subCharacter6Id,
    short subCharacter7Id,
    short subCharacter8Id,
    short subCharacter9Id,
    short subCharacter10Id
) : Request(timestamp), ITandemTeam;

[Message(0x1163)]
public partial class UpdateCoopRaidPartyInfoResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);

[Message(0x1164)]
public partial class PlayCoopRaidBattleRequest(long timestamp, int storyMasterId, CooperateInfo cooperateInfo, long nonce)
    : Request(timestamp);

[Message(0x1164)]
public partial class PlayCoopRaidBattleResponse(long timestamp, short resultStatus, CommonResponse common, SessionInfo sessionInfo)
    : Response(timestamp, resultStatus);

[Message(0x1165)]
public partial class GetResultCoopRaidBattleRequest(
    long timestamp,
    SessionInfo sessionInfo,
    byte battleResultKbn,
    ChallengeInfo challengeInfo,
    long enemyDamage,
    int missionUploadPageCnt,
    long nonce
) : Request(timestamp);

[Message(0x1165)]
public partial class GetResultCoopRaidBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    BattleRewardInfo rewards,
    List<LimitedShopItem> conditionStoryShopItemEndTime,
    StoryModeStatusInfo storyModeStatusInfo,
    List<UnlockedContents> unlockedContentsList
) : Response(timestamp, resultStatus);

[Message(0x1166)]
public partial class GetCoopRaidBossHealthRequest(long timestamp, int storyMasterId) : Request(timestamp);

[Message(0x1166)]
public partial class GetCoopRaidBossHealthResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    long raidBossHealth,
    int coopRaidBattleCooperateRewardTodayCountLeft
) : Response(timestamp, resultStatus);

[Message(0x1600)]
public partial class GetCooperateBattleStageStatusRequest(long timestamp, int cooperateLevelId) : Request(timestamp);

[Message(0x1600)]
public partial class GetCooperateBattleStageStatusResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int cooperateRewardTodayCountLeft,
    List<CooperateBattleStageStatus> list
) : Response(timestamp, resultStatus);

[Message(0x1601)]
public partial class PlayCooperateBattleRequest(
    long timestamp,
    int cooperateLevelId,
    int cooperateStageId,
    long cooperateUid,
    long battleSeed,
    int matchingMode,
    long nonce
) : Request(timestamp);

[Message(0x1601)]
public partial class PlayCooperateBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    SessionInfo sessionInfo,
    String10 sharedBattleId
) : Response(timestamp, resultStatus);

[Message(0x1602)]
public partial class GetResultCooperateBattleRequest(
    long timestamp,
    SessionInfo sessionInfo,
    byte battleResultKbn,
    int challenge1Cleared,
    int challenge2Cleared,
    int challenge3Cleared,
    int challenge4Cleared,
    int challenge5Cleared,
    int challenge6Cleared,
    int challenge7Cleared,
    int missionUploadPageCnt,
    long nonce
) : Request(timestamp);

[Message(0x1602)]
public partial class GetResultCooperateBattleResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    int firstClearRewardQuib,
    RewardInfo firstClearRewards,
    int dropClearRewardQuib,
    RewardInfo dropClearRewards,
    int cooperateRewardQuib,
    RewardInfo cooperateRewards,
    int cooperateBonusRewardQuib,
    RewardInfo cooperateBonusRewards,
    int challengeClearRewardQuib,
    RewardInfo challengeClearRewards,
    int challengeCompleteRewardQuib,
    RewardInfo challengeCompleteRewards,
    QuibGainInfo quibGainInfo,
    List<RewardItemBonusInfo> rewardItemBonusInfo,
    List<int> completedMissionIdList
) : Response(timestamp, resultStatus);

[Message(0x1603)]
public partial class GetCooperatePartyInfoRequest(long timestamp) : Request(timestamp);

[Message(0x1603)]
public partial class GetCooperatePartyInfoResponse(
    long timestamp,
    short resultStatus,
    CommonResponse common,
    short battleCharacterId,
    long battleCharacterEquipment1InsId,
    long battleCharacterEquipment2InsId,
    long battleCharacterEquipment3InsId,
    short subCharacter1Id,
    short subCharacter2Id,
    short subCharacter3Id,
    short subCharacter4Id,
    short subCharacter5Id,
    short subCharacter6Id,
    short subCharacter7Id,
    short subCharacter8Id,
    short subCharacter9Id,
    short subCharacter10Id
) : Response(timestamp, resultStatus), ITandemTeam;

[Message(0x1604)]
public partial class UpdateCooperatePartyInfoRequest(
    long timestamp,
    short battleCharacterId,
    long battleCharacterEquipment1InsId,
    long battleCharacterEquipment2InsId,
    long battleCharacterEquipment3InsId,
    short subCharacter1Id,
    short subCharacter2Id,
    short subCharacter3Id,
    short subCharacter4Id,
    short subCharacter5Id,
    short subCharacter6Id,
    short subCharacter7Id,
    short subCharacter8Id,
    short subCharacter9Id,
    short subCharacter10Id
) : Request(timestamp), ITandemTeam;

[Message(0x1604)]
public partial class UpdateCooperatePartyInfoResponse(long timestamp, short resultStatus, CommonResponse common)
    : Response(timestamp, resultStatus);
