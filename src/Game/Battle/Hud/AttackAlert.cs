/*
 * Shows a warning sign beside the player's fighter when a phase begins with the enemy's attack
 * warning set against the player's side. Events of the battle switch it through Show, which keeps
 * isShown and the alpha alike. OnLateUpdate then moves it while it is shown, and hides it once the
 * battle finishes.
 */
using Vortan.Battle.Btl;

namespace Vortan.Game.Battle;

/// <summary>A mark above the head of the player's fighter while an attack is coming.</summary>
public sealed class AttackAlert(BattleRing ring, CanvasGroup group) : Component
{
    private const float Above = 74,
        Beside = 60,
        BelowButtons = 400;

    private bool isShown;

    public static void Build(UiKit ui, SceneObject parent, BattleRing ring)
    {
        var mark = ui.Icon("warn", 110, Tint.White, Tint.Coral).Owner;
        mark.SetParent(parent);
        var alert = mark.Add(new AttackAlert(ring, mark.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false })));
        var battle = ring.Battle;
        battle.sequenceManager.onBeginPhase += _ =>
            alert.Show(
                battle.enemyTeam.status.currentConditionFlag.Has(Condition.AttackWarning)
                    && battle.enemyTeam.OpponentTeam.side == TeamSide.Player
            );
        // A combo can't bring the sign up: it only stays if it was there already and the combo is
        // the player's own.
        battle.comboModeManager.onActivateComboMode += by => alert.Show(alert.isShown && by == battle.playerTeam);
        battle.dokabakiManager.onBeginDokabaki += _ => alert.Show(false);
    }

    private void Show(bool isComing) => group.Alpha = (isShown = isComing) ? 1 : 0;

    protected override void OnLateUpdate()
    {
        if (!isShown || ring.Player is not { } own)
            return;
        if (ring.Battle.currentFlowRole >= FlowRole.Finish)
        {
            Show(false);
            return;
        }
        var (seen, half) = (ring.Camera.Place(own.Crown), Owner.Parent!.Rect.Size / 2);
        // The sign changes sides with the camera's horizontal offset.
        var beside = ring.Camera.defaultCameraController.cameraOffsetXRate < 0 ? -Beside : Beside;
        // Turns shares of the picture into offsets from the parent's centre. With a parent 1080
        // wide, a crown at x .75 gives .5 * 540 = 270, and 330 with Beside.
        var place = new Vector2(seen.X * 2 - 1, seen.Y * 2 - 1) * half + new Vector2(beside, Above);
        Owner.Rect.AnchoredPosition = place with { Y = MathF.Min(place.Y, half.Y - BelowButtons) };
    }

    // After the camera has moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
