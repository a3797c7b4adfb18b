using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>The present list of a screen goes out at one side, and the next one comes in from the other. Meanwhile nothing can be touched.</summary>
internal static class ListChange
{
    private const float Way = 160,
        Time = .14f;

    /// <param name="list">The list that is seen, before and after <paramref name="change"/>.</param>
    public static IEnumerator Play(SceneBase screen, Func<SceneObject> list, Action change, bool isBack)
    {
        var side = isBack ? 1 : -1;
        using (GeneralRoot.Instance.UIRay.ActiveScope())
        {
            yield return Slide(0, side * Way, 1, 0);
            change();
            yield return Slide(-side * Way, 0, 0, 1);
        }

        Routine Slide(float from, float to, float alpha, float alphaTo)
        {
            var moving = list();
            var (home, group) = (moving.Rect.AnchoredPosition, moving.Get<CanvasGroup>() ?? moving.Add(new CanvasGroup()));
            return Tween.Between(
                screen,
                0,
                1,
                Time,
                share =>
                {
                    moving.Rect.AnchoredPosition = home + new Vector2(float.Lerp(from, to, share), 0);
                    group.Alpha = float.Lerp(alpha, alphaTo, share);
                    if (share >= 1)
                        (moving.Rect.AnchoredPosition, group.Alpha) = (home, 1);
                }
            );
        }
    }
}
