/*
 * Builds and plays a title card: a painted night sky with a number, a line and a name over it,
 * faded as one through a CanvasGroup. Init blanks the card, SetText shares one string between the
 * two labels, and Play is the coroutine that shows them. Make leaves the object inactive; Play
 * switches it on and, at its end, off again. Play doesn't touch the texts, so they have to be set
 * before it.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Scenario;

/// <summary>The name of an episode, alone in the night for a moment. A line above it says which one it is.</summary>
public sealed class StoryDemoTitle : Component
{
    private const float FadeTime = .5f,
        Rest = .2f;

    public required Text textMessage { get; init; }
    /// <summary>
    /// Empty when the text has no line feed. SetText splits at the first one only: "3\nHome\nAgain"
    /// puts "3" here and "Home\nAgain" into textMessage.
    /// </summary>
    public required Text number { get; init; }
    public required CanvasGroup group { get; init; }

    public static StoryDemoTitle Make(UiKit ui)
    {
        var words = ui.Label("", new TextStyle(84, 900) { Lean = .2f, Spacing = -.01f }, width: 940, align: Align.Center, height: 260);
        words.Overflow = Overflow.Wrap;
        var number = ui.Label("", new TextStyle(44, 900) { Lean = .2f, Spacing = .08f }, Tint.Lime, 940, Align.Center);
        var line = ui.Surface(Surfaces.Slat("title line", 8, Tint.Lime), 200, 8);
        var sky = ui.Backdrop(
            Grounds.Paint(
                "title night",
                static p =>
                {
                    p.Night();
                    p.Island(230, 1500, 420, 3, .8f);
                    p.Island(880, 1290, 260, 8, .6f);
                    p.Wind(60, 640, 960, 22, .22f);
                    p.Wind(-80, 1130, 1100, 16, .16f);
                    p.Kite(820, 330, 110, Tint.Lime, Tint.Coral, 16);
                }
            )
        );
        var root = ui.Node(
            "title",
            0,
            0,
            sky,
            UiKit.At(number, .5f, .5f, 0, 240),
            UiKit.At(line, .5f, .5f, 0, 190),
            UiKit.At(words, .5f, .5f, 0, 70)
        );
        root.Rect.Stretch();
        root.Active = false;
        return root.Add(
            new StoryDemoTitle
            {
                textMessage = words,
                number = number,
                group = root.Add(new CanvasGroup()),
            }
        );
    }

    public void Init() => (group.Alpha, textMessage.Content, number.Content) = (0, "", "");

    /// <param name="text">The name, after the number and a line feed when it has one.</param>
    public void SetText(string text) =>
        (number.Content, textMessage.Content) = text.Split('\n', 2) is [var first, var rest] ? (first, rest) : ("", text);

    /// <param name="wait">Seconds for which it is seen.</param>
    public IEnumerator Play(float wait)
    {
        Owner.Active = true;
        yield return Tween.Between(this, 0, 1, FadeTime, value => group.Alpha = value, Eases.InCubic);
        yield return Wait.Seconds(wait);
        yield return Tween.Between(this, 1, 0, FadeTime, value => group.Alpha = value, Eases.InCubic);
        // The card is at alpha 0 by now, but stays active for this rest. With a wait of 2 the
        // whole call takes .5 + 2 + .5 + .2 = 3.2 seconds.
        yield return Wait.Seconds(Rest);
        Owner.Active = false;
    }
}
