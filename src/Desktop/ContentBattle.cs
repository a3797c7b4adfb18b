using System.Collections.Concurrent;
using Vortan.Battle.Tuning;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Portraits;
using Vortan.Content.Stages;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;

namespace Vortan.Desktop;

/// <summary>Battles straight from the recipes of fighters and stages, each made once.</summary>
public sealed class ContentBattle : IBattleAssets
{
    private static readonly string[] voices = ["reed", "oak", "lark", "flint", "cloud", "mask"];

    private readonly ConcurrentDictionary<int, Lazy<Task<BattleCast>>> people = new();
    private readonly ConcurrentDictionary<int, Lazy<Task<StageModel>>> stages = new();

    public BattleSystemParam Tuning => FighterSequences.Tuning;
    public IReadOnlyList<int> StageIds { get; } = [.. StageDesign.All.Select(s => s.Id)];

    public Task<BattleCast> GetFighter(int characterId) => people.GetOrAdd(characterId, static id => new(() => Task.Run(() =>
    {
        var design = ContentFigures.DesignOf(id);
        var fighter = design.Build();
        return new BattleCast(id, design.Name, design.Attribute, design.ToBattle(), CameraMotions.Bake(design.Proportions.Height), fighter.Icon(192))
        {
            Voice = voices[id % voices.Length], VoicePitch = .94f + id * 7 % 13 * .01f,
        };
    }))).Value;

    public Task<StageModel> GetStage(int id) => stages.GetOrAdd(id, static id => new(() => Task.Run(() => StageDesign.All.First(s => s.Id == id).ToModel()))).Value;
}
