using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>What a screen shows goes out at one side, and what comes next comes in from the other. Meanwhile nothing can be touched.</summary>
internal static class ListChange
{
    private const float Way = 160,
        Time = .14f;

    /// <param name="list">The list that is seen, before and after <paramref name="change"/>.</param>
    public static IEnumerator Play(SceneBase screen, Func<SceneObject> list, Action change, bool isBack) =>
        Play(screen, () => [list()], change, isBack);

    /// <param name="parts">Everything that is seen, before and after <paramref name="change"/>.</param>
    public static IEnumerator Play(SceneBase screen, Func<IEnumerable<SceneObject>> parts, Action change, bool isBack)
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
            (SceneObject Part, Vector2 Home, CanvasGroup Group)[] moving =
            [
                .. parts()
                    .Select(static part => (part, part.Rect.AnchoredPosition, part.Get<CanvasGroup>() ?? part.Add(new CanvasGroup()))),
            ];
            return Tween.Between(
                screen,
                0,
                1,
                Time,
                share =>
                {
                    foreach (var (part, home, group) in moving)
                    {
                        part.Rect.AnchoredPosition = home + new Vector2(share >= 1 ? 0 : float.Lerp(from, to, share), 0);
                        group.Alpha = share >= 1 ? 1 : float.Lerp(alpha, alphaTo, share);
                    }
                }
            );
        }
    }
}
