using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>Plays the player's opponents: it sees what the player does, and how hard contests are belongs to its plan.</summary>
public sealed class AIController : AIControllerBase
{
    /// <summary>A second for the word, and one for a slow hand.</summary>
    private const int OpeningPhases = 2 * Constants.PhaseCountPerSecond;

    /// <summary>Percent. Even the dullest habit is overlooked now and then.</summary>
    private const int LeastChance = 15;

    /// <summary>Percent. Who is told what is expected of him, and does something else, is hardly ever seen through.</summary>
    private const int Unexpected = 94;

    public AIController(TeamManager ownTeam, AiData data)
        : base(ownTeam, data)
    {
        ownTeam.battle.comboModeManager.onActivateComboMode += OnActivateComboMode;
        ownTeam.battle.dokabakiManager.cpuScoreRate = data.dokabakiScoreRate;
        ownTeam.battle.dokabakiManager.cpuScoreVariabilityRate = data.dokabakiScoreVariabilityRate;
        ownTeam.battle.dokabakiManager.bar = data.clashBar;
    }

    /// <summary>What the player has chosen for the next phase.</summary>
    public CandidateType playerAction => opponent.control.candidateType;

    public override bool isOpening => phase <= OpeningPhases;

    /// <summary>The player's, to end his rush with this card.</summary>
    private int ChanceOf(int card)
    {
        var (rush, usual) = (ownTeam.battle.comboModeManager, data.playerOffenseRRWinPercentage[card]);
        return rush.expectedFinish is not { } expected ? usual
            : (int)expected != card ? Math.Max(usual, Unexpected)
            : Math.Max(LeastChance, usual - data.insight * rush.knownFinishes.Count(known => known == expected));
    }

    private void OnActivateComboMode(TeamManager launchTeam)
    {
        if (ownTeam.inputSource != this || ownTeam.battle.battleSetting.mode == Mode.Trial)
            return;
        var contest = ownTeam.battle.comboModeManager;
        contest.patience = Math.Max(contest.patience, data.choicePatience);
        contest.isResultControl = data.useRisingRushResultControl;
        contest.successPercentage =
            launchTeam != ownTeam
                ? [.. Enumerable.Range(0, data.playerOffenseRRWinPercentage.Length).Select(ChanceOf)]
                : [.. data.playerDefenseRRWinPercentage.Select(static percent => 100 - Math.Clamp(percent, 0, 100))];
    }
}
