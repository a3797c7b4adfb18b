using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>A store that only some fighters have. What was spent stays to be seen for a moment.</summary>
public sealed class UniqueGauge : Component
{
    private const float SpentStays = .7f,
        LongestFall = .25f,
        ChangeTime = .1f;

    private readonly TeamManager team;
    private readonly CanvasGroup group;
    private readonly Image now,
        spent;
    private readonly int cheapest;
    private VarCharaStatus? shown;
    private Interpolator falling;
    private float sinceChange,
        stays;

    private UniqueGauge(TeamManager team, CanvasGroup group, Image now, Image spent)
    {
        (this.team, this.group, this.now, this.spent) = (team, group, now, spent);
        var param = team.battle.param;
        cheapest = param.separateCostTap.Where(static cost => cost > 0).Append(param.separateCost_NormalArts).Min();
    }

    public static SceneObject Build(UiKit ui, TeamManager team, float width)
    {
        var (bar, now, spent) = ui.Gauge(width, 22, (0xFFC8F4, 0xE040B0));
        return bar.Add(new UniqueGauge(team, bar.Add(new CanvasGroup { Alpha = 0 }), now, spent)).Owner;
    }

    protected override void OnUpdate()
    {
        var status = team.status.activeCharaVarStatusRef;
        var share = status.uniqueMax > 0 ? status.unique / (float)status.uniqueMax : 0;
        if (shown != status)
            (shown, now.FillAmount, falling, sinceChange) = (status, share, new(share, share), 0);
        var delta = CutIn.Delta(team.battle, World);
        sinceChange += delta;
        stays = Math.Max(0, stays - delta);
        if (share != now.FillAmount)
        {
            var lost = spent.FillAmount - share;
            if (share < now.FillAmount)
                stays = SpentStays;
            falling = lost <= 0 ? new(share, share) : new(spent.FillAmount, share, Math.Min(lost * 6, LongestFall), stays);
            now.FillAmount = share;
        }
        spent.FillAmount = falling.Update(delta);
        now.Alpha = status.unique > cheapest ? 1 : .5f;
        group.Alpha = status is { uniqueMax: > 0, isDead: false } && sinceChange > ChangeTime ? 1 : 0;
    }
}
