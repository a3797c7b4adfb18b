/*
 * Shows a TestFighter's strength in six captioned fields and reads it back through
 * TestFighter.With, which parses and limits the texts. Only position links a value to its field:
 * names, the numbers in Show and the places read in With must keep the same order.
 */
using Field = Vortan.Engine.UI.InputField;

namespace Vortan.Game.Debug;

/// <summary>The fields for the strength of a <see cref="TestFighter"/>.</summary>
public sealed class TestFields
{
    private const int Width = 154;
    private static readonly string[] names = ["Level", "Stars", "Gold", "Boards", "Full boards", "Shade"];

    private readonly Field[] fields;

    public SceneObject Row { get; }

    /// <param name="onLeft">Called when a field was left.</param>
    public TestFields(UiKit ui, Action onLeft)
    {
        // Four characters are enough for the highest level, 9999.
        fields = [.. names.Select(_ => ui.Field("", Width, 110, mostCharacters: 4))];
        foreach (var field in fields)
            field.Left += _ => onLeft();
        Row = ui.Row(
            20,
            [.. fields.Zip(names, (field, name) => (Element)ui.Column(6, ui.Label(name, Style.Caption, Tint.Mist, Width), field))]
        );
    }

    public void Show(TestFighter fighter)
    {
        int[] numbers = [fighter.Level, fighter.Stars, fighter.Awakening, fighter.Boards, fighter.FullBoards, fighter.Shade];
        foreach (var (field, number) in fields.Zip(numbers))
            field.Text = $"{number}";
    }

    /// <summary>
    /// Gives a changed copy; the id, pieces and abilities carry over from the fighter passed in.
    /// </summary>
    public TestFighter Read(TestFighter fighter) => fighter.With([.. fields.Select(static field => field.Text)]);
}
