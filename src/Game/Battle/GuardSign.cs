using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// Beside the opponent's head: whether he is on his guard, so that a card would be answered, or open for whatever comes. The cards bear the
/// same shield, for whoever looks at them.
/// </summary>
public sealed class GuardSign : Component
{
    private const int Height = 72,
        Letters = 42,
        Icon = 50,
        Side = 22;

    /// <summary>Units: beside his hair, where neither his face nor AUTO is, and from the picture's edges.</summary>
    private const float Beside = 190,
        Edge = 160,
        Top = 400;

    /// <summary>Share of the picture's width. Whoever stands farther to the right has it on his other side.</summary>
    private const float Turns = .64f;

    private const float Comes = 9,
        Leaves = 7,
        Leap = .35f;

    private readonly BattleRing ring;
    private readonly TeamManager player;
    private readonly Look guard,
        open;

    /// <summary>One of the two words, which leaps when it comes.</summary>
    private sealed class Look(SceneObject root, CanvasGroup group)
    {
        private float age;

        public void Show(bool isShown, Vector2 place, float delta)
        {
            age = isShown ? age + delta : 0;
            group.Alpha = Math.Clamp(group.Alpha + (isShown ? Comes : -Leaves) * delta, 0, 1);
            root.Rect.AnchoredPosition = place;
            root.Transform.LocalScale = new(new Vector2(1 + Leap * Math.Max(0, 1 - age * 6)), 1);
        }
    }

    private GuardSign(BattleRing ring, TeamManager player, Look guard, Look open) =>
        (this.ring, this.player, this.guard, this.open) = (ring, player, guard, open);

    public static SceneObject Build(UiKit ui, BattleRing ring, TeamManager player)
    {
        var root = ui.Node("guard", 1080, 1920);
        root.Rect.Stretch();
        root.Add(
            new GuardSign(
                ring,
                player,
                Write("on guard", Texts.Btl.OnGuard, "shield", (0xFF8A5C, 0xD92B3A)),
                Write("open", Texts.Btl.Open, "star", (0xB6E83A, 0x4E9A12))
            )
        );
        return root;

        Look Write(string name, TextId text, string icon, Blend2 color)
        {
            var words = ui.Label(text, new TextStyle(Letters, 900) { Lean = .12f, Outline = 5 }, Tint.White, 260);
            var width = 2 * Side + Icon + 8 + words.PreferredSize.X;
            var slat = ui.Surface(
                Surfaces.Slat(name, Height, color, edge: .8f, shadow: .4f),
                width,
                Height,
                UiKit.At(ui.Icon(icon, Icon, Tint.White), 0, .5f, Side + Icon / 2),
                UiKit.At(words, 0, .5f, Side + Icon + 8 + 130)
            );
            slat.Owner.SetParent(root, keepWorld: false);
            return new(slat.Owner, slat.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false }));
        }
    }

    /// <summary>Whatever the player begins now is answered.</summary>
    public static bool IsUp(TeamManager player) => IsSeen(player) && Threat.MeetsGuard(player);

    /// <summary>Nobody needs it who only watches.</summary>
    private static bool IsSeen(TeamManager player) =>
        player.inputSource == null && player.battle is { currentFlowRole: FlowRole.Round, IsContestActive: false };

    protected override void OnLateUpdate()
    {
        var seen = ring.ViewOf(player.OpponentTeam) is { Body.Active: true } view ? ring.Camera.Place(view.Crown) : default;
        var isThere = IsSeen(player) && seen.Z > 0 && !ring.IsShow && !ring.Camera.isMotionCameraEnabled;
        var half = Owner.Rect.Size / 2;
        var place = Vector2.Clamp(
            (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) * half + new Vector2(seen.X < Turns ? Beside : -Beside, 0),
            new(Edge - half.X, 0),
            new(half.X - Edge, half.Y - Top)
        );
        guard.Show(isThere && Threat.MeetsGuard(player), place, World.Clock.Delta);
        open.Show(isThere && Threat.MeetsNoGuard(player), place, World.Clock.Delta);
    }

    // After the camera has moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
