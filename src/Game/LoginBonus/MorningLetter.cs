/*
 * Builds a letter as one pressable field, with text at the left and item icons at the right. Fly
 * gets the field from Make and wraps it in two nodes: the inner one carries the entrance
 * animation, and the outer one stays still, so a column can place it without disturbing the
 * movement. Make limits the icons and gives the text the room that is left.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Items;

namespace Vortan.Game.LoginBonus;

/// <summary>A letter of the morning post: who sends it, for which day, and what lies in it.</summary>
public static class MorningLetter
{
    public sealed record Content(string Title, string Day, IReadOnlyList<ItemParamData> Items, Func<IEnumerator> Open);

    private const float Width = 1024;
    public const float Height = 172;
    private const int IconSize = 128,
        Gap = 10,
        MostIcons = 4;

    /// <summary>It flies into its place in a column from the left, where the wind comes from.</summary>
    public static SceneObject Fly(UiKit ui, Content letter, Action onPress)
    {
        var wing = ui.Node("wing", Width, Height, Make(ui, letter, onPress));
        ui.States(wing, ("in", Move.Fade(0, 1, .12f).With(Move.Slide(new(-420, 60), default, .34f, Eases.OutBack)))).Play("in");
        return ui.Node("letter", Width, Height, wing);
    }

    private static ButtonExpansion Make(UiKit ui, Content letter, Action onPress)
    {
        // With fewer than four items rest is negative, and is then not used. Six items give 4
        // icons and " +2" after the day.
        var (shown, rest) = (Math.Min(letter.Items.Count, MostIcons), letter.Items.Count - MostIcons);
        // Four icons take 4 × 138 = 552 and leave 392 for the text; no icons leave 944.
        var room = Width - 80 - shown * (IconSize + Gap);
        var (title, day) = (
            ui.Label(letter.Title, new TextStyle(40, 800), Tint.Text, room),
            ui.Label(letter.Day, new TextStyle(30, 700), Tint.Soft, room)
        );
        if (rest > 0)
            day.Content += $" +{rest}";
        foreach (var line in new[] { title, day })
            line.Overflow = Overflow.Fit;
        var field = ui.Surface(
            Surfaces.ListCell(Surfaces.Cell.Normal),
            Width,
            Height,
            UiKit.TopLeft(title, 40, day.Content == "" ? 60 : 38),
            UiKit.TopLeft(day, 40, 92)
        );
        for (var i = 0; i < shown; i++)
        {
            var icon = ui.FrameIcon(IconSize);
            icon.ShowItem(letter.Items[i]);
            // The whole letter is the button.
            icon.button!.raycastField!.IsTouchTarget = false;
            // Places are counted back from the right edge: of four icons, the first begins at 442
            // and the last at 856.
            UiKit
                .TopLeft(icon, Width - 30 - (shown - i) * (IconSize + Gap), (Height - IconSize) / 2)
                .SetParent(field.Owner, keepWorld: false);
        }
        var button = ui.Pressable(field);
        button.onClick += onPress;
        return button;
    }
}
