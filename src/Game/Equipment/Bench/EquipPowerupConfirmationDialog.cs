using Vortan.Game.Items;

namespace Vortan.Game.Equipment;

/// <summary>What it costs to open the next slots, beside what the player has.</summary>
public sealed class EquipPowerupConfirmationDialog : ItemConfirmationDialog
{
    private EquipPowerupConfirmationDialog(BoxFrame frame, PayParts parts)
        : base(frame, parts) { }

    protected override TextId PayWords => Texts.Cha.PowerUp;

    [Screen("EquipPowerupConfirmationDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, Texts.Cha.PowerUp, static (frame, parts) => new EquipPowerupConfirmationDialog(frame, parts));
}
