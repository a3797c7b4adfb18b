using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>What a screen shows goes out at one side, and what comes next comes in from the other. Meanwhile nothing can be touched.</summary>
internal static class ListChange
{
    private const float Distance = 160,
        Time = .14f;

    /// <param name="list">The list that is seen, before and after <paramref name="change"/>.</param>
    public static IEnumerator Play(SceneBase screen, Func<SceneObject> list, Action change, bool isBack) =>
        Play(screen, () => [list()], change, isBack);

    /// <param name="parts">Everything that is seen, before and after <paramref name="change"/>.</param>
    public static IEnumerator Play(SceneBase screen, Func<IEnumerable<SceneObject>> parts, Action change, bool isBack)
    {
        using (GeneralRoot.Instance.UIRay.ActiveScope())
            yield return Slide(screen, parts, change, isBack, Time);
        screen.World.BeginPage();
    }

    /// <summary>The movement alone: everything can be touched meanwhile.</summary>
    /// <param name="time">For each of both ways.</param>
    public static IEnumerator Slide(
        Component owner,
        Func<IEnumerable<SceneObject>> parts,
        Action change,
        bool isBack,
        float time,
        float distance = Distance
    )
    {
        var side = isBack ? 1 : -1;
        var moving = Seen();
        try
        {
            yield return Way(0, side * distance, 1, 0);
            // Not in the movement's last frame: this may go on one frame later, and the old view would flash.
            Place(0, 1);
            change();
            moving = Seen();
            yield return Way(-side * distance, 0, 0, 1);
        }
        finally
        {
            // The page may close meanwhile, and open again.
            Place(0, 1);
        }

        (SceneObject Part, Vector2 Home, CanvasGroup Group)[] Seen() =>
            [.. parts().Select(static part => (part, part.Rect.AnchoredPosition, part.GetOrAdd<CanvasGroup>()))];

        Routine Way(float from, float to, float alpha, float alphaTo) =>
            Tween.Between(owner, 0, 1, time, share => Place(float.Lerp(from, to, share), float.Lerp(alpha, alphaTo, share)));

        void Place(float away, float alpha)
        {
            foreach (var (part, home, group) in moving)
                (part.Rect.AnchoredPosition, group.Alpha) = (home + new Vector2(away, 0), alpha);
        }
    }
}
