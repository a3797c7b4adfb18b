using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;

namespace Vortan.Game.Party;

/// <summary>
/// What one member of a party wears, and the pieces that he could wear, for every page on which somebody dresses. Slot or piece,
/// either may be touched first. <c>var wardrobe = ui.Wardrobe(isChange => …);</c>, then <c>wardrobe.Open(draft, partyName)</c>; its two
/// parts stand on the page as they like.
/// </summary>
public sealed class Wardrobe
{
    private string partyName = "";

    /// <summary>The shown member without equipment, as long as it is the same one.</summary>
    private (int Id, CharacterMasterProxy? Sheet) fighter;

    /// <summary>What he wore before the last touch.</summary>
    private IReadOnlyList<long> before = [];

    public required WornRow Row { get; init; }
    public required EquipListWindow List { get; init; }

    /// <summary>Something has been touched; true when somebody wears something else now.</summary>
    public required Action<bool> Touched { get; init; }
    public EquipDraft? Draft { get; private set; }

    private static SceneRoot Root => SceneRoot.Instance;

    public void Open(EquipDraft draft, string partyName)
    {
        (Draft, this.partyName, fighter) = (draft, partyName, default);
        draft.ChooseFreeSlot();
    }

    public void Show(int member)
    {
        if (Draft == null)
            return;
        Draft.Show(member);
        Draft.ChooseFreeSlot();
        ShowRow();
        // Other pieces fit him.
        List.Refresh();
    }

    public void ShowRow()
    {
        if (Draft != null)
            Row.Show(Draft, Sheet is not { } sheet ? [] : Rise.Between(With(sheet, before), With(sheet, Draft.Shown!.Pieces)));
    }

    /// <summary>After the party itself has changed.</summary>
    public void Refresh()
    {
        if (Draft == null)
            return;
        ShowRow();
        List.Things.Refresh();
    }

    private CharacterMasterProxy? Sheet
    {
        get
        {
            var id = Draft?.Shown?.Fighter ?? PartyMember.Nobody;
            if (id != fighter.Id)
                (before, fighter) = ([], (id, UserDataRoot.Instance.UserData.unit.GetUnit(id) is { } unit ? Rise.Fighter(unit) : null));
            return fighter.Sheet;
        }
    }

    private static WornStats With(CharacterMasterProxy fighter, IEnumerable<long> pieces) =>
        WornStats.Of(
            fighter,
            pieces.Select(PartyFighters.PieceOf).OfType<UserData.OwnItemInfo.EquipItem>().Select(static piece => piece.ToBattle())
        );

    /// <summary>How much stronger the shown member is with a piece.</summary>
    internal int WorthOf(UserData.OwnItemInfo.EquipItem? piece) =>
        piece != null && Sheet is { } sheet ? WornStats.GainOf(sheet, [piece.ToBattle()]) : 0;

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
        if (!marks.HasFlag(EquipMarks.Worn))
            icon.Numbers(Difference(WorthOf(piece.Item) - WorthOf(InSlot)), EquipWords.Rank(icon.World, piece.Item.rank));
        icon.Pale((marks & (EquipMarks.Unfit | EquipMarks.SameGroup)) != 0);
    }

    /// <summary>What another piece would replace.</summary>
    private UserData.OwnItemInfo.EquipItem? InSlot =>
        Draft is { Slot: >= 0 and var slot, Shown: { } member } ? PartyFighters.PieceOf(member.Pieces[slot]) : null;

    private static string Difference(int strength) =>
        strength >= 0 ? $"<color=#D6FF6B>+{Numbers.Grouped(strength)}</color>" : $"<color=#FF8A78>−{Numbers.Grouped(-strength)}</color>";

    internal bool IsTaken(EquipPiece piece) => Draft?.MarksOf(piece.Id).HasFlag(EquipMarks.Worn | EquipMarks.Chosen) == true;

    /// <summary>What the fighter cannot wear stands behind everything else.</summary>
    internal int GroupOf(EquipPiece piece) => Draft?.MarksOf(piece.Id).HasFlag(EquipMarks.Unfit) == true ? 1 : 0;

    internal void TapSlot(int slot) => Dress(draft => draft.TapSlot(slot));

    internal void WearBest() => Dress(static draft => draft.WearBest(Best));

    /// <summary>By what they add in percent, as automatic teams choose them.</summary>
    private static IEnumerable<long> Best =>
        EquipPiece.All.OrderByDescending(static piece => EquipFunction.GetEquipBuff(piece.Item)).Select(static piece => piece.Id);

    internal void TapPiece(EquipPiece piece) => Root.Run(Wear(piece));

    private void Dress(Func<EquipDraft, EquipResult> touch)
    {
        if (Draft == null)
            return;
        long[] worn = [.. Draft.Shown?.Pieces ?? []];
        var result = touch(Draft);
        if (result == EquipResult.Changed)
            before = worn;
        if (result is EquipResult.Unfit or EquipResult.SameGroup)
            Root.Run(Root.Notice(Words.Of(Root.World, Kind.CHA, result == EquipResult.Unfit ? 9010 : 9011)));
        Refresh();
        Touched(result == EquipResult.Changed);
    }

    /// <summary>Asks before a friend loses a piece.</summary>
    private IEnumerator Wear(EquipPiece piece)
    {
        if (Draft == null)
            yield break;
        var takesOff = false;
        // Nobody undresses a friend for what does not fit him.
        var fits = (Draft.MarksOf(piece.Id) & (EquipMarks.Unfit | EquipMarks.SameGroup)) == 0;
        if (fits && Draft.Slot != EquipDraft.NoSlot && Draft.WearerOf(piece.Id) is { } other && other != Draft.Shown)
        {
            var question = Root.Confirm(
                Words.Of(Root.World, Kind.CHA, 4203, partyName, Words.Of(Root.World, Kind.CHARACTER_NAME, other.Fighter))
            );
            yield return question;
            if (!question.IsYes)
                yield break;
            takesOff = true;
        }
        Dress(draft => draft.Choose(piece.Id, takesOff));
        // The next one goes beside it, not into its place.
        if (Draft.WearerOf(piece.Id) == Draft.Shown && Draft.HasFreeSlot)
        {
            Draft.ChooseFreeSlot();
            Refresh();
        }
    }
}

public static class Wardrobes
{
    public static Wardrobe Wardrobe(this UiKit ui, Action<bool> touched)
    {
        Wardrobe wardrobe = null!;
        var row = ui.WornRow(slot => wardrobe.TapSlot(slot), () => wardrobe.WearBest());
        var list = ui.Equipment(
            new()
            {
                Press = piece => wardrobe.TapPiece(piece),
                Mark = (piece, icon) => wardrobe.Mark(piece, icon),
                IsTaken = piece => wardrobe.IsTaken(piece),
            }
        );
        list.Model.Group = piece => wardrobe.GroupOf(piece);
        return wardrobe = new Wardrobe
        {
            Row = row,
            List = list,
            Touched = touched,
        };
    }
}
