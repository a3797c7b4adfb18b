using Silk.NET.OpenGL;
using Texture = Vortan.Engine.Drawing.Texture;

namespace Vortan.Engine.Desktop.Gl;

/// <summary>A texture's copy on the GPU.</summary>
internal sealed unsafe class TextureTwin(Device device) : IDisposable
{
    private readonly uint id = device.Gl.GenTexture();
    private int version;

    /// <summary>The texture's id, after uploading what changed since the last time.</summary>
    public uint Refresh(Texture texture)
    {
        if (version == texture.Version) return id;
        var gl = device.Gl;
        device.BindForUpload(id);
        // Only the changed rectangle travels: a new letter must not upload a whole atlas page.
        var (x, y, width, height) = version == 0 || texture.Dirty.Width == 0 ? (0, 0, texture.Width, texture.Height) : texture.Dirty;
        fixed (byte* pixels = texture.Pixels)
        {
            if (version == 0)
            {
                gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
                Sample(gl, texture.Smooth, texture.Repeat, texture.Mipmaps);
            }
            else
            {
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, texture.Width);
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels + (y * texture.Width + x) * 4);
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
            }
        }
        if (texture.Mipmaps) gl.GenerateMipmap(TextureTarget.Texture2D);
        version = texture.Version;
        texture.MarkUploaded();
        device.Statistics.CountUpload(width * height * 4L);
        return id;
    }

    public void Dispose() => device.DeleteTexture(id);

    /// <summary>How the bound texture is read between and beyond its pixels.</summary>
    public static void Sample(GL gl, bool smooth, bool repeat, bool mipmaps)
    {
        var near = smooth ? GLEnum.Linear : GLEnum.Nearest;
        var wrap = repeat ? GLEnum.Repeat : GLEnum.ClampToEdge;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)(mipmaps ? GLEnum.LinearMipmapLinear : near));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)near);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)wrap);
    }
}
