using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Tests;

/// <summary>Measures how near a blow comes.</summary>
internal static class Limbs
{
    /// <summary>The limbs that fighters strike with.</summary>
    public static readonly Node[] Striking =
    [
        Node.h_L_Middle1,
        Node.h_R_Middle1,
        Node.b_L_Arm2,
        Node.b_R_Arm2,
        Node.b_L_Leg2,
        Node.b_R_Leg2,
        Node.b_L_Foot,
        Node.b_R_Foot,
        Node.b_L_Toe,
        Node.b_R_Toe,
    ];

    /// <summary>Metres from a place to a bone.</summary>
    public static float Away(Vector3 place, Vector3 from, Vector3 to)
    {
        var way = to - from;
        var share = Math.Clamp(Vector3.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 1e-4f), 0, 1);
        return Vector3.Distance(place, from + way * share);
    }
}
