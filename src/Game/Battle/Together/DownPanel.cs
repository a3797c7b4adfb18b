/*
 * Swaps a player's hand for a panel with a cheer button while the player is down and the partner
 * still stands. OnUpdate works out that state afresh and acts only when it changes: it plays the
 * slide, then hides or restores the parts of the hand. Once the slide out is over, a later update
 * switches the panel off.
 */
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine.Animation;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>In place of the cards of a player whose fighter is knocked out. Cheering gives the partner health and energy.</summary>
public sealed class DownPanel(TeamManager own, TeamManager partner, SceneObject panel, Animator moving, SceneObject[] hand) : Component
{
    /// <summary>
    /// The state last acted on. It turns false as soon as the slide out begins, while the panel is
    /// still active.
    /// </summary>
    private bool isShown;

    /// <param name="hand">All that only a standing fighter can use.</param>
    public static SceneObject Build(
        UiKit ui,
        TeamManager own,
        TeamManager partner,
        BattleHands hands,
        BattleHudSoundPlayer sounds,
        SceneObject[] hand
    )
    {
        var panel = ui.Surface(TogetherLooks.Ground, 1040, 360).Owner;
        var words = ui.Label(Texts.Btl.YouAreDown, new TextStyle(46, 800) { Lean = .12f }, width: 940, align: Align.Center);
        UiKit.At(words, .5f, .5f, 0, 116).Owner.SetParent(panel);
        UiKit.At(HelpButton.Build(ui, own, DopAction.Cheering, hands, sounds), .5f, .5f, 0, -8).SetParent(panel);
        // The component sits on this root and not on the panel, because it switches the panel off
        // and must still be updated to bring it back.
        var root = ui.Node("down", 1040, 360);
        UiKit.At(panel, .5f, .5f).SetParent(root);
        panel.Add(new CanvasGroup { Alpha = 0 });
        var moving = panel.Add(new Animator());
        moving.AddState("in", Move.Fade(0, 1, .15f).With(Move.Slide(new(0, -300), default, .25f, Eases.OutCubic)));
        moving.AddState("out", Move.Fade(1, 0, .15f).With(Move.Slide(default, new(0, -300), .15f)));
        panel.Active = false;
        return root.Add(new DownPanel(own, partner, panel, moving, hand)).Owner;
    }

    /// <summary>
    /// The parts that were active when the player went down; only these are switched on again.
    /// </summary>
    private SceneObject[] covered = [];

    protected override void OnUpdate()
    {
        // All the player's fighters must be out, not just the active one. If the partner falls as
        // well, the condition ends and the panel leaves.
        var isDown = own.IsActiveCharaOut && own.status.health.GetAliveCharacterNum() == 0 && !partner.IsActiveCharaOut;
        if (isDown != isShown)
        {
            isShown = isDown;
            // Needed before the slide in, as the panel is inactive at rest; for the slide out it
            // is active already.
            panel.Active = true;
            moving.Play(isDown ? "in" : "out");
            // What was hidden before stays hidden.
            if (isDown)
                covered = [.. hand.Where(static part => part.Active)];
            foreach (var part in covered)
                part.Active = !isDown;
        }
        else if (!isDown && panel.Active && moving.IsOver())
            panel.Active = false;
    }
}
