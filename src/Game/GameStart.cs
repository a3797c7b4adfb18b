using Vortan.Engine;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Ui;

namespace Vortan.Game;

/// <summary>Puts the first objects into a new world.</summary>
public static class GameStart
{
    public static void Run(World world, string? open = null)
    {
        using var _ = world.Enter();
        new SceneObject("input").Add(new PointerInput());
        var screens = Screens.Of(typeof(GameStart).Assembly);
        var tag = open != null && screens.Contains(open) ? open : "ComponentSheet";
        if (open != null && tag != open) Log.Warning($"There is no screen '{open}'.");
        var canvas = new SceneObject("canvas", null, new RectTransform()).Add(new Canvas());
        screens.Build(tag, new UiKit(world)).SetParent(canvas.Owner, keepWorld: false);
    }
}
