/*
 * Scripts three guided lessons in which a player and a partner fight one giant. The constructors
 * line up steps in order; the iterators behind those steps do the work when their turn comes,
 * yielding null, a number of seconds, a wait for a condition or another iterator. The base class
 * supplies the setup, the giant's hate and heat, and the page readers. Steps pass state on through
 * the battle itself: pauses, hate and the heat recovery rate can outlast the step that set them,
 * so reordering steps needs a look at what each one leaves behind.
 */
using System.Collections;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using static Vortan.Battle.Tutorial.GuideFlag;

namespace Vortan.Battle.Tutorial;

/// <summary>Two against a giant: giant and partner only do what the script says.</summary>
internal abstract class DopTutorial(BattleManager battle) : TutorialScript(battle)
{
    protected const HighlightFlag HeatGauge = Dimmed | HighlightFlag.DopHeatGauge,
        Target = Dimmed | HighlightFlag.DopPlayerTarget;

    private const int Hated = 9999;
    private const float BetweenPages = .5f;

    /// <summary>
    /// These lessons need a battle with a second player team. It is read once, at construction.
    /// </summary>
    protected readonly TeamManager partner = battle.playerSubTeam!;

    protected float HeatMax => enemy.status.revisedDopTeamStatus.heatMax;

    protected void AddEnd()
    {
        AddInterval(1);
        AddClear();
    }

    /// <summary>Strike cards lie in the slots 1 and 3, and the special card in slot 2.</summary>
    protected void Init(bool keepsAbilities = false)
    {
        SetImmortal(isPlayer: true, isEnemy: true);
        // The order decides what lies in each slot, and the lessons open slots by number: they
        // expect strikes in 1 and 3 and the special card in 2.
        SetArtsCardDeck(4, ArtsType.Strike, ArtsType.Special, ArtsType.Strike, ArtsType.Shot, ArtsType.Strike);
        // Removes the abilities of each side. keepsAbilities spares only the player's, among which
        // DopTutorial1 looks for its target-locking effect.
        foreach (var team in battle.Sides())
            if (team != player || !keepsAbilities)
                team.abilityManager.SetAbilities([]);
        Display?.DisableHud(HudParts.Time);
        player.SetDopEnabled(DopAction.Provocation, false);
        player.SetDopEnabled(DopAction.Cover, false);
        battle.isTimeStop = true;
    }

    /// <summary>The giant turns to the player it hates more.</summary>
    protected void SetHate(TeamManager target)
    {
        // Writes both players, so no hate from earlier hits remains to compete. The giant need not
        // turn at once: steps that depend on it wait until enemy.OpponentTeam has changed.
        foreach (var team in battle.Players())
            team.status.varDopTeamStatus!.hate = team == target ? Hated : 0;
    }

    protected void SetHeatRecovery(float rate, bool atOnce)
    {
        // The base rate is written in either case; atOnce also writes the revised rate next to it,
        // for steps that cannot wait until the base takes effect.
        enemy.status.baseDopTeamStatus.heatRecoveryRate = rate;
        if (atOnce)
            enemy.status.revisedDopTeamStatus.heatRecoveryRate = rate;
    }

    /// <summary>Without a guide there are no pages to wait for.</summary>
    protected IEnumerator Read(params GuidePage[] pages)
    {
        yield return null;
        foreach (var page in Display == null ? [] : pages)
        {
            yield return Page(page.Words, page.Position, page.Highlight, page.Guides);
            yield return BetweenPages;
        }
    }

    /// <summary>A page, and then nothing for a while.</summary>
    protected IEnumerator ReadAlone(GuidePage page, float seconds)
    {
        yield return null;
        if (Display == null)
            yield break;
        yield return Page(page.Words, page.Position, page.Highlight, page.Guides);
        ClearDisplay();
        yield return seconds;
    }

    /// <summary>The player plays the card in this slot. Ends a while after it has struck.</summary>
    protected IEnumerator StrikeWith(ReservationMaskFlag slot, GuideFlag arrow, Counter counter, float share, float seconds)
    {
        Allow(cards: slot);
        Show(arrow);
        OnReserveArts(_ => ClearDisplay());
        // A function rather than a number: HeatMax is read when the damage is asked for. Share .2
        // is a fifth of the gauge, 1 the whole of it.
        SetDamage(player, () => share * HeatMax);
        yield return Until(() => Count(player, counter, AttackSucceeded) >= 1);
        yield return seconds;
    }
}

/// <summary>The partner's display, the giant's heat, the link, and what happens when it is hot again.</summary>
internal sealed class DopTutorial0 : DopTutorial
{
    /// <summary>
    /// The player's and the partner's strike are each set to a fifth, .4 together; the special card
    /// that follows is set to a whole gauge, enough whatever is left.
    /// </summary>
    private const float Share = .2f;

    public DopTutorial0(BattleManager battle)
        : base(battle)
    {
        AddBeginning(
            () =>
            {
                Init();
                // The chain's timer stands still, so reading the pages about the link costs no
                // time.
                battle.chainPoints.canProgressDopChainablePhaseTimerForTutorial = false;
            },
            hasIntroAction: false
        );
        Add(static next => new Flow.Flow_BossIntroAction(next));
        AddInterval(.5f);
        AddStart(SetMainAbilityUsed);
        AddStoryDemo(601);
        AddDialog(ShowHud);
        AddDialog(BuddyAndBossUI);
        AddDialog(() => Read((5108, Center, Dimmed, 0)));
        AddLesson(() => StrikeWith(ReservationMaskFlag.Slot_1, Arrow_Card1, Counter.StrikeArtsAttack, Share, 1));
        AddDialog(() => Read((5145, Higher, HeatGauge, 0)));
        AddLesson(PlayerSubUseStrikeArtsAndHit);
        AddDialog(AfterPlayerSubUseStrikeArtsAndHit);
        AddLesson(AutoBackStep);
        AddStoryDemo(602);
        AddLesson(UseSpecialArtsAndHit_EnemyCooldown);
        AddDialog(() => Read((5112, Higher, HeatGauge, 0), (5113, Center, Dimmed, 0), (5114, Center, Dimmed, 0)));
        AddStoryDemo(603);
        AddLesson(InflamedBurst);
        AddDialog(() => Read((5118, Center, Dimmed, 0)));
        AddEnd();
    }

    private IEnumerator BuddyAndBossUI()
    {
        yield return Read((5100, Center, Dimmed, 0), (5101, Center, Dimmed, 0));
        yield return ReadAlone((5102, Higher, Dimmed | HighlightFlag.DopBuddyInfo, Dop_Arrow_Info), 1);
        yield return Read((5104, Higher, HeatGauge, 0), (5105, Higher, HeatGauge, 0), (5107, Higher, HeatGauge, 0));
    }

    private IEnumerator PlayerSubUseStrikeArtsAndHit()
    {
        Allow();
        SetDamage(partner, () => Share * HeatMax);
        partner.arts.ReserveArtsType(ArtsType.Strike);
        yield return Until(() => Count(partner, Counter.StrikeArtsAttack, AttackSucceeded) >= 1);
        yield return 1f;
    }

    private IEnumerator AfterPlayerSubUseStrikeArtsAndHit()
    {
        const HighlightFlag link = Dimmed | HighlightFlag.DopLink;
        yield return ReadAlone((5146, Higher, HeatGauge, 0), 1.5f);
        yield return Read((5109, Center, link, 0), (5110, Center, link, 0), (5111, Center, link, 0));
    }

    private IEnumerator AutoBackStep()
    {
        Allow();
        yield return null;
        // Only from close range is there a step to make. Otherwise the lesson ends here, after its
        // one yield.
        if (player.distanceState != Distance.State.Close)
            yield break;
        StepFor(player, Trigger.Type.BackStep);
        // Read again because the player's step may already have opened the distance; then the
        // partner stays, and the second of waiting falls away too.
        if (player.distanceState != Distance.State.Close)
            yield break;
        StepFor(partner, Trigger.Type.BackStep);
        yield return 1f;
    }

    /// <summary>
    /// Has no yield of its own and hands back the iterator of StrikeWith, so the recovery is set to
    /// 0 as soon as the method is called. The heat then stays down after the hit, until
    /// InflamedBurst sets a new rate.
    /// </summary>
    private IEnumerator UseSpecialArtsAndHit_EnemyCooldown()
    {
        SetHeatRecovery(0, atOnce: true);
        return StrikeWith(ReservationMaskFlag.Slot_2, Arrow_Card2, Counter.SpecialArtsAttack, 1, 1.5f);
    }

    private IEnumerator InflamedBurst()
    {
        const float Warm = .3f;
        Allow();
        var recovery = enemy.status.baseDopTeamStatus.heatRecoveryRate;
        SetHeatRecovery(.1f, atOnce: false);
        yield return null;
        yield return 1f;
        yield return Until(() => enemy.status.varDopTeamStatus!.heat / HeatMax > Warm);
        Pause();
        yield return Page(5115, Higher, HeatGauge);
        ClearDisplay();
        GoOn();
        yield return Until(() => enemy.activeChara.isActionInProgress);
        yield return .5f;
        Pause();
        yield return Page(5117, Center, 0);
        ClearDisplay();
        GoOn();
        yield return WaitForAction(player);
        SetHeatRecovery(recovery, atOnce: false);
    }
}

/// <summary>The giant's target: a taunt draws it to the player, and a cover takes the partner's hits.</summary>
internal sealed class DopTutorial1 : DopTutorial
{
    public DopTutorial1(BattleManager battle)
        : base(battle)
    {
        AddBeginning(Init, hasIntroAction: false);
        AddStart(SetMainAbilityUsed);
        AddStoryDemo(604);
        AddDialog(ShowHud);
        AddLesson(ReceiveEnemyStrikeArts);
        AddDialog(() => Read((5119, Center, Target, 0), (5120, Center, Target, 0)));
        AddStoryDemo(605);
        AddLesson(SwitchEnemyTargetToPlayerSub);
        AddStoryDemo(606);
        AddLesson(PlayerUseProvocation);
        AddDialog(() => Read((5122, Center, Dimmed, 0)));
        AddStoryDemo(607);
        // The taunt lesson has left the giant on the player, so it must be turned to the partner
        // again before the partner is attacked and covered.
        AddLesson(SwitchEnemyTargetToPlayerSub);
        AddLesson(PlayerSubReceiveEnemyArts);
        AddLesson(UseEnemySpecialAndPlayerDopCover);
        AddStoryDemo(608);
        AddDialog(() => Read((5128, Center, Target, 0), (5129, Center, Dimmed, 0)));
        AddEnd();
    }

    private void Init()
    {
        Init(keepsAbilities: true);
        // Looks at the first effect of each ability and changes only the first one that locks the
        // target; with none, nothing happens. Each ability must have at least one effect holder.
        if (
            player
                .abilityManager.abilities.Select(static ability => ability.effectHolders[0].effect)
                .FirstOrDefault(static effect => effect is AbilityEffect_LockEnemyTarget) is
            { } target
        )
            target.timeCount = -1;
        SetHate(player);
    }

    private IEnumerator ReceiveEnemyStrikeArts()
    {
        Allow();
        SetHate(player);
        // A share of the health at the time of the hit, so it cannot take all: of 1000 health 300
        // go and 700 stay.
        SetDamage(enemy, () => player.status.activeCharaVarStatusRef.health * .3f);
        yield return 2f;
        enemy.arts.ReserveArtsType(ArtsType.Strike);
        yield return Until(() => player.activeChara.isActionInProgress);
        yield return WaitForAction(player);
    }

    private IEnumerator SwitchEnemyTargetToPlayerSub()
    {
        Allow();
        SetHate(partner);
        yield return null;
        yield return 1f;
    }

    private IEnumerator PlayerUseProvocation()
    {
        Allow();
        SetHate(partner);
        yield return null;
        if (Display is { } display)
        {
            display.SetTutorialDisplayFlag(Dimmed | HighlightFlag.DopProvocationButton, Dop_Arrow_ProvocationButton, -1);
            yield return 1f;
        }
        // Enabled only after the button has been shown for a second, and disabled again once the
        // taunt is reserved, so it can be used just once.
        player.SetDopEnabled(DopAction.Provocation, true);
        Show(Dop_Arrow_ProvocationButton);
        yield return Until(() => player.IsDopReserved(DopAction.Provocation));
        ClearDisplay();
        player.SetDopEnabled(DopAction.Provocation, false);
        yield return Until(() => player.activeChara.isActionInProgress);
        yield return WaitForAction(player);
        // The script sets the hate itself instead of counting on the taunt's strength, then waits
        // until the giant has really turned.
        SetHate(player);
        yield return Until(() => enemy.OpponentTeam == player);
        yield return 2f;
    }

    private IEnumerator PlayerSubReceiveEnemyArts()
    {
        Allow();
        SetHate(partner);
        enemy.arts.ReserveArtsType(ArtsType.Strike);
        enemy.arts.ReserveArtsType(ArtsType.Shot);
        yield return Until(() => enemy.activeChara.isActionInProgress);
        yield return WaitForAction(enemy);
    }

    private IEnumerator UseEnemySpecialAndPlayerDopCover()
    {
        const HighlightFlag cover = Dimmed | HighlightFlag.DopCoverButton;
        Allow();
        SetHate(partner);
        SetDamage(enemy, () => player.status.activeCharaVarStatusRef.health * .6f);
        yield return null;
        enemy.arts.ReserveArtsType(ArtsType.Special);
        yield return Until(() => enemy.activeChara.isActionInProgress);
        // Logic halts once the giant's special has begun but before it hits, which leaves time for
        // the pages and the cover button.
        Pause(PauseFlag.Logic);
        yield return .5f;
        Pause();
        yield return Read((5125, Higher, cover, 0), (5126, Higher, cover, 0));
        Show(Dop_Arrow_Info);
        // The cover can be reserved only during the pause. GoOn follows the reservation, so the
        // blow cannot land before the cover is ready.
        player.SetDopEnabled(DopAction.Cover, true);
        yield return Until(() => player.IsDopReserved(DopAction.Cover));
        player.SetDopEnabled(DopAction.Cover, false);
        ClearDisplay();
        GoOn();
        yield return Until(() => Count(player, Counter.ReceivedDamage) > 0);
        yield return WaitForAction(player);
    }
}

/// <summary>One holds the giant and the other one ends it; then the rising rush.</summary>
internal sealed class DopTutorial2 : DopTutorial
{
    public DopTutorial2(BattleManager battle)
        : base(battle)
    {
        // Wrapped in a lambda because Init has an optional parameter, and such a method cannot be
        // passed directly as a delegate without parameters.
        AddBeginning(() => Init(), hasIntroAction: false);
        AddStart(SetMainAbilityUsed);
        AddStoryDemo(609);
        AddDialog(ShowHud);
        AddLesson(UseStrikeArtsAndStartHold);
        AddLesson(KizunaImpactHoldInput);
        AddLesson(PlayerSubKizunaImpactHold);
        AddDialog(() => Read((5132, Center, Dimmed, 0), (5133, Center, Dimmed, 0)));
        AddLesson(UseStrikeArtsAndKizunaImpactFinish);
        AddDialog(() => Read((5135, Center, Dimmed, 0), (5136, Center, Dimmed, 0)));
        AddStoryDemo(610);
        AddDialog(GainRisingRushBalls);
        AddLesson(RisingRush);
        AddDialog(() => Read((5147, Center, Dimmed, 0), (5148, Center, Dimmed, 0)));
        AddStoryDemo(611);
        AddEnd();
    }

    /// <summary>
    /// Read afresh at each use; null means that no hold is going on, and another object means a new
    /// hold.
    /// </summary>
    private DopDokabakiInfo? Hold => battle.sequenceManager.currentDopDokabakiInfo;

    /// <summary>The giant answers the player's strike with its own.</summary>
    private IEnumerator UseStrikeArtsAndStartHold()
    {
        SetHate(player);
        OnReserveArts(_ =>
        {
            ClearDisplay();
            enemy.arts.ReserveArtsType(ArtsType.Strike);
        });
        // The card opens only when the giant faces the player; otherwise the two strikes would not
        // meet and no hold would begin.
        yield return Until(() => enemy.OpponentTeam == player);
        Allow(cards: ReservationMaskFlag.Slot_1);
        Show(Arrow_Card1);
        yield return Until(() => Hold != null);
        // The pause lasts into KizunaImpactHoldInput, which lifts it with GoOn.
        Pause(PauseFlag.Logic);
    }

    private IEnumerator KizunaImpactHoldInput()
    {
        Allow();
        GoOn();
        yield return Until(() => Hold is { askedStep: > Trigger.Type.None });
        Pause(PauseFlag.Logic);
        yield return Read((5130, Center, Dimmed, 0), (5131, Center, Dimmed | HighlightFlag.DopKizunaImpact, 0));
        ClearDisplay();
        // With a limit of 5 this makes 6 rounds, 0 to 5. Rounds after the end of the hold cost
        // nothing, because HandleInputWait ends at once when Hold is null.
        for (var round = 0; round <= battle.param.dopDokabakiContinuableCount; round++)
            yield return HandleInputWait();
        GoOn();
        yield return WaitForAction(player);
    }

    /// <summary>Waits until the player has made the requested step.</summary>
    private IEnumerator HandleInputWait()
    {
        if (Hold is not { } hold)
            yield break;
        var step = hold.askedStep;
        var hasStepped = false;
        Pause(PauseFlag.Logic);
        // Opens only the step asked for: LeftStep is type 2, so 1 << 2 = 4, its flag. That is why
        // OnStep needs no look at the step it is given.
        Allow(triggers: (Trigger.Flag)Trigger.TypeToFlag(step));
        Show(
            step switch
            {
                Trigger.Type.FrontStep => Dop_KizunaImpact_Input_Up,
                Trigger.Type.LeftStep => Dop_KizunaImpact_Input_Left,
                Trigger.Type.RightStep => Dop_KizunaImpact_Input_Right,
                Trigger.Type.BackStep => Dop_KizunaImpact_Input_Down,
                _ => 0,
            }
        );
        player.onReceiveTriggerRequest += OnStep;
        yield return Until(() => hasStepped);
        // Removed before the next round, which adds its own; a handler left behind would keep
        // running for each later step.
        player.onReceiveTriggerRequest -= OnStep;
        hold.forceSuccessForTutorial = true;
        ClearDisplay();
        GoOn();
        Allow();
        // Keeps the next round from reading the same request again: it begins when this hold has
        // ended or asks for another step.
        yield return Until(() => Hold != hold || hold.askedStep != step);
        yield return null;

        void OnStep(Trigger.Type made) => hasStepped = true;
    }

    private IEnumerator PlayerSubKizunaImpactHold()
    {
        Allow();
        SetHate(partner);
        yield return Until(() => enemy.OpponentTeam == partner);
        yield return 1f;
        partner.arts.ReserveArtsType(ArtsType.Strike);
        enemy.arts.ReserveArtsType(ArtsType.Strike);
        yield return Until(() => Hold != null);
        // The partner doesn't step.
        Hold!.forceSuccessForTutorial = true;
        Pause(PauseFlag.Logic);
        yield return 2f;
    }

    private IEnumerator UseStrikeArtsAndKizunaImpactFinish()
    {
        const float Share = .2f;
        Allow(cards: ReservationMaskFlag.Slot_3);
        SetDamage(player, () => Share * HeatMax);
        SetDamage(partner, () => Share * HeatMax);
        Show(Arrow_Card3);
        // Only the reservation ends the pause that the partner's hold began, so the hold waits for
        // the player however long it takes.
        OnReserveArts(_ =>
        {
            ClearDisplay();
            GoOn();
        });
        yield return Until(() => player.activeChara.isActionInProgress);
        yield return WaitForAction(player);
    }

    private IEnumerator GainRisingRushBalls()
    {
        yield return null;
        if (Display is not { } display)
        {
            player.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
            yield break;
        }
        yield return Page(5140, Higher, HighlightFlag.RisingRushGauge, Arrow_RisingRushGauge);
        display.SetTutorialDisplayFlag(HighlightFlag.RisingRushGauge, Arrow_RisingRushGauge, -1);
        yield return GainBalls();
    }

    private IEnumerator RisingRush()
    {
        Allow();
        player.canReserveRisingRush = true;
        var next = player.status.varTeamStatus.nextArtsCardIndexQueue;
        // Emptied and filled with index 0 alone, so the next card drawn is known in advance.
        next.Clear();
        next.Enqueue(0);
        Show(Arrow_RisingRushButton);
        SetHeatRecovery(0, atOnce: true);
        yield return ChooseInRush(
            [(5141, Center, Dimmed, 0)],
            [(5142, Highest, Dimmed, Dop_RisingRush_Perfect), (5143, Highest, Dimmed, Dop_RisingRush_Perfect)]
        );
        // The finish is counted first and the mode ends later; waiting for both keeps the closing
        // pages out of the rush.
        yield return Until(() => Count(player, Counter.RisingRushFinish) > 0);
        yield return Until(() => !player.status.currentConditionFlag.Has(Condition.RisingRushMode));
        yield return 1f;
    }
}
