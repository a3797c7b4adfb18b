using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;
using Resolution = Vortan.Game.Shell.GeneralRoot.GraphicResolution;

namespace Vortan.Game.Debug;

/// <summary>Pictures of fighters and places with their size in memory, and a figure at every resolution and texture quality.</summary>
public sealed class ImageChangeTest(PageFrame frame) : MenuPage(frame)
{
    private const int MostDropped = 2;
    private const double MB = 1024 * 1024;

    private int imageIndex;
    private Resolution before;

    public required ArtView backgroundImage { get; init; }
    public required ArtView mainImage { get; init; }
    public required FigureView figure { get; init; }
    public required Text backgroundSizeText { get; init; }
    public required Text mainSizeText { get; init; }
    public required Text resText { get; init; }
    public required Text qualityText { get; init; }

    [Screen("ImageChangeTest", "ResolutionTest")]
    private static SceneObject View(UiKit ui)
    {
        ImageChangeTest page = null!;
        var (background, picture, figure) = (ui.Art(1024, 400), ui.Art(500, 760), ui.Figure(500, 760));
        var (backgroundSize, size) = (ui.Label("", Style.Cell, width: 500), ui.Label("", Style.Cell, width: 500));
        var next = ui.Button("Next pictures", ButtonLook.Light, 1024, 100);
        var (resolution, quality) = (
            ui.Button("", out var rows, ButtonLook.Light, 500, 100),
            ui.Button("", out var dropped, ButtonLook.Light, 500, 100)
        );
        next.onClick += () => page.ImageIndexChange();
        resolution.onClick += () => page.ResChange();
        quality.onClick += () => page.QuarityChange();
        return ui.Page(
            PageKind.Over,
            "Pictures",
            frame =>
                page = new ImageChangeTest(frame)
                {
                    backgroundImage = background,
                    mainImage = picture,
                    figure = figure,
                    backgroundSizeText = backgroundSize,
                    mainSizeText = size,
                    resText = rows,
                    qualityText = dropped,
                },
            background,
            ui.Row(24, picture, figure),
            ui.Row(24, size, backgroundSize),
            next,
            ui.Row(24, resolution, quality)
        );
    }

    protected override IEnumerator Load()
    {
        before = General.graphicResolution;
        General.SetGraphicMode(Resolution.Native);
        yield break;
    }

    protected override void Show()
    {
        resText.Content = $"res:{General.graphicResolution}";
        DropMipmaps(0);
        figure.Look(new(0, 1.2f, 4.4f), new(0, 1, 0), 34);
        ImageChange();
    }

    /// <summary>Restores the player's own settings.</summary>
    public override void Dispose()
    {
        General.SetGraphicMode(before);
        SceneView.Of(World).DroppedMipmaps = 0;
        base.Dispose();
    }

    private void ImageChange()
    {
        if (!DataBaseRoot.IsExist)
            return;
        var (people, places) = (Master.character_spec_master.data, Master.stage_master.data);
        var fighter = people[imageIndex % people.Count].character_id;
        figure.Show(fighter);
        Run(Show(mainImage, CharacterDetailedHolder.GetCard(fighter), mainSizeText, "MainSIZE"));
        var place = StoryHolder.GetMapSpriteAsset(places[imageIndex % places.Count].battle_stage_id);
        Run(Show(backgroundImage, place, backgroundSizeText, "BackgroundSIZE"));
    }

    private static IEnumerator Show(ArtView view, PictureKey picture, Text size, string name)
    {
        yield return view.Show(picture);
        if (view.Image.Sprite is { Texture: var texture })
            size.Content = $"{name}:{texture.Width * texture.Height * 4 / MB:0.00}MB";
    }

    private void ImageIndexChange()
    {
        imageIndex++;
        ImageChange();
    }

    private void ResChange()
    {
        General.SetGraphicMode((Resolution)(((int)General.graphicResolution + 1) % Enum.GetValues<Resolution>().Length));
        resText.Content = $"res:{General.graphicResolution}";
    }

    private void QuarityChange() => DropMipmaps((SceneView.Of(World).DroppedMipmaps + 1) % (MostDropped + 1));

    private void DropMipmaps(int count)
    {
        SceneView.Of(World).DroppedMipmaps = count;
        qualityText.Content = $"Quarity:{count}";
    }
}
