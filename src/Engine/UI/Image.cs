using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

public enum ImageType
{
    Simple,
    Sliced,
    Tiled,
    Filled,
}

public enum FillMethod
{
    Horizontal,
    Vertical,
    Radial360,
}

/// <summary>A picture, or a plain colour without one.</summary>
public class Image : Graphic
{
    /// <summary>A shade as narrow as this shows nothing that could be stretched out of shape.</summary>
    private const float FewColumns = 16;

    private Sprite? sprite;
    private float fillAmount = 1,
        pixelScale = 1;
    private ImageType type;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite != value)
            {
                sprite = value;
                MarkMesh();
            }
        }
    }
    public ImageType Type
    {
        get => type;
        set
        {
            if (type != value)
            {
                type = value;
                MarkMesh();
            }
        }
    }

    /// <summary>Shown part of a filled picture, 0..1.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (fillAmount != value)
            {
                fillAmount = value;
                MarkMesh();
            }
        }
    }
    public FillMethod FillMethod
    {
        get;
        set
        {
            field = value;
            MarkMesh();
        }
    }

    /// <summary>Filled from the right or the top.</summary>
    public bool FillsBackwards
    {
        get;
        set
        {
            field = value;
            MarkMesh();
        }
    }

    /// <summary>How far a horizontal fill's end leans, as a share of the height.</summary>
    public float FillLean
    {
        get;
        set
        {
            field = value;
            MarkMesh();
        }
    }
    public bool FillCenter
    {
        get;
        set
        {
            field = value;
            MarkMesh();
        }
    } = true;

    /// <summary>Fills the rectangle and cuts what does not fit.</summary>
    public bool CoversArea
    {
        get;
        set
        {
            field = value;
            MarkMesh();
        }
    }

    /// <summary>In a wide window, grounds, shades and masks as wide as the page are widened to the window's edges. This one stays as it is.</summary>
    public bool KeepsWidth
    {
        get;
        set
        {
            field = value;
            MarkMesh();
        }
    }

    /// <summary>Gives the rectangle the picture's own size.</summary>
    public void SetNativeSize()
    {
        if (sprite != null)
            Owner.Rect.Size = sprite.Size;
    }

    internal override bool GoesOn =>
        !KeepsWidth
        && Type != ImageType.Filled
        && (sprite == null || CoversArea || sprite.Border != default || sprite.Size.X <= FewColumns);

    protected override void Build(UiMesh mesh, Box area, AtlasSet atlas)
    {
        const uint White = uint.MaxValue;
        if (sprite == null)
        {
            var white = atlas.White;
            var middle = new Box(white.Uv.Center.X, white.Uv.Center.Y, 0, 0);
            if (Type == ImageType.Filled && FillMethod == FillMethod.Radial360)
            {
                Pie(mesh, white.Texture, area, middle);
                return;
            }
            if (Type == ImageType.Filled)
                area = FilledPart(area);
            mesh.Quad(white.Texture, area, middle, White);
            return;
        }
        var place = atlas.Place(sprite.Texture, Shrink(sprite, area));
        var uv = Inner(place.Uv, sprite);
        if (CoversArea)
            uv = Cover(uv, sprite.Size, area.Size);
        var hang = sprite.Overhang / sprite.PixelsPerUnit;
        if (Type != ImageType.Sliced && sprite.Border != default && hang != default)
            hang = default;
        area = new Box(area.X - hang.X, area.Y - hang.Y, area.Width + hang.X + hang.Z, area.Height + hang.Y + hang.W);
        switch (Type)
        {
            case ImageType.Sliced when sprite.Border != default:
                Slices(mesh, place.Texture, area, uv, sprite);
                break;
            case ImageType.Tiled:
                Tiles(mesh, place.Texture, area, uv, sprite.Size);
                break;
            case ImageType.Filled when FillMethod == FillMethod.Radial360:
                Pie(mesh, place.Texture, area, uv);
                break;
            case ImageType.Filled when FillLean != 0:
                Leaning(mesh, place.Texture, area, uv);
                break;
            case ImageType.Filled:
                var part = FilledPart(area);
                var (x, y) = ((part.X - area.X) / area.Width, 1 - (part.Y - area.Y + part.Height) / area.Height);
                mesh.Quad(
                    place.Texture,
                    part,
                    new Box(
                        uv.X + uv.Width * x,
                        uv.Y + uv.Height * y,
                        uv.Width * part.Width / area.Width,
                        uv.Height * part.Height / area.Height
                    ),
                    White
                );
                break;
            default:
                mesh.Quad(place.Texture, area, uv, White);
                break;
        }
    }

    internal override void SetPixelScale(float scale)
    {
        if (pixelScale != scale)
        {
            pixelScale = scale;
            MarkMesh();
        }
    }

    /// <summary>Texels of the picture for one pixel of the window.</summary>
    private float Shrink(Sprite sprite, Box area)
    {
        var stretch =
            sprite.Border != default || Type == ImageType.Tiled ? 1 : Math.Max(area.Width / sprite.Size.X, area.Height / sprite.Size.Y);
        return sprite.PixelsPerUnit / Math.Max(1e-3f, stretch * pixelScale);
    }

    /// <summary>The sprite's own rectangle inside its texture's place.</summary>
    internal static Box Inner(Box uv, Sprite sprite)
    {
        var (w, h) = (uv.Width / sprite.Texture.Width, uv.Height / sprite.Texture.Height);
        return new Box(uv.X + sprite.Area.X * w, uv.Y + sprite.Area.Y * h, sprite.Area.Width * w, sprite.Area.Height * h);
    }

    private static Box Cover(Box uv, Vector2 size, Vector2 area)
    {
        var scale = Math.Max(area.X / size.X, area.Y / size.Y);
        var (w, h) = (uv.Width * area.X / (size.X * scale), uv.Height * area.Y / (size.Y * scale));
        return new Box(uv.Center.X - w / 2, uv.Center.Y - h / 2, w, h);
    }

    private Box FilledPart(Box area) =>
        FillMethod == FillMethod.Vertical
            ? new Box(area.X, FillsBackwards ? area.Y + area.Height * (1 - fillAmount) : area.Y, area.Width, area.Height * fillAmount)
            : new Box(FillsBackwards ? area.X + area.Width * (1 - fillAmount) : area.X, area.Y, area.Width * fillAmount, area.Height);

    /// <summary>Corners keep their size, edges stretch along, the middle both ways.</summary>
    private void Slices(UiMesh mesh, Texture texture, Box area, Box uv, Sprite sprite)
    {
        var border = sprite.Border / sprite.PixelsPerUnit;
        // Too small an element shrinks its corners instead of folding them over.
        var (sx, sy) = (
            Math.Min(1, area.Width / Math.Max(border.X + border.Z, 1e-3f)),
            Math.Min(1, area.Height / Math.Max(border.Y + border.W, 1e-3f))
        );
        Span<float> x = [area.X, area.X + border.X * sx, area.X + area.Width - border.Z * sx, area.X + area.Width];
        Span<float> y = [area.Y, area.Y + border.Y * sy, area.Y + area.Height - border.W * sy, area.Y + area.Height];
        var (w, h) = (uv.Width / sprite.Area.Width, uv.Height / sprite.Area.Height);
        Span<float> u = [uv.X, uv.X + sprite.Border.X * w, uv.X + uv.Width - sprite.Border.Z * w, uv.X + uv.Width];
        Span<float> v = [uv.Y + uv.Height, uv.Y + uv.Height - sprite.Border.Y * h, uv.Y + sprite.Border.W * h, uv.Y];
        for (var row = 0; row < 3; row++)
        for (var column = 0; column < 3; column++)
        {
            if ((!FillCenter && row == 1 && column == 1) || x[column + 1] <= x[column] || y[row + 1] <= y[row])
                continue;
            mesh.Quad(
                texture,
                new Box(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]),
                new Box(u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]),
                uint.MaxValue
            );
        }
    }

    private static void Tiles(UiMesh mesh, Texture texture, Box area, Box uv, Vector2 tile)
    {
        for (var y = area.Y; y < area.Y + area.Height - .01f; y += tile.Y)
        for (var x = area.X; x < area.X + area.Width - .01f; x += tile.X)
        {
            var (w, h) = (Math.Min(tile.X, area.X + area.Width - x), Math.Min(tile.Y, area.Y + area.Height - y));
            var part = uv.Height * h / tile.Y;
            mesh.Quad(texture, new Box(x, y, w, h), new Box(uv.X, uv.Y + uv.Height - part, uv.Width * w / tile.X, part), uint.MaxValue);
        }
    }

    /// <summary>A gauge that leans at both ends like everything that can be pressed.</summary>
    private void Leaning(UiMesh mesh, Texture texture, Box area, Box uv)
    {
        var lean = area.Height * FillLean;
        var end = area.X + (area.Width - lean) * fillAmount;
        if (fillAmount <= 0)
            return;
        Vector2 Uv(Vector2 p) => new(uv.X + uv.Width * (p.X - area.X) / area.Width, uv.Y + uv.Height * (1 - (p.Y - area.Y) / area.Height));
        var first = mesh.Begin(texture, 4, 6);
        Span<Vector2> corners =
        [
            area.Min,
            new(end, area.Y),
            new(end + lean, area.Y + area.Height),
            new(area.X + lean, area.Y + area.Height),
        ];
        for (var i = 0; i < 4; i++)
            mesh.Vertices[first + i] = new UiVertex(corners[i], Uv(corners[i]), uint.MaxValue);
        mesh.Triangle(first, first + 1, first + 2);
        mesh.Triangle(first, first + 2, first + 3);
    }

    /// <summary>The part of the rectangle that a hand has passed which turns around its middle, with the clock from the top.</summary>
    private void Pie(UiMesh mesh, Texture texture, Box area, Box uv)
    {
        if (fillAmount <= 0 || area.Width <= 0 || area.Height <= 0)
            return;
        // The rectangle counts as a square from -1 to 1, so that its corners are at 45°.
        var corners = (int)MathF.Ceiling(fillAmount * 4 - .5f);
        var first = mesh.Begin(texture, corners + 3, (corners + 1) * 3);
        for (var i = 0; i < corners + 3; i++)
        {
            var place =
                i == 0 ? Vector2.Zero
                : i == 1 ? Edge(0)
                : i == corners + 2 ? Edge(fillAmount * MathF.Tau)
                : Edge((i - 1.5f) * MathF.PI / 2);
            var share = place / 2 + new Vector2(.5f);
            mesh.Vertices[first + i] = new UiVertex(
                area.Min + share * area.Size,
                uv.Min + new Vector2(share.X, 1 - share.Y) * uv.Size,
                uint.MaxValue
            );
            if (i > 1)
                mesh.Triangle(first, first + i, first + i - 1);
        }
    }

    /// <summary>Where a ray from the middle of the square leaves it.</summary>
    private static Vector2 Edge(float angle)
    {
        var way = new Vector2(MathF.Sin(angle), MathF.Cos(angle));
        return way / Math.Max(MathF.Abs(way.X), MathF.Abs(way.Y));
    }
}

/// <summary>Shows a picture that changes all the time, such as a film. Others lie together in atlases, where changes are dear.</summary>
public sealed class LiveImage : Graphic
{
    public Texture? Source
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Material = value == null ? null : new Material("UiTarget").Set("_Source", value);
                MarkMesh();
            }
        }
    }

    protected override void Build(UiMesh mesh, Box area, AtlasSet atlas)
    {
        if (Source != null)
            mesh.Quad(TargetImage.placeholder, area, new Box(0, 0, 1, 1), uint.MaxValue);
    }
}

/// <summary>Shows what a camera has drawn.</summary>
public sealed class TargetImage : Graphic
{
    internal static readonly Texture placeholder = new("render target", 1, 1);

    public RenderTarget? Source
    {
        get;
        set
        {
            field = value;
            Material = value == null ? null : new Material(Shader).Set("_Source", value);
        }
    }

    /// <summary>What shows the picture.</summary>
    public string Shader
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Source = Source;
        }
    } = "UiTarget";

    /// <summary>How much wider the picture is than its rectangle, in whose middle it stays.</summary>
    public float Spread
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                MarkMesh();
            }
        }
    } = 1;

    /// <summary>Units over which the picture fades out towards its lower edge.</summary>
    public float FadesBelow { get; init; }

    protected override void Build(UiMesh mesh, Box area, AtlasSet atlas)
    {
        if (Source == null)
            return;
        area = area.Widen(Spread);
        // The material brings the picture; a target's first row is at the bottom.
        var (edge, share) = (area.Min + new Vector2(0, FadesBelow), FadesBelow / area.Height);
        mesh.Quad(placeholder, Box.Between(edge, area.Max), new Box(0, 1, 1, share - 1), uint.MaxValue);
        if (FadesBelow > 0)
            mesh.Quad(placeholder, Box.Between(area.Min, new(area.Max.X, edge.Y)), new Box(0, share, 1, -share), uint.MaxValue);
    }

    private protected override void Paint(UiMesh mesh)
    {
        base.Paint(mesh);
        if (FadesBelow <= 0 || Source == null)
            return;
        foreach (ref var corner in mesh.Vertices[^4..^2])
            corner.Color = 0;
    }
}
