using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Facts;

/// <summary>Tags in groups of three: of each group that names any, one must be there. Negative ones name nothing.</summary>
public sealed record Tags(int[] ids)
{
    private const int GroupSize = 3;

    public static readonly Tags Any = new([]);

    /// <summary>Every one of them.</summary>
    public static Tags All(params int[] tags) => new([.. tags.SelectMany(static tag => new[] { tag, -1, -1 })]);

    /// <summary>One of up to three.</summary>
    public static Tags OneOf(params int[] tags) => new(tags);

    /// <summary>The last group filled up, so that others can follow.</summary>
    internal IEnumerable<int> Groups => ids.Concat(Enumerable.Repeat(-1, (GroupSize - ids.Length % GroupSize) % GroupSize));

    public bool Match(int[] elementIds)
    {
        for (var group = 0; group < ids.Length; group += GroupSize)
        {
            bool isNamed = false,
                isThere = false;
            for (var i = group; i < Math.Min(group + GroupSize, ids.Length); i++)
            {
                isNamed |= ids[i] >= 0;
                isThere |= ids[i] >= 0 && Array.IndexOf(elementIds, ids[i]) >= 0;
            }
            if (isNamed && !isThere)
                return false;
        }
        return true;
    }
}

/// <summary>What fighters must be like. Abilities choose their targets by it, too.</summary>
/// <param name="charaGroupId">The person, on any card; -1 for all.</param>
public sealed record FighterKind(Tags tags, int rank = 0, int charaGroupId = -1, ArtsGroup? arts = null)
{
    public static readonly FighterKind Anybody = new(Tags.Any);

    public bool Fits(FighterSheet fighter) =>
        fighter.rank >= rank
        && (charaGroupId < 0 || fighter.character_group_id == charaGroupId)
        && arts?.Fits(fighter) != false
        && tags.Match(fighter.elementIds);
}

/// <summary>One of a fighter's arts belongs to a group, or not to it.</summary>
public sealed record ArtsGroup(ArtsType targetArtsType, int artsGroupId, bool isEqual = true)
{
    public bool Fits(FighterSheet fighter)
    {
        SArtsParams? arts = targetArtsType switch
        {
            ArtsType.Strike => fighter.strikeArts,
            ArtsType.Shot => fighter.shotArts,
            ArtsType.Special => fighter.specialArts,
            ArtsType.Extra => fighter.extraArts,
            ArtsType._Ultimate or ArtsType._Arousal => fighter.ultimateArts,
            _ => null,
        };
        return arts?.artsGroupIdForAbility is { } group && group == artsGroupId == isEqual;
    }
}

public enum Among
{
    /// <summary>The whole team, the asking fighter included.</summary>
    Everybody,

    /// <summary>All but the asking fighter.</summary>
    Teammates,

    /// <summary>All but the one in the ring.</summary>
    Waiting,

    /// <summary>The team's helpers, who never enter the ring.</summary>
    Backup,
}

public enum TargetCondition
{
    AliveOnly,
    DeadOnly,
    Both,
}

/// <summary>How many fighters of a kind there are.</summary>
/// <param name="fromHolder">Seen from the fighter who carries an effect instead of its owner.</param>
public sealed record Crowd(
    Among among,
    FighterKind kind,
    Sign sign,
    int count,
    TargetSide side = TargetSide.Own,
    TargetCondition life = TargetCondition.AliveOnly,
    bool fromHolder = false
) : Fact
{
    public override bool Holds(in Viewpoint from) => sign.Compare(Count(from), count);

    public int Count(in Viewpoint from)
    {
        var team = fromHolder ? from.holderTeam : from.ownerTeam;
        if (among == Among.Backup)
            return CountBackup(team.teamInfo.backupCharacters);
        var sum = 0;
        if (Viewpoint.IncludesOwn(side))
            sum += CountIn(team, from);
        if (Viewpoint.IncludesOther(side))
            sum += CountIn(team.OpponentTeam, from);
        if (Viewpoint.IncludesBuddy(side) && team.SubTeam is { } partner)
            sum += CountIn(partner, from);
        return sum;
    }

    private int CountIn(TeamManager team, in Viewpoint from)
    {
        var self = from.Reference(fromHolder);
        // An unknown owner has no teammates.
        if (among is Among.Everybody or Among.Teammates && self == null)
            return 0;
        var sum = 0;
        for (var i = 0; i < team.charaCount; i++)
        {
            var fighter = team.GetCharacter(i)!;
            var isLeftOut = (among == Among.Teammates && fighter == self) || (among == Among.Waiting && i == team.activeCharaIndex);
            var isDead = team.status.varCharaStatus[i].isDead;
            var isCounted = life == TargetCondition.Both || isDead == (life == TargetCondition.DeadOnly);
            if (!isLeftOut && isCounted && kind.Fits(fighter.charaMaster))
                sum++;
        }
        return sum;
    }

    private int CountBackup(List<FighterSheet> backup)
    {
        var sum = 0;
        foreach (var fighter in backup)
            if (kind.Fits(fighter))
                sum++;
        return sum;
    }
}
