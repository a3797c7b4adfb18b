/*
 * Builds the scrolling menus of pages that lie over others: Menu turns each MenuLine into a
 * pressable Entry and stacks them in a scroll view.
 */
namespace Vortan.Game.Menus;

/// <summary>A line of a menu and what it does.</summary>
/// <param name="IsShut">The line looks locked.</param>
public sealed record MenuLine(string Icon, Phrase Words, Action Action, Func<bool>? IsShut = null);

public static class MenuFrames
{
    /// <summary>Fills a page that lies over another one. Lines of null are left out.</summary>
    public static ScrollView Menu(this UiKit ui, params ReadOnlySpan<MenuLine?> lines)
    {
        const float Height = 1736,
            Foot = 40;
        var entries = new List<Element>();
        foreach (var line in lines)
        {
            // Callers can write a line that depends on a condition in place, with null when it
            // doesn't apply.
            if (line == null)
                continue;
            var entry = ui.Entry(line.Icon, line.Words);
            entry.onClick += line.Action;
            // Without IsShut a line never looks locked. The action is attached either way.
            if (line.IsShut is { } isShut)
                ui.ShutWhile(entry, isShut);
            entries.Add(entry);
        }
        // The empty foot leaves 40 of room below the last line when scrolled to the end.
        return ui.Scroll(1080, Height, 18, [.. entries, ui.Node("foot", 1024, Foot)]);
    }

    /// <summary>A line that leads somewhere.</summary>
    public static ButtonExpansion Entry(this UiKit ui, string icon, Phrase words, float width = 1024, float height = 140)
    {
        // All sizes follow from the height. At 1024 by 140 the plate is about 98, and the label is
        // 744 wide with its centre at 154 + 372 = 526. It thus ends at 898, short of the arrow
        // that starts at 944.
        var plate = (int)(height * .7f);
        var (sign, label, next) = (
            ui.Surface(FrameIcon.Ground(plate, (Tint.Night500, Tint.Night700), null), plate, plate, ui.Icon(icon, (int)(plate * .66f))),
            ui.Label(words, new TextStyle(height * .3f, 800), Tint.Text, width - height - 140),
            ui.Icon("next", 40, 0x7A4FD0)
        );
        label.Overflow = Overflow.Fit;
        return ui.Pressable(
            ui.Surface(
                Surfaces.ListCell(Surfaces.Cell.Normal),
                width,
                height,
                UiKit.At(sign, 0, .5f, height * .52f),
                UiKit.At(label, 0, .5f, height * 1.1f + label.Owner.Rect.Width / 2),
                UiKit.At(next, 1, .5f, -60)
            )
        );
    }
}
