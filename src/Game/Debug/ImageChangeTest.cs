/*
 * Steps through three sets of pictures, shows how much memory each picture takes, and switches
 * resolution and dropped mipmaps to compare them. The buttons wired in View move parentIndex or
 * imageIndex and then call ImageChange, which picks the picture and runs a coroutine to show it
 * and write its size. Load remembers the resolution before it switches to native, and Dispose puts
 * it back. Without DataBaseRoot the sets are left alone, as they read the master tables.
 */
using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;
using Resolution = Vortan.Game.Shell.GeneralRoot.GraphicResolution;

namespace Vortan.Game.Debug;

/// <summary>
/// Pictures of fighters, places and things with their size in memory, and a figure at every resolution and texture quality.
/// </summary>
public sealed class ImageChangeTest(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// MostDropped is the highest count of dropped mipmaps that the button reaches. Fighters and
    /// Places are positions in the sets array and must change with its order.
    /// </summary>
    private const int MostDropped = 2,
        Fighters = 0,
        Places = 1;
    /// <summary>
    /// Being a double, it keeps the fraction when a size in bytes is divided by it.
    /// </summary>
    private const double MB = 1024 * 1024;

    /// <summary>
    /// Functions instead of finished arrays, so the tables are read when a picture is wanted and
    /// not when this static field is initialized. Each call builds a new array.
    /// </summary>
    private static readonly PictureSet[] sets =
    [
        new("Fighters", static () => [.. People.Select(static one => CharacterDetailedHolder.GetCard(one.character_id))]),
        new(
            "Places",
            static () => [.. Master.stage_master.data.Select(static place => StoryHolder.GetMapSpriteAsset(place.battle_stage_id))]
        ),
        new(
            "Things",
            static () => [.. Things.ItemsOf(ItemCategory.Type.SOUL).Select(static item => PictureBundles.Icon(item.ItemType, item.ItemId))]
        ),
    ];

    /// <summary>
    /// One imageIndex serves all sets: changing the set keeps the position, and ImageChange brings
    /// it back into range.
    /// </summary>
    private int parentIndex,
        imageIndex;
    private Resolution before;

    private sealed record PictureSet(string Name, Func<PictureKey[]> Pictures);

    private static List<character_spec_master.Data> People => Master.character_spec_master.data;

    public required Text setText { get; init; }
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
        var (set, next) = (
            ui.Button("", out var setName, ButtonLook.Light, 500, 100),
            ui.Button("Next picture", ButtonLook.Light, 500, 100)
        );
        var (resolution, quality) = (
            ui.Button("", out var rows, ButtonLook.Light, 500, 100),
            ui.Button("", out var dropped, ButtonLook.Light, 500, 100)
        );
        set.onClick += () => page.ParentIndexChange();
        next.onClick += () => page.ImageIndexChange();
        resolution.onClick += () => page.ResChange();
        quality.onClick += () => page.QuarityChange();
        return ui.Page(
            PageKind.Over,
            "Pictures",
            frame =>
                page = new ImageChangeTest(frame)
                {
                    setText = setName,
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
            ui.Row(24, set, next),
            ui.Row(24, resolution, quality)
        );
    }

    protected override IEnumerator Load()
    {
        // Must be read before the next line, or Dispose would restore Native.
        before = General.graphicResolution;
        General.SetGraphicMode(Resolution.Native);
        yield break;
    }

    protected override void Show()
    {
        resText.Content = $"res:{General.graphicResolution}";
        DropMipmaps(0);
        figure.Look(new(0, 1.2f, 4.4f), new(0, 1, 0), 34);
        (parentIndex, imageIndex) = (0, 0);
        // ImageChange starts with the fighters, which leave the background view untouched, so the
        // first place is put there separately.
        if (DataBaseRoot.IsExist)
            Run(Show(backgroundImage, sets[Places].Pictures()[0], backgroundSizeText, "BackgroundSIZE"));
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
        var pictures = sets[parentIndex].Pictures();
        // The next set may have fewer pictures.
        if (imageIndex >= pictures.Length)
            imageIndex = 0;
        setText.Content = sets[parentIndex].Name;
        // The card pictures are built from People in the same order, so one index gives the
        // picture and the figure of the same fighter.
        if (parentIndex == Fighters)
            figure.Show(People[imageIndex].character_id);
        Run(
            parentIndex == Places
                ? Show(backgroundImage, pictures[imageIndex], backgroundSizeText, "BackgroundSIZE")
                : Show(mainImage, pictures[imageIndex], mainSizeText, "MainSIZE")
        );
    }

    private void ParentIndexChange()
    {
        // Goes 0, 1, 2 and back to 0 with the three sets.
        parentIndex = (parentIndex + 1) % sets.Length;
        ImageChange();
    }

    private static IEnumerator Show(ArtView view, PictureKey picture, Text size, string name)
    {
        // Waits for the view, so that the texture measured below belongs to the new picture.
        yield return view.Show(picture);
        // Reckons four bytes for each pixel from the dimensions alone: 1024 by 512 gives 2,097,152
        // bytes, shown as 2.00MB. Without a sprite the old text stays.
        if (view.Image.Sprite is { Texture: var texture })
            size.Content = $"{name}:{texture.Width * texture.Height * 4 / MB:0.00}MB";
    }

    private void ImageIndexChange()
    {
        // May run one past the end; ImageChange then starts again at 0. With three pictures, 2
        // becomes 3 and then 0.
        imageIndex++;
        ImageChange();
    }

    private void ResChange()
    {
        // Steps on from the mode in force, not from a counter of its own, and wraps after the last
        // one. This needs enum values that run from 0 without gaps.
        General.SetGraphicMode((Resolution)(((int)General.graphicResolution + 1) % Enum.GetValues<Resolution>().Length));
        resText.Content = $"res:{General.graphicResolution}";
    }

    /// <summary>
    /// The remainder of 3 makes the count go 0, 1, 2, 0.
    /// </summary>
    private void QuarityChange() => DropMipmaps((SceneView.Of(World).DroppedMipmaps + 1) % (MostDropped + 1));

    /// <summary>
    /// Sets the count and its label together, for the first display as well as for the button.
    /// </summary>
    private void DropMipmaps(int count)
    {
        SceneView.Of(World).DroppedMipmaps = count;
        qualityText.Content = $"Quarity:{count}";
    }
}
