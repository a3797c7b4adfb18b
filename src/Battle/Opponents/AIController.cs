using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>How readily somebody ends his Finishers with a kind of card.</summary>
public enum Habit
{
    /// <summary>A surprise, or somebody of whom nothing is known.</summary>
    Unknown,
    Often,
    Sometimes,
    Never,
}

/// <summary>Plays the player's opponents: it sees what the player does, and how hard contests are belongs to its plan.</summary>
public sealed class AIController : AIControllerBase
{
    /// <summary>A second for the word, and one for a slow hand.</summary>
    private const int OpeningPhases = 2 * Constants.PhaseCountPerSecond;

    /// <summary>Whoever gets up after a Finisher has the next word.</summary>
    private const int RisingPhases = 3 * Constants.PhaseCountPerSecond / 2;

    /// <summary>Percent. Even the dullest habit is overlooked now and then.</summary>
    private const int LeastChance = 15;

    /// <summary>Percent. So much surer he is of a card for each further time that he has heard of it.</summary>
    private const int Repeating = 10;

    private int waitsUntil = OpeningPhases;

    public AIController(TeamManager ownTeam, AiData data)
        : base(ownTeam, data)
    {
        ownTeam.battle.comboModeManager.onActivateComboMode += OnActivateComboMode;
        ownTeam.battle.comboModeManager.onDeactivateComboMode += (launchTeam, hasHit) =>
        {
            if (launchTeam == ownTeam == hasHit)
                waitsUntil = phase + RisingPhases;
        };
        // A fight that is taken up again opens with the same word.
        ownTeam.battle.sequenceManager.onRestoreComplete += () => waitsUntil = phase + OpeningPhases;
        ownTeam.battle.dokabakiManager.cpuScoreRate = data.dokabakiScoreRate;
        ownTeam.battle.dokabakiManager.cpuScoreVariabilityRate = data.dokabakiScoreVariabilityRate;
        ownTeam.battle.dokabakiManager.bar = data.clashBar;
    }

    /// <summary>What the player has chosen for the next phase.</summary>
    public CandidateType playerAction => opponent.control.candidateType;

    /// <summary>How many of a hundred of his Finishers end with each kind of card. Whoever is known for a habit keeps it whatever he plays like.</summary>
    public int[] finishes => habits.GetValueOrDefault(ownTeam.activeChara.charaMaster.character_id) ?? data.playerDefenseRRWinPercentage;

    /// <summary>What can be said of it.</summary>
    public Habit HabitOf(ArtsType card) =>
        !data.useRisingRushResultControl || finishes.Sum() != 100
            ? Habit.Unknown
            : finishes[(int)card] switch
            {
                >= 40 => Habit.Often,
                >= 15 => Habit.Sometimes,
                0 => Habit.Never,
                _ => Habit.Unknown,
            };

    /// <summary>By the numbers of fighters.</summary>
    public IReadOnlyDictionary<int, int[]> habits { get; init; } = new Dictionary<int, int[]>();

    public override bool isOpening => phase <= waitsUntil;

    /// <summary>Leaves the next word to the other one, for as long as this is said again.</summary>
    public void HoldOff() => waitsUntil = Math.Max(waitsUntil, phase + 1);

    /// <summary>The player's, to end his rush with this card. Nobody can guess the first one.</summary>
    private int ChanceOf(int card)
    {
        var (rush, usual) = (ownTeam.battle.comboModeManager, data.playerOffenseRRWinPercentage[card]);
        if (rush.expectedFinish is not { } expected)
            return 100;
        var times = rush.knownFinishes.Count(known => known == expected);
        return (int)expected == card ? Math.Max(LeastChance, usual - data.insight - (times - 1) * Repeating) : usual;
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
                : [.. finishes.Select(static percent => 100 - Math.Clamp(percent, 0, 100))];
    }
}
