using Vortan.Rules.Master;

namespace Vortan.Rules;

public enum EquipResult
{
    /// <summary>Nothing has moved; another slot or piece may be chosen.</summary>
    None,
    Changed,

    /// <summary>The fighter does not meet what the piece asks for.</summary>
    Unfit,

    /// <summary>The fighter already wears a piece of which only one can be worn.</summary>
    SameGroup,

    /// <summary>Another member wears it: ask, then choose it again with <c>takesOff</c>.</summary>
    WornByOther,
}

/// <summary>What a list says of a piece.</summary>
[Flags]
public enum EquipMarks
{
    None = 0,
    Worn = 1,
    WornByOther = 2,
    Unfit = 4,
    SameGroup = 8,
    Chosen = 16,
}

/// <param name="KindOf">The row of one of the player's pieces; null when it no longer exists.</param>
/// <param name="WearerOf">What equipment requires of a fighter.</param>
public sealed record EquipFacts(Func<long, item_equipment.Data?> KindOf, Func<int, Wearer> WearerOf);

/// <summary>
/// What the members of a party wear during editing, for every editor. A tapped piece goes into the chosen slot and replaces what was
/// there; a second tap on the piece or its slot takes it off. Pieces are kept by their own number, because places in a list change with
/// every sale.
/// </summary>
public sealed class EquipDraft(PartyDraft party, EquipFacts facts)
{
    public const int NoSlot = -1;

    /// <summary>The member's place whose equipment is shown.</summary>
    public int Member { get; private set; } = PartyDraft.NoPlace;

    /// <summary>The chosen slot, <see cref="NoSlot"/> for a member without any.</summary>
    public int Slot { get; private set; }

    /// <summary>A piece tapped while no slot was chosen. It goes into the next tapped slot.</summary>
    public long Waiting { get; private set; } = PartyMember.Nothing;

    public PartyMember? Shown => Member == PartyDraft.NoPlace ? null : party.Members[Member];

    /// <summary>The slots that the member has opened.</summary>
    public int Slots => Shown is { IsEmpty: false } member ? Math.Min(facts.WearerOf(member.Fighter).Slots, PartyMember.Slots) : 0;

    public void Show(int member)
    {
        Member = member;
        Slot = Math.Min(Slot, Slots - 1);
    }

    public EquipResult TapSlot(int slot)
    {
        if (slot < 0 || slot >= Slots)
            return EquipResult.None;
        var isSecond = Slot == slot;
        Slot = slot;
        if (Waiting != PartyMember.Nothing)
        {
            var piece = Waiting;
            Waiting = PartyMember.Nothing;
            return Choose(piece);
        }
        if (!isSecond || Shown!.Pieces[slot] == PartyMember.Nothing)
            return EquipResult.None;
        Shown.Pieces[slot] = PartyMember.Nothing;
        return EquipResult.Changed;
    }

    /// <param name="takesOff">The player agrees that another member loses it.</param>
    public EquipResult Choose(long piece, bool takesOff = false)
    {
        if (Shown == null)
            return EquipResult.None;
        // The new fighter at this place may have fewer slots.
        Slot = Math.Min(Slot, Slots - 1);
        var worn = Array.IndexOf(Shown.Pieces, piece);
        if (worn != NoSlot)
        {
            if (worn == Slot)
                return TapSlot(worn);
            Slot = worn;
            return EquipResult.None;
        }
        if (Slot == NoSlot)
        {
            Waiting = piece;
            return EquipResult.None;
        }
        if (Refusal(piece) is var refusal and not EquipResult.None)
            return refusal;
        if (WearerOf(piece) is { } other)
        {
            if (!takesOff)
                return EquipResult.WornByOther;
            other.Pieces[Array.IndexOf(other.Pieces, piece)] = PartyMember.Nothing;
        }
        Shown.Pieces[Slot] = piece;
        return EquipResult.Changed;
    }

    /// <summary>The first member who wears a piece.</summary>
    public PartyMember? WearerOf(long piece) => party.Members.FirstOrDefault(member => !member.IsEmpty && member.Pieces.Contains(piece));

    public EquipMarks MarksOf(long piece)
    {
        var marks = piece == Waiting || Slot != NoSlot && Shown?.Pieces[Slot] == piece ? EquipMarks.Chosen : EquipMarks.None;
        if (WearerOf(piece) is { } wearer)
            marks |= wearer == Shown ? EquipMarks.Worn : EquipMarks.WornByOther;
        if (Shown == null || marks.HasFlag(EquipMarks.Worn))
            return marks;
        return marks
            | Refusal(piece) switch
            {
                EquipResult.Unfit => EquipMarks.Unfit,
                EquipResult.SameGroup => EquipMarks.SameGroup,
                _ => EquipMarks.None,
            };
    }

    private EquipResult Refusal(long piece)
    {
        if (
            Shown is not { IsEmpty: false } member
            || facts.KindOf(piece) is not { } kind
            || !WearCondition.Allows(kind, facts.WearerOf(member.Fighter))
        )
            return EquipResult.Unfit;
        var others = member.Pieces.Where((_, slot) => slot != Slot).Select(facts.KindOf).OfType<item_equipment.Data>();
        return WearCondition.IsOnlyOne(kind, others) ? EquipResult.None : EquipResult.SameGroup;
    }
}
