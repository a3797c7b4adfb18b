/*
 * Gives a blow its look by the wind that its colour belongs to. WindOf turns the colour back into
 * the key of an attribute; Burst picks the shape of the flash by that key, and LeftBy picks what
 * flies off, with Blown as the common recipe. Both have a plain arm for colours that belong to no
 * wind.
 */
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

// What a blow leaves in the air tells whose it was.
public sealed partial class BattleEffects
{
    /// <summary>
    /// The match is exact, so callers must hand on the fighter's colour itself and not a lightened
    /// one. Without a match the default pair has a null key, which the switches send to their last
    /// arm.
    /// </summary>
    private static string? WindOf(Color color) => Emblem.Attributes.FirstOrDefault(wind => Color.Hex(wind.Value.Top) == color).Key;

    /// <summary>The flash of a blow.</summary>
    private static HitBurst Burst(Color color, float size, float duration) =>
        new()
        {
            Shape = WindOf(color) switch
            {
                "RED" => BurstShape.Flames,
                "YEL" => BurstShape.Bolts,
                "PUR" => BurstShape.Spiral,
                "GRN" => BurstShape.Leaves,
                "BLU" => BurstShape.Drops,
                "LGT" => BurstShape.Sun,
                "DRK" => BurstShape.Moon,
                _ => BurstShape.Star,
            },
            Color = color,
            Size = size,
            Duration = duration,
        };

    /// <summary>
    /// Count and speed are a base that each wind scales. A heavy hit passes 18 and 5: BLU makes 54
    /// drops of speed up to 6.5, DRK 18 puffs of speed up to 3.
    /// </summary>
    private static ParticleSystem LeftBy(Color color, int count, float speed)
    {
        // Halfway to white. The arms with a fixed tint do without it.
        var light = Color.Lerp(color, Color.White, .5f);
        return WindOf(color) switch
        {
            // Embers that rise.
            "RED" => Blown(count * 2, speed, .055f, Color.Hex(0xFFB04A), lift: 5, stretch: .03f),
            // Splinters of lightning: gone before one has looked.
            "YEL" => Blown(count * 2, speed * 2.4f, .045f, Color.Hex(0xFFF08A), lift: 0, stretch: .11f, life: .4f),
            // Dust that hangs in the air and turns.
            "PUR" => Blown(count * 2, speed * .7f, .07f, light, lift: .8f, life: 1.3f),
            "GRN" => Blown(count * 2, speed, .075f, Color.Hex(0x8AE04A), lift: .9f, life: 1.3f, isScrap: true),
            "BLU" => Blown(count * 3, speed * 1.3f, .075f, light, lift: -11, stretch: .035f),
            "LGT" => Blown(count * 2, speed * .8f, .06f, Color.Hex(0xFFF2B0), lift: .3f, life: 1.5f),
            "DRK" => Blown(count, speed * .6f, .34f, Color.Hex(0x3A2A6E, .55f), lift: 1.2f, life: .9f),
            _ => Blown(count, speed, .05f, light, lift: -2.5f, isScrap: true),
        };
    }

    /// <summary>
    /// Size, speed and life are upper ends; the lower ones are half, or .4 for speed. Speed 3 gives
    /// 1.2 to 3. A positive lift rises and a negative one falls.
    /// </summary>
    private static ParticleSystem Blown(
        int count,
        float speed,
        float size,
        Color tint,
        float lift,
        float stretch = 0,
        float life = .8f,
        bool isScrap = false
    ) =>
        new()
        {
            Burst = count,
            MostParticles = count,
            Duration = .05f,
            Life = new(life * .5f, life),
            StartSpeed = new(speed * .4f, speed),
            StartSize = new(size * .5f, size),
            StartRotation = new(0, 3),
            Spin = isScrap ? new(-7, 7) : new(0, 0),
            Stretch = stretch,
            Drag = 2.5f,
            Gravity = new(0, lift, 0),
            // Dark smoke and paper do not shine.
            Light = isScrap || tint.A < 1 ? 0 : 1,
            Edge = isScrap ? Edge.Hard : Edge.Disc,
            StartColor = tint,
            ColorOverLife = vanishes,
            SizeOverLife = shrinking,
        };
}
