using Vortan.Engine.Drawing;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Ui;
using Vortan.Look;

namespace Vortan.Game.Widgets;

/// <summary>
/// A fighter or a thing in the frame of its rarity, with what the player must know about it at a glance. It can be the
/// cell of a list.
/// </summary>
public sealed class FrameIcon : IconSelectableBase
{
    public required int size { get; init; }
    public required Image picture { get; init; }
    public required Image frame { get; init; }
    public required Image sign { get; init; }
    public required Text left { get; init; }
    public required Text right { get; init; }
    public required Image lockSign { get; init; }
    public required CursorAnimationController cursor { get; init; }
    public Action<int, FrameIcon>? Filling { get; init; }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling?.Invoke(count, this);
    }

    /// <param name="picture">Until it is loaded a sign stands in for it.</param>
    /// <param name="attribute">RED, YEL, PUR, GRN, BLU, LGT or DRK.</param>
    /// <param name="rarity">0 to 2.</param>
    /// <param name="stars">None are shown for 0.</param>
    public void ShowFighter(Sprite? picture, string attribute, int rarity, int level, int stars, bool isPlus = false)
    {
        Show(picture ?? Ground(size, Emblem.Attributes[attribute], "fighter"), rarity, $"<size=76%>Lv</size>{level}", stars > 0 ? $"<color=#FFC83D>★{stars}</color>" : "");
        (sign.Sprite, sign.Enabled) = (Surfaces.AttributeSign(attribute, size / 4, isPlus), true);
    }

    /// <param name="words">Its count or strength, for example "×12" or "+9".</param>
    public void ShowThing(Sprite? picture, int rarity, string words = "")
    {
        Show(picture, rarity, "", words);
        sign.Enabled = false;
    }

    /// <summary>A free place, into which something can be put.</summary>
    public void ShowEmpty()
    {
        ShowThing(Surfaces.Icon("plus", size / 3, 0x8C7FA8), 0);
        frame.Sprite = Place(size);
    }

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        lockSign.Enabled = look == Surfaces.Cell.Locked;
        picture.Color = look == Surfaces.Cell.Locked ? Style.Color(0x6A5A94) : Color.White;
        cursor.SetActive(look == Surfaces.Cell.Selected);
    }

    private void Show(Sprite? picture, int rarity, string leftWords, string rightWords)
    {
        (this.picture.Sprite, this.picture.Enabled) = (picture, picture != null);
        frame.Sprite = Surfaces.RarityFrame(Math.Clamp(rarity, 0, 2), size);
        (left.Content, right.Content) = (leftWords, rightWords);
    }

    /// <summary>A coloured field with a sign.</summary>
    internal static Sprite Ground(int size, Blend2 color, string? icon) => Surfaces.Paint($"ground {size} {color.Top:X6} {color.Bottom:X6} {icon}", size, size, default, 1, (p, box) =>
    {
        using var shape = Shapes.Kite(box, size * .2f, size * .06f);
        p.Fill(shape, color);
        p.Inside(shape, () =>
        {
            using var slat = Shapes.Slat(Shapes.Area(box.Left + size * .52f, box.Top - 4, size * .34f, size + 8), 1);
            p.Fill(slat, Tint.White, .16f);
            if (icon != null) p.Icon(icon, box.MidX, box.MidY, size * .6f, Tint.White, Tint.White, .8f);
        });
    });

    private static Sprite Place(int size) => Surfaces.Paint($"free place {size}", size, size, default, 16, (p, box) =>
    {
        using var shape = Shapes.Kite(box, size * .2f, size * .06f);
        p.Edge(shape, 3, Tint.White, .25f, .15f);
    });
}
