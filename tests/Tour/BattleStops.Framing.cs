/*
 * Plays battles frame by frame and judges what the camera shows: whether the fighters are in the
 * picture, hidden by the display or by a back, too large, or behind walls. The loops share one
 * pattern: step the world, pass over frames that don't count, test joints as the camera places
 * them, count faults and save a few pictures of them. Some throw at the end when a fault is too
 * frequent, others only print what they found. The helpers read the current Ring, so a battle has
 * to be entered before they are called.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Tests;

namespace Vortan.Tour;

// Wherever blows throw people, both are to be seen. A whole battle tells more than chosen moments.
public static partial class BattleStops
{
    /// <summary>Metres around the line from somebody's hips to his head that hide what lies behind.</summary>
    private const float BodyWidth = .2f;

    /// <summary>What the display covers: units from the upper left corner of the picture, and beyond it.</summary>
    private static readonly Box[] display = [new(-540, -960, 2160, 1196), new(445, 236, 190, 104), new(-540, 1470, 2160, 1410)];

    /// <summary>
    /// The joints that stand for a whole body when asking whether it is in the picture. PointsOf
    /// adds the crown to them, so seven points are tested.
    /// </summary>
    private static readonly CharacterNode.Id[] ends =
    [
        CharacterNode.Id.b_C_Head,
        CharacterNode.Id.b_C_Pelvis,
        CharacterNode.Id.b_L_Hand,
        CharacterNode.Id.b_R_Hand,
        CharacterNode.Id.b_L_Foot,
        CharacterNode.Id.b_R_Foot,
    ];

    /// <summary>Fights to the end, unseen, and judges each moment in which the player decides what to do.</summary>
    private static void StayInPicture(Visitor v, string name)
    {
        // Shares of the judged frames: of 1000, a fault may show in 20, and the own fighter may be
        // cut off in 50.
        const float Most = .02f,
            MostCut = .05f;
        (string What, float Most, Func<FighterView, FighterView, bool> Is)[] faults =
        [
            ("the opponent is out of the picture", Most, static (_, other) => PointsOf(other).Any(IsOutside)),
            ("the display hides the opponent", Most, static (_, other) => PointsOf(other).Any(IsBehindDisplay)),
            ("the player's own back hides the opponent's face", Most, static (own, other) => IsHidden(other, own)),
            ("the player's own fighter is cut off", MostCut, static (own, _) => PointsOf(own).Any(static point => point.X is < 0 or > 1)),
            ("the player's own fighter is too large", Most, static (own, _) => Covered(own) > MostOfOwn),
        ];
        var (counts, all) = (new int[faults.Length], 0);
        // At most 90 seconds of the battle's time, in steps of a sixtieth; a result ends it
        // sooner.
        for (var frame = 0; frame < 90 * 60 && Ring.Battle.currentFlowRole < FlowRole.Result; frame++)
        {
            v.Host.World.Step(1 / 60f);
            // Frames without two active fighters, or in which the player can't decide, count
            // neither as faulty nor in the total.
            if (!IsPlayersTurn() || Ring.Player is not { Body.Active: true } own || Ring.Enemy is not { Body.Active: true } other)
                continue;
            all++;
            // The counter moves only in faulty frames. A picture is kept of the 9th, the 39th, the
            // 69th and so on, so a fault of a few frames leaves none and a long one doesn't fill
            // the folder.
            for (var i = 0; i < faults.Length; i++)
                if (faults[i].Is(own, other) && counts[i]++ % 30 == 8)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:00000}-{i}.png"));
        }
        var wrong = new List<string>();
        for (var i = 0; i < faults.Length; i++)
        {
            var told = $"{faults[i].What} in {(float)counts[i] / all:0.0%} of {all} frames";
            Console.WriteLine($"{name}: {told}");
            if (counts[i] > all * faults[i].Most)
                wrong.Add(told);
        }
        // Thrown only after the shares of all faults are printed, so that one run tells of each.
        if (wrong.Count > 0)
            throw new InvalidOperationException(string.Join(", ", wrong));

        // No film, no blend of the camera's position under way, and the display shown: only then
        // is the framing the one in which the player chooses.
        static bool IsPlayersTurn() =>
            Ring.Battle.currentFlowRole == FlowRole.Round
            && !Ring.Camera.isMotionCameraEnabled
            && Ring.Camera.positionBlendRate <= 0
            && Scene.Hud.IsShown;
    }

    /// <summary>
    /// The points come in parts of the picture: X and Y run from 0 to 1 within it, Y upwards, and Z
    /// is the depth from the camera.
    /// </summary>
    private static IEnumerable<Vector3> PointsOf(FighterView view) =>
        ends.Select(node => PlaceOf(view, node)).Append(view.Crown).Select(Ring.Camera.Place);

    /// <summary>
    /// Y isn't tested here, because the display's boxes reach beyond the picture: a point at Y 1.1
    /// lies at -192 units and so in the upper box.
    /// </summary>
    private static bool IsOutside(Vector3 point) => point is not { X: > .01f and < .99f, Z: > .3f };

    /// <summary>
    /// Y is turned over, since the boxes count downwards from the upper edge of 1080 by 1920 units.
    /// A point at .5, .85 becomes 540, 288 and lies in the small box; at .5, .5 it becomes 540, 960
    /// and is free.
    /// </summary>
    private static bool IsBehindDisplay(Vector3 point) =>
        display.Any(part => part.Contains(new Vector2(point.X, 1 - point.Y) * new Vector2(1080, 1920)));

    /// <summary>How long a player waits for films that he knows: his hands have nothing to do meanwhile.</summary>
    public static IEnumerable<Stop> Waiting =>
        new int[][] { [10, 16, 8], [13, 20, 24], [11, 2, 17] }.Select(
            static (others, i) => new Stop($"films-of-{i + 1}", v => CountFilms(v, others, $"films-of-{i + 1}"))
        );

    /// <summary>
    /// Prints and judges nothing: each step adds a sixtieth of a second to the one thing that goes
    /// on in it.
    /// </summary>
    private static void CountFilms(Visitor v, int[] others, string name)
    {
        Watch(v, [9000, 3, 5], others, 3);
        var seconds = new Dictionary<string, float>();
        var what = "";
        for (var frame = 0; frame < 240 * 60 && Ring.Battle.currentFlowRole < FlowRole.Result; frame++)
        {
            v.Host.World.Step(1 / 60f);
            var battle = Ring.Battle;
            // The first that fits wins, so a great art shown during a Finisher counts as the
            // Finisher, and time outside a round never counts as fighting.
            what =
                battle.currentFlowRole == FlowRole.RoundFinish ? "falls"
                : battle.currentFlowRole != FlowRole.Round ? "between rounds"
                : battle.comboModeManager.isInput ? "choosing"
                : battle.comboModeManager.isActive ? "Finishers"
                : Ring.IsShow ? "great arts"
                : "fighting";
            seconds[what] = seconds.GetValueOrDefault(what) + 1 / 60f;
        }
        Console.WriteLine(
            $"{name}: clock {Ring.Battle.elapsedBattleTime:0} s; {string.Join(", ", seconds.Select(part => $"{part.Key} {part.Value:0.0} s"))}"
        );
    }

    /// <summary>However near they come and whoever steps aside: the player sees his opponent, not his own back.</summary>
    public static IEnumerable<Stop> Hidden =>
        from pair in new[] { (4, 23), (8, 2), (9000, 5), (9000, 4), (3, 11), (2, 12), (3, 17) }
        let name = $"hidden-{pair.Item1}-{pair.Item2}"
        select new Stop(name, v => SeeOpponent(v, pair.Item1, pair.Item2, name));

    /// <summary>
    /// Both sides are steered by their AI for 40 seconds, and the way from the camera to the
    /// opponent's chest is tested in each frame that counts.
    /// </summary>
    private static void SeeOpponent(Visitor v, int own, int other, string name)
    {
        const int Seconds = 40;
        // The body before him is taken wider than BodyWidth, .34 instead of .2 metres. If all 2400
        // frames count, at most 48 may be hidden.
        const float Most = .02f,
            WithClothes = .34f;
        Enter(v, BattleStart.Between([own], [other], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
        ReachRound(v);
        var battle = Ring.Battle;
        (battle.playerTeam.inputSource, battle.enemyTeam.inputSource) = (battle.playerTeam.aiController, battle.enemyTeam.aiController);
        var steadiness = new Steadiness(name);
        var (hidden, all, way) = (0, 0, 200);
        for (var frame = 0; frame < Seconds * 60; frame++)
        {
            // Refilled before each step, so that nobody falls and the same two stay before the
            // camera.
            foreach (var team in battle.Sides())
                team.status.activeCharaVarStatusRef.health = 99_999_999;
            // In frames 199, 399 and so on, a flick to one side and then to the other. The first
            // goes by -200, since the sign turns before use.
            if (frame % 200 == 199)
                Hand(v).OnFlick(new(way = -way, 0));
            v.Host.World.Step(1 / 60f);
            // Steadiness is looked at during films and blends too, so this stands before the test
            // that passes over them.
            if (steadiness.Look(Ring.Camera, frame, Moment()))
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:0000}-restless.png"));
            // While a film runs or the camera blends, the view isn't the usual one of the fight,
            // so such frames are left out of both counts.
            if (
                Ring.Camera.isMotionCameraEnabled
                || Ring.Camera.positionBlendRate > 0
                || Ring.Player is not { Body.Active: true } player
                || Ring.Enemy is not { Body.Active: true } enemy
            )
                continue;
            all++;
            // The 13th hidden frame is kept, and then each 20th after it.
            if (IsHidden(enemy, player, CharacterNode.Id.b_C_Chest, WithClothes) && hidden++ % 20 == 12)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:0000}.png"));
        }
        Console.WriteLine($"{name}: the opponent's chest is hidden in {(float)hidden / all:0.0%} of {all} frames");
        if (hidden > all * Most)
            throw new InvalidOperationException($"the opponent is hidden in {hidden} of {all} frames");
    }

    /// <summary>Whoever follows a beaten opponent is seen as he comes in, however broad the hat before him. With --film as pictures.</summary>
    public static IEnumerable<Stop> Following =>
        from own in new[] { 3, 4, 14, 9000 }
        let name = $"follows-{own}"
        select new Stop(name, v => SeeNext(v, own, name));

    /// <summary>
    /// Fells two of three opponents, one by a strike and one by a shot, and watches each time how
    /// the next one comes in. The third is needed so that somebody follows the second.
    /// </summary>
    private static void SeeNext(Visitor v, int own, string name)
    {
        // Two and a half seconds are looked at, and a fifth of a second of them may be spent
        // behind the back.
        const int Arriving = 150,
            Passing = 12;
        const float WithClothes = .34f;
        Enter(v, BattleStart.Between([own], [5, 11, 8], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" });
        ReachRound(v);
        foreach (var art in new[] { ArtsType.Strike, ArtsType.Shot })
        {
            // Remembered before the blow: Ring.Enemy changes to the next one, and only the
            // comparison tells that he has come.
            var fallen = Ring.Enemy;
            Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
            StrikeDown(v, Ring.Battle.playerTeam, art);
            v.Until(() => Ring.Enemy != fallen && Ring.Enemy is { Body.Active: true }, "the next one");
            var hidden = 0;
            for (var frame = 0; frame < Arriving; frame++)
            {
                // Frames in a film, or without two active bodies, count as not hidden; the number
                // of frames looked at stays the same.
                if (
                    Ring.Enemy is { Body.Active: true } next
                    && Ring.Player is { Body.Active: true } before
                    && !Ring.Camera.isMotionCameraEnabled
                )
                    hidden += IsHidden(next, before, CharacterNode.Id.b_C_Chest, WithClothes) ? 1 : 0;
                if (Guide.IsFilm && frame % 15 == 0)
                    Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{art}-{frame:000}.png"));
                // Stepped last, so that the first look falls on the very frame in which the next
                // one is there.
                v.Host.World.Step(1 / 60f);
            }
            Console.WriteLine($"{name}: the next one is hidden in {hidden} of {Arriving} frames");
            if (hidden > Passing)
                throw new InvalidOperationException($"the next one comes in behind a back, for {hidden} frames");
        }
    }

    /// <summary>Of the picture, that bodies without hair and clothes may take, and that somebody at least must.</summary>
    private const float MostCovered = .13f,
        MostOfOwn = .2f,
        LeastCovered = .002f,
        MostWalled = .08f;

    /// <summary>
    /// Covered tests its rays against balls of these radii, in metres. A larger radius raises every
    /// share, so the limits above have to be weighed again with it.
    /// </summary>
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
        // The fault that goes on, the frame in which it began and what was happening then. The
        // three change together.
        var (before, since, moment) = ("", 0, "");
        var around = new Surroundings(Ring.StageModel);
        var steadiness = new Steadiness(name);
        var unseen = 0;
        for (var frame = 0; frame < 120 * 60 && Ring.Battle.currentFlowRole < FlowRole.Result; frame++)
        {
            v.Host.World.Step(1 / 60f);
            if (steadiness.Look(Ring.Camera, frame, Moment()))
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:00000}-restless.png"));
            // Counts lost frames in a row. A frame outside a round, without an active opponent or
            // with his face in sight ends the run, which is told if it was longer than 30.
            if (Ring.Battle.currentFlowRole == FlowRole.Round && Ring.Enemy is { Body.Active: true } enemy && IsLost(enemy))
                unseen++;
            else
            {
                if (unseen > LongestUnseen)
                    Console.WriteLine($"{name} {frame:00000}: the opponent was lost for {unseen} frames, {Moment()}");
                unseen = 0;
            }
            // Equal and not greater, so that each run gives one picture, however long it lasts.
            if (unseen == LongestUnseen)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:00000}-lost.png"));
            // Height is dropped, so only the way along the ground counts and a high throw is no
            // fault.
            foreach (var view in Ring.Seen)
                if ((view.Chara.position with { Y = 0 }).Length() > Outside)
                    throw new InvalidOperationException($"{view.Cast.Name} leaves the ring in frame {frame}: {Moment()}");
            // The fighter who takes most of the picture decides. A share cut to MostCovered is
            // never too much, as the test below asks for more than that, yet it still proves that
            // somebody is there.
            var (share, who) = (0f, "");
            foreach (var team in Ring.Battle.Sides())
            foreach (var view in Ring.SeenOf(team))
                if (Covered(view) is var covered && covered > share)
                    // Whoever comes in, has a film of his own or is struck by a great art may be as near as he likes.
                    (share, who) = (IsShown(view) ? Math.Min(covered, MostCovered) : covered, view.Cast.Name);
            // The order ranks the faults. Walls are measured in each sixth frame only: one found
            // in frame 12 stands until 18 unless another fault comes between, so it is told as one
            // run and not in pieces.
            var fault =
                share < LeastCovered ? "nobody"
                : share > MostCovered ? $"too much of {who}"
                : frame % 6 == 0 && Walled(around) > MostWalled ? "a wall"
                : frame % 6 != 0 && before == "a wall" ? before
                : "";
            // A run is told when it ends, and only from three frames on: begun in 100, it is told
            // if it ends in 103, not in 102. The picture comes in its second frame, so a fault of
            // a single frame leaves none.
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

    /// <summary>Frames of blows for which nobody at all may be in the picture, on a machine that draws fifteen of them a second.</summary>
    private const int LongestEmpty = 2;
    /// <summary>
    /// At this pace the two frames of LongestEmpty are .13 seconds, and the 400 frames of a duel
    /// nearly 27.
    /// </summary>
    private const float SlowFrame = 1 / 15f;

    /// <summary>Everybody strikes and is struck, by cards and after taps: somebody is always in the picture.</summary>
    public static IEnumerable<Stop> Blown =>
        Cast.Playable.Chunk(4).Select(static (group, i) => new Stop($"blown-{i + 1}", v => SeeBlown(v, group, $"blown-{i + 1}")));

    /// <summary>
    /// Each member gets a duel of his own, and the faults of the whole group are gathered before
    /// anything is thrown.
    /// </summary>
    private static void SeeBlown(Visitor v, CastMember[] group, string name)
    {
        var faults = new List<string>();
        foreach (var member in group)
        {
            Duel(v, member);
            var battle = Ring.Battle;
            var empty = 0;
            for (var frame = 0; frame < 400; frame++)
            {
                // Health and energy are topped up before each step, so that the blows go on to the
                // last frame.
                foreach (var team in battle.Sides())
                {
                    team.status.activeCharaVarStatusRef.health = 99_999_999;
                    team.status.gauges.AddEnergy(100);
                }
                // Both in turn, so that neither stops the other one.
                if (frame % 45 == 0)
                {
                    // The player's side at 0, 90 and 180, the opponent's at 45 and 135: three
                    // seconds from one card to the next.
                    var team = frame % 90 == 0 ? battle.playerTeam : battle.enemyTeam;
                    // The first slot is made a Strike before one is reserved, so that the hand
                    // holds such a card.
                    team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType.Strike;
                    team.arts.ReserveArtsType(ArtsType.Strike);
                }
                v.Host.World.Step(SlowFrame);
                // One head is enough. It must lie above the lowest fifth of the picture.
                var isSeen = new[] { Ring.Player, Ring.Enemy }.Any(static view =>
                    view is { Body.Active: true }
                    && Ring.Camera.Place(PlaceOf(view, CharacterNode.Id.b_C_Head))
                        is { X: > .02f and < .98f, Y: > .2f and < .98f, Z: > .3f }
                );
                empty = isSeen ? 0 : empty + 1;
                // Equal to the limit just once in a run of empty frames, at the second one, so a
                // longer run adds no further fault.
                if (empty != LongestEmpty)
                    continue;
                faults.Add($"{member.Name} {frame}: {Moment()}, camera {Ring.Camera.Transform.Position:0.00}");
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{member.Name}-{frame:0000}.png"));
            }
        }
        if (faults.Count > 0)
            throw new InvalidOperationException($"nobody is seen: {string.Join("; ", faults)}");
    }

    /// <summary>Metres from the ring's middle where nobody fights.</summary>
    private const float Outside = 9;

    /// <summary>Frames for which nobody minds that the opponent is not to be seen.</summary>
    private const int LongestUnseen = 30;

    /// <summary>His face is out of the picture, behind the display or behind the player's own fighter, and nobody else's film is shown.</summary>
    private static bool IsLost(FighterView enemy)
    {
        // A film chooses its own view, so nobody counts as lost in it.
        if (Ring.Camera.isMotionCameraEnabled)
            return false;
        var head = Ring.Camera.Place(PlaceOf(enemy, CharacterNode.Id.b_C_Head));
        // Any of three reasons is enough. The display hides him only while it is shown, and the
        // player's fighter only while his body is active.
        return head is not { X: > .04f and < .96f, Y: > .02f and < .98f, Z: > .3f }
            || (Scene.Hud.IsShown && display.Any(part => part.Contains(new Vector2(head.X, 1 - head.Y) * new Vector2(1080, 1920))))
            || (Ring.Player is { Body.Active: true } own && IsHidden(enemy, own));
    }

    /// <summary>How much of the picture is covered by things that stand before the fighters.</summary>
    private static float Walled(Surroundings around)
    {
        var camera = Ring.Camera.sceneCamera;
        // Only fighters whose chest is in the picture set the distance, and the nearest counts:
        // chests at 3 and 5 metres give 3. With none of them DefaultIfEmpty gives 0, where Min
        // alone would throw.
        var seen = Ring
            .Seen.Select(static view => view.Chara.chest)
            .Where(chest => camera.WorldToViewport(chest) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 });
        return around.Before(camera, seen.Select(chest => Vector3.Distance(chest, camera.Transform.Position)).DefaultIfEmpty().Min());
    }

    /// <summary>
    /// Before the first round, in a film of his own or during a great art he may fill the picture;
    /// Judge then cuts his share to what is allowed.
    /// </summary>
    private static bool IsShown(FighterView view) =>
        Ring.Battle.currentFlowRole < FlowRole.Round || Ring.Camera.IsFilmOf(view) || Ring.IsShow;

    /// <summary>
    /// The text for reports: the phase, and of each fighter present his action and place. OfType
    /// leaves out whoever is null.
    /// </summary>
    private static string Moment() =>
        $"{Ring.Battle.currentFlowRole}: "
        + string.Join(
            ", ",
            new[] { Ring.Player, Ring.Enemy }
                .OfType<FighterView>()
                .Select(static view =>
                    $"{view.Cast.Name}{(Ring.Camera.IsFilmOf(view) ? "'s film" : "")} {view.Chara.kelvoEngine.currentAction?.name} at {view.Chara.position:0.00}"
                )
        );

    /// <summary>How much of the picture he takes, roughly.</summary>
    private static float Covered(FighterView view)
    {
        // A grid of 336 rays, each worth about .3 % of the picture. One hit already passes
        // LeastCovered, 44 hits are more than MostCovered and 68 more than MostOfOwn.
        const int Columns = 14,
            Rows = 24;
        var camera = Ring.Camera.sceneCamera;
        var eye = camera.Transform.Position;
        // Places relative to the eye, worked out once, because every ray is tested against them.
        var body = parts.Select(part => (Place: PlaceOf(view, part.Node) - eye, part.Radius)).ToArray();
        var covered = 0;
        for (var i = 0; i < Columns * Rows; i++)
        {
            // The ray goes through the middle of its cell: the first one through .036, .021 of the
            // picture.
            var at = new Vector3((i % Columns + .5f) / Columns, (i / Columns + .5f) / Rows, 1);
            var ray = Vector3.Normalize(camera.ViewportToWorld(at) - eye);
            // The dot product tells how far along the ray the ball's middle lies. What is nearer
            // than .1 metres or behind the camera doesn't count; otherwise the ray hits if it
            // passes the middle within the radius.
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

    /// <summary>
    /// The model must have the node: a missing one throws here.
    /// </summary>
    private static Vector3 PlaceOf(FighterView view, CharacterNode.Id node) => view.Model.GetNodeTransform(node)!.Position;

    /// <summary>Whether the way from the camera to his face leads through the other one.</summary>
    private static bool IsHidden(
        FighterView view,
        FighterView before,
        CharacterNode.Id part = CharacterNode.Id.b_C_Head,
        float width = BodyWidth
    )
    {
        // Walks from the eye towards the face and asks at each step how near it comes to the line
        // between the other one's hips and head. The first twentieth and the last tenth of the way
        // aren't tested, so whoever only touches the face from behind rarely counts.
        var (eye, face) = (Ring.Camera.Transform.Position, PlaceOf(view, part));
        var (head, hips) = (PlaceOf(before, CharacterNode.Id.b_C_Head), PlaceOf(before, CharacterNode.Id.b_C_Pelvis));
        // Steps along the way are fine enough for a body.
        for (var share = .05f; share < .9f; share += .02f)
        {
            var at = Vector3.Lerp(eye, face, share);
            // Where on that line the nearest point lies, 0 at the hips and 1 at the head. For
            // somebody upright with hips at 1 metre and head at 1.6, a step at 1.3 gives .5; above
            // the head it is held at 1, so the body ends there.
            var up = Math.Clamp(Vector3.Dot(at - hips, head - hips) / (head - hips).LengthSquared(), 0, 1);
            if (Vector3.Distance(at, Vector3.Lerp(hips, head, up)) < width)
                return true;
        }
        return false;
    }
}
