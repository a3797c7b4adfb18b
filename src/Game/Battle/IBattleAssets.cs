using Vortan.Battle.Actors;
using Vortan.Battle.Tuning;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Sound;

namespace Vortan.Game.Battle;

/// <summary>What a battle loads beside the rules' own data. The program provides it; bodies and motions come from <see cref="Ui.IFigures"/>.</summary>
public interface IBattleAssets
{
    BattleSystemParam Tuning { get; }
    Task<BattleCast> GetFighter(int characterId);
    Task<StageModel> GetStage(int id);
    IReadOnlyList<int> StageIds { get; }
}

/// <summary>One fighter as a battle needs him.</summary>
/// <param name="Attribute">Names his colours and his sign.</param>
public sealed record BattleCast(int Id, string Name, string Attribute, BattleCharacterData Data, IReadOnlyList<CameraClip> Cameras, Texture Portrait)
{
    /// <summary>By the kind of their cards: strike, shot, special, extra.</summary>
    public IReadOnlyList<string> ArtsNames { get; init; } = ["Strike", "Shot", "Special", "Extra"];
    /// <summary>The fighter's calls.</summary>
    public CueSheet? Voice { get; init; }
}
