using Vortan.Battle.Coop;
using Vortan.Battle.Setting;
using Vortan.Battle.Tutorial;

namespace Vortan.Game.Battle.Together;

/// <summary>What Tandem adds to the display: the partner, the giant's heat, and what two players can do for each other.</summary>
internal static class TogetherHud
{
    /// <param name="frame">Leaves with the rest of the display.</param>
    /// <param name="root">Stays also in great moments.</param>
    /// <param name="hand">Cards and buttons of the player's fighter.</param>
    /// <returns>The partner's plate.</returns>
    public static PartnerPlate Build(
        UiKit ui,
        BattleRing ring,
        BattleHud hud,
        HudFrame frame,
        SceneObject root,
        SceneObject[] hand,
        Func<FighterSheet, BattleCast> castOf,
        CardSleeves sleeves
    )
    {
        var (own, partner, sounds) = (ring.Battle.playerTeam, ring.Battle.playerSubTeam!, ring.HudSounds);
        var buddy = PartnerPlate.Build(ui, own, partner, hud.Hands, castOf, sleeves);
        frame.Head(HudGroup.PartnersHealth, buddy, 24, 236);
        var heat = HeatGauge.Build(ui, ring.Battle.enemyTeam, sounds);
        frame.Head(HudGroup.OpponentsHealth, heat, 604, 134);
        var link = LinkCount.Build(ui, ring.Battle, sounds);
        frame.Head(HudGroup.Counts, link, 756, 340);
        var taunt = HelpButton.Build(ui, own, DopAction.Provocation, hud.Hands, sounds);
        frame.Foot(HudGroup.Hand, taunt, 112 - 540, 822);
        frame.Foot(HudGroup.Hand, DownPanel.Build(ui, own, partner, hud.Hands, sounds, [.. hand, taunt]), 0, 236);
        hud.Parts[HighlightFlag.DopKizunaImpact] = HoldPrompt.Build(ui, root, ring);

        var target = TargetMark.Build(ui, own, frame, sounds);
        frame.Head(HudGroup.OwnHealth, target, 4, 106);
        frame.Head(HudGroup.PartnersHealth, TargetMark.Build(ui, partner, frame, sounds), 0, 296);
        (hud.Parts[HighlightFlag.DopHeatGauge], hud.Parts[HighlightFlag.DopLink]) = (heat, link);
        hud.Parts[HighlightFlag.DopBuddyInfo] = hud.Parts[HighlightFlag.DopCoverButton] = buddy.Owner;
        (hud.Parts[HighlightFlag.DopProvocationButton], hud.Parts[HighlightFlag.DopPlayerTarget]) = (taunt, target);
        return buddy;
    }
}
