using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Contests;

// Rules for two players on one side. Only one of them is visible at a time, but both cards count.
public sealed partial class ComboModeManager
{
    private List<ArtsType>? offenseDeclares2;
    private ArtsType? defenseDeclare2;

    /// <summary>The local player's fighter is knocked out, so only the partner chooses.</summary>
    private bool IsLeftToPartner => battle.playerTeam is { SubTeam: not null, IsActiveCharaOut: true };
    private TeamManager? Bystander => launchTeam?.SubTeam ?? launchTeam?.OpponentTeam.SubTeam;

    private void LeaveRoom()
    {
        if (Bystander is not { } bystander)
            return;
        launchTeam!.OpponentTeam.OpponentTeam = launchTeam;
        if (bystander.IsActiveCharaOut)
            return;
        // In a double rush the partner runs up, too, but strikes only in turn.
        if (isDoubleMode)
            bystander.activeChara.hitResult = HitResult.Type.None;
        else
        {
            bystander.activeChara.PlayAction(0, 0, isForce: true);
            bystander.activeChara.visible = false;
        }
        // Cancel the pending action: resumed after the rush, it would start in the middle and never hit.
        bystander.control.phaseAction.Clear();
        bystander.activeChara.isProcessedLastHit = true;
    }

    /// <summary>In a double rush both players first run to the opponent.</summary>
    private bool IsBeginningTogether()
    {
        foreach (var team in battle.Players())
            if (team.activeChara is { isActionInProgress: true } fighter && fighter.GetActionName() == "ComboModeStart")
                return true;
        return false;
    }

    /// <summary>Shows the player who attacks and hides the other one.</summary>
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

    /// <summary>Two equal cards do the most damage, but the opponent can guess them. Two different cards can't both be guessed.</summary>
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
