/*
 * Asks how many tickets of one kind to use and shows by how much the refill would pass the gauge's
 * maximum. Setting must come before Show, which does nothing without a ticket id. The slider
 * reports each change to ShowOverflow, Show calls it once for the starting number, and the eat
 * button sets isWilling, without which SelectCount stays 0.
 */
namespace Vortan.Game.Items;

/// <summary>Asks how many buns to eat.</summary>
public sealed class RecoveryItemUseDialog(BoxFrame frame) : BoxDialog(frame)
{
    private int? bun;
    private bool isWilling;

    public required Text messageText { get; init; }
    public required ItemChangeSlider count { get; init; }
    public required Text recoveryLimitOverText { get; init; }

    /// <summary>0 when the player has cancelled.</summary>
    public int SelectCount => isWilling ? count.TradeSelectCount : 0;

    /// <summary>
    /// Takes back the consent too, or a dialog used again after a yes would report a count even
    /// when cancelled.
    /// </summary>
    public void Setting(int bun) => (this.bun, isWilling) = (bun, false);

    [Screen("RecoveryItemUseDialog")]
    private static SceneObject View(UiKit ui)
    {
        RecoveryItemUseDialog dialog = null!;
        var (message, over) = (
            ui.Paragraph("", BoxDialogs.Inner, align: Align.Center),
            ui.Paragraph("", BoxDialogs.Inner, color: Tint.Soft, align: Align.Center)
        );
        var count = ui.Exchange(BoxDialogs.Inner, ui.Of(Texts.Com.StaminaAndTank), ui.Of(Texts.Com.Buns));
        var (no, eat) = (ui.CancelButton(), ui.Button(Texts.Com.Eat, ButtonLook.Primary, 400, 112));
        eat.SetStarting();
        eat.onClick += () => dialog.isWilling = true;
        return ui.Box(
            Texts.Com.HowManyBuns,
            frame =>
                dialog = new RecoveryItemUseDialog(frame)
                {
                    messageText = message,
                    count = count,
                    recoveryLimitOverText = over,
                    buttons = [no, eat],
                },
            message,
            count,
            over,
            ui.Answers(no, eat)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        count.Changed += ShowOverflow;
        // What the gauge can't hold goes into the tank: recoveryLimitOverText says so.
        count.shardNotificationText.Owner.Active = false;
    }

    private static UserData.Common.Stamina Gauge => Player.common.stamina;

    /// <summary>
    /// Stamina points that one ticket brings. With no ticket set, or no master row for it, 1 is
    /// used.
    /// </summary>
    private int Value => Master.item_energy.GetData(bun ?? -1)?.value ?? 1;

    protected override void Show()
    {
        if (bun is not { } id)
            return;
        messageText.Content = Words.Of(World, Texts.Str.ConfirmRefill, Things.GetItemName(ItemCategory.Type.ENERGY_TICKET, id));
        count.Setup(
            new(Gauge.GetCurrentStaminaValue(), Gauge.GetMaxStaminaValue(), Value),
            new(Things.GetItemNum(ItemCategory.Type.ENERGY_TICKET, id), 1)
        );
        // Writes the text for the starting count, before the player has moved the slider.
        ShowOverflow(count.TradeSelectCount);
    }

    private void ShowOverflow(int selected)
    {
        if (bun == null)
            return;
        // With 95 of 100 points and 2 tickets of 10 each, 95 + 20 - 100 = 15 goes into the text.
        // At exactly 100 or below, the text is empty.
        var over = Gauge.GetCurrentStaminaValue() + selected * Value - Gauge.GetMaxStaminaValue();
        recoveryLimitOverText.Content = over > 0 ? Words.Of(World, Texts.Str.TooMuch, over) : "";
        // Nothing is lost, which red would say.
        count.changingItemNumText.Color = Style.Color(Tint.Text);
    }
}
