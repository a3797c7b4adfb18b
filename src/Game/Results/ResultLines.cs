namespace Vortan.Game.Results;

internal static class ResultLines
{
    private const int Width = 1024,
        NameAt = 36,
        NumberAt = 428;

    /// <summary>Digits reach less far down than letters: in the middle of a line they would seem to float.</summary>
    private const float Lower = .04f;

    /// <summary>The name of a gain, and its number beside it.</summary>
    public static Image ResultLine(this UiKit ui, Phrase name, Component number, int height)
    {
        var words = ui.Label(name, Style.Cell, Tint.White, NumberAt - NameAt - 12);
        var (letters, digits) = (words.Owner.Rect.Height, number.Owner.Rect.Height);
        return ui.Surface(
            Surfaces.Glass(),
            Width,
            height,
            UiKit.TopLeft(words, NameAt, (height - letters) / 2),
            UiKit.TopLeft(number, NumberAt, (height - digits) / 2 + Lower * digits)
        );
    }
}
