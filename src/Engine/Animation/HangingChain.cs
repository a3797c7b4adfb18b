namespace Vortan.Engine.Animation;

/// <summary>Bones in a row that hang, swing and blow: scarf tails, long hair, coat panels.</summary>
/// <param name="Parent">The bone on which it hangs.</param>
/// <param name="FirstBone">The chain's own bones follow this one without a gap.</param>
/// <param name="Rest">Joints in the bind pose, one more than bones.</param>
/// <param name="Stiffness">Pull towards the rest shape: high values keep volume, low ones flutter.</param>
/// <param name="Outwards">Away from the body. Collisions push cloth this way, so that a lifted leg carries it instead of cutting through.</param>
/// <param name="IsHair">Hair keeps clear of head and coat, cloth of hips and legs.</param>
/// <param name="JoinsNext">One cloth spans this chain and the next one: what lies between them keeps out of the body too.</param>
public sealed record HangingChain(
    int Parent,
    int FirstBone,
    Vector3[] Rest,
    float Stiffness,
    float Gravity,
    float Wind,
    Vector3 Outwards,
    bool IsHair,
    bool JoinsNext = false
)
{
    public int Segments => Rest.Length - 1;

    /// <summary>Scarf tails and sashes fly freely; nothing of the body carries them.</summary>
    public bool IsRibbon => !IsHair && Outwards == default;

    /// <summary>What hangs from the upper body lies on the coat, as hair does, and not under it.</summary>
    internal bool IsStoppedBy(in BodyCapsule part) =>
        IsHair ? part.StopsHair : part.StopsCloth || !IsRibbon && part.StopsHair && part.To == Parent;
}

/// <summary>A part of the body that chains keep out of, between two bones.</summary>
/// <param name="Radius">With the room in which cloth moves.</param>
/// <param name="Thickness">Of flesh and trousers alone, at both ends: for cloth that lies on them.</param>
public readonly record struct BodyCapsule(int From, int To, float Radius, bool StopsHair, bool StopsCloth, Vector2 Thickness = default);
