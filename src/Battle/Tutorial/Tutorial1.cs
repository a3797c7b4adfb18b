/*
 * Runs a chain of guided steps and then hands over to an ordinary round. The constructor queues
 * the steps in order and afterwards registers flows under fixed BattleFlow values, from Round to
 * Finish, for the free battle. Most lessons end when their own wait is met, but
 * Use3CardAndDieOpponent and FreeBattleRound wait forever and are left through OnCharacterDied,
 * which moves the flow on. Energy recovery, immortality and the card settings carry over from step
 * to step, so moving a step means checking what it inherits.
 */
using System.Collections;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Flow;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using static Vortan.Battle.Tutorial.GuideFlag;

namespace Vortan.Battle.Tutorial;

/// <summary>Energy, three cards in a row, a clash and a change of fighters. The last opponents are fought freely.</summary>
internal sealed class Tutorial1 : TutorialScript
{
    /// <summary>
    /// The ordinary recovery rate of this battle. WaitEnergyRecovery goes back to it after a faster
    /// filling, and ChargeEnergy2 restores it after it has been set to 0.
    /// </summary>
    private const int Recovery = 1500;

    public Tutorial1(BattleManager battle)
        : base(battle)
    {
        AddBeginning(Init, hasIntroAction: true);
        AddStart(() =>
        {
            SetMainAbilityUsed();
            SpendEnergyRate(.15f);
            // With recovery at 0 the gauge stays short of full through the dialogs, until
            // WaitEnergyRecovery fills it before the player's eyes.
            SetEnergyRecovery(0);
        });
        AddDialog(ShowHud);
        AddInterval(.5f);
        AddDialog(() => Pages((1700, Center, HighlightFlag.EnergyGauge, Arrow_EnergyGauge)));
        AddLesson(WaitEnergyRecovery);
        AddDialog(() => Pages((1701, Center, Dimmed, 0)));
        AddStoryDemo(201);
        AddDialog(() => Pages((1400, Highest, Dimmed, InfoPanel_ArtsCard)));
        AddLesson(UseExtraArts);
        AddGood();
        AddDialog(DialogUse3Card);
        AddLesson(Use3CardAndDieOpponent);
        AddDialog(FirstSproutlingDied);
        AddStoryDemo(202);
        Add(next => new Flow_Tutorial(this, FlowRole.RoundReset, next, ResetAfterFirst));
        AddLesson(Dokabaki);
        AddDialog(() => Pages());
        AddStoryDemo(203);
        AddLesson(ChangeChara);
        AddDialog(AfterChangeChara);
        AddInterval(.8f);
        AddDialog(DialogChargeEnergy2);
        AddLesson(ChargeEnergy2);
        AddGood();
        // The number offered for the following step is ignored. The guided chain ends here and
        // must enter the Round flow registered on the next line.
        Add(_ => new Flow_Tutorial(this, FlowRole.RoundFinish, BattleFlow.Round, DialogStartFreeBattle));
        Add(BattleFlow.Round, new Flow_Tutorial(this, FlowRole.Round, BattleFlow.RoundFinish, FreeBattleRound));
        Add(BattleFlow.RoundFinish, new Flow_RoundFinish());
        Add(BattleFlow.RoundReset, new Flow_RoundReset());
        Add(BattleFlow.Finish, new Flow_Finish((BattleFlow)1000));
        // Finish leads to 1000, so both uses of that number must stay equal. Clear runs there and
        // then leads on to 1001.
        Add((BattleFlow)1000, new Flow_Tutorial(this, FlowRole.Result, (BattleFlow)1001, Clear));
        AddTerminate();
    }

    private void Init()
    {
        SetImmortal(isPlayer: true, isEnemy: true);
        SetArtsCardDeck(4, ArtsType.Shot, ArtsType.Strike, ArtsType.Strike, ArtsType.Extra, ArtsType.Strike, ArtsType.Shot);
        Display?.DisableHud(HudParts.Time | HudParts.RisingRushGauge | HudParts.AbilityButton);
        battle.isTimeStop = true;
    }

    private IEnumerator WaitEnergyRecovery()
    {
        Allow();
        Display?.SetTutorialDisplayFlag(HighlightFlag.EnergyGauge, Arrow_EnergyGauge, -1);
        yield return null;
        // The player only watches this time.
        SetEnergyRecovery(4 * Recovery);
        yield return Until(() => IsEnergyFull);
        // The gauge was filled at 4 × 1500 = 6000. From here it recovers at 1500, until Dokabaki
        // sets the rate to 0.
        SetEnergyRecovery(Recovery);
        yield return .5f;
    }

    private IEnumerator UseExtraArts()
    {
        var isReserved = false;
        Allow(cards: ReservationMaskFlag.Slot_0);
        Show(Arrow_Card0 | Info_Center, 1401);
        OnReserveArts(_ => isReserved = true);
        yield return Until(() => isReserved);
        ClearDisplay();
        // A reserved card is not yet an action in progress. Waiting for the start first keeps the
        // wait for the end from finding nothing to wait for.
        yield return Until(() => player.activeChara.isActionInProgress);
        yield return WaitForAction(player);
    }

    private IEnumerator DialogUse3Card()
    {
        Pause(PauseFlag.Logic);
        yield return Pages((1402, Center, HighlightFlag.MainCharacterBuffIcon, GuideFlag.MainCharacterBuffIcon));
        GoOn();
    }

    /// <summary>The third hit fells the first opponent.</summary>
    private IEnumerator Use3CardAndDieOpponent()
    {
        // Health is read once, before the first hit, and the damage is worked out from this copy.
        // With 1000 each hit takes 400, so two leave 200 and the third is enough. Reading the
        // current health instead would give 400, 240 and 144, and the opponent would stand.
        var (guides, reserved, health) = (Arrow_Card1 | Arrow_Card2 | Arrow_Card3, 0, enemy.status.activeCharaVarStatusRef.health);
        Allow(cards: ReservationMaskFlag.All);
        SpendEnergyRate(-1);
        SetDamage(player, () => health / 2.5f);
        Show(guides | Info_Center, 1403);
        OnReserveArts(slot =>
        {
            // Arrow_Card0 to Arrow_Card3 are the bits 0 to 3, so a slot number shifts straight to
            // its arrow. From arrows 1, 2 and 3 (14), slot 2 removes 4 and leaves 10, the arrows 1
            // and 3.
            guides &= ~(GuideFlag)(1L << slot);
            Show(guides);
            reserved++;
        });
        // This is the way out of the lesson, as its last wait never ends. The current flow is read
        // when the fighter dies, and the step to follow must have the next number.
        OnCharacterDied = () => battle.flowMgr.Transition(battle.flowMgr.currentFlow + 1);
        yield return Until(() => reserved >= 1);
        // Cards are locked after the first one until its action has begun and the battle is
        // paused. The other two are then chosen during the pause.
        player.arts.reservationMaskFlag = 0;
        ClearDisplay();
        yield return Until(() => player.activeChara.isActionInProgress);
        yield return SlowDown();
        Pause();
        player.arts.reservationMaskFlag = ReservationMaskFlag.All;
        Show(guides | Info_Center, 102);
        yield return Until(() => reserved >= 3);
        ClearDisplay();
        GoOn();
        // Immortality is lifted only when all three cards are reserved, so the opponent cannot
        // fall while the player is still being shown what to do.
        enemy.status.health.isImmortal = false;
        yield return Until(static () => false);
    }

    private IEnumerator FirstSproutlingDied()
    {
        // The fighter and its status are kept from the start, so the waits below look at the one
        // that fell, whoever is active later.
        var (isDiscarded, fallen, status) = (false, enemy.activeChara, enemy.status.activeCharaVarStatusRef);
        battle.sequenceManager.DiscardAction(() => isDiscarded = true, isSyncInput: true);
        yield return null;
        yield return Until(() => !battle.IsContestActive);
        if (status.isDead)
        {
            // The fallen fighter is hidden only after its action has ended, so that it does not
            // vanish in the middle of it.
            yield return Until(() => !fallen.isActionInProgress);
            fallen.visible = false;
        }
        yield return Until(() => isDiscarded);
    }

    private IEnumerator ResetAfterFirst()
    {
        AtEnd(battle.sequenceManager.Restart);
        player.distanceState = Distance.State.Far;
        // The pattern binds the dead fighter's status before the change, so the flag below is
        // cleared on that status and not looked up again on the newcomer. If nobody is dead,
        // nothing is changed.
        if (enemy.status.activeCharaVarStatusRef is { isDead: true } status)
        {
            enemy.DeadCharaChange(entryAction: true);
            status.isForceChanged = false;
        }
        // The method has no other yield, and this one makes it an iterator.
        yield break;
    }

    /// <summary>The opponent answers the player's strike with a strike, and they clash.</summary>
    private IEnumerator Dokabaki()
    {
        // Abilities may have filled the hand. The first place is filled last.
        player.status.hand.DisposeArtsCardHandAll();
        // Set before the draw below, so that it is in place when the card is drawn.
        player.status.varTeamStatus.nextArtsCardFakeType = ArtsType.Strike;
        DrawArtsCard(1);
        player.distanceState = Distance.State.Far;
        Allow(cards: ReservationMaskFlag.Slot_3);
        battle.dokabakiManager.forceResult = DokabakiManager.ForceResult.WIN;
        // The forced result must not outlive the lesson, or it would also decide clashes in the
        // free battle.
        AtEnd(() => battle.dokabakiManager.forceResult = DokabakiManager.ForceResult.OFF);
        Show(Arrow_Card3 | Info_Center, 702);
        OnReserveArts(_ =>
        {
            // The opponent's strike is reserved only in answer to the player's card, so no clash
            // is prepared while the player is still reading.
            ClearDisplay();
            enemy.arts.ReserveArtsType(ArtsType.Strike);
        });
        yield return null;
        yield return Until(() => battle.dokabakiManager.isActive);
        SetEnergyRecovery(0);
        yield return 2f;
        Pause(PauseFlag.All);
        yield return Pages((700, Center, Dimmed, 0), (701, Center, Dimmed, 0));
        ClearDisplay();
        GoOn();
        // The lesson can end only on a won clash, which is why the result is forced above. After a
        // loss this would go on waiting.
        yield return Until(() => Count(player, Counter.DokabakiWin) >= 1);
    }

    private IEnumerator ChangeChara()
    {
        Allow(change: true);
        player.status.BaseOf(player.activeCharaIndex).status.changeCoolTimeMax = 15;
        Show(Arrow_SubCharacterBottom | Info_Center, 902);
        player.onChangeActiveChara += OnChange;
        // A named local function lets -= take off the very handler that was added. Left in place,
        // it would clear the display on later changes in the free battle too.
        AtEnd(() => player.onChangeActiveChara -= OnChange);
        yield return Until(() => Count(player, Counter.CharaChange) > 0);

        void OnChange(IBattleCharacter before, IBattleCharacter after, ChangeType type) => ClearDisplay();
    }

    private IEnumerator AfterChangeChara()
    {
        const float LongestWait = 3;
        yield return null;
        // The page about the advantage waits until the new fighter's effectiveness rise is no
        // longer 0. If it stays 0, the pages come after 3 of logic time, so the battle cannot hang
        // here.
        for (
            var elapsed = 0f;
            elapsed < LongestWait && player.status.activeCharaVarStatusRef.effectivenessRisePer == 0;
            elapsed += battle.logicDeltaTime
        )
            yield return null;
        yield return Pages(
            (900, Higher, HighlightFlag.AttributeAdvantage, Arrow_AttributeAdvantage),
            (901, Highest, Dimmed, InfoPanel_Attribute)
        );
    }

    private IEnumerator DialogChargeEnergy2()
    {
        // Runs on the call itself, as there is no yield, so recovery has stopped before the first
        // page opens.
        SetEnergyRecovery(0);
        return Pages((1801, Center, HighlightFlag.EnergyGauge, Arrow_EnergyGauge));
    }

    private IEnumerator ChargeEnergy2()
    {
        Allow(triggers: Trigger.Flag.StyleAction);
        SetEnergyRecovery(Recovery);
        return Charge(1802);
    }

    private IEnumerator DialogStartFreeBattle()
    {
        DrawArtsCard(4, isSilent: true);
        return Pages((800, Center, Dimmed, 0));
    }

    /// <summary>Everything but the ability can be used. It lasts until an opponent falls.</summary>
    private IEnumerator FreeBattleRound()
    {
        // From here an opponent can fall, which the transition below depends on. The player stays
        // immortal, so the round cannot be lost by falling.
        SetImmortal(isPlayer: true, isEnemy: false);
        var cards = player.status.varTeamStatus;
        (cards.nextArtsCardSelectingMethod, cards.disableAutoDraw) = (VarTeamStatus.NextArtsCardSelectingMethod.AtRandom, false);
        Allow(canMove: true, Trigger.Flag.All, change: true, cards: ReservationMaskFlag.All);
        battle.sequenceManager.onEndPhase += CountTasks;
        // Taken off at the end because the round can be entered again. A second handler would log
        // four strikes a phase instead of two.
        AtEnd(() => battle.sequenceManager.onEndPhase -= CountTasks);
        OnCharacterDied = () => battle.flowMgr.Transition(BattleFlow.RoundFinish);
        yield return Until(static () => false);
    }

    /// <summary>The guided stage fulfils its own tasks.</summary>
    private void CountTasks()
    {
        // The amounts are fixed and do not depend on what the player did in the phase. The Down is
        // logged for the enemy, the rest for the player.
        player.statsMgr.AddPhaseSituationFlag(Situation.FirstAttack);
        player.statsMgr.AddPhaseLog(Counter.StrikeArtsAttack, 2);
        player.statsMgr.AddPhaseLog(Counter.ExtraArtsStart, 1);
        player.statsMgr.AddPhaseLog(Counter.CharaChange, 1);
        enemy.statsMgr.AddPhaseLog(Counter.Down, 1);
    }
}
