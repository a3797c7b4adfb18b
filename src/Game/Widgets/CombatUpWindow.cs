using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

/// <summary>Power before and after: the number runs up, then the gain appears.</summary>
public sealed class CombatUpWindow : Component
{
    public const float COUNT_UP_TIME = .65f;

    public required TextCountUp beforeNum { get; init; }
    public required TextCountUp afterNum { get; init; }
    public required TextCountUp addNum { get; init; }
    public required CanvasGroup addNumGroup { get; init; }

    public void Setup(int beforeCombat, int afterCombat)
    {
        beforeNum.Setting(beforeCombat);
        afterNum.Setting(afterCombat);
        addNum.Setting(afterCombat - beforeCombat);
        addNumGroup.Alpha = 0;
    }

    /// <summary>Run it once the window is seen. A tap shows the end at once.</summary>
    /// <param name="hasSound">False while a gauge counts up beside it, which has the same sound.</param>
    public IEnumerator CountupCombatProc(bool hasSound = true)
    {
        var (sound, input) = (World.FindService<ISystemSound>(), InputQueue.Of(World));
        if (hasSound)
            sound?.Play(SystemCue.sys_result_pve_exp);
        var isOver = false;
        afterNum.Play(beforeNum.num, afterNum.num, () => isOver = true, COUNT_UP_TIME);
        try
        {
            while (!isOver)
            {
                yield return null;
                if (!isOver && input.Touches.Any(static touch => touch.Phase == TouchPhase.Ended))
                {
                    afterNum.Stop();
                    break;
                }
            }
        }
        finally
        {
            // Also when a key ends the whole count.
            if (hasSound)
                sound?.Stop(SystemCue.sys_result_pve_exp);
        }
        addNumGroup.Alpha = 1;
    }
}
