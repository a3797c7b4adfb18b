using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>Whoever is down has no cards any more, but his partner gains health and energy when he cheers.</summary>
public sealed class DownPanel(TeamManager own, TeamManager partner, SceneObject panel, SceneObject[] hand) : Component
{
    /// <param name="hand">All that only somebody who stands can use.</param>
    public static SceneObject Build(UiKit ui, TeamManager own, TeamManager partner, BattleHudSoundPlayer sounds, SceneObject[] hand)
    {
        var panel = ui.Surface(TogetherLooks.Ground, 1040, 360).Owner;
        var words = ui.Label(Texts.Btl.YouAreDown, new TextStyle(46, 800) { Lean = .12f }, width: 940, align: Align.Center);
        UiKit.At(words, .5f, .5f, 0, 116).Owner.SetParent(panel, keepWorld: false);
        UiKit.At(HelpButton.Build(ui, own, DopAction.Cheering, sounds), .5f, .5f, 0, -8).SetParent(panel, keepWorld: false);
        var root = ui.Node("down", 1040, 360);
        UiKit.At(panel, .5f, .5f).SetParent(root, keepWorld: false);
        panel.Active = false;
        return root.Add(new DownPanel(own, partner, panel, hand)).Owner;
    }

    protected override void OnUpdate()
    {
        var isDown = own.IsActiveCharaOut && own.status.GetAliveCharacterNum() == 0 && !partner.IsActiveCharaOut;
        if (isDown == panel.Active)
            return;
        panel.Active = isDown;
        foreach (var part in hand)
            part.Active = !isDown;
    }
}
