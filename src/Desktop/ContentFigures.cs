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

    /// <summary>How a fighter of the tables looks. The player's own fighter has an id outside the cast's row.</summary>
    public static FighterDesign DesignOf(int characterId) =>
        Cast.All.FirstOrDefault(member => member.Id == characterId) is { } member ? Roster.Get(member.Name) : Roster.Get(characterId);

    public Task<FigureKit> Get(int characterId) => made.GetOrAdd(characterId, static id => new(() => Task.Run(() =>
    {
        var design = DesignOf(id);
        var fighter = design.Build();
        return new FigureKit(fighter.Model, fighter.Bake(), Voices.Sheets[Voices.Calls(design.Name)]());
    }))).Value;
}
