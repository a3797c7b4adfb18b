using Vortan.Engine.Animation;

namespace Vortan.Game.Home;

// The way into a mode: its tile comes near, while the fighter and the other tiles leave to the sides.
public sealed partial class Home
{
    private const string OutStory = "Home_out_Story",
        OutOnline = "Home_out_Online";

    private Mode? entered;

    /// <summary>Where the tiles stand, from the left to the right.</summary>
    private (Mode Mode, Vector2 Place)[] tiles = [];

    internal override bool IsMovingOut => entered != null;

    public override void SetUpScene()
    {
        base.SetUpScene();
        entered = null;
        MakeWay(0);
    }

    private void AddWaysOut()
    {
        const float Seconds = .12f;
        tiles = [.. new[] { eventButton, onlineButton, storyButton }.Select(static mode => (mode, Tile(mode).AnchoredPosition))];
        var animator = animationContller!.Owner.Get<Animator>()!;
        foreach (var state in new[] { OutStory, OutOnline })
            animator.AddState(state, Move.Of(Seconds, Eases.InCubic, _ => MakeWay));
    }

    private static RectTransform Tile(Mode mode) => mode.Button.Owner.Parent!.Rect;

    private void LeaveThrough(Mode mode, string movement) => (entered, sceneAnimationOutCommand) = (mode, movement);

    private void MakeWay(float share)
    {
        const float Nearer = .35f,
            HalfAPage = 540;
        // Out of sight also where the window is wide.
        var far = HalfAPage + animationContller!.Owner.Rect.Width / 2;
        var middle = Array.FindIndex(tiles, tile => tile.Mode == entered);
        foreach (var (index, (mode, place)) in tiles.Index())
        {
            var isEntered = mode == entered;
            Tile(mode).AnchoredPosition = place + new Vector2(Math.Sign(index - middle) * far * share, 0);
            Tile(mode).LocalScale = new(new Vector2(isEntered ? 1 + Nearer * share : 1), 1);
        }
        gyro.Away = new(-far * share, 0);
    }
}
