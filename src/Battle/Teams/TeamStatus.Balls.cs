/*
 * Draws rising rush balls onto arts cards, moves them into the team's collection and takes them
 * out again, and keeps the main ability's button and gauge. The collection is the bit mask
 * risingRushBallFlag, where bit n stands for ball n; on a card, -1 means no ball. A draw leaves
 * out balls that are owned or already lie in the hand. Gaining a ball without a hand slot also
 * strips it from the cards, so that it isn't offered twice.
 */
using Vortan.Battle.Btl;
using Changed = Vortan.Battle.Teams.SChangeStatusEvent.Type;

namespace Vortan.Battle.Teams;

// Seven balls make a rising rush; they ride on cards. The main ability fills with time.
public sealed partial class TeamStatus
{
    private const int BallNum = VarTeamStatus.RisingRushBallNum;

    public bool isActiveCharaMainAbilityReserved => FormOf(teamManager.activeCharaIndex).mainAbilityButtonStatus.isReserved;

    /// <summary>One draw whether the card gets a ball, and a second one for which.</summary>
    public int LotRandomRisingRushBall()
    {
        var force = varTeamStatus.forceRisingRushBallDraw;
        if (force == VarTeamStatus.ForceRisingRushBallDraw.ForceUndraw)
            return -1;
        var down = varCharaStatus.Length - GetAliveCharacterNum();
        var opponentDown = Opponent.varCharaStatus.Length - Opponent.GetAliveCharacterNum();
        var chance = Param.GetRisingRushBallDrawProbPer(varTeamStatus.risingRushActivatedCount, down - opponentDown, 0);
        // A percentage: chance 20 with a rise of 0.5 and a last factor of 1 gives 30, so draws of
        // 0 to 29 out of 0 to 99 win. At 0 nothing wins, at 100 everything does.
        var p = Math.Clamp(
            (1 + revisedTeamStatus.risingRushBallDrawProbRise.rate) * chance * (Battle.IsDopMode ? 1 : RecoveryRevise.rrBallDrawProb),
            0,
            100
        );
        // Forcing beats the chance only; with no ball free the answer is still -1.
        if (force == VarTeamStatus.ForceRisingRushBallDraw.ForceDraw)
            p = float.MaxValue;
        if (p <= Random.Next(0, 100))
            return -1;

        // A local copy of the mask, so adding the balls in the hand doesn't make them owned.
        var taken = varTeamStatus.risingRushBallFlag;
        for (var slot = 0; slot < Hand.Length; slot++)
            if (GetArtsCardHand(slot).risingRushBall is >= 0 and var onCard)
                taken |= 1 << onCard;
        var free = BallNum - System.Numerics.BitOperations.PopCount((uint)taken);
        if (free == 0)
            return -1;
        // Picks the chosen-th free ball, counted from 0. With balls 0 and 2 taken and chosen 1,
        // ball 1 is passed over and ball 3 returned. The endless loop stops because chosen is
        // below the number of free balls.
        var chosen = Random.Next(0, free);
        for (var ball = 0; ; ball++)
            if ((taken & (1 << ball)) == 0 && chosen-- == 0)
                return ball;
    }

    /// <param name="slot">The hand slot whose card is being used; otherwise the ball vanishes from the card that carries it.</param>
    public bool GainRisingRushBall(int ball, int slot)
    {
        // An owned ball changes nothing and gives false, which GainRisingRushBallAtRandom relies
        // on to draw again.
        if (ball is < 0 or >= BallNum || (varTeamStatus.risingRushBallFlag & (1 << ball)) != 0)
            return false;
        varTeamStatus.risingRushBallFlag |= 1 << ball;
        if (slot < 0)
            TakeFromCards(ball);
        onGetRisingRushBall?.Invoke(ball, slot);
        return true;
    }

    public bool GainRisingRushBallAtRandom(int count)
    {
        // Capped at the balls still missing: with 5 of 7 owned, a count of 3 becomes 2. Without
        // the cap the loop below would never end.
        var left = Math.Min(count, BallNum - CountRisingRushBall());
        if (left <= 0)
            return false;
        while (left > 0)
            if (GainRisingRushBall(Random.Next(0, BallNum), -1))
                left--;
        return true;
    }

    public bool DisposeRisingRushBallByCount(int count)
    {
        var left = Math.Min(count, CountRisingRushBall());
        if (left < 1)
            return false;
        // Goes from the lowest number up: with balls 1, 2 and 4 owned, a count of 2 leaves ball 4.
        for (var ball = 0; left > 0; ball++)
        {
            if ((varTeamStatus.risingRushBallFlag & (1 << ball)) == 0)
                continue;
            DisposeRisingRushBall(ball);
            left--;
        }
        // Losing balls here also cancels a reserved rush; DisposeRisingRushBall alone doesn't.
        varTeamStatus.isRisingRushReserved = false;
        return true;
    }

    public void DisposeRisingRushBall(int ball)
    {
        if (ball < 0)
            return;
        varTeamStatus.risingRushBallFlag &= ~(1 << ball);
        onDisposeRisingRushBall?.Invoke(ball);
    }

    public int CountRisingRushBall() => System.Numerics.BitOperations.PopCount((uint)varTeamStatus.risingRushBallFlag);

    public bool CanUseMainAbility() =>
        !condVariationMgr.HasAilment(CharacterExtraAilment.ForbiddenMainAbility, teamManager.activeCharaIndex)
        && !activeCharaVarStatusRef.isDead
        && FormOf(teamManager.activeCharaIndex).mainAbilityButtonStatus.isAvailable;

    public bool ReserveActiveCharaMainAbility()
    {
        if (!CanUseMainAbility())
            return false;
        FormOf(teamManager.activeCharaIndex).mainAbilityButtonStatus.isReserved = true;
        return true;
    }

    public void CancelActiveCharaMainAbility() => CancelMainAbility(teamManager.activeCharaIndex);

    public void CancelMainAbility(int charaIndex) => FormOf(charaIndex).mainAbilityButtonStatus.isReserved = false;

    public void UseMainAbility(int charaIndex)
    {
        // The ref makes the writes reach the button kept in the form.
        ref var button = ref FormOf(charaIndex).mainAbilityButtonStatus;
        button.isReserved = false;
        button.isUsed = true;
    }

    public void ProgressMainAbilityGauge(int charaIndex, float value)
    {
        ref var button = ref FormOf(charaIndex).mainAbilityButtonStatus;
        var before = button.gauge;
        button.Progress(value);
        BroadcastChangeStatusEvent(Changed.MainAbilityGauge, charaIndex, before, button.gauge);
    }

    private void TakeFromCards(int ball)
    {
        for (var slot = 0; slot < Hand.Length; slot++)
        {
            // A negative hand entry is an empty slot and must be ruled out before it serves as a
            // deck index.
            if (Hand[slot] < 0 || varTeamStatus.artsCardDeck[Hand[slot]].risingRushBall != ball)
                continue;
            varTeamStatus.artsCardDeck[Hand[slot]].risingRushBall = -1;
            onLoseRisingRushBall?.Invoke(slot);
            break;
        }
        // The card at the head of the queue is checked too; it is only looked at and stays queued.
        if (!varTeamStatus.nextArtsCardIndexQueue.TryPeek(out var next) || varTeamStatus.artsCardDeck[next].risingRushBall != ball)
            return;
        varTeamStatus.artsCardDeck[next].risingRushBall = -1;
    }

    private void ForceInitialBalls()
    {
        if (varTeamStatus.forceRisingRushBallDraw == VarTeamStatus.ForceRisingRushBallDraw.ForceUndraw)
            return;
        var before = varTeamStatus.forceRisingRushBallDraw;
        // Forced just for the hand, so the first slots get a ball as long as one is free. The old
        // setting must be back before the queued cards draw by the usual rules.
        varTeamStatus.forceRisingRushBallDraw = VarTeamStatus.ForceRisingRushBallDraw.ForceDraw;
        for (var slot = 0; slot < Hand.Length; slot++)
            if (Hand[slot] >= 0)
                varTeamStatus.artsCardDeck[Hand[slot]].risingRushBall =
                    slot < Param.forcedInitialHandBallCount ? LotRandomRisingRushBall() : -1;
        varTeamStatus.forceRisingRushBallDraw = before;
        foreach (var next in varTeamStatus.nextArtsCardIndexQueue)
            varTeamStatus.artsCardDeck[next].risingRushBall = LotRandomRisingRushBall();
    }
}
