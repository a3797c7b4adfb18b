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
            var before = Seen();
            yield return Slide(before, 0, side * Way, 1, 0);
            // Not in the movement's last frame: this may go on one frame later, and the old view would flash.
            Place(before, 0, 1);
            change();
            yield return Slide(Seen(), -side * Way, 0, 0, 1);
        }
        screen.World.BeginPage();

        (SceneObject Part, Vector2 Home, CanvasGroup Group)[] Seen() =>
            [.. parts().Select(static part => (part, part.Rect.AnchoredPosition, part.GetOrAdd<CanvasGroup>()))];

        Routine Slide((SceneObject, Vector2, CanvasGroup)[] moving, float from, float to, float alpha, float alphaTo) =>
            Tween.Between(screen, 0, 1, Time, share => Place(moving, float.Lerp(from, to, share), float.Lerp(alpha, alphaTo, share)));

        static void Place((SceneObject, Vector2, CanvasGroup)[] moving, float away, float alpha)
        {
            foreach (var (part, home, group) in moving)
                (part.Rect.AnchoredPosition, group.Alpha) = (home + new Vector2(away, 0), alpha);
        }
    }
}
