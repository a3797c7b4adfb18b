using Vortan.Assets;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;

namespace Vortan.Game.Ui;

/// <summary>Shows a picture of the world as soon as it is there.</summary>
public sealed class ArtView : Component
{
    private const float FadeTime = .15f;
    private int generation;

    public required Image Image { get; init; }

    /// <summary>Until the new picture is ready, the one before stays.</summary>
    public Routine Show(string bundle, string name)
    {
        return Run(Steps(++generation));

        System.Collections.IEnumerator Steps(int wanted)
        {
            var loading = AssetLoader.Take<Sprite>(bundle, name);
            yield return loading;
            // Meanwhile somebody may have asked for another one.
            if (wanted != generation || loading.Result == null) yield break;
            var isFirst = Image.Sprite == null;
            (Image.Sprite, Image.Enabled) = (loading.Result, true);
            for (var time = 0f; isFirst && time < FadeTime; time += World.Clock.Delta)
            {
                Image.Color = Color.White.WithAlpha(time / FadeTime);
                yield return null;
            }
            Image.Color = Color.White;
        }
    }
}

public static class ArtViews
{
    /// <summary>An empty place for a picture that comes later.</summary>
    public static ArtView Art(this UiKit ui, float width, float height)
    {
        var image = ui.Node("art", width, height).Add(new Image { CoversArea = true, Enabled = false });
        return image.Owner.Add(new ArtView { Image = image });
    }

    /// <summary>A picture with a bundle of its own, such as "gasha_101" or "story_main_11".</summary>
    public static ArtView Creative(this UiKit ui, string name, float width, float height) => ui.Art(width, height).Start(PictureBundles.Creative + name, name);

    public static ArtView FighterIcon(this UiKit ui, int characterId, float size) => ui.Art(size, size).Start(PictureBundles.MenuIcons, $"{characterId}");

    public static ArtView ItemIcon(this UiKit ui, ItemCategory.Type category, int id, float size)
    {
        var (bundle, name) = PictureBundles.Icon(category, id);
        return ui.Art(size, size).Start(bundle, name);
    }

    private static ArtView Start(this ArtView view, string bundle, string name)
    {
        view.Show(bundle, name);
        return view;
    }
}
