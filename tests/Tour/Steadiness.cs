using Vortan.Game.Battle;

namespace Vortan.Tour;

/// <summary>Tells what would make somebody sick who watches a fight: pictures that nobody can grasp so quickly, fast turns and jerks.</summary>
internal sealed class Steadiness(string name)
{
    /// <summary>Degrees and metres from one frame to the next that only a cut explains.</summary>
    private const float CutTurn = 14,
        CutWay = .8f;

    /// <summary>Frames that a picture has to last.</summary>
    private const int Shortest = 30;

    /// <summary>Frames over which a movement is felt; shakes last shorter.</summary>
    private const int Felt = 12;

    /// <summary>Degrees in so many frames, and metres by which the way changes from one frame to the next.</summary>
    private const float FastTurn = 28,
        Jerk = .09f;

    /// <summary>Where the camera was in each frame, for whoever looks for the reason of a fault.</summary>
    private readonly StreamWriter log = new(Path.Combine(Guide.Folder, $"{name}.txt")) { AutoFlush = true };

    private readonly List<(Vector3 Place, Vector3 Front)> shot = [];
    private string moment = "";
    private int lastTurn,
        lastJerk;

    /// <param name="now">What happens in this frame.</param>
    /// <returns>Whether the picture is worth keeping.</returns>
    public bool Look(KelvoCamera camera, int frame, string now)
    {
        var at = (Place: camera.Transform.Position, Front: Vector3.Transform(Vector3.UnitZ, camera.Transform.Rotation));
        log.WriteLine($"{frame:00000} {at.Place:0.00} {at.Front:0.00} {camera.sceneCamera.FieldOfView:0.0} {now}");
        if (shot.Count > 0 && (AngleBetween(shot[^1].Front, at.Front) > CutTurn || Vector3.Distance(shot[^1].Place, at.Place) > CutWay))
        {
            var length = shot.Count;
            shot.Clear();
            shot.Add(at);
            var before = moment;
            moment = now;
            return length < Shortest && Tell(frame, $"a picture of {length} frames, {before}");
        }
        if (shot.Count == 0)
            moment = now;
        shot.Add(at);
        if (shot.Count > Felt && frame - lastTurn > Shortest && AngleBetween(shot[^Felt].Front, at.Front) is > FastTurn and var turn)
        {
            lastTurn = frame;
            return Tell(frame, $"turns by {turn:0} degrees");
        }
        if (shot.Count <= 3 || frame - lastJerk <= Shortest)
            return false;
        var jerk = (shot[^1].Place - 2 * shot[^2].Place + shot[^3].Place).Length();
        if (jerk <= Jerk)
            return false;
        lastJerk = frame;
        return Tell(frame, $"jerks by {jerk:0.00} m");

        bool Tell(int frame, string fault)
        {
            Console.WriteLine($"{name} {frame:00000}: {fault}, {now}");
            return true;
        }
    }

    private static float AngleBetween(Vector3 a, Vector3 b) => float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1, 1)));
}
