/*
 * Follows the active fighter's unique value with two fills on one bar. The front fill takes the
 * new share at once, while the one behind waits after a drop and then sinks to meet it. Both lie
 * on a bar that is hidden for fighters who are dead or have no such store.
 */
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>What only some fighters have: a store of their own. It shows what was spent for a moment longer.</summary>
public sealed class UniqueGauge(TeamManager team, SceneObject root, Image now, Image spent) : Component
{
    private const float SpentStays = .7f,
        SpentFalls = 4;

    private VarCharaStatus? shown;
    private float sinceSpent;

    public static SceneObject Build(UiKit ui, TeamManager team, float width)
    {
        var (bar, now, spent) = ui.Gauge(width, 22, (0xFFC8F4, 0xE040B0));
        var name = ui.Label(Texts.Btl.SlipsAway, new TextStyle(25, 900) { Outline = 4 }, 0xFFC8F4, width + 8, Align.Center);
        name.Overflow = Overflow.Fit;
        UiKit.At(name, .5f, .5f, 0, -26).Owner.SetParent(bar, keepWorld: false);
        bar.Active = false;
        return ui.Node("unique", width, 22, UiKit.At(bar, .5f, .5f)).Add(new UniqueGauge(team, bar, now, spent)).Owner;
    }

    protected override void OnUpdate()
    {
        var status = team.status.activeCharaVarStatusRef;
        // A uniqueMax above 0 also keeps the division below from dividing by zero.
        var isThere = status is { uniqueMax: > 0, isDead: false };
        if (root.Active != isThere)
            root.Active = isThere;
        if (!isThere)
            return;
        var share = status.unique / (float)status.uniqueMax;
        // Another fighter's status sets both fills at once, so a change of fighter does not look
        // like spending.
        if (shown != status)
            (shown, now.FillAmount, spent.FillAmount) = (status, share, share);
        // Must come before the next line, because now.FillAmount still holds the share of the
        // previous update.
        sinceSpent = share < now.FillAmount ? 0 : sinceSpent + World.Clock.Delta;
        now.FillAmount = share;
        // From 1 down to .6, this stays at 1 for .7 seconds, then loses .4 in a tenth of a second.
        spent.FillAmount =
            sinceSpent < SpentStays
                ? Math.Max(spent.FillAmount, share)
                : Math.Max(share, spent.FillAmount - SpentFalls * World.Clock.Delta);
        // Too little for anything is pale.
        now.Alpha = status.unique >= team.battle.param.separateCostTap.Min() ? 1 : .5f;
    }
}
