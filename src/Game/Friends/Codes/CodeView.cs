using Vortan.Engine.Drawing;

namespace Vortan.Game.Friends;

/// <summary>A code on white paper, with the game's kite in its middle.</summary>
public sealed class CodeView : Component
{
    /// <summary>The code brings its own white rim, which the paper continues.</summary>
    private const float Margin = 24;

    private string? shown;

    public required LiveImage Code { get; init; }

    public static CodeView Make(UiKit ui, int size)
    {
        var code = ui.Node("code", size - Margin * 2, size - Margin * 2).Add(new LiveImage());
        var sign = (int)(size * .15f);
        var logo = ui.Surface(Surfaces.Facts(12), sign + 16, sign + 16, UiKit.At(ui.Icon("kite", sign, Tint.Lime, Tint.Coral), .5f, .5f));
        var paper = ui.Surface(Surfaces.Paper(), size, size, UiKit.At(code, .5f, .5f), UiKit.At(logo, .5f, .5f));
        return paper.Owner.Add(new CodeView { Code = code });
    }

    public void Show(string text)
    {
        if (text != shown)
            Code.Source = QRCodeManager.Create(shown = text);
    }

    /// <summary>The same as a picture that leaves the game: the paper lies on a sky.</summary>
    public static Texture Card(SharedCode shown)
    {
        const int Module = 16,
            Sky = 120;
        var code = QRCodeManager.Create(shown.Text, Module);
        var (size, middle, sign) = (code.Width + Sky * 2, code.Width / 2f + Sky, code.Width * .15f);
        using var painter = new Painter(size, size);
        painter.Backdrop((0, shown.Sky.Top), (1, shown.Sky.Bottom));
        painter.Fill(Shapes.Kite(Shapes.Area(Sky / 2, Sky / 2, size - Sky, size - Sky), Sky / 2), Tint.White);
        painter.Picture(code, Shapes.Area(Sky, Sky, code.Width, code.Width));
        painter.Disc(middle, middle, sign * .62f, Tint.White);
        painter.Icon("kite", middle, middle, sign, Tint.Lime, Tint.Coral);
        return painter.ToTexture("code card");
    }
}
