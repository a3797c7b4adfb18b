namespace Vortan.Battle.Contests;

/// <summary>The actions of both fighters in one part of a Finisher. A fighter without an action reacts to the blows.</summary>
/// <param name="label">Where both begin; empty for the beginning.</param>
public readonly record struct ResultActions(string offenseAction, string defenseAction = "", string label = "")
{
    public ResultActions AttachActionName(string suffix) =>
        this with
        {
            offenseAction = offenseAction + suffix,
            defenseAction = defenseAction == "" ? "" : defenseAction + suffix,
        };
}

/// <summary>A fighter's own attacks in a rising rush. One of several is drawn; without any, the common ones play.</summary>
public sealed class ResultActionsOverride
{
    public List<ResultActions> strikeActions { get; init; } = [];
    public List<ResultActions> shotActions { get; init; } = [];
    public List<ResultActions> extraActions { get; init; } = [];
}
