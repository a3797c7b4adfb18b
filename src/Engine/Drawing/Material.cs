namespace Vortan.Engine.Drawing;

public enum Blend
{
    Opaque,
    Alpha,
    Add,
    Multiply,
}

/// <summary>
/// How a surface is drawn: a shader by name and its properties by name. Properties that a shader does not know
/// are kept and ignored, so one material can serve several passes.
/// </summary>
public sealed class Material(string shader)
{
    private readonly Dictionary<string, object> values = [];

    public string Shader { get; } = shader;
    public Blend Blend { get; set; } = Blend.Alpha;
    public bool WritesDepth { get; set; }

    /// <summary>Materials are drawn in rising order; equal ones from near to far, blended ones from far to near.</summary>
    public int Queue { get; set; }
    public int Version { get; private set; }
    public IReadOnlyDictionary<string, object> Values => values;

    public bool Has(string name) => values.ContainsKey(name);

    public float Float(string name, float otherwise = 0) => values.TryGetValue(name, out var v) && v is float f ? f : otherwise;

    public Vector4 Vector(string name, Vector4 otherwise = default) =>
        values.TryGetValue(name, out var v) && v is Vector4 f ? f : otherwise;

    public Texture? Texture(string name) => values.GetValueOrDefault(name) as Texture;

    public Material Set(string name, float value) => Put(name, value);

    public Material Set(string name, Vector4 value) => Put(name, value);

    public Material Set(string name, Color value) => Put(name, (Vector4)value);

    public Material Set(string name, Texture value) => Put(name, value);

    public Material Set(string name, RenderTarget value) => Put(name, value);

    public Material Set(string name, float[] value) => Put(name, value);

    public Material Clone()
    {
        var copy = new Material(Shader)
        {
            Blend = Blend,
            WritesDepth = WritesDepth,
            Queue = Queue,
        };
        foreach (var (name, value) in values)
            copy.values[name] = value;
        return copy;
    }

    private Material Put<T>(string name, T value)
        where T : notnull
    {
        // Boxing a value each frame would litter: an equal value changes nothing.
        if (values.TryGetValue(name, out var known) && known is T same && EqualityComparer<T>.Default.Equals(same, value))
            return this;
        values[name] = value;
        Version++;
        return this;
    }
}

/// <summary>A picture that cameras and filters draw into. The renderer owns its memory.</summary>
public sealed class RenderTarget(string name, int width, int height, bool hasDepth = true)
{
    public string Name { get; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;
    public bool HasDepth { get; } = hasDepth;
    public int Samples { get; init; } = 1;

    /// <summary>What it shows moves little: slow machines may draw it every second time.</summary>
    public bool IsCalm { get; init; }

    /// <summary>Not visible now, and drawn again before it is shown: its memory can be freed until then.</summary>
    public bool IsResting { get; set; }

    /// <summary>A camera has filmed into it.</summary>
    public bool IsDrawn { get; set; }
}
