/*
 * Asks the player to confirm a price, with a row for each cost, an optional row for the gain and a
 * line of further words. The caller passes the content to Setting, Show writes it into the parts,
 * and IsYes afterwards tells whether the pay button was pressed. Derived dialogs reuse the layout
 * through Build and can change PayWords. Purse does the sums here and for ItemCostDialog: what is
 * held, what is short, and which costs fit.
 */
namespace Vortan.Game.Items;

/// <summary>
/// Shows a price and what the player has of it, and asks for confirmation. If something is missing, it leads to where it comes from.
/// </summary>
public class ItemConfirmationDialog : BoxDialog
{
    private const int MostCosts = 6;

    protected sealed record PayParts(Text Words, RowCell[] Rows, RowCell Gain, Text Rest, Text PayWords, ButtonExpansion[] Buttons);

    private readonly PayParts parts;
    /// <summary>
    /// Setting only stores the content; Show puts it on the screen. The list shown holds the costs
    /// that got a row and can be shorter than the whole price.
    /// </summary>
    private string question = "";
    private IReadOnlyList<ItemParamData> costs = [],
        shown = [];
    private ItemParamData? gain;
    private string rest = "";

    protected ItemConfirmationDialog(BoxFrame frame, PayParts parts)
        : base(frame)
    {
        this.parts = parts;
        buttons = parts.Buttons;
        // Index 1 is the pay button, because Build passes the buttons as no, then pay.
        parts.Buttons[1].onClick += () => IsYes = true;
    }

    /// <summary>
    /// Tells only that pay was pressed, which is also possible while a cost is short, so it does
    /// not prove that the player can pay.
    /// </summary>
    public bool IsYes { get; private set; }

    /// <summary>What the button says when nothing but prisms is missing. The shop is offered after a press.</summary>
    protected virtual TextId PayWords => Texts.Com.Pay;

    [Screen("ItemConfirmationDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, Texts.Com.PayQuestion, static (frame, parts) => new ItemConfirmationDialog(frame, parts));

    protected static SceneObject Build(UiKit ui, Phrase title, Func<BoxFrame, PayParts, ItemConfirmationDialog> create)
    {
        ItemConfirmationDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        // Each row looks up its cost by index in the list shown, so that list must be set before a
        // row is updated.
        var rows = Enumerable
            .Range(0, MostCosts)
            .Select(_ => ui.RowCell(BoxDialogs.Inner, 128, (i, row) => dialog.Fill(dialog.shown[i], row)))
            .ToArray();
        var gain = ui.RowCell(BoxDialogs.Inner, 128, (_, row) => dialog.FillGain(row));
        var rest = ui.Paragraph("", BoxDialogs.Inner, color: Tint.Soft, align: Align.Center);
        var (no, pay) = (ui.CancelButton(), ui.Button("", out var payWords, ButtonLook.Primary, 400, 112));
        pay.SetPaying();
        return ui.Box(
            title,
            frame => dialog = create(frame, new(words, rows, gain, rest, payWords, [no, pay])),
            [words, .. rows.Select(static row => (Element)row), gain, rest, ui.Answers(no, pay)]
        );
    }

    /// <param name="gain">What the player gets for it.</param>
    /// <param name="rest">For example how often it can still be done today.</param>
    public void Setting(string question, IReadOnlyList<ItemParamData> costs, ItemParamData? gain = null, string rest = "")
    {
        this.question = question;
        this.costs = costs;
        this.gain = gain;
        this.rest = rest;
        // A dialog that is set again must not keep the answer from before.
        IsYes = false;
    }

    protected override void Show()
    {
        parts.Words.Content = question;
        shown = Purse.Fit(costs, MostCosts);
        foreach (var (i, row) in parts.Rows.Index())
        {
            // Rows beyond the costs are hidden and not updated, as their index would lie outside
            // the list.
            row.Owner.Active = i < shown.Count;
            if (i < shown.Count)
                row.UpdateItem(i);
        }
        parts.Gain.Owner.Active = gain != null;
        if (gain != null)
            parts.Gain.UpdateItem(0);
        parts.Rest.Content = rest;
        parts.Rest.Owner.Active = rest != "";
        parts.PayWords.Content = Words.Of(
            World,
            costs.FirstOrDefault(Purse.IsShort) switch
            {
                null or { ItemType: ItemCategory.Type.STONE } => PayWords,
                _ => Texts.Com.FindMore,
            }
        );
    }

    private void FillGain(RowCell row)
    {
        if (gain == null)
            return;
        row.Show(Things.GetItemName(gain.ItemType, gain.ItemId))
            .Picture(icon => icon.ShowItem(gain.ItemType, gain.ItemId))
            .Count($"+{Numbers.Grouped(gain.Count)}", Tint.LimeText);
    }

    private void Fill(ItemParamData cost, RowCell row)
    {
        var have = Purse.Holds(cost);
        // With 300 held and a cost of 120 the row tells 300 and 180; with 50 held it tells that 70
        // are missing. The remainder cannot be negative, as short costs take the other branch.
        var after = Purse.IsShort(cost)
            ? Words.Of(World, Texts.Com.SoManyMissing, Numbers.Grouped(cost.Count - have))
            : Words.Of(World, Texts.Com.FromTo, Numbers.Grouped(have), Numbers.Grouped(have - cost.Count));
        row.Show(Things.GetItemName(cost.ItemType, cost.ItemId), after)
            .Picture(icon => icon.ShowItem(cost.ItemType, cost.ItemId))
            .Count($"×{Numbers.Grouped(cost.Count)}");
        row.count.Color = Style.Color(Purse.IsShort(cost) ? Tint.CoralDeep : Tint.Text);
    }
}

/// <summary>What the player can pay.</summary>
public static class Purse
{
    public static long Holds(ItemParamData cost) => Things.GetItemNum(cost.ItemType, cost.ItemId);

    /// <summary>
    /// Holding exactly the price is enough.
    /// </summary>
    public static bool IsShort(ItemParamData cost) => Holds(cost) < cost.Count;

    /// <summary>What the player has of a thing beside what is already meant for something else.</summary>
    public static long Left(ItemParamData cost, IReadOnlyList<ItemParamData> spent) =>
        Holds(cost)
        - spent.Where(other => (other.ItemType, other.ItemId) == (cost.ItemType, cost.ItemId)).Sum(static other => (long)other.Count);

    /// <summary>Where not the whole price has room, what is missing is seen.</summary>
    public static IReadOnlyList<ItemParamData> Fit(IReadOnlyList<ItemParamData> price, int most) =>
        price.Count <= most ? price : [.. price.OrderByDescending(IsShort).Take(most)];
}
