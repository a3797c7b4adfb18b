/*
 * Wraps one material and keeps a copy of its first state beside it. Calls for light and colour
 * write to the live material only, and the restore calls copy the named values back from the copy.
 * Textures go into both, so they outlast a restore.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>A surface with the fighters' shader, and what it was like at first.</summary>
public sealed class SurfaceMaterial
{
    /// <summary>
    /// These name what SetLight and SetColor write. A property added there but not here would keep
    /// its changed value after a restore.
    /// </summary>
    private static readonly string[] lightSet = ["_LightToonColor", "_AddBlendRate", "_MulBlendRate", "_LitDir", "_LightToonDir"],
        colorSet = ["_StatusColor", "_OutlineColor", "_Outline", "_OutlineBias", Toon.EnableInline];

    private readonly Material material,
        initial;

    /// <summary>
    /// The material passed in is changed itself and stays the live one; only the initial state is a
    /// clone.
    /// </summary>
    public SurfaceMaterial(Material material)
    {
        this.material = material;
        // Those that a figure leaves to the shader.
        material
            .Set("_LightToonColor", Color.White)
            .Set("_AddBlendRate", 0)
            .Set("_MulBlendRate", 0)
            .Set("_LitDir", Vector4.Zero)
            .Set("_LightToonDir", Vector4.Zero)
            .Set("_OutlineColor", Color.Clear)
            .Set(Toon.EnableInline, Toon.InlineOn)
            .Set("_AuraFlag", 0)
            .Set("_AuraColor2", Color.White)
            .Set("_AuraColorR", Color.White)
            .Set("_AuraOutline", 0)
            .Set("_AuraOutlineZ", 0)
            .Set("_AuraScale", 6)
            .Set("_AuraOpacity", 1)
            .Set("_AuraSpeedX", 0)
            .Set("_AuraSpeedY", 1)
            .Set("_AuraBrightness", 1)
            .Set("_AuraEdge", .5f)
            .Set("_AuraRimPower", 1)
            .Set("_AuraThreshold", .5f);
        // Cloned after the defaults are set, so that a restore brings those back as well.
        initial = material.Clone();
    }

    public void Set(string name, float value) => material.Set(name, value);

    public void Set(string name, Color value) => material.Set(name, value);

    public void Set(string name, Texture value)
    {
        material.Set(name, value);
        initial.Set(name, value);
    }

    /// <param name="lightRotOffset">Degrees, as the second one, which turns the coloured light.</param>
    public void SetLight(
        World world,
        Color lightToonColor,
        float addBlendRateOffset,
        float mulBlendRateOffset,
        Vector3 lightRotOffset,
        Vector3 lightToonRotOffset
    )
    {
        // The offsets are added to the first rates and not to the current ones, so repeated calls
        // don't pile up: a first rate of 0.2 with an offset of 0.1 gives 0.3 each time.
        material
            .Set("_LightToonColor", lightToonColor)
            .Set("_AddBlendRate", initial.Float("_AddBlendRate") + addBlendRateOffset)
            .Set("_MulBlendRate", initial.Float("_MulBlendRate") + mulBlendRateOffset)
            // Without an offset the figure keeps its usual light.
            .Set("_LitDir", lightRotOffset == default ? Vector4.Zero : FromSun(lightRotOffset))
            .Set("_LightToonDir", FromSun(lightRotOffset + lightToonRotOffset));

        // Turns the world's light direction as it is at the time of the call; if that changes
        // later, the material keeps the old one until SetLight runs again. For the coloured light
        // both offsets are summed first, so 30 and 15 degrees about X turn it by 45.
        Vector4 FromSun(Vector3 degrees) =>
            new(Vector3.Transform(Lighting.Of(world).Direction, Turn.Degrees(degrees.X, degrees.Y, degrees.Z)), 0);
    }

    public void RestoreLight() => Restore(lightSet);

    /// <param name="inline">Whether lines are drawn within the figure too; null as it is.</param>
    public void SetColor(
        Color statusColor,
        Color outlineColor,
        float outlineWidth,
        float outlineBias,
        int? inline = null,
        int? renderQueue = null
    )
    {
        material
            .Set("_StatusColor", statusColor)
            .Set("_OutlineColor", outlineColor)
            .Set("_Outline", outlineWidth)
            .Set("_OutlineBias", outlineBias);
        // Null leaves the mode as it stands, which may be one from an earlier call and not the
        // first one.
        if (inline is { } mode)
            material.Set(Toon.EnableInline, mode);
        if (renderQueue is { } queue)
            material.Queue = queue;
    }

    public void RestoreColor()
    {
        // The queue is a property of the material and not a named value, so it has to be copied
        // back apart from the list.
        Restore(colorSet);
        material.Queue = initial.Queue;
    }

    public void Restore(string[] names)
    {
        // The stored type picks the way back: a float is set as a number, and anything else is
        // read as a vector, which is how colours return.
        foreach (var name in names)
            if (initial.Values[name] is float number)
                material.Set(name, number);
            else
                material.Set(name, initial.Vector(name));
    }
}
