/*
 * Draws a giant's heat as a bar that glides after the real value. OnUpdate aims the glide at each
 * new value, divides it by the limit that applies and fills one or both layers depending on the
 * heat state. Hits reach the animation through the handlers that Build attaches to the team's
 * fighters, while the break is noticed in OnUpdate by comparing with the previous state.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>A giant's heat. Once it is broken, the gauge shows in another colour how much has come back.</summary>
public sealed class HeatGauge : Component
{
    private readonly TeamManager team;
    private readonly Image heat,
        cold;
    private readonly Animator moving;
    private readonly BattleHudSoundPlayer sounds;
    private Interpolator shown;
    /// <summary>
    /// The heat that the glide is heading for, as opposed to the one on display in shown.
    /// </summary>
    private float value;
    private bool wasHot = true;

    private HeatGauge(TeamManager team, Image heat, Image cold, Animator moving, BattleHudSoundPlayer sounds) =>
        (this.team, this.heat, this.cold, this.moving, this.sounds) = (team, heat, cold, moving, sounds);

    public static SceneObject Build(UiKit ui, TeamManager team, BattleHudSoundPlayer sounds)
    {
        var (bar, heat, cold) = ui.Gauge(320, 26, (0xFFD25A, 0xF0442A));
        (bar.Transform.LocalScale, cold.Color) = (new(-1, 1, 1), Color.Hex(Tint.Aqua));
        var root = ui.Node("heat", 320, 30, UiKit.At(bar, .5f, .5f));
        var moving = root.Add(new Animator());
        moving.AddState("hit", Move.Scale(1.05f, 1, .12f, Eases.OutCubic));
        moving.AddState("break", Move.Scale(1.4f, 1, .4f, Eases.OutCubic));
        // Hits of the kind Separate do not make the gauge jump, nor does damage that is reported
        // while the battle is being restored.
        foreach (var chara in team.charaList)
            chara.onReceivedDamage += result =>
            {
                if (result != HitResult.Type.Separate && !team.battle.isRestoring)
                    moving.Play("hit");
            };
        return root.Add(new HeatGauge(team, heat, cold, moving, sounds)).Owner;
    }

    protected override void OnUpdate()
    {
        var now = team.status.varDopTeamStatus!;
        // The new glide starts from what is on display, so a change in the middle of one causes no
        // jump.
        if (now.heat != value)
            shown = new(shown.Value, value = now.heat, HealthBar.Drains);
        var revised = team.status.revisedDopTeamStatus;
        // The full length is the maximum less what comes back in a phase: with 1000 and 200, a
        // heat of 400 fills half. The lower limit of 1 prevents a division by zero.
        var share = shown.Update(CutIn.Delta(team.battle, World)) / Math.Max(1, revised.heatMax - revised.heatRecoveryInPhase);
        var isHot = now.heatState == DopEnemyHeatState.Heated;
        (heat.FillAmount, cold.FillAmount) = (isHot ? share : 0, share);
        // Only the step from hot to not hot counts, so animation and sound come once for each
        // break.
        if (wasHot && !isHot)
        {
            moving.Play("break");
            sounds.PlayCommonHudSound(CommonHudCue.DopHeatGaugeBreak);
        }
        wasHot = isHot;
    }
}
