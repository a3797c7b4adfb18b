using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Where a thing is attached to a figure, and how it leans. All its measures are relative to this, and scale with the figure.</summary>
public readonly record struct Mount(FighterBuilder Builder, Vector3 Middle, Quaternion Lean, int Bone, float Scale, Limb Limb)
{
    public Vector3 At(Vector3 place) => Middle + Vector3.Transform(place, Lean) * Scale;

    public Vector3 At(float x, float y, float z) => At(Vec(x, y, z));

    /// <summary>For what is fixed to the thing itself, and leans in its own way.</summary>
    public Mount On(Vector3 place, Quaternion lean) => this with { Middle = At(place), Lean = lean };

    /// <inheritdoc cref="FighterBuilder.PressHair"/>
    public void PressHair(Vector3 place, Vector3 half) => Builder.PressHair(At(place), Lean, half);

    public void Ball(Vector3 place, Vector3 half, int color, int columns = 12, int rows = 5, float roundness = 1, float from = -90) =>
        Builder.Add(
            new Blob
            {
                Centre = At(place),
                Radii = half * Scale,
                Turn = Lean,
                Color = color,
                Bone = Bone,
                Columns = columns,
                Rows = rows,
                Roundness = roundness,
                From = from,
            }
        );

    /// <inheritdoc cref="FighterBuilder.AddTurned"/>
    public void Turned(Vector3 place, (float Radius, float Height)[] profile, int color, int columns) =>
        Builder.AddTurned(At(place), Lean, profile, color, Bone, Scale, columns: columns);

    /// <param name="radii">To the side and to the front.</param>
    public void Ring(Vector3 place, Vector2 radii, float thickness, float tallness, int color, int columns) =>
        Builder.AddRing(At(place), Lean, radii.X * Scale, radii.Y * Scale, thickness * Scale, tallness, color, Bone, columns);

    /// <param name="half">How thick it is, from its beginning (0) to its end (1).</param>
    public void Tube(
        Vector3[] places,
        Func<float, Vector2> half,
        int color,
        int rows,
        int sides,
        bool hasStart = false,
        bool hasEnd = false,
        float line = 1
    )
    {
        var scale = Scale;
        Builder.Add(
            new Loft
            {
                Path = [.. places.Select(At)],
                Up = Vector3.UnitZ,
                Bone = Bone,
                Limb = Limb,
                Color = color,
                Rows = rows,
                Sides = sides,
                CapStart = hasStart,
                CapEnd = hasEnd,
                Line = line,
                Section = Oval,
            }
        );

        Vector2 Oval(float t, float turns)
        {
            var thick = half(t);
            return Loft.Oval(turns, thick.X, thick.Y) * scale;
        }
    }
}
