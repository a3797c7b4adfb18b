namespace Vortan.Game.StartUp;

/// <summary>
/// Nine winds, one sky: a kite for each of them rises out of the clouds, one after the other, while the game opens. Where they are follows
/// from the clock alone, so that the next page of the same wait shows them where they were.
/// </summary>
internal sealed class NineKites : Component
{
    private const float First = -1.2f,
        Between = .6f,
        Rising = 1.5f;

    /// <summary>Below the edge of the clouds, from the middle of the picture.</summary>
    private const float Hidden = -260;

    private static readonly (float X, float Y, float Size, uint Color, uint Other)[] kites =
    [
        (-40, 300, 1.15f, Tint.Lime, Tint.Coral),
        (250, 430, .80f, 0x2F9BFF, Tint.GoldHigh),
        (-300, 460, .85f, 0xFF5A4A, Tint.Gold),
        (390, 200, .95f, 0xB161FF, Tint.Aqua),
        (-400, 190, .90f, 0xFFC21A, 0x2F9BFF),
        (90, 610, .65f, 0x24C274, Tint.White),
        (-170, 690, .55f, 0xFFD97A, 0xB161FF),
        (330, 700, .50f, 0x8A78D0, Tint.Coral),
        // The one that stops in this story.
        (10, 820, .75f, Tint.White, Tint.Aqua),
    ];

    private Image[] shown = [];

    public static SceneObject Make(UiKit ui)
    {
        var page = ui.Node("nine kites", 1080, 1920);
        foreach (var (x, y, size) in ((float, float, float)[])[(-390, 560, 1), (400, 480, .8f), (210, 790, .5f)])
        {
            var island = ui.Picture(
                Surfaces.Paint($"waiting island {size}", 190, 170, default, 0, (p, _) => p.Island(95, 70, 150 * size, 3, .25f))
            );
            UiKit.At(island, .5f, .5f, x, y).Owner.SetParent(page);
        }
        var all = kites
            .Select(
                (kite, i) =>
                    ui.Picture(
                        Surfaces.Paint(
                            $"kite of wind {i}",
                            150,
                            270,
                            default,
                            4,
                            (p, box) => p.Kite(box.MidX, box.Top + 78, 70, kite.Color, kite.Other)
                        )
                    )
            )
            .ToArray();
        foreach (var kite in all)
            UiKit.At(kite, .5f, .5f, 0, Hidden).Owner.SetParent(page);
        page.Add(new NineKites { shown = [.. all] });
        return page;
    }

    protected override void OnUpdate()
    {
        var time = (float)World.Clock.Time;
        foreach (var (i, kite) in kites.Index())
        {
            var share = Math.Clamp((time - First - i * Between) / Rising, 0, 1);
            var up = 1 - MathF.Pow(1 - share, 3);
            var (sin, cos) = MathF.SinCos(time * (1.5f + .13f * i) + i * 2);
            var place = shown[i].Owner.Rect;
            place.AnchoredPosition = new(kite.X * (.4f + .6f * up) + 22 * sin, Hidden + (kite.Y - Hidden) * up + 12 * cos);
            place.LocalRotation = Turn.Degrees(0, 0, 12 * cos);
            place.LocalScale = new(kite.Size);
        }
    }
}
