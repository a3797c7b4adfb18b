namespace Vortan.Game.Battle;

/// <summary>How a fighter's colour stands against the opponent's. All signs of a team rise or sink in step.</summary>
public sealed class WindSign : Component
{
    private const float Period = 1.4f,
        Way = 6,
        Arrives = .2f;

    private readonly Image look;
    private int shown;
    private float since;

    private WindSign(Image look) => this.look = look;

    public static WindSign Build(UiKit ui, int size)
    {
        var look = ui.Picture(BattleLooks.Wind(1), size, size);
        look.Enabled = false;
        return ui.Node("wind", size, size, UiKit.At(look, .5f, .5f)).Add(new WindSign(look));
    }

    /// <param name="rise">Percent of damage more, or less.</param>
    public void Show(int rise)
    {
        if (rise == shown)
            return;
        (shown, since) = (rise, 0);
        look.ShowWind(rise);
    }

    protected override void OnUpdate()
    {
        if (shown == 0)
            return;
        since += World.Clock.Delta;
        var step = MathF.Abs(MathF.Sin((float)(World.Clock.Time % Period / Period) * MathF.PI));
        look.Owner.Rect.AnchoredPosition = new(0, Math.Sign(shown) * Way * step);
        look.Transform.LocalScale = new(new Vector2(2 - Math.Min(1, since / Arrives)), 1);
    }
}
