using Vortan.Assets;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>
/// Icons for cells that show another thing whenever the list moves: null while a picture is still being made, and a call
/// when it has come.
/// </summary>
public static class LatePictures
{
    public static Sprite? Picture(this Component screen, PictureKey picture, Action onReady)
    {
        var loading = AssetLoader.Take<Sprite>(picture);
        if (loading.IsCompleted)
            return loading.Result;
        screen.Run(Steps());
        return null;

        IEnumerator Steps()
        {
            yield return loading;
            if (loading.Result != null)
                onReady();
        }
    }
}
