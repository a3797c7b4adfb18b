/*
 * Sets up a world with a canvas and simulated input, so that single widgets can be tested without
 * the whole game. Show hangs an element into the canvas, and Touch and Press feed the input queue;
 * they all let time pass through Frames. Dispose leaves the world's scope before the world itself
 * goes.
 */
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Ui;

namespace Vortan.Tests;

/// <summary>A canvas whose units are window pixels, and a finger and keys that reach it as real input does.</summary>
internal sealed class Stage : IDisposable
{
    private readonly World.Scope scope;

    public Stage()
    {
        // The initializer of World has run before this body, so the world can be entered here,
        // before the first scene objects are made.
        scope = World.Enter();
        Input = InputQueue.Of(World);
        Input.ScreenSize = new(1080, 1920);
        Pointer = new SceneObject("input").Add(new Game.Widgets.ExtraTouchInputModule());
        Ui = new UiKit(World);
        Canvas = Ui.Node("canvas").Add(new Canvas());
        Canvas.Prepare(Input.ScreenSize);
    }

    public World World { get; } = new();
    public InputQueue Input { get; }
    public PointerInput Pointer { get; }
    public UiKit Ui { get; }
    public Canvas Canvas { get; }

    public T Show<T>(T component)
        where T : Component
    {
        Show(component.Owner);
        return component;
    }

    public void Show(SceneObject element)
    {
        element.SetParent(Canvas.Owner);
        Frames(1);
    }

    public void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Input.NextFrame();
            World.Step(1 / 60f);
            Canvas.Prepare(Input.ScreenSize);
        }
    }

    /// <summary>A finger's way in canvas units, a step each frame.</summary>
    public void Touch(Vector2 from, int restFrames = 3, params Vector2[] way)
    {
        // Canvas units start at the centre and input at a corner: with 1080 by 1920, (0, 0)
        // becomes (540, 960).
        var half = Input.ScreenSize / 2;
        Input.Touch(0, TouchPhase.Began, from + half);
        Frames(restFrames);
        var at = from;
        foreach (var next in way)
        {
            Input.Touch(0, TouchPhase.Moved, (at = next) + half);
            Frames(1);
        }
        Input.Touch(0, TouchPhase.Ended, at + half);
        Frames(1);
    }

    public void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Input.PressKey(key);
            // Without a frame in between, press and release would fall into the same one.
            Frames(1);
            Input.ReleaseKey(key);
            Frames(1);
        }
    }

    public void Dispose()
    {
        scope.Dispose();
        World.Dispose();
    }
}
