using System.Runtime.CompilerServices;

namespace Vortan.Engine.Drawing;

/// <summary>A place in an atlas page; uv in 0..1 from the top left.</summary>
public readonly record struct AtlasPlace(Texture Texture, Box Uv);

/// <summary>
/// Packs small pictures and letters into a few large textures while the game runs, so that a whole screen is a
/// handful of draw calls. When all pages are full, everything is forgotten and what is still shown returns.
/// </summary>
public sealed class AtlasSet
{
    private const int PageSize = 2048, MostPages = 6, LargestPicture = 700;

    private readonly List<Page> pages = [];
    private ConditionalWeakTable<Texture, StrongBox<AtlasPlace>> known = [];

    /// <summary>Rises when places handed out before are no longer valid.</summary>
    public int Generation { get; private set; } = 1;

    /// <summary>A white pixel for plain colours.</summary>
    public AtlasPlace White => Place(white);
    private readonly Texture white = new("white", 4, 4, [.. Enumerable.Repeat((byte)255, 64)]);

    public int PageCount => pages.Count;

    /// <summary>Where a texture is drawn from: its copy in a page, or itself when it is large or repeats.</summary>
    public AtlasPlace Place(Texture texture)
    {
        if (texture.Width > LargestPicture || texture.Height > LargestPicture || texture.Repeat || !texture.Smooth || texture.Mipmaps)
            return new AtlasPlace(texture, new Box(0, 0, 1, 1));
        if (known.TryGetValue(texture, out var place)) return place.Value;
        var copy = Place(texture.Width, texture.Height, texture.Pixels);
        known.Add(texture, new(copy));
        return copy;
    }

    public AtlasPlace Place(int width, int height, ReadOnlySpan<byte> pixels)
    {
        foreach (var page in pages)
            if (page.TryPlace(width, height, pixels, out var place)) return place;
        if (pages.Count == MostPages)
        {
            pages.Clear();
            known = [];
            Generation++;
        }
        var next = new Page(pages.Count);
        pages.Add(next);
        return next.TryPlace(width, height, pixels, out var first) ? first : throw new ArgumentException($"{width} × {height} pixels do not fit into a page.");
    }

    public static AtlasSet Of(World world)
    {
        if (world.FindService<AtlasSet>() is { } set) return set;
        world.AddService(set = new AtlasSet());
        return set;
    }

    /// <summary>Shelves of similar heights: simple, fast, and about 85 % full with letters and icons.</summary>
    private sealed class Page(int number)
    {
        private const int Gap = 2;
        private readonly Texture texture = new($"atlas {number}", PageSize, PageSize);
        private readonly List<(int Y, int Height, int Used)> shelves = [];
        private int bottom;

        public bool TryPlace(int width, int height, ReadOnlySpan<byte> pixels, out AtlasPlace place)
        {
            var (w, h) = (width + Gap, height + Gap);
            var best = -1;
            for (var i = 0; i < shelves.Count; i++)
                if (shelves[i].Height >= h && shelves[i].Height <= h + 8 + h / 4 && shelves[i].Used + w <= PageSize && (best < 0 || shelves[i].Height < shelves[best].Height)) best = i;
            if (best < 0)
            {
                if (bottom + h > PageSize || w > PageSize) { place = default; return false; }
                best = shelves.Count;
                shelves.Add((bottom, (h + 7) / 8 * 8, 0));
                bottom += shelves[best].Height;
                if (bottom > PageSize) { shelves.RemoveAt(best); bottom -= (h + 7) / 8 * 8; place = default; return false; }
            }
            var (y, shelfHeight, x) = shelves[best];
            shelves[best] = (y, shelfHeight, x + w);
            for (var row = 0; row < height; row++)
                pixels.Slice(row * width * 4, width * 4).CopyTo(texture.Pixels.AsSpan(((y + row) * PageSize + x) * 4));
            texture.MarkChanged(x, y, width, height);
            const float Size = PageSize;
            place = new AtlasPlace(texture, new Box(x / Size, y / Size, width / Size, height / Size));
            return true;
        }
    }
}
