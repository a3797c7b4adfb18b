using SkiaSharp;
using Vortan.Engine.Drawing;
using Vortan.Look;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>The material of a line on clothes. Each ink is a channel of the picture, so a second costume can recolour it.</summary>
public enum Ink
{
    Fold = 0xFF0000,
    Pale = 0x00FF00,
    Accent = 0x0000FF,
}

/// <summary>
/// Folds, seams and patterns, drawn on the clothes of one fighter: from the front, as seen in the bind pose. Only folds differ between
/// left and right.
/// Places are metres from the ground and from the middle. Hanging cloth has a strip of its own below the body.
/// </summary>
public sealed class ClothesPicture
{
    private const int Width = 512,
        Height = 1024;

    /// <summary>The part of the picture that shows the body; the rest belongs to hanging cloth.</summary>
    private const float BodyShare = .78f;
    private const float Reach = .60f,
        Top = 1.56f,
        Bottom = .30f;

    private readonly SKCanvas canvas;
    private readonly Rig rig;

    private ClothesPicture(SKCanvas canvas, Rig rig)
    {
        (this.canvas, this.rig) = (canvas, rig);
        canvas.Scale(Width / (Reach * Size), -Height * BodyShare / ((Top - Bottom) * Size));
        canvas.Translate(0, -Top * Size);
    }

    /// <summary>Length factor of this fighter.</summary>
    public float Size => rig.Proportions.Height;
    public Vector2 Shoulder => Joint(Side.Left.Arm1);
    public Vector2 Elbow => Joint(Side.Left.Arm2);
    public Vector2 Hip => Joint(Side.Left.Leg1);
    public Vector2 Knee => Joint(Side.Left.Leg2);
    public Vector2 Ankle => Joint(Side.Left.Foot);
    public Vector2 Chest => Joint(Rig.Chest);
    public Vector2 Waist => Joint(Rig.Spine1);

    public static Texture Draw(string name, Rig rig, IReadOnlyCollection<Action<ClothesPicture>> patterns)
    {
        var pixels = DrawHalf(Side.Left, rig, patterns);
        // Both halves share all but their folds: those of the right one lie in the fourth channel.
        var right = DrawHalf(Side.Right, rig, patterns);
        for (var i = 0; i < pixels.Length; i += 4)
            pixels[i + 3] = right[i];
        return new Texture(name, Width, Height, pixels) { Mipmaps = true, IsStill = true };
    }

    private static byte[] DrawHalf(Side side, Rig rig, IEnumerable<Action<ClothesPicture>> patterns)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Black);
            var picture = new ClothesPicture(canvas, rig);
            picture.DrawFolds(side);
            picture.DrawPleats();
            foreach (var pattern in patterns)
                pattern(picture);
        }
        return bitmap.GetPixelSpan().ToArray();
    }

    /// <summary>Where a point of the body lies in the picture; x keeps its sign, the shader drops it.</summary>
    public static Vector2 Place(Vector3 point, float height) =>
        new(point.X / (Reach * height), Math.Clamp((Top - point.Y / height) / (Top - Bottom), 0, 1) * BodyShare);

    /// <summary>A piece of hanging cloth: share of its width, share of its length.</summary>
    public static Vector2 PlaceOnDrape(float across, float down) => new(across, Mix(BodyShare + .01f, .995f, down));

    // ---- what tailors do ----

    /// <summary>A fold that begins wide where cloth is held, and runs out.</summary>
    private void Pull(Vector2 from, Vector2 to, float width, float bow)
    {
        var way = to - from;
        var side = new Vector2(-way.Y, way.X);
        var (half, middle) = (Vector2.Normalize(side) * width * Size / 2, (from + to) / 2 + side * bow);
        using var path = Shapes.Build(pen =>
        {
            pen.MoveTo(from.X - half.X, from.Y - half.Y);
            pen.QuadTo(middle.X - half.X * .7f, middle.Y - half.Y * .7f, to.X, to.Y);
            pen.QuadTo(middle.X + half.X * .7f, middle.Y + half.Y * .7f, from.X + half.X, from.Y + half.Y);
        });
        using var paint = Paint(Ink.Fold, 190);
        canvas.DrawPath(path, paint);
    }

    public void Line(Ink ink, float width, params Vector2[] points)
    {
        using var path = Shapes.Build(pen =>
        {
            pen.MoveTo(points[0].X, points[0].Y);
            foreach (var point in points[1..])
                pen.LineTo(point.X, point.Y);
        });
        using var paint = Paint(ink);
        (paint.Style, paint.StrokeWidth, paint.StrokeJoin, paint.StrokeCap) = (
            SKPaintStyle.Stroke,
            width * Size,
            SKStrokeJoin.Round,
            SKStrokeCap.Round
        );
        canvas.DrawPath(path, paint);
    }

    /// <summary>A row of stitches.</summary>
    public void Stitches(Ink ink, Vector2 from, Vector2 to, int count = 9)
    {
        for (var i = 0; i < count; i++)
            Line(ink, .0035f, Vector2.Lerp(from, to, (i + .15f) / count), Vector2.Lerp(from, to, (i + .70f) / count));
    }

    /// <summary>An outline on a field from -1 to 1, y downwards.</summary>
    public void Shape(Ink ink, string svg, Vector2 centre, float size, float turn = 0, byte strength = 255)
    {
        using var path = SKPath.ParseSvgPathData(svg);
        using var paint = Paint(ink, strength);
        canvas.Save();
        canvas.Translate(centre.X, centre.Y);
        canvas.Scale(size * Size, -size * Size);
        canvas.RotateDegrees(turn);
        canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    /// <summary>The same outline in rows over a field whose corners are given; every other row is shifted by half a step.</summary>
    public void Field(Ink ink, string svg, Vector2 from, Vector2 to, int columns, int rows, float size, byte strength = 255)
    {
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
            Shape(
                ink,
                svg,
                new Vector2(
                    from.X + (to.X - from.X) * (column + .25f + row % 2 * .5f) / columns,
                    from.Y + (to.Y - from.Y) * (row + .5f) / rows
                ),
                size,
                strength: strength
            );
    }

    /// <summary>What a hard fight leaves.</summary>
    public void Tear()
    {
        foreach (
            var (place, size, turn) in ((Vector2, float, float)[])
                [
                    (Chest + new Vector2(.105f, .000f) * Size, .105f, 42),
                    (Waist + new Vector2(.055f, .070f) * Size, .070f, -24),
                    (Vector2.Lerp(Hip, Knee, .42f) + new Vector2(.020f, 0) * Size, .088f, 30),
                    (Knee + new Vector2(-.005f, .020f) * Size, .060f, -12),
                    (Vector2.Lerp(Shoulder, Elbow, .5f), .070f, -20),
                    (Vector2.Lerp(Knee, Ankle, .45f), .056f, 35),
                ]
        )
        {
            // Three parallel lines, as claws or splinters leave them. Threads show in dark cloth, shadow in light cloth.
            var beside = Vector2.Transform(new Vector2(0, size * .42f * Size), Matrix3x2.CreateRotation(-turn * Degree));
            for (var i = -1; i <= 1; i++)
                foreach (var (ink, strength) in ((Ink, byte)[])[(Ink.Pale, 215), (Ink.Fold, 150)])
                    Shape(ink, Motifs.Gash, place + beside * i, size * (1 - .25f * i * i), turn, strength);
        }
        OnDrape(() =>
        {
            using var paint = Paint(Ink.Fold);
            foreach (var (x, width) in ((float, float)[])[(.22f, .05f), (.57f, .07f), (.83f, .04f)])
            {
                using var cut = SKPath.ParseSvgPathData(
                    $"M {x - width} 1 L {x - width * .3f} .72 L {x + width * .1f} .86 L {x + width * .4f} .60 L {x + width} 1 Z"
                );
                canvas.DrawPath(cut, paint);
            }
        });
    }

    /// <summary>Stiff cloth has neither folds nor seams: clears what has been drawn so far. On bright coats it would look like scratches.</summary>
    public void Smooth()
    {
        using var plain = new SKPaint { Color = SKColors.Black };
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawRect(0, 0, Width, Height * BodyShare, plain);
        canvas.Restore();
    }

    /// <summary>Level lines around the body.</summary>
    public void Stripes(Ink ink, float fromHeight, float toHeight, int count, float width, float reach = .26f, float from = 0)
    {
        for (var i = 0; i < count; i++)
        {
            var y = fromHeight + (toHeight - fromHeight) * i / Math.Max(1, count - 1);
            Line(ink, width, new Vector2(from * Size, y), new Vector2(reach * Size, y));
        }
    }

    private static SKPaint Paint(Ink ink, byte strength = 255)
    {
        var color = (uint)ink;
        byte Channel(int shift) => (byte)((color >> shift & 255) * strength / 255);
        return new SKPaint
        {
            IsAntialias = true,
            BlendMode = SKBlendMode.Lighten,
            Color = new SKColor(Channel(16), Channel(8), Channel(0)),
        };
    }

    private Vector2 Joint(int bone) => new(rig.BindPosition(bone).X, rig.BindPosition(bone).Y);

    /// <summary>
    /// Thick cloth hides the body below. It shows only where it is held, and from there its folds run out into plain cloth. Lines in the
    /// middle of a chest, or the same ones on both halves, would be read as its muscles.
    /// </summary>
    private void DrawFolds(Side side)
    {
        var s = Size;
        Vector2 At(Vector2 joint, float x, float y) => joint + new Vector2(x, y) * s;
        var along = Vector2.Normalize(Elbow - Shoulder);
        var across = new Vector2(-along.Y, along.X);
        Vector2 OnArm(Vector2 joint, float down, float outwards) => joint + (along * down + across * outwards) * s;

        if (side == Side.Left)
        {
            // from the armpit
            Pull(At(Shoulder, -.012f, -.105f), At(Shoulder, -.088f, -.070f), .017f, -.14f);
            Pull(At(Shoulder, -.014f, -.125f), At(Shoulder, -.064f, -.172f), .015f, .16f);
            // gathered by the belt
            Pull(At(Waist, .048f, -.012f), At(Waist, .062f, .082f), .014f, .08f);
            Pull(At(Waist, .112f, -.012f), At(Waist, .094f, .124f), .018f, -.10f);
            // sleeves: below the shoulder. On the elbow itself, a bent arm would crumple them into a stain.
            Pull(OnArm(Shoulder, .062f, -.062f), OnArm(Shoulder, .112f, .014f), .016f, -.16f);
        }
        else
        {
            Pull(At(Shoulder, -.012f, -.112f), At(Shoulder, -.104f, -.118f), .018f, .14f);
            Pull(At(Shoulder, -.018f, -.136f), At(Shoulder, -.046f, -.226f), .016f, .10f);
            Pull(At(Waist, .080f, -.012f), At(Waist, .070f, .104f), .017f, -.08f);
            Pull(At(Waist, .124f, -.006f), At(Waist, .122f, .070f), .014f, .10f);
            Pull(OnArm(Elbow, .092f, -.050f), OnArm(Elbow, .124f, .000f), .013f, .12f);
        }
        // trousers: from the crotch, behind the knee, above the boots
        var turn = side == Side.Left ? 0 : .012f;
        Pull(At(Hip, -.086f, -.058f), At(Hip, .024f, -.018f - turn), .018f, -.12f);
        Pull(At(Hip, -.084f, -.082f - turn), At(Hip, -.004f, -.112f - turn), .016f, .14f);
        Pull(At(Knee, .064f, .020f + turn), At(Knee, -.026f, .050f), .018f, .14f);
        Pull(At(Knee, -.062f, .004f - turn), At(Knee, .030f, -.022f), .018f, -.14f);
        Pull(At(Knee, .064f, -.128f + turn), At(Knee, -.020f, -.150f), .017f, -.14f);
        Pull(At(Knee, -.058f, -.158f), At(Knee, .012f, -.176f - turn), .015f, .14f);
    }

    /// <summary>Hanging cloth falls in long folds that begin under the belt.</summary>
    private void DrawPleats() =>
        OnDrape(() =>
        {
            foreach (var (x, length) in ((float, float)[])[(.10f, .86f), (.30f, .62f), (.48f, .90f), (.68f, .56f), (.86f, .80f)])
            {
                using var path = SKPath.ParseSvgPathData(
                    $"M {x} 0 Q {x + .045f} {length * .5f} {x + .012f} {length} Q {x - .012f} {length * .5f} {x} 0 Z"
                );
                using var paint = Paint(Ink.Fold, 170);
                canvas.DrawPath(path, paint);
            }
        });

    /// <summary>The same outline again and again along the lower edge of hanging cloth. Its height is a share of the cloth's length.</summary>
    public void Hem(Ink ink, string svg, int count, float height = .08f, float level = .80f) =>
        OnDrape(() =>
        {
            using var path = SKPath.ParseSvgPathData(svg);
            using var paint = Paint(ink);
            for (var i = 0; i < count; i++)
            {
                canvas.Save();
                canvas.Translate((i + .5f) / count, level);
                canvas.Scale(.42f / count, height);
                canvas.DrawPath(path, paint);
                canvas.Restore();
            }
        });

    /// <summary>Broad crossing bars on hanging cloth, and a thin line next to each.</summary>
    public void Plaid(int count, int rows = 3)
    {
        void Bar(Ink ink, byte strength, SKRect place)
        {
            using var paint = Paint(ink, strength);
            canvas.DrawRect(place, paint);
        }
        OnDrape(() =>
        {
            for (var i = 0; i < count; i++)
            {
                Bar(Ink.Fold, 200, SKRect.Create((i + .1f) / count, 0, .38f / count, 1));
                Bar(Ink.Pale, 200, SKRect.Create((i + .72f) / count, 0, .08f / count, 1));
            }
            for (var i = 0; i < rows; i++)
            {
                Bar(Ink.Fold, 200, SKRect.Create(0, (i + .1f) / rows, 1, .38f / rows));
                Bar(Ink.Pale, 200, SKRect.Create(0, (i + .72f) / rows, 1, .08f / rows));
            }
        });
    }

    /// <summary>Upright stripes down a trouser leg. On its inner side, which looks away from the picture, one would be a blot.</summary>
    public void LegStripes(Ink ink, int count, float width, float toHeight)
    {
        for (var i = 0; i < count; i++)
        {
            var x = Mix(-.040f, .085f, i / (count - 1f)) * Size;
            var (top, knee) = (Hip + new Vector2(x, -.04f * Size), new Vector2(Knee.X + x * .9f, Knee.Y));
            // One that ends above the knee keeps its way.
            var share = MathF.Min(1, (top.Y - toHeight) / (top.Y - knee.Y));
            Line(ink, width, top, new Vector2(Mix(top.X, knee.X, share), toHeight));
        }
    }

    private void OnDrape(Action draw)
    {
        canvas.Save();
        canvas.SetMatrix(SKMatrix.CreateScaleTranslation(Width, Height * (.985f - BodyShare), 0, Height * (BodyShare + .01f)));
        draw();
        canvas.Restore();
    }
}
