namespace Vortan.Game.StartUp;

/// <summary>Where a touch will be asked for, three lights follow each other until then: nothing can be touched yet.</summary>
internal sealed class WaitingDots : Component
{
    private const float Apart = 56,
        Speed = 4,
        Behind = .9f,
        Faintest = .25f;

    private Image[] dots = [];

    public static SceneObject Make(UiKit ui)
    {
        var page = ui.Node("waiting dots", 0, 0);
        var light = Surfaces.Paint("waiting dot", 26, 26, default, 0, static (p, box) => p.Disc(box.MidX, box.MidY, 11, Tint.White));
        var dots = Enumerable.Range(-1, 3).Select(i => UiKit.At(ui.Picture(light), .5f, .5f, i * Apart, 0)).ToArray();
        foreach (var dot in dots)
            dot.Owner.SetParent(page);
        page.Add(new WaitingDots { dots = dots });
        return page;
    }

    /// <summary>From the clock alone, so that the next page of the same wait goes on with them.</summary>
    protected override void OnUpdate()
    {
        var time = (float)World.Clock.Time * Speed;
        foreach (var (i, dot) in dots.Index())
            dot.Alpha = float.Lerp(Faintest, 1, MathF.Max(0, MathF.Sin(time - i * Behind)));
    }
}
