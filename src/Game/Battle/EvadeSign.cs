using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Arrows beside the player's fighter in the moment in which a step aside pays.</summary>
public sealed class EvadeSign : Component
{
    private const float Reach = 36;

    private readonly TeamManager team;
    private readonly CanvasGroup group;
    private readonly Image[] arrows;

    private EvadeSign(TeamManager team, CanvasGroup group, Image[] arrows) => (this.team, this.group, this.arrows) = (team, group, arrows);

    public static SceneObject Build(UiKit ui, TeamManager team)
    {
        var root = ui.Node("evade", 900, 200);
        var group = root.Add(new CanvasGroup { Alpha = 0 });
        Image[] arrows = [ui.Picture(BattleLooks.Arrows, 150, 130), ui.Picture(BattleLooks.Arrows, 150, 130)];
        foreach (var arrow in arrows) UiKit.At(arrow, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        arrows[0].Transform.LocalScale = new(-1, 1, 1);
        root.Add(new EvadeSign(team, group, arrows));
        return root;
    }

    /// <summary>An attack is on its way, and there is strength to evade it.</summary>
    public static bool IsDue(TeamManager team) =>
        team.inputSource == null && team.battle.currentFlowRole == FlowRole.Round && Threat.CanBeEvaded(team);

    protected override void OnUpdate()
    {
        var isDue = IsDue(team);
        // It comes at once and leaves gently.
        group.Alpha = isDue ? 1 : Math.Max(0, group.Alpha - World.Clock.Delta * 6);
        if (group.Alpha <= 0) return;
        var way = 330 + Reach * (float)(World.Clock.Time * 3.2 % 1);
        for (var i = 0; i < arrows.Length; i++) arrows[i].Owner.Rect.AnchoredPosition = new(i == 0 ? -way : way, 0);
    }
}
