using System.Collections.Concurrent;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.World;
using Vortan.Game.Ui;

namespace Vortan.Desktop;

/// <summary>Fighters straight from their recipes, each made once.</summary>
public sealed class ContentFigures : IFigures
{
    private readonly ConcurrentDictionary<int, Lazy<Task<FigureKit>>> made = new();

    public Task<FigureKit> Get(int characterId) => made.GetOrAdd(characterId, static id => new(() => Task.Run(() =>
    {
        var fighter = Roster.Get(Cast.All.FirstOrDefault(member => member.Id == id)?.Name ?? "").Build();
        return new FigureKit(fighter.Model, fighter.Bake());
    }))).Value;
}
