namespace Vortan.Game.Widgets;

/// <summary>A button that also tells in which direction a finger flicked over it. A flick is no click.</summary>
public sealed class FlickInput : ButtonExpansion, IFlickHandler
{
    public event Action? leftFlick,
        rightFlick,
        upFlick,
        downFlick;

    public override void ClearClickEvent()
    {
        base.ClearClickEvent();
        leftFlick = rightFlick = upFlick = downFlick = null;
    }

    public void OnFlick(ExtraTouchEventData touch)
    {
        CancelPress();
        // Listeners for left and right also get slanting flicks.
        if ((touch.moveVec.X <= 0 ? leftFlick : rightFlick) is { } sideways)
            sideways();
        else
            (touch.moveVec.Y > 0 ? upFlick : downFlick)?.Invoke();
    }
}

/// <summary>Turns pages by a flick over an object that catches touches: 1 to the left for the next page, -1 to the right.</summary>
public sealed class FlickTurn(Action<int> turn) : Component, IFlickHandler
{
    public void OnFlick(ExtraTouchEventData touch)
    {
        Get<ButtonExpansion>()?.CancelPress();
        turn(touch.moveVec.X <= 0 ? 1 : -1);
    }
}

/// <summary>Answers a series of flicks with as many short effects around its place.</summary>
public sealed class FlickEffect : Component, IFlickHandler
{
    private int flickCount;

    /// <summary>Makes one effect. It is faded in and out, and then destroyed.</summary>
    public required Func<Graphic> effect { get; init; }
    public required SceneObject parent { get; init; }
    public float effectDuration { get; init; } = .1f;
    public float effectFadeTime_In { get; init; } = .05f;
    public float effectFadeTime_Out { get; init; } = .1f;

    /// <summary>Flicks count together for so many seconds.</summary>
    public float inputDuration { get; init; } = 1;

    public void OnFlick(ExtraTouchEventData touch)
    {
        if (++flickCount == 1)
            Run(Burst());
    }

    private IEnumerator Burst()
    {
        yield return Wait.Seconds(inputDuration);
        // What was waited for may have come.
        for (var i = 0; i < flickCount && Owner.ActiveInHierarchy; i++)
        {
            Run(Shine(effect()));
            yield return Wait.Seconds(effectDuration);
        }
        flickCount = 0;
    }

    private IEnumerator Shine(Graphic light)
    {
        light.Owner.SetParent(parent);
        light.Owner.Rect.AnchoredPosition = new(Random.Shared.Next(-100, 100), Random.Shared.Next(-300, 300));
        light.Transform.LocalRotation = Turn.Degrees(0, 0, Random.Shared.Next(360));
        yield return Fade(light, 0, 1, effectFadeTime_In);
        yield return Wait.Seconds(effectDuration);
        yield return Fade(light, 1, 0, effectFadeTime_Out);
        light.Owner.Destroy();
    }

    private IEnumerator Fade(Graphic light, float from, float to, float time)
    {
        for (var passed = 0f; passed < time; passed += World.Clock.Delta)
        {
            light.Alpha = float.Lerp(from, to, passed / time);
            yield return null;
        }
        light.Alpha = to;
    }
}

/// <summary>A round button: its corners are not touched.</summary>
public sealed class CircleButton : ButtonExpansion
{
    protected override void OnStart()
    {
        base.OnStart();
        var radius = Owner.Rect.Width / 2;
        raycastField?.HitFilter = place => place.Length() < radius;
    }
}
