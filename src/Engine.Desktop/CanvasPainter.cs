using Silk.NET.OpenGL;
using Vortan.Engine.Desktop.Gl;
using Vortan.Engine.UI;

namespace Vortan.Engine.Desktop;

/// <summary>Draws the interface from its draw lists. A list that did not change is not sent to the GPU again.</summary>
internal sealed class CanvasPainter(Device device, ShaderLibrary shaders, Pictures pictures)
{
    private readonly GpuCache<DrawList, Twin> twins = new(_ => new Twin(device));

    public void Draw(Canvas canvas, Surface surface, float spread = 1) =>
        Draw(canvas, surface, new(0, 0, surface.Width, surface.Height), new(surface.Width, surface.Height), spread);

    /// <param name="place">Of the canvas in the surface. Parts outside the canvas are visible too, unless something covers them.</param>
    /// <param name="size">Of the game's picture in pixels.</param>
    /// <param name="spread">How much wider the window is than that.</param>
    public void Draw(Canvas canvas, Surface surface, PixelArea place, Vector2 size, float spread = 1, bool isBeside = false)
    {
        canvas.Prepare(size, spread);
        var list = canvas.DrawList;
        if (list.IndexCount == 0)
            return;
        var twin = twins.Of(list);
        twin.Refresh(list);

        device.BindFramebuffer(surface.Framebuffer);
        // As far to the right as to the left: the canvas's middle stays where it is.
        var beside = isBeside ? Math.Max(place.X, surface.Width - place.X - place.Width) : 0;
        var view = new PixelArea(place.X - beside, place.Y, place.Width + 2 * beside, place.Height);
        device.Viewport(view);
        device.Depth(test: isBeside, write: false);
        device.Cull(null);
        var scale = new Vector4(2 * canvas.Scale / size.X * place.Width / view.Width, 2 * canvas.Scale / size.Y, 0, 0);
        for (var i = 0; i < list.Batches.Count; i++)
        {
            var batch = list.Batches[i];
            var program = shaders.Get(batch.Material?.Shader ?? "Ui", "Ui");
            program.Use(batch.Material, pictures);
            program.SetCanvas(scale);
            program.SetTexture("_Pages", pictures.Of(batch.Textures));
            device.Blending(BlendCode.Of(batch.Material));
            device.Scissor(batch.Clip is { } clip ? ToPixels(clip, canvas.Scale, size, place) : null);
            device.Draw(twin.Buffers.Array, batch.FirstIndex, batch.IndexCount);
            device.Statistics.CountFlush(batch.Cause);
        }
        device.Scissor(null);
    }

    public void EndFrame() => twins.EndFrame();

    private static PixelArea ToPixels(Box clip, float scale, Vector2 size, PixelArea place)
    {
        var (corner, share) = (new Vector2(place.X, place.Y), new Vector2(place.Width, place.Height) / size);
        var (min, max) = ((clip.Min * scale + size / 2) * share + corner, (clip.Max * scale + size / 2) * share + corner);
        var (x, y) = ((int)MathF.Floor(min.X), (int)MathF.Floor(min.Y));
        return new PixelArea(x, y, Math.Max(0, (int)MathF.Ceiling(max.X) - x), Math.Max(0, (int)MathF.Ceiling(max.Y) - y));
    }

    private sealed class Twin(Device device) : IDisposable
    {
        private int version = -1;

        public VertexBuffers Buffers { get; } =
            new VertexBuffers(device).With(new(0, 2), new(1, 2), new(2, 4, VertexAttribPointerType.UnsignedByte), new(3, 2), new(4, 1));

        public void Refresh(DrawList list)
        {
            if (version == list.Version)
                return;
            version = list.Version;
            Buffers.Upload<UiVertex>(0, list.Vertices.AsSpan(0, list.VertexCount), changesOften: true);
            Buffers.UploadIndices(list.Indices.AsSpan(0, list.IndexCount));
        }

        public void Dispose() => Buffers.Dispose();
    }
}
