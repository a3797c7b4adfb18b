using Vortan.Data.Characters;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;

namespace Vortan.Game.Party;

/// <summary>
/// What one member of a party wears, and the player's equipment to choose from.
/// <c>var wardrobe = ui.Wardrobe(isChange => …);</c>, then <c>wardrobe.Open(draft, partyName)</c>. A page places both parts itself.
/// </summary>
public sealed class Wardrobe
{
    private string partyName = "";

    public required WornRow Row { get; init; }
    public required EquipListWindow List { get; init; }

    /// <summary>Whether fighters have the values of the cup.</summary>
    public Func<bool>? IsTournament { get; init; }

    /// <summary>Called after each tap; true when a member's equipment has changed.</summary>
    public required Action<bool> Touched { get; init; }
    public EquipDraft? Draft { get; private set; }

    private static SceneRoot Root => SceneRoot.Instance;

    public void Open(EquipDraft draft, string partyName) => (Draft, this.partyName) = (draft, partyName);

    public void Show(int member)
    {
        Draft?.Show(member);
        ShowRow();
        // What fits this member comes first.
        List.Refresh();
    }

    public void ShowRow()
    {
        if (Draft != null)
            Row.Show(Draft, IsTournament?.Invoke() == true);
    }

    /// <summary>After the party itself has changed.</summary>
    public void Refresh()
    {
        ShowRow();
        List.Things.Refresh();
    }

    internal void Mark(EquipPiece piece, FrameIcon icon)
    {
        if (Draft == null)
            return;
        var marks = Draft.MarksOf(piece.Id);
        icon.look = marks.HasFlag(EquipMarks.Chosen) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal;
        if (marks.HasFlag(EquipMarks.Worn))
            icon.Label(Words.Of(icon.World, Texts.Cha.Worn));
        else if (Draft.WearerOf(piece.Id) is { } other)
            icon.Label(Words.Of(icon.World, Kind.CHARACTER_NAME, other.Fighter), Tint.Aqua);
        else
            icon.Label("");
        // The crown marks pieces of which a fighter wears only one.
        icon.Awakened(piece.Kind != null && WearCondition.IsOneOfItsGroup(piece.Kind))
            .Pale(IsBarred(marks))
            .Barred(marks.HasFlag(EquipMarks.Unfit));
    }

    private static bool IsBarred(EquipMarks marks) => (marks & (EquipMarks.Unfit | EquipMarks.SameGroup)) != 0;

    internal int GroupOf(EquipPiece piece) => Draft?.MarksOf(piece.Id).HasFlag(EquipMarks.Unfit) == true ? 1 : 0;

    /// <summary>The party wears it as it is now, elsewhere than in the chosen slot.</summary>
    internal bool IsWorn(EquipPiece piece) => (MarksElsewhere(piece) & (EquipMarks.Worn | EquipMarks.WornByOther)) != 0;

    /// <summary>A piece's page only puts on what is free and fits, and takes off what the chosen slot holds.</summary>
    internal bool IsShut(EquipPiece piece) => IsWorn(piece) || IsBarred(MarksElsewhere(piece));

    /// <summary>None for the piece in the chosen slot.</summary>
    private EquipMarks MarksElsewhere(EquipPiece piece) =>
        Draft?.MarksOf(piece.Id) is { } marks && !marks.HasFlag(EquipMarks.Chosen) ? marks : EquipMarks.None;

    internal bool IsTaken(EquipPiece piece) => Draft?.MarksOf(piece.Id).HasFlag(EquipMarks.Worn | EquipMarks.Chosen) == true;

    internal void TapSlot(int slot)
    {
        if (Draft != null)
            Root.Run(Dress(Draft, Draft.Waiting, () => Draft.TapSlot(slot)));
    }

    /// <summary>Opens the page of what lies in the slot.</summary>
    internal void HoldSlot(int slot)
    {
        if (Draft?.Shown is { IsEmpty: false } member && PartyFighters.PieceOf(member.Pieces[slot]) is { } piece)
            List.OpenPage(new(piece), ShowRow);
    }

    /// <summary>Opens the page of the fighter, who may grow there. While the guide teaches, it would lead away.</summary>
    internal void Look()
    {
        if (Draft?.Shown is { IsEmpty: false } member && Root.activeScene is not { isTaught: true })
            Root.OpenDetailedScene(
                member.Fighter,
                () =>
                {
                    Refresh();
                    Touched(false);
                },
                isTournament: IsTournament?.Invoke() == true
            );
    }

    internal void TapPiece(EquipPiece piece)
    {
        if (Draft != null)
            Root.Run(Dress(Draft, piece.Id, () => Draft.Choose(piece.Id)));
    }

    /// <summary>Asks before another member loses the piece.</summary>
    private IEnumerator Dress(EquipDraft draft, long piece, Func<EquipResult> touch)
    {
        var result = touch();
        if (result == EquipResult.WornByOther)
        {
            var question = Root.Warn(
                Words.Of(
                    Root.World,
                    Texts.Cha.WornByOther,
                    partyName,
                    Words.Of(Root.World, Kind.CHARACTER_NAME, draft.WearerOf(piece)!.Fighter)
                )
            );
            yield return question;
            if (question.IsYes)
                result = draft.Choose(piece, takesOff: true);
        }
        if (result is EquipResult.Unfit or EquipResult.SameGroup)
            Root.Run(Root.Notice(result == EquipResult.Unfit ? Texts.Cha.DoesNotFit : Texts.Cha.OneOfAKind));
        Refresh();
        Touched(result == EquipResult.Changed);
    }
}

public static class Wardrobes
{
    /// <param name="choosesOnPage">Pieces are also put on and taken off on their own pages.</param>
    /// <param name="isTournament">Whether fighters have the values of the cup.</param>
    public static Wardrobe Wardrobe(this UiKit ui, Action<bool> touched, bool choosesOnPage = true, Func<bool>? isTournament = null)
    {
        Wardrobe wardrobe = null!;
        return wardrobe = new Wardrobe
        {
            Row = ui.WornRow(slot => wardrobe.TapSlot(slot), slot => wardrobe.HoldSlot(slot), () => wardrobe.Look()),
            List = ui.Equipment(
                new()
                {
                    Press = piece => wardrobe.TapPiece(piece),
                    Mark = (piece, icon) => wardrobe.Mark(piece, icon),
                    IsWorn = piece => wardrobe.IsWorn(piece),
                    IsTaken = piece => wardrobe.IsTaken(piece),
                    IsShut = piece => wardrobe.IsShut(piece),
                    Group = piece => wardrobe.GroupOf(piece),
                    ChoosesOnPage = choosesOnPage,
                }
            ),
            IsTournament = isTournament,
            Touched = touched,
        };
    }
}
