using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing.Effects;

/// <summary>Lets the pictures of the particles beside it waver, more or less in the course of the effect.</summary>
public sealed class DistortionParticleController : Component
{
    private Material material = null!;
    private Vector2 scroll;

    public required Texture Picture { get; init; }

    /// <summary>How fast the waves run to the right and down, in pictures a second. All curves go from 0 to 1, the effect's begin and end.</summary>
    public Curve curveScrollSpeedU { get; init; } = new();
    public Curve curveScrollSpeedV { get; init; } = new();

    /// <summary>How far they reach, as a share of the picture.</summary>
    public Curve curveIntensity { get; init; } = new();

    protected internal override void OnCreate()
    {
        material = new Material("Distortion").Set("_MainTex", Picture);
        if (Get<ParticleSystem>() is { } ps)
            ps.Materials = [material];
    }

    protected internal override void OnUpdate()
    {
        if (Get<ParticleSystem>() is not { Duration: > 0 } ps)
            return;
        var time = ps.Time / ps.Duration;
        // Summed up here: a speed that a shader multiplies with the time makes the waves jump whenever it changes.
        scroll += new Vector2(curveScrollSpeedU.Evaluate(time), curveScrollSpeedV.Evaluate(time)) * World.Clock.Delta;
        material.Set("_distortionScroll", new Vector4(scroll, 0, 0)).Set("_distortionIntensity", curveIntensity.Evaluate(time));
    }
}

/// <summary>Lets a pattern run through the one cell of a sheet that the particles beside it show.</summary>
public sealed class PSMatInitializer_PMapScroll : Component
{
    public required Texture Sheet { get; init; }

    /// <summary>Cells a second to the right and up.</summary>
    public Vector2 Speed { get; init; } = new(0, 1);

    protected internal override void OnCreate()
    {
        if (Get<ParticleSystem>() is not { } ps)
            return;
        var range = RangeOf(ps.Cell ?? 0, ps.Tiles.Columns, ps.Tiles.Rows);
        ps.Cell ??= 0;
        ps.Materials =
        [
            new Material("SheetScroll")
                .Set("_MainTex", Sheet)
                .Set("_scroll", new Vector4(Speed, 0, 0))
                .Set("_min_range_u", range.X)
                .Set("_max_range_u", range.Max.X)
                .Set("_min_range_v", range.Y)
                .Set("_max_range_v", range.Max.Y),
        ];
    }

    /// <summary>The cell's part of the sheet, counted from the lower left.</summary>
    public static Box RangeOf(int cell, int columns, int rows) =>
        new(cell % columns / (float)columns, (rows - cell / columns - 1) / (float)rows, 1f / columns, 1f / rows);
}
