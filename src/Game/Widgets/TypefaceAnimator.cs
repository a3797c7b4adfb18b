/*
 * Shifts, scales, turns, fades and colours the letters of a text while progress runs from 0 to 1.
 * Play starts a routine that writes progress once a frame, and the setter marks the mesh of the
 * Text on the same object. Modify, which OnCreate registers with that text, reads progress and
 * bends the four corners of a letter through the channels that are set. Progress 1 is the resting
 * state, where stopping and disabling leave the text.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>Lets the letters of a text arrive one after the other.</summary>
public sealed class TypefaceAnimator : Component, IMeshEffect
{
    public enum Style
    {
        Once,
        Loop,
        PingPong,
    }

    /// <summary>A value that each letter passes through. With a separation of 0 all move together, near 1 one by one.</summary>
    public readonly record struct Channel<T>(T From, T To, Ease? Ease = null, float Separation = .5f)
    {
        internal float At(float progress, int letter, int letters)
        {
            // A letter starts part later than the one before it and has a window of part + 1 -
            // Separation, so the last one ends exactly at progress 1. With 4 letters and .5, part
            // is .125 and the window .625: letter 3 runs from .375 to 1.
            var part = Separation / letters;
            return (Ease ?? Eases.OutCubic)(Math.Clamp((progress - letter * part) / (part + 1 - Separation), 0, 1));
        }
    }

    private Routine? playRoutine;

    public float duration { get; init; } = 1;
    public float delay { get; init; }
    public Style style { get; init; }
    public bool playOnAwake { get; init; } = true;
    public Channel<Vector2>? position { get; init; }
    public Channel<float>? scale { get; init; }

    /// <summary>Degrees.</summary>
    public Channel<float>? rotation { get; init; }
    public Channel<float>? alpha { get; init; }
    public Channel<Color>? color { get; init; }
    public event Action? onComplete;

    public bool isPlaying => playRoutine is { IsDone: false };
    public float progress
    {
        get;
        set
        {
            field = value;
            Get<Text>()?.MarkMesh();
        }
    } = 1;

    public void Play()
    {
        Stop(playRoutine);
        playRoutine = Run(Steps());

        IEnumerator Steps()
        {
            progress = 0;
            if (delay > 0)
                yield return Wait.Seconds(delay);
            // Loop and PingPong don't leave this loop by themselves, so onComplete is raised for
            // Once alone. A Once with duration 0 goes straight to the end.
            for (var time = 0f; style != Style.Once || time < duration; time += World.Clock.Delta)
            {
                var round = time / duration;
                // Odd rounds run backwards: at time 1.25 with duration 1 PingPong gives .75, while
                // Loop gives .25.
                progress = style == Style.PingPong && (int)round % 2 == 1 ? 1 - round % 1 : round % 1;
                yield return null;
            }
            progress = 1;
            onComplete?.Invoke();
        }
    }

    public void Stop()
    {
        Stop(playRoutine);
        progress = 1;
    }

    protected override void OnCreate() => Get<Text>()?.AddEffect(this);

    protected override void OnEnable()
    {
        if (playOnAwake)
            Play();
    }

    protected override void OnDisable() => progress = 1;

    void IMeshEffect.Modify(UiMesh mesh, Box area)
    {
        var corners = mesh.Vertices;
        // An outline or a shadow lies below as the same letters once more.
        var letters = corners.Length / 4 / mesh.Layers;
        // With 5 letters in 2 layers quad 7 is letter 2 again, so a shadow keeps step with its
        // letter.
        for (var at = 0; at < letters * mesh.Layers; at++)
            Move(corners.Slice(at * 4, 4), at % letters, letters);
    }

    private void Move(Span<UiVertex> corners, int letter, int letters)
    {
        var middle = (corners[0].Position + corners[2].Position) / 2;
        var shift = position is { } p ? Vector2.Lerp(p.From, p.To, p.At(progress, letter, letters)) : default;
        var size = scale is { } s ? float.Lerp(s.From, s.To, s.At(progress, letter, letters)) : 1;
        var (sin, cos) = MathF.SinCos(
            rotation is { } r ? float.DegreesToRadians(float.Lerp(r.From, r.To, r.At(progress, letter, letters))) : 0
        );
        var opacity = alpha is { } a ? Math.Clamp(float.Lerp(a.From, a.To, a.At(progress, letter, letters)), 0, 1) : 1;
        foreach (ref var corner in corners)
        {
            var way = (corner.Position - middle) * size;
            corner.Position = middle + shift + new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
            if (color is { } c)
                corner.Color = Color.Lerp(c.From, c.To, c.At(progress, letter, letters)).Packed;
            // The top byte is the opacity, scaled and rounded; the lower 24 bits stay. This comes
            // after the colour channel, which overwrites the whole value, so both apply.
            corner.Color = corner.Color & 0xFFFFFF | (uint)((corner.Color >> 24) * opacity + .5f) << 24;
        }
    }
}
