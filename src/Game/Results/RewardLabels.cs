using Vortan.Engine.Animation;
using Vortan.Engine.Input;
using Vortan.Game.Stories;

namespace Vortan.Game.Results;

/// <summary>
/// Why things were won, on their pictures. The labels pop up when everything lies there. Nothing waits for them, and a tap shows all.
/// </summary>
internal sealed class RewardLabels(Component owner)
{
    private const int Most = 15;
    private const float PopTime = .2f,
        Longest = .8f;

    private readonly List<(FrameIcon Icon, (string, uint)[] Labels)> hidden = [];
    private Routine? running;

    /// <summary>Hides the labels of a reward that is shown already.</summary>
    public void Hide(FrameIcon icon, RewardIconParam reward)
    {
        if (reward.Reasons(icon.World) is not { Length: > 0 } labels)
            return;
        // Its place stays free.
        icon.Labels(labels[..1]);
        Scale(icon, 0);
        hidden.Add((icon, labels));
    }

    /// <summary>Forgets pictures that show something else now.</summary>
    public void Clear()
    {
        owner.Stop(running);
        foreach (var (icon, _) in hidden)
            Scale(icon, 1);
        hidden.Clear();
    }

    /// <param name="after">Seconds until the first one.</param>
    public void Pop(bool isTogether, float after = 0)
    {
        if (hidden.Count > 0)
            running = owner.Run(Steps(isTogether, after));
    }

    private IEnumerator Steps(bool isTogether, float after)
    {
        var popping = hidden.Take(Most).ToArray();
        var pause = isTogether || popping.Length == 1 ? 0 : Math.Min(PopTime, (Longest - PopTime) / (popping.Length - 1));
        var input = InputQueue.Of(owner.World);
        for (var time = -after; time < PopTime + pause * (popping.Length - 1); time += owner.World.Clock.Delta)
        {
            if (input.Touches.Any(static touch => touch.Phase == TouchPhase.Began) || input.WasPressed(Key.Enter))
                break;
            foreach (var (i, (icon, _)) in popping.Index())
                Scale(icon, Eases.OutBack(Math.Clamp((time - i * pause) / PopTime, 0, 1)));
            yield return null;
        }
        foreach (var (icon, labels) in hidden)
        {
            Scale(icon, 1);
            icon.Labels(labels);
        }
        hidden.Clear();
    }

    private static void Scale(FrameIcon icon, float scale) => icon.label.Transform.LocalScale = new(scale, scale, 1);
}
