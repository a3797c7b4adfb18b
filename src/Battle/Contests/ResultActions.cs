namespace Vortan.Battle.Contests;

/// <param name="label">Empty for the action's beginning.</param>
public readonly record struct ResultAction(string name, string label = "");

/// <summary>What both fighters play in one part of a rising rush. Whoever has no action reacts to the blows.</summary>
public readonly record struct ResultActions(ResultAction offenseAction, ResultAction defenseAction)
{
    public ResultActions(string offense, string defense = "") : this(new ResultAction(offense), new ResultAction(defense)) { }
}

/// <summary>A fighter's own attacks in a rising rush. Of several one is drawn; where he has none, he plays the common one.</summary>
public sealed class ResultActionsOverride
{
    public List<ResultActions> strikeActions { get; init; } = [];
    public List<ResultActions> shotActions { get; init; } = [];
    public List<ResultActions> extraActions { get; init; } = [];
}
