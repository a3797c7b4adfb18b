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

    /// <summary>From the dark to the light places of a body: night, mist, and the white of clouds.</summary>
    internal static Texture Shading() =>
        EffectBase.RowOf(
            new([
                (0, Color.Hex(0x1E1446)),
                (.28f, Color.Hex(0x4A3C9C)),
                (.55f, Color.Hex(0x7FA6E0)),
                (.8f, Color.Hex(0xC8F0F4)),
                (1, Color.White),
            ]),
            "Ghost_common_RGM"
        );
}
