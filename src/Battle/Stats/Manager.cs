/*
 * Counts what a team does in battle and answers questions about the totals. Counts and situation
 * bits gather in a phase log. ConfirmPhaseLog adds it to the totals kept under that exact set of
 * bits, and ClearPhaseLog must empty it before the next phase, or the same counts go in twice.
 * GetCount sums the stored sets that contain the asked bits, and Evaluator compares such a sum
 * with a value.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Stats;

public enum Counter
{
    _Invalid = -1,
    ProgressedTimeCount,
    SideMove,
    FrontMove,
    BackMove,
    SideStep,
    FrontStep,
    BackStep,
    StyleAction,
    CharaChange,
    CoverChange,
    NormalAttackStart,
    NormalAttack,
    StrikeArtsStart,
    StrikeArtsAttack,
    ShotArtsStart,
    ShotArtsAttack,
    SpecialArtsStart,
    SpecialArtsAttack,
    ExtraArtsStart,
    ExtraArtsAttack,
    UltimateArtsStart,
    UltimateArtsAttack,
    RisingRushStart,
    RisingRushFinish,
    RisingRushFinishDefense,
    ChangeSpecial,
    MainAbility,
    Down,
    SentDamage,
    ReceivedDamage,
    ReceivedHitDamage,
    ReceivedCertainDamage,
    ReceivedCertainRestoration,
    ReceivedCharacterAilment,
    ReceivedTeamAilment,
    DokabakiWin,
    DodgeSucceeded,
    DopDokabakiFinish,
    DopProvocation,
    DopCover,
    _Num,
}

/// <summary>
/// The numbers are bit positions in a ulong, so they must stay below 64. Each form range has ten
/// places, 40 to 49 and 50 to 59.
/// </summary>
public enum Situation
{
    FirstAttack,
    AttackSucceeded,
    CriticalAttack,
    OpponentDown,
    OpponentDownAndFinish,
    OpponentReceivedAilment,
    Advantage,
    Disadvantage,
    InNormalMode,
    InRisingRush,
    Finish,
    OwnTeamCharaForm0 = 40,
    AnotherTeamCharaForm0 = 50,
}

/// <summary>
/// The runtime repeats the single field _Num times, here 40, so a log is a plain value: assigning
/// it copies all counts, and default zeroes them.
/// </summary>
[InlineArray((int)Counter._Num)]
public struct SLog
{
    private int first;
}

/// <summary>
/// What a team did, counted by the situations in which it did it. A phase is counted once both machines agree on it.
/// </summary>
public sealed class Manager
{
    private readonly Dictionary<ulong, SLog> logs = new(128);
    private SLog phaseLog;
    private ulong phaseSituationFlag;

    public SCharacterAilmentValue attachedAilmentCount;
    public int[] attachedTeamAilmentCount { get; } = new int[(int)TeamAilment._Num];
    public int risingRushSentDamageMax { get; private set; }

    public Manager() { }

    /// <summary>A frozen copy for the result screens.</summary>
    public Manager(Manager other)
    {
        logs = new Dictionary<ulong, SLog>(other.logs);
        attachedAilmentCount = other.attachedAilmentCount;
        other.attachedTeamAilmentCount.CopyTo(attachedTeamAilmentCount, 0);
        risingRushSentDamageMax = other.risingRushSentDamageMax;
    }

    public void ClearLog()
    {
        logs.Clear();
        phaseLog = default;
    }

    public void ClearPhaseLog()
    {
        phaseLog = default;
        phaseSituationFlag = 0;
    }

    public void AddPhaseLog(Counter counter, int count)
    {
        if (counter != Counter._Invalid)
            phaseLog[(int)counter] += count;
    }

    public void AddPhaseSituationFlag(Situation situation) => phaseSituationFlag |= MakeFlag((int)situation);

    public void AddPhaseSituationFlag(ulong flag) => phaseSituationFlag |= flag;

    public int GetCurrentPhaseLogCount(Counter counter) => phaseLog[(int)counter];

    public void ConfirmPhaseLog()
    {
        // A set of situations met for the first time gets a zeroed log. The ref points into the
        // dictionary, so the additions land in the stored entry; logs must not grow while it is in
        // use.
        ref var log = ref CollectionsMarshal.GetValueRefOrAddDefault(logs, phaseSituationFlag, out _);
        for (var i = 0; i < (int)Counter._Num; i++)
            log[i] += phaseLog[i];
    }

    /// <summary>The sum over all phases that had every one of the situations.</summary>
    public int GetCount(Counter counter, ulong situationFlag = 0)
    {
        var sum = 0;
        // Extra bits in the key do no harm: a key with bits 1 and 8 matches a flag of bit 1, but
        // not one of bits 1 and 2. A flag of 0 matches every entry.
        foreach (var (key, log) in logs)
            if ((key & situationFlag) == situationFlag)
                sum += log[(int)counter];
        return sum;
    }

    public int GetCount(ulong counterFlag, ulong situationFlag)
    {
        var sum = 0;
        for (var counter = Counter.ProgressedTimeCount; counter < Counter._Num; counter++)
            if ((counterFlag & MakeFlag((int)counter)) != 0)
                sum += GetCount(counter, situationFlag);
        return sum;
    }

    public void UpdateRisingRushSentDamageMax(int damage) => risingRushSentDamageMax = Math.Max(risingRushSentDamageMax, damage);

    /// <summary>
    /// bitPos must lie in 0 to 63, because the shift uses only its low six bits: 64 would give bit
    /// 0 again.
    /// </summary>
    public static ulong MakeFlag(int bitPos) => 1UL << bitPos;

    /// <summary>
    /// Forms 2 and 0 outside a rising rush give bits 42, 50 and 8. Form indexes beyond 0 to 9 are
    /// clamped, so they can't spill into the neighbouring range.
    /// </summary>
    public static ulong MakeSituationFlag(ConditionFlag condition, int formIndex, int opponentFormIndex) =>
        MakeFlag((int)Situation.OwnTeamCharaForm0 + Math.Clamp(formIndex, 0, 9))
        | MakeFlag((int)Situation.AnotherTeamCharaForm0 + Math.Clamp(opponentFormIndex, 0, 9))
        | MakeFlag((int)(condition.Has(Condition.RisingRushMode) ? Situation.InRisingRush : Situation.InNormalMode));
}

public static class Evaluator
{
    public enum Method
    {
        L,
        LE,
        E,
        GE,
        G,
    }

    public static bool Evaluate(Manager? manager, ulong counterFlag, ulong situationFlag, Method method, int value)
    {
        // Without a manager the answer is false for every method, even for L, where a count of 0
        // might have passed.
        if (manager == null)
            return false;
        var count = manager.GetCount(counterFlag, situationFlag);
        return method switch
        {
            Method.L => count < value,
            Method.LE => count <= value,
            Method.E => count == value,
            Method.GE => count >= value,
            Method.G => count > value,
            _ => false,
        };
    }
}
