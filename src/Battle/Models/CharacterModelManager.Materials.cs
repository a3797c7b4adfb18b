using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

// Light, colours and glow of a fighter's surfaces. Actions change them for a while; afterwards they are what they were.
public sealed partial class CharacterModelManager
{
    private static readonly string[] lightSet = ["_LightToonColor", "_AddBlendRate", "_MulBlendRate", "_LitDir", "_LightToonDir"],
        colorSet = ["_StatusColor", "_OutlineColor", "_Outline", "_OutlineBias", Toon.EnableInline],
        auraSet =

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

    private Texture? shading;

    /// <summary>A surface, and what it was like when it was built.</summary>
    private sealed class MaterialData
    {
        private readonly Material material,
            initial;

        public MaterialData(Material material)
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
            initial = material.Clone();
        }

        public void Set(string name, float value) => material.Set(name, value);

        public void Set(string name, Color value) => material.Set(name, value);

        public void Set(string name, Vector3 value) => material.Set(name, new Vector4(value, 0));

        public void Set(string name, Texture value)
        {
            material.Set(name, value);
            initial.Set(name, value);
        }

        public void SetLight(Color lightToonColor, float addBlendRateOffset, float mulBlendRateOffset, Vector3 light, Vector3 lightToon)
        {
            Set("_LightToonColor", lightToonColor);
            Set("_AddBlendRate", initial.Float("_AddBlendRate") + addBlendRateOffset);
            Set("_MulBlendRate", initial.Float("_MulBlendRate") + mulBlendRateOffset);
            Set("_LitDir", light);
            Set("_LightToonDir", lightToon);
        }

        public void Restore(string[] names)
        {
            foreach (var name in names)
                if (initial.Values[name] is float number)
                    material.Set(name, number);
                else
                    material.Set(name, initial.Vector(name));
        }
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
        Vector3 light = FromSun(lightRotOffset),
            lightToon = FromSun(lightRotOffset + lightToonRotOffset);
        foreach (var form in forms)
        foreach (var surface in SurfacesOf(form))
            if (isEnable)
                surface.SetLight(lightToonColor, addBlendRateOffset, mulBlendRateOffset, light, lightToon);
            else
                surface.Restore(lightSet);

        Vector3 FromSun(Vector3 degrees) => Vector3.Transform(Lighting.Of(World).Direction, Turn.Degrees(degrees.X, degrees.Y, degrees.Z));
    }

    /// <param name="enableInline">Whether lines are drawn within the figure too, or only around it.</param>
    /// <param name="inlineModeOverlide">Otherwise that stays as it is.</param>
    public void SetColorMaterialShaderParam(
        bool isEnable,
        Color statusColor,
        Color outlineColor,
        float outlineWidth,
        float outlineBias,
        int enableInline = Toon.InlineOff,
        bool inlineModeOverlide = false
    )
    {
        foreach (var surface in SurfacesOf(CurrentForm))
        {
            if (!isEnable)
            {
                surface.Restore(colorSet);
                continue;
            }
            surface.Set("_StatusColor", statusColor);
            surface.Set("_OutlineColor", outlineColor);
            surface.Set("_Outline", outlineWidth);
            surface.Set("_OutlineBias", outlineBias);
            if (inlineModeOverlide)
                surface.Set(Toon.EnableInline, enableInline);
        }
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
        foreach (var surface in SurfacesOf(CurrentForm))
        {
            if (!isEnable)
            {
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

    /// <summary>A form's own tables count for all its bodies, instead of those that they bring.</summary>
    private void SetColorTable(int index)
    {
        if (CurrentForm is not { } form)
            return;
        var tables = form.colorTableList ?? form.generatedContainers[(int)Group.Body].ElementAtOrDefault(index)?.part.colorTables;
        if (tables is not { colorTables.Count: > 0 })
            return;
        var table = tables.colorTables[Math.Min(sideColorIndex, tables.colorTables.Count - 1)];
        foreach (var surface in SurfacesOf(form))
        {
            surface.Set(Toon.Palette, table);
            if (miasmaType > 0)
                surface.Set("_CharaPos", 1);
            if (miasmaType > 0 && miasmaType != GhostLook.OwnShading)
                surface.Set("_ShadingTex", shading ??= GhostLook.Shading());
        }
        // What comes from another figure keeps its own colours.
        foreach (var worn in form.generatedContainers.Skip((int)Group.Body + 1).SelectMany(static containers => containers))
            if (worn?.part.colorTables is { colorTables: [var own, ..] })
                foreach (var surface in worn.materialDataList)
                    surface.Set(Toon.Palette, own);
    }

    private static IEnumerable<MaterialData> SurfacesOf(FormContainer? form)
    {
        foreach (var containers in form?.generatedContainers ?? [])
        foreach (var container in containers)
        foreach (var surface in container?.materialDataList ?? [])
            yield return surface;
    }
}
