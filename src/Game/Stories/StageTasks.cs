using Vortan.Battle.Stats;
using Vortan.Game.Battle;

namespace Vortan.Game.Stories;

/// <summary>Extra tasks of a stage: what, how often, and with or against which fighter.</summary>
public readonly record struct StageTask(int Kind, int Target, int About)
{
    /// <summary>In the order of the stage's own list, with gaps where it has none.</summary>
    public static StageTask[] Of(int challengeMasterId) =>
        Master.story_challenge_master.GetData(challengeMasterId) is not { } row
            ? []
            : [.. row.challenges_id.Zip(row.challenges_params, static (kind, about) => new StageTask(kind, about[0], about[1]))];

    public bool IsReached(BattleOutcome outcome) =>
        outcome.IsWon && Kind >= 0 && BattleChallengeManager.ChallengeCheck(outcome.Manager, Kind, Target, About);
}
