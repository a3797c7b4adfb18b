using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;

namespace Vortan.Game.Party;

/// <summary>What one fighter wears, large enough to choose a slot.</summary>
public sealed class WornRow : Component
{
    public required FrameIcon wearer { get; init; }
    public required FrameIcon[] slots { get; init; }
    public required Text hint { get; init; }

    /// <summary>What he wears in the chosen slot, and how to read more about it.</summary>
    public required Text piece { get; init; }

    /// <summary>What his equipment gives him, or what the last touch has changed.</summary>
    public required StatRise rises { get; init; }
    public required Text nothingWorn { get; init; }
    public required ButtonExpansion bestButton { get; init; }
    private EquipDraft? shown;

    internal void Explain(int slot)
    {
        if (shown?.Shown is { IsEmpty: false } member && PartyFighters.PieceOf(member.Pieces[slot]) is { } piece)
            SceneRoot.Instance.Open<EquipDetailDialog>(dialog => dialog.Setting(piece));
    }

    public void Show(EquipDraft draft, IReadOnlyList<Rise> changes)
    {
        shown = draft;
        rises.Owner.Active = changes.Count > 0;
        rises.Show(changes);
        var ownsAny = EquipPiece.All.Any();
        nothingWorn.Owner.Active = changes.Count == 0 && draft.Slots > 0;
        nothingWorn.Content = Words.Of(World, ownsAny ? Texts.Cha.NothingWorn : Texts.Cha.NothingOwned);
        bestButton.Owner.Active = draft.Slots > 0 && ownsAny;
        if (draft.Shown is not { IsEmpty: false } member)
        {
            wearer.ShowEmpty();
            hint.Content = Words.Of(World, Texts.Cha.TouchAMember);
            piece.Content = "";
            foreach (var slot in slots)
                slot.Owner.Active = false;
            return;
        }
        var parameter = UserDataRoot.Instance.characterParameter;
        wearer.ShowOwn(member.Fighter, parameter.GetLevel(member.Fighter), parameter.GetRank(member.Fighter));
        hint.Content = Words.Of(World, Kind.CHARACTER_NAME, member.Fighter);
        var chosen = draft.Slot < 0 ? null : PartyFighters.PieceOf(member.Pieces[draft.Slot]);
        var name = chosen == null ? "" : EquipWords.Name(World, chosen.equipId) + "\n";
        piece.Content = ownsAny ? name + Words.Of(World, Texts.Cha.HoldToRead) : "";
        for (var i = 0; i < slots.Length; i++)
        {
            slots[i].Owner.Active = true;
            if (PartyFighters.PieceOf(member.Pieces[i]) is { } worn)
                slots[i].ShowPiece(worn);
            else
                slots[i].ShowEmpty();
            slots[i].look =
                i >= draft.Slots ? Surfaces.Cell.Locked
                : i == draft.Slot ? Surfaces.Cell.Selected
                : Surfaces.Cell.Normal;
        }
    }
}

public static class WornRows
{
    public static WornRow WornRow(this UiKit ui, Action<int> press, Action wearBest)
    {
        const int Size = 132,
            Rises = 3,
            RiseHeight = 36;
        var wearer = ui.FrameIcon(Size);
        FrameIcon[] slots = [.. Enumerable.Range(0, PartyMember.Slots).Select(_ => ui.FrameIcon(Size))];
        WornRow worn = null!;
        foreach (var (i, slot) in slots.Index())
        {
            slot.button!.AddOnClickEvent(() => press(i));
            slot.button.AddOnLongPressEvent(() => worn.Explain(i));
        }
        var hint = ui.Label("", Style.Cell, Tint.White, 340);
        hint.Overflow = Overflow.Fit;
        var piece = ui.Label("", Style.Caption, Tint.Mist, 340, height: 76);
        piece.Overflow = Overflow.Wrap;
        var row = ui.Row(
            20,
            wearer,
            ui.Node("words", 340, Size, UiKit.TopLeft(hint, 0, 4), UiKit.TopLeft(piece, 0, 54)),
            slots[0],
            slots[1],
            slots[2]
        );
        var (rises, nothing) = (
            StatRise.Make(ui, 700, Rises, RiseHeight, isDark: true),
            ui.Label("", Style.Caption, Tint.LimeHigh, 700, height: 76)
        );
        nothing.Overflow = Overflow.Wrap;
        var best = ui.Button(Texts.Cha.WearBest, ButtonLook.Light, 220, 92, icon: "up");
        best.onClick += wearBest;
        var gains = ui.Node(
            "gains",
            row.Rect.Width,
            Rises * RiseHeight,
            UiKit.TopLeft(rises, 0, 0),
            UiKit.TopLeft(nothing, 0, 16),
            UiKit.At(best, 1, .5f, -110)
        );
        return worn = ui.Column(16, row, gains)
            .Add(
                new WornRow
                {
                    wearer = wearer,
                    slots = slots,
                    hint = hint,
                    piece = piece,
                    rises = rises,
                    nothingWorn = nothing,
                    bestButton = best,
                }
            );
    }
}
