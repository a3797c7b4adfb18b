/*
 * Tests how CustomGradient blends keys and applies its channel curves, then the hard light
 * formula, both called directly and drawn into a texture.
 */
using Vortan.Core;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Tests;

public class GradientTests
{
    private static readonly Color red = new(1, 0, 0),
        blue = new(0, 0, 1);

    [Fact]
    public void ColoursPassThroughTheCurvesAndFollowNewKeys()
    {
        var gradient = new CustomGradient();
        Assert.Equal(Color.White, gradient.Evaluate(.5f));
        // The keys are deliberately out of order, and the 7 must still end as full alpha at 1.
        gradient.colorKeys = [new(blue, .75f), new(red, .25f)];
        gradient.alphaKeys = [new(0, 0), new(1, 7)];
        Assert.Equal((red.WithAlpha(0), blue), (gradient.Evaluate(0), gradient.Evaluate(1)));
        // Red and blue lie a third of the circle apart.
        gradient._hChannel = Curve.Linear(0, 1 / 3f, 1, 4 / 3f);
        gradient._alphaChannel = Curve.Constant(.5f);
        var green = gradient.Evaluate(0);
        // Red has hue 0, which the curve turns into 1/3, green. Rounding absorbs the colour
        // conversion's float error.
        Assert.Equal((0, 1, 0, .5f), (MathF.Round(green.R, 3), MathF.Round(green.G, 3), MathF.Round(green.B, 3), green.A));
    }

    [Theory]
    [InlineData(.5f, .25f, .25f)]
    [InlineData(.5f, .75f, .75f)]
    [InlineData(.3f, .5f, .3f)]
    public void HardLightDarkensAndLightens(float lit, float edge, float expected)
    {
        // For .5 and .25 that is 2 * .5 * .25 = .25.
        Assert.Equal(expected, RenderingGradationMap.hardLight(lit, edge), .001f);
        var map = new RenderingGradationMap
        {
            _Toon = new() { colorKeys = [new(new(lit, lit, lit), 0)] },
            _Fresnel = new() { colorKeys = [new(new(edge, edge, edge), 0)] },
        }.ToTexture("map");
        Assert.Equal((128, 128), (map.Width, map.Height));
        // The third byte of the last pixel; the tolerance covers steps of 1/255.
        Assert.Equal(expected, map.Pixels[^2] / 255f, .01f);
    }
}
