/*
 * Draws a team's energy as a bar with a number. Build puts the parts together, and OnUpdate then
 * reads the team's status each frame: a changed target starts a new Interpolator, and the bar,
 * number and colour are touched only when the value it yields differs from the last one drawn.
 * Reaching the maximum during a round also plays a flash and a sound.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>The energy that cards cost: a bar and its number. What a phase gives or takes slides, spending shows at once.</summary>
public sealed class EnergyGauge : Component
{
    private const int Blocks = 10,
        EnergyHUDMax = 999;
    private const float InterpTimeSeconds_Recovery = .25f,
        UnderHalf = .5f,
        Quarter = .25f;

    private readonly TeamManager team;
    private readonly BattleHudSoundPlayer sounds;
    private readonly Image fill;
    private readonly Text amount;
    private readonly Animator flashing;
    private Interpolator shown;
    /// <summary>
    /// The target last seen and the value last drawn. Real values are never below 0, so -1 makes
    /// the first update take over and draw whatever it finds.
    /// </summary>
    private float energy = -1,
        drawn = -1;

    private EnergyGauge(TeamManager team, BattleHudSoundPlayer sounds, Image fill, Text amount, Animator flashing) =>
        (this.team, this.sounds, this.fill, this.amount, this.flashing) = (team, sounds, fill, amount, flashing);

    public static SceneObject Build(UiKit ui, TeamManager team, BattleHudSoundPlayer sounds)
    {
        const int width = 800;
        var (bar, fill, lost) = ui.Gauge(width, 60, (0xFFF3A0, 0xFFB414));
        lost.Enabled = false;
        // Ten blocks need nine lines, from i = 1 at 83.6 to i = 9 at 704.4.
        for (var i = 1; i < Blocks; i++)
        {
            var line = ui.Picture(
                Surfaces.Paint(
                    "energy line",
                    14,
                    46,
                    default,
                    2,
                    (p, r) =>
                    {
                        using var slat = Shapes.Slat(r, 1);
                        p.Fill(slat, Tint.Night900, .8f);
                    }
                )
            );
            UiKit.TopLeft(line, 6 + (width - 24) * i / (float)Blocks, 7).SetParent(bar);
        }
        var amount = ui.Label(
            "",
            new TextStyle(76, 900)
            {
                Lean = .2f,
                Spacing = -.02f,
                Outline = 6,
            },
            width: 150,
            align: Align.Center
        );
        // It grows to the left, because the picture ends at its right.
        amount.Owner.Rect.Pivot = new(1, .5f);
        var flashing = amount.Owner.Add(new Animator());
        flashing.AddState("full", Move.Scale(1.4f, 1, .3f, Eases.OutCubic));
        var root = ui.Node("energy", 1030, 60);
        UiKit.TopLeft(ui.Icon("bolt", 62, Tint.Gold), 0, -1).SetParent(root);
        UiKit.TopLeft(bar, 61, 0).SetParent(root);
        UiKit.TopLeft(amount, 881, -20).SetParent(root);
        return root.Add(new EnergyGauge(team, sounds, fill, amount, flashing)).Owner;
    }

    protected override void OnUpdate()
    {
        // What the phase will bring is on its way already.
        var most = Math.Max(1, team.status.revisedTeamStatus.energyMax);
        // The maximum is taken as at least 1, which keeps the range of the clamp valid and the
        // division for the share away from zero. With energy 40, a recovery of 30 and a maximum of
        // 60, the target is 60.
        var now = Math.Clamp(team.status.varTeamStatus.energy + team.status.revisedTeamStatus.energyRecoveryInPhase, 0, most);
        if (now != energy)
        {
            var isByPhase = now > energy || team.status.revisedTeamStatus.energyRecoveryInPhase < 0;
            // A slide starts from the value on show, so a new target in the middle of one causes
            // no jump. A fall from 50 to 30 shows at once, unless the phase is taking energy; then
            // it slides too. The first value, with energy still -1, never slides.
            shown = isByPhase && energy >= 0 ? new(shown.Value, now, InterpTimeSeconds_Recovery) : new(now, now);
            energy = now;
        }
        var value = shown.Update(CutIn.Delta(team.battle, World));
        if (value == drawn)
            return;
        drawn = value;
        // The cast drops fractions, so during a rise a number appears once it is fully reached.
        amount.Content = Counts.Of(Math.Min((int)value, EnergyHUDMax));
        var share = fill.FillAmount = value / most;
        fill.Color = Color.Hex(
            share <= Quarter ? 0xFF9A70
            : share <= UnderHalf ? 0xFFDFA8
            : Tint.White
        );
        // This point is reached only when the value has changed, so a gauge that stays full
        // flashes once and not in each frame.
        if (value < most || team.battle.currentFlowRole != FlowRole.Round)
            return;
        flashing.Play("full");
        sounds.PlayCommonHudSound(CommonHudCue.EnergyGaugeMax);
    }
}
