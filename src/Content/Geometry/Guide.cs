using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Geometry;

/// <summary>Rays of one station leave Origin in the plane Side/Front, tilted towards Axis, and travel no further than Limit.</summary>
public struct Station
{
    public Vector3 Origin;
    public Vector3 Side;
    public Vector3 Front;
    public Vector3 Axis;
    public float Tilt;
    public float Limit;

    /// <summary>Angle in turns: 0 = front, growing towards Side (on the torso: .25 = right, .5 = back, .75 = left).</summary>
    public readonly Vector3 Direction(float turns)
    {
        float angle = turns * Turn;
        var flat = Front * MathF.Cos(angle) + Side * MathF.Sin(angle);
        return flat * MathF.Cos(Tilt) + Axis * MathF.Sin(Tilt);
    }
}

/// <summary>The line from which a grid is shot onto a solid. The station index is the row coordinate, so "row 2.5" lies between stations 2 and 3.</summary>
public class Guide
{
    private readonly List<Station> stations = new();

    public int LastRow => stations.Count - 1;

    public Guide Add(Vector3 origin, Vector3 axis, Vector3 front, float tiltDegrees, float limit)
    {
        var unitAxis = Vector3.Normalize(axis);
        var unitFront = Perpendicular(front, unitAxis, Vector3.UnitZ);
        stations.Add(
            new Station
            {
                Origin = origin,
                Axis = unitAxis,
                Front = unitFront,
                Side = Vector3.Cross(unitFront, unitAxis),
                Tilt = tiltDegrees * Degree,
                Limit = limit,
            }
        );
        return this;
    }

    public Station At(float row)
    {
        float place = Math.Clamp(row, 0, LastRow);
        var i = Math.Min((int)place, LastRow - 1);
        float k = place - i;
        var a = stations[i];
        var b = stations[i + 1];
        return new Station
        {
            Origin = Vector3.Lerp(a.Origin, b.Origin, k),
            Axis = Vector3.Normalize(Vector3.Lerp(a.Axis, b.Axis, k)),
            Front = Vector3.Normalize(Vector3.Lerp(a.Front, b.Front, k)),
            Side = Vector3.Normalize(Vector3.Lerp(a.Side, b.Side, k)),
            Tilt = Mix(a.Tilt, b.Tilt, k),
            Limit = Mix(a.Limit, b.Limit, k),
        };
    }
}
