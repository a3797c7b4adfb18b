using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle.Together;

/// <summary>Behind his heat the opponent hardly feels a blow. Once it is broken he stands open, until it has grown again.</summary>
public sealed class HeatGauge(TeamManager team, Image heat, Image cold, Text word) : Component
{
    private DopEnemyHeatState? shown;

    public static SceneObject Build(UiKit ui, TeamManager team)
    {
        var root = ui.Node("heat", 320, 30);
        var (bar, heat, cold) = ui.Gauge(250, 26, (0xFFD25A, 0xF0442A));
        (bar.Transform.LocalScale, cold.Color) = (new(-1, 1, 1), Color.Hex(Tint.Aqua));
        UiKit.TopLeft(bar, 0, 0).SetParent(root, keepWorld: false);
        var word = ui.Label(Texts.Btl.Heat, new TextStyle(24, 900) { Lean = .14f, Outline = 4 }, Tint.Gold, 70, Align.Right);
        UiKit.TopLeft(word, 246, -2).SetParent(root, keepWorld: false);
        return root.Add(new HeatGauge(team, heat, cold, word)).Owner;
    }

    protected override void OnUpdate()
    {
        var now = team.status.varDopTeamStatus!;
        var (state, share) = (now.heatState, now.heat / Math.Max(1, team.status.revisedDopTeamStatus.heatMax));
        var isHot = state is DopEnemyHeatState.Heated or DopEnemyHeatState.Inflamed;
        (heat.FillAmount, cold.FillAmount) = isHot ? (share, share) : (0, share);
        if (!isHot)
            word.Color = Color.Hex(Tint.Aqua).WithAlpha(.65f + .35f * MathF.Sin((float)(World.Clock.Time % 100) * 9));
        if (state == shown)
            return;
        shown = state;
        word.Content = Words.Of(World, isHot ? Texts.Btl.Heat : Texts.Btl.OpenNow);
        if (isHot)
            word.Color = Color.Hex(Tint.Gold);
    }
}
