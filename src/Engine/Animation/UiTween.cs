/*
 * Runs value changes as routines of a component. Each Between only turns progress into a value of
 * its type and leaves the rest to Run, which starts the routine and notes it in a list kept once
 * per world. Stop searches that list by object and name, so it reaches only tweens that were
 * started through Run.
 */
using System.Collections;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>
/// Changes a value over time: <c>Tween.Between(this, 0, 1, .3f, v => image.Alpha = v)</c>. A tween ends with its
/// component; <see cref="Stop"/> ends those of an object early, without their completion.
/// </summary>
public static class Tween
{
    /// <summary>
    /// Not clamped: with an ease that overshoots, set gets values beyond the aim.
    /// </summary>
    public static Routine Between(
        Component owner,
        float from,
        float to,
        float seconds,
        Action<float> set,
        Ease? ease = null,
        WrapMode wrap = WrapMode.Clamp,
        string name = "",
        Action? done = null
    ) => Run(owner, seconds, t => set(from + (to - from) * t), ease, done, wrap: wrap, name: name);

    public static Routine Between(
        Component owner,
        Vector2 from,
        Vector2 to,
        float seconds,
        Action<Vector2> set,
        Ease? ease = null,
        WrapMode wrap = WrapMode.Clamp,
        string name = "",
        Action? done = null
    ) => Run(owner, seconds, t => set(from + (to - from) * t), ease, done, wrap: wrap, name: name);

    public static Routine Between(
        Component owner,
        Color from,
        Color to,
        float seconds,
        Action<Color> set,
        Ease? ease = null,
        WrapMode wrap = WrapMode.Clamp,
        string name = "",
        Action? done = null
    ) => Run(owner, seconds, t => set(Color.Lerp(from, to, t)), ease, done, wrap: wrap, name: name);

    /// <param name="set">Gets the eased progress.</param>
    /// <param name="wrap">Other than <see cref="WrapMode.Clamp"/> it never ends by itself.</param>
    public static Routine Run(
        Component owner,
        float seconds,
        Action<float> set,
        Ease? ease = null,
        Action? done = null,
        WrapMode wrap = WrapMode.Clamp,
        string name = ""
    )
    {
        ease ??= Eases.OutCubic;
        var routine = owner.Run(Steps());
        // With 0 seconds there is nothing to wait for, and a routine that is already done needs no
        // place in the list.
        if (!routine.IsDone)
            Running.Of(owner.World).Add(routine, name);
        return routine;

        IEnumerator Steps()
        {
            var clock = owner.World.Clock;
            // A wrapping tween stays in this loop. Without the check for seconds above 0, one of
            // no length would divide by zero and never leave it.
            for (var time = 0f; time < seconds || (wrap != WrapMode.Clamp && seconds > 0); time += clock.Delta)
            {
                // Whole numbers count the passes. At 1.25 a ping-pong is on its way back and gives
                // .75, while other wrapping starts over and gives .25.
                var t = time / seconds;
                set(ease(wrap == WrapMode.PingPong && (int)t % 2 == 1 ? 1 - t % 1 : t % 1));
                // Delta is added only after this pause, so the first step shows the value at 0.
                // The last one seldom hits the end exactly, which is why progress 1 is set after
                // the loop.
                yield return null;
            }
            set(ease(1));
            done?.Invoke();
        }
    }

    /// <summary>Ends the tweens of an object's components, or those of one name.</summary>
    public static void Stop(SceneObject owner, string? name = null) => Running.Of(owner.World).Stop(owner, name);

    private sealed class Running
    {
        private readonly List<(Routine Routine, string Name)> all = [];

        /// <summary>
        /// Created on first use and then shared by the tweens of that world.
        /// </summary>
        public static Running Of(World world)
        {
            if (world.FindService<Running>() is { } list)
                return list;
            world.AddService(list = new Running());
            return list;
        }

        public void Add(Routine routine, string name)
        {
            // Finished routines are cleared out only here, so until the next tween starts they
            // stay listed.
            all.RemoveAll(static t => t.Routine.IsDone);
            all.Add((routine, name));
        }

        public void Stop(SceneObject owner, string? name)
        {
            // Walks a copy, so the list may change while routines stop. Null matches any name, but
            // an empty one only tweens started without a name. Objects below the owner keep
            // theirs.
            foreach (var (routine, itsName) in all.ToArray())
                if (routine.Owner.Owner == owner && (name == null || name == itsName))
                    routine.Stop();
        }
    }
}
