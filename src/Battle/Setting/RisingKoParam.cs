using Vortan.Battle.Actions;

namespace Vortan.Battle.Setting;

/// <summary>How Finishers end at a stage, and what bodies do for it.</summary>
public sealed record RisingKoParam
{
    public enum ActionType
    {
        Ground,
        Sky,
    }

    public ActionType actionType { get; init; }

    /// <summary>Every body at this stage knows them.</summary>
    public DocumentHolder[] kelvoDocuments { get; init; } = [];
}

/// <summary>By the number of the stage. Those without an entry end on the ground.</summary>
public sealed class RisingKoParams
{
    public Dictionary<int, RisingKoParam> stages { get; init; } = [];
}
