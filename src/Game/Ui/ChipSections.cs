/*
 * Rebuilds a column of headings and toggle chips that scrolls, and keeps the choice as one bit
 * mask for each section. Show copies the masks before it builds anything, since Chips reads them
 * for the first state of each chip. Later clicks change that same copy, so Chosen is up to date
 * without a closing step.
 */
namespace Vortan.Game.Ui;

/// <summary>
/// Wishes to turn on and off, section by section, as high as they need:
/// <c>var wishes = ui.ChipSections(); wishes.Show([("Wind", ["Ember", "Tide"])], [0b11]);</c>, and then <c>wishes.Chosen</c>.
/// </summary>
public sealed class ChipSections : Component
{
    private const int Columns = 3;
    private const float ChipWidth = 272,
        ChipHeight = 72,
        ChipGap = 12,
        Highest = 1200;

    private readonly List<SceneObject> made = [];

    public required ScrollView scroll { get; init; }
    public required UiKit ui { get; init; }

    /// <summary>A bit for each chip of each section.</summary>
    public ulong[] Chosen { get; private set; } = [];

    /// <summary>
    /// Needs a mask for each section that has words. A mask has room for 64 chips, as a shift by 64
    /// would wrap round to bit 0.
    /// </summary>
    public void Show(IReadOnlyList<(string Title, string[] Words)> sections, IEnumerable<ulong> chosen)
    {
        Chosen = [.. chosen];
        foreach (var part in made)
            part.Destroy();
        made.Clear();
        foreach (var (i, section) in sections.Index())
        {
            Add(ui.Heading(section.Title, BoxDialogs.Inner, Tint.Text, Tint.LimeText));
            Add(Chips(i, section.Words));
        }
        scroll.Owner.Rect.Height = Math.Min(Highest, made.Sum(static part => part.Rect.Height + 16));
        scroll.NormalizedPosition = default;
    }

    private void Add(SceneObject part)
    {
        part.SetParent(scroll.Content.Owner);
        made.Add(part);
    }

    private SceneObject Chips(int section, string[] words)
    {
        // Rounds up, so that a last line that isn't full gets its height too: 4 words make (4 + 3
        // - 1) / 3 = 2 lines.
        var lines = (words.Length + Columns - 1) / Columns;
        var field = ui.Node("chips", BoxDialogs.Inner, lines * (ChipHeight + ChipGap));
        CheckBoxExpansion[] chips =
        [
            .. words.Select((word, i) => ui.Chip(word, (Chosen[section] >> i & 1) != 0, ChipWidth, (int)ChipHeight)),
        ];
        foreach (var (i, chip) in chips.Index())
        {
            // Flips this chip's bit and ignores the event's argument: from 0b11, the second chip
            // leads to 0b01.
            chip.CheckBoxChanged += _ => Chosen[section] ^= 1ul << i;
            UiKit.TopLeft(chip, i % Columns * (ChipWidth + ChipGap), i / Columns * (ChipHeight + ChipGap)).SetParent(field);
        }
        return field;
    }
}

public sealed partial class UiKit
{
    public ChipSections ChipSections()
    {
        var scroll = Scroll(BoxDialogs.Inner + 40, 900, 16);
        return scroll.Owner.Add(new ChipSections { scroll = scroll, ui = this });
    }
}
