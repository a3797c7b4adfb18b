using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing.Effects;

/// <summary>Pictures of particles side by side, and the one that they show: its row from above, and its place in it from 0 to 1.</summary>
public readonly record struct TextureSheet(Texture Picture, int Columns, int Rows, int Row, float Place)
{
    public Material ToMaterial() => new Material("ParticleSheet").Set("_MainTex", Picture);
}

/// <summary>Limits a pattern that runs through the particles beside it to their cell of the sheet.</summary>
public sealed class PSMatInitializer_PMapScroll : Component
{
    /// <summary>Cells a second to the right and up.</summary>
    public Vector2 Speed { get; init; }

    protected internal override void OnStart()
    {
        if (Get<ParticleSystem>() is not { Sheet: { Columns: > 0, Rows: > 0 } sheet, Materials: [var material, ..] })
            return;
        var (left, bottom) = (sheet.Place, (sheet.Rows - sheet.Row - 1f) / sheet.Rows);
        material
            .Set("_scroll", new Vector4(Speed, 0, 0))
            .Set("_min_range_u", left)
            .Set("_max_range_u", left + 1f / sheet.Columns)
            .Set("_min_range_v", bottom)
            .Set("_max_range_v", bottom + 1f / sheet.Rows);
    }
}

/// <summary>Lets the pictures of the particles beside it waver, more or less in the course of the effect.</summary>
public sealed class DistortionParticleController : Component
{
    /// <summary>How fast the waves run, in pictures a second. All curves go from 0 to 1, the effect's begin and end.</summary>
    public Curve curveScrollSpeedU { get; init; } = new();
    public Curve curveScrollSpeedV { get; init; } = new();

    /// <summary>How far they reach, as a share of the picture.</summary>
    public Curve curveIntensity { get; init; } = new();

    protected internal override void OnUpdate()
    {
        if (Get<ParticleSystem>() is not { Duration: > 0, Materials: [var material, ..] } ps)
            return;
        var time = ps.Time / ps.Duration;
        material
            .Set("_distortionScrollSpeedU", curveScrollSpeedU.Evaluate(time))
            .Set("_distortionScrollSpeedV", curveScrollSpeedV.Evaluate(time))
            .Set("_distortionIntensity", curveIntensity.Evaluate(time));
    }
}
