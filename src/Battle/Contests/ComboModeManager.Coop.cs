using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Contests;

// Two players attack together, or defend together. Only one of them is seen; the other one's card counts, too.
public sealed partial class ComboModeManager
{
    private List<ArtsType>? offenseDeclares2;
    private ArtsType? defenseDeclare2;

    /// <summary>The local player is down. His partner's choice is the only one.</summary>
    private bool IsLeftToPartner => battle.playerTeam is { SubTeam: not null, IsActiveCharaOut: true };
    private TeamManager? Bystander => launchTeam?.SubTeam ?? launchTeam?.OpponentTeam.SubTeam;

    private void LeaveRoom()
    {
        if (Bystander is not { } bystander)
            return;
        launchTeam!.OpponentTeam.OpponentTeam = launchTeam;
        if (bystander.IsActiveCharaOut)
            return;
        bystander.activeChara.PlayAction(0, 0, isForce: true);
        // What he was about to do would begin in its middle afterwards, and its blow would never land.
        bystander.control.phaseAction.Clear();
        bystander.activeChara.isProcessedLastHit = true;
        bystander.activeChara.visible = false;
    }

    /// <summary>Two players who begin it together run up to the opponent first.</summary>
    private bool IsBeginningTogether()
    {
        foreach (var team in battle.Players())
            if (team.activeChara is { isActionInProgress: true } fighter && fighter.GetActionName() == "ComboModeStart")
                return true;
        return false;
    }

    /// <summary>One of them strikes while the other one is hidden.</summary>
    private void LaunchInTurn(TeamManager striker, TeamManager other)
    {
        launchTeam!.OpponentTeam.OpponentTeam = striker;
        striker.activeChara.TakePlaceOf(other.activeChara);
        striker.activeChara.visible = true;
        Prepare(striker.activeChara, HitResult.Type.Hit);
        striker.activeChara.PlayAction("SkillAttack", "", isForce: true);
        other.activeChara.PlayAction(0, 0, isForce: true);
        other.activeChara.visible = false;
    }

    private void ComeBack()
    {
        if (Bystander is { IsActiveCharaOut: false } bystander)
            bystander.activeChara.visible = true;
    }

    /// <summary>Two equal cards are worth most, but can be seen through. One of two different ones always comes as a surprise.</summary>
    private BonusResult JudgeTogether()
    {
        ArtsType card = FinishingCard,
            partner = offenseDeclares2?[0] ?? ArtsType._Invalid,
            guess = defenseDeclare1!.Value;
        if (!isPlayerOffenseGroup)
            return card == guess || card == defenseDeclare2 ? BonusResult.Failure : BonusResult.Success;
        if (partner == ArtsType._Invalid || card == partner)
            return card == guess ? BonusResult.Failure
                : card == partner ? BonusResult.SuperSuccess
                : BonusResult.Success;
        return BonusResult.Success;
    }
}
