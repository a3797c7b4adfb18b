using Vortan.Engine.Desktop.Gl;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Surface = Vortan.Engine.Desktop.Gl.Surface;

namespace Vortan.Engine.Desktop;

/// <summary>
/// What a window shows around the game's upright picture. In a wide one the same 3D scene, or the ground of a page, goes on to both
/// sides; in a very high one the picture's light lies above and below it, soft and dark.
/// </summary>
internal sealed class Margins(Device device, ScenePainter scene, CanvasPainter interfaces, FilterChain filters) : IDisposable
{
    /// <summary>Of the window's width, for something so soft.</summary>
    private const int Coarseness = 16;

    /// <summary>So many pixels from its edge the picture is surely itself.</summary>
    private const int Inside = 2;

    private readonly List<Material> edges = [new("Edges")];
    private readonly List<Material> dusk =
    [
        new Material("GaussianBlur").Set("_resolution", 1),
        new Material("Color").Set(BlendMode.MUL).Set("_color", Color.Hex(0x8474B8)),
    ];
    private Surface? around,
        frozen;

    /// <summary>What is drawn beside the page. It is as large as the window; the page's picture is copied over its middle.</summary>
    public Surface? Around => around;

    /// <summary>The scene at the sides of the picture. Software rendering draws it at half size: it is hardly noticed in a fight.</summary>
    /// <param name="picture">The picture in the middle. Its light shines to the sides too.</param>
    /// <param name="part">Its place in the window.</param>
    public void Film(SceneView view, Surface picture, PixelArea part, int width, int height)
    {
        var scale = device.IsSoftware ? view.ScaleFor(height) / 2 : 1;
        var surface = Fit((int)(width * scale), (int)(height * scale));
        var (whole, middle) = (new PixelArea(0, 0, surface.Width, surface.Height), Middle(surface, part, width));
        var covered = Covered(middle);
        foreach (var camera in view.Cameras)
        {
            if (!IsFilm(camera))
                continue;
            var aspect = camera.Aspect;
            scene.Draw(camera, view, surface, whole, covered);
            if (camera.Filters.Count > 0)
                device.Copy(picture.Framebuffer, new(0, 0, picture.Width, picture.Height), surface.Framebuffer, middle);
            Widen(camera.Filters, (float)width / height / aspect);
            filters.Apply(camera.Filters, surface, whole);
            Widen(camera.Filters, 1);
            if (Blurs(camera))
                device.Copy(surface.Framebuffer, middle, picture.Framebuffer, new(0, 0, picture.Width, picture.Height));
            // The game places people and words by its own picture.
            camera.Aspect = aspect;
        }
        filters.Apply(edges, surface, whole);
        Open(surface, middle);

        static void Widen(List<Material> filters, float share)
        {
            foreach (var filter in filters)
                filter.Set("_Wide", share);
        }
    }

    /// <summary>Along its border the stretched picture still shows a little of what lies behind the middle.</summary>
    private static PixelArea Covered(PixelArea middle) =>
        middle with
        {
            X = middle.X + Inside,
            Width = Math.Max(0, middle.Width - 2 * Inside),
        };

    /// <summary>Where the game's own picture lies in a smaller one of the whole window.</summary>
    private static PixelArea Middle(Surface surface, PixelArea part, int width)
    {
        var share = (float)surface.Width / width;
        return new((int)(part.X * share), 0, (int)(part.Width * share), surface.Height);
    }

    public static bool IsFilm(Camera camera) => camera.Target == null && camera.Viewport == new Box(0, 0, 1, 1);

    /// <summary>Whether the page's picture and its sides are filtered as one. Blurred separately, they would show a seam.</summary>
    public static bool Blurs(Camera camera) => IsFilm(camera) && camera.Filters.Exists(static filter => filter.Shader == "GaussianBlur");

    /// <summary>How much wider than the picture a page's ground is. Rounded to whole pixels, it must not end before the window does.</summary>
    public static float Spread(PixelArea part, int width) => (width + 4f * Inside) / part.Width;

    /// <summary>Called before the canvases are drawn: behind the game's own picture they cost nothing.</summary>
    private void Open(Surface surface, PixelArea middle)
    {
        device.BindFramebuffer(surface.Framebuffer);
        device.Clear(default, colors: false, depth: true);
        device.Close(Covered(middle));
    }

    /// <summary>The sides of a page, which consists of canvases alone. Software rendering draws them coarser.</summary>
    /// <param name="part">The picture's place in the window.</param>
    public void Begin(PixelArea part, int width, int height)
    {
        var scale = device.IsSoftware ? .6f : 1;
        var surface = Fit((int)(width * scale), (int)(height * scale));
        device.BindFramebuffer(surface.Framebuffer);
        device.Clear(Color.Black, colors: true, depth: false);
        Open(surface, Middle(surface, part, width));
    }

    public void Draw(Canvas canvas, PixelArea part, int width) =>
        interfaces.Draw(canvas, around!, Middle(around!, part, width), new(part.Width, part.Height), Spread(part, width), isBeside: true);

    /// <summary>Keeps the sides as they are while nothing below a veil changes.</summary>
    public void Freeze()
    {
        if (around != null)
            Copy(around, Fit(ref frozen, around.Width, around.Height, hasDepth: false));
    }

    public void ShowFrozen()
    {
        if (around != null && frozen?.Width == around.Width && frozen.Height == around.Height)
            Copy(frozen, around);
    }

    private void Copy(Surface from, Surface to) =>
        device.Copy(from.Framebuffer, new(0, 0, from.Width, from.Height), to.Framebuffer, new(0, 0, to.Width, to.Height));

    /// <summary>The picture's foot, as wide as it is, lies over the whole window: dialogs come and go above it.</summary>
    public void Reflect(Surface picture, int width, int height)
    {
        var surface = Fit(Math.Max(1, width / Coarseness), Math.Max(1, height / Coarseness));
        var scale = Math.Min((float)picture.Width / width, (float)picture.Height / height);
        var (wide, high) = (Math.Max(1, (int)(width * scale)), Math.Max(1, (int)(height * scale)));
        var whole = new PixelArea(0, 0, surface.Width, surface.Height);
        device.Copy(picture.Framebuffer, new((picture.Width - wide) / 2, 0, wide, high), surface.Framebuffer, whole);
        filters.Apply(dusk, surface, whole);
    }

    /// <summary>Picture and sides are seen through the same filters as one, so that no edge shows between them.</summary>
    /// <param name="part">The picture's place in the window.</param>
    public void Cover(List<Material> veil, Surface picture, PixelArea part, int width)
    {
        if (around == null)
            return;
        var place = Middle(around, part, width);
        var whole = new PixelArea(0, 0, picture.Width, picture.Height);
        device.Copy(picture.Framebuffer, whole, around.Framebuffer, place);
        filters.Apply(veil, around, new(0, 0, around.Width, around.Height));
        device.Copy(around.Framebuffer, place, picture.Framebuffer, whole);
    }

    /// <param name="framebuffer">0 for the window itself.</param>
    public void Show(uint framebuffer, int width, int height)
    {
        if (around != null)
            device.Copy(around.Framebuffer, new(0, 0, around.Width, around.Height), framebuffer, new(0, 0, width, height));
    }

    public void Dispose()
    {
        around?.Dispose();
        frozen?.Dispose();
    }

    private Surface Fit(int width, int height) => Fit(ref around, width, height, hasDepth: true);

    private Surface Fit(ref Surface? surface, int width, int height, bool hasDepth)
    {
        if (surface?.Width == width && surface.Height == height)
            return surface;
        surface?.Dispose();
        return surface = new Surface(device, width, height, hasDepth);
    }
}
