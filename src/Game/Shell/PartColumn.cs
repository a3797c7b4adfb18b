namespace Vortan.Game.Shell;

/// <summary>Sets parts below each other. One that fills the room takes what the others leave.</summary>
internal static class PartColumn
{
    public const float Gap = 20;
    private const float LeastGap = 4,
        LeastList = 100;

    /// <summary>
    /// From the top of the parent down to <paramref name="bottom"/>. Hidden parts take no room. Ends with the lowest edge.
    /// </summary>
    public static float Arrange(IReadOnlyList<SceneObject> parts, float top, float bottom, float gap = Gap)
    {
        var shown = parts.Where(static part => part.Active).ToArray();
        foreach (var part in shown)
            FitWords(part);
        var room =
            bottom - top - shown.Where(static part => Filler(part) == null).Sum(static part => part.Rect.Height) - gap * (shown.Length - 1);
        var fillers = shown.Count(static part => Filler(part) != null);
        // Where there is too much, parts stand closer: nothing may lie below the bar.
        if (room < fillers * LeastList && shown.Length > 1)
        {
            var closer = Math.Min(gap - LeastGap, (fillers * LeastList - room) / (shown.Length - 1));
            (gap, room) = (gap - closer, room + closer * (shown.Length - 1));
        }
        foreach (var part in shown)
        {
            Filler(part)?.SetHeight(Math.Max(LeastList, room / fillers));
            part.Rect.AnchorMin = part.Rect.AnchorMax = new(.5f, 1);
            part.Rect.AnchoredPosition = new(0, -top - part.Rect.Height * (1 - part.Rect.Pivot.Y));
            top += part.Rect.Height + gap;
        }
        return top - gap;
    }

    /// <summary>Another number as soon as parts are shown or hidden, are higher or lower, or have other words.</summary>
    public static int Mark(SceneObject[] parts)
    {
        var mark = new HashCode();
        foreach (var part in parts)
        {
            mark.Add(part.Active);
            mark.Add(part.Rect.Height);
            mark.Add(part.Get<Text>()?.Content);
        }
        return mark.ToHashCode();
    }

    /// <summary>Lets lists prepare for the greatest height that they may get.</summary>
    public static void GiveRoom(IEnumerable<SceneObject> parts, float height)
    {
        foreach (var part in parts)
            Filler(part)?.SetHeight(height);
    }

    /// <summary>How much higher the page would have to be to show everything at once; below 0 where there is room.</summary>
    public static float Missing(IEnumerable<SceneObject> parts, float top, float bottom)
    {
        var heights = parts.Where(static part => part.Active).Select(static part => Filler(part)?.Wanted ?? part.Rect.Height).ToArray();
        return heights.Sum() + Gap * (heights.Length - 1) - (bottom - top);
    }

    /// <summary>What lists were given and do not need.</summary>
    public static float Spare(IEnumerable<SceneObject> parts) =>
        parts
            .Where(static part => part.Active)
            .Sum(static part => Filler(part) is { } filler ? Math.Max(0, part.Rect.Height - Math.Max(filler.Least, filler.Wanted)) : 0);

    private static IFillsRoom? Filler(SceneObject part)
    {
        foreach (var component in part.Components)
            if (component is IFillsRoom filler)
                return filler;
        return null;
    }

    /// <summary>Several lines are as high as their words need now.</summary>
    private static void FitWords(SceneObject part)
    {
        if (part.Get<Text>() is { Overflow: Overflow.Wrap } text)
            part.Rect.Height = text.PreferredHeight(part.Rect.Width);
    }
}
