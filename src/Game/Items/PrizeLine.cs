using Vortan.Api;

namespace Vortan.Game.Items;

/// <summary>The pictures of some things with their numbers, side by side.</summary>
public sealed class PrizeLine : Component
{
    public const int Most = 5;
    private const int Gap = 14;

    public required FrameIcon[] icons { get; init; }

    /// <summary>Below the words of a row: <c>row.Below(PrizeLine.Make).Show(things)</c></summary>
    public static PrizeLine Make(UiKit ui) => Make(ui, 128, isRight: false);

    /// <param name="isRight">A few things stand at the right end.</param>
    public static PrizeLine Make(UiKit ui, int size, bool isRight)
    {
        FrameIcon[] icons = [.. Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(size))];
        var row = ui.Row(Gap, [.. icons.Select(static icon => (Element)icon)]);
        row.Get<LayoutGroup>()!.Align = new(isRight ? 1 : 0, .5f);
        return row.Add(new PrizeLine { icons = icons });
    }

    public void Show(IEnumerable<Item> things) => Show([.. things.Select(Of)]);

    /// <param name="areReceived">They bear a tick.</param>
    public void Show(IReadOnlyList<ItemParamData> things, bool areReceived = false)
    {
        foreach (var (i, icon) in icons.Index())
        {
            icon.Owner.Active = i < things.Count;
            if (i >= things.Count)
                continue;
            icon.ShowItem(things[i]);
            icon.Tick(i, areReceived);
        }
    }

    /// <summary>Lists all the things with their names.</summary>
    public static void OpenAll(SceneRoot root, string title, IEnumerable<Item> things) =>
        root.Open<ItemListDialog>(dialog => dialog.Setup(new(title, "", [.. things.Select(Of)])));

    private static ItemParamData Of(Item thing) => new((ItemCategory.Type)thing.CategoryId, thing.ItemId, thing.ItemCount);

    /// <summary>Names the things for which the line has no room.</summary>
    public static string Rest(IEnumerable<Item> things) =>
        string.Join(
            "   ",
            things.Skip(Most).Select(static item => RewardWords.Of((ItemCategory.Type)item.CategoryId, item.ItemId, item.ItemCount))
        );
}
