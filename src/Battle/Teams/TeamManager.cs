using Vortan.Battle.Actors;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Teams;

/// <summary>One side of a battle: its characters, who is on the field, and what its player asks for.</summary>
public sealed partial class TeamManager(BattleManager battle, TeamSide side)
{
    public BattleManager battle { get; } = battle;
    public TeamSide side { get; } = side;
    public TeamStatus status { get; } = new();
    public TeamManager OpponentTeam { get; internal set; } = null!;
    public TeamManager? SubTeam { get; internal set; }
    public IBattleCharacter activeChara { get; private set; } = null!;

    /// <summary>The team's own time: 0 while it is frozen.</summary>
    public float deltaTime => 0;
}
