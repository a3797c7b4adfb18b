using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>The pieces that a player has picked for the places of a plan. A piece lies in one place at most, and none takes more than it needs.</summary>
public sealed class SyntheticEquipmentElementSelector(IReadOnlyList<BlueprintPlace> places)
{
    private readonly List<long>[] picked = [.. places.Select(static _ => new List<long>())];

    public IReadOnlyList<BlueprintPlace> Places => places;

    public IReadOnlyList<long> At(int place) => picked[place];

    public IEnumerable<long> All => picked.SelectMany(static pieces => pieces);
    public bool IsComplete => places.Index().All(place => picked[place.Index].Count >= place.Item.Count);

    public bool IsElsewhere(int place, long piece) => picked.Index().Any(other => other.Index != place && other.Item.Contains(piece));

    public void Set(int place, IEnumerable<long> pieces)
    {
        long[] chosen = [.. pieces.Where(piece => !IsElsewhere(place, piece)).Distinct().Take(places[place].Count)];
        picked[place].Clear();
        picked[place].AddRange(chosen);
    }

    public void Clear()
    {
        foreach (var pieces in picked)
            pieces.Clear();
    }

    /// <summary>Fills as many places as possible with the first pieces that fit.</summary>
    public void Pick(IEnumerable<(long Id, item_equipment.Data Kind, int Rank)> pieces)
    {
        var taken = Blueprints.Assign(places, pieces, static (place, piece) => place.Accepts(piece.Kind, piece.Rank));
        foreach (var (place, found) in taken.Index())
        {
            picked[place].Clear();
            picked[place].AddRange(found.Select(static piece => piece.Id));
        }
    }

    /// <summary>Drops chosen pieces that no longer exist.</summary>
    public void Keep(Func<long, bool> isThere)
    {
        foreach (var pieces in picked)
            pieces.RemoveAll(piece => !isThere(piece));
    }

    /// <summary>The pieces of a slot of the plan, as the server asks for them.</summary>
    public List<long> OfSlot(int slot) =>
        places.Index().Where(place => place.Item.Slot == slot).SelectMany(place => picked[place.Index]).ToList();
}
