/*
 * Reads one row as a tween and plays it on a scene object. The constructor takes the type from
 * Arg2, the values from Arg3, the easing from Arg4 and the loop from Arg5, so a malformed row
 * fails before anything moves. Play stops what runs under the same name, waits out the delay, then
 * lets Movement read the target's present state and return a function that sets it for a share of
 * the way. That function stays in a field, from which Finish applies the end of the way.
 */
using System.Collections;
using System.Globalization;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Graphics;
using Vortan.Scenario.Sheets;

namespace Vortan.Scenario.Play;

/// <summary>
/// A movement as scenario cells describe it. The type is one of Move, Scale, Rotate and Color with To, From, Add or By, or Shake and
/// Punch with Position, Scale or Rotation, or Stop. Its values are "x=10 y=0 time=0.5 delay=0.1", or "color=#FF0000 time=1".
/// </summary>
public sealed class ScenarioTween
{
    private const float DefaultTime = .4f;
    private const string Name = "scenario";
    private static readonly string[] families = ["Move", "Scale", "Rotate", "Color"];

    private readonly string family,
        kind;
    /// <summary>
    /// Holds the axes x, y and z along with time and delay. A key that nothing reads is kept
    /// without complaint, and of a repeated key the last value counts.
    /// </summary>
    private readonly Dictionary<string, float> values = [];
    private readonly Color color = Color.White;
    private readonly Ease ease;
    private readonly WrapMode loop;
    /// <summary>
    /// Null until Play is past its delay; until then Finish has no end to apply.
    /// </summary>
    private Action<float>? movement;

    /// <exception cref="ScenarioException"/>
    public ScenarioTween(ScenarioRow row)
    {
        var type = row.Text("Arg2");
        (family, kind) = Split(type) ?? throw new ScenarioException($"{row.Place}: nothing moves by '{type}'.");
        (ease, loop) = (row.Ease("Arg4"), row.Loop("Arg5"));
        foreach (var token in row["Arg3"].Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // Both "x" and "x=1=2" fail here. "x=" passes, and float.Parse then throws a
            // FormatException instead of a ScenarioException.
            if (token.Split('=') is not [var key, var value])
                throw new ScenarioException($"{row.Place}: '{token}' is no value of a movement.");
            if (key == "color")
                color = Cells.Color(value) ?? throw new ScenarioException($"{row.Place}: '{value}' is no colour.");
            else
                values[key] = float.Parse(value, CultureInfo.InvariantCulture);
        }
    }

    public bool IsStop => family == "Stop";

    /// <summary>Ends when the movement does. One that repeats goes on alone.</summary>
    public IEnumerator Play(SceneObject target)
    {
        // Tweens are named by family, so a new MoveTo replaces a running move but leaves a scale
        // going. Stop goes through all four names.
        foreach (var stopped in IsStop ? families : [family])
            Tween.Stop(target, Name + stopped);
        if (IsStop || target.Get<Component>() is not { } owner)
            yield break;
        if (values.GetValueOrDefault("delay") is > 0 and var delay)
            yield return Wait.Seconds(delay);
        // The target may have been destroyed during the delay.
        if (!target.Exists())
            yield break;
        // Movement reads the starting state here, after the delay, so whatever changed the target
        // meanwhile is taken into account.
        var tween = Tween.Run(
            owner,
            values.GetValueOrDefault("time", DefaultTime),
            movement = Movement(target),
            ease,
            wrap: loop,
            name: Name + family
        );
        if (loop == WrapMode.Clamp)
            yield return tween;
    }

    /// <summary>Brings what is still moving to its end at once.</summary>
    public void Finish(SceneObject target)
    {
        if (!target.Exists())
            return;
        Tween.Stop(target, Name + family);
        movement?.Invoke(ease(1));
    }

    private static (string, string)? Split(string type)
    {
        if (type == "Stop")
            return ("Stop", "");
        // ColorAdd is turned away by its last letter. ColorBy passes, and Movement treats it like
        // ColorTo.
        foreach (var family in families)
            if (
                type.StartsWith(family, StringComparison.Ordinal)
                && type[family.Length..] is "To" or "From" or "Add" or "By"
                && !(family == "Color" && type.EndsWith('d'))
            )
                return (family, type[family.Length..]);
        // The affected property becomes the family: ShakePosition gives Move and Shake, so it
        // shares its tween name with MoveTo and either one replaces the other.
        foreach (var how in new[] { "Shake", "Punch" })
            if (type.StartsWith(how, StringComparison.Ordinal) && type[how.Length..] is "Position" or "Scale" or "Rotation")
                return (
                    type[how.Length..] switch
                    {
                        "Position" => "Move",
                        "Scale" => "Scale",
                        _ => "Rotate",
                    },
                    how
                );
        return null;
    }

    /// <summary>Sets the target for a share of the way.</summary>
    private Action<float> Movement(SceneObject target)
    {
        if (family == "Color")
        {
            var graphic = target.Get<GraphicObject>();
            // From begins at the written colour and ends at the present one; the other kinds go
            // the opposite way. A target without a GraphicObject is left as it is.
            var (start, end) = kind == "From" ? (color, graphic?.CustomColor ?? color) : (graphic?.CustomColor ?? color, color);
            return t => graphic?.CustomColor = Color.Lerp(start, end, t);
        }
        var (now, set) = Access(target);
        float Or(string axis, float fallback) => values.GetValueOrDefault(axis, fallback);
        switch (kind)
        {
            case "Shake" or "Punch":
                // The factor 1 - t lets both die away, so at t = 1 the target is back where it
                // began. A punch with x=40 is 30 out at t = 0.25, back at 0.5, and 10 out at 0.75.
                var way = new Vector3(Or("x", 0), Or("y", 0), Or("z", 0));
                // A shake trembles, a punch swings out and back.
                return kind == "Shake"
                    ? t => set(now + way * (1 - t) * MathF.Sin(t * 50))
                    : t => set(now + way * (1 - t) * MathF.Abs(MathF.Sin(t * MathF.Tau)));
            case "Add" or "By":
                // Only ScaleBy multiplies, so its unnamed axes default to 1 instead of 0. From a
                // scale of 2, ScaleBy x=1.5 ends at 3 and ScaleAdd x=1.5 at 3.5.
                var by =
                    family == "Scale" && kind == "By"
                        ? now * new Vector3(Or("x", 1), Or("y", 1), Or("z", 1))
                        : now + new Vector3(Or("x", 0), Or("y", 0), Or("z", 0));
                return t => set(Vector3.Lerp(now, by, t));
            default:
                // Axes that are not named keep their present value, so "x=10" moves nothing along
                // y.
                var other = new Vector3(Or("x", now.X), Or("y", now.Y), Or("z", now.Z));
                var (from, to) = kind == "From" ? (other, now) : (now, other);
                return t => set(Vector3.Lerp(from, to, t));
        }
    }

    /// <summary>
    /// Pairs the value at this moment with a setter for the same property. A move ignores z, and a
    /// rotation is blended angle by angle, so going from 0 to 360 makes a full turn.
    /// </summary>
    private (Vector3 Now, Action<Vector3> Set) Access(SceneObject target)
    {
        var place = target.Rect;
        return family switch
        {
            "Move" => (new(place.AnchoredPosition, 0), value => place.AnchoredPosition = new(value.X, value.Y)),
            "Scale" => (place.LocalScale, value => place.LocalScale = value),
            _ => (Turn.Angles(place.LocalRotation), value => place.LocalRotation = Turn.Degrees(value.X, value.Y, value.Z)),
        };
    }
}
