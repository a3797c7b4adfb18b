/*
 * Keeps the ailments and enhancements of one team and its characters in slots indexed by kind, and
 * turns their changes into status icons and ability triggers. The Add methods fill a slot or
 * overwrite what it holds, Update lets time run, and ending a condition early only marks it;
 * ClearExpired then empties the ended slots. ActivateAilmentTrigger compares the ailment slots
 * with the snapshot taken by SaveBeforAilments. Enhancements have no part in that snapshot, and
 * ClearExpired reports their end itself.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;
using Vortan.Battle.Formulas;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Conditions;

/// <summary>Why a condition ended before its time. The system may end what abilities may not.</summary>
public enum ForceExpireCause
{
    None,
    /// <summary>
    /// Gets past canForceExpire, and an enhancement ended this way sets off no EnhancementExpired
    /// trigger.
    /// </summary>
    System,
    User,
}

/// <summary>One lasting condition. A new one of the same kind replaces it only if it is at least as strong and lasting.</summary>
public sealed class ConditionElement(int rank, int timeCount, bool canForceExpire = true)
{
    /// <summary>Strength, 0 to 2.</summary>
    public int rank { get; private set; } = rank;

    /// <summary>Seconds of battle time, or uses of a counted enhancement; -1 lasts for ever.</summary>
    public int timeCount { get; private set; } = timeCount;
    /// <summary>
    /// A float, because Update may scale an ailment's time by a fraction. For a counted enhancement
    /// it holds the uses so far.
    /// </summary>
    public float elapsedTimeCount { get; internal set; }
    public bool canForceExpire { get; private set; } = canForceExpire;
    public ForceExpireCause forceExpiredCause { get; private set; }

    /// <summary>Slip damage grows with the sender's level.</summary>
    public int senderLevel { get; set; } = 1;

    /// <summary>For sealed slots: which.</summary>
    public int param { get; internal set; }

    /// <summary>
    /// A timeCount of 0 is used up at once; a negative one never is.
    /// </summary>
    public bool IsUsedUp => timeCount >= 0 && elapsedTimeCount >= timeCount;

    public bool IsExpired() => forceExpiredCause != ForceExpireCause.None || IsUsedUp;

    public bool ForceExpire(ForceExpireCause cause)
    {
        if (cause != ForceExpireCause.System && !canForceExpire)
            return false;
        // Only a mark: the element keeps its slot until ClearExpired, and a later call replaces
        // the cause.
        forceExpiredCause = cause;
        return true;
    }

    /// <param name="isTeams">What the team has stays as removable as it was.</param>
    public bool OverWrite(ConditionElement other, bool isTeams = false)
    {
        // Rank decides first, then the full timeCount, not what is left of it. Rank 2 for 5
        // replaces rank 1 for 20, but a stored rank 1 for 20 refuses rank 1 for 10 even with 1
        // left. Equal values pass, which starts the time anew.
        if (other.rank < rank || (other.rank == rank && other.timeCount < timeCount))
            return false;
        rank = other.rank;
        timeCount = other.timeCount;
        canForceExpire = isTeams ? canForceExpire : other.canForceExpire;
        senderLevel = other.senderLevel;
        // The stored object lives on, so its clock and any mark of an early end must be reset, or
        // the new condition could count as expired at once.
        elapsedTimeCount = 0;
        forceExpiredCause = ForceExpireCause.None;
        return true;
    }
}

/// <summary>
/// The ailments and enhancements of one team and of each of its characters. A slot holds at most one condition of its
/// kind. Ended ones stay until the next phase clears them, so that everything in a phase sees the same conditions.
/// </summary>
public sealed class ConditionVariationManager(int charaCount, TeamStatus ownerStatus)
{
    private const int AilmentNum = (int)CharacterAilment._Num,
        ExtraNum = (int)CharacterExtraAilment._Num,
        TeamNum = (int)TeamAilment._Num,
        EnhancementNum = (int)CharacterEnhancement._Num;

    private readonly Slots[] ailmentForCharacters = Slots.PerCharacter(charaCount, AilmentNum);
    private readonly Slots[] extraAilmentForCharacters = Slots.PerCharacter(charaCount, ExtraNum);
    private readonly Slots ailmentForTeam = new(TeamNum, isTeams: true);
    private readonly Slots[] enhancementsForCharacters = Slots.PerCharacter(charaCount, EnhancementNum);
    private readonly Slots enhancementsForTeam = new((int)TeamEnhancement._Num, isTeams: true);
    /// <summary>
    /// Triggers are emitted from this list only after all slots have been compared, so the
    /// abilities they set off can't alter the comparison midway.
    /// </summary>
    private readonly List<(int CharaIndex, AbilityTrigger Trigger, int Param)> changes = [];
    private readonly List<(int CharaIndex, CharacterEnhancement Type, ForceExpireCause Cause)> expired = [];

    private TeamManager Team => ownerStatus.teamManager;

    public bool AddAilment(CharacterAilment type, ConditionElement elem, int targetCharaIndex)
    {
        if (!CanReceive(targetCharaIndex))
            return false;
        var slots = ailmentForCharacters[targetCharaIndex];
        // Read before Put, which may change the stored object in place and so lose the rank its
        // icon was made with.
        var old = slots[(int)type]?.rank;
        if (!slots.Put((int)type, elem))
            return false;
        if (old is { } rank)
            ownerStatus.RemoveStatusIcon(targetCharaIndex, StatusIconKind.Ailment, (int)type, rank);
        // When rank 2 replaces rank 0, the rank 0 icon has gone above and the rank 2 icon goes to
        // the front here. A refused ailment leaves the icons as they were.
        ownerStatus
            .varCharaStatus[targetCharaIndex]
            .statusIcons.Insert(0, new SStatusIcon(StatusIconKind.Ailment, (int)type, elem.rank) { isNew = true });
        return true;
    }

    public bool AddAilment(CharacterExtraAilment type, ConditionElement elem, int targetCharaIndex)
    {
        if (!CanReceive(targetCharaIndex) || !extraAilmentForCharacters[targetCharaIndex].Put((int)type, elem))
            return false;
        // Forbidding the main ability also cancels the one of the active character; for the others
        // only the slot is filled. Extra ailments get no status icon here.
        if (IsForbiddenMainAbility(type) && targetCharaIndex == Team.activeCharaIndex)
            ownerStatus.gauges.CancelActiveCharaMainAbility();
        return true;
    }

    public bool AddAilment(TeamAilment type, ConditionElement elem)
    {
        if (!ailmentForTeam.Put((int)type, elem))
            return false;
        // Runs only once Put has accepted the ailment, also when it replaced an older one. A kind
        // without a case, such as ClosedCard, just fills its slot.
        switch (type)
        {
            case TeamAilment.ForbiddenChange:
                Team.CancelCharaChangeReservation();
                break;
            case TeamAilment.SealedSlot:
                // Put keeps the old object when it overwrites, so elem may not be what the slot
                // holds, and param must go on the stored one.
                var stored = ailmentForTeam[(int)type]!;
                // Ranks 0 to 2 pass 1 to 3. OverWrite doesn't take param over, so a replacement
                // needs this step too.
                stored.param = DamageExpressions.GenerateSealedCardFlag(Team.battleRandomObj, stored.rank + 1);
                break;
            case TeamAilment.SealedArts_Strike:
                CancelReservationByArtsType(ArtsType.Strike);
                break;
            case TeamAilment.SealedArts_Shot:
                CancelReservationByArtsType(ArtsType.Shot);
                break;
            case TeamAilment.SealedArts_Extra:
                CancelReservationByArtsType(ArtsType.Extra);
                break;
            case TeamAilment.SealedArts_Special:
                CancelReservationByArtsType(ArtsType.Special);
                break;
        }
        return true;
    }

    /// <summary>A counted enhancement must be used up before it can be given again.</summary>
    public bool AddEnhancement(CharacterEnhancement type, ConditionElement elem, int targetCharaIndex) =>
        CanReceive(targetCharaIndex)
        && !(type.IsCountEnhancement() && enhancementsForCharacters[targetCharaIndex][(int)type] != null)
        && enhancementsForCharacters[targetCharaIndex].Put((int)type, elem);

    public bool AddEnhancement(TeamEnhancement type, ConditionElement elem) => enhancementsForTeam.Put((int)type, elem);

    /// <summary>
    /// True if at least one ailment took the mark. Extra ailments have slots of their own and are
    /// not touched.
    /// </summary>
    public bool ForceExpireCharaAilment(int charaIndex, ForceExpireCause cause) =>
        IsValid(charaIndex) && ailmentForCharacters[charaIndex].ForceExpire(cause);

    public bool ForceExpireCharaAilment(int charaIndex, CharacterAilment type, ForceExpireCause cause) =>
        Of(ailmentForCharacters, charaIndex, (int)type)?.ForceExpire(cause) ?? false;

    public bool ForceExpireCharaAilment(int charaIndex, CharacterExtraAilment type, ForceExpireCause cause) =>
        Of(extraAilmentForCharacters, charaIndex, (int)type)?.ForceExpire(cause) ?? false;

    /// <summary>
    /// Ends with the cause User, so ailments whose canForceExpire is off stay.
    /// </summary>
    public bool ForceExpireTeamAilment() => ailmentForTeam.ForceExpire(ForceExpireCause.User);

    public bool ForceExpireCharaEnhancement(int charaIndex, ForceExpireCause cause) =>
        IsValid(charaIndex) && enhancementsForCharacters[charaIndex].ForceExpire(cause);

    public bool ForceExpireCharaEnhancement(int charaIndex, CharacterEnhancement type, ForceExpireCause cause) =>
        Of(enhancementsForCharacters, charaIndex, (int)type)?.ForceExpire(cause) ?? false;

    public bool HasAnyAilment(int charaIndex) => IsValid(charaIndex) && ailmentForCharacters[charaIndex].Any;

    /// <summary>
    /// Still counts a counted enhancement after its last use, until ClearExpired; GetEnhancement
    /// already hides it.
    /// </summary>
    public bool HasAnyEnhancement(int charaIndex) => IsValid(charaIndex) && enhancementsForCharacters[charaIndex].Any;

    public bool HasAilment(CharacterAilment type, int charaIndex) => GetAilment(type, charaIndex) != null;

    public bool HasAilment(TeamAilment type) => GetAilment(type) != null;

    /// <summary>Either of the two kinds that forbid the main ability counts for both.</summary>
    public bool HasAilment(CharacterExtraAilment type, int charaIndex) =>
        IsForbiddenMainAbility(type)
            ? GetAilment(CharacterExtraAilment.ForbiddenMainAbility, charaIndex) != null
                || GetAilment(CharacterExtraAilment.Penalty_ForbiddenMainAbility, charaIndex) != null
            : GetAilment(type, charaIndex) != null;

    /// <summary>
    /// Gives null for a character or kind out of range as well as for an empty slot. An ended
    /// ailment is still returned until ClearExpired.
    /// </summary>
    public ConditionElement? GetAilment(CharacterAilment type, int charaIndex) => Of(ailmentForCharacters, charaIndex, (int)type);

    public ConditionElement? GetAilment(CharacterExtraAilment type, int charaIndex) => Of(extraAilmentForCharacters, charaIndex, (int)type);

    public ConditionElement? GetAilment(TeamAilment type) => ailmentForTeam[(int)type];

    public bool HasEnhancement(CharacterEnhancement type, int charaIndex) => GetEnhancement(type, charaIndex) != null;

    public bool HasEnhancement(TeamEnhancement type) => enhancementsForTeam[(int)type] != null;

    /// <summary>A counted enhancement is gone with its last use; others hold until the phase clears them.</summary>
    public ConditionElement? GetEnhancement(CharacterEnhancement type, int charaIndex) =>
        Of(enhancementsForCharacters, charaIndex, (int)type) is { } element && !(type.IsCountEnhancement() && element.IsExpired())
            ? element
            : null;

    public bool UseCountEnhancement(CharacterEnhancement type, int charaIndex, int useCount = 1)
    {
        if (!type.IsCountEnhancement() || Of(enhancementsForCharacters, charaIndex, (int)type) is not { IsUsedUp: false } element)
            return false;
        // With timeCount 3, the first use makes this 1 and sets the icon's count to 2. The slot is
        // emptied later, by ClearExpired.
        element.elapsedTimeCount += useCount;
        ownerStatus.SetStatusIconCount(
            charaIndex,
            StatusIconKind.Enhancement,
            (int)type,
            element.timeCount - (int)element.elapsedTimeCount
        );
        return true;
    }

    /// <summary>
    /// Empties the slots of ended conditions and takes their icons away. The end of an ailment is
    /// not reported here: ActivateAilmentTrigger finds the slot empty and compares it with the
    /// snapshot.
    /// </summary>
    public void ClearExpired()
    {
        for (var i = 0; i < charaCount; i++)
        {
            for (var type = AilmentNum - 1; type >= 0; type--)
                if (ailmentForCharacters[i].TakeExpired(type) is { } ended)
                    ownerStatus.RemoveStatusIcon(i, StatusIconKind.Ailment, type, ended.rank);
            for (var type = ExtraNum - 1; type >= 0; type--)
                extraAilmentForCharacters[i].TakeExpired(type);
        }
        for (var type = TeamNum - 1; type >= 0; type--)
            ailmentForTeam.TakeExpired(type);

        expired.Clear();
        for (var i = 0; i < charaCount; i++)
        for (var type = EnhancementNum - 1; type >= 0; type--)
            if (enhancementsForCharacters[i].TakeExpired(type) is { } ended)
            {
                ownerStatus.RemoveStatusIcon(i, StatusIconKind.Enhancement, type, ended.rank);
                expired.Add((i, (CharacterEnhancement)type, ended.forceExpiredCause));
            }
        enhancementsForTeam.TakeExpired(0);
        // Emitted only after the slots have been cleared, so the abilities set off here don't find
        // the ended conditions still in place.
        foreach (var (charaIndex, type, cause) in expired)
            if (cause != ForceExpireCause.System)
                Emit(AbilityTrigger.EnhancementExpired, (int)type, charaIndex);
    }

    /// <summary>Reports what has begun and ended since the last <see cref="SaveBeforAilments"/>.</summary>
    public void ActivateAilmentTrigger()
    {
        changes.Clear();
        for (var i = 0; i < charaCount; i++)
        {
            for (var type = AilmentNum - 1; type >= 0; type--)
                Note(i, ailmentForCharacters[i], type, ailmentForCharacters[i][type] != null, type);
            // HasAilment merges the two kinds that forbid the main ability, so when the first of
            // them begins, both report: AilmentNum + 1, then AilmentNum + 0.
            for (var type = ExtraNum - 1; type >= 0; type--)
                Note(i, extraAilmentForCharacters[i], type, HasAilment((CharacterExtraAilment)type, i), AilmentNum + type);
        }
        // One range of numbers serves all three groups: character ailments from 0, extra ones from
        // AilmentNum, team ones from AilmentNum + 4. SealedSlot, 3, is thus AilmentNum + 7. A
        // team's change is reported for its active character.
        for (var type = TeamNum - 1; type >= 0; type--)
            Note(Team.activeCharaIndex, ailmentForTeam, type, ailmentForTeam[type] != null, AilmentNum + ExtraNum + type);
        foreach (var (charaIndex, trigger, param) in changes)
            Emit(trigger, param, charaIndex);
    }

    /// <summary>
    /// What changed before this call is no longer reported, so the report on the last span must
    /// come first.
    /// </summary>
    public void SaveBeforAilments()
    {
        for (var i = 0; i < charaCount; i++)
        {
            ailmentForCharacters[i].Save();
            extraAilmentForCharacters[i].Save();
            // Must follow Save, which fills WasActive from the bare slots. ActivateAilmentTrigger
            // compares with the merged answer of HasAilment, so that is stored here; otherwise,
            // with one forbidding kind present, the other would look newly begun in each report.
            for (var type = 0; type < ExtraNum; type++)
                extraAilmentForCharacters[i].WasActive[type] = HasAilment((CharacterExtraAilment)type, i);
        }
        ailmentForTeam.Save();
    }

    /// <summary>Lets time pass. A character's ailments may run faster or slower.</summary>
    public void Update(int deltaTimeCount, Func<int, CharacterAilment, int> progressRisePermyriad)
    {
        for (var i = 0; i < charaCount; i++)
        {
            // A rise of 5000 permyriad makes 1 second count as 1.5; -10000 stops the clock. The
            // callback is asked only for ailments the character has.
            for (var type = 0; type < AilmentNum; type++)
                if (ailmentForCharacters[i][type] is { } ailment)
                    ailment.elapsedTimeCount += (progressRisePermyriad(i, (CharacterAilment)type) / 10000f + 1) * deltaTimeCount;
            extraAilmentForCharacters[i].Pass(deltaTimeCount, ExtraNum);
            // Stops before the counted kinds, whose elapsedTimeCount holds uses; letting time pass
            // there would use them up.
            enhancementsForCharacters[i].Pass(deltaTimeCount, (int)CharacterEnhancement.Count_AntiDebuffAndAilment);
        }
        ailmentForTeam.Pass(deltaTimeCount, TeamNum);
        enhancementsForTeam.Pass(deltaTimeCount, 1);
    }

    /// <summary>
    /// The type is looked up through the deck index that a hand slot holds, while the cancelling
    /// goes by the slot itself.
    /// </summary>
    private void CancelReservationByArtsType(ArtsType type)
    {
        var team = ownerStatus.varTeamStatus;
        for (var slot = 0; slot < team.artsCardHandIndexes.Length; slot++)
            if (team.GetCardDeckArtsType(team.artsCardHandIndexes[slot], useOverride: false) == type)
                Team.arts.CancelReservationBySlotIndex(slot);
    }

    /// <summary>
    /// A replaced condition reports AilmentActivate again, without AilmentExpired before it. One
    /// that both began and was cleared since the snapshot reports nothing, being active neither
    /// then nor now.
    /// </summary>
    private void Note(int charaIndex, Slots slots, int type, bool isActive, int param)
    {
        if (isActive && (!slots.WasActive[type] || slots.IsOverWrite[type]))
            changes.Add((charaIndex, AbilityTrigger.AilmentActivate, param));
        else if (!isActive && slots.WasActive[type])
            changes.Add((charaIndex, AbilityTrigger.AilmentExpired, param));
    }

    private void Emit(AbilityTrigger trigger, int param, int charaIndex) =>
        Team.battle.abilityMediator.EmitActivateTrigger(trigger, param, Team, Team.GetCharacter(charaIndex));

    private bool IsValid(int charaIndex) => charaIndex >= 0 && charaIndex < charaCount;

    /// <summary>
    /// Dead characters are refused in Dop modes only; elsewhere they can still receive conditions.
    /// </summary>
    private bool CanReceive(int charaIndex) =>
        IsValid(charaIndex) && !(Team.battle.IsDopMode && ownerStatus.varCharaStatus[charaIndex].isDead);

    /// <summary>
    /// Checks the character; the indexer of Slots checks the kind.
    /// </summary>
    private ConditionElement? Of(Slots[] slots, int charaIndex, int type) => IsValid(charaIndex) ? slots[charaIndex][type] : null;

    private static bool IsForbiddenMainAbility(CharacterExtraAilment type) =>
        type is CharacterExtraAilment.ForbiddenMainAbility or CharacterExtraAilment.Penalty_ForbiddenMainAbility;

    /// <summary>One place per kind, and what stood there when the last phase reported.</summary>
    private sealed class Slots(int count, bool isTeams = false)
    {
        private readonly ConditionElement?[] elements = new ConditionElement?[count];

        [NotState("follows from the elements")]
        public bool[] WasActive { get; } = new bool[count];

        /// <summary>
        /// Set when Put overwrites a condition and cleared by Save. It lets Note see a change that
        /// leaves the slot filled before and after.
        /// </summary>
        [NotState("follows from the elements")]
        public bool[] IsOverWrite { get; } = new bool[count];
        public ConditionElement? this[int type] => type >= 0 && type < elements.Length ? elements[type] : null;
        public bool Any => Array.Exists(elements, e => e != null);

        public static Slots[] PerCharacter(int charaCount, int count) => [.. Enumerable.Range(0, charaCount).Select(_ => new Slots(count))];

        /// <summary>
        /// False for a kind out of range or when OverWrite refuses. An ended condition still in its
        /// slot counts as stored, so it can turn a weaker one away until ClearExpired.
        /// </summary>
        public bool Put(int type, ConditionElement element)
        {
            if (type < 0 || type >= elements.Length)
                return false;
            // An empty slot keeps the caller's object itself, so each call needs its own
            // ConditionElement; one object in two slots would share its clock.
            if (elements[type] is not { } stored)
                elements[type] = element;
            else if (stored.OverWrite(element, isTeams))
                IsOverWrite[type] = true;
            else
                return false;
            return true;
        }

        /// <summary>
        /// Hands back the element it removes, because ClearExpired still needs its rank and cause.
        /// </summary>
        public ConditionElement? TakeExpired(int type)
        {
            if (elements[type] is not { } element || !element.IsExpired())
                return null;
            elements[type] = null;
            return element;
        }

        public bool ForceExpire(ForceExpireCause cause)
        {
            var any = false;
            // The right side of |= runs even when any is already true, so every element gets the
            // mark; with || the loop would stop marking after the first success.
            foreach (var element in elements)
                any |= element != null && element.ForceExpire(cause);
            return any;
        }

        public void Pass(int time, int kinds)
        {
            for (var type = 0; type < kinds; type++)
                if (elements[type] is { } element)
                    element.elapsedTimeCount += time;
        }

        public void Save()
        {
            for (var type = 0; type < elements.Length; type++)
                WasActive[type] = elements[type] != null;
            Array.Clear(IsOverWrite);
        }
    }
}
