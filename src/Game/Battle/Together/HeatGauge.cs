using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle.Together;

/// <summary>The heat of a common opponent, and in another colour how far it has come back once it is broken.</summary>
public sealed class HeatGauge(TeamManager team, Image heat, Image cold) : Component
{
    private Interpolator shown;
    private float value;

    public static SceneObject Build(UiKit ui, TeamManager team)
    {
        var (bar, heat, cold) = ui.Gauge(320, 26, (0xFFD25A, 0xF0442A));
        (bar.Transform.LocalScale, cold.Color) = (new(-1, 1, 1), Color.Hex(Tint.Aqua));
        return ui.Node("heat", 320, 30, UiKit.At(bar, .5f, .5f)).Add(new HeatGauge(team, heat, cold)).Owner;
    }

    protected override void OnUpdate()
    {
        var now = team.status.varDopTeamStatus!;
        if (now.heat != value)
            shown = new(shown.Value, value = now.heat, HealthBar.Drains);
        var share = shown.Update(World.Clock.Delta) / Math.Max(1, team.status.revisedDopTeamStatus.heatMax);
        var isHot = now.heatState == DopEnemyHeatState.Heated;
        (heat.FillAmount, cold.FillAmount) = (isHot ? share : 0, share);
    }
}
