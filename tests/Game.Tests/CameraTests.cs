/*
 * Tests the request for the camera, the live picture on a page, and the laying of one photo over
 * another. The constructor registers a fake camera as the world's IWebCamera, so a test sets by
 * hand whether a camera exists and what the user has answered. The requests and the picture run as
 * coroutines on the stage, and get on as the test steps the world. xUnit builds a new object for
 * each case, so heard dialogs, permission and camera state don't leak from one to the next.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Vortan.Game.Devices;

namespace Vortan.Tests;

public sealed class CameraTests : IDisposable
{
    /// <summary>Gives a picture for each frame from the moment at which the user says yes.</summary>
    private sealed class FakeCamera : IWebCamera
    {
        public bool Exists { get; set; } = true;
        /// <summary>
        /// Null means that the user hasn't answered yet. Pictures come for true alone, so null and
        /// false both leave TakeFrame without one.
        /// </summary>
        public bool? IsAllowed { get; set; }
        public bool IsStarted { get; private set; }

        public void Start(int side, int framesPerSecond) => IsStarted = true;

        public void Stop() => IsStarted = false;

        public bool TakeFrame(ref Texture? picture)
        {
            if (!IsStarted || IsAllowed != true)
                return false;
            // A texture that the caller already holds is used again and marked as changed, so one
            // object serves for frame after frame.
            picture ??= new Texture("camera", 4, 3);
            picture.MarkChanged();
            return true;
        }
    }

    private readonly DialogStage stage = new();
    private readonly FakeCamera camera = new();

    public CameraTests() => stage.World.AddService<IWebCamera>(camera);

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(true, true, "why yes")]
    [InlineData(true, false, "why refused settings no")]
    [InlineData(false, null, "yes")]
    public void ThePlayerHearsWhyAndMayRefuse(bool hasCamera, bool? answer, string told)
    {
        var heard = new List<string>();
        camera.Exists = hasCamera;
        // This only begins the request. It waits at its dialogs, which lets the test answer them
        // in between.
        var asking = stage.Root.Run(
            stage
                .Root.Owner.Add(new CameraPermissionRequester())
                .RequestPermission(() => heard.Add("yes"), () => heard.Add("no"), isShowPermissionConfirm: true)
        );
        if (hasCamera)
        {
            // The explanation comes before the user's answer, so closing it can't end the request:
            // IsAllowed is still null.
            Close("why");
            Assert.False(asking.IsDone);
        }
        camera.IsAllowed = answer;
        if (answer == false)
        {
            Close("refused");
            Close("settings");
        }
        Assert.True(stage.World.StepUntil(() => asking.IsDone));
        // The list mixes closed dialogs and callbacks in their order: "why refused settings no" is
        // three dialogs and then the refusal.
        Assert.Equal(told, string.Join(' ', heard));

        // Once is enough.
        camera.IsAllowed = true;
        // Permission is there by now, so the test answers no dialog, though a confirmation is
        // asked for again.
        asking = stage.Root.Run(
            stage
                .Root.Get<CameraPermissionRequester>()!
                .RequestPermission(() => heard.Add("again"), () => { }, isShowPermissionConfirm: true)
        );
        Assert.True(stage.World.StepUntil(() => asking.IsDone));
        Assert.Equal("again", heard[^1]);

        void Close(string name)
        {
            heard.Add(name);
            stage.Answer(static dialog => dialog.Center);
        }
    }

    [Fact]
    public void ThePictureMovesUntilItIsHeld()
    {
        camera.IsAllowed = true;
        var view = new SceneObject("view").Add(
            new WebCamTextureExtension { DisplayRawImage = new SceneObject("picture").Add(new LiveImage()) }
        );
        var start = view.Run(view.PlayCamera());
        Assert.True(stage.World.StepUntil(() => start.IsDone && view.IsNewPicture));
        // Without isDestroy the camera runs on and the texture stays on the page, but its version
        // must stand still.
        view.StopCamera(isDestroy: false);
        var version = view.WebCamTexture!.Version;
        stage.World.Step(1 / 60f);
        Assert.Equal((version, view.WebCamTexture, true), (view.WebCamTexture.Version, view.DisplayRawImage.Source, camera.IsStarted));
        // The page's end has to stop the camera without a call to StopCamera.
        view.Owner.Destroy();
        stage.World.Step(1 / 60f);
        Assert.False(camera.IsStarted);
    }

    [Fact]
    public void AWaitForACameraEnds()
    {
        camera.IsAllowed = true;
        camera.Stop();
        var view = new SceneObject("view").Add(
            new WebCamTextureExtension { DisplayRawImage = new SceneObject("picture").Add(new LiveImage()) }
        );
        // The answer stays null, so the start can end only by giving up. 11 * 60 frames are eleven
        // seconds at sixty a second.
        camera.IsAllowed = null;
        var start = view.Run(view.PlayCamera());
        Assert.True(stage.World.StepUntil(() => start.IsDone, mostFrames: 11 * 60));
    }

    [Fact]
    public void PhotosLieUponEachOther()
    {
        var photo = ScreenShot.Synthesis(
            new Texture("a", 3, 1, [200, 100, 0, 255, 9, 9, 9, 255, 7, 7, 7, 100]),
            new Texture("b", 3, 1, [50, 0, 100, 128, 1, 2, 3, 255, 0, 0, 0, 0])
        );
        // The upper photo's colours are added whole, the lower one's are weakened by the upper
        // alpha: 200 * 127 / 255 + 50 gives 149. Alpha 255 hides the lower pixel, alpha 0 leaves
        // it with its own alpha of 100.
        Assert.Equal([149, 49, 100, 255, 1, 2, 3, 255, 7, 7, 7, 100], photo.Pixels);
    }
}
