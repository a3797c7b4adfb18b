using Vortan.Engine.Drawing;

namespace Vortan.Engine.Animation;

/// <summary>Lets a figure's hair and cloth hang and blow while it moves.</summary>
public sealed class ClothMotion(
    Transform[] bones,
    ClothSimulation simulation,
    IReadOnlyList<HangingChain> chains,
    IReadOnlyList<BodyCapsule> body
) : Component
{
    private const float LongestStep = 1 / 40f,
        Jump = 1.5f;

    private static readonly Vector3 breeze = new(2, 0, 0);

    private readonly Matrix4x4[] world = new Matrix4x4[bones.Length],
        from = new Matrix4x4[bones.Length],
        to = new Matrix4x4[bones.Length];
    private readonly int[] read =
    [
        .. chains.Select(c => c.Parent).Append(0).Concat(body.SelectMany(b => (int[])[b.From, b.To])).Distinct(),
    ];
    private Vector3 last;
    private bool isReset = true;

    /// <summary>Wind in addition to the weather, in metres per second².</summary>
    public Vector3 Wind { get; set; }

    /// <inheritdoc cref="ClothSimulation.Lee"/>
    public Vector3 Lee
    {
        get => simulation.Lee;
        set => simulation.Lee = value;
    }

    /// <inheritdoc cref="ClothSimulation.Reset"/>
    public void Reset()
    {
        isReset = true;
        simulation.Reset();
    }

    /// <summary>Which clock drives it; the world's when null.</summary>
    public Func<float>? DeltaTime { get; set; }

    /// <summary>A figure that was hidden may have moved and turned since: a dodge does both.</summary>
    protected internal override void OnEnable() => Reset();

    protected internal override void OnLateUpdate()
    {
        var place = Transform.Position;
        // A figure that appears elsewhere does not drag its scarf across the stage.
        if ((place - last).LengthSquared() > Jump * Jump)
            Reset();
        last = place;
        foreach (var bone in read)
        {
            to[bone] = bones[bone].WorldMatrix;
            if (isReset)
                from[bone] = to[bone];
        }
        isReset = false;

        var seconds = Math.Min(DeltaTime?.Invoke() ?? World.Clock.Delta, .1f);
        var steps = Math.Max(1, (int)MathF.Ceiling(seconds / LongestStep));
        var wind = Wind + breeze * Weather.Of(World).Wind;
        for (var i = 1; i <= steps; i++)
        {
            // If the body moved all its way in the first step, it would fling the cloth at twice its speed.
            foreach (var bone in read)
                world[bone] = i == steps ? to[bone] : Between(from[bone], to[bone], (float)i / steps);
            simulation.Step(world, seconds / steps, wind);
        }
        foreach (var bone in read)
            from[bone] = to[bone];
        for (var c = 0; c < chains.Count; c++)
        for (var (i, chain) = (0, chains[c]); i < chain.Segments; i++)
            bones[chain.FirstBone + i].SetWorldMatrix(world[chain.FirstBone + i]);
    }

    private static Matrix4x4 Between(in Matrix4x4 from, in Matrix4x4 to, float share) =>
        Matrix4x4.Decompose(from, out _, out var start, out _) && Matrix4x4.Decompose(to, out var scale, out var end, out _)
            ? Matrix4x4.CreateScale(scale)
                * Matrix4x4.CreateFromQuaternion(Quaternion.Slerp(start, end, share))
                * Matrix4x4.CreateTranslation(Vector3.Lerp(from.Translation, to.Translation, share))
            : to;
}
