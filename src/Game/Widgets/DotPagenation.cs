namespace Vortan.Game.Widgets;

/// <summary>One small slat for each page, the present one lime.</summary>
public sealed class DotPagenation : Component
{
    private readonly List<Image> elements = [];

    /// <summary>Makes one dot, white.</summary>
    public required Func<Image> elementTemplate { get; init; }

    /// <summary>Of the other pages. White is lost on paper.</summary>
    public uint RestColor { get; set; } = Tint.White;

    public int PageNumber { get; private set; }
    public int PageMax { get; private set; }

    /// <summary>Index of the first empty page, or -1.</summary>
    public int PageEmpty { get; private set; } = -1;
    public IReadOnlyList<Image> Elements => elements;

    public void Setup(int page, int max, int empty = -1)
    {
        (PageNumber, PageMax, PageEmpty) = (page, max, empty);
        while (elements.Count < max)
        {
            var dot = elementTemplate();
            dot.Owner.SetParent(Owner);
            elements.Add(dot);
        }
        for (var i = 0; i < elements.Count; i++)
        {
            elements[i].Owner.Active = i < max;
            var isEmpty = empty >= 0 && i >= empty;
            elements[i].Color =
                isEmpty ? Style.Color(RestColor, .12f)
                : i == page ? Style.Color(Tint.Lime)
                : Style.Color(RestColor, .45f);
        }
    }
}
