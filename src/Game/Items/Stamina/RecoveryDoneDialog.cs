/*
 * Reports the result of a refill by comparing two snapshots of stamina, tank and shortcuts. The
 * caller takes Supplies.Now before and after the refill and hands both to Setup. View builds the
 * empty dialog, and Show turns the snapshots into rows, a total gain and an optional line about
 * what is left today.
 */
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What a refill has changed, each number before and after.</summary>
public sealed class RecoveryDoneDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>What the player can play with: stamina, its tank, and shortcuts.</summary>
    public sealed record Supplies(long Stamina, long Tank, long Shortcuts)
    {
        /// <summary>
        /// Reads the player's data anew on each access, so keep the value from before the refill in
        /// a variable; a later read gives the new numbers.
        /// </summary>
        public static Supplies Now
        {
            get
            {
                var stamina = Player.common.stamina;
                return new(stamina.GetCurrentStaminaValue(), stamina.tankValue, Things.GetItemNum(Category.SKIP_TICKET, 0));
            }
        }
    }

    /// <summary>
    /// Being private, this type can't appear in the public itemNodes. That list therefore holds
    /// plain objects, and View casts each one back.
    /// </summary>
    private sealed record Change(string Name, long Before, long After, Action<FrameIcon> Picture);

    private const int SignSize = 110;

    /// <summary>
    /// Without a call to Setup both stay at zero, so Show finds no change and a gain of 0.
    /// </summary>
    private Supplies before = new(0, 0, 0),
        after = new(0, 0, 0);
    private string leftToday = "";

    public required Text messageText { get; init; }
    public required ThingList<object> itemNodes { get; init; }
    public required Text recoverCountText { get; init; }

    /// <param name="leftToday">How often prisms can still do it today; empty without a limit.</param>
    public void Setup(Supplies before, Supplies after, string leftToday = "") =>
        (this.before, this.after, this.leftToday) = (before, after, leftToday);

    [Screen("RecoveryDoneDialog")]
    private static SceneObject View(UiKit ui)
    {
        var changes = ui.Rows<object>(static (change, row) => Fill((Change)change, row), width: BoxDialogs.Inner - 56, height: 128);
        changes.Least = 0;
        var message = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var (count, close) = (ui.Paragraph("", BoxDialogs.Inner, align: Align.Center), ui.Button(Texts.Com.Ok, width: 400, height: 112));
        return ui.Box(
            Texts.Com.StaminaFilled,
            frame => new RecoveryDoneDialog(frame)
            {
                messageText = message,
                itemNodes = changes,
                recoverCountText = count,
                buttons = [close],
            },
            message,
            changes,
            count,
            close
        );
    }

    protected override void Show()
    {
        // The order here is the order of the rows.
        Change[] all =
        [
            new(
                Words.Of(World, Texts.Com.StaminaAndTank),
                before.Stamina,
                after.Stamina,
                static icon => icon.ShowPainted(Surfaces.Icon("bolt", SignSize, Tint.Gold, Tint.Gold))
            ),
            new(
                Things.GetItemName(Category.ENERGY_TANK, 0),
                before.Tank,
                after.Tank,
                static icon => icon.ShowItem(Category.ENERGY_TANK, 0)
            ),
            new(
                Things.GetItemName(Category.SKIP_TICKET, 0),
                before.Shortcuts,
                after.Shortcuts,
                static icon => icon.ShowItem(Category.SKIP_TICKET, 0)
            ),
        ];
        // What comes out of the tank is a gain for the player, too.
        var gain = after.Stamina - before.Stamina + Math.Max(0, after.Tank - before.Tank);
        // Stamina from 20 to 70 with the tank from 30 to 10 gives 50, as a tank that falls counts
        // as 0. With the tank from 0 to 15 it gives 65. Shortcuts don't enter the sum.
        messageText.Content = Words.Of(World, Texts.Str.Gained, gain);
        // A number that stayed the same gets no row.
        itemNodes.Show(all.Where(static change => change.Before != change.After));
        recoverCountText.Content = leftToday;
        // The empty default of Setup hides this line.
        recoverCountText.Owner.Active = leftToday != "";
    }

    private static void Fill(Change change, RowCell row) =>
        row.Show(change.Name)
            .Picture(change.Picture)
            .Count(Words.Of(row.World, Texts.Com.FromTo, Numbers.Grouped(change.Before), Numbers.Grouped(change.After)));
}
