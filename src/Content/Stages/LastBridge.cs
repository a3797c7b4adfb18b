/*
 * Builds the stage of a rope bridge that climbs from a round platform to a small island, as a
 * variant of the design named GaleGate. ToModel swaps in Build for the fixed scenery and adds the
 * loose planks as separate meshes among the surroundings. Along gives the curve of the bridge;
 * planks, posts and ropes take their places from it, so they stay together when its constants
 * change. Lay serves both the nailed planks in Build and the loose ones of LoosePlank.
 */
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Stages.Scenery;

namespace Vortan.Content.Stages;

/// <summary>Behind the Gale Gate: the rope bridge to the next island. Its planks are parts of their own, so that a scene can let them fall.</summary>
public static class LastBridge
{
    /// <summary>How the names of the planks begin; they are numbered from the near end.</summary>
    private const string Plank = "Plank";

    // Where the bridge leads to, in degrees around the ring.
    private const float Ahead = 18;
    /// <summary>
    /// The planks share the length of 31 - 9.4 = 21.6 evenly, .8 to each. Fast counts per end, so 4
    /// are nailed and 23 are loose.
    /// </summary>
    private const int Planks = 27,
        // These are nailed to the posts.
        Fast = 2;
    /// <summary>
    /// Sag is the depth below the straight line at mid-bridge: there the height is .5 * 8.4 - 2.3 *
    /// 4 * .25 = 1.9 instead of 4.2. At both ends the sag term is 0.
    /// </summary>
    private const float Near = 9.4f,
        Far = 31,
        Climb = 8.4f,
        Sag = 2.3f,
        HalfWidth = 1.15f,
        HandHeight = 1.05f;

    private static readonly Quaternion ahead = Euler(0, Ahead, 0);

    public static StageModel ToModel()
    {
        // First throws if no design has this name. The with expression changes a copy, so the
        // gate's own entry in All stays as it is.
        var place = (
            StageDesign.All.First(static design => design.Name == "GaleGate") with
            {
                Name = "LastBridge",
                IsFilmed = true,
                Build = Build,
            }
        ).ToModel();
        // Numbers 2 to 24 are loose; Build lays 0, 1, 25 and 26, so no plank is laid twice.
        return place with { Surroundings = [.. place.Surroundings, .. Enumerable.Range(Fast, Planks - 2 * Fast).Select(LoosePlank)] };
    }

    private static Mesh LoosePlank(int number)
    {
        var stage = new StageBuilder();
        Lay(stage, number);
        return stage.ToThing($"{Plank} {number:D2}");
    }

    /// <summary>
    /// Turns around the origin without a shift, so it serves for offsets, such as a rope's
    /// thickness, as well as for places.
    /// </summary>
    private static Vector3 At(float side, float height, float forward) => Vector3.Transform(Vec(side, height, forward), ahead);

    /// <summary>A point of the bridge: 0 at the near posts, 1 at the far ones.</summary>
    private static Vector3 Along(float share, float side = 0, float height = 0) =>
        At(side, share * Climb - Sag * 4 * share * (1 - share) + height, Mix(Near, Far, share));

    private static void Lay(StageBuilder stage, int number)
    {
        // The half puts a plank in the middle of its share: number 0 lies at .5 / 27 = .019,
        // number 26 at .981.
        var share = (number + .5f) / Planks;
        // Points to either side give the direction of the curve here. Their forward parts differ
        // all along the bridge, so the length is never 0.
        var slope = Along(share + .01f) - Along(share - .01f);
        var pitch = MathF.Asin(slope.Y / slope.Length()) / Degree;
        // The roll takes whole steps from -3 to 3: number 0 gets -3, number 1 gets 2, number 2
        // gets 0. It looks uneven but comes out the same each time.
        stage.Box(
            Along(share),
            Vec(HalfWidth * 2 + .2f, .12f, .56f),
            (number % 3) switch
            {
                0 => 0xE8B884,
                1 => 0xD49C6C,
                _ => 0xDCAA78,
            },
            Euler(-pitch, Ahead, number * 5 % 7 - 3)
        );
    }

    private static void Build(StageBuilder stage)
    {
        // Each wider disc lies .004 lower, so the smaller ones show on top and no two tops share a
        // plane.
        for (var mat = 0; mat < 5; mat++)
            stage.Prism(Vec(0, -.5f - mat * .004f, 0), 1.7f + mat * 1.75f, .5f, mat % 2 == 0 ? 0xE8C89Au : 0xD8A878, 0xB07A68, 28);
        stage.Rock(8.6f, 0x9A6A88, 0x704C86);
        foreach (var side in (float[])[-1, 1])
        {
            Ropes(stage, side * HalfWidth);
            foreach (var (share, height) in ((float, float)[])[(0, 2.2f), (1, 1.9f)])
                Post(stage, Along(share, side * (HalfWidth + .12f), -.5f), height + .5f);
            // The back of the gate.
            stage.Box(At(side * 5.1f, 5, 9.2f), Vec(1.7f, 12, 1.7f), 0x7E5AA0, ahead);
            for (var band = 0; band < 4; band++)
                stage.Box(At(side * 5.1f, 1 + band * 2.8f, 9.2f), Vec(1.9f, .34f, 1.9f), 0xFFC83D, ahead);
        }
        foreach (var number in Enumerable.Range(0, Fast).SelectMany(static end => new[] { end, Planks - 1 - end }))
            Lay(stage, number);
        NextIsland(stage);
        // The square root keeps the puffs from crowding inside: a quarter of them fills the first
        // half of the way from 16 to 86.
        for (var i = 0; i < 90; i++)
        {
            var size = 3 + i * 7 % 5;
            stage.Ball(
                Around(i * .618f % 1, 16 + 70 * MathF.Sqrt(i / 90f), -9 + i % 3 * .6f),
                Vec(size, size * .5f, size),
                i % 3 == 0 ? 0xF0A8A8u : 0xFFEAD8,
                12
            );
        }
        stage.Islands(15, 0xC8A86A, 0x9A6A98, [0xFF9A7A, 0xE06A7A]);
    }

    private static void Post(StageBuilder stage, Vector3 foot, float height)
    {
        stage.Prism(foot, .17f, height, 0x8A5A6A, 0x7E5AA0, 8, 1.2f);
        stage.Ball(foot + Vec(0, height + .12f, 0), new Vector3(.24f), 0xFFC83D, 8);
    }

    /// <summary>One rope to walk next to, one to hold, and knots between them.</summary>
    private static void Ropes(StageBuilder stage, float side)
    {
        const int Pieces = 18;
        const uint Hemp = 0xFFF0D0;
        void Rope(Vector3 from, Vector3 to, float size)
        {
            foreach (var across in new[] { Vec(0, size, 0), At(size, 0, 0) })
                stage.Cloth(Hemp, from - across, to - across, to + across, from + across);
        }
        // Knots begin with piece 1, as posts stand at both ends: 18 pieces make 17 knots.
        for (var i = 0; i < Pieces; i++)
        {
            var (from, to) = (i / (float)Pieces, (i + 1f) / Pieces);
            Rope(Along(from, side), Along(to, side), .055f);
            Rope(Along(from, side, HandHeight), Along(to, side, HandHeight), .07f);
            if (i > 0)
                stage.Cloth(
                    Hemp,
                    Along(from, side - .035f),
                    Along(from, side + .035f),
                    Along(from, side + .035f, HandHeight),
                    Along(from, side - .035f, HandHeight)
                );
        }
    }

    private static void NextIsland(StageBuilder stage)
    {
        // The ground lies .1 below the bridge's far end and, with a radius of 6, reaches back to
        // about 30.4, under the posts at 31.
        var middle = At(0, Climb - .1f, Far + 5.4f);
        stage.Prism(middle - Vec(0, .9f, 0), 6, .9f, 0xE8C88A, 0xC8906A, 14);
        stage.Prism(middle - Vec(0, 3.3f, 0), 5.8f, 2.4f, 0xC08A90, 0xB47C94, 11, .78f, .12f);
        stage.Prism(middle - Vec(0, 9.6f, 0), 4.3f, 6.6f, 0xA8749A, 0x8A5E96, 9, .12f, .22f);
        foreach (var (side, forward, width, height, wall, roof) in houses)
            stage.House(middle + At(side, 0, forward), width, height, wall, roof, 0xFFE0A0);
        stage.Tree(middle + At(-4.6f, 0, -1.6f), 1.7f, 0xFF9A7A);
        stage.Tree(middle + At(4.7f, 0, -1.2f), 1.4f, 0xE06A7A);
    }

    private static readonly (float Side, float Forward, float Width, float Height, uint Wall, uint Roof)[] houses =
    [
        (-2.9f, .6f, 2.4f, 2.6f, 0xE8B090, 0x8A4A80),
        (2.8f, .4f, 2.3f, 3.2f, 0xD890A0, 0xC05A5A),
        (0, 2.9f, 2.8f, 4.6f, 0xE0A888, 0x5A4A9A),
    ];
}
