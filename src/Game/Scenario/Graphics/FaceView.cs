using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>A fighter's face in close-up, with the mood that a scene sets.</summary>
public sealed class FaceView : Component
{
    private const float Distance = 2.6f,
        FieldOfView = 12.5f;

    private (int Who, float Scale) shown = (-1, 1);

    public required FigureView figure { get; init; }

    /// <summary>The face can be seen.</summary>
    public bool IsPlaced => veil.Alpha > 0;
    private CanvasGroup veil => field ??= GetOrAdd<CanvasGroup>();

    public static FaceView Make(UiKit ui, float width, float height)
    {
        var figure = ui.Figure(width, height);
        figure.ComesAtOnce = true;
        return figure.Owner.Add(new FaceView { figure = figure });
    }

    /// <param name="form">Of the player's own fighter.</param>
    public void Show(int who, Expression mood, float scale = 1, int? form = null)
    {
        StopAll();
        Run(Steps());

        IEnumerator Steps()
        {
            // Another mood is no reason to look away.
            if (IsPlaced && shown == (who, scale) && figure.Animator is { } known && known.Exists())
            {
                known.Get<Figure>()?.Mood = mood;
                yield break;
            }
            shown = (who, scale);
            // The face isn't placed yet.
            veil.Alpha = 0;
            figure.Form = form;
            yield return figure.Show(who, "Idle", 12);
            if (figure.Animator is { } body && body.Owner.FindDeep("b_C_Head") is { } head)
            {
                body.Get<Figure>()?.Mood = mood;
                body.Get<FigureLife>()?.Blinks = false;
                // One frame later the head is where the motion holds it.
                yield return null;
                var middle = head.Transform.Position - body.Transform.Position + new Vector3(0, .09f, 0);
                figure.Look(middle + new Vector3(0, 0, Distance), middle, FieldOfView / Math.Max(.1f, scale));
            }
            veil.Alpha = 1;
        }
    }
}
