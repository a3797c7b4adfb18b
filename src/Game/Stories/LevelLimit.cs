namespace Vortan.Game.Stories;

/// <summary>A stage that limits the levels of fighters.</summary>
/// <param name="IsOn">It holds for the coming battle.</param>
/// <param name="CanChange">Before a rematch the player can switch it.</param>
public sealed record LevelLimit(story_master.Data Stage, bool IsOn, bool CanChange);
