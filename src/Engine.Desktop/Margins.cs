using Vortan.Engine.Desktop.Gl;
using Vortan.Engine.Drawing;
using Surface = Vortan.Engine.Desktop.Gl.Surface;

namespace Vortan.Engine.Desktop;

/// <summary>
/// What a window shows beside the game's upright picture: the same 3D scene, seen further to both sides, or the light of the
/// menus, soft and dark.
/// </summary>
internal sealed class Margins(Device device, ScenePainter scene, FilterChain filters) : IDisposable
{
    /// <summary>Of the window's width, for something so soft.</summary>
    private const int Coarseness = 16;

    private readonly List<Material> edges = [new("Edges")];
    private readonly List<Material> dusk =
    [
        new Material("GaussianBlur").Set("_resolution", 1),
        new Material("Color").Set(BlendMode.MUL).Set("_color", Color.Hex(0x8474B8)),
    ];
    private Surface? around;

    /// <summary>
    /// The scene at the sides. A processor that does a graphics card's work draws it at half size: nobody looks there in a fight.
    /// </summary>
    public void Film(SceneView view, int width, int height)
    {
        var share = device.IsSoftware ? 2 : 1;
        var surface = Fit(width / share, height / share);
        var whole = new PixelArea(0, 0, surface.Width, surface.Height);
        foreach (var camera in view.Cameras)
        {
            if (!IsFilm(camera))
                continue;
            var aspect = camera.Aspect;
            scene.Draw(camera, view, surface, whole);
            filters.Apply(camera.Filters, surface, whole);
            // The game places people and words by its own picture.
            camera.Aspect = aspect;
        }
        filters.Apply(edges, surface, whole);
    }

    public static bool IsFilm(Camera camera) => camera.Target == null && camera.Viewport == new Box(0, 0, 1, 1);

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

    /// <param name="framebuffer">0 for the window itself.</param>
    public void Show(uint framebuffer, int width, int height)
    {
        if (around != null)
            device.Copy(around.Framebuffer, new(0, 0, around.Width, around.Height), framebuffer, new(0, 0, width, height));
    }

    public void Dispose()
    {
        around?.Dispose();
        around = null;
    }

    private Surface Fit(int width, int height)
    {
        if (around?.Width == width && around.Height == height)
            return around;
        Dispose();
        return around = new Surface(device, width, height, hasDepth: true);
    }
}
