/*
 * Turns expression events from an Animator further up into jaw movement. OnCreate gives the object
 * an Animator of its own with one state per clip, OnStart subscribes to the one above, and OnEvent
 * fades to the matching state. The bound clips write to the SecondaryBlendShapeProxy, which
 * CharacterModelManager.Build adds to the object before this component.
 */
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>Moves the jaw along with the face that is drawn on it: it falls in a shout, and a blow throws it from side to side.</summary>
public sealed class FaceMotion : Component
{
    private const float Change = .05f;

    /// <summary>
    /// Calm must stay, as OnEvent falls back on it. Key times have to rise within a clip.
    /// </summary>
    private static readonly Dictionary<Expression, JawClip> clips = new()
    {
        [Expression.Shout] = new((0, .3f, 0, 0), (.07f, 1.2f, 0, 0), (.16f, 1, 0, 0)),
        [Expression.Pain] = new((0, 0, .9f, -1), (.06f, .3f, .3f, .9f), (.14f, .4f, 0, -.5f), (.24f, .35f, .2f, .2f), (.36f, .3f, .2f, 0)),
        [Expression.Surprise] = new((0, 0, 0, 0), (.10f, .75f, 0, 0)),
        [Expression.Joy] = new((0, .2f, 0, 0), (.12f, .6f, 0, 0)),
        [Expression.Grit] = new((0, 0, .3f, 0), (.10f, 0, .9f, 0)),
        [Expression.Fierce] = new((0, 0, .35f, 0)),
        [Expression.Calm] = new((0, 0, 0, 0)),
    };

    private Animator body = null!,
        face = null!;

    /// <summary>The fighter's own time.</summary>
    public Func<float>? DeltaTime { get; init; }

    protected override void OnCreate()
    {
        face = Owner.Add(new Animator { DeltaTime = DeltaTime });
        foreach (var (expression, clip) in clips)
            face.AddState(expression.ToString(), clip);
    }

    protected override void OnStart()
    {
        // Starts at the parent, since this object carries the face Animator itself.
        if (Owner.Parent?.GetInParents<Animator>() is not { } found)
            return;
        body = found;
        body.Event += OnEvent;
        // Catches up with an expression that was set before the subscription.
        if (body.LastSet() is { } set)
            OnEvent(set);
    }

    /// <summary>
    /// body is still null if no Animator was found.
    /// </summary>
    protected override void OnDestroy() => body?.Event -= OnEvent;

    private void OnEvent(ClipEvent moment)
    {
        if (moment is { Name: Figure.ExpressionEvent, Argument: Expression expression })
            face.CrossFade((clips.ContainsKey(expression) ? expression : Expression.Calm).ToString(), Change);
    }

    /// <param name="keys">Seconds; open, pressed back, to the left or with negative numbers to the right.</param>
    private sealed class JawClip(params (float Time, float Open, float Back, float Left)[] keys) : Clip
    {
        /// <summary>
        /// Clips with a single key at 0, such as Calm, still get a length above zero.
        /// </summary>
        public override float Duration { get; } = Math.Max(keys[^1].Time, .01f);

        public override IBoundClip Bind(SceneObject root) => new Bound(keys, root.Get<SecondaryBlendShapeProxy>()!);

        private sealed class Bound((float Time, float Open, float Back, float Left)[] keys, SecondaryBlendShapeProxy jaw) : IBoundClip
        {
            public void Apply(float time, float weight)
            {
                var next = 0;
                // Stops at the first key not yet passed, or at the last. Shout at .1 s lies
                // between .07 and .16, so part is 1/3 and Open about 1.13.
                while (next < keys.Length - 1 && keys[next].Time < time)
                    next++;
                var (from, to) = (keys[Math.Max(next - 1, 0)], keys[next]);
                // Equal times, as before the first key, give 1 and avoid a division by zero.
                var part = to.Time > from.Time ? Math.Clamp((time - from.Time) / (to.Time - from.Time), 0, 1) : 1;
                var left = float.Lerp(from.Left, to.Left, part);
                jaw.F = float.Lerp(jaw.F, float.Lerp(from.Open, to.Open, part), weight);
                jaw.B = float.Lerp(jaw.B, float.Lerp(from.Back, to.Back, part), weight);
                // One signed number drives two shapes: -.5 aims for L 0 and R .5.
                jaw.L = float.Lerp(jaw.L, Math.Max(0, left), weight);
                jaw.R = float.Lerp(jaw.R, Math.Max(0, -left), weight);
            }
        }
    }
}
