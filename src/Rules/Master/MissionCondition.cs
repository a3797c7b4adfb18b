namespace Vortan.Rules.Master;

/// <summary>
/// What missions count, as <c>mission_master.mission_condition_id</c> names it. Battles report conditions of their own from 100
/// on; those here are counted by the servers themselves.
/// </summary>
public enum MissionCondition
{
    AccountLinked = 1,

    /// <summary>Stages cleared; the stage is the first parameter.</summary>
    StageCleared = 2,

    /// <summary>Fighters drawn; the series is the first parameter.</summary>
    Drawn = 3,

    /// <summary>The highest level that any fighter reached.</summary>
    LevelReached = 4,
    EquipmentPutOn = 5,
    PanelOpened = 6,
    DeliverySent = 7,
    DeliveryCollected = 8,
    StaminaSpent = 9,
    DaysPlayed = 10,
    TrainingDone = 11,
    FriendAdded = 12,
    CrewJoined = 13,
    EquipmentSold = 14,
    RankReached = 15,
    PinsTraded = 16,
    GuestsInvited = 17,
    BunEaten = 18,
    ShortcutTaken = 19,
    BattleLost = 20,
    RankedBattle = 21,

    /// <summary>The most wins in one cup.</summary>
    CupWins = 22,
    CheerReceived = 23,
    TandemWon = 24,
    GiantStopped = 25,
    CrewLed = 26,
    TowerClimbed = 27,
    WishMade = 28,

    /// <summary>Slots of equipment opened; the rank that the piece has then is the first parameter.</summary>
    PieceRank = 238,
}
