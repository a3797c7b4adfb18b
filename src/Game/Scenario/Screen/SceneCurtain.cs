using Vortan.Engine.Animation;

namespace Vortan.Game.Scenario;

/// <summary>Night over everything but the words, between one place and the next.</summary>
public sealed class SceneCurtain : Component
{
    private const float CloseTime = .28f,
        OpenTime = .5f;

    public required Image Cloth { get; init; }

    public Routine Close() => Fade(1, CloseTime);

    public Routine Open() => Fade(0, OpenTime);

    private Routine Fade(float alpha, float seconds)
    {
        Tween.Stop(Owner);
        return Tween.Between(this, Cloth.Alpha, alpha, Cloth.Alpha == alpha ? 0 : seconds, value => Cloth.Alpha = value, Eases.InOutSine);
    }
}

public static class Nights
{
    /// <summary>The dark from which scenes rise.</summary>
    public static Image Night(this UiKit ui)
    {
        var cloth = ui.Node("night").Add(new Image { Color = Style.Color(Tint.Night900) });
        cloth.Owner.Rect.Stretch();
        return cloth;
    }
}
