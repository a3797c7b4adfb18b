using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Vortan.Game.Ui;
using Vortan.Look;

namespace Vortan.Game.StartUp;

internal static class StartPictures
{
    /// <summary>The night sky with the game's name, behind everything that loads.</summary>
    public static SceneObject Loading(UiKit ui)
    {
        var sky = ui.Picture(Surfaces.Paint("loading sky", 1080, 1920, default, 0, (p, _) => p.Night()));
        sky.Owner.Rect.Stretch();
        var logo = ui.Picture(Surfaces.Paint("logo", 1080, 330, default, 0, (p, _) => p.GameName(540, 180, 186)));
        UiKit.At(logo, .5f, .5f, 0, 420).Owner.SetParent(sky.Owner, keepWorld: false);
        return sky.Owner;
    }
}
