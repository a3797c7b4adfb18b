using System.Globalization;
using Vortan.Engine.Animation;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Words over the whole screen, wherever a scene wants them: where we are, what time it is, what a letter says.</summary>
public sealed class StoryDemoScreenText : Component
{
    private static readonly string[] narrow = ["Japanese", "ChineseTraditional"];

    public required Text screenText { get; init; }
    public required CanvasGroup canvasGroup { get; init; }

    /// <summary>The words are there, or on their way in.</summary>
    public bool IsShown { get; private set; }

    public static StoryDemoScreenText Make(UiKit ui)
    {
        var words = ui.Label("", new TextStyle(46, 900) { Lean = .2f, Outline = 6 }, width: 940, align: Align.Center, height: 70);
        words.Overflow = Overflow.Wrap;
        var root = ui.Node("screen text", 1080, 1920, UiKit.At(words, .5f, .5f));
        return root.Add(
            new StoryDemoScreenText { screenText = words, canvasGroup = root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }) }
        );
    }

    /// <summary>Languages without spaces are set narrower: their lines may break anywhere.</summary>
    public void Init(Vector2 screenSize, string language)
    {
        Owner.Rect.Size = screenSize;
        screenText.Owner.Rect.Width = narrow.Contains(language) ? 820 : 940;
    }

    public void SetText(string text) => screenText.Content = text;

    /// <summary>"fit" makes the block as high as its lines.</summary>
    public void SetSize(string size)
    {
        if (size.Contains("fit", StringComparison.Ordinal))
            screenText.Owner.Rect.Height = screenText.PreferredHeight(screenText.Owner.Rect.Width) + screenText.Style.Size;
    }

    /// <summary>"x,y" from the middle of the screen, or "20%,80%" of it from the left and the foot. One number serves for both.</summary>
    public void SetPosition(string position)
    {
        var parts = position.Split(',');
        screenText.Owner.Rect.AnchoredPosition = new(
            Place(parts[0], Owner.Rect.Width),
            Place(parts.Length == 2 ? parts[1] : parts[0], Owner.Rect.Height)
        );

        static float Place(string part, float length)
        {
            if (!float.TryParse(part.Replace("%", ""), NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
                throw new ScenarioException($"'{part}' is no place on the screen.");
            return part.Contains('%') ? (Math.Clamp(number, 0, 100) - 50) / 100 * length : number;
        }
    }

    /// <summary>Gone at once, whatever fade is under way.</summary>
    public void Hide()
    {
        StopAll();
        (canvasGroup.Alpha, IsShown) = (0, false);
    }

    /// <summary>Fades to an alpha, and rests for a moment. A new fade ends the one before.</summary>
    public Routine Play(float to, float waitTime, float fadeTime)
    {
        StopAll();
        IsShown = to > 0;
        return Run(Steps());

        IEnumerator Steps()
        {
            if (screenText.Content == "")
                yield break;
            yield return Tween.Between(this, canvasGroup.Alpha, to, fadeTime, alpha => canvasGroup.Alpha = alpha, Eases.Linear);
            if (waitTime > 0)
                yield return Wait.Seconds(waitTime);
        }
    }
}
