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

    private int InsightInto(int card) => data.insight * ownTeam.battle.comboModeManager.knownFinishes.Count(known => (int)known == card);

    private void OnActivateComboMode(TeamManager launchTeam)
    {
        if (ownTeam.inputSource != this || ownTeam.battle.battleSetting.mode == Mode.Trial)
            return;
        var contest = ownTeam.battle.comboModeManager;
        contest.patience = Math.Max(contest.patience, data.choicePatience);
        contest.isResultControl = data.useRisingRushResultControl;
        contest.successPercentage =
            launchTeam != ownTeam
                ? [.. data.playerOffenseRRWinPercentage.Select((percent, card) => Math.Max(LeastChance, percent - InsightInto(card)))]
                : [.. data.playerDefenseRRWinPercentage.Select(static percent => 100 - Math.Clamp(percent, 0, 100))];
    }
}
