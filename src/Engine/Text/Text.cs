using SkiaSharp;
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
    private float layoutWidth, pixelScale = 1, shrink = 1;

    public string Content { get; set { value ??= ""; if (field != value) { field = value; Renew(); } } } = "";
    public required TextStyle Style { get; set { field = value; Renew(); } }
    public Align Align { get; set { field = value; Renew(); } }
    /// <summary>0 at the top, 0.5 in the middle, 1 at the bottom of the rectangle.</summary>
    public float VerticalAlign { get; set { field = value; Renew(); } } = .5f;
    public Overflow Overflow { get; set { field = value; Renew(); } } = Overflow.Fit;
    public bool IsRich { get; set { field = value; Renew(); } } = true;

    /// <summary>Known at once after the text was set, without a rectangle's limit.</summary>
    public Vector2 PreferredSize { get { var free = TextLayout.Make(Content, Style, float.MaxValue, IsRich, Sprites); return new Vector2(free.Width, free.Height); } }
    public float PreferredHeight(float width) => TextLayout.Make(Content, Style, width, IsRich, Sprites).Height;

    /// <summary>Index of the first character of each line as laid out now.</summary>
    public IReadOnlyList<int> LineStarts => [.. Layout(Owner.Rect.Width).Lines.Select(l => l.Start)];

    private IInlineSprites? Sprites => IsAttached ? World.FindService<IInlineSprites>() : null;

    internal override bool IsPixelExact => true;
    internal override void SetPixelScale(float scale) { if (pixelScale != scale) { pixelScale = scale; MarkMesh(); } }

    private void Renew()
    {
        layout = null;
        if (IsAttached) MarkMesh();
    }

    private TextLayout Layout(float width)
    {
        if (layout != null && layoutWidth == width) return layout;
        (layoutWidth, shrink) = (width, 1);
        if (Style == null) throw new InvalidOperationException($"{this} has no style.");
        if (Overflow != Overflow.Fit) return layout = TextLayout.Make(Content, Style, Overflow == Overflow.Free ? float.MaxValue : width, IsRich, Sprites);

        layout = TextLayout.Make(Content, Style, float.MaxValue, IsRich, Sprites);
        if (layout.Width <= width) return layout;
        // First narrower letters on one line, then more lines, then whatever makes it fit.
        if (layout.Width * .8f <= width || Owner.Rect.Height < Style.Size * 1.9f) { shrink = width / layout.Width; return layout; }
        for (shrink = 1; ; shrink *= .92f)
        {
            layout = TextLayout.Make(Content, Style, width / shrink, IsRich, Sprites);
            if ((layout.Height * shrink <= Owner.Rect.Height + Style.Size * .3f && layout.Width * shrink <= width + .5f) || shrink < .4f) return layout;
        }
    }

    protected override void Build(UiMesh mesh, Box area, AtlasSet atlas)
    {
        if (Content.Length == 0 || area.Width <= 0) return;
        var glyphs = GlyphCache.Of(World);
        var text = Layout(area.Width);
        // The outline of all letters lies below all letters.
        if (Style.Outline > 0) Letters(mesh, area, text, glyphs, atlas, Style.Outline);
        Letters(mesh, area, text, glyphs, atlas, 0);
    }

    private void Letters(UiMesh mesh, Box area, TextLayout text, GlyphCache glyphs, AtlasSet atlas, float outline)
    {
        var scale = shrink * pixelScale;
        var height = text.Height * shrink;
        var top = area.Y + area.Height - (area.Height - height) * VerticalAlign;
        for (var l = 0; l < text.Lines.Count; l++)
        {
            var line = text.Lines[l];
            var free = area.Width - line.Width * shrink;
            var left = area.X + Align switch { Align.Left => 0, Align.Center => free / 2, _ => free };
            left -= Style.Lean * text.CapHeight * shrink / 2;
            var baseline = MathF.Round((top - (text.CapHeight + l * text.LineHeight) * shrink) * pixelScale);
            foreach (var letter in line.Letters)
            {
                var color = outline > 0 ? Style.OutlineColor.Packed : letter.Color?.Packed ?? uint.MaxValue;
                var pen = left * pixelScale + letter.X * scale;
                if (letter.Sprite is { } sprite)
                {
                    if (outline > 0) continue;
                    var size = new Vector2(letter.Size * sprite.Size.X / Math.Max(1, sprite.Size.Y), letter.Size) * shrink;
                    mesh.Quad(atlas.Place(sprite.Texture).Texture, new Box(pen / pixelScale, baseline / pixelScale - size.Y * .13f, size.X, size.Y), atlas.Place(sprite.Texture).Uv, color);
                    continue;
                }
                using var font = new SKFont(letter.Typeface, letter.Size * scale) { SkewX = -Style.Lean, Hinting = SKFontHinting.None, Subpixel = true };
                var quarter = (int)MathF.Round(pen * GlyphCache.Phases);
                var phase = (quarter % GlyphCache.Phases + GlyphCache.Phases) % GlyphCache.Phases;
                var glyph = glyphs.Get(font, letter.Glyph, outline * pixelScale, phase);
                if (glyph.Width == 0) continue;
                var x = (quarter - phase) / GlyphCache.Phases + glyph.Left;
                mesh.Quad(glyph.Place.Texture, new Box(x / pixelScale, (baseline + glyph.Bottom) / pixelScale, glyph.Width / pixelScale, glyph.Height / pixelScale), glyph.Place.Uv, color);
            }
        }
    }
}
