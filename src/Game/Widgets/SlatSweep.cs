using Vortan.Engine.Drawing;

namespace Vortan.Game.Widgets;

/// <summary>
/// Five slats that the wind drives over the screen, and off it again on the other side. Between <see cref="Cover"/>
/// and <see cref="Clear"/> nothing of the screen is seen.
/// </summary>
public sealed class SlatSweep : Component
{
    private const float SweepTime = .28f,
        Apart = .03f;

    /// <summary>The last one covers the others and stays.</summary>
    private static readonly uint[] colors = [Tint.Lime, Tint.Night600, Tint.LimeHigh, Tint.Night700, Tint.Night900];

    private Image[] slats = [];

    /// <summary>Blows from the right, for a way back.</summary>
    public bool isBack { get; set; }
    public bool isCovered { get; private set; }

    /// <summary>Yield it, or run it on this component.</summary>
    public IEnumerator Cover() => Sweep(-1, 0);

    public IEnumerator Clear() => Sweep(0, 1);

    public void ShowCovered() => Show(SweepTime, -1, 0);

    public void Hide() => Show(SweepTime, 0, 1);

    protected override void OnCreate()
    {
        slats =
        [
            .. colors.Select(
                (color, i) =>
                {
                    var slat = new SceneObject($"slat {i}", Owner, new RectTransform()).Add(
                        new Image
                        {
                            Sprite = Plain,
                            Type = ImageType.Filled,
                            FillLean = Painter.Lean,
                            Color = Style.Color(color),
                            IsTouchTarget = true,
                        }
                    );
                    slat.Owner.Active = false;
                    return slat;
                }
            ),
        ];
    }

    private static Sprite Plain =>
        Surfaces.Paint("plain", 8, 8, default, 0, (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, Tint.White));

    private IEnumerator Sweep(int from, int to)
    {
        for (var time = 0f; time < SweepTime; time += World.Clock.UnscaledDelta)
        {
            Show(time, from, to);
            yield return null;
        }
        Show(SweepTime, from, to);
    }

    private void Show(float time, int from, int to)
    {
        isCovered = to == 0 && time >= SweepTime;
        var screen = Owner.Rect.Size;
        var lean = screen.Y * Painter.Lean;
        for (var i = 0; i < slats.Length; i++)
        {
            // The cover closes from below to the top layer, and the top layer leaves first.
            var turn = to == 0 ? i : slats.Length - 1 - i;
            var share = Math.Clamp((time - turn * Apart) / (SweepTime - (slats.Length - 1) * Apart), 0, 1);
            share = to == 0 ? share * (2 - share) : share * share;
            var place = from + (to - from) * share;
            var rect = slats[i].Owner.Rect;
            rect.Size = screen + new Vector2(2 * lean, 2);
            rect.AnchoredPosition = new((isBack ? -place : place) * (screen.X + 2 * lean), 0);
            slats[i].Owner.Active = MathF.Abs(place) < 1;
        }
    }
}
