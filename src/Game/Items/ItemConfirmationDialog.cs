namespace Vortan.Game.Items;

/// <summary>
/// Shows a price and what the player has of it, and asks for confirmation. If something is missing, it leads to where it comes from.
/// </summary>
public class ItemConfirmationDialog : BoxDialog
{
    private const int MostCosts = 6;

    /// <summary>What the question is made of, under whatever name it is asked.</summary>
    protected sealed record PayParts(Text Words, RowCell[] Rows, Text PayWords, ButtonExpansion[] Buttons);

    private readonly PayParts parts;
    private string question = "";
    private IReadOnlyList<ItemParamData> costs = [],
        shown = [];

    protected ItemConfirmationDialog(BoxFrame frame, PayParts parts)
        : base(frame)
    {
        this.parts = parts;
        buttons = parts.Buttons;
        parts.Buttons[1].onClick += () => IsYes = true;
    }

    public bool IsYes { get; private set; }

    /// <summary>What the button says when nothing is missing.</summary>
    protected virtual TextId PayWords => Texts.Com.Pay;

    [Screen("ItemConfirmationDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, Texts.Com.PayQuestion, static (frame, parts) => new ItemConfirmationDialog(frame, parts));

    protected static SceneObject Build(UiKit ui, Phrase title, Func<BoxFrame, PayParts, ItemConfirmationDialog> create)
    {
        ItemConfirmationDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var rows = Enumerable
            .Range(0, MostCosts)
            .Select(_ => ui.RowCell(BoxDialogs.Inner, 128, (i, row) => dialog.Fill(dialog.shown[i], row)))
            .ToArray();
        var (no, pay) = (ui.CancelButton(), ui.Button("", out var payWords, ButtonLook.Primary, 400, 112));
        pay.isPaying = true;
        return ui.Box(
            title,
            frame => dialog = create(frame, new(words, rows, payWords, [no, pay])),
            [words, .. rows.Select(static row => (Element)row), ui.Answers(no, pay)]
        );
    }

    public void Setting(string question, IReadOnlyList<ItemParamData> costs)
    {
        this.question = question;
        this.costs = costs;
        IsYes = false;
    }

    protected override void Show()
    {
        parts.Words.Content = question;
        shown = Purse.Fit(costs, MostCosts);
        foreach (var (i, row) in parts.Rows.Index())
        {
            row.Owner.Active = i < shown.Count;
            if (i < shown.Count)
                row.UpdateItem(i);
        }
        parts.PayWords.Content = Words.Of(
            World,
            costs.FirstOrDefault(Purse.IsShort) switch
            {
                null => PayWords,
                { ItemType: ItemCategory.Type.STONE } => Texts.Com.ToTheShop,
                _ => Texts.Com.FindMore,
            }
        );
    }

    private void Fill(ItemParamData cost, RowCell row)
    {
        var have = Purse.Holds(cost);
        var after = Purse.IsShort(cost)
            ? Words.Of(World, Texts.Com.SoManyMissing, Numbers.Grouped(cost.Count - have))
            : Words.Of(World, Texts.Com.FromTo, Numbers.Grouped(have), Numbers.Grouped(have - cost.Count));
        row.Show(UserDataRoot.Instance.ItemParameter.GetItemName(cost.ItemType, cost.ItemId), after)
            .Picture(icon => icon.ShowItem(cost.ItemType, cost.ItemId))
            .Count($"×{Numbers.Grouped(cost.Count)}");
        row.count.Color = Style.Color(Purse.IsShort(cost) ? Tint.CoralDeep : Tint.Text);
    }
}

/// <summary>What the player can pay.</summary>
public static class Purse
{
    public static long Holds(ItemParamData cost) => UserDataRoot.Instance.ItemParameter.GetItemNum(cost.ItemType, cost.ItemId);

    public static bool IsShort(ItemParamData cost) => Holds(cost) < cost.Count;

    /// <summary>Where not the whole price has room, what is missing is seen.</summary>
    public static IReadOnlyList<ItemParamData> Fit(IReadOnlyList<ItemParamData> price, int most) =>
        price.Count <= most ? price : [.. price.OrderByDescending(IsShort).Take(most)];
}
