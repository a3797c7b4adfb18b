/*
 * Takes a picture of the figure shown on the page and passes it to the device's album. Take must
 * succeed first: Save and Share work on the photo it leaves behind, and without one they only log
 * a failure. The photographer and the album are services of the World that may be absent, which
 * counts as a failure too.
 */
using Vortan.Engine.Drawing;
using Vortan.Game.Devices;

namespace Vortan.Game.Debug;

/// <summary>Takes a photo of the game, saves it, and opens its folder.</summary>
public sealed class DebugShareTest(PageFrame frame, Text log) : LogPage(frame, log)
{
    private const string TAG = "[Share]";

    /// <summary>
    /// Null until a photo is taken. A failed attempt sets it back to null, so an earlier photo is
    /// lost.
    /// </summary>
    private Texture? photo;

    public required Text timeText { get; init; }
    public required FigureView figure { get; init; }

    [Screen("DebugShareTest")]
    private static SceneObject View(UiKit ui)
    {
        DebugShareTest page = null!;
        var (lines, log) = Log(ui, 420);
        var (time, figure) = (ui.Label("", Style.Cell, width: 1024), ui.Figure(600, 900));
        return ui.Page(
            PageKind.Over,
            "Photos",
            frame => page = new DebugShareTest(frame, log) { timeText = time, figure = figure },
            time,
            figure,
            ui.Row(
                20,
                Tool(ui, "Take", () => page.OnTakeButton()),
                Tool(ui, "Save", () => page.OnSaveButton()),
                Tool(ui, "Share", () => page.OnShareImageButton())
            ),
            lines
        );
    }

    protected override void Show()
    {
        figure.Look(new(0, 1.2f, 4.4f), new(0, 1, 0), 30);
        figure.Show(CharacterID.Ondri_01_9000);
    }

    /// <summary>
    /// Leaves for the title instead of the screen that opened this page.
    /// </summary>
    protected override void GoBack() => Root.ForceTitleBack();

    public override void SceneUpdate() => timeText.Content = $"{DateTime.Now:T}";

    private void OnTakeButton()
    {
        // The size equals that of the figure's view in View; change both together to keep the
        // proportions.
        photo = World.FindService<IPhotographer>()?.Take(figure.Camera, 600, 900);
        Write(photo == null ? $"{TAG}Failed take photo" : $"{TAG}Success take photo ({photo.Width}x{photo.Height})");
    }

    private void OnSaveButton()
    {
        var name = $"{DateTime.Now:yyyyMMddHHmmss}.png";
        // The tests run from left to right, so Keep is called only with a photo and available
        // storage. Null from Keep means that nothing was saved. The name is exact to the second,
        // so two saves within one second share it.
        var isKept = photo != null && ScreenShot.IsAvailableStorageToSavePhoto() && World.FindService<IAlbum>()?.Keep(photo, name) != null;
        Write(isKept ? $"{TAG}Did Save: {name}" : $"{TAG}Failed save photo");
    }

    private void OnShareImageButton()
    {
        // Keeps the photo under a fixed name and opens the album only if that worked. Success
        // needs both steps.
        var isShared =
            photo != null && World.FindService<IAlbum>() is { } album && album.Keep(photo, "shareimage.png") != null && album.Open();
        Write(isShared ? $"{TAG}Did Share image" : $"{TAG}nothing share image");
    }
}
