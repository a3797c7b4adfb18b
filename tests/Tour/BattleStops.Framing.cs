using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Game.Battle;

namespace Vortan.Tour;

// Wherever blows throw people, both are to be seen. A whole battle tells more than chosen moments.
public static partial class BattleStops
{
    private const float MostOutside = .05f,
        MostHidden = .10f;

    /// <summary>Metres around the line from somebody's hips to his head that hide what lies behind.</summary>
    private const float BodyWidth = .2f;

    private static void StayInPicture(Visitor v)
    {
        var (outside, hidden, all) = (0, 0, 0);
        for (; all < 3000 && Ring.Battle.currentFlowRole == FlowRole.Round; all++)
        {
            v.Host.World.Step(1 / 60f);
            if (Ring.Player is not { Body.Active: true } own || Ring.Enemy is not { Body.Active: true } other)
                continue;
            if (!(IsSeen(own) && IsSeen(other)))
                outside++;
            else if (IsHidden(other, own))
                hidden++;
        }
        Console.WriteLine($"of {all} frames, somebody is out of the picture in {outside}, and the opponent's face hidden in {hidden}");
        if (outside > all * MostOutside)
            throw new InvalidOperationException($"somebody is out of the picture in {outside} of {all} frames");
        if (hidden > all * MostHidden)
            throw new InvalidOperationException($"the player's own back hides the opponent's face in {hidden} of {all} frames");

        static bool IsSeen(FighterView view) => IsAtSeen(view, CharacterNode.Id.b_C_Head) && IsAtSeen(view, CharacterNode.Id.b_C_Pelvis);
        static bool IsAtSeen(FighterView view, CharacterNode.Id node) =>
            Ring.Camera.Place(PlaceOf(view, node)) is { X: > .03f and < .97f, Y: > .17f and < .96f, Z: > .3f };
    }

    private static Vector3 PlaceOf(FighterView view, CharacterNode.Id node) => view.Model.GetNodeTransform(node)!.Position;

    /// <summary>Whether the way from the camera to his face leads through the other one.</summary>
    private static bool IsHidden(FighterView view, FighterView before)
    {
        var (eye, face) = (Ring.Camera.Transform.Position, PlaceOf(view, CharacterNode.Id.b_C_Head));
        var (head, hips) = (PlaceOf(before, CharacterNode.Id.b_C_Head), PlaceOf(before, CharacterNode.Id.b_C_Pelvis));
        // Steps along the way are fine enough for a body.
        for (var share = .05f; share < .9f; share += .02f)
        {
            var at = Vector3.Lerp(eye, face, share);
            var up = Math.Clamp(Vector3.Dot(at - hips, head - hips) / (head - hips).LengthSquared(), 0, 1);
            if (Vector3.Distance(at, Vector3.Lerp(hips, head, up)) < BodyWidth)
                return true;
        }
        return false;
    }
}
