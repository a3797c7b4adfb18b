using Vortan.Battle.Btl;

namespace Vortan.Battle.Setting;

/// <summary>The input record of a battle, filled by the code that starts it. Only practice sets its own conditions.</summary>
public sealed class BattleSetting
{
    public TeamInfo playerTeam { get; set; } = new();

    /// <summary>The partner's team in co-op modes.</summary>
    public TeamInfo playerSubTeam { get; set; } = new();
    public TeamInfo enemyTeam { get; set; } = new();
    public StageSetting stage { get; set; }
    public Spec spec { get; set; } = new();
    public string bgmCueSheetName { get; set; } = "";

    /// <summary>Who acts first in even phases and wins ties. Exactly one of two peers has it.</summary>
    public bool playerInitiative { get; set; }
    public ReplayMode replayMode { get; set; }
    public SWinLossCondition winLossCondition { get; set; }

    public Mode mode
    {
        get => spec.mode;
        set => spec.mode = value;
    }
    public bool isNetwork
    {
        get => spec.isNetwork;
        set => spec.isNetwork = value;
    }

    /// <summary>With another player, or against a recorded one: such battles can't be paused or played by AUTO.</summary>
    public bool IsOnline => isNetwork || mode == Mode.Online;

    public bool hasIntroAction
    {
        get => (spec.directionFlag & DirectionFlag.HasIntroAction) != 0;
        set =>
            spec.directionFlag = value
                ? spec.directionFlag | DirectionFlag.HasIntroAction
                : spec.directionFlag & ~DirectionFlag.HasIntroAction;
    }

    /// <summary>The last fighter of the other team has a boss entrance.</summary>
    public bool hasBossIntro => (spec.directionFlag & DirectionFlag.Play_BossIntroAction) != 0;

    /// <summary>As the party's row says.</summary>
    public void SetBossIntro(short use_boss_intro, string assetName, string voiceCueSheetName)
    {
        if (use_boss_intro == 0)
            return;
        spec.directionFlag |= DirectionFlag.HasIntroAction | DirectionFlag.Play_BossIntroAction;
        (spec.bossIntroAssetName, spec.bossIntroVoiceCueSheetName) = (assetName, voiceCueSheetName);
    }

    /// <summary>Opponents and partners who look the same as one of the player's fighters wear the second colours.</summary>
    public void TellApart()
    {
        enemyTeam.TellApartFrom(playerTeam);
        playerSubTeam.TellApartFrom(playerTeam);
    }

    public bool IsEnablePause() => spec.mode.IsEnablePause();

    /// <summary>Seconds of battle time.</summary>
    public int battleTime(Tuning.BattleSystemParam param) => spec.timeLimit != 0 ? spec.timeLimit : param.defaultBattleTime;
}

public readonly record struct StageSetting(int id, bool isReverse)
{
    /// <summary>Degrees by which the place is turned around the ring.</summary>
    public float Turn => isReverse ? 180 : 0;
}

public sealed class Spec
{
    public Mode mode { get; set; }

    /// <summary>Which tutorial, demo or preview.</summary>
    public int modeParam { get; set; }
    public int storyId { get; set; } = -1;
    public int layerId { get; set; } = -1;
    public int storyEventGroupId { get; set; } = -1;
    public DirectionFlag directionFlag { get; set; }
    public int introDemoId { get; set; } = -1;
    public int outroDemoId { get; set; } = -1;
    public bool isLevelLimit { get; set; }

    /// <summary>Whether the stage tells its scenes; null in battles that were kept by an older version.</summary>
    public bool? isPlayDemo { get; set; }
    public string? bossIntroAssetName { get; set; }
    public string? bossIntroVoiceCueSheetName { get; set; }
    public string? battlePreviewOrderDataName { get; set; }

    /// <summary>Seconds; 0 takes the default.</summary>
    public int timeLimit { get; set; }
    public bool isNetwork { get; set; }

    public bool isStory => storyId != -1;
    public bool isEventStory => storyEventGroupId != -1;
}

/// <summary>How the battle is won or lost. The meaning of the two further words depends on the first one.</summary>
public readonly record struct SWinLossCondition(SWinLossCondition.Conditions conditions, int word1 = 0, int word2 = 0)
{
    public enum Conditions
    {
        AllKill,
        Survival,
        Sharpen,
        SurvivalOpponentImmortal,
        _Num,
    }

    public enum TimeUpJudgement
    {
        ForceLose,
        ForceWin,
        ForceDraw,
        SentDamage,
    }

    public bool forceWinWhenDoubleKO => word1 != 0;
    public TimeUpJudgement timeUpJudgement => (TimeUpJudgement)word2;
    public int SurvivalTime => word1;
    public int sharpenEnemyId => word1;
    public int sharpenHealthRatePermyriad => word2;

    public static SWinLossCondition AllKill(TimeUpJudgement atTimeUp, bool forceWinWhenDoubleKO = false) =>
        new(Conditions.AllKill, forceWinWhenDoubleKO ? 1 : 0, (int)atTimeUp);
}
