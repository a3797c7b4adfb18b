namespace Vortan.Game.Widgets;

/// <summary>Whole seconds that fall away in the player's time, whatever the game's speed.</summary>
public sealed class CountDownTimer : NumberSprite
{
    /// <param name="onFinish">Runs once, in the first frame after zero. A stop or a new start prevents it.</param>
    public void StartCountDown(float time, Action? onFinish = null)
    {
        StopAll();
        Enabled = true;
        Run(CountDown(time, onFinish));
    }

    public void StopCountDown()
    {
        StopAll();
        Enabled = false;
    }

    private IEnumerator CountDown(float time, Action? onFinish)
    {
        var start = World.Clock.HandTime;
        var (left, shown) = (time, (long)time);
        do
        {
            left = time - (float)(World.Clock.HandTime - start);
            if ((long)left != shown)
                value = shown = (long)left;
            yield return null;
        } while (left > 0);
        value = 0;
        onFinish?.Invoke();
    }
}
