using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>The ordinary cell: a picture, a name, a line about it, and a sign that says what a press does.</summary>
public sealed class ListCell : IconSelectableBase
{
    public required Image picture { get; init; }
    public required Text title { get; init; }
    public required Text detail { get; init; }
    public required Image sign { get; init; }

    /// <summary>How far the title stands above the middle while there is a line below it.</summary>
    public required float titleLift { get; init; }

    /// <summary>Fills the cell whenever it gets another item.</summary>
    public Action<int, ListCell>? Filling { get; init; }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling?.Invoke(count, this);
    }

    public void Show(string title, string detail, Sprite? picture = null, Surfaces.Cell look = Surfaces.Cell.Normal)
    {
        (this.title.Content, this.detail.Content, this.picture.Sprite) = (title, detail, picture);
        this.picture.Enabled = picture != null;
        this.title.Owner.Rect.AnchoredPosition = this.title.Owner.Rect.AnchoredPosition with { Y = detail.Length > 0 ? titleLift : 0 };
        if (this.look != look)
            this.look = look;
    }

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        var isLocked = look == Surfaces.Cell.Locked;
        title.Color = Style.Color(isLocked ? 0xC9BCE4 : Tint.Text);
        detail.Color = Style.Color(isLocked ? Tint.Mist : Tint.Soft);
        picture.Color = isLocked ? Style.Color(0x7A68A8) : Color.White;
        sign.Sprite = Sign(look);
    }

    internal static Sprite Tick =>
        Surfaces.Paint(
            "done",
            56,
            56,
            default,
            2,
            static (p, box) =>
            {
                using var shape = Shapes.Kite(box, 18, 5);
                p.Fill(shape, (Tint.LimeHigh, Tint.Lime));
                p.Icon("check", box.MidX, box.MidY, 44, Tint.Ink, Tint.Ink);
            }
        );

    internal static Sprite Sign(Surfaces.Cell look) =>
        look == Surfaces.Cell.Locked ? Surfaces.Icon("lock", 40, Tint.Mist, Tint.Night800) : Surfaces.Icon("next", 40, 0x7A4FD0);
}
