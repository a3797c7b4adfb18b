using Vortan.Data.Rules;
using Vortan.Data.Save;

namespace Vortan.Game.Selection;

/// <summary>Who of a party may go into the ring, and who does unless the player thinks otherwise.</summary>
/// <param name="Most">How many may fight.</param>
/// <param name="Sortie">Whom the stage wants or refuses, judged with this party.</param>
public record RingChoice(IReadOnlyList<PartyMember> Party, int Most, StoryFunction.SortieData? Sortie = null)
{
    public int Places => Math.Min(Most, Party.Count);

    /// <summary>Of each of these somebody has to be there.</summary>
    public IReadOnlyList<int[]> Wanted { get; } = Sortie?.ForceCharaList.Where(static choice => choice.Length > 0).ToArray() ?? [];

    private static LocalSaveData.LastRing LastRing => UserDataRoot.Instance.localSaveData.lastRing;
    private IEnumerable<int> Fighters => Party.Select(static member => member.Fighter);

    /// <summary>Only those whom the stage names may fight there.</summary>
    public bool IsRefused(PartyMember member) => Sortie is { IsOtherFree: false } && !Wanted.Any(choice => choice.Contains(member.Fighter));

    /// <summary>Those who fought last, or the party's first ones, and whoever has to be there.</summary>
    public PartyMember[] First()
    {
        PartyMember[] wished = [.. LastRing.Of([.. Fighters]).Select(fighter => Party.First(member => member.Fighter == fighter))];
        // Where none of them may fight, others have to.
        if (wished.All(IsRefused))
            wished = [.. Party];
        List<PartyMember> chosen = [];
        foreach (var choice in Wanted)
            if (
                !chosen.Exists(member => choice.Contains(member.Fighter))
                && Party.FirstOrDefault(member => choice.Contains(member.Fighter)) is { } wanted
            )
                chosen.Add(wanted);
        chosen.AddRange(wished.Where(member => !chosen.Contains(member) && !IsRefused(member)).Take(Places - chosen.Count).ToArray());
        return [.. wished.Where(chosen.Contains).Union(chosen)];
    }

    public void Keep(IReadOnlyCollection<int> ring) => LastRing.Keep(Fighters, ring, Places);
}
