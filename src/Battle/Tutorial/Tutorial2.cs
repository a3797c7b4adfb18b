/*
 * Runs a scripted battle as a fixed chain of steps: the constructor queues them, and each step's
 * coroutine must end before the next begins. A lesson starts with all input open, and its first
 * Allow narrows that to what it teaches and clears both teams' statistics, so the counts it then
 * waits for start at zero. Dialogs change no permissions. State set in one step is often needed by
 * a later one: a pause left on, a lowered gauge limit, a card in a certain slot. Moving a step
 * therefore means checking what its neighbours leave behind.
 */
using System.Collections;
using Vortan.Battle.Abilities;
using Vortan.Battle.Abilities.Effects;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Flow;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using static Vortan.Battle.Tutorial.GuideFlag;

namespace Vortan.Battle.Tutorial;

/// <summary>Dodging, abilities, a cover, the ultimate card and the rising rush, which ends it.</summary>
internal sealed class Tutorial2 : TutorialScript
{
    /// <summary>
    /// A card lesson accepts a hit of any of these kinds, so UseCard need not know which type of
    /// card lies in the slot.
    /// </summary>
    private static readonly Counter[] hits =
    [
        Counter.StrikeArtsAttack,
        Counter.ShotArtsAttack,
        Counter.SpecialArtsAttack,
        Counter.UltimateArtsAttack,
    ];

    /// <summary>
    /// Ids count up from 100 and each step leads to the id after it, so the order of these calls is
    /// the order of play. Init runs in the second step, 101, after the preload. AddClear has to
    /// stay last, because it also adds the terminating step.
    /// </summary>
    public Tutorial2(BattleManager battle)
        : base(battle)
    {
        AddBeginning(Init, hasIntroAction: true);
        AddStart();
        AddDialog(ShowHud);
        AddInterval(.5f);
        AddLesson(UseOpponentsArtsAndStop);
        AddStoryDemo(301);
        AddLesson(VanishStep);
        AddGood();
        AddDialog(() => Pages(Vanish(601), Vanish(602)));
        AddLesson(AutoBackStep);
        AddStoryDemo(302);
        AddDialog(() => Pages(Vanish(603)));
        AddLesson(ReceiveEnemyShotArts);
        AddDialog(() => Pages((604, Center, Dimmed, 0)));
        AddStoryDemo(303);
        AddDialog(DialogUseMainAbility);
        AddLesson(() => UseMainAbility(1001));
        AddGood();
        AddDialog(AfterUseMainAbility);
        AddStoryDemo(304);
        AddLesson(Cover1);
        AddStoryDemo(305);
        AddDialog(AfterCover1);
        AddLesson(Cover2);
        AddStoryDemo(306);
        AddDialog(() => Pages((1003, Center, HighlightFlag.MainCharacter, Arrow_MainCharacter)));
        AddLesson(UseMainAbility2);
        AddGood();
        AddDialog(() => Pages((1005, Center, HighlightFlag.Card0, Arrow_Card0), (1006, Center, HighlightFlag.Card0, Arrow_Card0)));
        AddLesson(() => UseCard(ReservationMaskFlag.Slot_0, Arrow_Card0, 1007));
        AddGood();
        AddLesson(UseOpponentExtraArts);
        AddStoryDemo(307);
        AddDialog(DialogUseRisingRushBallCard);
        AddLesson(() => UseCard(ReservationMaskFlag.Slot_3, Arrow_Card3, 1203));
        AddGood();
        AddStoryDemo(308);
        AddLesson(RisingRush);
        AddDialog(HideHud);
        AddInterval(1);
        Add(static next => new Flow_Mark(FlowRole.Finish, next));
        AddClear();
    }

    /// <summary>
    /// Both sides are immortal and the clock stands still, so a lesson can last as long as the
    /// player needs. Automatic drawing is off after the first three cards, which is why later steps
    /// draw cards themselves.
    /// </summary>
    private void Init()
    {
        SetImmortal(isPlayer: true, isEnemy: true);
        SetArtsCardDeck(3, ArtsType.Extra, ArtsType.Shot, ArtsType.Strike, ArtsType.Strike, ArtsType.Strike);
        SetMainAbilityGaugeGainRise(-10000);
        Display?.DisableHud(HudParts.Time);
        battle.isTimeStop = true;
        player.distanceState = Distance.State.Far;
    }

    /// <summary>
    /// The unit is a ten-thousandth: -10000 is minus 100 percent, which holds the ability gauge
    /// back from Init on, and 0 brings back the normal gain in DialogUseMainAbility.
    /// </summary>
    private void SetMainAbilityGaugeGainRise(int permyriad) =>
        player.status.ChangeAll((ref CharaStatusPack.SStatus status) => status.mainAbilityGaugeGainRise = new(permyriad));

    private static GuidePage Vanish(int words) => new(words, Higher, HighlightFlag.VanishingGauge, Arrow_VanishingGauge);

    /// <summary>The opponent attacks, and everything stops just before the blow.</summary>
    private IEnumerator UseOpponentsArtsAndStop()
    {
        player.distanceState = Distance.State.Far;
        Allow();
        yield return null;
        yield return 1f;
        enemy.arts.ReserveArtsType(ArtsType.Strike);
        yield return Until(() => enemy.activeChara.isActionInProgress);
        // With a condition given, the speed never falls below a tenth, so the blow still gets near
        // enough to raise the flag. SlowDown then restores full speed, and the pause freezes the
        // fight. That pause is not lifted here: VanishStep does it.
        yield return SlowDown(() => enemy.status.currentConditionFlag.Has(Condition.JustBeforeAttack));
        Pause();
    }

    private IEnumerator VanishStep()
    {
        var hasStepped = false;
        Allow(canMove: true, Trigger.Flag.LeftStep | Trigger.Flag.RightStep);
        // The handler does not look at the kind of step, as the mask above names only left and
        // right. AtEnd removes it again, or later steps would still call it.
        player.onReceiveTriggerRequest += Step;
        AtEnd(() => player.onReceiveTriggerRequest -= Step);
        Pause();
        Show(Operation_Flick | Info_Highest, 600);
        yield return Until(() => hasStepped);
        ClearDisplay();
        // The fight goes on only after the request has come, and one tick passes before the mask
        // is emptied, so that a second step can't follow the first.
        GoOn();
        yield return null;
        player.status.varTeamStatus.triggerMaskFlag = 0;
        yield return 1f;

        void Step(Trigger.Type step) => hasStepped = true;
    }

    private IEnumerator AutoBackStep()
    {
        player.distanceState = Distance.State.Close;
        Allow();
        yield return null;
        // Allow has left the trigger mask empty, so StepFor opens it for the back step alone,
        // makes the request and closes it again. The player does nothing here.
        StepFor(player, Trigger.Type.BackStep);
        yield return 1f;
    }

    private IEnumerator ReceiveEnemyShotArts()
    {
        Allow();
        // The damage is worked out when the attack reserves it, from the health at that moment:
        // 1000 health gives 900, with fractions cut off. The shot is repeated every two seconds
        // until one has done damage.
        SetDamage(enemy, () => player.status.activeCharaVarStatusRef.health * .9f);
        return AttackUntil(ArtsType.Shot, () => Count(player, Counter.ReceivedDamage) >= 1);
    }

    private IEnumerator DialogUseMainAbility()
    {
        yield return Pages((1000, Center, HighlightFlag.MainCharacter, Arrow_MainCharacter));
        // The small limit and the restored gain must both be set before the wait below, which ends
        // only when the gauge is achieved. UseMainAbility, the next lesson, needs it full.
        player.status.FormOf(player.activeCharaIndex).mainAbilityButtonStatus.gaugeMax = 10;
        SetMainAbilityGaugeGainRise(0);
        yield return Until(() => player.status.FormOf(player.activeCharaIndex).mainAbilityButtonStatus.isAchieved);
        yield return 1f;
    }

    /// <summary>
    /// The guide disappears as soon as the ability is reserved, but the lesson ends only when its
    /// use has been counted. Clearing the display again on each tick in between does no harm.
    /// </summary>
    private IEnumerator UseMainAbility(int words)
    {
        Allow(ability: true);
        Show(Arrow_MainCharacter | Info_Center, words);
        while (Count(player, Counter.MainAbility) < 1)
        {
            if (player.status.gauges.isActiveCharaMainAbilityReserved)
                ClearDisplay();
            yield return null;
        }
    }

    /// <summary>This fighter's ability turns the next card into the ultimate one.</summary>
    private IEnumerator UseMainAbility2()
    {
        yield return UseMainAbility(1004);
        // The hero's own ability may have filled the place.
        player.status.hand.DisposeArtsCardHand(0);
        // The place is emptied first and then filled with one draw, since automatic drawing is
        // off. The next card lesson opens only slot 0 and points at it, so the new card has to be
        // there.
        DrawArtsCard(1);
    }

    private IEnumerator AfterUseMainAbility()
    {
        Display?.SetHealthGaugeArrowPosition(player.status.activeCharaVarStatusRef.healthRate);
        return Pages((1002, Center, HighlightFlag.HealthGauge, Arrow_HealthGauge));
    }

    private IEnumerator Cover1()
    {
        Allow();
        yield return null;
        enemy.arts.ReserveArtsType(ArtsType.Shot);
        yield return Until(() => Count(player, Counter.ReceivedDamage) > 0);
        // The fight stays paused after this lesson, through the story demo and the page of
        // AfterCover1.
        Pause();
    }

    private IEnumerator AfterCover1()
    {
        Pause();
        return Pages((1900, Center, Dimmed, 0));
    }

    /// <summary>
    /// Starts in the paused fight that AfterCover1 leaves. The opponent's strike is reserved while
    /// all stands still, and GoOn comes only once the partner has been chosen, so the partner is
    /// the one who meets the blow.
    /// </summary>
    private IEnumerator Cover2()
    {
        const int Friend = 1;
        Allow(change: true);
        player.changeMaskFlag = TeamManager.ChangeTargetMaskFlag.Sub1;
        AtEnd(() => player.changeMaskFlag = TeamManager.ChangeTargetMaskFlag.All);
        Show(Arrow_SubCharacterBottom | Info_Center, 1901);
        yield return null;
        enemy.arts.ReserveArtsType(ArtsType.Strike);
        yield return Until(() => player.reservedCharaIndexToChange == Friend);
        // No other change can be asked for after the choice. AtEnd opens all targets again when
        // the step is over.
        player.changeMaskFlag = 0;
        ClearDisplay();
        GoOn();
        yield return Until(() => player.activeCharaIndex == Friend);
        yield return Until(() => Count(player, Counter.ReceivedDamage) >= 1);
        Show(Announce_Good);
        yield return WaitForAction(player);
        // A limit of 0 spares the partner the filling of the gauge, so UseMainAbility2 can ask for
        // the ability soon after.
        player.status.FormOf(Friend).mainAbilityButtonStatus.gaugeMax = 0;
    }

    /// <summary>
    /// The slot and the arrow must name the same card. Playing it is not enough: the lesson waits
    /// for a hit that counts as succeeded.
    /// </summary>
    private IEnumerator UseCard(ReservationMaskFlag slot, GuideFlag arrow, int words)
    {
        Allow(cards: slot);
        Show(arrow | Info_Center, words);
        OnReserveArts(_ => ClearDisplay());
        yield return Until(() => hits.Any(counter => Count(player, counter, AttackSucceeded) > 0));
    }

    /// <summary>Gives the opponent all their health back.</summary>
    private IEnumerator UseOpponentExtraArts()
    {
        Allow();
        var effect = new AbilityEffect_HealthRateRecovery
        {
            targetSide = TargetSide.Own,
            targetCharacter = CharacterTargetableAbilityEffect.TargetCharacter.OwnerCharacter,
        };
        var trigger = new AbilityTriggerBase(AbilityTrigger.KelvoAction, SenderCondition.OwnerOnly);
        // The recovery has to be in place before the extra attack is reserved below. The lesson
        // waits for the start of that attack, then one more second.
        enemy.abilityManager.SetAbilities([
            new AbilityHolder(-1, [new AbilityEffectHolder(-1, trigger, effect, enemy.activeChara, enemy, 10000, -1)]),
        ]);
        yield return null;
        yield return 1f;
        enemy.arts.ReserveArtsType(ArtsType.Extra);
        yield return Until(() => Count(enemy, Counter.ExtraArtsStart) >= 1);
        yield return 1f;
    }

    /// <summary>A new hand with a ball on one card; the other balls are given.</summary>
    private IEnumerator DialogUseRisingRushBallCard()
    {
        const int Slot = 3;
        yield return null;
        var cards = player.status.varTeamStatus;
        // Spending a share of -1 adds the whole maximum: with 100 as the maximum, 100 is added.
        SpendEnergyRate(-1);
        cards.disableAutoDraw = true;
        cards.nextArtsCardSelectingMethod = VarTeamStatus.NextArtsCardSelectingMethod.Sequentially;
        // Reverses the ban on balls that Init set through SetArtsCardDeck. It must come before the
        // draws, or the new card would have no ball to show.
        cards.forceRisingRushBallDraw = VarTeamStatus.ForceRisingRushBallDraw.ForceDraw;
        player.status.hand.DisposeArtsCardHandAll();
        yield return .5f;
        DrawArtsCard(1, isSilent: true);
        cards.nextArtsCardFakeType = ArtsType.Strike;
        player.status.hand.DisposeArtsCardHand(Slot);
        DrawArtsCard(1);
        // GainBalls leaves out the ball on this card. If it is 2, the player is given 0, 1, 3 and
        // so on, and gets 2 by the card itself.
        var onCard = player.status.hand.GetArtsCardHand(Slot).risingRushBall;
        yield return Page(1200, Center, HighlightFlag.Card3, Arrow_Card3);
        yield return Page(1201, Higher, HighlightFlag.RisingRushGauge, Arrow_RisingRushGauge);
        yield return Page(1202, Higher, HighlightFlag.RisingRushGauge, Arrow_RisingRushGauge);
        Display?.SetTutorialDisplayFlag(HighlightFlag.RisingRushGauge, Arrow_RisingRushGauge, -1);
        yield return GainBalls(onCard);
    }

    private IEnumerator RisingRush()
    {
        Allow();
        var (rush, cards) = (battle.comboModeManager, player.status.varTeamStatus);
        (rush.isResultControl, rush.successPercentage) = (true, [100, 100, 100, 100]);
        AtEnd(() => rush.isResultControl = false);
        // Must follow Allow, which forbids the rising rush each time it is called. The results are
        // fixed at 100 percent above, and AtEnd gives that control back.
        player.canReserveRisingRush = true;
        cards.nextArtsCardIndexQueue.Clear();
        cards.nextArtsCardIndexQueue.Enqueue(0);
        Show(Arrow_RisingRushButton | Info_Higher, 1204);
        yield return ChooseInRush([(1600, Center, Dimmed, 0)], [(1601, Center, Dimmed, 0)]);
        // Waits for both signs, the counted finish and the end of the mode, so the HUD is not
        // hidden and the battle not closed while the rush still runs.
        while (Count(player, Counter.RisingRushFinish) < 1 || player.status.currentConditionFlag.Has(Condition.RisingRushMode))
        {
            // The opponent is beaten, so no one comes in again.
            if (enemy.activeChara is { visible: true } beaten && beaten.GetActionName() == "ChangeIn")
            {
                beaten.PlayAction(0, 0, isForce: true);
                beaten.visible = false;
                Display?.SetHudVisibility(false);
            }
            yield return null;
        }
        // Each Allow has wiped what earlier lessons logged. No later step calls it, so this entry
        // is still there when the battle ends.
        player.statsMgr.AddPhaseLog(Counter.DodgeSucceeded, 1);
    }
}
