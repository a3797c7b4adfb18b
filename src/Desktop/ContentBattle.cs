/*
 * Makes the fighters and stages of a battle on worker threads and gives everyone who asks for the
 * same one the same task. Both getters find or add a Lazy in a concurrent dictionary, and reading
 * its Value starts the work.
 */
using System.Collections.Concurrent;
using Vortan.Battle.Tuning;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Portraits;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Data.Master;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;

namespace Vortan.Desktop;

/// <summary>Battles straight from the recipes of fighters and stages, each made once.</summary>
public sealed class ContentBattle(Func<LanguageMasterData> texts) : IBattleAssets
{
    private const int PortraitSize = 192;

    /// <summary>
    /// The texts belong to the key because ArtsNames is made from them: with another language table
    /// the fighter is built anew.
    /// </summary>
    private readonly ConcurrentDictionary<(int Id, LanguageMasterData Texts), Lazy<Task<BattleCast>>> people = new();
    /// <summary>
    /// Two threads may each create a Lazy for one id, but only the stored one is read, so the work
    /// starts once.
    /// </summary>
    private readonly ConcurrentDictionary<int, Lazy<Task<StageModel>>> stages = new();

    public BattleSystemParam Tuning => FighterSequences.Tuning;
    public IReadOnlyList<int> StageIds { get; } = [.. StageDesign.All.Select(s => s.Id)];

    public Task<BattleCast> GetFighter(int characterId) => people.GetOrAdd((characterId, texts()), static key => new(() => Task.Run(() =>
    {
        var design = ContentFigures.DesignOf(key.Id);
        return new BattleCast(key.Id, design.Name, design.Attribute, design.ToBattle(), CameraMotions.Bake(design.Proportions.Height), design.Build().Icon(PortraitSize))
        {
            Voice = Voices.Sheets[Voices.Calls(design.Name)](),
            ArtsNames = Cast.Get(design.Name).ArtsNames(key.Texts),
        };
    }))).Value;

    /// <summary>
    /// An id without a design makes First throw inside the task, so the caller meets the error when
    /// awaiting.
    /// </summary>
    public Task<StageModel> GetStage(int id) => stages.GetOrAdd(id, static id => new(() => Task.Run(() => StageDesign.All.First(s => s.Id == id).ToModel()))).Value;
}
