using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Scenario;

/// <summary>Between two places the last picture stays, until it dissolves into the next one.</summary>
public sealed class SceneCurtain : Component
{
    /// <summary>Night over everything but the words, until there is a place.</summary>
    public required Image Cloth { get; init; }

    private static Shell.UIFade Cover => GeneralRoot.Instance.UIFade;

    public void Close() => Cover.KeepPicture();

    /// <param name="rule">Where it is bright, the next picture is seen first.</param>
    public void Open(Sprite? rule = null)
    {
        if (!Cover.IsCovered)
            return;
        if (rule != null)
            RuleFade(rule.Texture);
        Cover.PlayFadeOut();
    }

    private void RuleFade(Texture rule) => SceneView.Of(World).Still?.Rule = rule;

    /// <summary>What is seen now dissolves into what this frame brings.</summary>
    public void Dissolve()
    {
        Close();
        Open();
    }

    public void Lift() => Cloth.Alpha = 0;

    /// <summary>For a picture that comes softly.</summary>
    public void Lift(float seconds) => Tween.Between(this, Cloth.Alpha, 0, seconds, alpha => Cloth.Alpha = alpha, Eases.Linear);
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
