namespace Vortan.Game.Stories;

/// <summary>The pins that an event's stages give, and how many the player has: three at a time, which turn by themselves or at a touch.</summary>
public sealed class UIMedalGroup : Component
{
    private const int ColumnCount = 3,
        Size = 84,
        Step = 96;

    private IReadOnlyList<int[]> rows = [];

    public required FrameIcon[] icons { get; init; }
    public required PictureTurn turn { get; init; }

    public static UIMedalGroup Build(UiKit ui)
    {
        FrameIcon[] icons = [.. Enumerable.Range(0, ColumnCount).Select(_ => ui.FrameIcon(Size))];
        var strip = ui.Node("medals", ColumnCount * Step, Size, [.. icons.Select((icon, i) => (Element)UiKit.TopLeft(icon, i * Step, 0))]);
        var turn = strip.Add(new PictureTurn { Fading = strip.Add(new CanvasGroup()), Stay = 3 });
        foreach (var icon in icons)
            icon.SetOnButtonPressEvent(_ => turn.Next());
        return strip.Add(new UIMedalGroup { icons = icons, turn = turn });
    }

    /// <param name="medals">Numbers of the things. Nothing is left of the strip without them.</param>
    public void Setup(IEnumerable<int> medals)
    {
        rows = [.. medals.Distinct().Order().Chunk(ColumnCount)];
        Owner.Active = rows.Count > 0;
        if (rows.Count == 0)
            return;
        Owner.Rect.Width = rows[0].Length * Step;
        foreach (var icon in icons)
            icon.button!.raycastField!.IsTouchTarget = rows.Count > 1;
        turn.Setup([.. rows.Select(row => (Action)(() => Show(row)))]);
    }

    private void Show(int[] medals)
    {
        foreach (var (i, icon) in icons.Index())
        {
            icon.Owner.Active = i < medals.Length;
            if (i < medals.Length)
                icon.ShowThing(
                    ItemCategory.Type.EXCHANGE,
                    medals[i],
                    0,
                    $"×{Numbers.Grouped(Things.GetItemNum(ItemCategory.Type.EXCHANGE, medals[i]))}"
                );
        }
    }
}
