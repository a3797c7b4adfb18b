/*
 * Shows on one team's plate whether the opponent is aiming at that team. OnUpdate compares the
 * opponent's current target and the team's lock flag with what was last shown, and animates only
 * the difference. The lock is handled before the target, so the right picture is already set when
 * the mark appears.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>Lies on a player's face while the giant aims at that player: an eye, or a lock when it can't turn away.</summary>
public sealed class TargetMark : Component
{
    private readonly TeamManager team;
    private readonly HudFrame frame;
    private readonly Image look;
    private readonly Animator moving,
        beating;
    private readonly BattleHudSoundPlayer sounds;
    private bool isShown,
        isLocked;

    private TargetMark(TeamManager team, HudFrame frame, Image look, Animator moving, BattleHudSoundPlayer sounds) =>
        (this.team, this.frame, this.look, this.moving, beating, this.sounds) = (
            team,
            frame,
            look,
            moving,
            TogetherLooks.Beat(look),
            sounds
        );

    public static SceneObject Build(UiKit ui, TeamManager team, HudFrame frame, BattleHudSoundPlayer sounds)
    {
        var look = ui.Icon("eye", 40, Tint.White, Tint.Coral);
        var mark = ui.Surface(TogetherLooks.Mark, 70, 62).Owner;
        UiKit.At(look, .5f, .5f).Owner.SetParent(mark);
        var moving = mark.Add(new Animator());
        moving.AddState("in", Move.Fade(0, 1, .1f).With(Move.Scale(2.2f, 1, .22f, Eases.OutBack)));
        moving.AddState("lock", Move.Scale(1.6f, 1, .2f, Eases.OutBack));
        moving.AddState("out", Move.Fade(1, 0, .15f));
        mark.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        return mark.Add(new TargetMark(team, frame, look, moving, sounds)).Owner;
    }

    protected override void OnUpdate()
    {
        var battle = team.battle;
        // Before the fight and during combo mode the mark stays just as it was; changes are caught
        // up afterwards.
        if (battle.currentFlowRole < FlowRole.Fight || battle.comboModeManager.isActive)
            return;
        var isTarget = battle.enemyTeam.OpponentTeam == team;
        // The lock only counts for the current target, so losing the aim also brings the eye back.
        var locks = isTarget && team.status.varDopTeamStatus!.targetLock;
        if (locks != isLocked)
        {
            look.Sprite = Surfaces.Icon((isLocked = locks) ? "lock" : "eye", 40, Tint.White, Tint.Coral);
            // If the aim and the lock come in the same frame, the mark isn't shown yet and only
            // "in" plays.
            if (isShown && locks)
                moving.Play("lock");
        }
        if (isTarget == isShown)
            return;
        moving.Play((isShown = isTarget) ? "in" : "out");
        beating.Play(isTarget ? "beat" : "rest");
        // The change is still drawn without the hand on display, but makes no sound.
        if (isTarget && frame.Shown.HasFlag(HudGroup.Hand))
            sounds.PlayCommonHudSound(CommonHudCue.DopChangeTarget);
    }
}
