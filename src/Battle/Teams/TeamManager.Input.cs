using System.Buffers.Binary;
using System.Security.Cryptography;
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;

namespace Vortan.Battle.Teams;

// What the player asks for between two phases, and the record of it that travels.
public sealed partial class TeamManager
{
    private static readonly string?[] stepNames = [null, "FrontStep", "LeftStep", "RightStep", "BackStep"];

    private uint currentTirggerFlag;

    public Vector2 requestMove { get; private set; }
    public bool canMove { get; set; } = true;
    public bool canReserveMainAbility { get; set; } = true;
    public bool canReserveRisingRush { get; set; } = true;

    /// <summary>The step that the body has already begun, so that the phase does not begin it again.</summary>
    internal string? lastPlayTriggerAction { get; private set; }

    /// <summary>What this team looked like after the last phase, in eight bytes; both machines compare it.</summary>
    internal ulong prevCalcuratedStatusHash { get; private set; }

    public void MoveChara(Vector2 vec) => requestMove = vec;

    /// <summary>What hands can do now. Where not everything goes, cards and buttons rest too.</summary>
    public void LimitTo(Trigger.Flag triggers)
    {
        status.varTeamStatus.triggerMaskFlag = triggers;
        var isFree = triggers == Trigger.Flag.All;
        arts.reservationMaskFlag = isFree ? ReservationMaskFlag.All : 0;
        canReserveMainAbility = canReserveRisingRush = canReserveCharaChange = isFree;
        if (isFree)
            return;
        arts.CancelReservation();
        CancelCharaChangeReservation();
    }

    public void RequestActionTrigger(Trigger.Type trigger)
    {
        if (battle.currentFlowRole != FlowRole.Round || !Trigger.IsTriggerable(trigger, status.varTeamStatus.triggerMaskFlag))
            return;
        currentTirggerFlag |= Trigger.TypeToFlag(trigger);
        onReceiveTriggerRequest?.Invoke(trigger);
        activeChara.kelvoEngine.AddTrigger(trigger);
    }

    /// <summary>For previews: plays this kind of card next, without cards or energy.</summary>
    public void LaunchArts(ArtsType type)
    {
        const int Plenty = 100;
        status.varTeamStatus.artsCardDeckTypeOverridden[0] = type;
        status.gauges.AddEnergy(Plenty);
        arts.ReserveArtsType(type);
    }

    /// <summary>Some opponents have none.</summary>
    public bool hasMainAbility => activeChara.charaMaster.main_ability_id >= 0;

    public void OnClickMainAbilityButton()
    {
        if (canReserveMainAbility && hasMainAbility)
            status.gauges.ReserveActiveCharaMainAbility();
    }

    public bool CanUseRisingRush() => status.varTeamStatus.risingRushBallFlag == VarTeamStatus.AllRisingRushBalls;

    public void OnStartRisingRush()
    {
        if (
            battle.currentFlowRole == FlowRole.Round
            && canReserveRisingRush
            && !status.activeCharaVarStatusRef.isDead
            && CanUseRisingRush()
        )
            status.varTeamStatus.isRisingRushReserved = true;
    }

    public void CancelRisingRushReservation() => status.varTeamStatus.isRisingRushReserved = false;

    internal void InvokeRisingRush()
    {
        CancelRisingRushReservation();
        status.varTeamStatus.risingRushBallFlag = 0;
        status.varTeamStatus.risingRushActivatedCount++;
    }

    internal void InvokeMainAbility(bool playCutin, Action? onFinishCutIn)
    {
        status.gauges.UseMainAbility(activeCharaIndex);
        if (playCutin)
            battle.presentation.PlayMainAbilityCutin(activeChara, onFinishCutIn);
        else
            onFinishCutIn?.Invoke();
        battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.MainAbilityButton, -1, this, activeChara);
        battle.abilityMediator.AddLateAbilityTrigger(AbilityTrigger.Late_MainAbilityButton, -1, this, activeChara);
    }

    /// <summary>Reservations stay until they are used or cancelled; triggers count once.</summary>
    internal void GetSequenceInput(out PhaseInput input)
    {
        input = new PhaseInput
        {
            triggers = currentTirggerFlag | SwipeDir.TypeToFlag(SwipeDir.GetDirection(canMove ? requestMove : Vector2.Zero)),
            changeIndex = reservedCharaIndexToChange,
            ability = status.gauges.isActiveCharaMainAbilityReserved,
            risingRush = status.varTeamStatus.isRisingRushReserved,
        };
        currentTirggerFlag = 0;
        AddDopInput(ref input);
        input.reserves.SetList(arts.reservedInfo);
        Sign(ref input);
    }

    /// <summary>Puts in what this machine believes about both teams.</summary>
    internal void Sign(ref PhaseInput input)
    {
        // Partners do not compare it, and their messages are long enough.
        if (battle.IsDopMode)
            return;
        input.ownHash = prevCalcuratedStatusHash;
        input.opponentHash = OpponentTeam.prevCalcuratedStatusHash;
    }

    internal string? TakeLastPlayTriggerAction()
    {
        var played = lastPlayTriggerAction;
        lastPlayTriggerAction = null;
        return played;
    }

    internal void OnEndTapClash() => currentTirggerFlag &= ~Trigger.TypeToFlag(Trigger.Type.Attack);

    internal void OnEndContest() => currentTirggerFlag = 0;

    internal void CalcStatusHash()
    {
        Span<byte> record = stackalloc byte[14],
            digest = stackalloc byte[MD5.HashSizeInBytes];
        var team = status.varTeamStatus;
        WriteStatusRecord(record, team.artsCardHandIndexes, team.energy, team.vanish, activeCharaFormIndex, team.risingRushBallFlag);
        MD5.HashData(record, digest);
        ulong hash = 0;
        for (var i = 0; i < digest.Length; i += 2)
            hash |= (ulong)digest[i] << (i * 4);
        prevCalcuratedStatusHash = hash;
    }

    internal static void WriteStatusRecord(Span<byte> record, ReadOnlySpan<int> hand, float energy, float vanish, int formIndex, int balls)
    {
        for (var i = 0; i < 4; i++)
            record[i] = (byte)hand[i];
        BinaryPrimitives.WriteInt16LittleEndian(record[4..], (short)(int)energy);
        BinaryPrimitives.WriteInt16LittleEndian(record[6..], (short)(int)vanish);
        BinaryPrimitives.WriteInt16LittleEndian(record[8..], (short)formIndex);
        BinaryPrimitives.WriteInt32LittleEndian(record[10..], balls);
    }

    private void OnCharacterReceivedDamage(HitResult.Type hitResult)
    {
        if (hitResult != HitResult.Type.Hit)
            return;
        arts.CancelReservation();
        CancelRisingRushReservation();
        CancelDopReservation(Coop.DopAction.Cover);
        CancelDopReservation(Coop.DopAction.Provocation);
    }

    /// <summary>
    /// A step begins as soon as it is asked for; the phase only confirms it. Once is enough: a phase that waits for the bodies
    /// to rest would never end.
    /// </summary>
    private void UpdateTrigger()
    {
        if (!isLocalTeam || currentTirggerFlag == 0 || lastPlayTriggerAction != null || deltaTime <= 0 || battle.IsContestActive)
            return;
        if (
            arts.HasReservedArts()
            || activeChara.isActionInProgress
            || (battle.sequenceManager.HasReservedAction(this) && !battle.sequenceManager.IsDamageStart)
        )
            return;
        for (var type = Trigger.Type.FrontStep; type <= Trigger.Type.BackStep; type++)
        {
            if ((currentTirggerFlag & Trigger.TypeToFlag(type)) == 0)
                continue;
            lastPlayTriggerAction = stepNames[(int)type];
            activeChara.PlayAction(stepNames[(int)type]!, "", isForce: false);
            return;
        }
    }
}
