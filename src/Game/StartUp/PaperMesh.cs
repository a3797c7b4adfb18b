/*
 * Gathers flat faces in growing lists and turns them into one mesh object. Sheets, letters, rods
 * and the kite all end in Face, which appends to the shared vertex and index lists; ToObject then
 * copies what is there into a new Mesh. So shapes must be added before ToObject is called, as
 * later ones don't reach a mesh already made. The same gathered paper can be turned into several
 * objects, as PaperFlight does for its two rooms.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Game.StartUp;

/// <summary>Things of paper and cloth: flat faces in plain colours that are seen from both sides.</summary>
public sealed class PaperMesh
{
    /// <summary>
    /// These, manners and colors hold one entry per vertex and must grow together, since one index
    /// counts into them all.
    /// </summary>
    private readonly List<Vector3> positions = [],
        normals = [],
        ways = [];
    private readonly List<Vector2> manners = [];
    private readonly List<uint> colors = [];
    private readonly List<int> indices = [];

    /// <param name="sway">How far the wind moves it.</param>
    /// <param name="phase">Where in that movement it is.</param>
    public void Face(uint color, Vector3 sway, float phase, params ReadOnlySpan<Vector3> corners)
    {
        // Needs at least three corners, and the first three mustn't lie on one line, or the normal
        // becomes NaN.
        var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
        // Each side gets vertices of its own, because the normals differ.
        foreach (var facing in (float[])[1, -1])
        {
            var first = positions.Count;
            foreach (var corner in corners)
            {
                positions.Add(corner);
                // It is so thin that light shines through.
                normals.Add(normal * facing * .35f + Vector3.UnitY);
                ways.Add(sway);
                manners.Add(new(phase, 0));
                colors.Add(Color.Hex(color).Packed);
            }
            // A fan around the first corner: four corners give 0,1,2 and 0,2,3. The back swaps the
            // last two, which reverses the winding.
            for (var i = 1; i + 1 < corners.Length; i++)
                indices.AddRange(facing > 0 ? [first, first + i, first + i + 1] : [first, first + i + 1, first + i]);
        }
    }

    public void Sheet(Vector3 place, Quaternion turn, Vector2 half, uint color, float phase = 0, Vector3 sway = default)
    {
        Vector3 At(float x, float y) => place + Vector3.Transform(new(x * half.X, y * half.Y, 0), turn);
        Face(color, sway, phase, At(-1, -1), At(1, -1), At(1, 1), At(-1, 1));
    }

    /// <summary>White, with a flap, and a red seal on both sides.</summary>
    public void Letter(Vector3 place, Quaternion turn, float phase = 0, Vector3 sway = default)
    {
        Part(default, new(.15f, .10f), 0, 0xFFFBF2);
        // Flap and seal lie .003 and .005 off the white sheet on both sides, so that no two faces
        // share a plane and flicker.
        foreach (var side in (float[])[-1, 1])
        {
            Part(new(0, .042f), new(.144f, .010f), side * .003f, 0xD8CCE8);
            Part(default, new(.028f, .028f), side * .005f, 0xE8405A);
        }

        // The offset is turned with the letter, and all parts share phase and sway, so they stay
        // together in the wind.
        void Part(Vector2 at, Vector2 half, float before, uint color) =>
            Sheet(place + Vector3.Transform(new(at, before), turn), turn, half, color, phase, sway);
    }

    /// <summary>Large enough to carry a courier, who holds the bar in its origin.</summary>
    public void Kite()
    {
        Vector3 nose = new(0, .75f, 1.25f),
            left = new(1.55f, .95f, -.15f),
            right = new(-1.55f, .95f, -.15f),
            tail = new(0, .85f, -1.0f),
            keel = new(0, 1.12f, .1f);
        Face(Tint.Lime, default, 0, nose, left, keel);
        Face(Tint.White, default, 0, nose, keel, right);
        Face(Tint.White, default, 0, keel, left, tail);
        Face(Tint.Lime, default, 0, keel, tail, right);
        Rod(new(-.42f, 0, 0), new(.42f, 0, 0), .022f, Tint.Gold);
        foreach (var (hand, corner) in ((Vector3, Vector3)[])[(new(.4f, 0, 0), left), (new(-.4f, 0, 0), right), (default, nose)])
            Rod(hand, corner, .008f, 0xF6EEFF);
    }

    private void Rod(Vector3 from, Vector3 to, float half, uint color)
    {
        // Two crossed faces make the rod visible from above and from the side.
        foreach (var across in (Vector3[])[new(0, half, 0), new(0, 0, half)])
            Face(color, default, 0, from - across, to - across, to + across, from + across);
    }

    public SceneObject ToObject(string name, SceneObject parent)
    {
        // Hidden until the caller activates it.
        var made = new SceneObject(name, parent) { Active = false };
        made.Add(
            new MeshRenderer
            {
                Mesh = ToMesh(name),
                Materials = [new Material("Surroundings") { Blend = Blend.Opaque, WritesDepth = true }],
                CastsShadow = false,
            }
        );
        return made;
    }

    private Mesh ToMesh(string name) =>
        new()
        {
            Name = name,
            Positions = [.. positions],
            Normals = [.. normals],
            Outlines = [.. ways],
            Uvs = [.. manners],
            Colors = [.. colors],
            Indices = [.. indices],
        };
}
