/*
 * Offers answers as a grid of buttons and gives the index of the touched one to the callback from
 * Setting. The grid depends on that data, so View makes only an empty scroll and Show fills it
 * through ChoiceField. The close button ends the dialog without calling decide.
 */
namespace Vortan.Game.Shell;

/// <summary>By what shall a list be ordered? A touch on an answer gives it.</summary>
public sealed class SortPopup(BoxFrame frame) : BoxDialog(frame)
{
    private const float Highest = 1270;

    private string[] choices = [];
    private int current;
    private Action<int> decide = static _ => { };
    private SceneObject? field;

    public required ScrollView scroll { get; init; }
    public required UiKit ui { get; init; }

    [Screen("SortPopup")]
    private static SceneObject View(UiKit ui)
    {
        var (scroll, close) = (ui.Scroll(BoxDialogs.Inner + 40, 900, 0), ui.CloseButton());
        return ui.Box(
            Texts.Com.SortBy,
            frame => new SortPopup(frame)
            {
                scroll = scroll,
                ui = ui,
                buttons = [close],
            },
            scroll,
            close
        );
    }

    public void Setting(string[] choices, int current, Action<int> decide) =>
        (this.choices, this.current, this.decide) = (choices, current, decide);

    protected override void Show()
    {
        // A grid from an earlier Show would otherwise stay in the scroll beside the new one.
        field?.Destroy();
        field = ui.ChoiceField(
            choices,
            current,
            index =>
            {
                // The answer buttons are not in buttons, so the dialog has to be closed here,
                // after the answer was given.
                decide(index);
                Close();
            }
        );
        field.SetParent(scroll.Content.Owner);
        scroll.Owner.Rect.Height = Math.Min(Highest, field.Rect.Height);
        // The chosen answer lies in the middle, unless everything fits.
        var place = field.Children.ElementAtOrDefault(current) is { } chosen ? -chosen.Rect.AnchoredPosition.Y : 0;
        // For index 31 among 60 answers, row 10 lies 920 down in a view 1270 high, so the offset
        // is 920 - 635 = 285. An index outside the answers gives place 0 and so the top.
        scroll.Offset = new(0, Math.Clamp(place - scroll.Owner.Rect.Height / 2, 0, scroll.Room.Y));
    }
}

public static class ChoiceFields
{
    private const int Columns = 3;
    private const float ButtonWidth = 272,
        ButtonHeight = 80,
        Gap = 12;

    /// <summary>Many short answers beside and below each other, as wide as a dialog.</summary>
    public static SceneObject ChoiceField(this UiKit ui, IReadOnlyList<string> answers, int current, Action<int> choose)
    {
        // Rows are rounded up: 7 answers give (7 + 2) / 3 = 3 rows and a height of 276, and no
        // answers give 0.
        var field = ui.Node("choices", BoxDialogs.Inner, (answers.Count + Columns - 1) / Columns * (ButtonHeight + Gap));
        foreach (var (i, answer) in answers.Index())
        {
            var button = ui.Button(
                answer,
                out var words,
                i == current ? ButtonLook.Primary : ButtonLook.Light,
                ButtonWidth,
                (int)ButtonHeight
            );
            words.Overflow = Overflow.Fit;
            button.onClick += () => choose(i);
            // Index 4 goes to column 1 and row 1, which is 284 across and 92 down.
            UiKit.TopLeft(button, i % Columns * (ButtonWidth + Gap), i / Columns * (ButtonHeight + Gap)).SetParent(field);
        }
        return field;
    }
}
