using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>Keeps an element under the feet of a team's active fighter. While a film runs, it is hidden.</summary>
public sealed class HudCharacterPosition(BattleRing ring, TeamManager team, CanvasGroup group) : Component
{
    /// <summary>Above the cards and what stands over them, also where a wide window shows the feet further down.</summary>
    private const float Lowest = 610;

    /// <summary>From the feet, in units of the picture.</summary>
    public required float offsetY { get; init; }

    protected override void OnLateUpdate()
    {
        if (ring.ViewOf(team)?.Model.GetNodeTransform(CharacterNode.Id.b_C_Pelvis) is not { } pelvis)
            return;
        var (place, room) = (ring.Camera.Place(pelvis.Position with { Y = 0 }), Owner.Parent!.Rect.Size);
        group.Alpha = place.Z > 0 && !ring.Camera.isMotionCameraEnabled ? 1 : 0;
        Owner.Rect.AnchoredPosition = new((place.X - .5f) * room.X, Math.Max(Lowest, place.Y * room.Y + offsetY));
    }

    // After bodies and camera have moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
