/*
 * Shows the running damage total of a rush near the upper right corner. Build lays out the panel,
 * hidden at first, and ties it to comboModeManager, which sets the wind sign and ends the display;
 * the panel appears only when SetTotalDamage is called.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle.Contests;

/// <summary>What a Finisher has come to, with the attacker's colour advantage.</summary>
public sealed class RushDamage : Component
{
    /// <summary>Seconds.</summary>
    private const float Stays = 2;

    private readonly Text damage;
    private readonly Animator showing;

    private RushDamage(Text damage, Animator showing) => (this.damage, this.showing) = (damage, showing);

    public static RushDamage Build(UiKit ui, SceneObject parent, BattleRing ring)
    {
        var figure = new TextStyle(112, 900)
        {
            Lean = .2f,
            Spacing = -.02f,
            Outline = 11,
        };
        var damage = ui.Label("", figure, Tint.Gold, 660, Align.Right);
        var word = ui.Label(Texts.Btl.TotalDamage, new TextStyle(40, 900) { Lean = .16f, Outline = 6 }, Tint.Mist, 600, Align.Right);
        var wind = ui.Picture(BattleLooks.Wind(1), 64, 64);
        var root = ui.Node(
            "rush damage",
            700,
            200,
            UiKit.At(word, .5f, .5f, 20, 62),
            UiKit.At(wind, .5f, .5f, 0, 62),
            UiKit.At(damage, .5f, .5f, 0, -18)
        );
        root.SetParent(parent);
        UiKit.At(root, 1, 1, -410, -330);
        var showing = root.Add(new Animator());
        // Growing takes .3 seconds, the hold 2 and the fade .2, together 2.5. The .12 in
        // SetTotalDamage is .3 of these 2.5 seconds, so it has to change along with any of these
        // times.
        showing.AddState(
            "show",
            Move.Fade(0, 1, .1f).With(Move.Scale(.7f, 1, .3f, Eases.OutCubic)).Then(Move.Hold(Stays)).Then(Move.Fade(1, 0, .2f))
        );
        root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        var rush = ring.Battle.comboModeManager;
        // Needs launchTeam to be set by the time the input timer starts.
        rush.onStartInputTimer += () => wind.ShowWind(rush.launchTeam!.status.activeCharaVarStatusRef.effectivenessRisePer);
        // The state ends at alpha 0, so jumping there hides a total that is still being held.
        rush.onDeactivateComboMode += (_, _) => showing.Play("show", normalizedTime: 1);
        return root.Add(new RushDamage(damage, showing));
    }

    public void SetTotalDamage(int total)
    {
        damage.Content = Numbers.Grouped(total);
        // A number that is still there is replaced at once: at this share of its time it has grown.
        showing.Play("show", normalizedTime: showing.IsOver() ? 0 : .12f);
    }
}
