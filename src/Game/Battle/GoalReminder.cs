using Vortan.Battle;

namespace Vortan.Game.Battle;

/// <summary>Tells in a line that a goal of the fight is reached.</summary>
public sealed class GoalReminder : Component
{
    private readonly BattleHud hud;
    private readonly BattleManager battle;
    private readonly List<BattleGoal> open;

    /// <param name="goals">Those that are reached already need no reminder, also in a fight that is taken up again.</param>
    public GoalReminder(BattleHud hud, BattleManager battle, IReadOnlyList<BattleGoal> goals)
    {
        (this.hud, this.battle) = (hud, battle);
        open = [.. goals.Where(goal => goal is { IsReached: false, Count: (> 0, _) and var (target, count) } && count(battle) < target)];
    }

    protected override void OnUpdate()
    {
        foreach (var goal in open)
        {
            var (target, count) = goal.Count!.Value;
            if (count(battle) < target)
                continue;
            hud.Happenings.Advise(goal.Text, Tint.LimeHigh, BattleLooks.Tick(isReached: true));
            open.Remove(goal);
            return;
        }
    }
}
