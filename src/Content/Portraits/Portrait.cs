using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Look;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Portraits;

/// <summary>Pictures of single fighters on a transparent ground, for cards, icons and menus. The wind blows to the right.</summary>
public static class Portrait
{
    private const float Distance = 3.2f;

    /// <summary>From the waist up, one fist raised: banners.</summary>
    public static Texture Bust(this Fighter fighter, int width, int height, Expression expression = Expression.Calm) =>
        fighter.Bust("Bust", width, height, expression, share: 1, middle: .5f);

    /// <summary>The same on the whole field of a card: what rises above the figure ends at the card's edge.</summary>
    /// <param name="share">Share of the field's height for the figure.</param>
    /// <param name="middle">The figure's middle, from the field's top.</param>
    public static Texture Card(this Fighter fighter, int width, int height, float share, float middle) =>
        fighter.Bust("Card", width, height, Expression.Calm, share, middle);

    private static Texture Bust(this Fighter fighter, string name, int width, int height, Expression expression, float share, float middle)
    {
        var (design, field) = (fighter.Design, (.66f + fighter.Design.Headroom) / share);
        return fighter.Take(
            name,
            design.Portrait with
            {
                Expression = expression == Expression.Calm ? design.Portrait.Expression : expression,
            },
            17,
            width,
            height,
            head => HeadView(fighter, head, field, -.105f + design.Headroom * .5f + (middle - .5f) * field)
        );
    }

    /// <summary>Face only, in the mood of the card: readable at 96 pixels.</summary>
    /// <param name="palette">Which of the fighter's colours.</param>
    public static Texture Icon(this Fighter fighter, int size, Expression? mood = null, int palette = 0) =>
        fighter.Take(
            palette == 0 ? "Icon" : $"Icon{palette}",
            PoseLibrary.Stand with
            {
                // Leant to the side as there, but never bowed: the chin would leave the frame.
                Head = fighter.Design.Portrait.Head with
                {
                    X = 0,
                },
                Expression = mood ?? fighter.Design.Portrait.Expression,
            },
            17,
            size,
            size,
            head => HeadView(fighter, head, .375f + fighter.Design.Headroom * .5f, -.03f + fighter.Design.Headroom * .2f),
            palette: palette
        );

    /// <summary>From the hat down to the end of the coat: recognisable when small.</summary>
    public static Texture Clothes(this Fighter fighter, int size) =>
        fighter.Take("Clothes", PoseLibrary.Proud, 17, size, size, head => HeadView(fighter, head, 1, -.26f));

    /// <summary>From head to foot, in the fighter's own stance or another pose.</summary>
    public static Texture FullBody(this Fighter fighter, int width, int height, Pose pose, float yaw = 24) =>
        fighter.Take(
            "Full",
            pose,
            yaw,
            width,
            height,
            head =>
            {
                // The same scale for all, so that small fighters stay small; only the very tall need more room.
                var top = MathF.Max(
                    MathF.Max(2.1f, fighter.Model.Top + .14f),
                    head.Y + (.36f + fighter.Design.Headroom) * fighter.Design.Proportions.Height
                );
                var middle = (top - .10f) / 2;
                return new PictureCamera(Vec(0, middle, 9), Vec(0, middle, 0), 2 * MathF.Atan((top + .10f) / 2 / 9) / Degree);
            }
        );

    /// <summary>Any pose seen from a free camera.</summary>
    public static Texture Take(
        this Fighter fighter,
        string name,
        Pose pose,
        float yaw,
        int width,
        int height,
        Func<Vector3, PictureCamera> view,
        Vector3? wind = null,
        int palette = 0
    )
    {
        var model = fighter.Model;
        var world = new Matrix4x4[model.Skeleton.Count];
        var rotations = PoseSolver.Solve(fighter.Rig, pose, out var hips);
        fighter.Rig.Pose(rotations, hips, world);
        var place = Matrix4x4.CreateRotationY(yaw * Degree);
        for (var i = 0; i < Rig.Count; i++)
            world[i] *= place;

        var cloth = new ClothSimulation(model.Skeleton, model.Chains, model.Body);
        for (var i = 0; i < 100; i++)
            cloth.Step(world, 1 / 60f, wind ?? Vec(15, 2.5f, -4));

        var rim = Vector3.Lerp(Rgb(Emblem.Attributes[fighter.Design.Attribute].Top), Vector3.One, .45f);
        return ToonPicture.Draw(
            $"{fighter.Design.Name}_{name}",
            model,
            world,
            pose.Expression,
            view(world[Rig.Head].Translation),
            rim,
            width,
            height,
            palette
        );
    }

    /// <summary>A view of a given height (in head metres) around the skull.</summary>
    private static PictureCamera HeadView(Fighter fighter, Vector3 head, float height, float offset)
    {
        var scale = fighter.Design.Proportions.Height * fighter.Design.Proportions.Head;
        var target = Vec(head.X, head.Y + (.104f + offset) * scale, 0);
        return new PictureCamera(target + Vec(0, .02f, Distance), target, 2 * MathF.Atan(height * scale / 2 / Distance) / Degree);
    }
}
