/*
 * Bends the left knee and the left elbow of the fighters in Roster.All and measures how sharply
 * the surface folds on the outer side. The test handles the designs in parallel and gathers
 * faults; SharpestEdge poses the rig, skins the body mesh with the bone matrices, and compares the
 * angles between neighbouring triangles with those at rest.
 */
using System.Collections.Concurrent;
using Vortan.Content.Fighters;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Tests;

/// <summary>What covers a joint stays round when it bends as far as in beaten and crouching poses.</summary>
public sealed class JointTests
{
    /// <summary>Degrees that a bend adds between two neighbouring squares of cloth or skin. Beyond, a spike is visible.</summary>
    private const float MostEdge = 48;

    /// <summary>
    /// Bend is in degrees. Around is a share of the fighter's height: at a height of 1.8, vertices
    /// within .198 of the joint are looked at.
    /// </summary>
    private const float Bend = 125,
        Around = .11f;

    [Fact]
    public void BentKneesAndElbowsAreRound()
    {
        var faults = new ConcurrentBag<(float Edge, string What)>();
        Parallel.ForEach(
            Roster.All,
            design =>
            {
                var fighter = People.Of(design);
                foreach (var isKnee in new[] { true, false })
                {
                    var edge = SharpestEdge(fighter, isKnee);
                    if (edge > MostEdge)
                        faults.Add((edge, $"{fighter}: the {(isKnee ? "knee" : "elbow")} has an edge of {edge:0} degrees"));
                }
            }
        );
        Assert.True(faults.IsEmpty, string.Join("\n", faults.OrderByDescending(static fault => fault.Edge).Select(static f => f.What)));
    }

    /// <summary>On the outer side of the bend, where the cloth is stretched.</summary>
    private static float SharpestEdge(Fighter fighter, bool isKnee)
    {
        var (rig, mesh, side) = (fighter.Rig, fighter.Model.Parts[(int)FigurePart.Body], Side.Left);
        var joint = rig.BindPosition(isKnee ? side.Leg2 : side.Arm2);
        var turns = new Quaternion[Rig.Count];
        Array.Fill(turns, Quaternion.Identity);
        if (isKnee)
            turns[side.Leg2] = Euler(Bend, 0, 0);
        else
            turns[side.Arm2] = Euler(0, -Bend, 0);
        Rig.TurnHelpers(turns);
        var world = new Matrix4x4[Rig.Count];
        rig.Pose(turns, default, world);
        var bones = new Matrix4x4[fighter.Model.Skeleton.Count];
        // Unbind takes a vertex from the bind pose into the joint's own space, and world[i] from
        // there to the posed place; with row vectors the left factor applies first.
        for (var i = 0; i < Rig.Count; i++)
            bones[i] = Matrix4x4.Invert(rig.Bind[i], out var unbind) ? unbind * world[i] : default;

        var outer = isKnee ? Vector3.UnitZ : -Vector3.UnitZ;
        bool IsNear(int at) =>
            mesh.Positions[at] is var place
            && Vector3.Distance(place, joint) < Around * fighter.Design.Proportions.Height
            && Vector3.Dot(place - joint, outer) > .025f
            && (mesh.Colors[at] >> 24) is not (Palette.Metal or Palette.Accent);
        Vector3 Posed(int at) => Vector3.Transform(mesh.Positions[at], mesh.Weights[at].Blend(bones));
        // Edges are keyed by bind positions, not indices, so triangles along a seam with doubled
        // vertices still meet. Neighbours with the same winding run along their shared edge in
        // opposite directions, hence the swapped ends in the lookup.
        var normals = new Dictionary<(Vector3, Vector3), (Vector3 Posed, Vector3 Straight)>();
        var sharpest = 0f;
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            int[] corners = [mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]];
            if (!corners.All(IsNear))
                continue;
            var (posed, rest) = (Normal([.. corners.Select(Posed)]), Normal([.. corners.Select(at => mesh.Positions[at])]));
            if (posed == default || rest == default)
                continue;
            for (var k = 0; k < 3; k++)
            {
                var (from, to) = (mesh.Positions[corners[k]], mesh.Positions[corners[(k + 1) % 3]]);
                // Only what the bend adds counts: 70 degrees posed and 30 at rest give 40, which
                // passes. Edges that flatten come out negative and leave the maximum as it was.
                if (normals.TryGetValue((to, from), out var other))
                    sharpest = MathF.Max(sharpest, Between(posed, other.Posed) - Between(rest, other.Straight));
                normals[(from, to)] = (posed, rest);
            }
        }
        return sharpest;

        // Rounding can push the dot product of two unit vectors just past 1, where Acos would give
        // NaN.
        static float Between(Vector3 a, Vector3 b) => MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1, 1)) / Degree;
        static Vector3 Normal(Vector3[] at) =>
            Vector3.Cross(at[1] - at[0], at[2] - at[0]) is var normal && normal.Length() > 1e-7f ? Vector3.Normalize(normal) : default;
    }
}
