using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;

namespace Vortan.Battle;

// Two players fight side by side against one opponent, who turns to one of them at a time.
public sealed partial class BattleManager
{
    /// <summary>Degrees around the opponent at which the partner begins.</summary>
    private const int PartnerAngle = 46;

    /// <summary>Null unless two players fight side by side.</summary>
    public TeamManager? playerSubTeam { get; private set; }

    /// <summary>The team in the middle of the formation: a player's, while it has a fighter.</summary>
    public TeamManager worldOrgTeam { get; internal set; }

    /// <summary>What the two players have built up together.</summary>
    public ChainPoints chainPoints { get; }

    /// <summary>The teams that fight the opponent, in the order in which they act.</summary>
    public ReadOnlySpan<TeamManager> Players() => playerSubTeam == null ? playerFirst.AsSpan(0, 1) : Sides()[..^1];

    public bool AreAllPlayersDown()
    {
        foreach (var team in Players())
            if (team.status.health.GetAliveCharacterNum() > 0)
                return false;
        return true;
    }

    private TeamManager CreatePartner()
    {
        var partner = new TeamManager(this, TeamSide.PlayerSub, battleSetting.playerSubTeam)
        {
            OpponentTeam = enemyTeam,
            SubTeam = playerTeam,
        };
        playerTeam.SubTeam = partner;
        // On the partner's machine it is the other one who is called so.
        (playerInitiative ? partner : playerTeam).directionAngle = PartnerAngle;
        enemyTeam.OpponentTeam = playerInitiative ? playerTeam : partner;
        return partner;
    }
}
