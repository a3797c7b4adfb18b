/*
 * Builds and fills a row for one party member: a portrait, two lines of words and the pieces in
 * the slots. WornRows creates the elements, ties taps and long presses to the caller's callbacks
 * and attaches the component. Show then rewrites every part from the draft and keeps no copy of
 * it. A press reports just a slot index, so a new choice appears here once the caller passes a
 * changed draft to Show.
 */
using Vortan.Data.Characters;
using Vortan.Game.Equipment;

namespace Vortan.Game.Party;

/// <summary>What one fighter wears, large enough to choose a slot.</summary>
public sealed class WornRow : Component
{
    public required FrameIcon wearer { get; init; }
    public required FrameIcon[] slots { get; init; }
    public required Text hint { get; init; }

    /// <summary>The name of the piece in the chosen slot, and how to read more about it.</summary>
    public required Text piece { get; init; }

    /// <param name="isTournament">The wearer has the values of the cup.</param>
    public void Show(EquipDraft draft, bool isTournament = false)
    {
        // A missing member and an empty one end the same way: slots are hidden, which is why the
        // normal path switches each one on again.
        if (draft.Shown is not { IsEmpty: false } member)
        {
            wearer.ShowEmpty();
            hint.Content = Words.Of(World, Texts.Cha.TouchAMember);
            piece.Content = "";
            foreach (var slot in slots)
                slot.Owner.Active = false;
            return;
        }
        wearer.ShowOwn(member.Fighter, isTournament);
        hint.Content = Words.Of(World, Kind.CHARACTER_NAME, member.Fighter);
        // A negative Slot means that nothing is chosen. Then, as with a slot that holds no piece,
        // the name is left out and the reading hint stands alone.
        var chosen = draft.Slot < 0 ? null : PartyFighters.PieceOf(member.Pieces[draft.Slot]);
        var name = chosen == null ? "" : EquipWords.Name(World, chosen.equipId) + "\n";
        piece.Content = name + Words.Of(World, Texts.Cha.HoldToRead);
        for (var i = 0; i < slots.Length; i++)
        {
            slots[i].Owner.Active = true;
            // Slots from draft.Slots on still show their piece but take no touch: with 2, indexes
            // 0 and 1 react and index 2 does not.
            slots[i].button!.raycastField!.IsTouchTarget = i < draft.Slots;
            if (PartyFighters.PieceOf(member.Pieces[i]) is { } worn)
                slots[i].ShowPiece(worn);
            else
                slots[i].ShowEmpty();
            // Locked is tested first, so a slot past the limit looks locked even if the draft
            // points at it.
            slots[i].look =
                i >= draft.Slots ? Surfaces.Cell.Locked
                : i == draft.Slot ? Surfaces.Cell.Selected
                : Surfaces.Cell.Normal;
        }
    }
}

public static class WornRows
{
    /// <param name="look">Opens the fighter's page.</param>
    public static WornRow WornRow(this UiKit ui, Action<int> press, Action<int> hold, Action look)
    {
        const int Size = 132;
        var wearer = ui.FrameIcon(Size);
        wearer.button!.onClick += look;
        wearer.button.AddOnLongPressEvent(look);
        // The row below places indexes 0 to 2, so PartyMember.Slots must be at least 3.
        FrameIcon[] slots = [.. Enumerable.Range(0, PartyMember.Slots).Select(_ => ui.FrameIcon(Size))];
        foreach (var (i, slot) in slots.Index())
        {
            slot.button!.onClick += () => press(i);
            slot.button.AddOnLongPressEvent(() => hold(i));
        }
        var hint = ui.Label("", Style.Cell, Tint.White, 340);
        hint.Overflow = Overflow.Fit;
        var piece = ui.Label("", Style.Caption, Tint.Mist, 340, height: 76);
        piece.Overflow = Overflow.Wrap;
        return ui.Row(
                20,
                wearer,
                ui.Node("words", 340, Size, UiKit.TopLeft(hint, 0, 4), UiKit.TopLeft(piece, 0, 54)),
                slots[0],
                slots[1],
                slots[2]
            )
            .Add(
                new WornRow
                {
                    wearer = wearer,
                    slots = slots,
                    hint = hint,
                    piece = piece,
                }
            );
    }
}
