/*
 * Describes UI movements as lists of timed parts that can be joined, delayed and aimed at elements
 * below. The factories make a move of one part; the chaining methods leave their move as it is and
 * return a new one, so a result that isn't used is lost. Bind looks up each part's element and
 * lets the part read its starting state, which yields one setter per part. Apply then turns the
 * played time into each part's eased progress and hands it to that setter.
 */
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;

namespace Vortan.Engine.Animation;

/// <summary>
/// Movements of UI elements, written as chains: <c>Move.Fade(0, 1, .2f).With(Move.Scale(.92f, 1, .2f, Eases.OutBack)).Then(…)</c>.
/// Positions and sizes refer to how the element was when the clip was bound.
/// </summary>
public sealed class Move : Clip
{
    /// <summary>
    /// Start and Seconds count from the beginning of the whole move. Bind runs once for each
    /// binding; the action it returns runs on each Apply and gets eased progress, which may leave 0
    /// to 1.
    /// </summary>
    private readonly record struct Part(float Start, float Seconds, string Path, Ease Ease, Func<SceneObject, Action<float>> Bind);

    private readonly Part[] parts;

    /// <summary>
    /// The move lasts until its last part ends, not for the sum of its parts: .2 seconds with .3
    /// beside it make .3. Max would throw on an empty list, hence the 0.
    /// </summary>
    private Move(params Part[] parts) => (this.parts, Duration) = (parts, parts.Length == 0 ? 0 : parts.Max(p => p.Start + p.Seconds));

    public override float Duration { get; }

    public static Move Fade(float from, float to, float seconds, Ease? ease = null) =>
        Of(
            seconds,
            ease ?? Eases.Linear,
            target =>
            {
                if (target.Get<CanvasGroup>() is { } group)
                    return t => group.Alpha = float.Lerp(from, to, t);
                // Only an element without children fades by its own graphic. One with children
                // gets a group while it is bound, before anything plays.
                if (target.Get<Graphic>() is { } graphic && target.Children.Count == 0)
                    return t => graphic.Alpha = float.Lerp(from, to, t);
                var added = target.Add(new CanvasGroup());
                return t => added.Alpha = float.Lerp(from, to, t);
            }
        );

    /// <summary>
    /// Lerp doesn't clamp, so an ease that overshoots carries through: from .92 to 1, OutBack peaks
    /// at about 1.004.
    /// </summary>
    public static Move Scale(float from, float to, float seconds, Ease? ease = null) =>
        Of(
            seconds,
            ease ?? Eases.OutCubic,
            target => t => target.Transform.LocalScale = new Vector3(new Vector2(float.Lerp(from, to, t)), 1)
        );

    /// <summary>Between two places of the parent, wherever the element is when it begins.</summary>
    public static Move Between(Vector2 from, Vector2 to, float seconds, Ease? ease = null) =>
        Of(seconds, ease ?? Eases.OutCubic, target => t => target.Rect.AnchoredPosition = Vector2.Lerp(from, to, t));

    /// <summary>From an offset to an offset of the element's own place.</summary>
    public static Move Slide(Vector2 from, Vector2 to, float seconds, Ease? ease = null) =>
        Of(
            seconds,
            ease ?? Eases.OutCubic,
            target =>
            {
                // Read once, at binding. Bound again while it is displaced, the element takes that
                // place for its home.
                var home = target.Rect.AnchoredPosition;
                return t => target.Rect.AnchoredPosition = home + Vector2.Lerp(from, to, t);
            }
        );

    /// <summary>
    /// Inside this class the bare name Turn means this method, so the type needs its namespace in
    /// front.
    /// </summary>
    public static Move Turn(float fromDegrees, float toDegrees, float seconds, Ease? ease = null) =>
        Of(
            seconds,
            ease ?? Eases.Linear,
            target => t => target.Transform.LocalRotation = Engine.Turn.Degrees(0, 0, float.Lerp(fromDegrees, toDegrees, t))
        );

    public static Move Tint(Color from, Color to, float seconds, Ease? ease = null) =>
        Of(
            seconds,
            ease ?? Eases.Linear,
            target => target.Get<Graphic>() is { } graphic ? t => graphic.Color = Color.Lerp(from, to, t) : static _ => { }
        );

    /// <summary>
    /// With 0 seconds the height is set in full as soon as the part begins.
    /// </summary>
    public static Move Height(float height, float seconds = 0) =>
        Of(
            seconds,
            Eases.OutCubic,
            target =>
            {
                var before = target.Rect.Height;
                return t => target.Rect.Height = float.Lerp(before, height, t);
            }
        );

    /// <summary>
    /// Moves nothing, but its length counts in Duration, so that what follows by Then starts later.
    /// </summary>
    public static Move Hold(float seconds) => Of(seconds, Eases.Linear, _ => static _ => { });

    /// <summary>Steps through pictures.</summary>
    public static Move Frames(IReadOnlyList<Sprite> sprites, float seconds) =>
        Of(
            seconds,
            Eases.Linear,
            target =>
                target.Get<Image>() is { } image
                    ? t => image.Sprite = sprites[Math.Min((int)(t * sprites.Count), sprites.Count - 1)]
                    : static _ => { }
        );

    /// <summary>
    /// Begins when the longest part so far has ended, not the one added last.
    /// </summary>
    public Move Then(Move next) => Join(next, Duration);

    public Move With(Move other) => Join(other, 0);

    public Move After(float seconds) =>
        new([.. parts.Select(p => p with { Start = p.Start + seconds })]) { Loops = Loops, Events = Events };

    /// <summary>Moves an element below instead of the animated one itself.</summary>
    public Move On(string path) => new([.. parts.Select(p => p with { Path = path })]) { Loops = Loops, Events = Events };

    public Move Repeat() => new(parts) { Loops = true, Events = Events };

    /// <summary>
    /// The time counts from the start of this move and shifts when it is joined to another: raised
    /// at .1 in a move that follows one of .3 seconds, the event comes at .4.
    /// </summary>
    public Move Raise(string name, float time = 0, object? argument = null) =>
        new(parts) { Loops = Loops, Events = [.. Events, new ClipEvent(time, name, argument)] };

    /// <summary>
    /// The sort is stable, so parts with the same start keep the order in which they were joined. A
    /// path that leads nowhere gets an empty setter, and its part still takes its time.
    /// </summary>
    public override IBoundClip Bind(SceneObject root) =>
        new Bound([
            .. parts
                .OrderBy(p => p.Start)
                .Select(p =>
                    (p, (p.Path == "" ? root : root.Find(p.Path) ?? root.FindDeep(p.Path)) is { } target ? p.Bind(target) : static _ => { })
                ),
        ]);

    /// <summary>A movement of anything else.</summary>
    public static Move Of(float seconds, Ease ease, Func<SceneObject, Action<float>> bind) => new(new Part(0, seconds, "", ease, bind));

    /// <summary>
    /// Whether the result loops is decided by this move alone; a Repeat on the other is dropped.
    /// </summary>
    private Move Join(Move other, float at) =>
        new([.. parts, .. other.parts.Select(p => p with { Start = p.Start + at })])
        {
            Loops = Loops,
            Events = [.. Events, .. other.Events.Select(e => e with { Time = e.Time + at })],
        };

    private sealed class Bound((Part Part, Action<float> Set)[] parts) : IBoundClip
    {
        /// <summary>
        /// Parts that have ended go on setting their last value, and the order by start lets later
        /// ones overwrite it. After a fade to 1 in .2 seconds and a hold of 1, a linear fade to 0
        /// in .2 seconds has reached .5 at 1.3: the first sets 1, then the last sets .5.
        /// </summary>
        public void Apply(float time, float weight)
        {
            // What has not begun stays at its first value, unless an earlier part of the chain moves the same thing.
            foreach (var (part, set) in parts)
                if (time >= part.Start || part.Start == 0)
                    set(part.Ease(part.Seconds <= 0 ? 1 : Math.Clamp((time - part.Start) / part.Seconds, 0, 1)));
        }
    }
}
