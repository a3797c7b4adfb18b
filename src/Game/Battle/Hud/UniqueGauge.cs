/*
 * Draws the active fighter's own store as a gauge with two layers: one jumps to the current share,
 * the other lingers on what was spent and then falls after it. OnUpdate first deals with a change
 * of fighter, then with a change of the share, and last with whether the store is enough, which
 * raises or sinks the bar.
 */
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>
/// A store that only some fighters have. It stands out while it is enough to slip out of a blow, and what was spent stays to be seen for a
/// moment.
/// </summary>
public sealed class UniqueGauge : Component
{
    private const float SpentStays = .7f,
        LongestFall = .25f,
        ChangeTime = .1f;

    private readonly TeamManager team;
    private readonly CanvasGroup group;
    private readonly Image now,
        spent;
    private readonly Animator moving;
    private readonly int cheapest;
    private VarCharaStatus? shown;
    private Interpolator falling;
    private bool isEnough;
    private float sinceChange,
        stays;

    private UniqueGauge(TeamManager team, CanvasGroup group, Image now, Image spent, Animator moving)
    {
        (this.team, this.group, this.now, this.spent, this.moving) = (team, group, now, spent, moving);
        var param = team.battle.param;
        // The lowest of the positive tap costs and the cost for normal arts: 0, 30 and 50 with 40
        // give 30. The appended cost also keeps Min from throwing when no tap cost is above 0.
        cheapest = param.separateCostTap.Where(static cost => cost > 0).Append(param.separateCost_NormalArts).Min();
    }

    public static SceneObject Build(UiKit ui, TeamManager team, float width)
    {
        var (bar, now, spent) = ui.Gauge(width, 22, (0xFFC8F4, 0xE040B0));
        var moving = bar.Add(new Animator());
        var sunk = new Vector2(0, -7);
        moving.AddState("active", Move.Slide(sunk, default, .3f, Eases.OutBack).With(Move.Fade(.45f, 1, .2f).On("fill")));
        moving.AddState("inactive", Move.Slide(default, sunk, .2f).With(Move.Fade(1, .45f, .2f).On("fill")));
        return bar.Add(new UniqueGauge(team, bar.Add(new CanvasGroup { Alpha = 0 }), now, spent, moving)).Owner;
    }

    /// <summary>By now it has its place, from which it sinks.</summary>
    protected override void OnStart() => moving.Bind();

    protected override void OnUpdate()
    {
        var status = team.status.activeCharaVarStatusRef;
        // A fighter without a store has a maximum of 0, which must not be divided by.
        var share = status.uniqueMax > 0 ? status.unique / (float)status.uniqueMax : 0;
        var isOther = shown != status;
        // Both layers jump to the new fighter's share. As the front layer already has it, the
        // check for a changed share below finds nothing, and the difference between two fighters
        // isn't shown as spent.
        if (isOther)
            (shown, now.FillAmount, falling, sinceChange) = (status, share, new(share, share), 0);
        var delta = CutIn.Delta(team.battle, World);
        sinceChange += delta;
        stays = Math.Max(0, stays - delta);
        if (share != now.FillAmount)
        {
            var lost = spent.FillAmount - share;
            if (share < now.FillAmount)
                stays = SpentStays;
            // A fall from .8 to .5 would take 1.8 seconds and is cut to .25; one of .03 takes .18.
            // If the store rises while a spent part is still seen, just the rest of the waiting
            // time applies. Once it reaches that part, both layers jump.
            falling = lost <= 0 ? new(share, share) : new(spent.FillAmount, share, Math.Min(lost * 6, LongestFall), stays);
            now.FillAmount = share;
        }
        spent.FillAmount = falling.Update(delta);
        // An amount equal to the cheapest cost doesn't count as enough. For another fighter the
        // move starts at its end, so the bar takes its position at once.
        if (isOther || isEnough != status.unique > cheapest)
        {
            isEnough = status.unique > cheapest;
            moving.Play(isEnough ? "active" : "inactive", normalizedTime: isOther ? 1 : 0);
        }
        // The bar stays hidden for the first tenth of a second after a change of fighter.
        group.Alpha = status is { uniqueMax: > 0, isDead: false } && sinceChange > ChangeTime ? 1 : 0;
    }
}
