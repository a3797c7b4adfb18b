/*
 * Describes one thing with its name, picture and text, and on request the places where more can be
 * found. Setting stores which thing is meant, Load prepares the places, and Show fills the parts
 * from the stored fields. Derived dialogs keep the layout by calling Build with their own
 * constructor, and can replace the text through About.
 */
using Vortan.Game.Stories;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What a dialog about a thing is made of.</summary>
public sealed record ThingParts(RowCell Thing, Text About, PlaceList Places, ButtonExpansion Close);

/// <summary>What a thing is. Of some the player also reads how many are there, and where more come from.</summary>
public class ItemDetailDialog : BoxDialog
{
    /// <summary>
    /// Only these categories show the number held beside the limit; the others leave that text
    /// empty.
    /// </summary>
    private static readonly Category[] displayableCountItemCategorys = [Category.SOUL, Category.EXCHANGE, Category.MULTI_SHARD];

    private readonly ThingParts parts;
    private Category type = Category.QUIB;
    private int id;
    private bool hasPlaces;

    protected ItemDetailDialog(BoxFrame frame, ThingParts parts)
        : base(frame)
    {
        this.parts = parts;
        buttons = [parts.Close];
    }

    [Screen("ItemDetailDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (frame, parts) => new ItemDetailDialog(frame, parts));

    protected static SceneObject Build(UiKit ui, Func<BoxFrame, ThingParts, ItemDetailDialog> create)
    {
        ItemDetailDialog dialog = null!;
        // The row ignores its index and reads type and id from the dialog, so it is right only
        // after Setting has run.
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var parts = new ThingParts(thing, ui.Paragraph("", BoxDialogs.Inner), PlaceList.Make(ui), ui.CancelButton(Texts.Com.Close));
        return ui.Box("", frame => dialog = create(frame, parts), thing, parts.About, parts.Places, parts.Close);
    }

    /// <param name="hasPlaces">It lists where more come from, with ways there.</param>
    public void Setting(Category type, int id, bool hasPlaces = false) => (this.type, this.id, this.hasPlaces) = (type, id, hasPlaces);

    protected override IEnumerator Load() => ItemPlace.Load(Root);

    protected override void Show()
    {
        Title = Things.GetItemName(type, id);
        parts.About.Content = About(type, id);
        // This makes the row call Fill again, which reads the count and the remaining time afresh.
        parts.Thing.UpdateItem(0);
        // The places are filled even when hidden; hasPlaces decides only whether they are seen.
        parts.Places.Owner.Active = hasPlaces;
        parts.Places.Show(type, id);
    }

    protected virtual string About(Category type, int id) => Things.GetItemInfo(type, id);

    private void Fill(RowCell row)
    {
        var count = displayableCountItemCategorys.Contains(type)
            ? Words.Of(
                World,
                Texts.Com.HaveOfMost,
                Numbers.Grouped(Things.GetItemNum(type, id)),
                Numbers.Grouped(Things.GetItemCountLimit(type, id))
            )
            : "";
        // Keys fit only for a while.
        var rest =
            type == Category.CONTENTS_TRIGGER_KEY && Player.Item.UnlockItems.Find(key => key.ItemId == id) is { EndDate: var end }
                ? StoryWords.RestOf(World, end)
                : "";
        // At most one of the two texts has content, as keys are not among the categories that show
        // a count, so no separator is needed.
        row.Show(Things.GetItemName(type, id), count + rest).Picture(icon => icon.ShowItem(type, id));
    }
}
