/*
 * Keeps the points of the chain that both players share and the phases left to extend it. Attacks,
 * rising rushes and covers come in through their own methods, which count only while the opponent
 * is heated and wind the timer up again; damage to a player changes the points but leaves the
 * timer alone. ProgressDopChainTimer lets the time run out and then calls ResetDopChainPoint,
 * whose cause decides whether the bonus is given, taken away or neither.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Contests;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Coop;

/// <summary>
/// While the opponent is heated, attacks of both players add to one chain; attacking in turns adds more. The chain is lost when no attack
/// follows in time. When the opponent cools down, both players get a bonus for the chain until the opponent is heated again.
/// </summary>
public sealed class ChainPoints(BattleManager battle)
{
    /// <summary>
    /// EnemyCooledDown pays out the bonus, EnemyHeated ends it, and None, passed when the time runs
    /// out, just clears the chain.
    /// </summary>
    public enum ResetDopChainPointCause
    {
        None,
        EnemyCooledDown,
        EnemyHeated,
    }

    private const int MostPoints = 100;
    /// <summary>
    /// DopChainBonusBuff is the flag by which ResetDopChainPoint finds these effects again; without
    /// it they would stay when the opponent is heated.
    /// </summary>
    private const AbilityEffectGroup BonusGroup =
        AbilityEffectGroup.DopChainBonusBuff | AbilityEffectGroup.Removable | AbilityEffectGroup.GoodEffect;

    /// <summary>
    /// Null until the first attack that counts, so that one earns the gain for another player.
    /// </summary>
    private TeamManager? prevAttackedTeam;

    /// <summary>
    /// Raised when the points are in but before the timer is renewed, so a handler still reads the
    /// old time.
    /// </summary>
    public event Action? onAddDopChainPointAttack;

    /// <summary>The argument is the energy bonus for the chain, 0 if there is none.</summary>
    public event Action<int>? onResetDopChainPoint;

    public int dopChainPoint { get; private set; }

    /// <summary>Phases until the chain lapses.</summary>
    public int dopChainablePhaseTimer { get; private set; }

    /// <summary>False where a lesson explains the chain.</summary>
    public bool canProgressDopChainablePhaseTimerForTutorial { get; set; } = true;
    public int dopChainBonusHeatDamageRisePermyriad => battle.param.GetDopChainBonusHeatGaugeDmgRisePermyriad(dopChainPoint);

    private bool IsChainable => battle.enemyTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Heated);

    /// <summary>
    /// Stays within 0 and 100: 95 points and 10 more make 100. The heat state is not checked here;
    /// the callers below do that.
    /// </summary>
    public void AddDopChainPoint(int addend) => dopChainPoint = Math.Clamp(dopChainPoint + addend, 0, MostPoints);

    public void ResetDopChainablePhaseTimer() => dopChainablePhaseTimer = battle.param.dopChainTimeLimitPhase;

    public void AddDopChainPointAttack(TeamManager attackedTeam, AttackInfo.Category attackCategory)
    {
        // Taps and tap tackles neither add points nor renew the time, nor do they change whose
        // attack came last.
        if (attackCategory is AttackInfo.Category.TapAction or AttackInfo.Category.TapTackle || !IsChainable)
            return;
        AddDopChainPoint(
            attackedTeam == prevAttackedTeam ? battle.param.dopChainPointGain_SamePlayer : battle.param.dopChainPointGain_AnotherPlayer
        );
        onAddDopChainPointAttack?.Invoke();
        prevAttackedTeam = attackedTeam;
        ResetDopChainablePhaseTimer();
    }

    /// <summary>A failed one holds the chain, but adds nothing.</summary>
    public void AddDopChainPointRisingRush(ComboModeManager.BonusResult result) =>
        Extend(
            result switch
            {
                ComboModeManager.BonusResult.SuperSuccess => battle.param.dopChainPointGain_RRSuperSuccess,
                ComboModeManager.BonusResult.Success => battle.param.dopChainPointGain_RRSuccess,
                _ => 0,
            }
        );

    /// <summary>
    /// Goes through Extend, so a cover does not count as a turn: the next attack is still compared
    /// with the last attack.
    /// </summary>
    public void AddDopChainPointDopCover() => Extend(battle.param.dopChainPointGain_DopCoverSuccess);

    /// <summary>
    /// The parameter is added as it is, so its sign decides: at -5, 3 points become 0, not -2.
    /// </summary>
    public void SubDopChainPointAnyPlayerReceivedDamage()
    {
        if (IsChainable)
            AddDopChainPoint(battle.param.dopChainPointGain_PlayerReceivedDamage);
    }

    public void ProgressDopChainTimer(int deltaPhase)
    {
        if (!canProgressDopChainablePhaseTimerForTutorial)
            return;
        // A step longer than the time left ends at 0: 5 phases less 8 lapse at once. At 0, each
        // further call resets again and raises the event with 0.
        dopChainablePhaseTimer = Math.Max(dopChainablePhaseTimer - deltaPhase, 0);
        if (dopChainablePhaseTimer < 1)
            ResetDopChainPoint(ResetDopChainPointCause.None);
    }

    public void ResetDopChainPoint(ResetDopChainPointCause cause)
    {
        if (cause == ResetDopChainPointCause.EnemyHeated)
            foreach (var team in battle.Players())
                team.status.variationMgr.ForceExpireCharaElement(
                    team.activeCharaIndex,
                    AbilityEffectGroup.DopChainBonusBuff,
                    ForceExpireCause.User
                );
        // Stays 0 unless the opponent cooled down, so listeners can tell a lost chain from a paid
        // one.
        var energy = 0;
        if (cause == ResetDopChainPointCause.EnemyCooledDown)
        {
            // Both bonuses depend on the points, so they must be read before the points are
            // cleared below.
            energy = battle.param.GetDopChainBonusEnergyRecoveryRisePermyriad(dopChainPoint);
            var draw = battle.param.GetDopChainBonusArtsDrawLevelAddend(dopChainPoint);
            foreach (var team in battle.Players())
            {
                if (energy > 0)
                    Give(
                        team,
                        new() { energyRecoveryRise = new(energy) },
                        StatusIconType.EnergyRecoveryUp,
                        Localization.Id.DopLinkBonusEnergyRecoveryUp
                    );
                if (draw >= 1)
                    Give(
                        team,
                        new() { artsDrawIntervalLevel = draw },
                        StatusIconType.ArtsCardDrawSpeedUp,
                        Localization.Id.DopLinkBonusArtsDrawLevelUp
                    );
            }
        }
        // Cleared before the event: handlers find 0 points and must take the bonus from the
        // argument.
        dopChainablePhaseTimer = dopChainPoint = 0;
        onResetDopChainPoint?.Invoke(energy);
    }

    private void Extend(int addend)
    {
        if (!IsChainable)
            return;
        AddDopChainPoint(addend);
        ResetDopChainablePhaseTimer();
    }

    /// <summary>The effect has no time limit and belongs to no ability.</summary>
    private void Give(TeamManager team, CharaStatusPack.SStatus status, StatusIconType icon, Localization.Id text)
    {
        var element = new VariationElement
        {
            status = status,
            groupFlag = BonusGroup,
            abilityOwnerTeam = team,
            abilityOwnerChara = team.activeChara,
            iconUid = team.uid,
        };
        // A refused effect gets no icon and no pop-up. The icon shares the element's uid.
        if (!team.status.variationMgr.AddElement(element, team.activeCharaIndex, combinableCount: -1))
            return;
        var mark = new SStatusIcon(StatusIconKind.Variation, (int)icon, uid: element.iconUid);
        team.status.AddStatusIcon(team.activeCharaIndex, mark);
        battle.presentation.PlayAbilityPopUp(team, team.activeCharaIndex, text, isGood: true, mark);
    }
}
