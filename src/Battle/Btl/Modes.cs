/*
 * Holds the enums, flags and constants that the battle code shares, and one table of what each
 * battle mode allows. The extension methods on Mode each read one column of the row that RowOf
 * picks, so the rules of a mode stand in one place. Several enums put their none or unknown value
 * at -1; their default, 0, is then a real case, and absence has to be set explicitly.
 */
namespace Vortan.Battle.Btl;

public enum Mode
{
    Story,
    Online,
    ArtsPreview,
    Tutorial,
    Test,
    Ranker,
    Boss,
    TotalBattle,
    Dop,
    DopTutorial,
    DopStory,
    Tact,
    Trial,
    BattlePreview,
    Demo = 100,
}

public static class ModeExtension
{
    public enum AndroidBackKeyBehave
    {
        None,
        OpenMenu,
        Terminate,
    }

    /// <summary>
    /// Columns left out are false, so a row names only what its mode allows.
    /// </summary>
    private readonly record struct Row(AndroidBackKeyBehave BackKey, bool Pause = false, bool Restore = false, bool Dop = false);

    /// <summary>
    /// A mode without an arm of its own, such as Tact, gets the last row: no action for the back
    /// key, no pause, no restore, not a Dop mode.
    /// </summary>
    private static Row RowOf(Mode mode) =>
        mode switch
        {
            Mode.Story or Mode.Ranker or Mode.Boss or Mode.TotalBattle => new(AndroidBackKeyBehave.OpenMenu, Pause: true, Restore: true),
            Mode.Online => new(AndroidBackKeyBehave.OpenMenu),
            Mode.Dop => new(AndroidBackKeyBehave.OpenMenu, Dop: true),
            Mode.DopTutorial => new(AndroidBackKeyBehave.None, Dop: true),
            Mode.DopStory => new(AndroidBackKeyBehave.None, Pause: true, Dop: true),
            Mode.Tutorial => new(AndroidBackKeyBehave.None, Restore: true),
            Mode.Test => new(AndroidBackKeyBehave.Terminate, Restore: true),
            Mode.ArtsPreview or Mode.Trial or Mode.BattlePreview => new(AndroidBackKeyBehave.Terminate),
            Mode.Demo => new(AndroidBackKeyBehave.OpenMenu, Pause: true),
            _ => new(AndroidBackKeyBehave.None),
        };

    public static bool IsEnablePause(this Mode mode) => RowOf(mode).Pause;

    public static bool IsEnableRestore(this Mode mode) => RowOf(mode).Restore;

    /// <summary>Two player teams against one boss.</summary>
    public static bool IsDopMode(this Mode mode) => RowOf(mode).Dop;

    public static AndroidBackKeyBehave GetAndroidBackKeyBehave(this Mode mode) => RowOf(mode).BackKey;
}

/// <summary>
/// _Num counts the three real sides; Unknown lies below 0 and can't serve as an array index.
/// </summary>
public enum TeamSide
{
    Unknown = -1,
    Player,
    Enemy,
    PlayerSub,
    _Num,
}

public enum FlowRole
{
    None = -1,
    Preload,
    Init,
    Start,
    Restore,
    Fadein,
    Ready,
    Fight,
    Round,
    RoundFinish,
    RoundReset,
    Finish,
    Result,
    Terminate,
    Reset,
}

/// <summary>How a battle stands. The two pending values become a final one when the round is wound up.</summary>
public enum Result
{
    Undecided = -1,
    PendByTimeup,
    PendByClear,
    Win,
    Lose,
    Draw,
    Unjust,
    Surrendered,
}

/// <summary>A great move is being played.</summary>
/// <param name="skipWinnerDemo">It is triumph enough.</param>
public readonly record struct MytharicFinishSection(bool isEnable, bool skipWinnerDemo, TeamSide side);

public enum ReplayMode
{
    None,
    Record,
    Play,
    Restore,
}

/// <summary>
/// The default is NormalDamage, so a cause not yet known must be set to Undecided by hand, as
/// EventParam does.
/// </summary>
public enum DeathCause
{
    Undecided = -1,
    NormalDamage,
    RisingRush,
    SuicideExplosion,
}

public enum DeadFormChangeType
{
    NotDeadChange = -1,
    Story = 1,
    BlowAwayAction = 2,
}

/// <summary>
/// The values -1, 1 and 2 line up with those of DeadFormChangeType; MainAbility, 0, has no partner
/// there.
/// </summary>
public enum FormChangeCondition
{
    None = -1,
    MainAbility,
    Dead_Story,
    Dead_BlowAwayAction,
}

public enum FormReturnCondition
{
    NotReturn,
    Time,
}

public enum ChangeType
{
    Normal,
    Cover,
    ExtraCover,
    Dead,
    Force,
    FormChange,
    FormReturn,
}

public enum CoverChangeType
{
    Wall,
    Push,
    Attack,
}

public enum UniqueMethod
{
    None,
    Separate,
}

/// <summary>What a show of arts shows, one after the other.</summary>
[Flags]
public enum ArtsPreviewModeParam
{
    Special = 1,
    Extra = 2,
    Ultimate = 4,

    /// <summary>In the fighter's next form.</summary>
    FormChange = 8,

    /// <summary>The special art at its highest level.</summary>
    AdvancedSpecial = 16,

    /// <summary>As the last blow of a battle.</summary>
    DeadBranch = 32,
}

[Flags]
public enum DirectionFlag : uint
{
    HasIntroAction = 1,
    Play_BossIntroAction = 2,
}

[Flags]
public enum PauseFlag
{
    Player = 2,
    PlayerSub = 4,
    Opponent = 8,
    Logic = 16,
    Hud = 32,
    /// <summary>
    /// This and the next two are unions of the flags above: 14 is 2 + 4 + 8, 30 adds Logic's 16,
    /// and 62 adds Hud's 32. A new flag must be worked into them by hand.
    /// </summary>
    Character = 14,
    Battle = 30,
    All = 62,
}

public enum PauseOwner
{
    Battle,
    Menu,
    _Num,
}

public static class Constants
{
    /// <summary>
    /// Goes with TimeSecondsPerPhase: 4 phases of 0.25 seconds make one second, so changing one
    /// means changing the other. One phase spans 15 times UnscaledFixedDeltaTime.
    /// </summary>
    public const int PhaseCountPerSecond = 4;
    public const float TimeSecondsPerPhase = 0.25f;
    public const float UnscaledFixedDeltaTime = 1 / 60f;
    /// <summary>
    /// The counts taken from _Num follow their enums. AilmentRankCount is a literal and has to
    /// match the ranks 0 to 2 of ConditionElement.
    /// </summary>
    public const int ArtsCardHandCount = 4,
        ArtsTypeCount = 4,
        AilmentCount = (int)CharacterAilment._Num,
        ExtraAilmentCount = (int)CharacterExtraAilment._Num,
        AilmentRankCount = 3;
    public const int ReceivingAilmentBlockProbPermyriadThreshold = -50000;

    public const string dokabakiShotActionName = "DokabakiShot",
        dokabakiStrikeActionNameA = "DokabakiStartA",
        dokabakiStrikeActionNameB = "DokabakiStartB";
    public const string normalAttackCrashA = "NormalAttackCrashA",
        normalAttackCrashB = "NormalAttackCrashB";
}
