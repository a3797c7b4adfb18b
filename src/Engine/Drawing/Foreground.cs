namespace Vortan.Engine.Drawing;

/// <summary>Hides scenery around a ring that would stand between the camera and the fighters.</summary>
public sealed class Foreground(Material around) : Component
{
    /// <param name="metres">From the camera to the fighters; 0 leaves everything where it is.</param>
    public void Clear(Transform camera, float metres)
    {
        var ahead = camera.Forward;
        around.Set("_Stage", metres > 0 ? new Vector4(ahead, -Vector3.Dot(ahead, camera.Position) - metres) : Vector4.UnitW);
    }
}
