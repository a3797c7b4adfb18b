using Vortan.Core;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>What tells a ghost from a living fighter. There are several kinds, by number.</summary>
public static class GhostLook
{
    /// <summary>For a ghost's body, which is drawn a second time.</summary>
    public const int Layer = 6;

    /// <summary>The kind of ghost that keeps the fighter's normal colours.</summary>
    public const int OwnShading = 3;

    public static string AuraOf(int miasmaType) => miasmaType == 1 ? "GhostAura" : $"GhostAura{miasmaType}";

    /// <summary>From the dark to the light places of a body: night, mist, and the white of clouds. Its edges glow.</summary>
    internal static Texture Shading { get; } =
        new RenderingGradationMap
        {
            _Toon = new()
            {
                colorKeys =
                [
                    new(Color.Hex(0x1E1446), 0),
                    new(Color.Hex(0x4A3C9C), .28f),
                    new(Color.Hex(0x7FA6E0), .55f),
                    new(Color.Hex(0xC8F0F4), .8f),
                    new(Color.White, 1),
                ],
                alphaKeys = [new(.78f, 0)],
            },
            _Fresnel = new() { colorKeys = [new(new(.5f, .5f, .5f), .4f), new(Color.Hex(0xB8F4FF), .8f)] },
        }.ToTexture("Ghost_common_RGM");
}
