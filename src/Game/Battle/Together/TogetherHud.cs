using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Battle.Tutorial;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>
/// What a player sees besides where two fight side by side: his partner, their opponent's heat, and what they can do for each other.
/// </summary>
public sealed class TogetherHud : Component
{
    private readonly BattleRing ring;
    private readonly TeamManager own,
        partner,
        giant;
    private TeamManager? faced;
    private DopEnemyHeatState heat;
    private SceneObject mark = null!;
    private Image look = null!;
    private bool isLocked;
    private Animator marking = null!;

    private TogetherHud(BattleRing ring) =>
        (this.ring, own, partner, giant) = (ring, ring.Battle.playerTeam, ring.Battle.playerSubTeam!, ring.Battle.enemyTeam);

    /// <param name="frame">Leaves with the rest of the display.</param>
    /// <param name="root">Stays also in great moments.</param>
    /// <param name="hand">Cards and buttons of the player's fighter.</param>
    public static void Build(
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
        var together = new TogetherHud(ring);
        var buddy = PartnerPlate.Build(ui, together.own, together.partner, ring.HudSounds, castOf, sleeves);
        frame.Head(HudGroup.PartnersHealth, buddy, 24, 236);
        var heat = HeatGauge.Build(ui, together.giant);
        frame.Head(HudGroup.OpponentsHealth, heat, 604, 134);
        var link = LinkCount.Build(ui, ring.Battle, ring.HudSounds);
        frame.Head(HudGroup.Counts, link, 756, 340);
        var taunt = HelpButton.Build(ui, together.own, DopAction.Provocation, ring.HudSounds);
        frame.Foot(HudGroup.Hand, taunt, 112 - 540, 822);
        frame.Foot(HudGroup.Hand, DownPanel.Build(ui, together.own, together.partner, ring.HudSounds, [.. hand, taunt]), 0, 236);
        HoldPrompt.Build(ui, root, ring);

        var sign = together.look = ui.Icon("eye", 40, Tint.White, Tint.Coral);
        together.mark = ui.Surface(TogetherLooks.Mark, 70, 62).Owner;
        UiKit.At(sign, .5f, .5f).Owner.SetParent(together.mark, keepWorld: false);
        frame.Head(HudGroup.OwnHealth | HudGroup.PartnersHealth, together.mark, 0, 0);
        together.mark.Active = false;
        (hud.Parts[HighlightFlag.DopHeatGauge], hud.Parts[HighlightFlag.DopLink]) = (heat, link);
        hud.Parts[HighlightFlag.DopBuddyInfo] = hud.Parts[HighlightFlag.DopCoverButton] = buddy;
        (hud.Parts[HighlightFlag.DopProvocationButton], hud.Parts[HighlightFlag.DopPlayerTarget]) = (taunt, together.mark);
        together.marking = together.mark.Add(new Animator());
        together.marking.AddState("in", Move.Scale(2.2f, 1, .22f, Eases.OutBack));
        root.Add(together);
    }

    protected override void OnUpdate()
    {
        if (ring.Battle.currentFlowRole != FlowRole.Round || ring.Battle.comboModeManager.isActive)
            return;
        ShowTarget();
        var now = giant.status.varDopTeamStatus!.heatState;
        if (now != heat && now == DopEnemyHeatState.Cooleddown)
            ring.HudSounds.PlayCommonHudSound(CommonHudCue.DopHeatGaugeBreak);
        heat = now;
    }

    /// <summary>The opponent's target, and whether it is locked.</summary>
    private void ShowTarget()
    {
        var target = giant.OpponentTeam;
        if (target.status.varDopTeamStatus!.targetLock is var now && (now != isLocked || target != faced))
            look.Sprite = Surfaces.Icon((isLocked = now) ? "lock" : "eye", 40, Tint.White, Tint.Coral);
        if (target == faced)
            return;
        (faced, mark.Active) = (target, true);
        UiKit.TopLeft(mark, faced == own ? 118 : 0, faced == own ? 118 : 296);
        marking.Play("in");
        ring.HudSounds.PlayCommonHudSound(CommonHudCue.DopChangeTarget);
    }
}
