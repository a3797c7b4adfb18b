namespace Vortan.Game.Shell;

/// <summary>By what shall a list be ordered? A touch on an answer gives it. Rare answers wait behind a button, below their headings.</summary>
public sealed class SortPopup(BoxFrame frame) : BoxDialog(frame)
{
    /// <param name="Group">The heading of a rare answer.</param>
    public sealed record Choice(string Words, string? Group = null);

    private const float Highest = 1270,
        Gap = 16;

    private readonly List<SceneObject> made = [];
    private Choice[] choices = [];
    private int current;
    private bool hasAll;
    private Action<int> decide = static _ => { };

    public required ScrollView scroll { get; init; }
    public required ButtonExpansion more { get; init; }
    public required UiKit ui { get; init; }

    [Screen("SortPopup")]
    private static SceneObject View(UiKit ui)
    {
        var (scroll, close) = (ui.Scroll(BoxDialogs.Inner + 40, 900, Gap), ui.CloseButton());
        var more = ui.Button(Texts.Com.More, ButtonLook.Light, 400, 112);
        return ui.Box(
            Texts.Com.SortBy,
            frame => new SortPopup(frame)
            {
                scroll = scroll,
                more = more,
                ui = ui,
                buttons = [close],
            },
            scroll,
            ui.Row(36, close, more)
        );
    }

    public void Setting(Choice[] choices, int current, Action<int> decide) =>
        (this.choices, this.current, this.decide, hasAll) = (choices, current, decide, false);

    protected override void OnCreate()
    {
        base.OnCreate();
        more.onClick += () =>
        {
            hasAll = true;
            Show();
        };
    }

    protected override void Show()
    {
        foreach (var part in made)
            part.Destroy();
        made.Clear();
        // The present answer is always in sight.
        var usual = choices.Index().Where(choice => choice.Item.Group == null || !hasAll && choice.Index == current);
        Add(usual);
        foreach (
            var group in choices.Index().Where(choice => hasAll && choice.Item.Group != null).GroupBy(static choice => choice.Item.Group)
        )
        {
            Add(ui.Heading(group.Key!, BoxDialogs.Inner, Tint.Text, Tint.LimeText));
            Add(group);
        }
        more.Owner.Active = !hasAll && choices.Any(static choice => choice.Group != null);
        scroll.Owner.Rect.Height = Math.Min(Highest, made.Sum(static part => part.Rect.Height + Gap));
        scroll.NormalizedPosition = default;
    }

    private void Add(IEnumerable<(int Index, Choice Item)> answers)
    {
        (int Index, Choice Item)[] all = [.. answers];
        Add(
            ui.ChoiceField(
                [.. all.Select(static answer => answer.Item.Words)],
                Array.FindIndex(all, answer => answer.Index == current),
                index =>
                {
                    decide(all[index].Index);
                    Close();
                }
            )
        );
    }

    private void Add(SceneObject part)
    {
        part.SetParent(scroll.Content.Owner, keepWorld: false);
        made.Add(part);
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
            button.isScrollInvalid = false;
            button.onClick += () => choose(i);
            UiKit.TopLeft(button, i % Columns * (ButtonWidth + Gap), i / Columns * (ButtonHeight + Gap)).SetParent(field, keepWorld: false);
        }
        return field;
    }
}
