using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle.Together;

/// <summary>The partner's face above his own head: he may stand behind a giant, or before those who watch.</summary>
public sealed class PartnerMark : Component
{
    /// <summary>Units: its size, above his hair, and from the picture's edges with what is written there.</summary>
    private const int Size = 76;
    private const float Above = 52,
        Side = 60,
        Top = 380;

    private readonly BattleRing ring;
    private readonly TeamManager partner;
    private readonly SceneObject mark;

    private PartnerMark(BattleRing ring, TeamManager partner, SceneObject mark) =>
        (this.ring, this.partner, this.mark) = (ring, partner, mark);

    public static void Build(UiKit ui, SceneObject parent, BattleRing ring, TeamManager partner, Func<FighterSheet, BattleCast> castOf)
    {
        var root = ui.Node("partner's place", 1080, 1920);
        root.Rect.Stretch();
        var mark = ui.Surface(TogetherLooks.Here, Size + 12, Size + 32).Owner;
        UiKit
            .At(ui.Picture(BattleLooks.Portrait(castOf(partner.teamInfo.battleCharacters[0]), Size), Size, Size), .5f, .5f, 0, 10)
            .Owner.SetParent(mark, keepWorld: false);
        mark.SetParent(root, keepWorld: false);
        mark.Active = false;
        root.SetParent(parent, keepWorld: false);
        root.Add(new PartnerMark(ring, partner, mark));
    }

    protected override void OnLateUpdate()
    {
        var seen = ring.ViewOf(partner) is { Body.Active: true } view ? ring.Camera.Place(view.Crown) : default;
        mark.Active = seen.Z > 0 && !ring.IsShow && !ring.Camera.isMotionCameraEnabled && !partner.IsActiveCharaOut;
        var half = Owner.Rect.Size / 2;
        mark.Rect.AnchoredPosition = Vector2.Clamp(
            (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) * half + new Vector2(0, Above),
            new(Side - half.X, 0),
            new(half.X - Side, half.Y - Top)
        );
    }

    // After the camera has moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
