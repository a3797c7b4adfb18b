/*
 * Builds and fills a row with a label, up to four signs and an info icon. Make lays the row out
 * once with room for all of them, and Show then switches signs on or off, gives them their sprites
 * and moves the icon behind the last one. size and left are kept from Make because Show works out
 * its places from them. isAgainst decides whether a row without winds disappears or shows a dash.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>Winds as signs, as faces bear them.</summary>
public sealed class WindSigns : Component
{
    private const int Most = 4,
        Large = 60;

    private int size;
    private float left;
    private bool isAgainst;

    public required Image[] signs { get; init; }
    public required Image more { get; init; }

    /// <summary>Stands for the signs when there are none.</summary>
    public required Text none { get; init; }

    /// <summary>Where the last sign ends.</summary>
    public float End { get; private set; }

    /// <param name="isAgainst">They beat opponents: nothing is shown when there are none, and a touch shows which wind beats which.</param>
    public static WindSigns Make(UiKit ui, int size, Phrase words, uint color = Tint.White, bool isAgainst = true)
    {
        var style = size > Large ? Style.Cell : Style.Caption;
        var (label, none) = (ui.Label(words, style, color), ui.Label("–", style, color));
        var left = label.Owner.Rect.Width + 18;
        // The sprite here is the same for all four; Show gives a sign its own whenever it enables
        // it.
        Image[] signs = [.. Enumerable.Range(0, Most).Select(_ => ui.Picture(Surfaces.AttributeSign("GRN", size), size, size))];
        var more = ui.Icon("info", size * 2 / 3);
        var field = ui.Node(
                "winds",
                left + (Most + 1) * (size + 14),
                size,
                [
                    UiKit.TopLeft(label, 0, (size - label.Owner.Rect.Height) / 2),
                    UiKit.TopLeft(none, left, (size - none.Owner.Rect.Height) / 2),
                    .. signs.Select((sign, place) => (Element)UiKit.TopLeft(sign, left + place * (size + 14), 0)),
                    more,
                ]
            )
            .Add(new Image { Color = Color.Clear });
        if (isAgainst)
            ui.Pressable(field).onClick += Explain;
        more.Owner.Active = isAgainst;
        return field.Owner.Add(
            new WindSigns
            {
                signs = signs,
                more = more,
                none = none,
                size = size,
                left = left,
                isAgainst = isAgainst,
            }
        );
    }

    /// <param name="attributes">As the tables number them. Plain strength is no wind.</param>
    public void Show(IEnumerable<int> attributes)
    {
        var winds = attributes.Select(Emblem.Attribute).Where(static wind => wind.Name != null).ToArray();
        Owner.Active = winds.Length > 0 || !isAgainst;
        none.Owner.Active = winds.Length == 0;
        // The dash takes one place, hence at least 1, and winds past the fourth get no sign. With
        // left 100 and size 60, two winds end at 100 + 2 * 74 = 248, and none at 174.
        End = left + Math.Clamp(winds.Length, 1, Most) * (size + 14);
        foreach (var (place, sign) in signs.Index())
        {
            sign.Enabled = place < winds.Length;
            if (sign.Enabled)
                sign.Sprite = Surfaces.AttributeSign(winds[place].Name!, size, winds[place].IsPlus);
        }
        // The icon is two thirds of size high, so size / 6 from the top centres it: at size 60 it
        // is 40 high, with 10 above and below.
        if (winds.Length is > 0 and <= Most)
            UiKit.TopLeft(more, signs[winds.Length - 1].Owner.Rect.AnchoredPosition.X + signs[0].Owner.Rect.Width / 2 + 14, size / 6f);
    }

    private static void Explain() => SceneRoot.Instance.Run(TutorialImagePopupOpener.Open(TutorialImagePopupOpener.Winds));
}
