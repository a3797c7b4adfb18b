using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Facts;

/// <summary>The side that a fact concerns, seen from the asking team.</summary>
public enum TargetSide
{
    Own,
    Another,
    Both,
    Buddy,
    OwnerAndBuddy,
}

/// <summary>The fighter in the ring, or the one who carries what an ability left behind.</summary>
public enum Subject
{
    Active,
    Holder,
}

/// <summary>
/// The viewpoint of a question. The owner is the fighter whose ability or plan asks, -1 for none; a lasting effect may sit on
/// another one, its holder, or on a team as a whole (-1).
/// </summary>
public readonly record struct Viewpoint(TeamManager ownerTeam, int ownerCharaIndex, TeamManager holderTeam, int holderCharaIndex)
{
    public Viewpoint(TeamManager team, int charaIndex)
        : this(team, charaIndex, team, charaIndex) { }

    /// <summary>A partner is missing where one fights alone. Of two teams it is the own one.</summary>
    public TeamManager? Team(TargetSide side) => TeamOf(ownerTeam, side);

    internal static TeamManager? TeamOf(TeamManager team, TargetSide side) =>
        side switch
        {
            TargetSide.Another => team.OpponentTeam,
            TargetSide.Buddy => team.SubTeam,
            _ => team,
        };

    internal static bool IncludesOwn(TargetSide side) => side is TargetSide.Own or TargetSide.Both or TargetSide.OwnerAndBuddy;

    internal static bool IncludesOther(TargetSide side) => side is TargetSide.Another or TargetSide.Both;

    internal static bool IncludesBuddy(TargetSide side) => side is TargetSide.Buddy or TargetSide.OwnerAndBuddy;

    internal IBattleCharacter? Reference(bool isHolder) =>
        isHolder ? holderTeam.GetCharacter(holderCharaIndex) : ownerTeam.GetCharacter(ownerCharaIndex);
}
