using System.Collections.Concurrent;
using Vortan.Assets;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>
/// Shows a picture of the world as soon as it is there. Pictures are shared among all views, and leave the memory when no
/// view shows them any more. Which picture belongs to what is for the tables in Vortan.Assets.Holders to say.
/// </summary>
public sealed class ArtView : Component
{
    private const float FadeTime = .15f;
    private int generation;
    private Task<Sprite?>? awaited;

    public required Image Image { get; init; }

    /// <summary>Darkens the picture, also one that comes later.</summary>
    public Color Tone
    {
        get;
        set => Image.Color = field = value;
    } = Color.White;

    /// <summary>A picture is on its way.</summary>
    public bool IsAwaited => awaited is { IsCompleted: false };

    /// <summary>Pages that are kept may be left before their pictures have come.</summary>
    protected override void OnEnable()
    {
        if (awaited is { } loading)
            Show(loading);
    }

    /// <summary>Clears the picture and cancels one that is still loading.</summary>
    /// <param name="meanwhile">Shown until the next one comes.</param>
    public void Clear(Sprite? meanwhile = null)
    {
        StopAll();
        awaited = null;
        (Image.Sprite, Image.Enabled) = (meanwhile, meanwhile != null);
    }

    /// <summary>Until the new picture is ready, the one before stays.</summary>
    public IWait Show(PictureKey picture) => Show(AssetLoader.Take<Sprite>(picture));

    /// <summary>For cells that may still show another thing: its picture doesn't stay until the new one is ready.</summary>
    public IWait Replace(PictureKey picture)
    {
        // Taken first, so that a picture that stays the same is still in memory.
        var loading = AssetLoader.Take<Sprite>(picture);
        Clear();
        return Show(loading);
    }

    /// <summary>A picture from anywhere; null leaves things as they are.</summary>
    public IWait Show(Task<Sprite?> loading)
    {
        // Show cached pictures at once, so that rebuilt lists don't blink.
        if (loading is { IsCompletedSuccessfully: true, Result: { } ready })
            (Image.Sprite, Image.Enabled, Image.Color) = (ready, true, Tone);
        awaited = loading;
        generation++;
        // Where it can't be seen yet, it comes with its page.
        return Owner.ActiveInHierarchy ? Run(Steps(generation)) : Wait.Until(() => loading.IsCompleted);

        System.Collections.IEnumerator Steps(int wanted)
        {
            yield return loading;
            if (awaited == loading)
                awaited = null;
            // Another picture may have been requested since.
            if (wanted != generation || loading.Result == null)
                yield break;
            var isFirst = Image.Sprite == null;
            (Image.Sprite, Image.Enabled) = (loading.Result, true);
            try
            {
                for (var time = 0f; isFirst && time < FadeTime; time += World.Clock.Delta)
                {
                    Image.Color = Tone.WithAlpha(time / FadeTime);
                    yield return null;
                }
            }
            finally
            {
                // Also when the player leaves the page: it may be kept, and would stay pale.
                Image.Color = Tone;
            }
        }
    }
}

public static class ArtViews
{
    private static readonly ConcurrentDictionary<(float Width, float Height, float Corner), Material> kites = new();

    /// <summary>An empty place for a picture that comes later.</summary>
    /// <param name="corner">Above 0 the picture is cut to a kite with this large corner.</param>
    public static ArtView Art(this UiKit ui, float width, float height, float corner = 0)
    {
        var image = ui.Node("art", width, height)
            .Add(
                new Image
                {
                    CoversArea = true,
                    Enabled = false,
                    Material = corner > 0 ? Kite(width, height, corner) : null,
                }
            );
        return image.Owner.Add(new ArtView { Image = image });
    }

    public static ArtView Art(this UiKit ui, PictureKey picture, float width, float height)
    {
        var view = ui.Art(width, height);
        view.Show(picture);
        return view;
    }

    /// <summary>A face over the whole left end of a row, in front of the fighter's wind.</summary>
    public static (SceneObject Root, Image Ground, ArtView Face) RowPortrait(this UiKit ui, int height)
    {
        var width = height * 5 / 4;
        var (ground, face) = (ui.Picture(RowEnd(width, height, (Tint.White, Tint.White), "mask"), width, height), ui.Art(width, width));
        face.Image.Material = new Material("ImageMask").Set("_MaskTex", RowEnd(width, height, (Tint.White, Tint.White), "mask").Texture);
        face.Owner.Rect.Height = height;
        var portrait = ui.Node("portrait", width, height, ground, UiKit.At(face, .5f, .5f));
        portrait.Add(new CanvasGroup());
        return (portrait, ground, face);
    }

    /// <summary>The left end of a row, with a leaning edge.</summary>
    public static Sprite RowEnd(int width, int height, Blend2 color, string name) =>
        Surfaces.Paint(
            $"row end {name} {width} {height}",
            width,
            height,
            default,
            0,
            (p, box) =>
            {
                using var kite = Shapes.Kite(Shapes.Area(box.Left, box.Top, width * 2, height), 30);
                using var end = Shapes.Polygon(
                    1,
                    new(box.Left - 2, box.Top - 2),
                    new(box.Right, box.Top - 2),
                    new(box.Right - height * Painter.Lean, box.Bottom + 2),
                    new(box.Left - 2, box.Bottom + 2)
                );
                p.Inside(kite, () => p.Fill(end, color));
            }
        );

    /// <summary>Lies over a kite of this size and darkens its lower part, so that words can stand there.</summary>
    public static Image Shade(this UiKit ui, float width, float height, float corner = 40) =>
        ui.Picture(
            Surfaces.Paint(
                $"shade {width} {height} {corner}",
                (int)width,
                (int)height,
                default,
                0,
                (p, box) =>
                {
                    using var kite = Shapes.Kite(box, corner);
                    p.Inside(kite, () => p.Box(0, box.Height * .3f, box.Width, box.Height * .7f, Tint.Night900, 0, .85f));
                    p.Edge(kite, 4, Tint.White);
                }
            )
        );

    /// <summary>Cuts a picture of this size to a kite.</summary>
    internal static Material Kite(float width, float height, float corner) =>
        kites.GetOrAdd(
            (width, height, corner),
            static size =>
                new Material("ImageMask").Set(
                    "_MaskTex",
                    Surfaces
                        .Paint(
                            $"kite {size}",
                            (int)size.Width,
                            (int)size.Height,
                            default,
                            0,
                            (p, box) =>
                            {
                                using var shape = Shapes.Kite(box, size.Corner);
                                p.Fill(shape, Tint.White);
                            }
                        )
                        .Texture
                )
        );
}
