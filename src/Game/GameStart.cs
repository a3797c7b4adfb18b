using Vortan.Game.Battle;
using Vortan.Game.Downloads;
using Vortan.Game.StartUp;

namespace Vortan.Game;

/// <summary>Puts the first objects into a new world.</summary>
public static class GameStart
{
    /// <param name="open">The first screen.</param>
    /// <param name="onLoad">Configures it.</param>
    public static SceneRoot Run(World world, string open, ScreenHost? host = null, Action? onLoad = null)
    {
        using var _ = world.Enter();
        new SceneObject("input").Add(new Widgets.ExtraTouchInputModule());
        AddFocusMark();
        var ui = new UiKit(world);
        GeneralRoot.Build(ui);
        var root = new SceneObject("screens").Add(
            new SceneRoot
            {
                Screens = Screens.Of(typeof(GameStart).Assembly),
                Ui = ui,
                Host = host ?? new GameScreens(),
            }
        );
        // There is nothing yet that had to be covered.
        root.ChangeScene(open, onLoad, type: SceneRoot.SceneChangeProductionType.None);
        return root;
    }

    /// <summary>The player waits for a screen or for the servers. A ring needs a picture after each step: it is drawn part by part.</summary>
    public static bool IsLoading(World world)
    {
        using var _ = world.Enter();
        return SceneRoot.IsExist
            && (
                SceneRoot.Instance
                    is { isChange: true, activeScene: not Battle.BattleScene }
                        or { currentScene: LocalizeLoad or DownloadScene or TitleLoad or BeforeBattleLoad }
                || GeneralRoot.Instance.UILoading.isRferring
            );
    }

    /// <summary>A frame around what the arrow keys have reached.</summary>
    private static void AddFocusMark()
    {
        var frame = Surfaces.Paint(
            "focus",
            88,
            88,
            new(40),
            8,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, 32);
                // Seen on light and dark grounds. Lime edges show what is chosen on the page itself.
                p.Edge(shape, 14, Tint.Ink);
                p.Edge(shape, 10, Tint.White);
                p.Edge(shape, 4, Tint.Ink);
            }
        );
        var canvas = new SceneObject("focus", null, new RectTransform()).Add(new Canvas());
        var mark = new SceneObject("mark", canvas.Owner, new RectTransform());
        mark.Add(
            new Image
            {
                Sprite = frame,
                Type = ImageType.Sliced,
                FillCenter = false,
            }
        );
        mark.Add(new FocusMark());
    }
}
