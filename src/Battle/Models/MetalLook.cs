using Vortan.Core;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Models;

/// <summary>Pictures for the surfaces of fighters of metal. They are the same in all places.</summary>
internal static class MetalLook
{
    /// <summary>A painted sky above a dark horizon, with two bright windows, all around. Each metal tints it.</summary>
    public static Texture Reflection { get; } = PaintReflection();

    /// <summary>From the dark to the light places of a statue, and greenish at its edges.</summary>
    public static Texture Bronze { get; } =
        new RenderingGradationMap
        {
            _Toon = new()
            {
                colorKeys =
                [
                    new(Color.Hex(0x42241E), 0),
                    new(Color.Hex(0x85522A), .25f),
                    new(Color.Hex(0xB47C3C), .5f),
                    new(Color.Hex(0xE2AE62), .78f),
                    new(Color.Hex(0xFFF0C0), 1),
                ],
            },
            _Fresnel = new() { colorKeys = [new(new(.5f, .5f, .5f), .4f), new(Color.Hex(0x9CC4A8), .9f)] },
        }.ToTexture("Bronze_RGM");

    private static Texture PaintReflection()
    {
        const int Side = 64;
        var sky = new CustomGradient
        {
            colorKeys =
            [
                new(Color.Hex(0xB8C8F0), 0),
                new(Color.White, .42f),
                new(Color.Hex(0x4A4468), .5f),
                new(Color.Hex(0x8A7A90), .62f),
                new(Color.Hex(0xD8C8C0), 1),
            ],
        };
        var texture = new Texture("metal", Side, Side) { Repeat = true };
        for (var y = 0; y < Side; y++)
        for (var x = 0; x < Side; x++)
        {
            var isWindow = x % (Side / 2) is > 8 and < 15 && y is > 12 and < 26;
            var color = isWindow ? Color.White : sky.Evaluate(y / (Side - 1f));
            BitConverter.TryWriteBytes(texture.Pixels.AsSpan((y * Side + x) * 4), color.Packed);
        }
        return texture;
    }
}
