using Vortan.Assets.Holders;
using Resolution = Vortan.Game.Shell.GeneralRoot.GraphicResolution;

namespace Vortan.Game.Debug;

/// <summary>The pictures of each fighter with their size in memory, and a figure at every resolution of 3D pictures.</summary>
public sealed class ImageChangeTest(PageFrame frame) : MenuPage(frame)
{
    private const double MB = 1024 * 1024;

    private int imageIndex;
    private Resolution before;

    public required ArtView mainImage { get; init; }
    public required FigureView figure { get; init; }
    public required Text mainSizeText { get; init; }
    public required Text resText { get; init; }

    [Screen("ImageChangeTest", "ResolutionTest")]
    private static SceneObject View(UiKit ui)
    {
        ImageChangeTest page = null!;
        var (picture, figure) = (ui.Art(500, 900), ui.Figure(500, 900));
        var (next, resolution) = (
            ui.Button("", out var size, ButtonLook.Light, 500, 110),
            ui.Button("", out var rows, ButtonLook.Light, 500, 110)
        );
        next.onClick += () => page.ImageIndexChange();
        resolution.onClick += () => page.ResChange();
        return ui.Page(
            PageKind.Over,
            "Pictures",
            frame =>
                page = new ImageChangeTest(frame)
                {
                    mainImage = picture,
                    figure = figure,
                    mainSizeText = size,
                    resText = rows,
                },
            ui.Row(24, picture, figure),
            ui.Row(24, next, resolution)
        );
    }

    protected override void Show()
    {
        before = General.graphicResolution;
        resText.Content = $"res:{before}";
        figure.Look(new(0, 1.2f, 4.4f), new(0, 1, 0), 34);
        Run(ImageChange());
    }

    /// <summary>The player's own choice comes back with the next screen.</summary>
    public override void Dispose()
    {
        General.SetGraphicMode(before);
        base.Dispose();
    }

    private IEnumerator ImageChange()
    {
        if (!DataBaseRoot.IsExist || DataBaseRoot.Original.character_spec_master.data is not { Count: > 0 } people)
            yield break;
        var fighter = people[imageIndex % people.Count].character_id;
        figure.Show(fighter);
        yield return mainImage.Show(CharacterDetailedHolder.GetCard(fighter));
        if (mainImage.Image.Sprite is { Texture: var texture })
            mainSizeText.Content = $"SIZE:{texture.Width * texture.Height * 4 / MB:0.00}MB";
    }

    private void ImageIndexChange()
    {
        imageIndex++;
        Run(ImageChange());
    }

    private void ResChange()
    {
        General.SetGraphicMode((Resolution)(((int)General.graphicResolution + 1) % Enum.GetValues<Resolution>().Length));
        resText.Content = $"res:{General.graphicResolution}";
    }
}
