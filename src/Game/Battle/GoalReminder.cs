using Vortan.Battle;

namespace Vortan.Game.Battle;

/// <summary>Tells in a line that something has counted for a goal of the fight, and how much of it is left.</summary>
public sealed class GoalReminder : Component
{
    private readonly BattleHud hud;
    private readonly BattleManager battle;
    private readonly List<(BattleGoal Goal, int Done)> open;

    /// <param name="goals">Those that are reached already need no reminder.</param>
    public GoalReminder(BattleHud hud, BattleManager battle, IReadOnlyList<BattleGoal> goals)
    {
        (this.hud, this.battle) = (hud, battle);
        open =
        [
            .. goals
                .Where(static goal => goal is { IsReached: false, Count.Target: > 0 })
                .Select(goal => (goal, goal.Count!.Value.Done(battle))),
        ];
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < open.Count; i++)
        {
            var (goal, before) = open[i];
            var (target, count) = goal.Count!.Value;
            if (count(battle) is var done && done <= before)
                continue;
            var isReached = done >= target;
            hud.Happenings.Advise(
                isReached ? goal.Text : Words.Of(World, Texts.Btl.GoalSoFar, goal.Text, done),
                isReached ? Tint.LimeHigh : Tint.White,
                BattleLooks.Tick(isReached)
            );
            if (isReached)
                open.RemoveAt(i);
            else
                open[i] = (goal, done);
            return;
        }
    }
}
