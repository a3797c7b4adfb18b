namespace Vortan.Rules.Master;

public enum DifficultyType
{
    NORMAL,
    HARD,
    VORTAN,
    DESPAIR,
    _MAX_,
}

/// <summary>Kinds of stories, as tables and commands name them.</summary>
public enum StoryType : byte
{
    Main,
    Sub,
    Event,
}

/// <summary>The tabs of the event list.</summary>
public enum EventCategory
{
    Challenge,
    Original,
    Bonus,
    Special,
}

/// <summary>Whether a set of missions has to be paid for.</summary>
public enum StoneConsumeStatus : byte
{
    None,
    Unused,
    Used,
}

/// <summary>Whether an offer that waits for something is open to the player: a draw, an event, a product, a set of missions.</summary>
public enum TypeInfoUnlockStatus : byte
{
    /// <summary>It waits for nothing.</summary>
    None,
    Unlocked,
    Hidden,

    /// <summary>It is shown with what opens it.</summary>
    Locked,
}

/// <summary>What opens an event that isn't open to all.</summary>
public enum EventOpening
{
    Fighter,
    Item,
    Story,
}

/// <summary>How an event plays.</summary>
public enum EventStoryModeType
{
    Original = 20,
    Scout,
    Bonus,
    Rising,
    MytharaRoad,
    TotalBattle,
    SubEvent,
    Dop = 50,
}

/// <summary>What wins a stage: <c>story_clear1_id</c>. Where another number stands, too, all opponents have to be beaten.</summary>
public enum StageGoal
{
    BeatEveryOpponent = 1,
    HoldOut,

    /// <summary>One opponent has to lose a share of health.</summary>
    Weaken,

    /// <summary>A lost battle counts as won.</summary>
    FightToTheEnd,

    /// <summary>Opponents can't fall meanwhile.</summary>
    OnlyHoldOut,
}

/// <summary>Who may come along to a stage: <c>story_sorty#_id</c>.</summary>
public enum SortieCondition
{
    LevelOrMore,
    LevelOrLess,
    LevelBetween,
    AllWithTags,
    OneWithTags,
    Characters,
    CharacterGroups,
    OnlyWithTags,
    NotCharacters,
    NoneWithTags,
    OnlyWithoutCharacters,
    OnlyWithoutTags,
}

/// <summary>What a stage waits for besides the stages before it: <c>story_playable1_id</c>.</summary>
public enum PlayCondition
{
    StageCleared,
    GroupLevel,
    TasksDone,
    NeitherCleared,
    OneCleared,
    None,
}

/// <summary>
/// What a stage asks for besides winning: <c>challenge#_id</c>. The words of a task stand under its number in <c>[CHALLENGE_NAME]</c>.
/// </summary>
public enum TaskKind
{
    BeatEveryOpponent,
    LoseNobody,
    HitFirst,
    HitWithStrikes,
    HitWithShots,
    HitWithSpecials,
    UseExtras,
    HitWithUltimates,
    UseAbilities,
    LandFinishers,
    Switch,
    Dodge,
    TakeNoDamage,
    BeatWithFinisher,
    BringEmber,
    BringSpark,
    BringSwirl,
    BringLeaf,
    BringTide,
    BringDawn,
    BringDusk,
    HitWithEmber,
    HitWithSpark,
    HitWithSwirl,
    HitWithLeaf,
    HitWithTide,
    HitWithDawn,
    HitWithDusk,
    BringPerson,
    BringAtMost,
    BringAtLeast,
    SufferNoAilment,
    WinInTime,
    BeatPerson,
    LimitDamage,
    UseAbilityOf,
    HitWithSpecialsOf,
    UseExtrasOf,
    BringTagged,
    HitWithTagged,
    BringOnlyTagged,
    Cover,
    UseNoFinisher,
    LandStrongFinisher,
    WinClashesTogether,
}

public enum Rarity
{
    Hero,
    Extreme,
    Flarion,
}

/// <summary>The wind that a fighter rides. Winds with a plus beat more of the others.</summary>
public enum CharacterAttribute
{
    Red,
    Yel,
    Pur,
    Grn,
    Blu,
    Red_Plus = 10,
    Yel_Plus,
    Pur_Plus,
    Grn_Plus,
    Blu_Plus,
    Lgt = 70,
    Lgt_Plus,
    Drk,
    Drk_Plus,

    /// <summary>No attribute.</summary>
    _Num,
}

public static class ItemCategory
{
    /// <summary>What an item id belongs to: ids are unique only within their category.</summary>
    public enum Type
    {
        STONE = 1,
        QUIB,
        SHARD,
        SOUL,
        TRAINING,
        DISPATCH,
        EQUIPMENT,
        EXCHANGE,
        GASHA_TICKET,
        AVATAR_COSTUME,
        AVATAR_ACCESSORY,
        AVATAR_HAIR,
        AVATAR_HAIRCOLOR,
        AVATAR_EYECOLOR,
        AVATAR_SKIN_COLOR,
        WISHORB,
        SKIP_TICKET,
        FLARION_POINT,
        GENERAL,
        ENERGY_TICKET,
        FORM_CHANGE,
        TITLE = 23,
        TOURNAMENT_TICKET,
        PVP_MESSAGE,
        BLUEPRINT,
        PIECE,
        MULTI_SHARD,
        PLENTY_SHARD,
        ENERGY_TANK = 31,
        CONTENTS_TRIGGER_KEY,
        CREATE_UNIT = 103,
        MISSIONPLAN_POINT,
    }

    /// <summary>Players see items of this category. The others become something else when they are granted.</summary>
    public static bool isViewItem(int category) => category >= 0 && category is not ((int)Type.CREATE_UNIT or (int)Type.FORM_CHANGE);
}
