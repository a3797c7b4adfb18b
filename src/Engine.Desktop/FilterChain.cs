/*
 * Runs full-screen shader filters over a part of a surface. For each filter, Apply takes out the
 * picture so far if the filter reads it, paints the filter's passes into smaller rented surfaces,
 * and then paints the result back, either replacing the area or blending over it. The list of
 * painted passes is shared state: the paint methods bind its entries as inputs, and it is empty
 * again before the next filter. Stretch and Lay draw one picture without running such passes.
 */
using Vortan.Engine.Desktop.Gl;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Desktop;

/// <summary>
/// Full-screen filters. What a filter consists of stands in its shader file; here its passes only find their sizes and pictures.
/// </summary>
internal sealed class FilterChain(Device device, ShaderLibrary shaders, Surfaces surfaces, Pictures pictures)
{
    /// <summary>
    /// Entry i is the result of pass i of the current filter. SetPainted relies on this order.
    /// </summary>
    private readonly List<Surface> painted = [];
    private readonly Material stretch = new("Stretch");

    /// <summary>Fills a part of a picture with a smaller one, whose edges become smooth.</summary>
    public void Stretch(Surface source, Surface target, PixelArea area)
    {
        device.Scissor(null);
        device.Cull(null);
        device.BindFramebuffer(target.Framebuffer);
        // The colours stay, because the area may be only a part of the target.
        device.Clear(Color.Clear, colors: false, depth: true);
        PaintInTwo(shaders.Get("Stretch", "Copy"), stretch, source, target, area);
    }

    /// <summary>Applies the filters one after the other to a part of what was drawn.</summary>
    public void Apply(List<Material> filters, Surface surface, PixelArea area)
    {
        device.Scissor(null);
        device.Cull(null);
        foreach (var filter in filters)
        {
            var program = shaders.Get(filter.Shader, "Copy");
            var isOver = program.File.IsOver;
            // A filter that lies over the picture and has no passes reads nothing, so it gets no
            // source. In the other cases there is one, which is why the uses of source! below
            // hold.
            var source = isOver && program.File.Passes.Length == 0 ? null : TakeOut(surface, area, isKept: isOver);
            foreach (var pass in program.File.Passes)
            {
                // An area of 1920x1080 with divisor 4 gives a target of 480x270. The lower bounds
                // of 1 prevent a division by zero and a target without pixels, for example 5 / 8 =
                // 0.
                var divisor = Math.Max(1, pass.Fixed ?? (int)filter.Float(pass.Divisor, 4));
                var target = surfaces.Rent(Math.Max(1, area.Width / divisor), Math.Max(1, area.Height / divisor));
                Paint(
                    shaders.Get(filter.Shader, "Copy", pass.Name),
                    filter,
                    source!,
                    target,
                    new PixelArea(0, 0, target.Width, target.Height)
                );
                // Added only after it is painted: a pass reads the results of earlier passes,
                // never the target it is drawing to.
                painted.Add(target);
            }
            if (isOver)
                PaintOver(program, filter, surface, area);
            else
                PaintInTwo(program, filter, source!, surface, area);
            // The final paint has read these, so they can be rented again for the next filter.
            foreach (var target in painted)
                surfaces.Return(target);
            painted.Clear();
            // TakeOut may have returned the surface itself, which belongs to the caller and must
            // not go back to the pool.
            if (source != null && source != surface)
                surfaces.Return(source);
        }
    }

    /// <summary>Lays a filter's picture of a source over a part of a framebuffer.</summary>
    public void Lay(Material filter, Surface source, uint framebuffer, PixelArea area)
    {
        device.Scissor(null);
        device.Cull(null);
        device.BindFramebuffer(framebuffer);
        device.Viewport(area);
        device.Depth(test: false, write: false);
        device.Blending(BlendCode.Of(null));
        // Only the filter's main program runs here. Passes that its file may list are not painted.
        var program = shaders.Get(filter.Shader, "Copy");
        program.Use(filter, pictures);
        program.SetTexture("source", source.Texture);
        device.DrawScreen();
    }

    /// <summary>
    /// If the shader file names a first pass, that one draws with the stencil marking and the main
    /// program with it sparing. The stencil use is then reset, so that later draws are not affected
    /// by it.
    /// </summary>
    private void PaintInTwo(ShaderProgram program, Material filter, Surface source, Surface target, PixelArea area)
    {
        if (program.File.First is { } first)
        {
            device.Stencil(StencilUse.Mark);
            Paint(shaders.Get(filter.Shader, "Copy", first), filter, source, target, area);
            device.Stencil(StencilUse.Spare);
        }
        Paint(program, filter, source, target, area);
        if (program.File.First != null)
            device.Stencil(StencilUse.None);
    }

    /// <summary>
    /// Blends onto what the target already holds and binds no "source". A shader file marked as
    /// light decides the blending before the material's own modes do.
    /// </summary>
    private void PaintOver(ShaderProgram program, Material filter, Surface target, PixelArea area)
    {
        Begin(target, area);
        device.Blending(
            program.File.IsLight ? BlendCode.Light
            : filter.Has("_SrcMode") ? BlendCode.Of(filter)
            : BlendCode.Straight
        );
        program.Use(filter, pictures);
        SetPainted(program);
        device.DrawScreen();
    }

    private void Paint(ShaderProgram program, Material filter, Surface source, Surface target, PixelArea area)
    {
        Begin(target, area);
        device.Blending(null);
        program.Use(filter, pictures);
        program.SetTexture("source", source.Texture);
        SetPainted(program);
        device.DrawScreen();
    }

    private void SetPainted(ShaderProgram program)
    {
        // Counts what is painted so far, not all passes: while the third pass is drawn, only the
        // inputs of the first two are set.
        for (var i = 0; i < painted.Count; i++)
            program.SetTexture(program.File.Passes[i].Input, painted[i].Texture);
    }

    private void Begin(Surface target, PixelArea area)
    {
        device.BindFramebuffer(target.Framebuffer);
        device.Viewport(area);
        device.Depth(test: false, write: false);
    }

    /// <summary>The picture so far as something to read.</summary>
    /// <param name="isKept">It also stays where it is.</param>
    private Surface TakeOut(Surface surface, PixelArea area, bool isKept)
    {
        // Only a surface with one sample per pixel, used in full, can be read or swapped directly.
        // Otherwise the area is copied, and several samples are averaged.
        var isWhole = surface.Samples == 1 && area == new PixelArea(0, 0, surface.Width, surface.Height);
        if (isWhole && isKept)
            return surface;
        var source = surfaces.Rent(area.Width, area.Height);
        // Swapping saves a copy. The surface is left with the rented one's old colours, which is
        // fine only because the filter then repaints the whole area.
        if (isWhole)
            surface.SwapColors(source);
        else
            device.Copy(
                surface.Framebuffer,
                area,
                source.Framebuffer,
                new PixelArea(0, 0, source.Width, source.Height),
                isAverage: surface.Samples > 1
            );
        return source;
    }
}
