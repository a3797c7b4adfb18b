using Vortan.Engine.Input;

namespace Vortan.Game.Results;

/// <summary>Shows what a battle brought, one thing after the other. A tap shows all of it at once.</summary>
public sealed class ResultShow(SceneBase page)
{
    private const float Longest = 8;
    private bool isHurried;

    /// <param name="Play">Begins, and calls back when everything has been seen.</param>
    /// <param name="Skip">Shows the end at once.</param>
    public sealed record Step(Action<Action> Play, Action Skip);

    public IEnumerator Run(params IReadOnlyList<Step> steps)
    {
        var input = InputQueue.Of(page.World);
        foreach (var step in steps)
        {
            var isSeen = false;
            step.Play(() => isSeen = true);
            for (var time = 0f; !isSeen; time += page.World.Clock.UnscaledDelta)
            {
                if (!isHurried)
                    yield return null;
                isHurried |= input.Touches.Any(static touch => touch.Phase == TouchPhase.Began);
                if (time < Longest && !isHurried)
                    continue;
                step.Skip();
                break;
            }
        }
    }
}
