/*
 * Writes shader values to the surfaces of a fighter's parts and has each SurfaceMaterial restore
 * them when isEnable is false. SurfacesOf supplies the surfaces, from the containers that were
 * filled when the parts were built. SwitchBodyModel calls SetColorTable after every change of
 * body, so palettes follow the body that is shown. The aura also needs time:
 * SetAuraMaterialShaderParam sets isGlowing, and OnUpdate then feeds glowTime to the shader.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

// Light, colours and glow of a fighter's surfaces. Actions change them for a while; afterwards they are what they were.
public sealed partial class CharacterModelManager
{
    /// <summary>
    /// Has to list the same names that SetAuraMaterialShaderParam writes, because Restore gets only
    /// this list. _ElapsedTime is not among them; OnUpdate writes that one.
    /// </summary>
    private static readonly string[] auraSet =
    [
        "_AuraFlag",
        "_AuraColor2",
        "_AuraColorR",
        "_AuraOutline",
        "_AuraOutlineZ",
        "_AuraScale",
        "_AuraOpacity",
        "_AuraSpeedX",
        "_AuraSpeedY",
        "_AuraBrightness",
        "_AuraEdge",
        "_AuraRimPower",
        "_AuraThreshold",
    ];

    private bool isGlowing;
    /// <summary>
    /// Never set back to 0, so a later glow goes on from where the last one stopped.
    /// </summary>
    private float glowTime;

    /// <summary>Flames rest and slow down with their fighter.</summary>
    protected override void OnUpdate()
    {
        if (!isGlowing)
            return;
        // The world's clock counts only without a delegate. If the delegate returns 0, the sum
        // stands still and the flames freeze.
        glowTime += getDeltaTime?.Invoke() ?? World.Clock.Delta;
        foreach (var surface in SurfacesOf(CurrentForm))
            surface.Set("_ElapsedTime", glowTime);
    }

    /// <param name="lightRotOffset">Degrees, as the second one, which turns the coloured light.</param>
    public void SetMaterialShaderParams(
        bool isEnable,
        Color lightToonColor,
        float addBlendRateOffset,
        float mulBlendRateOffset,
        Vector3 lightRotOffset,
        Vector3 lightToonRotOffset
    )
    {
        // Reaches hidden models and the other forms too, so a switch while the light is changed
        // shows a figure that is lit alike.
        foreach (var form in forms)
        foreach (var surface in SurfacesOf(form))
            if (isEnable)
                surface.SetLight(World, lightToonColor, addBlendRateOffset, mulBlendRateOffset, lightRotOffset, lightToonRotOffset);
            else
                surface.RestoreLight();
    }

    /// <param name="enableInline">Whether lines are drawn within the figure too, or only around it.</param>
    /// <param name="inlineModeOverlide">Otherwise that stays as it is.</param>
    /// <param name="renderQueue">When the figure is drawn; null as always.</param>
    public void SetColorMaterialShaderParam(
        bool isEnable,
        Color statusColor,
        Color outlineColor,
        float outlineWidth,
        float outlineBias,
        int enableInline = Toon.InlineOff,
        bool inlineModeOverlide = false,
        int? renderQueue = null
    )
    {
        // The form may have changed since the colours were set.
        foreach (var form in forms)
        foreach (var surface in SurfacesOf(form))
            if (!isEnable)
                surface.RestoreColor();
            else if (form == CurrentForm)
                surface.SetColor(
                    statusColor,
                    outlineColor,
                    outlineWidth,
                    outlineBias,
                    inlineModeOverlide ? enableInline : null,
                    renderQueue
                );
    }

    /// <summary>A glow that flickers over the whole body.</summary>
    public void SetAuraMaterialShaderParam(
        bool isEnable,
        bool isEnableAura,
        Color auraColor,
        Color auraRimColor,
        float auraOutLineWidth,
        float auraOutLineZ,
        float auraNoiseScale,
        float auraNoiseOpacity,
        float auraSpeedX,
        float auraSpeedY,
        float auraBrightness,
        float auraRimEdge,
        float auraRimPower,
        float auraThreshold
    )
    {
        // With isEnable true and isEnableAura false, the values are still written but _AuraFlag is
        // 0 and the time stops.
        isGlowing = isEnable && isEnableAura;
        foreach (var surface in SurfacesOf(CurrentForm))
        {
            if (!isEnable)
            {
                // The other aura arguments are not read on this path.
                surface.Restore(auraSet);
                continue;
            }
            surface.Set("_AuraFlag", isEnableAura ? 1 : 0);
            surface.Set("_AuraColor2", auraColor);
            surface.Set("_AuraColorR", auraRimColor);
            foreach (
                var (name, value) in (ReadOnlySpan<(string, float)>)
                    [
                        ("_AuraOutline", auraOutLineWidth),
                        ("_AuraOutlineZ", auraOutLineZ),
                        ("_AuraScale", auraNoiseScale),
                        ("_AuraOpacity", auraNoiseOpacity),
                        ("_AuraSpeedX", auraSpeedX),
                        ("_AuraSpeedY", auraSpeedY),
                        ("_AuraBrightness", auraBrightness),
                        ("_AuraEdge", auraRimEdge),
                        ("_AuraRimPower", auraRimPower),
                        ("_AuraThreshold", auraThreshold),
                    ]
            )
                surface.Set(name, value);
        }
    }

    /// <summary>A body's own tables go before those of its form.</summary>
    private void SetColorTable(int index)
    {
        if (CurrentForm is not { } form)
            return;
        // A number beyond the list or a removed model gives null, and the form's tables are used.
        // If only body 1 brings tables, index 0 takes the form's and index 1 its own.
        var tables = form.generatedContainers[(int)Group.Body].ElementAtOrDefault(index)?.part.colorTables ?? form.colorTableList;
        if (tables is not { colorTables.Count: > 0 })
            return;
        // A side beyond the last table takes the last one: with two tables, side 3 gives table 1.
        // Nothing bounds it from below, so sideColorIndex must not be negative.
        var table = tables.colorTables[Math.Min(sideColorIndex, tables.colorTables.Count - 1)];
        // Covers worn parts as well, so this loop must run before the one that gives them their
        // own palettes.
        foreach (var surface in SurfacesOf(form))
        {
            surface.Set(Toon.Palette, table);
            if (tables.reflectionTexture is { } reflection)
                surface.Set("_ReflectionTex", reflection);
            if (miasmaType > 0)
                surface.Set("_CharaPos", 1);
            // A ghost of the kind OwnShading keeps the shading texture it has.
            if (miasmaType > 0 && miasmaType != GhostLook.OwnShading)
                surface.Set("_ShadingTex", GhostLook.Shading);
        }
        // What comes from another figure keeps its own colours.
        foreach (var worn in form.generatedContainers.Skip((int)Group.Body + 1).SelectMany(static containers => containers))
            if (worn?.part.colorTables is { colorTables: [var own, ..] } its)
                foreach (var surface in worn.materialDataList)
                {
                    // Only the groups after Body come here, so face and hair keep the fighter's
                    // table. The first table is taken whatever the side.
                    surface.Set(Toon.Palette, own);
                    // Set after the ghost's shading and therefore wins over it.
                    if (its.shadingTexture is { } shading)
                        surface.Set("_ShadingTex", shading);
                }
    }

    /// <summary>
    /// Yields nothing for a null form and skips null containers, which stand for failed builds and
    /// removed models. It runs lazily over the live lists, so do not add models while looping over
    /// it.
    /// </summary>
    private static IEnumerable<SurfaceMaterial> SurfacesOf(FormContainer? form)
    {
        foreach (var containers in form?.generatedContainers ?? [])
        foreach (var container in containers)
        foreach (var surface in container?.materialDataList ?? [])
            yield return surface;
    }
}
