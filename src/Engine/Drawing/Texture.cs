using System.Buffers;
using System.IO.Compression;

namespace Vortan.Engine.Drawing;

/// <summary>
/// A picture that can be drawn: premultiplied rgba bytes, top row first. The renderer keeps a twin on the GPU
/// and uploads again when <see cref="Version"/> has risen.
/// </summary>
public sealed class Texture
{
    private const int WorthPacking = 200_000,
        Soon = 500,
        StripBytes = 1 << 20;

    private readonly int length;
    private byte[]? pixels,
        packed;

    public Texture(string name, int width, int height, byte[]? pixels = null)
    {
        (Name, Width, Height) = (name, width, height);
        length = width * height * 4;
        this.pixels = pixels ?? new byte[length];
        if (this.pixels.Length != length)
            throw new ArgumentException($"{name}: {this.pixels.Length} bytes do not fill {width} × {height} pixels.");
    }

    public string Name { get; }
    public int Width { get; }
    public int Height { get; }
    public byte[] Pixels => pixels ?? Unpack();

    /// <summary>Nothing paints on it any more. A large one is kept packed while the GPU has its copy, and until it is first shown.</summary>
    public bool IsStill
    {
        get;
        init
        {
            field = value;
            if (!value || length < WorthPacking)
                return;
            // Many pictures are painted only to become part of others; nothing holds on to them here.
            Task.Delay(Soon)
                .ContinueWith(
                    static (_, self) =>
                    {
                        if (((WeakReference<Texture>)self!).TryGetTarget(out var picture))
                            picture.Rest();
                    },
                    new WeakReference<Texture>(this),
                    TaskScheduler.Default
                );
        }
    }
    public bool Smooth { get; init; } = true;
    public bool Repeat { get; init; }
    public bool Mipmaps { get; init; }
    public int Version { get; private set; } = 1;

    /// <summary>What the renderer binds to draw from it: this texture alone, unless it was made as a layer of several.</summary>
    public TextureStack Stack
    {
        get => field ??= new TextureStack(this);
        internal init;
    }

    /// <summary>Its place in the <see cref="Stack"/>.</summary>
    public int Layer { get; internal init; }

    /// <summary>The part that changed since <see cref="UploadedVersion"/>, in pixels from the top left.</summary>
    public (int X, int Y, int Width, int Height) Dirty { get; private set; }

    /// <summary>The version that the renderer last read.</summary>
    public int UploadedVersion { get; private set; }

    public void MarkChanged() => MarkChanged(0, 0, Width, Height);

    public void MarkChanged(int x, int y, int width, int height)
    {
        Version++;
        var d = Dirty;
        if (d.Width == 0)
        {
            Dirty = (x, y, width, height);
            return;
        }
        var (left, top) = (Math.Min(d.X, x), Math.Min(d.Y, y));
        Dirty = (left, top, Math.Max(d.X + d.Width, x + width) - left, Math.Max(d.Y + d.Height, y + height) - top);
    }

    /// <summary>Called by the renderer after an upload.</summary>
    public void MarkUploaded()
    {
        (Dirty, UploadedVersion) = (default, Version);
        Rest();
    }

    /// <summary>Its pixels won't be read for a while. Callers that still hold the array keep it.</summary>
    public void Rest()
    {
        if (!IsStill || length < WorthPacking)
            return;
        if (packed != null)
            pixels = null;
        else
            Task.Run(Pack);
    }

    public delegate void TakeRows(int top, int count, ReadOnlySpan<byte> pixels);

    /// <summary>All pixels from the top, a few rows at a time: a packed picture stays packed.</summary>
    public void ReadRows(TakeRows take)
    {
        if (pixels is { } whole)
        {
            take(0, Height, whole);
            return;
        }
        var (row, most) = (Width * 4, Math.Clamp(StripBytes / (Width * 4), 1, Height));
        var strip = ArrayPool<byte>.Shared.Rent(row * most);
        using var file = new ZLibStream(new MemoryStream(packed!), CompressionMode.Decompress);
        for (var top = 0; top < Height; top += most)
        {
            var rows = strip.AsSpan(0, row * Math.Min(most, Height - top));
            file.ReadExactly(rows);
            take(top, rows.Length / row, rows);
        }
        ArrayPool<byte>.Shared.Return(strip);
    }

    private void Pack()
    {
        if (pixels is not { } whole)
            return;
        using var file = new MemoryStream();
        using (var packer = new ZLibStream(file, CompressionLevel.Fastest, leaveOpen: true))
            packer.Write(whole);
        packed = file.ToArray();
        pixels = null;
    }

    private byte[] Unpack()
    {
        var whole = new byte[length];
        using var file = new ZLibStream(new MemoryStream(packed!), CompressionMode.Decompress);
        file.ReadExactly(whole);
        return pixels = whole;
    }

    public override string ToString() => $"{Name} ({Width} × {Height})";
}

/// <summary>Textures of one size that lie upon each other on the GPU. One draw call can use all of them.</summary>
public sealed class TextureStack
{
    private readonly List<Texture> layers = [];

    public TextureStack(int width, int height) => (Width, Height) = (width, height);

    internal TextureStack(Texture only)
        : this(only.Width, only.Height) => layers.Add(only);

    public int Width { get; }
    public int Height { get; }
    public int Count => layers.Count;
    public Texture this[int layer] => layers[layer];

    public Texture Add(string name)
    {
        layers.Add(new Texture(name, Width, Height) { Stack = this, Layer = layers.Count });
        return layers[^1];
    }
}

/// <summary>A rectangle of a texture, in pixels from the top left.</summary>
public sealed class Sprite(string name, Texture texture, Box area)
{
    public Sprite(string name, Texture texture)
        : this(name, texture, new Box(0, 0, texture.Width, texture.Height)) { }

    public string Name { get; } = name;
    public Texture Texture { get; } = texture;
    public Box Area { get; } = area;

    /// <summary>Widths of the fixed edges of a sliced picture: left, bottom, right, top.</summary>
    public Vector4 Border { get; init; }
    public Vector2 Pivot { get; init; } = new(.5f);

    /// <summary>Picture pixels in one UI unit: 2 for pictures drawn at double size.</summary>
    public float PixelsPerUnit { get; init; } = 1;

    /// <summary>How far the picture reaches beyond the element's rectangle, for shadows and glows: left, bottom, right, top, in pixels.</summary>
    public Vector4 Overhang { get; init; }

    /// <summary>The element's natural size, without the overhang.</summary>
    public Vector2 Size => new Vector2(Area.Width - Overhang.X - Overhang.Z, Area.Height - Overhang.Y - Overhang.W) / PixelsPerUnit;
}
