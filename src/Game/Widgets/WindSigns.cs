using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>The winds that beat a fighter; hidden when there are none. A touch shows which wind beats which.</summary>
public sealed class WindSigns : Component
{
    private const int Most = 4,
        Large = 60;

    private int size;

    public required Image[] signs { get; init; }
    public required Image more { get; init; }

    public static WindSigns Make(UiKit ui, int size)
    {
        var style = size > Large ? Style.Cell : Style.Caption;
        var left = style.Size * 4.4f;
        Image[] signs = [.. Enumerable.Range(0, Most).Select(_ => ui.Picture(Surfaces.AttributeSign("GRN", size), size, size))];
        var more = ui.Icon("info", size * 2 / 3);
        var field = ui.Node(
                "winds",
                left + (Most + 1) * (size + 14),
                size,
                [
                    UiKit.TopLeft(ui.Label(Texts.Dop.WeakTo, style, Tint.White, left), 0, (size - style.Size * 1.2f) / 2),
                    .. signs.Select((sign, place) => (Element)UiKit.TopLeft(sign, left + place * (size + 14), 0)),
                    more,
                ]
            )
            .Add(new Image { Color = Color.Clear });
        ui.Pressable(field).onClick += Explain;
        return field.Owner.Add(
            new WindSigns
            {
                signs = signs,
                more = more,
                size = size,
            }
        );
    }

    /// <param name="attributes">As the tables number them. Plain strength is no wind.</param>
    public void Show(IEnumerable<int> attributes)
    {
        var winds = attributes.Select(Emblem.Attribute).Where(static wind => wind.Name != null).ToArray();
        Owner.Active = winds.Length > 0;
        foreach (var (place, sign) in signs.Index())
        {
            sign.Enabled = place < winds.Length;
            if (sign.Enabled)
                sign.Sprite = Surfaces.AttributeSign(winds[place].Name!, size, winds[place].IsPlus);
        }
        if (winds.Length is > 0 and <= Most)
            UiKit.TopLeft(more, signs[winds.Length - 1].Owner.Rect.AnchoredPosition.X + signs[0].Owner.Rect.Width / 2 + 14, size / 6f);
    }

    private static void Explain() => SceneRoot.Instance.Run(TutorialImagePopupOpener.Open(TutorialImagePopupOpener.Winds));
}
