using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>A share from 0 to 1. What is lost stays pale for a moment, so that the eye sees how much it was.</summary>
public class CommonGage : Component
{
    private const float LossDelay = .35f,
        LossTime = .4f;

    private Routine? loss,
        change;

    public required Image filledImage { get; init; }
    public Image? lostImage { get; init; }
    public float GageValue { get; private set; } = 1;

    /// <summary>Shows a value at once.</summary>
    public void Setup(float value)
    {
        Stop(change);
        Stop(loss);
        GageValue = Math.Clamp(value, 0, 1);
        filledImage.FillAmount = GageValue;
        if (lostImage != null)
            lostImage.FillAmount = GageValue;
    }

    /// <summary>The front jumps, the pale part follows.</summary>
    public void Lose(float value)
    {
        var before = lostImage?.FillAmount ?? 0;
        Setup(value);
        if (lostImage == null || before <= GageValue)
            return;
        lostImage.FillAmount = before;
        loss = Run(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(LossDelay);
            yield return Tween.Between(this, before, GageValue, LossTime, share => lostImage.FillAmount = share);
        }
    }

    /// <summary>Moves to a value and tells the way there, the end included.</summary>
    public Routine UpdateGage(float value, float updateTime, Action<float>? updateExp = null, Action? callback = null, Ease? ease = null)
    {
        Stop(change);
        return change = Run(Steps());

        IEnumerator Steps()
        {
            var start = GageValue;
            for (var time = 0f; time < updateTime; time += World.Clock.Delta)
            {
                Show(start + (value - start) * (ease ?? Eases.Linear)(time / updateTime));
                yield return null;
            }
            Show(value);
            callback?.Invoke();
        }

        void Show(float share)
        {
            GageValue = Math.Clamp(share, 0, 1);
            filledImage.FillAmount = GageValue;
            if (lostImage != null)
                lostImage.FillAmount = GageValue;
            updateExp?.Invoke(GageValue);
        }
    }
}
