using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;

namespace Vortan.Tour;

/// <summary>The hand of somebody who does what the guide shows, while the game goes on.</summary>
/// <param name="step">One picture further.</param>
internal sealed class GuidedHand(Visitor v, Action step)
{
    /// <summary>Where fighters stand and no button lies, as a share of the picture.</summary>
    private static readonly Vector2 free = new(.5f, .35f);

    private static UIMenuMask Guide => GeneralRoot.Instance.uiTutorial;
    private Vector2 Size => v.Host.Input.ScreenSize;

    public void Follow()
    {
        if (Guide.Pointed != default)
            Touch(Size / 2 + Guide.Pointed * Size.X / 1080);
        else if (Guide.Shown == UIMenuMask.Gesture.Swipe)
            Drag(free, free + new Vector2(.35f, 0), 5);
        else if (Guide.Shown == UIMenuMask.Gesture.Hold)
            Drag(free, free, 60);
        else
            TouchFree();
    }

    public void TouchFree() => Touch(Size * free);

    public void Touch(Vector2 place)
    {
        const int Frames = 4;
        Arrange();
        v.Host.Input.Touch(0, TouchPhase.Began, place);
        for (var i = 0; i < Frames; i++)
            step();
        v.Host.Input.Touch(0, TouchPhase.Ended, place);
        step();
    }

    /// <param name="from">As a share of the picture, as is the other place.</param>
    public void Drag(Vector2 from, Vector2 to, int frames)
    {
        Arrange();
        v.Host.Input.Touch(0, TouchPhase.Began, from * Size);
        for (var i = 1; i <= frames; i++)
        {
            step();
            v.Host.Input.Touch(0, TouchPhase.Moved, Vector2.Lerp(from, to, (float)i / frames) * Size);
        }
        v.Host.Input.Touch(0, TouchPhase.Ended, to * Size);
        step();
    }

    /// <summary>Nothing is drawn, so nobody else has put things in their places.</summary>
    public void Arrange()
    {
        foreach (var canvas in CanvasList.Of(v.Host.World).InOrder.ToArray())
            canvas.Prepare(Size);
        Guide.Arrange();
    }
}
