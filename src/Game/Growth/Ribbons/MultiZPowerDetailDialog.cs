/*
 * Describes a blank ribbon inside the common item detail dialog. Setup hands the id to the base
 * class under the ribbon category, and About supplies the text. TermsOf is static and takes the
 * world as an argument, so that the page for using ribbons can show the same terms without a
 * dialog.
 */
using Vortan.Game.Items;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Growth;

/// <summary>A blank ribbon: what it can become, which fighters it fits, and where more of it comes from.</summary>
public sealed class MultiZPowerDetailDialog : ItemDetailDialog
{
    /// <summary>
    /// Ribbon 1 is set at construction; a caller's Setup replaces it.
    /// </summary>
    private MultiZPowerDetailDialog(BoxFrame frame, ThingParts parts)
        : base(frame, parts) => Setup(1);

    [Screen("MultiZPowerDetailDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (frame, parts) => new MultiZPowerDetailDialog(frame, parts));

    /// <param name="hasPlaces">It lists where more ribbons come from, with ways there.</param>
    public void Setup(int id, bool hasPlaces = false) => Setting(Category.MULTI_SHARD, id, hasPlaces);

    protected override string About(Category type, int id)
    {
        // An id without a row gives an empty text.
        if (Master.item_multi_shard.GetData(id) is not { } ribbon)
            return "";
        var limit = Things.GetItemCountLimit(type, id);
        var use = Words.Of(World, ribbon.non_ignore_flag != 0 ? Texts.Imz.ForLimited : Texts.Imz.ForAnybody, ribbon.power_count);
        return $"{use}\n{TermsOf(World, ribbon)}\n{Words.Of(World, Texts.Imz.MostOfThem, Numbers.Grouped(limit))}";
    }

    /// <summary>Fighters that a ribbon fits.</summary>
    internal static string TermsOf(World world, item_multi_shard.Data ribbon)
    {
        // Collects only the limits that are in force. At least 3 stars, at most 5 and an element
        // list of [-1] give two terms; with no term at all the ribbon fits anybody.
        var terms = new List<string>();
        if (ribbon.need_star_count > 0)
            terms.Add(Words.Of(world, Texts.Imz.StarsOrMore, ribbon.need_star_count));
        // 0 is a real upper bound here; a negative value means none.
        if (ribbon.limit_star_count >= 0)
            terms.Add(Words.Of(world, Texts.Imz.StarsOrFewer, ribbon.limit_star_count));
        if (ribbon.non_ignore_flag != 0)
            terms.Add(Words.Of(world, Texts.Imz.LimitedOnly));
        terms.AddRange(ribbon.target_element_ids.Where(static id => id >= 0).Select(id => Words.Of(world, Kind.ELEMENT_NAME, id)));
        return terms.Count == 0 ? Words.Of(world, Texts.Imz.FitsAnybody) : Words.Of(world, Texts.Cha.OnlyFor, string.Join("  ·  ", terms));
    }
}
