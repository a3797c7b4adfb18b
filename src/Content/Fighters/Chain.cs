using Vortan.Content.Geometry;
using Vortan.Engine.Animation;

namespace Vortan.Content.Fighters;

/// <summary>Extra bones in a row that hang, swing and blow: scarf tails, long hair, coat panels. The engine moves them.</summary>
public sealed class Chain
{
    public required int Parent;
    public required int FirstBone;
    public required Vector3[] Rest; // joints in the bind pose

    /// <summary>Pull towards the rest shape per step; high values keep volume, low values flutter.</summary>
    public float Stiffness = .05f;
    public float Gravity = 1;
    public float Wind = 1;

    /// <summary>Away from the body. Collisions push cloth this way, so that a lifted leg carries the panel instead of cutting through it.</summary>
    public Vector3 Outwards;

    /// <summary>Set when one cloth spans this chain and the next.</summary>
    public bool JoinsNext;

    public int Segments => Rest.Length - 1;

    public HangingChain ToEngine() => new(Parent, FirstBone, Rest, Stiffness, Gravity, Wind, Outwards, Parent == Rig.Head, JoinsNext);

    public void SetWeights(ref Vertex vertex, float t)
    {
        Blend(t, out int upper, out int lower, out float share);
        vertex.Bones = new Vector4(upper, lower, 0, 0);
        vertex.Weights = new Vector4(1 - share, share, 0, 0);
    }

    /// <summary>The two bones that carry place t, and the share of the lower one.</summary>
    public void Blend(float t, out int upper, out int lower, out float share)
    {
        var place = t * Segments - .5f;
        var segment = Math.Clamp((int)MathF.Floor(place), -1, Segments - 1);
        upper = segment < 0 ? Parent : FirstBone + segment;
        lower = FirstBone + Math.Min(segment + 1, Segments - 1);
        share = Math.Clamp(place - segment, 0, 1);
    }
}
