namespace Vortan.Battle.Contests;

/// <summary>What both fighters play in one part of a rising rush. Whoever has no action reacts to the blows.</summary>
public readonly record struct ResultActions(string offenseAction, string defenseAction = "");

/// <summary>A fighter's own attacks in a rising rush. Of several one is drawn; where he has none, he plays the common one.</summary>
public sealed class ResultActionsOverride
{
    public List<ResultActions> strikeActions { get; init; } = [];
    public List<ResultActions> shotActions { get; init; } = [];
    public List<ResultActions> extraActions { get; init; } = [];
}
