namespace Vortan.Engine.Drawing.Effects;

/// <summary>Seconds that have passed for an object: 0 while a battle is paused.</summary>
public delegate float DeltaTime();

/// <summary>Something that plays in the air and ends.</summary>
public abstract class Effect : FreeRenderer
{
    /// <summary>The game's time when null.</summary>
    public DeltaTime? Clock { get; set; }
    public float Speed { get; set; } = 1;

    /// <summary>Seconds until it ends, or begins again.</summary>
    public float Duration { get; set; } = 1;
    public bool Loops { get; set; }
    public float Time { get; private set; }

    /// <summary>Seconds that it has played in all its rounds.</summary>
    protected float Age { get; private set; }
    public virtual bool IsPlaying => isRunning;

    private bool isRunning;

    public override int Stage => Engine.Stage.Particles;

    protected float Share => Duration > 0 ? Math.Clamp(Time / Duration, 0, 1) : 1;
    protected bool IsRunning => isRunning;

    public void Play()
    {
        if (isRunning)
            return;
        (isRunning, Time) = (true, 0);
        OnPlay();
    }

    /// <summary>Ends it; what already flies may play out unless it is cleared.</summary>
    public virtual void Stop(bool clear = false) => isRunning &= PlaysOut && !clear;

    /// <summary>A single stroke is seen to its end, even if its reason was a matter of a moment.</summary>
    protected virtual bool PlaysOut => !Loops;

    /// <summary>Begins again and shows the state after this time.</summary>
    public void Simulate(float seconds)
    {
        Stop(clear: true);
        Play();
        const float Step = 1 / 30f;
        for (var left = seconds; left > 0; left -= Step)
            Advance(Math.Min(Step, left));
    }

    protected internal override void OnStart() => Play();

    protected internal override void OnLateUpdate()
    {
        if (IsPlaying)
            Advance((Clock?.Invoke() ?? World.Clock.Delta) * Speed);
    }

    protected virtual void OnPlay() { }

    protected virtual void Advance(float seconds)
    {
        Age += seconds;
        if (!isRunning)
            return;
        Time += seconds;
        if (Time < Duration)
            return;
        if (Loops)
            Time -= Duration;
        else
            isRunning = false;
    }
}
