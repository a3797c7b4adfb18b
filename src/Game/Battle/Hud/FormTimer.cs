/*
 * Shows a countdown in whole seconds while the active fighter is in a form that ends by time. The
 * component sits on the outer node and switches the inner one, so hiding the plate leaves the node
 * that must show it again active.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>The remaining time of the active fighter's temporary form.</summary>
public sealed class FormTimer(TeamManager team, SceneObject root, Text seconds) : Component
{
    private int shown = -1;

    public static SceneObject Build(UiKit ui, TeamManager team)
    {
        const int width = 112,
            height = 48;
        var plate = ui.Surface(Surfaces.Slat("form timer", height, (0x3A2C70, 0x241A4C), edge: .6f), width, height);
        var sign = ui.Icon("kite", 36, Tint.Lime, Tint.White);
        var seconds = ui.Label("", new TextStyle(36, 900) { Lean = .1f }, width: 56, align: Align.Center);
        var all = ui.Node("form", width, height, UiKit.At(plate, .5f, .5f), UiKit.At(sign, 0, .5f, 30), UiKit.At(seconds, 0, .5f, 76));
        all.Active = false;
        return ui.Node("form timer", width, height, UiKit.At(all, .5f, .5f)).Add(new FormTimer(team, all, seconds)).Owner;
    }

    protected override void OnUpdate()
    {
        var (form, status) = (team.status.FormOf(team.activeCharaIndex), team.status.activeCharaVarStatusRef);
        var isForAWhile = form.formReturnCond == FormReturnCondition.Time && !status.isDead;
        // Rounded up, so 2.1 seconds read as 3, and 1 stays until the time has run out. A dead
        // fighter or a form that ends otherwise gives 0, which hides the plate.
        var left = isForAWhile ? (int)MathF.Ceiling(status.formReturnTime) : 0;
        if (left == shown)
            return;
        shown = left;
        root.Active = left > 0;
        if (left > 0)
            seconds.Content = Counts.Of(left);
    }
}
