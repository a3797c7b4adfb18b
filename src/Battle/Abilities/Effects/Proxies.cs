/*
 * Runs other effects of the same ability by their numbers, as often as a parameter, a count or
 * luck decides. The subclasses work out what to run and how often, and then go through Repeat,
 * which finds each effect with Sibling and invokes its holder. Numbers in the data count from 1,
 * while Sibling takes indexes from 0, so every crossing between them needs the step of one.
 * AbilityEffect_CallEvent is the exception: it doesn't invoke the other effect but asks it for an
 * interim result.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Facts;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities.Effects;

/// <summary>
/// Lets other effects of the same ability act. Those wait for it with a trigger that never comes. An effect that leads back to
/// itself does not act again.
/// </summary>
public abstract class ProxyEffect : AbilityEffectBase
{
    [NonSerialized]
    private bool isRunning;

    /// <summary>Another effect of the same ability; null for the proxy's own number.</summary>
    protected static AbilityEffectHolder? Sibling(in AbilityCall call, int index) =>
        index == call.abilityId.abilityEffectIndex ? null : call.ownerTeam.abilityManager.FindAbilityEffect(call.abilityId.Sibling(index));

    /// <param name="numbers">Of the effects, counted from 1, in their order.</param>
    protected int Repeat(in AbilityCall call, int[] numbers, int count, int? overrideParam = null)
    {
        if (isRunning)
            return 0;
        isRunning = true;
        var sum = 0;
        foreach (var number in numbers)
        {
            // A number that leads nowhere, or to the proxy itself, is passed over, and the rest
            // still run.
            if (Sibling(call, number - 1) is not { } holder)
                continue;
            for (var i = 0; i < count; i++, sum++)
                holder.Invoke(overrideParam);
        }
        isRunning = false;
        return sum;
    }
}

/// <summary>As often as the parameter says.</summary>
public class AbilityEffect_RepetitionProxy : ProxyEffect
{
    public int[] effects = [];

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        Repeat(call, effects, call.param);
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>Once for each card of a kind in hand.</summary>
public sealed class AbilityEffect_ConditionalRepetition_HandCount : AbilityEffect_RepetitionProxy
{
    public ArtsType targetArtsType;
    /// <summary>
    /// With the default of 1, any number of matching cards gives just one run.
    /// </summary>
    public int repetitionCountMax = 1;
    public bool useNoEffectPopup;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var count = Math.Clamp(call.ownerTeam.status.hand.GetArtsCardHandCount(targetArtsType), 0, repetitionCountMax);
        // Looks at what really ran, so NoEffect also comes when there are cards but none of the
        // listed effects can be found.
        return Repeat(call, effects, count) < 1 && useNoEffectPopup ? EffectResult.NoEffect : EffectResult.Success_NoPopup;
    }
}

/// <summary>Once for each fighter with a tag.</summary>
public sealed class AbilityEffect_ConditionalRepetition_ElementHolderCount : AbilityEffect_RepetitionProxy
{
    public TargetSide side;

    /// <summary>Any fighter when negative.</summary>
    public int elementId = -1;
    public TargetCondition filter = TargetCondition.Both;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // A side other than Own, Another or Both adds nobody, so nothing is run.
        var count = 0;
        if (side is TargetSide.Own or TargetSide.Both)
            count += CountIn(call.ownerTeam);
        if (side is TargetSide.Another or TargetSide.Both)
            count += CountIn(call.ownerTeam.OpponentTeam);
        Repeat(call, effects, count);
        return EffectResult.Success_NoPopup;
    }

    private int CountIn(TeamManager team)
    {
        var count = 0;
        for (var i = 0; i < team.charaCount; i++)
        {
            // Both lets everyone through. Otherwise isDead has to equal the comparison: true for
            // DeadOnly, false for any other filter, which then takes the living.
            var isCounted = filter == TargetCondition.Both || team.status.varCharaStatus[i].isDead == (filter == TargetCondition.DeadOnly);
            if (isCounted && (elementId < 0 || team.GetCharacter(i)!.charaMaster.elementIds.Contains(elementId)))
                count++;
        }
        return count;
    }
}

/// <summary>Once for each fighter of certain kinds, or once if there is any.</summary>
public sealed class AbilityEffect_ConditionalRepetition_MatchesConditionCount : AbilityEffect_RepetitionProxy
{
    public TargetSide side;
    public TargetCondition filter;
    /// <summary>
    /// isOwnerCounted lets the owner count among the fighters. onceOnly turns the count into a
    /// plain yes or no.
    /// </summary>
    public bool isOwnerCounted,
        onceOnly;

    /// <summary>One that fits is enough.</summary>
    public FighterKind[] conditionDataList = [];

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var count = 0;
        if (side is TargetSide.Own or TargetSide.Both)
            count += CountIn(call, call.ownerTeam);
        if (side is TargetSide.Another or TargetSide.Both)
            count += CountIn(call, call.ownerTeam.OpponentTeam);
        // Three matching fighters give three runs, or one with onceOnly; none gives none either
        // way.
        Repeat(call, effects, onceOnly ? Math.Min(count, 1) : count);
        return EffectResult.Success_NoPopup;
    }

    private int CountIn(in AbilityCall call, TeamManager team)
    {
        var count = 0;
        for (var i = 0; i < team.charaCount; i++)
        {
            var fighter = team.GetCharacter(i)!;
            var isCounted = filter == TargetCondition.Both || team.status.varCharaStatus[i].isDead == (filter == TargetCondition.DeadOnly);
            // An empty conditionDataList fits nobody, so no effect runs without at least one kind.
            // An ability without an owner leaves nobody out, whatever isOwnerCounted says.
            if (
                isCounted
                && (isOwnerCounted || fighter != call.ownerChara)
                && conditionDataList.Any(kind => kind.Fits(fighter.charaMaster))
            )
                count++;
        }
        return count;
    }
}

/// <summary>Once for each ball that a team holds.</summary>
public sealed class AbilityEffect_ConditionalRepetition_RisingRushBallCount : AbilityEffect_RepetitionProxy
{
    public TargetSide targetSide;
    public bool useNoEffectPopup;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var team = targetSide switch
        {
            TargetSide.Own => call.ownerTeam,
            TargetSide.Another => call.ownerTeam.OpponentTeam,
            TargetSide.Buddy => call.ownerTeam.SubTeam,
            _ => null,
        };
        // A side that has no team here, such as a missing SubTeam, counts as holding no balls.
        var count = team?.status.hand.CountRisingRushBall() ?? 0;
        Repeat(call, effects, count);
        // This goes by the balls alone and not by what Repeat managed to run.
        return count == 0 && useNoEffectPopup ? EffectResult.NoEffect : EffectResult.Success_NoPopup;
    }
}

/// <summary>Once, perhaps with its own parameter.</summary>
public sealed class AbilityEffect_Proxy : AbilityEffect_RepetitionProxy
{
    public bool overrideParam;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // With overrideParam the other effect gets this proxy's parameter; null leaves it with its
        // own.
        Repeat(call, effects, 1, overrideParam ? call.param : null);
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>Asks another effect for what it has so far.</summary>
public sealed class AbilityEffect_CallEvent : ProxyEffect
{
    /// <summary>Counted from 1.</summary>
    public int abilityEffectNumber;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        if (call.ownerChara != null)
            Sibling(call, abilityEffectNumber - 1)?.effect.CallEvent(call);
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>Chooses one other effect by what its owner has gathered.</summary>
public sealed class AbilityEffect_Proxy_PooledValue : ProxyEffect
{
    /// <param name="effectNumber">Counted from 1.</param>
    public sealed record Range(float min, float max, int effectNumber, int param);

    public Range[] range = [];
    public bool isResetAfterwards;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        if (call.ownerStatus is not { } owner)
            return EffectResult.Success_NoPopup;
        // The first fitting entry whose effect really ran ends the search, so the order counts
        // where ranges overlap. An entry whose effect can't be found returns 0 from Repeat, and
        // the search goes on.
        foreach (var entry in range)
            if (entry.min <= owner.valuePool && owner.valuePool < entry.max && Repeat(call, [entry.effectNumber], 1, entry.param) > 0)
                break;
        // Only after the chosen effect has run, so that it can still read the pool. The reset also
        // comes when no range fitted.
        if (isResetAfterwards)
            owner.valuePool = 0;
        return EffectResult.Success_NoPopup;
    }
}

/// <summary>Lets the owner team's luck choose: some effects for sure, by their weights, and others if they win their own draw.</summary>
public sealed class AbilityEffect_RandomProxy : ProxyEffect
{
    /// <summary>By effect: its weight, which is also its chance in percent. 0 is never chosen.</summary>
    public int[] probPer = [];

    /// <summary>By effect: its bad luck is announced.</summary>
    public bool[] missPopup = [];
    public int minCount,
        maxCount;

    public override float ScoreEffect(int param, TeamManager ownerTeam, Actors.IBattleCharacter? ownerChara) => 1;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var random = call.ownerTeam.battleRandomObj;
        var own = call.abilityId.abilityEffectIndex;
        var lottery = new List<(int effectIndex, bool elected)>();
        // The weight of the proxy itself can never be drawn.
        bool IsOpen(int index) => index != own && probPer[index] > 0 && !lottery.Exists(result => result.effectIndex == index);

        var total = probPer.Where((_, index) => index != own).Sum();
        // Capped by the number of effects that can be drawn at all. Without the cap, a minCount of
        // 3 with two such effects would keep the loop below running for ever.
        var guaranteed = Math.Min(minCount, probPer.Where((weight, index) => index != own && weight > 0).Count());
        while (lottery.Count < guaranteed)
        {
            // The total stays the same after an election, so a draw can land beyond the open
            // weights; then nothing is added and the loop draws again. With weights 30 and 70 and
            // the 30 already elected, 80 leaves 10 and elects nobody, while 50 elects the other.
            var left = random.Next(0, total);
            for (var index = 0; index < probPer.Length; index++)
            {
                if (!IsOpen(index))
                    continue;
                left -= probPer[index];
                if (left > 0)
                    continue;
                lottery.Add((index, true));
                break;
            }
        }
        // If the sure elections already reach maxCount, nobody gets a draw of their own.
        var isOver = lottery.Count >= maxCount;
        for (var index = 0; index < probPer.Length && !isOver; index++)
        {
            if (!IsOpen(index))
                continue;
            var elected = random.Next(0, 100) <= probPer[index];
            // Losers are kept too, because the loop below announces their miss.
            lottery.Add((index, elected));
            isOver = elected && lottery.Count >= maxCount;
        }

        // The effects act only when the whole lottery is settled, so random numbers they may use
        // themselves come after its draws.
        foreach (var (index, elected) in lottery)
        {
            if (elected)
                Repeat(call, [index + 1], 1);
            else if (index < missPopup.Length && missPopup[index] && Sibling(call, index) is { } missed)
                ShowMiss(call.ownerTeam, missed.effect._targetSide);
        }
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// The miss is shown on the side that the failed effect was aimed at, over that team's active
    /// fighter.
    /// </summary>
    private static void ShowMiss(TeamManager own, TargetSide side)
    {
        if (side is TargetSide.Own or TargetSide.Both)
            Say(own);
        if (side is TargetSide.Another or TargetSide.Both)
            Say(own.OpponentTeam);

        static void Say(TeamManager team) =>
            team.battle.presentation.PlayAbilityPopUp(team, team.activeCharaIndex, Localization.Id.AbilityEffectPopup_Miss);
    }
}
