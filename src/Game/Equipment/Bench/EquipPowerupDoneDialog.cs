using Vortan.Data.Rules;
using EquipItem = Vortan.Data.Player.UserData.OwnItemInfo.EquipItem;

namespace Vortan.Game.Equipment;

/// <summary>One piece after a power-up.</summary>
/// <param name="Slot">The slot that was opened, counted from 0.</param>
public sealed record PowerupDoneEquipData(EquipItem Piece, int Slot, int RankBefore)
{
    public bool IsRise => Piece.rank > RankBefore;

    public string AbilityWords =>
        EquipFunction.GetAbilityEffectListText(
            Piece.ability[Slot].ability_id,
            Piece.ability[Slot].ability_effect_param,
            enableColoring: false
        );
}

/// <summary>The new ability of a piece and its rank before and after. The player can take the ability out again.</summary>
public sealed class EquipPowerupDoneDialog(BoxFrame frame) : BoxDialog(frame)
{
    private PowerupDoneEquipData? done;

    public required PieceLight light { get; init; }
    public required ButtonExpansion removeBtn { get; init; }
    public required ButtonExpansion closeButton { get; init; }

    /// <summary>The player wants to be rid of the ability.</summary>
    public bool IsRemoveWanted { get; private set; }

    [Screen("EquipPowerupDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        EquipPowerupDoneDialog dialog = null!;
        var light = ui.PieceLight();
        var (remove, close) = (
            ui.Button(Texts.Cha.TakeOut, ButtonLook.Night, 400, 112),
            ui.Button(Texts.Com.Close, width: 400, height: 112)
        );
        remove.onClick += () => dialog.IsRemoveWanted = true;
        return ui.Box(
            Texts.Cha.PoweredUp,
            frame =>
                dialog = new EquipPowerupDoneDialog(frame)
                {
                    buttons = [remove, close],
                    light = light,
                    removeBtn = remove,
                    closeButton = close,
                },
            light,
            ui.Answers(remove, close)
        );
    }

    public void Setting(PowerupDoneEquipData done) => this.done = done;

    protected override void Show()
    {
        IsRemoveWanted = false;
        if (done == null)
            return;
        var kind = Master.item_equipment.GetData(done.Piece.equipId);
        light.Show(
            done.Piece,
            done.RankBefore,
            $"{EquipWords.Slot(World, done.Slot, done.Piece.ability[done.Slot].ability_high_quality)}\n{done.AbilityWords}"
        );
        removeBtn.Enable(kind != null && EquipmentCosts.CheckSlotRemove(kind, done.Slot));
        SetButtonActive(false);
        World.Play(SystemCue.sys_Complete_Fragment);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(ProductionProc());
    }

    protected override bool CanClose => closeButton.Owner.Active;

    private IEnumerator ProductionProc()
    {
        yield return light.Play();
        SetButtonActive(true);
    }

    private void SetButtonActive(bool isActive) => removeBtn.Owner.Active = closeButton.Owner.Active = isActive;
}
