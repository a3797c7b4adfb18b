namespace Vortan.Rules;

public enum PartyChange
{
    /// <summary>Nothing has moved; another place or fighter can be chosen.</summary>
    None,
    Changed,

    /// <summary>The last member stays.</summary>
    Refused,
}

/// <summary>
/// A party while it is edited, for every editor. Nothing is kept before the screen saves <see cref="Members"/>.
/// A first touch chooses a place, a second one empties it; a fighter goes to the chosen place, or else to the first empty one.
/// </summary>
public sealed class PartyDraft
{
    public const int Places = 6,
        NoPlace = -1;

    /// <summary>As many fight. The others wait for their turn and help with what they can.</summary>
    public const int InRing = 3;

    private readonly PartyMember[] members;

    public PartyDraft(IEnumerable<PartyMember> party, int places = Places)
    {
        members =
        [
            .. party
                .Select(static member => member.Copy())
                .Concat(Enumerable.Range(0, places).Select(static _ => new PartyMember()))
                .Take(places),
        ];
        SetSaved();
    }

    /// <summary>A party for Tandem: its first member fights and is never missing, the others help. Tapping two places swaps them.</summary>
    public bool NeedsFirst { get; init; }

    /// <summary>A team for a single journey: all its places can be empty, and tapping two places swaps them.</summary>
    public bool IsForOnce { get; init; }

    public IReadOnlyList<PartyMember> Members => members;

    /// <summary>The party as the server knows it.</summary>
    public IReadOnlyList<PartyMember> Saved { get; private set; } = [];
    public IEnumerable<int> Fighters => members.Where(static member => !member.IsEmpty).Select(static member => member.Fighter);
    public int Count => Fighters.Count();

    /// <summary>The place of the first member, <see cref="NoPlace"/> in an empty party.</summary>
    public int First => Array.FindIndex(members, static member => !member.IsEmpty);

    /// <summary>The place that the player has chosen.</summary>
    public int Chosen { get; private set; } = NoPlace;

    /// <summary>A fighter tapped while all places were taken, who waits for one.</summary>
    public int Waiting { get; private set; } = PartyMember.Nobody;

    public bool IsChanged => !members.Zip(Saved).All(static pair => pair.First.IsSameAs(pair.Second));

    public int PlaceOf(int fighter) =>
        fighter == PartyMember.Nobody ? NoPlace : Array.FindIndex(members, member => member.Fighter == fighter);

    /// <summary>What stands here now is what the server knows.</summary>
    public void SetSaved() => Saved = [.. members.Select(static member => member.Copy())];

    public void Unchoose()
    {
        Chosen = NoPlace;
        Waiting = PartyMember.Nobody;
    }

    public PartyChange TapPlace(int place)
    {
        if (Waiting != PartyMember.Nobody)
            return Put(Waiting, place);
        if (Chosen != place)
        {
            if ((NeedsFirst || IsForOnce) && Chosen != NoPlace && !(members[Chosen].IsEmpty && members[place].IsEmpty))
                return Swap(Chosen, place);
            Chosen = place;
            return PartyChange.None;
        }
        Unchoose();
        return members[place].IsEmpty ? PartyChange.None : Remove(place);
    }

    public PartyChange TapFighter(int fighter)
    {
        var (place, empty) = (PlaceOf(fighter), Array.FindIndex(members, static member => member.IsEmpty));
        if (Chosen != NoPlace)
            return Chosen == place ? TapPlace(place) : Put(fighter, Chosen);
        if (place == NoPlace && empty != NoPlace)
            return Put(fighter, empty);

        if (place != NoPlace)
            (Chosen, Waiting) = (place, PartyMember.Nobody);
        else
            Waiting = Waiting == fighter ? PartyMember.Nobody : fighter;
        return PartyChange.None;
    }

    /// <summary>A fighter already in the party changes places. A new member starts without equipment.</summary>
    public PartyChange Put(int fighter, int place)
    {
        Unchoose();
        var before = PlaceOf(fighter);
        if (before == place)
            return PartyChange.None;
        if (before != NoPlace)
            return Swap(before, place);
        members[place] = new PartyMember(fighter);
        return PartyChange.Changed;
    }

    public PartyChange Swap(int first, int second)
    {
        Unchoose();
        if (first == second)
            return PartyChange.None;
        if (NeedsFirst && Math.Min(first, second) == 0 && members[Math.Max(first, second)].IsEmpty)
            return PartyChange.Refused;
        (members[first], members[second]) = (members[second], members[first]);
        // Where one goes for all, the others wear nothing.
        if (NeedsFirst && Math.Min(first, second) == 0)
            members[Math.Max(first, second)] = new PartyMember(members[Math.Max(first, second)].Fighter);
        return PartyChange.Changed;
    }

    public PartyChange Remove(int place)
    {
        if (Count <= 1 && !IsForOnce || NeedsFirst && place == 0)
            return PartyChange.Refused;
        members[place] = new PartyMember();
        return PartyChange.Changed;
    }

    /// <summary>A preset, or a team that the game has found.</summary>
    public void Replace(IEnumerable<PartyMember> party)
    {
        Unchoose();
        var others = party.Select(static member => member.Copy()).ToArray();
        for (var i = 0; i < members.Length; i++)
            members[i] = others.ElementAtOrDefault(i) ?? new PartyMember();
    }
}
