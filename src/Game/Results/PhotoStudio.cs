using Vortan.Battle;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Models;
using Vortan.Engine.Animation;
using Vortan.Game.Battle;

namespace Vortan.Game.Results;

/// <summary>Fighters line up for a picture after a battle. Winners wear what is left of their clothes, and play their poses together.</summary>
public sealed class PhotoStudio : Component
{
    private readonly List<KelvoEngine> kelvoEngines = [];

    public required FigureView Figures { get; init; }

    /// <summary>Brings the fighters in. Ends when all stand there.</summary>
    /// <param name="won">The battle that they have won; null for those who don't play a pose.</param>
    /// <inheritdoc cref="FigureView.Gather"/>
    public IEnumerator Gather(
        IReadOnlyList<int> fighters,
        IReadOnlyList<string> states,
        float apart,
        BattleManager? won,
        Action<Animator>? come = null,
        AvatarChoice? partner = null
    )
    {
        kelvoEngines.Clear();
        var winners = Find(fighters, won);
        // They are read while the bodies load.
        KelvoBinaryLoader?[] documents =
        [
            .. winners.Select(static one => one == null ? null : new KelvoBinaryLoader(one.battleCharaData.kelvoDocumentsForPictures)),
        ];
        var bodies = new Animator?[fighters.Count];
        yield return Figures.Gather(
            fighters,
            states,
            apart,
            (i, body) =>
            {
                bodies[i] = body;
                come?.Invoke(body);
            },
            partner,
            i => winners[i]?.driver.Model?.IsDefaultModel(CharacterModelManager.Group.Body) == false
        );
        BattleEffects? effects = null;
        foreach (var (i, body) in bodies.Index())
            if (body != null && documents[i]?.GetRootObject() is { } document)
            {
                effects ??= new BattleEffects(Figures.Camera.Owner.Parent!, () => World.Clock.Delta);
                kelvoEngines.Add(new(document, new FigureDriver(body, effects, FigureView.WindOf(fighters[i]))));
            }
    }

    public void Play()
    {
        foreach (var engine in kelvoEngines)
        {
            engine.SetAction(0, 0);
            engine.Play();
        }
        Figures.Say(FigureCall.Cheer);
    }

    protected override void OnUpdate()
    {
        foreach (var engine in kelvoEngines)
            engine.Update(World.Clock.Delta);
    }

    /// <summary>Two players may have brought the same fighter.</summary>
    private static CharacterBase?[] Find(IReadOnlyList<int> fighters, BattleManager? battle)
    {
        var all = (battle?.playerTeam.charaList ?? [])
            .Concat(battle?.playerTeam.SubTeam?.charaList ?? [])
            .OfType<CharacterBase>()
            .DistinctBy(static one => (one.teamManager, one.charaIndex))
            .ToList();
        return
        [
            .. fighters.Select(id =>
            {
                var found = all.Find(one => one.charaMaster.character_id == id);
                all.Remove(found!);
                return found;
            }),
        ];
    }
}
