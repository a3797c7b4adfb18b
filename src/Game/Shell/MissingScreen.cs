/*
 * Builds a page with a short notice and one button, and leads both that button and the inherited
 * StepBack through GoBack, so that either way out ends alike.
 */
namespace Vortan.Game.Shell;

/// <summary>Stands in for a tag without a screen.</summary>
public sealed class MissingScreen : SceneBase
{
    public static SceneObject View(UiKit ui)
    {
        var back = ui.Button(Texts.Tit.GoBack, icon: "back");
        var box = ui.Surface(
            Surfaces.Paper(),
            860,
            380,
            ui.Column(48, ui.Paragraph(Texts.Com.NotOpenYet, 700, Style.Cell, align: Align.Center), back)
        );
        var root = ui.Screen(animation => new MissingScreen { sceneType = SceneType.Standalone, animationContller = animation }, box);
        var screen = root.Get<MissingScreen>()!;
        // The button is made before the screen that holds it, so its handler can only be joined
        // once the screen exists.
        back.onClick += screen.GoBack;
        return root;
    }

    /// <summary>
    /// Without an opener, home lies behind.
    /// </summary>
    protected override BackSceneInfo Behind => Root.Opener ?? BackSceneInfo.Home;

    protected override void StepBack() => GoBack();

    private void GoBack()
    {
        // Index 0 already counts as piled and closes; only a negative index goes through
        // Root.Back.
        if (piledSceneIndex >= 0)
            SceneCloseAction();
        else
            Root.Back();
    }
}
