namespace Vortan.Game.Items;

/// <summary>Something good, and the things that it brings.</summary>
public abstract class GiftsDialog(CommonRewardDialog.Band band, FrameIcon[] gifts) : CommonRewardDialog(band)
{
    private const int Most = 5;

    protected static SceneObject Build(UiKit ui, Func<Band, FrameIcon[], GiftsDialog> create)
    {
        FrameIcon[] gifts = [.. Enumerable.Range(0, Most).Select(_ => ui.FrameIcon(150))];
        var band = BandOf(ui, 70, UiKit.At(ui.Row(16, [.. gifts.Select(static gift => (Element)gift)]), .5f, .5f, 0, -130));
        return ui.Dialog(band.Page, create(band, gifts));
    }

    protected void Setting(string title, string detail, IEnumerable<ItemParamData> things)
    {
        Setting(title, detail);
        var shown = things.Take(Most).ToArray();
        foreach (var (i, icon) in gifts.Index())
        {
            icon.Owner.Active = i < shown.Length;
            if (i < shown.Length)
                icon.ShowItem(shown[i]);
        }
    }
}
