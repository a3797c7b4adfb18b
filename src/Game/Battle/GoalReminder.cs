using Vortan.Battle;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Tells in one line, for a moment, that something has counted for a goal of the fight, and how much of it is left.</summary>
public sealed class GoalReminder : Component
{
    private const int Width = 600,
        Height = 62;

    private readonly BattleHud hud;
    private readonly BattleManager battle;
    private readonly List<(BattleGoal Goal, int Done)> open;
    private readonly Image tick;
    private readonly Text line;
    private readonly Animator showing;
    private bool isCut;

    private GoalReminder(BattleHud hud, BattleManager battle, List<(BattleGoal, int)> open, Image tick, Text line, Animator showing) =>
        (this.hud, this.battle, this.open, this.tick, this.line, this.showing) = (hud, battle, open, tick, line, showing);

    public static void Build(UiKit ui, BattleHud hud, BattleManager battle, IReadOnlyList<BattleGoal> goals)
    {
        var open = goals
            .Where(static goal => goal is { IsReached: false, Count.Target: > 0 })
            .Select(goal => (goal, goal.Count!.Value.Done(battle)))
            .ToList();
        var line = ui.Label("", new TextStyle(34, 800), Tint.White, Width - 110);
        line.Overflow = Overflow.Fit;
        var tick = ui.Picture(BattleLooks.Tick(isReached: false), 38, 38);
        var slat = ui.Surface(Surfaces.Slat("goal reminder", Height, (Tint.Night600, Tint.Night900), edge: .5f), Width, Height).Owner;
        UiKit.At(tick, 0, .5f, 44).Owner.SetParent(slat, keepWorld: false);
        UiKit.At(line, .5f, .5f, 26).Owner.SetParent(slat, keepWorld: false);
        slat.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        slat.SetParent(hud.Owner, keepWorld: false);
        // Between the two great buttons, above the cards: that is where his eyes are.
        UiKit.At(slat, .5f, 0, 0, 620);
        var showing = slat.Add(new Animator());
        showing.AddState("rest", Move.Fade(0, 0, .01f));
        showing.AddState("show", Move.Fade(0, 1, .15f).Then(Move.Hold(2.2f)).Then(Move.Fade(1, 0, .25f)));
        slat.Add(new GoalReminder(hud, battle, open, tick, line, showing));
    }

    protected override void OnUpdate()
    {
        // It does not lie across a great attack, but comes back after it.
        var isFree = hud.IsHandShown && !hud.HasHint;
        if (!isFree && !showing.IsOver())
        {
            showing.Play("rest");
            isCut = true;
        }
        if (!isFree)
            return;
        if (isCut)
            showing.Play("show");
        isCut = false;
        for (var i = 0; i < open.Count; i++)
        {
            var (goal, before) = open[i];
            var (target, count) = goal.Count!.Value;
            if (count(battle) is var done && done <= before)
                continue;
            var isReached = done >= target;
            tick.Sprite = BattleLooks.Tick(isReached);
            line.Color = Color.Hex(isReached ? Tint.LimeHigh : Tint.White);
            line.Content = $"{Math.Min(done, target)}/{target}  {goal.Text}";
            showing.Play("show");
            if (isReached)
                open.RemoveAt(i);
            else
                open[i] = (goal, done);
            return;
        }
    }
}
