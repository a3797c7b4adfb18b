namespace Vortan.Engine.Animation;

/// <summary>
/// Standing and walking as one state. The animator's number "Speed" leads from the one to the other, "Direction" around the
/// figure: 0 left, .25 back, .5 right, .75 forwards. Steps grow with the speed, so feet do not slide.
/// </summary>
public sealed class WalkClip : Clip
{
    public const string Speed = "Speed",
        Direction = "Direction";

    /// <summary>Metres a second for which gaits are made, at full speed.</summary>
    public const float Pace = 3.3f;

    private readonly Clip stand;
    private readonly Clip[] ways;

    /// <summary>Seconds of one round of steps. Several whole ones fill one of standing, so that both end together.</summary>
    private readonly float round;

    /// <param name="ways">To the left, back, right, forwards: gaits that set down the same foot at the same time.</param>
    public WalkClip(Clip stand, params Clip[] ways)
    {
        (this.stand, this.ways, Loops) = (stand, ways, true);
        var rounds = Math.Max(1, (int)MathF.Round(stand.Duration / ways[0].Duration));
        round = stand.Duration / rounds;
        var steps =
            from i in Enumerable.Range(0, rounds)
            from step in ways[0].Events
            where step.Name == MotionClip.FootEvent
            select step with
            {
                Time = (i + step.Time / ways[0].Duration) * round,
            };
        Events = [.. stand.Events.Concat(steps).OrderBy(static e => e.Time)];
    }

    public override float Duration => stand.Duration;

    public override IBoundClip Bind(SceneObject root) =>
        new Bound(this, root.Get<Animator>()!, stand.Bind(root), [.. ways.Select(way => way.Bind(root))]);

    private sealed class Bound(WalkClip clip, Animator animator, IBoundClip stand, IBoundClip[] ways) : IBoundClip
    {
        public void Apply(float time, float weight)
        {
            var speed = Math.Clamp(animator.GetFloat(Speed), 0, 1) * weight;
            var direction = animator.GetFloat(Direction) * ways.Length;
            var way = (int)MathF.Floor(direction);
            // Whatever comes later covers a part of what came before it, which must be larger for that.
            var last = speed * (direction - way);
            var first = (speed - last) / Math.Max(1 - last, 1e-6f);
            stand.Apply(time, Math.Min(1, (weight - speed) / Math.Max((1 - last) * (1 - first), 1e-6f)));
            Walk(way, time, first);
            Walk(way + 1, time, last);
        }

        private void Walk(int way, float time, float weight)
        {
            way = (way % ways.Length + ways.Length) % ways.Length;
            if (weight > 0)
                ways[way].Apply(time % clip.round / clip.round * clip.ways[way].Duration, weight);
        }
    }
}
