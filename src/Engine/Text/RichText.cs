/*
 * Splits marked-up text into runs for TextLayout. Parse goes through it once with a stack of
 * looks: an opening tag pushes the current look with one thing changed, its closing tag pops it,
 * and the words between become a run with the look on top.
 */
using System.Globalization;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Text;

/// <summary>A stretch of text of one look. It begins at an index of the whole text, tags counted.</summary>
internal readonly record struct Run(string Text, int Start, Color? Color, float Scale, int? Weight, Sprite? Picture = null);

/// <summary>
/// Reads &lt;color=#RRGGBB&gt;, &lt;size=40&gt;, &lt;b&gt;, and &lt;emoji=NAME&gt; where the style has pictures. What is not a known tag stays text.
/// </summary>
internal static class RichText
{
    /// <summary>Larger letters would take seconds and all memory to draw.</summary>
    private const float LeastScale = .1f,
        MostScale = 8;

    /// <summary>
    /// Runs come in text order. An empty text gives one empty run, but a text of tags alone gives
    /// none.
    /// </summary>
    public static List<Run> Parse(string text, TextStyle style)
    {
        var runs = new List<Run>();
        if (!text.Contains('<'))
        {
            runs.Add(new Run(text, 0, null, 1, null));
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
            // Without another '>' no later tag can be complete, so the rest is plain text.
            if (end < 0)
                break;
            var tag = text[(i + 1)..end];
            var look = looks.Peek();
            (string, Color?, float, int?)? next = null;
            // Sizes are measured against the style, not the enclosing tag: 40 in a style of 20
            // gives 2, and 150% gives 1.5 even when nested. A size out of range, like a closing
            // tag that doesn't match the innermost open one, stays text. The search then goes on
            // at the next character, so "a < <b>" still finds its <b>.
            if (tag == "b")
                next = ("b", look.Color, look.Scale, 900);
            else if (tag.StartsWith("color=") && ParseColor(tag[6..]) is { } color)
                next = ("color", color, look.Scale, look.Weight);
            else if (
                tag.StartsWith("size=")
                && float.TryParse(tag[5..].TrimEnd('%'), CultureInfo.InvariantCulture, out var number)
                && number / (tag.EndsWith('%') ? 100 : style.Size) is >= LeastScale and <= MostScale and var scale
            )
                next = ("size", look.Color, scale, look.Weight);
            else if (tag.StartsWith("emoji=") && style.Emoji != null)
            {
                // A picture needs no closing tag, so nothing is pushed. Its run keeps the tag's
                // own text and index.
                if (i > start)
                    runs.Add(new Run(text[start..i], start, look.Color, look.Scale, look.Weight));
                // An unknown name shows nothing.
                if (style.Emoji(tag[6..]) is { } picture)
                    runs.Add(new Run(text[i..(end + 1)], i, null, look.Scale, look.Weight, picture));
                start = end + 1;
                i = end;
                continue;
            }
            else if (!(tag.Length > 1 && tag[0] == '/' && looks.Count > 1 && looks.Peek().Tag == tag[1..]))
                continue;

            if (i > start)
                runs.Add(new Run(text[start..i], start, look.Color, look.Scale, look.Weight));
            // With no new look, the tag can only be the matching closing one, and the bottom look
            // is never popped.
            if (next is { } pushed)
                looks.Push(pushed);
            else
                looks.Pop();
            start = end + 1;
            i = end;
        }
        // Tags left open hold to the end of the text.
        var last = looks.Peek();
        if (start < text.Length)
            runs.Add(new Run(text[start..], start, last.Color, last.Scale, last.Weight));
        return runs;
    }

    private static Color? ParseColor(string text) => Color.Parse(text.Trim('"'));
}
