using System.Globalization;
using Vortan.Data.Master;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Bundles;

/// <summary>
/// A set of icons that share a bundle. Each has the number or the name of what it shows, and is unpacked when a screen first
/// shows it: nobody waits for hundreds of icons to see three.
/// </summary>
public sealed class SpriteData(Bundle bundle)
{
    public Sprite? GetSprite(int id) => id == -1 ? null : GetSprite(id.ToString(CultureInfo.InvariantCulture));
    public Sprite? GetSprite(string name) => bundle.Load<Sprite>(name);

    /// <summary>For the set of things that can be owned.</summary>
    public Sprite? GetItemSpriteData(ItemCategory.Type category, int id) => GetSprite(PictureBundles.Icon(category, id).Name);
}
