using Vortan.Battle.Actions;
using Vortan.Battle.Teams;
using Vortan.Engine;

namespace Vortan.Battle.Actors;

/// <summary>A body that stands in the ring and plays actions: a fighter, or a fighter's companion.</summary>
public interface IActionBody
{
    TeamManager teamManager { get; }
    KelvoEngine kelvoEngine { get; }
    Vector3 position { get; set; }
    Quaternion rotation { get; set; }
    bool visible { get; set; }

    /// <summary>The assumed place of a joint without a visible body.</summary>
    Vector3 chest { get; }
}

public static class ActionBodies
{
    public static Vector3 GetNodePosition(this IActionBody body, CharacterNode.Id node) =>
        node == CharacterNode.Id.Null ? body.position : body.kelvoEngine.driver.GetNodePosition(node) ?? body.chest;

    /// <summary>From a body's place to one of its joints, when the body is turned like this.</summary>
    private static Vector3 OffsetOf(IActionBody body, CharacterNode.Id node, Quaternion rotation) =>
        node == CharacterNode.Id.Null ? default
        : body.kelvoEngine.driver.GetNodeOffset(node) is { } offset ? Vector3.Transform(offset, rotation)
        : body.chest - body.position;

    /// <summary>Brings a joint of this body to a joint of another one. Nothing happens when one of the two doesn't exist.</summary>
    /// <param name="offset">Metres in the directions of the other joint.</param>
    /// <param name="turn">Degrees against the other body.</param>
    public static void AdjustPosition(
        this IActionBody body,
        CharacterNode.Id node,
        IActionBody other,
        CharacterNode.Id otherNode,
        Vector3 offset,
        Vector3 turn
    )
    {
        if (!body.kelvoEngine.driver.HasNode(node) || !other.kelvoEngine.driver.HasNode(otherNode))
            return;
        var frame =
            otherNode == CharacterNode.Id.Null ? other.rotation : other.kelvoEngine.driver.GetNodeRotation(otherNode) ?? other.rotation;
        // The joint turns with the body. By its place before, a fighter who is lifted up would lie on the ground for a moment.
        var rotation = other.rotation * Turn.Degrees(turn.X, turn.Y, turn.Z);
        body.position = other.GetNodePosition(otherNode) - OffsetOf(body, node, rotation) + Vector3.Transform(offset, frame);
        body.rotation = rotation;
    }
}
