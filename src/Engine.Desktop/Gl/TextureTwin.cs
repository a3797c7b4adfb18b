/*
 * Copies textures to the graphics card and sends them again only when their version number has
 * moved on. TextureTwin holds one texture, StackTwin holds several as layers of an array texture,
 * and the Refresh of either uploads what is stale and returns the id to draw with. Both go through
 * the static Upload, which picks the pixels to send and leaves the actual OpenGL call to a
 * delegate, since the two kinds of texture need different ones.
 */
using Silk.NET.OpenGL;
using Vortan.Engine.Drawing;
using Texture = Vortan.Engine.Drawing.Texture;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>A texture's copy on the GPU.</summary>
internal sealed unsafe class TextureTwin(Device device) : IDisposable
{
    private readonly uint id = device.Gl.GenTexture();
    /// <summary>
    /// Version 0 means nothing was sent yet, so a texture needs a nonzero Version by its first
    /// Refresh.
    /// </summary>
    private int version,
        droppedMipmaps;

    /// <summary>The texture's id, after uploading what changed since the last time.</summary>
    public uint Refresh(Texture texture)
    {
        if (version != texture.Version)
            Upload(texture);
        // This has to follow Upload, which sets the base level back to 0. With 2 levels to drop,
        // an upload leaves droppedMipmaps at 0, the values differ, and level 2 becomes the finest
        // again.
        if (texture.Mipmaps && droppedMipmaps != device.DroppedMipmaps)
        {
            device.BindForUpload(id);
            DropMipmaps(device.DroppedMipmaps);
        }
        return id;
    }

    /// <summary>
    /// Records the count and sends it in one expression. It acts on the bound texture, so bind id
    /// first. The finer levels keep their memory and are just not read.
    /// </summary>
    private void DropMipmaps(int count) =>
        device.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBaseLevel, droppedMipmaps = count);

    private void Upload(Texture texture)
    {
        var gl = device.Gl;
        device.BindForUpload(id);
        // Storage and sampling are set up once. Later uploads write into that storage, so a change
        // of size or of Smooth, Repeat or Mipmaps would not reach it.
        if (version == 0)
        {
            gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba8,
                (uint)texture.Width,
                (uint)texture.Height,
                0,
                PixelFormat.Rgba,
                PixelType.UnsignedByte,
                null
            );
            Sample(gl, TextureTarget.Texture2D, texture.Smooth, texture.Repeat, texture.Mipmaps);
        }
        Upload(
            device,
            texture,
            version,
            (x, y, width, height, pixels) =>
                device.Gl.TexSubImage2D(
                    TextureTarget.Texture2D,
                    0,
                    x,
                    y,
                    width,
                    height,
                    PixelFormat.Rgba,
                    PixelType.UnsignedByte,
                    (void*)pixels
                )
        );
        if (texture.Mipmaps)
        {
            // Levels are made from the finest one that is used.
            DropMipmaps(0);
            gl.GenerateMipmap(TextureTarget.Texture2D);
        }
        // Set last, because the upload above still needs the old version to choose between a part
        // and the whole.
        version = texture.Version;
    }

    public void Dispose() => device.DeleteTexture(id);

    /// <summary>
    /// The pointer is pinned only while the call runs, so an implementation must not keep it.
    /// </summary>
    public delegate void Send(int x, int y, uint width, uint height, nint pixels);

    /// <summary>Only the changed rectangle travels, if the copy is as old as that: a new letter must not upload a whole atlas page.</summary>
    public static void Upload(Device device, Texture texture, int knownVersion, Send send)
    {
        // Dirty is used only by a copy that stands at UploadedVersion. One at version 3 while
        // UploadedVersion is 5 gets the whole picture, as does a new one at 0.
        var isPart = knownVersion != 0 && knownVersion == texture.UploadedVersion;
        var (x, y, width, height) = isPart ? texture.Dirty : (0, 0, texture.Width, texture.Height);
        // Rows of a partial rectangle lie a full texture width apart in memory. At width 256, x 10
        // and y 2 the first byte is (2 * 256 + 10) * 4 = 2088.
        device.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, texture.Width);
        if (isPart)
            fixed (byte* pixels = texture.Pixels)
                send(x, y, (uint)width, (uint)height, (nint)(pixels + (y * texture.Width + x) * 4));
        else
            texture.ReadRows(
                (top, count, rows) =>
                {
                    fixed (byte* pixels = rows)
                        send(0, top, (uint)texture.Width, (uint)count, (nint)pixels);
                }
            );
        // Row length is state of the context, so leaving it set would skew later uploads of other
        // widths.
        device.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        texture.MarkUploaded();
        device.Statistics.CountUpload(width * height * 4L);
    }

    /// <summary>How the bound texture is read between and beyond its pixels.</summary>
    public static void Sample(GL gl, TextureTarget kind, bool smooth, bool repeat, bool mipmaps)
    {
        var near = smooth ? GLEnum.Linear : GLEnum.Nearest;
        var wrap = repeat ? GLEnum.Repeat : GLEnum.ClampToEdge;
        // Mipmaps blend between levels even when smooth is false. Magnifying has no mipmap modes,
        // so it takes the plain filter.
        gl.TexParameter(kind, TextureParameterName.TextureMinFilter, (int)(mipmaps ? GLEnum.LinearMipmapLinear : near));
        gl.TexParameter(kind, TextureParameterName.TextureMagFilter, (int)near);
        gl.TexParameter(kind, TextureParameterName.TextureWrapS, (int)wrap);
        gl.TexParameter(kind, TextureParameterName.TextureWrapT, (int)wrap);
    }
}

/// <summary>Several textures as layers of one.</summary>
internal sealed unsafe class StackTwin(Device device) : IDisposable
{
    private const TextureTarget Kind = TextureTarget.Texture2DArray;

    private readonly uint id = device.Gl.GenTexture();
    /// <summary>
    /// One entry per allocated layer, holding the version last sent to it.
    /// </summary>
    private int[] versions = [];

    public uint Refresh(TextureStack stack)
    {
        // Storage only grows, so a stack that shrinks keeps its extra layers.
        if (versions.Length < stack.Count)
            Grow(stack);
        for (var i = 0; i < stack.Count; i++)
            if (versions[i] != stack[i].Version)
                Upload(stack[i], i);
        return id;
    }

    public void Dispose() => device.DeleteTexture(id);

    private void Upload(Texture texture, int layer)
    {
        device.BindForUpload(id, Kind);
        TextureTwin.Upload(
            device,
            texture,
            versions[layer],
            (x, y, width, height, pixels) =>
                device.Gl.TexSubImage3D(Kind, 0, x, y, layer, width, height, 1, PixelFormat.Rgba, PixelType.UnsignedByte, (void*)pixels)
        );
        // Rebuilds the smaller levels of the whole array, not just of this layer.
        if (texture.Mipmaps)
            device.Gl.GenerateMipmap(Kind);
        versions[layer] = texture.Version;
    }

    /// <summary>The GPU cannot add a layer to what it has, so all are sent again. That is rare, and spare layers would take 16 MB each.</summary>
    private void Grow(TextureStack stack)
    {
        // The fresh zeros make Refresh send each layer whole after the new storage is made.
        versions = new int[stack.Count];
        device.BindForUpload(id, Kind);
        device.Gl.TexImage3D(
            Kind,
            0,
            InternalFormat.Rgba8,
            (uint)stack.Width,
            (uint)stack.Height,
            (uint)versions.Length,
            0,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            null
        );
        // Sampling belongs to the array as a whole, so the first texture decides for all layers.
        // Index 0 exists, because Grow runs only when Count exceeds a length of at least 0.
        TextureTwin.Sample(device.Gl, Kind, stack[0].Smooth, stack[0].Repeat, stack[0].Mipmaps);
    }
}
