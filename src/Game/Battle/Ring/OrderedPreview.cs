/*
 * Runs a battle from a list of orders, with the input sources of the sides detached. Play is an
 * iterator that its caller steps: it sets up the sides, their decks and hands, waits for the
 * round, then gives the orders one by one and starts again at the end of the sheet. Do(Action)
 * carries out orders for the whole fight and splits other numbers into a side and an action for
 * the second Do, which uses Launch for arts. The battle's flow role ends the waits and the loop,
 * and sheet.useCheat decides whether limits are lifted first.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Coop;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Game.Battle.Sounds;
using Action = Vortan.Battle.Setting.BattlePreviewOrderData.Action;

namespace Vortan.Game.Battle;

/// <summary>Lets fighters do what a sheet says, again and again until it ends the fight.</summary>
public sealed class OrderedPreview(BattleRing ring, BattlePreviewOrderData sheet)
{
    private const int OfEachType = 8;

    /// <summary>
    /// Forty cards in runs of one type: eight Strike, then eight Shot, and so on to _Ultimate.
    /// </summary>
    private static readonly ArtsType[] defaultDeck =
    [
        .. new[] { ArtsType.Strike, ArtsType.Shot, ArtsType.Special, ArtsType.Extra, ArtsType._Ultimate }.SelectMany(static type =>
            Enumerable.Repeat(type, OfEachType)
        ),
    ];

    /// <summary>An order: the side's number plus the action.</summary>
    private const int Side = 100;
    private const float LastHealth = 1;

    private readonly BattleManager battle = ring.Battle;

    /// <summary>Called right after an order was given, with its place on the sheet.</summary>
    public Action<int>? onInvokeOrder { get; set; }

    /// <summary>Plays the voice of the introduced fighter.</summary>
    public System.Action? PlayIntroVoice { get; init; }

    private bool IsRound => battle.currentFlowRole == FlowRole.Round;
    /// <summary>
    /// An empty sheet counts as over, so Play gives no order and never reads orderSheet[0].
    /// </summary>
    private bool IsOver => battle.currentFlowRole is FlowRole.Terminate || sheet.orderSheet.Length == 0;

    public IEnumerator Play()
    {
        ring.HudSounds.Enabled = sheet.hudVisible;
        battle.isTimeStop = !sheet.hudVisible;
        // With |= an intro that is already switched on stays on when the HUD is hidden.
        battle.battleSetting.hasIntroAction |= sheet.hudVisible;
        foreach (var team in battle.Sides())
        {
            team.inputSource = null;
            // Doom takes this away again from the side that has to fall.
            team.status.health.isImmortal = sheet.useCheat;
            team.status.blows.NeverGuards = true;
            if (sheet.addAntiDebuff)
                for (var i = 0; i < team.charaCount; i++)
                    team.status.condVariationMgr.AddEnhancement(
                        CharacterEnhancement.Count_AntiDebuffAndAilment,
                        new ConditionElement(2, int.MaxValue, canForceExpire: false),
                        i
                    );
        }
        // The enemy gets the default deck even when the sheet has a custom one.
        battle.enemyTeam.status.SetArtsCardDeck(defaultDeck);
        foreach (var team in battle.Players())
        {
            team.status.SetArtsCardDeck(sheet.useCustomDeck ? sheet.customDeck : defaultDeck);
            if (sheet.useCustomDeck)
                team.status.varTeamStatus.nextArtsCardSelectingMethod = VarTeamStatus.NextArtsCardSelectingMethod.Sequentially;
            // The hand comes from the deck, so the deck and the way of selecting cards have to be
            // set before it is drawn.
            team.status.hand.DrawInitialHand();
        }
        yield return Wait.Until(() => IsOver || IsRound);
        for (var index = 0; !IsOver; index++)
        {
            // Past the last order the sheet starts again after one frame, within the same pass of
            // the loop. There is a first order to return to, because IsOver ends the loop for an
            // empty sheet.
            if (index == sheet.orderSheet.Length)
            {
                index = 0;
                Inflame();
                yield return null;
            }
            var order = sheet.orderSheet[index];
            Do(order.action);
            onInvokeOrder?.Invoke(index);
            // Read after the order, so only later phases count: with the counter at 7 and
            // waitForPhaseCount 2, the wait ends at 9, or earlier when the round stops.
            var from = battle.sequenceManager.phaseCounter;
            yield return Wait.Until(() => battle.sequenceManager.phaseCounter - from >= order.waitForPhaseCount || !IsRound);
            if (IsRound || IsOver)
                continue;
            // After a knock-out the next fighter gets the same order.
            index--;
            // The loop's index++ cancels the index-- above: order 3 goes to 2, then back to 3 once
            // the next round runs.
            yield return Wait.Until(() => IsOver || IsRound);
        }
    }

    /// <summary>In Tandem, each preview starts with full heat.</summary>
    private void Inflame()
    {
        if (!battle.IsDopMode)
            return;
        foreach (var team in battle.Players())
            team.status.AddDopPlayerHate(-int.MaxValue);
        // Subtracting the most negative float means adding the largest one, so the heat goes up
        // here.
        battle.enemyTeam.status.SubDopEnemyHeat(float.MinValue);
        battle.enemyTeam.status.SetDopEnemyHeatState(DopEnemyHeatState.Heated);
    }

    private void Do(Action action)
    {
        switch (action)
        {
            case Action.None:
                break;
            case Action.PlayIntroVoice:
                PlayIntroVoice?.Invoke();
                break;
            case Action.StartBgm:
                GeneralRoot.Instance.Sounds.PlayFight(BattleBgmPlayer.BgmOf(battle.battleSetting));
                break;
            case Action.StopBgm:
                GeneralRoot.Instance.Sounds.EndFight();
                break;
            case Action.PlayMainAbilitySE:
                ring.HudSounds.PlayCommonHudSound(CommonHudCue.AbilityCutIn);
                break;
            case Action.PlayMainAbilityVoice:
                if (sheet.useCheat)
                    ring.Player?.Sounds.PlayMainAbilityCutInVoice();
                break;
            case Action.PrepareOpponentDead:
                // Doom runs for each player side, so that either can strike the last blow. The
                // second run finds 1 health left and subtracts 0.
                foreach (var team in battle.Players())
                    Doom(battle.enemyTeam, by: team);
                break;
            case Action.PreparePlayerDead:
                Doom(battle.playerTeam, by: battle.enemyTeam);
                break;
            case Action.PrepareBuddyDead:
                if (battle.playerSubTeam is { } partner)
                    Doom(partner, by: battle.enemyTeam);
                break;
            case Action.ResetConditionVariation:
                foreach (var team in battle.Sides())
                    Clear(team);
                break;
            case Action.End:
                battle.Terminate(Result.Undecided);
                break;
            default:
                // Order 203 gives side 2 and action 3, a Special of the enemy. A quotient other
                // than 1 or 2 means playerSubTeam, and without a partner the order does nothing.
                var (side, what) = Math.DivRem((int)action, Side);
                var actor =
                    side == 1 ? battle.playerTeam
                    : side == 2 ? battle.enemyTeam
                    : battle.playerSubTeam;
                if (actor != null)
                    Do(actor, what);
                break;
        }
    }

    /// <summary>The next blow knocks out the target.</summary>
    private static void Doom(TeamManager team, TeamManager by)
    {
        by.status.condVariationMgr.AddEnhancement(CharacterEnhancement.IgnoreImmortal, new ConditionElement(2, -1), by.activeCharaIndex);
        // Immortality ends before the health is cut down to one point: from 800, 799 is
        // subtracted.
        team.status.health.isImmortal = false;
        team.status.health.SubHealth(team.status.activeCharaVarStatusRef.health - LastHealth, team.activeCharaIndex);
    }

    private static void Clear(TeamManager team)
    {
        // Conditions are kept for each slot, so fighters who are not active are cleared too.
        for (var i = 0; i < team.charaCount; i++)
        {
            team.status.condVariationMgr.ForceExpireCharaAilment(i, ForceExpireCause.User);
            team.status.condVariationMgr.ForceExpireCharaEnhancement(i, ForceExpireCause.User);
        }
        team.status.condVariationMgr.ForceExpireTeamAilment();
    }

    private void Do(TeamManager team, int what)
    {
        var fighter = team.status.activeCharaVarStatusRef;
        // A number without a case does nothing, and Play still waits for the phases of that order.
        switch (what)
        {
            case 0:
                Launch(team, ArtsType.Strike);
                break;
            case 1:
                Launch(team, ArtsType.Shot);
                break;
            case 2:
                Launch(team, ArtsType.Special);
                break;
            case 3:
                // Without the cheat this is the same as action 2.
                if (sheet.useCheat)
                    team.status.FillCounters();
                Launch(team, ArtsType.Special);
                break;
            case 4:
                Launch(team, ArtsType.Extra);
                break;
            case 5:
                Launch(team, ArtsType._Ultimate);
                break;
            case >= 10 and <= 15:
                // 10 becomes trigger type 1 and 15 becomes type 6.
                team.RequestActionTrigger((Vortan.Battle.Teams.Trigger.Type)(what - 9));
                break;
            case 20:
                if (sheet.useCheat)
                {
                    team.status.FormOf(team.activeCharaIndex).mainAbilityButtonStatus.isUsed = false;
                    team.status.gauges.ProgressMainAbilityGauge(team.activeCharaIndex, float.MaxValue);
                }
                // Reserved with or without the cheat; only the cheat clears the used mark and
                // fills the gauge first.
                team.status.gauges.ReserveActiveCharaMainAbility();
                break;
            // Leads only from the last form back to the first: with three forms, currentForm has
            // to be 2. In another form the guard fails and the order does nothing.
            case 21 when team.charaFormInfo[team.activeCharaIndex] is var forms && forms.currentForm == forms.charaFormIndexes.Length - 1:
                team.CharaFormChange(0, isReturn: true, isAction: true);
                break;
            case >= 30 and <= 32:
                // 30 to 32 stand for slots 0 to 2. The cheat ends the cool time of that slot
                // before the change is reserved.
                if (sheet.useCheat)
                    team.status.varCharaStatus[what - 30].changeCoolTime = 0;
                team.ReserveCharaChange(what - 30);
                break;
            case 40:
                team.ReserveDop(DopAction.Cover);
                break;
            case 41:
                team.ReserveDop(DopAction.Provocation);
                break;
            case 50:
                Clear(team);
                break;
            case 51:
                if (sheet.useCheat)
                    fighter.unique = fighter.uniqueMax;
                break;
        }
    }

    private void Launch(TeamManager team, ArtsType type)
    {
        // The cheat launches the arts directly, without a card or a reservation. Otherwise
        // playerTeam under a visible HUD plays a card from its hand, while other sides, or a
        // hidden HUD, reserve just the type.
        if (sheet.useCheat)
            team.LaunchArts(type);
        else if (sheet.hudVisible && team == battle.playerTeam)
        {
            // Without an available card of this type the order is dropped.
            if (team.status.hand.FindArtsCardInHand(type, onlyAvailable: true) is not (>= 0 and var slot))
                return;
            // A Shot uses up its card here, while other types reserve the slot.
            if (type == ArtsType.Shot)
                team.status.hand.ConsumeArtsCardHand(slot);
            else
                team.arts.ReserveArtsSlot(slot);
        }
        else
            team.arts.ReserveArtsType(type);
    }
}
