using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Game.Battle;

namespace Vortan.Tour;

// Wherever blows throw people, both are to be seen. A whole battle tells more than chosen moments.
public static partial class BattleStops
{
    private const float MostOutside = .05f;

    private static void StayInPicture(Visitor v)
    {
        var (outside, all) = (0, 0);
        for (; all < 3000 && Ring.Battle.currentFlowRole == FlowRole.Round; all++)
        {
            v.Host.World.Step(1 / 60f);
            if (Ring.Player is { Body.Active: true } own && Ring.Enemy is { Body.Active: true } other && !(IsSeen(own) && IsSeen(other)))
                outside++;
        }
        if (outside > all * MostOutside)
            throw new InvalidOperationException($"somebody is out of the picture in {outside} of {all} frames");

        static bool IsSeen(FighterView view) => IsAtSeen(view, CharacterNode.Id.b_C_Head) && IsAtSeen(view, CharacterNode.Id.b_C_Pelvis);
        static bool IsAtSeen(FighterView view, CharacterNode.Id node) =>
            Ring.Camera.Place(view.Model.GetNodeTransform(node)!.Position) is { X: > .03f and < .97f, Y: > .17f and < .96f, Z: > .3f };
    }
}
