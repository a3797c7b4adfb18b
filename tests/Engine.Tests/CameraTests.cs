/*
 * Checks that starting a missing webcam throws nothing and yields neither permission nor picture;
 * where a camera exists, nothing is checked.
 */
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Tests;

public class CameraTests
{
    [Fact]
    public void AMachineWithoutACameraSaysSo()
    {
        using var camera = new WebCamera();
        if (camera.Exists) return;
        camera.Start(256, 30);
        Texture? picture = null;
        Assert.Equal((false, false), (camera.IsAllowed, camera.TakeFrame(ref picture)));
        camera.Stop();
    }
}
