namespace Vortan.Game.StartUp;

public sealed partial class TitleLoad
{
    [Screen("TitleLoad", "AfterTitleLoad")]
    private static SceneObject View(UiKit ui)
    {
        var (gauge, fill, _) = ui.Gauge(760, 40, (Tint.LimeHigh, Tint.Lime), 0);
        var progress = ui.Label("0.0%", Style.Number, width: 400, align: Align.Center);
        var company = LoadingCompany.Make(ui);
        return ui.Screen(
            animation => new TitleLoad
            {
                sceneType = SceneType.Loading,
                animationContller = animation,
                playerGage = fill,
                progressText = progress,
                company = company,
            },
            StartPictures.Sky(ui),
            UiKit.At(company, .5f, 0, 0, 1000),
            UiKit.At(gauge, .5f, 0, 0, 130),
            UiKit.At(progress, .5f, 0, 0, 200)
        );
    }
}
