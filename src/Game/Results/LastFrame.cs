using Vortan.Engine.Drawing;
using Vortan.Engine.Input;

namespace Vortan.Game.Results;

/// <summary>The last picture of a fight. It stands behind the result: <c>Root.State&lt;LastFrame&gt;().Show(ground)</c></summary>
public sealed class LastFrame
{
    /// <summary>Words have to be read before it.</summary>
    private const uint Dusk = 0x5B4A92;

    private Sprite? picture;

    /// <summary>Half as fine as the window: it is blurred already.</summary>
    public void Take(Camera camera)
    {
        var size = InputQueue.Of(camera.World).ScreenSize / 2;
        picture = camera.World.FindService<IPhotographer>() is { } photographer
            ? new Sprite("last frame", photographer.Take(camera, (int)size.X, (int)size.Y))
            : null;
    }

    /// <summary>A result without a fight stands before a wall.</summary>
    public void Show(Image ground, bool isFought = true)
    {
        if (!isFought)
            picture = null;
        (ground.Sprite, ground.Color) = picture == null ? (Grounds.Indoors, Color.White) : (picture, Style.Color(Dusk));
        picture = null;
    }
}
