namespace Vortan.Engine.Drawing;

/// <summary>What stands around a ring leaves the picture where it would stand before those who are looked at.</summary>
public sealed class Foreground(Material around) : Component
{
    /// <param name="metres">From the camera to those who are looked at; 0 leaves everything where it is.</param>
    public void Clear(Transform camera, float metres)
    {
        var ahead = camera.Forward;
        around.Set("_Stage", metres > 0 ? new Vector4(ahead, -Vector3.Dot(ahead, camera.Position) - metres) : Vector4.UnitW);
    }
}
