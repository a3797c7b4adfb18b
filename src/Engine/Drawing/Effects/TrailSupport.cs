namespace Vortan.Engine.Drawing.Effects;

/// <summary>Gives the trail on the same object a life: at its end the trail becomes short and goes, or begins again.</summary>
public sealed class TrailSupport : Component
{
    /// <summary>Seconds; 0 for a trail that stays.</summary>
    public float life_time { get; init; }

    /// <summary>The last part of the life, in which the trail becomes shorter.</summary>
    public float life_fade_time { get; init; }
    public bool life_loop { get; init; }

    /// <summary>The object goes with its trail.</summary>
    public bool life_auto_destruct { get; init; } = true;

    private Trail? trail;
    private float m_trail_org_time,
        m_life_timer;
    private bool m_life_act,
        m_pause;

    public void SetPause(bool isPaused) => m_pause = isPaused;

    /// <param name="restart">The trail has its full length again.</param>
    public void startLife(bool restart)
    {
        if (trail == null)
            return;
        (m_life_act, m_life_timer) = (life_time > 0, life_time);
        if (restart)
            trail.Time = m_trail_org_time;
    }

    protected internal override void OnStart()
    {
        trail = Get<Trail>();
        if (trail == null)
            return;
        m_trail_org_time = trail.Time;
        startLife(restart: false);
    }

    protected internal override void OnUpdate()
    {
        if (trail == null)
            return;
        if (!m_life_act)
        {
            if (life_loop)
                startLife(restart: true);
            return;
        }
        if (!m_pause)
            m_life_timer -= trail.Clock?.Invoke() ?? World.Clock.Delta;
        var fading = Math.Min(life_fade_time, life_time);
        if (m_life_timer <= 0)
        {
            (trail.Time, m_life_act) = (0, false);
            if (life_loop)
                startLife(restart: true);
            else if (life_auto_destruct)
                Owner.Destroy();
        }
        else if (m_life_timer < fading)
            trail.Time = m_trail_org_time * m_life_timer / fading;
    }
}
