using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Arrows beside the player's fighter in the moment in which it pays to act: to both sides when a step aside evades what is
/// coming, forwards when a blow stops what cannot be evaded.
/// </summary>
public sealed class EvadeSign : Component
{
    private const float Reach = 36;

    private readonly TeamManager team;
    private readonly CanvasGroup group;
    private readonly Image[] arrows;
    private readonly Image call;
    private bool isToStrike;

    private EvadeSign(TeamManager team, CanvasGroup group, Image[] arrows, Image call) =>
        (this.team, this.group, this.arrows, this.call) = (team, group, arrows, call);

    public static EvadeSign Build(UiKit ui, TeamManager team)
    {
        var root = ui.Node("evade", 900, 200);
        var group = root.Add(new CanvasGroup { Alpha = 0 });
        Image[] arrows =
        [
            ui.Picture(BattleLooks.Arrows(isToStrike: false), 150, 130),
            ui.Picture(BattleLooks.Arrows(isToStrike: false), 150, 130),
        ];
        foreach (var arrow in arrows)
            UiKit.At(arrow, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        var call = ui.Picture(BattleLooks.Call);
        var words = ui.Label(Texts.Btl.StrikeFirst, new TextStyle(78, 900) { Lean = .2f, Outline = 8 }, Tint.White, 600, Align.Center);
        UiKit.At(words, .5f, .5f).Owner.SetParent(call.Owner, keepWorld: false);
        UiKit.At(call, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        return root.Add(new EvadeSign(team, group, arrows, call));
    }

    /// <summary>It says in words what to do.</summary>
    public bool IsCalling => isToStrike && group.Alpha > 0;

    /// <summary>
    /// An attack is on its way, and there is strength to evade it. Whoever has chosen a card already is about to play it: before his finger
    /// has moved it would be too late.
    /// </summary>
    public static bool IsDue(TeamManager team) => IsFighting(team) && Threat.CanBeEvaded(team) && !team.arts.HasReservedArts();

    private static bool IsFighting(TeamManager team) => team.inputSource == null && team.battle.currentFlowRole == FlowRole.Round;

    protected override void OnUpdate()
    {
        var mustStrike = IsFighting(team) && Threat.CanBeStopped(team);
        var isDue = mustStrike || IsDue(team);
        // It comes at once and leaves gently.
        group.Alpha = isDue ? 1 : Math.Max(0, group.Alpha - World.Clock.Delta * 6);
        if (group.Alpha <= 0)
            return;
        if (isDue)
            isToStrike = mustStrike;
        call.Owner.Active = isToStrike;
        var way = Reach * (float)(World.Clock.Time * 3.2 % 1);
        for (var i = 0; i < arrows.Length; i++)
        {
            var side = i == 0 ? -1 : 1;
            arrows[i].Sprite = BattleLooks.Arrows(isToStrike);
            arrows[i].Transform.LocalRotation = Quaternion.CreateFromAxisAngle(
                Vector3.UnitZ,
                isToStrike ? MathF.PI / 2
                    : i == 0 ? MathF.PI
                    : 0
            );
            arrows[i].Owner.Rect.AnchoredPosition = isToStrike ? new(side * 400, way) : new(side * (330 + way), 0);
        }
    }
}
