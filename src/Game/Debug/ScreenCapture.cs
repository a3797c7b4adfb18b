/*
 * Photographs the fighter shown in a FigureView and writes the pictures as PNG files below the
 * platform's data folder. View builds the widgets before the page, so their handlers reach it
 * through a local that is set once the page is made. Show fills in the defaults and loads the
 * first figure, and a submitted id swaps it. One button takes a single picture; the other runs a
 * coroutine that calls Capture between turns of the model.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Game.Debug;

/// <summary>Saves pictures of a fighter, also from three sides. No file replaces an earlier one.</summary>
public sealed class ScreenCapture(PageFrame frame, Text log) : LogPage(frame, log)
{
    private const string kSaveDirectory = "Assets/Debug/ScreenCapture/Data",
        UsualName = "ScreenShot";
    /// <summary>
    /// Shared by the figure's view and the saved picture, so that both keep the same proportions.
    /// </summary>
    private const int Width = 600,
        Height = 900;

    public required Engine.UI.InputField fileName { get; init; }
    public required Engine.UI.InputField fighter { get; init; }
    public required FigureView figure { get; init; }

    [Screen("ScreenCapture")]
    private static SceneObject View(UiKit ui)
    {
        ScreenCapture page = null!;
        var (lines, log) = Log(ui, 300);
        var (name, fighter, figure) = (ui.Field("File name", 502), ui.Field("Fighter's id", 502), ui.Figure(Width, Height));
        fighter.Submitted += _ => page.ShowFighter();
        return ui.Page(
            PageKind.Over,
            "Screenshots",
            frame =>
                page = new ScreenCapture(frame, log)
                {
                    fileName = name,
                    fighter = fighter,
                    figure = figure,
                },
            ui.Row(20, name, fighter),
            figure,
            ui.Row(
                20,
                Tool(ui, "Capture", () => page.Capture(), 502),
                Tool(ui, "Three views", () => page.Run(page.CaptureThreeViews()), 502)
            ),
            lines
        );
    }

    protected override void Show()
    {
        fileName.Text = UsualName;
        fighter.Text = $"{CharacterID.Ondri_01_9000}";
        figure.Look(new(0, 1.2f, 4.4f), new(0, 1, 0), 30);
        ShowFighter();
    }

    private void ShowFighter()
    {
        // Text that isn't a whole number leaves the present figure standing.
        if (int.TryParse(fighter.Text, out var id))
            figure.Show(id);
    }

    private void Capture()
    {
        if (World.FindService<IPhotographer>() is not { } photographer)
            return;
        var folder = Path.Combine(World.Service<IPlatform>().DataFolder, kSaveDirectory);
        // GetFileName keeps what follows the last separator: "sub/pose" becomes "pose", so the
        // picture lands in the folder itself.
        var path = FreePath(folder, Path.GetFileName(fileName.Text));
        photographer.Take(figure.Camera, Width, Height).SavePng(path);
        Write(path);
    }

    /// <summary>ScreenShot.png, then ScreenShot_0.png, ScreenShot_1.png and so on.</summary>
    public static string FreePath(string folder, string name)
    {
        var path = Path.Combine(folder, $"{name}.png");
        // With ScreenShot.png and ScreenShot_0.png present, the loop tries _0, then _1, and
        // returns the latter. The name is only found, not reserved: save the file before asking
        // for another.
        for (var i = 0; File.Exists(path); i++)
            path = Path.Combine(folder, $"{name}_{i}.png");
        return path;
    }

    private IEnumerator CaptureThreeViews()
    {
        const float pause = 1;
        // Without an animator there is nothing to turn, so the routine ends before the first
        // picture.
        if (figure.Animator is not { } body)
            yield break;
        Capture();
        yield return Wait.Seconds(pause);
        // Pictures are taken at 0, 90 and 180 degrees from the starting pose; the closing turn of
        // -180 brings the model back to it.
        for (var turn = 0; turn < 2; turn++)
        {
            Rotate(90);
            Capture();
            yield return Wait.Seconds(pause);
        }
        Rotate(-180);

        void Rotate(float degrees)
        {
            // The model is held across the pauses and may be gone by now, hence the check before
            // each turn.
            if (body.Exists())
                body.Transform.LocalRotation *= Turn.Degrees(0, degrees, 0);
        }
    }
}
