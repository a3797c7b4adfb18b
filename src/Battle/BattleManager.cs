namespace Vortan.Battle;

/// <summary>One battle: its teams, clock, flow and outcome.</summary>
public sealed partial class BattleManager;
