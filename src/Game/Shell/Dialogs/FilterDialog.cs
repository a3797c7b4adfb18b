namespace Vortan.Game.Shell;

/// <summary>The wishes of a filter, section by section. It edits a copy: only OK changes the list.</summary>
public sealed class FilterDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int Columns = 3;
    private const float ChipWidth = 272, ChipHeight = 72, ChipGap = 12;

    private readonly List<SceneObject> made = [];
    private (string Title, string[] Words)[] sections = [];
    private ulong[] chosen = [];
    private Action<ulong[]>? onDecide;

    public required ScrollView scroll { get; init; }
    public required UiKit ui { get; init; }

    [Screen("FilterDialog")]
    private static SceneObject View(UiKit ui)
    {
        FilterDialog dialog = null!;
        var scroll = ui.Scroll(BoxDialogs.Inner + 40, 900, 16);
        var clear = ui.Button(Texts.Com.ClearAll, ButtonLook.Night, 400, 112);
        var decide = ui.Button(ui.Of(Kind.COM, CommonDialog.kOkLocalizeId), width: 400, height: 112);
        clear.onClick += () => dialog.Clear();
        decide.onClick += () => dialog.onDecide?.Invoke(dialog.chosen);
        return ui.Box(ui.Of(Texts.Com.Filter), frame => dialog = new FilterDialog(frame) { scroll = scroll, ui = ui, buttons = [decide] },
            scroll, ui.Answers(clear, decide));
    }

    public void Setting((string Title, string[] Words)[] sections, ulong[] chosen, Action<ulong[]> onDecide)
    {
        this.sections = sections;
        this.chosen = [.. chosen];
        this.onDecide = onDecide;
    }

    protected override void Show()
    {
        foreach (var part in made) part.Destroy();
        made.Clear();
        foreach (var (i, section) in sections.Index())
        {
            Add(ui.Heading(section.Title, BoxDialogs.Inner, Tint.Text, Tint.LimeText));
            Add(Chips(i, section.Words));
        }
        scroll.Owner.Rect.Height = Math.Min(1200, made.Sum(static part => part.Rect.Height + 16));
        scroll.NormalizedPosition = default;
    }

    private void Add(SceneObject part)
    {
        part.SetParent(scroll.Content.Owner, keepWorld: false);
        made.Add(part);
    }

    private SceneObject Chips(int section, string[] words)
    {
        var lines = (words.Length + Columns - 1) / Columns;
        var field = ui.Node("chips", BoxDialogs.Inner, lines * (ChipHeight + ChipGap));
        foreach (var (i, word) in words.Index())
        {
            var chip = ui.Chip(word, (chosen[section] >> i & 1) != 0, ChipWidth, (int)ChipHeight);
            chip.CheckBoxChanged += isOn => chosen[section] = isOn ? chosen[section] | 1ul << i : chosen[section] & ~(1ul << i);
            UiKit.TopLeft(chip, i % Columns * (ChipWidth + ChipGap), i / Columns * (ChipHeight + ChipGap)).SetParent(field,
                keepWorld: false);
        }
        return field;
    }

    private void Clear()
    {
        Array.Clear(chosen);
        Show();
        Fit();
    }
}
