using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing;

/// <summary>
/// A full-screen filter on a camera, active while enabled. The shader of its name does the work; the properties here are the shader's
/// own.
/// </summary>
public abstract class EffectBase(string shader) : Component
{
    protected Material Material { get; } = new(shader);

    protected internal override void OnEnable() => Get<Camera>()?.Filters.Add(Material);

    protected internal override void OnDisable() => Get<Camera>()?.Filters.Remove(Material);

    /// <summary>256 colours in a row, as shaders read gradients.</summary>
    public static Texture RowOf(Gradient gradient, string name, bool isBackwards = false) =>
        Fill(new Texture(name, 256, 1), gradient, isBackwards);

    protected static Texture Fill(Texture row, Gradient gradient, bool isBackwards = false)
    {
        for (var i = 0; i < 256; i++)
        {
            var color = gradient.Evaluate((isBackwards ? 255 - i : i) / 255f).Packed;
            for (var channel = 0; channel < 4; channel++)
                row.Pixels[i * 4 + channel] = (byte)(color >> channel * 8);
        }
        row.MarkChanged();
        return row;
    }
}

/// <summary>Bright parts glow into their surroundings.</summary>
public sealed class BloomFilter() : EffectBase("Bloom")
{
    public float _threshold
    {
        get => Material.Float("_threshold", .8f);
        set => Material.Set("_threshold", value);
    }
    public float _gain
    {
        get => Material.Float("_gain", 1);
        set => Material.Set("_gain", value);
    }

    /// <summary>1 to 3: how far the glow reaches.</summary>
    public int _gaussNum
    {
        get => (int)Material.Float("_gaussNum", 3);
        set => Material.Set("_gaussNum", Math.Clamp(value, 1, 3));
    }
}

/// <summary>A soft veil of light over the whole picture.</summary>
public sealed class DiffusionFilter : EffectBase
{
    public enum Quality
    {
        FULL = 1,
        HALF = 2,
        QUARTER = 4,
    }

    private const int Weights = 13;

    public DiffusionFilter()
        : base("Diffusion")
    {
        _level = new Gradient(Color.Black, Color.White);
        Weigh();
    }

    /// <summary>How much light each brightness gives off.</summary>
    public Gradient _level
    {
        get;
        set
        {
            field = value;
            Material.Set("_levelTexture", RowOf(value, "levels"));
        }
    }
    public float _dispersion
    {
        get;
        set
        {
            field = value;
            Weigh();
        }
    } = 3;
    public Quality _quality
    {
        get;
        set
        {
            field = value;
            Weigh();
        }
    } = Quality.QUARTER;
    public float _blendRate
    {
        get => Material.Float("_blendRate", 1);
        set => Material.Set("_blendRate", value);
    }
    public float _blendThreshold
    {
        get => Material.Float("_blendThreshold");
        set => Material.Set("_blendThreshold", value);
    }

    /// <summary>A bell curve in pixels of the full picture, read at every pixel of the smaller one.</summary>
    public static float[] GaussParam(float dispersion, Quality quality)
    {
        var weights = new float[Weights];
        var (step, sum) = ((int)quality, 0f);
        for (var i = 0; i <= (Weights - 1) / step; i++)
            sum += (weights[i] = MathF.Exp(-.5f * i * step * i * step / dispersion)) * (i == 0 ? 1 : 2);
        for (var i = 0; i < Weights; i++)
            weights[i] /= sum;
        return weights;
    }

    private void Weigh() => Material.Set("_quality", (float)_quality).Set("_gaussParam", GaussParam(_dispersion, _quality));
}

/// <summary>One colour over everything.</summary>
public sealed class ColorFilter() : EffectBase("Color")
{
    public BlendMode _mode
    {
        get;
        set
        {
            field = value;
            Material.Set(value);
        }
    }
    public Color _color
    {
        get;
        set
        {
            field = value;
            Material.Set("_color", value);
        }
    } = new(1, 1, 1, .5f);
}

/// <summary>A colour, or a row of them, that fades around a point or along a direction.</summary>
public sealed class ColorFadeGradationFilter() : EffectBase("ColorFade")
{
    public enum CalcMode
    {
        CIRCLE,
        LINEAR,
    }

    public enum ColorMode
    {
        NORMAL,
        GRADATION,
    }

    public BlendMode _mode
    {
        get;
        set
        {
            field = value;
            Material.Set(value);
        }
    }
    public CalcMode _calcMode
    {
        get;
        set
        {
            field = value;
            Material.Set("_linear", (float)value);
        }
    }
    public ColorMode _colorMode
    {
        get;
        set
        {
            field = value;
            Material.Set("_gradation", (float)value);
        }
    }
    public Color _color
    {
        get;
        set
        {
            field = value;
            Material.Set("_color", value);
        }
    } = new(1, 1, 1, .5f);
    public Gradient _gradient
    {
        get;
        set
        {
            field = value;
            Material.Set("_colorTex", RowOf(value, "fade colours", isBackwards: true));
        }
    } = new(Color.White, Color.White);

    /// <summary>0..1 from the bottom left of the picture.</summary>
    public Vector2 _center
    {
        get;
        set
        {
            field = value;
            Material.Set("_center", new Vector4(value, 0, 0));
        }
    } = new(.5f);
    public Vector2 _dir
    {
        get;
        set
        {
            field = value;
            Material.Set("_dir", new Vector4(value == default ? value : Vector2.Normalize(value), 0, 0));
        }
    } = new(0, 1);
    public float _start
    {
        get => Material.Float("_start");
        set => Material.Set("_start", value);
    }
    public float _end
    {
        get => Material.Float("_end", 1);
        set => Material.Set("_end", value);
    }
    public float _fade
    {
        get => Material.Float("_fade", 1);
        set => Material.Set("_fade", value);
    }

    /// <summary>Degrees.</summary>
    public float _rotate
    {
        get;
        set
        {
            field = value;
            Material.Set("_rotate", float.DegreesToRadians(value));
        }
    }
}

/// <summary>Speed towards a point.</summary>
public sealed class RadialFilter() : EffectBase("RadialBlur")
{
    public enum Quality
    {
        FULL,
        HALF,
        NOISE,
    }

    public float _blurPower
    {
        get => Material.Float("_blurPower", 40);
        set => Material.Set("_blurPower", value);
    }
    public Vector2 _blurCenter
    {
        get;
        set
        {
            field = value;
            Material.Set("_blurCenter", new Vector4(value, 0, 0));
        }
    } = new(.5f);

    /// <summary>Noise hides the steps of few samples.</summary>
    public Quality _quality
    {
        get;
        set
        {
            field = value;
            Material.Set("_samples", value == Quality.FULL ? 12 : 6).Set("_noise", value == Quality.NOISE ? 1 : 0);
        }
    }
}

/// <summary>A second picture, taken by another camera, that haunts the first one around a point of the scene.</summary>
public sealed class GhostFilter() : EffectBase("Ghost")
{
    public enum NegativeCharacterColor
    {
        DIACTIVATE,
        ACTIVATE,
    }

    /// <summary>How many pixels around each are mixed into it.</summary>
    public enum SmoothingFilterQuality
    {
        SIZE_1x1,
        SIZE_3x3,
        SIZE_5x5,
    }

    private const float SmallestScale = .001f;

    private readonly Texture colors = new("ghost colours", 256, 1);

    public required Camera GhostCamera { get; init; }

    /// <summary>What the ghost grows around, for example a fighter's hips. Without it nothing is drawn.</summary>
    public Func<Transform?>? BaseTransform { get; set; }

    /// <summary>Sees only things in front of the ghost, which hide it. If null, nothing hides it.</summary>
    public Camera? CoverCamera { get; init; }

    public Gradient _ghostColor
    {
        get;
        set
        {
            field = value;
            Fill(colors, value);
        }
    } = new(Color.White, Color.White);
    public BlendMode _ghostBlendType
    {
        get;
        set
        {
            field = value;
            Material.Set(value);
        }
    }

    public NegativeCharacterColor _ghostEnableNegativeColor
    {
        set => Material.Set("_negative", (int)value);
    }
    public SmoothingFilterQuality _smmothingQuality
    {
        set => Material.Set("_smoothing", (int)value);
    }

    /// <summary>Pixels of the ghost's camera.</summary>
    public Vector2 _ghostPosOffset { get; set; }
    public float _ghostScale { get; set; } = 1;
    public float _luminanceRef
    {
        set => Material.Set("_luminanceRef", value);
    }
    public float _distortionIntensity
    {
        set => Material.Set("_distortionIntensity", value);
    }
    public Texture _distortionTexture
    {
        set => Material.Set("_DistortionTex", value);
    }
    public Vector2 _distortionUvRepeatCount { get; set; } = Vector2.One;
    public Vector2 _distortionUvScroll { get; set; }

    /// <summary>The waves start at the ghost instead of lying over the whole picture.</summary>
    public bool _enableDistortionRipple { get; set; }
    public float _distortionScale { get; set; } = 1;

    public override int Stage => Engine.Stage.Cameras;

    protected internal override void OnCreate()
    {
        GhostCamera.Target ??= new RenderTarget("ghost", 540, 960);
        GhostCamera.Background = Color.Clear;
        Material.Set("_GhostColorTex", Fill(colors, _ghostColor)).Set(_ghostBlendType);
        CoverCamera?.Background = Color.Clear;
    }

    protected internal override void OnLateUpdate()
    {
        // The captures change with the size of the picture.
        var target = GhostCamera.Target!;
        var breadth = (float)target.Width / target.Height / Get<Camera>()!.Aspect;
        Material
            .Set("_breadth", breadth)
            .Set("_GhostTex", target)
            .Set("_ghostArea", default(Vector4))
            .Set("_covered", CoverCamera is { Enabled: true } ? 1 : 0);
        if (CoverCamera is { Target: { } cover })
            Material.Set("_CoverTex", cover);
        if (BaseTransform?.Invoke() is not { } tracked)
            return;
        var place = GhostCamera.WorldToViewport(tracked.Position);
        var at = new Vector2(place.X, place.Y) - _ghostPosOffset / new Vector2(target.Width, target.Height);
        Material.Set("_ghostArea", AreaAround(at, 1 / Math.Max(_ghostScale, SmallestScale)));
        var seenAt = new Vector2((at.X - .5f) * breadth + .5f, at.Y);
        Material.Set(
            "_distortionArea",
            _enableDistortionRipple
                ? new Vector4(new Vector2(.5f) - seenAt / _distortionScale, 1 / _distortionScale, 1 / _distortionScale)
                : new Vector4(_distortionUvScroll, _distortionUvRepeatCount.X, _distortionUvRepeatCount.Y)
        );
    }

    /// <summary>Left, bottom, width and height of what is shown when a picture is scaled around a point that stays.</summary>
    public static Vector4 AreaAround(Vector2 point, float size) => new(point * (1 - size), size, size);
}
