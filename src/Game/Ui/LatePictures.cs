using System.Collections;
using Vortan.Assets;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>
/// Icons for cells that show another thing whenever the list moves: null while a picture is still being made, and a call
/// when it has come.
/// </summary>
public static class LatePictures
{
    public static Sprite? FighterIcon(this Component screen, int characterId, Action onReady) => Find(screen, PictureBundles.MenuIcons, $"{characterId}", onReady);

    public static Sprite? ItemIcon(this Component screen, ItemCategory.Type category, int id, Action onReady)
    {
        var (bundle, name) = PictureBundles.Icon(category, id);
        return Find(screen, bundle, name, onReady);
    }

    private static Sprite? Find(Component screen, string bundle, string name, Action onReady)
    {
        var loading = AssetLoader.Take<Sprite>(bundle, name);
        if (loading.IsCompleted) return loading.Result;
        screen.Run(Steps());
        return null;

        IEnumerator Steps()
        {
            yield return loading;
            if (loading.Result != null) onReady();
        }
    }
}
