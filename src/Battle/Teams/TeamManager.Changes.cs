/*
 * Brings another fighter or another form onto the field and keeps the order of those who wait. A
 * click only reserves a slot; the reservation travels with the phase's input, and the change
 * itself begins later through one of the start methods. These all meet in
 * StartCharaChangeByFormIndex, which swaps the bodies, then the order, and tells listeners and
 * abilities last, so that they see the finished state. The body that goes stays until Update finds
 * its exit action over. Slots and form indexes are different numbers and are converted at the
 * borders.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Teams;

// Who stands on the field: changes of characters and of their forms.
public sealed partial class TeamManager
{
    [Flags]
    public enum ChangeTargetMaskFlag
    {
        /// <summary>
        /// The values double as button numbers, which OnClickCharaButton tests as bits, so they
        /// can't be renumbered freely.
        /// </summary>
        Sub1 = 1,
        Sub2 = 2,
        All = 3,
    }

    /// <summary>
    /// By form index: bodies that go as soon as their action ends. Update clears the marks; Build
    /// sets the size.
    /// </summary>
    private bool[] leaving = [];

    /// <summary>The slot that a change is reserved for, -1 for none.</summary>
    public int reservedCharaIndexToChange { get; private set; } = -1;
    /// <summary>
    /// Holds back clicks only. ReserveCharaChange doesn't look at it, so code can still reserve.
    /// </summary>
    public bool canReserveCharaChange { get; set; } = true;
    public ChangeTargetMaskFlag changeMaskFlag { get; set; } = ChangeTargetMaskFlag.All;

    /// <summary>The slot that was active before the last change.</summary>
    public int beforCharacterIndex { get; private set; } = -1;

    public bool CanCharaChange(int charaIndex) =>
        !status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange) && !status.gauges.HasCoolTime(charaIndex);

    public void ReserveCharaChange(int charaIndex, bool force = false)
    {
        // Force passes over the cool time alone; a wrong slot or a knocked-out fighter is still
        // refused, without a message.
        if (
            charaIndex < 0
            || charaIndex >= charaCount
            || status.varCharaStatus[charaIndex].isDead
            || (!force && status.gauges.HasCoolTime(charaIndex))
        )
            return;
        reservedCharaIndexToChange = charaIndex;
    }

    public void CancelCharaChangeReservation() => reservedCharaIndexToChange = -1;

    /// <summary>Button 0 is the main ability, the others stand for the waiting fighters in their order.</summary>
    public void OnClickCharaButton(int buttonIndex)
    {
        if (buttonIndex == 0)
        {
            OnClickMainAbilityButton();
            return;
        }
        // With the mask at Sub2, button 1 gives 2 & 1 = 0 and is refused, while button 2 passes.
        // Buttons above 2 have no bit and are not masked.
        if (buttonIndex < 0 || buttonIndex >= teamFormIndexQueue.Length || (buttonIndex <= 2 && ((int)changeMaskFlag & buttonIndex) == 0))
            return;
        // A second click doesn't replace a reservation; that has to be cancelled first.
        if (reservedCharaIndexToChange >= 0 || !canReserveCharaChange || status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange))
            return;
        // The order holds form indexes, but a reservation names a slot.
        ReserveCharaChange(GetCharaIndexByFormIndex(teamFormIndexQueue[buttonIndex]));
    }

    public void StartCharaChange(
        int charaIndex,
        ChangeType type,
        bool playsActions,
        string? customEntryAction = null,
        string? customExitAction = null
    ) =>
        StartCharaChangeByFormIndex(
            GetCharacterFormIndex(charaIndex),
            type,
            playsActions,
            playsActions,
            customEntryAction,
            customExitAction
        );

    /// <param name="changeToForm">A position among the forms of the slot on the field.</param>
    public void CharaFormChange(int changeToForm, bool isReturn, bool isAction)
    {
        var slot = activeCharaIndex;
        var forms = charaFormInfo[slot].charaFormIndexes;
        if (changeToForm < 0 || changeToForm >= forms.Length)
            return;
        StartCharaChangeByFormIndex(forms[changeToForm], isReturn ? ChangeType.FormReturn : ChangeType.FormChange, isAction, isAction);
        var form = status.varCharaFormStatus[forms[changeToForm]];
        status.varCharaStatus[slot].formElapsedTime = 0;
        // Other return conditions need no time, so the old value is left alone.
        if (form.formReturnCond == FormReturnCondition.Time)
            status.varCharaStatus[slot].formReturnTime = form.formReturnCondParam;
    }

    /// <summary>The next fighter in the order replaces a knocked-out one.</summary>
    public void DeadCharaChange(bool entryAction)
    {
        // KeepOrder holds the living in front of the knocked-out, so place 1 is the next one able
        // to fight. If that one is down too, the change ends without effect.
        if (teamFormIndexQueue.Length > 1)
            StartCharaChangeByFormIndex(teamFormIndexQueue[1], ChangeType.Dead, entryAction, exitAction: false);
    }

    public void PlayChangeInAction()
    {
        activeChara.visible = true;
        activeChara.PlayAction("ChangeIn", "", isForce: true);
    }

    private void StartCharaChangeByFormIndex(
        int formIndex,
        ChangeType type,
        bool entryAction,
        bool exitAction,
        string? customEntryAction = null,
        string? customExitAction = null
    )
    {
        var slot = GetCharaIndexByFormIndex(formIndex);
        if (slot < 0)
            return;
        // Both are cleared before the checks below, so that a request that comes to nothing
        // doesn't stay reserved.
        status.gauges.ClearCoolTime(slot);
        reservedCharaIndexToChange = -1;
        IBattleCharacter before = activeChara,
            after = charaList[formIndex];
        if (after == before || status.varCharaStatus[slot].isDead)
            return;

        // An empty name plays nothing. A custom name wins over that of the type, but not over a
        // false flag.
        var (entry, exit) = ActionNames(type, after);
        entry = entryAction ? customEntryAction ?? entry : "";
        exit = exitAction ? customExitAction ?? exit : "";
        // Must be read before currentForm is set: in a form change both bodies share the slot, and
        // afterwards the slot would answer with the new form.
        var beforeForm = GetCharacterFormIndex(before.charaIndex);
        // This is a position within the slot, not a form index: with forms 3 and 4, form 4 gives
        // 1.
        if (before.charaIndex == slot)
            charaFormInfo[slot].currentForm = Array.IndexOf(charaFormInfo[slot].charaFormIndexes, formIndex);

        after.TakePlaceOf(before);
        // Finds the body through currentForm, so that has to be right by now.
        SetActiveChara(slot);
        if (exit != "")
            before.PlayAction(exit, "", isForce: true);
        // The mark of the newcomer is removed because it may still be on its way out from an
        // earlier change; Update would otherwise take it off the field.
        leaving[beforeForm] = true;
        leaving[formIndex] = false;
        // An entry shows its fighter at the right moment; covering fighters are there at once.
        after.visible = entry == "" || type is ChangeType.Cover or ChangeType.ExtraCover;
        if (entry != "")
            after.PlayAction(entry, "", isForce: true);

        // Comes before the listeners, who may read the order and the previous slot.
        KeepOrder(before, after, beforeForm, type);
        status.OnChangeActiveChara(before.charaIndex, slot, type);
        onChangeActiveChara?.Invoke(before, after, type);
        // A form change, or an entry with its own action, brings no common presentation.
        if (before.charaIndex != slot && customEntryAction == null)
            battle.presentation.OnChangeCharacter(this, before, after, type);
        if (type == ChangeType.ExtraCover && after.extraCoverInfo.isRescueChange)
        {
            status.varCharaStatus[slot].isRescueChange = true;
            battle.BroadcastEvent(new EventParam(EventType.RescueChange));
        }
        if (type is ChangeType.Cover or ChangeType.ExtraCover)
            statsMgr.AddPhaseLog(Stats.Counter.CoverChange, 1);
        // Last, since abilities may act at once on what they find.
        Report(before, after, type);
    }

    /// <summary>Others may have joined in for a moment.</summary>
    internal void ShowOnlyActiveChara()
    {
        foreach (var character in charaList)
            character.active = character == activeChara;
        activeChara.visible = true;
    }

    internal void SetActiveChara(int charaIndex)
    {
        // The body that was active before is not switched off here; callers see to that.
        activeCharaIndex = charaIndex;
        activeChara = GetCharacter(charaIndex)!;
        activeChara.active = true;
    }

    private static (string Entry, string Exit) ActionNames(ChangeType type, IBattleCharacter incoming) =>
        type switch
        {
            ChangeType.Normal => ("ChangeIn", "ChangeOut"),
            ChangeType.Cover => ($"CoverIn{incoming.coverChangeType}", $"CoverOut{incoming.coverChangeType}"),
            ChangeType.ExtraCover => (incoming.extraCoverInfo.entryActionName, incoming.extraCoverInfo.exitActionName),
            ChangeType.FormChange => ("FormChangeIn", "FormChangeOut"),
            ChangeType.FormReturn => ("FormReturnIn", "FormReturnOut"),
            _ => ("ChangeIn", ""),
        };

    /// <summary>The two fighters swap places in the order; knocked-out ones go to the end.</summary>
    private void KeepOrder(IBattleCharacter before, IBattleCharacter after, int beforeForm, ChangeType type)
    {
        var isFormChange = type is ChangeType.FormChange or ChangeType.FormReturn;
        // A form that runs out by itself must not cost the player what is already reserved. The
        // other changes drop cards and rush.
        if (type != ChangeType.FormReturn)
        {
            arts.CancelReservation();
            status.varTeamStatus.isRisingRushReserved = false;
        }
        status.gauges.CancelMainAbility(before.charaIndex);
        if (!isFormChange)
            beforCharacterIndex = before.charaIndex;

        var queue = teamFormIndexQueue;
        var afterForm = GetCharacterFormIndex(after.charaIndex);
        // This is -1 after a form change, as the new form is not in the order yet; then only the
        // front is replaced.
        var position = Array.IndexOf(queue, afterForm);
        if (type is ChangeType.Dead or ChangeType.Force)
        {
            // Finds the first knocked-out fighter among those waiting, or the end. In [0, 1, 2]
            // with 1 coming in, 2 moves up and 0 goes behind it: [1, 2, 0]. Had 2 been down
            // already, the result would be [1, 0, 2].
            var behind = 1;
            while (behind < queue.Length && !status.varCharaStatus[GetCharaIndexByFormIndex(queue[behind])].isDead)
                behind++;
            for (var i = position + 1; i < behind; i++)
                queue[i - 1] = queue[i];
            queue[behind - 1] = beforeForm;
        }
        else if (position >= 0)
            queue[position] = beforeForm;
        // Written last, because the lines above still need the old order. A plain swap of 0 for 2
        // turns [0, 1, 2] into [2, 1, 0].
        queue[0] = afterForm;
    }

    private void Report(IBattleCharacter before, IBattleCharacter after, ChangeType type)
    {
        var abilities = battle.abilityMediator;
        switch (type)
        {
            case ChangeType.FormChange or ChangeType.FormReturn:
                abilities.EmitActivateTrigger(AbilityTrigger.FormChangeOut, -1, this, before);
                abilities.EmitActivateTrigger(AbilityTrigger.FormChangeIn, -1, this, after);
                break;
            case ChangeType.Cover or ChangeType.ExtraCover:
                abilities.EmitActivateTrigger(AbilityTrigger.CoverChangeIn, -1, this, after);
                // Sent in the name of the other team, so that its own fighter's abilities can
                // answer the cover.
                abilities.EmitActivateTrigger(AbilityTrigger.OpponentCoverChanged, -1, OpponentTeam, OpponentTeam.activeChara);
                abilities.EmitActivateTrigger(
                    type == ChangeType.Cover ? AbilityTrigger.NormalCoverChangeIn : AbilityTrigger.ExtraCoverChangeIn,
                    -1,
                    this,
                    after
                );
                break;
        }
    }
}
