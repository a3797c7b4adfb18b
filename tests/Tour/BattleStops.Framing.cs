using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Game.Battle;
using Vortan.Tests;

namespace Vortan.Tour;

// Wherever blows throw people, both are to be seen. A whole battle tells more than chosen moments.
public static partial class BattleStops
{
    private const float MostOutside = .05f,
        MostHidden = .10f;

    /// <summary>Metres around the line from somebody's hips to his head that hide what lies behind.</summary>
    private const float BodyWidth = .2f;

    private static void StayInPicture(Visitor v)
    {
        var (outside, hidden, all) = (0, 0, 0);
        for (; all < 3000 && Ring.Battle.currentFlowRole == FlowRole.Round; all++)
        {
            v.Host.World.Step(1 / 60f);
            if (Ring.Player is not { Body.Active: true } own || Ring.Enemy is not { Body.Active: true } other)
                continue;
            if (!(IsSeen(own) && IsSeen(other)))
                outside++;
            else if (IsHidden(other, own))
                hidden++;
        }
        Console.WriteLine($"of {all} frames, somebody is out of the picture in {outside}, and the opponent's face hidden in {hidden}");
        if (outside > all * MostOutside)
            throw new InvalidOperationException($"somebody is out of the picture in {outside} of {all} frames");
        if (hidden > all * MostHidden)
            throw new InvalidOperationException($"the player's own back hides the opponent's face in {hidden} of {all} frames");

        static bool IsSeen(FighterView view) => IsAtSeen(view, CharacterNode.Id.b_C_Head) && IsAtSeen(view, CharacterNode.Id.b_C_Pelvis);
        static bool IsAtSeen(FighterView view, CharacterNode.Id node) =>
            Ring.Camera.Place(PlaceOf(view, node)) is { X: > .03f and < .97f, Y: > .17f and < .96f, Z: > .3f };
    }

    /// <summary>Of the picture, that bodies without hair and clothes may take, and that somebody at least must.</summary>
    private const float MostCovered = .13f,
        LeastCovered = .002f,
        MostWalled = .08f;

    private static readonly (CharacterNode.Id Node, float Radius)[] parts =
    [
        (CharacterNode.Id.b_C_Head, .2f),
        (CharacterNode.Id.b_C_Chest, .24f),
        (CharacterNode.Id.b_C_Pelvis, .22f),
        (CharacterNode.Id.b_L_Hand, .1f),
        (CharacterNode.Id.b_R_Hand, .1f),
        (CharacterNode.Id.b_L_Foot, .12f),
        (CharacterNode.Id.b_R_Foot, .12f),
    ];

    /// <summary>Fights to the end, unseen, and keeps a picture of each moment that shows nobody, or too much of somebody.</summary>
    private static void Judge(Visitor v, string name)
    {
        var (before, since, moment) = ("", 0, "");
        var around = new Surroundings(Ring.StageModel);
        for (var frame = 0; frame < 120 * 60 && Ring.Battle.currentFlowRole < FlowRole.Result; frame++)
        {
            v.Host.World.Step(1 / 60f);
            var (share, who) = (0f, "");
            foreach (var team in Ring.Battle.Sides())
            foreach (var view in Ring.SeenOf(team))
                if (Covered(view) is var covered && covered > share)
                    // Whoever comes in, has a film of his own or is struck by a great art may be as near as he likes.
                    (share, who) = (IsShown(view) ? Math.Min(covered, MostCovered) : covered, view.Cast.Name);
            var fault =
                share < LeastCovered ? "nobody"
                : share > MostCovered ? $"too much of {who}"
                : frame % 6 == 0 && Walled(around) > MostWalled ? "a wall"
                : frame % 6 != 0 && before == "a wall" ? before
                : "";
            if (fault != before)
            {
                if (before != "" && frame - since > 2)
                    Console.WriteLine($"{name} {since:00000}: {before} for {frame - since} frames, {moment}");
                (before, since, moment) = (fault, frame, Moment());
            }
            else if (fault != "" && frame == since + 1)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{since:00000}.png"));
        }
    }

    /// <summary>How much of the picture is covered by things that stand before the fighters.</summary>
    private static float Walled(Surroundings around)
    {
        var camera = Ring.Camera.sceneCamera;
        var seen = Ring
            .Seen.Select(static view => view.Chara.chest)
            .Where(chest => camera.WorldToViewport(chest) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 });
        return around.Before(camera, seen.Select(chest => Vector3.Distance(chest, camera.Transform.Position)).DefaultIfEmpty().Min());
    }

    private static bool IsShown(FighterView view) =>
        Ring.Battle.currentFlowRole < FlowRole.Round || Ring.Camera.IsFilmOf(view) || Ring.IsShow;

    private static string Moment() =>
        $"{Ring.Battle.currentFlowRole}: "
        + string.Join(
            ", ",
            Ring.Battle.Sides().ToArray().Select(static team => ((CharacterBase)team.activeChara).kelvoEngine.currentAction?.name)
        );

    /// <summary>How much of the picture he takes, roughly.</summary>
    private static float Covered(FighterView view)
    {
        const int Columns = 14,
            Rows = 24;
        var camera = Ring.Camera.sceneCamera;
        var eye = camera.Transform.Position;
        var body = parts.Select(part => (Place: PlaceOf(view, part.Node) - eye, part.Radius)).ToArray();
        var covered = 0;
        for (var i = 0; i < Columns * Rows; i++)
        {
            var at = new Vector3((i % Columns + .5f) / Columns, (i / Columns + .5f) / Rows, 1);
            var ray = Vector3.Normalize(camera.ViewportToWorld(at) - eye);
            if (
                body.Any(part =>
                    Vector3.Dot(part.Place, ray) is > .1f and var far
                    && Vector3.DistanceSquared(part.Place, ray * far) < part.Radius * part.Radius
                )
            )
                covered++;
        }
        return (float)covered / (Columns * Rows);
    }

    private static Vector3 PlaceOf(FighterView view, CharacterNode.Id node) => view.Model.GetNodeTransform(node)!.Position;

    /// <summary>Whether the way from the camera to his face leads through the other one.</summary>
    private static bool IsHidden(FighterView view, FighterView before)
    {
        var (eye, face) = (Ring.Camera.Transform.Position, PlaceOf(view, CharacterNode.Id.b_C_Head));
        var (head, hips) = (PlaceOf(before, CharacterNode.Id.b_C_Head), PlaceOf(before, CharacterNode.Id.b_C_Pelvis));
        // Steps along the way are fine enough for a body.
        for (var share = .05f; share < .9f; share += .02f)
        {
            var at = Vector3.Lerp(eye, face, share);
            var up = Math.Clamp(Vector3.Dot(at - hips, head - hips) / (head - hips).LengthSquared(), 0, 1);
            if (Vector3.Distance(at, Vector3.Lerp(hips, head, up)) < BodyWidth)
                return true;
        }
        return false;
    }
}
