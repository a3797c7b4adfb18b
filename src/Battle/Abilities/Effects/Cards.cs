/*
 * Changes the cards and rising rush balls of a team when an ability takes effect. The OnApply
 * overrides alter the owner's deck or balls before the battle, while the OnInvoke overrides work
 * on the target team during it. The outcome these return decides what AbilityManager shows:
 * Success_NoPopup displays nothing. The OnScoreEffect overrides rate an effect, some of them by
 * the present hand or balls. Settings lie in public fields that the code here only reads; what
 * changes lies in the team's status.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Abilities.Effects;

/// <summary>Before the battle: so many cards of the deck are of another kind.</summary>
public sealed class AbilityEffect_ChangeArtsCardType : AbilityEffectBase
{
    public ArtsType from,
        to;

    protected override void OnApply(in AbilityCall call, int formIndex)
    {
        var left = call.param;
        // The ref writes into the deck itself. Matching cards are taken from the front: with param
        // 2 and matches at 0, 3 and 5, the first two change and the third stays.
        foreach (ref var card in call.ownerTeam.status.varTeamStatus.artsCardDeck.AsSpan())
        {
            if (left <= 0)
                return;
            if (card.type != from)
                continue;
            card.type = to;
            left--;
        }
    }
}

/// <summary>Cards in hand pass for another kind.</summary>
public sealed class AbilityEffect_DisguiseHandType : SideTargetableAbilityEffect
{
    public ArtsType fromType,
        toType;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var (status, done) = (targetTeam.status, 0);
        for (var slot = 0; slot < Constants.ArtsCardHandCount; slot++)
        {
            // A slot whose disguise is refused does not count, so the search goes on to the next
            // matching card.
            if (status.hand.GetArtsCardHand(slot).type != fromType || !status.hand.DisguiseArtsCardHand(slot, toType))
                continue;
            done++;
            if (done >= call.param)
                break;
        }
        return done == 0 ? EffectResult.NoEffect : EffectResult.Success_NoPopup;
    }
}

/// <summary>The next card is of this kind, and it comes at once if the hand has room.</summary>
public sealed class AbilityEffect_DisguiseNextArtsCard : AbilityEffectBase
{
    public ArtsType fakeType = ArtsType._Ultimate;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Set before the draw, so that the card drawn on the next line can already take this kind.
        targetTeam.status.varTeamStatus.nextArtsCardFakeType = fakeType;
        targetTeam.status.hand.DrawArtsCardCount(1, ArtsCardDrawSituationFlag.OnNormalDrawByAbility);
        return EffectResult.Success_NoPopup;
    }
}

public sealed class AbilityEffect_DisposeHand : SideTargetableAbilityEffect
{
    /// <summary>The chance in percent.</summary>
    public int probPer = 100;

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // The roll runs from 0 to 9999: at 35 percent 0 to 3499 succeed, at 100 every roll does.
        // It is made even then, so skipping it would shift what later callers get from the same
        // generator.
        if (call.ownerTeam.battleRandomObj.Next(0, 10000) >= probPer * 100)
            return EffectResult.Miss;
        targetTeam.status.hand.DisposeArtsCardHandAtRandom(call.param);
        return new(EffectResult.Success_Popup, isGood: false);
    }

    /// <summary>
    /// A quarter for each card held, so a fuller hand rates higher; four cards give 1.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.hand.GetArtsCardHandCount() * 0.25f;
}

/// <summary>Drops random cards of the given types from a team's hand.</summary>
public sealed class AbilityEffect_DisposeHandByType : SideTargetableAbilityEffect
{
    public ArtsType[] types = [];

    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex) =>
        DiposeArtsCardHandAtRandom(targetTeam, call.param) < 1
            ? EffectResult.Miss
            : new SEffectResultContext(EffectResult.Success_Popup, isGood: false);

    private int DiposeArtsCardHandAtRandom(TeamManager targetTeam, int count)
    {
        // Returns before a random number is used up, and the zero makes the caller report a miss.
        if (count <= 0)
            return 0;
        // Only the starting slot is random; from there the slots are walked in a ring, so none is
        // visited twice. With four slots and start 2 the order is 2, 3, 0, 1.
        var start = targetTeam.battleRandomObj.Next(0, Constants.ArtsCardHandCount);
        var gone = 0;
        for (var i = 0; i < Constants.ArtsCardHandCount && gone < count; i++)
        {
            var slot = (start + i) % Constants.ArtsCardHandCount;
            // The pattern always matches and merely names the type. Invalid slots are passed over
            // even if types lists that value.
            if (targetTeam.status.hand.GetArtsCardHand(slot).type is var type && (type == ArtsType._Invalid || !types.Contains(type)))
                continue;
            targetTeam.status.hand.DisposeArtsCardHand(slot);
            gone++;
        }
        return gone;
    }

    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        types.Sum(type => targetTeam.status.hand.GetArtsCardHandCount(type)) * 0.25f;
}

public sealed class AbilityEffect_DrawHand : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        if (targetTeam.status.hand.GetArtsCardHandCount() >= Constants.ArtsCardHandCount)
            return EffectResult.NoEffect;
        targetTeam.status.hand.DrawArtsCardCount(call.param, ArtsCardDrawSituationFlag.OnNormalDrawByAbility);
        return EffectResult.Success_NoPopup;
    }

    /// <summary>
    /// The share of the draw that finds room: with four slots, three cards held and param 2 it is
    /// 1/2. Param 0 is caught first because it would divide by zero.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        param == 0 ? 0 : Math.Clamp((float)(Constants.ArtsCardHandCount - targetTeam.status.hand.GetArtsCardHandCount()) / param, 0, 1);
}

public sealed class AbilityEffect_ReloadHand : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        // Disposal comes first to make room for the cards drawn next.
        targetTeam.status.hand.DisposeArtsCardHandAtRandom(call.param);
        targetTeam.status.hand.DrawArtsCardCount(call.param, ArtsCardDrawSituationFlag.SilentSound);
        return new(EffectResult.Success_Popup, isGood: true);
    }

    /// <summary>
    /// The reverse of disposing: an empty hand rates 1, and four cards rate 0.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        1 - 0.25f * targetTeam.status.hand.GetArtsCardHandCount();
}

public sealed class AbilityEffect_AddRisingRushBallAtRandom : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex) =>
        targetTeam.status.hand.GainRisingRushBallAtRandom(call.param)
            ? new SEffectResultContext(EffectResult.Success_Popup, isGood: true)
            : EffectResult.NoEffect;

    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) => 1;
}

public sealed class AbilityEffect_DisposeRisingRushBall : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        targetTeam.status.hand.DisposeRisingRushBallByCount(call.param);
        return new(EffectResult.Success_Popup, isGood: false);
    }

    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) => 1;
}

/// <summary>The target takes them from its opponent.</summary>
public sealed class AbilityEffect_RobRisingRushBall : SideTargetableAbilityEffect
{
    protected override SEffectResultContext OnInvoke(in AbilityCall call, TeamManager targetTeam, int targetCharaIndex)
    {
        var victim = targetTeam.OpponentTeam.status;
        // Limited to what the opponent holds and fixed before it loses any, so both calls below
        // ask for the same number: param 3 against two balls gives 2.
        var count = Math.Clamp(call.param, 0, victim.hand.CountRisingRushBall());
        if (count < 1)
            return new(EffectResult.NoEffect, isGood: true);
        victim.hand.DisposeRisingRushBallByCount(count);
        targetTeam.status.hand.GainRisingRushBallAtRandom(count);
        return new(EffectResult.Success_Popup, isGood: true);
    }

    /// <summary>
    /// The share of the wanted balls that the opponent can supply, at most 1: param 4 against one
    /// ball gives 0.25.
    /// </summary>
    protected override float OnScoreEffect(int param, TeamManager targetTeam, int targetCharaIndex) =>
        param == 0 ? 0 : Math.Clamp((float)targetTeam.OpponentTeam.status.hand.CountRisingRushBall() / param, 0, 1);
}

/// <summary>Before the battle: the ball with this number.</summary>
public sealed class AbilityEffect_SetInitialRisingRushBall : AbilityEffectBase
{
    /// <summary>
    /// Here param picks the ball and is not a count, and the ball goes to the ability's own team.
    /// </summary>
    protected override void OnApply(in AbilityCall call, int formIndex) => call.ownerTeam.status.hand.GainRisingRushBall(call.param, -1);
}
