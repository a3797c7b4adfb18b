using System.Globalization;
using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>A number that runs to its new value and then gives a small jump.</summary>
public sealed class TextCountUp : Component
{
    private const float CountTime = .6f,
        PopTime = .16f,
        PopScale = 1.12f;

    private Routine? nowRoutine;
    private long endValue;

    /// <summary>{0} is the number; ":N0" groups its digits.</summary>
    public string format { get; set; } = "{0:N0}";
    public Ease curve { get; init; } = Eases.OutCubic;
    public long num { get; private set; }
    public bool isPlaying => nowRoutine is { IsDone: false };

    public void Setting(long value)
    {
        Stop(nowRoutine);
        Transform.LocalScale = new(1);
        Show(endValue = value);
    }

    public void Play(long min, long max, Action? onFinish = null, float animationTime = CountTime)
    {
        Setting(min);
        endValue = max;
        nowRoutine = Run(Steps());

        IEnumerator Steps()
        {
            for (var time = 0f; time < animationTime; time += World.Clock.Delta)
            {
                // Double, because a power of a hundred million must still end on its own last digit.
                Show(min + (long)((max - min) * (double)curve(time / animationTime)));
                yield return null;
            }
            Show(max);
            onFinish?.Invoke();
            if (min != max)
                yield return Tween.Between(this, PopScale, 1, PopTime, scale => Transform.LocalScale = new(scale, scale, 1));
        }
    }

    public void Stop() => Setting(endValue);

    private void Show(long value)
    {
        num = value;
        if (Get<Text>() is { } text)
            text.Content = string.Format(CultureInfo.InvariantCulture, format, value);
    }
}
