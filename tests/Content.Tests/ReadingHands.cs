using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Tests;

/// <summary>
/// Plays as somebody does who has understood the game, with human eyes and fingers: he sees what the screen shows, acts a
/// third of a second later at most, steps aside, answers, rests who is hurt, and saves the rush for an opening.
/// </summary>
/// <param name="attention">How many of a hundred signs he sees. Who sees few is impatient, too, and runs into blows.</param>
/// <param name="isSlow">He needs a second and more for what others do in a third of one.</param>
public sealed class ReadingHands(TeamManager team, int seed, int attention = 100, bool isSlow = false)
{
    private readonly LocalPlayerController gestures = new(team);
    private readonly Random random = new(seed);
    private int rest,
        swipeIn = -1,
        answerIn = -1,
        strikeIn = -1,
        judgeIn = -1,
        dodges;
    private bool wasWarned,
        hadToStrike;

    /// <summary>What came of the attacks whose signs he has answered.</summary>
    public int Evaded { get; private set; }
    public int Struck { get; private set; }

    public void Step()
    {
        var battle = team.battle;
        Judge();
        if (battle.comboModeManager.isInput)
            battle.comboModeManager.SelectCard(Guess());
        else if (battle.dokabakiManager.isChallenge)
            StopGauge();
        else if (gestures.IsEnableInput)
            Fight();
    }

    /// <summary>The screen shows what an opponent likes.</summary>
    private int Guess() =>
        team.battle.comboModeManager.launchTeam != team && IsAwake() && team.OpponentTeam.inputSource is AIController opponent
            ? Array.IndexOf(opponent.finishes, opponent.finishes.Max())
            : random.Next(4);

    private void Judge()
    {
        if (judgeIn < 0)
            return;
        judgeIn--;
        if (team.statsMgr.GetCount(Counter.DodgeSucceeded) > dodges)
            Evaded++;
        else if (team.status.currentConditionFlag.Has(Condition.Damage))
            Struck++;
        else
            return;
        judgeIn = -1;
    }

    private int Reaction() => isSlow ? random.Next(60, 73) : random.Next(13, 22);

    private void Fight()
    {
        var isWarned = Threat.CanBeEvaded(team);
        var mustStrike = Threat.CanBeStopped(team);
        if (mustStrike && !hadToStrike && strikeIn < 0 && IsAwake())
            strikeIn = Reaction();
        hadToStrike = mustStrike;
        if (strikeIn >= 0)
        {
            if (strikeIn-- == 0)
                StrikeFirst();
            return;
        }
        if (isWarned && !wasWarned && swipeIn < 0 && IsAwake())
        {
            swipeIn = Reaction();
            (judgeIn, dodges) = (swipeIn + 60, team.statsMgr.GetCount(Counter.DodgeSucceeded));
        }
        wasWarned = isWarned;
        if (swipeIn >= 0)
        {
            if (swipeIn-- > 0)
                return;
            gestures.OnFlick(random.Next(2) == 0 ? new(-200, 0) : new(200, 0));
            answerIn = Reaction();
            return;
        }
        if (answerIn >= 0)
        {
            if (answerIn-- == 0)
                Answer();
            return;
        }
        if (--rest > 0)
            return;
        rest = random.Next(15, 30);
        var own = team.status;
        if (own.currentConditionFlag.Has(Condition.Damage))
            return;
        // The shield above the opponent tells him which cards not to play.
        if (Threat.MeetsGuard(team) && IsAwake())
        {
            team.PlayAnyCard(random, except: Threat.GuardOf(team.OpponentTeam));
            return;
        }
        if (own.currentConditionFlag.Has(Condition.AttackHit) || Threat.IsOpen(team.OpponentTeam))
            Answer();
        else if (own.activeCharaVarStatusRef.healthRate < .35f && Rest()) { }
        else if (IsAwake())
            Open();
        else
            Answer();
    }

    private bool IsAwake() => attention >= 100 || random.Next(100) < attention;

    /// <summary>The other one cannot defend himself.</summary>
    private void Answer()
    {
        team.OnStartRisingRush();
        if (!team.PlayAnyCard(random))
            gestures.OnTap();
    }

    /// <summary>Who runs into somebody who is awake is struck himself; what he cannot evade is worth it.</summary>
    private void Open()
    {
        team.OnClickMainAbilityButton();
        var energy = team.status.varTeamStatus.energy;
        if (energy > 60 && random.Next(3) == 0)
            team.PlayAnyCard(random);
    }

    private void StrikeFirst()
    {
        if (team.status.FindArtsCardInHand(ArtsType.Strike, onlyAvailable: true) is >= 0 and var slot && team.arts.ReserveArtsSlot(slot))
            return;
        gestures.OnTap();
    }

    private bool Rest()
    {
        for (var slot = 0; slot < team.charaCount; slot++)
        {
            if (slot == team.activeCharaIndex || team.status.varCharaStatus[slot].healthRate < .5f || !team.CanCharaChange(slot))
                continue;
            team.ReserveCharaChange(slot);
            return true;
        }
        return false;
    }

    private void StopGauge()
    {
        if (team.battle.dokabakiManager.currentGauge > .7f && random.Next(6) == 0)
            team.battle.dokabakiManager.StopGauge();
    }
}
