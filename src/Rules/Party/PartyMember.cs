namespace Vortan.Rules;

/// <summary>One place of a party during editing: the fighter and their equipment, which moves with them.</summary>
public sealed class PartyMember(int fighter = PartyMember.Nobody, IEnumerable<long>? pieces = null)
{
    public const int Nobody = -1,
        Slots = 3;
    public const long Nothing = -1;

    public int Fighter { get; } = fighter;

    /// <summary>The pieces by slot, <see cref="Nothing"/> for none.</summary>
    public long[] Pieces { get; } = [.. (pieces ?? []).Concat(Enumerable.Repeat(Nothing, Slots)).Take(Slots)];

    public bool IsEmpty => Fighter == Nobody;

    public PartyMember Copy() => new(Fighter, Pieces);

    public bool IsSameAs(PartyMember other) => Fighter == other.Fighter && Pieces.SequenceEqual(other.Pieces);
}
