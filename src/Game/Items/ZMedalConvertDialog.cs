/*
 * Lists items that were exchanged for another item, one row for each change, with the total gained
 * below. Tells and OrderOf are static, so a caller can select and sort changes before a dialog
 * exists. Setting hands over the changes and must come before Show, which chooses the title and
 * fills the rows through Fill.
 */
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Change = Vortan.Data.Player.ItemInsAdd.ChangeItem;

namespace Vortan.Game.Items;

/// <summary>Ribbons without use have become pins: lists the fighters and the number of pins.</summary>
public sealed class ZMedalConvertDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Empty until Setting is called, so Show would then give no rows and a sum of 0.
    /// </summary>
    private IReadOnlyList<Change> zmedalList = [];

    public required ThingList<Change> context { get; init; }
    public required Text zMedalNum { get; init; }

    /// <summary>
    /// An item id within Category.EXCHANGE; Tells compares category and id together.
    /// </summary>
    private const int RibbonPin = 1;

    /// <summary>What this dialog tells of; everything else is told by itself.</summary>
    public static bool Tells(Change change) => (change.category, change.itemId) == (Category.EXCHANGE, RibbonPin);

    /// <summary>Ribbons come first, then gold ribbons, then everything else, each with a dialog of its own.</summary>
    public static int OrderOf(Change change) =>
        change.baseCategory switch
        {
            Category.SHARD => 0,
            Category.PLENTY_SHARD => 1,
            _ => 2,
        };

    public void Setting(IReadOnlyList<Change> changes) => zmedalList = changes;

    [Screen("ZMedalConvertDialog")]
    private static SceneObject View(UiKit ui)
    {
        var context = ui.Rows<Change>(Fill, width: BoxDialogs.Inner, height: 140);
        var sum = ui.Label("", new TextStyle(60, 900) { Lean = .16f, Outline = 5 }, Tint.GoldHigh, BoxDialogs.Inner, Align.Center);
        var close = ui.Button(Texts.Com.Ok, ButtonLook.Primary, 400, 112);
        return ui.Prize(
            Texts.Com.RibbonsTurnedIntoPins,
            frame => new ZMedalConvertDialog(frame)
            {
                context = context,
                zMedalNum = sum,
                buttons = [close],
            },
            context,
            sum,
            close
        );
    }

    /// <summary>
    /// A single change of order 2 empties the title for the whole list. The text from Texts.Str
    /// needs both the SkipTicketResult scene and nothing but SHARD changes; one PLENTY_SHARD among
    /// them leads to the text from Texts.Com.
    /// </summary>
    protected override void Show()
    {
        // Other things than ribbons need no title.
        Title = zmedalList.Any(static change => OrderOf(change) == 2)
            ? ""
            : Words.Of(
                World,
                Root.activeScene is Results.SkipTicketResult && zmedalList.All(static change => change.baseCategory == Category.SHARD)
                    ? Texts.Str.RibbonsTurnedIntoPins
                    : Texts.Com.RibbonsTurnedIntoPins
            );
        context.Show(zmedalList);
        // Adds up the gains and not the rows: two changes of 3 and 12 show +15.
        zMedalNum.Content = $"+{Numbers.Grouped(zmedalList.Sum(static change => change.addItemNum))}";
    }

    private static void Fill(Change change, RowCell row)
    {
        // baseItemId names a fighter only for the two kinds of shard. For other categories the
        // number found here goes unused, and a missing row gives an empty text.
        var number = Master.character_property_master.GetData(change.baseItemId)?.character_card_number ?? "";
        var (name, detail) = change.baseCategory switch
        {
            Category.SHARD => (Words.OfFighter(row.World, change.baseItemId), Words.Of(row.World, Texts.Com.RibbonNumber, number)),
            Category.PLENTY_SHARD => (
                Words.OfFighter(row.World, change.baseItemId),
                Words.Of(row.World, Texts.Com.GoldRibbonNumber, number)
            ),
            _ => (Things.GetItemName(change.baseCategory, change.baseItemId), ""),
        };
        // Name and picture show what was given up, the small icon what came of it. The number in
        // both is the amount gained.
        row.Show(name, detail)
            .Picture(icon => icon.ShowItem(new ItemParamData(change.baseCategory, change.baseItemId, change.addItemNum)))
            .Count(PictureBundles.Icon(change.category, change.itemId), $"×{Numbers.Grouped(change.addItemNum)}");
    }
}
