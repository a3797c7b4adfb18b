/*
 * Draws one ability slot of a piece as a pressable cell. Make builds the cell once and hands each
 * press to the caller's action without a check of its own. Show then sets, for a given piece,
 * whether the cell is visible, how it looks and whether it takes touches.
 * EquipPowerup.RemovableSlots drives light, colours and touch alike, so they agree.
 */
using Vortan.Data.Rules;

namespace Vortan.Game.Equipment;

/// <summary>A slot of the piece on the workbench. A press takes its ability out; an empty one leads to where it is filled.</summary>
public sealed class AbilitySlot : IconSelectableBase
{
    internal const float Width = 503;
    private const float Height = 128,
        Air = 26;

    public required Text title { get; init; }
    public required Text words { get; init; }
    public required Image light { get; init; }

    public static AbilitySlot Make(UiKit ui, Action pressed)
    {
        const float Room = Width - 2 * Air;
        var title = ui.Label("", new TextStyle(24, 800), Tint.Soft, Room);
        var words = ui.Label("", new TextStyle(30, 700), Tint.Text, Room, height: 74);
        (words.Overflow, words.VerticalAlign) = (Overflow.Fit, .5f);
        var light = SlotLight.Make(ui);
        var slot = ui.Cell(
            new AbilitySlot
            {
                title = title,
                words = words,
                light = light,
            },
            Width,
            Height,
            light,
            UiKit.TopLeft(title, Air, 10),
            UiKit.TopLeft(words, Air, 44)
        );
        slot.SetOnButtonPressEvent(_ => pressed());
        return slot;
    }

    /// <param name="piece">None while nothing is chosen.</param>
    public void Show(EquipPiece? piece, int slot)
    {
        // Slots count from 0: a piece with 2 slots shows the cells for 0 and 1 and hides the one
        // for 2. Without a piece the cell stays visible but has no words.
        Owner.Active = piece == null || slot < piece.Slots;
        var ability = piece?.Item.ability[slot];
        var canRemove = piece != null && EquipPowerup.RemovableSlots(piece).Contains(slot);
        look = canRemove ? Surfaces.Cell.Normal : Surfaces.Cell.Locked;
        light.Owner.Active = canRemove;
        // A filled slot that can't be emptied takes no touch. Without a piece the comparison with
        // -1 is false, so the action may rely on a piece being chosen.
        button!.raycastField!.IsTouchTarget = canRemove || ability?.ability_id == -1;
        title.Content = Words.Of(World, Texts.Cha.SlotNumber, slot + 1);
        title.Color = Style.Color(canRemove ? Tint.Soft : Tint.Mist);
        words.Color = Style.Color(canRemove ? Tint.Text : Tint.Mist);
        words.Content = ability switch
        {
            null => "",
            { ability_id: -1 } => Words.Of(World, Texts.Cha.SlotStillClosed),
            { } drawn => EquipFunction.GetAbilityEffectListText(drawn.ability_id, drawn.ability_effect_param, enableColoring: false),
        };
    }
}
