using Vortan.Engine.Drawing;
using Vortan.Engine.UI;

namespace Vortan.Engine.Text;

/// <summary>
/// Words on the screen. They are centred on their capitals, not on a line box, so that they sit in the middle of a
/// button to the eye.
/// </summary>
public class Text : Graphic
{
    private TextLayout? layout;
    private Vector2 layoutArea;
    private float canvasScale = 1,
        shrink = 1;

    public string Content
    {
        get;
        set
        {
            value ??= "";
            if (field != value)
            {
                field = value;
                Renew();
                OnWords();
            }
        }
    } = "";
    public required TextStyle Style
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Renew();
            }
        }
    }
    public Align Align
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    }

    /// <summary>0 at the top, 0.5 in the middle, 1 at the bottom of the rectangle.</summary>
    public float VerticalAlign
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    } = .5f;
    public Overflow Overflow
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    } = Overflow.Fit;
    public bool IsRich
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    } = true;

    /// <summary>How large whatever the words stand on lies on its page. Letters are made in that size, so that they stay sharp.</summary>
    public float Enlarged
    {
        get;
        set => Redraw(ref field, value);
    } = 1;

    private float pixelScale => canvasScale * Enlarged;

    /// <summary>Draws only the letters before this index of <see cref="Content"/>, for words that appear one by one. Lines stay as they are.</summary>
    public int VisibleEnd
    {
        get;
        set => Redraw(ref field, value);
    } = int.MaxValue;

    /// <summary>Known at once after the text was set, without a rectangle's limit.</summary>
    public Vector2 PreferredSize
    {
        get
        {
            var free = Make(float.MaxValue);
            return new Vector2(free.Width, free.Height);
        }
    }

    public float PreferredHeight(float width) => Make(width).Height;

    /// <summary>Where each line begins in <see cref="Content"/>, as laid out now.</summary>
    public IReadOnlyList<int> LineStarts => [.. Layout(Owner.Rect.Size).Lines.Select(l => l.Start)];

    /// <summary>What the capitals of each line cover as laid out now, in the rectangle's coordinates.</summary>
    public IReadOnlyList<Box> Lines
    {
        get
        {
            var (area, text) = (Owner.Rect.Box, Layout(Owner.Rect.Size));
            return
            [
                .. text.Lines.Select(line => new Box(
                    Left(area, line),
                    Top(area, text) - line.Baseline * shrink,
                    line.Width * shrink,
                    text.CapHeight * shrink
                )),
            ];
        }
    }

    /// <summary>A word is longer than its line.</summary>
    public bool BreaksWord => Layout(Owner.Rect.Size).HasBrokenWord;

    /// <summary>What is left of the style's size so that the words fit.</summary>
    public float Shrink
    {
        get
        {
            Layout(Owner.Rect.Size);
            return shrink;
        }
    }

    internal override bool IsPixelExact => true;
    internal override bool StaysInside => Overflow == Overflow.Fit && base.StaysInside;

    internal override void SetPixelScale(float scale)
    {
        if (canvasScale != scale)
        {
            canvasScale = scale;
            MarkMesh();
        }
    }

    /// <summary>Where the gap before a character lies, in the rectangle's coordinates, on the foot of its line.</summary>
    public Vector2 PlaceOf(int index)
    {
        var text = Layout(Owner.Rect.Size);
        var at = text.Lines.Count - 1;
        while (at > 0 && text.Lines[at].Start > index)
            at--;
        var line = text.Lines[at];
        var x = line.WidthWithSpaces;
        foreach (var letter in line.Letters)
            if (letter.Index >= index)
            {
                x = letter.X;
                break;
            }
        var area = Owner.Rect.Box;
        return new(Left(area, line) + x * shrink, Top(area, text) - line.Baseline * shrink);
    }

    /// <summary>The gap between characters that is nearest to a place in the rectangle.</summary>
    public int IndexAt(Vector2 place)
    {
        var text = Layout(Owner.Rect.Size);
        var (best, found) = (float.MaxValue, 0);
        for (var index = 0; index <= Content.Length; index++)
        {
            var way = PlaceOf(index) - place;
            var distance = MathF.Abs(way.X) + 4 * Math.Max(0, MathF.Abs(way.Y) - text.CapHeight * shrink);
            if (distance < best)
                (best, found) = (distance, index);
        }
        return found;
    }

    /// <summary>Other words stand here now.</summary>
    protected virtual void OnWords() { }

    private void Renew()
    {
        layout = null;
        if (IsAttached)
            MarkMesh();
    }

    /// <summary>The lines stay as they are, and only their picture is another.</summary>
    private void Redraw<T>(ref T now, T value)
        where T : struct, IEquatable<T>
    {
        if (now.Equals(value))
            return;
        now = value;
        if (IsAttached)
            MarkMesh();
    }

    private TextLayout Make(float width) =>
        Align == Align.Center ? TextLayout.MakeEven(Content, Style, width, IsRich) : TextLayout.Make(Content, Style, width, IsRich);

    private TextLayout Layout(Vector2 area)
    {
        if (layout != null && layoutArea == area)
            return layout;
        (layoutArea, shrink) = (area, 1);
        if (Overflow != Overflow.Fit)
            return layout = Make(Overflow == Overflow.Free ? float.MaxValue : area.X);

        layout = Make(float.MaxValue);
        if (layout.Width <= area.X)
            return layout;
        // First narrower letters on one line, then more lines, then whatever makes it fit.
        if (layout.Width * .8f <= area.X || area.Y < Style.Size * 1.9f)
        {
            shrink = area.X / layout.Width;
            return layout;
        }
        for (shrink = 1; ; shrink *= .92f)
        {
            layout = Make(area.X / shrink);
            // A whole word in smaller letters reads better than its halves.
            if (layout.HasBrokenWord && shrink > .7f)
                continue;
            if ((layout.Height * shrink <= area.Y + Style.Size * .3f && layout.Width * shrink <= area.X + .5f) || shrink < .4f)
                return layout;
        }
    }

    protected override void Build(UiMesh mesh, Box area, AtlasSet atlas)
    {
        if (Content.Length == 0 || area.Width <= 0)
            return;
        var glyphs = GlyphCache.Of(World);
        var text = Layout(area.Size);
        var layers = 0;
        // Each layer lies below all letters of the next.
        if (Style.Shadow != default)
        {
            Letters(mesh, area, text, glyphs, atlas, Style.Outline, Style.Shadow * new Vector2(1, -1), Style.ShadowColor);
            layers++;
        }
        if (Style.Outline > 0)
        {
            Letters(mesh, area, text, glyphs, atlas, Style.Outline, default, Style.OutlineColor);
            layers++;
        }
        Letters(mesh, area, text, glyphs, atlas, 0, default, null);
        mesh.Layers = layers + 1;
    }

    // Letters already have their colours: an outline keeps its own whatever the text's is.
    private protected override void Paint(UiMesh mesh) { }

    private float Top(Box area, TextLayout text) => area.Y + area.Height - (area.Height - text.Height * shrink) * VerticalAlign;

    private float Left(Box area, TextLayout.Line line)
    {
        var free = area.Width - line.Width * shrink;
        return area.X
            + Align switch
            {
                Align.Left => 0,
                Align.Center => free / 2,
                _ => free,
            };
    }

    private void Letters(
        UiMesh mesh,
        Box area,
        TextLayout text,
        GlyphCache glyphs,
        AtlasSet atlas,
        float outline,
        Vector2 shift,
        Color? below
    )
    {
        var scale = shrink * pixelScale;
        var top = Top(area, text) + shift.Y;
        var plain = (below is { } layer ? layer.WithAlpha(layer.A * Color.A) : Color).Packed;
        foreach (var line in text.Lines)
        {
            var left = (Left(area, line) - Style.Lean * text.CapHeight * shrink / 2 + shift.X) * pixelScale;
            var baseline = MathF.Round((top - line.Baseline * shrink) * pixelScale);
            foreach (var letter in line.Letters)
            {
                if (letter.IsSpace || letter.Index >= VisibleEnd)
                    continue;
                if (letter.Picture is { } picture)
                {
                    if (below == null)
                        Picture(picture, new(left / pixelScale + letter.X * shrink, baseline / pixelScale), letter.Size * shrink);
                    continue;
                }
                var color = below == null && letter.Color is { } own ? own.WithAlpha(own.A * Color.A).Packed : plain;
                var pen = left + letter.X * scale;
                var quarter = (int)MathF.Round(pen * GlyphCache.Phases);
                var phase = quarter & (GlyphCache.Phases - 1);
                var glyph = glyphs.Get(letter.Typeface!, letter.Glyph, letter.Size * scale, Style.Lean, outline * pixelScale, phase);
                if (glyph.Width == 0)
                    continue;
                var x = (quarter - phase) / GlyphCache.Phases + glyph.Left;
                mesh.Quad(
                    glyph.Place.Texture,
                    new Box(x / pixelScale, (baseline + glyph.Bottom) / pixelScale, glyph.Width / pixelScale, glyph.Height / pixelScale),
                    glyph.Place.Uv,
                    color
                );
            }
        }

        // A little larger than the capitals, and in their middle.
        void Picture(Sprite sprite, Vector2 pen, float size)
        {
            var place = atlas.Place(sprite.Texture, sprite.Texture.Height / (size * pixelScale));
            var foot = pen.Y + text.CapHeight * shrink / 2 - size / 2;
            mesh.Quad(
                place.Texture,
                new Box(pen.X, foot, size, size),
                Image.Inner(place.Uv, sprite),
                Color.White.WithAlpha(Color.A).Packed
            );
        }
    }
}
