namespace Vortan.Game.Items;

/// <summary>How many buns does the player eat?</summary>
public sealed class RecoveryItemUseDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int? bun;
    private bool isWilling;

    public required ItemChangeSlider count { get; init; }

    /// <summary>None when the player thought better of it.</summary>
    public int SelectCount => isWilling ? count.TradeSelectCount : 0;

    public void Setting(int bun) => (this.bun, isWilling) = (bun, false);

    [Screen("RecoveryItemUseDialog")]
    private static SceneObject View(UiKit ui)
    {
        RecoveryItemUseDialog dialog = null!;
        var count = ui.Exchange(BoxDialogs.Inner, ui.Of(Texts.Com.StaminaAndTank), ui.Of(Texts.Com.Buns));
        var (no, eat) = (ui.CancelButton(), ui.Button(Texts.Com.Eat, ButtonLook.Primary, 400, 112));
        eat.onClick += () => dialog.isWilling = true;
        return ui.Box(
            Texts.Com.HowManyBuns,
            frame => dialog = new RecoveryItemUseDialog(frame) { count = count, buttons = [no, eat] },
            count,
            ui.Answers(no, eat)
        );
    }

    protected override void Show()
    {
        if (bun is not { } id)
            return;
        var (stamina, items) = (UserDataRoot.Instance.UserData.common.stamina, UserDataRoot.Instance.ItemParameter);
        var value = DataBaseRoot.Original.item_energy.GetData(id)?.value ?? 1;
        var room = stamina.GetMaxStaminaValue() + items.GetItemCountLimit(ItemCategory.Type.ENERGY_TANK, 0);
        count.Setup(
            new(stamina.GetCurrentStaminaValue() + stamina.tankValue, room, value),
            new(items.GetItemNum(ItemCategory.Type.ENERGY_TICKET, id), 1)
        );
    }
}
