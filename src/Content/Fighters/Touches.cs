using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Where a hand lies on its own owner.</summary>
public enum Touch
{
    None,
    Hip,
    Heart,
    Ribs,
    Belly,

    /// <summary>On the other upper arm, the other elbow and the back of the other hand.</summary>
    Arm,
    Elbow,
    Hand,
}

/// <summary>A place on the clothes of a trunk, seen from a bone, and where it faces.</summary>
public readonly record struct Spot(int Bone, Vector3 Place, Vector3 Normal);

/// <summary>The same places for every build, so that hands neither sink into a broad chest nor float before a slim one.</summary>
public sealed class Touches(Rig rig)
{
    /// <summary>A jacket and its folds, for the standard hero.</summary>
    private const float Clothes = .028f;

    private const float OpenJacket = .040f;

    private readonly Solid body = BodySolid.Make(rig);
    private readonly Dictionary<(Touch, Side), Spot> spots = [];

    public Spot On(Touch touch, Side side)
    {
        lock (spots)
            return spots.TryGetValue((touch, side), out var spot) ? spot : spots[(touch, side)] = Find(touch, side);
    }

    /// <summary>A bag hangs there, and the hand lies on it.</summary>
    public void Cover(Touch touch, Side side, int bone, Vector3 place, Vector3 normal)
    {
        lock (spots)
            spots[(touch, side)] = new(bone, place - rig.BindPosition(bone), normal);
    }

    private Spot Find(Touch touch, Side side)
    {
        var (bone, height, way) = touch switch
        {
            Touch.Hip => (Rig.Pelvis, .045f, Vec(1, 0, .35f)),
            Touch.Heart => (Rig.Chest, -.004f, Vec(-.10f, 0, 1)),
            Touch.Ribs => (Rig.Spine2, 0, Vec(-.48f, 0, .88f)),
            _ => (Rig.Spine1, .020f, Vec(-.06f, 0, 1)),
        };
        var (joint, size) = (rig.BindPosition(bone), rig.Proportions.Height);
        var (from, towards) = (joint + Vec(0, height * size, 0), Vector3.Normalize(side.Mirror(way)));
        var place = from + towards * body.Shoot(from, towards, (touch == Touch.Ribs ? OpenJacket : Clothes) * size, .5f * size);
        return new(bone, place - joint, body.Normal(place));
    }
}
