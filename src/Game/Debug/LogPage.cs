using System.Globalization;

namespace Vortan.Game.Debug;

/// <summary>A developers' page with tools and a log below them, newest lines first.</summary>
public abstract class LogPage(PageFrame frame, Text log) : MenuPage(frame)
{
    private const int MostLetters = 50_000;
    private const float Width = 984;

    /// <summary>The view belongs into the page, the text into its constructor.</summary>
    protected static (ScrollView View, Text Lines) Log(UiKit ui, float height)
    {
        var lines = ui.Paragraph("", Width, new TextStyle(26, 600), Tint.White);
        return (ui.Scroll(1024, height, 0, lines), lines);
    }

    protected static ButtonExpansion Tool(UiKit ui, string words, Action press, float width = 328)
    {
        var button = ui.Button(words, ButtonLook.Light, width, 96);
        button.onClick += press;
        return button;
    }

    protected void Write(string line)
    {
        Replace(string.Create(CultureInfo.InvariantCulture, $"{World.Clock.Time:##0.00}:{line}\n{log.Content}"));
    }

    protected void Replace(string all)
    {
        log.Content = all.Length > MostLetters ? all[..MostLetters] : all;
        log.Owner.Rect.Height = log.PreferredHeight(Width);
    }
}
