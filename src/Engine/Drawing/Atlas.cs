using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vortan.Engine.Drawing;

/// <summary>A place in an atlas page; uv in 0..1 from the top left.</summary>
public readonly record struct AtlasPlace(Texture Texture, Box Uv);

/// <summary>
/// Packs small pictures and letters into a few large textures while the game runs, so that a whole screen is a
/// handful of draw calls. Between frames a set that has grown too large is emptied; what is still shown returns.
/// </summary>
public sealed class AtlasSet
{
    private const int PageSize = 2048,
        LargestPicture = 700,
        MostHalvings = 3;

    // One stack: a screen that needs several pages is still one draw call.
    private readonly TextureStack stack = new(PageSize, PageSize);
    private readonly List<Page> pages = [];
    private ConditionalWeakTable<Texture, Copy?[]> known = [];
    private int mostPages = 4,
        preparedSinceEmptied;

    /// <summary>Rises when places handed out before are no longer valid.</summary>
    public int Generation { get; private set; } = 1;

    /// <summary>A white pixel for plain colours.</summary>
    public AtlasPlace White => Place(white);
    private readonly Texture white = new("white", 4, 4, [.. Enumerable.Repeat((byte)255, 64)]);

    public int PageCount { get; private set; }

    /// <summary>Where a texture is drawn from: its copy in a page, or itself when it is large or repeats.</summary>
    /// <param name="shrink">
    /// Texels for one pixel of the window. What is shown much smaller gets a copy of half the size, a quarter …: read with
    /// gaps between the texels, thin lines would break and flicker.
    /// </param>
    public AtlasPlace Place(Texture texture, float shrink = 1)
    {
        var halvings = Math.Clamp((int)MathF.Log2(Math.Max(1, shrink / MathF.Sqrt(2))), 0, MostHalvings);
        if (Math.Max(texture.Width, texture.Height) >> halvings > LargestPicture || texture.Repeat || !texture.Smooth || texture.Mipmaps)
            return new AtlasPlace(texture, new Box(0, 0, 1, 1));
        if (!known.TryGetValue(texture, out var copies))
            known.Add(texture, copies = new Copy?[MostHalvings + 1]);
        var copy = copies[halvings] ??= new Copy(this, texture, halvings);
        copy.Refresh(texture);
        return copy.Place;
    }

    public AtlasPlace Place(int width, int height, ReadOnlySpan<byte> pixels)
    {
        for (var i = 0; i < PageCount; i++)
            if (pages[i].TryPlace(width, height, pixels, out var place))
                return place;
        if (width + 2 > PageSize || height + 2 > PageSize)
            return new AtlasPlace(new Texture("large picture", width, height, pixels.ToArray()), new Box(0, 0, 1, 1));
        Reserve();
        pages[PageCount++].TryPlace(width, height, pixels, out var first);
        return first;
    }

    /// <summary>Makes the next page ahead of time: allocating 16 MB during a fight makes it stutter.</summary>
    public void Reserve()
    {
        if (PageCount == pages.Count)
            pages.Add(new Page(stack.Add($"atlas {PageCount}")));
    }

    /// <summary>
    /// Called before a canvas is drawn again. Places stay valid while it is drawn: a set that is full then grows.
    /// </summary>
    internal void MakeRoom()
    {
        preparedSinceEmptied++;
        if (PageCount <= mostPages)
            return;
        // Full again so soon: what the game shows at one time needs more room than this.
        if (preparedSinceEmptied < 300)
            mostPages += 2;
        foreach (var page in pages)
            page.Clear();
        PageCount = 0;
        known = [];
        preparedSinceEmptied = 0;
        Generation++;
    }

    public static AtlasSet Of(World world)
    {
        if (world.FindService<AtlasSet>() is { } set)
            return set;
        world.AddService(set = new AtlasSet());
        return set;
    }

    /// <summary>A texture in a page, halved so many times.</summary>
    private sealed class Copy
    {
        private readonly int halvings;
        private int version;

        public Copy(AtlasSet atlas, Texture texture, int halvings)
        {
            (this.halvings, version) = (halvings, texture.Version);
            var (width, height, pixels) = Halved(texture);
            Place = atlas.Place(width, height, pixels);
            texture.Rest();
            // Half of an odd width ends inside the last texel.
            const float Size = PageSize;
            Place = Place with
            {
                Uv = new Box(Place.Uv.X, Place.Uv.Y, texture.Width / Size / (1 << halvings), texture.Height / Size / (1 << halvings)),
            };
        }

        public AtlasPlace Place { get; }

        public void Refresh(Texture texture)
        {
            if (version == texture.Version)
                return;
            version = texture.Version;
            var (width, height, pixels) = Halved(texture);
            Write(Place.Texture, (int)MathF.Round(Place.Uv.X * PageSize), (int)MathF.Round(Place.Uv.Y * PageSize), width, height, pixels);
        }

        private (int Width, int Height, byte[] Pixels) Halved(Texture texture)
        {
            var (width, height, pixels) = (texture.Width, texture.Height, texture.Pixels);
            for (var i = 0; i < halvings; i++)
                (width, height, pixels) = Halve(width, height, pixels);
            return (width, height, pixels);
        }

        private static (int, int, byte[]) Halve(int width, int height, byte[] pixels)
        {
            var (w, h) = ((width + 1) / 2, (height + 1) / 2);
            var half = new byte[w * h * 4];
            var from = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
            var to = MemoryMarshal.Cast<byte, uint>(half.AsSpan());
            for (var y = 0; y < h; y++)
            {
                var above = from.Slice(y * 2 * width, width);
                var below = from.Slice(Math.Min(y * 2 + 1, height - 1) * width, width);
                for (var x = 0; x < w; x++)
                {
                    var (left, right) = (x * 2, Math.Min(x * 2 + 1, width - 1));
                    to[y * w + x] = Mean(above[left], above[right], below[left], below[right]);
                }
            }
            return (w, h, half);
        }

        /// <summary>Two of the four bytes at a time, with room between them for the sum.</summary>
        private static uint Mean(uint a, uint b, uint c, uint d)
        {
            const uint Even = 0x00FF00FF,
                Round = 0x00020002;
            var even = (a & Even) + (b & Even) + (c & Even) + (d & Even) + Round >> 2 & Even;
            var odd = (a >> 8 & Even) + (b >> 8 & Even) + (c >> 8 & Even) + (d >> 8 & Even) + Round >> 2 & Even;
            return even | odd << 8;
        }
    }

    /// <summary>
    /// Copies a picture and repeats its outermost pixels around it, so that a stretched picture blends with itself
    /// at its edges and not with its neighbour.
    /// </summary>
    private static void Write(Texture page, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        var from = MemoryMarshal.Cast<byte, uint>(pixels);
        var to = MemoryMarshal.Cast<byte, uint>(page.Pixels.AsSpan());
        for (var row = -1; row <= height; row++)
        {
            var source = from.Slice(Math.Clamp(row, 0, height - 1) * width, width);
            var target = to.Slice((y + row) * PageSize + x - 1, width + 2);
            source.CopyTo(target[1..]);
            (target[0], target[^1]) = (source[0], source[^1]);
        }
        page.MarkChanged(x - 1, y - 1, width + 2, height + 2);
    }

    /// <summary>Shelves of similar heights: simple, fast, and about 85 % full with letters and icons.</summary>
    private sealed class Page(Texture texture)
    {
        private readonly List<(int Y, int Height, int Used)> shelves = [];
        private int bottom;

        public void Clear()
        {
            shelves.Clear();
            bottom = 0;
        }

        public bool TryPlace(int width, int height, ReadOnlySpan<byte> pixels, out AtlasPlace place)
        {
            place = default;
            var (w, h) = (width + 2, height + 2);
            var best = -1;
            for (var i = 0; i < shelves.Count; i++)
                if (
                    shelves[i].Height >= h
                    && shelves[i].Height <= h + 8 + h / 4
                    && shelves[i].Used + w <= PageSize
                    && (best < 0 || shelves[i].Height < shelves[best].Height)
                )
                    best = i;
            if (best < 0)
            {
                var newHeight = (h + 7) / 8 * 8;
                if (bottom + newHeight > PageSize || w > PageSize)
                    return false;
                best = shelves.Count;
                shelves.Add((bottom, newHeight, 0));
                bottom += newHeight;
            }
            var (y, shelfHeight, x) = shelves[best];
            shelves[best] = (y, shelfHeight, x + w);
            Write(texture, x + 1, y + 1, width, height, pixels);
            const float Size = PageSize;
            place = new AtlasPlace(texture, new Box((x + 1) / Size, (y + 1) / Size, width / Size, height / Size));
            return true;
        }
    }
}
