/*
 * Shows the team's dodge store, measured in dodges of 100 units each. OnUpdate places the dividing
 * lines, works out the amount including what the phase will still add or take, and moves the drawn
 * rate towards it. A timer, sinceFull, is set back by changes and decides whether the whole gauge
 * fades in or out.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>How soon the player's fighter can dodge again. It appears with its first change and leaves when it has been full for a while.</summary>
public sealed class VanishGauge : Component
{
    private const int Width = 300,
        Height = 26;
    /// <summary>
    /// One dodge costs this much, so a rate of 1 means that one is ready.
    /// </summary>
    private const float Unit = 100,
        FullStays = 2,
        InterpTimeSeconds_Recovery = .25f,
        InterpTimeSeconds_Direct = .05f;

    private readonly TeamManager team;
    private readonly Image fill;
    private readonly SceneObject[] lines;
    private readonly CanvasGroup group;
    private readonly Animator flashing;
    private Interpolator shown;
    /// <summary>
    /// -1 marks that no value has been seen yet. The timer begins at its limit, so the gauge starts
    /// out hidden.
    /// </summary>
    private float vanish = -1,
        drawn = -1,
        sinceFull = FullStays;

    private VanishGauge(TeamManager team, Image fill, SceneObject[] lines, CanvasGroup group, Animator flashing) =>
        (this.team, this.fill, this.lines, this.group, this.flashing) = (team, fill, lines, group, flashing);

    public static SceneObject Build(UiKit ui, TeamManager team)
    {
        var (bar, fill, lost) = ui.Gauge(Width, Height, (0xB8FFF8, Tint.Aqua));
        lost.Enabled = false;
        // Abilities let it hold up to three dodges.
        SceneObject[] lines = [ui.Node("line", 4, Height), ui.Node("line", 4, Height)];
        foreach (var line in lines)
        {
            line.Add(new Image { Color = Color.Hex(Tint.Night900) });
            line.SetParent(bar);
        }
        var root = ui.Node("evade", 410, 50);
        UiKit.TopLeft(bar, 104, 14).SetParent(root);
        UiKit.TopLeft(ui.Label(Texts.Btl.Evade, new TextStyle(28, 800) { Outline = 4 }, width: 100), 8, 8).SetParent(root);
        var flashing = bar.Add(new Animator());
        flashing.AddState("full", Move.Scale(1.12f, 1, .2f, Eases.OutCubic));
        return root.Add(new VanishGauge(team, fill, lines, root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }), flashing)).Owner;
    }

    protected override void OnUpdate()
    {
        // What the phase will bring is on its way already.
        var most = Math.Max(Unit, team.status.revisedTeamStatus.vanishMax);
        // A line stands at each whole dodge below the maximum. With 300 they lie at -50 and 50
        // from the middle; with 100 neither is shown.
        foreach (var (i, line) in lines.Index())
        {
            line.Active = (i + 1) * Unit < most;
            line.Rect.AnchoredPosition = new(Width * ((i + 1) * Unit / most - .5f), 0);
        }
        var now = Math.Clamp(team.status.varTeamStatus.vanish + team.status.revisedTeamStatus.vanishRecoveryInPhase, 0, most);
        var delta = CutIn.Delta(team.battle, World);
        if (now != vanish)
        {
            // A rise, or a fall while the phase takes from the store, moves at the slower pace.
            // Any other fall is a direct cost and shows almost at once.
            var isByPhase = now > vanish || team.status.revisedTeamStatus.vanishRecoveryInPhase < 0;
            shown =
                vanish < 0
                    ? new(now / Unit, now / Unit)
                    : new(shown.Value, now / Unit, isByPhase ? InterpTimeSeconds_Recovery : InterpTimeSeconds_Direct);
            // The first value is also noted as drawn, so that it is neither taken for a change nor
            // greeted with a flash.
            if (vanish < 0)
                drawn = now / Unit;
            vanish = now;
        }
        var rate = shown.Update(delta);
        var isRound = team.battle.currentFlowRole == FlowRole.Round;
        if (rate != drawn)
        {
            // Compares with the rate drawn before, so it must come before that is overwritten. It
            // flashes on passing 1 from below, and not again at 2 or 3.
            if (rate >= 1 && drawn < 1)
                flashing.Play("full");
            (drawn, sinceFull) = (rate, 0);
            // The rate counts dodges but the bar spans the maximum: 1.5 of 300 units fills half.
            fill.FillAmount = rate * Unit / most;
            fill.Color = rate >= 1 ? Color.White : Color.Hex(0x7E98B0);
        }
        else if (rate < 1)
            sinceFull = isRound ? 0 : sinceFull;
        else if (isRound)
            sinceFull += delta;
        // Time at rest counts towards leaving only during a round and with at least one dodge
        // ready; below that, a round keeps the gauge in view. It comes twice as quickly as it
        // goes.
        group.Fade((sinceFull < FullStays ? 8 : -4) * delta);
    }
}
