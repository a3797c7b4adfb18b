/*
 * Has LoadingCompany.Page build the animation, gauge, text and company picture, and hands them to
 * a factory that wires them into a new TitleLoad of the loading scene type.
 */
namespace Vortan.Game.StartUp;

public sealed partial class TitleLoad
{
    [Screen("TitleLoad", "AfterTitleLoad")]
    private static SceneObject View(UiKit ui) =>
        LoadingCompany.Page(
            ui,
            static (animation, gauge, progress, company) =>
                new TitleLoad
                {
                    sceneType = SceneType.Loading,
                    animationContller = animation,
                    playerGage = gauge,
                    progressText = progress,
                    company = company,
                }
        );
}
