using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;

namespace Vortan.Tour;

// Nobody should have to search for his own fighter, or get seasick.
public static partial class BattleStops
{
    private enum Playing
    {
        Still,
        Dodges,
        Plays,
    }

    /// <summary>The first fights of the story, against the opponents' own plans, by somebody who stands still, one who dodges, and one who plays.</summary>
    public static IEnumerable<Stop> Calm =>
        from tale in Enumerable.Range(1, 8)
        from playing in Enum.GetValues<Playing>()
        let name = $"calm-{1 + tale / 8}-{1 + tale % 8}-{playing.ToString().ToLowerInvariant()}"
        select new Stop(name, v => MeasureCalm(v, tale, playing, name));

    private static void MeasureCalm(Visitor v, int tale, Playing playing, string name)
    {
        const int Seconds = 60,
            DodgeEvery = 150;
        BeginTale(v, tale);
        StartStops.Fight(v);
        using var _ = v.Host.World.Enter();
        var battle = Ring.Battle;
        if (playing == Playing.Plays)
            battle.playerTeam.inputSource = battle.playerTeam.aiController;
        using var calm = new Calmness(name);
        var way = 200;
        for (var frame = 0; frame < Seconds * 60; frame++)
        {
            foreach (var team in battle.Sides())
                team.status.activeCharaVarStatusRef.health = 99_999_999;
            if (playing == Playing.Dodges && frame % DodgeEvery == DodgeEvery - 1)
                Hand(v).OnFlick(new(frame / DodgeEvery % 3 == 2 ? way : way = -way, 0));
            v.Host.World.Step(1 / 60f);
            if (Ring.Player is { Body.Active: true } own && Ring.Enemy is { Body.Active: true } other)
                calm.Look(
                    frame,
                    Ring.Camera.Transform,
                    Ring.Camera.Place(own.Chara.chest),
                    Ring.Camera.Place(other.Chara.chest),
                    battle.currentFlowRole == FlowRole.Round
                        && !Ring.Camera.isMotionCameraEnabled
                        && Ring.Camera.positionBlendRate <= 0
                        && !battle.comboModeManager.isActive,
                    [PointsOf(other).Any(IsOutside), PointsOf(other).Any(IsBehindDisplay), IsHidden(other, own)],
                    Moment()
                );
            if (Guide.IsFilm && frame % 15 == 0 && frame < 1200)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:00000}.png"));
        }
        Console.WriteLine(calm);
        var isCalm = calm.IsCalm;
        StartStops.Exhaust(isWon: true);
        v.Until(static () => SceneRoot.Instance.activeScene is not BattleScene, "the page of the result", 60);
        if (!isCalm)
            throw new InvalidOperationException("the player has to search for his fighter");
    }
}

/// <summary>How much somebody has to search for his own fighter while he can act.</summary>
internal sealed class Calmness(string name) : IDisposable
{
    /// <summary>Degrees from one frame to the next that only a cut explains; frames over which a turn is felt.</summary>
    private const float CutTurn = 14;
    private const int Felt = 12,
        Settled = 10;

    /// <summary>Shares of the picture's width by which one stands clearly beside the other, and metres by which he is clearly further away.</summary>
    private const float Beside = .04f,
        Behind = .7f;

    private readonly StreamWriter log = new(Path.Combine(Guide.Folder, $"{name}.txt"));
    private readonly List<float> turns = [];
    private readonly List<int> changes = [];
    private readonly int[] unseen = new int[3];
    private Vector3 front;
    private int all,
        side,
        since,
        reversed,
        cuts,
        fast;
    private float fastest,
        turned;

    /// <param name="isFree">The player can act, and no film is shown.</param>
    /// <param name="hidden">Whether the opponent is out of the picture, behind the display and behind the player's fighter.</param>
    public void Look(int frame, Engine.Transform camera, Vector3 own, Vector3 other, bool isFree, bool[] hidden, string now)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, camera.Rotation) with { Y = 0 };
        var turn = float.RadiansToDegrees(MathF.Atan2(front.Z * ahead.X - front.X * ahead.Z, front.X * ahead.X + front.Z * ahead.Z));
        front = ahead;
        log.WriteLine(
            $"{frame:00000} {(isFree ? "free" : "film")} {own:0.00} {other:0.00} {turn:0.0} {string.Concat(hidden.Select(static one => one ? 1 : 0))} {camera.Position:0.00} {now}"
        );
        if (!isFree)
        {
            turns.Clear();
            return;
        }
        all++;
        for (var i = 0; i < hidden.Length; i++)
            unseen[i] += hidden[i] ? 1 : 0;
        if (own.Z > other.Z + Behind)
            reversed++;
        // The first frame after a film begins another picture.
        if (turns.Count > 0 && MathF.Abs(turn) > CutTurn)
        {
            cuts++;
            turns.Clear();
        }
        turns.Add(turns.Count == 0 ? 0 : turn);
        turned += MathF.Abs(turns[^1]);
        if (turns.Count >= Felt)
        {
            var speed = MathF.Abs(turns.TakeLast(Felt).Sum()) * 60 / Felt;
            fastest = MathF.Max(fastest, speed);
            fast += speed > 45 ? 1 : 0;
        }
        var seen = own.X - other.X;
        if (MathF.Abs(seen) < Beside || MathF.Sign(seen) == side)
            since = 0;
        else if (side == 0 || ++since > Settled)
        {
            if (side != 0)
                changes.Add(frame);
            (side, since) = (MathF.Sign(seen), 0);
        }
    }

    public void Dispose() => log.Dispose();

    public bool IsCalm => changes.Count * 3600f / all < 4 && reversed < all * .05f && fastest < 110 && cuts < 2;

    public override string ToString() =>
        $"{name}: {changes.Count * 3600f / all:0.0} changes of side a minute ({string.Join(' ', changes)}), from behind the opponent {(float)reversed / all:0.0%}, "
        + $"fastest turn {fastest:0} degrees/s, faster than 45 in {(float)fast / all:0.0%}, {turned * 60 / all:0} degrees/s on average, {cuts} cuts, "
        + $"the opponent out of the picture {(float)unseen[0] / all:0.0%}, behind the display {(float)unseen[1] / all:0.0%}, behind the own back {(float)unseen[2] / all:0.0%}, {all} frames";
}
