/*
 * Ties the item dialog to the SOUL category, starting on one fixed jar that Setting can replace.
 */
using Vortan.Game.Items;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Game.Growth;

/// <summary>A wind jar, and where more of it comes from.</summary>
public sealed class SoulDetailDialog : ItemDetailDialog
{
    private const int SmallEmberJar = 11;

    private SoulDetailDialog(BoxFrame frame, ThingParts parts)
        : base(frame, parts) => Setting(SmallEmberJar);

    [Screen("SoulDetailDialog")]
    private static SceneObject View(UiKit ui) => Build(ui, static (frame, parts) => new SoulDetailDialog(frame, parts));

    /// <summary>
    /// The constructor calls this too, so an item is set before any caller chooses one.
    /// </summary>
    public void Setting(int id) => Setting(Category.SOUL, id, hasPlaces: true);
}
