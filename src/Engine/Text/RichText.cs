using System.Globalization;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Text;

/// <summary>A stretch of text of one look, or a small picture in the line. It begins at an index of the whole text, tags counted.</summary>
internal readonly record struct Run(string Text, int Start, Color? Color, float Scale, int? Weight, string? Sprite, int SpriteIndex);

/// <summary>
/// Reads &lt;color=#RRGGBB&gt;, &lt;size=40&gt;, &lt;b&gt; and &lt;sprite="name" index=0&gt;. What is not a known tag stays text.
/// </summary>
internal static class RichText
{
    /// <summary>Larger letters would take seconds and all memory to draw.</summary>
    private const float LeastScale = .1f,
        MostScale = 8;

    public static List<Run> Parse(string text, float size)
    {
        var runs = new List<Run>();
        if (!text.Contains('<'))
        {
            runs.Add(new Run(text, 0, null, 1, null, null, 0));
            return runs;
        }
        var looks = new Stack<(string Tag, Color? Color, float Scale, int? Weight)>();
        looks.Push(("", null, 1, null));
        var start = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] != '<')
                continue;
            var end = text.IndexOf('>', i);
            if (end < 0)
                break;
            var tag = text[(i + 1)..end];
            var look = looks.Peek();
            (string, Color?, float, int?)? next = null;
            Run? picture = null;
            if (tag == "b")
                next = ("b", look.Color, look.Scale, 900);
            else if (tag.StartsWith("color=") && ParseColor(tag[6..]) is { } color)
                next = ("color", color, look.Scale, look.Weight);
            else if (
                tag.StartsWith("size=")
                && float.TryParse(tag[5..].TrimEnd('%'), CultureInfo.InvariantCulture, out var number)
                && number / (tag.EndsWith('%') ? 100 : size) is >= LeastScale and <= MostScale and var scale
            )
                next = ("size", look.Color, scale, look.Weight);
            else if (tag.StartsWith("sprite="))
                picture = ParseSprite(tag, i, look.Color, look.Scale);
            else if (!(tag.Length > 1 && tag[0] == '/' && looks.Count > 1 && looks.Peek().Tag == tag[1..]))
                continue;

            if (i > start)
                runs.Add(new Run(text[start..i], start, look.Color, look.Scale, look.Weight, null, 0));
            if (next is { } pushed)
                looks.Push(pushed);
            else if (picture is { } run)
                runs.Add(run);
            else
                looks.Pop();
            start = end + 1;
            i = end;
        }
        var last = looks.Peek();
        if (start < text.Length)
            runs.Add(new Run(text[start..], start, last.Color, last.Scale, last.Weight, null, 0));
        return runs;
    }

    private static Color? ParseColor(string text) => Color.Parse(text.Trim('"'));

    private static Run ParseSprite(string tag, int start, Color? color, float scale)
    {
        var name = tag[7..].TrimStart('"');
        name = name[..(name.IndexOfAny(['"', ' ']) is >= 0 and var at ? at : name.Length)];
        var index = 0;
        foreach (var word in tag.Split(' ').Skip(1))
        {
            if (word.StartsWith("index="))
                int.TryParse(word.AsSpan(6), out index);
            if (word.StartsWith("color="))
                color = ParseColor(word[6..]);
        }
        return new Run("", start, color, scale, null, name, index);
    }
}
