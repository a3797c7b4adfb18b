/*
 * Builds a panel that lists each opponent not yet dead, with portrait, health bar and share of
 * health. Build reads the team and the health once, so the panel is a snapshot and does not follow
 * later changes. The local Show adds one column per fighter to the panel, which stays invisible
 * until its delayed entrance.
 */
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Why a fight is lost when time is up: who has not been beaten, and how much was missing.</summary>
internal static class StillStanding
{
    private const int Size = 132,
        Step = 290;

    /// <summary>The great word has the picture first.</summary>
    private const float After = .8f;

    public static SceneObject Build(UiKit ui, SceneObject parent, BattleRing ring)
    {
        var team = ring.Battle.enemyTeam;
        // Slots, not positions in the row: Show needs the slot to look up the fighter and the
        // health.
        int[] left = [.. Enumerable.Range(0, team.charaCount).Where(slot => !team.status.varCharaStatus[slot].isDead)];
        var panel = ui.Surface(Surfaces.Glass(46), 940, 330).Owner;
        var why = ui.Label(Texts.Btl.NotAllBeaten, new TextStyle(42, 900) { Lean = .14f }, Tint.White, 860, Align.Center);
        why.Overflow = Overflow.Fit;
        UiKit.At(why, .5f, 1, 0, -56).Owner.SetParent(panel, keepWorld: false);
        // Centres the row around x = 0: two fighters stand at -145 and 145, three at -290, 0 and
        // 290.
        foreach (var (i, slot) in left.Index())
            Show(team, slot, (i - (left.Length - 1) / 2f) * Step);
        // The entrance waits for After, so without an alpha of 0 the panel would be visible during
        // that delay.
        panel.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        panel.SetParent(parent, keepWorld: false);
        UiKit.At(panel, .5f, .42f);
        ui.States(panel, ("in", Move.Fade(0, 1, .15f).With(Move.Scale(.9f, 1, .2f, Eases.OutBack)).After(After))).Play("in");
        return panel;

        void Show(TeamManager team, int slot, float x)
        {
            // Every slot that is listed must have a character and a view in the ring; neither
            // lookup is checked.
            var cast = ring.ViewOf(team.GetCharacter(slot)!)!.Cast;
            var health = team.status.varCharaStatus[slot].healthRate;
            var (bar, fill, lost) = ui.Gauge(Step - 40, 26, (0xFFB0A0, Tint.Coral), health);
            lost.Enabled = false;
            // The cast cuts off the fraction, so a health of .004 would read as 0 for somebody who
            // still stands; the lower limit makes it 1.
            var share = ui.Label(
                ui.Of(Texts.Btl.HealthShare, Math.Max(1, (int)(health * 100))),
                new TextStyle(30, 800),
                Tint.Mist,
                Step - 20,
                Align.Center
            );
            UiKit.At(ui.Picture(BattleLooks.Portrait(cast, Size), Size, Size), .5f, 0, x, 166).Owner.SetParent(panel, keepWorld: false);
            UiKit.At(bar, .5f, 0, x, 78).SetParent(panel, keepWorld: false);
            UiKit.At(share, .5f, 0, x, 40).Owner.SetParent(panel, keepWorld: false);
        }
    }
}
