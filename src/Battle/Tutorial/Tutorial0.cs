/*
 * Plays a guided battle as a queue of steps whose order is laid down in the constructor. A typical
 * lesson opens chosen inputs with Allow, points at them with Show, then yields until the player's
 * condition flags, counters or elapsed logic time say it is done. Steps lean on what earlier ones
 * left behind: Init sets the deck, immortality and HUD before the lessons, and DialogChargeEnergy
 * lowers the energy and stops its recovery so that ChargeEnergy has something to teach.
 */
using System.Collections;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using static Vortan.Battle.Tutorial.GuideFlag;

namespace Vortan.Battle.Tutorial;

/// <summary>A new player's first battle: moving, blows at three distances, energy and cards. No fighter can fall, and it ends without a result.</summary>
internal sealed class Tutorial0 : TutorialScript
{
    public Tutorial0(BattleManager battle)
        : base(battle)
    {
        AddBeginning(Init, hasIntroAction: true);
        AddStart(SetMainAbilityUsed);
        AddStoryDemo(101);
        AddLesson(Move);
        AddGood();
        AddLesson(() => AutoStep(Trigger.Type.FrontStep));
        AddLesson(NormalAttack);
        AddLesson(() => AutoStep(Trigger.Type.BackStep));
        AddLesson(() => AttackFrom(Distance.State.Middle, 3, Condition.NormalAttackTackle));
        AddLesson(() => AttackFrom(Distance.State.Far, 4, Condition.NormalAttackShot));
        AddGood();
        AddInterval(.5f);
        AddStoryDemo(102);
        AddDialog(DialogChargeEnergy);
        AddLesson(ChargeEnergy);
        AddGood();
        AddInterval(.5f);
        AddLesson(UseStrikeArtsAndHit);
        AddGood();
        AddLesson(UseStrikeArtsComboAndHit);
        AddGood();
        AddInterval(.5f);
        AddLesson(ReceiveEnemyStrikeArts);
        AddDialog(AfterReceiveEnemyStrikeArts);
        AddStoryDemo(103);
        AddLesson(UseSpecialArtsAndHit);
        AddInterval(2);
        AddTerminate();
    }

    private void Init()
    {
        SetImmortal(isPlayer: true, isEnemy: true);
        SetArtsCardDeck(3, ArtsType.Strike, ArtsType.Strike, ArtsType.Strike, ArtsType.Special, ArtsType.Strike);
        player.abilityManager.SetAbilities([]);
        enemy.abilityManager.SetAbilities([]);
        Display?.DisableHud(HudParts.DamageViews | HudParts.Time | HudParts.RisingRushGauge | HudParts.AbilityButton);
        battle.isTimeStop = true;
    }

    private IEnumerator Move()
    {
        const float GUIDE_HIDE_TIME = 2,
            AUTO_PROGRESS_TIME_AFTER_HIDE_GUIDE = 2;
        player.distanceState = Distance.State.Middle;
        Allow(canMove: true);
        Show(Operation_Drag | Info_Lowest, 0);
        yield return null;
        // Only frames with a movement request add to the sum, so short drags count together: 1.2,
        // a rest, then 0.8 reach the 2. The guide stays for as long as the player does not move
        // enough.
        for (var moved = 0f; moved < GUIDE_HIDE_TIME; )
        {
            if (player.requestMove != default)
                moved += battle.logicDeltaTime;
            yield return null;
        }
        ClearDisplay();
        // No input is asked for here. The player can go on moving without the guide, and the
        // lesson ends by itself after 2 more of logic time.
        for (var time = 0f; (time += battle.logicDeltaTime) < AUTO_PROGRESS_TIME_AFTER_HIDE_GUIDE; )
            yield return null;
    }

    /// <summary>The next blow needs another distance.</summary>
    private IEnumerator AutoStep(Trigger.Type step)
    {
        Allow();
        yield return null;
        // Reads as (distance is Close) == (step is FrontStep), which is true when the step has
        // nothing left to do. A front step is skipped when already Close, and a back step from
        // Middle gives false == false and is skipped too.
        if (player.distanceState == Distance.State.Close == (step == Trigger.Type.FrontStep))
            yield break;
        StepFor(player, step);
        yield return 1f;
    }

    private IEnumerator NormalAttack()
    {
        const float LongestCombo = 5;
        player.distanceState = Distance.State.Close;
        Allow(triggers: Trigger.Flag.Attack);
        Show(Operation_Tap | Info_Lowest, 1);
        yield return null;
        // The limit starts with the first blow, not with the lesson. Before Strike1 is seen the
        // wait is open-ended; afterwards the loop ends at Strike3 or after 5 of logic time, so a
        // player who stops after one blow still gets on.
        var (hasAttacked, elapsed) = (false, 0f);
        while (!player.status.currentConditionFlag.Has(Condition.NormalAttackStrike3))
        {
            hasAttacked |= player.status.currentConditionFlag.Has(Condition.NormalAttackStrike1);
            if (hasAttacked && (elapsed += battle.logicDeltaTime) >= LongestCombo)
                break;
            yield return null;
        }
        // New attacks are shut off before the wait. Otherwise continued tapping could start
        // another blow while this one is being waited out.
        player.status.varTeamStatus.triggerMaskFlag = 0;
        yield return WaitForAction(player);
    }

    /// <summary>
    /// Distance and condition must be passed as a matching pair, since the wait ends only on that
    /// condition: the constructor joins Middle with NormalAttackTackle and Far with
    /// NormalAttackShot.
    /// </summary>
    private IEnumerator AttackFrom(Distance.State distance, int words, Condition attack)
    {
        player.distanceState = distance;
        Allow(triggers: Trigger.Flag.Attack);
        Show(Operation_Tap | Info_Lowest, words);
        yield return null;
        yield return Until(() => player.status.currentConditionFlag.Has(attack));
        ClearDisplay();
        player.status.varTeamStatus.triggerMaskFlag = 0;
        yield return WaitForAction(player);
    }

    private IEnumerator DialogChargeEnergy()
    {
        yield return null;
        SpendEnergyRate(.5f);
        SetEnergyRecovery(0);
        // This multiplies the stored value of the active fighter, so running the step twice would
        // give four times the rate.
        player.status.BaseOf(player.activeCharaIndex).status.chargingEnergyRecovery *= 2;
        Display?.SetHudVisibility(true);
        // The energy changes above come before this check because the charging lesson needs them
        // even when there is no display to show a page.
        if (Display == null)
            yield break;
        yield return .5f;
        yield return Page(500, Center, HighlightFlag.EnergyGauge, Arrow_EnergyGauge);
    }

    private IEnumerator ChargeEnergy()
    {
        // There is no yield in this method, so these settings are made as soon as it is called,
        // before the returned Charge routine takes its first step.
        Allow(triggers: Trigger.Flag.StyleAction);
        player.status.activeCharaStatusRef.status.chargingEnergyRecoveryRise = new(20000);
        return Charge(501);
    }

    private IEnumerator UseStrikeArtsAndHit()
    {
        Allow(cards: ReservationMaskFlag.Slot_1);
        Show(Arrow_Card1 | Info_Center, 100);
        OnReserveArts(_ => ClearDisplay());
        // The guide goes away when the card is reserved, but the lesson ends only on a strike
        // counted as successful.
        yield return Until(() => Count(player, Counter.StrikeArtsAttack, AttackSucceeded) >= 1);
    }

    private IEnumerator UseStrikeArtsComboAndHit()
    {
        var isReserved = false;
        player.distanceState = Distance.State.Middle;
        Allow(cards: ReservationMaskFlag.Slot_2);
        Show(Arrow_Card2 | Info_Center, 101);
        OnReserveArts(_ =>
        {
            isReserved = true;
            ClearDisplay();
        });
        yield return Until(() => isReserved);
        yield return Until(() => player.activeChara.isActionInProgress);
        yield return SlowDown();
        Pause();
        // The same callback serves both cards. Without this reset the first reservation would
        // satisfy the next wait at once, and the battle would go on before the second card is
        // chosen.
        isReserved = false;
        player.arts.reservationMaskFlag = ReservationMaskFlag.Slot_3;
        Show(Arrow_Card3 | Info_Center, 102);
        yield return Until(() => isReserved);
        GoOn();
        yield return Until(() => Count(player, Counter.StrikeArtsAttack, AttackSucceeded) >= 2);
    }

    private IEnumerator ReceiveEnemyStrikeArts()
    {
        Allow();
        return AttackUntil(ArtsType.Strike, () => Count(player, Counter.ReceivedDamage) >= 1);
    }

    private IEnumerator AfterReceiveEnemyStrikeArts()
    {
        yield return null;
        // Read after the hit has been counted, so the pointer stands at the health that is left: a
        // rate of 0.8 puts it at 0.8 of the gauge.
        Display?.SetHealthGaugeArrowPosition(player.status.activeCharaVarStatusRef.healthRate);
        yield return Page(200, Center, HighlightFlag.HealthGauge, Arrow_HealthGauge);
        SpendEnergyRate(-1);
    }

    private IEnumerator UseSpecialArtsAndHit()
    {
        Allow(cards: ReservationMaskFlag.Slot_3);
        player.status.hand.DrawArtsCard(ArtsCardDrawSituationFlag.OnNormalDraw);
        Show(Arrow_Card3 | Info_Center, 300);
        OnReserveArts(_ => ClearDisplay());
        // The start of the arts is enough here, whether or not it hits, because the picture fades
        // to white right after it.
        yield return Until(() => Count(player, Counter.SpecialArtsStart) >= 1);
        Display?.SetHudVisibility(false);
        Display?.FadeToWhite();
        yield return .5f;
    }
}
