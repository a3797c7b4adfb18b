using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>Rolls the number on the same object from one value to another.</summary>
public sealed class CountUp : Component
{
    private Routine? nowRoutine;

    public float countTime { get; init; } = 1;
    public Ease curve { get; init; } = Eases.Linear;

    /// <summary>Changed digits fall into place, and the count waits for them.</summary>
    public bool isAnimation { get; init; }
    public bool IsPlaying => nowRoutine is { IsDone: false };

    private NumberSprite numberSprite => Get<NumberSprite>()!;

    /// <summary>A count under way ends without its <paramref name="onFinish"/>.</summary>
    public void Play(int min, int max, Action? onFinish = null)
    {
        Stop(nowRoutine);
        numberSprite.isAnimation = false;
        numberSprite.value = min;
        numberSprite.isAnimation = isAnimation;
        nowRoutine = Run(Steps());

        IEnumerator Steps()
        {
            for (var time = 0f; time < countTime && numberSprite.value != max; time += World.Clock.Delta)
            {
                numberSprite.value = (long)double.Lerp(min, max, curve(time / countTime));
                yield return null;
                while (numberSprite.isAnimating)
                    yield return null;
            }
            numberSprite.value = max;
            onFinish?.Invoke();
        }
    }
}
