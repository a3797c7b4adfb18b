namespace Vortan.Game.Items;

/// <summary>What something costs, with what the player has. A press lists the whole price with ways to more.</summary>
public sealed class PriceRow : Component
{
    private const int Most = 6,
        Gap = 10,
        MostLetters = 7;

    public required bool isCentred { get; init; }
    public required int inLine { get; init; }
    public required IReadOnlyList<FrameIcon> icons { get; init; }

    /// <param name="inLine">Further things stand on a second line.</param>
    public static PriceRow Make(UiKit ui, int size = 112, bool isCentred = true, int inLine = Most)
    {
        var root = ui.Node("price", inLine * (size + Gap), size);
        var icons = Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(size)).ToArray();
        foreach (var icon in icons)
            icon.Owner.SetParent(root);
        return root.Add(
            new PriceRow
            {
                icons = icons,
                isCentred = isCentred,
                inLine = inLine,
            }
        );
    }

    /// <param name="isGiven">The guide pays, so nothing can be missing.</param>
    /// <param name="spent">What the player has already decided to pay for something else.</param>
    /// <param name="title">Of the list that a press opens.</param>
    public void Show(
        IReadOnlyList<ItemParamData> price,
        bool isGiven = false,
        IReadOnlyList<ItemParamData>? spent = null,
        TextId? title = null
    )
    {
        var shown = Purse.Fit(price, Most);
        spent ??= [];
        foreach (var (i, icon) in icons.Index())
        {
            icon.Owner.Active = i < shown.Count;
            if (i >= shown.Count)
                continue;
            icon.ShowItem(shown[i].ItemType, shown[i].ItemId, isGiven ? $"×{Numbers.Grouped(shown[i].Count)}" : CountOf(shown[i], spent));
            icon.Explain = () => SceneRoot.Instance.OpenCosts(price, title, spent);
            var step = icon.size + Gap;
            UiKit.TopLeft(icon, i % inLine * step + (isCentred ? (inLine - shown.Count) * step / 2f : 0), i / inLine * step);
        }
    }

    /// <summary>What is needed, and what the player has: below each other where one line would be too small to read.</summary>
    private static string CountOf(ItemParamData cost, IReadOnlyList<ItemParamData> spent)
    {
        var (needed, left) = (Numbers.Grouped(cost.Count), Purse.Left(cost, spent));
        var held = $"/{Numbers.Short(left)}";
        var isLong = needed.Length + held.Length > MostLetters;
        return $"{(left < cost.Count ? Style.Colored(needed, Tint.Coral) : needed)}{(isLong ? "\n" : "")}{held}";
    }
}
